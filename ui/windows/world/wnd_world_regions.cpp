// The regions on the map of the world: who holds which part, and who travels to and from them.
#include "assets/tf_mgr.h"
#include "core/random/grandom.h"
#include "core/text/format.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "ui/bindings/UI_BntPlaceNpcs.h"
#include "ui/bindings/UI_DisTip.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_EnterBntDown.h"
#include "ui/bindings/UI_RegionPart.h"
#include "ui/bindings/UI_SchoolColorSign.h"
#include "ui/bindings/UI_map.h"
#include "ui/windows/world/trips.h"
#include "ui/windows/world/wnd_world.h"
#include "work/job_npc_engine.h"
#include "work/jobs/outspread_jobs.h"
#include "world/enums/outs_build_type.h"
#include "world/outer/outspread_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// Pages of m_core, which is why the count starts at 1.
enum PartStyle { Held = 1, NoPassage };
constexpr int WORLD_REGION_COUNT = 24;
constexpr int SchoolColours = 12;
constexpr int RegionTraveller = 2;  // the kind of entry in the list of people
constexpr int StartsApart = 10;

// The sect's own colour comes first, then that of nobody.
void tint(UI_RegionPart& part, PartStyle style, int school) {
  part.m_core->set_selectedIndex(style);
  // Nobody, school 0, gets page 1. Schools 1 to 12 get pages 2 to 13, and school 13 starts over at
  // page 2.
  part.m_school->set_selectedIndex(school > 0 ? (school - 1) % SchoolColours + 2 : school + 1);
}

// A part without a region belongs to its sect, or to the player once that sect has submitted. A
// region with at least one available region building belongs to whoever holds it now; otherwise
// its def names the holder, and 0 means nobody.
int holderOf(const WorldRegionInfo& info) {
  if (info.Region.empty())
    return SchoolGlobleMgr::Instance->IsSubmissionToPlayer(info.School) ? Region::OwnSect : info.School;
  Region* region = OutspreadMgr::Instance->GetRegion(info.Region);
  if (region && region->GetAvailableBuildCount(OutsBuildType::Region) > 0) return region->GetRegionSchool();
  OutspreadRegionDef* def = OutspreadMgr::GetRegionDef(info.Region);
  return def ? def->GetRegionSchool() : 0;
}

bool mayPass(const WorldRegionInfo& info) {
  // Parts that have a region, and those of sects that have submitted, are open without asking
  // about trade.
  if (!info.Region.empty() || SchoolGlobleMgr::Instance->IsSubmissionToPlayer(info.School)) return true;
  auto trade = TradeMgr::Instance->SchoolTrade->Get(info.School, false);  // looking draws no goods
  SchoolData* school = SchoolGlobleMgr::Instance->GetSchoolData(info.School);
  // A trade record decides when there is one. Before that the sect's default counts, and a sect
  // without data keeps its part closed.
  return trade ? trade->OpenBorder > 0 : school && school->DefOpen > 0;
}

// One traveller as both the list and the map show them. The npc is not owned, so the entries are
// for use at once and not for keeping.
struct Journey {
  Npc* npc;
  Str text;
  Str place;  // that a click leads to
  float secondsLeft;
  Vec2 at;
  bool homeward = false;
};

// A share of 0.25 from (0, 0) to (100, 40) gives (25, 10). The clamp keeps a share above 1 at the
// goal instead of beyond it.
Vec2 between(Vec2 from, Vec2 to, float share) { return from + (to - from) * std::clamp(share, 0.f, 1.f); }

// Each starts from a spot of their own. The game's chance is not touched by looking.
Vec2 startOf(const Npc& npc) {
  // The id is the seed, so the same person starts from the same spot at each redraw. Both offsets
  // lie between -10 and 9.
  Dwy::GRandom chance{uint32_t(npc.ID)};
  int dx = chance.RandRange(-StartsApart, StartsApart - 1), dy = chance.RandRange(-StartsApart, StartsApart - 1);
  return World::Instance->OurPlace + Vec2(float(dx), float(dy));
}

std::vector<Journey> journeys() {
  std::vector<Journey> all;
  for (auto& npc : World::Instance->map->Things->GetActiveNpcs(g_emNpcRaceType::Wisdom, g_emFightCamp::Player)) {
    // Whoever has no such journey gets a null job, hence a null def, and is passed over below.
    auto job = npc->OutsType > OutsTravel::ToTheEdge ? as<JobOutsBase>(npc->JobEngine->get_CurJob()) : nullptr;
    OutspreadRegionDef* def = job ? OutspreadMgr::GetRegionDef(job->get_RegionName()) : nullptr;
    if (!def) continue;
    bool homeward = as<JobLeaveOutspread>(job);
    const char* errand = homeward ? "离开{0}" : as<JobGoOutsMember>(job) ? "前往{0}-弟子" : "前往{0}-主持";
    all.push_back({npc, formatText(TFMgr::Get(errand), def->DisplayName), def->ClickPlace, job->get_LastTime(),
                   between(startOf(*npc), OutspreadMgr::GetLocation(def->Name), job->get_Percent()), homeward});
  }
  // Recruits move from one region to another and are no part of the loop above. Their place is
  // left empty, so a click on them leads nowhere.
  for (auto& recruit : OutspreadMgr::Instance->get_Moving()) {
    Npc* npc = Npc::byId(recruit->NpcId);
    OutspreadRegionDef *from = OutspreadMgr::GetRegionDef(recruit->From), *to = OutspreadMgr::GetRegionDef(recruit->To);
    if (!npc || !from || !to) continue;
    all.push_back(
        {npc,
         formatText(TFMgr::Get("从{0}前往{1}"), from->DisplayName, to->DisplayName),
         {},
         recruit->Need - recruit->Dur,
         between(OutspreadMgr::GetLocation(from->Name), OutspreadMgr::GetLocation(to->Name), recruit->get_Percent())});
  }
  return all;
}

}  // namespace

