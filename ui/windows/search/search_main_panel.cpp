/*
 * Runs the search: Show sets up the query for plain looking or for an order, and each change of
 * text, element or sort order fills found_ anew through search_. From found_ come the tabs, and
 * for the open one, kind_, the rows that ItemRenderer fills. A click on a row sets selectthing and
 * goes on to LookThing, which selects or picks the thing and moves the map. Rows index into
 * found_, so the list is emptied before found_ is replaced. home_, followed_, fighter_ and ledTo_
 * remember the camera's state for Hide.
 */
#include "ui/windows/search/search_main_panel.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/enums/ui_logic_mode.h"
#include "game/kinds_of_game.h"
#include "game/replay/replay_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "npc/npc.h"
#include "things/enums/item_lable.h"
#include "things/heaps.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/bindings/UI_CTResTreeNode.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_S_Btn.h"
#include "ui/bindings/UI_SearchBtn.h"
#include "ui/bindings/UI_SearchTopBnt.h"
#include "ui/bindings/UI_ThingCMDButton.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/framework/show_window.h"
#include "ui/framework/system_pause.h"
#include "ui/framework/windows_at.h"
#include "ui/logic/aim.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/orders/order.h"
#include "ui/logic/target_mode.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/panel_res_tree.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/messages/wnd_normal_message_box.h"
#include "ui/windows/panels/wnd_remote_storage.h"
#include "ui/windows/tips/map_anchor.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

using namespace UI::InGame;
using Order = g_emIndividualCommandType;

SearchMainPanel::SearchMainPanel(UI_SearchMain* searchMain) : UIInfo(searchMain) {
  auto& info = *UIInfo;
  // A virtual list keeps row objects only for what is in view and reuses them while scrolling, so
  // a row must get its whole state in ItemRenderer each time.
  info.found()->setVirtual();
  info.found()->itemRenderer = [this](int i, Element* entry) { ItemRenderer(i, *as<UI_SearchBtn>(entry)); };
  info.picks()->itemRenderer = [this](int i, Element* entry) { SelectItemRenderer(i, *as<UI_SearchBtn>(entry)); };
  info.background()->getChild("title")->set_visible(false);
  info.stones()->set_icon(Panel_ResTree::iconOf(itemDef(SpiritStone)));
  info.background()->closeButton()->onClick().add([this] { Hide(); });
  info.realmButton()->onClick().add([this] { OpenQianKun(); });
  info.m_F->m_title->set_promptText(TFMgr::Get("名称"));
  info.m_F->m_title->onChanged().add([this] {
    search_.searchtxt = UIInfo->m_F->get_text();
    searchAnew();
  });
  // A button's position among its siblings is its sort index: SetSort stores it in search_, and
  // UpdateList compares it to mark the active one. Moving buttons in the layout therefore changes
  // what they sort by.
  for (int i = 0; i < info.sortings()->get_childCount(); ++i)
    info.sortings()->getChildAt(i)->onClick().add([this, i] { SetSort(i); });
  info.elements()->onClickItem().add([this] {
    // Rebuilt from the whole selection, so that an element no longer selected drops out. Row
    // numbers are cast straight to g_emElementKind, hence the rows must follow the order of that
    // enum.
    search_.elementKinds.clear();
    for (int i : UIInfo->elements()->getSelection()) search_.elementKinds.insert(g_emElementKind(i));
    searchAnew();
  });
}

// What there is, whatever he looks for
static void showStores(UI_SearchMain& info) {
  auto& warehouse = *World::Instance->Warehouse;
  int food = 0;
  for (auto label : {g_emItemLable::Food, g_emItemLable::Ingredient, g_emItemLable::Meat})
    food += warehouse.GetItemLableCount(label);
  info.stones()->set_text(formatText("{0}", warehouse.GetItemCount(SpiritStone)));
  info.food()->set_text(formatText("{0}", food));
  const bool ring = currentMap()->IsSpaceRingOpen();
  info.realmButton()->set_greyed(!ring);
  info.realmButton()->set_tooltip(ring ? Str() : TFMgr::Get("需要建造小乾坤界才可打开小乾坤界空间。"));
}

