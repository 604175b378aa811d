/*
 * Edits the effects that the player makes for his items and hands a chosen one to the caller.
 * Uplist fills the list and opens an entry; OpenModifier copies that entry into the fields and
 * makes it _curmodifier. From then on the field handlers change _curmodifier and write it to its
 * file at once, and they do nothing while it is null. The answer goes out through _action, which
 * Save or OnHide empties before calling it, so that the caller hears once.
 */
#include "ui/windows/making/items/wnd_setting_modify.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/there.h"
#include "core/random/guid.h"
#include "core/text/string_util.h"
#include "game/game_ult.h"
#include "practice/esoterica_def.h"
#include "story/modifiers/modifier_def.h"
#include "things/made_items/custom_item_mgr.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_CNameInput.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_SelectBnt.h"
#include "ui/bindings/UI_SelectLable.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_itemget.h"
#include "ui/windows/making/items/editor_captions.h"
#include "ui/windows/making/wnd_select_sp.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using UI::InGame::UI_SelectLable;

namespace {

// One zero for each of the five inputs, in the order in which OnInit binds them and OpenModifier
// fills them.
constexpr const char* NoBaseValues = "0,0,0,0,0";
// OpenModifier reads any duration of zero or less as lasting for good: it ticks m_Forever and
// disables the time input.
constexpr float ForGood = -1;

CustomItemMgr& store() { return *CustomItemMgr::get_Instance(); }

Dict<Str, Ref<ModifierDef>> effectsOf(CustItemType type) { return CustomItemMgr::s_customItemModifier2Type.get(type); }

}  // namespace

// Finds the kind whose effects an item shares: Weapon gives OtherEquip and Esoterica stays itself.
// A kind without a case of its own falls to Dan.
CustItemType Wnd_SettingModify::GetCustItemType(CustItemType type) {
  switch (type) {
    case CustItemType::Armor:
    case CustItemType::Weapon:
    case CustItemType::OtherEquip: return CustItemType::OtherEquip;
    case CustItemType::Esoterica: return type;
    default: return CustItemType::Dan;
  }
}

Wnd_SettingModify* Wnd_SettingModify::DoShow(const Str& modifier, CustItemType type,
                                             const Action<ModifierDef*>& action) {
  auto window = make<Wnd_SettingModify>();
  window->_select = modifier;
  // item_ keeps the item's own kind, which OnInit shows, while _type is the shared kind that
  // selects the effects. Show comes last because the window reads these fields while it opens.
  window->item_ = type;
  window->_type = GetCustItemType(type);
  window->_action = action;
  window->Show();
  return window;  // the root holds it
}

void Wnd_SettingModify::OnInit() {
  OneTimeDialog::OnInit();
  auto& info = *UIInfo;
  set_closeButton(info.m_frame->closeButton());
  info.m_type->set_selectedIndex(int(item_));
  info.cancelButton()->onClick().set([this] { Hide(); });
  info.useButton()->onClick().set(this, &Wnd_SettingModify::Save);
  info.m_copy->onClick().set(this, &Wnd_SettingModify::copy);
  info.addSkillButton()->onClick().set(this, &Wnd_SettingModify::choose, int(Wnd_SelectSP::Skills));
  info.addPropertyButton()->onClick().set(this, &Wnd_SettingModify::choose, int(Wnd_SelectSP::Properties));
  bindTexts();
  // The index is the input's place in the comma-separated BaseFive. The order of the inputs here
  // has to match the one in OpenModifier, or a value would be stored under its neighbour.
  int index = 0;
  for (auto& input : {info.m_shenshi, info.m_gengu, info.m_meili, info.m_wuxing, info.m_jiyuan})
    bindBaseValue(input, index++);
  bindDuration();
}

void Wnd_SettingModify::OnShown(const Objects& objs) {
  OneTimeDialog::OnShown(objs);
  showCaptions(*UIInfo);
  Uplist();
}

