/*
 * Flies missiles along curves and deals their blows when they land. MissileMgr numbers them and
 * steps them; each one moves Ps, the share of its way, from 0 to 1, tells its script of the cells
 * passed and shows its picture. Near the end HitPoint strikes the thing aimed at or bombs the
 * place, through FightMgr. Caster and target are kept by ID and looked up at each use, since
 * either may be gone before the missile lands.
 */
#include "fight/missile_mgr.h"

#include "core/random/bezier.h"
#include "core/random/grandom.h"
#include "fight/enums/fight_skill_target_type.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_define.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "fight/skill_helper.h"
#include "game/stage/effect_picture.h"
#include "game/stage/stage.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "npc/npc_records.h"
#include "npc/where_seen.h"
#include "save/records/sl_game.h"
#include "save/records/sl_missile.h"
#include "things/thing_by_id.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

constexpr float Arrived = 0.99f, UsualSpeed = 14;

FabaoBase* treasure(int id) { return id > 0 ? FightMgr::Instance->FabaoMgr->GetFaBao(id) : nullptr; }

float asideOf(Thing* thing) { return thing ? whereSeen(*thing).x - thing->get_ViewPos().x : 0; }

}  // namespace

MissileBase* MissileMgr::CreateMissile(FightSkillDef* skilldef, Thing* caster, int tkey, int tthing, int fid,
                                       Vec3 begin, NextSkillModifyInfo* nextMInfo) {
  // The ID also seeds the shake of the curve. MID is saved with the missiles, so that new ones
  // don't take the ID of a loaded one.
  int id = MID++;
  m_mapMissiles[id] = new MissileBase(id, skilldef, caster, tkey, tthing, fid, begin, nextMInfo);
  return m_mapMissiles[id];
}

void MissileMgr::Step(float dt) {
  // Spent missiles are gathered first and removed after the loop, as the map must not change while
  // it is walked. One that lands in this step is removed in the next.
  std::vector<int> spent;
  for (auto& [id, missile] : m_mapMissiles)
    if (missile->IsVaild)
      missile->Step(dt);
    else
      spent.push_back(id);
  for (int id : spent) {
    m_mapMissiles.get(id)->Destroy();
    m_mapMissiles.Remove(id);
  }
}
void MissileMgr::Save(SL_GAME* data) {
  data->Missile = new SL_MISSILE;
  data->Missile->Missiles = m_mapMissiles;
  data->Missile->ID = MID;
}
void MissileMgr::Load(SL_GAME* data) {
  if (!data->Missile) return;
  m_mapMissiles = data->Missile->Missiles;
  MID = data->Missile->ID;
}

MissileBase::MissileBase(int id, FightSkillDef* skilldef, Thing* caster, int tkey, int tthing, int fid, Vec3 begin,
                         NextSkillModifyInfo* nextMInfo)
    : Id(id),
      Skill(skilldef->Name),
      Caster(caster->ID),
      TKey(tkey),
      TThing(tthing),
      IsVaild(true),
      nextSkillModifyInfo(nextMInfo),
      Skilldef(skilldef),
      skillhelper(scriptOf(skilldef)) {
  // A zero begin stands for the caster's own place, and only then does the start shift with where
  // the caster is seen.
  Vec3 from = begin != Vec3{} ? begin : caster->get_ViewHitPos();
  BPos = {from.x, from.y};
  if (begin == Vec3{}) beganAside_ = asideOf(caster);
  Vec3 target = GridMgr::Inst->Grid2Pos(tkey);
  // Key 0 means that no cell is aimed at. The place of the thing counts then, and that of a
  // treasure goes before it.
  if (tkey == 0) {
    target = {};
    if (Thing* t = thingOf<Thing>(tthing)) target = t->get_ViewHitPos();
    if (fid >= 1) {
      FId = fid;
      if (FabaoBase* t = treasure(fid)) {
        target = t->get_FB_TargetPos();
        // Without a TThing the curve ends at TKey, so the missile flies to the cell where the
        // treasure was at launch and doesn't follow it.
        TKey = GridMgr::Inst->Pos2Grid(target);
      }
    }
  }
  setSpeed(caster, begin, target);
}

