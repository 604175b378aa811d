/*
 * Shows short tips whose life runs on one clock: OnUpdate compares timer with three end times and
 * glides, holds, fades or finishes the tip accordingly. The Popup functions work out a place and
 * go through CreateImmediately, so several such tips can be up together. WaitAndCreate instead
 * lets one tip at a time have the turn, using the shared isOnPopup and popupQueue. When a queued
 * tip ends, finish() passes the turn on; when it is hidden early, OnHide drops the queue.
 */
#include "ui/windows/tips/wnd_public_tips.h"

#include "core/files/script_reach.h"
#include "engine/app/time.h"
#include "ui/replay/replay_interface.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "uikit/root.h"

namespace Tolvaran {

// The vertical offset is subtracted because screen places count downwards: on a root of 1920 by
// 1080, {0, 100} becomes {960, 440}.
static Vec2 fromMiddle(Vec2 offset) {
  auto root = Root::instance();
  return {root->get_width() / 2 + offset.x, root->get_height() / 2 - offset.y};
}

Wnd_PublicTips* Wnd_PublicTips::PopupToCheterSimple(const Str& txt) {
  return PopupToCenter({0, 100}, txt, 20, 0.5f, 0.5f, 0.3f, 100);
}

Wnd_PublicTips* Wnd_PublicTips::PopupToCenter(Vec2 offset, const Str& txt, int fontSize, float tweenDuration,
                                              float duration, float fadeOutDuration, float height, float right) {
  return CreateImmediately(fromMiddle(offset), txt, fontSize, tweenDuration, duration, fadeOutDuration, height, right);
}

Wnd_PublicTips* Wnd_PublicTips::Popup(Element* item, Vec2 offset, const Str& txt, int fontSize, float tweenDuration,
                                      float duration, float fadeOutDuration, float height, float right) {
  // The offset is added to the item's middle as it stands, without the change of sign in
  // fromMiddle. For an item of 100 by 40 and no offset, the local point {50, 20} is converted to
  // the root's coordinates.
  Vec2 at = item->toObject(offset + Vec2{item->get_width() / 2, item->get_height() / 2}, Root::instance());
  return CreateImmediately(at, txt, fontSize, tweenDuration, duration, fadeOutDuration, height, right);
}

Wnd_PublicTips* Wnd_PublicTips::CreateImmediately(Vec2 pos, const Str& txt, int fontSize, float tweenDuration,
                                                  float duration, float fadeOutDuration, float height, float right) {
  auto tip = make<Wnd_PublicTips>();
  tip->_tweenDuration = tweenDuration;
  // Durations become points on the tip's clock: 0.5, 0.5 and 0.3 end the glide at 0.5, the stay at
  // 1.0 and the fade at 1.3.
  tip->_stopTime = tweenDuration + duration;
  tip->_fadeOutTime = tip->_stopTime + fadeOutDuration;
  tip->start_ = pos;
  // A positive height moves the tip up: from y 440 with height 100 it glides to 340.
  tip->_target = pos + Vec2{right, -height};
  // Showing comes first because OnInit makes UIInfo, which the next lines use.
  tip->Show();
  tip->set_name(txt);  // several can be there at once
  tip->UIInfo->notice()->set_fontSize(fontSize);
  tip->UIInfo->notice()->set_text(txt);
  // Placed only after the font size and text are set, since moveTo centres by the size they give.
  tip->moveTo(pos);
  Wnd_GameMain::AddTopTipWin(tip);
  return tip;
}

void Wnd_PublicTips::PopupToCenterWaitSimple(const Str& txt, float duration) {
  PopupToCenterWait({0, 100}, txt, 20, 0.5f, duration, 0.3f, {}, 100);
}

void Wnd_PublicTips::PopupToCenterWait(Vec2 offset, const Str& txt, int fontSize, float tweenDuration, float duration,
                                       float fadeOutDuration, const Created& onCreate, float height, float right) {
  // An empty text takes no turn in the queue, and onCreate is not called for it.
  if (txt.empty()) return;
  WaitAndCreate(fromMiddle(offset), txt, fontSize, tweenDuration, duration, fadeOutDuration, height, right, onCreate);
}

void Wnd_PublicTips::WaitAndCreate(Vec2 pos, const Str& txt, int fontSize, float tweenDuration, float duration,
                                   float fadeOutDuration, float height, float right, const Created& onCreate) {
  // Everything is captured by value, because a queued tip may be made long after this call has
  // returned. Whether a script is acting is noted now and applied again when the tip is made,
  // since by then another tip's finish() is running.
  Action<> create = [=, ofScript = ScriptActs::now()] {
    const ScriptActs same(ofScript || ScriptActs::now());
    auto tip = CreateImmediately(pos, txt, fontSize, tweenDuration, duration, fadeOutDuration, height, right);
    // isOnPopup makes later requests wait, and queued_ marks the tip that must give the turn back.
    // Both are set before onCreate runs, so a request made there is queued behind this tip.
    tip->queued_ = isOnPopup = true;
    if (onCreate) onCreate(tip);
  };
  if (isOnPopup)
    popupQueue.push_back(create);
  else
    create();
}

Wnd_PublicTips* Wnd_PublicTips::SetFontColor(const Color& color) {
  UIInfo->notice()->set_color(color);
  return this;
}

Wnd_PublicTips* Wnd_PublicTips::SetBackgroundColor(const Color& color) {
  UIInfo->background()->set_color(color);
  return this;
}

Wnd_PublicTips* Wnd_PublicTips::SetBold(bool value) {
  UIInfo->notice()->set_bold(value);
  return this;
}

Wnd_PublicTips* Wnd_PublicTips::SetOnClick(const Action<>& cb) {
  // OnInit makes tips untouchable, so this has to be undone before a click can arrive.
  set_touchable(true);
  UIInfo->onClick().set([cb] { cb(); });
  return this;
}

Wnd_PublicTips* Wnd_PublicTips::SetOnTop(const Action<>& _event) {
  onTop = _event;
  return this;
}

// The content is no content pane, which would stop it from growing with its text.
void Wnd_PublicTips::OnInit() {
  bringToFontOnClick = false;
  set_touchable(false);
  UIInfo = UI::InGame::UI_PublicTips::CreateInstance();
  setSize(720, 0);  // room for the text
  addChild(UIInfo);
  // This list holds a counted reference, which keeps the tip alive until OnHide takes it out.
  allTips.Add(this);
}

void Wnd_PublicTips::moveTo(Vec2 middle) {
  auto root = Root::instance();
  Vec2 size{UIInfo->get_width(), UIInfo->get_height()};
  // Keeps the tip within the root, on whole coordinates. With a root 1920 wide and a tip of 200, a
  // middle at 1900 asks for a left edge at 1800 and gets 1720. A tip larger than the root starts
  // at 0.
  auto inside = [](float at, float room) { return std::round(std::max(0.f, std::min(at, room))); };
  setPosition(inside(middle.x - size.x / 2, root->get_width() - size.x),
              inside(middle.y - size.y / 2, root->get_height() - size.y));
}

void Wnd_PublicTips::OnUpdate() {
  // Hiding removes the tip from allTips, perhaps its last reference; this one keeps it alive until
  // the method returns.
  Ref<Wnd_PublicTips> held = this;
  if (timer < _tweenDuration) {
    // With a glide of 0.5, a timer of 0.25 gives the halfway point. A glide of 0 skips this
    // branch, so nothing is divided by zero.
    moveTo(start_ + (_target - start_) * (timer / _tweenDuration));
  } else if (timer < _stopTime) {
    if (onTop) onTop();
    // Repeated during the stay, so that the tip is centred again if its size or the root's
    // changes.
    moveTo(_target);
  } else if (timer < _fadeOutTime) {
    // With a stay that ends at 1.0 and a fade at 1.3, a timer of 1.15 gives an alpha of 0.5.
    // Without a fade both times are equal and this branch is not reached.
    set_alpha((_fadeOutTime - timer) / (_fadeOutTime - _stopTime));
  } else {
    return finish();
  }
  // wait stops the clock in any phase; the replay can stop it only once the glide is over.
  bool stays = wait || (timer >= _tweenDuration && replayGoesOnIn(this));
  if (!stays) timer += Engine::Time::readingDelta();
}

void Wnd_PublicTips::finish() {
  // Cleared before Hide, else OnHide would take this for an early end and empty the queue.
  const bool handsOver = std::exchange(queued_, false);
  Hide();
  if (!handsOver) return;
  isOnPopup = false;
  if (!HasNext()) return;
  // Copied out before the pop destroys it, and popped before it runs, because its onCreate may add
  // to the queue.
  Action<> next = popupQueue.front();
  popupQueue.pop_front();
  next();
}

// A queued tip is hidden before its end when the scene changes; those behind it belong to the old scene too.
void Wnd_PublicTips::OnHide() {
  Ref<Wnd_PublicTips> held = this;
  if (queued_) {
    isOnPopup = false;
    popupQueue.clear();
  }
  // Drops both callbacks, so that a hidden tip doesn't keep alive what they captured.
  onTop = {};
  UIInfo->onClick().clear();
  Wnd_GameMain::RemoveTopTipWin(this);
  allTips.Remove(this);
}

}  // namespace Tolvaran

#include "ui/windows/tips/wnd_public_tips.inc"
