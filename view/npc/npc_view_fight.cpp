// What is seen around a figure: shield, aura, the sword that it flies on, the links of its formation.
#include "core/object/values_as.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "engine/draw/pictures.h"
#include "engine/visual/light.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/stage/effect_ids.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/where_seen.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_effects.h"
#include "view/effects/fly_line_render.h"
#include "view/map/sight.h"
#include "view/npc/npc_aura.h"
#include "view/npc/npc_look.h"
#include "view/npc/npc_view.h"
#include "view/overlay.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float ShieldStays = 1, ShieldShakes = 0.4f, HurtFades = 0.3f;  // seconds
constexpr const char* Spine = "Bip001 Spine";

int yinYangOf(Npc& npc) {
  GongDef* gong = npc.get_IsDisciple() && npc.get_Practice() ? npc.get_Practice()->get_Gong() : nullptr;
  return gong ? gong->YinYang : 0;
}

g_emElementKind elementOf(Npc& npc) {
  return npc.get_Practice() ? npc.get_Practice()->gongElement() : g_emElementKind::None;
}

}  // namespace

// --- Shield and hits ---

// Great beasts have one that shows when they are hit. Others show the one that they raise on purpose.
bool NpcView::CheckShield(bool held) {
  if (!thing_) return false;
  Npc& me = npc();
  if (Shield || !figure_ || me.get_IsBoss() || me.get_LingV() <= 0 || !(held || me.get_IsEliteEnemy()))
    return bool(Shield);
  int own = me.get_Practice() ? me.get_Practice()->ShieldID : 0;
  if (own >= 0) Shield = EffectPool::BindEffect(own > 0 ? own : EffectId::UsualShield, GetBip(Spine));
  return bool(Shield);
}

void NpcView::OpenShield() { shieldHeld_ = CheckShield(true); }

void NpcView::CloseShield() {
  shieldHeld_ = false;
  if (Shield) shakeShield();
}

// After the shake the shield vanishes, unless it is held open.
void NpcView::shakeShield() {
  if (!CheckShield()) return;
  shake_ = ShieldShakes;
  if (!shieldHeld_) leavetime = ShieldStays;
}

void NpcView::ShieldHit(Vec3 from, bool effect) {
  if (!thing_) return;
  shakeShield();
  if (effect && !npc().get_InZhen()) EffectPool::GetEffect(EffectId::TreasureStrikes, from + Vec3(0, height_), 2);
}

void NpcView::OnFightBodyBeHit(const List<Value>& objs) {
  Npc& me = npc();
  auto [through, where] = valuesAs<bool, Value>(objs);
  Vec3 at = where.isNull() ? Vec3() : where.to<Vec3>();
  at = whereSeen(me) + (at == Vec3() ? Vec3(0, height_ + 0.2f) : at - me.get_ViewPos());
  if (me.get_IsBoss() || me.get_IsPart() || me.get_IsEliteEnemy()) {
    EffectPool::GetEffect(EffectId::TreasureStrikes, at, 2);
    shakeShield();
  } else if (!through) {
    ShieldHit(at - Vec3(0, height_));
  } else if (!me.get_InZhen()) {
    EffectPool::GetEffect(EffectId::Sparks, at, 2);
  }
  if (through) hurt_ = 1;
}

Npc* NpcView::foe() const { return npc().isFighting() ? as<Npc>(npc().FightBody->get_Target()) : nullptr; }

void NpcView::updateFight(float dt) {
  hurt_ = std::max(hurt_ - dt / HurtFades, 0.f);
  // Body cultivators are so fast in a fight that the eye keeps seeing them where they were.
  const bool blurs = npc().isFighting() || npc().HasSpecialFlag(g_emNpcSpecailFlag::BrokenNeck);
  const Vec2 feet = object_->position().xy();
  trail_ = blurs && distance(trail_, feet) < 4 ? lerp(trail_, feet, std::min(5 * dt, 1.f)) : feet;
  if (!Shield) return;
  const float whole = figure_->figure.scale * (person_ ? 1 : 1.4f);
  shake_ = std::max(shake_ - dt, 0.f);
  Shield->SetScale(whole * (1 + 0.2f * (shake_ / ShieldShakes) * std::cos((ShieldShakes - shake_) * 60)));
  if (shieldHeld_ || leavetime <= 0) return;
  leavetime = std::max(leavetime - dt, 0.f);
  if (leavetime == 0) Shield = {};
}

void NpcView::SendViewMessage(const Str& name, const Value& value) {
  if (name == "fight") {
    replay_ = true;
  } else if (name == "gesture") {
    gesture(value.toText());
  } else if (name == "leap for") {  // seconds
    leap(float(value.toDouble()), false);
  } else if (name == "leap") {  // at somebody who flies
    leap_ = {.seconds = 0.25f, .height = flyHeight(), .strikes = true};
  } else if (name == "bind") {  // a part that follows a place on the whole body
    auto wholeAndBone = value.to<List<Value>>();
    auto whole = wholeAndBone.Count() > 1 ? as<Npc>(wholeAndBone[0].toObject()) : nullptr;
    if (auto view = whole ? as<NpcView>(whole->view.get()) : nullptr)
      carriedBy_ = view->GetBip(wholeAndBone[1].asText());
  }
}

