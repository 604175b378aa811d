#pragma once

namespace Tolvaran {

// One mod: what its Info.json says, and what the player has made of it.
class ModData : public Object {
  GAME_CLASS(ModData, RECORD)
 public:
  static constexpr float OldestActive = 0.94f, OldestValid = 0.95f;  // versions of the game

  Str Name;
  Str DisplayName;
  float GameVersion = 0;  // that it was made for
  float Version = 0;
  Str Desc;
  Str Author;
  Str UIPackage;
  Str ID;  // a number
  int Flag = 0;
  List<Str> Tags;
  Str IncreasedDesc;
  bool IsInsideCreat = false;  // made with the game's own editors
  List<Str> Previews;
  List<Str> ParentModInfo;  // mods that it needs, written as in the head of a save

  UNSAVED bool Enable = false;
  UNSAVED int Sort = 0;  // lower ones load first
  UNSAVED Str Path;
  UNSAVED bool Local = false;

  UNSAVED uint64_t get_uID() const;
  UNSAVED int get_Modhash() const;  // the key of the player's switches
  UNSAVED bool get_IsActive() const;
  UNSAVED bool get_IsValid() const;
  bool ofOtherWorld() const { return Tags.Contains("OtherWorld"); }
};

}  // namespace Tolvaran
