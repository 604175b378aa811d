// Guardians lend a god their powers while an open shrine holds them.
#include "assets/tf_mgr.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "npc/npc.h"
#include "practice/enums/god_city_building_effect.h"
#include "practice/gods/god_guard_def.h"
#include "practice/gods/god_ids.h"
#include "practice/gods/god_practice.h"
#include "practice/practice_mgr.h"
#include "story/messages/msg_show_mgr.h"
#include "story/progress/achievement_mgr.h"

namespace Tolvaran {

// The new guardian lends nothing until SetGodGuard puts it in a shrine. Returns its name, or null
// when only is set and one of the kind is already there.
Str GodPractice::UnLockGodGuard(const Str& n, bool msg, const Str& nn, bool only) {
  if (only)
    for (auto& [id, guardian] : GodGuards)
      if (guardian->cname == n) return nullptr;
  GodGuardDef* def = PracticeMgr::Instance->GetGodGuardDef(n);
  auto guardian = make<GCityGuardData>();
  guardian->cname = n;
  guardian->name = nn.empty() ? def->randomFullName() : nn;
  guardian->id = ++GuardMID;
  GodGuards[guardian->id] = guardian;
  if (msg)
    MsgShowMgr::Instance->tellOfOurs(
        me, TFMgr::Get("{0}的神国迎来护法：\n[color=#{4}][{1}·{3}][/color]\n{2}",
                       {me->GetName(), def->DisplayName, def->Desc, guardian->name, def->color()}));
  told(g_emEvent::GodPracticeGuardChanged);
  return guardian->name;
}

// The guardian takes over the believer's own name, while name is the kind of guardian.
void GodPractice::UpgradGuard(GCityCoreBeliever* believer, const Str& name) {
  believer->guard = name;
  UnLockGodGuard(name, true, believer->name);
  told(g_emEvent::GodPracticeBelieveChanged);
}

// An unknown id counts as used, so SetGodGuard refuses it.
bool GodPractice::IsGodGuardUsed(int id) const {
  GCityGuardData* guardian = GetGuardData(id);
  return !guardian || guardian->used == 1;
}

// An id of 0 or less empties the shrine. In a closed one the choice is only noted, and applyLevel
// lends the guardian on opening.
void GodPractice::SetGodGuard(GCityBuilding* building, int id) {
  id = std::max(id, 0);
  if (building->nParam == id || (id > 0 && IsGodGuardUsed(id))) return;
  const bool open = building->close == GCityBuilding::Open;
  // The old guardian must go back before nParam changes, since lendGuardian reads it there.
  if (open) lendGuardian(*building, building->level, true);
  if (GCityGuardData* old = GetGuardData(building->nParam)) old->used = 0;
  building->nParam = id;
  if (open) lendGuardian(*building, building->level, false);
  if (GCityGuardData* guardian = GetGuardData(id)) {
    guardian->used = 1;
    AchievementMgr::unlock(AchievementId::GuardianEnshrined);
  }
  told(g_emEvent::GodPracticeGuardChanged);
}

// The scale is the level's GodGuardScale, or 1, plus GuardEffectAddV: 1.5 and 0.2 make 1.7. Taking
// back works out the same sum again, so neither part may change in between.
void GodPractice::lendGuardian(const GCityBuilding& shrine, int level, bool unapply) {
  if (shrine.nParam < 1) return;
  auto strength = defOf(shrine).GetEffectData(level, g_emGodCityBuildingEffect::GodGuardScale);
  EffectGodGuard(shrine.nParam, (strength ? strength->fParam1 : 1) + GuardEffectAddV, unapply);
}

void GodPractice::EffectGodGuard(int id, float scale, bool unapply) {
  GCityGuardData* guardian = GetGuardData(id);
  if (!guardian) return;
  const GodGuardDef& def = defOf(*guardian);
  lend(def.Modifier, unapply ? -scale : scale);
  // A skill or a magic stays while another of the kind serves.
  if (unapply)
    for (auto& [key, shrine] : Buildings) {
      // The guardian's own shrine may still be open here, as in an upgrade, so the guardian itself
      // is passed over.
      GCityGuardData* other = shrine->close == GCityBuilding::Open ? GetGuardData(shrine->nParam) : nullptr;
      if (other && other != guardian && other->cname == guardian->cname) return;
    }
  lendArts(def, unapply);
}

// AfterLoad calls this directly to take arts back even where two of a kind serve.
void GodPractice::lendArts(const GodGuardDef& def, bool unapply) const {
  if (!def.FightSkill.empty())
    unapply ? me->FightBody->RemoveSkill(def.FightSkill) : me->FightBody->AddSkill(def.FightSkill);
  lendMagic(def.Magic, unapply);
}

// A new bonus waits in NextGuardEffectAddV until this exchange: the open shrines take back with
// the old value and lend with the new. Callers run it after their own grants, which still use the
// old one.
void GodPractice::DoGuardEffect() {
  if (NextGuardEffectAddV == GuardEffectAddV) return;
  auto lendAll = [this](bool unapply) {
    for (auto& [id, building] : Buildings)
      if (building->close == GCityBuilding::Open) lendGuardian(*building, building->level, unapply);
  };
  lendAll(true);
  GuardEffectAddV = NextGuardEffectAddV;
  lendAll(false);
}

}  // namespace Tolvaran
