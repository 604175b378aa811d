/*
 * Chooses the lasting effects that show how far someone's practice has come. auraLevelOf() decides
 * whether he shines at all, and auraOf() binds the effects of that level to the spine or the whole
 * body and hands them over to the caller.
 */
#include "view/npc/npc_aura.h"

#include "defs/enums/gong_kind.h"
#include "engine/visual/figure_renderer.h"
#include "game/stage/effect_ids.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "view/npc/npc_look.h"

namespace Tolvaran {

using enum g_emGongStageLevel;

namespace {

constexpr int BalancedHalo = 90034, LadyHalo = 90032, ManHalo = 90031, OneGodBall = 90027, MostGodBalls = 9;

int haloOf(Npc& npc) {
  if (GongDef* gong = npc.get_Practice()->get_Gong(); gong && gong->YinYang == 1) return BalancedHalo;
  return npc.GetLogicSex() == g_emNpcSex::Female ? LadyHalo : ManHalo;
}

}  // namespace

g_emGongStageLevel auraLevelOf(Npc& npc) {
  // The practice is tested before its kind and level are read. Since a level other than None
  // implies one, auraOf() and haloOf() use it without asking again.
  bool shines =
      npc.get_IsDisciple() && npc.get_Practice() && npc.get_GongKind() != g_emGongKind::Body && !npc.get_IsPuppet();
  return shines ? npc.get_Practice()->get_GongStateLevel() : None;
}

std::vector<HeldEffect> auraOf(Npc& npc, Engine::FigureRenderer& body) {
  std::vector<HeldEffect> aura;
  auto spine = [&] { return body.point("Bip001 Spine"); };
  switch (auraLevelOf(npc)) {
    case Dan1: aura.emplace_back(EffectPool::BindEffect(EffectId::GoldenCoreGlow, spine())); break;
    case Dan2: aura.emplace_back(EffectPool::BindEffect(EffectId::RipeCoreGlow, spine())); break;
    case God:
      if (isPerson(npc)) aura.emplace_back(EffectPool::BindEffect(haloOf(npc), body.object()));
      break;
    case God2: {
      aura.emplace_back(EffectPool::BindEffect(EffectId::MethodGlow, body.object()));
      int balls = std::min(npc.get_Practice()->GodCount, MostGodBalls);
      for (int i = 0; i < balls; ++i) {
        auto ball = EffectPool::BindEffect(OneGodBall, spine());
        // Spreads the balls evenly over one turn: three of them start at 0, 1/3 and 2/3.
        if (ball->player) ball->player->turned = float(i) / float(balls);
        aura.emplace_back(ball);
      }
      break;
    }
    default: break;
  }
  return aura;
}

}  // namespace Tolvaran
