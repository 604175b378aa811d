#pragma once
// All fight skills by name: those of the settings, and those that this game made for itself.
#include "core/random/math_util.h"
#include "fight/fight_skill_def.h"

namespace Tolvaran {

namespace SaveLoad {
class SL_GAME;
class SL_SKILL;
}  // namespace SaveLoad

class FightSkilTemplate : public Object {
  GAME_CLASS(FightSkilTemplate)
 public:
  static inline Dict<Str, Ref<FightSkillDef>> m_mapTemplates;
  Dict<Str, Ref<FightSkillDef>> m_mapSkillDefs = Dict<Str, Ref<FightSkillDef>>::make();
  Dict<Str, int> m_mapSkillDefIndex = Dict<Str, int>::make();  // names given, by parent

  void Init();
  FightSkillDef* GetDef(const Str& name);
  FightSkillDef* GetBaseDef(const Str& name);
  bool IsSysDef(const Str& name) const { return m_mapTemplates.ContainsKey(name); }
  Str GetNewDefName(const Str& Parent);
  FightSkillDef* RandomNewDef(int Glevel, g_emFightSkillKind FightSkillKind = {}, g_emElementKind elementKind = {},
                              const Str& defName = {}, GMathUtl::RandomType randomt = {});
  void AddSkillDef(FightSkillDef* def);
  // In a save, or by somebody who comes from elsewhere. None takes the place of one that the game or a mod has.
  HIDDEN void addMadeUp(FightSkillDef* def);
  void RemoveDef(const Str& name) { m_mapSkillDefs.Remove(name); }
  void SetDefSkipSave(const Str& name, bool skipSave);
  void Save(SL_GAME* data);
  void Load(SL_GAME* data);
  void Load(SL_SKILL* Skill);
  void AfterLoad(SL_GAME*) {}
  void Destroy() {}
};

// Makes up skills for secret arts and great powers. The same stream gives the same skill.
class SkillRandomMechine : public Object {
  GAME_CLASS(SkillRandomMechine)
 public:
  using RandomType = GMathUtl::RandomType;
  static Ref<FightSkillDef> RandomSkill(int Glevel, g_emElementKind elementKind, RandomType t = {});
  static Ref<FightSkillDef> RandomSkill(g_emFightSkillKind kind, int Glevel, g_emElementKind elementKind,
                                        RandomType t = {});
};

}  // namespace Tolvaran
