/*
 * Files orders by type, by owning thing and by id, and chooses which one an NPC works on next.
 * InitConfig loads the definitions first, because making an order asserts that its definition
 * exists. New and loaded orders both pass through file(), which fills the indexes, and DoRemove
 * undoes that entry by entry, so the two must change together. Step collects spent orders and
 * removes them after its walk. A search narrows the list of a type by reachability, ranks what is
 * left by a value, and puts the best fitting order to the NPC's job engine.
 */
#include "work/orders/command_mgr.h"

#include "assets/tf_mgr.h"
#include "core/containers/fetch.h"
#include "core/json/lost_names.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/object/make_named.h"
#include "core/script/piles.h"
#include "defs/enums/produce_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/game_watch.h"
#include "game/once_begun.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/areas/area_storage.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "mods/mod_faults.h"
#include "mods/mods_mgr.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "save/records/sl_cmds.h"
#include "things/buildings/building_thing.h"
#include "things/enums/building_permission.h"
#include "things/item_thing.h"
#include "things/space_thing.h"
#include "things/thing_mgr.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"
#include "work/orders/base_commands.h"
#include "work/orders/haul_commands.h"
#include "work/orders/standing_owners.h"
#include "work/orders/workshop_commands.h"

namespace Tolvaran {

// A save names a definition instead of storing it. An unknown name yields a bare definition with
// just that name, so byName writes the same name again at the next save. It isn't entered in
// m_mapCMDTypes, so GetDef still fails for it.
static Ref<CommandTypeDef> readDef(JsonReader& in) {
  const Str name = in.text();
  if (Ref def = CommandMgr::m_mapCMDTypes.get(name)) return def;
  LostNames::note("CommandTypeDef", name);
  auto lost = make<CommandTypeDef>();  // the order rests until its mod is back
  lost->Name = name;
  return lost;
}
static const JsonConverter<CommandTypeDef> byName([](JsonWriter& out,
                                                     const CommandTypeDef* def) { out.text(def->Name); },
                                                  readDef);

Str CommandMgr::get_Desc() const { return TFMgr::Get("命令与行为"); }

// The game gives its orders by their class, and relies on it: those that derive from it are given other values.
static bool hasItsClass(const CommandTypeDef& def) {
  // The map still holds the earlier definition of this name here, as InitConfig stores the new one
  // only after this test.
  const CommandTypeDef* own = CommandMgr::m_mapCMDTypes.get(def.Name);
  const Class *made = findClassIgnoringCase("Tolvaran." + def.Class),
              *relied = own ? findClassIgnoringCase("Tolvaran." + own->Class) : nullptr;
  // Without an earlier definition, or with one whose class is unknown, being some kind of Command
  // is enough.
  if (!relied) relied = Command::classInfo();
  // Replacing an entry loaded without a mod flag takes exactly the same class. Replacing a mod's
  // entry, or adding a new name, also allows a derived class.
  if (own && own->FromMod.isNull() ? made == relied : made && made->isA(relied)) return true;
  ModFaults::tellOf(def.FromMod, formatText("CommandDef {0}: {1} is no {2}", def.Name, def.Class, relied->shortName()));
  return false;
}

void CommandMgr::InitConfig() {
  // The definitions are static and outlive a single manager, so a second call does nothing unless
  // a reload is asked for.
  if (m_mapCMDTypes && !GameWatch::Instance()->ReloadSettings) return;
  m_mapCMDTypes = m_mapCMDTypes.make();
  ModsMgr::Instance->LoadXmlDefs<CommandTypeDefs>("Settings/CommandDef", [](CommandTypeDefs* file, const Str& flag) {
    for (auto& def : file->types) {
      def->FromMod = flag;
      // A later definition replaces an earlier one of the same name; a rejected one leaves the
      // earlier in place.
      if (flag.isNull() || hasItsClass(*def)) m_mapCMDTypes[def->Name] = def;
    }
  });
  ModsMgr::Instance->DoXmlDefsLanguage("Settings/CommandDef", m_mapCMDTypes);
  KLog::Dbg("Load CMDTypes Count:{0}", m_mapCMDTypes.Count());
  // Built from the finished map, so a replaced definition counts by the class that won. Emptied
  // first, or a reload would enter the names twice.
  MoveThingToCmd = GotoAndStayCmd = {};
  for (auto& [name, def] : m_mapCMDTypes) {
    if (def->Class == "CommandMoveThingTo") MoveThingToCmd.Add(name);
    if (def->Class == "CommandGotoAndStay") GotoAndStayCmd.Add(name);
  }
}

// Takes the name of the definition, which is the key of the map, and not its Class. Several names
// may share one class.
CommandTypeDef* CommandMgr::GetDef(const Str& classname) {
  CommandTypeDef* def = m_mapCMDTypes.get(classname);
  GException::G_Assert(def, classname);
  return def;
}

// Commands that end meanwhile are seen, too.
template <class F>
void CommandMgr::eachCommand(F&& act) {
  constexpr int Ahead = 8;  // commands whose things are on their way from memory
  // Count is read anew each round, so orders that act files under the same type are visited as
  // well. Act must not take orders out of the list: the next one would slip under the index and be
  // missed. Step therefore gathers first and removes later.
  for (auto& [type, list] : m_mapCommands)
    for (int i = 0; i < list.Count(); ++i) {
      // Fetching goes in two stages, since reading the owner needs the order itself in memory. At
      // i = 0 order 16 is fetched; at i = 8 its owner is read and the thing is fetched, ready for
      // i = 16.
      if (i + 2 * Ahead < list.Count()) {
        __builtin_prefetch(list[i + 2 * Ahead].get());
        __builtin_prefetch(&list[i + 2 * Ahead]->RPGBind);
      }
      if (Thing* owner = i + Ahead < list.Count() ? list[i + Ahead]->get_OwnerThing() : nullptr) {
        __builtin_prefetch(owner);
        __builtin_prefetch(&owner->IsValid);
        __builtin_prefetch(owner + 1);  // what its kind adds, such as a plant's state
      }
      act(list[i].get());
    }
}

// --- Making and removing ---

Ref<Command> CommandMgr::MakeNewCommand(const Str& classname) {
  auto def = GetDef(classname);
  Ref cmd = makeNamed<Command>(findClassIgnoringCase("Tolvaran." + def->Class));
  GException::G_Assert(cmd, "no such command: " + def->Class);
  cmd->CommandType = classname;
  // Ids rise by one and the counter is saved, so a younger order has the higher id, on which
  // findCommandOn relies. An order that AddCommand then discards has still used one up.
  cmd->ID = sID++;
  return cmd;
}

// Needs CommandType, ID and m_nOwnerID to be final, as DoRemove looks the order up by the same
// three. An owner id of 0 means no thing, and such an order is found by type and id only.
void CommandMgr::file(Command* cmd) {
  constexpr size_t Most = 40'000;  // all trees of a large map are to be felled
  ScriptPiles::add(cmd, "orders", Most);
  if (cmd->m_nOwnerID) {
    auto& types = m_mapThingCommands[cmd->m_nOwnerID];
    types[cmd->CommandType].Add(cmd);
  }
  m_mapCommands[cmd->CommandType].Add(cmd);
  // The cached region lists of this type don't know the new order and would hide it for up to a
  // second.
  regions_.erase(cmd->CommandType.str());
  byId_[cmd->ID] = cmd;
}

Command* CommandMgr::AddCommand(const Str& type, Thing* thing, const List<Value>& objs) {
  if (!thing || !thing->IsValid) return nullptr;
  auto cmd = MakeNewCommand(type);
  auto def = GetDef(type);
  cmd->InitParam(def);
  cmd->Init(thing, objs ? objs : List<Value>::make());
  // With Single, work under way wins: if somebody is on the older order, the new one is finished
  // at once and null is returned. Otherwise the older one makes way.
  if (def->Single > 0) {
    auto others = GetCommandsAtThing(thing).get(type);
    if (!others.empty() && others[0]->IsValid()) {
      if (others[0]->get_OnlyWorkOn()) {
        cmd->FinishCommand(true);
        return nullptr;
      }
      others[0]->FinishCommand(true);
    }
  }
  // Here the new order wins over the others of its kind on the thing, even over those being worked
  // on. A copy is walked, so the loop holds even if finishing an order changes the list.
  if (def->SingleInKind > 0)
    for (auto& [name, list] : GetCommandsAtThing(thing))
      for (auto& other : list.copy())
        if (other->def->Kind == def->Kind) other->FinishCommand(true);
  // Filing has to follow the two checks above: filed sooner, the new order would meet itself among
  // the others and be finished with them.
  file(cmd);
  cmd->SetIcon();
  cmd->RPGBind = RPGBind;
  if (auto hero = RPGBind ? Npc::byId(RPGBind) : nullptr) hero->OnAddRPGCommand(cmd);
  CheckOnCommandChange(cmd, true);
  return cmd;
}

// Neither initialises the order nor applies the Single rules, since a loaded order brings its
// state along. LoadSaveData comes through here.
void CommandMgr::AddCommand(Command* cmd) {
  if (!cmd || cmd->CommandType.empty()) return;
  file(cmd);
  CheckOnCommandChange(cmd, true);
}

// The order hangs on a marker thing at the cell. A marker that is already there is used again for
// orders of other names, and a new one is put down only if there is none.
Command* CommandMgr::AddSingleCMD(const Str& name, int key, const List<Value>& objs) {
  auto map = World::Instance->map.get();
  auto marker = as<SpaceThing>(map->Things->GetThingAtGrid(key, g_emThingType::CMD));
  if (marker && CheckCommand(name, marker)) return nullptr;
  if (!marker) marker = ThingMgr::Instance->AddCMDThing(key, map);
  return marker ? marker->AddSpaceCommand(name, objs) : nullptr;
}

// An empty type means the orders of all types. They are finished here but not taken out of the
// indexes; that is the work of DoRemove.
void CommandMgr::RemoveCommandByThing(Thing* t, const Str& type, bool debug) {
  auto finish = [debug](const Commands& list) {
    for (auto& cmd : list.copy()) cmd->FinishCommand(true, debug);
  };
  auto types = m_mapThingCommands.find(t->ID);
  if (!types) return;
  if (!type.empty()) {
    if (auto list = types->find(type)) finish(*list);
    return;
  }
  for (auto& [name, list] : Dict<Str, Commands>(*types)) finish(list);
}

// The caller must hold a reference of its own, as the indexes give up theirs and the last line
// still reads the order. Step does so through its list of spent orders.
void CommandMgr::DoRemove(Command* cmd) {
  ScriptPiles::leave(cmd);
  if (auto types = m_mapThingCommands.find(cmd->m_nOwnerID)) {
    if (auto list = types->find(cmd->CommandType)) {
      list->Remove(cmd);
      // Empty entries go from the inside out, so that ThingHaveCommand can judge by the key alone.
      // The lists by type stay even when empty, which is why FindCommand tests for that.
      if (list->empty()) types->Remove(cmd->CommandType);
      if (types->empty()) m_mapThingCommands.Remove(cmd->m_nOwnerID);
    }
  }
  if (auto list = m_mapCommands.find(cmd->CommandType)) list->Remove(cmd);
  // The cached lists hold bare pointers, so they have to go before the order can be freed.
  regions_.erase(cmd->CommandType.str());
  byId_.Remove(cmd->ID);
  CheckOnCommandChange(cmd, false);
}

void CommandMgr::Step(float) {
  std::vector<Ref<Command>> spent;
  {
    StandingOwners owners;
    eachCommand([&](Command* cmd) {
      try {
        // An invalid order stays while somebody works on it and goes in a later step, once it is
        // let go. The debug flag doesn't wait for that.
        if (cmd->m_bDebugRemove || (!cmd->IsValid() && !cmd->get_OnlyWorkOn())) spent.push_back(cmd);
      } catch (const std::exception& e) { KLog::Err("{0}: {1}", cmd->CommandType, e.what()); }
    });
  }
  // A second pass, because finishing and removing change the lists that eachCommand walks.
  for (auto& cmd : spent) {
    if (!cmd->m_bFinished) cmd->FinishCommand(true);
    DoRemove(cmd);
  }
}

// --- Counting open tasks ---

static g_emBehaviourWorkKind workKindOf(g_emProduceKind kind) {
  using Work = g_emBehaviourWorkKind;
  // Some kinds are counted under another sort of work: StoneWork raises the count for Mine,
  // DrugProduct the one for Treat. Kinds not listed aren't counted.
  switch (kind) {
    case g_emProduceKind::Cooking: return Work::Cooking;
    case g_emProduceKind::Smithing: return Work::Smithing;
    case g_emProduceKind::Handwork: return Work::Handwork;
    case g_emProduceKind::Sew: return Work::Sew;
    case g_emProduceKind::StoneWork: return Work::Mine;
    case g_emProduceKind::DrugProduct: return Work::Treat;
    case g_emProduceKind::CutWood: return Work::Cutoff;
    default: return Work::None;
  }
}

static g_emBehaviourWorkKind workKindOf(Command* cmd) {
  using Work = g_emBehaviourWorkKind;
  // The first source that names a kind decides: the definition, then what a making order produces,
  // then the request's own kind, and last what the request is for. A request without a kind whose
  // BegType is Drive ends up as Cooking.
  if (cmd->def && cmd->def->TaskKind != Work::None) return cmd->def->TaskKind;
  if (auto make = as<CommandMakeItem>(cmd)) return workKindOf(make->ProduceKind);
  auto request = as<CommandBagBegItem>(cmd);
  if (!request) return Work::None;
  if (request->Workkind != Work::None) return request->Workkind;
  switch (request->BegType) {
    case ThingsBag::emBegType::Build: return Work::Build;
    case ThingsBag::emBegType::MakeItem: return Work::Handwork;
    case ThingsBag::emBegType::Drive: return Work::Cooking;
    default: return Work::None;
  }
}

// Called with true on filing and with false on removal. Both calls must come to the same kind, or
// the count drifts.
void CommandMgr::CheckOnCommandChange(Command* cmd, bool addOrRemove) {
  auto kind = workKindOf(cmd);
  if (kind == g_emBehaviourWorkKind::None) return;
  if (addOrRemove && kind == g_emBehaviourWorkKind::Treat && cmd->getClass()->shortName() == "CommandTreatHim") {
    Thing* owner = cmd->get_OwnerThing();
    // The mark stays on the order, so its removal is left out of the count just as its adding was.
    if (!owner || !owner->get_IsPlayerThing()) cmd->NoTaskCount = true;
  }
  if (cmd->NoTaskCount) return;
  if (addOrRemove)
    ++m_mapCommandWorkCount[kind];
  else if (int* count = m_mapCommandWorkCount.find(kind))
    --*count;
}

Dict<Str, CommandMgr::Commands> CommandMgr::GetCommandsAtThing(Thing* t) const { return m_mapThingCommands.get(t->ID); }

// Asking can change things: a thing whose count is 0 and that nobody has locked gets its orders
// finished first. Finished orders still count until they are out of the index.
bool CommandMgr::ThingHaveCommand(Thing* t) {
  if (t->Count == 0 && !(t->Lock && t->Lock->get_LockCount() > 0)) RemoveCommandByThing(t);
  return m_mapThingCommands.ContainsKey(t->ID);
}

// --- Finding ---

static bool mayUse(BuildingThing* building, Npc* npc) {
  switch (building->Permission) {
    // A building outside any room is open to everybody; inside one, only the room's owners may use
    // it.
    case g_emBuildingPermission::JustRoom: return !building->AtRoom || building->AtRoom->m_lisOwner.Contains(npc);
    case g_emBuildingPermission::Worker: return npc->Rank == g_emNpcRank::Worker;
    case g_emBuildingPermission::Disciple: return npc->get_IsDisciple();
    default: return true;
  }
}

static bool sameAdventure(Command* cmd, Npc* npc) {
  // An order bound to nobody is for NPCs outside RPGMode; one bound to 7 is for NPC 7 alone.
  return cmd->RPGBind == 0 ? !npc->RPGMode : cmd->RPGBind == npc->ID;
}

static bool openToWork(Command* cmd, bool checkstory) {
  Thing* owner = cmd->get_OwnerThing();
  // DisCheckAct waives only the test whether the thing is actable. A story on the thing still bars
  // the order if checkstory is set.
  return !owner || ((cmd->DisCheckAct || owner->get_Actable()) && !(checkstory && owner->StoryCMD > 0));
}

// The dear test, whether the NPC can get there, comes last.
bool CommandMgr::fits(Command* cmd, Npc* npc, const CommandTest& con, bool mustsamecamp, bool nocheckcould,
                      bool checkstory, int count) {
  if (!cmd->IsValid() || cmd->isResting() || !openToWork(cmd, checkstory) || !sameAdventure(cmd, npc)) return false;
  Thing* owner = cmd->get_OwnerThing();
  if (mustsamecamp && owner && owner->Camp != npc->Camp) return false;
  // The permission counts only if the definition asks for it and the owner is a building; for
  // other owners the cast gives null and the test is passed over.
  auto building = cmd->def->BuildingPermission > 0 ? as<BuildingThing>(owner) : nullptr;
  if (building && !mayUse(building, npc)) return false;
  if (con && !con(cmd)) return false;
  return nocheckcould || cmd->CheckCouldBeFind_Sec(npc, count);
}

namespace {

// Tells, during one search, which things no storage has room for. Hundreds of them may lie about, of few kinds.
class StorageRoom {
 public:
  // A quick first test: items that don't lie on the ground, and kinds that no storage has room for.
  bool lacksForKind(Command* cmd) {
    ItemThing* item = toStore(cmd);
    if (!item) return false;
    if (!item->AtG) return true;
    // The answer is kept per kind: for 300 loose items of one kind, the areas are gone through
    // once.
    auto [slots, isNew] = free_.try_emplace(item->def);
    if (isNew) slots->second = hasFreeSlots(item->def->Name);
    return !slots->second;
  }
  static bool lacksFor(Command* cmd) {
    static const Str Storage = "Storage";
    ItemThing* item = toStore(cmd);
    // Looks for a place for this very item, which costs more than the test by kind, so choose asks
    // it only of orders drawn as the best.
    return item && !AreaMgr::Instance->FindStorageSpace(item->Key, Storage, nullptr, 9999, 0, item);
  }

