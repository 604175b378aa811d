/*
 * Repairs a loaded game in place, through the managers that hold its state, so these must be
 * filled before it runs. Correct compares the version of the loaded save with a table and calls
 * the private fixes that apply, in the order of the table. The fixes pass nothing to each other;
 * each looks at the present state and changes what meets its conditions. Apart from them,
 * putGuardsToSleep sends the guards of lairs to sleep until a day drawn by chance, and has a
 * script run for the boxes that lie there.
 */
#include "save/version_correct.h"

#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_type.h"
#include "defs/stand_ins.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/enums/world_flag.h"
#include "game/game_main.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/areas/area_guard.h"
#include "map/areas/area_mgr.h"
#include "map/generation/lair_script.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/events/event_ids.h"
#include "story/events/map_story_mgr.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "story/messages/message_ids.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "work/job_npc_engine.h"
#include "work/jobs/long_sleep_jobs.h"
#include "work/jobs/new_job.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

void VersionCorrect::Correct() {
  // Each one mends saves up to a version.
  using Fix = void (VersionCorrect::*)();
  // The version beside a fix is the last that still gets it. A save of 0.98 skips
  // DestoryIllegalNpc and RestartSecret66 and gets the other five; one of 1.1 gets UnlockCapeMade
  // alone.
  static constexpr std::pair<Fix, float> fixes[] = {
      {&VersionCorrect::IllHandFix, 0.99053f},     {&VersionCorrect::TongLingFix, 0.981f},
      {&VersionCorrect::CnagJingFix, 0.981f},      {&VersionCorrect::DestoryIllegalNpc, 0.9737f},
      {&VersionCorrect::RestartSecret66, 0.9718f}, {&VersionCorrect::ReturnNoQianKunJieMat, 1.081f},
      {&VersionCorrect::UnlockCapeMade, 1.1701f},
  };
  for (auto& [fix, lastVersion] : fixes)
    if (GameWatch::Instance()->LoadVersion <= lastVersion) (this->*fix)();
}

// Lights the handbook's entries for what the player's people already are: their race, and the kind
// of their practice if they have one.
void VersionCorrect::IllHandFix() {
  // In the order of GongKind, which is the index: kind 1 lights NpcDiscipleOfGod.
  constexpr const char* Disciples[] = {"NpcDiscipleOfJinDan", "NpcDiscipleOfGod", "NpcDiscipleOfBody"};
  auto& handbook = *AllIllustratedHandMgr::Instance;
  for (auto& npc : ThingMgr::Instance->NpcList) {
    if (npc->Camp != g_emFightCamp::Player) continue;
    if (auto race = npc->get_Race())
      handbook.SetLighten(IllHandType::ZhongShen, race->IllustratedHandLabel, race->Name, 1);
    auto gong = npc->get_Practice() ? npc->get_Practice()->get_Gong() : nullptr;
    // As a size_t, a negative kind becomes a huge number, so this one comparison refuses both
    // ends.
    if (gong && size_t(gong->GongKind) < std::size(Disciples))
      handbook.SetLighten(IllHandType::MiaoFa, IllHandLabel::Practice, Disciples[int(gong->GongKind)], 1);
  }
}

// Gives the player the buildings among the homes of these spirits. An id whose thing is gone is
// passed over, as is a home that isn't a building.
void VersionCorrect::TongLingFix() {
  for (auto& [id, spirit] : TongLingMgr::Instance->get_Tonglingdatas()) {
    Thing* home = ThingMgr::Instance->FindThingByID(id);
    if (home && home->ThingType == g_emThingType::Building && home->Camp != g_emFightCamp::Player)
      home->SetCamp(g_emFightCamp::Player);
  }
}

// Works out the arts of each gong in the library afresh and puts the new list in place of the
// stored one.
void VersionCorrect::CnagJingFix() {
  auto& library = *CangJingGeMgr::Instance;
  for (const Str& name : library.esodic.Keys()) {
    auto gong = name == "None" ? nullptr : PracticeMgr::Instance->GetGongDef(name);
    // Without a real definition there is nothing to work from, so the stored list stays.
    if (!gong || gong->Name == StandIn::Gong) continue;
    auto arts = List<Str>::make();
    library.GetGongEsoInfos(name, arts, true);
    library.esodic[name] = arts;
  }
}

void VersionCorrect::DestoryIllegalNpc() { ThingMgr::Instance->DestoryIllegalNpc(); }

