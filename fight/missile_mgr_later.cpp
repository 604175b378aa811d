// Operations that are declared and not built yet.
#include "fight/missile_mgr.h"

namespace Tolvaran {

// Keeps none of its arguments: a missile built here has the header's defaults, such as Id 0, Speed
// 0 and IsVaild false.
MissileBase::MissileBase(int, FightSkillDef*, Thing*, int, int, int, Vec3, NextSkillModifyInfo*) {}
void MissileBase::Step(float) { LATER("step"); }
void MissileBase::HitPoint() { LATER("hit point"); }
void MissileBase::Bomb(float) { LATER("bomb"); }
void MissileBase::Destroy() { LATER("destroy"); }
void MissileBase::setSpeed(Thing*, Vec3, Vec3) { LATER("set speed"); }
void MissileBase::UpdateBezier() { LATER("update bezier"); }
void MissileBase::UndateView() { LATER("undate view"); }
void MissileBase::checkCells() { LATER("check cells"); }
void MissileBase::hitThing(Thing*) { LATER("hit thing"); }
void MissileBase::apply(FightBody*, Npc*, bool) { LATER("apply"); }
void MissileBase::tellScriptOfEnd(Thing*) { LATER("tell script of end"); }
MissileBase* MissileMgr::CreateMissile(FightSkillDef*, Thing*, int, int, int, Vec3, NextSkillModifyInfo*) {
  // The result of LATER is handed back as the pointer, so it must convert to MissileBase*; the
  // void operations use it as a plain statement.
  return LATER("create missile");
}
void MissileMgr::Step(float) { LATER("step"); }
void MissileMgr::Save(SL_GAME*) { LATER("save"); }
void MissileMgr::Load(SL_GAME*) { LATER("load"); }

}  // namespace Tolvaran
