#include "view/effects/fabao_view.h"

#include "defs/game_define.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "fight/enums/fabao_mode.h"
#include "fight/fabao_base.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "things/item_thing.h"
#include "view/effects/fly_line_render.h"
#include "view/map/painted.h"
#include "view/map/sight.h"
#include "view/things/item_view.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr Vec2 OverGround{0, 0.6f};
constexpr float LongestGlide = 12;  // cells; one that wasn't watched is put at once

std::optional<Vec2> handOf(Npc* npc) {
  if (!npc || !npc->view) return {};
  return toPicture(npc->view->BonePos("Bip001 R Hand"));
}

}  // namespace

FabaoHelper::FabaoHelper(FabaoBase* treasure) : fabao(treasure) {
  ItemThing* item = fabao->FromItem;
  sprite_ = item ? ItemView::spriteOf(*item) : Pictures::get("res/sprs/item/sword");
  if (item) color_ = ItemView::colorOf(*item), shine_ = GameDefine::GetRateColor(item->get_Rate());
  object_ = Painted::by(nullptr, [this](DrawQueue& queue) { draw(queue); });
}

void FabaoHelper::Leave() {
  if (object_) object_->get<Painted>()->paint = {}, object_->destroy();
  object_ = nullptr;
  fabao = nullptr;
}

void FabaoHelper::SetNextPos(Vec3 pos, bool jump) {
  nextpos = toPicture(pos) + OverGround;
  if (std::exchange(placed_, true) && !jump && distance(at_, nextpos) < LongestGlide) return;
  at_ = nextpos;
  trail_.clear();
}

void FabaoHelper::SetTarget(Vec3 pos) { target = toPicture(pos); }

// From 10 on, the last digit is an element.
void FabaoHelper::SetTrailIndex(int index) {
  if (index >= 10) shine_ = GameDefine::GetElementColor(g_emElementKind(index % 10));
}

void FabaoHelper::glide(float dt) {
  if (dt <= 0) return;
  float share = std::min(dt * 20, 1.f);
  at_ += (nextpos - at_) * share;
  angle_ += std::remainder(nextang - angle_, 360.f) * share;
  for (Trace& trace : trail_) trace.age += dt;
  float longest = std::min((0.8f + 0.7f * height_) * traillength, 1.f);
  std::erase_if(trail_, [&](const Trace& trace) { return trace.age > longest; });
  if (trail_.empty() || distance(trail_.back().at, at_) > 0.05f) trail_.push_back({at_, 0});
}

void FabaoHelper::draw(DrawQueue& queue) {
  glide(Sight::gameDelta());
  if (!shown_ || !placed_) return;
  drawThread(queue);
  std::vector<Vec2> way;
  for (const Trace& trace : trail_) way.push_back(trace.at);
  drawShine(queue, way, 0.2f + 0.3f * height_, shine_, 0);
  float size = scale * (0.9f + 0.6f * height_);
  Affine place = Affine::move(at_) * Affine::scale(size, size);
  queue.add({Pictures::get("effect/glow"), place, {SortingLayer::Marker, -3}, shine_.withAlpha(0.5f)});
  // Items are drawn lying on the ground, and blades point up to the right.
  place = place * Affine::turn((angle_ + 45) / 57.29578f) * Affine::move({0, -0.25f});
  queue.add({sprite_, place, {SortingLayer::Marker, -2}, color_});
}

// It bends the more, the farther the treasure is.
void FabaoHelper::drawThread(DrawQueue& queue) const {
  using enum g_emFaBaoMode;
  Npc* owner = fabao->OwnerNpc;
  auto hand = handOf(owner);
  if (!led_ || !hand || owner->get_IsBoss() || fabao->LiveTime > 0) return;
  if (fabao->Mode != None && fabao->Mode != JointFabao) return;
  float reach = distance(*hand, at_), aim = distance(*hand, target);
  if (reach < 0.01f) return;
  float bend = std::max(std::sin(reach / 7 - 0.5f), 0.f), beyond = bend * std::clamp(aim / reach - 1, -5.f, 5.f);
  Vec2 first = *hand + (target - *hand) * (reach * bend / std::max(aim, 0.01f)), second = at_ + Vec2{beyond, beyond};
  std::array<Vec2, 20> thread;
  for (size_t i = 0; i < thread.size(); ++i) {
    float s = float(i) / float(thread.size()), r = 1 - s;
    thread[i] = *hand * (r * r * r) + first * (3 * r * r * s) + second * (3 * r * s * s) + at_ * (s * s * s);
  }
  drawShine(queue, thread, 0.07f, shine_.withAlpha(0.6f), 0.5f);
  auto zhen = fabao->Mode == JointFabao && !fabao->IsMirror ? ZhenMgr::Instance->GetZhen(owner) : nullptr;
  if (!zhen) return;
  for (auto& member : zhen->npcInZhen)
    if (auto theirs = handOf(member); theirs && member != zhen->coreNpc)
      drawShine(queue, std::array{*theirs, thread[8]}, 0.07f, shine_.withAlpha(0.6f), 0.5f);
}

// --- Clouds ---

void JieCloudView::SetPos(Vec3 pos) {
  pos_ = pos;
  if (!cloud) cloud = EffectPool::GetEffect("Effect/Practice/cloud", pos);
  cloud->Move2Pos(pos);
  if (bolt) bolt->Move2Pos(pos);
  if (FaithObj) FaithObj->Move2Pos(pos);
  SetP(gathered_);
}

void JieCloudView::SetMode(bool ofFaith) {
  FaithObj = ofFaith ? EffectPool::GetEffect("Effect/Practice/faithcloud", pos_) : nullptr;
}

void JieCloudView::SetP(float p) {
  gathered_ = std::clamp(p, 0.f, 1.f);
  if (cloud) cloud->SetColor({1, 1, 1, gathered_});
}

void JieCloudView::Begin(bool openbolt) {
  SetP(1);
  if (openbolt) bolt = EffectPool::GetEffect("Effect/Practice/bolts", pos_);
}

}  // namespace Tolvaran

#include "view/effects/fabao_view.inc"
