// The settings of the heads, and the bar of numbered groups.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "save/globle_data_mgr.h"
#include "save/player_settings.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "ui/actions/people.h"
#include "ui/bindings/UI_ThingCMDButton_Team.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/hud/npc_head_list.h"

namespace Tolvaran {

// Hands the settings of the heads on to Heads and runs the bar of ten numbered groups. The head
// mode is kept in PlayerSettings, and the mode that was left for 0 is remembered under
// NpcHeadModeBak so that ReturnNormalMode can bring it back. toggleTeams opens the bar and draws a
// button for each key, and ClickTeam closes it and acts on that group.
void Wnd_GameMain::UpdateNpcs() {
  if (Heads) Heads->UpdateNpcs();
}

bool Wnd_GameMain::get_ShowDisciple() const { return Heads->ShowDisciple; }
// showGroups takes both switches at once, so each setter passes the other's present value along.
void Wnd_GameMain::set_ShowDisciple(bool v) { Heads->showGroups(v, Heads->ShowWorker); }
bool Wnd_GameMain::get_ShowWorker() const { return Heads->ShowWorker; }
void Wnd_GameMain::set_ShowWorker(bool v) { Heads->showGroups(Heads->ShowDisciple, v); }
int Wnd_GameMain::get_NpcSortType() const { return Heads ? Heads->SortType : 0; }

void Wnd_GameMain::set_NpcSortType(int v) {
  if (Heads && std::exchange(Heads->SortType, v) != v) UpdateNpcs();
}

int Wnd_GameMain::get_NpcHeadMode() { return GlobleDataMgr::Instance ? PlayerSettings::NpcHeadMode.get() : 2; }

void Wnd_GameMain::set_NpcHeadMode(int v) {
  int old = get_NpcHeadMode();
  if (!GlobleDataMgr::Instance || v == old) return;
  // old can't be 0 here, as an unchanged value has already returned. Going from 3 to 0 stores 3,
  // and ReturnNormalMode then sets 3 again.
  if (v == 0) GlobleDataMgr::Instance->SetInt("NpcHeadModeBak", old);
  PlayerSettings::NpcHeadMode.set(v);
  if (auto screen = get_Ready()) screen->UpdateNpcs();
}

void Wnd_GameMain::ReturnNormalMode() {
  int before = GlobleDataMgr::Instance->GetInt("NpcHeadModeBak", 2);
  // A stored 0 would bring back the very mode that is to be left, so 2 takes its place.
  set_NpcHeadMode(before == 0 ? 2 : before);
}

// The ids of those who are gone stay in the group.
static int membersOf(int key) {
  int members = 0;
  for (int id : ThingMgr::Instance->GetHotKey(key))
    if (Thing* t = ThingMgr::Instance->FindThingByID(id); t && t->IsValid) ++members;
  return members;
}

void Wnd_GameMain::toggleTeams() {
  constexpr int Groups = 10;
  bool opens = UIInfo->m_ShowTeam->get_selectedIndex() == 0;
  if (opens) CancelSelect();
  UIInfo->m_ShowTeam->set_selectedIndex(opens);
  // Set before the number of items, so that the entries are drawn by it. Members are counted anew
  // on each toggle.
  UIInfo->groups()->itemRenderer = [this](int key, Element* entry) {
    auto& button = *as<UI::InGame::UI_ThingCMDButton_Team>(entry);
    int members = membersOf(key);
    button.set_name(formatText("{0}", key));
    button.set_title(members > 0 ? Str(formatText(TFMgr::Get("{0}人"), members)) : TFMgr::Get("编队"));
    Str tip = formatText("{0}:{1}{2}", TFMgr::Get("快捷键"), TFMgr::Instance->get_SpaceConnectStr(), key);
    button.set_tooltip(members > 0 ? tip : tip + "\n" + TFMgr::Get("还没有人。点击，为这一队选人。"));
    button.m_team->set_selectedIndex(members > 0);
    button.onClick().set([this, key] { ClickTeam(key); });
  };
  UIInfo->groups()->set_numItems(Groups);
}

void Wnd_GameMain::ClickTeam(int key) {
  UIInfo->m_ShowTeam->set_selectedIndex(0);
  // A group whose members are all gone counts as empty, so the click leads to choosing people for
  // it.
  membersOf(key) > 0 ? Actions::selectSquad(key) : Actions::chooseSquad(key);
}

}  // namespace Tolvaran
