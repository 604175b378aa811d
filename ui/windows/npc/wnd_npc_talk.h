#pragma once
#include "ui/bindings/UI_WindowNpcTalk.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/hud/reply_keys.h"

namespace Tolvaran {

class StoryLuaHelper;

// A story told as a talk: the player replies once, hears the answer and says goodbye. Each talk has its own window.
class Wnd_NpcTalk : public WindowEx<UI::InGame::UI_WindowNpcTalk> {
  GAME_CLASS(Wnd_NpcTalk)
 public:
  // `cb` hears a place in names, of which empty ones are not shown. If it answers nothing, the talk is over.
  static Wnd_NpcTalk* Select(const Str& title, const Str& desc, const Fn<Str(int)>& cb = {},
                             const List<Str>& names = {}, StoryLuaHelper* storyhelper = nullptr, Npc* npc = nullptr);

  HIDDEN static bool isOpen();  // any of them

  List<Ref<WindowPart>> GetParts() override { return {Ref<WindowPart>(new WndPart_SystemPause)}; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void reply(int position);

  Fn<Str(int)> CallBack;
  List<Str> selectlist;
  Str speaker_, desc;
  Ref<StoryLuaHelper> story_;  // scripts know it while they answer
  bool canBeLeft_ = false;     // by a reply of its own
  float wait = 0;              // real seconds until the replies can be clicked
  ReplyKeys keys_;
};

}  // namespace Tolvaran
