// Which skills and properties an effect changes, and by how much.
#include "assets/tf_mgr.h"
#include "defs/enums/npc_skill_type.h"
#include "game/game_ult.h"
#include "npc/property_def.h"
#include "npc/property_mgr.h"
#include "story/modifiers/modifier_def.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_CustomP.h"
#include "ui/bindings/UI_CustomSkill.h"
#include "ui/windows/making/change_row.h"
#include "ui/windows/making/effect_rows.h"
#include "ui/windows/making/items/editor_captions.h"
#include "ui/windows/making/items/wnd_setting_modify.h"
#include "ui/windows/making/name_lists.h"
#include "ui/windows/making/wnd_select_sp.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// The amount with which a newly chosen skill or property starts; entries that were there before
// keep theirs.
constexpr float FirstValue = 5;
constexpr NumberRange Range{-9999999, 9999999, -1};
enum SkillChange { Within = 1, Beyond };  // the limit of the skill
// memberOf uses these numbers as places in its array, so their order has to match the fields
// there: AddV, AddP, BAddV, BAddP.
enum PropertyChange { Fixed = 1, Share, FixedAtRoot, ShareAtRoot };

// A skill is stored as an enum value, but choosing and matching work with texts. SetSP turns the
// text back with String2Enum.
constexpr auto skillName = [](auto& entry) { return Str(enumOf<g_emNpcSkillType>()->nameOf(int(entry->Name))); };
constexpr auto propertyName = [](auto& entry) { return entry->Name; };

// Finds the field that holds the amount for a type: type 3 gives members[2], which is BAddV.
// Numbers outside 1 to 4 give null, which has to be checked before use.
float ModifierPropertyData::*memberOf(int type) {
  using D = ModifierPropertyData;
  constexpr float D::*members[] = {&D::AddV, &D::AddP, &D::BAddV, &D::BAddP};
  return type >= Fixed && type <= ShareAtRoot ? members[type - Fixed] : nullptr;
}

// Files by hand, and those of old, don't tell.
int kindOf(const ModifierPropertyData& data) {
  // Without a stored type, the nonzero amount decides, looked for from ShareAtRoot downwards. With
  // AddP at 3 and the rest at 0, types 4 and 3 are passed over and 2 is the answer. All zeros give
  // Fixed.
  if (data.Type >= Fixed) return data.Type;
  for (int type = ShareAtRoot; type > Fixed; --type)
    if (data.*memberOf(type) != 0) return type;
  return Fixed;
}

}  // namespace

void Wnd_SettingModify::choose(int kind) {
  if (!_curmodifier) return;
  auto now = kind == Wnd_SelectSP::Skills ? namesOf(_curmodifier->Skills, skillName)
                                          : namesOf(_curmodifier->Properties, propertyName);
  // The answer comes later, so the callback holds the window, and SetSP tests _curmodifier again.
  Wnd_SelectSP::DoShow(now, kind, [self = Ref(this)](List<Str> names, int of) { self->SetSP(names, of); });
}

void Wnd_SettingModify::SetSP(const List<Str>& names, int kind) {
  // A null list of names changes nothing.
  if (!names || !_curmodifier) return;
  if (kind == Wnd_SelectSP::Skills)
    match(_curmodifier->Skills, names, skillName, [](const Str& name) {
      auto change = make<ModifierSkillData>();
      change->Name = GameUlt::String2Enum<g_emNpcSkillType>(name);
      change->Level = FirstValue;
      change->Type = Within;
      return change;
    });
  if (kind == Wnd_SelectSP::Properties)
    match(_curmodifier->Properties, names, propertyName, [](const Str& name) {
      auto change = make<ModifierPropertyData>();
      change->Name = name;
      change->AddV = FirstValue;
      change->Type = Fixed;
      return change;
    });
  write(*_curmodifier);
  UpSkillList();
  UpProperList();
}

void Wnd_SettingModify::UpSkillList() {
  auto& list = *UIInfo->skills();
  list.removeChildrenToPool();
  for (auto& change : _curmodifier->Skills) {
    // Saves and then builds the rows anew, so that they show what the effect has now.
    auto done = [this] {
      write(*_curmodifier);
      UpSkillList();
    };
    auto row = as<UI_CustomSkill>(list.addItemFromPool());
    // A type below Within wasn't recorded, so LevelOver decides: anything but zero means Beyond.
    if (change->Type < Within) change->Type = change->LevelOver != 0 ? Beyond : Within;
    EffectRows::show(*row, *change);
    EffectRows::edit(*row, change, done);
    // Captures by value, so that the entry stays alive after it has left the list.
    row->deleteButton()->onClick().set([=, this] {
      _curmodifier->Skills.Remove(change);
      done();
    });
    showCaption(*row->noLimit(), "Ignorelimit");
  }
}

void Wnd_SettingModify::SetPropertieLevelType(ModifierPropertyData& data, int type) {
  auto from = memberOf(data.Type), to = memberOf(type);
  if (!to) return;
  // Read before the fields are cleared. Going from type 1 with AddV at 5 to type 2, value is 5,
  // all four fields become 0, and AddP gets the 5. One amount at most is left, which kindOf and
  // the row rely on.
  float value = from ? data.*from : 0;
  data.AddV = data.AddP = data.BAddV = data.BAddP = 0;
  data.*to = value;
  data.Type = type;
}

void Wnd_SettingModify::UpProperList() {
  auto& list = *UIInfo->properties();
  list.removeChildrenToPool();
  for (auto& change : _curmodifier->Properties) {
    // Stored in the entry, because the row and SetPropertieLevelType below start from it; it
    // reaches the file with the next write.
    change->Type = kindOf(*change);
    auto member = memberOf(change->Type);
    auto row = as<UI_CustomP>(list.addItemFromPool());
    auto done = [this] {
      write(*_curmodifier);
      UpProperList();
    };
    PropertyDef* property = PropertyMgr::Instance->GetDef(change->Name);
    // A property without a definition is shown by its raw name, so that it can still be deleted.
    row->m_name->set_text(property ? property->DisplayName : change->Name);
    row->m_leveltxt->set_text(EffectRows::withSign(member ? change.get()->*member : 0));
    row->m_leveltxt->onClick().set([=] {
      // A type that memberOf doesn't know is shown as 0 and can't be edited by number; choosing a
      // type from the box gives it a field.
      if (!member) return;
      ChangeRow::askNumber(change.get()->*member, ChangeRow::Decimals, [=](float typed) {
        change.get()->*member = float(Range.limited(typed));
        done();
      });
    });
    UI::ComboBox& type = *row->m_type;
    type.set_items({TFMgr::Get("百分比"), TFMgr::Get("固定值"), TFMgr::Get("从根本上增加百分比"),
                    TFMgr::Get("从根本上增加固定值")});
    // The numbers of PropertyChange in the order of the captions: the first caption is the
    // percentage, so it stands for 2, Share. Captions and values have to be reordered together.
    type.set_values({"2", "1", "4", "3"});
    type.set_value(formatText("{0}", change->Type));
    type.onChanged().set([=, this, &type] {
      SetPropertieLevelType(*change, toValue<int>(type.get_value()));
      done();
    });
    row->deleteButton()->onClick().set([=, this] {
      _curmodifier->Properties.Remove(change);
      done();
    });
    showCaption(*row->m_LevelTypeSelect, "PpTypeSelect");
  }
}

}  // namespace Tolvaran
