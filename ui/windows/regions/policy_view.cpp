/*
 * Shows either the policies a region may follow or, while its policy has a story running, that
 * event with the ways to settle it. Init must come first, as it takes the widgets and makes the
 * way buttons; show() then picks the side for a region. A click on a policy only changes curpo
 * until applyPicked hands it on, whereas a way is chosen for good once the player confirms it.
 * showTimeLeft can be called by itself to move the countdown.
 */
#include "ui/windows/regions/policy_view.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "game/define/time_words.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "story/events/map_story_defs.h"
#include "story/events/map_story_mgr.h"
#include "ui/windows/regions/region_goods.h"
#include "ui/windows/regions/region_summary.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

namespace {

using Way = Region::SolveWay;
// Ways are numbered from 1 up to Member, so this is also the number of buttons, and way 3 sits at
// child 2.
constexpr int Ways = int(Way::Member);

Str describe(Region* region, OutspreadPolicyDef& def) {
  if (!def.CostPerDay) return def.Desc;
  return def.Desc + TFMgr::Get("\n\n<font color=#D06508>[政策每日消耗]</font>") +
         priceLines(def.CostPerDay, OutspreadMgr::GetPolicyCostScale(region, &def));
}

// After a line break. Only events that end with Regions:Settle take these goods; a mod's may ask for anything.
Str priceOf(Way way, const Str& event) {
  // The event leads to its policy story, that to a map story, and the closing script of that one
  // shows whether goods are taken. A gap anywhere in this chain gives an empty text.
  auto def = OutspreadMgr::GetPolicyStoryDef(event);
  if (!def || !MapStoryMgr::m_mapStories.ContainsKey(def->Story)) return {};
  const Str& end = MapStoryMgr::Instance->GetStoryDef(def->Story)->GlobleOKResult;
  if (end.sv().find("Regions:Settle(") == std::string_view::npos) return {};
  const Str price =
      LuaMgr::Instance->NpcDoLuaWithResult(nullptr, "Regions:PriceOf(way)", {{"way", Value(int(way))}}).toText();
  // The break is added only to a price that exists, so callers can append the result without
  // looking at it.
  return price.empty() ? price : "\n" + price;
}

// What there is for a way that rests on an ability; other ways take goods.
Str meansOf(Way way, Region& region, const Str& event) {
  const Str ability = LuaMgr::Instance
                          ->NpcDoLuaWithResult(nullptr, "Regions:AbilityFor(way, branch)",
                                               {{"way", Value(int(way))}, {"branch", Value(region.UnionData)}})
                          .toText();
  return ability.empty() ? priceOf(way, event) : "\n" + ability;
}

// A text that isn't empty also proves that the region and its RegionPolicy exist, which
// showTimeLeft relies on.
Str runningStory(const Region* region) {
  return region && region->RegionPolicy ? region->RegionPolicy->PolicyStory : Str();
}

}  // namespace

void PolicyView::Init(const Widgets& widgets, const Str& withoutPolicy) {
  ui_ = widgets;
  withoutPolicy_ = withoutPolicy;
  ui_.ways->removeChildrenToPool();
  for (int way = 1; way <= Ways; ++way) {
    auto button = ui_.ways->addItemFromPool();
    button->set_name(std::to_string(way));
    button->set_text(GameDefine::SolveWayToStr.get(way));
    // The handlers are set once and survive a change of region, because SelectWay looks up region_
    // and story_ when the click comes.
    button->onClick().set([this, way] { SelectWay(Way(way)); });
  }
}

void PolicyView::show(Region* region) {
  region_ = region;
  story_ = runningStory(region);
  showsEvent() ? showEvent() : listPolicies();
}

// --- Policies ---