void Wnd_SettingModify::OnHide() {
  // Keeps the window alive while the base class and the callback run.
  Ref<Window> held = this;
  // Taken out before the call, so that closing again tells nothing. After Save it is already
  // empty, and the null below isn't sent.
  auto closed = std::exchange(_action, {});
  OneTimeDialog::OnHide();
  if (closed) closed(nullptr);
}

bool Wnd_SettingModify::write(ModifierDef& def) const {
  // An error from saving is the one that the player is told, since the folder's record is tried
  // just after a successful save.
  Str error = store().Save2Xml(&def);
  // Without the folder's record the next start doesn't read it.
  if (error.isNull() && !isThere(CustomItemMgr::get_itempath().str() + "/Info.json")) error = store().CreatEnd();
  if (!error.isNull()) Prompt::tell(error);
  return error.isNull();
}

// --- The list ---

void Wnd_SettingModify::Uplist() {
  auto& list = *UIInfo->m_list;
  list.removeChildrenToPool();
  auto add = [&](const Str& title, bool adds) {
    auto row = as<UI_SelectLable>(list.addItemFromPool());
    row->set_title(title);
    row->m_c1->set_selectedIndex(adds);
    // Rows from the pool may still carry the selection and the data of an earlier use, so both are
    // reset.
    row->choiceButton()->set_selected(false);
    row->set_data({});
    return row;
  };
  // Becomes the effect to open: the one named _select if the list has it, otherwise the first one
  // shown. With A, B, C and _select at B, A is taken at first, B replaces it, and C changes
  // nothing.
  Str first;
  for (auto& [name, effect] : effectsOf(_type)) {
    if (!effect->FromModifier.empty()) continue;  // made for one item
    auto row = add(effect->DisplayName, false);
    row->set_data(name);
    row->choiceButton()->onClick().set(this, &Wnd_SettingModify::OpenModifier, name);
    row->deleteButton()->onClick().set(this, &Wnd_SettingModify::DoDeleModifier, name);
    row->deleteButton()->set_tooltip(TFMgr::Get("删除特殊效果"));
    if (first.isNull() || name == _select) first = name;
  }
  add("+", true)->choiceButton()->onClick().set(this, &Wnd_SettingModify::AddModifier);
  // With no effect to open, the fields stay empty and disabled.
  first.isNull() ? ClearShow(false) : OpenModifier(first);
}

void Wnd_SettingModify::ClearShow(bool enabled) {
  auto& info = *UIInfo;
  // Lets go of the current effect, so whoever calls this to show another one has to set
  // _curmodifier again afterwards.
  _curmodifier = nullptr;
  info.skills()->removeChildrenToPool();
  info.properties()->removeChildrenToPool();
  info.m_thingname->set_title("");
  info.m_thingdes->set_title("");
  for (auto& input : {info.m_shenshi, info.m_gengu, info.m_meili, info.m_wuxing, info.m_jiyuan, info.m_time}) {
    input->set_title("0");
    input->set_enabled(enabled);
  }
  for (UI::Element* element :
       std::initializer_list<UI::Element*>{info.m_thingname, info.m_thingdes, info.addSkillButton(),
                                           info.addPropertyButton(), info.m_Forever, info.m_copy, info.useButton()})
    element->set_enabled(enabled);
}

