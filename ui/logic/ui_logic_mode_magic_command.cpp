/*
 * Takes a magic from its name to a cast on one target, several picks or a drawn shape. Entering
 * looks up the definition and sets how targets are chosen. A click then runs SetCheckKey, which
 * finds the thing on the cell, tests it against the magic's flags and script, and leaves the
 * outcome in canselect, lastkey and the target. DoSelect and DoThings work from that state, while
 * shapes go through DoSelectGrids; all three end in DidApply, which either orders a person to do
 * it or runs the script at once. The definition has to be loaded first, as most steps read it.
 */
#include "ui/logic/ui_logic_mode_magic_command.h"
#include "core/object/values_as.h"
#include "defs/enums/building_state.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/select_mode.h"
#include "defs/enums/thing_type.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/npc.h"
#include "practice/enums/magic_target.h"
#include "practice/magic_def.h"
#include "practice/practice_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/orders/order.h"
#include "ui/logic/ui_logic_mgr.h"
#include "view/map/map_camera.h"
#include "work/orders/command.h"
#include "work/orders/give.h"
#include "work/orders/magic_commands.h"

namespace Tolvaran {

using Wish = g_emMagicTarget;
using What = g_emThingType;

void UILogicMode_MagicCommand::OnModeEnter(const List<Value>& objs) {
  TargetMode::OnModeEnter(objs);
  auto [name, caster, leaves] = valuesAs<Str, Thing*, bool>(objs);
  magicname = name;
  bind = caster;
  // Without a third argument the mode leaves after a cast: {"Magic_Rain", caster} has two entries,
  // so autoleave is true whatever the missing value unpacks to.
  autoleave = objs.Count() < 3 || leaves;
  magic = PracticeMgr::Instance->GetMagicDef(magicname);
  // An unknown name ends the mode here, because everything below reads through magic.
  if (!magic) return UILogicMgr::Instance->leaveMode();
  MagicClass = PracticeMgr::Instance->GetMagicClass(magicname);
  SelectThing = magic->SelectTarget != "Point";
  ChangeSelectMode(magic->SelectMode);
  CheckFog = wants(Wish::InLight);
  MaxArea = magic->MaxArea;
  const bool ofThings = GetThingType() != What::None || magic->SelectTarget == "ZaoHuaThing";
  // Several targets can be picked only when the magic aims at things: BatchType 2 with items gives
  // 2, while BatchType 2 on bare cells stays at 1.
  SelectType = magic->BatchType > 1 && ofThings ? 2 : 1;
  pauseGame();
  ModeScreen::beginHead(magic->TargetDesc);
  if (drawsShapes()) return;
  auto kind = GetThingType();
  if ((kind != What::None && kind != What::Building) || magic->SelectTarget == "ZaoHuaThing")
    ModeScreen::openSearch(SelectType, {}, {}, magic->BatchType != 3);
  else
    ModeScreen::closeSearch();
  // A magic without a selection shape starts aimed at its caster. Otherwise the cell nearest to
  // the camera is tried, so that there is a verdict before the first click.
  if (SelectMode == g_emSelectMode::None && bind) return void(SetCheckKey(bind->Key, nullptr));
  if (MapCamera::Instance) SetCheckKey(nearestCell(MapCamera::Instance->get_Pos()), nullptr);
}

// In the map editor, single cells are painted with the pointer.
void UILogicMode_MagicCommand::ChangeSelectMode(g_emSelectMode mode) {
  bool paints = mode == g_emSelectMode::Single && GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  SelectMode = paints ? g_emSelectMode::Path : mode;
}

ModeButtons UILogicMode_MagicCommand::buttons() {
  return drawsShapes()
             ? ModeButtons{.confirm = InWaitConfirm, .undo = InWaitConfirm, .cancel = true, .dragging = IsDraging}
             : TargetMode::buttons();
}

// --- What can be a target ---

bool UILogicMode_MagicCommand::wants(Wish flag) const { return magic && magic->CheckTarget(flag); }

// The order is a priority, as a magic may carry several flags: one that wants both Npc and Item
// counts as Npc here. WorkPractice counts as Building.
What UILogicMode_MagicCommand::GetThingType() {
  if (wants(Wish::Npc)) return What::Npc;
  if (wants(Wish::Building) || wants(Wish::WorkPractice)) return What::Building;
  return wants(Wish::Item) ? What::Item : wants(Wish::Plant) ? What::Plant : What::None;
}

// Pairs each flag with whether this cell and thing satisfy it, then refuses at the first flag that
// the magic wants and that is not met. All the rows are computed before the loop, wanted or not,
// so a row that reads t has to guard against null itself.
bool UILogicMode_MagicCommand::meetsDemands(int key, Thing* t) const {
  using Flag = g_emNpcSpecailFlag;
  auto& map = *World::Instance->map;
  auto& spirits = *TongLingMgr::Instance;
  auto building = as<BuildingThing>(t);
  bool tagged = magic->CheckTag.empty() || hasTag(t, magic->CheckTag);
  // With Point also wanted, an empty cell satisfies the Plant, Building and WorkPractice rows. Npc
  // and Item still need a thing.
  bool bareCell = !t && wants(Wish::Point);
  auto flagged = [t](auto... flags) { return (t->HasSpecialFlag(flags) || ...); };
  const std::pair<Wish, bool> demands[] = {
      {Wish::Walkable, map.CheckGridWalkAble(key)},
      {Wish::PlayerThing, t && t->get_IsPlayerThing()},
      {Wish::NoBuilding, !Orders::buildingAt(key)},
      {Wish::NoItem, !Orders::thingAt(key, What::Item)},
      {Wish::NoPlant, !Orders::thingAt(key, What::Plant)},
      {Wish::NoTongLing, t && !spirits.GetTongLingData(t->ID)},
      {Wish::Npc,
       as<Npc>(t) && !flagged(Flag::FLAG_MAGIC, Flag::FLAG_CANTBEMAGIC, Flag::BrokenNeck, Flag::MapExploring)},
      {Wish::Item, as<ItemThing>(t) && tagged},
      {Wish::Plant, t || bareCell},
      {Wish::Building, bareCell || (building && building->get_BuildingState() >= g_emBuildingState::Working && tagged)},
      {Wish::ZaoHuaThing, t && (as<Npc>(t) || spirits.IsJingGuai(t->ID))},
      {Wish::WorkPractice, bareCell || (building && building->CheckWorkSpaceOK() && tagged)}};
  for (auto [wish, met] : demands)
    if (!met && wants(wish)) return false;
  // Reaching the cell is asked last, once the table has passed. It needs a caster: without one, a
  // magic that wants PathFind is refused.
  return !wants(Wish::PathFind) || (bind && Orders::canReach(bind, key, true));
}

// Tests run from general to particular: valid cell and visible, selectable thing, then the flags,
// then the script. A null t is allowed and means the cell itself.
bool UILogicMode_MagicCommand::CheckThing(int key, Thing* t) {
  if (!World::Instance->map->CheckKeyVaild(key) || (t && (t->get_IsHide() || !t->get_IsSelectAble()))) return false;
  if (!magic || !meetsDemands(key, t)) return false;
  if (!MagicClass || !MagicClass->GetTable()) return true;
  // The script sees bind and magic only during its check. Its message has to be read before the
  // loop below wipes the three fields, or there would be nothing left to show.
  MagicClass->Set("bind", bind);
  MagicClass->Set("magic", magic);
  bool accepted = MagicClass->TargetCheck(key, t);
  checkmsg = MagicClass->GetTable()->Get("__msg4show").toText();
  for (auto field : {"bind", "magic", "__msg4show"}) MagicClass->Set(field, {});
  return accepted;
}

bool UILogicMode_MagicCommand::ToCheckThing(Thing* t) {
  bool accepted = CheckThing(t->Key, t);
  // The script's message is dropped, or the next SetCheckKey would show it for another target.
  checkmsg = {};
  return accepted;
}

// Returns what was found even if it is refused, so the caller can still point at it; accepted
// carries the verdict. The reverse happens too: null with accepted true is a bare cell that fits.
Thing* UILogicMode_MagicCommand::GetThing(int key, bool& accepted) {
  accepted = false;
  if (CheckFog && World::Instance->map->IsInDark(key, true)) return nullptr;
  auto kind = GetThingType();
  Thing* found = kind == What::Npc || wants(Wish::ZaoHuaThing) ? npcAt(key, accepted) : nullptr;
  // A magic for persons stops here with or without a find. One for ZaoHuaThing goes on to look
  // among items, buildings and plants, and the first that IsJingGuai confirms is kept.
  if (found || kind == What::Npc) return found;
  if (wants(Wish::ZaoHuaThing)) {
    for (auto type : {What::Item, What::Building, What::Plant})
      if (auto t = Orders::thingAt(key, type); !found && t && TongLingMgr::Instance->IsJingGuai(t->ID)) found = t;
  } else if (kind != What::None) {
    found = Orders::thingAt(key, kind);
  }
  accepted = CheckThing(key, found);
  return found;
}

// --- Aiming ---

bool UILogicMode_MagicCommand::SetCheckKey(int key, Thing* t) {
  if (!magic) return false;
  if (t)
    canselect = DoCheckThing(t->Key, t);
  else
    t = GetThing(key, canselect);
  lastkey = key;
  // A refused thing is not kept as the target, yet the aim on the next line still gets it, along
  // with the refusal.
  setTarget(canselect ? t : nullptr);
  aim_.point({bind}, t, GridMgr::Inst->Grid2Pos(key), canselect);
  // Taking the message out empties it, so it is shown once; the magic's own description fills in
  // when the script gave none.
  Str message = std::exchange(checkmsg, {});
  ModeScreen::say(message.empty() ? magic->TargetDesc : message, !canselect);
  if (lastthing && ModeScreen::pointOut(lastthing)) Aim::lookAt(lastthing->get_ViewPos());
  if (ModeScreen::searchShows()) ModeScreen::showThingTip(as<Npc>(lastthing) ? nullptr : lastthing.get());
  return canselect;
}

void UILogicMode_MagicCommand::OnClickMap(Vec3 pos, int key, int bnt) {
  if (bnt != 0 || key <= 0) return;
  // A click without a drag is played as a whole drag on one cell, so a single cell passes through
  // the same steps as a longer path.
  if (SelectMode == g_emSelectMode::Path && !IsDraging && !InWaitConfirm) {  // a path of one cell
    OnDragBegin(pos, key, bnt);
    OnDraging(pos, key, bnt);
    return OnDragEnd(pos, key, bnt);
  }
  if (drawsShapes()) return;
  // The exact spot is kept just while the click is handled and reset afterwards, so a later check
  // by key doesn't work with an old position.
  clicked_ = pos;
  several() ? AddSelectThing(key, nullptr) : void(SetCheckKey(key, nullptr));
  clicked_ = {};
}

void UILogicMode_MagicCommand::AddSelectThing(int key, Thing* thing) {
  // An accepted bare cell leaves no thing behind, so nothing is remembered for it.
  if (SetCheckKey(key, thing) && lastthing) remember(lastthing);
}

void UILogicMode_MagicCommand::RemoveSelect(Thing* thing) {
  // While a drawn shape waits to be confirmed, undo takes back the shape and not a picked thing.
  InWaitConfirm ? CancelLastGrind() : TargetMode::RemoveSelect(thing);
}

// --- Casting ---

void UILogicMode_MagicCommand::DoSelect(int key, int count, Thing* t) {
  if (drawsShapes()) return DoSelectGrids();
  // The target is checked again right before the cast, as it may have changed since it was pointed
  // at. A negative key means lastkey.
  if (!SetCheckKey(key < 0 ? lastkey : key, t)) return;
  several() && lastthing ? pick(lastthing, count) : Apply2Thing(lastkey, lastthing);
}

TargetMode::Commands UILogicMode_MagicCommand::DoThings(const Picks& list) {
  commands = Commands::make();
  // Three cases go by the aimed target and not by the list: shapes, magics for one target, and an
  // empty list while an accepted bare cell is pointed at.
  if (drawsShapes() || !several() || (list.empty() && canselect && !lastthing)) {
    DoSelect(-1, 1, lastthing);
    return commands;
  }
  // Each picked thing gets a cast of its own. The copy keeps the loop steady if casting changes
  // the list.
  for (auto& pick : list.copy()) DidApply({pick->Thing->ID}, true);
  _did = list.Count() > 0;
  UILogicMgr::Instance->ToDefaultMode();
  return commands;
}

void UILogicMode_MagicCommand::Apply2Thing(int key, Thing* t) {
  // The list holds the thing's ID or, without a thing, the cell's key; the second argument tells
  // which of the two it is.
  DidApply({t ? t->ID : key}, t);
  OnApplyFinish(true);
}

// One cast for the whole shape
void UILogicMode_MagicCommand::DoSelectGrids() {
  if (!drawsShapes()) return pressDo();
  List<int> ids;
  for (int key : LastGrid)
    forAccepted(key, [&](Thing* t) {
      // A thing that covers several cells is taken once: a building with ID 7 on two cells of the
      // shape adds a single 7. Bare cells are added by key without that test.
      if (int id = t ? t->ID : key; !t || !ids.Contains(id)) ids.Add(id);
    });
  // The shape is withdrawn even if nothing in it was accepted, but after the loop that reads its
  // cells.
  CancelLastGrind();
  if (ids.empty()) return;
  DidApply(ids, SelectThing && GetThingType() != What::None);
  OnApplyFinish(true);
}

void UILogicMode_MagicCommand::OnApplyFinish(bool did) {
  TargetMode::OnApplyFinish(did);
  // Where several shapes may be drawn, the mode stays on after a cast, whatever autoleave says.
  if (did && autoleave && !(drawsShapes() && several())) UILogicMgr::Instance->ToDefaultMode();
}

// A person goes there and does it; anything else works at once.
void UILogicMode_MagicCommand::DidApply(const List<int>& ids, bool isthing) {
  if (as<Npc>(bind)) {
    auto command = give<CommandMagicNormal>(bind, ids, isthing, magicname);
    if (!command) return;
    command->set(Param::Magic, magicname);
    return commands.Add(command);
  }
  // A new script object is made for the cast, apart from MagicClass, which only judges targets. It
  // needs magic and bind before MagicEnter, and it is entered, left and destroyed within this
  // call.
  auto cast = PracticeMgr::Instance->NewMagicClass(magicname);
  if (!cast) return;
  cast->Set("magic", magic);
  cast->Set("bind", bind);
  cast->MagicEnter(ids, isthing);
  cast->MagicLeave(true);
  cast->Destory();
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_magic_command.inc"
