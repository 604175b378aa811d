/*
 * Fetches a notice from the web and keeps track of whether it has been read. CheckNewNotice only
 * compares the answer with the stored mark and sends the badge event. Opening the window fetches
 * again, shows the paragraphs, stores the new mark and clears the badge. Both ways use
 * askForNotice and markOf, so their marks are comparable.
 */
#include "ui/windows/notices/wnd_notice.h"

#include "assets/tf_mgr.h"
#include "core/text/name_hash.h"
#include "engine/app/preferences.h"
#include "engine/web/web.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "online/dwy_event_mgr.h"
#include "online/enums/ui_event.h"
#include "ui/windows/notices/paragraphs.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

using Engine::Web;
using Engine::WebRequest;

namespace {

constexpr const char* LastRead = "Player_Notice";

// Returns right after sending: callers must wait for done before they read the answer.
Ref<WebRequest> askForNotice() {
  constexpr int PatienceSeconds = 5;
  constexpr size_t LongestNotice = 1 << 18;
  bool isChinese = TFMgr::Instance->get_Language() == "cn";
  Ref request = make<WebRequest>();
  // Every language but "cn" gets the "[EN]" file; the brackets are escaped for use in a URL.
  request->url =
      GEnv::NoticeAddress.str() + "/Notice/" + (isChinese ? "" : Web::escaped("[EN]")) + "notice_android.txt";
  request->timeout = PatienceSeconds;
  request->longest = LongestNotice;
  Web::send(request);
  return request;
}

// A short number to keep in the preferences in place of the whole text.
std::string markOf(const std::string& notice) { return std::to_string(nameHash(notice)); }

void showBadge(bool isNew) { DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::OnBadgeUpdate, {isNew}); }

}  // namespace

Task<> Wnd_Notice::CheckNewNotice() {
  if (GEnv::NoticeAddress.empty()) co_return;
  Ref request = askForNotice();
  co_await Until([&] { return request->done; });
  // A failed or empty answer also sends an event, with false.
  showBadge(!request->failed() && !request->answer.empty() &&
            markOf(request->answer) != Engine::Preferences::getText(LastRead));
}

void Wnd_Notice::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  set_modal(true);
}

void Wnd_Notice::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  GameWatch::Instance()->PlayUIAudio("Sound/UI/Story");
  CenterOn(Root::instance(), true);
  GameWatch::Instance()->StartMonoCoroutine(GetUpdateAndNotice());
}

Task<> Wnd_Notice::GetUpdateAndNotice() {
  enum { Shown, Waiting, Failed };
  Ref keep = this;
  UIInfo->m_InWait->set_selectedIndex(Waiting);
  Ref request = askForNotice();
  co_await Until([&] { return request->done; });
  // A failure leaves the stored mark alone, so an unread notice still counts as new at the next
  // check.
  if (request->failed()) co_return UIInfo->m_InWait->set_selectedIndex(Failed);
  SetNoticeText(request->answer);
  Engine::Preferences::set(LastRead, markOf(request->answer));
  Engine::Preferences::save();
  showBadge(false);
  UIInfo->m_InWait->set_selectedIndex(Shown);
}

void Wnd_Notice::SetNoticeText(const Str& txt) { updatetxtarray = showParagraphs(UIInfo->noticeText(), txt); }

}  // namespace Tolvaran

#include "ui/windows/notices/wnd_notice.inc"
