#pragma once
#include "npc/npc_property_mgr.h"
#include "practice/enums/body_practice_property.h"
#include "practice/enums/super_part_equpt_kind.h"

namespace Tolvaran {

class BPLevelData;

// A part or several of the body that cultivation has made into a weapon.
class SuperPart : public Object {
  GAME_CLASS(SuperPart, RECORD)
 public:
  Str Name;
  Str Core;
  Str DisName;
  int Level = 0;
  g_emSuperPartEquptKind EKind = {};
  int EIndex = 0;
  float LastCast = 0;
  float FireTo = 0;
  float Integrity = 0;
  Dict<g_emBodyPractice_Property, Ref<PropertyExData>> Values;
  int notRunning = 0;              // set by scripts
  List<Ref<BPLevelData>> Granted;  // what its levels have given, to take back just that; null in older saves

  UNSAVED bool get_IsRuning() const { return notRunning < 1 && Integrity >= 0.5f; }
  PropertyExData* GetExData(g_emBodyPractice_Property pname) const { return Values.get(pname); }
  float GetValue(g_emBodyPractice_Property pname, Npc* me = nullptr) const;
  float GetFireTime() const;
  Vec2 GetCD() const;  // share and seconds that are left
  float GetCastCost(Npc* me = nullptr) const;
  Str RandomPart(Npc* me) const;
};

}  // namespace Tolvaran