// --- Cultivation ---

void NpcView::UpdateGongEffect(bool yt) {
  if (!figure_) return;
  auto level = yt || npc().get_IsAlive() ? auraLevelOf(npc()) : g_emGongStageLevel::None;
  if (std::exchange(lastgonglevel, level) == level && level != g_emGongStageLevel::God2) return;
  aura_.clear();
  if (level != g_emGongStageLevel::None) aura_ = auraOf(npc(), *figure_);
}

// Called for the ascended, too.
void NpcView::OnChangeToCorpse() {
  aura_.clear();
  lastgonglevel = {};
}

// --- Drawn with the figure ---

void NpcView::drawExtras(DrawQueue& queue) {
  if (!thing_ || !figure_) return;
  if (npc().get_InZhen()) drawZhenLink(queue);
  if (!figure_->visible) return;
  drawVessel(queue);
  drawRim(queue);
  drawLooks(queue);
  if (!load_) return;
  const Vec3 feet = object_->position();
  const float angle = figure_->figure.facing / 57.29578f, size = figure_->figure.scale;
  const Vec2 hands = Vec2{std::sin(angle) * 0.3f, 0.36f} * size + Vec2{0, figure_->lift};
  queue.add({load_,
             Affine::move(feet.xy() + hands) * Affine::scale(0.72f, 0.72f),
             {figure_->sortingLayer, 0, feet.z + (std::cos(angle) > 0.7f ? 0.02f : -0.02f)},
             loadColor_});
}

// The colours of the names below them
static Color rimOf(Npc& npc) {
  constexpr Color32 Foe{255, 90, 99}, Guest{90, 225, 255}, Wild{255, 205, 110}, Dead{170, 170, 170};
  if (npc.get_IsPlayerThing()) return {1, 1, 1};
  if (npc.get_IsDeath()) return Dead;
  return npc.get_IsEnemyThing() ? Foe : npc.get_IsSmartRace() ? Guest : Wild;
}

bool NpcView::isFoe() const { return npc().get_IsEnemyThing() && !npc().get_IsDeath(); }

// In a formation only its core fights, with the power of all.
bool NpcView::isInFight() const { return npc().isFighting() || npc().get_InZhen(); }

// Above the fog all is black, and behind a tree all is pale: a rim shows where a figure ends. Foes always have theirs,
// and in a fight everybody, so that it is seen who is who, and who is selected.
// Animals are low and have the colours of fields and woods: they would be missed there.
void NpcView::drawRim(DrawQueue& queue) {
  const bool isSmall = !person_ && !npc().get_IsBoss();
  const float strength = isSmall || isFoe() || isInDark() || isInFight() ? 1 : seenThrough_;
  if (strength <= 0) return;
  constexpr Color32 Selected{255, 214, 92}, Dark{16, 32, 60};
  const Vec3 feet = object_->position();
  const float least = 1.4f / queue.view().pixelsPerUnit();  // or it is lost from afar
  const float wide = std::max(0.035f * figure_->figure.scale, least);
  auto rim = [&](float width, float back, Color color) {
    figure_->figure.drawRim(queue, feet.xy(), {figure_->sortingLayer, 0, feet.z + back}, figure_->lift, width,
                            color.withAlpha(0.9f * strength * alpha_));
  };
  const bool isOurs = npc().get_IsPlayerThing() && isInFight();
  const float own = isOurs ? 1.5f * wide : wide;
  rim(own, 0.006f, rimOf(npc()));
  if (thing_->IsSelected && !Overlay::get().isHidden())
    rim(own + std::max(0.042f, least), 0.007f, Selected);
  else if (isOurs)  // white alone is lost on light ground
    rim(own + least, 0.007f, Dark);
}

// Fighters are seen at night, too, also when they are up in the air, and so is whoever is selected, with the mark
// below. Of others who have a rim a small light shows that, and their faces. Under a roof everybody has one: at night
// his face would be black in its shade.
void NpcView::lightFigure() {
  const bool isLarge = npc().isFighting() || thing_->IsSelected;
  const float small = isInShade() ? 1 : 0.8f * (isFoe() ? 1 : seenThrough_);
  const float strength = !figure_->visible ? 0 : isLarge ? 0.9f : small;
  if (!figureLight_ && strength > 0)
    figureLight_ = SceneObject::create("light", object_)->add<Light>([](Light& light) {
      light.color = {1.1f, 1.05f, 0.97f};
      light.adds = false;  // a crowd would be whiter than by day
    });
  if (!figureLight_) return;
  figureLight_->radius = isLarge ? 2.6f : 1.5f;
  figureLight_->strength = strength;
  figureLight_->object()->setActive(strength > 0);
  figureLight_->object()->setLocalPosition({0, height_ + (isLarge ? 0.4f : 0.6f), 0});
}

