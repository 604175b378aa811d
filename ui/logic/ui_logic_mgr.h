#pragma once
// Stands between the pointer on the map and what it does there, and keeps the windows of which there is only one.
//   UILogicMgr::Instance->ChangeMode(CommandMode, entry, true, {g_emUICommandType::Mine, entry->Icon, entry->Desc});
#include "defs/ui_lists.h"
#include "game/i_manager_module.h"
#include "ui/framework/window.h"
#include "ui/logic/ui_logic_mode_base.h"

namespace Tolvaran {

class UILogicMode_Global;

class UILogicMgr : public IManagerModule {
  GAME_CLASS(UILogicMgr)
 public:
  using Entries = List<Ref<UIMainMenuListDef_Data>>;

  class TeachData : public Object {
    GAME_CLASS(TeachData)
   public:
    int id = 0;
    Str txt;
    int UnLock = 0;  // level of the sect from which it is said; below 0 never
  };

  // Translated texts of an entry of the lists
  class LngData : public Object {
    GAME_CLASS(LngData)
   public:
    XML("@Name") Str Name;
    Str Type, Display, Desc, Label;
  };
  class LngDatas : public Object {
    GAME_CLASS(LngDatas)
   public:
    static constexpr const char* XmlRoot = "Texts";
    XML("List") XML_ITEM("Text") List<Ref<LngData>> Datas;
  };

  static inline Ref<UILogicMgr> Instance;
  static inline bool LockDrag = false;

  Ref<Thing> CommandThing;  // gets an order of its own
  g_emUILogicMode Mode = {}, DefaultMode = {};
  Dict<g_emUILogicMode, Ref<UILogicModeBase>> m_mapModes;
  Ref<UILogicMode_Global> m_Global;  // runs beside every mode
  Ref<IBasicMode> BasicMode;
  Action<> afterCancelling;  // of the current mode: back to the choice that led there
  bool NoClick = false;
  bool StartInUi = false;  // a popup was open at the last press on the map

  // Entries of the command bar and the build menu: by kind and type; children by kind, order and parent
  Dict<Str, Dict<Str, Entries>> MainMenuListDatas;
  Dict<Str, Ref<UIMainMenuListDef_Data>> MainMenuListSonDatas;
  Dict<Str, List<Str>> MainMenuListBuildingLable;                              // by type
  Dict<Str, List<Str>> m_Types;                                                // by kind
  Str AllBlueprintType, MyBlueprintType, OffsetBlueprintType, WBlueprintType;  // tabs of the blueprints
  Str AllBlueprintLabel, MyBlueprintLabel, OffsetBlueprintLabel, WBlueprintLabel;

  UILogicMgr();
  ~UILogicMgr() override;
  bool get_PauseUpdate() const override { return true; }
  bool get_PreInit() const override { return true; }
  void InitConfig() override;
  HIDDEN void readMenus();
  void Init() override;
  void Step(float dt) override;
  void Destroy() override;

  // Modes
  void ChangeMode(g_emUILogicMode mode, UIMainMenuListDef_Data* data = nullptr, bool haveshift = false,
                  const List<Value>& objs = {});
  void ToDefaultMode() { ChangeMode(DefaultMode); }
  void leaveMode();  // as cancelled
  void UpdateModeState(g_emUILogicMode mode);
  UILogicModeBase* GetCurMode() const { return m_mapModes.get(Mode); }
  UILogicModeBase* GetModeBase(g_emUILogicMode mode) const { return m_mapModes.get(mode); }
  IBasicMode* GetViewAndTestMode() const;
  void CancelCurModeCMD();
  void AddLeaveAct(const Action<bool, bool>& act);
  void RemoveLeaveAct(const Action<bool, bool>& act);

  // The screen
  void SetPhoneUI();
  void HideOrShowUI(bool v);
  void HideOrShowUI() { HideOrShowUI(!camerashow); }
  static void SetTopGraph(bool enable);  // help is drawn finely, whatever the player has chosen

  // Help, hints, sayings and unlocks (ui_logic_mgr_lists.cpp)
  UIHelpDef* GetHelpDef(const Str& name) const;
  List<Ref<UIHelpDef>> GetHelpChildren(const Str& name) const;
  MiniHelpDef* GetMiniHelpData(int id) const;
  void ShowMiniHelp(int /*id*/, bool /*rc*/ = false) {}  // scripts call it; hints come from the lessons
  Str GetTeacherData(int id) const;
  Str GetRandomTeacher() const;  // empty when he has nothing to say yet
  bool CheckBuildKindUnlock(const Str& listkind, const Str& listType) const;
  Str GetUnLockDesc(int old, int now) const;

  // From the map's input
  void OnMapBntDown(Vec3 pos, int key, int bnt);
  void OnMapClick(Vec3 pos, int key, int bnt);
  void OnMapDragBegin(Vec3 pos, int key, int bnt);
  void OnMapDraging(Vec3 pos, int key, int bnt);
  void OnMapDragEnd(Vec3 pos, int key, int bnt);
  void OnScroll(Vec2 offset);
  void FixDraging();
  void OnUpdate(float dt);
  void OnLateUpdate();

  // The window of this class, made when it is first asked for. Null while no game's interface exists.
  template <class T>
  static T* GetWindow() {
    if (!Instance) return nullptr;
    auto& window = Instance->Windows[T::classInfo()->name];
    if (!window) window = new T;
    return static_cast<T*>(window.get());
  }
  template <class T>
  static bool HasWindow() {
    return Instance && Instance->Windows.find(T::classInfo()->name);
  }
  void RemoveWindow(Window* w) { Windows.Remove(w->getClass()->name); }
  Dict<Str, Ref<Window>> Windows;  // by the full name of their class

 private:
  template <class F>
  void tellModes(F&& notice);  // the global mode first
  void file(UIMainMenuListDef_Data* entry);
  static void InitHelpData();
  static void InitMiniHelpData();
  static void InitTeacherData();

  Ref<UILogicModeBase> leaving_;
  bool camerashow = true;
  bool draging = false, draging2 = false;  // the global mode is told of the drag, the current one is
};

}  // namespace Tolvaran
