/*
 * Asks whether the player likes the game and, if not content, takes a star rating with a titled
 * suggestion. Each way out stores the time from which the question may come again, overwriting the
 * shorter delay stored when the window opened. Submitting starts two uploads that run on
 * GameWatch, so they go on after the window is hidden.
 */
#include "ui/windows/account/wnd_grade.h"

#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "online/net_mgr.h"
#include "online/player_data_mgr.h"
#include "online/storage/cosxml_tasks.h"
#include "online/user_mgr.h"
#include "ui/bindings/UI_GradeBtn.h"
#include "ui/bindings/UI_GradeStarBtn.h"
#include "ui/bindings/UI_StartGroup.h"
#include "ui/bindings/UI_SubBtn.h"

namespace Tolvaran {

namespace {

constexpr int Day = 24 * 60 * 60;
// In seconds; 3650 days are 315,360,000. askAgainIn() adds these to the current timestamp as int,
// so the sum must stay below 2,147,483,648.
constexpr int ShownAgain = 5 * Day, SubmittedAgain = 15 * Day, CancelledAgain = 30 * Day, ContentAgain = 3650 * Day;
constexpr int MostStars = 5;
enum { Question, Form };

void askAgainIn(int seconds) {
  DwyMiscMgr::Instance()->get_Data()->SetInt("AllowGradeTime", int(NetMgr::getTimeStamp()) + seconds);
}

// Downloads the shared tally, adds one and uploads the whole of it again.
Task<> addToTally(int stars) {
  const std::string key = "Comment/Star.txt";
  Ref download = make<COSXMLByteDownloadTask>(key, false);
  co_await download->Begin();
  // Without the present counts nothing is uploaded, since a fresh tally would overwrite everyone's
  // ratings. Unreadable JSON ends the task for the same reason; only a completed but empty
  // download starts from zero.
  if (download->State != COSXMLTask::Completed) co_return;
  Ref<StarData> tally;
  try {
    if (download->Result && !download->Result->DecryptContent.empty())
      tally = fromJson<StarData>(download->Result->DecryptContent, key);
  } catch (const JsonError& e) { co_return KLog::Err("{0}", e.what()); }
  if (!tally) tally = make<StarData>();
  ++tally->of(stars);
  Ref upload = make<COSXMLByteUploadTask>(key, toJson(tally), false);
  co_await upload->Begin();
}

// Takes its texts by value, because the coroutine outlives the call that started it. The key is
// made of user and title, so a second suggestion with the same title goes to the same key.
Task<> sendSuggestion(Str title, Str text) {
  std::string key = formatText("Comment/Suggestion/{0}_{1}.txt", UserMgr::Instance()->get_UserID(), title);
  Ref upload = make<COSXMLByteUploadTask>(key, text.sv(), false);
  co_await upload->Begin();
  if (upload->State != COSXMLTask::Completed) Stage::Get().ShowMessage(TFMgr::Get("您的建议没能送到。"));
}

}  // namespace

int& StarData::of(int stars) {
  int* counts[] = {&Start1, &Start2, &Start3, &Start4, &Start5};
  // Values out of range go to the nearest end: 0 counts as one star, 7 as five.
  return *counts[std::clamp(stars, 1, MostStars) - 1];
}

void Wnd_Grade::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  set_modal(true);
  info.m_mask->set_visible(true);
  info.m_Good->onClick().add([this] {
    askAgainIn(ContentAgain);
    Hide();
  });
  info.m_CallBack->onClick().add([this] {
    UIInfo->m_Mode->set_selectedIndex(Form);
    rate(0);
  });
  info.m_Cancel->onClick().add(this, &Wnd_Grade::cancel);
  info.m_CancelGrade->onClick().add(this, &Wnd_Grade::cancel);
  info.m_Sub->onClick().add(this, &Wnd_Grade::submit);
  for (int i = 0; i < MostStars; ++i) info.stars()->m_lis->getChildAt(i)->onClick().add([this, i] { rate(i + 1); });
  info.m_Platform->set_selectedIndex(0);
  CenterOn(Root::instance(), true);
}

void Wnd_Grade::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  UIInfo->m_Mode->set_selectedIndex(Question);
  // Stored on opening, so that closing the window without an answer still gives five days of rest.
  askAgainIn(ShownAgain);
}

void Wnd_Grade::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  // Runs on each update, so the notice follows the input: stars are asked for first, and the title
  // only once a star is chosen.
  bool lacksTitle = starCount > 0 && UIInfo->m_inputTitle->get_text().empty();
  UIInfo->notice()->set_text(TFMgr::Get(lacksTitle ? "请输入标题" : "轻点星形以评分"));
}

void Wnd_Grade::rate(int stars) {
  starCount = stars;
  for (int i = 0; i < MostStars; ++i)
    as<UI::InGame::UI_GradeStarBtn>(UIInfo->stars()->m_lis->getChildAt(i))->m_Mode->set_selectedIndex(i < stars);
}

void Wnd_Grade::cancel() {
  askAgainIn(CancelledAgain);
  Hide();
}

void Wnd_Grade::submit() {
  Str title = UIInfo->m_inputTitle->get_text();
  // Without stars or a title nothing is sent, and the window stays open with its animation as the
  // only answer.
  if (starCount == 0 || title.empty()) return UIInfo->m_t1->play();
  auto watch = GameWatch::Instance();
  watch->StartMonoCoroutine(addToTally(starCount));
  watch->StartMonoCoroutine(sendSuggestion(title, UIInfo->m_input->get_text()));
  askAgainIn(SubmittedAgain);
  Hide();
}

}  // namespace Tolvaran

#include "ui/windows/account/wnd_grade.inc"
