// What is seen around a figure: shield, aura, the sword that it flies on, the links of its formation.
#include "engine/draw/pictures.h"
#include "game/stage/effect_ids.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/npc.h"
#include "practice/enums/gong_kind.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "view/effects/fly_line_render.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr int UsualShield = 90011, Clash = 10000, OneGodBall = 90027, MostGodBalls = 9;
constexpr float ShieldStays = 1, HurtFades = 0.3f;  // seconds
constexpr const char* Spine = "Bip001 Spine";

int yinYangOf(Npc& npc) {
  GongDef* gong = npc.get_IsDisciple() && npc.get_Practice() ? npc.get_Practice()->get_Gong() : nullptr;
  return gong ? gong->YinYang : 0;
}

}  // namespace

// --- Shield and hits ---

bool NpcView::CheckShield() {
  Npc& me = npc();
  if (Shield || !figure_ || me.get_IsBoss() || me.get_LingV() <= 0) return bool(Shield);
  int own = me.get_Practice() ? me.get_Practice()->ShieldID : 0;
  if (own >= 0) Shield = EffectPool::BindEffect(own > 0 ? own : UsualShield, GetBip(Spine));
  return bool(Shield);
}

void NpcView::OpenShield() { shieldHeld_ = CheckShield(); }

void NpcView::CloseShield() {
  shieldHeld_ = false;
  leavetime = ShieldStays;
}

void NpcView::ShieldHit(Vec3 from, bool effect) {
  if (CheckShield()) leavetime = ShieldStays;
  if (effect && !npc().get_InZhen()) EffectPool::GetEffect(Clash, from + Vec3(0, height_), 2);
}

// The first value tells whether the blow came through.
void NpcView::OnFightBodyBeHit(const List<Value>& objs) {
  if (!objs.empty() && !objs[0].toBool()) return ShieldHit(get_Pos());
  hurt_ = 1;
}

void NpcView::updateFight(float dt) {
  hurt_ = std::max(hurt_ - dt / HurtFades, 0.f);
  if (!Shield) return;
  leavetime = std::max(leavetime - dt, 0.f);
  Shield->SetScale(1 + std::max(leavetime - 0.85f * ShieldStays, 0.f));  // it swells under a blow
  if (!shieldHeld_ && leavetime == 0) Shield = {};
}

void NpcView::SendViewMessage(const Str& name, const Value& value) {
  if (name != "fight") return;
  split_ = value.toBool() && yinYangOf(npc()) > 0 && npc().HasSpecialFlag(g_emNpcSpecailFlag::FLAG_YINYANGSPILT);
  replay_ = true;
}

// --- Cultivation ---

void NpcView::UpdateGongEffect(bool yt) {
  using enum g_emGongStageLevel;
  Npc& me = npc();
  if (!figure_) return;
  bool shines = me.get_IsDisciple() && me.get_Practice() && me.get_GongKind() != g_emGongKind::Body &&
                !me.get_IsPuppet() && (yt || me.get_IsAlive());
  g_emGongStageLevel level = shines ? me.get_Practice()->get_GongStateLevel() : None;
  if (std::exchange(lastgonglevel, level) == level && level != God2) return;
  GodBall.clear();
  GongEffect = {};
  if (level == Dan1 || level == Dan2)
    GongEffect =
        EffectPool::BindEffect(level == Dan1 ? EffectId::GoldenCoreGlow : EffectId::RipeCoreGlow, GetBip(Spine));
  if (level == God && person_) {
    int halo = yinYangOf(me) == 1 ? 90034 : me.GetLogicSex() == g_emNpcSex::Female ? 90032 : 90031;
    GongEffect = EffectPool::BindEffect(halo, object_);
  }
  if (level != God2) return;
  GongEffect = EffectPool::BindEffect(EffectId::MethodGlow, object_);
  int balls = std::min(me.get_Practice()->GodCount, MostGodBalls);
  for (int i = 0; i < balls; ++i) {
    auto ball = EffectPool::BindEffect(OneGodBall, GetBip(Spine));
    if (ball->player) ball->player->turned = float(i) / float(balls);
    GodBall.emplace_back(ball);
  }
}

// --- Drawn with the figure ---

void NpcView::drawExtras(DrawQueue& queue) {
  if (!thing_ || !figure_) return;
  if (npc().get_InZhen()) drawZhenLink(queue);
  if (!figure_->visible) return;
  Vec3 feet = object_->position();
  Figure& figure = figure_->figure;
  auto put = [&](Sprite* sprite, Vec2 offset, Vec2 size, float back, Color color) {
    queue.add({sprite,
               Affine::move(feet.xy() + Vec2{0, figure_->lift} + offset * figure.scale) * Affine::scale(size.x, size.y),
               {SortingLayer::Standing, 0, feet.z + back},
               color});
  };
  Vec2 ahead{std::sin(figure.facing / 57.29578f), std::cos(figure.facing / 57.29578f)};
  if (load_) put(load_, {ahead.x * 0.3f, 0.36f}, {0.72f, 0.72f}, ahead.y > 0.7f ? 0.02f : -0.02f, loadColor_);
  if (flyobj && person_ && !Horseview)
    put(Pictures::get("effect/sword"), {}, {ahead.x < 0 ? -1.1f : 1.1f, 1.1f}, 0.02f, {1, 1, 1, 1});
  else if (flyobj)
    put(Pictures::get("effect/cloud"), {0, Horseview ? height_ - figure_->lift : 0}, {1.5f, 0.6f}, 0.02f,
        {0.3f, 0.3f, 0.36f, 1});
  if (!split_) return;
  Color32 own = std::exchange(figure.tint, Color32{10, 10, 16, 220});
  figure.draw(queue, feet.xy() + Vec2{0.45f, 0.1f}, {SortingLayer::Standing, 0, feet.z + 0.03f}, figure_->lift);
  figure.tint = own;
}

// From its node back along the chain to the next that somebody holds
void NpcView::drawZhenLink(DrawQueue& queue) const {
  Zhen* z = ZhenMgr::Instance ? ZhenMgr::Instance->GetZhen(&npc()) : nullptr;
  auto core = z && z->coreNpc ? as<NpcView>(z->coreNpc->view.get()) : nullptr;
  int member = core ? z->aryZhenNpcId.IndexOf(thing_->ID) : -1;
  if (member < 0) return;
  ZhenShape& shape = *z->shape;
  int count = shape.nodes.Count(), node = (count - z->nCoreNpcIdx + member) % count;
  if (node >= shape.shortest_chain_idx.Count() || shape.shortest_chain_idx[node] < 0) return;
  List<int> chain = shape.chains[shape.shortest_chain_idx[node]];
  Vec2 base = core->at_ + core->modelOffset_.xy() + Vec2{0, core->height_};
  std::vector<Vec2> points;
  for (int i = chain.IndexOf(node); i >= 0; --i) {
    points.push_back(base + ZhenMgr::offsetOf(shape.nodes[chain[i]]).xy());
    int holder = z->aryZhenNpcId[(chain[i] + z->nCoreNpcIdx) % count];
    if (chain[i] != node && holder > 0 && !z->IsNodeNpcBroken(holder)) break;
  }
  drawShine(queue, points, 0.14f, {0.6f, 0.85f, 1, 0.8f}, 1);
}

}  // namespace Tolvaran