 private:
  static ItemThing* toStore(Command* cmd) {
    // Only carrying without a target is held back for want of storage. Orders that have a target
    // or may carry out give null here and pass both tests.
    auto carry = as<CommandCarry>(cmd);
    return carry && !carry->TargetID && !carry->MaybeCarryOut ? as<ItemThing>(cmd->get_OwnerThing()) : nullptr;
  }
  static bool hasFreeSlots(const Str& name) {
    static const Str Unlocked = "";
    return std::ranges::any_of(AreaMgr::Instance->m_lisAreas, [&](auto& area) {
      return !area->m_lisFreeSpace.empty() && as<AreaStorage>(area.get()) &&
             (!area->GetFreeSpaces(name).empty() || !area->GetFreeSpaces(Unlocked).empty());
    });
  }
  // Lives as long as one search, so the next one sees storage that was filled or cleared
  // meanwhile.
  std::unordered_map<ThingDef*, bool> free_;
};

}  // namespace

static bool walkable(Map* map, int from, Command* cmd) {
  Thing* owner = cmd->get_OwnerThing();
  // NPCs, markers and orders without a thing are passed unchecked. True therefore means only that
  // the order isn't ruled out; fits still asks the order itself, unless nocheckcould is set.
  bool stands = owner && owner->ThingType != g_emThingType::Npc && owner->ThingType != g_emThingType::CMD;
  if (!stands || owner->Key < 1) return true;
  return map->CheckPath(from, owner->Key, g_emPathEndMode::Touch, {.any = true}) > 0 ||
         (owner->ColliderData && owner->GetWalkAbleTouchGrid(from, {.any = true, .seen = true}) > 0);
}

std::vector<Command*> CommandMgr::ordersFor(Npc* npc, const Commands& list) {
  constexpr int Many = 50;
  Map* map = npc->get_map();
  // Inside a building or on a blocked cell no path can start from the NPC's own cell, so the last
  // walkable one serves instead.
  int from = !npc->InBuilding && map->CheckGridWalkAble(npc->Key) ? npc->Key : npc->LastWalkable;
  // 49 orders are handed over whole, 50 are filtered by region. Flying and jumping NPCs always get
  // the whole list, because walking regions don't bind them.
  if (list.Count() < Many || from < 1 || npc->get_CanFly() || npc->get_CanJump()) {
    std::vector<Command*> all;
    all.reserve(size_t(list.Count()));
    for (auto& cmd : list) all.push_back(cmd);
    return all;
  }
  auto& [until, regions] = regions_[list[0]->CommandType.str()];
  // Filled at second 50, the lists hold until 51. The second test catches a clock that went back,
  // as after loading another world: at second 20 they would otherwise stay for 31 seconds.
  if (float now = World::Instance->get_TolSecond(); now >= until || now < until - 1) {
    regions.clear();
    until = now + 1;
  }
  // A region is known by the cell it was first asked from: if a path leads there, the NPC stands
  // in the same region and can share its list.
  for (auto& region : regions)
    if (map->CheckPath(from, region.from) > 0) return region.orders;
  regions.push_back({from, {}});
  constexpr int Ahead = 8;  // orders whose things are on their way from memory
  for (int i = 0; i < list.Count(); ++i) {
    if (i + 2 * Ahead < list.Count()) __builtin_prefetch(list[i + 2 * Ahead].get());
    if (Thing* owner = i + Ahead < list.Count() ? list[i + Ahead]->get_OwnerThing() : nullptr)
      __builtin_prefetch(&owner->Key);
    if (walkable(map, from, list[i])) regions.back().orders.push_back(list[i].get());
  }
  return regions.back().orders;
}

Command* CommandMgr::FindCommand(const Str& type, int key, int R, Npc* npc, const CommandTest& con,
                                 const Fn<int(Command*)>& sqraddtion, bool mustsamecamp, bool nocheckcould,
                                 bool checkstory, bool) {
  auto list = m_mapCommands.find(type);
  if (!list || list->empty()) return nullptr;
  // The count is that of the whole type, not of the orders reachable from here; it goes on to
  // CheckCouldBeFind_Sec.
  return choose(ordersFor(npc, *list), list->Count(), key, R, npc, con, sqraddtion, mustsamecamp, nocheckcould,
                checkstory);
}

Command* CommandMgr::findCommandOn(const std::vector<Thing*>& owners, const Str& type, int R, Npc* npc,
                                   const CommandTest& con, bool mustsamecamp) {
  std::vector<Command*> orders;
  for (Thing* owner : owners)
    for (auto& cmd : GetCommandsAtThing(owner).get(type)) orders.push_back(cmd);
  // Choose breaks ties by position, so without sorting the sequence of the owners would decide
  // between equal orders.
  std::ranges::sort(orders, {}, &Command::ID);  // as they stand among all
  return findAmong(orders, type, R, npc, con, mustsamecamp);
}

Command* CommandMgr::findAmong(const std::vector<Command*>& orders, const Str& type, int R, Npc* npc,
                               const CommandTest& con, bool mustsamecamp) {
  return choose(orders, m_mapCommands.get(type).Count(), npc->Key, R, npc, con, {}, mustsamecamp, false,
                /*checkstory=*/true);
}

// The smaller, the sooner it is done.
static float valueOf(Command& order, float distance) {
  // Distances are squared, so one step of the order's priority outweighs 1000 cells. A thing's
  // priority weighs ten times as much and is neutral at 1: there an order of priority 1 at squared
  // distance 25 gets -999,975, and on a thing of priority 2 it gets -10,999,975.
  float value = distance - float(order.Priority * 1000000);
  if (Thing* owner = order.get_OwnerThing()) value -= float(owner->Priority * 10000000 - 10000000);
  return value;
}

Command* CommandMgr::choose(const std::vector<Command*>& orders, int count, int key, int R, Npc* npc,
                            const CommandTest& con, const Fn<int(Command*)>& sqraddtion, bool mustsamecamp,
                            bool nocheckcould, bool checkstory) {
  struct Candidate {
    float value;
    int index;
    Command* cmd;
    // Turned round on purpose: the heap functions bring up the largest element, which is thus the
    // smallest value and, among equals, the earliest order.
    bool operator<(const Candidate& o) const { return std::tie(value, index) > std::tie(o.value, o.index); }
  };
  constexpr size_t Few = 40;  // which are asked for at once: often none of them suits, and sorting is the dearest
  static std::vector<Candidate> candidates;
  // The buffer is kept between searches to save allocations. It is moved out while in use, so a
  // search started from within con gets an empty one and can't overwrite this one.
  auto open = std::move(candidates);
  open.clear();
  StorageRoom room;
  constexpr size_t Ahead = 8;  // orders whose things and locks are on their way from memory
  for (int i = 0; i < int(orders.size()); ++i) {
    if (size_t far = size_t(i) + 2 * Ahead; far < orders.size()) fetch(orders[far]);
    if (size_t near = size_t(i) + Ahead; near < orders.size()) {
      fetch(orders[near]->m_cLock.get());
      __builtin_prefetch(orders[near]->get_OwnerThing());
    }
    Command* cmd = orders[size_t(i)];
    if (!nocheckcould && (!cmd->CheckCouldBeFind_First(npc) || room.lacksForKind(cmd))) continue;
    // With up to 40 orders, con and the cheap tests thin them out before the heap is built;
    // passing true leaves the dear test for the drawing below.
    if (con && orders.size() <= Few && !fits(cmd, npc, con, mustsamecamp, true, checkstory, count)) continue;
    auto distance = float(GridMgr::Inst->sqrDistance(key, cmd->get_GridKey()));
    // Orders beyond the radius stay in the race, behind the rest. With R = 10, a squared distance
    // of 100 is ranked by its value and 101 gets this one.
    cmd->SortV = 2147483648.f;
    if (distance <= float(R) * float(R)) {
      cmd->SortV = valueOf(*cmd, distance);
      if (sqraddtion) cmd->SortV += float(sqraddtion(cmd));
    }
    open.push_back({cmd->SortV, i, cmd});
  }
  // Building the heap is linear and each draw logarithmic, so when an early candidate fits, the
  // rest is never sorted.
  std::make_heap(open.begin(), open.end());
  Ref<Command> found;
  for (size_t left = open.size(); left > 0 && !found; --left) {
    // Moves the best of the first left candidates to position left - 1, where it is read next.
    std::pop_heap(open.begin(), open.begin() + left);
    Command* cmd = open[left - 1].cmd;
    if (!nocheckcould && StorageRoom::lacksFor(cmd)) continue;
    if (fits(cmd, npc, con, mustsamecamp, nocheckcould, checkstory, count)) found = cmd;
  }
  candidates = std::move(open);
  // Only the one order found is put to the job engine. If that refuses, the search ends with null
  // instead of trying the next.
  return npc->JobEngine->CheckCmd(found) ? found.get() : nullptr;
}

CommandMgr::Commands CommandMgr::FindCommandList(const Str& type, int key, int R, Npc* npc, int count,
                                                 const CommandTest& con, bool checkstory) {
  auto list = m_mapCommands.find(type);
  if (!list) return {};
  std::vector<std::pair<float, Command*>> near;
  for (auto& cmd : *list) {
    Thing* owner = cmd->get_OwnerThing();
    // In 64 bits, since the square of a radius from 46,341 on no longer fits into an int.
    const int64_t distance = owner ? GridMgr::Inst->sqrDistance(key, owner->Key) : 0;
    // Unlike in choose, the radius is a hard limit here, and orders without a thing are left out.
    if (owner && distance <= int64_t(R) * R) near.emplace_back(valueOf(*cmd, float(distance)), cmd);
  }
  // Sorting pays only with a limit: with count = 3 the loop stops at the three best that fit. With
  // 0 it returns them all, in the order they are filed.
  if (count > 0) std::ranges::stable_sort(near, {}, &std::pair<float, Command*>::first);
  auto found = Commands::make();
  for (auto& [value, cmd] : near) {
    if (!cmd->IsValid() || !cmd->CheckCouldBeFind_First(npc) || !openToWork(cmd, checkstory)) continue;
    if (!sameAdventure(cmd, npc) || (con && !con(cmd)) || !cmd->CheckCouldBeFind_Sec(npc, 0)) continue;
    found.Add(cmd);
    if (count > 0 && found.Count() >= count) break;
  }
  return found;
}

CommandMgr::Commands CommandMgr::CheckCommand(const Str& type, Thing* t, bool checkcount) {
  if (!checkcount && !t->get_Actable()) return {};
  auto list = GetCommandsAtThing(t).get(type);
  // Finished orders stay filed until a step removes them, so they are sifted out here.
  list.RemoveAll([](auto& cmd) { return !cmd || cmd->m_bFinished || cmd->m_bDel; });
  return list;
}

Command* CommandMgr::FindCommandAtThing(const Str& type, Thing* t, Npc* npc) {
  // The first order that suits decides: if the job engine refuses it, the others aren't tried.
  // NoWait orders skip that question.
  for (auto& cmd : CheckCommand(type, t))
    if (!cmd->ActDisable && sameAdventure(cmd, npc) && cmd->CheckCouldBeFind(npc))
      return cmd->get_NoWait() || npc->JobEngine->CheckCmd(cmd) ? cmd.get() : nullptr;
  return nullptr;
}

Command* CommandMgr::FindCommandByID(int id, int) const { return byId_.get(id); }

// --- Saving ---

Ref<SL_CMDs> CommandMgr::GetSaveData() {
  auto data = make<SL_CMDs>();
  data->id = sID;
  eachCommand([&](Command* cmd) {
    if (!cmd->m_bDel) data->CMDs.Add(cmd);  // who was deleted goes with the next step
  });
  return data;
}

void CommandMgr::LoadSaveData(SL_CMDs* data) {
  // AddCommand counts each order anew, so figures left from before would be added on top. The
  // lists aren't emptied, so the manager should hold no orders yet.
  m_mapCommandWorkCount.Clear();
  sID = data->id;
  for (auto& cmd : data->CMDs) AddCommand(cmd);
}

// An order that fails after loading is logged and finished, so that the others still get their
// turn.
static void guarded(Command* cmd, void (Command::*act)()) {
  try {
    (cmd->*act)();
  } catch (const std::exception& e) {
    KLog::Err("{0}: {1}", cmd->CommandType, e.what());
    cmd->FinishCommand();
  }
}
void CommandMgr::AfterLoad() {
  eachCommand([](Command* cmd) { guarded(cmd, &Command::OnAfterLoad); });
}
void CommandMgr::AfterLoad2() {
  eachCommand([](Command* cmd) { guarded(cmd, &Command::OnAfterLoad2); });
  OnceBegun::act([this] { eachCommand([](Command* cmd) { guarded(cmd, &Command::restWithMod); }); });
}

Str CommandMgr::GetDebugLog() {
  std::string text = "CMDS:\n";
  // Types whose orders are all gone still show up with their heading, as their empty lists are
  // kept.
  for (auto& [type, list] : m_mapCommands) {
    text += type.str() + ":\n";
    for (auto& cmd : list) text += cmd->GetDebugLog().str() + "\n";
  }
  return text;
}

}  // namespace Tolvaran

#include "work/orders/command_mgr.inc"
