/*
 * Builds the map of the outer world, refills it at each showing and throws it away when it is
 * hidden. OnInit creates the parts and ties them together by callbacks, so that a zoom, a click or
 * a changed region reaches each part it concerns. OnShowUpdate then fills in secrets, places,
 * travellers and tasks, and starts the events that keep them current. OnHide stops those events
 * before Dispose, so none of them reaches controls that are gone.
 */
#include "ui/windows/world/wnd_world.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "story/events/map_story_mgr.h"
#include "ui/bindings/UI_BntPlaceMiWen.h"
#include "ui/bindings/UI_Bnt_EnterBang.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/framework/show_window.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/notices/wnd_bang.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/regions/wnd_open_outs_window.h"
#include "uikit/root.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// These are the pages of m_miwen, so their order has to match the pages of that controller.
enum SidePanel { NoPanel, Secrets, Travellers, Tasks };

}  // namespace

void Wnd_World::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_close);
  ConstructCommentUI(UIInfo->m_Btn_Comment_KeyholeReport, {CommentSecondaryUITypes::KeyholeReport});
  chart_.Init(UIInfo->m_map);
  // Visitors stand around a place, and must not keep anybody from choosing it.
  UIInfo->m_map->setChildIndex(UIInfo->m_map->m_Places, UIInfo->m_map->get_childCount() - 1);
  // What lies over the chart is placed by its zoom, so a new zoom has to place it again.
  chart_.onZoom = [this] {
    UpdateRegionPart();
    placeButtons();
    UpdateNpcsShow();
    sectView_.UpdateSchoolInfo();
    taskPage_.UpdatePlaceNeed();
  };
  chart_.onClickLand = [this] {
    ShowPlaceInfo({});
    ShowNpcInfo(nullptr);
  };
  UIInfo->m_lilianpos->thanksButton()->onClick().add([] { showWindow<Wnd_Bang>(); });
  placePanel_.Init(UIInfo->m_lilianpos, [this](const Str& place) { LocalPlace(place, true); });
  placePanel_.onRegionChanged = [this] {
    UpdateNpcs();
    UpdateNpcsShow();
    UpdateRegionPart();
    OnPlaceUpdate();
  };
  taskPage_.Init(UIInfo, &chart_, [this](const Str& place) { goToRumoured(place); });
  sectView_.Init(UIInfo, bnts);
  // These are only registered here; they run from events_.start() in OnShowUpdate until
  // events_.stop() in OnHide.
  events_.add(g_emEvent::SchoolOpenBorder, [this](Thing*, const List<Value>&) { OnSchoolOpenBorder(); });
  events_.add(g_emEvent::SecretUpdate, [this](Thing*, const List<Value>&) { UpdateSecrets(); });
  events_.add(g_emEvent::PlaceUpdate, [this](Thing*, const List<Value>&) { OnPlaceUpdate(); });
  // placeButtons uses ourbnt without a check, so our button has to exist before the first zoom or
  // UpdatePlace.
  addOurPlace();
  initRegions();
  initSidePanels();
  ShowNpcInfo(nullptr);
  SetFull();
  chart_.centreOn(World::Instance->OurPlace);
}

void Wnd_World::initSidePanels() {
  auto& ui = *UIInfo;
  auto toggles = [this](Element* button, SidePanel page) {
    button->onClick().set([this, page] {
      // Pressing the button of the open page closes it. With Secrets open, its button leads to
      // NoPanel, while the one for tasks leads to Tasks.
      UIInfo->m_miwen->set_selectedIndex(UIInfo->m_miwen->get_selectedIndex() == page ? NoPanel : page);
    });
  };
  toggles(ui.m_bnt_miwen, Secrets);
  toggles(ui.m_npcs, Travellers);
  toggles(ui.m_schoolta, Tasks);
  ui.m_miwenlist->onClickItem().set([this](UI::Event* event) {
    auto entry = clickedEntry<Element>(event);
    if (Str place = entry->get_data().toText(); !place.empty()) goToRumoured(place);
  });
  ui.hidesDisciples()->onChanged().set([this] {
    // The choice is static and so outlives the window, which is disposed when hidden; OnShowUpdate
    // puts it back into the box.
    HideNpcShowInMap = UIInfo->hidesDisciples()->get_selected();
    UpdateNpcsShow();
  });
}

