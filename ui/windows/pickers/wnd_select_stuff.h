#pragma once
#include "defs/thing_def.h"
#include "ui/bindings/UI_SelectStuffPopupMenu.h"
#include "ui/bindings/UI_SelectStuffPopupMenu_item.h"
#include "ui/windows/pickers/popup_window.h"

namespace Tolvaran {

// Asks of which material something is to be made: any, or one that the sect has at hand.
class Wnd_SelectStuff : public PopupWindow<Wnd_SelectStuff, UI::InGame::UI_SelectStuffPopupMenu> {
  GAME_CLASS(Wnd_SelectStuff)
 public:
  static Wnd_SelectStuff* get_Instance() { return PopupWindow::get_Instance(); }
  void Select(ThingDef* def, const Action<ThingDef*>& cb);  // it hears null for any material
  void OnInit() override;

  // One line of a list of materials; no stuff: any.
  static void showEntry(UI::InGame::UI_SelectStuffPopupMenu_item* entry, ThingDef* made, ThingDef* stuff);
  static int costOf(ThingDef* made, ThingDef* stuff);
  HIDDEN static bool hasAllFor(ThingBeMadeData* recipe);  // of any material, where it lets one choose

 private:
  void fillList() override;
  ThingDef* stuffAt(int position) const { return position ? SelectDefs[position - 1].get() : nullptr; }

  Action<ThingDef*> CallBack;
  Ref<ThingDef> thingDef;
  List<Ref<ThingDef>> SelectDefs;
};

}  // namespace Tolvaran
