#pragma once
// The other sects of the world, by number: 0 none, -1 the player's own, from 100000 those of the player's earlier
// games.
#include "defs/tang_mastery_def.h"
#include "game/i_manager_module.h"
#include "world/schools/school_power.h"

namespace Tolvaran {

enum class g_emPrestigeRank;
enum class g_emSchoolLevel;

class SchoolData : public DefBase {
  GAME_CLASS(SchoolData)
 public:
  int ID = 0;
  Str Name;
  Str Desc;
  g_emSchoolLevel Level = {};
  g_emPrestigeRank Rank = {};
  Str Gong;
  Str Miji;
  int GLevel = 0;
  COLUMN("GrandMaster") Str GMaster;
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

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override;
  void Destroy() override { Instance = nullptr; }
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;

  SchoolData* GetSchoolData(int id) const { return m_mapSchoools.get(id); }
  Str GetSchoolName(int id, bool mustname = false) const;
  g_emPrestigeRank GetSchoolPrestigeRank(int id) const;
  static float GetSchoolBasicRelation(int id) { return m_mapSchoolBasicRelation.get(id); }
  float GetDefualtRelation(g_emPrestigeRank who, g_emPrestigeRank towho) const;
  void AddNewSchool(int id, SchoolData* data) { m_mapSchoools[id] = data; }
  int RandomSchool() const;
  bool HasSchoolPower(int id) const { return SchoolPowerData.ContainsKey(id); }
  SchoolPower* GetSchoolPower(int id);  // made when it is first needed
  bool IsSubmissionToPlayer(int id) { return HasSchoolPower(id) && GetSchoolPower(id)->IsSubmission(); }
  int giftsTo(int id) { return HasSchoolPower(id) ? GetSchoolPower(id)->GiftCount : 0; }
  void RemoveJianghuNpcDie(int /*seed*/) { LATER("people of the outer world who came back to life"); }
  static TangMasteryDef* GetTangMasteryDef(const Str& name);
  static List<Str> GetTangMasteryName();
};

}  // namespace Tolvaran
