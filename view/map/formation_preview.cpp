/*
 * Draws a formation that unfolds by one clock: the seconds since begun_, divided by
 * SecondsPerLink, tell how many links the lines have come. The constructor turns the nodes into
 * places on the picture and hands draw() to a scene object, whose callback holds this preview, so
 * the destructor must destroy that object. places_, members_ and the shape's path lengths share
 * one index, the node's number.
 */
#include "view/map/formation_preview.h"

#include "engine/app/time.h"
#include "engine/draw/pictures.h"
#include "npc/npc.h"
#include "practice/formations/chain_lines.h"
#include "practice/formations/zhen_mgr.h"
#include "view/map/painted.h"
#include "view/map/places.h"
#include "view/npc/npc_look.h"

namespace Tolvaran {

using Engine::Affine, Engine::SortingLayer;

constexpr float SecondsPerLink = 0.4f, RingWidth = 3, RingSpin = 0.2f;

FormationPreview::FormationPreview(ZhenShape* shape, Vec3 core, float delay)
    : shape_(shape), begun_(Engine::Time::real() + delay) {
  for (auto& node : shape->nodes) places_.push_back(toPicture(core + ZhenMgr::offsetOf(node)));
  object_ = Painted::by(nullptr, [this](Engine::DrawQueue& queue) { draw(queue); });
}

FormationPreview::~FormationPreview() {
  if (object_) object_->destroyNow();
}

void FormationPreview::showMembers(const List<Ref<Npc>>& byNode) {
  members_.clear();
  for (auto& npc : byNode) {
    // A node without a member gets an empty entry too, or the later figures would slip to the
    // wrong nodes.
    auto& figure = members_.emplace_back();
    if (!npc) continue;
    figure = figureOf(*npc);
    figure->motion.playFrom("Practice", 0);
    figure->facing = 180;
  }
}

int FormationPreview::nodeAt(Vec2 picture) const {
  // The distance is compared squared, so the limit is a squared length as well. The first node
  // near enough wins, not the nearest.
  for (int i = 0; i < int(places_.size()); ++i)
    if (Vec2 way = places_[i] - picture; way.x * way.x + way.y * way.y < GameDefine::ZHEN_POS_CHECK_VALUE) return i;
  return -1;
}

// `reach`: how many links from the core the lines have come.
void FormationPreview::drawChains(Engine::DrawQueue& queue, float reach) const {
  // The link now being drawn, counted from 1: a reach of 2.3 makes this 3.
  const int growing = int(std::ceil(reach));
  ChainLines lines;
  for (auto& chain : shape_->chains) {
    std::vector<Vec2> points;
    for (int node : lines.next(chain, 0, growing)) points.push_back(places_[node]);
    if (points.size() < 2) continue;
    // While the chain still has a node of that number, its last piece is cut short: at a reach of
    // 2.3 the third link is drawn for 0.3 of its way. Later the chain stays whole.
    if (const Vec2 before = points[points.size() - 2]; growing < chain.Count())
      points.back() = before + (points.back() - before) * (reach - float(growing - 1));
    // Three strokes over each other, from wide and faint to thin and opaque, give the line a glow.
    for (auto [width, alpha] : {std::pair<float, uint8_t>{0.5f, 50}, {0.22f, 110}, {0.07f, 255}})
      queue.line(points, width, width, {150, 220, 255, alpha}, {150, 220, 255, alpha}, {SortingLayer::Marker, 1});
  }
}

void FormationPreview::draw(Engine::DrawQueue& queue) {
  const float seconds = float(Engine::Time::real() - begun_), reach = seconds / SecondsPerLink;
  // Seconds are negative until the delay has passed, and nothing is drawn so long.
  if (seconds < 0 || !shape_->chains) return;
  drawChains(queue, reach);

  // Links in the longest chain, one fewer than its nodes: five nodes make 4 links, which take 1.6
  // seconds.
  int farthest = 0;
  for (auto& chain : shape_->chains) farthest = std::max(farthest, chain.Count() - 1);
  for (int i = 0; i < int(places_.size()); ++i) {
    // A ring appears when the lines can have come to it: three links from the core, after 1.2
    // seconds.
    if (float(shape_->shortest_path_length[i]) > reach) continue;
    auto layer = [&](const char* picture, float width, Color32 colour, int order) {
      const Engine::Sprite* sprite = Engine::Pictures::find(picture);
      if (!sprite) return;
      const float scale = width / sprite->size().x;
      queue.add({.sprite = sprite,
                 .place = Affine::move(places_[i]) * Affine::turn(seconds * RingSpin) * Affine::scale(scale, scale),
                 .order = {SortingLayer::Marker, order},
                 .color = colour});
    };
    layer("effect/glow", RingWidth * 1.5f, {10, 24, 36, 255}, 2);
    layer("effect/rune", RingWidth, i == 0 ? Color32{255, 214, 128} : Color32{166, 222, 255}, 3);
    // Figures wait until the longest chain is whole. members_ may be empty or shorter than the
    // nodes, hence the check of its size.
    if (reach >= float(farthest) && i < int(members_.size()) && members_[i])
      members_[i]->draw(queue, places_[i] - Vec2{0, 0.3f}, {SortingLayer::Marker, 4});
  }
}

}  // namespace Tolvaran