void SearchMainPanel::Show(int select, g_emIndividualCommandType commandType, const Str&) {
  const bool attacks = commandType == Order::Attack || commandType == Order::MulAttack;
  const bool fights = attacks || commandType == Order::CastSkill;
  // Show may run again while the panel is open. The pause is taken only on the change from closed
  // to open, because Hide releases it once.
  if (!std::exchange(isShowing, true)) SystemPause::hold();
  home_ = {};
  followed_ = fighter_ = nullptr;
  auto camera = MapCamera::get_Instance();
  // Plain looking, skills and lessons leave home_ empty, and leadBack then doesn't touch the map.
  if (camera && select > 0 && commandType != Order::CastSkill && !inLesson()) {
    home_ = camera->restsAt();
    followed_ = camera->lockthing;
  }
  if (auto messages = Wnd_NormalMessageBox::shown()) messages->Hide();
  InShowTips = ModeScreen::thingTipShows();
  selectthing = nullptr;
  thingids.Clear();
  selectThingCommands.Clear();
  search_.CommandType = commandType;
  UIInfo->elements()->set_enabled(commandType != Order::ShelfMove && commandType != Order::ShelfMoveMul);
  search_.searchtxt = {};
  search_.withRemote = select == 0 || UILogicMgr::Instance->Mode == g_emUILogicMode::IndividualCommand;
  // Without a filter one only looks. With it the current mode decides through fitsMode, and
  // SelectItem takes its presence as the sign that things are being picked.
  search_.fits = {};
  if (select > 0) search_.fits = [this](Thing* thing) { return fitsMode(thing); };

  showStores(*UIInfo);
  UIInfo->realmButton()->set_visible(!fights);  // it would lie over foes
  UIInfo->m_F->set_text("");
  UIInfo->nothingFoundCaption()->set_text(
      TFMgr::Get(attacks ? "没有找到。还没探明的地方，里面的不在此列：先派人去探索。"
                 : commandType == Order::PaintCharm ? "没有符纸。工作台和抄纸槽都能制作。"
                 : commandType == Order::BuildPuppet ? "没有木料、灵木料或铁锭。锯架和锻造台能制作。"
                                                     : "没有找到"));
  UIInfo->background()->m_hasClose->set_selectedIndex(select <= 0);
  Wnd_GameMain::get_Instance()->ProducePanelClose();
  Wnd_GameMain::get_Instance()->SetShowProduceOrSearch(2);
  searchAnew();
  // Has to follow searchAnew, since it reads the foes from found_.
  if (fights && !inLesson()) uncoverTargets();
}

// Foes who stand under the panel come out beside it, unless that would take another one out of sight.
void SearchMainPanel::uncoverTargets() {
  auto camera = MapCamera::get_Instance();
  if (!camera) return;
  const auto root = UI::Root::instance();
  const Rect panel = placeOnScreen(*UIInfo->background());
  const Vec2 screen{root->get_width(), root->get_height()};
  const float news = Wnd_GameMain::get_Instance()->UIInfo->m_msg->get_x();  // the view is free up to here
  const float cell = cellHeight(), beside = 1.5f * cell;                    // room for a figure and its name
  const Vec3 middle = camera->restsAt();
  // covered is the longest shift to the right that a hidden foe needs, room the longest that the
  // foes in view allow, each group standing where its first one stands. With cells of 40, the
  // panel ending at 400 and news at 1600, a foe at 300 needs 400 + 60 - 300 = 160. Another at 1300
  // leaves 1600 - 1300 - 60 = 240, so the map shifts; one at 1500 leaves just 40, and it stays.
  float covered = 0, room = news;
  for (auto kind : {ThingSearch::Enemy, ThingSearch::EliteEnemy})
    for (auto& group : found_[kind]) {
      const Vec3 away = group.Things[0]->get_ViewPos() - middle;
      // From map units to pixels around the middle of the screen, with y negated because it grows
      // downwards there. With cells of 40 on a screen of 1600 x 900, a foe 3 to the right and 2 up
      // is at (920, 370).
      const Vec2 at = screen * 0.5f + Vec2{away.x, -away.y} * cell;
      if (at.x < 0 || at.x > news || at.y < 0 || at.y > screen.y) continue;
      room = std::min(room, news - at.x - beside);
      const bool isUnder = Rect{panel.x, panel.y, panel.width + cell, panel.height + cell}.contains(at);
      if (isUnder) covered = std::max(covered, panel.right() + beside - at.x);
    }
  // Looking further left moves the picture to the right: a shift of 160 pixels with cells of 40
  // takes 4 units.
  if (covered > 0 && covered <= room) Aim::lookAt(middle - Vec3(covered / cell, 0));
}

