// What lies, burns and strikes on single cells.
#include "core/object/values_as.h"
#include "defs/thing_def.h"
#include "engine/app/random.h"
#include "engine/draw/pictures.h"
#include "map/enums/spread_kind.h"
#include "map/grid_mgr.h"
#include "things/plants/plant_thing.h"
#include "view/effects/crane_flight.h"
#include "view/effects/lightning_bolt.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"
#include "view/map/places.h"
#include "view/sound/map_sounds.h"

namespace Tolvaran {

using namespace Engine;

constexpr int LightningHit = 10002;

// Without a caster the shadow belongs to a room, under the id that RemoveGridShadow uses too. A
// plant's shadow has the size of its growth at the time of the call, so it has to be added again
// as the plant grows; that replaces the old one.
void MapRender::AddGridShadow(int key, Thing* caster) {
  if (!Shadow) return;
  if (!caster) return Shadow->AddGridShadow(key, ShadowRender::Rooms, 1, 2);
  const ThingDef& def = *caster->def;
  const auto plant = as<PlantThing>(caster);
  const Vec2 size = def.ShadowSize * (plant ? plant->growthSize() : 1);
  Shadow->AddGridShadow(key, caster->ID, size.x, size.y, def.TileID != 0);
}

void MapRender::RemoveGridShadow(int key, Thing* caster) {
  if (Shadow) Shadow->RemoveGridShadow(key, caster ? caster->ID : ShadowRender::Rooms);
}

void MapRender::AddDust(int key) {
  auto& dust = m_mapDust[key];
  if (dust || !root_) return;
  dust = make<MapSprite>();
  // Look and place all come from the key, so a cell gets the same dust whenever it is made: key
  // 100 gives picture 2, angle 5.6 and scale 1.1.
  int kind = 1 + key % 3;
  dust->sprite = Pictures::find("effect/dust" + std::to_string(kind));
  dust->layer = SortingLayer::PlantLow;
  dust->angle = float(key * 37 % 628) / 100;
  dust->scale = Vec2{1, 1} * (0.7f + float(key * 7 % 60) / 100);
  dust->color = {120, 100, 76, 150};
  dust->moveTo(toPicture(GridMgr::Inst->Grid2Pos(key)));
}

void MapRender::RemoveDust(int key) { m_mapDust.erase(key); }

void MapRender::OnSpreadChange(Thing*, const List<Value>& objs) {
  auto [spread, key, power] = valuesAs<g_emSpreadKind, int, int>(objs);
  showFire(key, power);
}

void MapRender::showFire(int key, int power) {
  if (!root_) return;
  // Dropping the entry lets go of the effect; a later power above 0 fetches another.
  if (power <= 0) return void(m_mapFire.erase(key));
  auto& fire = m_mapFire[key];
  if (!fire) fire = EffectPool::GetEffect("Effect/System/fire", GridMgr::Inst->Grid2Pos(key));
  // Power 1 gives scale 0.5, 2 gives 1, and 3 or more gives 1.5.
  fire->SetScale(0.5f + std::clamp(float(power - 1) * 0.5f, 0.f, 1.f));
}

void MapRender::AddXianHe() {
  if (root_ && MapCamera::Instance) CraneFlight::begin(root_, toPicture(MapCamera::Instance->get_Pos()), float(size_));
}

void MapRender::Strike(int key, float, float complexity) {
  Vec3 end = GridMgr::Inst->Grid2Pos(key);
  // The bolt starts 10 to 20 cells farther up the map and up to 10 to either side, so its slant
  // differs each time.
  Strike(end + Vec3(Random::range(-10.f, 10.f), Random::range(10.f, 20.f)), end, complexity);
}

void MapRender::Strike(Vec3 start, Vec3 end, float complexity, bool hit) {
  if (!root_) return;
  LightningBolt::strike(root_, toPicture(start), toPicture(end), complexity);
  // updateSky lets this fade within a quarter of a second.
  flash_ = 1;
  // Heard from where the camera is, wherever the bolt lands.
  if (MapCamera::Instance) MapSounds::play("sound/weather/thunder", toPicture(MapCamera::Instance->get_Pos()));
  if (hit) EffectPool::GetEffect(LightningHit, end, 2);
}

}  // namespace Tolvaran
