/*
 * Turns clicks and keys of an adventure into a shown selection, a started interaction or a change
 * of leader. A click finds the thing under the pointer, shows it with whatever shares its cell,
 * starts the interaction if exactly one is possible, and otherwise sends the leader walking. The
 * pause key does much the same for the cells around the leader. The selected thing and its list
 * are shared with the info panel, and both are rebuilt or kept by the three-argument SelectThing.
 * The flag set on entering lasts until the next OnModeStep.
 */
#include "ui/logic/ui_logic_mode_rpg.h"

#include "assets/tf_mgr.h"
#include "defs/enums/thing_type.h"
#include "game/define/game_define.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/enums/select_thing_sort.h"
#include "ui/bindings/UI_Panel_ThingInfo_RPG.h"
#include "ui/bindings/UI_WindowRPG.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/mode_screen.h"
#include "ui/windows/adventure/wnd_rpg.h"
#include "ui/windows/formations/wnd_accident_zhen.h"
#include "ui/windows/prompt.h"
#include "uikit/interface.h"
#include "view/map/map_camera.h"
#include "view/npc/npc_view.h"
#include "work/job_npc_engine.h"
#include "world/rpg/guard_distance.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

using Type = g_emThingType;

// All that can be picked on a cell, but for the party.
List<Ref<Thing>> thingsAt(int key) {
  // An invalid key gives an empty list, not null, so callers can loop without asking. Duplicates
  // are filtered, as the sources below may name the same thing twice.
  auto found = List<Ref<Thing>>::make();
  if (!GridMgr::Inst->KeyVaild(key)) return found;
  auto add = [&](Thing* t) {
    if (t->get_IsSelectAble() && !found.Contains(t)) found.Add(t);
  };
  auto& things = *World::Instance->map->Things;
  auto party = things.GetPlayerActiveNpcs();
  for (auto& npc : things.GetNpcByKey(key))
    if (!party.Contains(npc) && !npc->get_IsPart()) add(npc);
  for (auto& building : things.GetVirtualBuildings(key)) add(building);
  for (auto& t : things.GetThingsAtGrid(key))
    if (t->ThingType == Type::Item || t->ThingType == Type::Plant || t->ThingType == Type::Building) add(t);
  return found;
}

// figures: those that the pointer is on, or that stand on the cell
Thing* thingUnder(const List<Ref<Npc>>& figures, int key) {
  auto& map = *World::Instance->map;
  if (Wnd_AccidentZhen::shown() || !GridMgr::Inst->KeyVaild(key) || map.IsInDark(key, true)) return nullptr;
  // The first figure that isn't the player's decides. If it can't be selected the answer is null,
  // and the building or item behind it is not offered instead.
  for (auto& hit : figures) {
    if (hit->get_IsPlayerThing()) continue;
    Npc* npc = wholeOf(hit);
    return npc && npc->get_IsSelectAble() ? npc : nullptr;
  }
  // Building comes before item and item before plant. A hidden thing is passed over, while a
  // visible one that can't be selected ends the search with null.
  for (auto type : {Type::Building, Type::Item, Type::Plant})
    if (auto t = map.Things->GetThingAtGrid(key, type); t && !t->get_IsHide())
      return t->get_IsSelectAble() ? t : nullptr;
  return nullptr;
}

Thing* thingOn(int key) { return thingUnder(World::Instance->map->Things->GetNpcByKey(key), key); }

}  // namespace

Npc* UILogicMode_RPG::get_CurNpc() { return RPGMapMgr::leader(); }

bool UILogicMode_RPG::takesKeys() {
  auto root = UI::Root::instance();
  return InputMgr::Instance && !UI::Interface::isTyping() && !root->get_hasModalWindow();
}

// --- The leader ---

