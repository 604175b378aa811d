// The skills of a fight body: what it knows, whom a cast meets, and what happens when it is released.
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "fight/enums/fight_body_type.h"
#include "fight/enums/fight_skill_kind.h"
#include "fight/enums/fight_skill_target_team.h"
#include "fight/enums/fight_skill_target_type.h"
#include "fight/enums/skill_shape.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_define.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "fight/fight_skill_def.h"
#include "fight/missile_mgr.h"
#include "fight/skill_helper.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_records.h"
#include "practice/formations/zhen_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using Target = g_emFightSkillTargetType;
using Team = g_emFightSkillTargetTeam;
using Bodies = List<Ref<FightBody>>;

namespace {

// Keeps the skills a fight body knows, decides whether one may be cast, finds whom it meets and
// carries it out. Skills maps each name to the second of its last cast, with 0 for never, and
// ZhenSkills maps formation spells to their cost in points. CastSkill only stores a request; the
// checks, GetSkillCastTarget, CostSkillLing, PreCastSkill and DoCastSkill are separate steps for
// the caller to run in order. DoCastSkill sends missiles, drains a treasure, or applies the skill
// to bodies, which GetSkillTargets finds when none are given.
constexpr float EffectSeconds = 5;

// tellScript and DoCastSkill test the result for null. The other methods use it straight away, so
// they need a name that FightMgr knows.
FightSkillDef* skill(const Str& name) { return FightMgr::Instance->GetSkillDef(name); }
bool isRealThing(Thing* t) { return t && t->IsValid; }

}  // namespace

// --- What it knows ---

void FightBody::AddSkill(const Str& name, bool normal) {
  if (!Skills) Skills = Dict<Str, float>::make();
  // A skill already known keeps its time of last cast, and no event goes out.
  if (Skills.ContainsKey(name)) return;
  // Zero means never cast, which CheckNormalSkillCast takes as ready at once.
  Skills[name] = 0;
  if (!normal && Npc && Npc->get_IsRealPlayerThing()) Stage::Get().ShowMiniHelp("37");
  // Both lists are dropped whenever the set of skills changes, so that neither goes on without the
  // new skill or with a removed one.
  ResetLsSkill();
  if (Npc) Npc->raise(g_emEvent::SkillsNumUpdate, {name, 1});
}
void FightBody::RemoveSkill(const Str& name) {
  Skills.Remove(name);
  ResetLsSkill();
  if (Npc) Npc->raise(g_emEvent::SkillsNumUpdate, {name, -1});
}
void FightBody::SetNormalAttack(const Str& name) {
  // The old attack has to go first. Setting the same name again then removes it and adds it back
  // with its time at 0; in the other order AddSkill would return early and the removal would take
  // the skill away.
  if (!NormalAttack.empty()) RemoveSkill(NormalAttack);
  AddSkill(name, true);
  NormalAttack = name;
}
void FightBody::ResetLsSkill() {
  LsSkills_Enemy = nullptr;
  LsSkills_Friend = nullptr;
}
void FightBody::AddZhenSkill(const Str& name, int nCost) {
  if (!ZhenSkills) ZhenSkills = Dict<Str, int>::make();
  if (!ZhenSkillClass2Name) ZhenSkillClass2Name = Dict<Str, Str>::make();
  ZhenSkills[name] = nCost;
  // Only one spell is kept for each ClassName, and the one added last takes the place.
  if (FightSkillDef* def = skill(name); !def->ClassName.empty()) ZhenSkillClass2Name[def->ClassName] = name;
}
void FightBody::RemoveZhenSkill() {
  ZhenSkills.Clear();
  ZhenSkillClass2Name.Clear();
}
void FightBody::RemoveZhenSkill(const Str& name) {
  ZhenSkills.Remove(name);
  const Str& kind = skill(name)->ClassName;
  // The class entry goes only if it still points to this spell. If A and then B were added with
  // the same ClassName, removing A leaves the entry for B.
  if (!kind.empty() && ZhenSkillClass2Name.get(kind) == name) ZhenSkillClass2Name.Remove(kind);
}
// Members of a formation share the spells of its core.
bool FightBody::IsZhenSkill(const Str& name) const {
  if (ZhenSkills.ContainsKey(name)) return true;
  Zhen* zhen = formationOf(Npc);
  // The test against Npc stops a core from asking itself without end.
  return zhen && zhen->coreNpc && zhen->coreNpc != Npc && zhen->coreNpc->FightBody->IsZhenSkill(name);
}

