/*
 * Collects what makes up an NPC's person: back stories, features, experiences and modifiers as
 * lists, while body, moods and relations have records of their own.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_NpcBodyData;
class SL_NpcMoodData;
class SL_NpcRelatiomData;

class SL_NpcPropertyMgr : public Object {
  GAME_CLASS(SL_NpcPropertyMgr, RECORD)
 public:
  List<int> BackStory = List<int>::make();
  List<Str> BackStoryDesc = List<Str>::make();
  List<Str> Feature = List<Str>::make();
  List<Str> Experience = List<Str>::make();
  // Modifiers are named by int here, features and experiences by string.
  List<int> Modifier = List<int>::make();
  Dict<Str, Str> ExperienceSpecDesc = Dict<Str, Str>::make();
  Ref<SL_NpcBodyData> BodyData;
  Ref<SL_NpcMoodData> MoodData;
  Ref<SL_NpcRelatiomData> RelationData;
  Str ReincarnateDes;
  float MaxAge = 0;  // 0: older saves don't tell
};

}  // namespace Tolvaran::SaveLoad
