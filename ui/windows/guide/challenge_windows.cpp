/*
 * Shows how far the great goals are, in one window for all and three for single goals. Their
 * numbers come from goals(), which gives the running game's manager or else one made for saves.
 * Each window has a part that calls its Refresh when it is shown and when the event for changed
 * counters arrives. Wnd_Challenge puts a save's counters into static fields before that happens
 * and clears them when it hides.
 */
#include "ui/windows/guide/challenge_windows.h"

#include "core/files/script_reach.h"
#include "game/enums/event.h"
#include "game/game_watch.h"
#include "story/progress/challenge_mgr.h"
#include "ui/bindings/UI_Button_iconOnly_Fit.h"
#include "ui/bindings/UI_ChallengeKillBoss_Item.h"
#include "ui/bindings/UI_ChallengeKillOldItem.h"
#include "ui/bindings/UI_ChallengeSchoolItem.h"
#include "ui/bindings/UI_SchoolProgress.h"
#include "ui/framework/show_window.h"
#include "ui/windows/hud/wnd_camera.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// The main menu shows those of saves, without a game.
ChallengeMgr& goals() {
  // Made at the first call without a game and kept for later ones. The configuration of the sects
  // is loaded first, and a running game takes precedence even if this one exists.
  static Ref<ChallengeMgr> ofSaves;
  if (ChallengeMgr::Instance) return *ChallengeMgr::Instance;
  if (!ofSaves) {
    make<SchoolGlobleMgr>()->InitConfig();
    ofSaves = make<ChallengeMgr>();
  }
  return *ofSaves;
}
bool done(const Str& key) { return goals().GetCount(key) > 0; }
// The sect with ID 4 is looked up as "Suzerain_4".
bool hasSubmitted(SchoolData* sect) { return done(formatText("Suzerain_{0}", sect->ID)); }

void showProgress(UI::ProgressBar* bar, int value, int whole) {
  bar->set_max(float(whole));
  bar->set_value(float(value));
}

void showMasters(UI::ProgressBar* bar) {
  // Left unset here because KillOld fills both; the overload without arguments tells whether the
  // goal is reached.
  int beaten, needed;
  goals().KillOld(beaten, needed);
  showProgress(bar, beaten, needed);
}

void showSects(UI::ProgressBar* bar) {
  auto sects = ChallengeMgr::sects();
  showProgress(bar, int(std::ranges::count_if(sects, hasSubmitted)), sects.Count());
}

}  // namespace

void WndPart_FollowChallenge::OnInit() {
  useFrame(get_mainWindow(), get_GInfo()->getChild<UI_WindowFrame>());
  get_mainWindow()->set_modal(true);
  // The event is registered once, but watched only between OnShown and OnHide, so a hidden window
  // isn't refilled.
  events_.add(g_emEvent::UpdateChallenge, [this](Thing*, const List<Value>&) { fill(); });
}

void WndPart_FollowChallenge::OnShown(const Window::Objects&) { events_.start(); }

void WndPart_FollowChallenge::OnHide() { events_.stop(); }

// --- All goals ---

void Wnd_Challenge::OnInit() {
  ChallengeWindow::OnInit();
  UIInfo->beastsButton()->onClick().add([] { showWindow<Wnd_ChallengeKillBoss>(); });
  UIInfo->mastersButton()->onClick().add([] { showWindow<Wnd_ChallengeKillOld>(); });
  UIInfo->sectsButton()->onClick().add([] { showWindow<Wnd_ChallengeSchool>(); });
  UIInfo->m_Photo->onClick().add([this] {
    const ScriptActs whose = inItsName();
    GameWatch::Instance()->StartMonoCoroutine(Wnd_Camera::DoTakePhoto(2, false));
  });
}

void Wnd_Challenge::OnShowUpdate(const Objects& objs) {
  goals();  // the sects must be known before they are counted
  // A missing argument and a null one are treated alike: both mean that no save was given.
  auto given = [&](int index) { return index < objs.Count() && !objs[index].isNull(); };
  // The counters must be in place before the base class updates the window, since the filling
  // reads them.
  ChallengeMgr::DataFromSave = given(0) ? objs[0].to<Dict<Str, int>>() : nullptr;
  ChallengeMgr::ClosDlc = given(1) ? objs[1].to<List<int>>() : nullptr;
  UIInfo->m_ShowPhoto->set_selectedIndex(!given(0));
  ChallengeWindow::OnShowUpdate(objs);
}