// The speed of a missile is the share of its way that it covers in a second.
void MissileBase::setSpeed(Thing* caster, Vec3 begin, Vec3 target) {
  MissileData* data = Skilldef->Missile;
  // Over a distance of 28 a speed of 14 gives 0.5, a flight of two seconds. The floor of 0.01
  // keeps a target at the very start from dividing by zero.
  auto over = [&](float speed, Vec3 from) { return speed / std::max((target - from).length(), 0.01f); };
  if (data && data->HitTime > 0)
    Speed = 1 / data->HitTime;
  else if (data && data->Speed != 0)
    Speed = over(data->Speed, {BPos[0], BPos[1], 0});
  else
    Speed = target == Vec3{} ? 5 : over(UsualSpeed, begin != Vec3{} ? begin : caster->get_ViewPos());
}

void MissileBase::Step(float dt) {
  // The name in Skill is enough to find the definition and its script again.
  if (!Skilldef) {
    Skilldef = FightMgr::Instance->GetSkillDef(Skill);
    skillhelper = scriptOf(Skilldef);
  }
  // The curve comes first, because the cells and the picture are read from it.
  UpdateBezier();
  Ps = std::min(Ps + Speed * dt, 1.f);
  checkCells();
  UndateView();
  if (Ps >= Arrived) HitPoint();
}

// The same missile always takes the same curve. It follows a thing that moves.
void MissileBase::UpdateBezier() {
  Vec3 end;
  if (TThing != 0) {
    Thing* t = thingOf<Thing>(TThing);
    // When the thing is gone, the missile flies on to its last known place. If there was no curve
    // yet, there is none now, which is why other methods test bezier.
    if (!t) return;
    end = t->get_ViewPos();
    if (bezier) {
      // Just the end moves; start and handles stay.
      bezier->p3 = end;
      return;
    }
  } else {
    if (bezier) return;
    end = GridMgr::Inst->Grid2Pos(TKey);
  }
  MissileData* data = Skilldef->Missile;
  Vec3 out, in;
  if (data) {
    float shake[4]{1, 1, 1, 1};
    Dwy::GRandom random(Id);
    // A Shake of 0.2 scales each handle by 0.8 to 1.2.
    if (data->Shake > 0)
      for (float& s : shake) s = random.RandRange(1 - data->Shake, 1 + data->Shake);
    out = {data->p1 * shake[0], data->p2 * shake[1], 0};
    in = {data->p3 * shake[2], data->p4 * shake[3], 0};
  }
  bezier = new Bezier({BPos[0], BPos[1], 0}, out, in, end);
}

// It flies from figure to figure: in a crowd they stand beside their places.
Vec3 MissileBase::seenAt(float part) const {
  const float endsAside = TThing != 0 ? asideOf(thingOf<Thing>(TThing)) : 0;
  return bezier->GetPointAtTime(part) + Vec3(std::lerp(beganAside_, endsAside, part), 0, 0);
}

void MissileBase::UndateView() {
  if (!bezier) return;
  Vec3 place = seenAt(Ps);
  if (!missile) missile = Stage::Get().ShowEffect(Skilldef->MissileEffect, place);
  missile->Face(place);
  missile->Move2Pos(place);
  missile->SetScale(nextSkillModifyInfo ? 1.5f : 1);
}

// Scripts hear of each cell that it passes, once.
void MissileBase::checkCells() {
  MissileData* data = Skilldef->Missile;
  if (!skillhelper || !bezier || !data || data->FlyCheck < 1 || data->CheckRadius < 1) return;
  Vec3 a = bezier->GetPointAtTime(LastPs), b = bezier->GetPointAtTime(Ps);
  // Moves shorter than 1 are put off. LastPs stays where it was, so they add up until they are
  // long enough, and the end of the flight is reported in any case.
  if (LastPs != 0 && Ps < Arrived && (b - a).length() < 1) return;
  GridMgr* grid = GridMgr::Inst;
  // A key holds row times size plus column: with a size of 100, key 305 is column 5, row 3.
  int from = grid->Pos2Grid(a), to = grid->Pos2Grid(b), size = grid->Size;
  auto passed = List<int>::make();
  for (int key : grid->GetLineEx(from % size, from / size, to % size, to / size))
    grid->DoAroundKey(key, data->CheckRadius, [&](int, int cell) {
      // The areas around neighbouring cells overlap, so passed is searched too, besides the cells
      // of earlier steps.
      if (grid->KeyVaild(cell) && !KeyChecked.Contains(cell) && !passed.Contains(cell)) passed.Add(cell);
      return true;
    });
  LastPs = Ps;
  KeyChecked.AddRange(passed);
  skillhelper->FlyCheck(Skilldef, passed, thingOf<Thing>(Caster));
}

