// The definitions of the regions, and which place belongs to which of them.
#include "core/log/log.h"
#include "defs/table_rows.h"
#include "defs/time_between.h"
#include "game/game_time.h"
#include "world/enums/outs_build_type.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

using Products = List<Ref<OutspreadRegionProduct>>;
constexpr int FirstRow = DefsLoader::FirstRow;

// Def follows from the dictionary that is handed in, so a call names only Defs. With "Region" and
// m_RegionDef it reads the folder "Settings/Outspread/Region" and fills that dictionary in place.
template <class Defs, class Def>
void load(const char* folder, Dict<Str, Ref<Def>>& defs) {
  DefsLoader::LoadXmlInheritDefs<Defs>(std::string("Settings/Outspread/") + folder, defs);
}

// Collects the names whose definition passes the test. The test gets what DefsLoader::GetDef
// returns, not the entry the loop stands on, so go through GetDef here too if you add a condition.
// The list is made anew at each call, and it is empty when nothing fits.
template <class Def, class Test>
List<Str> FindBaseKey(Dict<Str, Ref<Def>>& defs, Test fits) {
  auto names = List<Str>::make();
  for (auto& [name, unfinished] : defs)
    if (fits(*DefsLoader::GetDef(name, defs))) names.Add(name);
  return names;
}

// A null type finds nothing, even if a product has no type of its own. The list shares the
// products with the definition, so a change to one of them changes the definition.
Products ofType(const Products& all, const Str& type) {
  Products found;
  for (auto& product : all)
    if (!type.isNull() && product->Type == type) found.Add(product);
  return found;
}

// The game goes on without what is missing; the author is told.
template <class Def>
void expect(const Dict<Str, Ref<Def>>& defs, const List<Str>& names, const char* folder, const Str& owner) {
  // An empty name means that nothing is named, so it passes without a word. A wrong one is only
  // logged, with folder and owner; the definition stays as it is.
  for (auto& name : names)
    if (!name.empty() && !defs.ContainsKey(name))
      KLog::Err("Settings/Outspread/{0}: \"{1}\" names \"{2}\", which does not exist", folder, owner, name);
}

// Definitions refer to each other by name across the dictionaries, so this needs all of them
// filled first, m_mapPlaces of PlacesMgr too. Run earlier, it would report names that are merely
// not loaded yet.
void tellOfWrongNames() {
  using Mgr = OutspreadMgr;
  // Takes several product lists at once. What is looked up is the Product each entry names, not
  // the entry itself.
  auto expectProducts = [](std::initializer_list<Products> lists, const char* folder, const Str& owner) {
    for (auto& list : lists)
      for (auto& product : list) expect(Mgr::m_ProductDef, {product->Product}, folder, owner);
  };
  for (auto& [name, def] : Mgr::m_RegionDef) {
    expect(PlacesMgr::m_mapPlaces, {def->ClickPlace}, "Region", name);
    expect(Mgr::m_BuildDef, {def->FirstHall}, "Region", name);
    expect(Mgr::m_PolicyDef, {def->FaithNpcPolicy}, "Region", name);
    expect(Mgr::m_LandformDef, def->Landforms, "Region", name);
    for (auto& point : def->Points) expect(Mgr::m_PointDef, {point->Point}, "Region", name);
    expectProducts({def->BasicProduct, def->AdvanceProduct}, "Region", name);
  }
  for (auto& [name, def] : Mgr::m_PointDef) expectProducts({def->Products, def->AdvanceProducts}, "Point", name);
  for (auto& [name, def] : Mgr::m_BuildDef) {
    expect(Mgr::m_BuildTypeDef, {def->BuildType}, "Build", name);
    // Upgrade is a single name; wrapped in a list it can go through the same loop as the two lists
    // of unlocked buildings.
    for (auto& builds : {List<Str>{def->Upgrade}, def->UnlockBuild, def->UnlockBuildGlobal})
      expect(Mgr::m_BuildDef, builds, "Build", name);
    for (auto& policies : {def->UnlockPolicy, def->UnlockPolicyGlobal})
      expect(Mgr::m_PolicyDef, policies, "Build", name);
    expect(Mgr::m_BuildSkillDef, def->UnlockSkill, "Build", name);
    expect(Mgr::m_DisasterDef, def->BanDisaster, "Build", name);
  }
  for (auto& [name, def] : Mgr::m_PolicyDef) {
    expect(Mgr::m_ProductDef, {def->Product}, "Policy", name);
    for (auto& level : def->LevelStories)
      for (auto& story : level->Stories) expect(Mgr::m_PolicyStoryDef, {story->Story}, "Policy", name);
  }
  for (auto& [name, def] : Mgr::m_DisasterDef) expect(Mgr::m_PolicyDef, {def->SymbioticPolicy}, "Disaster", name);
  for (auto& [name, def] : Mgr::m_DisasterTriggerDef)
    for (auto& event : def->Events) {
      expect(Mgr::m_RegionDef, {event->Region}, "DisasterTrigger", name);
      expect(Mgr::m_DisasterDef, {event->Disaster}, "DisasterTrigger", name);
    }
}

