// The count of messages, the newest of them, and the alarm of an attack.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "engine/app/time.h"
#include "game/enums/game_mode.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "story/enums/message_importance_level.h"
#include "story/messages/message_mgr.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_DangerTips.h"
#include "ui/bindings/UI_GameMainMiniBtnList.h"
#include "ui/bindings/UI_MessageWindowBox.h"
#include "ui/bindings/UI_ShowMessageInfo.h"
#include "ui/bindings/UI_info.h"
#include "ui/bindings/UI_panel_Res.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_game_speed_btn.h"
#include "ui/windows/messages/wnd_chain_message_box.h"
#include "ui/windows/messages/wnd_message_box.h"
#include "ui/windows/messages/wnd_normal_message_box.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

// Wires the message counters, the box of news and the attack alarm, and keeps them up to date.
// Counts go from MessageMgr through showMessages to SetMessageCount, and initNews has to run first
// because it creates Messages. The alarm lives in shared fields: set_HasAttacker raises it and
// starts attacktimr, stepAttackers runs that down and lowers it again, and ClickAttacker walks
// through the ids that AddAttackerMsg gathered in OwnerNpc.
void Wnd_GameMain::initNews() {
  UIInfo->messageText()->onClick().add(this, &Wnd_GameMain::ShowMessage);
  UIInfo->dangerAlarm()->onClick().add(this, &Wnd_GameMain::ClickAttacker);
  UIInfo->m_MiniBtns->storiesButton()->onClick().add([] { Wnd_ChainMessageBox::get_Instance()->ShowChainBox(); });
  Messages = new Wnd_MessageBox(UIInfo->m_msg, UIInfo->messageBox());
  // A long list of goods reaches below it.
  UIInfo->setChildIndex(UIInfo->m_resfull, UIInfo->getChildIndex(UIInfo->messageBox()));
  ConstructCommentUI(UIInfo->messageBox()->m_Btn_Comment, {CommentSecondaryUITypes::SystemMessage});
}

void Wnd_GameMain::ShowMessage() {
  auto all = Wnd_NormalMessageBox::get_Instance();
  all->get_isShowing() ? all->Hide() : all->ShowChainBox();
}

// Index 0, 1 and 2 stand for warnings, notices and tips, in the order of the two arrays. From 3
// on, the count is taken as the total and only switches the status page. A negative index is
// ignored.
void Wnd_GameMain::SetMessageCount(int count, int index) {
  auto& info = *UIInfo->messageText();
  UI::TextField* texts[] = {info.warningCount(), info.noticeCount(), info.tipCount()};
  UI::Group* groups[] = {info.warnings(), info.notices(), info.tips()};
  if (index < 0) return;
  if (index < 3) {
    texts[index]->set_text(formatText("{0}", count));
    groups[index]->set_visible(count != 0);
  } else {
    info.m_Status->set_selectedIndex(count == 0);
  }
}

void Wnd_GameMain::showMessages() {
  auto manager = MessageMgr::Instance;
  using Level = Message_ImportanceLevel;
  int warnings = manager->LevelCount.get(Level::Warning), notices = manager->LevelCount.get(Level::Notice),
      tips = manager->LevelCount.get(Level::Tip);
  SetMessageCount(warnings, 0);
  SetMessageCount(notices, 1);
  SetMessageCount(tips, 2);
  // With 2 warnings, no notices and 5 tips the total is 7, so the status goes to page 0. Page 1 is
  // for no messages at all.
  SetMessageCount(warnings + notices + tips, 3);
  Messages->showNews();
  if (auto all = Wnd_NormalMessageBox::shown()) all->UpShow();
}

void Wnd_GameMain::SetChainTxtShow(int count) {
  auto& button = *UIInfo->m_MiniBtns->storiesButton();
  button.set_greyed(!Wnd_ChainMessageBox::hasAny());
  button.m_c1->set_selectedIndex(count > 0);
  // 99 is still written out, and 100 becomes "99+".
  button.count()->set_text(count > 99 ? "99+" : formatText("{0}", count));
}

// --- The alarm

void Wnd_GameMain::set_HasAttacker(int v) {
  constexpr float Stay = 10;
  auto mode = GameWatch::Instance()->Mode;
  // The exchange stands last, so a call turned away by the tests before it leaves hasattacker as
  // it was.
  if (!UIInfo || mode == g_emGameMode::Fight || mode == g_emGameMode::RPG || std::exchange(hasattacker, v) == v) return;
  auto& alarm = *UIInfo->dangerAlarm();
  alarm.set_visible(v > 0);
  attacktimr = v > 0 ? Stay : 0;
  // Forgetting the ids here lets the next alarm start with its own attackers.
  if (v <= 0) return OwnerNpc.Clear();
  alarm.set_text(TFMgr::Get("门派正遭受攻击"));
  alarm.getTransition("t0")->play();
}

void Wnd_GameMain::explainAlarm(const Str& whoAttacks) {
  const Str rest =
      TFMgr::Get("点击前往受攻击之处，再点便去下一处。最后一击过去十秒，这条警报才会消失；极速时，那已是好几个钟头。");
  if (UIInfo) UIInfo->dangerAlarm()->set_tooltip(whoAttacks.empty() ? rest : whoAttacks + "\n" + rest);
}

bool Wnd_GameMain::AddAttackerMsg(const List<int>& thingids) {
  // Tells whether anyone new came in. If 4 and 7 are held, then 7 and 9 add only 9 and give true,
  // while 7 alone gives false.
  int before = OwnerNpc.Count();
  for (int id : thingids)
    if (!OwnerNpc.Contains(id)) OwnerNpc.Add(id);
  return OwnerNpc.Count() > before;
}

// The sign of an attack goes after a while. It waits for a player whom it has just torn out of the top speed.
void Wnd_GameMain::stepAttackers() {
  if (attacktimr <= 0 || (Wnd_GameSpeedBtn::get_SelectTopSpeed() && !MainManager::Instance->get_Runing())) return;
  if ((attacktimr -= Engine::Time::realDelta()) <= 0) set_HasAttacker(0);
}

void Wnd_GameMain::ClickAttacker() {
  auto& logic = *UILogicMgr::Instance;
  // One try for each id held, so the loop ends even if none of them can be found any more.
  for (int tries = OwnerNpc.Count(); tries > 0; --tries) {
    // looknpcnum outlives the click. With three ids and looknpcnum at 2, this click takes the
    // third and leaves 3, and the next one wraps round to the first.
    if (looknpcnum >= OwnerNpc.Count()) looknpcnum = 0;
    Thing* thing = ThingMgr::Instance->FindThingByID(OwnerNpc[looknpcnum++]);
    if (!thing || !thing->IsValid || thing->Key <= 0) continue;
    if (MapCamera::Instance) MapCamera::Instance->turnTo(thing->Key);
    // In another mode the camera still turns, but the selection is left alone.
    if (logic.Mode == g_emUILogicMode::Select) logic.BasicMode->SelectThing(thing);
    return;
  }
}

}  // namespace Tolvaran
