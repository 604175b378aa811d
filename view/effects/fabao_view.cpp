#include "view/effects/fabao_view.h"

#include "defs/game_define.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "fight/fabao_base.h"
#include "things/item_thing.h"
#include "view/map/places.h"
#include "view/things/thing_view.h"

namespace Tolvaran {

using namespace Engine;

FabaoHelper::FabaoHelper(FabaoBase* fabao) {
  ItemThing* item = fabao ? fabao->FromItem.get() : nullptr;
  sprite_ = make<MapSprite>();
  sprite_->layer = SortingLayer::Marker;
  sprite_->order = -2;
  Str path = item ? (item->TexPath.empty() ? item->def->TexPath : item->TexPath) : Str();
  sprite_->sprite = Pictures::get(path.empty() ? Str("res/sprs/item/sword") : variantOf(path, 0));
  trail_ = SceneObject::create("trail")->add<LineRenderer>();
  trail_->sortingLayer = SortingLayer::Marker;
  trail_->order = -3;
  trail_->startWidth = 0.02f;
  trail_->endWidth = 0.22f;
  Color color = item ? GameDefine::GetRateColor(item->get_Rate()) : Color{1, 1, 1, 1};
  trail_->startColor = color.withAlpha(0);
  trail_->endColor = color.withAlpha(0.7f);
}

void FabaoHelper::SetNextPos(Vec3 pos, bool jump) {
  if (!sprite_) return;
  if (jump) way_.clear();
  sprite_->offset = {0, height_};
  sprite_->moveTo(toPicture(pos));
  way_.push_back(toPicture(pos) + Vec2{0, height_});
  follow();
}

// The trail is as long as it may be, counted from the treasure backwards.
void FabaoHelper::follow() {
  float length = 0;
  size_t first = way_.size() - 1;
  while (first > 0 && length < trailLength_) {
    length += distance(way_[first], way_[first - 1]);
    --first;
  }
  way_.erase(way_.begin(), way_.begin() + long(first));
  if (!trail_) return;
  trail_->points.clear();
  for (Vec2 at : way_) trail_->points.push_back({at.x, at.y, 0});
}

void FabaoHelper::SetNextAng(float ang) {
  if (sprite_) sprite_->angle = -ang / 57.29578f;
}

void FabaoHelper::SetScale(float scale) {
  if (sprite_) sprite_->scale = {scale, scale};
}

void FabaoHelper::SetLineEnable(bool on) {
  if (trail_) trail_->setEnabled(on);
}

void FabaoHelper::setShown(bool shown) {
  if (sprite_) sprite_->visible = shown;
}

void FabaoHelper::Leave() {
  sprite_ = nullptr;
  if (trail_) trail_->object()->destroy();
  trail_ = nullptr;
}

// --- Clouds ---

JieCloudView::JieCloudView() {
  for (int i = 0; i < 5; ++i) {
    auto cloud = make<MapSprite>();
    cloud->sprite = Pictures::get("effect/cloud");
    cloud->layer = SortingLayer::Marker;
    cloud->order = -4;
    cloud->offset = {float(i - 2) * 1.1f, 4 + float(i % 2) * 0.5f};
    cloud->flipX = i % 2;
    clouds_.push_back(cloud);
  }
  SetP(0);
}

void JieCloudView::SetPos(Vec3 pos) {
  for (auto& cloud : clouds_) cloud->moveTo(toPicture(pos));
}

void JieCloudView::SetP(float p) {
  for (auto& cloud : clouds_) {
    cloud->scale = Vec2{1, 1} * (1 + p);
    cloud->color = Color{0.35f, 0.36f, 0.45f, std::clamp(p, 0.f, 1.f) * 0.9f};
  }
}

}  // namespace Tolvaran

#include "view/effects/fabao_view.inc"
