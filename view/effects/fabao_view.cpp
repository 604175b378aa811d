/*
 * Shows a treasure in flight by bringing what is seen a little nearer, at each drawing, to what
 * the game last asked for. The setters only store goals; draw first runs glide, which moves at_
 * and angle_ and records traces_, and then adds the thread, the trail, the rim, the light and the
 * picture itself. The trail and the thread both read at_ and clock_ or traces_, so glide has to
 * come first. Nothing is drawn before SetNextPos has placed the treasure once, nor after Leave.
 */
#include "view/effects/fabao_view.h"

#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "fight/enums/fabao_mode.h"
#include "fight/fabao_base.h"
#include "fight/fabao_data.h"
#include "game/define/game_define.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "things/item_thing.h"
#include "view/effects/fly_line_render.h"
#include "view/map/painted.h"
#include "view/map/sight.h"
#include "view/npc/npc_look.h"
#include "view/things/item_view.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr Vec2 OverGround{0, 0.6f};
// A ModScale of 5 gives size 1, and one of 10 gives size 2.
constexpr float UsualModScale = 5;
constexpr float LongestGlide = 12;      // cells; one that wasn't watched is put at once
constexpr Vec2 YinShadow{0.45f, 0.1f};  // where a fighter's other self stands

// Mixes the bits of n and keeps the lowest 16, so the result can be 0 but stays below 1. powerOf
// needs that to stay within its table.
float chance(uint32_t n) {  // 0 to 1, always the same
  n = (n ^ n >> 15) * 2654435761u;
  return float((n ^ n >> 13) & 0xffff) / 0x10000;
}

// The power of a formation's core shows in a colour that a treasure keeps.
Color powerOf(int id) {
  static constexpr Color Nine[] = {{0.55f, 0.85f, 1}, {1, 0.82f, 0.4f},  {0.6f, 1, 0.7f},
                                   {1, 0.55f, 0.45f}, {0.8f, 0.65f, 1},  {1, 0.65f, 0.85f},
                                   {0.5f, 1, 0.95f},  {0.95f, 0.95f, 1}, {1, 0.92f, 0.62f}};
  // The product is below 9, so the index runs from 0 to 8. An id of 1 gives a chance of about
  // 0.53, and 0.53 * 9 = 4.78 picks index 4.
  return Nine[size_t(chance(uint32_t(id)) * 9)];
}

}  // namespace

// The treasure may come from no item. Then it gets the picture of a sword, and colours and size
// keep the defaults of the header.
FabaoHelper::FabaoHelper(FabaoBase* treasure) : fabao(treasure) {
  ItemThing* item = fabao->FromItem;
  sprite_ = item ? ItemView::spriteOf(*item) : Ref(Pictures::get("res/sprs/item/sword"));
  if (item) shine_ = GameDefine::GetRateColor(item->get_Rate());
  if (item && item->GetEquptColor().a > 0) color_ = ItemView::colorOf(*item);  // others have colours of their own
  ThingDef* source = item && item->Fabao ? item->Fabao->get_OitemDef() : nullptr;
  if (source && source->ModScale > 0) size_ = source->ModScale / UsualModScale;
  power_ = powerOf(fabao->ID);
  // The paint function holds a bare `this`, so it must not outlive the helper; Leave takes it
  // away.
  object_ = Painted::by(nullptr, [this](DrawQueue& queue) { draw(queue); });
}

void FabaoHelper::Leave() {
  // The paint function is emptied before the object is destroyed, so that no drawing can still
  // reach this helper. A second call, such as the one from the destructor, finds object_ null and
  // passes over this.
  if (object_) object_->get<Painted>()->paint = {}, object_->destroy();
  object_ = nullptr;
  fabao = nullptr;
}

// The goal is stored in every case; what differs is whether the treasure glides there or is put
// there at once. The first call, a jump, and a gap of 12 cells or more put it at once: a goal 3
// cells away is glided to, one 20 cells away isn't.
void FabaoHelper::SetNextPos(Vec3 pos, bool jump) {
  nextpos = toPicture(pos) + OverGround;
  // The exchange stands first in the condition so that placed_ is set whatever the other tests
  // say.
  if (std::exchange(placed_, true) && !jump && distance(at_, nextpos) < LongestGlide) return;
  at_ = nextpos;
  // Old traces would draw a trail right across the gap that was jumped.
  traces_.clear();
}

void FabaoHelper::SetTarget(Vec3 pos) { target = toPicture(pos); }

