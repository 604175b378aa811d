#pragma once
#include "ui/bindings/UI_WindowStory.h"
#include "ui/framework/window.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/hud/reply_keys.h"

namespace Tolvaran {

class StoryLuaHelper;
class Wnd_Message;

// A story with what the player may answer to it. The game stands still until it is answered.
class Wnd_StorySelect : public Window, public IEscOverride {
  GAME_CLASS(Wnd_StorySelect)
 public:
  static inline Ref<Wnd_StorySelect> Newest;
  Ref<UI::InGame::UI_WindowStory> UIInfo;

  // The answer is a place in names; empty names are not shown. What cb returns appears below the story. With `talk`, a
  // Wnd_NpcTalk tells it instead.
  static Window* Select(const Str& title, const Str& desc, const Fn<Str(int)>& cb = {}, const List<Str>& names = {},
                        StoryLuaHelper* storyhelper = nullptr, Npc* npc = nullptr, bool talk = false,
                        const Action<>& hideback = {});
  HIDDEN static void afterwards(const Action<>& act);  // once there is no story to be read any more
  void SetPerson(OrNull<Npc> npc);                     // a button then tells about them
  void SetTarget(int key);                             // a button then leads to this cell
  void SetDesc(const Str& ndesc, const Str& ntitle = {});
  void SetSizeName(const Str& first, const Str& second);
  void SetStock(const Str& text);  // what we have of what is asked for
  void ClickIndex(int index);
  void Esc() override;  // answers a story that has one answer only, and leaves others unanswered
  HIDDEN bool hearsEsc() const;
  void Close();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  bool hasOneAnswer() const;
  void showText(const Str& text);
  void showChoices();
  void place(bool opens);

  Fn<Str(int)> CallBack;
  Action<> HideBack;
  List<Str> selectlist;
  Str title, desc;
  Ref<Npc> fromnpc;
  Ref<Wnd_Message> question_;  // which was there before
  Ref<StoryLuaHelper> story_;  // scripts know it while they answer
  bool pause = false;
  bool canBeLeft_ = false;  // by an answer of its own
  float wait = 0;           // real seconds until the choices can be clicked; below 0, since then
  float firstAnswer_ = 0;   // its place on the screen
  ReplyKeys keys_;
};

}  // namespace Tolvaran
