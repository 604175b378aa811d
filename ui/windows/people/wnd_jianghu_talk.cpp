/*
 * Puts a Conversation on the screen: clicks are passed on to it, and what it says is typed out
 * letter by letter. OnShowUpdate() creates the Conversation and ties its `spoken` to SetTxt() and
 * its `noted` to append(). OnUpdate() then uncovers the text until FinishShow() runs the waiting
 * callback and either brings the buttons up to date or hides the window. Txt, index and typing_
 * together are the state of the typing. `talk` is null while the window is hidden, so what scripts
 * and events may call checks it first.
 */
#include "ui/windows/people/wnd_jianghu_talk.h"

#include "core/object/values_as.h"
#include "game/enums/event.h"
#include "npc/npc.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_mgr.h"
#include "ui/bindings/UI_NormalSlider_favour.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_RichText_JianghuTalk.h"
#include "ui/bindings/UI_bnt_talkaction.h"
#include "ui/framework/opened_with.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/panels/texts.h"
#include "uikit/scroll_pane.h"
#include "world/people/people_ids.h"

namespace Tolvaran {

namespace {

// Pages of m_Level. The first four follow from the favour in UpdateBnt(); Typing replaces them
// while a text is running.
enum Level { Stranger, Cool, Warm, Close, Typing };

// A greyed button still tells why it is.
void onActiveClick(Element& button, const std::function<void()>& act) {
  // Greyed is looked up at the click, not here, because UpdateBnt() changes it long after the
  // handler was added.
  button.onClick().add([&button, act] {
    if (!button.get_greyed()) act();
  });
}

}  // namespace

// Handlers are attached once for the life of the window and look up `talk` when they run, so they
// serve each later conversation as well.
void Wnd_JianghuTalk::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  leftR = new NpcRolepaintUI(ui.m_leftNpcRP);
  rightR = new NpcRolepaintUI(ui.m_rightNpcRP);
  leftR->set_Contrary(true);
  onActiveClick(*ui.chatButton(), [this] { talk->JustTalk(); });
  onActiveClick(*ui.topicButton(), [this] { chooseTopic(&Conversation::TalkAbout, false); });
  onActiveClick(*ui.closeButton(), [this] { talk->say("Close"); });
  onActiveClick(*ui.specialButton(), [this] { SpecialAction(); });
  onActiveClick(*ui.actionsButton(), [this] { UpdateActions(); });
  // The event tells of any person's favour, so the seed is compared with the one being talked to.
  // Events come in only between events_.start() in OnShowUpdate() and events_.stop() in OnHide().
  events_.add(g_emEvent::JianghuNpcFavourChange, [this](Thing*, const List<Value>& objs) {
    auto [seed, change] = valuesAs<int, float>(objs);
    if (talk && seed == talk->targetseed) talk->noteFavourChange(change);
  });
  events_.add(g_emEvent::JiangTalkNewLine, [this](Thing*, const List<Value>& objs) { AddRsLine(objs[0].toText()); });
  set_closeButton(ui.leaveButton());
  set_modal(true);
  CenterOn(Root::instance());
}

void Wnd_JianghuTalk::OnShowUpdate(const Objects& objs) {
  constexpr int HelpOnTalks = 52;
  SingletonWindowEx::OnShowUpdate(objs);
  // Target, player and kind are all needed to open a conversation.
  if (objs.Count() < 3) return Hide();
  auto& ui = *UIInfo;
  auto [target, player, kind] = openedWith<Wnd_JianghuTalk>(objs);
  talk = new Conversation(target, player);
  talk->spoken = [this](Str text) { SetTxt(text); };
  talk->noted = [this](Str result) { append(result); };
  Txt = "";
  index = 0;
  typing_ = false;
  TxtFinishCB = {};
  showTyped();
  leftR->SetNpc(talk->target);
  rightR->SetNpc(talk->player);
  ui.m_leftNpcName->set_text(talk->target->GetName());
  ui.m_rightNpcName->set_text(talk->player->GetName());
  ui.fate()->set_text(tr("缘分：{0:P0}", JianghuMgr::Instance->GetFateBetween(talk->player, talk->target)));
  // A click anywhere hurries the typing. OnHide() takes the handler off again, or it would be
  // added once more with each showing.
  Root::instance()->onClick().add(this, &Wnd_JianghuTalk::Click);
  events_.start();
  UpdateBnt();
  UpdateFavour();
  UILogicMgr::Instance->ShowMiniHelp(HelpOnTalks);
  AchievementMgr::unlock(AchievementId::FirstTalk);
  AchievementMgr::count(g_emAchievementCountKind::TalkWith);
  AchievementMgr::count(g_emAchievementCountKind::TalkWithPlus);
  // Comes last because it may already speak: the resets above would wipe out a text set by
  // SetTxt().
  begin(Conversation::Kind(kind));
}

