// Spells that fighters cast by themselves.
#include "core/text/name_hash.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/enums/fabao_mode.h"
#include "fight/enums/fight_skill_target_team.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "npc/ls_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/body_practice.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/npc_practice.h"

namespace Tolvaran {

using Team = g_emFightSkillTargetTeam;
using CampKind = g_emFightCamp;

// Busy with a spell that is worth finishing.
static bool occupied(FightBody* body) {
  // A normal attack does not count, so it may give way to a spell.
  return (body->Casting && !body->CheckNormalFightSkill(body->Casting->Skill)) ||
         (body->WaitCast && !body->CheckNormalFightSkill(body->WaitCast->Skill));
}

void FightBody::CallDNSkill() {
  bool adventure = inAdventure();
  // In adventures all foes of a smart race cast like this, with or without bDaNeng.
  if (!Npc->bDaNeng && !(adventure && !Npc->get_IsPlayerThing() && Npc->get_IsSmartRace())) return;
  if (!IsFighting || World::now() < DNNextSkillCastTime || !get_Target() || occupied(this)) return;
  // Null means not collected yet. The names are copied once, so the loop does not run over Skills
  // itself while a cast may write to it.
  if (!DNSkills) DNSkills = Skills ? Skills.Keys() : List<Str>::make();
  int count = DNSkills.Count();
  for (int i = 0; i < count; ++i) {
    // Starts at a random place and wraps round, so the first skills are not favoured: with 5
    // skills and start 3 the order is 3, 4, 0, 1, 2. With none the loop is not entered and nothing
    // is divided by zero.
    Str name = DNSkills[(i + DNNextCheckSkillIdx) % count];
    if (CheckNormalFightSkill(name) || !CheckSkillCast(name)) continue;
    bool friendly = FightMgr::Instance->GetSkillDef(name)->TargetCamp == Team::Friendly;
    // Friendly spells go to the caster itself, not to a companion.
    Thing* aim = friendly ? static_cast<Thing*>(Npc) : get_Target();
    CastSkill(name, aim, aim->Key);
    DNNextSkillCastTime = World::now() + World::RandomRange(6.f, 10.f);
    DNNextCheckSkillIdx = World::RandomRange(0, count);
    return;
  }
}

// --- Formations of others ---

void FightBody::CastZhenSkill() {
  if (Npc->get_IsPlayerThing() || World::now() < NextZhenSkillCheckTime) return;
  // Set before the checks that follow, so a try that fails also waits two seconds.
  NextZhenSkillCheckTime = World::now() + 2;
  if (!IsFighting || !get_Target() || ZhenSkills.empty() || occupied(this)) return;
  Zhen* zhen = formationOf(Npc);
  if (!zhen) return;
  // Each revealed member adds a quarter to the chance of a change: two give 0.5 and four make it
  // certain.
  if (int shown = zhen->revealNpcIds.Count(); shown > 0 && World::RandomRate(shown * 0.25f))
    if (Tolvaran::Npc* other = zhen->RandomNpc(true)) ZhenMgr::Instance->ChangeZhen(zhen, other);
  // The upper bound is left out, so this is an even choice between 1 and 2. If the chosen joint
  // attack does not come off, the skills against a formation are tried below.
  if (World::RandomRange(1, 3) == 1) {
    // A change still waiting for the next skill rules out another joint skill.
    if (!Npc->nextSkillModifyInfo && _CastZhenSkill_Auto("jointskill", zhen)) return;
  } else {
    FabaoBase* first = FightMgr::Instance->FabaoMgr->GetFaBao(get_FabaoID());
    bool joined = first && first->Mode == g_emFaBaoMode::JointFabao;
    if (!joined && _CastZhenSkill_Auto("jointjian", zhen)) return;
  }
  // Revealing goes first, and the stability is attacked just when that was not cast.
  if (!_CastZhenSkill_Auto("zhen_revealzhen", zhen)) _CastZhenSkill_Auto("zhen_reducestability", zhen);
}

bool FightBody::_CastZhenSkill_Auto(const Str& className, Zhen* z) {
  // Empty when the fighter has no skill of this class, which is an ordinary case and not an error.
  Str name = ZhenSkillClass2Name.get(className);
  if (name.empty() || !CheckZhenSkillCast(name)) return false;
  Tolvaran::Npc* aim = nullptr;
  if (className == "bianzhen")
    aim = z->RandomNpc(true);
  else if (className == "jointskill" || className == "jointjian")
    aim = Npc;
  else if (className == "zhen_reducestability" || className == "zhen_revealzhen")
    aim = formationOf(as<Tolvaran::Npc>(get_Target())) ? Npc.get() : nullptr;
  // Without an aim nothing is cast. That covers an unknown class name, and the two skills against
  // formations when the target stands in none.
  return aim && CastSkill(name, aim, aim->Key);
}

// --- Spirit beasts ---

void FightBody::CallLsSkill() {
  if (!IsFighting || !Npc->LsInfo || World::now() < LsNextSkillCastTime || !get_Target() || occupied(this)) return;
  if (!LsSkills_Enemy) {
    LsSkills_Enemy = List<Str>::make();
    LsSkills_Friend = List<Str>::make();
    for (auto& [name, last] : Skills) {
      FightSkillDef* def = FightMgr::Instance->GetSkillDef(name);
      // Skills that select by formation belong to CastZhenSkill and are kept out of both lists.
      if (def->SelectType == "Zhen" || def->SelectType == "AllZhen" || def->SelectType == "NpcInZhen") continue;
      (def->TargetCamp == Team::Friendly ? LsSkills_Friend : LsSkills_Enemy).Add(name);
    }
  }
  auto use = [&](const List<Str>& skills, int trained, CampKind camp, float ling) {
    if (skills.empty()) return;
    // With FreePet the training does not matter: a level from 1 to 5 is drawn each time, and a 1
    // means no cast, as below level 2 a beast does nothing.
    int level = RuntimeVar::get_Var()->FreePet >= 1 ? World::RandomRange(1, 6) : trained;
    Ref<Tolvaran::Npc> who;
    // One NPC is chosen for the whole list, and each skill that is ready is then tried on it. The
    // loop runs over a copy, so a cast may change the list.
    if (level >= 2 && FindSkillWho(FightMgr::Instance->GetFightBodys(camp), level, ling, who))
      for (auto& name : skills.copy()) _CheckAndCastLsSkill(name, who);
  };
  bool ours = attacksEnemies();
  LsData* race = LingShouMgr::Instance->GetLsData(Npc);  // all beasts of a race learn together
  // The last number is the share of ling at or below which level 2 acts; the other levels ignore
  // it. Foes are struck from half downwards, friends helped from 0.3.
  use(LsSkills_Enemy, race->Fight_EnemySkill_Level, ours ? CampKind::Enemy : CampKind::Player, 0.5f);
  use(LsSkills_Friend, race->Fight_FriendSkill_Level, ours ? CampKind::Player : CampKind::Enemy, 0.3f);
}

bool FightBody::_CheckAndCastLsSkill(const Str& skillName, Tolvaran::Npc* who) {
  return !CheckNormalFightSkill(skillName) && CheckSkillCast(skillName) && CastSkill(skillName, who, who->Key);
}

// The better a beast is trained, the wiser it aims: the weakest, the strongest, or just anybody.
bool FightBody::FindSkillWho(const List<Ref<FightBody>>& fightbodys, int targetlevel, float lingp,
                             Out<Ref<Tolvaran::Npc>> who) {
  std::vector<Tolvaran::Npc*> all;
  for (auto& body : fightbodys)
    if (body->Npc) all.push_back(body->Npc);
  // Buildings do not count here. With no NPC among the bodies, who is left as it was.
  if (all.empty()) return false;
  auto ling = [](Tolvaran::Npc* npc) { return npc->get_MaxLing() <= 0 ? 0 : npc->get_LingV(); };
  // One who can hold no ling has a share of 0 and so counts as the weakest.
  auto share = [&](Tolvaran::Npc* npc) { return npc->get_MaxLing() <= 0 ? 0 : ling(npc) / npc->get_MaxLing(); };
  auto lowest = [&](auto value) {
    return *std::min_element(all.begin(), all.end(), [&](auto a, auto b) { return value(a) < value(b); });
  };
  switch (targetlevel) {
    // The lowest share has to be low enough: with a limit of 0.5, shares of 0.8 and 0.4 give the
    // second NPC and true, while 0.8 and 0.6 give false. In that case who is set all the same, so
    // the result must be checked.
    case 2: {
      Tolvaran::Npc* weakest = lowest(share);
      who = weakest;
      return share(weakest) <= lingp;
    }
    case 3: who = lowest(ling); return true;
    // The sign is turned round, so the lowest value belongs to the NPC with the most ling.
    case 4: who = lowest([&](auto npc) { return -ling(npc); }); return true;
    // Reached from level 5 on, as CallLsSkill does not ask below 2.
    default: who = all[World::RandomRange(0, int(all.size()))]; return true;
  }
}

// --- What the player chose, and body cultivators ---

void FightBody::CallPlayerAutoSkill() {
  // This flag stands in for a fight, so the chosen skills are cast then as well.
  bool thundering = Npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_THUNDERING);
  if ((!IsFighting && !thundering) || AutoSkills.empty() || !Npc->get_IsRealPlayerThing() || Npc->get_IsZombie() ||
      Npc->get_IsPuppet() || Npc->get_GongKind() == g_emGongKind::Body || World::now() < AutoNextSkillCastTime ||
      !Npc->get_CanDoMagic() || occupied(this))
    return;
  // The small addition saves a whole number that came out a little short: 2.999995 becomes
  // 3.000005 and gives 3 slots, not 2.
  int slots = int(Npc->GetPropertySecond(u"NpcFight_FightSkillSoul"_hash) + 0.00001f);
  for (Str name : AutoSkills) {
    if (!HasFightSkill(name)) continue;  // it has been forgotten, or belongs to another shape
    // Counts known skills, ready or not. With 2 slots the first two known names are looked at, and
    // the third ends the search even if neither could be cast.
    if (slots-- < 1) return;
    if (CheckNormalFightSkill(name) || !CheckSkillCast(name)) continue;
    Thing* thing = nullptr;
    int key = 0;
    if (!thundering) {
      // A trial order that is not stored in Casting or WaitCast. It lets GetSkillCastTarget say
      // where the skill would go before anything is cast.
      Ref<SkillCastData> probe = new SkillCastData;
      probe->Skill = name;
      probe->TargetKey = get_Target() ? get_Target()->Key : Npc->Key;
      probe->set_Thing(get_Target());
      thing = GetSkillCastTarget(probe, key);
      // Nothing to aim at for this skill, so the next one gets its chance.
      if (!thing && key == 0) continue;
    }
    CastSkill(name, thing, key);
    AutoNextSkillCastTime = World::now() + World::RandomRange(1.f, 3.f);
    return;
  }
}

