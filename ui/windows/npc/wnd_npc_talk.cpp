/*
 * Shows a story text with a list of replies and carries the talk on to its end. Select fills a new
 * window and shows it; a click on an entry leads to reply, which asks the story for an answer,
 * adds it to the text and shows the window again, or closes it when the answer is empty.
 * newestTalk is shared by all talks and names the latest one, which has to tidy up after the story
 * when it hides.
 */
#include "ui/windows/npc/wnd_npc_talk.h"

#include "game/game_watch.h"
#include "game/world.h"
#include "lua/story_lua_helper.h"
#include "npc/npc.h"
#include "story/events/map_story_mgr.h"
#include "ui/bindings/UI_Bntkey.h"
#include "ui/bindings/UI_RichTextHelp.h"
#include "ui/bindings/UI_WndBnt_NpcTalkSelect.h"
#include "ui/windows/hud/story_rounds.h"
#include "ui/windows/hud/top_window.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "uikit/root.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {

constexpr float BelowReplies = 32, AboveTheEdge = 24;

static Ref<Wnd_NpcTalk> newestTalk;  // of those that are open

bool Wnd_NpcTalk::isOpen() { return newestTalk && newestTalk->get_isShowing(); }

Wnd_NpcTalk* Wnd_NpcTalk::Select(const Str& title, const Str& desc, const Fn<Str(int)>& cb, const List<Str>& names,
                                 StoryLuaHelper* storyhelper, Npc*) {
  if (!World::Instance) return nullptr;
  // Without a helper, or when the helper is bound to something other than an NPC, the title falls
  // back to the word for unknown.
  Npc* speaker = storyhelper ? as<Npc>(storyhelper->GetBindThing()) : nullptr;
  auto window = new Wnd_NpcTalk;
  window->speaker_ = speaker ? speaker->GetName() : tr("未知");
  window->desc = desc;
  window->CallBack = cb;
  window->selectlist = names;
  window->story_ = storyhelper;
  window->canBeLeft_ = StoryRounds::areEndless(title, desc, names);
  window->set_modal(true);
  newestTalk = window;
  window->ShowOrUpdate();
  return window;
}

void Wnd_NpcTalk::OnInit() {
  WindowEx::OnInit();
  UIInfo->m_selection->onClickItem().add([this](UI::Event* event) { reply(clickedEntry<Element>(event)->get_data()); });
}

void Wnd_NpcTalk::OnShowUpdate(const Objects& objs) {
  WindowEx::OnShowUpdate(objs);
  auto& ui = *UIInfo;
  BringToFront();
  ui.m_Title->set_text(speaker_);
  ui.m_desc->set_text(desc);
  auto pane = ui.m_desc->get_scrollPane();
  if (pane && pane->get_contentHeight() > 0) pane->scrollBottom(/*animated=*/true);  // measured with the answer in it
  ui.m_selection->removeChildrenToPool();
  // This also holds for an empty list, so a talk without replies, or one that has just been
  // answered, still offers a goodbye.
  if (std::ranges::all_of(selectlist, &Str::empty)) selectlist = List<Str>{tr("再见")};
  auto offer = [&ui](const Str& title, int position) {
    auto item = as<UI::InGame::UI_WndBnt_NpcTalkSelect>(ui.m_selection->addItemFromPool());
    item->set_title(title);
    item->set_data(position);
    // The key follows the visible rows, the data the place in selectlist: {"a", "", "c"} gives
    // keys 1 and 2 with data 0 and 2.
    item->keyCap()->set_text(formatText("{0}", ui.m_selection->get_childCount()));
    item->waitBar()->set_fillAmount(0);
  };
  for (int i = 0; i < selectlist.Count(); ++i)
    if (!selectlist[i].empty()) offer(selectlist[i], i);
  // reply empties CallBack, so this entry is gone once the answer is shown.
  if (CallBack && canBeLeft_) offer(tr("离开"), StoryRounds::Leaves);
  ui.m_selection->resizeToFit();
  // The height depends on the resized list, and the position further down on the new height, so
  // these steps must keep their order.
  ui.set_height(ui.m_selection->get_y() + ui.m_selection->get_height() + BelowReplies);
  keys_.open(*ui.m_selection, wait);
  GameWatch::Instance()->PlayUIAudio("Sound/UI/Story");
  auto screen = Root::instance();
  setPosition(std::trunc((screen->get_width() - ui.get_width()) / 2),
              screen->get_height() - ui.get_height() - AboveTheEdge);
}

void Wnd_NpcTalk::reply(int position) {
  // Hiding clears newestTalk, which may be the last reference, and Dispose still has to run on
  // this window.
  Ref held = this;
  // Taken out before the story is asked, so no later reply can run it a second time.
  auto callback = std::exchange(CallBack, {});
  if (position == StoryRounds::Leaves) callback = {};
  const Str answer = StoryRounds::answer(story_, callback, position);
  if (answer.empty()) {
    HideImmediately();
    return Dispose();
  }
  desc += "\n" + answer;
  selectlist = {};
  ShowOrUpdate();
}

void Wnd_NpcTalk::OnHide() {
  WindowEx::OnHide();
  if (newestTalk != this) return;  // the next one may still ask about the outcome
  Ref held = this;
  newestTalk = nullptr;
  if (!Wnd_StorySelect::Newest && World::Instance) MapStoryMgr::EndRecordReroll(true);
}

void Wnd_NpcTalk::OnUpdate() {
  WindowEx::OnUpdate();
  if (!get_isShowing()) return;
  // The wait runs on under another window, but the reply keys belong to the top window alone.
  ReplyKeys::keepWaiting(*UIInfo->m_selection, wait);
  if (topWindow() == this) keys_.step(*UIInfo->m_selection);
}

}  // namespace Tolvaran

#include "ui/windows/npc/wnd_npc_talk.inc"