// An interval is looked at only where there are stories for it to space out. The second argument
// goes with the unit of the field: 1 for intervals in days, DaySeconds for those in seconds. A new
// interval has to follow the same rule.
void mendTimes() {
  using Mgr = OutspreadMgr;
  for (auto& [name, unfinished] : Mgr::m_RegionDef)
    if (auto def = Mgr::GetRegionDef(name); def->Suprivise && !def->Suprivise->Stories.empty())
      mendTimeBetween(def->Suprivise->IntervalDay, 1.f, "IntervalDay", *def, "Outspread/Region");
  for (auto& [name, unfinished] : Mgr::m_BuildDef)
    if (auto def = Mgr::GetBuildDef(name); def->Curb && !def->Curb->Stories.empty())
      mendTimeBetween(def->Curb->IntervalSec, DaySeconds, "IntervalSec", *def, "Outspread/Build");
  for (auto& [name, unfinished] : Mgr::m_DisasterDef)
    if (auto def = Mgr::GetDisasterDef(name); !def->Stories.empty())
      mendTimeBetween(def->IntervalDay, 1.f, "IntervalDay", *def, "Outspread/Disaster");
  for (auto& [name, unfinished] : Mgr::m_PolicyDef)
    if (auto def = Mgr::GetPolicyDef(name); def->Focus && !def->LevelStories.empty())
      mendTimeBetween(def->Focus->IntervalDay, 1.f, "IntervalDay", *def, "Outspread/Policy");
  for (auto& [name, def] : Mgr::m_GoDef)
    if (!def->Stories.empty())
      mendTimeBetween(def->IntervalSec, double(DaySeconds), "IntervalSec", *def, "Outspread/GoOutspread");
}

}  // namespace

int OutspreadBuildMaterial::get_RealCostCount() const { return CountAt(OutspreadMgr::get_Build_Mat_Need_Scale()); }

Products OutspreadRegionDef::GetBasicProducts(const Str& type) const { return ofType(BasicProduct, type); }
Products OutspreadRegionDef::GetAdvProducts(const Str& type) const { return ofType(AdvanceProduct, type); }
// The Products before the method's name is this file's alias for the list type; the one in the
// brackets is the point's own member, which hides the alias inside the class.
Products OutspreadPointDef::GetProducts(const Str& type) const { return ofType(Products, type); }
Products OutspreadPointDef::GetAdvProducts(const Str& type) const { return ofType(AdvanceProducts, type); }

// The school of the largest religion that reaches LeadingShare of the region's population, or 0 if
// none does. Of two religions with 300 people each, the earlier one in the list wins, because an
// equal number doesn't replace it.
int OutspreadRegionDef::GetRegionSchool() const {
  int school = 0;
  // Below zero, so that a religion without people can still be taken when the population is 0 as
  // well.
  int most = -1;
  for (auto& religion : Religions) {
    const int people = religion->get_Population();
    if (float(people) < Region::LeadingShare * float(Population) || people <= most) continue;
    most = people;
    school = religion->School;
  }
  return school;
}

// Levels count from 1, and a level beyond the list gets its last entry. With three types, level 1
// reads index 0 and level 5 reads min(5, 3) - 1 = 2. Level 0 or an empty list gives an empty name.
Str OutspreadBuildDef::GetProductType(int level) const {
  if (ProductTypes.empty() || level < 1) return {};
  return ProductTypes[std::min(level, ProductTypes.Count()) - 1];
}

// Each load fills its own dictionary, and references stay plain names until CheckSetting looks at
// them. BuildPlacePointLink has to stay last, since it reads the finished regions.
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
  // A new dictionary, so that loading again leaves no rows of the last time behind. The same goes
  // for m_PlaceSchool below.
  m_WorldRegionInfo = Dict<int, Ref<WorldRegionInfo>>::make();
  forEachRow(DefsLoader::LoadTab("Settings/World/WorldRegion.txt", FirstRow), [](auto& row) {
    auto info = make<WorldRegionInfo>();
    info->School = row.template Get<int>("SchoolId");
    info->Region = row["Region"];
    m_WorldRegionInfo[row.template Get<int>("WorldPart")] = info;
  });
  m_PlaceSchool = Dict<Str, int>::make();
  forEachRow(DefsLoader::LoadTab("Settings/World/SingleTxt/SchoolPlace.txt", FirstRow), [](auto& row) {
    // Rows without a place are passed over; if a place stands there twice, the later row counts.
    if (Str place = row["Place"]; !place.empty()) m_PlaceSchool[place] = row.template Get<int>("School");
  });
  BuildPlacePointLink();
}

