#pragma once
// Short notices that glide, stay a moment and fade, in real time and in front of all windows.
//   Wnd_PublicTips::PopupToCheterSimple(TFMgr::Get("请先选择目标!"));
#include <deque>

#include "ui/bindings/UI_PublicTips.h"
#include "ui/framework/window.h"

namespace Tolvaran {

class Wnd_PublicTips : public Window {
  GAME_CLASS(Wnd_PublicTips)
 public:
  using Created = Action<Wnd_PublicTips*>;

  static inline List<Ref<Wnd_PublicTips>> allTips = List<Ref<Wnd_PublicTips>>::make();
  Ref<UI::InGame::UI_PublicTips> UIInfo;
  bool wait = false;  // its time stands still

  // Shown at once. Places are those of the tip's middle; an offset from the screen's middle counts upwards.
  static Wnd_PublicTips* PopupToCheterSimple(const Str& txt);
  static Wnd_PublicTips* PopupToCenter(Vec2 offset, const Str& txt, int fontSize, float tweenDuration, float duration,
                                       float fadeOutDuration, float height = 0, float right = 0);
  static Wnd_PublicTips* Popup(Element* item, Vec2 offset, const Str& txt, int fontSize, float tweenDuration,
                               float duration, float fadeOutDuration, float height = 0, float right = 0);
  static Wnd_PublicTips* CreateImmediately(Vec2 pos, const Str& txt, int fontSize, float tweenDuration, float duration,
                                           float fadeOutDuration, float height = 0, float right = 0);

  // Shown one after the other.
  static void PopupToCenterWaitSimple(const Str& txt, float duration = 1);
  static void PopupToCenterWait(Vec2 offset, const Str& txt, int fontSize, float tweenDuration, float duration,
                                float fadeOutDuration, const Created& onCreate = {}, float height = 0, float right = 0);
  static void WaitAndCreate(Vec2 pos, const Str& txt, int fontSize, float tweenDuration, float duration,
                            float fadeOutDuration, float height = 0, float right = 0, const Created& onCreate = {});
  static bool HasNext() { return !popupQueue.empty(); }

  Wnd_PublicTips* SetFontColor(const Color& color);
  Wnd_PublicTips* SetBackgroundColor(const Color& color);
  Wnd_PublicTips* SetBold(bool value);
  Wnd_PublicTips* SetOnClick(const Action<>& cb);
  Wnd_PublicTips* SetOnTop(const Action<>& _event);  // runs in each frame of the stay
  HIDDEN void finish();                              // the next one that waits follows

  void OnInit() override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void moveTo(Vec2 middle);

  static inline std::deque<Action<>> popupQueue;
  static inline bool isOnPopup = false;

  float timer = 0, _tweenDuration = 0, _stopTime = 0, _fadeOutTime = 0;
  Vec2 start_, _target;
  Action<> onTop;
  bool queued_ = false;
};

}  // namespace Tolvaran
