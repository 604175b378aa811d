/*
 * Fills the rows for a skill change and a property change, and makes them editable on request.
 * Each change keeps its amount in one of two fields, Level or LevelOver, Addv or Addp, and Type
 * says which; with Type 0 the fields themselves decide. show() fills and locks a row, edit()
 * unlocks it and sets the handlers, so edit() has to come after show(). The handlers write
 * straight into the change and then call changed.
 */
#include "ui/windows/making/effect_rows.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "npc/property_mgr.h"
#include "practice/beasts/ls_defs.h"
#include "story/modifiers/modifier_def.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/windows/making/change_row.h"

namespace Tolvaran {

namespace {

enum SkillKind { Unstated, WithinLimit, BeyondLimit };
enum PropertyKind { Fixed = 1, Percent = 2 };

// Type 0 with Addp 0.2 counts as a percentage, but Type 1 is a fixed value whatever Addp holds.
bool isPercent(const LsPropertyExtraInfo& change) {
  return change.Type == Percent || (change.Type == 0 && change.Addp != 0);
}

}  // namespace

// 5 gives "+5", -3 gives "-3" and 0 stays "0".
Str EffectRows::withSign(float value) { return formatText(value > 0 ? "+{0}" : "{0}", value); }

void EffectRows::show(UI::InGame::UI_CustomSkill& row, const ModifierSkillData& change) {
  bool beyond = change.Type == BeyondLimit || (change.Type == Unstated && change.LevelOver != 0);
  row.m_name->set_text(GameDefine::GetSkillName(change.Name, false, g_emGongKind::Dao));
  row.m_leveltxt->set_text(withSign(beyond ? change.LevelOver : change.Level));
  // Rows come from a pool, and one that was edited before may still carry its click handler.
  row.m_leveltxt->onClick().clear();
  row.noLimit()->set_selected(change.Type == BeyondLimit);
  row.noLimit()->set_touchable(false);
  row.m_mode->set_selectedIndex(1);
}

void EffectRows::show(UI::InGame::UI_CustomP& row, const LsPropertyExtraInfo& change) {
  PropertyDef* property = PropertyMgr::Instance->GetDef(change.PName);
  // An unknown property is shown under its raw PName.
  row.m_name->set_text(property ? property->DisplayName : change.PName);
  row.m_leveltxt->set_text(withSign(isPercent(change) ? change.Addp : change.Addv));
  row.m_type->set_items({TFMgr::Get("百分比"), TFMgr::Get("固定值")});
  // These are the numbers of PropertyKind as text; edit() compares with "2", so they have to
  // change together.
  row.m_type->set_values({"2", "1"});
  row.m_type->set_value(isPercent(change) ? "2" : "1");
  row.m_type->set_touchable(false);
  row.m_mode->set_selectedIndex(1);
}

void EffectRows::edit(UI::InGame::UI_CustomSkill& row, ModifierSkillData* skill, const Action<>& changed) {
  // The handlers capture this Ref and so keep the change alive as long as they are set.
  Ref change = skill;
  row.m_mode->set_selectedIndex(0);
  row.noLimit()->set_touchable(true);
  row.noLimit()->onChanged().set([change, changed, box = row.noLimit()] {
    bool beyond = box->get_selected();
    // The amount moves to the other field: Level 5 becomes LevelOver 5 and Level 0 when the box is
    // ticked, and back again when it is cleared.
    float value = change->Level != 0 ? change->Level : change->LevelOver;
    change->Level = beyond ? 0 : value;
    change->LevelOver = beyond ? value : 0;
    change->Type = beyond ? BeyondLimit : WithinLimit;
    changed();
  });
  // Without a stated kind the number takes no clicks; after the box has set one, edit() must run
  // again to add them.
  if (change->Type == Unstated) return;
  row.m_leveltxt->onClick().set([change, changed] {
    static constexpr float Most = 9999999;
    float& value = change->Type == BeyondLimit ? change->LevelOver : change->Level;
    // value refers into the change, which is captured beside it so that it still exists when the
    // answer comes.
    ChangeRow::askNumber(value, ChangeRow::Whole, [change, changed, &value](float typed) {
      // Cuts towards zero: 3.9 becomes 3 and -3.9 becomes -3.
      value = std::clamp(std::trunc(typed), -Most, Most);
      changed();
    });
  });
}

void EffectRows::edit(UI::InGame::UI_CustomP& row, LsPropertyExtraInfo* property, const Action<>& changed) {
  Ref change = property;
  row.m_mode->set_selectedIndex(0);
  row.m_type->set_touchable(true);
  row.m_type->onChanged().set([change, changed, kind = row.m_type] {
    // Switching the kind keeps the number and doesn't convert it: Addv 10 becomes Addp 10 with
    // Addv 0.
    float value = change->Addp != 0 ? change->Addp : change->Addv;
    bool percent = kind->get_value() == "2";
    change->Addp = percent ? value : 0;
    change->Addv = percent ? 0 : value;
    change->Type = percent ? Percent : Fixed;
    changed();
  });
}

}  // namespace Tolvaran
