#pragma once
// The bar beside a cell that lets the player choose among the things on it. It is a part of the main screen.
#include "ui/bindings/UI_ItemSelectCommon.h"

namespace Tolvaran {

class Wnd_ItemSelectCommon : public Object {
  GAME_CLASS(Wnd_ItemSelectCommon)
 public:
  static Wnd_ItemSelectCommon* get_Instance();
  static void set_Instance(Wnd_ItemSelectCommon* v) { instance_ = v; }

  Ref<UI::InGame::UI_ItemSelectCommon> UIInfo;  // null until it is first pinned

  // Pins it over a place of the map; `onDraw` fills its list.
  void SelectBind(Vec3 worldPos, const Action<UI::InGame::UI_ItemSelectCommon*>& onDraw);
  void ShowOrUpdate();
  void Hide();
  bool get_isShowing() const { return UIInfo && UIInfo->get_visible(); }
  void OnUpdate();

 private:
  static inline Ref<Wnd_ItemSelectCommon> instance_;
  Vec3 _bindPos;
};

}  // namespace Tolvaran
