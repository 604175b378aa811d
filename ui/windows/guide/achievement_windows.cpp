/*
 * Lists the achievements with their progress, announces new ones and offers an entrance to both
 * the list and other records. List and announcement read the manager held by GameWatch. In the
 * list, RefreshAchievement collects and sorts the data, the renderer draws the rows, and showInfo
 * opens the details beside the chosen one. Announcements wait in a static queue: AchievementShow
 * appends an id, and DoShow takes the next one when the time runs out or the card is clicked,
 * until the queue is empty and the window hides.
 */
#include "ui/windows/guide/achievement_windows.h"

#include "engine/app/time.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/on_fight_map.h"
#include "story/biographies/biography_file.h"
#include "ui/bindings/UI_AchievementBnt.h"
#include "ui/bindings/UI_Button_GameMenu.h"
#include "ui/bindings/UI_Button_GameMenuAchievment.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_SkillTreeInfo.h"
#include "ui/bindings/UI_TipContextScroll2.h"
#include "ui/framework/show_window.h"
#include "ui/windows/guide/handbook_windows.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/npc/wnd_npc_biography.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

namespace {

AchievementMgr& achievements() { return *GameWatch::Instance()->Achievement; }
// How far somebody has cultivated is compared, not counted.
bool counts(AchievementData* data) {
  const int kind = int(data->Event);
  // Both bounds are excluded, so kinds 1001 to 9999 count.
  return kind > 1000 && kind < 10000 && data->Event != g_emAchievementCountKind::SuperDaoHang;
}

// An unlocked achievement shows its picture, a locked one its text, with a line of progress if its
// kind is counted.
Str infoOf(AchievementData* data) {
  if (data->UnLock)
    return formatText("\n[align=center]{1}\n[img]{0}[/img]\n{2}[/align]", data->Icon, data->Name, data->Desc);
  Str text = formatText("{0}\n{1}", data->Name, data->Desc);
  if (!counts(data)) return text;
  return text.str() + tr("\n进度：{0:F0}/{1:F0}", achievements().GetCount(data->Event), data->fParam).str();
}

}  // namespace

void Wnd_AchievementsEntrance::OnInit() {
  clickback = true;  // the game goes on
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_close);
  UIInfo->trophiesButton()->onClick().add([] { showWindow<Wnd_Achievement>(); });
  UIInfo->handbookButton()->onClick().add([] { showWindow<Wnd_AllIllustratedHandWindow>(); });
  UIInfo->m_nb->onClick().add(this, &Wnd_AchievementsEntrance::UpdateaSaveNpcBioFile);
  center(true);
}

void Wnd_AchievementsEntrance::UpdateaSaveNpcBioFile() { Wnd_NpcBiography::DoShowNB(BiographyFile::findAll()); }

// --- The list ---

void Wnd_Achievement::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  set_modal(!GameWatch::get_InGame());
  useFrame(this, info.m_frame);
  info.achievements()->itemRenderer = [this](int index, Element* entry) { RenderAchievementItem(index, entry); };
  // A virtual list reuses a few entries for many rows, so the renderer must set everything that
  // differs between rows.
  info.achievements()->setVirtual();
  info.details()->m_Hide->set_selectedIndex(1);
  info.details()->text()->m_title->set_color(Color32(243, 232, 205));
  // A click anywhere in the window closes the details; the rows stop their own clicks from getting
  // here.
  info.onClick().add([this] { showInfo(nullptr, nullptr); });
}

void Wnd_Achievement::OnShowUpdate(const Objects&) {
  RefreshAchievement();
  showInfo(nullptr, nullptr);
}

void Wnd_Achievement::RefreshAchievement() {
  Datas = List<Ref<AchievementData>>::make();
  // A hidden achievement enters the list once it is unlocked. The total in the title counts listed
  // ones only, so it doesn't betray how many are still secret.
  for (auto& [id, data] : achievements().Achievements)
    if (data->UnLock || !data->Hide) Datas.Add(data);
  // False sorts before true, so unlocked ones come first and the ID decides within each group:
  // unlocked 7 stands before locked 3.
  Datas.Sort([](auto& a, auto& b) { return std::pair(!a->UnLock, a->ID) < std::pair(!b->UnLock, b->ID); });
  int reached = int(std::ranges::count_if(Datas, [](auto& data) { return data->UnLock; }));
  UIInfo->m_frame->set_text(tr("成就 ({0}/{1})", reached, Datas.Count()));
  UIInfo->achievements()->set_numItems(Datas.Count());
  UIInfo->counters()->removeChildrenToPool();
  for (auto& [kind, def] : achievements().KindDefs)
    UIInfo->counters()->addItemFromPool()->set_text(formatText(def->Desc, achievements().GetCount(kind)));
}

