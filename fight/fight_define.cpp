/*
 * Holds the fixed tables and rules that fights consult: how skills choose targets, base values of
 * fabaos, hit sounds and the text that describes a skill. A skill's SelectType is the key to a
 * SelectHelper, whose Con scores a candidate against the caster, while FitFightRelation judges
 * separately whether camp and state allow the target. GetSkillDesc draws on the same helpers, and
 * asks FightMgr for the skill and its cooldown, so FightMgr::Instance must exist by then. The
 * tables are built on first use and shared by all callers.
 */
#include "fight/fight_define.h"

#include <random>

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/weapon_kind.h"
#include "defs/from_settings.h"
#include "fight/enums/fabao_p.h"
#include "fight/enums/fight_skill_kind.h"
#include "fight/enums/fight_skill_target_team.h"
#include "fight/enums/fight_skill_target_type.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "fight/fight_skill_def.h"
#include "game/define/game_define.h"
#include "game/define/time_words.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "practice/formations/zhen.h"
#include "story/g_my_ubb.h"
#include "things/thing.h"

namespace Tolvaran {

using Target = g_emFightSkillTargetType;

namespace {

// Keeps bystanders out of target selection: a body counts if it is fighting already or belongs to
// an Npc of a smart race.
bool counts(FightBody* t) { return t->IsFighting || (t->Npc && t->Npc->get_IsSmartRace()); }

using Helpers = Dict<Str, Ref<FightDefine::SelectHelper>>;

// The names are the values a skill's SelectType may take, so renaming one cuts off the skills that
// use it.
Helpers makeHelpers() {
  Helpers all = Helpers::make();
  using Score = float (*)(FightBody*, FightBody*);
  // Without a score function Con stays empty, so whoever calls it has to check first.
  auto add = [&](const char* name, Target type, const char* desc, Score score = nullptr) {
    Ref<FightDefine::SelectHelper> helper = new FightDefine::SelectHelper;
    helper->Desc = TFMgr::Get(desc);
    helper->Type = type;
    if (score) helper->Con = score;
    all[name] = helper;
  };
  add("Self", Target::Self, "自己");
  add("Target", Target::Target, "默认目标");
  add("SelectThing", Target::Thing, "手选单位");
  // The caster scores 0, which rules him out; everyone else suits equally.
  add("SelectThingNotSelf", Target::Thing, "手选单位", [](FightBody* m, FightBody* t) { return m == t ? 0.f : 1.f; });
  add("SelectPoint", Target::Point, "手选目标点");
  add("SelectArea", Target::Area, "手选目标范围");
  add("AllNpc", Target::AllNpc, "所有可见目标",
      [](FightBody* m, FightBody* t) { return float(t->FB_IsVaild(m->Npc, true) && counts(t)); });
  // Subtracting from a large number turns least into best: ling of 200 scores 999799 and beats 500
  // with 999499. Bodies that don't count get 0.
  add("LowLing", Target::AutoThing, "灵气最低的目标",
      [](FightBody*, FightBody* t) { return counts(t) ? 999999 - t->BindThing->get_LingV() : 0; });
  // The squared distance ranks candidates just as the real one would, without a root: 10 cells
  // away scores 999899, 20 cells 999599.
  add("Nearest", Target::AutoThing, "距离最近的目标", [](FightBody* m, FightBody* t) {
    return counts(t) ? 999999.f - GridMgr::Inst->sqrDistance(m->BindThing->Key, t->BindThing->Key) : 0;
  });
  // Equal scores for all, so the score itself prefers nobody.
  add("Random", Target::AutoThing, "随机目标", [](FightBody*, FightBody*) { return 1.f; });
  // Suits only those who stand in the caster's own formation; a caster without one finds nobody.
  add("NpcInZhen", Target::NpcInZhen, "阵眼", [](FightBody* m, FightBody* t) {
    Zhen* zhen = formationOf(m->Npc);
    return float(zhen && t->Npc && zhen->npcInZhen.Contains(t->Npc));
  });
  // Wants members of a formation in the Enemy camp, whichever side the caster is on. AllZhen below
  // drops the condition on the camp.
  add("Zhen", Target::Thing, "阵眼",
      [](FightBody*, FightBody* t) { return float(t->Camp == g_emFightCamp::Enemy && formationOf(t->Npc)); });
  add("AllZhen", Target::Thing, "阵眼", [](FightBody*, FightBody* t) { return float(formationOf(t->Npc) != nullptr); });
  return all;
}

}  // namespace

const Helpers& FightDefine::get_SelectHelpers() {
  static FromSettings all(makeHelpers);
  return all();
}
FightDefine::SelectHelper* FightDefine::selection(FightSkillDef* skill) {
  return get_SelectHelpers().get(skill->SelectType);
}

// The units can be read from get_TxtFabaoP: LingRecover is per second, RotSpeed in degrees per
// second, and the knock-back values are shares, 0.5 being half. AttackRate is the time between
// attacks, so a smaller value is faster.
const Dict<g_emFaBaoP, float>& FightDefine::get_FightFaBaoBaseP() {
  using P = g_emFaBaoP;
  static const Dict<P, float> values{{P::AttackPower, 20},
                                     {P::LingRecover, 60},
                                     {P::MaxLing, 260},
                                     {P::FlySpeed, 8},
                                     {P::RotSpeed, 120},
                                     {P::KnockBackResistance, 0.5f},
                                     {P::KnockBackAddition, 0.5f},
                                     {P::TailLenght, 5},
                                     {P::Scale, 1},
                                     {P::AttackRate, 0.5f}};
  return values;
}
const Dict<g_emFaBaoP, float>& FightDefine::get_TreasureFabaoBaseP() {
  static const Dict<g_emFaBaoP, float> values{{g_emFaBaoP::Scale, 1}};
  return values;
}
// FlySpeed and MoveSpeed carry the same label but not the same unit: the first is in metres per
// second, the second a percentage.
const Dict<g_emFaBaoP, Str>& FightDefine::get_TxtFabaoP() {
  using P = g_emFaBaoP;
  static FromSettings texts([] {
    return Dict<P, Str>{{P::AttackPower, TFMgr::Get("法宝威力 : {0:N0}")},
                        {P::LingRecover, TFMgr::Get("回灵速度 : {0:N1}/秒")},
                        {P::MaxLing, TFMgr::Get("灵气容量 : {0:N0}")},
                        {P::FlySpeed, TFMgr::Get("飞行速度 : {0:N1}米/秒")},
                        {P::RotSpeed, TFMgr::Get("转弯速度 : {0:N0}度/秒")},
                        {P::KnockBackAddition, TFMgr::Get("击退强度 : {0:P0}")},
                        {P::KnockBackResistance, TFMgr::Get("击退抵抗 : {0:P0}")},
                        {P::Scale, TFMgr::Get("体积 : {0:P0}")},
                        {P::TailLenght, TFMgr::Get("拖尾长度 : {0:N1}米")},
                        {P::AttackRate, TFMgr::Get("攻击间隔 : {0:N1}秒")},
                        {P::MoveSpeed, TFMgr::Get("飞行速度 : {0:P1}")}};
  });
  return texts();
}

// Dead or invalid targets never fit. For Enemy a different camp is enough, and a TargetCamp that
// is neither Enemy nor Friendly takes anyone. Friendly asks for the same camp and for a fight
// under way.
bool FightDefine::FitFightRelation(Thing* c, Thing* t, FightSkillDef* skill) {
  if (t->get_IsDeath() || !t->IsValid) return false;
  if (skill->TargetCamp == g_emFightSkillTargetTeam::Enemy) return c->Camp != t->Camp;
  if (skill->TargetCamp != g_emFightSkillTargetTeam::Friendly) return true;
  if (c->Camp != t->Camp) return false;
  // For the two formation selections it is the formation's core that must be fighting, so a member
  // who isn't fighting himself can still be chosen.
  if (skill->SelectType != "Zhen" && skill->SelectType != "AllZhen") return t->FightBody && t->FightBody->IsFighting;
  Zhen* zhen = t->FightBody ? formationOf(t->FightBody->Npc) : nullptr;
  return zhen && zhen->coreNpc && zhen->coreNpc->FightBody->IsFighting;
}

// Picks one of the kind's sounds by remainder: a draw of 4 for Sword gives 4 % 3 = 1, hence
// Sound/Fight/dao2. Kinds without sounds give an empty string, which strikeWithWeapon tests before
// playing.
Str FightDefine::GetHitSound(g_emWeaponKind kind) {
  static const std::vector<const char*> fists{"ks1", "ks2", "ks3"}, swords{"dao1", "dao2", "dao3"},
      spears{"qiang1", "qiang2", "qiang3"}, gloves{"ks1", "ks2", "ks3", "shoutao1"}, hammers{"chui1", "chui2", "chui3"};
  const std::vector<const char*>* sounds = nullptr;
  switch (kind) {
    case g_emWeaponKind::None: sounds = &fists; break;
    case g_emWeaponKind::Sword: sounds = &swords; break;
    case g_emWeaponKind::Spear: sounds = &spears; break;
    case g_emWeaponKind::Glove: sounds = &gloves; break;
    case g_emWeaponKind::Double: sounds = &hammers; break;
    default: return nullptr;
  }
  static std::minstd_rand random;  // what is heard doesn't touch the game
  return std::string("Sound/Fight/") + (*sounds)[random() % sounds->size()];
}

// With an npc the text shows his own cost, cooldown and estimated power; without one it shows the
// plain values of the skill. The name must belong to a known skill, as def is used unchecked.
Str FightDefine::GetSkillDesc(const Str& name, Npc* npc) {
  FightSkillDef* def = FightMgr::Instance->GetSkillDef(name);
  SelectHelper* helper = selection(def);
  bool shared = false;
  // GetSkillCostLing also fills shared, which decides below whether the cost is split among the
  // formation.
  float cost = npc ? npc->GetSkillCostLing(def, shared) : def->LingCost;
  bool friendly = def->TargetCamp == g_emFightSkillTargetTeam::Friendly;
  Str camp = TFMgr::Get(friendly ? "友方" : "敌方"), kind = helper ? helper->Desc : Str();
  Zhen* zhen = npc && npc->FightBody ? formationOf(npc->FightBody->Npc) : nullptr;
  // At least 1, since the cost is divided by it: 90 ling among 3 members is shown as 30 each.
  int members = zhen ? std::max(zhen->npcInZhen.Count(), 1) : 1;

  // Skills granted by a formation take a shorter path: a heading with the cost per member if he
  // stands in a formation, then the Tip, and no cooldown, radius or power.
  if (npc && npc->FightBody && npc->FightBody->IsZhenSkill(name)) {
    std::string text;
    if (zhen) {
      Str label = TFMgr::Get(helper && helper->Type == Target::Point ? "作用阵营" : "目标阵营");
      text = formatText(TFMgr::Get("{0}\n{5}：{4}\n目标类型：{3}\n阵法中每人消耗灵气：{1:N0}点\n阵法灵机：{2}点\n"),
                        def->DisplayName, cost / members, npc->FightBody->ZhenSkills.get(name), kind, camp, label);
    }
    return text + def->Tip.str();
  }
  float wait = FightMgr::Instance->GetSkillCD(def, npc);
  std::string text = formatText(
      TFMgr::Get(shared && zhen
                     ? "{0}\n目标阵营：{4}\n目标类型：{3}\n阵法中每人消耗灵气：{1:N0}点\n施法间隔：{2:F1}秒\n"
                     : "{0}\n目标阵营：{4}\n目标类型：{3}\n消耗灵气：{1:N0}点\n施法间隔：{2:F1}秒\n"),
      def->DisplayName, shared && zhen ? cost / members : cost, wait, kind, camp, lengthOfTime(wait));
  auto add = [&](const char* line, float v) { text += formatText(TFMgr::Get(line), v, lengthOfTime(v)); };
  if (def->Radius > 0) add("作用半径：{0:F1}米\n", def->Radius);
  if (def->Value2 > 0) add("持续时间：{0:F1}秒\n", def->Value2);
  // Only damage and healing use this estimate. The three boosts below print Value itself as a
  // percentage, so 0.3 reads as 30%.
  float power = npc ? npc->EstimateSkillDamage(def) : def->Value;
  switch (def->Kind) {
    case g_emFightSkillKind::Damage: add("对目标造成{0:F0}点灵气伤害", power); break;
    case g_emFightSkillKind::Health: add("回复目标{0:F0}点灵气", power); break;
    case g_emFightSkillKind::Fabao: add("增强法宝威力{0:P0}", def->Value); break;
    case g_emFightSkillKind::Skill: add("强化术法伤害{0:P0}", def->Value); break;
    case g_emFightSkillKind::Sheild: add("提高护体金光强度{0:P0}", def->Value); break;
    default: break;
  }
  if (!def->Desc.empty()) text += GMyUBB::Plain(def->Desc, npc).str();
  return text;
}

}  // namespace Tolvaran

#include "fight/fight_define.inc"
