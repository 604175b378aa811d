#pragma once
// Trade with other sects and with travelling traders.
#include "game/loop_manager.h"
#include "world/trade/player_trade_item_info.h"
#include "world/trade/school_trade_data.h"
#include "world/trade/walk_trader_data.h"

namespace Tolvaran {

class AuctionData;
class PlaceDef;
class SchoolTaskData;
class SchoolTendency;
class TradeAuction;
class TradeRuleDef;
class TradeTask2Random;
class TradeTaskDef;

enum class g_emFightCamp;
enum class g_emNpcRichLable;

class TradeMgr : public LoopManager<TradeMgr> {
  GAME_CLASS(TradeMgr)
 public:
  static inline Ref<TradeMgr> Instance;
  static inline Set<int> InvalidSchool = Set<int>::make();
  static inline Dict<Str, Ref<SchoolTradeDef>> m_dicSchoolTradeDef;  // by the sect's number
  static inline Dict<Str, Ref<TradeGoodPoolDef>> m_dicGoodPool;
  static inline Dict<Str, Ref<TradePriceDef>> m_dicPriceDef;
  static inline Dict<Str, Ref<SchoolTradeCountDef>> m_dicTradeCount;
  static inline Dict<Str, Ref<TradeWalkDef>> m_dicWalkTrade;
  static inline Dict<Str, Ref<TradeTalkDef>> m_dicTradeTalk;
  static inline Dict<Str, Ref<TradeRuleDef>> m_dicRuleDef;
  static inline Dict<Str, Ref<TradeTaskDef>> m_dicTradeTask;
  static inline Dict<Str, Ref<TradeAuction>> sAuctionDefs;
  static inline Dict<Str, List<Str>> m_dicItemDescript;
  static constexpr const char* BASE_AUC_TYPE = "Base";
  static constexpr const char* BASE_AUC_NAME = "Base";

  struct TradeStackInfo {
    Ref<ItemThing> thing;  // a stack that has room; null: a new one comes to the cell
    int key = 0;
    int count = 0;
  };

  bool MODULE_OPEN = true;
  Ref<WalkTraderData> WalkTrader = new WalkTraderData;
  Ref<SchoolTradeData> SchoolTrade = new SchoolTradeData;
  Ref<SchoolTaskData> SchoolTask;
  Dict<int, Ref<SchoolTendency>> Tendency = Dict<int, Ref<SchoolTendency>>::make();
  Dict<Str, Ref<AuctionData>> dicAuctions = Dict<Str, Ref<AuctionData>>::make();

  TradeMgr();
  WalkTraderData* get_WalkTrader() const { return WalkTrader; }
  SchoolTradeData* get_SchoolTradeData() const { return SchoolTrade; }

  bool get_PreInit() const override { return true; }
  float get_LoopInterval() const override { return 1; }
  bool get_NoFightMap() const override { return true; }
  bool get_NoFresh() const override { return true; }
  bool get_NoRPG() const override { return true; }
  void Init() override;
  void Destroy() override;
  void LoadSetting() override;
  void Step(float dt) override;
  void OnStep(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;

  // --- Definitions ---
  TradePriceDef* GetPriceDef(const Str& price) const;
  TradeGoodPoolDef* GetGoodPool(const Str& name) const { return m_dicGoodPool.get(name); }
  SchoolTradeCountDef* GetTradeCount(const Str& name) const;
  TradeWalkDef* GetWalkTradeDef(const Str& name = {}) const;  // or the usual one
  TradeRuleDef* get_default_rule() const { return GetTradeRule(); }
  TradeWalkDef* get_default_walkdef() const { return GetWalkTradeDef(); }
  TradeTalkDef* GetTalkDef(const Str& name) const;
  SchoolTradeDef* GetSchoolTradeDef(int school) const;
  TradeRuleDef* GetTradeRule(const Str& ruleName = {}) const;  // the first that was read, whichever is named
  TradeTaskDef* GetTaskDef(const Str& name) const;
  static TradeAuction* GetAuctionDef(const Str& name);  // or the usual one
  static Dict<Str, Ref<TradeAuction>> get_AuctionDefs() { return sAuctionDefs; }
  static List<Str> GetItemDescript(const Str& itemName);  // hints at a hidden lot

  // --- Prices ---
  Ref<TradePrice_Base> GetPrice(OrNull<TradePriceDef> def, TradeItem* item) const;
  Ref<TradePrice_Base> GetPrice(const Str& price, TradeItem* item) const { return GetPrice(GetPriceDef(price), item); }
  float get_Price_Global_Scale() const;
  float get_FriendPoint_Global_Scale() const;
  float GetBuyPriceReduce() const { return SchoolTrade->BuyPriceReducep; }
  void SetBuyPriceReduce(float reduce);  // adds to it
  void ReducePriceReduce(float reduce);
  void AddGlobalFriendPoint(int fp);

  // --- Other sects ---
  bool IsSchoolValid(int school) const;
  SchoolTradeData::Data* GetSchoolTrade(int school);  // null if it does not trade
  bool CheckCondition(OrNull<TradeCondition> condition, int school) const;
  void SchoolRelationChange(int school, float value);
  bool IsPlaceOpenBoard(const Str& place, int school = 0) const;  // whichever school is named
  bool IsPlaceOpenBoard(PlaceDef* place, int school = 0) const;
  AuctionData* GetAuction(const Str& aname = {});  // made when it is first asked for
  AuctionData* get_Auction() { return GetAuction(); }
  // One chance that a trader, or else a sect, asks the player for goods of at least this value (trade_requests.cpp).
  void RandomBuy(float rate, float minWantValue, int school, OrNull<Npc> trader);

  // --- Their tasks (world/sect_tasks/task_choice.cpp) ---
  SchoolTendency* GetTendency(int school);
  static bool CheckTendency(TradeTask2Random* random, SchoolTendency* fromTendency);
  static int GetTendencyWeight(TradeTask2Random* random, SchoolTendency* fromTendency);
  void RandomStartTask(const List<Ref<TradeTask2Random>>& tasks, int school1, int eventOther);
  void EventEnter(int EventID, int school1, int school2);

  // --- Goods on the map (trade_goods.cpp) ---
  Ref<PlayerTradeItemInfo> GetPlayerTradeInfo() const;
  ItemThing* CreateTradeItem(TradeItem* tradeItem, int count);
  // Places for so many pieces: on stacks of this item in the trade areas, on free cells there, or else somewhere.
  HIDDEN static std::vector<TradeStackInfo> GetTradeDropKey(const Str& stackdefName, int count, int stackcount);
  void DropGoods(TradeItem* item, int count);
  // Once the game goes on: goods fly from where they lay and to where they came.
  void ShowTradeEffect(const List<int>& saleKeys, const List<int>& buyKeys);
  static void ShowUp(Npc* npc, g_emFightCamp camp);
  // Makes somebody who comes to visit. The actions are for what belongs to him before and after he is equipped.
  static Npc* AddNpc(int gLevel, g_emNpcRichLable rich, g_emFightCamp camp, const Action<Npc*>& beforeEqupt = {},
                     const Action<Npc*>& afterEqupt = {});

 private:
  void SecretStayNpcBeKill(Thing*, const List<Value>& obs);
  void DisplayTradeEffect();

  List<int> saleKeys_, buyKeys_;
};

}  // namespace Tolvaran
