// Where a figure is seen, and which way it looks.
#include "defs/building_data.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "engine/app/time.h"
#include "engine/tween/tween.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/has_tag.h"
#include "view/map/map_render.h"
#include "view/map/sight.h"
#include "view/npc/npc_view.h"
#include "view/things/building_view.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float GlideAtMost = 1.5f;  // cells
constexpr float StepsPerSecond = 15;
constexpr float SeatHeight = 0.22f;
constexpr float FightDepth = 2.2f;  // cells; as far behind each other are those who fight
constexpr float FallenDepth = 1.2f;
constexpr float ACellBefore = 1.1f;  // cells; whoever is no farther behind a person is hidden

// Turned by at most `most` degrees, the shorter way round.
float turned(float from, float to, float most) {
  float way = std::remainder(to - from, 360.f);
  return std::abs(way) <= most ? to : from + std::copysign(most, way);
}

bool isWalled(int x, int y) {
  const Map* map = currentMap();
  const int key = GridMgr::Inst->P2Key(x, y);
  if (!map || !GridMgr::Inst->KeyVaild(key)) return false;
  auto building = as<BuildingThing>(map->Things->GetThingAtGrid(key, g_emThingType::Building));
  return !map->CheckGridWalkAble(key) || (building && building->def->Building->IsDoor > 0);
}

// How far before its place a fighter is drawn: the beast that he fights doesn't hide him, but a wall below him does.
// Whoever only makes room for others, and so is seen beside his place, doesn't vanish behind the house next to it.
float beforeBeasts(Vec2 at) {
  constexpr float Reach = 0.3f;  // to either side
  for (int row = int(at.y) - 1; float(row + 1) > at.y - FightDepth; --row)
    if (isWalled(int(at.x - Reach), row) || isWalled(int(at.x + Reach), row)) return at.y - float(row + 1);
  return FightDepth;
}

}  // namespace

// Shields, treasures and the glow of formations leave fighters free, unless something stands before these. Whoever
// flies is above trees and roofs.
bool NpcView::isBeforeEffects() const {
  const Npc& me = npc();
  if (!isInFight() || me.get_IsBoss() || me.get_IsPart()) return false;
  const bool isUnderRoof = MapRender::Instance && MapRender::Instance->roofOver(at_) > 0;
  return height_ >= 1 || (seenThrough_ == 0 && !isUnderRoof && beforeBeasts(at_) == FightDepth);
}

void NpcView::place(Vec2 at) {
  at_ = at;
  if (!object_) return;
  const Vec2 seen = at + modelOffset_.xy() + Vec2{aside_, 0};
  Vec2 feet = seen + Vec2{0, Foot};
  float before = npc().InBuilding ? 0.9f : 0.05f;  // of the bed or the chair
  const Motion& motion = figure_->figure.motion.current();
  if (person_ && npc().isFighting()) before += beforeBeasts(at);
  if (person_ && motion.name() == "Die") before += overBeasts_;
  if (!person_ && motion.name() == "Die") before -= FallenDepth;  // nor does it hide him once it lies before him
  if (npc().InBuilding && (motion.sits() || motion.name() == "Sleep")) feet.y += SeatHeight;
  if (npc().InBuilding && motion.name() == "Lie") {
    Vec2 foot = BuildingView::placeOn(npc().InBuilding->GetObstacle());
    feet.y = foot.y + 0.05f;
    before = at.y - foot.y + 0.05f;
  }
  object_->setPosition({feet.x, feet.y, depthAt(at.y) - before});
  extras_.moveTo(seen + Vec2{0, height_});
}

Rect NpcView::bodySeen() const {
  constexpr float Breadth = 0.6f;  // of a person
  if (!figure_ || !person_) return body_;
  const Vec2 head = toPicture(get_HeadPos()) - toPicture(get_Pos()) - Vec2{0, Foot + height_};
  return {head.x - Breadth / 2, 0, Breadth, head.y};
}

Vec3 NpcView::get_Pos() const { return toWorld(at_ + modelOffset_.xy() + Vec2{aside_, 0}); }

// Beds, chairs and workshops keep everybody in his place. On a training ground people stand about.
bool NpcView::givesWay() const {
  const Npc& me = npc();
  const bool hasItsPlace = me.InBuilding && !hasTag(me.InBuilding, "BasePractice");
  return figure_->visible && !carriedBy_ && !hasItsPlace && !me.IsCorpse && !me.get_IsBoss() && !me.get_IsPart() &&
         !me.get_InZhen();
}

// How much room it takes on the map, from its left to its right. It keeps that for a while, or whoever stands beside a
// beast would be pushed about by each of its movements.
float NpcView::breadth() {
  constexpr float Person = 0.7f, Beast = 0.9f;               // of how far its outline reaches
  constexpr float Shrinks = 0.1f;                            // cells in a second
  const float body = 2 * std::max(-body_.x, body_.right());  // its head is farther from its feet than its tail
  const float own =
      person_ ? Person * (npc().isFighting() ? figure_->figure.scale : 1) : std::max(Person, Beast * body);
  const float both = rides_ && Horseview ? std::max(own, Beast * Horseview->figure.outline().width) : own;
  return breadth_ = std::max(both, breadth_ - Shrinks * Sight::gameDelta());
}