// Adds secret 66 for a game in which 63 counts as triggered but isn't there. This begins on day
// 566, and not in TeachMode.
void VersionCorrect::RestartSecret66() {
  constexpr int Lost = 63, Replacement = 66, LastDay = 565;
  auto& stories = *MapStoryMgr::Instance;
  if (!GameMain::Instance->TeachMode && World::Instance->DayCount > LastDay && !stories.HasSecret(Lost) &&
      stories.IsTriggerSecret(Lost))
    stories.AddSecret(Replacement, true);
}

// Drops one piece of the material on the map if the ring is unlocked, but the warehouse counts
// neither ring nor material.
void VersionCorrect::ReturnNoQianKunJieMat() {
  const Str ring = "Building_SleeveSpace", material = "Item_Wonder_QianKunLingJing", dropped = "Drop_" + material;
  auto& world = *World::Instance;
  auto& values = *MiscellaneousSaveMgr::Instance->DataFactory;
  if (!SchoolMgr::Instance->IsBuildingInUnLockList(ring) || world.Warehouse->GetBuildingCount(ring) > 0 ||
      world.Warehouse->GetItemCount(material) > 0 || values.GetInt(dropped) > 0)
    return;
  // The mark under "Drop_Item_Wonder_QianKunLingJing" makes the test above fail from now on, so
  // that the gift isn't repeated once the material is used up.
  values.SetInt(dropped, 1);
  world.map->DropItems(material, {}, 1, world.map->RandomBronGrid());
}

void VersionCorrect::UnlockCapeMade() {
  // One flag may stand in several rows: Boss_FinishZhulong unlocks two capes.
  constexpr std::pair<g_emWorldFlag, const char*> capes[] = {
      {g_emWorldFlag::Boss_FinishJiaoLong, "Item_Cape_Sp3"},
      {g_emWorldFlag::Boss_FinishXiongFeng, "Item_Cape_Sp2"},
      {g_emWorldFlag::Boss_FinishZhulong, "Item_Cape_Sp8"},
      {g_emWorldFlag::Boss_FinishZhulong, "Item_Cape_Sp9"},
  };
  for (auto& [flag, cape] : capes)
    if (World::Instance->GetFlag(flag) > 0) ThingMgr::Instance->UnlockMade(cape, MessageId::NewRecipe);
}

// The ids of the cargo and corpse boxes on the area's grids; empty if there are none. Boxes are
// things of the type Plant here, so their names tell them apart.
static List<int> boxesIn(AreaBase* area) {
  auto ids = List<int>::make();
  for (int key : area->m_lisGrids)
    for (auto& thing : World::Instance->map->Things->GetThingsAtGrid(key))
      if (thing->ThingType == g_emThingType::Plant &&
          (thing->def->Name == "Box_Cargo" || thing->def->Name == "Box_Corpse"))
        ids.Add(thing->ID);
  return ids;
}

void VersionCorrect::putGuardsToSleep() {
  // Drawn once, so all lairs get the same time. If 45 is drawn and ten days have passed, the
  // guards sleep for 35 more. When the drawn day is over, nobody is put to sleep.
  float left = World::RandomRange(40.f, 50.f) * DaySeconds - World::now();
  if (left <= 0) return;
  AreaMgr::Instance->CheckArea([&](AreaBase* area) {
    auto lair = as<AreaGuard>(area);
    if (!lair) return false;
    for (bool first = true; int id : lair->GuardIds) {
      auto guard = Npc::byId(id);
      auto sleep = guard ? guard->PropertyMgr->FindModifier("MakeMapYaoShou") : nullptr;
      // Only guards that still carry the modifier go to sleep, and a fight isn't broken off for
      // it.
      if (!sleep || guard->FightBody->IsFighting) continue;
      guard->JobEngine->BeginJob(newJob<JobYSSleep>(left, EventId::LairAwakes));
      // The lair's script runs once, for the first guard that really lies down, which needn't be
      // the first of the list. It stands behind the checks above, so a dead or fighting guard
      // doesn't use up the turn.
      if (!std::exchange(first, false)) continue;
      std::string boxes;
      // Joined with commas for the script: boxes 12 and 15 give "12,15".
      for (int box : boxesIn(lair)) boxes += (boxes.empty() ? "" : ",") + std::to_string(box);
      Dict<Str, Value> names;
      names["m"] = sleep;
      if (!boxes.empty()) LuaMgr::Instance->NpcDoLua(guard, lairScript(boxes), names);
    }
    return false;  // on to the next area
  });
}

}  // namespace Tolvaran
