#pragma once
// Knows which keys mean what. Modes and windows ask in each frame, by the id of a binding:
//   if (InputMgr::Instance->GetInputKeyDown("RotBuilding")) DoBuildRot();
#include "game/i_manager_module.h"
#include "ui/framework/input_key_data.h"

namespace Tolvaran {

class InputMgr : public IManagerModule {
  GAME_CLASS(InputMgr)
 public:
  using KeyCode = Engine::KeyCode;
  using Keys = InputKeyData::Keys;

  static inline Ref<InputMgr> Instance;

  Dict<Str, Ref<InputKeyData>> m_InputKeyDic;
  Dict<Str, List<Ref<InputKeyData>>> m_InputKeyDicForType;
  Action<Str, Str> _inputKeyEvent;  // tells scripts: id; "stay", "down" or "up"
  List<Str> _inputKeyEventTriggers;
  Keys _keyDicList, _keyDownDicList, _keyUpDicList;  // held, gone down, gone up

  // Which hot keys work at the moment
  bool DisUsed = false;
  bool OnlyMove = false;
  bool NoBlackName = false;  // those in BlackNames don't
  List<Str> BlackNames = {"Work", "School", "Help", "Zhen", "Power", "World"};
  Str SpecialPermission;  // the only one that does

  bool get_PreInit() const override { return true; }
  bool get_PauseUpdate() const override { return true; }
  void InitConfig() override {}
  void Init() override;
  void Destroy() override;
  void OnBeginRun() override;
  void Render(float dt) override;

  bool GetInputKey(const Str& id) const { return answers(id, _keyDicList); }
  bool GetInputKeyDown(const Str& id) const { return answers(id, _keyDownDicList); }
  bool GetInputKeyUp(const Str& id) const { return answers(id, _keyUpDicList); }
  InputKeyData* GetInputKeyData(const Str& id) const { return m_InputKeyDic.get(id); }
  bool get_LockInput() const { return !SpecialPermission.empty(); }
  void set_LockInput(bool v) { SpecialPermission = v ? "None" : Str(); }
  bool get_OpenState() const { return openState; }  // the player is changing the keys, and the game waits
  void set_OpenState(bool v);

  // --- Changing them ---
  void StartSetKeys(const Action<KeyCode>& onKey, const Action<>& onOver);  // the next keys go to the callbacks
  void StopSetKeys();
  void ModifyKeyData(InputKeyData* edited);
  bool CheckSame(InputKeyData* edited, int slot) const;  // another binding has the combination of slot 1 or 2
  void InitKeys();                                       // back to the defaults
  void LoadInputKeys();                                  // those that the player has changed

  void InitMessageAttribute();
  // Keys by their names, in the texts with "+" between them
  void AddNewInputKeyData(const Str& id, const Str& name, const Str& type, const Str& key1, const Str& key2,
                          const Str& ignored, bool toEvent);
  void AddNewInputKeyData(const Str& id, const Str& name, const Str& type, const List<Str>& key1, const List<Str>& key2,
                          const List<Str>& ignored);
  void RemoveInputKeyData(const Str& id);
  static Str KeyToCaption(KeyCode code);
  HIDDEN static Str captionOf(const Str& binding);  // empty if it has no key

 private:
  bool answers(const Str& id, const Keys& triggers) const;
  bool matches(const InputKeyData& binding, const Keys& keys, const Keys& triggers) const;
  void capture();
  void tellScripts();
  void add(InputKeyData* binding);

  bool openState = false;
  bool _Setting = false;
  Action<KeyCode> _SettingAction;
  Action<> _SetOverAction;
};

}  // namespace Tolvaran
