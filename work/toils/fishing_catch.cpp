// What an NPC catches when fishing: fish, other items or a living being.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/terrain_def.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/on_fight_map.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/race_def.h"
#include "story/events/game_event_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_defs.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/new_job.h"
#include "work/jobs/visitor_jobs.h"
#include "work/toils/fishing_toils.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/place_def.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

// The game stands still until the player has seen what it is; then it is landed.
void ToilGoFishing::reveal(const Str& what) {
  Fn<Str(int)> pull = [what](int) { return what; };
  // The Ref keeps the toil alive while the window is open, even if the job has dropped it by then.
  Action<> closed = [toil = Ref(this)] { toil->PickUp(); };
  List<Str> choices{TFMgr::Get("用力拉杆")};
  Str text = TFMgr::Get("似乎有个沉甸甸的东西上钩了！！它竟然是--");
  // If no window opens, nobody will close it, so the angler reels in right away.
  if (!Stage::Get().ShowWindow("Wnd_StorySelect", {TFMgr::Get("垂钓"), text, pull, choices, closed})) PickUp();
}

void ToilGoFishing::gotAway() {
  say(formatText(TFMgr::Get("{0}似乎钓到什么不得了的东西，但却被它逃脱了"), npc->GetName()));
}

// Of a hundred casts five bring up an item and three a creature.
void ToilGoFishing::HarvesFish() {
  TerrainDef* water = npc->get_map()->Terrain->GetTerrain(_facekey);
  if (!water) return;
  // wait() takes a null catch after this call to mean that nothing was caught, so an earlier one
  // must not linger.
  _GetFishingItem = nullptr;
  int luck = World::RandomRange(0, 100);
  if (luck < 5) return drawItem();
  // The draw is 0 to 99: 0 to 4 is an item, 5 to 7 a creature, the rest fish. In a school's core
  // on a fight map there are no creatures, so a 6 there goes on to the fish.
  if (luck < 8 && !(onFightMap() && FightMapMgr::Instance->IsSchoolCore)) return SetNpc();
  // A fish is landed behind the angler, so without a cell there none is made. The catch stays null
  // and wait() reels in an empty line.
  if (behind() <= 0) return KLog::Err(TFMgr::Get("没有地方可以放鱼了！"));
  SetFish(water, 0);
}

void ToilGoFishing::drawItem() {
  static constexpr g_emItemLable fishitems[] = {g_emItemLable::Wood,  g_emItemLable::Bone,    g_emItemLable::LingStone,
                                                g_emItemLable::Rock,  g_emItemLable::Leather, g_emItemLable::Metal,
                                                g_emItemLable::Cloth, g_emItemLable::Garbage};
  auto lable = fishitems[World::RandomRange(0, 8)];
  ItemThing* item = nullptr;
  // This kind gives a fixed item and an achievement instead of a random item. One kind in eight,
  // within 5 casts of a hundred, makes it about one cast in 160.
  if (lable == g_emItemLable::LingStone) {
    item = ThingMgr::Instance->AddItemThing(0, SpiritStone);
    AchievementMgr::unlock(AchievementId::LuckyCatch);
  } else {
    item = ItemRandomMachine::RandomItem(lable, 0, 4);
  }
  // The catch is still null here, so after the message wait() reels in as usual.
  if (!item) {
    gotAway();
    return KLog::Err("lable {0}: Random NULL ItemThing", int(lable));
  }
  item->SetCamp(g_emFightCamp::Player);
  _GetFishingItem = item;
  reveal(TFMgr::Get("{0}！！！", {item->GetName()}));
}

// --- Fish ---

