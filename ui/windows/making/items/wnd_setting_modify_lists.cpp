// Which skills and properties an effect changes, and by how much.
#include "assets/tf_mgr.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/game_define.h"
#include "game/game_ult.h"
#include "npc/property_def.h"
#include "npc/property_mgr.h"
#include "practice/enums/gong_kind.h"
#include "story/modifiers/modifier_def.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_CustomP.h"
#include "ui/bindings/UI_CustomSkill.h"
#include "ui/windows/making/items/editor_captions.h"
#include "ui/windows/making/items/name_lists.h"
#include "ui/windows/making/items/wnd_setting_modify.h"
#include "ui/windows/making/wnd_select_sp.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

constexpr float FirstValue = 5;
constexpr NumberRange Range{-9999999, 9999999}, RealRange{-9999999, 9999999, -1};
enum SkillChange { Within = 1, Beyond };  // the limit of the skill
enum PropertyChange { Fixed = 1, Share, FixedAtRoot, ShareAtRoot };

constexpr auto skillName = [](auto& entry) { return Str(enumOf<g_emNpcSkillType>()->nameOf(int(entry->Name))); };
constexpr auto propertyName = [](auto& entry) { return entry->Name; };

Str withSign(float value) { return formatText(value > 0 ? "+{0}" : "{0}", value); }

float ModifierPropertyData::*memberOf(int type) {
  using D = ModifierPropertyData;
  constexpr float D::*members[] = {&D::AddV, &D::AddP, &D::BAddV, &D::BAddP};
  return type >= Fixed && type <= ShareAtRoot ? members[type - Fixed] : nullptr;
}

// Files by hand, and those of old, don't tell.
int kindOf(const ModifierPropertyData& data) {
  if (data.Type >= Fixed) return data.Type;
  for (int type = ShareAtRoot; type > Fixed; --type)
    if (data.*memberOf(type) != 0) return type;
  return Fixed;
}

int kindOf(const ModifierSkillData& data) {
  return data.Type >= Within ? data.Type : data.LevelOver > 0 ? int(Beyond) : int(Within);
}

}  // namespace

void Wnd_SettingModify::choose(int kind) {
  if (!_curmodifier) return;
  auto now = kind == Wnd_SelectSP::Skills ? namesOf(_curmodifier->Skills, skillName)
                                          : namesOf(_curmodifier->Properties, propertyName);
  Wnd_SelectSP::DoShow(now, kind, [self = Ref(this)](List<Str> names, int of) { self->SetSP(names, of); });
}

void Wnd_SettingModify::SetSP(const List<Str>& names, int kind) {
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
  auto& list = *UIInfo->m_n242;
  list.removeChildrenToPool();
  for (auto& change : _curmodifier->Skills) {
    change->Type = kindOf(*change);
    bool beyond = change->Type == Beyond;
    auto level = beyond ? &ModifierSkillData::LevelOver : &ModifierSkillData::Level;
    auto row = as<UI_CustomSkill>(list.addItemFromPool());
    auto done = [this] {
      write(*_curmodifier);
      UpSkillList();
    };
    row->m_name->set_text(GameDefine::GetSkillName(change->Name, false, g_emGongKind::Dao));
    row->m_leveltxt->set_text(withSign(change.get()->*level));
    row->m_leveltxt->onClick().set([=] {
      askNumber(Range.text(change.get()->*level), [=](const Str& typed) {
        change.get()->*level = float(Range.read(typed));
        done();
      });
    });
    row->m_n267->set_selected(beyond);
    row->m_n267->onChanged().set([=] {
      std::swap(change->Level, change->LevelOver);
      change->Type = beyond ? Within : Beyond;
      done();
    });
    row->m_n276->onClick().set([=, this] {
      _curmodifier->Skills.Remove(change);
      done();
    });
    showCaption(*row->m_Ignorelimit, "Ignorelimit");
  }
}

void Wnd_SettingModify::SetPropertieLevelType(ModifierPropertyData& data, int type) {
  auto from = memberOf(data.Type), to = memberOf(type);
  if (!to) return;
  float value = from ? data.*from : 0;
  data.AddV = data.AddP = data.BAddV = data.BAddP = 0;
  data.*to = value;
  data.Type = type;
}

void Wnd_SettingModify::UpProperList() {
  auto& list = *UIInfo->m_n244;
  list.removeChildrenToPool();
  for (auto& change : _curmodifier->Properties) {
    change->Type = kindOf(*change);
    auto member = memberOf(change->Type);
    auto row = as<UI_CustomP>(list.addItemFromPool());
    auto done = [this] {
      write(*_curmodifier);
      UpProperList();
    };
    PropertyDef* property = PropertyMgr::Instance->GetDef(change->Name);
    row->m_name->set_text(property ? property->DisplayName : change->Name);
    row->m_leveltxt->set_text(withSign(member ? change.get()->*member : 0));
    row->m_leveltxt->onClick().set([=] {
      if (!member) return;
      askNumber(RealRange.text(change.get()->*member), [=](const Str& typed) {
        change.get()->*member = float(RealRange.read(typed));
        done();
      });
    });
    UI::ComboBox& type = *row->m_type;
    type.set_items({TFMgr::Get("百分比"), TFMgr::Get("固定值"), TFMgr::Get("从根本上增加百分比"),
                    TFMgr::Get("从根本上增加固定值")});
    type.set_values({"2", "1", "4", "3"});
    type.set_value(formatText("{0}", change->Type));
    type.onChanged().set([=, this, &type] {
      SetPropertieLevelType(*change, toValue<int>(type.get_value()));
      done();
    });
    row->m_n266->onClick().set([=, this] {
      _curmodifier->Properties.Remove(change);
      done();
    });
    showCaption(*row->m_LevelTypeSelect, "PpTypeSelect");
  }
}

}  // namespace Tolvaran
