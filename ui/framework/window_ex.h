#pragma once
#include "ui/framework/window_part.h"
#include "ui/logic/ui_logic_mgr.h"

namespace Tolvaran {

// A window that makes its own content and hands its hooks on to its parts.
class WindowExBase : public Window {
  GAME_CLASS(WindowExBase)
 public:
  virtual Component* get_GUIInfo() const = 0;
  virtual void set_GUIInfo(Component* v) = 0;
  Component* get_UIInfo() const { return get_GUIInfo(); }  // as scripts call it
  virtual List<Ref<WindowPart>> GetParts() { return {}; }  // asked once; in the order in which they are called
  virtual Component* CreateUIInfo() = 0;
  virtual void CallInHide() {}  // for windows with a WndPart_AutoClear

  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  void OnUpdate() override;

 protected:
  List<Ref<WindowPart>> parts;
};

// Its content is a component of the package, known by its binding class.
template <class T>
class WindowEx : public WindowExBase {
 public:
  Ref<T> UIInfo;

  Component* get_GUIInfo() const override { return UIInfo; }
  void set_GUIInfo(Component* v) override { UIInfo = dynamic_cast<T*>(v); }
  Component* CreateUIInfo() override { return T::CreateInstance(); }
};

// Of such a window the game keeps one: Wnd_Setting::get_Instance()->ShowOrUpdate().
template <class Wnd, class T>
class SingletonWindowEx : public WindowEx<T> {
 public:
  static Wnd* get_Instance() { return UILogicMgr::GetWindow<Wnd>(); }
  static bool get_HasInstance() { return UILogicMgr::HasWindow<Wnd>(); }
  // Null while it isn't open.
  static Wnd* shown() { return get_HasInstance() && get_Instance()->get_isShowing() ? get_Instance() : nullptr; }
  virtual bool get_PauseWhenUiOpen() const { return false; }

  List<Ref<WindowPart>> GetParts() override {
    if (!get_PauseWhenUiOpen()) return {};
    return {Ref<WindowPart>(new WndPart_SystemPause)};
  }
  void OnDispose() override {
    WindowEx<T>::OnDispose();
    if (UILogicMgr::Instance) UILogicMgr::Instance->RemoveWindow(this);
  }
};

}  // namespace Tolvaran
