#pragma once
// What a save keeps of a story that waits for the player's answer. It is told anew when the game goes on.

namespace Tolvaran {

class ExParam;
class SecretData;

class ToldStory : public Object {
  GAME_CLASS(ToldStory, RECORD)
 public:
  Str Name;  // none: one of those that somebody meets with at the place
  int PersonID = 0;
  Str Place;
  int Secret = -1;           // its place in the save's list of secrets
  Ref<SecretData> About;     // that one, or one that isn't listed
  Ref<ExParam> Target;       // a thing, a text or a number
  bool IsOfTheRoad = false;  // the target is what the person is doing
  Str Region;
  Str Building;  // that is being built there
  List<int> Schools;
  Str Disaster;        // of the region, which may be over by now
  Dict<int, int> Aid;  // against it, by sect
  Dict<Str, Str> Words;
  SAVED HIDDEN Str Bearer;  // whose script had it told

  // False if the story is about something that saves can't name.
  HIDDEN bool takeTarget(const Value& target);
  HIDDEN void tell() const;
};

}  // namespace Tolvaran