// --- The parts of the world ---

UI_RegionPart* Wnd_World::GetRegionPart(int idx) const {
  // The parts are found by name, part1 to part24. Callers use the result unchecked, so each of
  // them has to exist in the layout.
  return as<UI_RegionPart>(UIInfo->m_map->land()->getChild(formatText("part{0}", idx)));
}

void Wnd_World::initRegions() {
  auto& ui = *UIInfo;
  auto addSign = [&](int school, const Str& name) {
    auto sign = as<UI_SchoolColorSign>(ui.m_schoolsign->addItemFromPool());
    sign->set_text(name);
    tint(*sign->m_icon, Held, school);
  };
  constexpr int LastWithColor = 13;
  addSign(0, TFMgr::Get("中立"));
  addSign(Region::OwnSect, TFMgr::Get("己方"));
  // The legend stops at the last school given a sign here, and later ones are left out.
  for (int school : SchoolGlobleMgr::PureSchoolIds)
    if (school <= LastWithColor) addSign(school, SchoolGlobleMgr::Instance->GetSchoolName(school));
  tint(*ui.closedSwatch(), NoPassage, 0);
  ui.closedText()->set_text(TFMgr::Get("未获得通行权"));
  // The parts lie over the land and would otherwise take the clicks meant for it.
  for (int i = 1; i <= WORLD_REGION_COUNT; ++i) GetRegionPart(i)->set_touchable(false);
  ui.m_outsinfo->onClick().set([this] {
    showOuts = !showOuts;
    UpdateRegionPart();
  });
}

void Wnd_World::UpdateRegionPart() {
  UIInfo->m_outsinfo->set_text(TFMgr::Get(showOuts ? "查看通行" : "查看势力"));
  UIInfo->ownLegend()->set_visible(showOuts);
  UIInfo->legend()->set_visible(!showOuts);
  for (int i = 1; i <= WORLD_REGION_COUNT; ++i) {
    UI_RegionPart& part = *GetRegionPart(i);
    WorldRegionInfo* info = OutspreadMgr::GetWorldRegionInfo(i);
    // The view of holders shows each part that has info. The view of passage shows only what is
    // closed, and a part without info counts as closed.
    part.set_visible(showOuts ? bool(info) : !info || !mayPass(*info));
    if (!part.get_visible()) continue;
    // info may be null in the view of passage, and is read only in the view of holders, where a
    // visible part is sure to have it.
    tint(part, showOuts ? Held : NoPassage, showOuts ? holderOf(*info) : 0);
    chart_.cover(&part, formatText("icon/map/part/{0}", i));
  }
}

void Wnd_World::OnSchoolOpenBorder() {
  // A border that opens does not change who holds a part, so the view of holders is left as it is.
  if (!showOuts) UpdateRegionPart();
  placePanel_.RefreshNoopenboard();
}

// A place outside any region gives a null region, which hides the name and the disaster. A
// disaster is shown only while its region is open.
void Wnd_World::showRegionOn(UI_BntPlace& button, const Str& place) {
  Region* region = OutspreadMgr::Instance->GetRegion(OutspreadMgr::GetRegionNameByPlace(place));
  button.regionName()->set_visible(region);
  button.regionName()->set_text(region ? region->get_DisplayName() : Str());
  OutspreadDisasterDef* disaster =
      region && region->get_IsOpen() && region->Disaster ? region->Disaster->def.get() : nullptr;
  button.disaster()->set_visible(disaster);
  if (disaster) button.disaster()->warning()->set_text(formatText(TFMgr::Get("正处于{0}!"), disaster->DisplayName));
}

// --- Travellers ---

void Wnd_World::UpdateOutNpcRenYuans() {
  // Only adds entries, so the list has to be emptied before. UpdateOutsNpcs likewise adds markers
  // without removing old ones.
  for (auto& journey : journeys()) {
    auto entry = as<UI_BntPlaceNpcs>(UIInfo->m_renyuanlist->addItemFromPool());
    entry->m_bnttype->set_selectedIndex(RegionTraveller);
    entry->m_name->set_text(journey.npc->GetName());
    // Entries come from a pool, so the fields with nothing to say are emptied too, or they could
    // show what an earlier traveller left.
    entry->m_place->set_text({});
    entry->set_text(journey.text);
    entry->m_time->set_text(GameDefine::Time2String(journey.secondsLeft, true));
    entry->m_hours->set_text(inHours(journey.secondsLeft));
    entry->set_tooltip({});
    // For somebody on the way home the place is emptied, and LocalPlace ignores an empty name. The
    // marker on the map keeps its place and still leads there.
    entry->onClick().set([this, place = journey.homeward ? Str() : journey.place] { LocalPlace(place, true); });
  }
}

void Wnd_World::UpdateOutsNpcs() {
  for (auto& journey : journeys()) {
    // The marker is kept under the npc's id, so each person has one entry and a later journey with
    // the same id replaces it.
    auto& marker = npcicondic[journey.npc->ID] = UI_BntPlace_Npc::CreateInstance();
    UIInfo->m_map->m_Npcs->addChild(marker);
    marker->set_text(journey.npc->GetName());
    marker->set_tooltip(formatText("{0}\n{1}", journey.npc->GetName(), journey.text));
    marker->onClick().set([this, place = journey.place] { LocalPlace(place, true); });
    chart_.put(marker, journey.at);
  }
}

}  // namespace Tolvaran
