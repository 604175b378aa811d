#pragma once
#include "defs/enums/thing_type.h"
#include "ui/bindings/UI_ThingSelectItem.h"
#include "ui/bindings/UI_WindowSelectThing.h"
#include "ui/windows/pickers/popup_window.h"

namespace Tolvaran {

class AreaBase;

// Asks for one of several kinds of things, such as the crop of a field.
class Wnd_SelectThing : public PopupWindow<Wnd_SelectThing, UI::InGame::UI_WindowSelectThing> {
  GAME_CLASS(Wnd_SelectThing)
 public:
  static Wnd_SelectThing* get_Instance() { return PopupWindow::get_Instance(); }
  // When the window closes, the callback hears the name that was clicked last, or null.
  void Select(const List<Str>& selects, const Action<Str>& cb, const Str& title = "",
              g_emThingType type = g_emThingType::Item, bool quickselect = false,
              const Action<UI::InGame::UI_ThingSelectItem*, int>& render = {});
  HIDDEN Ref<AreaBase> field;  // where the crop is to grow, until the window closes
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void fillList() override;
  void click(UI::Event* event);

  Action<Str> CallBack;
  Action<UI::InGame::UI_ThingSelectItem*, int> RenderFunc;
  Str selectname, title_;
  List<Str> names_;
  g_emThingType type_ = {};
};

}  // namespace Tolvaran
