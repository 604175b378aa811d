#pragma once
#include "game/world.h"

namespace Tolvaran {

class AreaBase;
class ItemThing;

// `world` and `WorldLua` in scripts: the running game as a whole, and the ways to have a word with the player.
class WorldLuaHelper : public Object {
  GAME_CLASS(WorldLuaHelper)
 public:
  // --- Clock, chance, flags, weather ---
  int get_DayCount() const { return World::Instance->DayCount; }
  float get_DaySecond() const { return World::Instance->DaySecond; }
  float get_Hour() const { return World::Instance->get_DayHour(); }
  Ref<Object> GetUtcNow() const;  // a table: Year, Month, Day, Hour, Minute, Second, DayOfWeek, DayOfYear
  Ref<Object> GetNow() const;
  int RandomInt(int min, int max) { return World::RandomRange(min, max); }
  float RandomFloat(float min, float max) { return World::RandomRange(min, max); }
  bool CheckRate(float r) { return World::RandomRate(r); }
  void SetRandomSeed(int seed = 0);  // 0: any
  int GetWorldFlag(int key);
  void SetWorldFlag(int key, int v);
  int GetFlag(Thing* thing, int index);
  void SetFlag(Thing* thing, int index, int value);
  void BeginWeather(const Str& name, bool over = false, int bind = 0, bool now = false, Npc* caster = nullptr);
  bool StopWeather(const Str& name);
  bool CheckWeatherExist(const Str& name);
  int GetWeatherKind();

  // --- Things and areas ---
  int GetBuildingCount(const Str& name);
  int GetBuildingCountByTag(const Str& tag);
  int GetItemCount(const Str& name);
  int GetItemCountByLable(const Str& lable);
  Str GetItemName(const Str& itemDefName);
  Thing* GetSelectThing();
  List<Ref<Npc>> ToNpcList(const List<Ref<Npc>>& npcs) { return npcs; }
  AreaBase* GetNearestArea(int key, const Str& typename_);
  void KickoutAnimal(OrNull<Npc> npc);
  // Things that are dropped appear in the selected area, or else where people enter the map.
  ItemThing* DropFabao(int kind, const Str& oitemname, const Str& osutff, const Str& name, const Str& desc, float q = 0,
                       int rate = 0, int godcount = 0);
  ItemThing* DropEsotericCustomize(const Str& namePrefix, int nKind, int nEsoericaType, float valueCoe = 2,
                                   int difficulty = 1, int gongLevel = 0, const Str& valueDesc = {});

  // --- The sect and the outer world (world_lua_helper_sect.cpp) ---
  Str RandomGong();
  void UnlockRandomGong(int level);
  bool IsGongUnLocked(const Str& name);
  bool IsBuildingUnlocked(const Str& name);
  void UnlockBuilding(const Str& name);
  void UnlockMade(const Str& name);
  void UnLockZhenNode(const Str& nodeName);
  void ImportZhenShape(const Str& shapeName, const Str& szZhenShape, const Str& szShapeDescript);
  void UnLockAchievement(int id);
  void AddAchievementCount(const Str& lable, int count);
  void UnLockIllHand_MapStory(int id);
  void NeedSave();
  int GetSchoolRank(int id = 0);
  Str GetSchoolName(int id);
  int RandomSchool(int rankmin = -4, int rankmax = 4);
  bool IsSchoolSubmissionToPlayer(int id);
  bool IsSchoolClosed(int id);
  int GetScoreEnemeyLevel();
  Str GetPlaceName(const Str& place);
  int GetPlaceSchool(const Str& place);
  bool CheckPlaceUnLock(const Str& name);  // in spite of its name: whether it is still locked
  bool UnLockPlace(const Str& name);
  void UnLockWorld(const Str& world);
  void UnLockJianghuClue(int id);
  void UnLockJianghuSecret(int id);
  bool IsJianghuSecretUnLocked(int id);
  void UnLockJianghuNpc(const Str& name);
  void TrackNpc(Npc* npc);
  Str GetFightMapPlace();
  int GetFightMapSchoolID();
  Object* GetFightMapHelper();
  void AddDaNeng(Rest dropKey = {});
  void GetDaNeng(Object* tb);
  void CallDaNeng(int idx);
  void CallDaNeng(const Str& name);
  void FengSi(int key);  // the fierce phoenix has died there

  // --- The player (world_lua_helper_player.cpp) ---
  void ShowMsgBox(const Str& txt, const Str& title = {});
  void ShowSureBox(const Str& txt, const Action<>& luaFunction = {});
  // `selects` is a list or a table, in which choices may be missing. The answer counts those that are there.
  void ShowStoryBox(const Str& txt, const Str& title, const Value& selects = {}, const Fn<Str(int)>& func = {});
  void ShowSelectBox(const Str& title, const Value& selects, int min, int max, const Action<List<int>>& func = {});
  void AddMsg(const Str& txt, Rest objs = {});
  void LogError(const Str& t);
  Action<List<int>> GetSelectNpcCallback(const Action<List<int>>& func) { return func; }
  Fn<bool(Npc*)> GetNpcCondition(const Value& func);  // holds if the function returns anything, even false
  void CastMagic(Thing* bind, const Str& name, const Str& icon = {});
  void EnterUILuaMode(Rest objs = {});
  void OpenFuMaker();
  void LingHunKaowen(Npc* target, Npc* player);
  void GodQuanhua(Npc* target, Npc* player);
  void AddNewInputKeyData(const Str& ID, const Str& Name, const Str& Type, const Str& InitialKey1,
                          const Str& InitialKey2 = {}, const Str& IgnoreCombinationkeys = {});
  void LockInput();
  void UnLockInput();
  void LockUIEvent();
  void UnLockUIEvent();

  // --- Effects and sounds. An effect is an id or a path, a place is a cell or a position. `looks` are effects: what
  // flies along; of a beam its start, what goes along, and its end. ---
  Ref<Object> PlayEffect(const Value& effect, const Value& place, float kill = 5);
  void RayEffect(Vec3, Vec3, float) {}
  void FlyLineEffect(const Value& begin, const Value& end, float t, const Action<Vec3>& func = {},
                     const Str& color = {}, Thing* begint = nullptr, Thing* endt = nullptr, Rest looks = {});
  Ref<Object> BeamRenderEffect(Vec3 from, Vec3 to, float t, const Action<Vec3>& cb = {}, Thing* begin = nullptr,
                               Thing* end = nullptr, const Str& color = {}, Rest looks = {});
  void CameraShake(float t, float power);
  void PlayBGM(const Str& path, bool loop = false);
  void PlayAudio(const Str& path);
  void PlayBossAudio(const Str& path, bool loop = false);
  void PlaySound(const Str& path, Vec3 pos);
  bool IsFinaleReady();
  void PlayFinale();

  int GetModState(const Str& name);  // 0 active, 1 not, -1 there is none
  float GetModVersion(const Str& name);
  Str GetModVersionStr(const Str& name);
};

}  // namespace Tolvaran
