/*
 * Decides whether an item suits the current order. ofItem picks the rule by order type, tempering
 * orders first, and the longer rules have methods of their own. Each answers with a Verdict whose
 * text is the reason for a refusal or, for refining and tempering, the odds and cost. Within a
 * method the first check that fails supplies the text, so the order of the checks decides what the
 * player reads. equip, refine, ownMatter and DevourItem read me without testing it, so these
 * orders need an actor that is an Npc.
 */
#include "assets/tf_mgr.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tempering.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/logic/orders/target_check.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "work/orders/command.h"

namespace Tolvaran::Orders {

using Lable = g_emItemLable;

// At rate 11 KaiGuang still accepts an item, at 12 it refuses. temper accepts 12 as well, but
// notes that nothing improves.
constexpr int HighestRate = 12;

// A def without an Item part counts as None. ownMatter relies on this, as the origin it asks about
// can be a building.
static Lable lableOf(Thing& t) { return t.def->Item ? t.def->Item->Lable : Lable::None; }

// Whether an order can have this item. Some of the stack is known to be free.
Verdict TargetCheck::ofItem(ItemThing& item) {
  // This must come before the switch: SoulCrystalLingPowerUp, for one, would otherwise reach the
  // default, which accepts every item.
  if (auto tempering = temperingOf(type)) return temper(item, *tempering);
  switch (type) {
    case Type::EatItem: return demand(item.EatAble(), "该物品不能食用");
    case Type::EquipItem: return equip(item);
    case Type::RefiningFabao:
    case Type::RefiningGodFabao: return refine(item);
    case Type::PaintCharm: return demand(lableOf(item) == Lable::SpellPaper, "该物品不能用于绘制符咒");
    case Type::ItemShelf: return demand(notYetOnShelves(&item) >= 1, "没有多余的个数");
    case Type::ItemShelfFabo: return demand(lableOf(item) == Lable::FightFabao, "不是法宝");
    case Type::KaiGuang: return demand(item.get_Rate() < HighestRate, "该物品已经不能开光了");
    case Type::BoodShelf: return library(item);
    case Type::JGTunShi: return demand(!item.CheckCommandSingle("JGTunShiItem"), "已有精怪想要吞噬该物品");
    // A rate equal to the eater's limit still passes. The limit is a float, so the text shows it
    // with two decimals.
    case Type::DevourItem: {
      float most = me->GetProperty("BodyPractice_EatItemMaxRate");
      return item.get_Rate() <= most ? Verdict(true)
                                     : Verdict(false, TFMgr::Get("暂时无法吞噬品阶大于{0:F2}的物品", {most}));
    }
    case Type::EatMatItem:
    case Type::EatBlockItem: return ownMatter(item);
    case Type::AbsorbLing_Item: return demand(item.get_LingV() > 0, "该物品没有灵气");
    case Type::BuildPuppet: return demand(hasTag(&item, "Puppet"), "该物品不能作为赋灵对象");
    case Type::RebornSelf: return demand(item.def->Name == "Item_SoulPearl", "该物品不是玄牝珠");
    default: return true;
  }
}

Verdict TargetCheck::equip(ItemThing& item) {
  constexpr int MostOrders = 10;
  auto lable = lableOf(item);
  bool forDisciples = lable == Lable::FightFabao || lable == Lable::Esoterica || lable == Lable::Horse;
  if (forDisciples && me->Rank != g_emNpcRank::Disciple) return refuse("外门弟子不能装备该物品");
  if (lable == Lable::Horse && me->get_GongKind() == g_emGongKind::Body) return refuse("体修不能装备该物品");
  if (item.get_IsEsoterica() && me->get_Practice()->IsLearnedEsoterica(item.EsotericaID))
    return refuse("这个秘籍已经学会了");
  // Bind2Npc is 0 while nobody owns the thing. Without this check the next one would claim that
  // another character does.
  if (item.get_IsMiBao() && item.Bind2Npc == 0) return refuse("秘宝需要认主后才可以被装备");
  if (item.get_IsMiBao() && item.Bind2Npc != me->ID) return refuse("已经被其他角色绑定");
  // Not every item has equipment data, and a NeedSex of None suits everybody.
  auto worn = item.def->Item->Equip.get();
  if (worn && worn->NeedSex != g_emNpcSex::None && worn->NeedSex != me->get_Sex()) return refuse("性别不合适");
  if (me->CheckEquipCell(&item) == 0) return refuse("没有对应的装备槽位了");
  return demand(me->CheckCommand("EquipItem").Count() <= MostOrders, "当前装备命令太多");
}

Verdict TargetCheck::refine(ItemThing& item) {
  auto lable = lableOf(item);
  if (lable == Lable::FightFabao || lable == Lable::TreasureFabao || lable == Lable::Esoterica)
    return refuse("该物品不能用于炼制");
  // This kind is certain to succeed and costs no ling, so neither skill, mood nor the actor's ling
  // is looked at.
  if (type == Type::RefiningGodFabao) return {true, TFMgr::Get("成功率:{0} 灵气:{1}", {GameUlt::GetRateString(1), 0})};
  // The cost grows with the square of the rate: rate 3 needs 3 * 3 * 500 = 4500 ling.
  int mind = me->Needs->GetNeedLevel(g_emNeedType::MindState), rate = item.get_Rate(), ling = rate * rate * 500;
  const int skill = me->PropertyMgr->SkillData->GetSkillLevel(g_emNpcSkillType::Manual);
  // With rate 3 and skill 8 this starts at 0.6 - 1.2 + 0.8 = 0.2, before mood and the actor's own
  // bonus are added. The sum can leave the range from 0 to 1, so it is clamped for display.
  float chance = 0.6f - 0.4f * rate + 0.1f * skill + GameDefine::MindState2Refining.get(mind) +
                 me->GetProperty("FabaoMake_SuccessRateAddV");
  Str odds =
      World::Instance->get_IsRealMode() ? TFMgr::Get("未知") : GameUlt::GetRateString(std::clamp(chance, 0.f, 1.f));
  // Only a target that is pointed at is refused for want of ling. In the search panel's list the
  // item still fits, and its text names the ling it needs.
  if (!forList && me->get_LingV() < ling)
    return {false, TFMgr::Get("灵气不足:{1}({2:N0}) 炼制成功率:{0}", {odds, ling, me->get_LingV()})};
  const Str what = GameDefine::GetSkillName(g_emNpcSkillType::Manual, true, me->get_GongKind());
  return {true,
          TFMgr::Get("成功率:{0} 灵气:{1} 心境:{2}", {odds, ling, TFMgr::Get(GameDefine::MindState2Txt.get(mind))}) +
              "  " + TFMgr::Get("{0}：{1}", {what, skill})};
}

Verdict TargetCheck::library(ItemThing& item) {
  // Anything but an esoterica is refused without a text.
  if (!item.get_IsEsoterica()) return false;
  auto& books = *CangJingGeMgr::Instance;
  // A book can be recorded already, be waiting for it, or have an order on it that isn't carried
  // out yet. Each state is kept in another place, so all three are asked.
  if (books.CheckEso(item.EsotericaID)) return refuse("这个秘籍已经录入了");
  if (books.waitesolist.Contains(item.EsotericaID)) return refuse("这个秘籍正准备录入");
  if (item.CheckCommandSingle("CangJingGeItem")) return refuse("这个秘籍已有录入命令");
  auto art = EsotericaMgr::Instance->GetSysEsoterica(item.EsotericaID);
  // def can only be found through art, so once def is known to be there, art can be read below.
  // Templates with a Hide above 0 are kept out of the library.
  auto def = art ? EsotericaMgr::Instance->GetEsotericaTemplate(art->TID) : nullptr;
  if (!def || def->Hide > 0) return refuse("该秘籍无法被录入");
  return demand(art->Difficulty <= books.get_GetFreeMemorySize(), "藏经阁没有足够的道行");
}

// Things that have become human eat what they were made of.
Verdict TargetCheck::ownMatter(ItemThing& item) {
  bool blocks = type == Type::EatBlockItem;
  if (!me->ThingToHuman) return refuse(blocks ? "没有吞食建筑材料的能力" : "没有炼化物品的能力");
  // The origin may not be found any more. Both demands below test it before they use it, and
  // refuse without it.
  auto origin = ThingMgr::Instance->FindThingByID(me->ThingToHuman->thingid);
  auto lable = lableOf(item);
  // Matter has to carry the same label as the origin. Blocks follow another rule: any of the three
  // kinds will do, but the origin must have been a building.
  if (!blocks) return demand(origin && lableOf(*origin) == lable, "无法炼化该类型的物品");
  bool block = lable == Lable::WoodBlock || lable == Lable::RockBlock || lable == Lable::MetalBlock;
  return demand(block && origin && origin->ThingType == g_emThingType::Building, "无法吞食该物品");
}

Verdict TargetCheck::temper(ItemThing& item, const Tempering& tempering) {
  bool ling = type == Type::SoulCrystalLingPowerUp;
  if (ling && item.get_Accommodate() <= 0) return refuse("该物品不能被灵淬了");
  // Enough pieces in the warehouse's count aren't sufficient: findCost must come up with
  // something, too. Either failure gives the same text about the shortage.
  if (World::Instance->Warehouse->GetItemCount(Str(tempering.costItem)) < mode.get_cuiCostCount() ||
      findCost(tempering).empty())
    return refuse(tempering.shortage);
  int rate = item.get_Rate();
  // Soul crystals are limited by get_Accommodate above, so the highest rate means nothing for
  // them.
  const bool highest = !ling && rate >= HighestRate;
  const float base = ling ? GameDefine::SOULCRYSTALLING_BASE : GameDefine::SOULCRYSTALYOU_BASE;
  // The flag's value is added to a base of 1: without the flag the factor is 1, with a value of 2
  // it is 3.
  const float factor = float(actor->CheckSpecialFlag(g_emNpcSpecailFlag::UpgradeCuiLian) + 1);
  Str odds = GameUlt::GetRateString(highest ? 1 : chanceOfTempering(item, base, factor));
  return {true,
          TFMgr::Get(tempering.chanceText, {odds, rate, highest ? TFMgr::Get("[color=#FF0000](无提升)[/color]") : ""})};
}

}  // namespace Tolvaran::Orders
