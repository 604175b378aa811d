/*
 * Turns a list of parts into textured quads and draws them in the pose of the moment. Changing a
 * part only marks the list; the next paint sorts the quads once for each facing, and later frames
 * just move their corners. A drawing call checks that the place is near the view, then stand fixes
 * facing, placement and bones, and paint reads them. Points and outline also use what stand left
 * behind, so they tell of the last stand and not of the motion's present pose.
 */
#include "engine/figures/figure.h"

#include "engine/draw/pictures.h"

namespace Tolvaran::Engine {
namespace {

// Indexed by facing, like the views of a part and the joints of a bone: front, back, side. The
// three orders must stay the same.
constexpr const char* endings[] = {"_f", "_b", "_s"};
constexpr float BlinkEvery = 4.4f, BlinkLasts = 0.2f;  // seconds

Shader* flat() {
  static Shader* const shader = Shader::find("Flat");
  return shader;
}

Sprite* pictureOf(const FigurePart& part, size_t facing) {
  Sprite* sprite = Pictures::find(part.picture + endings[facing]);
  return sprite ? sprite : Pictures::find(part.picture);
}

}  // namespace

Figure::Figure(const Skeleton& skeleton, const Motions& motions) : motion(skeleton, motions), skeleton_(&skeleton) {
  // Passed on from figure to figure, each starting 0.618 of a period after the one before: about
  // 2.72, then 1.04, then 3.76 seconds.
  static float next = 0;
  blink_ = next = std::fmod(next + BlinkEvery * 0.618f, BlinkEvery);  // a crowd doesn't blink as one
}

// The part goes to the end of the list, even when it replaces one. Among equal orders the later
// part is drawn on top, so setting a part again can bring it to the front.
void Figure::set(FigurePart part) {
  remove(part.slot);
  parts_.push_back(std::move(part));
  changed_ = true;
}

void Figure::remove(std::string_view slot) {
  std::erase_if(parts_, [&](const FigurePart& p) { return p.slot == slot; });
  changed_ = true;
}

void Figure::rebuild() {
  changed_ = false;
  // Only the human skeleton gives a head here. With -1 no quad counts as lying on the head, so
  // headSize does nothing for animals.
  const int head = skeleton_ == &Skeleton::human() ? skeleton_->find("Bip001 Head") : -1;
  for (size_t facing = 0; facing < 3; facing++) {
    std::vector<std::pair<int, Quad>> sorted;
    for (const FigurePart& part : parts_) {
      const Sprite* sprite = part.views[facing].order < 0 ? nullptr : pictureOf(part, facing);
      if (!sprite) continue;
      const Rect& r = sprite->rect();
      auto w = float(sprite->texture()->width()), h = float(sprite->texture()->height());
      const FigurePart::View& view = part.views[facing];
      // Trims lie within their garments, as shut lids do within the face, so the rim can leave
      // them out. Those on the head are kept.
      const bool isHem = head >= 0 && part.bone != head && part.slot.ends_with(" trim");
      const bool isInside = isHem || part.when == FigurePart::When::EyesShut;
      // Mirroring flips the corners about the pivot but not the texture coordinates: -0.1 to 0.3
      // becomes 0.1 to -0.3, which turns the picture round. The offset is added afterwards and
      // keeps its sign.
      float unit = 1 / sprite->pixelsPerUnit(), side = view.mirrored ? -1 : 1;
      float left = -sprite->pivot().x * unit, low = -sprite->pivot().y * unit;
      float right = left + r.width * unit, high = low + r.height * unit;
      float x0 = left * side + view.offset.x, x1 = right * side + view.offset.x;
      float y0 = low + view.offset.y, y1 = high + view.offset.y;
      float u0 = r.x / w, u1 = r.right() / w, v0 = r.y / h, v1 = r.bottom() / h;
      Quad quad{sprite->texture(),
                part.bone,
                part.when,
                part.bone >= 0 && part.bone == head,
                isInside,
                {Vec2{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}},
                {Vec2{u0, v0}, {u1, v0}, {u1, v1}, {u0, v1}},
                part.color};
      sorted.emplace_back(view.order, quad);
    }
    std::ranges::stable_sort(sorted, {}, [](const auto& entry) { return entry.first; });
    quads_[facing].clear();
    for (auto& [order, quad] : sorted) quads_[facing].push_back(quad);
  }
}

void Figure::advance(float seconds) {
  motion.advance(seconds);
  if (!motion.paused) blink_ = std::fmod(blink_ + seconds, BlinkEvery);
}

bool Figure::shows(FigurePart::When when) const {
  using enum FigurePart::When;
  if (when == Always) return true;
  // Blinking eyes are shut for the last 0.2 of each 4.4 seconds, while blink_ is above 4.2.
  if (when == EyesShut) return eyes == Eyes::Shut || (eyes == Eyes::Blinking && blink_ > BlinkEvery - BlinkLasts);
  return (when == Sitting) == motion.current().sits();
}

// The pose of the current movement, mirrored for the left-handed and changed for the lame.
Pose Figure::pose() const {
  // A copy: the changes below must not reach the player, which would carry them into its next
  // fade.
  Pose pose = motion.pose();
  if (leftHanded) skeleton_->mirror(pose);
  if (lame == BodySide::None || !motion.current().walks()) return pose;
  const int leg = skeleton_->find(lame == BodySide::Left ? "Bip001 L Thigh" : "Bip001 R Thigh");
  if (leg < 0) return pose;
  const float step = std::clamp(pose[size_t(leg)].swing / 34, -1.f, 1.f);  // -1: it carries the weight
  // With a swing of -34 the step is -1: the leg keeps -8.5, and the root sinks by 0.085, tilts by
  // 7 to one side and swings by -4. For a positive swing only the leg is changed.
  pose[size_t(leg)].swing *= 0.25f;
  pose[0].rise -= 0.085f * std::max(-step, 0.f);
  pose[0].spread += (lame == BodySide::Left ? 7.f : -7.f) * std::max(-step, 0.f);
  pose[0].swing -= 4 * std::max(-step, 0.f);
  return pose;
}

void Figure::stand(Vec2 place, float lift) {
  Turn turn = turnOf(facing);
  drawn_ = turn.facing;
  const float across = scale * girth;
  placed_ = {{turn.mirrored ? -across : across, 0}, {0, scale}, place + Vec2{0, lift}};
  skeleton_->place(pose(), turn.facing, bones_);
  // The head is scaled about the neck, so it stays on the shoulders. Dividing by girth cancels the
  // widening in placed_: at girth 1.25 the factor 0.8 brings the width back to 1. The height
  // matches neck in person.cpp.
  constexpr Vec2 Neck{0, 0.8f};
  head_ = Affine::move(Neck) * Affine::scale(headSize / girth, headSize) * Affine::move(-Neck);
}

void Figure::setSnow(float amount) {
  // Few steps, each with one material for all figures: they are still drawn together.
  constexpr int steps = 8;
  static auto& materials = *new std::array<Ref<Material>, steps + 1>;
  // Rounded to eighths: 0.3 becomes step 2, a value of 0.25. Step 0 keeps an empty material, and
  // draw then takes the plain shader.
  int step = int(std::lround(std::clamp(amount, 0.f, 1.f) * steps));
  auto& material = materials[size_t(step)];
  if (step > 0 && !material) {
    material = make<Material>("Sprites/Grass_Super_Test");
    material->setNumber(propertyId("_SnowValue"), float(step) / steps);
  }
  snowed_ = material;
}

bool Figure::isNear(const DrawQueue& queue, Vec2 place, float lift) const {
  Rect seen = queue.view().seen();
  // A margin for what reaches beyond the feet. Below the view, lift is added, since a lifted
  // figure can be seen while its place is not.
  float reach = 2.5f * scale;
  return place.x >= seen.x - reach && place.x <= seen.right() + reach && place.y >= seen.y - reach - lift &&
         place.y <= seen.bottom() + reach;
}

void Figure::draw(DrawQueue& queue, Vec2 place, const DrawOrder& order, float lift) {
  static Shader* const plain = Shader::find("Sprite");
  // Out of view nothing is placed, so points and outline stay as they were. Whoever needs them
  // regardless calls stand himself.
  if (!isNear(queue, place, lift)) return;
  stand(place, lift);
  if (shadow)
    if (Sprite* sprite = Pictures::find("npc/shadow")) {
      const float size = lift > 0 ? scale * shadowInAir : scale;
      queue.add({.sprite = sprite, .place = Affine::move(place) * Affine::scale(size, size), .order = order});
    }
  paint(queue, order, snowed_ ? snowed_->shader() : plain, snowed_, tint);
}

void Figure::drawShape(DrawQueue& queue, Vec2 place, const DrawOrder& order, float lift, Color32 color) {
  if (!isNear(queue, place, lift)) return;
  stand(place, lift);
  paint(queue, order, flat(), nullptr, color);
}

void Figure::drawRim(DrawQueue& queue, Vec2 place, const DrawOrder& order, float lift, float width, Color32 color) {
  if (!isNear(queue, place, lift)) return;
  stand(place, lift);
  paint(queue, order, flat(), nullptr, color, {{width, 0}, {-width, 0}, {0, width}, {0, -width}});
}

void Figure::paint(DrawQueue& queue, const DrawOrder& order, Shader* shader, const Material* material, Color32 dye,
                   std::initializer_list<Vec2> copies) {
  if (changed_) rebuild();
  const bool shapeOnly = shader == flat();
  static std::vector<Vertex> vertices;
  static std::vector<uint32_t> triangles;
  Texture* texture = nullptr;
  auto flush = [&] {
    queue.add({shader, texture, material}, vertices, triangles, order);
    vertices.clear();
    triangles.clear();
  };
  for (const Quad& quad : quads_[size_t(drawn_)]) {
    if (!shows(quad.when) || (quad.isInside && copies.size() > 1)) continue;
    // A batch holds one texture. Quads are not regrouped by texture, as that would break their
    // order from back to front; the flush after the loop sends the last batch.
    if (quad.texture != texture) flush();
    texture = quad.texture;
    Affine moved = quad.bone < 0 ? placed_ : placed_ * bones_[size_t(quad.bone)];
    if (quad.onHead) moved = moved * head_;
    Color32 color = shapeOnly ? dye : times(quad.color, dye);
    const std::array corners{moved * quad.at[0], moved * quad.at[1], moved * quad.at[2], moved * quad.at[3]};
    for (Vec2 beside : copies) {
      auto first = uint32_t(vertices.size());
      for (size_t i = 0; i < 4; i++) vertices.push_back({corners[i] + beside, quad.uv[i], color});
      triangles.insert(triangles.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
  }
  flush();
}

void Figure::drawPortrait(Texture& target) const {
  static DrawQueue queue;
  Figure posed = *this;
  posed.motion.playFrom("Idle", 0);
  posed.facing = 180;
  posed.scale = 1;
  posed.shadow = false;
  posed.eyes = Eyes::Open;
  for (BodySide hand : {BodySide::Right, BodySide::Left}) posed.setTool("", hand);
  // Must come before point, which reads the bones placed here.
  posed.stand({});
  Vec2 middle = posed.point("Bip001 Head") - Vec2{0, 0.04f};
  queue.begin({.center = middle,
               .size = 0.42f,
               .width = target.width(),
               .height = target.height(),
               .background = {0, 0, 0, 0}});
  posed.draw(queue, {}, {});
  queue.finish(&target);
}

Vec2 Figure::point(std::string_view name) const {
  const Skeleton::Point* point = skeleton_->point(name);
  if (!point || size_t(point->bone) >= bones_.size()) return placed_ * Vec2{0, 0.6f};
  return placed_ * (bones_[size_t(point->bone)] * point->at[size_t(drawn_)]);
}

Rect Figure::outline() const {
  if (bones_.empty()) return {};
  constexpr float Far = std::numeric_limits<float>::infinity();
  Vec2 low{Far, Far}, high{-Far, -Far};
  for (const Quad& quad : quads_[size_t(drawn_)])
    if (quad.bone >= 0 && shows(quad.when))
      for (Vec2 corner : quad.at) {
        const Vec2 at = placed_.direction(bones_[size_t(quad.bone)] * corner);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
      }
  // With no quad shown, low is still infinite and above high.
  if (low.x > high.x) return {};
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace Tolvaran::Engine