void FightBody::RecoverCD(const Str& name) {
  // The time of a formation spell is kept by ZhenMgr, not in Skills.
  if (IsZhenSkill(name)) return ZhenMgr::Instance->RecoverZhenSkillCD(formationOf(Npc));
  if (!Skills) Skills = Dict<Str, float>::make();
  // Stamps the present second, so the wait is counted from now. The entry is made if the name had
  // none.
  Skills[name] = World::Instance->get_TolSecond();
}
void FightBody::SubAllFightSkillCD(float v) {
  // Moving the last cast back makes the wait shorter. With a cast at second 100 and a cooldown of
  // 30, taking off 10 gives 90, so the skill is ready at 120 instead of 130. Zeros stay as they
  // are, and a time pushed to 0 or below counts as ready.
  for (auto& [name, last] : Skills)
    if (last > 0) last -= v;
}

// --- May it be cast? ---

bool FightBody::CheckNormalFightSkill(const Str& name) const {
  return name == NormalAttack || name == "NormalShield" || name == "NormalFabao";
}
bool FightBody::CheckNormalSkillCast(const Str& name) {
  FightSkillDef* def = skill(name);
  // A body without an Npc has no ling to pay and cannot be silenced, so only the time is checked
  // for it.
  if (Npc && (!Npc->CheckSkillCostLing(def) || Npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_SILENT))) return false;
  float last = Skills.get(name), passed = World::Instance->get_TolSecond() - last;
  // Spells wait for the cooldown that FightMgr works out for this caster; blows go on to the
  // weapon's speed.
  if (def->NormalAtk < 1) return last <= 0 || FightMgr::Instance->GetSkillCD(def, Npc) <= passed;
  ItemThing* weapon = Npc && Npc->Equip ? Npc->Equip->GetWeapon() : nullptr;
  // AttackSpeed is in blows per second: at 2 the wait is 0.5 seconds. No weapon, or a speed of 0
  // or less, means no wait, and the test also keeps the division from meeting zero.
  return !weapon || weapon->AttackSpeed <= 0 || passed >= 1 / weapon->AttackSpeed;
}
bool FightBody::CheckZhenSkillCast(const Str& name) {
  Zhen* zhen = formationOf(Npc);
  // The cost is read from this body's own table, so a spell known only through the core passes
  // IsZhenSkill but is refused here.
  int* cost = ZhenSkills.find(name);
  return zhen && cost && ZhenMgr::Instance->GetZRPoint(zhen) >= *cost && Npc->CheckSkillCostLing(skill(name));
}
bool FightBody::CheckSkillCast(const Str& name) {
  if (BindThing && BindThing->IsForbidSkill()) return false;
  return IsZhenSkill(name) ? CheckZhenSkillCast(name) : CheckNormalSkillCast(name);
}
bool FightBody::CheckSkillCast(SkillCastData* cast) {
  FightSkillDef* def = skill(cast->Skill);
  // Nothing new passes while another cast runs. Blows, whose NormalAtk is not 0, skip the check of
  // cost and cooldown here.
  if (Casting || (def->NormalAtk == 0 && !CheckSkillCast(cast->Skill))) return false;
  auto entry = FightDefine::selection(def);
  // A skill without a selection entry is treated as aimed at the caster and needs no target.
  switch (entry ? entry->Type : Target::Self) {
    case Target::Target: return isRealThing(get_Target());
    case Target::Thing: return isRealThing(cast->get_Thing());
    case Target::Point:
    case Target::Area: return cast->get_Key() >= 1;
    case Target::NpcInZhen: {
      Zhen* zhen = formationOf(Npc);
      // The formation itself must exist; otherwise two outsiders would match, null against null.
      return isRealThing(cast->get_Thing()) && zhen && formationOf(as<Tolvaran::Npc>(cast->get_Thing())) == zhen;
    }
    default: return true;
  }
}

