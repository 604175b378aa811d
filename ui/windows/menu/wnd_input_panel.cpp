/*
 * Lists the key bindings by type and records new combinations for them. A click makes a slot
 * current_, InputMgr reports the pressed keys to SettingCurrKeys and the end to SetKeysComplete,
 * and store passes the result on to InputMgr. At most one slot waits at a time: ClearCurrSwitchBtn
 * releases it before another starts, before the list is reset and before the window hides.
 */
#include "ui/windows/menu/wnd_input_panel.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "engine/app/time.h"
#include "game/kinds_of_game.h"
#include "save/globle_data_mgr.h"
#include "ui/bindings/UI_InitKeys.h"
#include "ui/bindings/UI_InputComponent.h"
#include "ui/bindings/UI_InputItem.h"
#include "ui/bindings/UI_SwitchBtn.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/framework/input_key_data.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {
namespace {

using Engine::KeyCode;
constexpr float WarningSeconds = 1;

// Zero is not among them.
bool isDigit(KeyCode key) { return key >= KeyCode::Alpha1 && key <= KeyCode::Alpha9; }

// Digits and the left modifiers work the selection.
bool isReserved(const InputKeyData::Keys& keys, const InputKeyData& binding) {
  // In an adventure nothing is reserved. Otherwise LeftControl with 3 is refused, while LeftAlt
  // with 3 is allowed; a single digit or left modifier is refused unless the binding is of the
  // adventure type. Three keys or more pass. The keys must not be empty, as the first is read at
  // once.
  if (inAdventure()) return false;
  KeyCode first = keys[0];
  if (keys.Count() == 2) return first == KeyCode::LeftControl && isDigit(keys[1]);
  bool taken =
      isDigit(first) || first == KeyCode::LeftAlt || first == KeyCode::LeftShift || first == KeyCode::LeftControl;
  return keys.Count() == 1 && taken && binding._Type != TFMgr::Get("历练");
}

}  // namespace

void Wnd_InputPanel::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->m_CloseBtn);
  UIInfo->groups()->set_scrollItemToViewOnClick(false);  // a whole group would move under the pointer
  UIInfo->m_InitKeys->onClick().add([this] {
    Prompt::confirm(
        ownText("确定重置所有的快捷键吗？"),
        [this] {
          // The waiting slot is released first, because InitKeysList returns its button to the
          // pool.
          ClearCurrSwitchBtn();
          InputMgr::Instance->InitKeys();
          InitKeysList();
        },
        TFMgr::Get("重置快捷键"));
  });
  CenterOn(Root::instance(), true);
}

void Wnd_InputPanel::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  Timer = 0;
  // Without a manager the panel makes its own and loads the keys before the list reads them.
  // OnHide destroys it again.
  if (!InputMgr::Instance) {
    ownKeys_ = make<InputMgr>();
    ownKeys_->Init();
    ownKeys_->LoadInputKeys();
  }
  InitKeysList();
  InputMgr::Instance->set_OpenState(true);
}

void Wnd_InputPanel::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  noclose = bool(current_.button);  // Escape is a key like any other then
  if (ownKeys_) ownKeys_->Render(0);
  Timer -= Engine::Time::realDelta();
  UIInfo->m_NeedEPoint->set_visible(Timer > 0);
}

void Wnd_InputPanel::OnHide() {
  // The slot is released while the manager still exists, as that calls StopSetKeys; a manager of
  // the panel's own is destroyed after that.
  if (InputMgr::Instance) {
    ClearCurrSwitchBtn();
    InputMgr::Instance->set_OpenState(false);
  }
  if (auto own = std::exchange(ownKeys_, nullptr)) own->Destroy();
  GlobleDataMgr::SaveData();
  SingletonWindowEx::OnHide();
}

void Wnd_InputPanel::InitKeysList() {
  UIInfo->groups()->removeChildrenToPool();
  for (auto& [type, bindings] : InputMgr::Instance->m_InputKeyDicForType) {
    auto& group = *as<UI::InGame::UI_InputComponent>(UIInfo->groups()->addItemFromPool());
    group.name()->set_text(TFMgr::Get(type));
    // A group from the pool may still hold rows of its earlier use, so it is emptied before it is
    // filled.
    group.bindings()->removeChildrenToPool();
    for (auto& binding : bindings) {
      auto& row = *as<UI::InGame::UI_InputItem>(group.bindings()->addItemFromPool());
      row.set_name(binding->_ID);
      row.name()->set_text(binding->_Name);
      initSlot({binding, 1, row.firstKeys()});
      initSlot({binding, 2, row.secondKeys()});
    }
  }
}

