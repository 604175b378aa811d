/*
 * Keeps a small picture of the current map in step with the world. OnUpdate counts two timers
 * down: ground and dots are read again about five times a second, the fog once a second. paint()
 * draws the dots stored by then but asks the camera itself, so the frame doesn't wait for a timer.
 * ClickMap() goes the other way, from a point on the glass to a cell for the camera. Cells count y
 * upwards and the glass downwards, so both ways flip it.
 */
#include "ui/windows/hud/panel_mini_map.h"

#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "engine/draw/canvas.h"
#include "game/enums/game_mode.h"
#include "map/fog_of_war.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"

namespace Tolvaran {

namespace {

Color32 colorOf(Npc& npc) {
  if (npc.Camp == g_emFightCamp::Enemy) return {255, 70, 50};
  if (npc.Camp == g_emFightCamp::Friend) return {120, 235, 130};
  if (npc.Camp != g_emFightCamp::Player) return {190, 175, 140};
  // Only the player's own camp gets this far; a disciple who is a visitor turns out white.
  return npc.get_IsDisciple() && !npc.get_IsVistor() ? Color32{255, 215, 90} : Color32{255, 255, 255};
}

bool isOnMap(Npc& npc) {
  return npc.AtG && npc.IsValid && !npc.IsCorpse && !npc.HasSpecialFlag(g_emNpcSpecailFlag::MapExploring) &&
         !npc.HasSpecialFlag(g_emNpcSpecailFlag::EnterFightMapReal);
}

bool inSight(Npc& npc) {
  return isOnMap(npc) && !npc.HasSpecialFlag(g_emNpcSpecailFlag::FLAG_INVISIBLE_THING) &&
         (npc.get_InLight() || npc.get_IsWarningAttacker());
}

void show(UI::Loader& loader, Engine::Texture* texture) {
  auto shown = loader.get_texture();
  if (!shown || shown->sprite->texture() != texture)
    loader.set_texture(make<UI::Picture>(make<Engine::Sprite>(texture)));
}

}  // namespace

// Dots and frame are painted, not placed: moving them lays nothing out.
Panel_MiniMap::Panel_MiniMap(UI::InGame::UI_MiniMap* panel) : Panel(panel) {
  auto& glass = *panel->m_camera;
  glass.painter = [this](Engine::Canvas& canvas, Vec2 size) { paint(canvas, size); };
  glass.onTouchBegin().add([this](UI::Event* event) { ClickMap(event); });
  glass.onTouchMove().add([this](UI::Event* event) { ClickMap(event); });
}

void Panel_MiniMap::OnUpdate(float dt) {
  if ((fogIn_ -= dt) <= 0) {
    fogIn_ = 1;
    UpdateUpTexture();
  }
  if ((udpatedt -= dt) > 0) return;
  udpatedt = 0.2f;
  updateGround();
  updateDots();
}

void Panel_MiniMap::updateGround() {
  auto render = MapRender::Instance;
  if (render && render->MiniMap && render->MiniMap->Undertex) show(*Panel->picture(), render->MiniMap->Undertex);
}

void Panel_MiniMap::UpdateUpTexture() {
  Map& map = *currentMap();
  bool foggy = map.Fog && map.Fog->Run && !isFogOff() && World::Instance->GameMode != g_emGameMode::Build;
  Panel->m_up->set_visible(foggy);
  if (!foggy) return;
  bool fits = fog_ && fog_->width() == map.Size;
  // The new count is stored even if the size doesn't fit. Pixels are written again only after a
  // change in the fog or for a map of another size.
  if (std::exchange(fogShown_, map.Fog->changes()) == map.Fog->changes() && fits) return;
  if (!fits) fog_ = make<Engine::Texture>(map.Size, map.Size);
  auto& cells = map.Fog->values();
  for (int key = 0; key < int(cells.size()); ++key) {
    // Untouched ground is hidden entirely. Elsewhere half the value is the opacity, up to 64: 100
    // gives 50, 200 gives 64.
    int dark = cells[key] == FogOfWar::Untouched ? 255 : std::min(cells[key] / 2, 64);
    fog_->setPixel(key % map.Size, key / map.Size, Color32(16, 22, 26, uint8_t(dark)));
  }
  fog_->apply();
  show(*Panel->m_up, fog_);
}

void Panel_MiniMap::updateDots() {
  const auto before = std::exchange(dots_, {});
  for (auto& npc : currentMap()->Things->m_lisNpcs) {
    // Who is in sight gets a fresh dot. Who has left it but is still on the map keeps the old one,
    // place and colour included.
    if (inSight(*npc))
      dots_.push_back({npc->ID, npc->Pos.xy(), colorOf(*npc)});
    else if (auto old = std::ranges::find(before, npc->ID, &Dot::id); old != before.end() && isOnMap(*npc))
      dots_.push_back(*old);
  }
}

void Panel_MiniMap::paint(Engine::Canvas& canvas, Vec2 size) const {
  if (!currentMap() || !MapCamera::Instance) return;
  float unit = size.x / float(currentMap()->Size);
  auto place = [&](Vec2 at) {
    // The half leads to the middle of a cell. On a glass of 200 by 200 for 100 cells a side, unit
    // is 2 and cell (10, 10) lands at (21, 179).
    return Vec2{std::clamp((at.x + 0.5f) * unit, 0.f, size.x), std::clamp(size.y - (at.y + 0.5f) * unit, 0.f, size.y)};
  };
  for (auto& dot : dots_) canvas.fill({place(dot.at).x - 1.5f, place(dot.at).y - 1.5f, 3, 3}, dot.color);

  auto root = UI::Root::instance();
  float reach = MapCamera::Instance->get_OSize();
  // The minus makes `from` the upper left corner, since place() turns the higher y into the
  // smaller one. Its clamping cuts the frame off at the edge of the glass.
  Vec2 middle = MapCamera::Instance->get_Pos().xy(), half{reach * root->get_width() / root->get_height(), -reach};
  Vec2 from = place(middle - half), to = place(middle + half);
  canvas.outline({from.x, from.y, to.x - from.x, to.y - from.y}, 1.3f, {255, 248, 232, 230});
}

void Panel_MiniMap::ClickMap(UI::Event* event) {
  if (!MapCamera::Instance) return;
  auto& glass = *Panel->m_camera;
  Vec2 at = glass.fromGlobal(event->position);
  float unit = glass.get_width() / float(currentMap()->Size);
  MapCamera::Instance->LockAtThing(nullptr);
  // Undoes place(): with the same sizes, a touch at (21, 179) gives cell (10, 10) again.
  MapCamera::Instance->LookPos({at.x / unit - 0.5f, (glass.get_height() - at.y) / unit - 0.5f, 0});
}

}  // namespace Tolvaran

#include "ui/windows/hud/panel_mini_map.inc"
