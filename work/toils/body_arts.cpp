/*
 * Turns leaps, blows and guards into model offsets, animations and flashes, using what the super
 * part's definition names. The time showBlow() returns tells the caller how long to wait for the
 * hit.
 */
#include "work/toils/body_arts.h"

#include "game/game_ult.h"
#include "game/stage/stage.h"
#include "npc/npc.h"
#include "npc/npc_animations.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_defs.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

void FigureLift::set(Npc* npc, float height) {
  // Only the difference is added, so offsets set by others remain: going from 1 to 1.5 moves the
  // model by 0.5.
  float more = height - std::exchange(height_, height);
  if (more != 0 && npc->view) npc->view->SetModelOffset(npc->view->GetModelOffset() + Vec3{0, more, 0});
}

static BPSuperPartDef* defOf(const Str& part) {
  return part.empty() ? nullptr : PracticeMgr::Instance->GetBPSuperPartDef(part);
}

float showBlow(Npc* npc, const Str& part, Vec3 at, Vec3 enemy, float longest) {
  BPSuperPartDef* def = defOf(part);
  if (!def) return 0;
  float seconds = 0;
  if (!def->AtkAni.empty()) {
    npc->PlayAnimation(def->AtkAni);
    auto movement = NpcMgr::Instance->AniData->GetAnimationData(def->AtkAni);
    // A hit at 0.5 seconds is cut to a longest of 0.3; a movement without data takes the longest
    // time.
    seconds = movement ? std::min(movement->hit, longest) : longest;
  }
  if (!def->AtkEffect.empty()) {
    auto flash = Stage::Get().ShowEffect(def->AtkEffect, at, longest + 0.1f);
    flash->Face(enemy);
    if (!def->EffectColor.empty()) flash->SetColor(GameUlt::HtmlString2Color(def->EffectColor));
  }
  return seconds;
}

void showGuard(Npc* npc, const Str& part) {
  BPSuperPartDef* def = defOf(part);
  if (def && !def->DefAni.empty()) npc->PlayAnimation(def->DefAni);
}

}  // namespace Tolvaran
