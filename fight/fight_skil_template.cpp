/*
 * Finds skills by name and makes up new ones. Templates from the settings sit in a static map,
 * skills made during a game in a map of their own, and a lookup asks the made ones first. A random
 * skill starts as a copy of one template, has its target, shape, radius, effects and numbers drawn
 * anew, and is then named and filed by RandomNewDef. Saves carry the made skills and the name
 * counters, and loading them needs the templates to be there already.
 */
#include "fight/fight_skil_template.h"

#include "core/json/json.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/random/streams_kept.h"
#include "core/text/nearest.h"
#include "defs/defs_loader.h"
#include "defs/enums/element_kind.h"
#include "defs/skill_effect.h"
#include "defs/stand_ins.h"
#include "fight/enums/fight_skill_kind.h"
#include "fight/enums/fight_skill_target_team.h"
#include "fight/enums/fight_skill_target_type.h"
#include "fight/enums/skill_shape.h"
#include "fight/fight_define.h"
#include "fight/fight_mgr.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/load_defs.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "mods/mod_faults.h"
#include "save/records/sl_game.h"
#include "save/records/sl_skill.h"

namespace Tolvaran {

using SkillKind = g_emFightSkillKind;
using Shape = g_emSkillShape;
using Target = g_emFightSkillTargetType;

// With a way to choose that doesn't exist, a skill would find nobody to strike: only that name is left out.
static void mendChoice(FightSkillDef* skill, const FightSkillDef* former) {
  const auto& known = FightDefine::get_SelectHelpers();
  // Skills without FromMod are left as they are, and so is an empty SelectType.
  if (skill->FromMod.empty() || skill->SelectType.empty() || known.ContainsKey(skill->SelectType)) return;
  const std::string meant = didYouMean(skill->SelectType.sv(), known.Keys());
  ModFaults::tellOf(skill->FromMod,
                    formatText("{0}: there is no SelectType {1}{2}", skill->Name, skill->SelectType, meant),
                    "Fight/FightSkillTemplate", skill->Name);
  skill->SelectType = former ? former->SelectType : Str();
}

void FightSkilTemplate::Init() {
  // The templates are static and outlive one FightSkilTemplate, so a second Init reads them again
  // only when ReloadSettings asks for it.
  if (m_mapTemplates && !GameWatch::Instance()->ReloadSettings) return;
  DefsLoader::LoadXmlInheritDefs<FightSkillTemplateDefs>("Settings/Fight/FightSkillTemplate", m_mapTemplates,
                                                         {.each = mendChoice});
  mendParents(m_mapTemplates, StandIn::Usual);
  DefsLoader::GetDef(Str(StandIn::Usual), m_mapTemplates);  // completed, as it stands in for skills that are gone
  KLog::Dbg("Load SkillTemplate Count:{0}", m_mapTemplates.Count());
}

FightSkillDef* FightSkilTemplate::GetBaseDef(const Str& name) {
  return DefsLoader::GetDef(name, m_mapTemplates, StandIn::Usual);
}
FightSkillDef* FightSkilTemplate::GetDef(const Str& name) {
  FightSkillDef* own = m_mapSkillDefs.get(name);
  return own ? own : GetBaseDef(name);
}
Str FightSkilTemplate::GetNewDefName(const Str& Parent) {
  std::string name;
  // With the counter of TDamageSkill at 2 this tries TDamageSkill-3, and if that is taken
  // TDamageSkill-4. RemoveDef leaves the counter alone, so a name given here doesn't come round
  // again after its skill is gone.
  do name = Parent.str() + "-" + std::to_string(++m_mapSkillDefIndex[Parent]);
  while (m_mapSkillDefs.ContainsKey(name));  // who comes from another map brings names along
  return name;
}

FightSkillDef* FightSkilTemplate::RandomNewDef(int Glevel, SkillKind FightSkillKind, g_emElementKind elementKind,
                                               const Str& defName, GMathUtl::RandomType randomt) {
  // None means that the kind is drawn too.
  Ref<FightSkillDef> def = FightSkillKind == SkillKind::None
                               ? SkillRandomMechine::RandomSkill(Glevel, elementKind, randomt)
                               : SkillRandomMechine::RandomSkill(FightSkillKind, Glevel, elementKind, randomt);
  def->Name = defName.empty() ? GetNewDefName(def->Parent) : defName;
  // The caller gets a bare pointer; the Ref in this map is what keeps the skill. A given defName
  // that is already in use replaces the skill that had it.
  m_mapSkillDefs[def->Name] = def;
  return def;
}

void FightSkilTemplate::AddSkillDef(FightSkillDef* def) {
  // Counting a skill that was named elsewhere moves the next number for its parent on.
  if (!def->Parent.isNull()) ++m_mapSkillDefIndex[def->Parent];
  m_mapSkillDefs[def->Name] = def;
}
void FightSkilTemplate::addMadeUp(FightSkillDef* def) {
  if (!m_mapSkillDefs.ContainsKey(def->Name) && !IsSysDef(def->Name)) AddSkillDef(def);
}
void FightSkilTemplate::SetDefSkipSave(const Str& name, bool skipSave) {
  // Templates aren't in this map, so their names are ignored here, like unknown ones.
  if (FightSkillDef* def = m_mapSkillDefs.get(name)) def->skipSave = skipSave;
}

void FightSkilTemplate::Save(SL_GAME* data) {
  data->Skill = new SL_SKILL;
  // Skills marked skipSave stay out, yet the counters below are saved whole. Zip has to come after
  // both are filled, as UnZip comes before both are read in Load.
  for (auto& [name, def] : m_mapSkillDefs)
    if (!def->skipSave) data->Skill->SkillDefs[name] = def;
  data->Skill->SkillDefIndex = m_mapSkillDefIndex;
  data->Skill->Zip();
}
void FightSkilTemplate::Load(SL_GAME* data) {
  if (data) Load(data->Skill);
}
void FightSkilTemplate::Load(SL_SKILL* Skill) {
  if (!Skill) return;
  Skill->UnZip();
  m_mapSkillDefs = Skill->SkillDefs;
  // GetDef asks the made skills first, so a saved one with the name of a template would hide it.
  // The templates must be loaded by now, or nothing is recognised and dropped.
  for (auto& name : m_mapSkillDefs.Keys())
    if (IsSysDef(name)) m_mapSkillDefs.Remove(name);
  m_mapSkillDefIndex = Skill->SkillDefIndex;
}

// --- Random skills ---

namespace {

struct Pattern {
  const char* name;
  std::vector<const char*> selections;
};
const Pattern& patternOf(SkillKind kind) {
  // The rows follow the order of SkillKind from Damage on, as the kind is turned into an index:
  // the one right after Damage gives row 1, THealthSkill. A new kind needs its row in the same
  // place.
  static const Pattern patterns[]{{"TDamageSkill", {"AllNpc", "LowLing", "Nearest"}},
                                  {"THealthSkill", {"Self", "SelectThing", "AllNpc", "LowLing", "Nearest"}},
                                  {"TFabaoSkill", {"Self", "AllNpc"}},
                                  {"TSkillSkill", {"Self", "AllNpc"}},
                                  {"TSheildSkill", {"Self", "AllNpc"}}};
  return patterns[int(kind) - int(SkillKind::Damage)];
}

// Each handle has an even chance to stay 0. Speed and HitTime stay 0 as well, so
// MissileBase::setSpeed falls back to the usual speed.
Ref<MissileData> randomCurve(GMathUtl::RandomType t) {
  Ref<MissileData> curve = new MissileData;
  auto draw = [&](float& p, float a, float b) {
    if (World::RandomRate(0.5f, t)) p = World::RandomRange(a, b, t);
  };
  draw(curve->p1, -5, 5);
  draw(curve->p2, 5, 10);
  draw(curve->p3, -5, 5);
  draw(curve->p4, -5, 5);
  return curve;
}

void chooseEffects(FightSkillDef* def, GMathUtl::RandomType t) {
  using Team = g_emFightSkillTargetTeam;
  Team feel = def->Kind == SkillKind::Damage  ? Team::Enemy
              : def->Kind == SkillKind::Skill ? Team::None
                                              : Team::Friendly;
  auto pick = [&](Shape shape) {
    return SkillEffect::pick(shape, feel, def->Element, World::RandomRange(0.f, 1.f, t));
  };
  switch (def->Shape) {
    case Shape::Missile:
      def->MissileEffect = pick(Shape::Missile);
      def->HitEffect = pick(Shape::Single);
      // Reads Radius, so the radius has to be settled before the effects are chosen.
      if (def->Radius > 0) def->BombEffect = pick(Shape::Aoe);
      break;
    case Shape::Single: def->HitEffect = pick(Shape::Single); break;
    case Shape::Aoe: def->BombEffect = pick(Shape::Aoe); break;
    case Shape::Link: def->MissileEffect = pick(Shape::Link); break;
    default: break;
  }
}

}  // namespace

Ref<FightSkillDef> SkillRandomMechine::RandomSkill(int Glevel, g_emElementKind elementKind, RandomType t) {
  return RandomSkill(SkillKind(World::RandomRange(1, 6, t)), Glevel, elementKind, t);
}

Ref<FightSkillDef> SkillRandomMechine::RandomSkill(SkillKind kind, int Glevel, g_emElementKind elementKind,
                                                   RandomType t) {
  // What is made anew from a seed must be the same everywhere.
  bool mustHurt =
      kind == SkillKind::Skill && World::Instance && World::Instance->GameMode == g_emGameMode::Fight && !isSeeded(t);
  // The draw stands before mustHurt so that it is taken from the stream in either case. A kind
  // that was asked for is thus kept about half the time, and turns into Damage otherwise.
  if (World::RandomRate(0.5f, t) || mustHurt) kind = SkillKind::Damage;
  const char* named = enumOf<SkillKind>()->nameOf(int(kind));
  // Stops other kinds before patternOf uses them as an index.
  GException::G_Assert(kind >= SkillKind::Damage && kind <= SkillKind::Sheild, named ? named : "");

  const Pattern& pattern = patternOf(kind);
  // The way through JSON gives a separate copy; changes made directly to the template would reach
  // whoever uses it.
  Ref<FightSkillDef> def = fromJson<FightSkillDef>(toJson(FightMgr::Instance->SkillTemplate->GetBaseDef(pattern.name)));
  def->Name = nullptr;  // whoever keeps the skill names it
  def->Parent = pattern.name;
  def->IsTemplate = def->FixedDamage = def->CanBreakCast = 0;
  bool one = elementKind >= g_emElementKind::Jin && elementKind <= g_emElementKind::Tu;
  def->Element = one ? elementKind : g_emElementKind(World::RandomRange(1, 6, t));
  def->SelectType = pattern.selections[World::RandomRange(0, int(pattern.selections.size()), t)];
  // Looks at the SelectType chosen just above, so that has to be set first.
  Target target = FightDefine::selection(def)->Type;

  if (target != Target::Self && World::RandomRate(0.4f, t))
    def->Shape = Shape::Missile;
  else
    def->Shape = Shape(World::RandomRange(target == Target::Self ? 2 : 1, target == Target::Area ? 4 : 3, t));
  if (def->Shape == Shape::Missile) def->Missile = randomCurve(t);
  if (target == Target::Thing || target == Target::Point || target == Target::Area) {
    bool wide = target != Target::Thing || def->Shape == Shape::Aoe || World::RandomRate(0.3f, t);
    // A draw of 2.6 becomes 2, and an extra draw of 1.4 adds 1, for a radius of 3. One that isn't
    // wide starts from the radius of its template.
    if (wide) def->Radius = std::trunc(World::RandomRange(1.f, 3.f, t));
    if (World::RandomRate(0.2f, t)) def->Radius += std::trunc(World::RandomRange(0.f, 2.f, t));
    // On landing, MissileBase::HitPoint goes by BombRadius and not by the skill's Radius.
    if (def->Missile) def->Missile->BombRadius = def->Radius;
  }
  chooseEffects(def, t);
  // At level 8 the factor is 1.6, so Value ends between 1.28 and 1.92 times that of the template.
  def->Value *= (Glevel > 9 ? 2.5f : Glevel >= 7 ? 1.6f : Glevel >= 4 ? 1.2f : 1) * World::RandomRange(0.8f, 1.2f, t);
  for (float* v : {&def->Value2, &def->CD, &def->LingCost, &def->SingTime}) *v *= World::RandomRange(0.5f, 1.5f, t);
  return def;
}

}  // namespace Tolvaran

#include "fight/fight_skil_template.inc"
