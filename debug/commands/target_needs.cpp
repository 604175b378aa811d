// Spirits and embryos of treasures, beasts, needs and base properties.
#include "core/log/log.h"
#include "core/text/format.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/target_parts.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fabao_event_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/map.h"
#include "npc/breeding_mgr.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_records.h"
#include "npc/npc_steps.h"
#include "npc/population/race_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/item_thing.h"
#include "things/space_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "ui/framework/anim_hud_mgr.h"
#include "ui/windows/prompt.h"
#include "work/orders/base_commands.h"
#include "work/orders/give.h"

namespace Tolvaran {

namespace {

// Says so when nothing fitting is selected.
template <class T, class F>
void withTarget(CommandMenu& menu, const char* name, F act) {
  // The selection is looked up when the command runs, not when the menu is built. The Ref keeps
  // the target alive while act works on it, even if act takes it off the map.
  menu.add(name, [act] {
    if (Ref<T> target = as<T>(TestManager::GetSelectThing()))
      act(*target);
    else
      Prompt::tell(TFMgr::Get("请选择一个目标"));
  });
}

void whiten(Npc& npc) {
  npc.AddSpecialFlag(int(g_emNpcSpecailFlag::FLAG_WHITEHAIR));
  // The flag alone is only data. The event comes after it, so that whoever redraws the NPC finds
  // the flag already set.
  EventMgr::Instance->EventTrigger(g_emEvent::UpdateNpcView, &npc);
}

void popUp(Npc& npc) {
  // The five requests are made in one go, without a pause between them.
  for (int i = 0; i < 5; ++i)
    AnimHUDMgr::get_Instance()->AnimHUDToGameMain(&npc, TFMgr::Get("测试"), "res/Sprs/outspread/extendmap_qianjige01",
                                                  formatText("{0}", npc.ID), "titlemove", 0.2f);
}

void wakeEmbryos(Npc& npc, float count) { FabaoEventMgr::SetNpcFabaoActive(&npc, {}, count); }

void spendSouls(Npc& npc) {
  // Both numbers rise by the same 5, so the difference between them stays as it was.
  npc.GodSoulCost += 5;
  npc.get_Practice()->GodSoulCount += 5;
}

void takeIn(Npc& npc) {
  // SetCamp is skipped for those who already belong to the player, so nothing it sets off happens
  // a second time.
  if (npc.Camp != g_emFightCamp::Player) npc.SetCamp(g_emFightCamp::Player, false);
}

void inspireGong(Npc& npc) {
  auto names = PracticeMgr::Instance->GetAllGongName();
  // Only the player's own NPCs qualify, and at least two gongs must be known. Otherwise the
  // command ends silently.
  if (npc.Camp != g_emFightCamp::Player || names.Count() < 2) return;
  auto step = make<BelongSenseStep>();
  // The gong is written into the step before AddStep hands it over. Nothing is learnt here
  // directly: that is left to the step.
  step->gong = names[World::RandomRange(0, names.Count() - 1)];
  npc.AddStep(step);
}

void layEgg(Npc& npc) {
  // A race without pregnancy data is turned away here, because its PregnantTime is read below.
  if (!npc.get_Race()->racePregnant) return;
  // A pregnancy under way is kept with its own values. Only when there is none is one made up,
  // with the race's full term entered as its duration, so that the birth below has a record to
  // work from.
  if (!npc.npcPregnant) {
    npc.npcPregnant = make<Pregnant>();
    npc.npcPregnant->durPregnant = npc.get_Race()->racePregnant->PregnantTime;
  }
  BreedingMgr::Instance->DoBirthNewAnimalEgg(&npc, "Item_Cake");
}

// step applies only to the command that adds; the other takes 10 in every case. For Practice, with
// a step of 100, one press up therefore needs ten presses down to undo.
void addNeed(CommandMenu& menu, const char* less, const char* more, g_emNeedType need, float step = 10) {
  menu.on<Npc>(less, [need](Npc& npc) { npc.Needs->AddNeedValue(need, -10); });
  menu.on<Npc>(more, [need, step](Npc& npc) { npc.Needs->AddNeedValue(need, step); });
}

void addProperty(CommandMenu& menu, const char* less, const char* more, g_emNpcBasePropertyType property) {
  // change builds a handler for a given amount. Both lambdas copy what they use, because the
  // handlers outlive this call.
  auto change = [=](float by) { return [=](Npc& npc) { npc.PropertyMgr->BaseData->AddAddion(property, by); }; };
  menu.on<Npc>(less, change(-1));
  menu.on<Npc>(more, change(1));
}

void satisfy(Npc& npc) {
  using enum g_emNeedType;
  // Only these four are filled. Practice and MindState have commands in addNeedTests but aren't
  // touched here.
  for (auto need : {Food, Water, Rest, Fun}) npc.Needs->AddNeedValue(need, 100);
}

// Into a store that has room, without anybody's work
void putAway(ItemThing& item) {
  auto order = giveOnce<CommandCarry>(&item);
  // The carry order is used to learn how much may be moved. Without an order, or with nothing
  // free, the item stays where it is.
  if (!order || order->get_FreeCount() < 1) return;
  int count = order->get_NeedCount();
  // The search gets the count as well as the item, since the place has to take all that is about
  // to be moved.
  auto room = AreaMgr::Instance->FindStorageSpace(item.Key, "Storage", nullptr, 100, count, &item, true);
  if (!room) return;
  int key = room->Key;
  // Only the counted part is split off and put down at the new place. This happens in one step,
  // without a walk between the two.
  World::Instance->map->DropItem(item.Split(count), key);
}

}  // namespace

// The commands made by withTarget prompt for a selection themselves when nothing fitting is
// selected. The others leave that case to menu.on.
void addSpiritTests(CommandMenu& menu) {
  withTarget<Thing>(menu, "精怪移动", [](Thing& thing) { TongLingMgr::Instance->DoTongLingMove(&thing); });
  withTarget<Npc>(menu, "白发标签", whiten);
  withTarget<Npc>(menu, "冒字测试", popUp);
  withTarget<Npc>(menu, "法宝胚胎激活进度+", [](Npc& npc) { wakeEmbryos(npc, 1); });
  // This is the same call as above with a very large amount instead of 1, meant to complete the
  // progress in one press.
  withTarget<Npc>(menu, "法宝胚胎激活进度MAX", [](Npc& npc) { wakeEmbryos(npc, 1e8f); });
  withTarget<Npc>(menu, "分神", [](Npc& npc) { npc.get_Practice()->DivideGodSoul(true, 1); });
  withTarget<Npc>(menu, "消耗分神数+", spendSouls);
  menu.on<Npc>("转成自己人", takeIn);
  menu.on<Npc>("进化妖兽", [](Npc& npc) { npc.MakeEliteEnemyFromSelf(0); });
  menu.on<Npc>("走归属感随机给功法", inspireGong);
  menu.on<Npc>("下蛋", layEgg);
}

void addNeedTests(CommandMenu& menu) {
  using Need = g_emNeedType;
  using Property = g_emNpcBasePropertyType;
  addNeed(menu, "饮水-", "饮水+", Need::Water);
  addNeed(menu, "食物-", "食物+", Need::Food);
  addNeed(menu, "疲劳-", "疲劳+", Need::Rest);
  addNeed(menu, "娱乐-", "娱乐+", Need::Fun);
  // The only need here with a step of its own: up goes by 100, down by 10 like the rest.
  addNeed(menu, "精元-", "精元+", Need::Practice, 100);
  addNeed(menu, "心境-", "心境+", Need::MindState);
  addProperty(menu, "体质-", "体质+", Property::Physique);
  addProperty(menu, "感知-", "感知+", Property::Perception);
  addProperty(menu, "魅力-", "魅力+", Property::Charisma);
  addProperty(menu, "悟性-", "悟性+", Property::Intelligence);
  addProperty(menu, "运气-", "运气+", Property::Luck);
  // Merit is entered as a negative penalty, so this command and the next one cancel each other
  // out.
  menu.on<Npc>("功德", [](Npc& npc) { npc.get_Practice()->AddPenalty(-1); });
  menu.on<Npc>("天谴", [](Npc& npc) { npc.get_Practice()->AddPenalty(1); });
  menu.on<Npc>("满需求", satisfy);
  menu.on<ItemThing>("自动归位", putAway);
  menu.on<Npc>("不满", [](Npc& npc) { npc.AddDissatisfaction(1); });
}

}  // namespace Tolvaran
