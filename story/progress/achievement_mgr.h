#pragma once
// Goals of the player that outlast all games: AchievementMgr::count(g_emAchievementCountKind::Fish_Count)
#include "defs/def_base.h"
#include "online/player_sync_object.h"
#include "story/enums/achievement_count_kind.h"

namespace Tolvaran {

enum class g_emGameMode;

class AchievementData : public Object {
  GAME_CLASS(AchievementData)
 public:
  int ID = 0;
  Str Name;
  g_emAchievementCountKind Event = {};
  float fParam = 0;  // to be reached; 0: any
  Str sParam;        // texts that count, parted by bars; none: any
  Str Desc;
  Str Icon;
  NO_COLUMN bool UnLock = false;
  bool HardCore = false;
  bool Hide = false;
};

class AchievementKindCountDef : public NameDefBase {
  GAME_CLASS(AchievementKindCountDef)
 public:
  g_emAchievementCountKind Kind = {};
  Str Desc;
};
class AchievementKindCountDefs : public Object {
  GAME_CLASS(AchievementKindCountDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<AchievementKindCountDef>> Defs;
};

// What the player has reached, in whatever game.
class PlayerAchievementData : public PlayerSyncObject {
  GAME_CLASS(PlayerAchievementData, RECORD)
 public:
  float GetFloat(const Str& k, float def = 0) const { return AchievementFloat.get(k, def); }
  int GetInt(const Str& k, int def = 0) const { return AchievementInt.get(k, def); }
  void SetFloat(const Str& k, float v);
  void SetInt(const Str& k, int v);
  void DeleteKey(const Str& k);

  Dict<Str, float> AchievementFloat = Dict<Str, float>::make();
  Dict<Str, int> AchievementInt = Dict<Str, int>::make();
};

class AchievementMgr : public Object {
  GAME_CLASS(AchievementMgr)
 public:
  using Kind = g_emAchievementCountKind;

  Dict<int, Ref<AchievementData>> Achievements = Dict<int, Ref<AchievementData>>::make();
  Dict<int, List<Ref<AchievementData>>> KindAchievements = Dict<int, List<Ref<AchievementData>>>::make();
  Dict<Kind, Ref<AchievementKindCountDef>> KindDefs = Dict<Kind, Ref<AchievementKindCountDef>>::make();

  void Init();
  bool IsUnLockAchievement(int id) const;
  AchievementData* GetAchievementData(int id) const { return Achievements.get(id); }
  g_emGameMode GetFromMode(g_emGameMode nowMode) const;  // of the game that a fight or an adventure belongs to
  // eq: exactly the value; less: below it; else it or more.
  void CheckAchievement(Kind kind, float fV, const Str& sV = {}, bool eq = false, bool less = false);
  void UnLockAchievement(int id);
  void AddCount(Kind kind, float v, bool mustadd = false);
  float GetCount(Kind kind) const;
  GAMES_OWN void ClearAll();
  void GetAchievements() {}

  // From anywhere; nothing happens while there are no achievements.
  HIDDEN static void unlock(int id);
  HIDDEN static bool isUnlocked(int id);
  HIDDEN static bool isPlayerNewHere();  // nothing is unlocked yet
  HIDDEN static void check(Kind kind, float v, const Str& text = {}, bool exactly = false);
  HIDDEN static void count(Kind kind, float v = 1);
};

}  // namespace Tolvaran
