#pragma once
#include "core/tasks/task.h"
#include "ui/bindings/UI_WindowTeachMask.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Darkens the whole screen but for a hole, which lies over an element or over a place of the map. Only what is seen
// through the hole can be clicked. A click on the locked element ends the mask, and with it all that it holds.
class Wnd_TeachMash : public SingletonWindowEx<Wnd_TeachMash, UI::InGame::UI_WindowTeachMask> {
  GAME_CLASS(Wnd_TeachMash)
 public:
  static Wnd_TeachMash* get_Instance() { return SingletonWindowEx::get_Instance(); }
  static bool CheckTouchEnable();  // whether the current press may reach the map

  // h, w: size of the hole, 0: as large as the element. dir: where the arrow stands, see Wnd_Arrow.
  void LockObject(Element* obj, bool showbiank, int dir, float h, float w, float fx, float fy, float movetime,
                  bool moveanim, bool needArrow);
  // Ends when the mask is hidden. teaching: the element takes clicks only while the hole stands still over it.
  static Task<> LockObjectWait(Ref<Element> obj, bool showbiank, int dir, float h, float w, float fx, float fy,
                               bool teaching, bool dolock, Action<> back, bool needArrow);
  void LockRect(int key, float w, float h, bool showbiank);
  void LockRect(Vec3 pos, float w, float h, bool showbiank);
  void DoMove(Vec3 pos, Vec2 size);
  void HideMove();
  void OnClickObj();

  Ref<Element> BindObj;

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void bind(Element* obj);
  void darken(Engine::Canvas& canvas, Vec2 size) const;
  void noteClick() { clicked_ = true; }  // what the element itself does comes first
  void moveHole(Vec2 at, Vec2 size, float seconds);
  void frame(bool shown, Vec2 at, Vec2 size);
  std::pair<Vec2, Vec2> placeOf(Element& obj) const;  // corner and size of the hole over it
  void clickForPlayer();

  double arrival_ = 0;  // when the hole comes to rest, in real time
  bool clicked_ = false;
  bool pause_ = false, speedButton_ = false;
  bool _teaching = false, _dolock = false;
};

}  // namespace Tolvaran