void Wnd_World::goToRumoured(const Str& place) {
  // bnts holds unlocked places that have a location, so a rumour may name a place that is not in
  // it. The player is told so instead of being taken there.
  if (!bnts.ContainsKey(place)) return Stage::Get().ShowMessage(TFMgr::Get("我们不知道这个地方在哪，或许应该多转转？"));
  LocalPlace(place, true);
}

void Wnd_World::refreshTasks() {
  if (auto world = shown()) world->taskPage_.update();
}

void Wnd_World::refreshTravellers() {
  if (auto world = shown()) world->UpdateNpcs();
}

void Wnd_World::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  UILogicMgr::Instance->ToDefaultMode();
  npcbegin.clear();
  UIInfo->hidesDisciples()->set_selected(HideNpcShowInMap);
  // Until the sect is created, our button keeps the general title it got from addOurPlace.
  if (SchoolMgr::Instance->Created) ourbnt->set_text(SchoolMgr::Instance->get_Name());
  UpdateSecrets();
  UpdatePlace();
  UpdateNpcs();
  taskPage_.update();
  chart_.fit();
  // Started last, so that no event arrives while the map is half filled.
  events_.start();
}

void Wnd_World::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  taskPage_.SetBntNeedVisible(UIInfo->m_miwen->get_selectedIndex() == Tasks);
  // Runs on each update, but fits the map again only when the size of the window no longer matches
  // the root.
  if (get_width() == Root::instance()->get_width() && get_height() == Root::instance()->get_height()) return;
  SetFull();
  chart_.fit();
}

void Wnd_World::OnHide() {
  events_.stop();
  Wnd_OpenOutsWindow::HideIfShown();
  SingletonWindowEx::OnHide();
  Dispose();
}

// The first press closes an open place panel, and the next one hides the map.
void Wnd_World::Esc() { placePanel_.place().empty() ? Hide() : ShowPlaceInfo({}); }

void Wnd_World::OnPlaceUpdate() {
  UpdatePlace();
  // Goes to the panel directly and not through ShowPlaceInfo, which would also close the panel of
  // a traveller and take away the mark of a new place.
  placePanel_.show(placePanel_.place());
}

void Wnd_World::UpdateSecrets() {
  auto& list = *UIInfo->m_miwenlist;
  list.removeChildrenToPool();
  for (auto& secret : MapStoryMgr::Instance->lisSecrets) {
    // An empty slot gives a null def and is passed over by the same test as an unknown or hidden
    // secret.
    SecretDef* def = secret ? MapStoryMgr::Instance->GetSecretDef(secret->ID) : nullptr;
    if (!def || def->Hide == 1) continue;
    PlaceDef* place = PlacesMgr::Instance->GetPlaceDef(secret->Place);
    if (!place) {
      KLog::Err("UpdateSecrets Id:{0} error. ex:{1}", secret->ID, "no place");
      continue;
    }
    auto entry = as<UI_BntPlaceMiWen>(list.addItemFromPool());
    entry->set_text(def->Name);
    entry->set_icon(iconOf(*place));
    entry->set_tooltip(describeRumour(*secret, *def));
    // The click handler in initSidePanels reads the place back from here.
    entry->set_data(secret->Place);
    entry->m_NeedEnter->set_selectedIndex(def->NeedEnter);
  }
  explainEmpty(list, "眼下没有听到什么秘闻。");
  UIInfo->m_bnt_miwen->set_text(TFMgr::Get("秘闻"));
}

}  // namespace Tolvaran

#include "ui/windows/world/wnd_world.inc"