void ToilGoFishing::SetFish(TerrainDef* terrain, int dropkey) {
  // Without a rod the fish is drawn with a rate of 0 and no element.
  ItemThing* rod = npc->Equip ? npc->Equip->GetFishRot() : nullptr;
  // On a fight map the place is the one the map was made from; at home it is a fixed name.
  Str place = onFightMap() ? FightMapMgr::MainMap->FromMap : Str("OurPlace");
  auto fish = ThingMgr::Instance->RandomFishThing(dropkey, place, terrain->Name, rod ? float(rod->get_Rate()) : 0,
                                                  rod ? rod->get_ElementKind() : g_emElementKind::None, npc->Key);
  if (!fish) return gotAway();
  fish->SetCamp(g_emFightCamp::Player);
  _GetFishingItem = fish;
  Str name = fish->GetName(), weight = fish->GetFishScaleStr();
  say(formatText(TFMgr::Get("{0}收获了一条{1}"), npc->GetName(), name));
  SetFishTitle(fish);
  bool big = fish->FishScale >= GameDefine::BigFishScale;
  if (big) {
    // One mood or the other, never both: the greater one replaces the lesser.
    npc->AddMood(fish->FishScale >= GameDefine::BestBigScale ? "Mood_BigBigFish" : "Mood_BigFish");
    npc->AddMemery(formatText(TFMgr::Get("运气不错，钓到了一条{0:f1}斤的{1}"), weight, name));
    reveal(formatText(TFMgr::Get("{0}，竟重达{1:f1}斤！！！"), name, weight));
  }
  // A fish both big and precious brings two stories. PickUp is called directly only for a fish
  // that is neither, because reveal sees to it for the others.
  if (fish->get_IsPreciousFish()) {
    npc->AddMemery(formatText(TFMgr::Get("运气不错，钓到了一条极为珍稀的{0}"), name));
    reveal(formatText(TFMgr::Get("极为珍稀的{0}！！！"), name));
  } else if (!big) {
    PickUp();
  }
}

void ToilGoFishing::award(const Str& title, const char* how) {
  if (!npc->AddTitle(title)) return;  // he has none yet, or has it already
  Stage::Get().ShowWindow("Wnd_StorySelect", {TFMgr::Get("垂钓"), formatText(TFMgr::Get(how), npc->GetName(), title),
                                              Value(), List<Str>{TFMgr::Get("好的")}});
}

void ToilGoFishing::SetFishTitle(ItemThing* fish) {
  // Raised before the title is looked up, so that this fish already counts.
  npc->PropertyMgr->ModifierProperty("FishTimes", 1);
  award(GameDefine::FishCountTitle(npc->GetProperty("FishTimes")),
        "{0}通过累积的垂钓经验和坚韧无比的毅力获得了{1}的称号");
  float weight = fish->FishScale * fish->get_GetFishBaseWeight();
  // The property is changed by adding, so only the excess over the record goes in: a record of 8
  // and a fish of 11 add 3, while a fish of 5 adds nothing.
  if (float more = weight - npc->GetProperty("HeaviestFish"); more > 0)
    npc->PropertyMgr->ModifierProperty("HeaviestFish", more);
  // Judged by this fish's weight, not by the record.
  award(GameDefine::FishScaleTitle(weight), "{0}通过精湛的垂钓技术和前所未有的运气获得了{1}的称号");
}

// --- Something alive, and not pleased ---

static int powerHere() {
  // At home the level comes from the game events; on a fight map it is the place's PowerLevel, or
  // 1 if the place or its map data isn't found.
  if (!onFightMap()) return GameEventMgr::enemyLevel();
  PlaceDef* place = PlacesMgr::Instance->GetPlaceDef(FightMapMgr::MainMap->FromMap);
  return place && place->FightMap ? place->FightMap->PowerLevel : 1;
}

