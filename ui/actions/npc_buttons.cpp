// Buttons of people and animals: their own bodies, items, crafts and fights.
#include "defs/enums/enemy_type.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/broken_neck_type.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "ui/actions/button_list.h"
#include "ui/actions/people.h"
#include "ui/framework/show_window.h"
#include "ui/windows/beasts/wnd_ls_train.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/practice/wnd_broken_neck.h"
#include "work/job_npc_engine.h"
#include "work/orders/care_commands.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran::Actions {

bool hasOwnWill(Npc& n) { return n.IsValid && !n.get_IsPuppet() && !n.get_IsZombie(); }
bool isOursAtHome(Npc& n) { return n.get_IsRealPlayerThing() && n.EnemyType != g_emEnemyType::PlayerAttacker; }

namespace {

using Flag = g_emNpcSpecailFlag;
using Gong = g_emGongKind;

// The common condition for orders that a person carries out with their own body: besides belonging
// to the player and being at home, they must not be rented or a corpse, and must be able to act.
bool obeys(Npc& n) { return isOursAtHome(n) && !n.get_IsRent() && !n.IsCorpse && n.get_CanDoAction() && hasOwnWill(n); }
bool feedsItself(Npc& n) { return obeys(n) && !n.get_IsMiniFollower() && n.GetLsGrowLevel() != 1; }
bool canCast(Npc& n) { return isOursAtHome(n) && !n.get_IsRent() && n.get_CanDoMagic() && n.get_CanDoDiscipleWork(); }
// Returns a test that keeps the kind by value, because the button calls it long after this
// function has returned. It doesn't ask whether the person is rented; masterOf does so through
// canCast.
auto discipleOf(Gong kind) {
  return [kind](Npc& n) {
    return isOursAtHome(n) && n.get_CanDoMagic() && n.Rank == g_emNpcRank::Disciple && n.get_GongKind() == kind;
  };
}
auto masterOf(Gong kind) {
  return [fits = discipleOf(kind)](Npc& n) { return canCast(n) && fits(n); };
}
auto may(Work work) {
  return [work](Npc& n) { return !n.PropertyMgr->IsJobBan(work); };
}
// Keeps just the pointer to the tag, so pass a literal or another string that outlives the
// buttons. The buildings are counted when the test runs, so the answer follows what has been built
// since.
auto sectHas(const char* tag) {
  return [tag](Npc&) { return World::Instance->Warehouse->GetBuildingCountByTag(tag) > 0; };
}
Panel_ThingInfo* panel() { return Wnd_GameMain::get_Instance()->PanelThingInfo; }

// --- A god's relic ---

ItemThing* relicOf(Npc& n) {
  // The relic is remembered by its ID in a special flag of its god. The flag can outlast the
  // relic, so callers must expect null.
  auto relic = as<ItemThing>(ThingMgr::Instance->FindThingByID(n.CheckSpecialFlag(Flag::GodFabaoID)));
  return relic && relic->IsValid ? relic : nullptr;
}

// Says that a relic was once made, not that it still exists. Together with relicOf it separates
// three buttons: no flag offers making one at 13, a flag with a relic recalling it at 14, a flag
// without one the notice of its loss at 15.
bool hadRelic(Npc& n) {
  return isOursAtHome(n) && n.get_GongKind() == Gong::God && n.HasSpecialFlag(Flag::GodFabaoID) && n.get_CanDoAction();
}

bool canRecall(Npc& n) {
  auto relic = relicOf(n);
  if (!relic) return false;
  auto holder = Npc::byId(relic->InWhoseBag);
  // A relic that no character has in their bag can be recalled if a unit is free. From a character
  // it can be taken if they are the player's, aren't fighting and may unequip, and if n.IsGod is
  // false; that last condition applies just in this case.
  return relic->get_FreeCount() > 0 && (!holder || (holder->get_IsPlayerThing() && !holder->FightBody->IsFighting &&
                                                    !holder->HasSpecialFlag(Flag::FLAG_CANNOT_UNEQUPT) && !n.IsGod));
}

// Frees the relic from wherever it is, in a fixed order: worn, in a bag, in somebody's hands. Then
// it lets the relic fly to its god and equips it there.
void recall(Npc& n) {
  Ref relic = relicOf(n);
  if (!relic) return;
  relic->SetHide(false);
  // Noted before the relic is taken out, as that may change InWhoseBag; it chooses the look of the
  // flight below.
  const bool kept = relic->InWhoseBag > 0;
  if (auto holder = ThingMgr::Instance->FindThingByID(relic->InWhoseBag)) {
    // Unequipping comes first, and the bag is then asked whether the relic is still in it, since
    // it can't be assumed that unequipping has put it on the ground. A holder that isn't a
    // character skips the first step.
    if (auto wearer = as<Npc>(holder)) wearer->Equip->UnEquipItem(relic, true);
    if (holder->Bag->ItemInBag(relic)) holder->Bag->DropItem(relic);
  }
  if (auto carrier = Npc::byId(relic->InWhoseHand)) carrier->JobEngine->InterruptJob("GodFabao", true);
  // If none of the steps above has laid it on the ground, it is dropped at the god's own cell.
  if (!relic->AtG) n.get_map()->DropItem(relic, n.Key);
  if (kept)
    Stage::Get().Fly(relic->Pos, n.get_ViewPos(), 0.3f, GameDefine::GetRateColor(relic->get_Rate()));
  else
    Stage::Get().Fly(relic->Pos, n.get_ViewPos(), 0.5f);
  // Comes after the flight has been started, because that begins at the relic's position on the
  // map.
  n.EquipItem(relic, g_emEquipType::AtkFabao);
}

// Five of these buttons, 1, 2, 5, 6 and 7, go by the same command name, "EatItem", so a meal
// ordered with one of them also counts for the others that the character is offered. They differ
// in the order type and in how much a second press cancels.
void addEatingAndWearing(ButtonList<Npc>& list) {
  list.add(1, "炼化增补 ", "炼化同源之物，以增强自身实力。", "shiyong01")
      .when(feedsItself)
      .when([](Npc& n) { return n.HasSpecialFlag(Flag::EatMaterial); })
      .picksOn()
      .picks(Order::EatMatItem, "EatItem");
  // The count of lost parts serves as a bool: with 0 the button isn't offered, with 2 it is.
  list.add(2, "自我修复 ",
           "在失去肢体后，吞食建筑材料（木料，金属锭，石块）积累修复度，当修复度积累到100后，就可以完全修复自身损失的部"
           "位。",
           "shiyong01")
      .when(feedsItself)
      .when([](Npc& n) { return n.HasSpecialFlag(Flag::EatBlock) && n.PropertyMgr->BodyData->RemovedParts.Count(); })
      .picksOn()
      .picks(Order::EatBlockItem, "EatItem", OrdersAndPicking);
  // Those with Gong::Body are sent to the next button instead, so nobody is offered both.
  list.add(5, "食用", "选择并食用一个道具。\n角色会自动食用食物", "shiyong01")
      .adds()
      .staysPressed()
      .several(InTurn)
      .when(feedsItself)
      .when([](Npc& n) { return n.get_GongKind() != Gong::Body; })
      .picks(Order::EatItem, "EatItem", OrdersAndPicking);
  list.add(6, "吞噬",
           "吞噬目标物品，以强大的的肉体将其精华提炼而出。吞噬能力与格物技能等级，消化系统的淬炼程度有关。\n目前最高可"
           "吞噬[color=#990000][my_property=BodyPractice_EatItemMaxRate|{0:F2}]阶[/color]的物品。",
           "shiyong01")
      .adds()
      .tellsStory()
      .several(InTurn)
      .when(obeys)
      .when([](Npc& n) { return n.get_GongKind() == Gong::Body; })
      .picks(Order::DevourItem, "EatItem", OneOrder);
  // The counterpart for those who can't help themselves. It can't use obeys, which demands the
  // ability to act, and so asks for a will of their own and for no corpse directly.
  list.add(7, "喂食", "选择一个道具,其他角色会将其喂给此角色。", "shiyong01")
      .adds()
      .when(hasOwnWill)
      .when([](Npc& n) { return !n.IsCorpse && !n.get_CanDoActionNoMagic(); })
      .picks(Order::EatItem, "EatItem", OrdersAndPicking);
  // An order already given keeps the button even when the character no longer obeys; otherwise it
  // couldn't be taken back. The rented are excluded in either case.
  list.add(8, "装备道具", "装备或者拾取一个道具", "zhuangbeidaoju01")
      .adds()
      .staysPressed()
      .several(InTurn)
      .when([](Npc& n) { return !n.get_IsRent() && (hasOrder(n, "EquipItem") || (obeys(n) && n.get_IsSmartRace())); })
      .picks(Order::EquipItem, "EquipItem", OrdersAndPicking);
  list.add(9, "拾取", "拾取一个物品，注意这可能会惹别人生气。", "zhuangbeidaoju01")
      .adds()
      .staysPressed()
      .several(AlwaysInTurn)
      .when([](Npc& n) {
        // get_IsRealPlayerThing together with not isOursAtHome leaves the player's people whose
        // EnemyType is PlayerAttacker. As with equipping, an existing order is enough to keep the
        // button.
        return hasOrder(n, "RobItem") || (n.get_IsRealPlayerThing() && !isOursAtHome(n) && n.get_CanDoAction() &&
                                          n.get_IsSmartRace() && hasOwnWill(n));
      })
      .picks(Order::RobItem, "RobItem", OrdersAndPicking);
}

void addCrafts(ButtonList<Npc>& list) {
  // A LostHand value of 0 or 1 still allows drawing, 2 doesn't.
  list.add(10, "画符", "绘制一张灵符。", "huafu01")
      .staysPressed()
      .when(masterOf(Gong::Dao))
      .when([](Npc& n) { return n.CheckSpecialFlag(Flag::LostHand) <= 1; })
      .picks(Order::PaintCharm, "PaintCharm");
  // A missing building greys the button and gives the reason when it is pressed, while a failed
  // when() takes the button away. shows() is named separately because does() knows nothing of the
  // command it leads to.
  list.add(11, "炼宝", "将一个普通物品炼制成战斗法宝,需要[color=#FF0000]炼宝台[/color]。", "lianbao01")
      .when(masterOf(Gong::Dao))
      .when(may(Work::Handwork))
      .enabled(sectHas("Refining"), "请先建造炼宝台!\n在“建造”的“修行”里。")
      .shows("RefiningFabao")
      .does([](Npc& n) { ThingUICommandDefine::DoRefiningCommand(&n, nullptr); });
  list.add(12, "吐纳",
           "前往目标地点吐纳天地之间的元气，以获得淬体所需的淬炼精华。吐纳时的季节、时间、天气、环境等均会影响吐纳获得"
           "精华的种类和效率。",
           "lianbao01")
      .when(masterOf(Gong::Body))
      .pointer("tupo01")
      .picks(Order::BodyTuna, "BodyTuna");
  list.add(13, "炼制圣物",
           "将一个普通物品炼制成信仰圣物，一个神道修行者一生只能炼制一件信仰圣物，信仰圣物的强度与修行者息息相关，且具"
           "备持续成长的特性。需要[color=#FF0000]炼宝台[/color]。",
           "lianbao01")
      .when(discipleOf(Gong::God))
      .when([](Npc& n) { return !n.HasSpecialFlag(Flag::GodFabaoID); })
      .enabled(sectHas("Refining"), "请先建造炼宝台!\n在“建造”的“修行”里。")
      .picks(Order::RefiningGodFabao, "RefiningFabao");
  // relicOf is checked for null before its bag is read, and a relic in the god's own bag needs no
  // recall. canRecall merely greys the button, so the player sees that the relic exists but can't
  // be had now.
  list.add(14, "召回圣物", "当圣物不在身上而且可以召回时，直接将其召回并装备。", "lianbao01")
      .when(hadRelic)
      .when([](Npc& n) { return n.Rank == g_emNpcRank::Disciple && relicOf(n) && relicOf(n)->InWhoseBag != n.ID; })
      .enabled(canRecall)
      .does(recall);
  // Can never be pressed; it is there for its description, which tells that the relic is lost.
  list.add(15, "召回圣物", "你的信仰圣物已经遗失。", "lianbao01")
      .when(hadRelic)
      .when([](Npc& n) { return !relicOf(n); })
      .enabled([](Npc&) { return false; });
  list.add(16, "炼丹", "炼制一炉丹药,需要[color=#FF0000]炼丹炉[/color]。", "liandan01")
      .when(masterOf(Gong::Dao))
      .when(may(Work::Treat))
      .enabled(sectHas("RefiningDan"), "请先建造丹炉!\n在“建造”的“修行”里。")
      .does([](Npc& n) { ThingUICommandDefine::DoRefiningDanCommand(&n, nullptr); });
  list.add(17, "传授",
           "传授给低辈弟子符合其境界的秘籍，参悟消耗降低25%。如果是自身弟子，则再额外降低25%"
           "。\n当选择了传授多个秘籍后，传授者会逐个等待弟子参悟值足够时再进行传授。",
           "chuanshou01")
      .staysPressed()
      .when(discipleOf(Gong::Dao))
      .when(
          [](Npc& n) { return !n.get_IsRent() && n.get_Practice()->get_GongStateLevel() >= g_emGongStageLevel::Dan2; })
      .picks(Order::Teach, "TeachHim");
}

}  // namespace