float MissileBase::moreByScript(FightBody* target) {
  return skillhelper ? skillhelper->GetValueAddv(Skilldef, target, thingOf<Thing>(Caster)) : 0;
}

void MissileBase::apply(FightBody* target, Npc* caster, bool again, float more) {
  if (Skilldef->NormalAtk >= 1)
    FightMgr::Instance->MeleeDamage(target, caster, Skilldef, again, more);
  else
    FightMgr::Instance->SkillDamageApply(target, caster, Skilldef, again, more,
                                         nextSkillModifyInfo ? nextSkillModifyInfo->fPowerupK : 1);
}

void MissileBase::hitThing(Thing* caster) {
  Thing* target = thingOf<Thing>(TThing);
  if (!target || !target->FightBody) return;
  Npc *him = as<Npc>(target), *by = as<Npc>(caster);
  // A spell outclasses an NPC who is no disciple; a weapon blow needs a caster of higher
  // DamageLevel. Such a target is struck five times, the last four with again set.
  bool outclassed = Skilldef->NormalAtk < 1 ? him && !him->get_IsDisciple()
                                            : him && by && by->get_DamageLevel() > him->get_DamageLevel();
  // Holds the body through all the blows, whatever they do to its owner.
  Ref<FightBody> body = target->FightBody;
  for (int i = 0; i < (outclassed ? 5 : 1); ++i)
    apply(body, by, i > 0, Skilldef->NormalAtk < 1 ? moreByScript(body) : 0);
  if (skillhelper) skillhelper->FightBodyApply(Skilldef, body, caster);
}

void MissileBase::tellScriptOfEnd(Thing* caster) {
  if (skillhelper && bezier) skillhelper->MissileBomb(Skilldef, bezier->GetPointAtTime(1), caster);
}

void MissileBase::HitPoint() {
  IsVaild = false;
  Ref<Thing> caster = thingOf<Thing>(Caster);
  auto entry = FightDefine::selection(Skilldef);
  bool area = entry && entry->Type == g_emFightSkillTargetType::Area;
  float radius = Skilldef->Missile ? Skilldef->Missile->BombRadius : 0;
  if (TThing != 0) {
    hitThing(caster);
    tellScriptOfEnd(caster);
  } else if (!area && radius > 0) {
    // Bomb tells the script of the end itself, so each branch tells it once.
    Bomb(radius);
  } else {
    tellScriptOfEnd(caster);
  }
  if (FabaoBase* struck = treasure(FId)) {
    Npc* by = as<Npc>(caster.get());
    // With a Value of 100 and a power bonus of 0.2 the treasure loses 120 ling.
    struck->AddLing(-Skilldef->Value * (1 + (by ? by->GetProperty("NpcFight_SpellPowerAddP") : 0)));
  }
  if (Skilldef->BombEffect >= 1 && bezier) Stage::Get().ShowEffect(Skilldef->BombEffect, seenAt(1), 5);
}

void MissileBase::Bomb(float r) {
  Ref<Thing> caster = thingOf<Thing>(Caster);
  // Comes before the return below, so the script hears of the end even if the caster is gone.
  tellScriptOfEnd(caster);
  if (r <= 0 || !caster || !bezier) return;
  for (auto& body :
       FightMgr::Instance->GetFightBodyByRadius(caster->Camp, Skilldef->TargetCamp, bezier->GetPointAtTime(1), r)) {
    if (!body->BindThing || !body->BindThing->get_IsSelectAble()) continue;
    apply(body, as<Npc>(caster.get()), false, moreByScript(body));
    if (skillhelper) skillhelper->FightBodyApply(Skilldef, body, caster);
  }
}

void MissileBase::Destroy() {
  if (missile) missile->Rev();
  missile = nullptr;
}

}  // namespace Tolvaran

#include "fight/missile_mgr.inc"