// Returns the thing aimed at and, through key, the grid that belongs to it. Null with a key above
// 0 is a proper answer: the skill has a place but no single thing yet, as with Point, or with
// AutoThing, whose target is chosen by GetSkillTargets.
Thing* FightBody::GetSkillCastTarget(SkillCastData* cast, Out<int> key) {
  key = 0;
  FightSkillDef* def = skill(cast->Skill);
  auto entry = FightDefine::selection(def);
  if (!entry) return nullptr;
  switch (entry->Type) {
    case Target::Target: {
      Thing* t = get_Target();
      if (!t) return nullptr;
      key = t->GetWalkAbleTouchGrid(Npc->Key, g_emPathEndMode::OnPos, false, /*fogfind=*/true);
      // If no walkable grid touches the target, its own grid is used.
      if (key == 0) key = t->Key;
      return t;
    }
    case Target::Self: key = Npc->Key; return Npc;
    case Target::AutoThing:
    case Target::AllNpc: key = Npc->Key; return nullptr;
    case Target::Point:
    case Target::Area: key = cast->get_Key(); return nullptr;
    case Target::Thing:
    case Target::NpcInZhen: key = cast->get_Key(); return cast->get_Thing();
  }
  return nullptr;
}

void FightBody::CostSkillLing(const Str& name) {
  FightSkillDef* def = skill(name);
  if (IsZhenSkill(name)) {
    Zhen* zhen = formationOf(Npc);
    // Without a formation nobody pays for a formation spell.
    if (!zhen) return;
    ZhenMgr::Instance->AddLing2Zhen(zhen, -def->LingCost, false);
    if (int* points = ZhenSkills.find(name)) ZhenMgr::Instance->CostZhenRPoint(zhen, *points);
    return;
  }
  bool shared;
  float cost = Npc->GetSkillCostLing(def, shared);
  // A shared cost falls on the formation only if there is one; otherwise the caster pays it.
  if (Zhen* zhen = shared ? formationOf(Npc) : nullptr)
    ZhenMgr::Instance->AddLing2Zhen(zhen, -cost, false);
  else
    Npc->AddLing(-cost, 1);
}

// Only stores the request in WaitCast, replacing one that was still waiting. Nothing is checked or
// paid here, and the answer is always true.
bool FightBody::CastSkill(const Str& name, Thing* who, int key, const Str& sparam) {
  WaitCast = new SkillCastData;
  WaitCast->Skill = name;
  WaitCast->set_Thing(who);
  WaitCast->TargetKey = key;
  WaitCast->sParam = sparam;
  // A new skill that cannot be interrupted pushes out a running one that can. In the other
  // combinations the running cast goes on.
  if (Casting && skill(name)->CanInterrupt < 1 && skill(Casting->Skill)->CanInterrupt >= 1) Casting = nullptr;
  return true;
}

// --- Whom a cast meets ---

Bodies FightBody::side(FightSkillDef* def) const {
  // The skill's camp is relative to the caster. If the caster attacks enemies, a skill for
  // Team::Enemy looks in the Enemy camp; if it does not, the same skill looks in the Player camp.
  // Skills for the own side turn out the other way round.
  bool enemies = attacksEnemies() == (def->TargetCamp == Team::Enemy);
  return FightMgr::Instance->GetFightBodys(enemies ? g_emFightCamp::Enemy : g_emFightCamp::Player);
}

// Tests one body against the rules of a single cast; GetSkillTargets uses it for the automatic
// choice and for the sweep of the radius.
class FightBody::Eligible {
 public:
  Eligible(FightBody* caster, FightSkillDef* def, int key) : caster_(caster), def_(def), key_(key) {}

