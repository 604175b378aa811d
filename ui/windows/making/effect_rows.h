#pragma once
#include "ui/bindings/UI_CustomP.h"
#include "ui/bindings/UI_CustomSkill.h"

namespace Tolvaran {

class LsPropertyExtraInfo;
class ModifierSkillData;

// The rows that tell how something changes a skill or a property. Those to be edited change it at once and then say so;
// their last button is the caller's.
struct EffectRows {
  static void show(UI::InGame::UI_CustomSkill& row, const ModifierSkillData& change);
  static void show(UI::InGame::UI_CustomP& row, const LsPropertyExtraInfo& change);
  static void edit(UI::InGame::UI_CustomSkill& row, ModifierSkillData* change, const Action<>& changed);
  static void edit(UI::InGame::UI_CustomP& row, LsPropertyExtraInfo* change, const Action<>& changed);
  static Str withSign(float value);
};

}  // namespace Tolvaran
