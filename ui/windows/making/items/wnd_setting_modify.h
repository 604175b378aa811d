#pragma once
#include "defs/enums/cust_item_type.h"
#include "ui/bindings/UI_Modifier.h"
#include "ui/windows/making/items/number_input.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

class ModifierDef;
class ModifierPropertyData;
class ModifierSkillData;

// Where the player makes the effects of his items. What he changes is written at once; the items of a kind share their
// effects. A piece of equipment gets a copy of the chosen one.
class Wnd_SettingModify : public OneTimeDialog<UI::InGame::UI_Modifier> {
  GAME_CLASS(Wnd_SettingModify)
 public:
  // The callback hears once: the chosen effect, or null when the player changed his mind.
  static Wnd_SettingModify* DoShow(const Str& modifier, CustItemType type, const Action<ModifierDef*>& action);
  static CustItemType GetCustItemType(CustItemType type);  // of the effects for items of this kind

  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;

 private:
  using Input = UI::InGame::UI_CNameInput;

  void Uplist();
  void OpenModifier(const Str& name);
  void ClearShow(bool enabled);
  void AddModifier();
  void copy();
  void DoDeleModifier(const Str& name);
  void remove(const Str& name);
  void Save();
  bool write(ModifierDef& def) const;  // the player is told of a failure
  void enter(ModifierDef& made);

  void bindTexts();
  void bindBaseValue(Input* input, int index);
  void bindDuration();

  // wnd_setting_modify_lists.cpp
  void choose(int kind);  // Wnd_SelectSP::Kind
  void SetSP(const List<Str>& names, int kind);
  void UpSkillList();
  void UpProperList();
  void SetPropertieLevelType(ModifierPropertyData& data, int type);

  Str _select;
  CustItemType _type = {};  // of the effects
  CustItemType item_ = {};
  Action<ModifierDef*> _action;
  Ref<ModifierDef> _curmodifier;
};

}  // namespace Tolvaran
