#pragma once
// A speech bubble that follows a thing, behind all windows. Each thing has one at most.
//   Wnd_DialogboxWindow::Get(TFMgr::Get("吼！"), monster);
#include "things/thing.h"
#include "ui/bindings/UI_DialogboxWindow.h"
#include "ui/framework/window.h"

namespace Tolvaran {

class Wnd_DialogboxWindow : public Window {
  GAME_CLASS(Wnd_DialogboxWindow)
 public:
  Ref<UI::InGame::UI_DialogboxWindow> DialogboxWindow;
  Action<> clickface;

  // hidetimer: seconds of the game, 0 or less for ever. Mode 1 has a face that can be clicked; in mode 0 the answer
  // is null for a thing out of sight.
  static Wnd_DialogboxWindow* Get(const Str& str, OrNull<Thing> t, float hidetimer = 2, float Offsetx = 0,
                                  float Offsety = 0.5f, int mode = 0, bool forceShow = false);
  // Null while it says nothing
  static Wnd_DialogboxWindow* Get(int thingid);
  static Wnd_DialogboxWindow* Find(OrNull<Thing> t) { return t ? Get(t->ID) : nullptr; }
  void DoDispose(bool noani = false);

  void OnInit() override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void forget();
  void follow();
  float aboveOthers(const Rect& place) const;
  Rect placeAt(Vec2 spot, Vec2 top, float cell) const;
  void findSpot(Vec2 top, float cell);

  static inline std::unordered_map<int, Wnd_DialogboxWindow*> m_DialogboxWindow;  // those that aren't leaving
  static inline int count_ = 0;

  Ref<Thing> thing;
  Str showstr;
  Vec3 offset_;
  Vec2 spot_;          // beside him, or above his head
  float looksIn_ = 0;  // seconds until it is asked whether it hides somebody there
  float hidetimer = 0, timer = 0;
  int spoke_ = 0;  // its place in the order of all
  bool isDisposing = false;
};

}  // namespace Tolvaran