  bool operator()(FightBody* body) const {
    bool fights = body->IsFighting;
    // A body that is not fighting passes only if the skill does not demand fighters, and then only
    // as the caster itself or as a target of a skill against enemies.
    if (!fights && ((body != caster_ && def_->TargetCamp != Team::Enemy) || def_->SelectFight > 0)) return false;
    if (!body->BindThing || !body->BindThing->get_IsSelectAble() || !body->FB_IsVaild(caster_->Npc, true)) return false;
    // An Npc needs a skill made for Npcs and, when it is not fighting, must be a disciple as well.
    if (body->BodyType == g_emFightBodyType::Npc &&
        (def_->TargetType != g_emThingType::Npc || (!fights && !body->Npc->get_IsDisciple())))
      return false;
    if (body->BodyType == g_emFightBodyType::Building && def_->TargetType != g_emThingType::Building) return false;
    return inRange(body);
  }
  bool inRange(FightBody* body) const {
    // Squares are compared, so no root is needed: Radius 3 admits a squared distance up to and
    // including 9. A Radius of 0 or less sets no limit.
    return def_->Radius <= 0 || GridMgr::Inst->sqrDistance(body->get_FB_Key(), key_) <= def_->Radius * def_->Radius;
  }

 private:
  FightBody* caster_;
  FightSkillDef* def_;
  int key_;
};

// Draws with replacement and skips repeats, so the number varies: a count of 3 gives one to four
// bodies, the centre included. The centre is added last because GetSkillTargets reads the middle
// of the skill from the last entry.
static Bodies drawSome(const Bodies& pool, int count) {
  Bodies drawn = Bodies::make();
  if (pool.empty()) return drawn;
  auto draw = [&] { return pool[World::RandomRange(0, pool.Count())]; };
  Ref<FightBody> centre = draw();
  if (count >= 2)
    for (int i = 0; i < std::min(count, MostMade); ++i)
      if (Ref<FightBody> more = draw(); more != centre && !drawn.Contains(more)) drawn.Add(more);
  drawn.Add(centre);
  return drawn;
}

// Keeps the body with the highest score; on a tie the earlier one stays. Starting from the lowest
// float lets negative scores win too.
static Bodies best(const Bodies& pool, FightBody* caster, const auto& score) {
  Ref<FightBody> found;
  float most = std::numeric_limits<float>::lowest();
  for (auto& body : pool) {
    const float now = score(caster, body);
    if (now <= most) continue;
    most = now;
    found = body;
  }
  return found ? Bodies{found} : Bodies::make();
}

static void shuffle(Bodies list) {
  for (int i = list.Count() - 1; i > 0; --i) std::swap(list[i], list[World::RandomRange(0, i + 1)]);
}

// Null means the skill could not be aimed: no kind, no selection entry, a missing target or a bad
// key. An empty list means it was aimed but met nobody. centerkey stays 0 when there is no middle.
Bodies FightBody::GetSkillTargets(SkillCastData* cast, Out<int> centerkey, bool missile, int count) {
  centerkey = 0;
  FightSkillDef* def = skill(cast->Skill);
  auto entry = FightDefine::selection(def);
  if (def->Kind == g_emFightSkillKind::None || !entry) return nullptr;
  Bodies candidates = side(def), found = Bodies::make();
  // Range is measured from the key held by the cast, not from the centerkey worked out below.
  Eligible eligible(this, def, cast->get_Key());
  auto take = [&](Thing* thing) {
    // A thing without a fight body cannot be hit, yet it still gives the centre.
    if (thing->FightBody) found.Add(thing->FightBody);
    centerkey = thing->Key;
  };
  switch (entry->Type) {
    case Target::Target:
      if (!get_Target()) return nullptr;
      take(get_Target());
      break;
    case Target::Self: take(BindThing); break;
    case Target::Thing:
    case Target::NpcInZhen:
      if (!cast->get_Thing()) return nullptr;
      take(cast->get_Thing());
      break;
    case Target::AutoThing:
      for (auto& body : candidates)
        if (eligible(body)) found.Add(body);
      found = def->SelectType == "Random" ? drawSome(found, count) : best(found, this, entry->Con);
      if (!found.empty()) centerkey = found.last()->BindThing->Key;
      break;
    case Target::Point:
    case Target::Area:
      // Point and Area only fix the centre here; their bodies come from the sweep of the radius at
      // the end.
      if (!GridMgr::Inst->KeyVaild(cast->get_Key())) return nullptr;
      centerkey = cast->get_Key();
      break;
    case Target::AllNpc:
      // A count of 0 takes everyone, so order does not matter. With a limit the list is mixed
      // first, or the same bodies at its front would be favoured.
      if (count != 0) shuffle(candidates);
      for (auto& body : candidates) {
        if (count >= 1 && found.Count() >= count) break;
        if (!body->Npc || !body->BindThing->get_IsSelectAble() || !eligible.inRange(body)) continue;
        if (!body->IsFighting && !(def->SelectFight == 0 && body->Npc->get_IsDisciple())) continue;
        if (entry->Con(this, body) > 0) found.Add(body);
      }
      break;
  }
  // The sweep adds everyone eligible around the main targets and is not held to count. Contains
  // keeps a body from being hit twice. Missiles leave it out, since castMissiles starts one
  // missile for each body returned.
  if (def->Radius > 0 && !missile)
    for (auto& body : candidates)
      if (!found.Contains(body) && eligible(body)) found.Add(body);
  return found;
}