void ToilGoFishing::SetNpc() {
  enum Group { Common, Spirit, Great };
  static const char* const races[][3] = {
      {"Frog", "Snake", "Turtle"}, {"YGFrog", "YGSnake", "YGTurtle"}, {"JYFrog", "JYSnake", "JYTurtle"}};
  // Below UnLockLevel 5 the draw is 0 or 1, so Great cannot come up; from 5 on each group has one
  // chance in three.
  int group = World::RandomRange(0, SchoolMgr::Instance->UnLockLevel < 5 ? 2 : 3);
  Ref creature = NpcRandomMechine::RandomNpc(races[group][World::RandomRange(0, 3)]);
  // Nothing has been put in _GetFishingItem yet, so this ends like an empty line.
  if (!creature) return;
  int power = powerHere();
  if (group == Great) creature->MakeSelfToEliteEnemy(power);
  if (group == Spirit) {
    // At home a Spirit is hostile half of the time, on a fight map always.
    bool hostile = World::RandomRate(0.5f) || onFightMap();
    ThingMgr::Instance->EquptNpc(creature, power, g_emNpcRichLable::Normal);
    creature->SetCamp(hostile ? g_emFightCamp::Enemy : g_emFightCamp::Friend);
    creature->InitBehaviour();
    if (!hostile) {
      // Only a mark for now: DropItem reads it and starts the waiting job once the creature is on
      // the map.
      creature->AddSpecialFlag(g_emNpcSpecailFlag::WaitHelping);
      creature->ChangeRank(g_emNpcRank::Joiner);
    }
  } else {
    creature->SetCamp(g_emFightCamp::Enemy);
  }
  AchievementMgr::unlock(group == Spirit ? AchievementId::LakeDweller : AchievementId::ThatIsNoFish);
  creature->AddMood("Mood_BeFished");
  creature->AddDamage(GameDefine::BODYPART_FACE, "BeFished", 1, false);
  // The creature isn't on the map yet; it is held here until DropItem adds it.
  _GetFishingItem = creature;
  Str name = creature->GetName();
  if (group == Great) {
    const Str race = creature->get_Race()->DisplayName, blank = TFMgr::Instance->get_SpaceConnectStr();
    npc->AddMemery(formatText(TFMgr::Get("不小心钓到了{0}{2}妖{2}{1}，{1}很是恼火"), race, name, blank));
    reveal(formatText("{0}{1}！！！", race + blank, name));
  } else {
    npc->AddMemery(formatText(TFMgr::Get("钓到了野生的{0}"), name));
    reveal(formatText(TFMgr::Get("一只野生的{0}！！！"), name));
  }
}

// --- On land ---

void ToilGoFishing::DropItem() {
  auto map = npc->get_map();
  // Emptying the field means a catch is landed once, and the next round starts without one. The
  // local Ref holds it meanwhile.
  Ref caught = std::exchange(_GetFishingItem, nullptr);
  if (auto creature = as<Npc>(caught.get())) {
    // The creature joins the map before it is given a fight or a job.
    NpcMgr::Instance->AddNpc(creature, map->GetRandomGrid(_facekey, 3), map, creature->Camp);
    bool animal = creature->get_RaceType() == g_emNpcRaceType::Animal;
    // An elite attacks the angler at once, and so does an enemy that isn't an animal. A plain
    // animal of the enemy camp gets no order here.
    if ((creature->Camp == g_emFightCamp::Enemy && !animal) || creature->get_IsEliteEnemy())
      creature->FightWith(npc, true);
    else if (creature->HasSpecialFlag(g_emNpcSpecailFlag::WaitHelping))
      creature->JobEngine->BeginJob(newJob<JobWaitHelp>(JobWaitHelp::Joiner, Str(), 0));
  } else if (auto item = as<ItemThing>(caught.get())) {
    // Lands on the cell behind the angler, with the angler's own cell to be avoided. The code
    // below goes on with the returned thing, not with the one passed in.
    auto landed = map->DropItem(item, behind(), {.click = true, .stack = true, .avoid = {npc->Key}});
    if (!landed) return;
    if (landed->FishScale >= GameDefine::BigFishScale) landed->SetActable(false);
    Stage::Get().Fly(npc->get_ViewPos(), landed->Pos, 0.2f, GameDefine::GetRateColor(landed->get_Rate()));
  }
}

}  // namespace Tolvaran