void Wnd_SettingModify::OpenModifier(const Str& name) {
  // Held by a reference of its own, because ClearShow drops _curmodifier, which may be this same
  // effect.
  Ref<ModifierDef> effect = store().storedEffect(name);
  if (!effect) return;
  ClearShow(true);
  auto& info = *UIInfo;
  // Fewer than five parts are allowed: "3,1" fills the first two inputs and leaves the others at
  // the 0 that ClearShow gave them.
  auto five = splitText(effect->BaseFive, ",");
  size_t index = 0;
  for (auto& input : {info.m_shenshi, info.m_gengu, info.m_meili, info.m_wuxing, info.m_jiyuan})
    if (index < five.size()) input->set_title(Str(five[index++]));
  info.m_thingname->set_title(effect->DisplayName);
  info.m_thingdes->set_title(effect->Desc);
  info.m_time->set_title(formatText("{0}", effect->Duration));
  info.m_time->set_enabled(effect->Duration > 0);
  info.m_Forever->m_sub->set_selected(effect->Duration <= 0);
  _select = name;
  // Set after the fields are filled. Until then their handlers find null and return, so that
  // filling them can't change the effect.
  _curmodifier = effect;
  for (int i = 0; i < info.m_list->get_childCount(); ++i) {
    auto row = as<UI_SelectLable>(info.m_list->getChildAt(i));
    row->choiceButton()->set_selected(row->get_data().to<Str>() == name);
  }
  // Both lists read _curmodifier without a check, so they have to come after it is set.
  UpSkillList();
  UpProperList();
}

// --- New ones ---

void Wnd_SettingModify::enter(ModifierDef& made) {
  // An effect that couldn't be written isn't added to the store. After a success, _select makes
  // Uplist open the new effect.
  if (!write(made)) return;
  store().AddCustModifier(&made);
  _select = made.Name;
  Uplist();
}

void Wnd_SettingModify::AddModifier() {
  auto made = make<ModifierDef>();
  // The name is the key by which the effect is found again; the player sees DisplayName.
  made->Name = newGuid();
  made->DisplayName = withoutScripts(TFMgr::Get("新效果"));
  made->BaseFive = NoBaseValues;
  made->CustItemType = _type;
  made->OtherWorld = 1;
  made->DownMod = 0;
  // The comparison gives 0 for Esoterica and 1 for the other kinds.
  made->MaxStack = _type != CustItemType::Esoterica;
  // Effects for Dan start with a duration of 1, the others last for good. For those the time input
  // stays disabled until m_Forever is unticked.
  made->Duration = _type == CustItemType::Dan ? 1 : ForGood;
  if (_type != CustItemType::Esoterica) made->Sync = 1;
  if (_type == CustItemType::Dan) made->Display = 1;
  enter(*made);
}

void Wnd_SettingModify::copy() {
  if (!_curmodifier) return;
  auto made = CustomItemMgr::GetModifierCopy(_curmodifier);
  // Without a new name the copy would have the key of the effect it was made from.
  made->Name = newGuid();
  made->Display = _curmodifier->Display;
  enter(*made);
}

// --- Deleting: whatever has it loses it ---

void Wnd_SettingModify::DoDeleModifier(const Str& name) {
  ModifierDef* effect = store().storedEffect(name);
  if (!effect) return;
  // Runs after the player agrees, when this call is long over, so it holds the window and a copy
  // of the name.
  auto remove = [self = Ref(this), name] { self->remove(name); };
  Prompt::confirm(ownText("确定删除 {0} 吗？有此效果的物品会失去它。", {effect->DisplayName}), remove);
}

void Wnd_SettingModify::remove(const Str& name) {
  // Copies are found by FromModifier, which Save sets. Items lose the effect first and the effects
  // go afterwards, so that no item is left with a name that leads nowhere. The first error stops
  // both loops; what was done before it stays done.
  std::vector<Str> gone{name};  // with the copies that items have
  for (auto& [other, effect] : effectsOf(_type))
    if (effect->FromModifier == name) gone.push_back(other);
  Str error;
  // Goes through a copy, so that storing an item can't upset the loop.
  for (auto& [key, item] : CustomItemMgr::s_customItemDatas.copy())
    if (error.isNull() && std::ranges::count(gone, item->get_Modifier())) {
      // The effect is taken from a copy of the item, so this step leaves the listed item as it is
      // if storing fails.
      auto without = item->GetCopy();
      without->setModifier(nullptr);
      error = store().store(*without);
    }
  for (auto& effect : gone)
    if (error.isNull()) error = store().RemoveCustModifier(effect);
  if (!error.isNull()) Prompt::tell(error);
  // Runs after a failure too, so that the list shows what is still there.
  Uplist();
}

