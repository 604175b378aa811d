/*
 * Gives each cell one shadow tile, made from all casters listed there. Adding or removing a caster
 * works the tile out again, while setSun shifts and fades the whole layer without touching single
 * cells.
 */
#include "view/map/shadow_render.h"

#include "view/map/places.h"

namespace Tolvaran {

using namespace Engine;

constexpr int ShadowTile = 50, RoundShadowTile = 51;
constexpr float DarkestAt = 2;                          // height
constexpr float Indoors = 0.2f, BesidesPainted = 0.3f;  // what is no tile has a shadow in its picture already

ShadowRender::ShadowRender(int size) : tiles_(make<TileLayer>(size, TileSet::named("mark"))) {
  tiles_->order = {SortingLayer::Ground, 7};
}

void ShadowRender::AddGridShadow(int key, int id, float w, float h, bool solid) {
  auto& casters = m_ShadowDatas[key];
  // A caster counts once for each cell, so adding it again replaces its old size.
  std::erase_if(casters, [&](auto& caster) { return caster.id == id; });
  casters.push_back({id, w, h, solid});
  UpdateShadow(key);
}

void ShadowRender::RemoveGridShadow(int key, int id) {
  if (std::erase_if(m_ShadowDatas[key], [&](auto& caster) { return caster.id == id; })) UpdateShadow(key);
}

void ShadowRender::UpdateShadow(int key) {
  float widest = 0, highest = 0;
  bool solid = false;
  for (auto& caster : m_ShadowDatas[key]) {
    // Width and height may come from different casters.
    widest = std::max(widest, caster.width);
    // A room of height 2 counts as 0.4 and gets an opacity of 0.084; a solid caster of that height
    // gets the full 0.42.
    const float share = caster.id == Rooms ? Indoors : caster.solid ? 1 : BesidesPainted;
    highest = std::max(highest, caster.height * share);
    solid |= caster.solid;
  }
  int x = key % tiles_->size(), y = key / tiles_->size();
  tiles_->set(x, y, highest <= 0 ? 0 : solid ? ShadowTile : RoundShadowTile);
  tiles_->setScale(x, y, widest);
  tiles_->setColor(x, y, Color(0.03f, 0.05f, 0.12f, 0.42f * std::min(highest / DarkestAt, 1.f)));
}

// In few steps: the ground is drawn anew at each.
void ShadowRender::setSun(float hour, float strength) {
  // Moves in steps of two hours: 12 gives 0.14, 18 gives 0.56 and 6 gives -0.28.
  float side = std::clamp(std::round((hour - 10) / 2) * 0.14f, -0.42f, 0.56f);
  tiles_->origin = CellMiddle + Vec2{side, -0.36f};
  // Four steps from 0.4 to 1, so some shadow stays at strength 0.
  tiles_->tint = Color(1, 1, 1, 0.4f + 0.6f * std::round(strength * 3) / 3);
}

}  // namespace Tolvaran

#include "view/map/shadow_render.inc"
