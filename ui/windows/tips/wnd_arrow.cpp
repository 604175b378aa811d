/*
 * Points an arrow at a cell, a thing or an element. The three ways to aim share appear, which
 * clears the old target and shows the window, so a new target is set after it. OnUpdate keeps
 * arrows on the map in place as the camera or the thing moves, while an arrow at an element is
 * placed once.
 */
#include "ui/windows/tips/wnd_arrow.h"

#include "map/grid_mgr.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/teaching/wnd_teach_show.h"
#include "ui/windows/tips/map_anchor.h"

namespace Tolvaran {

// What a lesson says stays in front of it.
static Wnd_Arrow* behindLesson(Wnd_Arrow* arrow) {
  if (auto lesson = Wnd_TeachShow::shown()) Wnd_GameMain::AddTopTipWin(lesson);
  return arrow;
}

Wnd_Arrow* Wnd_Arrow::ShowArrowKey(int key, int dir, float offsetx, float offsety) {
  auto arrow = make<Wnd_Arrow>();
  arrow->ArrowPos(GridMgr::Inst->Grid2Pos(key), dir, offsetx, offsety);
  return behindLesson(arrow);
}

Ref<Wnd_Arrow> Wnd_Arrow::ShowArrow(int id, int dir, float offsetx, float offsety) {
  auto arrow = make<Wnd_Arrow>();
  arrow->ArrowThing(id, dir, offsetx, offsety);
  // ArrowThing may have hidden the arrow already, if the thing isn't on the map.
  if (arrow->get_isShowing()) behindLesson(arrow);
  return arrow;
}

Wnd_Arrow* Wnd_Arrow::ShowArrow(Element* obj, int dir) {
  auto arrow = make<Wnd_Arrow>();
  arrow->ArrowUI(obj, dir);
  return behindLesson(arrow);
}

// The picture points down; it is turned about its tip, which is the window's origin.
void Wnd_Arrow::appear(int dir, Vec2 offset) {
  ThingID = 0;
  place_ = {};
  Offset = offset;
  ShowOrUpdate();
  set_touchable(false);
  Wnd_GameMain::AddTopTipWin(this);
  UIInfo->m_Dir->set_selectedIndex(dir);
  UIInfo->arrow()->setPivot(0.5f, 1);
  // Above is 2 and gives 0 degrees, Left gives -90 and Below 180.
  UIInfo->arrow()->set_rotation(float(dir - 2) * 45);
  UIInfo->m_t0->play({}, -1);
}

void Wnd_Arrow::ArrowPos(Vec3 pos, int dir, float offsetx, float offsety) {
  appear(dir, {offsetx, offsety});
  place_ = pos;
  OnUpdate();
}

void Wnd_Arrow::ArrowThing(int id, int dir, float offsetx, float offsety) {
  appear(dir, {offsetx, offsety});
  ThingID = id;
  OnUpdate();
}

void Wnd_Arrow::ArrowUI(Element* obj, int dir, float fx, float fy) {
  constexpr Vec2 Anchors[] = {{0, 0.5f}, {0, 0}, {0.5f, 0}, {1, 0}, {1, 0.5f}, {1, 1}, {0.5f, 1}, {0, 1}};
  constexpr float Length = 48;
  if (dir == Above && obj->toObject({0, 0}, Root::instance()).y < Length) dir = Below;  // it would be off the screen
  appear(dir, {fx, fy});
  // The mask keeps the index within the eight anchors, so 8 counts as 0. Above takes the middle of
  // the upper edge: (50, 0) on an element 100 wide.
  Vec2 anchor = Anchors[dir & 7];
  Vec2 at = obj->toObject({anchor.x * obj->get_width(), anchor.y * obj->get_height()}, Root::instance()) + Offset;
  setPosition(at.x, at.y);
}

void Wnd_Arrow::OnUpdate() {
  if (ThingID > 0) {
    Thing* thing = ThingMgr::Instance->FindThingByID(ThingID);
    if (!thing || !thing->IsValid || !thing->AtG) return Hide();
    place_ = UIInfo->m_Dir->get_selectedIndex() == Above ? topOf(thing) : thing->get_ViewPos();  // not over the face
  }
  // Without a camera or a target on the map the arrow stays where it is.
  if (auto at = place_ ? onScreen(*place_) : std::nullopt) setPosition(at->x + Offset.x, at->y + Offset.y);
}

void Wnd_Arrow::OnHide() {
  ThingID = 0;
  place_ = {};
  Wnd_GameMain::RemoveTopTipWin(this);
}

}  // namespace Tolvaran

#include "ui/windows/tips/wnd_arrow.inc"
