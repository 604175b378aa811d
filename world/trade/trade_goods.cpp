// Goods lie on the map before and after a trade.
#include <set>

#include "assets/tf_mgr.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/making_data.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_storage.h"
#include "map/areas/area_trade.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "things/enums/item_lable.h"
#include "things/item_defs.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/move_jobs.h"
#include "work/jobs/new_job.h"
#include "work/orders/command.h"
#include "work/orders/give.h"
#include "work/orders/move_commands.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {
// The place of a name here is also its index in RItems. Item2RThingIdx walks the list with a fixed
// bound of 3, so another name needs that bound raised.
constexpr const char* Single[] = {"FightFaBao", "Item_Esoterica", "Item_Sys_Gong"};
constexpr float GourdSeconds = 7.5f;
Map* map() { return World::Instance->map; }
}  // namespace

// --- To sell ---

void PlayerTradeItemInfo::SaleInfo::AddItem(ItemThing* item) {
  int free = item->get_FreeCount();
  if (free < 1 || item->Count < 1) return;
  Count += free;
  things.Add(item);
}

Str PlayerTradeItemInfo::SaleInfo::GetThingName() const {
  if (!things.empty()) return things[0]->GetName();
  // Nothing of it lies on the map here: the goods are then in storage, where the name is enough to
  // find the def. A single piece has no name in its entry, so it gets a general text.
  return ThingId ? TFMgr::Get("未知物品") : ThingMgr::Instance->GetDef(g_emThingType::Item, name)->get_ThingName();
}

void PlayerTradeItemInfo::SaleInfo::CostItem(int count, List<int> keys) {
  // Storage is used up before anything on the map; single pieces, known by their ThingId, skip it.
  // With 5 stored and 8 to pay, 5 go from here and 3 from the loop below.
  if (int stored = ThingId ? 0 : std::min(StorageCount, count); stored > 0) {
    map()->SpaceRing->AddStorage(name, -stored);
    AddStorageCount(-stored);
    Thing* building = keys ? map()->SpaceRing->GetFirstWorkThing() : nullptr;
    if (building) keys.Add(building->Key);
    count -= stored;
  }
  while (count > 0 && !things.empty()) {
    // Holds the thing while it is taken off the map and out of the list.
    Ref<ItemThing> thing = things[0];
    int take = std::min(thing->get_FreeCount(), count);
    if (keys) keys.Add(thing->Key);
    count -= take;
    Count -= take;
    // A stack of 10 with 6 free and 8 wanted gives 6. The other 4 stay on the map, but with none
    // free the stack leaves the entry, and the last 2 come from the next one. When free pieces
    // remain, the whole demand was met and the entry keeps the stack.
    if (take < thing->Count) {
      thing->SubCount(take);
      if (thing->get_FreeCount() > 0) return;
    } else {
      thing->PickUp();
      ThingMgr::Instance->RemoveThing(thing);
    }
    things.Remove(thing);
  }
}

int PlayerTradeItemInfo::Item2RThingIdx(ItemThing* thing) {
  for (int i = 0; i < 3; ++i)
    if (thing->def->Name == Single[i]) return i;
  return -1;
}

PlayerTradeItemInfo::SaleInfo* PlayerTradeItemInfo::entry(int rate, const Str& name) {
  auto& sale = m_dicSaleInfo[rate][name];
  if (!sale) {
    sale = new SaleInfo;
    sale->name = name;
  }
  return sale;
}

void PlayerTradeItemInfo::AddThing(ItemThing* thing) {
  if (thing->Count <= 0 || thing->get_FreeCount() < 1 || thing->get_IsGodFabao()) return;
  int index = Item2RThingIdx(thing);
  // Filed under the rate the piece has, not that of its def, so pieces of the same name but
  // another rate are sold apart.
  if (index < 0) return entry(thing->get_Rate(), thing->def->Name)->AddItem(thing);
  // Pieces of these kinds aren't merged by name: each gets an entry of its own and is told by
  // ThingId.
  auto sale = make<SaleInfo>();
  sale->ThingId = thing->ID;
  sale->AddItem(thing);
  RItems[index].Add(sale);
}

void PlayerTradeItemInfo::AddStorage(const Str& name, int count) {
  // Storage gives names and counts, no things, so the def's own rate has to serve; a name without
  // a def is left out.
  if (auto def = itemDefOrNull(name)) entry(def->Rate, name)->AddStorageCount(count);
}

void PlayerTradeItemInfo::Sort() {
  std::set<int> ranks;
  for (auto& [rank, names] : m_dicSaleInfo) ranks.insert(rank);
  keySort = List<int>::make();
  for (int rank : ranks) keySort.Add(rank);
  for (auto& [index, pieces] : RItems) {
    std::vector<Ref<SaleInfo>> sorted(pieces.begin(), pieces.end());
    // things[0] is there because AddThing lets in just pieces with a free count. ThingId settles
    // equal rates, so the order doesn't hang on how the map was walked.
    std::stable_sort(sorted.begin(), sorted.end(), [](auto& a, auto& b) {
      return std::pair(a->things[0]->get_Rate(), a->ThingId) < std::pair(b->things[0]->get_Rate(), b->ThingId);
    });
    pieces.Clear();
    for (auto& piece : sorted) pieces.Add(piece);
  }
}

