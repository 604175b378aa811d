#pragma once
#include "ui/framework/window.h"

namespace Tolvaran {

class WindowExBase;

// A piece of behaviour that a window takes in. The window calls the hooks of its parts in their order.
class WindowPart : public Object {
  GAME_CLASS(WindowPart)
 public:
  virtual Component* get_GInfo() const { return ginfo_; }
  virtual void set_GInfo(Component* v) { ginfo_ = v; }
  virtual WindowExBase* get_mainWindow() const { return mainWindow_; }
  virtual void set_mainWindow(WindowExBase* v) { mainWindow_ = v; }

  virtual void OnInit() {}
  virtual void OnShown(const Window::Objects&) {}
  virtual void OnShowUpdate(const Window::Objects&) {}
  virtual void OnHide() {}
  virtual void OnUpdate() {}

 private:
  Ref<Component> ginfo_;
  Ref<WindowExBase> mainWindow_;
};

// A part that knows the binding class of the content, and the class of its window.
template <class T, class Wnd = WindowExBase>
class WindowPartOf : public WindowPart {
 public:
  Ref<T> UIInfo;
  Wnd* get_mainWnd() const { return dynamic_cast<Wnd*>(get_mainWindow()); }

  void set_GInfo(Component* v) override {
    WindowPart::set_GInfo(v);
    UIInfo = dynamic_cast<T*>(v);
  }
};

// The game stands still while the window is open.
class WndPart_SystemPause : public WindowPart {
  GAME_CLASS(WndPart_SystemPause)
 public:
  void OnShown(const Window::Objects& objs) override;
  void OnHide() override;

 private:
  bool pause_ = false;
};

// A window at the pointer that closes itself when nobody shows it again. Its first argument tells whether it stays.
class WindowPart_PopupAutoClose : public WindowPart {
  GAME_CLASS(WindowPart_PopupAutoClose)
 public:
  void OnShowUpdate(const Window::Objects& objs) override;
  void OnUpdate() override;

 private:
  bool stay_ = false;
  float keep_ = 2;  // seconds
};

// Calls the window's CallInHide when it hides: there it lets go of what it showed.
class WndPart_AutoClear : public WindowPart {
  GAME_CLASS(WndPart_AutoClear)
 public:
  void OnHide() override;
};

}  // namespace Tolvaran