// Fills places 1 to 24: the two helpers take 1, 2 and 5 to 17, the rest are added here. Several
// tests rely on the order in which they ask, so keep null checks and hasOrder in front when
// changing them.
void addOwnButtons(ButtonList<Npc>& list) {
  addEatingAndWearing(list);
  addCrafts(list);
  list.add(3, "训练", "赞同或反对灵宠的行为，使其执行行为的权重改变。", "shiyong01")
      .when(&Npc::get_IsLingShou)
      .when([](Npc& n) { return outsideFights() && panel()->IsShowLingShouTrain(&n); })
      .opens<Wnd_LsTrain>();
  list.add(4, "基础信息", "灵宠信息", "shiyong01")
      .when(&Npc::get_IsLingShou)
      .when([](Npc& n) { return panel()->IsShowLingShouBaseInfo(&n); })
      .does([](Npc&) { panel()->SwitchToLingShouBaseInfo(); });
  list.addCommand(18, "Hunting", {}, "狩猎", "狩猎这个动物并进行屠宰", "hunt")
      .several(All)
      .work(Work::Hunting)
      .when([](Npc& n) { return outsideFights() && n.get_CanBeHunting(); });
  list.addCommand(19, "Slaughter", {}, "屠宰", "屠宰这个动物获得产物。", "tuzai01")
      .several(All)
      .work(Work::Hunting)
      .when(&Npc::get_CanBeSlaughter);
  list.addCommand(20, "Seach", {}, "搜索", "搜索这个角色，获得他身上的道具。", "hand")
      .several(All)
      .when(&Npc::get_CanSearch);
  list.add(21, "移动", "搬运并移动这个角色到指定地点。", "yidong01")
      .several(InTurn)
      .work(Work::Carry)
      .when([](Npc& n) {
        // Keeps the player's own living people from being carried about. Their corpses, strangers
        // and animals may be moved, provided that they can't act themselves.
        bool ownAndAlive = n.get_IsPlayerThing() && n.get_IsSmartRace() && !n.IsCorpse;
        return outsideFights() && !ownAndAlive && !n.get_CanDoActionNoMagic();
      })
      .picks(Order::MoveNpc, "MoveNpc");
  list.add(22, "埋葬", "埋葬这个尸体，需要选择一个空闲的墓地。", "maizang01")
      .several(InTurn)
      .work(Work::Carry)
      .when([](Npc& n) { return outsideFights() && n.IsCorpse; })
      .picks(Order::Bury, "BuryMe")
      .pointsAt([](Npc& n) {
        // While no burial is ordered the cast gives null, and no line to a grave is drawn.
        auto burial = as<CommandBuryMe>(n.CheckCommandSingle("BuryMe", true));
        return burial ? burial->get_Building() : nullptr;
      });
  list.add(23, "晋升内门", "将这个筑基成功的弟子晋升到内门", "neimen")
      .when([](Npc& n) {
        // Besides the person's own progress, the school's Practice must be there, and somebody
        // already waiting to be received isn't offered the button again.
        return isOursAtHome(n) && n.get_CanDoAction() && !n.get_IsDisciple() && n.get_Practice()->get_IsZhuJi() &&
               SchoolMgr::Instance->Practice && !n.get_Practice()->IsWaitReceive();
      })
      .does([](Npc& n) { SchoolMgr::Instance->UpNpc2Disciple(&n); });
  // The button appears once TouchNeck is set, but CurNeck may still be null; then it stays grey
  // with the reason. done() follows shows() and says false, so that a BrokenNeck command doesn't
  // make the button look finished: a press opens the window.
  list.add(24, "突破", "突破瓶颈", "tupo01")
      .when(canCast)
      .when([](Npc& n) { return n.get_Practice()->TouchNeck; })
      .enabled([](Npc& n) { return n.get_Practice()->get_CurNeck() != nullptr; },
               "功法已失传，无从突破。它若来自模组，重新启用便可继续。")
      .shows("BrokenNeck")
      .done([](Npc&) { return false; })
      .does([](Npc& n) { showWindow<Wnd_BrokenNeck>(&n, BrokenNeckType::Normal); });
}

// A separate list with places of its own, counted from 1 again, so these two don't collide with
// the 1 and 2 of addOwnButtons.
Buttons fightButtons() {
  ButtonList<Npc> list(2);
  auto fights = [](Npc& n) { return fitAndOurs(&n); };
  list.add(1, "攻击", "选择一个单位,对其发起攻击。", "gongji01").when(fights).picks(Order::Attack);
  // Fleeing is offered to those who fight for us outside a formation, but stays grey until the
  // fight has begun and while CantStop holds. The test copies the lambda fights, as it is used
  // after this function has returned.
  list.add(2, "逃跑", "脱离战斗并尝试逃跑", "quzhu01")
      .when([=](Npc& n) { return fights(n) && !n.get_InZhen(); })
      .enabled([](Npc& n) { return n.FightBody->IsFighting && !n.FightBody->CantStop; })
      .does([](Npc& n) { flee(&n); });
  return list;
}

}  // namespace Tolvaran::Actions