// A second call does nothing. isShowing falls first, so UpdateList, showPicks and SelectItem
// return at once if anything called from here leads to them.
void SearchMainPanel::Hide() {
  if (!std::exchange(isShowing, false)) return;
  SystemPause::release();
  leadBack();
  // Both lists lose their rows while found_ and the picks are still filled, as the renderers index
  // into those.
  UIInfo->found()->set_numItems(0);
  UIInfo->picks()->set_numItems(0);
  if (!InShowTips) ModeScreen::showThingTip(nullptr);
  selectthing = nullptr;
  found_ = {};
  thingids.Clear();
  // Only forgets the confirmed batches. Their commands aren't finished here, as RemoveThingCommand
  // would do.
  selectThingCommands.Clear();
  Wnd_GameMain::get_Instance()->SetShowProduceOrSearch(0);
}

// Height is ignored. A camera at (10, 10) is near (10.3, 10.3), about 0.42 away, but not near
// (10.6, 10).
static bool restsNear(const MapCamera& camera, Vec3 place) {
  constexpr float Near = 0.5f;
  return distance(camera.restsAt().xy(), place.xy()) <= Near;
}

static bool isAtWar(Npc& npc) {  // or just getting away
  return npc.IsValid && (npc.isFighting() || Orders::isAt(&npc, "JobKill") || Orders::isAt(&npc, "JobRunAway"));
}

// The foe may walk off, and others join in.
static Task<> watchFight(Ref<MapCamera> camera, Ref<Npc> fighter, Vec3 home) {
  do co_await NextFrame();
  while (UI::Root::instance()->get_hasModalWindow());  // whether to attack who is no enemy
  if (!isAtWar(*fighter)) co_return camera->GlideTo(home);
  const Vec3 place = fighter->get_ViewPos();
  co_await camera->MoveCamera(place, 0, 0, 0, 0.3f);
  if (!restsNear(*camera, place)) co_return;  // the player has gone elsewhere meanwhile
  camera->LockAtThing(fighter);
  while (isAtWar(*fighter)) co_await NextFrame();
  // Lets go only of its own fighter; if the camera has been locked onto someone else since, that
  // lock stays.
  if (camera->lockthing == fighter) camera->LockAtThing(nullptr);
}

// The map returns to where it was, unless the player has moved it himself meanwhile. Whom he follows is followed on.
void SearchMainPanel::leadBack() {
  Ref<MapCamera> camera = MapCamera::get_Instance();
  // The three fields are emptied before any return, so nothing of this order is left over for the
  // next one.
  const auto home = std::exchange(home_, {});
  const Ref<Thing> followed = std::exchange(followed_, nullptr);
  const Ref<Npc> fighter = std::exchange(fighter_, nullptr);
  if (!home || !camera || !restsNear(*camera, ledTo_)) return;
  // Whom the map followed before comes first, if still valid, then the fighter, and the saved
  // place last. watchFight glides home by itself when no fight is on.
  if (followed && followed->IsValid) return camera->LockAtThing(followed);
  if (!fighter) return camera->GlideTo(*home);
  camera->object()->start(watchFight(camera, fighter, *home));
}

void SearchMainPanel::UpdateList() {
  if (!isShowing) return;
  UI::ScrollPane& pane = *UIInfo->found()->get_scrollPane();
  const auto kind = kind_;
  const float place = pane.get_posY();
  // The rows go before found_ changes, or ItemRenderer could be asked for an old row number that
  // the new groups don't have.
  UIInfo->found()->set_numItems(0);
  found_ = search_.find();
  // Marks each button: 0 when it isn't the active one, else 1 with rorder false and 2 with rorder
  // true.
  for (int i = 0; i < UIInfo->sortings()->get_childCount(); ++i)
    as<UI_SearchTopBnt>(UIInfo->sortings()->getChildAt(i))
        ->m_c1->set_selectedIndex(i == search_.sortindex ? 1 + search_.rorder : 0);
  UpdateType();
  if (kind_ == kind) pane.set_posY(place);  // the next pick mustn't hit what has moved under the pointer
  showPicks();
}

