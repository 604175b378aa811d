/*
 * Works out what a piece of trade goods is and how it looks in the shop: its kind, name, tip,
 * icon, rate and place in the order. A TradeItem holds one of several payloads, and get_Kind picks
 * which one counts; the other methods switch on it and read that payload without asking again.
 * Names, texts and pictures come from the payload or from the def it names, and shownKey gives the
 * text under which older saves kept the stock. TradeGoodPoolDef::Parse gathers a pool's lists into
 * the Items from which sects draw.
 */
#include "world/trade/trade_items.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "defs/equip_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "things/item_defs.h"
#include "things/thing_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

template <class T>
std::string joined(const List<Ref<T>>& parts) {
  std::string text;
  for (auto& part : parts) text += (text.empty() ? "" : "_") + part->ToString().str();
  return text;
}

Str tipOf(TradeFabao* fabao) {
  Str item = itemDef(fabao->oitemname)->get_ThingName();
  std::string tip = fabao->ostuffname.empty()
                        ? formatText(TFMgr::Get("一件以{0}炼制成的{1}阶法宝。"), item, fabao->Rate)
                        : formatText(TFMgr::Get("一件以{2}为主材料的{0}炼制成的{1}阶法宝。"), item, fabao->Rate,
                                     itemDef(fabao->ostuffname)->get_ThingName());
  if (fabao->SpecialAbility.empty()) return tip + TFMgr::Get("\n并无其他特异之处").str();
  tip += TFMgr::Get("\n隐约透露几分秘宝之息").str();
  for (auto& ability : fabao->SpecialAbility) tip += "\n[color=#FF8B00]" + ability->Desc.str() + "[/color]\n";
  return tip;
}

}  // namespace

g_emGongStageLevel TradeEso::get_EsoLevel() const {
  EsotericaDef* def = SysEso.empty() ? nullptr : EsotericaMgr::Instance->GetEsotericaDef(SysEso);
  // An esoterica named in SysEso takes the level of its def; without a name, or if the def isn't
  // found, the level written in the goods counts.
  return def ? g_emGongStageLevel(def->GLevel) : GLevel;
}

Str TradeAnimal::get_key() const {
  return formatText("A-{0}-{1}-{2}-{3}-{4}", Race, MemoryStay, joined(Frags), joined(Memories), joined(Finals));
}

Str TradeCondition::GetDesc() const {
  return formatText(TFMgr::Get("好感度达到{0}"), GameDefine::SchoolRelationRankTxt.get(NeedRank));
}

TradeItem::Kind TradeItem::get_Kind() const {
  // The order decides when several are filled in: an item name goes before the rest. The result
  // also promises that the matching pointer is set, which the switches below rely on.
  if (!ItemName.empty()) return Kind::Item;
  if (EsoData) return EsoData->SysEso.empty() ? Kind::Esoterica : Kind::SysEsoterica;
  if (FabaoData) return Kind::Fabao;
  return Animal ? Kind::Animal : Kind::None;
}

Str TradeItem::shownKey() const {
  // UpdateItemList looks up saved stocks by this text, so a change of its form would lose them.
  // The prefix keeps kinds apart: an item named X gives I-X, a SysEso of that name E1-X.
  switch (get_Kind()) {
    case Kind::Item: return "I-" + ItemName.str();
    case Kind::SysEsoterica: return "E1-" + EsoData->SysEso.str();
    case Kind::Esoterica:
      return formatText("E2-{0}-{1}-{2}-{3}", EsoData->NamePrefix, EsoData->Kind, EsoData->EsotericaType,
                        EsoData->get_EsoLevel());
    case Kind::Fabao:
      return formatText("F-{0}-{1}-{2}-{3}", FabaoData->Q, FabaoData->Rate, FabaoData->oitemname,
                        FabaoData->ostuffname);
    case Kind::Animal: return Animal->get_key();
    default: return "";
  }
}

Ref<MinMaxValue<float>> TradeItem::GetInitCount() const {
  // A range of the goods' own goes before the one shared through CountName. Null means no range at
  // all, and the stock then starts at 0.
  if (InitTradeCount && InitTradeCount->Count) return InitTradeCount->Count;
  auto def = TradeMgr::Instance->GetTradeCount(CountName);
  return def ? def->Count : nullptr;
}