// --- The cast itself ---

// The skill's script hears of the cast, and of the place that it is for.
static void tellScript(FightBody& caster, SkillCastData* cast, bool hasTargets,
                       void (SkillHelper::*ofCast)(FightSkillDef*, Thing*),
                       void (SkillHelper::*ofPlace)(FightSkillDef*, int, Thing*)) {
  FightSkillDef* def = skill(cast->Skill);
  if (!caster.Npc || !def || def->Shape == g_emSkillShape::None) return;
  SkillHelper* script = scriptOf(def);
  if (!script) return;
  (script->*ofCast)(def, caster.Npc);
  int centre;
  if (hasTargets || def->Shape == g_emSkillShape::Missile) return;
  // Run for the centre alone; the list is dropped. A "Random" skill draws anew here, so this
  // centre may differ from that of a later call.
  caster.GetSkillTargets(cast, centre, false, def->SelectCount);
  if (centre > 0) (script->*ofPlace)(def, centre, caster.Npc);
}

void FightBody::PreCastSkill(SkillCastData* castdata, const Bodies& targets, int fid) {
  // A fid above 0 names a treasure as the target, so the script is told of no place.
  tellScript(*this, castdata, targets || fid > 0, &SkillHelper::PreCast, &SkillHelper::PreApply);
}

void FightBody::CastSkillFail(SkillCastData* castdata, const Bodies& targets, int fid) {
  tellScript(*this, castdata, targets || fid > 0, &SkillHelper::CastFail, &SkillHelper::ApplyFail);
}

void FightBody::apply(FightBody* target, FightSkillDef* def, SkillHelper* script, float powerk) {
  bool strong = !target->Npc || target->Npc->get_IsDisciple(), blow = def->NormalAtk >= 1;
  // One round against disciples and bodies without an Npc, and for blows by casters that are
  // neither elite nor disciple; otherwise five. A disciple's blow on a common Npc lands five
  // times, on another disciple once.
  int times = strong || (blow && !Npc->get_IsEliteEnemy() && !Npc->get_IsDisciple()) ? 1 : 5;
  for (int i = 0; i < times; ++i) {
    float more = script ? script->GetValueAddv(def, target, Npc) : 0;
    if (blow)
      FightMgr::Instance->MeleeDamage(target, Npc, def, i > 0, more);
    else
      FightMgr::Instance->SkillDamageApply(target, Npc, def, i > 0, more, powerk);
  }
  if (script) script->FightBodyApply(def, target, Npc);
}

