/*
 * Draws tiny moving things over the visible cells without storing any of them. For each cell
 * draw() takes fixed pseudo-random numbers from chance() and lets weather, ground, season and
 * daylight decide what appears there, if anything. momentOf() then turns the game clock into a
 * place and a phase, so everything stands still while that clock does.
 */
#include "view/map/small_life.h"

#include "defs/terrain_def.h"
#include "engine/draw/pictures.h"
#include "map/areas/area_mgr.h"
#include "map/enums/season.h"
#include "map/map.h"
#include "map/running.h"
#include "map/terrain_data.h"
#include "view/map/sight.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float FarthestCamera = 15;

float chance(int key, int salt) {  // 0 to 1, always the same
  uint32_t n = uint32_t(key) * 2654435761u + uint32_t(salt) * 40503u;
  n = (n ^ n >> 15) * 2246822519u;
  return float((n ^ n >> 13) & 0xffff) / 0x10000;
}

// One of a cell's recurring appearances: where it is this time, how far it has come, and how clear it is
struct Moment {
  Vec2 at;
  float t, alpha;
};

// Each cell starts at its own offset, and the whole part of rounds picks a new place every time.
// With 3 seconds a round, a clock of 7.5 and an offset of 0.25, rounds is 2.75: t is 0.75, the
// salts are 4 and 101, and alpha has fallen to about 0.71.
Moment momentOf(int key, Vec2 corner, float seconds) {
  float rounds = Sight::gameTime() / seconds + chance(key, 1), t = rounds - std::floor(rounds);
  return {corner + Vec2{chance(key, 2 + int(rounds)), chance(key, 99 + int(rounds))}, t, std::sin(t * 3.1416f)};
}

}  // namespace

void SmallLife::draw(DrawQueue& queue) const {
  Map* map = currentMap();
  if (!map || !map->Terrain || queue.view().size > FarthestCamera) return;
  Sprite *glow = Pictures::get("effect/glow"), *ring = Pictures::get("effect/ring"),
         *petal = Pictures::get("effect/petal");
  auto put = [&](Sprite* sprite, Vec2 at, Vec2 size, Color color, SortingLayer layer, bool flipped = false) {
    queue.add({.sprite = sprite,
               .place = Affine::move(at) * Affine::scale(size.x, size.y),
               .order = {layer, -5},
               .color = color,
               .flipX = flipped});
  };
  auto visit = [&](int key, Vec2 corner) {
    using enum SortingLayer;
    // One number decides everything about a cell. In full rain those below 0.2 get rings, in half
    // as much rain those below 0.1; water glints in the rest up to 0.5, and one dry cell in forty
    // has life.
    float lot = chance(key, 0);
    if (lot > 0.5f || AreaMgr::Instance->roomAt(key)) return;
    if (lot < rain * 0.2f) {
      Moment m = momentOf(key, corner, 0.6f);
      return put(ring, m.at, Vec2{0.34f, 0.17f} * m.t, {1, 1, 1, 0.7f * (1 - m.t)}, PlantLow);
    }
    if (TerrainDef* ground = map->Terrain->GetTerrain(key); ground && ground->get_IsWater()) {
      Moment m = momentOf(key, corner, 3);
      return put(glow, m.at + Vec2{m.t * 0.3f, 0}, {0.5f, 0.07f}, {1, 1, 1, 0.7f * m.alpha}, PlantLow);
    }
    if (lot > 0.025f || rain > 0 || season == g_emSeason::Winter) return;
    Moment m = momentOf(key, corner, 9);
    Vec2 astray{std::sin(m.t * 11 + lot * 900) * 0.7f, std::sin(m.t * 17) * 0.4f};
    // Fully clear as soon as the sine passes a third, so it fades in and out within about a second
    // of the nine.
    float clear = std::min(m.alpha * 3, 1.f);
    if (daylight < 0.3f) {
      if (season != g_emSeason::Summer || !Sight::sees(m.at)) return;
      put(glow, m.at + astray, {0.17f, 0.17f}, {0.85f, 1, 0.4f, clear * (0.6f + 0.4f * std::sin(m.t * 50))}, Marker);
    } else if (season != g_emSeason::Summer) {
      Color color = season == g_emSeason::Spring ? Color{1, 0.8f, 0.86f, clear} : Color{0.9f, 0.55f, 0.16f, clear};
      put(petal, m.at + Vec2{m.t * 3 + astray.x * 0.5f, 2 - m.t * 3}, {0.2f * std::cos(m.t * 25), 0.2f}, color,
          Default);
    } else if (lot < 0.008f) {
      float open = 0.05f + 0.1f * std::abs(std::sin(m.t * 110));
      for (float side : {-1.f, 1.f})
        put(petal, m.at + astray * 2 + Vec2{side * open * 0.4f, 0}, {open, 0.2f}, {1, 0.95f, 0.6f, clear}, Default,
            side < 0);
    }
  };
  Rect seen = queue.view().seen();
  int side = GridMgr::Inst->Size;
  // Petals drift up to three cells to the right, so the loop starts farther out on the left. The
  // limits of the map keep every key valid.
  for (int y = std::max(int(seen.y) - 2, 0); y < std::min(int(seen.bottom()) + 2, side); ++y)
    for (int x = std::max(int(seen.x) - 3, 0); x < std::min(int(seen.right()) + 2, side); ++x)
      visit(x + y * side, {float(x), float(y)});
}

}  // namespace Tolvaran