// The tabs must go before UpdateList, because hasTab also counts a tab that is merely still there,
// and those of the last search would survive. UpdateList prefers to keep kind_ open; the loop then
// turns to the first tab instead.
void SearchMainPanel::searchAnew() {
  UIInfo->found()->get_scrollPane()->set_posY(0);
  UIInfo->kinds()->removeChildrenToPool();
  UpdateList();
  for (int i = 0; i < ThingSearch::Kinds; ++i)
    if (hasTab(ThingSearch::Kind(i))) return showKind(ThingSearch::Kind(i));
}

// Until one searches anew a tab stays, also when its last thing was picked: the next click mustn't hit another one.
bool SearchMainPanel::hasTab(ThingSearch::Kind kind) const {
  if (!found_[kind].empty() || (kind == ThingSearch::Recent && search_.CheckType(kind))) return true;
  return UIInfo->kinds()->getChild(ThingSearch::keyOf(kind)) != nullptr;
}

// The newest things always have a tab, other kinds if something was found. Where guests are listed the others' places
// stay, faint, or one who comes would move all tabs behind his. The open one stays open while it has one.
void SearchMainPanel::UpdateType() {
  auto& tabs = *UIInfo->kinds();
  std::optional<ThingSearch::Kind> open;
  std::vector<ThingSearch::Kind> kinds;
  // Collected before the tabs are removed, since hasTab looks for them among the children.
  for (int i = 0; i < ThingSearch::Kinds; ++i)
    if (hasTab(ThingSearch::Kind(i))) kinds.push_back(ThingSearch::Kind(i));
  tabs.removeChildrenToPool();
  for (int i = 0; !kinds.empty() && i <= kinds.back(); ++i) {
    const auto kind = ThingSearch::Kind(i);
    if (!search_.CheckType(kind)) continue;
    const bool shown = std::ranges::count(kinds, kind) > 0;
    if (!shown && !search_.CheckType(ThingSearch::Visitor)) continue;
    auto tab = tabs.addItemFromPool();
    // Only a shown tab bears the key of its kind, by which hasTab and showKind find it; a faint
    // one mustn't count as a tab.
    tab->set_name(shown ? ThingSearch::keyOf(kind) : "");
    tab->set_text(ThingSearch::labelOf(kind));
    tab->set_enabled(shown);
    tab->set_alpha(shown ? 1 : 0.4f);
    tab->onClick().set([this, kind] { showKind(kind); });
    // The first shown tab is a fallback that kind_ replaces when its turn comes. With tabs 1, 3
    // and 4, a kind_ of 3 opens 3, while a kind_ of 2 opens 1.
    if (shown && (!open || kind == kind_)) open = kind;
  }
  showKind(open.value_or(kind_));
}

void SearchMainPanel::showKind(ThingSearch::Kind kind) {
  // Set before the number of rows, because ItemRenderer reads found_[kind_].
  kind_ = kind;
  UIInfo->kinds()->set_selectedIndex(
      UIInfo->kinds()->getChildIndex(UIInfo->kinds()->getChild(ThingSearch::keyOf(kind))));
  UIInfo->found()->set_numItems(int(found_[kind].size()));
  UIInfo->m_NoSelect->set_selectedIndex(found_[kind].empty());
}

void SearchMainPanel::SetSort(int index) {
  // Another column starts with rorder true, the same one flips it. From column 0 with true, a
  // click on 0 gives false and a click on 2 gives true.
  search_.rorder = std::exchange(search_.sortindex, index) != index || !search_.rorder;
  UIInfo->found()->get_scrollPane()->set_posY(0);
  UpdateList();
}

// Whoever asks for one of three pots of tea doesn't mind which.
static bool areAlike(const std::vector<Ref<Thing>>& things) {
  // A single thing passes whatever it is. Several must all be items, alike to the first for Heaps
  // and equal to it in quality.
  return std::ranges::all_of(things, [&](Thing* thing) {
    return things.size() == 1 || (as<ItemThing>(thing) && Heaps::areAlike(*thing, *things[0]) &&
                                  thing->GetQuality() == things[0]->GetQuality());
  });
}

