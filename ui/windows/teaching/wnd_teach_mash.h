#pragma once
#include "core/tasks/task.h"
#include "ui/bindings/UI_WindowTeachMask.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Where the mask's hole lies over an element: LockObject(button, {.x = 10, .pointedAt = false})
struct MaskHole {
  bool framed = false;
  int arrow = 2;                // stands above; see Wnd_Arrow
  float height = 0, width = 0;  // 0: as large as the element
  float x = 0, y = 0;           // moved by that much
  float seconds = 0.2f;         // that it takes to get there
  bool marked = true;           // frames run together over it
  bool pointedAt = true;
};

// Darkens the whole screen but for a hole, which lies over an element or over a place of the map. Only what is seen
// through the hole can be clicked. A click on the locked element ends the mask, and with it all that it holds.
class Wnd_TeachMash : public SingletonWindowEx<Wnd_TeachMash, UI::InGame::UI_WindowTeachMask> {
  GAME_CLASS(Wnd_TeachMash)
 public:
  static bool CheckTouchEnable();  // whether the current press may reach the map

  // h, w: size of the hole, 0: as large as the element. dir: where the arrow stands, see Wnd_Arrow.
  void LockObject(OrNull<Element> obj, bool showbiank, int dir, float h, float w, float fx, float fy, float movetime,
                  bool moveanim, bool needArrow);
  // Ends when the mask is hidden. teaching: the element takes clicks only while the hole stands still over it.
  static Task<> LockObjectWait(Ref<Element> obj, bool showbiank, int dir, float h, float w, float fx, float fy,
                               bool teaching, bool dolock, Action<> back, bool needArrow);
  HIDDEN void LockObject(Element* obj, const MaskHole& hole) {
    LockObject(obj, hole.framed, hole.arrow, hole.height, hole.width, hole.x, hole.y, hole.seconds, hole.marked,
               hole.pointedAt);
  }
  // For a step that the player has to take: nothing else can be done.
  HIDDEN static Task<> clicked(Ref<Element> obj, const MaskHole& hole = {}) {
    return LockObjectWait(obj, hole.framed, hole.arrow, hole.height, hole.width, hole.x, hole.y, true, true, {},
                          hole.pointedAt);
  }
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