void Wnd_Challenge::OnHide() {
  ChallengeWindow::OnHide();
  // Without this, the save's counters would still be set when the running game is shown next.
  ChallengeMgr::DataFromSave = nullptr;
}

void Wnd_Challenge::Refresh() {
  auto& info = *UIInfo;
  info.m_KillFeng->set_selectedIndex(done("KillXiongFeng"));
  info.m_KillJiaoLong->set_selectedIndex(done("KillJiaoLong"));
  info.m_KillZhuLong->set_selectedIndex(done("KillZhulong"));
  showSects(info.sectsProgress());
  showMasters(info.mastersProgress());
  auto mark = [](Element* veil, Element* picture, bool reached) {
    veil->set_visible(!reached);
    // The veil lies over the picture and must let clicks through to what is below it.
    veil->set_touchable(false);
    picture->set_greyed(!reached);
  };
  mark(info.knowledgeVeil(), info.knowledgePicture(), goals().HasKownledge());
  mark(info.mastersVeil(), info.mastersPicture(), goals().KillOld());
  mark(info.coreVeil(), info.corePicture(), goals().SuperDan());
  mark(info.sectsVeil(), info.sectsPicture(), goals().AllPowerSubmission());
}

// --- Each by itself ---

void Wnd_ChallengeKillBoss::Refresh() {
  // Each item is paired with the key of its counter, so the two can't get out of step when a beast
  // is added or moved.
  const std::pair<UI_ChallengeKillBoss_Item*, const char*> beasts[] = {{UIInfo->phoenix(), "KillXiongFeng"},
                                                                       {UIInfo->azureDragon(), "KillJiaoLong"},
                                                                       {UIInfo->torchDragon(), "KillZhulong"}};
  int killed = 0, notes = 0;
  for (auto [item, key] : beasts) {
    bool dead = done(key);
    killed += dead;
    item->m_Kill->set_selectedIndex(dead);
    item->m_c1->set_selectedIndex(0);
    // The number is captured per beast, 1 to 3. For the second one, still alive, clicks switch
    // between page 2 and page 0; a dead one stays on page 0.
    item->onClick().set([page = item->m_c1, dead, note = ++notes] {
      page->set_selectedIndex(dead || page->get_selectedIndex() ? 0 : note);
    });
  }
  showProgress(UIInfo->progress(), killed, int(std::size(beasts)));
}

void Wnd_ChallengeKillOld::Refresh() {
  auto& ui = *UIInfo;
  int kind = 0;
  // The order of the items must follow SpModifier, because the position alone decides which
  // counter an item shows.
  for (auto& master :
       {ui.abundantLing(), ui.strongShields(), ui.piercingTreasures(), ui.tirelessTreasures(), ui.swiftTreasures(),
        ui.stubbornTreasures(), ui.countlessTreasures(), ui.mightySpells(), ui.ceaselessSpells()})
    master->m_Kill->set_selectedIndex(done(formatText("KillDaNeng_{0}", ChallengeMgr::SpModifier[kind++])));
  showMasters(UIInfo->progress());
}

void Wnd_ChallengeSchool::Refresh() {
  auto sects = ChallengeMgr::sects();
  auto& ui = *UIInfo;
  int id = 0;
  // The position is the sect's ID: school1 shows sect 1, school13 sect 13. The ID is advanced
  // before a slot can be skipped, so a hidden slot doesn't shift those after it.
  for (auto& place : {ui.school1(), ui.school2(), ui.school3(), ui.school4(), ui.school5(), ui.school6(), ui.school7(),
                      ui.school8(), ui.school9(), ui.school10(), ui.school11(), ui.school12(), ui.school13()}) {
    auto& slot = *place;
    Ref<SchoolData> sect = SchoolGlobleMgr::m_mapSchoools.get(++id);
    slot.set_visible(sects.Contains(sect));
    if (!slot.get_visible()) continue;
    // As long as this counter isn't zero, name and description are withheld.
    bool unknown = goals().GetCount(formatText("Lock_Suzerain_{0}", id)) != 0;
    slot.set_text(unknown ? Str("? ? ?") : sect->Name);
    slot.set_tooltip(unknown ? tr("这个门派很神秘，需要在游戏中了解更多。") : sect->Desc);
    // Page 0 is for an unknown sect, 1 for a known one and 2 for one that has submitted.
    slot.m_State->set_selectedIndex(unknown ? 0 : 1 + hasSubmitted(sect));
  }
  showSects(UIInfo->progress());
}

}  // namespace Tolvaran

#include "ui/windows/guide/challenge_windows.inc"