void SearchMainPanel::ItemRenderer(int index, UI_SearchBtn& entry) {
  auto& things = found_[kind_][index].Things;
  int count = 0;
  for (auto& thing : things) count += thing->Count;
  const bool chosen = std::ranges::count(things, selectthing) > 0;
  SetBntInfo(entry, chosen ? selectthing : things[0], count);
  if (!chosen) showQualities(entry, things);
  entry.m_IsSelect->set_selectedIndex(chosen);
  // set, not add: the row object is reused, and earlier handlers would pile up. The handler looks
  // its group up again by index, as found_ may have been replaced since the row was drawn.
  entry.face()->onClick().set([this, index](UI::Event* event) {
    // Has to come first, for it sets the selectthing that the double click is judged by.
    ClickAllItem(index);
    // Where an entry stands for different things, a second click goes on to the next.
    const bool takes = event->doubleClick && areAlike(found_[kind_][index].Things) && !selectthing->get_IsInRemote();
    if (auto mode = takes ? as<TargetMode>(UILogicMgr::Instance->GetCurMode()) : nullptr) mode->take();
  });
}

// Further clicks go round the things that the entry stands for.
void SearchMainPanel::ClickAllItem(int index) {
  auto& things = found_[kind_][index].Things;
  // If selectthing isn't in the group, last equals the size and the first thing is chosen. In a
  // group of three, 0 leads to 1, 1 to 2, and 2 back to 0.
  size_t last = std::ranges::find(things, selectthing) - things.begin();
  Ref<Thing> thing = selectthing = things[last + 1 < things.size() ? last + 1 : 0];
  UIInfo->found()->refreshVirtualList();
  LookThing(thing);
  SelectRemoteCount(thing);
}

Element* SearchMainPanel::SelectItem(Thing* thing) {
  if (!isShowing) return nullptr;
  selectthing = thing;
  // leadBack compares the camera with this place to tell whether the player has moved the map.
  if (thing) ledTo_ = thing->get_ViewPos();
  showPicks();  // marks it, too
  auto& list = *UIInfo->found();
  auto holds = [&](const SearchThingGroup& group) { return std::ranges::count(group.Things, selectthing) > 0; };
  // The open tab is asked first, that of the newest things last.
  for (int turn = 0; thing && turn <= ThingSearch::Kinds; ++turn) {
    // Turn 0 is the open tab, then come 1 up to Kinds - 1, and the last turn wraps to 0. The open
    // tab is asked twice, which changes nothing.
    auto kind = turn == 0 ? kind_ : ThingSearch::Kind(turn % ThingSearch::Kinds);
    int index = int(std::ranges::find_if(found_[kind], holds) - found_[kind].begin());
    if (index == int(found_[kind].size())) continue;
    showKind(kind);
    list.scrollToView(index);
    int child = list.itemIndexToChildIndex(index);
    // Null if the row has no element among the children even after scrolling, although the thing
    // is listed.
    return child >= 0 && child < list.get_childCount() ? as<UI_SearchBtn>(list.getChildAt(child))->face() : nullptr;
  }
  // The last one has been picked; who comes next will want something of its kind.
  auto item = as<ItemThing>(thing);
  if (const auto kind = item && search_.fits ? ThingSearch::CheckItemThingType(item) : kind_; hasTab(kind))
    showKind(kind);
  list.refreshVirtualList();
  return nullptr;
}

void SearchMainPanel::LookThing(Thing* thing) {
  if (!thing) return;
  auto& logic = *UILogicMgr::Instance;
  bool looking = logic.Mode == logic.DefaultMode;
  if (looking && thing->get_IsInRemote()) {
    OpenQianKun();
  } else if (looking) {
    logic.BasicMode->SelectThing(thing);
    ModeScreen::showThingTip(as<Npc>(thing) ? nullptr : thing);
  }
  // Without a holder there is neither a pick nor a move of the map.
  Thing* place = Orders::holderOf(thing);
  if (!place) return;
  if (!looking) ReplayMgr::perform<ReplayCommandPick>(thing, 0);
  bool fillsShelf = !looking && search_.CommandType == g_emIndividualCommandType::ItemShelf;
  if (!MapCamera::Instance || fillsShelf) return;  // the shelf stays in sight
  // The lock is let go before the glide, and ledTo_ keeps its goal for leadBack.
  MapCamera::Instance->LockAtThing(nullptr);
  MapCamera::Instance->GlideTo(ledTo_ = place->get_ViewPos());
}

void SearchMainPanel::OpenQianKun() {
  if (auto building = currentMap()->SpaceRing->GetFirstWorkThing()) showWindow<Wnd_RemoteStorage>(building);
}

}  // namespace Tolvaran

#include "ui/windows/search/search_main_panel.inc"