// --- Fields ---

void Wnd_SettingModify::bindTexts() {
  UIInfo->m_thingname->m_title->onFocusOut().set([this] {
    if (!_curmodifier) return;
    _curmodifier->DisplayName = GameUlt::GetNewWord(UIInfo->m_thingname->get_title());
    write(*_curmodifier);
    // The row is found by its data, the effect's key, and just its title changes. Uplist would
    // fill all the fields again while the player is moving between them.
    for (int i = 0; i < UIInfo->m_list->get_childCount(); ++i)
      if (auto row = as<UI_SelectLable>(UIInfo->m_list->getChildAt(i)); row->get_data().to<Str>() == _select)
        row->set_title(_curmodifier->DisplayName);
  });
  UIInfo->m_thingdes->m_title->onFocusOut().set([this] {
    if (!_curmodifier) return;
    _curmodifier->Desc = GameUlt::GetNewWord(UIInfo->m_thingdes->get_title());
    write(*_curmodifier);
  });
}

void Wnd_SettingModify::bindBaseValue(Input* input, int index) {
  input->m_title->onFocusOut().set([this, input, index] {
    constexpr NumberRange Range{-10, 10};
    constexpr size_t Kinds = 5;
    if (!_curmodifier) return;
    Str value = Range.text(Range.read(input->get_title()));
    input->set_title(value);
    std::vector<std::string> five;
    for (auto part : splitText(_curmodifier->BaseFive, ",")) five.emplace_back(part);
    // Short or empty texts are filled up with zeros first. With "1,2" stored and 4 typed into the
    // third input, the parts become 1,2,0,0,0 and the result is "1,2,4,0,0".
    five.resize(Kinds, "0");
    five[size_t(index)] = value.str();
    _curmodifier->BaseFive = joinText(",", five);
    write(*_curmodifier);
  });
}

void Wnd_SettingModify::bindDuration() {
  // Uses _curmodifier without a check, so both handlers below test it before they call this.
  auto last = [this](float seconds) {
    _curmodifier->Duration = seconds;
    UIInfo->m_time->set_title(formatText("{0}", seconds));
    UIInfo->m_time->set_enabled(seconds > 0);
    write(*_curmodifier);
  };
  UIInfo->m_time->m_title->onFocusOut().set([this, last] {
    // The lower limit of 1 matters: a duration of zero would count as lasting for good.
    constexpr NumberRange Range{1, 999999};
    // An effect that lasts for good has no time to edit, so leaving the input doesn't touch it.
    if (_curmodifier && _curmodifier->Duration > 0) last(float(Range.read(UIInfo->m_time->get_title())));
  });
  UIInfo->m_Forever->m_sub->onChanged().set([this, last] {
    // Ticking stores -1; unticking starts again at 1, as the former time isn't kept.
    if (_curmodifier) last(UIInfo->m_Forever->m_sub->get_selected() ? ForGood : 1);
  });
}

// --- Choosing this one ---

void Wnd_SettingModify::Save() {
  // Equipment gets a copy of its own, so that later edits of the listed effect don't reach it.
  // FromModifier names the original, by which Uplist hides the copy and remove finds it. If the
  // copy can't be written, the window stays open and the callback is still waiting.
  Ref<ModifierDef> chosen = _curmodifier;
  if (chosen && _type == CustItemType::OtherEquip) {
    chosen = CustomItemMgr::GetModifierCopy(chosen);
    chosen->Name = newGuid();
    chosen->FromModifier = _curmodifier->Name;
    if (!write(*chosen)) return;
    store().AddCustModifier(chosen);
  }
  Ref<Window> held = this;
  // Has to be taken before Hide, because OnHide would otherwise call it with null.
  auto hear = std::exchange(_action, {});
  Hide();
  if (hear) hear(chosen);
}

}  // namespace Tolvaran

#include "ui/windows/making/items/wnd_setting_modify.inc"
