/*
 * Turns the player's input into records that can be kept and done again. Constructors reduce
 * things, areas and definitions to ids and names, passFields hands the fields to the stream, and
 * Do looks the ids up again and acts on the game, mostly doing nothing if the target has gone. A
 * pointer record leaves what it knows in two statics, which the next mouse record uses and
 * empties, so it has to be done before that one.
 */
#include "ui/replay/replay_commands.h"

#include "core/log/log.h"
#include "core/object/values_as.h"
#include "core/state/puts_back.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/enums/ui_logic_mode.h"
#include "game/replay/replay_mgr.h"
#include "game/replay/replay_stream.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_plant.h"
#include "map/areas/area_storage.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "practice/npc_practice.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/actions/npc_magic_bnt.h"
#include "ui/actions/sowing.h"
#include "ui/actions/thing_ui_command_define.h"
#include "ui/enums/mouse_on_map.h"
#include "ui/logic/number_keys.h"
#include "ui/logic/orders/order.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "ui/logic/ui_logic_mode_lua.h"
#include "ui/logic/ui_logic_mode_magic_command.h"
#include "ui/replay/replay_interface.h"
#include "view/npc/npc_view.h"
#include "work/enums/individual_command_type.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/job_npc_engine.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

// Null becomes -1, which thingWith turns back into null.
int idOf(auto* thingOrArea) { return thingOrArea ? thingOrArea->ID : -1; }

// Null for an id that is not positive, for a thing that has gone or is no longer valid, and for
// one of another type than T. Callers have to test the result.
template <class T = Thing>
T* thingWith(int id) {
  Thing* thing = id > 0 ? ThingMgr::Instance->FindThingByID(id) : nullptr;
  return thing && thing->IsValid ? as<T>(thing) : nullptr;
}

template <class T = AreaBase>
T* areaWith(int id) {
  return as<T>(AreaMgr::Instance->FindAreaByID(id));
}

}  // namespace

// Of the next input on the map
static NpcView::Meetings meetings;
static List<int> chosen;

constexpr float SecondClick = 0.5f;  // seconds between two clicks that are one

ReplayCommandPointer::ReplayCommandPointer(const NpcView::Meetings& all, const List<Ref<Thing>>& selection)
    : met(List<int>::make()), chosen(List<int>::make()) {
  constexpr float Step = 0.2f;
  // Short pauses are not worth a record and long ones are cut: 0.1 s leaves thought at 0, 0.3 s
  // stays, 3 s becomes 0.5.
  if (float idle = ReplayMgr::Instance->idle(); idle > Step) thought = std::min(idle, SecondClick);
  // If no look met anybody, met stays empty, so that tells() can find the record needless.
  // Otherwise empty looks are kept as a 0, or the later ones would move up: looks at 7 and 9, at
  // nobody and at 4 give 2, 7, 9, 0, 1, 4.
  bool nobody = std::ranges::all_of(all, [](auto& people) { return people.empty(); });
  for (auto& people : nobody ? NpcView::Meetings() : all) {
    met.Add(people.Count());
    for (auto& npc : people) met.Add(npc->ID);
  }
  for (auto& thing : selection) chosen.Add(thing->ID);
}

// The order of the fields is the layout of the record, here as in the other records.
void ReplayCommandPointer::passFields(ReplayStream& stream) {
  stream.pass(thought, atOnce);
  stream.passList(met);
  stream.passList(chosen);
}

// Ready once the idle time has reached the recorded pause. The cap holds for a larger thought too,
// so no record asks for more than half a second.
bool ReplayCommandPointer::Check() { return ReplayMgr::Instance->idle() >= std::min(SecondClick, thought); }

// Selects those of the ids that are still there. If none is left, or the same things are selected
// already in the same order, the selection stays as it is; an empty list therefore does not clear
// it.
static void select(const List<int>& ids) {
  auto& selection = *UILogicMgr::Instance->BasicMode;
  auto things = List<Ref<Thing>>::make();
  for (int id : ids)
    if (Thing* thing = thingWith(id)) things.Add(thing);
  if (!things.empty() && !std::ranges::equal(things, selection.SelectThings)) selection.SelectNpcs(things);
}

