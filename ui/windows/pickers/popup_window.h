#pragma once
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// A window at the pointer that a click elsewhere closes.
template <class Wnd, class T>
class PopupWindow : public SingletonWindowEx<Wnd, T> {
 public:
  PopupWindow() { this->clickback = true; }
  void OnShowUpdate(const Window::Objects& objs) override {
    SingletonWindowEx<Wnd, T>::OnShowUpdate(objs);
    fillList();
    Root::instance()->showPopup(this);
  }
  void DoHideAnimation() override {
    Root::instance()->hidePopup(this);
    this->HideImmediately();
  }

 protected:
  virtual void fillList() = 0;
};

}  // namespace Tolvaran
