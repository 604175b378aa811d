/*
 * Collects the targets of an order and hands them to DoThings. A target pointed at is kept in
 * lastthing, with canselect telling whether it fits; with several targets, picks gather in
 * SelectThings and their counts in the search panel. Changes of counts go through
 * ReplayMgr::perform as commands, while pick and RemoveSelectThing keep the list and the lines
 * drawn from source in step. Leaving the mode drops all of it.
 */
#include "ui/logic/target_mode.h"

#include "assets/tf_mgr.h"
#include "game/kinds_of_game.h"
#include "game/picking_score.h"
#include "game/replay/replay_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/item_thing.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/replay/replay_commands.h"
#include "view/npc/npc_view.h"
#include "work/orders/command.h"

namespace Tolvaran {

static int available(Thing& thing) {
  auto item = as<ItemThing>(&thing);
  // Other things than items may have a Count of 0 and still be one thing, hence at least 1.
  return item ? item->get_FreeCount() : std::max(thing.Count, 1);
}

void TargetMode::OnModeLeave() {
  if (several() && SelectThings.Count() && !_did && !isCancel)  // somebody else or another order was chosen meanwhile
    Stage::Get().ShowTip(TFMgr::Get("没按“确定”，刚才所选的不算数。"));
  setTarget(nullptr);
  canselect = false;
  SelectThings.Clear();
  aim_.clear();
  ModeScreen::hideCount();
  ModeScreen::closeSearch();
  UILogicMode_SelectThingsBase::OnModeLeave();
}

void TargetMode::setTarget(Thing* thing) {
  // The source stays marked even when the pointer moves off it.
  if (lastthing && lastthing != source()) lastthing->Selected(false);
  lastthing = thing;
  if (thing) thing->Selected(true);
}

// A figure is taller than its cell, so a click on its head counts, too.
Npc* TargetMode::npcAt(int key, bool& fits, bool enemiesFirst) {
  // Figures are looked up only while a click is handled; otherwise the cell alone decides.
  List<Ref<Npc>> there = clicked_ ? NpcView::At(*clicked_, enemiesFirst ? ModeScreen::partNamedAt(*clicked_) : nullptr)
                                  : List<Ref<Npc>>::make();
  // Fighters are seen beside their cells: whoever truly stands in this one isn't meant by a click on another enemy.
  const auto isEnemy = [](const Npc* npc) { return npc->Camp == g_emFightCamp::Enemy; };
  if (GridMgr::Inst->KeyVaild(key) && !(enemiesFirst && std::ranges::any_of(there, isEnemy)))
    for (auto& npc : World::Instance->map->Things->GetNpcByKey(key)) there.Add(npc);
  if (enemiesFirst)
    there.Sort([by = source()](auto& a, auto& b) { return pickingScore(*a, by) > pickingScore(*b, by); });
  Npc* found = nullptr;
  fits = false;
  // Trying stops at the first that fits. If none does, found is the last selectable one, and it
  // stays null if none can be selected.
  for (auto& npc : there)
    if (!fits && npc->get_IsSelectAble()) fits = CheckThing(key, found = npc);
  return found;
}

// --- Buttons ---

ModeButtons TargetMode::buttons() {
  if (!several()) return {.confirm = canselect, .cancel = true};
  const bool picked = SelectThings.Count() > 0;
  // Without the panel, something fit under the pointer is enough to confirm. With it, only picks
  // count, and the shown number is refreshed on the way.
  if (!ModeScreen::searchShows()) return {.confirm = canselect || picked, .undo = picked, .cancel = true};
  int picks = lastthing ? ModeScreen::picksOf(lastthing) : 0;
  lastthing ? ModeScreen::showCount(picks, available(*lastthing)) : ModeScreen::hideCount();
  bool any = ModeScreen::hasPicks();
  return {.confirm = any, .undo = any, .cancel = true};
}

void TargetMode::pressDo() {
  // The panel confirms its own picks with their counts. What follows is for targets chosen on the
  // map alone.
  if (ModeScreen::confirmPicks()) return;
  auto picks = Picks::make();
  // With nothing collected yet, what is pointed at becomes the only target.
  if (several() && SelectThings.empty() && lastthing) SelectThings.Add(lastthing);
  if (several())
    for (auto& thing : SelectThings) {
      picks.Add(new DoThingInfo);
      picks.last()->Thing = thing;
    }
  DoThings(picks);
}

// --- Several targets ---

void TargetMode::remember(Thing* thing) {
  if (!SelectThings.Contains(thing)) SelectThings.Add(thing);
  aim_.linkAll(source(), SelectThings);
}

void TargetMode::pick(Thing* thing, int count) {
  if (count > 0) remember(thing);
  ModeScreen::addPicks(thing, count);
  // This has to follow addPicks, as it asks what is left: taking 1 from a single pick leaves 0,
  // and the thing loses its line.
  if (count < 1 && ModeScreen::picksOf(thing) == 0) RemoveSelectThing(thing);
}

void TargetMode::countOn(int step) {
  if (lastthing) ReplayMgr::perform<ReplayCommandPick>(lastthing.get(), step);
}

bool TargetMode::take() {
  if (!canselect || inLesson()) return false;
  const bool counts = several() && lastthing && ModeScreen::searchShows();
  // Must be asked before countOn, which adds a pick itself. Otherwise the first double click would
  // never confirm.
  const bool joinsOthers = counts && ModeScreen::hasPicks();
  if (counts) countOn(1);
  if (!joinsOthers) ReplayMgr::perform<ReplayCommandMapButton>(ReplayCommandMapButton::Confirm);
  return true;
}

void TargetMode::SelectCount(int count) {
  if (!lastthing) return;
  // The command carries the difference: 5 wanted with 3 picked gives 2, and 1 wanted gives -2.
  int more = count - ModeScreen::picksOf(lastthing);
  more == 0 ? pick(lastthing, 0) : ReplayMgr::perform<ReplayCommandPick>(lastthing.get(), more);
}

void TargetMode::MaxSelect(Thing* thing) {
  if (!thing) thing = lastthing;
  if (thing) ReplayMgr::perform<ReplayCommandPick>(thing, thing->Count);
}

void TargetMode::RemoveSelect(Thing* thing) {
  // Holds on to the thing while the list and lastthing let go of it.
  Ref<Thing> undone = thing;
  if (!thing && several() && ModeScreen::undoPick(undone)) return;
  if (!thing && !ModeScreen::searchShows() && SelectThings.Count()) {
    undone = SelectThings.last();
    if (undone == lastthing) {  // nor is it aimed at any longer
      setTarget(nullptr);
      canselect = false;
      aim_.endPointing();
    }
  }
  // A thing named by the caller goes whatever its count. An undone one stays while it has picks
  // left, and with nothing to undo the null passed on leaves the mode.
  if (thing || !undone || ModeScreen::picksOf(undone) == 0) RemoveSelectThing(undone);
}

void TargetMode::RemoveSelectThing(Thing* thing) {
  if (!thing) return UILogicMgr::Instance->leaveMode();
  SelectThings.Remove(thing);
  aim_.linkAll(source(), SelectThings);
}

}  // namespace Tolvaran

#include "ui/logic/target_mode.inc"