void Wnd_Achievement::RenderAchievementItem(int index, Element* entry) {
  auto& item = *as<UI::InGame::UI_AchievementBnt>(entry);
  // The click handler keeps its own reference, so it stays valid when RefreshAchievement replaces
  // the list.
  Ref<AchievementData> data = Datas[index];
  item.set_text(data->Name);
  item.set_icon(data->UnLock ? data->Icon : Str());
  item.m_Select->set_selectedIndex(data == chosen_);
  item.m_title->set_alpha(data->UnLock ? 1 : 0.6f);
  item.lockedCover()->set_visible(!data->UnLock);
  // A shade over the lock, as much as is still missing
  item.m_jindu->set_fillMethod(UI::FillMethod::Radial);
  // A share of 0.25 leaves three quarters in shade; what isn't counted is shaded whole.
  item.m_jindu->set_fillAmount(counts(data) ? 1 - share(achievements().GetCount(data->Event), data->fParam) : 1);
  // Set replaces the handler of the row that this entry showed before; add would pile them up.
  item.onClick().set([this, data, entry](UI::Event* event) {
    event->stop();
    showInfo(data, entry);
  });
}

// The second argument is read only when there is data, so both may be null to close the details.
void Wnd_Achievement::showInfo(AchievementData* data, Element* beside) {
  chosen_ = data;
  auto& info = *UIInfo->details();
  info.set_visible(data);
  if (data) {
    info.text()->set_text(infoOf(data));
    Vec2 at = beside->toObject({}, UIInfo);
    float right = at.x + beside->get_width();
    // The details stand to the right if they fit, else to the left. In a window 1000 wide, an
    // entry from 700 to 900 and details of 300 would reach 1200, so they start at 400.
    info.setPosition(right + info.get_width() < UIInfo->get_width() ? right : at.x - info.get_width(),
                     std::min(at.y, UIInfo->get_height() - info.get_height()));
  }
  // Redraws the rows, so that the selection mark moves to the chosen one.
  UIInfo->achievements()->refreshVirtualList();
}

// --- The announcement ---

void Wnd_AchievementShow::AchievementShow(int id) {
  UnlockList.push_back(id);
  goOn();
}

void Wnd_AchievementShow::goOn() {
  if (UnlockList.empty()) return;
  // A window that is already showing is left alone; it comes to the new id by itself.
  if (auto window = get_Instance(); window && !window->get_isShowing()) window->DoShow();
}

void Wnd_AchievementShow::OnInit() {
  SingletonWindowEx::OnInit();
  UIInfo->card()->onClick().add(this, &Wnd_AchievementShow::DoShow);
}

void Wnd_AchievementShow::DoShow() {
  constexpr float StaysFor = 60, Scale = 0.8f;
  AchievementData* data = nullptr;
  // Each id leaves the queue after its look-up, and ids without data are passed over: with an
  // unknown 5 before a known 8, both are taken out and 8 is shown.
  for (; !data && !UnlockList.empty(); UnlockList.pop_front())
    data = achievements().GetAchievementData(AID = UnlockList.front());
  if (!data) return Hide();
  ShowOrUpdate();
  Wnd_GameMain::AddTopTipWin(this);
  UIInfo->m_title->set_text(data->Name);
  UIInfo->m_chaptertxt->set_text(data->Desc);
  UIInfo->picture()->set_url(data->Icon);
  auto root = Root::instance();
  setScale(Scale, Scale);
  setPosition(std::trunc((root->get_width() - get_width()) / 7 * 5),
              std::trunc((root->get_height() - get_height()) / 3));
  // The card itself stands below the aims, however wide the screen is, and above the button that leads home.
  constexpr float Edge = 12, WayHome = 92;
  const Element& card = *UIInfo->card();
  // The window is scaled, so screen distances are divided by the scale. With a root 1920 wide and
  // the window at 1000, 908 on the screen become 1135 inside, less the card's own offset and
  // width.
  UIInfo->setPosition((root->get_width() - Edge - get_x()) / Scale - card.get_x() - card.get_width(),
                      onFightMap() || inAdventure() ? -WayHome : 0);
  UIInfo->getTransitionAt(0)->play();
  t = StaysFor;
}

void Wnd_AchievementShow::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  // DoShow either sets the time anew for the next one or hides the window.
  if ((t -= Engine::Time::delta()) <= 0) DoShow();
}

void Wnd_AchievementShow::OnHide() {
  SingletonWindowEx::OnHide();
  Wnd_GameMain::RemoveTopTipWin(this);
}

}  // namespace Tolvaran

#include "ui/windows/guide/achievement_windows.inc"
