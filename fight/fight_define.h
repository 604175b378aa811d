#pragma once
// What is fixed about fights.

namespace Tolvaran {

class FightBody;
class FightSkillDef;
class Npc;
class Thing;
enum class g_emFaBaoP;
enum class g_emFightSkillTargetType;
enum class g_emWeaponKind;

class FightDefine : public Object {
  GAME_CLASS(FightDefine)
 public:
  static constexpr float MISSILE_KEEPTIME = 60;
  static constexpr float FABAO_ATTACKRANGE = 50;
  static constexpr float FIGHTSKILL_ATTACKRANGE = 50;
  static constexpr int FABAO_BEATTCKCOUNT = 2;

  // How a skill finds whom it is for.
  class SelectHelper : public Object {
    GAME_CLASS(SelectHelper)
   public:
    Str Desc;
    g_emFightSkillTargetType Type = {};
    Fn<float(FightBody*, FightBody*)> Con;  // how well a candidate suits the caster; 0: not at all
  };

  static const Dict<Str, Ref<SelectHelper>>& get_SelectHelpers();
  static SelectHelper* selection(FightSkillDef* skill);  // null for unknown ones
  static const Dict<g_emFaBaoP, float>& get_FightFaBaoBaseP();
  static const Dict<g_emFaBaoP, float>& get_TreasureFabaoBaseP();
  static const Dict<g_emFaBaoP, Str>& get_TxtFabaoP();

  static bool FitFightRelation(Thing* c, Thing* t, FightSkillDef* skill);
  static Str GetHitSound(g_emWeaponKind kind);
  static Str GetSkillDesc(const Str& name, Npc* npc = nullptr);
};

}  // namespace Tolvaran