// 0 to 4: the elements; 6 to 8: of none; from 10 on a shape of fine treasures, and an element as the last digit
void FabaoHelper::SetTrailIndex(int index) {
  using enum Trail;
  // Fine is indexed by the tens, Plain by what lies above 6. So 23 is a Coil of element 3, 7 is a
  // Twin without an element, and 57 is held at the last shape, Blossoms.
  constexpr Trail Plain[] = {Faint, Twin, Dust}, Fine[] = {Embers, Coil, Echoes, Blossoms};
  constexpr Color Silver{0.86f, 0.92f, 1};
  // Low numbers count the elements from 0 and are raised by one, while the last digit of a high
  // number is taken as it is. A result of 0 or less, as from 5, 8 or 20, means no element and
  // gives a silver tinted by shine_.
  int element = index >= 10 ? index % 10 : index < 5 ? index + 1 : 0;
  trailColor_ = element > 0 ? GameDefine::GetElementColor(g_emElementKind(element)) : lerp(Silver, shine_, 0.3f);
  trail_ = index >= 10 ? Fine[std::clamp(index / 10, 1, 4) - 1] : index < 6 ? Ribbon : Plain[std::min(index, 8) - 6];
  traces_.clear();
}

// In seconds. With a traillength of 0.3 a trace lives 0.24 s at height 0 and 0.45 s at full
// height; 5 s is the limit.
float FabaoHelper::longestTrace() const { return std::min((0.8f + 0.7f * height_) * traillength, 5.f); }

void FabaoHelper::glide(float dt) {
  // While no game time passes, the treasure and its trail stand still as they are.
  if (dt <= 0) return;
  clock_ += dt;
  // The share of the remaining gap that is closed now: a third at 60 frames per second, and all of
  // it from 0.05 s on. The limit of 1 keeps a slow frame from shooting past the goal.
  float share = std::min(dt * 20, 1.f);
  at_ += (nextpos - at_) * share;
  // The remainder lies between -180 and 180, so it turns the short way round: from 350 to 10 it
  // goes 20 forward, not 340 back.
  angle_ += std::remainder(nextang - angle_, 360.f) * share;
  for (Trace& trace : traces_) trace.age += dt;
  std::erase_if(traces_, [longest = longestTrace()](const Trace& trace) { return trace.age > longest; });
  // A treasure at rest adds no traces on the same spot, so its trail ages away behind it. New ones
  // go to the back, which keeps the list ordered from oldest to newest.
  if (traces_.empty() || distance(traces_.back().at, at_) > 0.05f) traces_.push_back({at_, 0, angle_});
}

// Items are drawn lying on the ground, and blades point up to the right.
Affine FabaoHelper::placeOf(Vec2 at, float angle, float size) const {
  // Applied from right to left: the picture is shifted, turned, scaled and only then moved to its
  // place. The other way round, the place itself would be turned and scaled.
  return Affine::move(at) * Affine::scale(size, size) * Affine::turn((angle + 45) / 57.29578f) *
         Affine::move({0, -0.25f});
}

void FabaoHelper::draw(DrawQueue& queue) {
  glide(Sight::gameDelta());
  // Checked after glide, so the clock runs on even while there is nothing to show.
  if (!placed_ || !fabao) return;
  drawThread(queue);
  // HideSpr hides the treasure and its trail, but the thread above is still drawn.
  if (!shown_) return;
  Npc* owner = fabao->OwnerNpc;
  bool ofCore = owner && owner->HasSpecialFlag(g_emNpcSpecailFlag::Is_ZhenCore);
  // Height alone takes the factor from 0.5 on the ground to 1.1 at full height.
  float size = size_ * scale * (0.5f + 0.6f * height_) * (ofCore ? 1.1f : 1);
  drawTrail(queue, size);
  // Swings between 0.7 and 1. The ID shifts the beat, so that treasures side by side don't pulse
  // together.
  float pulse = 0.85f + 0.15f * std::sin(clock_ * 7 + float(fabao->ID));
  // A bright rim and the light around it tell whose it is, in any turmoil.
  const Color side = owner ? Color(colorOfSide(*owner)) : lerp(trailColor_, Color{1, 1, 1}, 0.35f);
  // The rim is made of four copies in the side's colour, each moved a little aside. The picture
  // itself is added with a higher order and covers their middle.
  for (Vec2 aside : {Vec2{1, 0}, {0, 1}, {-1, 0}, {0, -1}})
    queue.add({.sprite = sprite_,
               .place = placeOf(at_ + aside * (0.07f * pulse), angle_, size),
               .order = {SortingLayer::Marker, -3},
               .color = side,
               .extra = {255, 100, 0, 0}});
  queue.add({.sprite = Pictures::get("effect/light"),
             .place = Affine::move(at_) * Affine::scale(size * 1.6f * pulse, size * 1.6f * pulse),
             .order = {SortingLayer::Marker, -4},
             .color = side});
  queue.add(
      {.sprite = sprite_, .place = placeOf(at_, angle_, size), .order = {SortingLayer::Marker, -2}, .color = color_});
}