Ref<PlayerTradeItemInfo> TradeMgr::GetPlayerTradeInfo() const {
  auto info = make<PlayerTradeItemInfo>();
  for (auto& area : AreaMgr::Instance->m_lisAreas) {
    if (auto trade = as<AreaTrade>(area)) {
      for (auto& thing : trade->Things) info->AddThing(thing);
      info->lstTradeArea.Add(trade);
    } else if (auto storage = as<AreaStorage>(area); storage && storage->CanSale) {
      for (int key : storage->m_lisGrids)
        if (auto thing = as<ItemThing>(map()->Things->GetThingAtGrid(key, g_emThingType::Item))) info->AddThing(thing);
    }
  }
  if (map()->IsSpaceRingOpen())
    map()->SpaceRing->ForeachItemInStorage([info](Str name, int count) { info->AddStorage(name, count); });
  info->Sort();
  return info;
}

// --- Bought ---

// Makes an item of one of these materials: of so many pieces, or of as many as it takes to make such a thing.
static void giveMaterial(ItemThing* item, const List<Str>& stuffs, int count) {
  if (stuffs.empty()) return;
  Str name = stuffs[World::RandomRange(0, stuffs.Count())];
  ThingDef* stuff = ThingMgr::Instance->GetDef(g_emThingType::Item, name);
  ThingBeMadeData* made = item->def->Item->BeMade;
  // With no count given, the def's cost says how many pieces of this stuff are needed; if the
  // stuff is no material, the count stays below 1 and the item is left as it came.
  if (count < 1 && made && !made->StuffCategories.empty() && materialOf(stuff))
    count = piecesOf(stuff, made->get_RealCostStuffCount());
  if (stuff && count > 0) item->InheritDataFromMade(stuff, count, 0, {}, World::RandomRange(0.1f, 0.5f));
}

static void finishItem(ItemThing* item, TradeItemExtraInfo* extra) {
  if (!extra) return;
  giveMaterial(item, extra->Stuffs, extra->StuffCount);
  // Rate and power together stay within 12: rate 10 with YouPower 5 gets 2, and rate 12 gets
  // nothing and leaves below. The count is noted here because the stack is set to 1 for the rise.
  const int power = std::min(extra->YouPower, 12 - item->get_Rate()), count = item->Count;
  if (power < 1) return;
  if (count > 1) item->ChangeCount(1);  // of a stack only one piece would gain it, and all are paid for
  item->SoulCrystalYouPowerUp(0, 1, power, 1);
  if (count > 1) item->ChangeCount(count);
}

ItemThing* TradeMgr::CreateTradeItem(TradeItem* tradeItem, int count) {
  ThingMgr& things = *ThingMgr::Instance;
  switch (tradeItem->get_Kind()) {
    // count matters for plain items and for boxes of animals; esoterica and treasures are made one
    // at a time, so a caller who wants more has to ask again.
    case TradeItem::Kind::Item: {
      ItemThing* item = things.AddItemThing(0, tradeItem->ItemName, map(), count);
      if (item) finishItem(item, tradeItem->ItemExtraInfo);
      return item;
    }
    case TradeItem::Kind::SysEsoterica: return things.AddSysEsotericaItem(0, tradeItem->EsoData->SysEso, map());
    case TradeItem::Kind::Esoterica: {
      TradeEso& eso = *tradeItem->EsoData;
      return things.AddEsotericaItemCustomize(0, nullptr, eso.NamePrefix, eso.Kind, eso.EsotericaType, eso.ValueCoe,
                                              int(eso.Difficulty), int(eso.get_EsoLevel()), eso.ValueDesc);
    }
    case TradeItem::Kind::Fabao: {
      TradeFabao& data = *tradeItem->FabaoData;
      ItemThing* fabao = ItemRandomMachine::RandomFabao(g_emItemLable::FightFabao, data.Rate, data.Rate, data.Q,
                                                        data.oitemname, data.ostuffname, data.Rate, true);
      if (!fabao) return nullptr;
      fabao->SetName(data.DisplayName);
      for (auto& ability : data.SpecialAbility) fabao->AddFabaoAbilityData(ability);
      return fabao;
    }
    case TradeItem::Kind::Animal: {
      ItemThing* box = things.AddItemThing(0, tradeItem->Animal->get_BOX_ITEM(), map(), count);
      if (box) box->MakePackAnimal(tradeItem->Animal);
      return box;
    }
    default: return nullptr;
  }
}

