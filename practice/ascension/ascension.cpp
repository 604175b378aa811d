/*
 * Takes a character out of the world when it ascends. ascend records the event, turns the
 * character into a corpse, lets gods and immortals leave a relic building, releases its bed and
 * practice place and finally triggers the event that fits the kind of its art. leaveShell makes
 * the immortal's relic and can also be called by itself.
 */
#include "practice/ascension/ascension.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/thing_type.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/game_ult.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "practice/ascension/ascension_ids.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/biographies/npc_biography_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_helpers.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"

namespace Tolvaran {

namespace {

// Everybody gets the biography entry; the achievements and the FlyGod count, which starts at 0,
// are for the player's own characters.
void record(Npc& npc, const GongDef& gong) {
  NpcBiographyMgr::record(npc, BiographyType::Ascended);
  if (!npc.get_IsRealPlayerThing()) return;
  DifficultyMgr::Instance->FlyGod();
  AchievementMgr::count(g_emAchievementCountKind::God_Count);
  AchievementMgr::check(g_emAchievementCountKind::God, 0, gong.Name);
  if (npc.get_Race()->Name == "YGVorrel") AchievementMgr::unlock(AchievementId::OddImmortal);
  auto& counts = *MiscellaneousSaveMgr::Instance->DataFactory;
  counts.SetInt("FlyGod", counts.GetInt("FlyGod", 0) + 1);
}

void leaveRelic(Npc& npc, const GongDef& gong, const Str& building, const Str& story, int thunders) {
  Map* map = npc.get_map();
  // The relic takes the cell where the character stands, so a building there has to go first.
  if (auto there = as<BuildingThing>(map->Things->GetThingAtGrid(npc.Key, g_emThingType::Building)))
    there->DoDismantle();
  BuildingThing* relic = ThingMgr::Instance->AddBuildingThing(0, building, map);
  relic->SetElementKind(gong.ElementKind);
  relic->SetPostion(npc.Key);
  if (auto remains = as<BuildingHelperYiTui>(relic->Helper.get())) remains->SetNpc(&npc);
  relic->Bag->RemoveBeg();
  relic->BuildFinish(true);
  relic->SetName(npc.GetName() + TFMgr::Instance->get_SpaceConnectStr() + relic->GetName());
  const World& world = *World::Instance;
  // The story's placeholders follow this order: {0} name, {1} thunders in Chinese numerals, {2}
  // year, {3} season, {4} name of the art. A new story text must keep to it.
  relic->SetDesc(formatText(story, npc.GetName(), GameUlt::Num2Chinese(thunders),
                            GameDefine::GetDisplayYear(world.YearCount),
                            GameDefine::sessontxt[int(world.Weather->GetSeason())], gong.DisplayName));
}

}  // namespace

void leaveShell(Npc& npc, const Str& story) {
  NpcPractice& practice = *npc.get_Practice();
  leaveRelic(npc, *practice.get_Gong(), "Building_YiTui", story, practice.GodCount);
}

void ascend(Npc& npc) {
  NpcPractice& practice = *npc.get_Practice();
  const Ref<GongDef> gong = practice.get_Gong();
  // Null for every other kind of art. A god's art without this data is therefore treated below
  // like an immortal's.
  const Ref<GodPractice> godhood = gong->GongKind == g_emGongKind::God ? practice.GodPracticeData : nullptr;
  record(npc, *gong);
  npc.InvokeMessageRemoveEven();
  // Must come before the relic is made, since leaveRelic dismantles the building on this cell.
  npc.JumpOutFromBuilding(false);
  npc.ChangeToCorpse(true);
  // Stays so for body arts, which match neither branch below and leave no relic.
  int event = EventId::BodyAscends;
  if (godhood) {
    event = EventId::GodAscends;
    leaveRelic(
        npc, *gong, "Building_YiTui1",
        TFMgr::Get("{0}经过{1}重信仰天劫磨炼，终于神性圆满，于天苍历{2}年{3}褪去凡胎，以{4}成就此间世界一方神灵。"),
        godhood->FaithJieCount);
    godhood->NeedFeisheng = false;
  } else if (gong->GongKind != g_emGongKind::Body) {
    event = EventId::ImmortalAscends;
    leaveShell(npc, TFMgr::Get("仙人{0}经过无量劫难，度{1}重天劫，于天苍历{2}年{3}斩断尘缘，以{4}证得灵仙之境。"));
  }
  npc.SetBed(nullptr);
  npc.SetPracticePlace(nullptr);
  npc.DoDeath_Follow();
  npc.PickUp();
  Stage::Get().Changed("select instead", List<Ref<Thing>>{&npc, nullptr});
  // Comes last, so that whoever handles the event finds the relic in place and the bed and
  // practice place released.
  GameEventMgr::Instance->TriggerEvent(event, &npc);
}

}  // namespace Tolvaran
