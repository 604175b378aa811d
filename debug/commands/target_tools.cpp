// Repairs, texts for definitions, and what becomes of a person in the end.
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/target_parts.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "engine/app/desktop.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/map_property.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "online/net_mgr.h"
#include "online/player_data_mgr.h"
#include "practice/ascension/ascension.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/npc/panel_npc_practice.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "work/job_npc_engine.h"
#include "work/orders/command.h"
#include "work/orders/command_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/trade/trade_items.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

// Both logPracticeSpeed and repairPracticeSpeed look the property up by this one string, so what
// is logged and what is reset stay the same entry.
constexpr const char* PracticeSpeed = "DeepPracticeSpeedSpecialCoefficient";

// Reads the selection at the moment of the call. The result may be null, so callers test it or
// pass it through as<> first.
AreaBase* selectedArea() { return UILogicMgr::Instance->GetViewAndTestMode()->CurSelectArea; }

// old-new|old-new
void renameItems(const Str& text) {
  // The text "a-b|c-d" gives a→b and c→d. A piece without a second part, or with nothing before
  // the dash, is dropped. Of "a-b-c" only a→b counts, and if an old text comes twice the later
  // replacement wins.
  auto replacements = Dict<Str, Str>::make();
  for (auto piece : splitText(text, "|"))
    if (auto parts = splitText(piece, "-"); parts.size() > 1 && !parts[0].empty()) replacements[parts[0]] = parts[1];
  // Without a single usable pair the items are not reloaded at all.
  if (replacements.Count() > 0) ThingMgr::Instance->ReloadItemThingDisplay(replacements);
}

void renameManuals() {
  // The manuals are reloaded before the display of the items made from them; the other way round
  // the display would be rebuilt ahead of the new manuals.
  EsotericaMgr::Instance->ReloadSysEsoterica();
  ThingMgr::Instance->ReloadEsotericalItemDisplay();
}

// Drops one trade item for each entry of the pool whose animal is of this race, each at a random
// walkable place of its own. The race must match exactly; an unknown one drops nothing.
void dropCages(const Str& race) {
  auto& map = *World::Instance->map;
  auto pool = TradeMgr::Instance->GetGoodPool("GoodsAnimal");
  if (!pool) return;
  // Goods need not hold an animal, so that pointer is tested before its race is read.
  for (auto& item : pool->Items)
    if (item->Animal && item->Animal->Race == race)
      map.DropItem(TradeMgr::Instance->CreateTradeItem(item, 1), map.GetRandomWalkAbleKeyinLifeArea(),
                   {.found = false});
}

// Copies an item as the definitions of rewards write it.
void copyAsReward() {
  auto item = as<ItemThing>(TestManager::GetSelectThing());
  if (!item) {
    Wnd_PublicTips::PopupToCheterSimple(TFMgr::Get("选中对象不是Item!"));
    return;
  }
  // The key info, the author and the virtual mark are all changed before toJson runs, because the
  // text on the clipboard shows the copy as it stands at that moment.
  Ref<ItemThing> copy = PlayerDataMgr::Instance()->GetItemCopy(item);
  copy->ClearKeyInfo();
  copy->Author = nullptr;
  copy->IsVirtual = true;
  // The result has the form "time stamp":{...}, with the comma at the end, so it can be pasted as
  // one entry among others of a JSON object. The time stamp serves as its key.
  Engine::Desktop::setClipboard(formatText("\"{0}\":{1},", NetMgr::getTimeStamp(), toJson(copy)));
  Wnd_PublicTips::PopupToCheterSimple(TFMgr::Get("已将生成的道具复制到粘贴板中。"));
}

// The two checks do not exclude each other: with a building and a room both selected, both are
// calculated anew. Other selections are passed over.
void judgeSurroundings() {
  if (auto building = as<BuildingThing>(TestManager::GetSelectThing())) building->CalculateFengshui();
  if (auto room = as<AreaRoom>(selectedArea())) room->UpdateData(1);
}

// Writes one line for each command, the key of its group first and then its own ID, so a group
// with three commands gives three lines.
void logOrders(Thing& thing) {
  for (auto& [name, commands] : CommandMgr::Instance->GetCommandsAtThing(&thing))
    for (auto& command : commands) KLog::Dbg("{0}:{1}", name, command->ID);
}

void logIds() {
  if (auto thing = TestManager::GetSelectThing()) KLog::Dbg("thing:{0}", thing->ID);
  if (auto area = selectedArea()) KLog::Dbg("Area:{0}", area->ID);
}

// Teaches the spells whose UnLock is 0 and leaves the rest as they are.
void learnTalismans(Npc& npc) {
  auto& practice = *npc.get_Practice();
  for (auto& [name, spell] : PracticeMgr::s_mapSpellDefs)
    if (spell->UnLock == 0) practice.LearnSpell(name);
  // This has to follow the loop, which would otherwise teach the spell again if its UnLock is 0.
  practice.UnLearnSpell("Spell_SYSLOST");
}

// Logs the sum of two sources, the person's own property and what the weather adds, so the number
// can differ from the property alone.
void logPracticeSpeed(Npc& npc) {
  KLog::Dbg("{0}", npc.GetProperty(PracticeSpeed) +
                       World::SafeGetWeatherProperty(g_emMapProperty::DeepPracticeSpeedSpecialCoefficient));
}

