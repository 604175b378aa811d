#pragma once
#include "ui/bindings/UI_EntryDescriptionPanel.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_EntryDescriptionPanel;

// A term that some window shows as a tag.
class DrawEntryBtnInfo : public Object {
  GAME_CLASS(DrawEntryBtnInfo)
 public:
  DrawEntryBtnInfo() = default;
  DrawEntryBtnInfo(Element* g, const Str& name, const Str& des, int mode) : g(g), name(name), des(des), mode(mode) {}
  Ref<Element> g;
  Str name, des;
  int mode = 0;  // 0 a trait, 1 a relation, 2 a back story
};

// Explains such terms, one to a page. Pages count from 1.
class Wnd_EntryDescriptionPanel
    : public SingletonWindowEx<Wnd_EntryDescriptionPanel, UI::InGame::UI_EntryDescriptionPanel> {
  GAME_CLASS(Wnd_EntryDescriptionPanel)
 public:
  // From now on a click on one of these tags opens its page.
  static void Save(const Str& key, const List<Ref<DrawEntryBtnInfo>>& drawBtns);
  static void Clear() { _drawBtns = nullptr; }
  void OpenEntryPanel(const Str& key, int index);
  HIDDEN static void openFirst(const Str& key);  // unless it is showing
  void OpenPage(int index);

  int curIndex = 0;

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;

 private:
  void followDrag(bool ends);

  bool dragged_ = false;
  static inline Dict<Str, List<Ref<DrawEntryBtnInfo>>> _drawBtns;
  List<Ref<DrawEntryBtnInfo>> shown_;
};

}  // namespace Tolvaran
