// Bindings: where they come from, and how the player changes them.
#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/table_rows.h"
#include "game/kinds_of_game.h"
#include "mods/mod_faults.h"
#include "save/globle_data_mgr.h"
#include "ui/framework/input_mgr.h"

namespace Tolvaran {

using Engine::KeyCode;
using Keys = InputKeyData::Keys;

namespace {

constexpr const char* IdInUse = "键位的编码已被使用，请更换编码！";

// "LeftControl+J" gives two names, and an empty text gives an empty list.
List<Str> namesIn(const Str& text) {
  List<Str> names;
  if (!text.empty())
    for (auto name : splitText(text.sv(), "+")) names.Add(Str(name));
  return names;
}

// Throws at the first name that KeyCode doesn't have, so a binding is either made with all its
// keys or not at all.
Keys keysOf(const List<Str>& names) {
  Keys keys = Keys::make();
  for (auto& name : names) {
    auto key = enumOf<KeyCode>()->find(name.sv());
    if (!key) throw std::runtime_error("there is no key " + name.str());
    keys.Add(KeyCode(*key));
  }
  return keys;
}

Ref<InputKeyData> bindingOf(const Str& id, const Str& name, const Str& type, const List<Str>& key1,
                            const List<Str>& key2, const List<Str>& ignored) {
  auto binding = make<InputKeyData>();
  binding->_ID = id;
  binding->_Name = name;
  binding->_Type = type;
  binding->_InitialKey1 = keysOf(key1);
  binding->_InitialKey2 = keysOf(key2);
  binding->_IgnoreCombinationkeys = keysOf(ignored);
  // Copies, so that a change of the player's keys leaves the initial ones intact for InitKeys.
  binding->_NewKey1 = binding->_InitialKey1.copy();
  binding->_NewKey2 = binding->_InitialKey2.copy();
  return binding;
}

// What the player gives to a mod's binding is no key of the game's when the mod is gone, whatever it was called.
Str keptAs(const InputKeyData& binding) {
  // "Fish" stays "Fish" for the game, and is "Fish of M" when the mod M has added it.
  return binding.mod.empty() ? binding._ID : binding._ID + " of " + binding.mod;
}

// The order of the keys doesn't matter: LeftControl+J is the same as J+LeftControl. Null equals
// only null, not an empty list.
bool same(const Keys& a, const Keys& b) {
  if (a.isNull() || b.isNull()) return a.isNull() && b.isNull();
  return a.Count() == b.Count() && std::all_of(b.begin(), b.end(), [&](KeyCode key) { return a.Contains(key); });
}

}  // namespace

// Builds all bindings anew from the table of the current kind of game. Those added by
// AddNewInputKeyData are dropped with the rest and have to be added again, and the player's keys
// come back only with LoadInputKeys.
void InputMgr::InitMessageAttribute() {
  m_InputKeyDic.Clear();
  m_InputKeyDicForType.Clear();
  bool rpg = inAdventure();
  auto file = rpg ? "Settings/RPG/RPGInput/RPG_InputSetting.txt" : "Settings/Input/InputSetting.txt";
  // The keys are the game's in each language: what the player sets would stay when that is gone.
  forEachWorded(file, [this](const DefsLoader::TabRow& row, const Worded& worded) {
    Str id = row["ID"];
    if (id.empty()) return;
    // Made before the former binding of this ID is removed: if a key's name is unknown, the
    // exception leaves that one in place.
    auto binding = bindingOf(id, worded("Name"), worded("Type"), namesIn(row["InitialKey1"]),
                             namesIn(row["InitialKey2"]), namesIn(row["IgnoreCombinationkeys"]));
    binding->_Des = worded("Des");
    binding->_Lock = row.Get<int>("Lock") > 0;
    // A later row with the same ID replaces the earlier one. Without this the list of its type
    // would hold both.
    RemoveInputKeyData(id);
    add(binding);
  });
  // The binding below belongs to the ordinary game only.
  if (rpg) return;
  auto beside = GetInputKeyData("Attack");  // their groups are translated with the table
  Str group = beside ? beside->_Type : TFMgr::Get("角色");
  // If the table already has "Fish", its row stays and this call only logs an error.
  AddNewInputKeyData("Fish", TFMgr::Get("垂钓提竿"), group, List<Str>{"J"}, {}, {});
}

// A binding stands in two indexes, by ID and by type, and RemoveInputKeyData takes it out of both.
// The ID must be free here, or the former binding would stay behind in the list of its type.
void InputMgr::add(InputKeyData* binding) {
  m_InputKeyDic[binding->_ID] = binding;
  m_InputKeyDicForType[binding->_Type].Add(binding);
}

// Takes the keys as text joined by "+" and leaves the rest to the overload with lists. With
// `toEvent` the ID is also entered among the event triggers.
void InputMgr::AddNewInputKeyData(const Str& id, const Str& name, const Str& type, const Str& key1, const Str& key2,
                                  const Str& ignored, bool toEvent) {
  if (GetInputKeyData(id)) return KLog::Err(IdInUse);
  AddNewInputKeyData(id, name, type, namesIn(key1), namesIn(key2), namesIn(ignored));
  // The binding is looked up again because the other overload refuses an empty type or ID without
  // telling the caller. An ID is entered only once.
  if (toEvent && GetInputKeyData(id) && !_inputKeyEventTriggers.Contains(id)) _inputKeyEventTriggers.Add(id);
}

// Refuses an ID in use and keeps the first binding. An unknown key name throws before anything is
// added.
void InputMgr::AddNewInputKeyData(const Str& id, const Str& name, const Str& type, const List<Str>& key1,
                                  const List<Str>& key2, const List<Str>& ignored) {
  if (GetInputKeyData(id)) return KLog::Err(IdInUse);
  if (id.empty() || type.empty()) return KLog::Dbg("类型或ID不能为空！");
  Ref binding = bindingOf(id, name, type, key1, key2, ignored);
  // Notes whose binding it is, for keptAs to store the player's keys under a name apart from the
  // game's. Bindings made outside of scripts keep an empty `mod`.
  if (ScriptActs::now()) binding->mod = ModFaults::modAtWork();
  // A script that runs for no mod still gets an owner, or its keys would be stored as the game's.
  if (ScriptActs::now() && binding->mod.empty()) binding->mod = "a script";
  add(binding);
}

void InputMgr::RemoveInputKeyData(const Str& id) {
  // The Ref keeps the binding alive after it has left the first index, as its type is still needed
  // for the second.
  Ref binding = GetInputKeyData(id);
  if (!binding) return;
  m_InputKeyDic.Remove(id);
  m_InputKeyDicForType[binding->_Type].Remove(binding);
}

// --- The player's own keys ---

void InputMgr::StartSetKeys(const Action<KeyCode>& onKey, const Action<>& onOver) {
  // Only notes the mode and whom to tell. A second start replaces the callbacks of the first.
  _Setting = true;
  _SettingAction = onKey;
  _SetOverAction = onOver;
}

// Calls neither callback. Emptying them also lets go of whatever they hold.
void InputMgr::StopSetKeys() {
  _Setting = false;
  _SettingAction = {};
  _SetOverAction = {};
}

// Tells whether the keys wanted for a slot, 1 or 2, are taken already by either slot of any
// binding. Whole combinations are compared, so J doesn't clash with LeftControl+J.
bool InputMgr::CheckSame(InputKeyData* edited, int slot) const {
  auto& wanted = slot == 1 ? edited->_NewKey1 : edited->_NewKey2;
  for (auto& [id, other] : m_InputKeyDic) {
    // Compared by ID, since `edited` may be another object than the binding in the index. Only the
    // slot being edited is passed over: J wanted for slot 1 still clashes with J in slot 2 of the
    // same binding.
    bool own = id == edited->_ID;
    if (same(wanted, other->_NewKey1) && !(own && slot == 1)) return true;
    if (same(wanted, other->_NewKey2) && !(own && slot == 2)) return true;
  }
  return false;
}

// Takes over the edited keys and stores them for later sessions of the binding's owner. An ID that
// has no binding is ignored.
void InputMgr::ModifyKeyData(InputKeyData* edited) {
  auto binding = GetInputKeyData(edited->_ID);
  if (!binding) return;
  // A null slot leaves the binding's keys as they are. The copy keeps later changes of `edited`
  // away from the binding.
  if (edited->_NewKey1) binding->_NewKey1 = edited->_NewKey1.copy();
  if (edited->_NewKey2) binding->_NewKey2 = edited->_NewKey2.copy();
  if (GlobleDataMgr::Instance) GlobleDataMgr::Instance->SetInputKey(keptAs(*binding), binding);
}

void InputMgr::InitKeys() {
  for (auto& [id, binding] : m_InputKeyDic) {
    binding->_NewKey1 = binding->_InitialKey1.copy();
    binding->_NewKey2 = binding->_InitialKey2.copy();
  }
  // The stored keys go as well, or the next LoadInputKeys would bring them back.
  if (GlobleDataMgr::Instance) GlobleDataMgr::Instance->ClearInputKeys();
}

// Lays the stored keys over the present bindings. It goes through the bindings and not through the
// store, so it has to follow their making, and keys stored for an absent mod are left alone.
void InputMgr::LoadInputKeys() {
  if (!GlobleDataMgr::Instance) return;
  for (auto& [id, binding] : m_InputKeyDic) {
    auto& all = GlobleDataMgr::Instance->InputKeyDatas;
    const Str name = keptAs(*binding);
    InputKeyData* stored = all.get(all.ContainsKey(name) ? name : id);  // older files don't name the mod
    if (!stored) continue;
    // Each slot is taken on its own: where nothing is stored for one, it keeps the key it has.
    if (stored->_NewKey1) binding->_NewKey1 = stored->_NewKey1.copy();
    if (stored->_NewKey2) binding->_NewKey2 = stored->_NewKey2.copy();
  }
}

// --- How keys are called ---

Str InputKeyData::captionOf(const Keys& keys) {
  // LeftControl and J give "LCtrl+J"; an empty list gives an empty caption.
  Str caption = "";
  for (KeyCode key : keys) caption += (caption.empty() ? "" : "+") + InputMgr::KeyToCaption(key);
  return caption;
}

// Goes from the special to the general: the table of short names, then signs, keypad and joystick
// by their numbers, and last the name in the enum.
Str InputMgr::KeyToCaption(KeyCode code) {
  using enum KeyCode;
  static const std::unordered_map<KeyCode, const char*> captions = {{Return, "Enter"},
                                                                    {Escape, "Esc"},
                                                                    {Delete, "Del"},
                                                                    {KeypadPeriod, "NumDel"},
                                                                    {KeypadDivide, "Num/"},
                                                                    {KeypadMultiply, "Num*"},
                                                                    {KeypadMinus, "Num-"},
                                                                    {KeypadPlus, "Num+"},
                                                                    {KeypadEnter, "NumEnter"},
                                                                    {KeypadEquals, "Num="},
                                                                    {UpArrow, "↑"},
                                                                    {DownArrow, "↓"},
                                                                    {RightArrow, "→"},
                                                                    {LeftArrow, "←"},
                                                                    {Insert, "Ins"},
                                                                    {Numlock, "NmLK"},
                                                                    {CapsLock, "CapsLocK"},
                                                                    {ScrollLock, "ScrLK"},
                                                                    {RightShift, "RShift"},
                                                                    {LeftShift, "LShift"},
                                                                    {RightControl, "RCtrl"},
                                                                    {LeftControl, "LCtrl"},
                                                                    {RightAlt, "RAlt"},
                                                                    {LeftAlt, "LAlt"},
                                                                    {JoystickButton0, "(A)"},
                                                                    {JoystickButton1, "(B)"},
                                                                    {JoystickButton2, "(X)"},
                                                                    {JoystickButton3, "(Y)"},
                                                                    {JoystickButton4, "(RB)"},
                                                                    {JoystickButton5, "(LB)"},
                                                                    {JoystickButton6, "(Back)"},
                                                                    {JoystickButton7, "(Start)"},
                                                                    {JoystickButton8, "(LS)"},
                                                                    {JoystickButton9, "(RS)"}};
  if (code == None) return nullptr;
  if (auto found = captions.find(code); found != captions.end()) return found->second;
  int number = int(code);
  // In this range the number of a key is the code of its character. Percent is left to the name in
  // the enum.
  if (code >= Exclaim && code <= BackQuote && code != Percent) return std::string(1, char(number));
  // Keypad7 gives "Num7". The keypad's other keys were found in the table above.
  if (code >= Keypad0 && code <= Keypad9) return "Num" + std::to_string(number - int(Keypad0));
  // Counted from button 0, so JoystickButton10 gives "J10"; buttons 0 to 9 have their captions in
  // the table.
  if (code >= JoystickButton10 && code <= JoystickButton19) return "J" + std::to_string(number - int(JoystickButton0));
  // A code without a name in the enum is shown as its number.
  auto name = enumOf<KeyCode>()->nameOf(number);
  return name ? name : std::to_string(number);
}

}  // namespace Tolvaran