void PolicyView::listPolicies() {
  auto& list = *ui_.policies;
  // Done while the rows are still in the list, so that none goes back to the pool marked as
  // selected.
  list.clearSelection();
  list.removeChildrenToPool();
  // Starts from the policy in force, so confirming without a click hands the same one back.
  curpo = region_->get_Policy();
  OutspreadPolicyDef* followed = OutspreadMgr::GetPolicyDef(curpo);
  ui_.tipTitle->set_text(followed ? followed->DisplayName : TFMgr::Get("选择政策"));
  List<Str> names;
  OutspreadMgr::Instance->GetUnlockPolicy(region_, names);
  const Str hint = names.Count() > 1 ? "\n" + TFMgr::Get("请先选一项：现在确定，仍是“无”。") : Str();
  ui_.tipText->set_text(followed ? describe(region_, *followed) : withoutPolicy_ + hint);
  for (auto& name : names) {
    OutspreadPolicyDef* def = name == "None" ? nullptr : OutspreadMgr::GetPolicyDef(name);
    // An unlocked policy whose definition is gone is logged and gets no row; the others are still
    // listed.
    if (!def && name != "None") {
      KLog::Err("{0}", formatText(TFMgr::Get("{0}丢失了"), name));
      continue;
    }
    auto row = list.addItemFromPool();
    row->set_name(name);
    row->set_text(def ? def->DisplayName : TFMgr::Get("无"));
    // Without a policy in force both sides are null, which selects the row for "None". The index
    // comes from the rows, not the names: if the second of three names was skipped, the third
    // name's row has index 1.
    if (def == followed) list.set_selectedIndex(list.get_childCount() - 1);
    row->onClick().set([this, row, def = Ref(def)] {
      // Only notes the choice, with an empty name for no policy; the region doesn't change before
      // applyPicked.
      curpo = def ? def->Name : Str();
      ui_.tipTitle->set_text(row->get_text());
      ui_.tipText->set_text(def ? describe(region_, *def) : TFMgr::Get("不选择任何政策"));
    });
  }
}

void PolicyView::applyPicked() { OutspreadMgr::Instance->SetPolicy(region_, curpo); }

// --- An event ---

void PolicyView::showEvent() {
  auto& state = *region_->RegionPolicy;
  if (auto story = OutspreadMgr::GetPolicyStoryDef(story_)) {
    ui_.eventTitle->set_text(story->DisplayName);
    ui_.eventText->set_text(state.Desc.empty() ? story->Desc : state.Desc);
  }
  for (int way = 1; way <= Ways; ++way) {
    auto button = ui_.ways->getChildAt(way - 1);
    // Before a decision no button is grey. Once way 2 is chosen, all but that one are.
    button->set_greyed(state.Way != Way::None && state.Way != Way(way));
    // The text is put together when the tooltip is wanted, so it follows the present means. Region
    // and event are copied in, and stay right even if the view turns to another region.
    button->setTooltip([way, region = region_, event = story_](Element*, const Value&) {
      return Str(GameDefine::SolveWayToDes.get(way) + meansOf(Way(way), *region, event));
    });
  }
  Way usual = OutspreadMgr::Instance->GetLastSolveWay(story_);
  // A decision already made takes precedence over the way remembered from last time, and with
  // neither the hint is empty.
  ui_.hint->set_text(state.Way != Way::None ? TFMgr::Get("已定下：时间一到，会有信来说明结果")
                     : usual != Way::None
                         ? formatText(TFMgr::Get("自动选择:{0}"), GameDefine::SolveWayToStr.get(int(usual)))
                         : Str());
  showTimeLeft();
}

void PolicyView::showTimeLeft() {
  if (runningStory(region_).empty()) return;
  auto& state = *region_->RegionPolicy;
  // With a finish at 1000, the clock at 940 and a wait of 120, 60 seconds are left, half of the
  // whole.
  float left = float(state.StoryFinishTime - World::Instance->TolSecondD);
  showShare(*ui_.timeLeft, left, state.StoryWaitSec, formatText("{0:N2}s", left));
  ui_.timeLeft->set_tooltip(lengthOfTime(left));
}

void PolicyView::SelectWay(Way way) {
  // Greyed buttons still receive clicks, so one that comes when no choice is awaited is dropped
  // here.
  if (!region_ || !region_->RegionPolicy || !region_->RegionPolicy->AwaitsChoice()) return;
  // The answer comes later, when this view may be gone or show another region. The region is
  // therefore copied, and the list is held to see whether it was disposed; that test has to
  // precede any use of this.
  auto answer = [this, way, region = region_, alive = Ref(ui_.ways)](const Str& button) {
    if (button != "1" || alive->get_disposed()) return;
    OutspreadMgr::Instance->ChooseSolveWay(region, way);
    onWayChosen();
  };
  const Str question = formatText(TFMgr::Get("是否确定选择{0}来解决该事件?"), GameDefine::SolveWayToStr.get(int(way)));
  Wnd_Message::Show(question + priceOf(way, story_), Wnd_Message::OkCancel, answer, true, {}, Wnd_Message::Message, 0,
                    {}, pausesWhileAsking);
}

}  // namespace Tolvaran
