#include "world/schools/school_globle_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/table_rows.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "npc/enums/prestige_rank.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/npc_practice.h"
#include "save/globle_data_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_otherschool.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* Folder = "Settings/World/Schools";
constexpr int FirstRow = 3;
constexpr int OwnSect = -1;
constexpr int FirstFounded = 100000;  // by the player, in earlier games

}  // namespace

Str SchoolGlobleMgr::get_Desc() const { return TFMgr::Get("天下门派"); }

void SchoolGlobleMgr::InitConfig() {
  if (m_mapSchoools && !GameWatch::Instance()->ReloadSettings) return;
  m_mapSchoools = Dict<int, Ref<SchoolData>>::make();
  m_mapSchoolBasicRelation = Dict<int, float>::make();
  SettingSchoolIds = List<int>::make();
  PureSchoolIds = List<int>::make();
  forEachRow(DefsLoader::LoadTabFolder(Folder, FirstRow), [](auto& row) {
    auto school = readRow<SchoolData>(row);
    if (school->ID == 0) return;
    if (school->ID > 499) KLog::Dbg("{0}", TFMgr::Get("门派ID>=500会带来未知的异常"));
    SettingSchoolIds.Add(school->ID);
    if (row.Flag().empty()) PureSchoolIds.Add(school->ID);
    school->ZhenEliderNeed = school->ZhenInfo.empty() ? 0 : int(splitText(school->ZhenInfo, "|").size()) / 4;
    school->FromMod = row.Flag();
    m_mapSchoolBasicRelation[school->ID] = school->BasicRelation;
    m_mapSchoools[school->ID] = school;
  });
  forEachRow(DefsLoader::LoadTabFolderLanguage(Folder, FirstRow, false), [](auto& row) {
    SchoolData* school = m_mapSchoools.get(row.template Get<int>("ID"));
    if (!school || !school->CanFillLanText(row.Flag())) return;
    for (auto [text, column] : {std::pair(&school->Name, "Name"),
                                {&school->Desc, "Desc"},
                                {&school->Gong, "Gong"},
                                {&school->ZhenName, "ZhenName"},
                                {&school->GMaster, "GrandMaster"}})
      if (Str translated = row[column]; !translated.isNull()) *text = translated;
  });
  DefsLoader::LoadXmlInheritDefs<TangMasteryDefs>("Settings/Tang", m_mapTangMasteryDefs);
}

void SchoolGlobleMgr::Save(SL_GAME* data) {
  data->OtherSchool = new SaveLoad::SL_OTHERSCHOOL;
  data->OtherSchool->SchoolPower = SchoolPowerData;
}

void SchoolGlobleMgr::Load(SL_GAME* data) {
  if (data->OtherSchool && data->OtherSchool->SchoolPower) SchoolPowerData = data->OtherSchool->SchoolPower;
}

SchoolPower* SchoolGlobleMgr::GetSchoolPower(int id) {
  auto& power = SchoolPowerData[id];
  if (!power) {
    power = new SchoolPower;
    power->ID = id;
    if (SchoolData* school = GetSchoolData(id)) power->Power = school->BasePower;
  }
  return power;
}

void SchoolGlobleMgr::Init() {
  Instance = this;
  if (auto handbook = AllIllustratedHandMgr::Instance.get())
    for (int own : PureSchoolIds) handbook->AddSchoolData(GetSchoolData(own));
  int id = FirstFounded;
  for (auto& [prefix, school] : GlobleDataMgr::Instance->PlayerSchools) {
    school->Desc = formatText(TFMgr::Get("由{0}建立的新兴修仙门派，势力强劲且还在成长。"), school->GMaster);
    m_mapSchoools[id++] = school;
  }
}

Str SchoolGlobleMgr::GetSchoolName(int id, bool mustname) const {
  Str name;
  if (id == OwnSect && SchoolMgr::Instance->Created)
    name = SchoolMgr::Instance->get_Name();
  else if (SchoolData* school = id ? GetSchoolData(id) : nullptr)
    name = school->Name;
  return mustname && name.empty() ? TFMgr::Get("无门无派") : name;
}

g_emPrestigeRank SchoolGlobleMgr::GetSchoolPrestigeRank(int id) const {
  if (id == OwnSect && SchoolMgr::Instance->Created) return SchoolMgr::Instance->PrestigeRank;
  SchoolData* school = id ? GetSchoolData(id) : nullptr;
  return school ? school->Rank : g_emPrestigeRank::None;
}

float SchoolGlobleMgr::GetDefualtRelation(g_emPrestigeRank who, g_emPrestigeRank towho) const {
  using Rank = g_emPrestigeRank;
  if (who == Rank::None) return 0;
  if (who == Rank::Rank0 || who == Rank::Rank01) return World::RandomRange(-100.f, 100.f);
  if (int(towho) != 0 && (int(who) > 0) != (int(towho) > 0)) {
    float x = 50.f * float(std::abs(int(who) - int(towho)));
    return World::RandomRange(-200 - x, 200 - x);
  }
  return World::RandomRange(-100.f, 500.f);
}

int SchoolGlobleMgr::RandomSchool() const {
  int left = World::RandomRange(0, int(m_mapSchoools.Count()));
  for (auto& [id, school] : m_mapSchoools)
    if (left-- == 0) return id;
  return 0;
}

TangMasteryDef* SchoolGlobleMgr::GetTangMasteryDef(const Str& name) {
  GException::G_Assert(m_mapTangMasteryDefs.ContainsKey(name), name);
  return DefsLoader::GetDef(name, m_mapTangMasteryDefs);
}

List<Str> SchoolGlobleMgr::GetTangMasteryName() {
  auto names = List<Str>::make();
  for (auto& [name, def] : m_mapTangMasteryDefs) names.Add(name);
  return names;
}

}  // namespace Tolvaran

#include "world/schools/school_globle_mgr.inc"
