/*
 * Turns the goods of the player, a trader or a sect into rows for trading and puts them in order.
 * waresOfPlayer, waresOfTrader and waresOfSchool go through the stock, and small builders fill one
 * Ware for each entry; the sect's list starts from the trader's and adds rows of its own. The kind
 * of a row sets both its place among the sorted rows and its heading, so kindOfItem and headingOf
 * must use the same offset.
 */
#include "world/trade/wares.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "story/enums/ill_hand_label.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "story/handbook/illustrated_hand_txt.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

constexpr int FirstLabel = 2;
constexpr int RateOfPassage = 9;

Str iconOfItem(const Str& name) { return formatText("thing://{0},{1}", int(g_emThingType::Item), name); }

// Labels become kinds by adding FirstLabel, so label 5 gives kind 7, and headingOf subtracts it
// again. The two enums must keep that distance.
WareKind kindOfItem(const Str& name) {
  if (name == SpiritStone) return WareKind::LingStone;
  auto label = AllIllustratedHandMgr::Instance->GetThingHandLabel(itemDef(name));
  return label == IllHandLabel::None || label == IllHandLabel::Dele ? WareKind::ItemEnd
                                                                    : WareKind(int(label) + FirstLabel);
}

void sortByKind(Wares& wares) {
  // Stable, so rows of equal kind and rate stay in the order they were added.
  std::ranges::stable_sort(wares, {}, [](const Ware& ware) { return std::pair(ware.kind, ware.rate); });
}

Ware stackOf(const Str& name, int rate, PlayerTradeItemInfo::SaleInfo* own) {
  Ware ware;
  ware.kind = kindOfItem(name);
  ware.name = name;
  ware.title = name == "TreasureFabao" ? TFMgr::Get("奇物") : itemDef(name)->get_ThingName();
  ware.tip = itemDef(name)->get_Desc();
  ware.icon = iconOfItem(name);
  ware.rate = rate;
  ware.stock = ware.limit = own->Count;
  ware.own = own;
  return ware;
}

Ware pieceOf(WareKind kind, PlayerTradeItemInfo::SaleInfo* own) {
  // own must hold at least one thing. stackOf fills the row from the definition, then the piece's
  // own name and icon replace the general ones.
  ItemThing* thing = own->things[0];
  Ware ware = stackOf(thing->def->Name, thing->get_Rate(), own);
  ware.kind = kind;
  ware.title = thing->GetName();
  ware.icon = formatText("thingid://{0}", thing->ID);
  ware.stock = ware.limit = 1;
  return ware;
}

int exchangeLimit(TradeItem* good) {
  // A limit on the good itself goes before the one under its CountName; 0 or less counts as not
  // set, and with neither only the stock limits the trade.
  if (good->InitTradeCount && good->InitTradeCount->ExchangeLimit > 0) return good->InitTradeCount->ExchangeLimit;
  auto def = TradeMgr::Instance->GetTradeCount(good->CountName);
  return def && def->BuyCount && def->BuyCount->ExchangeLimit > 0 ? def->BuyCount->ExchangeLimit : INT32_MAX;
}

Ware offerOf(TradeItem* good, int stock) {
  Ware ware;
  ware.good = good;
  ware.name = good->ItemName;
  ware.title = good->GetDisplayName();
  ware.tip = good->GetToolTips();
  ware.icon = good->GetIcon();
  ware.tint = good->GetColor();
  ware.rate = good->GetShowRate() * 3;
  ware.stock = stock;
  // A stock of 12 with an exchange limit of 5 gives 5.
  ware.limit = std::min(stock, exchangeLimit(good));
  if (good->get_Kind() == TradeItem::Kind::Item) {
    ware.kind = kindOfItem(good->ItemName);
    ware.icon = iconOfItem(good->ItemName);
    ware.tint.reset();
    ware.rate = good->get_ItemRate();
  } else if (good->FabaoData) {
    ware.kind = WareKind::Fabao;
    ware.term = formatText(TFMgr::Get("{0:N0}天"), good->FabaoData->RentDay);
    // Rented one at a time, whatever the stock.
    ware.limit = 1;
  } else {
    ware.kind = good->Animal ? WareKind::Animal : WareKind::Eso;
  }
  return ware;
}

Str unmetOf(TradeCondition* condition, int school) {
  // Empty means that the condition is met; otherwise the text says what it asks for.
  return TradeMgr::Instance->CheckCondition(condition, school) ? Str() : condition->GetDesc();
}

Ware gongOffer(const Str& name) {
  GongDef* def = PracticeMgr::Instance->GetGongDef(name);
  Ware ware;
  ware.kind = WareKind::BuyGong;
  ware.name = name;
  ware.title = def->DisplayName;
  ware.tip = def->Desc;
  // A manual already in the library is still offered; only its tip says so.
  if (CangJingGeMgr::Instance->CheckGongHas(name))
    ware.tip = formatText("{0}\n{1}", def->Desc, TFMgr::Get("<font color=#9e6404>此功法已收录至藏经阁</font>"));
  ware.icon = iconOfItem("Item_Sys_Gong");
  ware.rate = int(def->Level) * 3;
  return ware;
}