// Clears only the addp part of the property; its other parts stay. Somebody without an entry for
// it is left alone.
void repairPracticeSpeed(Npc& npc) {
  if (auto data = npc.PropertyMgr->GetGetPropertyData(PracticeSpeed)) data->addp = 0;
}

// Frees somebody whom a fault has left standing still for ever.
void free(Npc& npc) {
  using enum g_emNpcSpecailFlag;
  // The job is interrupted before the flags are taken away. Each flag listed is removed without
  // asking whether it is set, and a flag outside the list stays.
  npc.JobEngine->InterruptJob("Fix");
  for (auto flag : {FLAG_FIGHTHIDE, FLAG_CANNOT_UNEQUPT, FLAG_NOCOMMUNICATE, FLAG_NOMOOD, FLAG_MAGIC, FLAG_NOFIGHT,
                    FLAG_PRACTIVING, BrokenNeck, MapExploring})
    npc.RemoveSpecialFlag(flag);
}

void leaveTheWorld(Npc& npc) {
  // Somebody without a gong is left as they are, and neither of the next two steps happens.
  if (!npc.get_Practice()->get_Gong()) return;
  // The places {0} to {4} are still open when the text is handed over, so a translation has to
  // keep all five.
  leaveShell(npc, TFMgr::Get("仙人{0}经过无量劫难，度{1}重天劫，于天苍历{2}年{3}斩断尘缘，以{4}证得天仙之境。"));
  npc.PickUp();
}

void learnEverything(Npc& npc) {
  // Starts at 1 and includes Zhen, so the value 0 is left out, and so would be a skill placed
  // after Zhen in the enum.
  for (int skill = 1; skill <= int(g_emNpcSkillType::Zhen); ++skill)
    npc.PropertyMgr->SkillData->AddSkillLevelAddion(g_emNpcSkillType(skill), 100);
}

// Works as a switch. If A is being led, selecting A passes nullptr to EnterRPGMode, while
// selecting B passes B.
void steer() {
  auto& map = *World::Instance->map;
  if (auto npc = as<Npc>(UILogicMgr::Instance->BasicMode->get_CurSelectThing()))
    map.EnterRPGMode(npc == map.RNpc ? nullptr : npc);
}

// Writes one line for each treasure, its item's name and then the values numbered 0 to 5, as in
// "|0:x||1:y|".
void logTreasures(Npc& npc) {
  for (int id : npc.FightBody->FabaoIDs) {
    auto treasure = FightMgr::Instance->FabaoMgr->GetFaBao(id);
    // An ID may have no treasure behind it, and a treasure no item. Both are skipped, because name
    // and values are read from the item.
    if (!treasure || !treasure->FromItem) continue;
    std::string text;
    for (int i = 0; i <= 5; ++i)
      text += formatText("|{0}:{1}|", i, Panel_NpcPractice::GetFabaoValue(treasure->FromItem, i, &npc));
    KLog::Dbg("{0}:{1}\n", treasure->FromItem->GetName(), text);
  }
}

}  // namespace

void addRenaming(CommandMenu& menu) {
  menu.add("重载所有秘籍", renameManuals);
  menu.ask("重载所有Item", "格式为:原文本-替换文本 多个用|隔开", renameItems);
  menu.ask("掉落笼子", "输入笼子种族", dropCages);
}

void addRewardMaking(CommandMenu& menu) { menu.add("做成奖励道具", copyAsReward); }
void addSkill(Npc& npc, const Str& name) { npc.FightBody->AddSkill(name); }

void addToolTests(CommandMenu& menu) {
  menu.add("重新计算风水", judgeSurroundings);
  menu.on<Thing>("ItemCMD", logOrders);
  menu.add("GetID", logIds);
  menu.on<Npc>("GetID", [](Npc& npc) { NpcMgr::Instance->RebornNpc(&npc); });
  menu.on<Npc>("解锁所有符咒", learnTalismans);
  menu.on<Npc>("修炼速度加成", logPracticeSpeed);
  menu.on<Npc>("修炼速度加成修复", repairPracticeSpeed);
  // Within this namespace the name means the function above and hides the C library's free.
  menu.on<Npc>("修复卡掉", free);
  menu.on<Npc>("变僵尸", [](Npc& npc) { npc.Change2Zombie(); });
  menu.on<Npc>("复活", [](Npc& npc) { npc.Resurrection(); });
  menu.on<Npc>("遗蜕", leaveTheWorld);
  // Sets the amount instead of adding to it, so repeating the command changes nothing more.
  menu.on<BuildingThing>("香火", [](BuildingThing& building) { building.Incense = 1000; });
  menu.on<Npc>("技能全满", learnEverything);
  menu.add("RPG模式", steer);
  menu.on<Npc>("随机称号", [](Npc& npc) { npc.AddTitle(NpcMgr::Instance->RandomTitle(&npc)); });
  menu.on<Thing>("物体扣血", [](Thing& thing) { thing.AddHealth(-1000); });
  menu.on<Npc>("抢人", [](Npc& npc) { SchoolGlobleMgr::Instance->RobSchoolNpc(&npc); });
  menu.on<Npc>("法宝数据", logTreasures);
}

}  // namespace Tolvaran