bool UILogicMode_RPG::SelectNpc(OrNull<Thing> thing) {
  auto npc = as<Npc>(thing);
  Ref<Npc> old = get_CurNpc();
  // True for the one who leads already, false for null or something that is no person; in both
  // cases nothing changes.
  if (!npc || npc == old) return npc;
  RPGMapMgr::Instance->Leader = npc;
  SelectThings = List<Ref<Thing>>{Ref<Thing>(npc)};
  CurSelectType = g_emSelectThingSort::Npc;
  // The old leader was read before Leader was overwritten, as his place and his order to move are
  // passed on here.
  handOver(old, npc);
  if (MapCamera::Instance) MapCamera::Instance->LockAtThing(npc);
  return true;
}

// Messages point at anybody, but only one of the party can lead it.
void UILogicMode_RPG::SelectThing(Thing* t) {
  if (auto screen = Wnd_RPG::shown(); screen && as<Npc>(t)) screen->passLeadTo(as<Npc>(t));
}

void UILogicMode_RPG::CancelSelect4Spec() {
  RPGMapMgr::Instance->Leader = nullptr;
  SelectThings.Clear();
  CurSelectType = {};
}

float UILogicMode_RPG::SimpleDistance2CurNpc(int key) const {
  // Measures from CurNpcX and CurNpcY, which OnModeStep refreshes, so the distance is as old as
  // the last step.
  return guardDistance(GridMgr::Inst->P2Key(CurNpcX, CurNpcY), key);
}

// --- What is shown ---

void UILogicMode_RPG::SelectThing(OrNull<Thing> thing, bool resetSelected, int extraKey) {
  // Without a reset the list stays as it is, which lets the panel switch between its entries
  // without losing the others.
  if (resetSelected) selectedWith_ = List<Ref<Thing>>::make();
  if (selected_) selected_->Selected(false);
  selected_ = static_cast<Thing*>(thing);
  if (selected_) {
    // The list is gathered from two cells, the thing's own and extraKey, and something found on
    // both is entered once.
    if (resetSelected)
      for (int key : {selected_->Key, extraKey})
        for (auto& t : thingsAt(key))
          if (!selectedWith_.Contains(t)) selectedWith_.Add(t);
    // A person whose body is kept as a building isn't selected as a person. What is selected in
    // the end is up to dropTheFallen, which gets the whole list.
    if (auto npc = as<Npc>(selected_); npc && npc->BodyBuildingID > 0) selected_ = nullptr;
    selected_ = Panel_ThingInfo_RPG::dropTheFallen(selectedWith_, selected_);
    if (selected_) selected_->Selected(true);
  }
  // Runs for null as well, so that the panel learns that nothing is selected any more.
  if (auto screen = Wnd_RPG::shown()) screen->UpdateThingInfo(selected_, selectedWith_);
}

// --- What can be done ---

UILogicMode_RPG::Interactions UILogicMode_RPG::TalkOnlyOne(const List<Ref<Thing>>& things) {
  auto& adventure = *RPGMapMgr::Instance;
  Npc* leader = get_CurNpc();
  Ref<Thing> target;
  Ref<RPG_InteractiveOpt> option;
  // Counts what could be done with all the things together and starts it only if the count ends at
  // one. A person with a talk and one usable default option makes 2: nothing starts, and the
  // caller learns that there is a choice.
  int count = 0;
  for (auto& t : things.copy()) {
    auto object = t->get_IsRPGObject() ? adventure.GetRPGObjByThingID(t->ID) : nullptr;
    if (!object) continue;
    auto found = [&](RPG_InteractiveOpt* opt) {
      // Just the first find is stored. That is enough, as it is used only when no second one
      // follows.
      if (++count == 1) target = t, option = opt;
    };
    if (object->talk) found(Panel_ThingInfo_RPG::talkWith(t));
    for (auto& opt : object->opts)
      if (opt->defaultleft && opt->templateName.empty() && adventure.CheckOpt(leader, t, opt)) found(opt);
  }
  if (count != 1) return {count};
  adventure.DoRPGOpt(leader, target, option);
  // The interaction has begun, so a leader who is still walking has to stop for it.
  if (leader->IsMoving) leader->JobEngine->ClearJob();
  return {count, target};
}