// A figure that makes room for others
struct NpcView::Standing {
  static constexpr float InAFight = 2.8f;  // cells; it gives way so far

  NpcView* view;
  float width;
  bool fights, flies, walks, idles;
  float aside = 0, most = InAFight;  // in its fight
  float left = 0, right = 0;         // how far it gives way outside of fights, once somebody has pushed it

  void push(float way) {
    constexpr float InTheCell = 0.45f;
    constexpr float ByAWall = 0.2f;  // or in a doorway, where he would vanish in the wall
    if (way == 0) return;
    if (!fights && left == 0) {
      const int x = int(view->at_.x), y = int(view->at_.y);
      left = isWalled(x - 1, y) ? ByAWall : InTheCell;
      right = isWalled(x + 1, y) ? ByAWall : InTheCell;
    }
    aside = fights ? aside + way : std::clamp(aside + way, -left, right);
  }

  bool crosses() const { return walks && std::abs(std::remainder(view->targetdir, 180.f)) > 45; }

  // Whoever walks or flies past the others doesn't make room; those who go together do, and so do fighters, who dart
  // about each other all the time.
  bool isWith(const Standing& other) const {
    constexpr float Alike = 60;  // degrees
    if (fights && other.fights) return true;
    if (flies != other.flies) return false;
    if (view->person_ != other.view->person_ && !crosses() && !other.crosses()) return true;
    return walks == other.walks &&
           (!walks || std::abs(std::remainder(view->targetdir - other.view->targetdir, 360.f)) < Alike);
  }

  // Animals are so low that people hide them from a cell before them: only who crosses their way is past them at once.
  // People who stand about hide each other from there, too, such as a party that has just arrived.
  float depthTo(const Standing& other) const {
    constexpr float Depth = 0.3f;  // cells
    if (fights && other.fights) return FightDepth;
    const bool isBehind = view->at_.y > other.view->at_.y;
    const NpcView *front = isBehind ? other.view : view, *back = isBehind ? view : other.view;
    const bool hides = front->person_ && (!back->person_ || (idles && other.idles));
    return hides ? ACellBefore : Depth;
  }

  // The left one first. Whoever is seen on the left stays there while they dart about each other, until they are a
  // body's width past. Of those who stand about, the front ones do, so that pairs stand as pairs.
  static std::vector<std::pair<Standing*, Standing*>> neighboursIn(std::vector<Standing>& all) {
    constexpr float Widest = 4;  // cells
    std::ranges::sort(all, {}, [](const Standing& one) {
      return std::tuple(one.view->at_.x + one.view->aside_ / 2, one.idles ? one.view->at_.y : 0, one.view->thing_->ID);
    });
    std::vector<std::pair<Standing*, Standing*>> found;
    for (size_t i = 0; i < all.size(); ++i)
      for (size_t j = i + 1; j < all.size(); ++j) {
        const Vec2 way = all[j].view->at_ - all[i].view->at_;
        if (way.x >= Widest + 2 * InAFight) break;  // so far, as the order isn't that of their places
        if (all[i].isWith(all[j]) && std::abs(way.y) < all[i].depthTo(all[j])) found.emplace_back(&all[i], &all[j]);
      }
    return found;
  }
};

// Many may stand in one cell, and in a fight one behind the other. Their figures make room for each other, as far as
// their cell reaches; fighters give way farther, so that one sees who strikes whom.
void NpcView::keepApart() {
  std::vector<Standing> all;
  for (NpcView* view : allnpcviews) {
    if (!view->figure_ || !view->thing_) continue;
    const Motion& motion = view->figure_->figure.motion.current();
    const bool fights = view->npc().isFighting();
    const bool stays = view->standsAbout_ || motion.idles() || view->npc().InBuilding;
    view->standsAbout_ = !fights && !motion.walks() && !motion.lies() && stays;
    if (view->givesWay())
      all.push_back({view, view->breadth(), fights, view->aloft_ > 0 && !fights, motion.walks(), view->standsAbout_});
    else
      view->glideAside(0);
  }
  const auto neighbours = Standing::neighboursIn(all);
  for (int pass = 0; pass < 8; ++pass)
    for (auto [left, right] : neighbours) {
      const float way = right->view->at_.x + right->aside - left->view->at_.x - left->aside;
      const float both = left->width + right->width, lacks = std::max(both / 2 - way, 0.f);
      left->push(-lacks * left->width / both), right->push(lacks * right->width / both);
    }
  // A large fight is drawn closer together. Others elsewhere aren't.
  for (Standing& one : all) one.most = std::max(one.most, std::abs(one.aside));
  for (bool spreads = true; std::exchange(spreads, false);)
    for (auto [left, right] : neighbours) {
      if (!left->fights || !right->fights || left->most == right->most) continue;
      left->most = right->most = std::max(left->most, right->most);
      spreads = true;
    }
  for (Standing& one : all) one.view->glideAside(one.fights ? one.aside * Standing::InAFight / one.most : one.aside);
}

