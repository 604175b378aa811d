/*
 * Keeps trade with sects, travelling traders and auction houses running and answers questions
 * about it. LoadSetting() fills static tables of definitions, and the getters look things up
 * there, some with a fallback. The changing state lives in SchoolTrade, WalkTrader, SchoolTask,
 * Tendency and dicAuctions, which Save() hands over and Load() takes back, with AfterLoad() to
 * follow. Prices, friend points and open borders are worked out from both the definitions and that
 * state.
 */
#include "world/trade/trade_mgr.h"

#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/time_between.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/load_defs.h"
#include "game/runtime_var.h"
#include "save/records/sl_game.h"
#include "save/records/sl_trade.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/map_story_defs.h"
#include "story/progress/achievement_mgr.h"
#include "world/auctions/auction_data.h"
#include "world/auctions/trade_auction.h"
#include "world/enums/school_relation_rank.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/sect_tasks/school_task_data.h"
#include "world/sect_tasks/trade_rule_def.h"

namespace Tolvaran {

namespace {

// Reads one folder of trade settings into its table. Def is deduced from the table alone, since
// type_identity_t keeps the callback out of deduction; without it a lambda could not be passed
// here.
template <class Defs, class Def>
void load(const char* folder, Dict<Str, Ref<Def>>& defs,
          const std::type_identity_t<std::function<void(Def* def, Def* former)>>& each = {}) {
  DefsLoader::LoadXmlInheritDefs<Defs>(std::string("Settings/Trade/") + folder, defs, {.each = each});
}

Dict<Str, List<Str>> readHints() {
  auto all = Dict<Str, List<Str>>::make();
  for (auto row : DefsLoader::LoadTabFolderLanguage("Settings/Trade/Auction", 2, true)) {
    Str item = row["ItemName"], hints = row["Descript"];
    if (item.empty() || hints.empty()) {
      KLog::Err("[Settings/Trade/Auction/ItemDescription.txt] Error line:{2} Name:{0} Desc:{1}", item, hints,
                row.Row());
      // A row needs both a name and hints. One that lacks either is logged and skipped, and the
      // rest are still read.
      continue;
    }
    // Starts a new list each time, so a later row for the same item replaces the earlier hints
    // instead of adding to them.
    all[item] = List<Str>::make();
    for (auto& hint : splitText(hints, ",")) all[item].Add(hint);
  }
  return all;
}

}  // namespace

// SchoolTask is made here because the header only declares its class; the other parts are made by
// their initialisers.
TradeMgr::TradeMgr() : SchoolTask(new SchoolTaskData) {}

void TradeMgr::Init() {
  LoopManager::Init();
  EventMgr::Instance->RegisterEvent(g_emEvent::SecretStayNpcBeKill, method(this, &TradeMgr::SecretStayNpcBeKill));
}

void TradeMgr::Destroy() {
  // The event manager may already be gone when the game shuts down. If it is still there, the
  // handler must be taken off, or it would point to a manager that no longer exists.
  if (auto events = EventMgr::Instance.get())
    events->RemoveEvent(g_emEvent::SecretStayNpcBeKill, method(this, &TradeMgr::SecretStayNpcBeKill));
  LoopManager::Destroy();
}

void TradeMgr::LoadSetting() {
  LoopManager::LoadSetting();
  load<TradePriceDefs>("TradePrice", m_dicPriceDef);
  load<TradeGoodPoolDefs>("GoodPool", m_dicGoodPool, [](TradeGoodPoolDef* def, auto) {
    def->Parse();
    // Stocks in a save find an art by its key. Were it taken after translation, changing the
    // language would change the key.
    for (auto& art : def->Items_Eso) art->keepKey();
  });
  load<SchoolTradeDefs>("SchoolTrade", m_dicSchoolTradeDef, [](SchoolTradeDef* def, auto) {
    // A sect's trade definition may come without goods, and then there are no keys to keep.
    if (!def->Goods) return;
    for (auto& art : def->Goods->Goods_Eso) art->keepKey();
  });
  load<SchoolTradeCountDefs>("TradeCount", m_dicTradeCount);
  load<TradeWalkDefs>("WalkTrader", m_dicWalkTrade);
  load<TradeRuleDefs>("Rule", m_dicRuleDef, [](TradeRuleDef* def, auto) {
    if (def->Task && def->Task->TimeRandomTask)
      mendTimeBetween(def->Task->RandomTaskIntervalDay, 1, "RandomTaskIntervalDay", *def, "Trade/Rule");
  });
  load<TradeTalkDefs>("Talk", m_dicTradeTalk);
  load<TradeTaskDefs>("SchoolTask", m_dicTradeTask);
  load<TradeAuctions>("Auction", sAuctionDefs);
  m_dicItemDescript = readHints();
}

void TradeMgr::Step(float dt) {
  LoopManager::Step(dt);
  DisplayTradeEffect();  // also where trade rests
}

void TradeMgr::OnStep(float dt) {
  // While the module is closed, tasks, sect trade and traders stand still, and Load() ignores what
  // was saved. Save() does not look at the switch.
  if (!MODULE_OPEN) return;
  SchoolTask->Update();
  SchoolTrade->Step();
  WalkTrader->Step(dt);
}

// The record refers to the live objects and does not copy them, so a change made before it is
// written out would show up in the save.
void TradeMgr::Save(SL_GAME* data) {
  LoopManager::Save(data);
  auto saved = make<SaveLoad::SL_Trade>();
  saved->WalkTrader = WalkTrader;
  saved->SchoolTrade = SchoolTrade;
  saved->SchoolTask = SchoolTask;
  saved->Tendency = Tendency;
  saved->Auctions = dicAuctions;
  data->Trade = saved;
}

void TradeMgr::Load(SL_GAME* data) {
  if (!MODULE_OPEN || !data->Trade) return;
  // Each part is replaced only if the save has it. Otherwise the object made with the manager
  // stays, so code that uses these members without a null check keeps working.
  if (data->Trade->WalkTrader) WalkTrader = data->Trade->WalkTrader;
  if (data->Trade->SchoolTrade) SchoolTrade = data->Trade->SchoolTrade;
  if (data->Trade->SchoolTask) SchoolTask = data->Trade->SchoolTask;
  if (data->Trade->Tendency) Tendency = data->Trade->Tendency;
  if (data->Trade->Auctions) {
    dicAuctions = data->Trade->Auctions;
  } else if (auto only = data->Trade->Auction) {  // of a save from before houses had names
    only->aucName = BASE_AUC_NAME;
    only->aucType = BASE_AUC_TYPE;
    // Under this name GetAuction() finds the house when it is called without one.
    dicAuctions[BASE_AUC_NAME] = only;
  }
}

// Has no check of its own, so it also reaches objects that Load() left as they were made.
void TradeMgr::AfterLoad(SL_GAME* data) {
  LoopManager::AfterLoad(data);
  WalkTrader->AfterLoad();
  SchoolTask->AfterLoad();
  for (auto& [name, house] : dicAuctions) house->AfterLoad();
}

// --- Definitions ---

TradePriceDef* TradeMgr::GetPriceDef(const Str& price) const { return DefsLoader::GetDef(price, m_dicPriceDef); }
TradeTalkDef* TradeMgr::GetTalkDef(const Str& name) const { return DefsLoader::GetDef(name, m_dicTradeTalk); }
SchoolTradeCountDef* TradeMgr::GetTradeCount(const Str& name) const {
  return name.empty() ? nullptr : m_dicTradeCount.get(name).get();
}
SchoolTradeDef* TradeMgr::GetSchoolTradeDef(int school) const {
  // The table is keyed by text, so sect 3 is looked up as "3".
  return DefsLoader::GetDef(Str(std::to_string(school)), m_dicSchoolTradeDef);
}

// Gives null only when no trader has been defined at all.
TradeWalkDef* TradeMgr::GetWalkTradeDef(const Str& name) const {
  if (!name.empty() && m_dicWalkTrade.ContainsKey(name)) return m_dicWalkTrade[name];
  for (auto& [first, def] : m_dicWalkTrade) return def;
  return nullptr;
}

TradeRuleDef* TradeMgr::GetTradeRule(const Str&) const {
  for (auto& [first, def] : m_dicRuleDef) return DefsLoader::GetDef(first, m_dicRuleDef);
  return nullptr;
}

TradeTaskDef* TradeMgr::GetTaskDef(const Str& name) const { return DefsLoader::GetDef(name, m_dicTradeTask); }

TradeAuction* TradeMgr::GetAuctionDef(const Str& name) {
  TradeAuction* def = DefsLoader::GetDef(name, sAuctionDefs);
  // An unknown house gets the definition of the base type, or null if that is missing too.
  return def ? def : DefsLoader::GetDef(Str(BASE_AUC_TYPE), sAuctionDefs);
}

List<Str> TradeMgr::GetItemDescript(const Str& itemName) { return m_dicItemDescript.get(itemName, List<Str>{"???"}); }

// --- Prices ---

Ref<TradePrice_Base> TradeMgr::GetPrice(TradePriceDef* def, TradeItem* item) const {
  if (!def) return nullptr;
  // The order matters: an item name is used only when nothing more particular describes the good.
  if (item->FabaoData) return def->GetFabaoPrice(item->FabaoData);
  if (item->EsoData) return def->GetEsoPrice(item->EsoData);
  if (item->Animal) return def->GetAnimalPrice(item->Animal);
  // This branch always gives a price, if only the empty one. The three above can give null when no
  // row fits, so callers must check.
  return def->GetItemPrice(item->ItemName);
}

float TradeMgr::get_Price_Global_Scale() const { return RuntimeVar::get_Var()->PriceGlobalScale; }
float TradeMgr::get_FriendPoint_Global_Scale() const { return RuntimeVar::get_Var()->FriendPointGlobalScale; }

// Reductions multiply: 0.2 and 0.2 make 0.36.
void TradeMgr::SetBuyPriceReduce(float reduce) {
  float& p = SchoolTrade->BuyPriceReducep;
  // Works on the share still to be paid. A further 0.5 on top of 0.36 leaves 0.64 * 0.5 = 0.32, so
  // p becomes 0.68.
  p = 1 - (1 - p) * (1 - reduce);
}
void TradeMgr::ReducePriceReduce(float reduce) {
  float& p = SchoolTrade->BuyPriceReducep;
  // Undoes one reduction by dividing: taking 0.2 off 0.36 gives 1 - 0.64 / 0.8 = 0.2. A reduction
  // of 1 would divide by zero, and as it had made p 1 the earlier value cannot be worked back, so
  // p returns to 0.
  p = reduce == 1 ? 0 : 1 - (1 - p) / (1 - reduce);
}

void TradeMgr::AddGlobalFriendPoint(int fp) {
  // Added before the loop, because the achievement checks below read the new total.
  SchoolTrade->FreeGlobalFriendPoint += fp;
  for (int school : SchoolGlobleMgr::PureSchoolIds)
    if (IsSchoolValid(school)) {
      auto data = SchoolTrade->Get(school, false);
      // A sect with no trade data yet has just the points that are shared by all.
      int points = data ? data->get_CanUseFriendPoint() : SchoolTrade->FreeGlobalFriendPoint;
      AchievementMgr::check(g_emAchievementCountKind::SchoolLikePoint, float(points), std::to_string(school));
    }
}

// --- Other sects ---

bool TradeMgr::IsSchoolValid(int school) const {
  SchoolData* data = SchoolGlobleMgr::Instance->GetSchoolData(school);
  if (!data || InvalidSchool.Contains(school)) return false;
  // A sect tied to no place is valid at once; any other must wait until its place is unlocked.
  return data->ValidPlace.empty() || !PlacesMgr::Instance->IsLocked(data->ValidPlace);
}

SchoolTradeData::Data* TradeMgr::GetSchoolTrade(int school) {
  SchoolTradeDef* def = GetSchoolTradeDef(school);
  if (!def) return nullptr;
  // Must come before Get(), so that the data handed out has been brought in line with the
  // definition.
  SchoolTrade->UpdateData(def);
  return SchoolTrade->Get(school);
}

bool TradeMgr::CheckCondition(TradeCondition* condition, int school) const {
  // Comparing with >= relies on the ranks being declared from worst to best, as the <= in
  // SchoolRelationChange() does.
  return !condition || SchoolMgr::Instance->GetSchoolRelationRank(school) >= condition->NeedRank ||
         SchoolGlobleMgr::Instance->IsSubmissionToPlayer(school);
}

void TradeMgr::SchoolRelationChange(int school, float value) {
  // This only ever closes the border; better relations do not open it again here.
  if (SchoolMgr::Relation2Rank(value) <= g_emSchoolRelationRank::Cold) SchoolTrade->Get(school)->SetOpenBorder(false);
}

bool TradeMgr::IsPlaceOpenBoard(PlaceDef* place, int) const { return IsPlaceOpenBoard(place->Name); }
bool TradeMgr::IsPlaceOpenBoard(const Str& place, int) const {
  int school = OutspreadMgr::GetPlaceSchoolInDef(place);
  // Numbers below 1 mean that no sect holds the place, which leaves it open. The order of the
  // tests also keeps such numbers from reaching SchoolTrade->Get().
  return school < 1 || SchoolGlobleMgr::Instance->IsSubmissionToPlayer(school) ||
         SchoolTrade->Get(school)->OpenBorder > 0;
}

AuctionData* TradeMgr::GetAuction(const Str& aname) {
  Str name = aname.empty() ? Str(BASE_AUC_NAME) : aname;
  // Must be a reference: the new house is stored in the table through it, and later calls then
  // find the same one.
  auto& house = dicAuctions[name];
  if (!house) {
    house = new AuctionData;
    house->aucName = name;
  }
  return house;
}

void TradeMgr::SecretStayNpcBeKill(Thing*, const List<Value>& obs) {
  // The secret is expected as the second value of the event. With fewer values, or one of another
  // type, nothing happens.
  if (auto secret = obs.Count() > 1 ? as<SecretData>(obs[1].toObject()) : nullptr)
    SchoolTask->SecretStayNpcBeKill(secret);
}

}  // namespace Tolvaran

#include "world/trade/trade_mgr.inc"