std::vector<TradeMgr::TradeStackInfo> TradeMgr::GetTradeDropKey(const Str& stackdefName, int count, int stackcount) {
  std::vector<TradeStackInfo> places;
  auto put = [&](ItemThing* stack, int key, int room) {
    int some = std::min(room, count);
    if (some < 1) return;
    places.push_back({stack, key, some});
    count -= some;
  };
  auto itemAt = [](int key) { return as<ItemThing>(map()->Things->GetThingAtGrid(key, g_emThingType::Item)); };
  std::vector<AreaTrade*> areas;
  for (auto& area : AreaMgr::Instance->m_lisAreas)
    if (auto trade = as<AreaTrade>(area)) areas.push_back(trade);
  // Each area is used up before the next: first its matching stacks are topped up, then its empty
  // grids filled. For 25 pieces, stacks of 10 and one stack of 7, this gives 3 there and then 10,
  // 10 and 2 on empty grids.
  for (auto& area : areas) {
    for (int key : area->m_lisGrids)
      if (ItemThing* stack = stackdefName.empty() ? nullptr : itemAt(key);
          stack && stack->get_CanStack() && stack->def->Name == stackdefName && stack->get_Rate() == stack->def->Rate)
        put(stack, key, stackcount - stack->Count);
    for (int key : area->m_lisGrids)
      if (!itemAt(key)) put(nullptr, key, stackcount);
  }
  while (count > 0) {
    int middle = areas.empty() ? 0 : GridMgr::Inst->Pos2Grid(areas[0]->Center);
    // Once MostMade places are there, the last takes all that is left, so the loop ends however
    // large count is. stackcount must be at least 1, as a place without room isn't added.
    const bool isRest = std::ssize(places) >= MostMade;
    put(nullptr, middle > 0 ? middle : map()->RandomBronGrid(), isRest ? count : stackcount);
  }
  return places;
}

void TradeMgr::DropGoods(TradeItem* item, int count) {
  // One piece without a name asks for one place and tops up no stack, so there is exactly one
  // entry to read; the whole count then goes down there together.
  int key = GetTradeDropKey({}, 1, 1)[0].key;
  if (ItemThing* thing = CreateTradeItem(item, count)) map()->DropItem(thing, key, {.found = false});
}

// --- Seen on the map ---

void TradeMgr::ShowTradeEffect(const List<int>& saleKeys, const List<int>& buyKeys) {
  saleKeys_ = saleKeys;
  buyKeys_ = buyKeys;
}

// A gourd over the goods pours out what was bought, or else swallows what was given.
void TradeMgr::DisplayTradeEffect() {
  // Taken out, so that each trade is shown once, even if the line below leaves at once.
  auto sold = std::exchange(saleKeys_, nullptr), bought = std::exchange(buyKeys_, nullptr);
  if (sold.empty()) return;
  auto& stage = Stage::Get();
  auto placeOf = [](int key) { return GridMgr::Inst->Grid2Pos(key); };
  Vec3 gourd = placeOf(sold[0]);
  Color white(1, 1, 1, 1);
  stage.ShowEffect(Str(bought.empty() ? "Effect/System/hulu_xi" : "Effect/System/hulu_tu"), gourd, GourdSeconds);
  auto seconds = [] { return 3 + GMathUtl::RandomGeneral(-20, 20) / 100.f; };
  const Vec3 mouth = gourd + Vec3(0, 1.3f);  // it hangs over the goods
  for (int key : bought) stage.Fly(mouth, placeOf(key), seconds(), white);
  if (bought.empty())
    for (int key : sold) stage.Fly(placeOf(key), mouth, seconds(), white);
}

Npc* TradeMgr::AddNpc(int gLevel, g_emNpcRichLable rich, g_emFightCamp camp, const Action<Npc*>& beforeEqupt,
                      const Action<Npc*>& afterEqupt) {
  Npc* npc = NpcRandomMechine::RandomNpc("Human");
  if (!npc) return nullptr;
  if (beforeEqupt) beforeEqupt(npc);
  ThingMgr::Instance->EquptNpc(npc, gLevel, rich, {.talisman = true});
  if (afterEqupt) afterEqupt(npc);
  // Tested after both callbacks, so an age set there counts. 75 of 80 leaves 5 years and is
  // changed, 70 of 80 leaves 10 and isn't.
  if (npc->get_MaxAge() - npc->get_Age() < 10) npc->PropertyMgr->ModifierProperty("MaxAge", 10);
  ShowUp(npc, camp);
  return npc;
}

// A visitor comes from the edge of the map to where the people of the sect live.
void TradeMgr::ShowUp(Npc* npc, g_emFightCamp camp) {
  int edge = map()->GetRandomSideKey(g_emThingDir(World::RandomRange(1, 5)));
  // He must be on the map before CheckPath can look for a way from where he stands.
  NpcMgr::Instance->AddNpc(npc, map()->GetWalkableAround(edge, 5), map(), camp);
  int target = map()->GetRandomWalkAbleKeyinLifeArea();
  if (map()->CheckPath(npc, target) > 0) {
    Command* order = give<CommandMoveTo>(npc, target);
    npc->JobEngine->BeginJob(newJobFor<JobMoveTo>(order));
  } else {
    // Without a path he would be left at the edge, so he is set down at the target at once.
    npc->SetPostion(target);
    Stage::Get().ShowEffect(EffectId::Arrival, npc->Pos, 10);
  }
}

}  // namespace Tolvaran