void NpcView::glideAside(float aside) {
  constexpr float Hurry = 5, Fastest = 4;                           // of the way in a second; cells in a second
  const bool appears = !std::exchange(wasSeen_, figure_->visible);  // maybe while time stands still
  if (aside_ == aside) return;
  const float way = aside - aside_, part = std::min(Hurry * Sight::gameDelta(), 1.f);
  const float farthest = Fastest * Sight::gameDelta();
  aside_ = appears || std::abs(way) < 0.01f ? aside : aside_ + std::clamp(way * part, -farthest, farthest);
  place(at_);
}

// Whoever lies where an animal stands is drawn before it, or nobody would find him. People step aside.
void NpcView::showFallen() {
  constexpr float HeadToFoot = 1.5f;  // cells
  std::vector<NpcView*> fallen, beasts;
  for (NpcView* view : allnpcviews) {
    if (!view->figure_ || !view->thing_ || !view->givesWay()) continue;
    const bool isDown = view->figure_->figure.motion.current().name() == "Die";
    if (isDown == view->person_) (isDown ? fallen : beasts).push_back(view);
  }
  for (NpcView* view : fallen) {
    float before = 0;
    for (NpcView* beast : beasts) {
      const Vec2 way = view->at_ - beast->at_;
      if (way.y > -ACellBefore && way.y < ACellBefore && std::abs(way.x) < (HeadToFoot + beast->breadth_) / 2)
        before = std::max(before, way.y + 0.1f);
    }
    if (std::exchange(view->overBeasts_, before) != before) view->place(view->at_);
  }
}

// On its way it glides from step to step; farther it is put at once.
void NpcView::SetPostion(Vec3 pos) {
  Vec2 target = toPicture(pos);
  if (_needCatchPos && distance(target, at_) < GlideAtMost) return;
  _needCatchPos = false;
  place(target);
}

// Seen there first, and then on the way to where it really is.
void NpcView::SetFakeViewPosition(Vec3 pos) {
  if (distance(toPicture(pos), at_) > GlideAtMost) place(toPicture(pos));
  _needCatchPos = true;
}

void NpcView::UpdateLateMove(float dt) {
  if (!_needCatchPos) return;
  Vec2 target = toPicture(thing_->Pos), way = target - at_;
  float left = way.length(), speed = std::max(npc().GetSpeed(), 0.5f);
  float step = Time::scale() * dt * speed + std::max(0.f, left - speed / StepsPerSecond);
  _needCatchPos = left > step;
  place(_needCatchPos ? at_ + way * (step / left) : target);
}

void NpcView::SetModelOffset(Vec3 offset) {
  modelOffset_ = offset;
  place(at_);
}

void NpcView::Face2Pos(Vec3 pos, bool im, bool) {
  Vec2 way = pos.xy() - thing_->Pos.xy();
  Face2Pos(way.length() < 1e-4f ? 180 : std::atan2(way.x, way.y) * 57.29578f, im);
}

void NpcView::Face2Pos(float ang, bool im) {
  if (std::exchange(targetdir, ang) != ang) stood_ = 0;
  if (figure_ && (std::exchange(fristface, false) || im)) figure_->figure.facing = ang;
}

// Whoever sleeps or meditates shows his face, fighters look at each other, and nobody stands with his back to us for
// long; great beasts never do. A fallen animal lies on its side, and seen from the front it would seem to stand.
void NpcView::turn() {
  constexpr float Lingers = 2;  // seconds
  const Motion& current = figure_->figure.motion.current();
  const std::string& motion = current.name();
  bool resting = person_ && (motion == "Sleep" || motion == "Lie" || motion == "Practice");
  stood_ = current.idles() ? stood_ + Sight::gameDelta() : 0;
  bool away = std::abs(std::remainder(targetdir, 360.f)) < 60, great = npc().get_IsBoss();
  float wanted = targetdir, &facing = figure_->figure.facing;
  if (!person_ && motion == "Die") {
    facing = std::remainder(facing, 360.f) < 0 ? 270 : 90;
    return;
  }
  Npc* him = foe();
  auto his = him ? as<NpcView>(him->view.get()) : nullptr;
  const Vec2 toHim = his ? his->at_ + Vec2{his->aside_ - aside_, 0} - at_ : Vec2();
  const bool isBeside = std::abs(toHim.x) > std::abs(toHim.y) && std::abs(toHim.x) < 6;
  if (!great && std::abs(toHim.x) > 0.3f && (isBeside || toHim.length() < 2))
    wanted = toHim.x < 0 ? 270 : 90;
  else if (resting || (away && person_ && stood_ > Lingers))
    wanted = 180;
  else if (away && (great || stood_ > Lingers))
    wanted = std::remainder(targetdir, 360.f) < 0 ? 270 : 90;
  float way = std::abs(std::remainder(wanted - facing, 360.f));
  facing = turned(facing, wanted, (10 + 20 * std::min(way / 180, 1.f)) * (great ? 0.3f : 1));
}

void NpcView::RotHandleScale(float v, float d) {
  Ref<NpcView> keep = this;
  Tween::value<float>(size_, v, d, [keep](float now) { keep->size_ = now; });
}

}  // namespace Tolvaran
