/*
 * Keeps a list of region names whose story still wants an answer and shows one of them on the
 * panel. follow() adds or drops names and jumps to the last, turn() pages through the list in a
 * ring, and both end in show(), which draws from shownRegion(). The region is looked up by name
 * afresh for this, so the list holds no pointers to regions. Init() has to come first, because the
 * rest uses panel_.
 */
#include "ui/windows/hud/city_story_panel.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/define/time_words.h"
#include "game/world.h"
#include "ui/bindings/UI_RichTextHelp.h"
#include "ui/bindings/UI_ScrollBar_arrow.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_sidepr.h"
#include "ui/framework/show_window.h"
#include "ui/windows/regions/wnd_quick_city_window.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

void CityStoryPanel::Init(UI::InGame::UI_CityStory* panel) {
  panel_ = panel;
  panel->nextButton()->onClick().set([this] { turn(1); });
  panel->previousButton()->onClick().set([this] { turn(-1); });
  panel->viewButton()->onClick().set([this] {
    if (shownRegion()) showWindow<Wnd_QuickCityWindow>(waiting_[index_], true);
  });
  // Regions that are open already go through the same filter as later changes.
  for (auto& name : OutspreadMgr::Instance->GetOpenRegions()) follow({name});
}

void CityStoryPanel::follow(const List<Value>& regions) {
  if (!regions) return;
  for (auto& given : regions) {
    Str name = given.toText();
    Region* region = OutspreadMgr::Instance->GetRegion(name);
    auto policy = region ? region->RegionPolicy.get() : nullptr;
    // A missing region, no policy, an empty story or a way already chosen takes the name off the
    // list.
    if (!policy || policy->PolicyStory.empty() || policy->Way != Region::SolveWay::None)
      waiting_.Remove(name);
    else if (!waiting_.Contains(name))
      waiting_.Add(name);
  }
  // An empty list gives -1 here, which shownRegion() turns into null.
  index_ = waiting_.Count() - 1;
  show();
}

void CityStoryPanel::setCovered(bool covered) {
  covered_ = covered;
  show();
}

Region* CityStoryPanel::shownRegion() const {
  Region* region =
      index_ >= 0 && index_ < waiting_.Count() ? OutspreadMgr::Instance->GetRegion(waiting_[index_]) : nullptr;
  return region && region->RegionPolicy ? region : nullptr;
}

void CityStoryPanel::show() {
  panel_->set_visible(!covered_ && !waiting_.empty());
  panel_->nextButton()->set_visible(waiting_.Count() > 1);
  panel_->previousButton()->set_visible(waiting_.Count() > 1);
  Region* region = shownRegion();
  auto story = region ? OutspreadMgr::m_PolicyStoryDef.get(region->RegionPolicy->PolicyStory) : nullptr;
  if (!story) return;
  PlaceDef* place = PlacesMgr::Instance->GetPlaceDef(region->get_def()->ClickPlace);
  panel_->title()->set_text(formatText("{0}:{2}{1}", place ? place->DisplayName : TFMgr::Get("神秘地点"),
                                       story->DisplayName, TFMgr::Instance->get_SpaceConnectStr()));
  panel_->text()->set_text(region->RegionPolicy->Desc.empty() ? story->Desc : region->RegionPolicy->Desc);
  showCountdown();
}

void CityStoryPanel::showCountdown() {
  Region* region = panel_->get_visible() ? shownRegion() : nullptr;
  if (!region) return;
  auto& policy = *region->RegionPolicy;
  auto left = float(std::max(policy.StoryFinishTime - World::Instance->TolSecondD, 0.));
  // A wait of 0 would divide by zero, so the bar stays empty then. With 30 of 120 seconds left it
  // stands at 25.
  panel_->m_timep->set_value(policy.StoryWaitSec > 0 ? left / policy.StoryWaitSec * 100 : 0);
  panel_->m_timep->m_text->set_text(formatText("{0:N2}s", left));
  panel_->m_timep->set_tooltip(lengthOfTime(left));
}

void CityStoryPanel::turn(int by) {
  if (waiting_.empty()) return;
  // Adding the count keeps the remainder from going negative: back from 0 among 3 gives (0 - 1 +
  // 3) % 3 = 2.
  index_ = (index_ + by + waiting_.Count()) % waiting_.Count();
  show();
}

}  // namespace Tolvaran
