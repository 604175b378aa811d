/*
 * Runs the fight side of a game: it owns the skill template, the missiles and the fabaos, and
 * passes start, step, save and load on to them. It also keeps a list of fight bodies for each
 * camp, through which the searches for targets go, so a body must be added, and moved by
 * ChangeCamp, to be found under its camp. Damage definitions and skill scripts are held here by
 * name.
 */
#include "fight/fight_mgr.h"

#include "assets/tf_mgr.h"
#include "defs/enums/fight_camp.h"
#include "fight/enums/fight_skill_target_team.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_skil_template.h"
#include "fight/fight_skill_def.h"
#include "fight/missile_mgr.h"
#include "fight/skill_helper.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "mods/mod_files.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using Camp = g_emFightCamp;

FightMgr::FightMgr()
    : SkillTemplate(new FightSkilTemplate), MissileMgr(new Tolvaran::MissileMgr), FabaoMgr(new Tolvaran::FabaoMgr) {
  FabaoBase::FindTargetFrame = -1;  // each game counts its own frames
}
FightMgr::~FightMgr() = default;

Str FightMgr::get_Desc() const { return TFMgr::Get("术法与法宝"); }

void FightMgr::InitConfig() {
  loadDamages();
  SkillTemplate->Init();
  MissileMgr->Init();
  FabaoMgr->Init();
}

// Places are read in turn, and a later definition replaces an earlier one of the same name. The
// language pass comes last, so it works on the merged result.
void FightMgr::loadDamages() {
  if (Damages && !GameWatch::Instance()->ReloadSettings) return;
  Damages = Dict<Str, Ref<FightDamagesDef>>::make();
  for (auto& place : ModFiles::placesOfGameAndPlayer("Settings/Fight/FightDef.xml"))
    ModFiles::LoadXmlFile<FightDamagesDefs>(place.path, [](auto file, auto&) {
      for (auto& def : file->FightDamages) Damages[def->Name] = def;
    });
  ModsMgr::Instance->DoXmlDefsLanguage("Settings/Fight", Damages);
}

// Instance is cleared last and is therefore still set while the scripts, missiles and fabaos shut
// down.
void FightMgr::Destroy() {
  for (auto& [name, script] : mapSkillScripts) script->Destory();
  mapSkillScripts.Clear();
  MissileMgr->Destroy();
  FabaoMgr->Destroy();
  Instance = nullptr;
}

void FightMgr::Step(float dt) {
  MissileMgr->Step(dt);
  FabaoMgr->Step(dt);
}
void FightMgr::Save(SL_GAME* data) {
  SkillTemplate->Save(data);
  MissileMgr->Save(data);
  FabaoMgr->Save(data);
}
void FightMgr::Load(SL_GAME* data) {
  SkillTemplate->Load(data);
  MissileMgr->Load(data);
  FabaoMgr->Load(data);
}
void FightMgr::AfterLoad(SL_GAME* data) {
  MissileMgr->AfterLoad(data);
  FabaoMgr->AfterLoad(data);
}

// --- Who can fight ---

void FightMgr::AddFightBody(FightBody* body) {
  // The list is made when the first body of a camp arrives. The Contains test keeps a body from
  // being listed twice, which would also leave a copy behind on removal.
  auto& list = m_mapFightBodyList[body->Camp];
  if (!list) list = List<Ref<FightBody>>::make();
  if (!list.Contains(body)) list.Add(body);
}
void FightMgr::RemoveFightBody(FightBody* body) {
  for (Camp camp : {body->Camp, Camp::None})  // who comes takes sides after he was put down, and stays among the others
    m_mapFightBodyList.get(camp).Remove(body);
}
// The body must already carry its new camp, since AddFightBody files it under body->Camp. Coming
// from None it stays in that list as well; a body whose thing isn't AtG joins no new list.
void FightMgr::ChangeCamp(FightBody* body, Camp oldcamp) {
  if (oldcamp != Camp::None) m_mapFightBodyList.get(oldcamp).Remove(body);
  if (body->BindThing && body->BindThing->AtG) AddFightBody(body);
}
bool FightMgr::CheckFightBody(FightBody* body) const { return m_mapFightBodyList.get(body->Camp).Contains(body); }