void FightBody::CallPlayAutoSkillBody() {
  if ((!IsFighting && !Npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_THUNDERING)) || Npc->get_IsPlayerThing() ||
      World::now() < AutoNextSkillCastTime || Npc->get_IsZombie() || Npc->get_IsPuppet() ||
      Npc->get_GongKind() != g_emGongKind::Body)
    return;
  BodyPractice* body = Npc->get_Practice()->BodyPracticeData;
  // One special cast at a time; the next is chosen when this one is over.
  if (!body || !body->SpecialCast.empty()) return;
  std::vector<Str> ready;
  for (auto& [kind, parts] : body->EquptSuperParts)
    for (auto& name : parts) {
      if (name.empty() || name.sv().starts_with("_L_")) continue;
      SuperPart* part = body->SuperParts.get(name);
      // Just parts whose cooldown has run out are gathered, so the random choice below cannot fall
      // on one that is still waiting.
      if (part && part->GetCD().x <= 0) ready.push_back(name);
    }
  if (!ready.empty()) body->FightSpecialCast(ready[World::RandomRange(0, int(ready.size()))]);
  // Set even when nothing was ready, so the parts are not searched again at every step.
  AutoNextSkillCastTime = World::now() + World::RandomRange(0.1f, 0.3f);
}

}  // namespace Tolvaran
