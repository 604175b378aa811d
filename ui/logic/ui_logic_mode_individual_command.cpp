/*
 * Leads one order from the choice of its target to its being carried out. OnModeEnter unpacks who
 * acts and which order it is; pointing then ends in DoCheckKey, which checks the cell or thing and
 * keeps the answer in canselect, lastkey and lastthing. DoSelect confirms from these fields, so a
 * check must come before it, and OnApplyFinish either stays for another target or returns to the
 * default mode. Orders to move take a shorter way: DoClickMap checks and confirms in one go.
 * Placings on shelves are kept in shelfInfos, so that RemoveSelect can take them back.
 */
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "assets/tf_mgr.h"
#include "core/object/values_as.h"
#include "defs/enums/building_state.h"
#include "defs/enums/select_mode.h"
#include "defs/enums/thing_type.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/kinds_of_game.h"
#include "game/on_fight_map.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "ui/framework/show_window.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/orders/order.h"
#include "ui/logic/orders/target_check.h"
#include "ui/logic/planning.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_select.h"
#include "ui/windows/people/wnd_jianghu_story.h"
#include "view/map/map_camera.h"
#include "work/orders/command.h"

namespace Tolvaran {

using T = g_emIndividualCommandType;

static void raise(g_emEvent event, const List<Value>& objs = {}) {
  EventMgr::Instance->EventTrigger(event, nullptr, objs);
}

void UILogicMode_IndividualCommand::OnModeEnter(const List<Value>& objs) {
  TargetMode::OnModeEnter(objs);
  auto [who, type, parameter, checks, magic, batch] = valuesAs<Value, T, Value, g_emNpcSpecailFlag, Str, int>(objs);
  UILogicMgr::Instance->CommandThing = nullptr;
  Type = type;
  // For these two types the first value is a list and BindThing stays null; for the others it is
  // one Thing, which then is the sole entry of things.
  bool group = Type == T::MulMoveTo || Type == T::MulAttack;
  BindThing = group ? nullptr : who.to<Thing*>();
  things = group ? who.to<List<Ref<Thing>>>().copy() : List<Ref<Thing>>{BindThing};
  // The parameter lands in one of two fields: a number in param1, anything else as text in
  // szParam. RefiningGodFabao leaves param1 at 0 even for a number.
  szParam = parameter.isNumber() ? Str() : parameter.toText();
  param1 = parameter.isNumber() && Type != T::RefiningGodFabao ? parameter.to<int>() : 0;
  flag = checks;
  magicname = magic;
  shelfInfos.clear();
  _commands = Commands::make();

  auto& form = Orders::formOf(Type);
  // A batch above 0 decides, capped at 2; otherwise the form does. Batch 1 gives 1, batches 2 and
  // 3 give 2, and batch 0 gives 2 just for an order whose picks are Counted. Batch 3 differs from
  // 2 further down, in the last argument of openSearch.
  SelectType = batch > 0 ? std::min(batch, 2) : form.picks == Orders::Picks::Counted ? 2 : 1;
  // In a fight a move doesn't end the mode, so that one click after another can move him on.
  applyandquit = form.picks == Orders::Picks::One && !(moves() && World::Instance->GameMode == g_emGameMode::Fight);
  SelectMode = g_emSelectMode::Single;
  SelectThing = GetThingType() != g_emThingType::None;
  CheckMapVaild = !attacks();
  CheckFog = !attacks() && !moves() && Type != T::CastSkill;
  if (!moves()) pauseGame();
  // Remembered so that OnModeLeave hides the tip only if none was showing before.
  IsOpenTipPop = ModeScreen::thingTipShows();

  raise(g_emEvent::IndividualEnter, {Type});
  const Str question = TFMgr::Get(form.question);
  const bool inTurn = as<Npc>(BindThing) && ModeScreen::actsForSeveral();  // then it isn't plain whom it is for
  ModeScreen::beginHead(inTurn ? TFMgr::Get("{0}：{1}", {BindThing->GetName(), question}) : question);
  raise(g_emEvent::UpdateUIBntLine);
  if (Type == T::LiuRenShensuan) return askForStranger();
  searchthing = nullptr;
  showPractitioner();
  bool listed = form.searches || (SelectThing && GetThingType() != g_emThingType::Building);
  if (listed && !inAdventure())
    ModeScreen::openSearch(SelectType, Type, {}, batch != 3);
  else
    ModeScreen::closeSearch();
  // Where he is will often do: it is confirmed at once, or another place clicked.
  const int here = BindThing && Orders::seeksPlace(Type) && !inLesson() ? BindThing->Key : 0;
  // The silent check comes first, so that an unfit place brings no refusal before the player has
  // clicked anything.
  if (here > 0 && _CheckThing(here, nullptr, true)) SetCheckKey(here, nullptr);
}

// A good place to practise is sought from where he is: the small map and the list of people, which lead there, are
// hidden.
void UILogicMode_IndividualCommand::showPractitioner() {
  auto camera = MapCamera::get_Instance();
  if (!camera || !BindThing || !Orders::seeksPlace(Type)) return;
  if (const Vec3 at = BindThing->get_ViewPos(); !camera->InScreenAccurate(at)) camera->GlideTo(at);
}

// Whoever chose the foe from the list looks at him alone. Both sides come between the panels, if the camera can go as
// far away as that; else it stays where they will fight.
void UILogicMode_IndividualCommand::showBothSides(Thing* foe) {
  constexpr float FreeHeight = 0.58f, FreeWidth = 0.8f, AboveMiddle = 0.17f, Beside = 1;  // of half a screen; cells
  auto camera = MapCamera::get_Instance();
  if (!camera || !foe || !foe->IsValid || inLesson()) return;
  Vec3 low = foe->get_ViewPos(), high = low;
  bool areSeen = camera->InScreenAccurate(low);
  for (auto& each : things) {
    if (!each || !each->IsValid) continue;
    const Vec3 at = each->get_ViewPos();
    areSeen = areSeen && camera->InScreenAccurate(at);
    low = {std::min(low.x, at.x), std::min(low.y, at.y), 0};
    high = {std::max(high.x, at.x), std::max(high.y, at.y), 0};
  }
  if (areSeen) return;
  const Vec3 half = (high - low) * 0.5f;
  // Half the distance plus a margin must fit into the free part of half a screen. With the foe at
  // (10, 10), one actor at (30, 14) and a w of 2, half is (10, 2): the width asks for 11 / 1.6 =
  // 6.9, the height for 3 / 0.58 = 5.2, so the size is 6.9. The present size takes part in the
  // maximum, so this never zooms in. The view is centred 0.17 * 6.9 = 1.2 below the middle.
  const float wide = (half.x + Beside) / (FreeWidth * camera->GetCameraRange()->w);
  const float size = std::max({(half.y + Beside) / FreeHeight, wide, camera->get_OSize()});
  if (size <= GameDefine::CAMERA_DISTANCE.y) Aim::lookAt(low + half - Vec3(0, AboveMiddle * size, 0), size);
}

// The next shelf is offered more of what the last one got.
void UILogicMode_IndividualCommand::GoOnFrom(Thing* target) {
  if (!target) return;
  ModeScreen::pointOut(target);
  auto item = as<ItemThing>(target);
  // This only points at the item again while some of it is free; the order itself still waits for
  // a confirmation.
  if (Type == T::ItemShelf && item && item->IsValid && item->get_FreeCount() > 0) SetCheckKey(item->Key, item);
}

// The target of a divination is somebody of the wide world.
void UILogicMode_IndividualCommand::askForStranger() {
  // The callback shares ownership of the pause, which thereby outlives this method. Resetting it
  // first thing in the callback ends it on each answer, also when nobody was chosen.
  auto pause = std::make_shared<std::optional<Planning>>(std::in_place);  // until the window answers
  // Who, command and magic are copied, because the mode is left below before the window answers
  // and its fields may by then serve another order.
  auto chosen = [pause, who = BindThing, command = szParam, magic = magicname](SelectTargetData* person, Str) {
    pause->reset();
    int seed = person ? person->lseed : 0;
    if (seed <= 0) return;
    // The old command goes only once there is a valid seed, so that backing out of the window
    // leaves it alone.
    who->RemoveCommand(command);
    auto order = who->AddCommand(command, {Value(), seed});
    if (!order) return;
    order->set(Param::Magic, magic);
    order->set(Param::Sought, seed);
  };
  UILogicMgr::Instance->ToDefaultMode();
  Wnd_JianghuStory::get_Instance()->SelectMode(0, chosen, Wnd_JianghuStory::People, "JustNpc");
}

// Undoes what pointing has shown, then tells the others. The target survives in searchthing unless
// the mode was cancelled; the next OnModeEnter clears it.
void UILogicMode_IndividualCommand::OnModeLeave() {
  if (!IsOpenTipPop) ModeScreen::showThingTip(nullptr);
  if (look_) {
    look_->DoClear();
    ModeScreen::hideCandidates();  // picking one would look on
  }
  markSelection();
  ModeScreen::showTarget(nullptr);
  searchthing = isCancel ? nullptr : lastthing;
  raise(g_emEvent::IndividualLeave, {Type});
  TargetMode::OnModeLeave();
  ModeScreen::endActing(isCancel);
}

// Asks for the same thing and the same order, so that a late call for an earlier order doesn't
// close the present one.
void UILogicMode_IndividualCommand::CheckQuitMode(Thing* thing, T type) {
  auto& logic = *UILogicMgr::Instance;
  if (logic.Mode == Mode && thing == BindThing && type == Type) logic.ToDefaultMode();
}

bool UILogicMode_IndividualCommand::get_MulCMD() const { return ModeScreen::actsForSeveral(); }

ModeButtons UILogicMode_IndividualCommand::buttons() {
  auto shown = TargetMode::buttons();
  if (!several()) shown.undo = !shelfInfos.empty() || ModeScreen::canStepBack();
  if (several() && lastthing && ModeScreen::searchShows() && ModeScreen::picksOf(lastthing) == 0)
    shown.note = TFMgr::Get("双击便取一件，除非那一行的东西不一样；点“+”可选几件。");
  if (ordered_) {
    shown.done = true;
    shown.note = TFMgr::Get("已吩咐下去，可以接着选。");  // else a refusal of the same once more seems to be its answer
  }
  return shown;
}

// --- Pointing ---

g_emThingType UILogicMode_IndividualCommand::GetThingType() { return Orders::targetKind(Type, szParam); }

// With checkForShow only the verdict comes back, with no message and none of the fields below
// written. Otherwise the fields are set even for a refused target; if the check found no real one,
// CheckKey becomes 0 and CheckPos is reset.
bool UILogicMode_IndividualCommand::_CheckThing(int key, Thing* t, bool checkForShow) {
  Orders::TargetCheck check(*this, key, t, checkForShow);
  auto verdict = check.run();
  if (checkForShow) return verdict.fits;
  quitflase = check.exhausted;
  found_ = check.real;
  CheckKey = found_ ? found_->Key : 0;
  CheckPos = found_ ? found_->get_ViewPos() : Vec3();
  ModeScreen::say(verdict.text, !verdict.fits);
  return verdict.fits;
}

void UILogicMode_IndividualCommand::OnClickMap(Vec3 pos, int key, int bnt) {
  if (bnt != 0 || key <= 0) return;
  // The exact place counts for this click alone. Cleared afterwards, it leaves showWhatLies to use
  // the cell's own position when DoClickMap is called with just a key, as nextShelf does.
  clicked_ = pos;
  DoClickMap(key);
  clicked_ = {};
}

void UILogicMode_IndividualCommand::DoClickMap(int key) {
  lastkey = key;
  if (!moves()) return DoCheckKey(key, nullptr);
  showWhatLies(key);
  // For a move the click is the confirmation. Clearing canselect afterwards keeps a later DoSelect
  // from giving the same order again.
  canselect = CheckThing(key, nullptr);
  DoSelect(1, nullptr);
  canselect = false;
}

// Shows what lies at the target, so that the player can choose what to do with it there.
void UILogicMode_IndividualCommand::showWhatLies(int key) {
  // Made at the first use and kept for later orders; OnModeLeave merely clears it.
  if (!look_) {
    look_ = new UILogicMode_Select;
    look_->ChooseAction = [this] { ModeScreen::showTarget(look_->get_CurSelectThing(), moves()); };
  }
  look_->DoSelectKey(clicked_ ? *clicked_ : GridMgr::Inst->Grid2Pos(key), key, 0, true);
  markSelection();
}

// Looking at another thing takes the mark from the last one, which may still be selected.
void UILogicMode_IndividualCommand::markSelection() {
  for (auto& selected : UILogicMgr::Instance->BasicMode->SelectThings) selected->Selected(true);
}

void UILogicMode_IndividualCommand::SetCheckKey(int key, Thing* thing) {
  lastkey = key;
  DoCheckKey(key, thing);
}

void UILogicMode_IndividualCommand::MoveBuildPos(Vec3 offset) {
  // Counted from the last cell. An offset of zero checks that same cell again, which OnApplyFinish
  // relies on.
  SetCheckKey(nearestCell(GridMgr::Inst->Grid2Pos(lastkey) + offset), nullptr);
}

// The one way to a new target for all orders but moves. It forgets the last answer, finds and
// checks the thing, and only then updates the mark, the messages, the camera and the tip, which
// depend on the outcome.
void UILogicMode_IndividualCommand::DoCheckKey(int key, Thing* thing) {
  if (moves()) return;
  ordered_ = false;
  ModeScreen::say();
  found_ = nullptr;
  auto kind = GetThingType();
  bool fits = false;
  if (thing) {
    // A given thing is checked at its own Key, whatever key was passed.
    fits = CheckThing(thing->Key, thing);
  } else if (CheckFog && World::Instance->map->IsInDark(key, true)) {
    ModeScreen::say(TFMgr::Get("地点不可达"), true);
  } else if (kind == g_emThingType::Npc || get_SelectAttack() || Type == T::MakeSoulCrystal || Type == T::YunYang) {
    thing = npcAt(key, fits, get_SelectAttack());
    // With nobody there the bare cell is checked, so its verdict and message count. Attacks and
    // YunYang do this also when the person found doesn't fit.
    if (!thing || (!fits && (get_SelectAttack() || Type == T::YunYang))) fits = CheckThing(key, nullptr);
  } else {
    thing = kind == g_emThingType::None ? nullptr : Orders::thingAt(key, kind);
    fits = CheckThing(key, thing);
  }
  // The check may have settled on another thing than the one pointed at; that one becomes the
  // target.
  if (fits && found_) thing = found_;
  canselect = fits;
  // A refused thing is not kept as the target, though the aim and the tip below still get it.
  setTarget(fits ? thing : nullptr);
  aim_.point(things, thing, GridMgr::Inst->Grid2Pos(key), fits);
  UpdateSelect2Msg();
  raise(g_emEvent::IndividualUpdate, {Type, key, fits});
  if (attacks()) thing ? ModeScreen::showTarget(thing) : showWhatLies(key);
  // For ItemShelf BindThing is the shelf, and with several acting the camera goes there instead of
  // to the item.
  if (lastthing && ModeScreen::pointOut(lastthing) && !lastthing->get_IsInRemote() && !inLesson())
    Aim::lookAt((Type == T::ItemShelf && get_MulCMD() ? BindThing : lastthing)->get_ViewPos());
  ModeScreen::showThingTip(as<Npc>(thing) ? nullptr : thing, false, Type == T::EatItem ? as<Npc>(BindThing) : nullptr);
}

void UILogicMode_IndividualCommand::UpdateSelect2Msg() {
  if (!several() || !lastthing) return;
  const bool picked = ModeScreen::picksOf(lastthing) > 0;
  // Checking once more is done for its message: _CheckThing says the verdict's text in place of
  // the general hint.
  if (!picked && Orders::temperingOf(Type) && !ModeScreen::allowsSame())
    return void(_CheckThing(lastthing->Key, lastthing, false));  // tells the chance
  ModeScreen::say(TFMgr::Get(picked ? "可多选目标，批量执行！" : "请选择数量！"));
}

void UILogicMode_IndividualCommand::pick(Thing* thing, int count) {
  TargetMode::pick(thing, count);
  UpdateSelect2Msg();
}

// --- Confirming ---

void UILogicMode_IndividualCommand::DoSelect(int count, Thing* thing) {
  // Another thing than the current one is checked first, which sets canselect anew; a refused
  // thing therefore ends at the next line.
  if (thing && thing != lastthing) SetCheckKey(thing->Key, thing);
  if (!canselect) return;
  if (several() && lastthing) return pick(lastthing, count);
  // The target's own Key is preferred, since it may differ from the cell that was clicked. Orders
  // for a place use lastkey.
  Apply2Thing(SelectThing && lastthing ? lastthing->Key : lastkey, lastthing);
  OnApplyFinish(true);
}

void UILogicMode_IndividualCommand::Apply2Thing(int key, Thing* t) { _commands = ToApply2Thing(key, t); }

TargetMode::Commands UILogicMode_IndividualCommand::DoThings(const Picks& list) {
  // Where several can be picked, a target without a count orders nothing here: the list is empty,
  // lastthing is set, and _commands comes back as it was.
  if (!several() || (list.empty() && !lastthing)) DoSelect(1, nullptr);
  if (list.empty() || !several()) return _commands;
  // Each pick is applied with its count as ex: counts of 3 and 1 make two calls, with 3 and with
  // 1, and their commands are gathered in one list. The loop runs over a copy, so changes to the
  // picks meanwhile don't disturb it.
  auto made = Commands::make();
  for (auto& pick : list.copy())
    for (auto& command : ToApply2Thing(pick->Thing->Key, pick->Thing, pick->DoCount)) made.Add(command);
  _did = true;
  UILogicMgr::Instance->ToDefaultMode();
  return made;
}

void UILogicMode_IndividualCommand::OnApplyFinish(bool did) {
  TargetMode::OnApplyFinish(did);
  if (!did) return;
  if (attacks() && onFightMap()) showBothSides(lastthing);
  // Copied because the mode may already be left when the last event names the order.
  T applied = Type;
  bool stays = get_InShift() || !applyandquit;
  // The order may have changed what fits, so the same cell is checked again. This also renews
  // quitflase, which the lines below read.
  if (stays) MoveBuildPos({});
  // Must follow the check above, since DoCheckKey sets ordered_ to false.
  ordered_ = stays && !moves();
  if (stays && applied == T::ShelfMoveMul && !quitflase) return nextShelf();
  if (stays && !quitflase)
    raise(g_emEvent::UpdateUIBntLine, {ModeScreen::currentButton()});
  else
    UILogicMgr::Instance->ToDefaultMode();
  raise(g_emEvent::IndividualApply, {applied});
}

// --- Shelves ---

void UILogicMode_IndividualCommand::addShelfMove(Thing* item, Thing* shelf) {
  // The bag's order, the pair in shelfInfos and the line on the map belong together: RemoveSelect
  // takes back the last of each.
  shelf->Bag->AddBegItem(as<ItemThing>(item), 1, "PutCarry");
  shelfInfos.emplace_back(item, shelf);
  aim_.link(item, shelf);
}

// Points at the free shelf nearest to the last cell; of two equally near, the first found wins. A
// shelf is free if it is working, its bag is empty and nothing is being carried to or from it by a
// BagCarryItem command. If there is none, the target stays as it is.
void UILogicMode_IndividualCommand::nextShelf() {
  raise(g_emEvent::UpdateUIBntLine);
  auto distance = [this](Thing* shelf) { return GridMgr::Inst->sqrDistance(lastkey, shelf->Key); };
  BuildingThing* nearest = nullptr;
  for (auto& shelf : World::Instance->map->Things->FindBuildingForTag("ItemShelf")) {
    bool free = shelf && shelf->get_BuildingState() == g_emBuildingState::Working && shelf->Bag &&
                shelf->Bag->m_lisItems.empty() && !shelf->CheckCommandSingle("BagCarryItem");
    if (free && (!nearest || distance(shelf) < distance(nearest))) nearest = shelf;
  }
  if (nearest) DoClickMap(nearest->Key);
}

void UILogicMode_IndividualCommand::RemoveSelect(Thing* thing) {
  if (!thing && !shelfInfos.empty() && (Type == T::ShelfMove || Type == T::ShelfMoveMul)) {
    // The pair is copied, since pop_back destroys the entry while item and shelf are still needed.
    auto [item, shelf] = shelfInfos.back();
    shelfInfos.pop_back();
    // With it goes the order on the shelf.
    if (auto carries = item->CheckCommand("PutCarry", true); carries.Count()) carries.last()->FinishCommand(true);
    aim_.unlinkLast();
    DoClickMap(shelf->Key);
    if (auto camera = MapCamera::get_Instance()) camera->LookKey(shelf->Key);
    return;
  }
  if (!thing && !several() && ModeScreen::stepBack()) return raise(g_emEvent::UpdateUIBntLine);
  TargetMode::RemoveSelect(thing);
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_individual_command.inc"
