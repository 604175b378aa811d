#include "world/trade/trade_mgr.h"

#include "game/event_mgr.h"
#include "game/runtime_var.h"
#include "npc/population/load_defs.h"
#include "save/records/sl_game.h"
#include "save/records/sl_trade.h"
#include "story/progress/achievement_mgr.h"
#include "world/enums/school_relation_rank.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

template <class Defs, class Def>
void load(const char* folder, Dict<Str, Ref<Def>>& defs,
          const std::type_identity_t<std::function<void(Def*, const Str&)>>& use = {}) {
  DefsLoader::LoadXmlInheritDefs<Defs>(std::string("Settings/Trade/") + folder, defs, use);
}

}  // namespace

void TradeMgr::LoadSetting() {
  LoopManager::LoadSetting();
  load<TradePriceDefs>("TradePrice", m_dicPriceDef);
  load<TradeGoodPoolDefs>("GoodPool", m_dicGoodPool, [](TradeGoodPoolDef* def, const Str&) { def->Parse(); });
  load<SchoolTradeDefs>("SchoolTrade", m_dicSchoolTradeDef);
  load<SchoolTradeCountDefs>("TradeCount", m_dicTradeCount);
  load<TradeWalkDefs>("WalkTrader", m_dicWalkTrade);
  load<TradeTalkDefs>("Talk", m_dicTradeTalk);
}

void TradeMgr::OnStep(float dt) {
  if (!MODULE_OPEN) return;
  WalkTrader->Step(dt);
  SchoolTrade->Step();
}

void TradeMgr::Save(SL_GAME* data) {
  LoopManager::Save(data);
  auto saved = make<SaveLoad::SL_Trade>();
  saved->WalkTrader = WalkTrader;
  saved->SchoolTrade = SchoolTrade;
  data->Trade = saved;
}

void TradeMgr::Load(SL_GAME* data) {
  if (!MODULE_OPEN || !data->Trade) return;
  if (data->Trade->WalkTrader) WalkTrader = data->Trade->WalkTrader;
  if (data->Trade->SchoolTrade) SchoolTrade = data->Trade->SchoolTrade;
}

void TradeMgr::AfterLoad(SL_GAME* data) {
  LoopManager::AfterLoad(data);
  WalkTrader->AfterLoad();
}

// --- Definitions ---

TradePriceDef* TradeMgr::GetPriceDef(const Str& price) const { return DefsLoader::GetDef(price, m_dicPriceDef); }
TradeTalkDef* TradeMgr::GetTalkDef(const Str& name) const { return DefsLoader::GetDef(name, m_dicTradeTalk); }
SchoolTradeCountDef* TradeMgr::GetTradeCount(const Str& name) const {
  return name.empty() ? nullptr : m_dicTradeCount.get(name).get();
}
SchoolTradeDef* TradeMgr::GetSchoolTradeDef(int school) const {
  return DefsLoader::GetDef(Str(std::to_string(school)), m_dicSchoolTradeDef);
}

TradeWalkDef* TradeMgr::GetWalkTradeDef(const Str& name) const {
  if (!name.empty() && m_dicWalkTrade.ContainsKey(name)) return m_dicWalkTrade[name];
  for (auto& [first, def] : m_dicWalkTrade) return def;
  return nullptr;
}

// --- Prices ---

Ref<TradePrice_Base> TradeMgr::GetPrice(TradePriceDef* def, TradeItem* item) const {
  if (!def) return nullptr;
  if (item->FabaoData) return def->GetFabaoPrice(item->FabaoData);
  if (item->EsoData) return def->GetEsoPrice(item->EsoData);
  if (item->Animal) return def->GetAnimalPrice(item->Animal);
  return def->GetItemPrice(item->ItemName);
}

float TradeMgr::get_Price_Global_Scale() const { return RuntimeVar::get_Var()->PriceGlobalScale; }
float TradeMgr::get_FriendPoint_Global_Scale() const { return RuntimeVar::get_Var()->FriendPointGlobalScale; }

// Reductions multiply: 0.2 and 0.2 make 0.36.
void TradeMgr::SetBuyPriceReduce(float reduce) {
  float& p = SchoolTrade->BuyPriceReducep;
  p = 1 - (1 - p) * (1 - reduce);
}
void TradeMgr::ReducePriceReduce(float reduce) {
  float& p = SchoolTrade->BuyPriceReducep;
  p = reduce == 1 ? 0 : 1 - (1 - p) / (1 - reduce);
}

void TradeMgr::AddGlobalFriendPoint(int fp) {
  SchoolTrade->FreeGlobalFriendPoint += fp;
  for (int school : SchoolGlobleMgr::PureSchoolIds)
    if (IsSchoolValid(school)) SchoolTrade->Get(school)->AddFriendPoint(0);
}

// --- Other sects ---

bool TradeMgr::IsSchoolValid(int school) const {
  SchoolData* data = SchoolGlobleMgr::Instance->GetSchoolData(school);
  if (!data || InvalidSchool.Contains(school)) return false;
  return data->ValidPlace.empty() || !PlacesMgr::Instance->IsLocked(data->ValidPlace);
}

SchoolTradeData::Data* TradeMgr::GetSchoolTrade(int school) {
  SchoolTradeDef* def = GetSchoolTradeDef(school);
  if (!def) return nullptr;
  SchoolTrade->UpdateData(def);
  return SchoolTrade->Get(school);
}

bool TradeMgr::CheckCondition(TradeCondition* condition, int school) const {
  return !condition || SchoolMgr::Instance->GetSchoolRelationRank(school) >= condition->NeedRank;
}

void TradeMgr::SchoolRelationChange(int school, float value) {
  if (SchoolMgr::Relation2Rank(value) <= g_emSchoolRelationRank::Cold) SchoolTrade->Get(school)->SetOpenBorder(false);
}

bool TradeMgr::IsPlaceOpenBoard(const Str& place) const {
  int school = OutspreadMgr::GetPlaceSchool(place);
  return school < 1 || !SchoolGlobleMgr::Instance->GetSchoolData(school) ||
         SchoolGlobleMgr::Instance->IsSubmissionToPlayer(school) || SchoolTrade->Get(school)->OpenBorder > 0;
}

}  // namespace Tolvaran

#include "world/trade/trade_mgr.inc"