// Turns the regions' definitions round, so that a place on the map leads to its region or its
// point. ClickPlace goes into place2region, the places of the points into place2point.
void OutspreadMgr::BuildPlacePointLink() {
  place2region = Dict<Str, Str>::make();
  place2point = Dict<Str, Ref<PlacePointInfo>>::make();
  for (auto& [name, unfinished] : m_RegionDef) {
    OutspreadRegionDef* def = GetRegionDef(name);
    if (!def->ClickPlace.empty()) place2region[def->ClickPlace] = name;
    for (int i = 0; i < def->Points.Count(); ++i) {
      // A point without a place is left out but still counts: if only the second point has one,
      // its index is 1. The index must stay the position in Points, because GetPlaceBuild asks the
      // region for a building by it.
      if (def->Points[i]->Place.empty()) continue;
      auto& point = place2point[def->Points[i]->Place] = new PlacePointInfo;
      point->regionName = name;
      point->pointIndex = i;
    }
  }
}

// Both counts leave out what mods bring. With 13 regions of the game's own, CanUseRegionDefCount
// is 12.
void OutspreadMgr::CheckSetting() {
  WonderBuildCount =
      FindBaseKey(m_BuildDef, [](auto& def) { return def.BuildType == "Wonder" && def.FromMod.empty(); }).Count();
  // One of the regions is only the parent of the others.
  CanUseRegionDefCount = FindBaseKey(m_RegionDef, [](auto& def) { return def.FromMod.empty(); }).Count() - 1;
  tellOfWrongNames();
  mendTimes();
}

// The name may be unknown. Code in this file uses the result unchecked where the name comes out of
// the dictionary itself; with other names test for null, as Region::findSites does.
OutspreadRegionDef* OutspreadMgr::GetRegionDef(const Str& name) { return DefsLoader::GetDef(name, m_RegionDef); }
OutspreadPolicyDef* OutspreadMgr::GetPolicyDef(const Str& name) { return DefsLoader::GetDef(name, m_PolicyDef); }
OutspreadPointDef* OutspreadMgr::GetPointDef(const Str& name) { return DefsLoader::GetDef(name, m_PointDef); }
OutspreadDisasterDef* OutspreadMgr::GetDisasterDef(const Str& name) { return DefsLoader::GetDef(name, m_DisasterDef); }
OutspreadProductDef* OutspreadMgr::GetProductDef(const Str& name) { return DefsLoader::GetDef(name, m_ProductDef); }
OutspreadLandformDef* OutspreadMgr::GetLandformDef(const Str& name) { return DefsLoader::GetDef(name, m_LandformDef); }
OutspreadBuildDef* OutspreadMgr::GetBuildDef(const Str& name) { return DefsLoader::GetDef(name, m_BuildDef); }
OutspreadBuildTypeDef* OutspreadMgr::GetBuildTypeDef(const Str& name) {
  return DefsLoader::GetDef(name, m_BuildTypeDef);
}
OutspreadBuildSkillDef* OutspreadMgr::GetBuildSkillDef(const Str& name) {
  return DefsLoader::GetDef(name, m_BuildSkillDef);
}

// Takes in the regions of mods and the one that is only a parent, so it is longer than
// CanUseRegionDefCount.
List<Str> OutspreadMgr::GetAllRegionName() const {
  return FindBaseKey(m_RegionDef, [](auto&) { return true; });
}
List<Str> OutspreadMgr::get_basePolicies() {
  return FindBaseKey(m_PolicyDef, [](auto& def) { return def.Base > 0; });
}
List<Str> OutspreadMgr::get_baseBuilds() {
  return FindBaseKey(m_BuildDef, [](auto& def) { return def.Base > 0; });
}

// --- Places ---

int OutspreadMgr::GetPlaceSchoolInDef(const Str& place) {
  int school = m_PlaceSchool.get(place);
  // A school the table names but SchoolGlobleMgr has no data for becomes 0. Values below 1 pass
  // unchanged, without a lookup.
  return school < 1 || SchoolGlobleMgr::Instance->GetSchoolData(school) ? school : 0;
}

// A school above 0 in the place's definition goes before the table SchoolPlace.txt.
int OutspreadMgr::GetPlaceSchool(const Str& place) {
  PlaceDef* def = PlacesMgr::Instance->GetPlaceDef(place);
  return def && def->School > 0 ? def->School : m_PlaceSchool.get(place);
}

// Goes from the place to its point, from there to the region and to the building at that index.
// The name is empty if the place belongs to no point or its region isn't found.
Str OutspreadMgr::GetPlaceBuild(const Str& place) const {
  PlacePointInfo* point = GetPointByPlace(place);
  Region* region = point ? GetRegion(point->regionName) : nullptr;
  return region ? region->GetBuild(point->pointIndex, OutsBuildType::Point) : Str();
}

}  // namespace Tolvaran
