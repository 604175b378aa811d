#include "ui/windows/hud/wnd_story_select.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_skill_type.h"
#include "engine/app/guarded.h"
#include "game/define/game_define.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/story_lua_helper.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/life_skills.h"
#include "online/comments/comment_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "ui/bindings/UI_Bntkey.h"
#include "ui/bindings/UI_Button_NpcData.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt_StorySelect.h"
#include "ui/framework/show_window.h"
#include "ui/framework/system_pause.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/hud/story_rounds.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/npc/wnd_npc_talk.h"
#include "ui/windows/wnd_message.h"
#include "uikit/list_view.h"
#include "uikit/root.h"
#include "uikit/scroll_pane.h"
#include "uikit/text_field.h"

namespace Tolvaran {

using UI::InGame::UI_WndBnt_StorySelect;

Window* Wnd_StorySelect::Select(const Str& title, const Str& desc, const Fn<Str(int)>& cb, const List<Str>& names,
                                StoryLuaHelper* storyhelper, Npc* npc, bool talk, const Action<>& hideback) {
  if (talk) return Wnd_NpcTalk::Select(title, desc, cb, names, storyhelper, npc);
  auto window = new Wnd_StorySelect;
  window->title = title;
  window->desc = desc;
  window->CallBack = cb;
  window->selectlist = names;
  window->HideBack = hideback;
  window->fromnpc = npc;
  window->story_ = storyhelper;
  window->canBeLeft_ = StoryRounds::areEndless(title, desc, names);
  window->ShowOrUpdate();
  Newest = window;
  return window;
}

void Wnd_StorySelect::OnInit() {
  UIInfo = UI::InGame::UI_WindowStory::CreateInstance();
  set_contentPane(UIInfo);
  UIInfo->m_selection->onClickItem().add([this](UI::Event* event) {
    const int answer = int(as<UI::Element>(event->data.toObject())->get_data().toWhole());
    answer == StoryRounds::Leaves ? Hide() : ClickIndex(answer);
  });
  UIInfo->m_jump->set_visible(false);
  UIInfo->m_playerinfo->onClick().add([this] {
    showWindow<Wnd_NpcInfo>(fromnpc, 0)->set_modal(true);  // what lies below the story stays out of reach
  });
  SetPerson(fromnpc);
  CenterOn(Root::instance());
}

static Wnd_StorySelect* topStory() {
  auto root = Root::instance();
  for (int i = root->get_childCount() - 1; i >= 0; --i)
    if (auto story = as<Wnd_StorySelect>(root->getChildAt(i))) return story;
  return nullptr;
}

void Wnd_StorySelect::afterwards(const Action<>& act) {
  auto story = topStory();
  if (!story) return act();
  story->HideBack += [act] { afterwards(act); };  // an answer may have led to the next
}

// Answers say which ability they take.
static Str abilitiesOf(Npc& npc) {
  auto& own = *npc.PropertyMgr;
  const float values[] = {own.get_Perception(), own.get_Physique(), own.get_Charisma(), own.get_Intelligence(),
                          own.get_Luck()};
  Str text = npc.GetName();
  for (int i = 0; i < int(std::size(values)); ++i)
    text += formatText("\n{0} {1:F1}", GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i)), values[i]);
  text += "\n";
  for (auto kind : LifeSkills)
    if (int level = own.SkillData->GetSkillLevel(kind); level > 0)
      text += formatText("\n{0} {1}", GameDefine::GetSkillName(kind, npc.get_IsDisciple()), level);
  return text;
}

void Wnd_StorySelect::SetPerson(Npc* npc) {
  fromnpc = npc;
  UIInfo->m_playerinfo->set_tooltip(npc ? abilitiesOf(*npc) : Str());
  UIInfo->m_playerinfo->set_visible(npc);
  UIInfo->m_who->set_visible(npc);
  if (npc) UIInfo->m_who->set_text(npc->GetName());
}

void Wnd_StorySelect::SetTarget(int key) {
  constexpr float Glass = 0.15f;  // what is looked at stands behind the window
  UIInfo->m_jump->set_visible(key > 0);
  UIInfo->m_jump->onClick().set([this, key] {
    Stage::Get().LookAt(key);
    UIInfo->set_alpha(Glass);
  });
  UIInfo->m_jump->onRollOut().set([this] { UIInfo->set_alpha(1); });
}

void Wnd_StorySelect::SetDesc(const Str& ndesc, const Str& ntitle) {
  if (!ntitle.empty()) UIInfo->m_frame->set_text(ntitle);
  if (!ndesc.empty()) showText(ndesc);
}

void Wnd_StorySelect::showText(const Str& text) {
  enum Size { Long, Short, WholePage };
  constexpr float ShortText = 106, LongText = 240;
  UIInfo->m_desc->set_text(text);
  auto field = as<UI::TextField>(UIInfo->m_desc->getChild("title"));
  const float height = field ? field->get_textHeight() : LongText;
  UIInfo->m_Short->set_selectedIndex(height <= ShortText ? Short : height <= LongText ? Long : WholePage);
}

void Wnd_StorySelect::SetSizeName(const Str& first, const Str& second) {
  UIInfo->m_Mode->set_selectedIndex(1);
  UIInfo->firstName()->set_text(first);
  UIInfo->secondName()->set_text(second);
}

void Wnd_StorySelect::SetStock(const Str& text) {
  UIInfo->m_stock->set_text(text);
  UIInfo->m_stock->set_visible(!text.empty());
}