void ReplayCommandPointer::Do() {
  // Such a selection has no input on the map to wait for, so it is made now and the statics stay
  // untouched.
  if (atOnce) return select(chosen);
  // The member hides the static of the same name, hence the qualified name.
  Tolvaran::chosen = chosen;
  for (int i = 0; i < met.Count(); ++i) {
    auto people = List<Ref<Npc>>::make();
    // Here met[i] is a count, and the inner loop moves i over the ids behind it: in 2, 7, 9, 0, 1,
    // 4 it stops at 9, and the outer loop goes on with the 0. The bound ends a list that is
    // shorter than its counts say. People who have gone are left out, but their look keeps its
    // entry.
    for (int left = met[i]; left > 0 && ++i < met.Count(); --left)
      if (Npc* npc = thingWith<Npc>(met[i])) people.Add(npc);
    meetings.push_back(people);
  }
}

void ReplayCommandMouseOnMap::passFields(ReplayStream& stream) { stream.pass(act, pos.x, pos.y, pos.z, key, bnt); }

void ReplayCommandMouseOnMap::Do() {
  UILogicMgr& logic = *UILogicMgr::Instance;
  returnToGame();
  // An error in the input is logged here, so that the clearing and the selection below still
  // happen.
  try {
    // While this lives, NpcView::recalled points at the recorded meetings. It ends with the try
    // block, before they are cleared.
    const Meanwhile recalling(NpcView::recalled, &meetings);
    switch (act) {
      case g_emMouseOnMap::OnMapClick: logic.OnMapClick(pos, key, bnt); break;
      case g_emMouseOnMap::OnMapDragBegin: logic.OnMapDragBegin(pos, key, bnt); break;
      case g_emMouseOnMap::OnMapDraging: logic.OnMapDraging(pos, key, bnt); break;
      case g_emMouseOnMap::OnMapDragEnd: logic.OnMapDragEnd(pos, key, bnt); break;
    }
  } catch (const std::exception& error) { KLog::Err("{0}", error.what()); }
  meetings.clear();
  // The ids are taken out of the static, or the next input without a pointer record would select
  // them again.
  select(std::exchange(chosen, {}));
}

// Area and Command keep their first object as a number. Build is entered with a building's name,
// its material and the building that is moved, of which the last two may be null. Other modes keep
// no parameter.
ReplayCommandChangeMode::ReplayCommandChangeMode(g_emUILogicMode mode, const List<Value>& objs) : Mode(mode) {
  if (objs.empty()) return;
  if (mode == g_emUILogicMode::Area || mode == g_emUILogicMode::Command) nP1 = objs[0].to<int>();
  if (mode != g_emUILogicMode::Build) return;
  auto [building, stuff, moved] = valuesAs<Str, ThingDef*, Thing*>(objs);
  szP1 = building;
  if (stuff) szP2 = stuff->Name;
  if (moved) nP1 = moved->ID;
}

void ReplayCommandChangeMode::passFields(ReplayStream& stream) { stream.pass(Mode, nP1, szP1, szP2); }

void ReplayCommandChangeMode::Do() {
  // Modes without a recorded parameter are entered with 0.
  if (Mode != g_emUILogicMode::Build) return UILogicMgr::Instance->ChangeMode(Mode, nullptr, false, {nP1});
  ThingDef* stuff = szP2.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, szP2);
  // For a building that is not moved nP1 is 0, and thingWith makes that null again.
  UILogicMgr::Instance->ChangeMode(Mode, nullptr, false, {szP1, stuff, thingWith(nP1)});
}

void ReplayCommandBuildingProduce::passFields(ReplayStream& stream) {
  stream.pass(m_nBuildingID, m_nTaskIndex, m_bIsRemove);
}

void ReplayCommandBuildingProduce::Do() {
  auto building = thingWith<BuildingThing>(m_nBuildingID);
  // The building may have gone since, or have no machine for tasks.
  if (!building || !building->ProduceMachine) return;
  if (m_bIsRemove)
    building->ProduceMachine->RemoveTask(m_nTaskIndex);
  else
    building->ProduceMachine->AddTask(m_nTaskIndex);
}

ReplayCommandThingBnt::ReplayCommandThingBnt(Thing* thing, AreaBase* area, g_emSelectThingSort sort, int index,
                                             bool fightbnt)
    : thing(idOf(thing)), area(idOf(area)), thingsort(sort), index(index), fightbnt(fightbnt) {}

void ReplayCommandThingBnt::passFields(ReplayStream& stream) { stream.pass(thing, area, thingsort, index, fightbnt); }