Str TradeItem::GetDisplayName() const {
  switch (get_Kind()) {
    case Kind::Item: return itemDef(ItemName)->get_ThingName();
    case Kind::SysEsoterica: return EsotericaMgr::Instance->GetEsotericaDef(EsoData->SysEso, true)->DisplayName;
    case Kind::Esoterica: return EsoData->DisplayName;
    case Kind::Fabao: return FabaoData->DisplayName;
    case Kind::Animal: return Animal->DisplayName;
    default: return "";
  }
}

Str TradeItem::GetToolTips() const {
  switch (get_Kind()) {
    case Kind::Item:
      return ItemExtraInfo && !ItemExtraInfo->Desc.empty() ? ItemExtraInfo->Desc : itemDef(ItemName)->get_Desc();
    case Kind::SysEsoterica: return EsotericaMgr::Instance->GetEsotericaDef(EsoData->SysEso, true)->get_Desc();
    case Kind::Esoterica: return TFMgr::Get("一本神秘秘籍");
    case Kind::Fabao: return tipOf(FabaoData);
    case Kind::Animal: return Animal->Tip;
    default: return {};
  }
}

// What the icon shows; null for nothing.
static ThingDef* picturedBy(const TradeItem& good) {
  switch (good.get_Kind()) {
    case TradeItem::Kind::Item: return itemDef(good.ItemName);
    case TradeItem::Kind::SysEsoterica:
    case TradeItem::Kind::Esoterica: return itemDef("Item_Esoterica");
    case TradeItem::Kind::Fabao: return itemDef(good.FabaoData->oitemname);
    case TradeItem::Kind::Animal: return itemDef(good.Animal->get_BOX_ITEM());
    default: return nullptr;
  }
}

Str TradeItem::GetIcon() const {
  ThingDef* def = picturedBy(*this);
  if (!def) return {};
  if (get_Kind() != Kind::Fabao) return def->GetTexPath(0);
  return def->FabaoTexPath.empty() ? def->GetTexPath(-1) : def->FabaoTexPath;
}

Color TradeItem::GetColor() const {
  ThingDef* def = picturedBy(*this);
  return def ? def->get_Color() : Color(1, 1, 1, 1);
}

int TradeItem::GetShowRate() const {
  switch (get_Kind()) {
    // Whole division puts three rates on one step: 1 and 2 show as 0, 3 to 5 as 1, 12 as 4.
    // Esoterica show their level undivided.
    case Kind::Item: return get_ItemRate() / 3;
    case Kind::SysEsoterica:
    case Kind::Esoterica: return int(EsoData->get_EsoLevel());
    case Kind::Fabao: return FabaoData->Rate / 3;
    case Kind::Animal: return itemDef(Animal->get_BOX_ITEM())->Rate / 3;
    default: return 0;
  }
}

int TradeItem::get_ItemRate() const { return ItemName.empty() ? 0 : itemDef(ItemName)->Rate; }

int TradeItem::CompareTo(const TradeItem* other) const {
  auto order = [](auto& a, auto& b) { return a < b ? -1 : b < a ? 1 : 0; };
  const Kind kind = get_Kind(), others = other->get_Kind();
  // Past this line both are of one kind, so the other's payload may be read below.
  if (kind != others) return order(kind, others);
  auto made = [](const TradeEso& art) {
    // Level weighs most, then type, then kind: level 3, type 4, kind 1 gives 3041. This holds
    // while kind stays below 10 and type below 100.
    return int(art.get_EsoLevel()) * 1000 + int(art.EsotericaType) * 10 + int(art.Kind);
  };
  switch (kind) {
    case Kind::Item: {
      std::pair own(get_ItemRate(), ItemName), its(other->get_ItemRate(), other->ItemName);
      return order(own, its);
    }
    case Kind::SysEsoterica: return order(EsoData->SysEso, other->EsoData->SysEso);
    case Kind::Esoterica: {
      const int own = made(*EsoData), its = made(*other->EsoData);
      return order(own, its);
    }
    case Kind::Fabao: return order(FabaoData->Q, other->FabaoData->Q);
    default: return 0;
  }
}

void TradeGoodPoolDef::Parse() {
  // Begun afresh, so a second call doesn't double the goods. The order of the parts sets the
  // places that GetRealPoolAndIdx counts by, and a draw needs Items to be there.
  Items = List<Ref<TradeItem>>::make();
  for (auto& part : {Items_Eso, Items_Item, Items_Fabao}) Items.AddRange(part);
}

}  // namespace Tolvaran

#include "world/trade/trade_items.inc"
