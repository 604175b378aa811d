/*
 * Carries out the calls of AdventureScreen on the game's windows. Most of them go through
 * screen(), which gives the adventure window, or null outside an adventure, when there is nothing
 * to fill. Map skills are found by uid through skill(), while map info and dialogs depend on the
 * main window instead. showAdventuresInWindows puts this implementation in place.
 */
#include "ui/stage/window_adventure_screen.h"

#include "game/kinds_of_game.h"
#include "npc/npc.h"
#include "ui/enums/move_mode_rpg.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_rpg.h"
#include "ui/windows/adventure/wnd_dlg.h"
#include "ui/windows/adventure/wnd_rpg.h"
#include "ui/windows/adventure/wnd_rpg_map_title.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "world/rpg/adventure_screen.h"

namespace Tolvaran {

namespace {

// Scripts may fill the screen before the map asks for it. Null in a game without an interface.
Wnd_RPG* screen() {
  if (!UILogicMode_RPG::Instance || !inAdventure()) return nullptr;
  // Show() runs just while UIInfo is missing. A window that has it but is hidden is returned as it
  // is, still hidden.
  if (!Wnd_RPG::get_Instance()->UIInfo) Wnd_RPG::get_Instance()->Show();
  return Wnd_RPG::get_Instance();
}

// Null without a screen; callers also expect null for a uid that has no button.
UI::InGame::UI_ThingMagicButton* skill(const Str& uid) { return screen() ? screen()->mapSkills.button(uid) : nullptr; }

// Keeps no state of its own: what it is told lives on in the windows and in UILogicMode_RPG.
class WindowAdventureScreen : public AdventureScreen {
 public:
  void Show() override {
    if (!screen()) return;
    // screen() has already shown a window that lacked UIInfo; this is for one that was hidden
    // since.
    if (!Wnd_RPG::shown()) screen()->Show();
    UILogicMode_RPG::Instance->InitMoveMode(g_emMoveMode_RPG::All);
  }
  void Hide() override {
    // Asks shown() and not screen(), which could open the window just to hide it, and which gives
    // null once the adventure is over.
    if (auto shown = Wnd_RPG::shown()) shown->Hide();
  }
  void ToDefaultMode() override {
    if (UILogicMgr::Instance) UILogicMgr::Instance->ToDefaultMode();
  }
  void ShowParty(Npc* leader, const List<Ref<Npc>>& all) override {
    if (!screen() || !leader) return;
    screen()->UpdatePlayerData(leader, all);
    UILogicMode_RPG::Instance->CancelSelect4Spec();
    UILogicMode_RPG::Instance->SelectNpc(leader);
  }
  void ShowMapTitle(const Str& title, const Str& desc, float seconds) override {
    if (screen()) Wnd_RPGMapTitle::get_Instance()->DoShow(title, desc, seconds);
  }
  void ShowMapInfo(const Str& title, const Str& desc, const Str& content) override {
    // Needs no adventure, just the main window. Visibility is refreshed last, when all three texts
    // are set.
    auto main = Wnd_GameMain::get_Ready();
    if (!main) return;
    main->SetRPGMapInfoTitle(title);
    main->SetRPGMapInfoDesc(desc);
    main->SetRPGMapInfoContent(content);
    main->RefreshRPGMapInfoVisible();
  }
  void ShowDialog(DlgDef* def, Npc* player, Thing* target) override {
    if (def && Wnd_GameMain::get_Ready()) Wnd_Dlg::get_Instance()->Show(def, player, target, false);
  }
  void ShowThingInfo(Thing* thing) override {
    if (screen()) UILogicMode_RPG::Instance->SelectThing(thing, true, 0);
  }

  void AddMapSkillBtn(const Str& uid) override {
    if (screen()) screen()->mapSkills.add(uid);
  }
  void RemoveMapSkillBtn(const Str& uid) override {
    if (screen()) screen()->mapSkills.remove(uid);
  }
  void SetMapSkillName(const Str& uid, const Str& name) override {
    if (auto button = skill(uid)) button->set_title(name);
  }
  void SetMapSkillTip(const Str& uid, const Str& tip) override {
    if (auto button = skill(uid)) button->set_tooltip(tip);
  }
  void SetMapSkillIcon(const Str& uid, const Str& icon) override {
    if (auto button = skill(uid)) button->set_icon(icon);
  }
  void SetMapSkillCanUse(const Str& uid, bool usable) override {
    // The grey state is the record of usability that GetMapSkillCanUse reads back.
    if (auto button = skill(uid)) button->set_greyed(!usable);
  }
  void SetMapSkillPercent(const Str& uid, float part) override {
    if (auto button = skill(uid)) button->m_cd->set_fillAmount(part);
  }
  void SetMapSkillSkillCD(const Str& uid, float seconds) override {
    if (screen()) screen()->mapSkills.cool(uid, seconds);
  }
  // Without a screen a skill counts as usable. With one, a uid that has no button gives false, and
  // otherwise the grey state decides.
  bool GetMapSkillCanUse(const Str& uid) override { return !screen() || (skill(uid) && !skill(uid)->get_greyed()); }

  void SetCountDown(double realSeconds, const Str& title, const Str& tips, const Str& endtips) override {
    if (screen()) screen()->countDown.start(realSeconds, title, tips, endtips);
  }
  void HideCountDown() override {
    if (screen()) screen()->countDown.hide();
  }
};

}  // namespace

void showAdventuresInWindows() { AdventureScreen::Set(new WindowAdventureScreen); }

}  // namespace Tolvaran