// The button is recorded by its place in the list for its sort, so replays depend on the order of
// these lists. If both thing and area have gone, nothing happens; an index without a button is an
// error and throws.
void ReplayCommandThingBnt::Do() {
  if (!thingWith(thing) && !areaWith(area)) return;
  auto& all =
      fightbnt ? ThingUICommandDefine::get_sThingUIFightCommands() : ThingUICommandDefine::get_sThingUICommands();
  auto buttons = all.get(thingsort);
  if (index < 0 || index >= buttons.Count() || !buttons[index]) throw std::out_of_range("the replay names no button");
  buttons[index]->Act(thingWith(thing), areaWith(area));
}

ReplayCommandNpcJob::ReplayCommandNpcJob(Npc* npc, g_emBehaviourWorkKind work, bool enable)
    : npc(idOf(npc)), work(work), enable(enable) {}

void ReplayCommandNpcJob::passFields(ReplayStream& stream) { stream.pass(npc, work, enable); }

void ReplayCommandNpcJob::Do() {
  Npc* worker = thingWith<Npc>(npc);
  // The number comes from the record, so a kind of work that the enum has no name for is passed
  // over.
  if (worker && enumOf<g_emBehaviourWorkKind>()->nameOf(int(work)))
    worker->JobEngine->ChangeBehaviourEnable(work, enable);
}

ReplayCommandSchoolPlan::ReplayCommandSchoolPlan(const List<g_emTimePlanning>& hours, int foodIndex, bool autoCook)
    : FoodIndex(foodIndex), AutoCook(autoCook) {
  // A shorter list leaves the remaining hours at the enum's zero value; anything beyond 24 is
  // dropped.
  for (int hour = 0; hour < std::min(hours.Count(), int(plans.size())); ++hour) plans[hour] = hours[hour];
}

void ReplayCommandSchoolPlan::passFields(ReplayStream& stream) {
  for (auto& plan : plans) stream.pass(plan);
  stream.pass(FoodIndex, AutoCook);
}

void ReplayCommandSchoolPlan::Do() {
  SchoolMgr& school = *SchoolMgr::Instance;
  for (int hour = 0; hour < int(plans.size()); ++hour) school.SetPlan(hour, plans[hour]);
  // Kept within 0 to 2, so a recorded 5 becomes 2.
  school.FoodIndex = std::clamp(FoodIndex, 0, 2);
  school.AutoCook = AutoCook;
}

ReplayCommandPlantArea::ReplayCommandPlantArea(AreaBase* area, const Str& name) : area(idOf(area)), name(name) {}

void ReplayCommandPlantArea::passFields(ReplayStream& stream) { stream.pass(area, name); }

void ReplayCommandPlantArea::Do() {
  if (auto field = areaWith<AreaPlant>(area)) sow(*field, name);
}

ReplayCommandStorageArea::ReplayCommandStorageArea(AreaBase* area, const List<g_emItemLable>& labels)
    : area(idOf(area)), labes(labels) {}

void ReplayCommandStorageArea::passFields(ReplayStream& stream) {
  stream.pass(area);
  stream.passList(labes);
}

void ReplayCommandStorageArea::Do() {
  auto storage = areaWith<AreaStorage>(area);
  if (!storage) return;
  // The record holds the whole set of refused labels and not a change to it, so the old set goes
  // first.
  storage->ExcludeItemLable.Clear();
  for (g_emItemLable label : labes) storage->ExcludeItemLable.Add(int(label));
  storage->CleanExcludeItems(false);
  storage->UpdateStorageCharValue();
}

ReplayCommandStorageChoice::ReplayCommandStorageChoice(AreaBase* area, int choice, int value)
    : area(idOf(area)), choice(choice), value(value) {}

void ReplayCommandStorageChoice::passFields(ReplayStream& stream) { stream.pass(area, choice, value); }

void ReplayCommandStorageChoice::Do() {
  auto storage = areaWith<AreaStorage>(area);
  if (!storage) return;
  // Quality is tested first because its choices are above Element too: 23 is entry 3 of
  // IncludeItemQ, 13 is entry 3 of IncludeElement. Smaller numbers fall through to the single
  // choices below.
  if (choice >= Quality)
    storage->IncludeItemQ[choice - Quality] = value;
  else if (choice >= Element)
    storage->IncludeElement[choice - Element] = value;
  if (choice == LowestGrade) storage->IncludeItemRate.x = float(value);
  if (choice == HighestGrade) storage->IncludeItemRate.y = float(value);
  if (choice == Fengshui) storage->onlyFSItem = value;
  if (choice == BigFish) storage->onlyBigFish = value;
  if (choice == Sale) storage->CanSale = value;
  if (choice == Urgency) storage->Priority = std::clamp(value, 0, 2);
}

