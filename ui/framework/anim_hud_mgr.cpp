/*
 * Floats short labels with an icon over the map, where they rise and fade. The public calls end in
 * `request`, which shows a label at once or, if it names a group, queues it there. `onLateFrame`
 * removes finished labels, moves the others and lets the groups release theirs one at a time.
 * `holder` is asked before labels are queued, shown or moved, as they need both the main screen
 * and the map camera.
 */
#include "ui/framework/anim_hud_mgr.h"

#include "core/containers/sweep.h"
#include "engine/app/time.h"
#include "engine/scene/scene_object.h"
#include "map/grid_mgr.h"
#include "things/thing.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_WindowGameMain.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"

namespace Tolvaran {

class Label;

using Engine::Time;

// A label rises from the start, while its animation waits: it is 1.2 * 45 = 54 units up when that
// begins.
constexpr float SecondsBeforeFading = 1.2f, RisePerSecond = 45;

// Null while the main screen isn't showing.
static UI::Component* holder() {
  Wnd_GameMain* screen = Wnd_GameMain::get_HasInstance() ? Wnd_GameMain::get_Instance() : nullptr;
  return screen && screen->get_isShowing() && MapCamera::Instance ? screen->UIInfo->m_AnimEmpty.get() : nullptr;
}

AnimHUDMgr* AnimHUDMgr::get_Instance() {
  static auto& instance = *new Engine::Handle<AnimHUDMgr>;
  // Checked on each call, so a manager that has been destroyed is replaced by a new one.
  if (!instance) instance = Engine::SceneObject::create("AnimHUDMgr")->add<AnimHUDMgr>();
  return instance;
}

void AnimHUDMgr::AnimHUDToGameMain(Vec3 pos, const Str& title, const Str& icon, const Str& group, const Str& anim,
                                   float lasttime) {
  request({nullptr, pos, title, icon, anim, lasttime}, group);
}

void AnimHUDMgr::AnimHUDToGameMain(int key, const Str& title, const Str& icon, const Str& group, const Str& anim,
                                   float lasttime) {
  AnimHUDToGameMain(GridMgr::Inst->Grid2Pos(key), title, icon, group, anim, lasttime);
}

void AnimHUDMgr::AnimHUDToGameMain(Thing* t, const Str& title, const Str& icon, const Str& group, const Str& anim,
                                   float lasttime) {
  if (t) request({t, t->get_ViewPos(), title, icon, anim, lasttime}, group);
}

void AnimHUDMgr::request(Label label, const Str& group) {
  // Requests made without a main screen are dropped, not kept for later.
  if (!holder()) return;
  if (group.empty())
    show(std::move(label));
  else
    groups_[group.str()].waiting.push_back(std::move(label));
}

void AnimHUDMgr::show(Label label) {
  // Asked again, because a label from a group may come out long after its request.
  if (!holder() || label.anim.empty()) return;
  label.info = UI::InGame::UI_AnimHUD::CreateInstance();
  UI::Transition* transition = label.info->getTransition(label.anim);
  // An animation that doesn't exist means no label. It has no parent yet, so it has to be disposed
  // of here.
  if (!transition) return label.info->Dispose();
  label.info->m_title->set_text(label.title);
  label.info->m_icon->set_url(label.icon);
  holder()->addChild(label.info);
  // The end only hides the label; the next `onLateFrame` takes that as the sign to dispose of it
  // and drop it from `playing_`.
  transition->play([info = label.info.get()] { info->set_visible(false); }, 1, SecondsBeforeFading);
  label.shownAt = Time::real();
  // Placed at once, or it could appear in the wrong spot until the next `onLateFrame`.
  place(playing_.emplace_back(std::move(label)));
}

void AnimHUDMgr::place(Label& label) {
  // Follows its thing while that is valid, and stays at the last known position afterwards.
  if (label.thing && label.thing->IsValid) label.pos = label.thing->get_ViewPos();
  Vec2 at = toPicture(label.pos);
  Vec3 pixel = MapCamera::Instance->MainCamera->worldToScreen({at.x, at.y, 0});
  Vec2 place = UI::Root::instance()->fromScreen(pixel.xy());
  // Smaller y is higher up: after half a second the label is 22.5 units above its place.
  label.info->setPosition(place.x, place.y - RisePerSecond * float(Time::real() - label.shownAt));
}

void AnimHUDMgr::onLateFrame() {
  // Has to run before `place`, which uses the camera unchecked. Without a holder every label is
  // removed here, so none is left to place.
  sweep(playing_, [](Label& label) {
    bool over = !holder() || label.info->get_disposed() || !label.info->get_visible();
    if (over) label.info->Dispose();
    return over;
  });
  for (Label& label : playing_) place(label);

  const double now = Time::real();
  // An empty group stays until its pause is over. Removed sooner, it would forget the pause, and a
  // new request would show too early.
  std::erase_if(groups_, [&](auto& group) { return group.second.waiting.empty() && group.second.nextTime <= now; });
  for (auto& [name, group] : groups_) {
    if (group.nextTime > now) continue;
    // The newest label goes first. If A, B and C wait with a `lastTime` of 0.5 each, C shows now,
    // B half a second later, then A, unless newer ones arrive. The time is read before the label
    // is moved out.
    group.nextTime = now + group.waiting.back().lastTime;
    show(std::move(group.waiting.back()));
    group.waiting.pop_back();
  }
}

void AnimHUDMgr::onDestroy() {
  for (Label& label : std::exchange(playing_, {})) label.info->Dispose();
}

}  // namespace Tolvaran

#include "ui/framework/anim_hud_mgr.inc"