bool FightMgr::passes(FightBody* body, Npc* npc, g_emFightBodyType type) const {
  return body->BodyType == type && body->FB_IsVaild(npc, true);
}

// Both functions are optional filters, and a thing must pass each one given; luafunc is asked only
// about what func let through.
List<Ref<Thing>> FightMgr::GetFightBody(Npc* npc, Camp camp, g_emFightBodyType type, const Fn<bool(Thing*)>& func,
                                        const Fn<bool(Thing*)>& luafunc) const {
  auto found = List<Ref<Thing>>::make();
  for (Ref body : GetFightBodys(camp))  // the functions may change the list
    if (passes(body, npc, type) && (!func || func(body->BindThing)) && (!luafunc || luafunc(body->BindThing)))
      found.Add(body->BindThing);
  return found;
}

// The two scores are added and the highest sum wins; on a tie the earlier body stays. Without
// functions all score 0, so the first valid body is returned, and null if there is none.
Ref<Thing> FightMgr::GeSortFightBody(Npc* npc, Camp camp, g_emFightBodyType type, const Fn<float(Thing*)>& func,
                                     const Fn<float(Thing*)>& luafunc) const {
  Ref<Thing> best;
  // Starting at the lowest float lets negative scores win too: of -5 and -3, -3 is chosen.
  float most = std::numeric_limits<float>::lowest();
  for (auto& body : GetFightBodys(camp)) {
    if (!passes(body, npc, type)) continue;
    Ref<Thing> thing = body->BindThing;  // also if the first function removes it
    float score = (func ? func(thing) : 0) + (luafunc ? luafunc(thing) : 0);
    if (score > most) {
      most = score;
      best = thing;
    }
  }
  return best;
}

Ref<Thing> FightMgr::GetRandomFightBody(Npc* npc, Camp camp, g_emFightBodyType type, const Fn<bool(Thing*)>& func,
                                        const Fn<bool(Thing*)>& luafunc) const {
  auto found = GetFightBody(npc, camp, type, func, luafunc);
  // The index is valid only because RandomRange leaves out its upper bound for integers. An empty
  // result gives null without drawing a number.
  return found.empty() ? nullptr : found[World::RandomRange(0, found.Count())];
}

List<Ref<FightBody>> FightMgr::GetFightBodyByRadius(Camp npccamp, g_emFightSkillTargetTeam targetcamp, Vec3 pos,
                                                    float r) const {
  // Only Player and Friend are our side. Equal answers mean the Enemy list: we seek foes, or the
  // other side seeks friends. An Enemy seeking foes gives false and true, hence Player.
  bool ours = npccamp == Camp::Player || npccamp == Camp::Friend;
  bool foes = targetcamp == g_emFightSkillTargetTeam::Enemy;
  return GetFightBodyByRadius(ours == foes ? Camp::Enemy : Camp::Player, pos, r);
}

// Measures from where the thing is seen, not from its cell, and a body exactly r away is included.
List<Ref<FightBody>> FightMgr::GetFightBodyByRadius(Camp camp, Vec3 pos, float r) const {
  auto found = List<Ref<FightBody>>::make();
  for (auto& body : GetFightBodys(camp))
    if (body->FB_IsVaild(nullptr, true) && (body->BindThing->get_ViewPos() - pos).length() <= r) found.Add(body);
  return found;
}

// --- Skills ---

FightSkillDef* FightMgr::GetSkillDef(const Str& name) const { return SkillTemplate->GetDef(name); }
float FightMgr::GetSkillCD(FightSkillDef* def, Npc* npc) const { return npc ? npc->GetSkillCD(def) : def->CD; }
float FightMgr::GetSkillCastTime(const Str& name, Npc* npc) const {
  // The property is an added share: a SingTime of 2 with 0.5 becomes 3, with -0.25 it becomes 1.5.
  return GetSkillDef(name)->SingTime * (1 + (npc ? npc->GetProperty("NpcFight_SpellCastTimeAddP") : 0));
}
// A script is made and initialised on the first request for its name, then reused until Destroy.
SkillHelper* FightMgr::GetSkillScript(const Str& name) {
  auto& script = mapSkillScripts[name];
  if (!script) {
    script = new SkillHelper;
    script->Init(name);
  }
  return script;
}

}  // namespace Tolvaran

#include "fight/fight_mgr.inc"
