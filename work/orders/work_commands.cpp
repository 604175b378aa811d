/*
 * Decides whether an NPC can take an order on a rock, plant, floor or field, and keeps the look of
 * dirt in step with its order. The CouldBeFind checks combine the state of the owner with a test
 * of the way there, ownerTouched or ownerEntered. A cleaning order marks its cell when it is set
 * up or loaded and takes the mark away when it finishes, so the two must stay paired.
 */
#include "work/orders/work_commands.h"

#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "game/stepping.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/enums/weather_kind.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/space_thing.h"
#include "things/thing_mgr.h"
#include "work/orders/owner_reach.h"
#include "work/reach.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

bool CommandMine::CouldBeFind(Npc* npc) { return ownerTouched(this, npc); }
bool CommandRemoveFloor::CouldBeFind(Npc* npc) { return ownerTouched(this, npc); }

// What bears nothing, as while its mod is off, would be harvested for ever.
bool CommandHarvest::CouldBeFind(Npc* npc) { return get_OwnerThing()->def->bears() && ownerEntered(this, npc); }

// --- Felling and clearing ---

bool CommandCutoff::CouldBeFind(Npc* npc) {
  // The saved carry goes into the Clears param only after the way is known to be open, so an order
  // that passes this check has it set.
  if (!ownerTouched(this, npc)) return false;
  set(Param::Clears, carry);
  return true;
}

void CommandCutoff::DoAdd() {
  Thing* plant = get_OwnerThing();
  // Without a plant the base class does the adding; with one, the order is noted under its type
  // and the plant's name instead.
  if (!plant || !plant->def) return Command::DoAdd();
  PlayerNews::note(g_emTreasureBookCountKind::FinishedCMD, 1, {CommandType, plant->def->Name});
}

// --- Dirt ---

void CommandClean::show(bool dirty) {
  auto map = World::Instance->map.get();
  // Both signs must keep the same size: -10 when dirt appears and +10 when it goes leave the
  // cell's beauty as it was.
  map->AddBeauty(get_GridKey(), dirty ? -10 : 10);
  auto picture = Stage::Get().get_MapPicture();
  dirty ? picture->AddDust(get_GridKey()) : picture->RemoveDust(get_GridKey());
}

void CommandClean::updateRoom() {
  if (auto room = AreaMgr::Instance->roomAt(get_GridKey())) room->UpdateData(1);
}

void CommandClean::OnInit(const List<Value>&) {
  show(true);
  updateRoom();
}

void CommandClean::OnAfterLoad() {
  // Loading puts back beauty and picture, but does not update the room as OnInit does.
  if (get_OwnerThing()) show(true);
}

void CommandClean::OnFinished(bool did) {
  Command::OnFinished(did);
  show(false);
  updateRoom();
}

bool CommandClean::CheckRemoveAble() {
  auto weather = World::Instance->Weather.get();
  Thing* owner = get_OwnerThing();
  bool rains = weather && weather->CurWeather == g_emWeatherKind::Rain;
  const bool passes = Stepping::now() && MainManager::Instance && MainManager::Instance->passes();  // whoever asks
  // The roll stands last, so it is made only if all else allows the washing away. A weather weight
  // of 2 gives 2 * 0.005 = 0.01, one chance in a hundred for each check.
  return rains && passes && owner && !owner->AtRoom && !get_OnlyWorkOn() &&
         World::RandomRate(weather->CurWeatherWeight * 0.005f);
}

bool CommandClean::CouldBeFind(Npc* npc) { return npc->CheckKeyStayOK(get_GridKey()) && ownerEntered(this, npc); }

// --- Fields ---

bool CommandPlant::CouldBeFind(Npc* npc) {
  auto field = as<SpaceThing>(get_OwnerThing());
  if (!field) return false;  // a script has taken something else for one
  if (!ThingMgr::Instance->GetDef(g_emThingType::Plant, PlantName, /*lost=*/false)) return false;  // its mod is off
  auto grown = as<PlantThing>(field->get_CurThing());
  // Only a living plant of the wanted kind stops the sowing; a dead one or another kind leaves the
  // order open.
  if (grown && grown->def->Name == PlantName && grown->get_IsAlive()) return false;  // sown already
  return ownerEntered(this, npc);
}

}  // namespace Tolvaran

#include "work/orders/work_commands.inc"