Ware helperOffer(TradeSchoolRent* rent) {
  Ware ware;
  ware.kind = WareKind::RentMan;
  ware.rent = rent;
  // The same for each helper, so a row must be traced back through ware.rent and not by name.
  ware.name = "_RentMan";
  ware.title = GameDefine::GongStageLevelTxt.get(GameDefine::GetGongStageLevel(rent->GLevel));
  ware.tip = TFMgr::Get("寻求门派的求援");
  ware.icon = "res/Sprs/ui/icon_zhuangbeidaoju01";
  ware.term = formatText(TFMgr::Get("{0:N0}天"), rent->RentDay);
  ware.rate = rent->GLevel;
  return ware;
}

Ware passageOffer() {
  Ware ware;
  ware.kind = WareKind::OpenBorder;
  ware.name = "OpenBorder";
  ware.title = TFMgr::Get("通行权");
  ware.tip = TFMgr::Get("交易后，可自由进出此门派所有地点。好感度越高，售价越低。如好感度跌到一般以下，将取消通行权。");
  ware.icon = "res/Sprs/ui/icon_lilian01";
  ware.rate = RateOfPassage;
  return ware;
}

}  // namespace

Wares waresOfPlayer() {
  auto stock = TradeMgr::Instance->GetPlayerTradeInfo();
  Wares wares;
  for (auto& [rate, names] : stock->m_dicSaleInfo)
    for (auto& [name, own] : names) wares.push_back(stackOf(name, rate, own));
  // Spirit stones get a row even when the player has none, with a new SaleInfo that is not part of
  // his stock.
  if (std::ranges::find(wares, WareKind::LingStone, &Ware::kind) == wares.end())
    wares.push_back(stackOf(SpiritStone, itemDef(SpiritStone)->Rate, make<PlayerTradeItemInfo::SaleInfo>()));
  for (auto& own : stock->get_Fabaos()) wares.push_back(pieceOf(WareKind::SaleFabao, own));
  for (auto& own : stock->get_Esotericas()) wares.push_back(pieceOf(WareKind::SaleEso, own));
  for (auto& own : stock->get_Gongs()) wares.push_back(pieceOf(WareKind::SaleGong, own));
  sortByKind(wares);
  return wares;
}

Wares waresOfTrader(ITradeItemData& trader) {
  std::vector<TradeItem*> goods;
  for (auto& good : trader.GetTradeItems()) goods.push_back(good);
  // Sorted before the rows are made, as CompareTo works on the goods; the stable sort by kind
  // below then keeps this order inside each kind.
  std::ranges::stable_sort(goods, [](auto a, auto b) { return a->CompareTo(b) < 0; });
  Wares wares;
  for (TradeItem* good : goods)
    if (int stock = int(trader.GetCount(good)); stock >= 1) wares.push_back(offerOf(good, stock));
  std::ranges::stable_sort(wares, {}, &Ware::kind);
  return wares;
}

Wares waresOfSchool(SchoolTradeData::Data& school) {
  SchoolTradeDef* def = TradeMgr::Instance->GetSchoolTradeDef(school.SchId);
  Wares wares = waresOfTrader(school);
  if (school.RentFB > 0) std::erase_if(wares, [](const Ware& ware) { return ware.kind == WareKind::Fabao; });
  // Must run before the rows below are added: those have no good to read a condition from.
  for (auto& ware : wares) ware.unmet = unmetOf(ware.good->Condition, school.SchId);
  // From here on rows go to the end in a fixed order, manuals, helpers, passage, and are not
  // sorted in.
  if (def->Gong)
    for (auto& gong : school.gongs)
      wares.emplace_back(gongOffer(gong)).unmet = unmetOf(def->Gong->Condition, school.SchId);
  if (school.RentMan < 1)
    for (auto& rent : def->Rents) wares.emplace_back(helperOffer(rent)).unmet = unmetOf(rent->Condition, school.SchId);
  if (def->StayPermission && school.OpenBorder < 1)
    wares.emplace_back(passageOffer()).unmet = unmetOf(def->StayPermission->Condition, school.SchId);
  return wares;
}

Str headingOf(WareKind kind) {
  switch (kind) {
    case WareKind::LingStone: return TFMgr::Get("灵石");
    case WareKind::ItemEnd: return TFMgr::Get("其他");
    case WareKind::Eso:
    case WareKind::SaleEso: return TFMgr::Get("秘籍");
    case WareKind::Fabao: return TFMgr::Get("租借法宝");
    case WareKind::Animal: return TFMgr::Get("动物");
    case WareKind::SaleFabao: return TFMgr::Get("法宝");
    case WareKind::BuyGong:
    case WareKind::SaleGong: return TFMgr::Get("功法");
    case WareKind::RentMan: return TFMgr::Get("求助");
    default: return TFMgr::Get(IllustratedHandTxt::chapterOf(IllHandLabel(int(kind) - FirstLabel)));
  }
}

bool anyChosen(const Wares& wares) {
  return std::ranges::any_of(wares, [](const Ware& ware) { return ware.chosen > 0; });
}

}  // namespace Tolvaran