// The kind doubles as the page of m_Mode, from which SpecialAction() reads it back. A target with
// a seed below 1 can be neither questioned nor converted, so he gets a refusal and a disabled
// button; the dragon is exempt.
void Wnd_JianghuTalk::begin(Conversation::Kind kind) {
  auto& special = *UIInfo->specialButton();
  bool soul = kind == Conversation::Soul, dragon = kind == Conversation::Dragon;
  UIInfo->m_Mode->set_selectedIndex(kind);
  special.set_tooltip(tr(dragon ? "烛龙想要祈福硬币" : soul ? "拷问这个角色" : "劝化这个角色"));
  special.set_enabled(dragon || talk->targetseed > 0);
  if (dragon)
    talk->say("ZhuLongChat");
  else if (kind != Conversation::Plain && talk->targetseed < 1)
    SetTxt(tr(soul ? "此人灵魂特殊，无法拷问。" : "此人灵魂特殊，无法劝化。"));
  else if (kind != Conversation::Plain)
    JianghuMgr::Instance->meet(talk->targetseed);  // or he could not be chosen as a topic
}

void Wnd_JianghuTalk::OnHide() {
  Root::instance()->onClick().remove(this, &Wnd_JianghuTalk::Click);
  events_.stop();
  // Pickers opened from the talk hold the Conversation and may outlive this showing. With the
  // callbacks emptied, a late answer no longer writes into the window.
  if (talk) talk->spoken = talk->noted = {};
  talk = nullptr;
  TxtFinishCB = {};
  CurTalkActionName = {};
  typing_ = false;
  UIInfo->choices()->removeChildrenToPool();
  leftR->SetNpc(nullptr);
  rightR->SetNpc(nullptr);
  SingletonWindowEx::OnHide();
}

void Wnd_JianghuTalk::AddTalkData(JianghuTalkData* data, int tseed, const Str& txt, int type) {
  if (talk) talk->AddTalkData(data, tseed, txt, type);
}
void Wnd_JianghuTalk::AddRsLine(const Str& rs, bool after) {
  if (talk) talk->AddRsLine(rs, after);
}
void Wnd_JianghuTalk::Test(const Str& tag) {
  if (talk) talk->say(tag);
}
bool Wnd_JianghuTalk::UnLockNpcDataKnow(int lseed, g_emJHNpcDataType t) {
  return JianghuMgr::Instance->learn(lseed, t);
}

// Clicks the first of the two buttons that is showing, so Esc takes the same path as the mouse.
// With neither showing it does nothing.
void Wnd_JianghuTalk::Esc() {
  for (auto button : {UIInfo->leaveButton(), UIInfo->closeButton()})
    if (button->get_showing()) return button->click();
}

// --- Typing ---

void Wnd_JianghuTalk::SetTxt(const Str& t, const Hook& cb) {
  // Starts a text from its beginning. A callback still waiting for the former text is replaced
  // without being called.
  if (!talk) return;
  Txt = t;
  index = 0;
  TxtFinishCB = cb;
  typing_ = true;
  UIInfo->m_Level->set_selectedIndex(Typing);
}

void Wnd_JianghuTalk::append(const Str& result) {
  Txt = formatText("{0}\n[color=#D06508]·{1}[/color]", Txt, result);
  // Results appear at once. If a text was still being typed, it is thereby complete too, and the
  // next OnUpdate() finishes it.
  index = Txt.sv().size();
  showTyped();
}