// Only stories of the handbook have one.
static Ref<CommentUIDef> topicOf(const Str& title) {
  for (auto& [id, story] : AllIllustratedHandMgr::m_mapstory)
    if (story->displayname == title)
      return CommentMgr::GenCommentUIDef(CommentSecondaryUITypes::MapStory, story->name, title, story->desc);
  return nullptr;
}

void Wnd_StorySelect::OnShowUpdate(const Objects&) {
  if (!World::Instance) return HideImmediately();
  const bool opens = !std::exchange(pause, true);
  if (opens) SystemPause::hold();
  if (opens) question_ = Wnd_Message::inFront();
  if (opens && Root::instance()->get_hasModalWindow()) set_modal(true);  // else it would lie behind that window
  BringToFront();
  UIInfo->m_frame->set_text(title);
  showText(desc);
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, topicOf(title), get_modal());
  auto pane = UIInfo->m_desc->get_scrollPane();
  if (pane && pane->get_contentHeight() > 0) pane->scrollBottom(/*animated=*/true);
  showChoices();
  place(opens);
  keys_.open(*UIInfo->m_selection, wait);
  GameWatch::Instance()->PlayUIAudio("Sound/UI/Story");
  if (UILogicMgr::Instance) UILogicMgr::Instance->ToDefaultMode();
}

void Wnd_StorySelect::showChoices() {
  auto list = UIInfo->m_selection;
  list->removeChildrenToPool();
  if (std::all_of(selectlist.begin(), selectlist.end(), [](const Str& name) { return name.empty(); }))
    selectlist = List<Str>{TFMgr::Get("知道了")};
  auto offer = [list](const Str& title, int answer) {
    auto item = as<UI_WndBnt_StorySelect>(list->addItemFromPool());
    item->permitted = true;  // a story waits for its answer, also in a lesson
    item->set_name(std::to_string(answer + 1));
    item->set_title(title);
    item->set_data(answer);
    item->keyCap()->set_text(formatText("{0}", list->get_childCount()));
    item->waitGauge()->set_fillAmount(0);
  };
  for (int i = 0; i < selectlist.Count(); ++i)
    if (!selectlist[i].empty()) offer(selectlist[i], i);
  if (CallBack && canBeLeft_ && list->get_childCount() == 1) offer(TFMgr::Get("离开"), StoryRounds::Leaves);
  list->resizeToFit();
  UIInfo->m_leaveHint->set_visible(list->get_childCount() > 1);
}

// A single answer has the same place in every story, however long its text is; of several, the middle one has it.
// What follows an answer is confirmed where the first one stood.
void Wnd_StorySelect::place(bool opens) {
  constexpr float AnswersAt = 0.625f, Highest = 30;  // a share of the screen; units
  auto& list = *UIInfo->m_selection;
  const float others = list.get_height() * (1 - 1 / float(std::max(1, list.get_childCount())));
  if (opens) firstAnswer_ = Root::instance()->get_height() * AnswersAt - others / 2;
  set_y(std::trunc(std::max(Highest, firstAnswer_ - list.get_y())));
}

// --- Answers

void Wnd_StorySelect::ClickIndex(int index) {
  Ref<Wnd_StorySelect> held = this;
  const Str answer = StoryRounds::answer(story_, std::exchange(CallBack, {}), index);
  if (answer.empty()) return Close();
  desc = formatText("{0}\n\n<font color=#D06508>{1}</font>", desc, answer);
  selectlist = {};
  ShowOrUpdate();
}

// Of several answers Esc gives none. A key that was meant for what stood there before does nothing; a decision that is
// gone never comes back, so it takes longer until Esc means that.
void Wnd_StorySelect::Esc() {
  if (!hearsEsc()) return;
  hasOneAnswer() ? UIInfo->m_selection->clickItem(0) : Hide();
}

bool Wnd_StorySelect::hearsEsc() const {
  constexpr float Longer = 1;
  return UIInfo && wait <= (hasOneAnswer() ? 0 : -Longer);
}

bool Wnd_StorySelect::hasOneAnswer() const {
  return UIInfo->m_selection->get_childCount() == 1 && GameWatch::Instance()->LoadTeachKey.empty();
}

void Wnd_StorySelect::Close() {
  Ref<Wnd_StorySelect> held = this;
  HideImmediately();
  Dispose();
}

void Wnd_StorySelect::OnHide() {
  CallBack = {};  // a story that was left doesn't wait any more
  if (auto hidden = std::exchange(HideBack, {})) Engine::guarded("the end of a story", [&] { hidden(); });
  if (Newest == this) Newest = nullptr;
  // The last story decides what lasts, also if it is left without an answer.
  if (!Newest && !Wnd_NpcTalk::isOpen() && World::Instance) MapStoryMgr::EndRecordReroll(true);
  if (std::exchange(pause, false)) SystemPause::release();
}

void Wnd_StorySelect::OnUpdate() {
  Window::OnUpdate();
  if (!UIInfo || !get_isShowing()) return;
  // Stories are read one after the other, and after the questions that were there first or followed from their answers.
  if (question_ && !question_->get_isShowing()) question_ = Wnd_Message::inFront();
  const bool later = topStory() != this || question_;
  UIInfo->set_visible(!later);
  if (later) keys_.open(*UIInfo->m_selection, wait);
  ReplyKeys::keepWaiting(*UIInfo->m_selection, wait);
  auto screen = Wnd_GameMain::get_Ready();
  const bool isFirst = screen && screen->LastWin == this;
  // A click that was meant for what stood there before brings no other window over the story.
  if (wait > 0 && !later && !isFirst && screen && screen->LastWin) BringToFront();
  if (wait > 0 || !isFirst) return;
  keys_.step(*UIInfo->m_selection);
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_story_select.inc"