// What cultivation makes of the body
void NpcView::drawLooks(DrawQueue& queue) {
  // Parts of a figure lie over each other, and so do their shapes: what is to shine through has to be thin.
  constexpr Color32 Black{10, 10, 16, 235}, White{255, 255, 255, 120}, Divine{255, 132, 0, 255};
  Npc& me = npc();
  Figure& figure = figure_->figure;
  const Vec3 feet = object_->position();
  auto shape = [&](Vec2 beside, float back, Color32 color) {
    figure.drawShape(queue, feet.xy() + beside, {figure_->sortingLayer, 0, feet.z + back}, figure_->lift, color);
  };
  if (me.isFighting() && me.HasSpecialFlag(g_emNpcSpecailFlag::FLAG_YINYANGSPILT) && yinYangOf(me) > 0) {
    // the dark half of the soul beside the bright one
    shape({0.45f, 0.1f}, 0.03f, Black);
    shape({}, -0.001f, White);
  }
  if (!person_) return;
  if (me.IsGod) {  // what an ascended one left behind
    const float pulse = 0.5f + 0.5f * std::sin(Sight::gameTime() * 2.2f);
    const Color glow = GameDefine::GetElementColor(elementOf(me));
    for (Vec2 side : {Vec2{0.04f, 0}, {-0.04f, 0}, {0, 0.04f}})
      shape(side, 0.004f, glow.withAlpha(0.35f + 0.4f * pulse));
    shape({}, -0.001f, glow.withAlpha(0.1f + 0.12f * pulse));
  } else if (me.get_GongKind() == g_emGongKind::God) {
    const float power = me.Needs ? std::min(me.Needs->GetNeedValue(g_emNeedType::GodPower) / 100, 1.f) : 0;
    if (power > 0.02f)
      for (Vec2 side : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -0.6f}})
        shape(side * (0.012f + 0.024f * power), 0.004f, Color(Divine).withAlpha(0.9f * power));
  } else if (const Vec2 way = trail_ - feet.xy(); me.get_GongKind() == g_emGongKind::Body && way.length() > 0.12f) {
    const Color32 own = figure.tint;
    const bool shadow = std::exchange(figure.shadow, false);
    for (int i = 3; i > 0; --i) {
      figure.tint = Color(own).withAlpha(0.42f - 0.1f * float(i));
      figure.draw(queue, feet.xy() + way * (0.25f * float(i)), {figure_->sortingLayer, 0, feet.z + 0.005f * float(i)},
                  figure_->lift);
    }
    figure.tint = own;
    figure.shadow = shadow;
  }
}

// From its node back along the chain to the next that somebody holds
void NpcView::drawZhenLink(DrawQueue& queue) const {
  Zhen* z = ZhenMgr::Instance ? ZhenMgr::Instance->GetZhen(&npc()) : nullptr;
  auto core = z && z->coreNpc ? as<NpcView>(z->coreNpc->view.get()) : nullptr;
  int member = core ? z->aryZhenNpcId.IndexOf(thing_->ID) : -1;
  if (member < 0) return;
  // The lines come when the formation stands.
  if (JobNpcEngine* job = z->coreNpc->JobEngine;
      job && (job->IsInJob("JobRebuildZhen") || job->IsInJob("JobZhenStart")))
    return;
  ZhenShape& shape = *z->shape;
  int count = shape.nodes.Count(), node = (count - z->nCoreNpcIdx + member) % count;
  if (node >= shape.shortest_chain_idx.Count() || shape.shortest_chain_idx[node] < 0) return;
  List<int> chain = shape.chains[shape.shortest_chain_idx[node]];
  Vec2 base = core->at_ + core->modelOffset_.xy() + Vec2{0, core->height_};
  const int start = chain.IndexOf(node);
  // If the next node reaches the core by another chain, the line ends there.
  const bool branches = start > 0 && shape.shortest_chain_idx[chain[start - 1]] != shape.shortest_chain_idx[node];
  std::vector<Vec2> points;
  for (int i = start; i >= (branches ? start - 1 : 0); --i) {
    points.push_back(base + ZhenMgr::offsetOf(shape.nodes[chain[i]]).xy());
    int holder = z->aryZhenNpcId[(chain[i] + z->nCoreNpcIdx) % count];
    if (chain[i] != node && holder > 0 && !z->IsNodeNpcBroken(holder)) break;
  }
  drawShine(queue, points, 0.14f, {0.6f, 0.85f, 1, 0.8f}, 1);
}

}  // namespace Tolvaran