// --- What it leaves behind ---

void FabaoHelper::drawTrail(DrawQueue& queue, float size) const {
  // A line needs two points, and a treasure at rest soon has only one trace left.
  if (traces_.size() < 2) return;
  std::vector<Vec2> way;
  for (const Trace& trace : traces_) way.push_back(trace.at);
  float width = 0.2f + 0.3f * height_;
  // Gives a copy of the way moved sideways by up to `swing`. With 0 turns it runs alongside;
  // otherwise it waves, and clock_ makes the waves travel.
  auto beside = [&](float swing, float turns) {
    std::vector<Vec2> other = way;
    for (size_t i = 0; i < way.size(); ++i) {
      // The direction is taken from the neighbours on both sides; at either end the point itself
      // stands in for the missing one.
      Vec2 along = (way[std::min(i + 1, way.size() - 1)] - way[i > 0 ? i - 1 : 0]).normalized();
      // From 0 at the treasure to 1 at the oldest trace. The lower limit avoids a division by zero
      // when the trail has no length.
      float age = traces_[i].age / std::max(longestTrace(), 0.01f);
      float bend = turns == 0 ? 1 : std::sin(turns * age - clock_ * 14);
      // The offset grows from nothing to its full size over the first third of the age, so the
      // strands meet at the treasure.
      other[i] += Vec2{-along.y, along.x} * (swing * bend * std::min(age * 3, 1.f));
    }
    return other;
  };
  // Cases that return are complete with their lines; those that break go on to drawPieces.
  switch (trail_) {
    case Trail::Ribbon: return drawShine(queue, way, width, trailColor_, 0);
    case Trail::Faint: return drawShine(queue, way, width * 0.55f, trailColor_.withAlpha(0.7f), 0);
    case Trail::Twin:
      for (float side : {-0.13f, 0.13f}) drawShine(queue, beside(side, 0), width * 0.4f, trailColor_, 0);
      return;
    case Trail::Coil:
      drawShine(queue, way, width * 0.5f, trailColor_.withAlpha(0.6f), 0);
      for (float side : {-0.26f, 0.26f}) drawShine(queue, beside(side, 15), width * 0.5f, trailColor_, 0);
      return;
    case Trail::Echoes:
      drawShine(queue, way, width * 0.6f, trailColor_.withAlpha(0.7f), 0);
      // Every third trace leaves an echo, and the newest three never do, which keeps the echoes
      // off the treasure. Ten traces give echoes at 0, 3 and 6.
      for (size_t i = 0; i + 3 < traces_.size(); i += 3) {
        float fresh = 1 - traces_[i].age / std::max(longestTrace(), 0.01f);
        queue.add({.sprite = sprite_,
                   .place = placeOf(traces_[i].at, traces_[i].angle, size * (0.6f + 0.4f * fresh)),
                   .order = {SortingLayer::Marker, -4},
                   .color = lerp(trailColor_, Color{1, 1, 1}, 0.3f).withAlpha(0.5f * std::max(fresh, 0.f)),
                   .extra = {0, 160, 0, 0}});
      }
      return;
    case Trail::Embers:
    case Trail::Blossoms: drawShine(queue, way, width * 1.2f, trailColor_.withAlpha(0.85f), 0); break;
    case Trail::Dust: break;
  }
  drawPieces(queue);
}

// The pieces of a treasure's trail drift away from where it flew.
void FabaoHelper::drawPieces(DrawQueue& queue) const {
  bool petals = trail_ == Trail::Blossoms, rises = trail_ == Trail::Embers;
  Sprite* picture = Pictures::get(petals ? "effect/petal" : rises ? "effect/light" : "effect/spark");
  for (const Trace& trace : traces_) {
    float fresh = 1 - trace.age / std::max(longestTrace(), 0.01f);
    // The lot comes from the place of the trace, which doesn't change, so each piece keeps its
    // size and direction from one frame to the next instead of flickering.
    auto lot = uint32_t(trace.at.x * 977) * 31 + uint32_t(trace.at.y * 977);
    // About three traces in five carry a piece.
    if (fresh <= 0 || chance(lot) > 0.6f) continue;
    Vec2 astray{chance(lot + 1) - 0.5f, chance(lot + 2) - 0.5f + (rises ? 0.9f : petals ? -0.4f : 0)};
    // Petals keep their size until they fade; light and sparks shrink with age.
    float size = (petals ? 0.26f : rises ? 0.2f : 0.24f) * (0.5f + chance(lot + 3)) * (petals ? 1 : fresh);
    queue.add({.sprite = picture,
               .place = Affine::move(trace.at + astray * (1.3f * (1 - fresh))) * Affine::scale(size, size) *
                        Affine::turn(chance(lot + 4) * 6.3f + trace.age * 5),
               .order = {SortingLayer::Marker, -3},
               .color = lerp(trailColor_, Color{1, 1, 0.9f}, fresh * 0.5f).withAlpha(std::min(fresh * 2, 1.f)),
               .extra = {0, uint8_t(petals ? 90 : 220), 0, 0}});
  }
}

