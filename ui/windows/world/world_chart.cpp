/*
 * Keeps the world picture's zoom and position, and turns locations in the world's measure into
 * positions on the panel. Dragging, the wheel and centreOn all end in SetMapPosition, which limits
 * the position and moves the land and the three layers above it together. A zoom also goes through
 * fit, which resizes the land and calls onZoom so that the owner can place its markers again. Both
 * callbacks must be set before input or fit can reach them, since they are called without a test.
 */
#include "ui/windows/world/world_chart.h"

#include "engine/draw/pictures.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_map.h"
#include "ui/windows/world/wnd_world.h"

namespace Tolvaran {

namespace {
constexpr float WorldWidth = 2528, WorldHeight = 1580;
constexpr float ZoomPerDistance = 0.8f, DistancePerWheelStep = 0.15f;
constexpr float LongestClick = 6;  // units; a longer way is a drag
}  // namespace

void WorldChart::Init(UI::InGame::UI_panel_WorldMap* panel) {
  panel_ = panel;
  auto& land = *panel->land();
  land.set_opaque(true);
  land.onTouchBegin().set([this](UI::Event* event) {
    pointer_ = panel_->fromGlobal(event->position);
    dragged_ = 0;
  });
  land.onTouchMove().set([this](UI::Event* event) {
    // The exchange stores the new pointer position while giving the old one, so each move adds
    // only its own step.
    Vec2 now = panel_->fromGlobal(event->position), way = now - std::exchange(pointer_, now);
    // Sums the length of the path, not the distance from its start: 4 units right and 4 back make
    // 8, which is a drag.
    dragged_ += std::hypot(way.x, way.y);
    SetMapPosition(at_ + way);
  });
  land.onClick().set([this] {
    if (dragged_ <= LongestClick) onClickLand();
  });
  panel->on(UI::EventType::Wheel).set([this](UI::Event* event) {
    zoomAbout(panel_->fromGlobal(event->position), event->wheel * DistancePerWheelStep);
  });
}

// From farthest away the picture just covers the screen.
float WorldChart::scale() const {
  // For a view of 1264 by 790 both ratios are 0.5; lastscale 0.8 gives a scale of 0.5, and
  // lastscale 1 gives 0.625.
  return std::max(view().x / WorldWidth, view().y / WorldHeight) * lastscale / FarthestZoom;
}

void WorldChart::fit() {
  panel_->land()->setSize(WorldWidth * scale(), WorldHeight * scale());
  SetMapPosition(at_);
  onZoom();
}

void WorldChart::SetMapPosition(Vec2 position) {
  // The left edge never gets right of 0 and the right edge never left of the view's, so no empty
  // border shows.
  at_.x = std::max(std::min(position.x, 0.f), view().x - WorldWidth * scale());
  at_.y = std::max(std::min(position.y, 0.f), view().y - WorldHeight * scale());
  for (Element* layer :
       std::initializer_list<Element*>{panel_->land(), panel_->m_Lines, panel_->m_Places, panel_->m_Npcs})
    layer->setPosition(at_.x, at_.y);
}

void WorldChart::ChangeMapSize(float distance) { zoomAbout(view() * 0.5f, distance); }

void WorldChart::zoomAbout(Vec2 point, float distance) {
  if (Wnd_World::LockSize) return;
  float before = lastscale;
  lastscale = std::clamp(before + ZoomPerDistance * distance, FarthestZoom, NearestZoom);
  // Keeps the spot under the point where it is: its distance from the map's corner grows by the
  // same factor as the scale. The limits applied in fit may still shift it at the borders.
  at_ = point - (point - at_) * (lastscale / before);
  fit();
}

void WorldChart::centreOn(Vec2 location) { SetMapPosition(view() * 0.5f - location * scale()); }

void WorldChart::cover(Element* part, const Str& picture) const {
  Engine::Sprite *piece = Engine::Pictures::find(picture.sv()), *whole = Engine::Pictures::find("icon/map/world");
  if (!piece || !whole) return;
  float units = WorldWidth * scale() / whole->size().x;
  Vec2 size = piece->size();
  part->set_icon(picture);
  Vec2 corner = piece->pivot() / piece->pixelsPerUnit();  // from the lower left of the piece
  // Pivots count upwards from the bottom, the panel downwards from the top. A piece of size (4, 3)
  // with its corner at (-1, 5) and 100 units lands at (100, 200).
  part->setPosition(-corner.x * units, (corner.y - size.y) * units);
  part->setSize(size.x * units, size.y * units);
}

void WorldChart::put(Element* marker, Vec2 location, Vec2 offset) const {
  // Leaves out at_, because the layer that holds the marker is moved by it already.
  Vec2 middle = location * scale() + offset;
  marker->setPosition(std::round(middle.x - marker->get_width() / 2), std::round(middle.y - marker->get_height() / 2));
}

}  // namespace Tolvaran
