#include "story/events/enemy_events.h"

#include "assets/tf_mgr.h"
#include "defs/most_made.h"
#include "game/difficulty_mgr.h"
#include "game/stage/stage.h"
#include "map/grid_mgr.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/enums/npc_title_type.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/sp_npc_mgr.h"
#include "story/events/event_tools.h"

namespace Tolvaran {

using namespace EventTools;

static void nameKiller(Npc* npc) {
  int title = npc->AddTitle(TFMgr::Get("神秘杀手"), 0, g_emNpcTitleType::Normal, 4);
  npc->SetTitle(title);
}

void EventAttack::SetEnemyNeedKill(const List<Ref<Npc>>& enemies, const Str& target) {
  if (!enemies || target.empty()) return;
  DifficultyMgr::Instance->SetEnemyNeedKill(target, int(enemies.Count()));
  for (auto& enemy : enemies) enemy->EnemyTarget = target;
}

bool EventAttack::attack(EventData* event, EventSaveData* data, bool sparing, Out<List<Ref<Npc>>> enemies) {
  int power = GameEventMgr::enemyLevel() + int(event->fParam1);
  if (sparing && !GameEventMgr::sectFounded()) power = std::min(power, 1);
  if (data && data->param3 >= 1) power = 1;
  const Str wealth = event->sParam1.empty() ? Str("Normal") : event->sParam1;
  bool came = map().AddEnemyAtSide(enemies, raceOr(event->sParam2), anySide(), power,
                                   TypeConverter::ChangeType<g_emNpcRichLable>(wealth), 60,
                                   event->fParam2 > 0 ? event->fParam2 : 100, 0, data ? data->param1 : 0, "E");
  if (came) Stage::Get().ShowMiniHelp("27");
  SetEnemyNeedKill(enemies, event->sParam4);
  return came;
}

bool EventAttack::Enter(EventData* event, EventSaveData* data) {
  List<Ref<Npc>> enemies;
  return attack(event, data, true, enemies);
}

bool EventSpecialAttack::Enter(EventData* event, EventSaveData* data) {
  List<Ref<Npc>> enemies;
  bool came = attack(event, data, false, enemies);
  for (auto& enemy : enemies) nameKiller(enemy);
  return came;
}

bool EventAnimalAttack::Enter(EventData* event, EventSaveData*) {
  auto side = anySide();
  int count = between(event->fParam1, event->fParam2);
  auto come = [&](const Str& race, int pp) {
    map().AddEnemyAtSide(race, side, 0, g_emNpcRichLable::Normal, 60, 300, pp, 0, "E");
  };
  if (event->sParam1.sv().find('|') == std::string_view::npos)
    come(event->sParam1, count);
  else
    for (int i = 0; i < std::min(count, MostMade); ++i) come(anyOf(event->sParam1), 1);
  return true;
}

bool EventYaoShouAttack::Enter(EventData* event, EventSaveData*) {
  int power = int(std::floor(event->fParam2));
  int followers = event->fParam3 > 0 ? int(std::ceil(event->fParam3)) : World::RandomRange(0, 4);
  auto beasts = NpcMgr::Instance->CreateEliteEnemysAtSide(
      event->sParam1, anySide(), &map(), followers, power < 1 ? -1 : power, int(event->fParam1), -1, event->sParam2);
  EventAttack::SetEnemyNeedKill(beasts, event->sParam4);
  return true;
}

bool EventDNAttack::Enter(EventData* event, EventSaveData*) {
  auto killers = List<Ref<Npc>>::make();
  auto& great = *SpNpcMgr::Instance;
  for (int i = 0; i < std::min(int(event->fParam1), MostMade); ++i) {
    great.AddSpNpc()->Title = TFMgr::Get("神秘杀手");
    if (Npc* npc = great.CallSpNpc(int(great.m_SpNpcInfo.Count()) - 1)) killers.Add(npc);
  }
  EventAttack::SetEnemyNeedKill(killers, event->sParam4);
  return true;
}

bool EventMonster::Enter(EventData* event, EventSaveData*) {
  return map().AddGodAnimal(event->sParam1, event->fParam1);
}

}  // namespace Tolvaran

#include "story/events/enemy_events.inc"
