/*
 * Samples the keyboard once a frame and answers from that sample which bindings are held, pressed
 * or released. Render fills three key lists; the query methods pass one of them to answers(),
 * which first asks whether the binding may work at the moment and then lets matches() compare its
 * two combinations. Scripts are told from the same lists at the end of Render. While keys are
 * being set, the frame goes to the callbacks in capture() instead.
 */
#include "ui/framework/input_mgr.h"

#include "engine/input/input.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "lua/lua_mgr.h"
#include "ui/framework/players_windows.h"
#include "uikit/root.h"
#include "uikit/text/markup.h"
#include "uikit/text_input.h"

namespace Tolvaran {

using Engine::Input, Engine::KeyCode;

namespace {

// The scans stop before the first mouse button, so neither Render nor capture() sees the mouse.
constexpr int KeyboardEnd = int(KeyCode::Mouse0);
constexpr const char* KeyTag = "keycode";

}  // namespace

Str InputMgr::captionOf(const Str& binding) {
  auto bound = Instance ? Instance->GetInputKeyData(binding) : nullptr;
  return bound ? bound->GetKeyCodeStr() : Str("");
}

void InputMgr::Init() {
  Instance = this;
  UI::setTagHandler(KeyTag, captionOf);
  InitMessageAttribute();
}

void InputMgr::Destroy() {
  UI::setTagHandler(KeyTag, {});
  Instance = nullptr;
}

void InputMgr::OnBeginRun() {
  auto mode = GameWatch::Instance()->Mode;
  DisUsed = mode == g_emGameMode::Create;
  NoBlackName = mode == g_emGameMode::Build || mode == g_emGameMode::EditorRPG;
  if (mode == g_emGameMode::EditorRPG) BlackNames.Remove("Zhen");
  // BlackNames outlasts a run, so what the RPG editor took out has to be put back; the test keeps
  // it from being added twice.
  if (mode == g_emGameMode::Build && !BlackNames.Contains("Zhen")) BlackNames.Add("Zhen");
  _inputKeyEvent = [](Str id, Str state) {
    if (LuaMgr::Instance) LuaMgr::Instance->HotKey(id, state);
  };
  LoadInputKeys();  // scripts have added theirs by now
}

void InputMgr::set_OpenState(bool v) {
  // The new value is stored first, so setting the same state again doesn't pause or resume a
  // second time.
  if (std::exchange(openState, v) == v || !MainManager::Instance) return;
  if (v)
    MainManager::Instance->Pause(true);
  else
    MainManager::Instance->Play(0, true);
}

// --- Each frame ---

void InputMgr::Render(float) {
  if (_Setting) return capture();
  if (DisUsed || openState) return;
  // Cleared before the test for a text field: while the player types there, the queries answer no
  // instead of repeating the last frame.
  for (auto keys : {&_keyDicList, &_keyDownDicList, &_keyUpDicList}) keys->Clear();
  // With a hot key for each letter, a mod's script would hear what he types into the game's own questions.
  if (auto field = UI::Root::instance()->get_focus(); field && isOfPlayersWindow(field)) return;
  for (int i = 0; i < KeyboardEnd; ++i) {
    auto key = KeyCode(i);
    if (Input::held(key) || Input::heldAtStroke(key)) _keyDicList.Add(key);
    if (Input::wentDown(key)) _keyDownDicList.Add(key);
    if (Input::wentUp(key)) _keyUpDicList.Add(key);
  }
  tellScripts();
  if (LuaMgr::Instance && !_keyDicList.empty())
    for (auto& id : m_InputKeyDic.Keys())
      if (GetInputKey(id)) LuaMgr::Instance->HotKey(id, "state");
}

void InputMgr::capture() {
  for (int i = 0; i < KeyboardEnd; ++i) {
    if (Input::wentDown(KeyCode(i)) && _SettingAction) _SettingAction(KeyCode(i));
    if (Input::wentUp(KeyCode(i)) && _SetOverAction) _SetOverAction();
  }
}

void InputMgr::tellScripts() {
  if (!_inputKeyEvent) return;
  // The loop runs over a copy, as a script may change the list while it is told.
  for (auto& id : _inputKeyEventTriggers.copy()) {
    if (GetInputKey(id)) _inputKeyEvent(id, "stay");
    if (GetInputKeyDown(id)) _inputKeyEvent(id, "down");
    if (GetInputKeyUp(id)) _inputKeyEvent(id, "up");
  }
}

bool InputMgr::answers(const Str& id, const Keys& triggers) const {
  if (get_LockInput() && SpecialPermission != id) return false;
  if (OnlyMove && id != "Up" && id != "down" && id != "left" && id != "right") return false;
  if (NoBlackName && BlackNames.Contains(id)) return false;
  auto binding = GetInputKeyData(id);
  return binding && (matches(*binding, binding->_NewKey1, triggers) || matches(*binding, binding->_NewKey2, triggers));
}

// For LCtrl+S, S must be in `triggers`, the list for the question asked, and LCtrl among the held
// keys, even when the question is whether S went up. An extra Shift spoils the match unless the
// binding ignores it; other extra keys don't matter.
bool InputMgr::matches(const InputKeyData& binding, const Keys& keys, const Keys& triggers) const {
  if (keys.empty() || !triggers.Contains(keys.last())) return false;
  for (auto held : _keyDicList)
    if (isModifier(held) && !keys.Contains(held) && !binding._IgnoreCombinationkeys.Contains(held)) return false;
  for (int i = 0; i < keys.Count() - 1; ++i)
    if (!_keyDicList.Contains(keys[i])) return false;
  return true;
}

}  // namespace Tolvaran

#include "ui/framework/input_mgr.inc"