// A treasure or a Point gets a single missile; otherwise each body gets its own. If nobody is
// found, one still flies to the cast's key, provided there is one.
void FightBody::castMissiles(SkillCastData* cast, FightSkillDef* def, const Bodies& given, int fid, Vec3 begin,
                             NextSkillModifyInfo* info) {
  auto launch = [&](int key, int thing) {
    FightMgr::Instance->MissileMgr->CreateMissile(def, Npc, key, thing, fid, begin, info);
  };
  if (fid >= 1) return launch(0, 0);
  auto entry = FightDefine::selection(def);
  if (entry && entry->Type == Target::Point) return launch(cast->get_Key(), cast->ThingID);
  int centre;
  Bodies targets = given ? given : GetSkillTargets(cast, centre, true, def->SelectCount);
  for (auto& body : targets) launch(body->BindThing->Key, body->BindThing->ID);
  if (targets.empty() && cast->get_Key() >= 1) launch(cast->get_Key(), 0);
}

// Of a formation's joint spell: from each member to what it strikes
static void sendLights(const Zhen& zhen, SkillCastData& cast) {
  Thing* struck = ThingMgr::Instance->FindThingByID(cast.ThingID);
  if (!struck && cast.get_Key() < 1) struck = zhen.coreNpc->FightBody->get_Target();  // blows name nobody
  if (!struck && cast.get_Key() < 1) return;
  Vec3 to = struck ? struck->get_ViewPos() : GridMgr::Inst->Grid2Pos(cast.get_Key());
  for (auto& member : zhen.npcInZhen)
    if (member != zhen.coreNpc) Stage::Get().Fly(member->get_ViewPos(), to, 1, {}, struck);
}

void FightBody::DoCastSkill(SkillCastData* castdata, const Bodies& given, int fid, Vec3 missilebegin) {
  // Holds the cast to the end, because the events and scripts below could lead to its last other
  // reference being dropped.
  Ref<SkillCastData> cast = castdata;
  FightSkillDef* def = cast ? skill(cast->Skill) : nullptr;
  if (!Npc || !def || def->Shape == g_emSkillShape::None) return;
  WaitBreak = nullptr;
  Npc->raise(g_emEvent::SkillCast, {cast->Skill});
  Ref<NextSkillModifyInfo> info;
  if (Npc->nextSkillModifyInfo && Npc->CanModifyByNextSkillModifyInfo(def)) {
    // The exchange empties the field, so the boost serves one cast only.
    info = std::exchange(Npc->nextSkillModifyInfo, nullptr);
    Npc->RemoveModifier("Zhen_FashuhejiEffect");
    if (Zhen* zhen = formationOf(Npc)) sendLights(*zhen, *cast);
  }
  if (Zhen* zhen = formationOf(Npc); zhen && !CheckNormalFightSkill(def->Name))
    ZhenMgr::Instance->BoardcastToZhenNode(zhen, "precastskill", def->Name);
  SkillHelper* script = scriptOf(def);
  if (script) script->Cast(def, Npc);
  if (def->Shape == g_emSkillShape::Missile) return castMissiles(cast, def, given, fid, missilebegin, info);

  auto show = [&](int effect, Vec3 place) {
    if (effect > 0) Stage::Get().ShowEffect(effect, place, EffectSeconds);
  };
  if (fid >= 1) {
    FabaoBase* treasure = FightMgr::Instance->FabaoMgr->GetFaBao(fid);
    if (!treasure) return;
    // The treasure loses ling instead of taking damage: with Value 100 and a spell power bonus of
    // 0.5 it loses 150.
    treasure->AddLing(-def->Value * (1 + Npc->GetProperty("NpcFight_SpellPowerAddP")));
    show(def->BombEffect, treasure->get_FB_TargetPos());
    show(def->HitEffect, treasure->get_FB_TargetPos());
    return;
  }
  // Stays 0 when the targets were given; then neither the burst nor the script's Apply happens.
  int centre = 0;
  Bodies targets = given;
  if (!targets) {
    targets = GetSkillTargets(cast, centre, false, def->SelectCount);
    if (centre > 0) {
      show(def->BombEffect, GridMgr::Inst->Grid2Pos(centre));
      if (script) script->Apply(def, centre, Npc);
    }
  }
  // Loops over a copy because damage may change the list during the loop.
  for (auto& target : targets.copy())
    if (target) apply(target, def, script, info ? info->fPowerupK : 1);
  if (targets.empty()) show(def->HitEffect, GridMgr::Inst->Grid2Pos(centre));
}

}  // namespace Tolvaran
