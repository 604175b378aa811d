#include "world/outer/outspread_mgr.h"

#include "defs/table_rows.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "save/records/sl_game.h"
#include "save/records/sl_outspread.h"
#include "world/enums/outs_build_type.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

constexpr int FirstRow = 2;

template <class Defs, class Def>
void load(const char* folder, Dict<Str, Ref<Def>>& defs) {
  DefsLoader::LoadXmlInheritDefs<Defs>(std::string("Settings/Outspread/") + folder, defs);
}

template <class T>
void mend(T& table) {
  if (!table) table = T::make();
}

}  // namespace

// --- Definitions ---

int OutspreadRegionDef::GetRegionSchool() const {
  int school = 0;
  int most = -1;
  for (auto& religion : Religions) {
    if (float(religion->Population) < 0.4f * float(Population) || religion->Population <= most) continue;
    most = religion->Population;
    school = religion->School;
  }
  return school;
}

Str OutspreadBuildDef::GetProductType(int level) const {
  if (ProductTypes.empty() || level < 1) return {};
  return ProductTypes[std::min(level, ProductTypes.Count()) - 1];
}

OutspreadMgr::OutspreadMgr() : slData(new SaveLoad::SL_Outspread) {
  mend(slData->Regions);
  mend(slData->Moving);
}

void OutspreadMgr::LoadSetting() {
  LoopManager::LoadSetting();
  load<OutspreadRegionDefs>("Region", m_RegionDef);
  load<OutspreadPolicyDefs>("Policy", m_PolicyDef);
  load<OutspreadPointDefs>("Point", m_PointDef);
  load<OutspreadDisasterDefs>("Disaster", m_DisasterDef);
  load<OutspreadProductDefs>("Product", m_ProductDef);
  load<OutspreadLandformDefs>("Landform", m_LandformDef);
  load<OutspreadBuildTypeDefs>("BuildType", m_BuildTypeDef);
  load<OutspreadBuildDefs>("Build", m_BuildDef);
  load<OutspreadBuildSkillDefs>("BuildSkill", m_BuildSkillDef);
  load<OutspreadDisasterTriggerDefs>("DisasterTrigger", m_DisasterTriggerDef);
  load<OutspreadPolicyStoryDefs>("PolicyStory", m_PolicyStoryDef);
  load<OutspreadGoDefs>("GoOutspread", m_GoDef);
  m_PlaceSchool = Dict<Str, int>::make();
  forEachRow(DefsLoader::LoadTab("Settings/World/SingleTxt/SchoolPlace.txt", FirstRow), [](auto& row) {
    if (Str place = row["Place"]; !place.empty()) m_PlaceSchool[place] = row.template Get<int>("School");
  });
  place2region = Dict<Str, Str>::make();
  for (auto& [name, def] : m_RegionDef)
    if (!def->ClickPlace.empty()) place2region[def->ClickPlace] = name;
}

OutspreadRegionDef* OutspreadMgr::GetRegionDef(const Str& name) { return DefsLoader::GetDef(name, m_RegionDef); }
OutspreadPolicyDef* OutspreadMgr::GetPolicyDef(const Str& name) { return DefsLoader::GetDef(name, m_PolicyDef); }
OutspreadBuildDef* OutspreadMgr::GetBuildDef(const Str& name) { return DefsLoader::GetDef(name, m_BuildDef); }
OutspreadDisasterDef* OutspreadMgr::GetDisasterDef(const Str& name) { return DefsLoader::GetDef(name, m_DisasterDef); }

List<Str> OutspreadMgr::GetAllRegionName() const {
  auto names = List<Str>::make();
  for (auto& [name, def] : m_RegionDef) names.Add(name);
  return names;
}

// --- Saves ---

void OutspreadMgr::OnStep(float) {
  if (!slData->Regions.empty()) LATER("life in the regions of the outer world");
}

void OutspreadMgr::Save(SL_GAME* data) {
  LoopManager::Save(data);
  data->Outspread = slData;
}

void OutspreadMgr::Load(SL_GAME* data) {
  slData = data->Outspread;
  if (!slData) slData = new SaveLoad::SL_Outspread;
  mend(slData->Regions);
  mend(slData->Moving);
}

void OutspreadMgr::AfterLoad(SL_GAME* data) {
  LoopManager::AfterLoad(data);
  for (auto& [name, region] : slData->Regions) {
    region->SpecialFocus = name == slData->SpecialFocus;
    if (auto disaster = region->Disaster.get()) {
      disaster->def = GetDisasterDef(disaster->Disaster);
      if (disaster->def)
        disaster->DisasterEndTime = disaster->DisasterStartTime + disaster->def->DurationDay * DaySeconds;
    }
  }
}

// --- Places ---

int OutspreadMgr::GetPlaceSchoolInDef(const Str& place) {
  int school = m_PlaceSchool.get(place);
  return school < 1 || SchoolGlobleMgr::Instance->GetSchoolData(school) ? school : 0;
}

int OutspreadMgr::GetPlaceSchool(const Str& place) {
  PlaceDef* def = PlacesMgr::Instance->GetPlaceDef(place);
  return def && def->School > 0 ? def->School : m_PlaceSchool.get(place);
}

Str OutspreadMgr::GetPlaceBuild(const Str& place) const {
  for (auto& [name, region] : slData->Regions) {
    OutspreadRegionDef* def = region->get_def();
    for (int i = 0; def && i < def->Points.Count(); ++i)
      if (def->Points[i]->Place == place) return region->GetBuild(i, OutsBuildType::Point);
  }
  return {};
}

// --- Regions ---

Dict<Str, Ref<Region>> OutspreadMgr::get_Regions() const { return slData->Regions; }

List<Str> OutspreadMgr::GetOpenRegions() const {
  List<Str> names;
  for (auto& [name, region] : slData->Regions)
    if (region->Level >= 1) names.Add(name);
  return names;
}

int OutspreadMgr::get_Influence() const { return slData->Influence; }
int OutspreadMgr::get_KnowLike() const { return slData->KnowLike; }

void OutspreadMgr::AddInfluence(int add) {
  slData->Influence += add;
  EventMgr::Instance->EventTrigger(g_emEvent::WarehouseItemChange, nullptr, {Value(Str("Res_Influence"))});
}

void OutspreadMgr::SchoolSubmission(int schoolId) {
  for (auto& [name, region] : slData->Regions) region->RemoveReligion(schoolId);
}

}  // namespace Tolvaran

#include "world/outer/outspread_mgr.inc"