void Wnd_InputPanel::initSlot(const Slot& slot) {
  auto& binding = *slot.binding;
  bool first = slot.number == 1;
  // A locked binding shows its description in the first slot and leaves the second blank; neither
  // can be clicked.
  slot.button->set_title(binding._Lock ? (first ? binding._Des : Str())
                                       : InputKeyData::captionOf(first ? binding._NewKey1 : binding._NewKey2));
  slot.button->set_enabled(!binding._Lock);
  // A handler that held its own button would keep it alive.
  auto again = [binding = slot.binding, number = slot.number, button = slot.button.get()] {
    return Slot{binding, number, button};
  };
  // Setting replaces the former handler, which matters because buttons come from a pool and
  // initSlot runs again after each recording.
  slot.button->onClick().set([this, again] { StartSetKeys(again()); });
  slot.button->onRightClick().set([this, again] {
    ClearCurrSwitchBtn();
    store(again(), Keys::make());
  });
}

void Wnd_InputPanel::StartSetKeys(const Slot& slot) {
  ClearCurrSwitchBtn();
  current_ = slot;
  _CurrKeys = Keys::make();
  slot.button->set_title(TFMgr::Get("请输入任意按键"));
  slot.button->getTransition("t1")->play({}, -1);
  InputMgr::Instance->StartSetKeys(method(this, &Wnd_InputPanel::SettingCurrKeys),
                                   method(this, &Wnd_InputPanel::SetKeysComplete));
}

// Any number of modifiers, and then one other key
void Wnd_InputPanel::SettingCurrKeys(KeyCode key) {
  // With no key yet the test holds, so a first key is accepted. LeftControl and then K gives both;
  // a further key is ignored, since K is no modifier.
  if (!current_.button || !std::ranges::all_of(_CurrKeys, isModifier)) return;
  _CurrKeys.Add(key);
  current_.button->set_title(InputKeyData::captionOf(_CurrKeys));
}

void Wnd_InputPanel::SetKeysComplete() {
  // If nothing was pressed the slot goes on waiting.
  if (!current_.button || _CurrKeys.empty()) return;
  Ref<Wnd_InputPanel> held = this;
  // A copy, because ClearCurrSwitchBtn empties current_ while the slot is still needed for
  // storing.
  Slot slot = current_;
  if (isReserved(_CurrKeys, *slot.binding)) {
    // The same slot starts over with no keys, so the player can try another combination at once.
    StartSetKeys(slot);
    return LogWaring(TFMgr::Get("该热键已被系统锁定"));
  }
  ClearCurrSwitchBtn();
  store(slot, _CurrKeys);
}

// Puts the button back to the stored combination, so a recording that is broken off changes
// nothing. Without a waiting slot it does nothing.
void Wnd_InputPanel::ClearCurrSwitchBtn() {
  Slot slot = std::exchange(current_, {});
  if (!slot.button) return;
  InputMgr::Instance->StopSetKeys();
  slot.button->getTransition("t1")->stop();
  initSlot(slot);
}

// The record carries the ID and the one combination that changed. CheckSame runs before
// ModifyKeyData, so it compares with the bindings as they were. A duplicate is stored all the same
// and merely brings a warning; clearing a slot skips the check.
void Wnd_InputPanel::store(const Slot& slot, const Keys& keys) {
  auto edited = make<InputKeyData>();
  edited->_ID = slot.binding->_ID;
  (slot.number == 1 ? edited->_NewKey1 : edited->_NewKey2) = keys;
  bool twice = !keys.empty() && InputMgr::Instance->CheckSame(edited, slot.number);
  InputMgr::Instance->ModifyKeyData(edited);
  slot.button->set_title(InputKeyData::captionOf(keys));
  if (twice) LogWaring(TFMgr::Get("该热键存在重复注册"));
}

// OnUpdate shows the warning while Timer is positive, so a new one starts the time afresh.
void Wnd_InputPanel::LogWaring(const Str& text) {
  UIInfo->warning()->set_text(text);
  Timer = WarningSeconds;
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_input_panel.inc"