// Needs at least two objects: whoever gets the order, and its type. The two group types bring a
// list of things, the others a single one, which is wrapped in a list so that both are kept alike.
ReplayCommandOrder::ReplayCommandOrder(const List<Value>& objs) : type(objs[1].to<g_emIndividualCommandType>()) {
  group = type == g_emIndividualCommandType::MulMoveTo || type == g_emIndividualCommandType::MulAttack;
  auto people = group ? objs[0].to<List<Ref<Thing>>>() : List<Ref<Thing>>{as<Thing>(objs[0].toObject())};
  for (auto& each : people) who.Add(idOf(each.get()));
  Value parameter = objs.Count() > 2 ? objs[2] : Value();
  // A number is kept as a number and anything else as text. Without a parameter both stay at their
  // defaults.
  if (parameter.isNumber())
    number = parameter.to<int>();
  else if (!parameter.isNull())
    text = parameter.toText();
}

void ReplayCommandOrder::passFields(ReplayStream& stream) {
  stream.passList(who);
  stream.pass(type, text, number, group);
}

// Those who have gone are left out and the rest still get the order. The actor has the same form
// as when it was recorded, a list for a group and otherwise one thing.
void ReplayCommandOrder::Do() {
  auto people = List<Ref<Thing>>::make();
  for (int id : who)
    if (auto thing = thingWith(id)) people.Add(thing);
  if (people.empty()) return;
  Value actor = group ? Value(people) : Value(people[0]);
  // The text goes before the number, so an order that had neither is entered with 0.
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::IndividualCommand, nullptr, false,
                                   {actor, type, text.empty() ? Value(number) : Value(text)});
}

void ReplayCommandMapButton::passFields(ReplayStream& stream) { stream.pass(button); }

void ReplayCommandMapButton::Do() {
  if (ReplayMgr::plays()) returnToGame();  // the player's own press leaves his other windows open
  if (button == Leave) return UILogicMgr::Instance->m_Global->EscSelect();
  // Number keys share the field with the buttons, from First upwards: First + 2 uses key 2. Leave
  // has to be dealt with before this.
  if (button >= NumberKeys::First) return NumberKeys::use(button - NumberKeys::First);
  auto mode = UILogicMgr::Instance->GetCurMode();
  // Whatever is neither Confirm nor Undo counts as Cancel.
  button == Confirm ? mode->pressDo() : button == Undo ? mode->pressUndo() : mode->pressCancel();
}

ReplayCommandMagic::ReplayCommandMagic(Npc* npc, const Str& magic) : npc(idOf(npc)), magic(magic) {}

void ReplayCommandMagic::passFields(ReplayStream& stream) { stream.pass(npc, magic); }

void ReplayCommandMagic::Do() {
  Npc* caster = thingWith<Npc>(npc);
  auto fighter = caster ? caster->FightBody.get() : nullptr;
  // A skill of the fighter is cast and ends the matter here; other names are looked up among the
  // buttons, and an unknown one does nothing.
  if (fighter && (fighter->Skills.ContainsKey(magic) || fighter->IsZhenSkill(magic)))
    return void(caster->CastSkill(magic));
  if (auto button = caster ? NpcMagicBnt::GetBntData(magic, caster) : nullptr) button->Act(caster, nullptr);
}

ReplayCommandProduceTask::ReplayCommandProduceTask(BuildingThing* building, int task)
    : building(idOf(building)), task(task), first(true) {}

ReplayCommandProduceTask::ReplayCommandProduceTask(BuildingThing* building, int task, int runs, ThingDef* stuff)
    : building(idOf(building)), task(task), runs(runs), stuff(stuff ? stuff->Name : Str()) {}

void ReplayCommandProduceTask::passFields(ReplayStream& stream) { stream.pass(building, task, runs, stuff, first); }

void ReplayCommandProduceTask::Do() {
  auto workshop = thingWith<BuildingThing>(building);
  auto machine = workshop ? workshop->ProduceMachine.get() : nullptr;
  if (!machine || task < 0 || task >= machine->GetTaskCount()) return;
  // A record that moves the task to the front carries no other change; its runs and stuff are mere
  // defaults and must not reach the task.
  if (first) return machine->UpTask(task);
  auto data = machine->GetTask(task);
  data->Loop = runs;
  ThingDef* material = stuff.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, stuff);
  // A change of runs alone is complete here. UpdateTaskBeg is called just for another material,
  // where an empty name stands for none.
  if (data->StuffDef == material) return;
  data->StuffDef = material;
  machine->UpdateTaskBeg(data);
}