void Wnd_JianghuTalk::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (!typing_) return;
  GoNextIndex();
  showTyped();
  if (index == Txt.sv().size()) FinishShow();
}

// One more letter; markup is never shown in part.
void Wnd_JianghuTalk::GoNextIndex() {
  std::string_view text = Txt.sv();
  while (index < text.size() && (text[index] == '[' || text[index] == '<')) {
    size_t end = text.find(text[index] == '[' ? ']' : '>', index);
    // An unclosed bracket is typed like a letter. Without the break, npos + 1 would wrap to 0 and
    // start the text over.
    if (end == text.npos) break;
    index = end + 1;
  }
  // In UTF-8 the later bytes of a letter look like 10xxxxxx. For "[b]好" the tag moves index to 3,
  // the first byte to 4, and the two that follow to 6, so a letter is not cut apart.
  auto continuesLetter = [](char byte) { return (byte & 0xC0) == 0x80; };
  if (index < text.size()) ++index;
  while (index < text.size() && continuesLetter(text[index])) ++index;
}

void Wnd_JianghuTalk::showTyped() {
  UIInfo->m_txt->set_text(Txt.sv().substr(0, index));
  if (auto pane = UIInfo->m_txt->get_scrollPane()) pane->scrollBottom();
}

// At index 0 nothing has been typed yet, so the click that set the text going does not also skip
// it, should it reach the root. Finishing is left to the next OnUpdate().
void Wnd_JianghuTalk::Click() {
  if (!typing_ || index == 0) return;
  index = Txt.sv().size();
  showTyped();
}

void Wnd_JianghuTalk::FinishShow() {
  // The callback may hide the window, which clears `talk`. This reference keeps the conversation
  // alive and shows afterwards whether it is still the current one.
  Ref<Conversation> held = talk;
  typing_ = false;
  // The callback is taken out before it runs, so one that it sets itself through SetTxt() is kept.
  if (auto finished = std::exchange(TxtFinishCB, {})) finished(held->target, held->player);
  if (talk != held || typing_) return;  // the script has gone on to something else
  // False means the conversation is over.
  if (!talk->finishExchange()) return Hide();
  UpdateFavour();
  UpdateBnt();
}

void Wnd_JianghuTalk::UpdateBnt() {
  auto& ui = *UIInfo;
  JHNpcData* known = talk->get_targetdata();
  float favour = known ? known->favour : 0;
  // A stranger counts as 0. So 0 is Stranger, 19 is Cool, 20 and 60 are both Warm, and 61 is
  // Close.
  ui.m_Level->set_selectedIndex(favour == 0 ? Stranger : favour < 20 ? Cool : favour <= 60 ? Warm : Close);
  for (Element* button : {ui.topicButton().get(), ui.actionsButton().get()}) {
    button->set_greyed(!known);
    button->set_tooltip(known ? Str() : tr("素不相识，先聊上几句吧。"));
  }
  if (known) ui.topicButton()->set_tooltip(tr("打听私事要看交情：对方不肯说，好感便会下降。"));
  // Only ever switches off; begin() decides anew for the next conversation.
  if (talk->mustexit) ui.specialButton()->set_enabled(false);
}

void Wnd_JianghuTalk::UpdateFavour() {
  JHNpcData* known = talk->get_targetdata();
  auto& bar = *UIInfo->regardBar();
  // Set before the tooltip, which reads the value back from the bar.
  bar.set_value(known ? known->favour : 0);
  bar.set_tooltip(
      tr("{1:F0}\n{0}对玩家门派的好感度，好感度会影响可以进行的行为和得到的回答。\n在未打开心防时好感度最高为60，"
         "讨论对方的嗜好可以瓦解心防。",
         talk->target->GetName(), bar.get_value()));
  UIInfo->heartLock()->set_visible(!known || known->get_HeartIsLock());
}

}  // namespace Tolvaran

#include "ui/windows/people/wnd_jianghu_talk.inc"
