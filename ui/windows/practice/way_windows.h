#pragma once
// Small dialogs that ask in which of three ways something is to be done.
#include "ui/bindings/UI_BoodShelfWindow.h"
#include "ui/bindings/UI_MakeFabaoWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Npc;

// The callback is called once, after the dialog has closed: with "0", "1" or "2", or with null for no choice.
template <class Wnd, class T>
class WayWindow : public SingletonWindowEx<Wnd, T> {
  using Base = SingletonWindowEx<Wnd, T>;

 public:
  bool get_PauseWhenUiOpen() const override { return true; }
  void OnShowUpdate(const Window::Objects& objs) override {
    Base::OnShowUpdate(objs);
    if (objs.empty()) return;
    if (auto before = std::exchange(callBack_, objs[0].template to<Action<Str>>())) before(Str());
  }
  void OnHide() override {
    Base::OnHide();
    if (auto unanswered = std::exchange(callBack_, {})) unanswered(Str());
  }

 protected:
  void offer(Element* close, std::initializer_list<Element*> ways) {
    this->set_modal(true);
    this->set_closeButton(close);
    this->CenterOn(Root::instance(), true);
    int key = 0;
    for (auto way : ways) way->onClick().add([this, way, key = key++] { choose(*way, key); });
  }

 private:
  void choose(Element& way, int key) {
    if (way.get_greyed()) return;
    auto answer = std::exchange(callBack_, {});
    this->Hide();
    if (answer) answer(Str(std::to_string(key)));
  }

  Action<Str> callBack_;
};

// Refine an item, follow a formula, or entrust a soul.
class Wnd_FabaoMakeWindow : public WayWindow<Wnd_FabaoMakeWindow, UI::InGame::UI_MakeFabaoWindow> {
  GAME_CLASS(Wnd_FabaoMakeWindow)
 public:
  HIDDEN static void opensWith(const Action<Str>& chosen, Thing* maker);
  static Wnd_FabaoMakeWindow* get_Instance() { return WayWindow::get_Instance(); }
  static Wnd_FabaoMakeWindow* Show(const Action<Str>& act, OrNull<Npc> npc = nullptr);
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
};

// Fill the library with books, with a method, or with what a disciple knows.
class Wnd_BookShelfWindow : public WayWindow<Wnd_BookShelfWindow, UI::InGame::UI_BoodShelfWindow> {
  GAME_CLASS(Wnd_BookShelfWindow)
 public:
  HIDDEN static void opensWith(const Action<Str>& chosen, Thing* shelf);
  static Wnd_BookShelfWindow* get_Instance() { return WayWindow::get_Instance(); }
  static Wnd_BookShelfWindow* Show(const Action<Str>& act, OrNull<Npc> npc = nullptr);
  void OnInit() override;
};

}  // namespace Tolvaran
