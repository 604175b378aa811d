/*
 * Gives the fight typed calls into script tables. SkillHelper passes the skill definition with
 * each call, so one table can serve many casts without knowing them beforehand, while
 * SkillActionHelper calls its table without naming a skill, through Enter, Step, Cast and Leave.
 * Both are bound by Init before use.
 */
#pragma once
// Scripts of skills, and actions of bosses that are scripts.
#include "core/script/g_lua_table.h"

namespace Tolvaran {

class FightBody;
class FightSkillDef;
class Thing;

// One script for all skills of its class, whoever casts them. The fight goes on if it fails.
class SkillHelper : public GLuaTable {
  GAME_CLASS(SkillHelper)
 public:
  using GLuaTable::Init;
  // This overload would hide GLuaTable's Init, which it calls itself with the table; the using
  // declaration keeps that one visible.
  void Init(const Str& name);
  // In these calls the definition comes first and the Thing last, with the key, body or position
  // between them; scripts rely on that order.
  void PreCast(FightSkillDef* def, Thing* t) { tell("PreCast", {def, t}); }
  void PreApply(FightSkillDef* def, int key, Thing* t) { tell("PreApply", {def, key, t}); }
  void CastFail(FightSkillDef* def, Thing* t) { tell("CastFail", {def, t}); }
  void ApplyFail(FightSkillDef* def, int key, Thing* t) { tell("ApplyFail", {def, key, t}); }
  void Cast(FightSkillDef* def, Thing* t) { tell("Cast", {def, t}); }
  void Apply(FightSkillDef* def, int key, Thing* t) { tell("Apply", {def, key, t}); }
  float GetValueAddv(FightSkillDef* def, FightBody* target, Thing* from) {
    return ask<float>("GetValueAddv", {def, target, from});
  }
  void FightBodyApply(FightSkillDef* def, FightBody* body, Thing* t) { tell("FightBodyApply", {def, body, t}); }
  void MissileBomb(FightSkillDef* def, Vec3 pos, Thing* t) { tell("MissileBomb", {def, pos, t}); }
  void FlyCheck(FightSkillDef* def, const List<int>& keys, Thing* from) { tell("FlyCheck", {def, keys, from}); }
  // The -1 passed along can be told from 0, which a script may really mean as a cost.
  float GetCost(FightSkillDef* def, Thing* from) { return ask<float>("GetCost", {def, from}, -1); }
};

SkillHelper* scriptOf(FightSkillDef* skill);  // null: it has none

class SkillActionHelper : public GLuaTable {
  GAME_CLASS(SkillActionHelper)
 public:
  using GLuaTable::Init;
  void Init(const Str& name);
  Str GetAnimation() { return CallFunction<Str>("GetAnimation"); }
  float GetSingTime() { return CallFunction<float>("GetSingTime"); }
  void Enter() { CallFunctionNoRs("Enter"); }
  void Cast() { CallFunctionNoRs("Cast"); }
  int Step(float dt, float keep) { return CallFunction<int>("Step", dt, keep); }  // 0: goes on, -1: failed
  void Leave(bool success) { CallFunctionNoRs("Leave", success); }
  Str GetName() { return CallFunction<Str>("GetName"); }
  void LoadData(const Str& txt) { takeBack(txt, {txt}); }
};

}  // namespace Tolvaran