// --- The thread ---

Vec2 FabaoHelper::handOf(Npc& npc) const {
  // The npc must have a view; isLed and the loop over the members check that before they call
  // this.
  Vec2 hand = toPicture(npc.view->BonePos("Bip001 R Hand"));
  // Only the owner's own hand is moved aside, not those of others who join in.
  return fabao->IsYin && &npc == fabao->OwnerNpc ? hand + YinShadow : hand;
}

bool FabaoHelper::isLed() const {
  using enum g_emFaBaoMode;
  Npc* owner = fabao->OwnerNpc;
  // These tests come first because drawThread then uses the owner and its view without asking
  // again.
  if (!led_ || !owner || !owner->view || owner->get_IsBoss() || fabao->LiveTime > 0) return false;
  auto aim = as<FabaoBase>(fabao->get_Target());
  return (fabao->Mode == None || fabao->Mode == JointFabao) && !(aim && aim->get_IsJieCloud());
}

// A treasure is led by a thread of light, which bends the more, the farther it is.
void FabaoHelper::drawThread(DrawQueue& queue) const {
  if (!isLed()) return;
  Npc& owner = *fabao->OwnerNpc;
  Vec2 hand = handOf(owner);
  float reach = distance(hand, at_), aim = distance(hand, target);
  // Below, the distance is a divisor, and the direction to the treasure needs a length.
  if (reach < 0.01f) return;
  // The thread is straight up to 3.5 cells and bends most at about 14.5. With the treasure at 10
  // cells and the target at 20, bend is about 0.8 and beyond is 0.8 * (20 / 10 - 1) = 0.8.
  float bend = std::max(std::sin(reach / 7 - 0.5f), 0.f), beyond = bend * std::clamp(aim / reach - 1, -5.f, 5.f);
  const Vec2 t = (target - hand).normalized(), p = (at_ - hand).normalized();
  // The two products are the cosine and sine of the angle from p to t, so the first control point
  // swings round the hand as the treasure strays from the line to its target.
  Vec2 first = hand + Vec2{t.dot(p), t.y * p.x - t.x * p.y} * (reach * bend), second = at_ + Vec2{beyond, beyond};
  std::array<Vec2, 20> thread;
  for (size_t i = 0; i < thread.size(); ++i) {
    float s = float(i) / float(thread.size()), r = 1 - s;
    // A cubic curve from the hand to the treasure, pulled by the two points between. s ends at
    // 0.95, just short of the treasure.
    thread[i] = hand * (r * r * r) + first * (3 * r * r * s) + second * (3 * r * s * s) + at_ * (s * s * s);
  }
  bool powerful = owner.HasSpecialFlag(g_emNpcSpecailFlag::Is_ZhenCore);
  if (powerful)
    drawShine(queue, thread, 0.2f, power_.withAlpha(0.9f), 0.5f);
  else
    queue.line(thread, 0.03f, 0.06f, Color(colorOfSide(owner)).withAlpha(0.35f),
               Color(colorOfSide(owner)).withAlpha(0.7f), {SortingLayer::Marker, -5});
  const bool isJoint = fabao->Mode == g_emFaBaoMode::JointFabao && !fabao->IsMirror;
  // A map that is being left is still drawn when there are no formations any more.
  auto zhen = isJoint && ZhenMgr::Instance ? ZhenMgr::Instance->GetZhen(&owner) : nullptr;
  // Without a formation the owner's thread is all. With one, the other members' lines join it at
  // thread[8], where s is 0.4.
  if (!zhen) return;
  for (auto& member : zhen->npcInZhen)
    if (member != zhen->coreNpc && member->view)
      drawShine(queue, std::array{handOf(*member), thread[8]}, 0.12f, power_.withAlpha(0.75f), 0.5f);
}

}  // namespace Tolvaran

#include "view/effects/fabao_view.inc"
