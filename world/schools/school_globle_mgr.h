#pragma once
// The other sects of the world, by number: 0 none, -1 the player's own, from 100000 those of the player's earlier
// games.
#include "defs/tang_mastery_def.h"
#include "game/i_manager_module.h"
#include "world/people/jianghu_npc_seed.h"
#include "world/schools/school_power.h"

namespace Tolvaran {

enum class g_emPrestigeRank;
enum class g_emSchoolLevel;

class SchoolData : public DefBase {
  GAME_CLASS(SchoolData, MARKED)  // those that the player has founded are remembered
 public:
  int ID = 0;
  SAVED Str Name;
  Str Desc;
  SAVED NO_COLUMN g_emSchoolLevel Level = {};
  SAVED NO_COLUMN g_emPrestigeRank Rank = {};
  Str Gong;
  Str Miji;
  SAVED int GLevel = 0;
  SAVED COLUMN("GrandMaster") Str GMaster;
  SAVED NO_COLUMN int Game = 0;  // in which the player has founded it: its World::SaveID
  float BasePower = 0;
  NO_COLUMN int MinElder = 11;
  Str UnLockBuilding;
  Str ZhenInfo;  // nodes of its formation: four parts each, with bars
  Str ZhenName;
  Str Race;
  bool BodyPractice = false;
  NO_COLUMN int ZhenEliderNeed = 0;
  Str TexPath;
  Str ValidPlace;
  int DefOpen = 0;
  float BasicRelation = 0;
};

class SchoolGlobleMgr : public IManagerModule {
  GAME_CLASS(SchoolGlobleMgr)
 public:
  static inline Ref<SchoolGlobleMgr> Instance;
  static inline Dict<int, Ref<SchoolData>> m_mapSchoools;
  static inline Dict<int, float> m_mapSchoolBasicRelation;
  static inline List<int> SettingSchoolIds;
  static inline List<int> PureSchoolIds;
  static inline Dict<Str, Ref<TangMasteryDef>> m_mapTangMasteryDefs;

  Dict<int, Ref<SchoolPower>> SchoolPowerData = Dict<int, Ref<SchoolPower>>::make();
  List<Ref<SchoolMsgData>> SchoolMsgs = List<Ref<SchoolMsgData>>::make();
  float LastShowTime = 0;          // of the newest rumour that the player has seen
  bool ShowNew = false;            // he has seen them all
  Dict<int, Str> JianghuNpcs;      // by seed: the named, with "_DIE_" in front once dead; the other dead, empty
  Dict<int, int> JianghuNpcIndex;  // by 100 * sect + stage: the last index that a named one has
  List<int> JianghuNpcLeave;       // who is not at home

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override;
  void Destroy() override { Instance = nullptr; }
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;
  void OnBeginRun() override;

  SchoolData* GetSchoolData(int id) const { return m_mapSchoools.get(id); }
  Str GetSchoolName(int id, bool mustname = false) const;
  g_emPrestigeRank GetSchoolPrestigeRank(int id) const;
  static float GetSchoolBasicRelation(int id) { return m_mapSchoolBasicRelation.get(id); }
  float GetDefualtRelation(g_emPrestigeRank who, g_emPrestigeRank towho) const;
  void AddNewSchool(int id, SchoolData* data) { m_mapSchoools[id] = data; }
  int RandomSchool() const;
  bool HasSchoolPower(int id) const { return SchoolPowerData.ContainsKey(id); }
  SchoolPower* GetSchoolPower(int id);  // made when it is first needed; null if there is no such sect
  bool IsSubmissionToPlayer(int id) { return HasSchoolPower(id) && GetSchoolPower(id)->IsSubmission(); }
  int giftsTo(int id) { return HasSchoolPower(id) ? GetSchoolPower(id)->GiftCount : 0; }
  Str DebugShowSchoolPower();
  void AddSchoolMsg(const Str& txt, int fschool = 0, int tschool = 0, int type = 0, const Str& place = {},
                    int colortype = 0);
  static TangMasteryDef* GetTangMasteryDef(const Str& name);
  static List<Str> GetTangMasteryName();

  // --- Their members, by seed (school_people.cpp) ---
  // Living ones of the stages `min` to `max`; `checkleave`: only those at home. May be fewer than asked for.
  List<int> GetRandomSchoolNpcIndex(int school, int count, int min, int max, const Fn<bool(int)>& con = {},
                                    int startindex = 0, bool checkleave = false, bool norandom = false);
  Npc* GetSchoolJianghuNpc(int lseed);
  Npc* GetSchoolJianghuNpc(int school, int level, int index);
  HIDDEN Npc* GetSchoolJianghuNpc(const JianghuNpcSeed& seed) { return GetSchoolJianghuNpc(seed.number()); }

  void MakeJianghuNpcs();  // gives each named person a seed
  List<int> GetSchoolStoryNpcs(int school, const List<int>& exc = {}) const;
  int FindJHNpcByTemplateName(const Str& name) const;  // 0: no such person lives
  Str GetJHNpcTemplateName(int lseed) const { return JianghuNpcs.get(lseed); }
  Str templateNameInLife(int lseed) const;  // without the mark of the dead
  bool SkipByCNOnly(int lseed) const;
  int GetSchoolJiangHuNpcIndex(int key) const { return JianghuNpcIndex.get(key); }

  bool IsJianghuNpcDie(int lseed) const;
  bool IsSchoolJianghuNpcDie(int school, int l, int index) const;
  void SaveJianghuNpcDie(int lseed, bool remove = true);  // `remove`: from the elders too
  void RemoveJianghuNpcDie(int lseed);
  bool IsJianghuNpcLeave(int lseed) const { return JianghuNpcLeave.Contains(lseed); }
  void AddJianghuNpcLeave(int lseed);
  void AddJianghuNpcBack(int lseed) { JianghuNpcLeave.Remove(lseed); }
  void setOut(int lseed, const Str& place);  // also for those who keep track of them
  void comeHome(int lseed);
  void SchoolNpcEnterPlace(int school, int min, int max, const Str& place);

  // --- What a sect makes of how we treat its members ---
  void RobSchoolNpc(Npc* npc);
  void guestLeft(Npc* guest);
  void guestDied(Npc* guest);
  void elderDied(int seed, int school);
  void replaceElder(int school);  // if its formation lacks one

 private:
  void found(SchoolPower& power);
  void drawMissingRelations(SchoolPower& power);
  List<int> drawElders(int school, int count);
  void Fix();
};

}  // namespace Tolvaran
