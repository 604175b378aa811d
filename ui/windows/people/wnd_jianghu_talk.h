#pragma once
#include "ui/bindings/UI_WindowJianghuStoryTalk.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "world/people/conversation.h"

namespace Tolvaran {

class LuaTable;
class NpcRolepaintUI;

// Shows a Conversation: he on the left, ours on the right, and between them what they say, typed letter by letter.
// Scripts add actions of their own (Scripts/jianghu/talk_actions.lua), which use what is public here.
class Wnd_JianghuTalk : public SingletonWindowEx<Wnd_JianghuTalk, UI::InGame::UI_WindowJianghuStoryTalk>,
                        public IEscOverride {
  GAME_CLASS(Wnd_JianghuTalk)
 public:
  using Hook = Action<Npc*, Npc*>;

  Ref<Conversation> talk;
  Str Txt;  // the present exchange with its results
  Str CurTalkActionName;

  HIDDEN static void opensWith(Npc* target, Npc* player, int kind);
  UI::InGame::UI_WindowJianghuStoryTalk* get_UIInfo() const { return UIInfo; }
  void Talk(Npc* leftnpc, Npc* rightnpc) { Conversation::open(Conversation::Plain, leftnpc, rightnpc); }
  void LingHunKaowen(Npc* leftnpc, Npc* rightnpc) { Conversation::open(Conversation::Soul, leftnpc, rightnpc); }
  void GodQuanhua(Npc* leftnpc, Npc* rightnpc) { Conversation::open(Conversation::Conversion, leftnpc, rightnpc); }
  void ZhulongSP(Npc* leftnpc, Npc* rightnpc) { Conversation::open(Conversation::Dragon, leftnpc, rightnpc); }

  void SetTxt(const Str& t, const Hook& cb = {});  // `cb` hears of target and player when it has been typed
  void AddTalkData(OrNull<JianghuTalkData> data, int tseed = 0, const Str& txt = {}, int type = 0);
  void AddRsLine(const Str& rs, bool after = false);
  void Test(const Str& tag);
  void Click();
  void Esc() override;
  static bool UnLockNpcDataKnow(int lseed, g_emJHNpcDataType t);

  // --- Actions (wnd_jianghu_talk_actions.cpp) ---
  void Gift();
  void Invite();
  void SelectBagItem(const Action<ItemThing*>& cb, const Str& title = {}, const List<Str>& just = {});
  void SelectBagItemLua(const Action<Npc*, Npc*, ItemThing*>& cb);
  // Buttons {title, tip} in place of the actions; `cb` hears of player, target and the button's key.
  void SetTempBntLua(OrNull<LuaTable> bnts, const Action<Npc*, Npc*, int>& cb);
  void ExitTempAction() { UpdateActions(); }

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  static constexpr int ActionsPage = 3;  // the other pages are the kinds of conversation

  void begin(Conversation::Kind kind);
  void append(const Str& result);
  void GoNextIndex();
  void showTyped();
  void FinishShow();
  void UpdateBnt();
  void UpdateFavour();

  void chooseTopic(void (Conversation::*talkAbout)(SelectTargetData*, const Str&), bool toConvert);
  void SpecialAction();
  void UpdateActions();
  void DoTalkAction(const Str& name);
  void leaveActions();
  void addButton(const Str& title, const Str& tip, const Action<>& click);
  void pickItem(const Action<ItemThing*>& cb, const Str& title, const List<Str>& just, const Str& refusal);

  Ref<NpcRolepaintUI> leftR, rightR;
  Hook TxtFinishCB;
  size_t index = 0;  // bytes of Txt that are shown
  bool typing_ = false;
  bool scriptsButtons_ = false;
  EventWatch events_;
};

}  // namespace Tolvaran