ReplayCommandPick::ReplayCommandPick(Thing* thing, int count) : thing(idOf(thing)), count(count) {}

void ReplayCommandPick::passFields(ReplayStream& stream) { stream.pass(thing, count); }

void ReplayCommandPick::Do() {
  auto mode = UILogicMgr::Instance->GetCurMode();
  // The modes are given the key of the target's holder and not one of its own, so a target without
  // a holder cannot be picked.
  Ref<Thing> target = thingWith(thing), place = target ? Orders::holderOf(target) : nullptr;
  if (!place) return;
  // A count changes how much is picked and ends here. With 0 the target is pointed at, through
  // whichever of the modes below is current.
  if (auto targets = as<TargetMode>(mode); targets && count != 0) return targets->pick(target, count);
  if (auto order = as<UILogicMode_IndividualCommand>(mode)) order->SetCheckKey(place->Key, target);
  if (auto script = as<UILogicMode_Lua>(mode)) script->SetCheckKey(place->Key, target);
  if (auto magic = as<UILogicMode_MagicCommand>(mode)) magic->SetCheckKey(place->Key, target);
}

ReplayCommandSetting::ReplayCommandSetting(Thing* thing, int setting, int value)
    : thing(idOf(thing)), setting(setting), value(value) {}

void ReplayCommandSetting::passFields(ReplayStream& stream) { stream.pass(thing, setting, value); }

void ReplayCommandSetting::lookAt(Npc& npc, int points) {
  auto replay = ReplayMgr::Instance.get();
  // While a replay plays, the recorded looks bring their points through Do; counting the player's
  // own as well would change the game.
  if (!npc.get_IsPlayerThing() || ReplayMgr::plays()) return;
  NpcMgr::Instance->AddNpcHotPoint(npc.ID, points);
  if (replay) replay->RecordCMD(make<ReplayCommandSetting>(&npc, Attention, points));
}

// The caller makes sure that get_Practice() is not null. The mode changes for anybody, but the
// book counts it for real player things alone. Going over to Practice counts once more if
// MindState is at least 75: 75 does, 74 does not.
static void practise(Npc& npc, g_emPracticeBehaviourKind mode) {
  constexpr float Composed = 75;
  npc.get_Practice()->ChangeMode(mode);
  auto book = TreasureBookMgr::Instance;
  if (!book || !npc.get_IsRealPlayerThing()) return;
  book->AddCount(g_emTreasureBookCountKind::OpenPage, 1, {formatText("{0}", mode)});
  if (mode == g_emPracticeBehaviourKind::Practice && npc.Needs->GetNeedValue(g_emNeedType::MindState) >= Composed)
    book->AddCount(g_emTreasureBookCountKind::Special, 1, {"Change2Practice"});
}

// Urgency works on any thing and Users on buildings, while the settings after the Npc test need a
// person. A setting that does not suit the thing does nothing.
void ReplayCommandSetting::Do() {
  Ref<Thing> changed = thingWith(thing);
  if (!changed) return;
  if (setting == Urgency) {
    changed->SetPriority(value);
    if (auto item = as<ItemThing>(changed)) item->FixItem();
  }
  if (auto building = as<BuildingThing>(changed); building && setting == Users)
    building->Permission = g_emBuildingPermission(value);
  auto npc = as<Npc>(changed);
  if (!npc) return;
  if (setting == StopJob) npc->JobEngine->InterruptJob("PlayerStop", true);
  if (setting == Selection) UILogicMgr::Instance->BasicMode->SelectThing(npc);
  if (setting == Attention) NpcMgr::Instance->AddNpcHotPoint(npc->ID, value);
  if (setting == StopWalk) npc->RemoveCommand("MoveTo");
  if (setting == Attack) npc->AtkMode = value;
  if (setting == Defence) npc->DefMode = value;
  if (setting == Targets) npc->TargetMode = value;
  if (setting == Practice && npc->get_Practice()) practise(*npc, g_emPracticeBehaviourKind(value));
}

}  // namespace Tolvaran

#include "ui/replay/replay_commands.inc"