void UILogicMode_RPG::OnClickMap(Vec3 position, int key, int button) {
  Npc* leader = get_CurNpc();
  if (button != 0 || !leader) return;
  auto figures = NpcView::At(position);
  // Figures under the pointer win over the cell; the cell is asked only when the pointer is on
  // nobody.
  Thing* hit = figures.empty() ? thingOn(key) : thingUnder(figures, key);
  SelectThing(hit, true, 0);
  held_.reset();
  // A figure is taller than its cell.
  if (justEntered_ || TalkOnlyOne(thingsAt(as<Npc>(hit) ? hit->Key : key)).started) return;
  // In keyboard mode a click shows and talks but doesn't make the leader walk.
  if (moveMode_ != g_emMoveMode_RPG::Keyboard && GridMgr::Inst->KeyVaild(key)) moveByClick(leader, key);
}

// What lies ahead comes first, then the cells around.
void UILogicMode_RPG::TalkOrShowTarget() {
  Npc* leader = get_CurNpc();
  if (!leader || !MainManager::Instance->get_Runing()) return;
  int ahead = GameDefine::GetNextKey(leader, false);
  Thing* thing = thingOn(ahead);
  if (!thing) thing = thingOn(leader->Key);
  // The extra cell is the other one of the two: a thing ahead brings in the leader's own cell, a
  // thing on his cell brings in the one ahead.
  SelectThing(thing, true, thing && thing->Key == leader->Key ? ahead : leader->Key);
  // More than one possibility also ends it here. The panel shows the things, and the player has to
  // choose.
  if (thing && TalkOnlyOne(selectedWith_).count > 0) return;
  auto around = GridMgr::Inst->GetAroundGrid(leader->Key, 1, false);
  int first = around.IndexOf(ahead), cells = around.Count();
  for (int i = 1; i < cells; ++i) {
    // Goes round the ring starting beside the cell ahead, which was tried above: with 8 cells and
    // the one ahead at index 6, the order is 7, 0, 1 and so on to 5.
    int key = around[(first + i) % cells];
    auto [count, started] = TalkOnlyOne(thingsAt(key));
    if (started) {
      SelectThing(started, true, key);
      leader->Face2Pos(key, false);
    }
    // A cell with several possibilities stops the round too, though nothing is started or shown
    // for it.
    if (count > 0) return;
  }
  if (!thing) Prompt::tip(TFMgr::Get("近旁没什么可看的。要暂停，按Esc。"));
}

// --- The mode's life ---

void UILogicMode_RPG::OnModeEnter(const List<Value>& objs) {
  IBasicMode::OnModeEnter(objs);
  // Until the next step clears this, a click shows what it hits but neither talks nor walks.
  justEntered_ = true;
}

void UILogicMode_RPG::OnUpdate(int, float) {
  // The key that ends a talk must not begin the next one.
  bool couldBefore = std::exchange(tookKeys_, takesKeys());
  // Keys count only if they could be taken in the last frame and still can in this one.
  if (!couldBefore || !tookKeys_) return;
  auto& keys = *InputMgr::Instance;
  if (keys.GetInputKeyDown("GamePauseOrPlay")) TalkOrShowTarget();
  if (auto screen = Wnd_RPG::shown(); screen && keys.GetInputKeyDown("SwichNpc") && EnemyList::fightIsOn())
    screen->SelectEnemyNcp();
}

bool UILogicMode_RPG::Esc_Global_HasAction() { return UI::Root::instance()->get_hasAnyPopup(); }

void UILogicMode_RPG::Esc_Global() {
  // One press goes back one level: popups first, then the info panel, and the system menu when
  // neither is open.
  if (Esc_Global_HasAction()) return ModeScreen::cancelSelection(true);
  auto screen = Wnd_RPG::shown();
  if (screen && screen->UIInfo->m_PanelThingInfo->get_visible()) return SelectThing(nullptr, true, 0);
  ModeScreen::openSystemMenu();
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_rpg.inc"
