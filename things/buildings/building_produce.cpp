// The queue: tasks, their materials, and what a move or a save does to them.
#include "things/buildings/building_produce.h"

#include "core/json/lost_names.h"
#include "core/random/math_util.h"
#include "core/script/before_call.h"
#include "core/script/piles.h"
#include "core/state/raised.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "save/records/sl_building.h"
#include "save/records/sl_building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/buildings/lost_requests.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "work/gone.h"
#include "work/lock_tool.h"
#include "work/orders/base_commands.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"
#include "work/orders/workshop_commands.h"

namespace Tolvaran {

using Beg = ThingsBag::emBegType;

// Null is allowed and gives false, so callers need no check of their own before asking.
static bool isMade(const ThingDef* def) { return def && def->Item && def->Item->BeMade; }
// A package without a name doesn't count as lost. One with a name does when no item is found under
// it.
static bool isLostMaterial(const Ref<ThingsBag::ItemPackage>& package) {
  const Str name = package->name();
  return !name.empty() && !ThingMgr::Instance->GetDef(g_emThingType::Item, name, /*lost=*/false);
}
// Made without the mod of its material, chosen or already put into it, it would never be of that.
bool BuildingProduceData::canBeMade() const {
  return isMade(thingDef_) && !isGoneForNow(StuffDef) && std::ranges::none_of(Items, isLostMaterial);
}

// Whoever works on a task, or looks at it, takes for granted that it is made of something.
void BuildingProduceData::set_thingDef(ThingDef* def) {
  // Only a call from a script is refused here. Other code may store a def that can't be made, even
  // null; AddProduce and OnAfterLoad2 sort such tasks out through canBeMade.
  if (isCalledByScript(this) && !isMade(def))
    throw std::invalid_argument("no workshop makes " + (def ? def->Name.str() : "nothing"));
  thingDef_ = def;
}

BuildingProduce::BuildingProduce(BuildingThing* b, const List<Ref<BuildingProduceMenuData>>& Produces) : Building(b) {
  const Raised ofDefinition(LostNames::listening, false);  // what the workshop offers stands in no save
  for (auto& offer : Produces) {
    auto entry = make<BuildingProduceData>();
    entry->set_thingDef(ThingMgr::Instance->GetDef(g_emThingType::Item, offer->ThingDef));
    entry->name = entry->get_thingDef()->get_ThingName();
    entry->Count = offer->Count;
    // The count before adding is the index the entry gets: three offers have the IDs 0, 1 and 2.
    // AddTask by name relies on this when it passes the ID on as an index.
    entry->ID = m_lisProduceMenu.Count();
    m_lisProduceMenu.Add(entry);
  }
}

void BuildingProduce::changed() { EventMgr::Instance->EventTrigger(g_emEvent::ChangeProduce, Building); }

// --- Adding ---

BuildingProduceData* BuildingProduce::AddTask(int index, int top, ThingDef* stuff) {
  if (index < 0 || index >= m_lisProduceMenu.Count()) return nullptr;
  auto& entry = m_lisProduceMenu[index];
  auto task = make<BuildingProduceData>();
  task->name = entry->name;
  task->Count = entry->Count;
  task->set_thingDef(entry->get_thingDef());
  // The chosen material goes before that of the menu. If both are null, UpdateTaskBeg asks by
  // label for any that fits.
  task->StuffDef = stuff ? stuff : entry->StuffDef.get();
  task->MenuId = index;
  // An entry's Loop is 0 unless it was set, and that becomes one run. A 3 or an endless -1 is
  // taken over as it is.
  task->Loop = entry->Loop == 0 ? 1 : entry->Loop;
  AddProduce(task, top);
  announceTask();
  return task;
}

// Compares with the Name of the def, not with the entry's own name, which is the one to show. The
// first match wins; null means that the menu doesn't have it.
BuildingProduceData* BuildingProduce::AddTask(const Str& name) {
  for (auto& entry : m_lisProduceMenu)
    if (entry->get_thingDef()->Name == name) return AddTask(entry->ID);
  return nullptr;
}

// Sets back the free time that Step adds up. AddProduce doesn't do this, so whoever wants the
// event has to call it after adding.
void BuildingProduce::announceTask() {
  FreeTime = 0;
  EventMgr::Instance->EventTrigger(g_emEvent::BuildingAddTask, Building);
}

// The same task, not yet begun.
static Ref<BuildingProduceData> anew(BuildingProduceData* old) {
  // ID, getting, value, progress, makecmd and Items keep their defaults. So the copy holds no
  // reservation and no order, and gets its own ID in AddProduce.
  auto task = make<BuildingProduceData>();
  task->set_thingDef(old->get_thingDef());
  task->name = old->name;
  task->Count = old->Count;
  task->StuffDef = old->StuffDef;
  task->MenuId = old->MenuId;
  task->Loop = old->Loop;
  task->flag = old->flag;
  task->Maker = old->Maker;
  task->Param = old->Param;
  return task;
}

// Puts a fresh copy at the end of the queue and leaves the old task as it was. No BuildingAddTask
// event goes out.
BuildingProduceData* BuildingProduce::AddTask(BuildingProduceData* old) {
  auto task = anew(old);
  AddProduce(task);
  return task;
}

void BuildingProduce::AddProduce(BuildingProduceData* task, int top) {
  // Checked before anything is changed, so a refused task uses up no ID and leaves the queue
  // alone. UpdateTaskBeg below reads the recipe without asking whether there is one.
  if (!task->canBeMade()) throw std::invalid_argument("the task doesn't say which item to make");
  ScriptPiles::add(task, "tasks of workshops");
  // Requests and brought items are tied to the task by this ID, so it must be set before
  // UpdateTaskBeg. The counter is saved with the building, so IDs go on from there after loading.
  task->ID = ProduceMID++;
  // A negative top means the end, and one too large is cut back: with two tasks in the queue, -1
  // and 5 both give place 2, and 0 gives the front.
  m_lisProduceList.Insert(top < 0 ? m_lisProduceList.Count() : std::min(top, m_lisProduceList.Count()), task);
  UpdateTaskBeg(task);
  changed();
}

// Queues the next run of a task. Loop 3 is followed by a copy with 2, that by one with 1, and then
// it ends; -1 is handed on unchanged and so never runs out.
void BuildingProduce::loop(BuildingProduceData* task) {
  if (task->Loop != -1 && task->Loop <= 1) return;
  auto next = anew(task);
  if (next->Loop > 1) --next->Loop;
  // Without a menu the next run goes to the end of the queue and isn't announced. With one it goes
  // to the front.
  if (m_lisProduceMenu.empty()) return AddProduce(next);
  AddProduce(next, 0);
  announceTask();
}

// --- Materials ---

void BuildingProduce::UpdateTaskBeg(BuildingProduceData* task) {
  // Asks the bag for all that the recipe needs, under the task's ID. Each request starts disabled,
  // and EnableTaskBeg lets it go once the task is first in the queue.
  auto& bag = Building->Bag;
  auto& made = task->get_thingDef()->Item->BeMade;
  auto work = GameDefine::ProdeceLinkWork.get(Building->def->Building->ProduceKind);
  // What was asked under this ID before goes first, so that askAnew can call this again without
  // asking for things twice.
  bag->RemoveBeg(Beg::None, task->ID);
  // Materials are fetched only when it is this task's turn.
  auto wait = [&](ThingsBag::GetingData* request) {
    // Where no request came back there is nothing to hold up, and the bag is told to finish from
    // remote storage instead.
    if (request)
      request->get_cmd()->ActDisable = true;
    else
      bag->FinishBegByRemoteStorage();
  };
  int stuffCount = made->get_RealCostStuffCount();
  if (auto lables = made->lables(); !lables.empty()) {
    // A chosen material is asked for by name, its count converted into pieces of that material.
    // Without one, the recipe's own count is asked for by label.
    if (task->StuffDef)
      wait(bag->AddBegItem(task->StuffDef->Name, piecesOf(task->StuffDef, stuffCount), Beg::MakeItem, {}, 0, 9999, work,
                           task->ID));
    else
      wait(bag->AddBegItemByLables(lables, stuffCount, Beg::MakeItem, {}, {}, 0, 9999, work, task->ID));
  }
  for (auto& cost : made->CostItems)
    wait(bag->AddBegItem(cost->name, cost->get_rcount(), Beg::MakeItem, cost->tag, cost->minlevel, cost->maxlevel, work,
                         task->ID));
}

void BuildingProduce::EnableTaskBeg(int index) {
  auto& task = m_lisProduceList[index];
  // The requests are released once. After that getting stays set until askAnew takes it back, and
  // Step goes on to reserving. The index isn't checked, so it must be valid.
  if (task->getting) return;
  for (auto& request : Building->Bag->m_lisGetingList)
    if (request->TaskID == task->ID) request->get_cmd()->ActDisable = false;
  task->getting = true;
}

// All of them, or none.
bool BuildingProduce::reserveMaterials(BuildingProduceData* task) {
  auto packages = List<Ref<ThingsBag::ItemPackage>>::make();
  // reserve fills packages as it goes, so after a failure they list just the locks that must be
  // undone here.
  if (!reserve(task, packages)) {
    for (auto& package : packages) package->thing()->Lock->UnLock(Building, package->Count);
    return false;
  }
  if (!packages.empty()) task->Items = packages;
  return true;
}

// One after the other, as the main material may be what is also asked for by name.
bool BuildingProduce::reserve(BuildingProduceData* task, List<Ref<ThingsBag::ItemPackage>>& packages) {
  auto& bag = Building->Bag;
  auto& made = task->get_thingDef()->Item->BeMade;
  auto lock = [&](ThingsBag::ItemPackage* package) {
    // Added only once the lock has worked. Otherwise reserveMaterials would release something that
    // was never locked.
    if (!package->thing()->Lock->Lock(Building, package->Count)) return false;
    packages.Add(package);
    return true;
  };
  if (auto lables = made->lables(); !lables.empty()) {
    auto found = bag->FindItemsByLables(lables, made->get_RealCostStuffCount(), {}, {}, 0, 9999, 1, task->ID,
                                        task->StuffDef ? task->StuffDef->Name : Str());
    if (found.empty() || !std::ranges::all_of(found, lock)) return false;
  }
  // Spreads one cost over several stacks. With 5 needed and 3 and 4 free, the first gives 3 and
  // the second 2; a third stack then has a share of 0 and is passed over.
  for (auto& cost : made->CostItems) {
    int lack = 0, need = cost->get_rcount();
    auto found = bag->FindItem(cost->name, need, lack, false, {}, 0, 9999, task->ID);
    if (found.empty() || lack > 0) return false;
    for (auto& item : found)
      if (int share = std::min(item->get_FreeCount(), need); share > 0) {
        if (!lock(make<ThingsBag::ItemPackage>(item, share, 0))) return false;
        need -= share;
      }
  }
  return true;
}

static void askAnew(BuildingProduce& queue, BuildingProduceData* task) {
  // The ID stays the same, so what was brought under it must be dropped before asking again. The
  // new requests are disabled, and only with getting set back does Step enable them.
  queue.Building->Bag->DropAllTask(task->ID);
  queue.UpdateTaskBeg(task);
  task->getting = false;
}

// The recipe may have changed since the task asked for its materials. It is made of what was brought.
static bool reserveBrought(BuildingProduce& queue, BuildingProduceData* task) {
  BuildingThing* building = queue.Building;
  auto& bag = building->Bag;
  // While a request is open, more is still to come. Step asks again the next time.
  if (bag->m_lisGetingList.Find([task](auto& request) { return request->TaskID == task->ID; })) return false;
  auto lables = task->get_thingDef()->Item->BeMade->lables();
  // A recipe without labels has no main material, so this starts as true and no item gets marked
  // as one.
  bool hasMain = lables.empty();
  auto packages = List<Ref<ThingsBag::ItemPackage>>::make();
  for (auto& item : bag->m_lisItems) {
    if (item->TaskFlag != task->ID) continue;
    if (item->get_FreeCount() < item->Count) return false;  // its carrier hasn't let go of it yet
    const bool fits = !task->StuffDef || task->StuffDef == item->def;
    const bool main = !hasMain && fits && lables.Contains(item->def->Item->Lable);
    hasMain = hasMain || main;
    // The first item that fits as main material goes to the front with a 1, all others behind it
    // with a 0. If A was brought before B and only B fits, the list is B, A. A second fitting item
    // counts as an ordinary one.
    packages.Insert(main ? 0 : packages.Count(), make<ThingsBag::ItemPackage>(item, item->Count, int(main)));
  }
  // No request is open and nothing was brought either, so waiting on would lead nowhere.
  if (packages.empty()) {
    askAnew(queue, task);
    return false;
  }
  // The loop above found the whole count of each item free, so all of it can be locked.
  for (auto& package : packages) package->thing()->Lock->Lock(building, package->Count);
  task->Items = packages;
  return true;
}

// Takes the first task one stage further per call: its requests are released, then its materials
// reserved, and in that same call the order is given. Other tasks are not touched.
void BuildingProduce::Step(float dt) {
  if (Building->def->Building->ShowFree > 0) FreeTime += dt;
  if (m_lisProduceList.empty()) return;
  BuildingProduceData* task = m_lisProduceList[0];
  // A Maker of 0 means that the task is tied to nobody.
  if (task->Maker > 0 && isGone(Npc::byId(task->Maker))) return remove(task, true);  // else all others wait for him
  if (!task->getting) return EnableTaskBeg(0);
  if (task->makecmd) return;
  // Such a task comes back from waiting_ without its order. It needs only a new one; reserving
  // again would take its materials twice.
  const bool isBegun = task->value > 0;  // all its materials are in it
  // What the recipe asks for today is tried first. Only if that can't be had does what was brought
  // decide.
  if (!isBegun && !reserveMaterials(task) && !reserveBrought(*this, task)) return;
  task->makecmd = ExParam::Create(giveOnce<CommandMakeItem>(Building, Building->def->Building->ProduceKind));
}

// --- Removing and ordering ---

static Command* orderOf(BuildingProduceData* task) {
  return task->makecmd ? as<Command>(task->makecmd->Get().counted()) : nullptr;  // a script may write anything there
}

void BuildingProduce::remove(BuildingProduceData* task, bool unlock) {
  // The queue may hold the last reference, and the task is still needed after it has left.
  Ref<BuildingProduceData> kept = task;
  if (Command* cmd = orderOf(task)) cmd->FinishCommand();
  // Once work has begun the materials are in the task, and there are no locks left to release. A
  // package may also have lost its thing by now.
  if (unlock && task->value == 0)
    for (auto& package : task->Items)
      if (auto item = package->thing()) item->Lock->UnLock(Building, package->Count);
  m_lisProduceList.Remove(task);
  ScriptPiles::leave(task);
  changed();
  Building->Bag->RemoveBeg(Beg::MakeItem, task->ID);
  Building->Bag->DropAllTask(task->ID);
}

void BuildingProduce::RemoveTask(int index, bool unlock) {
  if (index >= 0 && index < m_lisProduceList.Count()) remove(m_lisProduceList[index], unlock);
}

void BuildingProduce::RemoveTaskByID(int id, bool unlock) {
  // Returns right after the removal, as the list that the loop runs over has changed.
  for (auto& task : m_lisProduceList)
    if (task->ID == id) return remove(task, unlock);
}

// Brings a task to the front. From A, B, C with A begun, UpTask(2) takes out C and A, puts C first
// and a fresh copy of A at 1: C, A, B. If A wasn't begun, the same order comes about and A itself
// stays.
void BuildingProduce::UpTask(int index) {
  if (index <= 0 || index >= m_lisProduceList.Count()) return;
  Ref<BuildingProduceData> task = m_lisProduceList[index], head = m_lisProduceList[0];
  m_lisProduceList.RemoveAt(index);
  bool begun = head->progress != 0 || head->getting;
  if (begun) remove(head, true);
  m_lisProduceList.Insert(0, task);
  if (begun) {  // it starts over
    AddProduce(anew(head), 1);
    announceTask();
  }
  changed();
}

void BuildingProduce::LoopTask(int index, int count) {
  // The count is stored as it is: -1 makes the task endless, while 0 or 1 makes this run the last,
  // as loop reads it.
  if (index >= 0 && index < m_lisProduceList.Count()) m_lisProduceList[index]->Loop = count;
}

// Stops the jobs linked to the order. The task stays first in the queue and keeps its makecmd.
void BuildingProduce::InterruptCurJob() {
  if (m_lisProduceList.empty()) return;
  if (Command* cmd = orderOf(m_lisProduceList[0])) cmd->StopAllLinkJob();
}

// All tasks leave first and then come back in their old order as fresh copies, with new IDs, new
// requests and no work done. The loops run over a copy, as remove changes the queue itself.
void BuildingProduce::UpdateAfterMove() {
  auto tasks = m_lisProduceList.copy();
  for (auto& task : tasks) remove(task, false);
  for (auto& task : tasks) {
    AddProduce(anew(task));
    announceTask();
  }
}

// --- Saving ---

void BuildingProduce::OnGetSaveData(SL_Building* data) {
  data->Produce = make<SaveLoad::SL_BuildingProduce>();
  data->Produce->Free = FreeTime;
  data->Produce->Produce = m_lisProduceList;
  data->Produce->ProduceMID = ProduceMID;
  if (!waiting_.empty()) data->Produce->Waiting = waiting_;
}

// Only the counter and the free time are taken here. The lists follow in OnAfterLoad, and what
// can't be made is sorted out in OnAfterLoad2.
void BuildingProduce::OnLoadSaveData(SL_Building* data) {
  if (!data->Produce) return;
  ProduceMID = data->Produce->ProduceMID;
  FreeTime = data->Produce->Free;
}

void BuildingProduce::OnAfterLoad(SL_Building* data) {
  if (!data->Produce) return;
  // Each list is replaced only if the save has one, so otherwise the list from construction stays.
  // Waiting is written only when something waits.
  if (data->Produce->Produce) m_lisProduceList = data->Produce->Produce;
  if (data->Produce->Waiting) waiting_ = data->Produce->Waiting;
}

// Nobody can work on what isn't known, but its mod may only be off for an evening. Until it is back, the task waits
// without its order, its requests and what was brought for it. Only what was already put into it stays there. Further
// runs of any material go on with what there is.
void BuildingProduce::OnAfterLoad2() {
  for (auto& task : m_lisProduceList.copy()) {
    if (task->canBeMade()) continue;
    remove(task, true);
    // The order was finished in remove. If makecmd stayed set, Step would take it for a standing
    // order and never give a new one.
    task->makecmd = nullptr;
    const Ref next = anew(task);
    // A begun task waits itself, with its work and materials; one not begun waits as a fresh copy.
    waiting_.Add(task->value > 0 ? task : next);
    // The copy has no Items, so it can be made if only something already put into the old task is
    // lost. With Loop 3, two runs then go back into the queue and the waiting task keeps one.
    if (task->value == 0 || !next->canBeMade()) continue;
    loop(task);
    task->Loop = 1;
  }
  for (auto& task : waiting_.copy()) {
    if (!task->canBeMade() || !Building->AtG) continue;
    waiting_.Remove(task);
    // Nothing is in it yet, so it is queued like a new task, with a new ID and new requests.
    if (task->value == 0) {
      AddTask(task);
      continue;
    }
    // A begun task has its materials in it, so it goes in directly rather than through AddProduce,
    // which would ask for them again. It goes to the front, or second if the first task is already
    // fetching.
    const bool isOtherBegun = !m_lisProduceList.empty() && m_lisProduceList[0]->getting;
    m_lisProduceList.Insert(int(isOtherBegun), task);
  }
  for (auto& task : m_lisProduceList) {
    // One request for something lost is enough to ask for all of the task's materials anew.
    auto inVain = [&](auto& request) { return request->TaskID == task->ID && isLost(*request, task->StuffDef); };
    if (Building->Bag->m_lisGetingList.Find(inVain)) askAnew(*this, task);
  }
}

}  // namespace Tolvaran

#include "things/buildings/building_produce.inc"
