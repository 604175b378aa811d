#pragma once

namespace Tolvaran {

// A part of the body that cultivation has made into a weapon.
class SuperPart : public Object {
  GAME_CLASS(SuperPart)
 public:
  SAVED Str Name;
  SAVED float LastCast = 0;
  SAVED float Integrity = 0;

  float GetCD() { return LATER("wait of a body's weapon"), 0; }
  float GetCastCost(Npc*) { return LATER("cost of a body's weapon"), 0; }
};

// How somebody cultivates the body.
class BodyPractice : public Object {
  GAME_CLASS(BodyPractice)
 public:
  SAVED Dict<Str, Ref<SuperPart>> SuperParts;
  SAVED Dict<g_emSuperPartEquptKind, List<Str>> EquptSuperParts;
  SAVED float QiValue = 0;
  SAVED Str CurAttitude;
  Str SpecialCast;

  void Init(Npc*) {}
  void AfterLoad() {}
  float get_MaxZhenQi() const { return 0; }
  float get_QiValue() const { return QiValue; }
  Str get_CurAttitude() const { return CurAttitude; }
  void PartIntegrityChange(const Str& /*part*/) {}
  void PartDamageRemove(NpcDamage*) {}
  void AddZhenQi(float) { LATER("essence of the body"); }
  bool DevourItem(ItemThing*) { return LATER("devour items"), true; }
  Str RandomSuperPart() { return {}; }
  void ChangeAttitude(const Str&) { LATER("attitudes of a fight"); }
  void FightSpecialCast(const Str& /*part*/) { LATER("the body's special attacks"); }
  void FreeAllCatch() {}
  bool DoDefense(float /*v*/, Thing* /*from*/, g_emElementKind, g_emDamageSource, const Vec3& /*hitpos*/ = {},
                 float /*penetration*/ = 0, const Str& /*desc*/ = {}, FabaoBase* = nullptr) {
    return LATER("the body's defence"), false;
  }
};

}  // namespace Tolvaran
