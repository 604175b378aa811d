/*
 * Decides whether a character suits the current order, or may be attacked. ofNpc settles the
 * orders with rules of their own in its switch; the rest must be free of running magic, pass
 * magicOn and not carry the order's flag already. magicOn builds its answers from ever narrower
 * conditions: other, living, mortal. attackable stands apart and gives a bare yes or no. Several
 * checks read me without testing it, so they need an actor that is an Npc.
 */
#include "assets/tf_mgr.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "fight/fight_define.h"
#include "fight/fight_mgr.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/npc_practice.h"
#include "ui/logic/orders/target_check.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "work/job_npc_engine.h"
#include "world/fight_maps/fight_map_mgr.h"

namespace Tolvaran::Orders {

using Flag = g_emNpcSpecailFlag;

constexpr const char *NoTarget = "该角色不能作为目标", *NoDisciple = "不是内门弟子";

// Magic takes hold of it.
static bool susceptible(Npc& npc) {
  return npc.IsValid && !npc.HasSpecialFlag(Flag::FLAG_CANTBEMAGIC) && !npc.get_IsPuppet() && !npc.get_IsZombie();
}

// Whether somebody else's soul could go on living in this body. Monsters, festival spirits, visiting dragons and young
// beasts never change sides, take orders or become human: whoever got into one would be lost to his sect.
static bool housesSouls(Npc& body) { return body.get_IsSmartRace() || body.get_RaceType() == g_emNpcRaceType::Animal; }

Verdict TargetCheck::ofNpc(Npc& npc) {
  // susceptible doesn't ask about death, because some orders in magicOn want a corpse. Whoever
  // needs a living target adds that condition, as here.
  bool living = susceptible(npc) && !npc.get_IsDeath();
  switch (type) {
    case Type::CastSkill: return skillOn(npc);
    case Type::Teach: return teach(npc);
    case Type::Guanding: return demand(npc.IsValid && npc.Rank == g_emNpcRank::Disciple, NoDisciple);
    case Type::CuiTi:
      return living ? demand(!npc.HasSpecialFlag(Flag::FLAG_ZHUSHI_CUITI), "该角色已经淬体过了") : refuse(NoTarget);
    // The level must be 3 or more, and it is only read once the character is known to be a
    // disciple of the God kind.
    case Type::HuFaCiYu:
      return demand(living && npc.get_IsDisciple() && npc.get_GongKind() == g_emGongKind::God &&
                        int(npc.get_Practice()->get_GongStateLevel()) > 2,
                    NoTarget);
    case Type::RPG_Bury: return npc.get_IsSmartRace();
    case Type::FollowTarget:
      return npc.get_IsPlayerThing() && npc.IsValid && npc.get_IsSmartRace() ? Verdict(true, TFMgr::Get("跟随此目标"))
                                                                             : refuse("不能选择该目标");
    default: break;
  }
  // This comes after the switch, so the orders settled there aren't stopped by it; teach makes the
  // same test itself.
  if (npc.HasSpecialFlag(Flag::FLAG_MAGIC)) return refuse("该角色正在被施展神通");
  auto verdict = magicOn(npc);
  constexpr Type Repeatable[] = {Type::RobBodyLow, Type::RobBodyHigh, Type::AbsorbLing_Live, Type::AbsorbLing_Body,
                                 Type::MakePuppet};
  const bool isRepeatable = std::ranges::find(Repeatable, type) != std::end(Repeatable);
  // An order without a flag leaves no mark to look for, and the repeatable ones ignore theirs.
  bool again = !isRepeatable && mode.flag != Flag{} && npc.HasSpecialFlag(mode.flag);
  // A refusal by magicOn goes first, as its text is more exact than the one about repetition.
  return verdict.fits && again ? refuse("该角色不能再次作为目标了") : verdict;
}

Verdict TargetCheck::magicOn(Npc& npc) {
  // The actor is no target for his own magic, except with NpcWithSelf. Whoever isn't free is ruled
  // out for every order below.
  bool other = (&npc != me || type == Type::NpcWithSelf) && isFree(&npc);
  bool living = other && susceptible(npc) && !npc.get_IsDeath();
  bool mortal = living && !npc.get_IsDisciple();
  switch (type) {
    case Type::RobBodyLow:
    case Type::RobBodyHigh:
      // Beyond being mortal, the body must be able to house a soul, and must not be at
      // JobPracticeFeeling just now.
      return demand(mortal && npc.get_Race()->AnimalType != 2 && !isAt(&npc, "JobPracticeFeeling") && housesSouls(npc),
                    "该角色不能作为夺舍目标");
    case Type::NormalNpc: return demand(mortal, NoTarget);
    case Type::NormalNpcRace: return demand(mortal && npc.get_IsSmartRace(), NoTarget);
    case Type::NormalRaceSexNpc:
      return demand(mortal && npc.get_IsSmartRace() && npc.get_Sex() != me->get_Sex(), NoTarget);
    // Neither living nor susceptible is asked here: the target is between life and death, with
    // CorpseTime still above 0 but not yet a corpse. A corpse gets a text of its own.
    case Type::DieStay:
      return npc.IsCorpse ? refuse("角色已经死亡") : demand(other && npc.CorpseTime > 0, "该角色不在弥留状态");
    case Type::AbsorbLing_Live: return demand(living && npc.Rank != g_emNpcRank::Disciple, "该角色不能被吸灵");
    // These two want a corpse, so they build on other instead of living. One that is already bound
    // by PuppetBindNpc is refused.
    case Type::AbsorbLing_Body:
    case Type::MakePuppet:
      return demand(
          other && susceptible(npc) && npc.IsCorpse && !npc.get_IsBoss() && !npc.HasSpecialFlag(Flag::PuppetBindNpc),
          "该单位不能作为目标");
    default: return demand(living, NoTarget);
  }
}

Verdict TargetCheck::teach(Npc& npc) {
  if (!npc.IsValid || npc.Rank != g_emNpcRank::Disciple) return refuse(NoDisciple);
  if (&npc == me || npc.get_GongKind() != g_emGongKind::Dao || !npc.get_IsRealPlayerThing() || npc.get_IsLingShou())
    return refuse("不能传给这个角色");
  auto &teacher = *me->get_Practice(), &pupil = *npc.get_Practice();
  // The actor's own pupils are exempt from the comparison of ranks.
  if (pupil.MasterID != me->ID && teacher.MasterRank > pupil.MasterRank) return refuse("只能传授给低代弟子");
  // A pupil at the same stage as the teacher still passes.
  if (pupil.get_LogicStage() > teacher.get_LogicStage()) return refuse("不能传给比自己境界高的弟子");
  if (npc.HasSpecialFlag(Flag::FLAG_MAGIC) || !isFree(&npc)) return refuse("该角色正忙");
  return demand(npc.get_CanDoDiscipleWork(), "兽形态的弟子无法被传授");
}

Verdict TargetCheck::skillOn(Npc& npc) {
  auto skill = FightMgr::Instance->GetSkillDef(mode.szParam);
  auto& suits = FightDefine::selection(skill)->Con;
  // The order counts: the skill's own condition runs last, when the target is known to be valid,
  // alive and in a fit relation. A skill without such a condition accepts whoever got this far.
  return demand(npc.IsValid && !npc.get_IsDeath() && npc.HealthState == g_emNpcHealthState::Normal &&
                    npc.get_Race()->NoFight != 1 && FightDefine::FitFightRelation(me, &npc, skill) &&
                    (!suits || suits(me->FightBody, npc.FightBody) > 0),
                "不能作为此技能的对象");
}

bool TargetCheck::attackable(Npc& npc) {
  // What is already among the mode's things isn't offered a second time.
  if (!npc.IsValid || npc.IsCorpse || npc.get_IsDeath() || !npc.get_IsSelectAble() || mode.things.Contains(&npc))
    return false;
  // Special beings can't be attacked as a whole, only by their parts.
  if (npc.get_RaceType() == g_emNpcRaceType::Special && !npc.get_IsPart()) return false;
  auto field = FightMapMgr::Instance.get();
  // There may be no fight map at all. On the core map of a school that submits, friends who belong
  // to that very school are spared.
  if (field && field->IsSubmission && field->IsSchoolCore && npc.Camp == g_emFightCamp::Friend &&
      npc.SchoolID == field->MapSchool)
    return false;
  // Two who stand in the same formation don't attack each other; being in different ones, or only
  // one of them in any, is no hindrance.
  return !(me->get_InZhen() && npc.get_InZhen() && ZhenMgr::Instance->GetZhen(me) == ZhenMgr::Instance->GetZhen(&npc));
}

}  // namespace Tolvaran::Orders
