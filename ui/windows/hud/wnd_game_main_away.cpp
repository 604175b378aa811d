// The ways home from the map of a fight, and from that of an adventure.
#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/map_change_pack.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/framework/system_pause.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

using Tie = FightMapMgr::Tie;

// After a yes the game stays paused: the scene is replaced.
void askToLeave(const Action<>& leave, const Str& reminder = {}) {
  // The game is held before the question appears. Any answer other than "1" gives that one hold
  // back, so holds and releases stay in balance.
  SystemPause::hold();
  auto answered = [leave](const Str& answer) { answer == "1" ? leave() : SystemPause::release(); };
  Wnd_Message::Show(TFMgr::Get("确定要离开此地吗？") + reminder, Wnd_Message::OkCancel, answered, true);
}

// What somebody was told to pick up would stay behind.
Str whatIsLeftToTake() {
  // Adds up the RobItem commands of all active people of the player: two with three and one make
  // 4. At 0 the text is empty, and the question simply lacks this line.
  int left = 0;
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs()) left += npc->CheckCommand("RobItem").Count();
  return left > 0 ? "\n" + TFMgr::Get("吩咐了要捡的东西，还有{0}件没捡。", {left}) : Str();
}

// The senseless and the dying come home with the others.
Str whoIsCarried() {
  std::vector<Str> names;
  // Ids that no longer lead to anybody are skipped, and so are corpses; those left must be dying
  // or in a coma to be named.
  for (int id : FightMapMgr::Instance->PlayerAttackNpcs)
    if (auto npc = Npc::byId(id);
        npc && !npc->IsCorpse && (npc->get_IsDeath() || npc->CheckHealthState(g_emNpcHealthState::Coma)))
      names.push_back(npc->GetName());
  return names.empty() ? Str() : "\n" + TFMgr::Get("昏迷和弥留的也会带回家：{0}。", {Str(listNames(names))});
}

// Every tie gets its reason, but only a fight gets the advice on retreating, since the other ties
// aren't ended by it.
Str whyTheyStay(Tie tie) {
  const Str why = formatText(TFMgr::Get("还不能离开，因为\n{0}"), FightMapMgr::textOf(tie));
  if (tie != Tie::Fight) return why;
  return why + "\n" +
         TFMgr::Get("想脱身，就选中大家（按住Shift点左边的头像），点“撤离”。等人人都退到来时的路口，有追兵也走得了。");
}

// Of whom it is said, and the way out that is left to the beaten.
Str whoCantGetAway(Tie tie) {
  constexpr size_t Most = 4;
  auto people = FightMapMgr::Instance->whoKeepsTheParty(tie);
  // If any of the player's own are among those who keep the party, only they are named; otherwise
  // the list stays as it is and names the others. The filter comes before the cut to four names,
  // so strangers can't crowd out the player's people.
  if (std::ranges::any_of(people, [](auto& npc) { return npc->get_IsPlayerThing(); }))
    people.RemoveAll([](auto& npc) { return !npc->get_IsPlayerThing(); });
  std::vector<Str> names;
  for (auto& npc : people)
    if (names.size() < Most) names.push_back(npc->GetName());
  return TFMgr::Get("走不开的：{0}", {Str(listNames(names))}) + "\n" +
         TFMgr::Get("若全都倒下，也会被送出此地，带伤回家。");
}

// Outside a visit the answer is None without asking the manager, so the tooltip and the mark on
// the button can call this on any map.
Tie whatKeepsThem() { return FightMapMgr::isVisiting() ? FightMapMgr::Instance->whatKeepsTheParty() : Tie::None; }

Str whatLeavingEnds() { return TFMgr::Get("一离开，驻扎便结束，他们赶路回家。门派里仍是他们进入此地的那一刻。"); }

// Somebody whose death was asked for, and who is still alive.
Str whoIsLeftAlive() {
  auto& groups = GameWatch::Instance()->ChangePack->SecretNpcs;
  for (auto& npc : ThingMgr::Instance->NpcList) {
    // The flag counts groups from 1, and 0 means no group: a flag of 2 leads to groups[1]. The
    // test for group > 0 must therefore come before the lookup.
    const int group = npc->CheckSpecialFlag(g_emNpcSpecailFlag::FightMapStayNpcIndex);
    if (group > 0 && groups[group - 1]->flag == "NpcOutKill" && !npc->get_IsDeath())
      return "\n" + TFMgr::Get("要找的{0}还活着，此事还没了结。", {npc->GetName()});
  }
  return {};
}

// Worked out anew for each tooltip. Free to go, the player reads what leaving ends and who is
// still alive; held back, the reason, the names and, if areas are being shown, what the marks on
// the ground mean.
Str aboutTheWayHome() {
  const Tie tie = whatKeepsThem();
  if (tie == Tie::None) return whatLeavingEnds() + whoIsLeftAlive();
  const Str guarded = AreaMgr::Instance->Showing.empty() ? Str() : "\n" + TFMgr::Get("地上标出的，便是警戒区域。");
  return whyTheyStay(tie) + "\n" + whoCantGetAway(tie) + guarded;
}

// As long as the pointer rests on the way home
void showGuardedGround(bool shown) {
  constexpr const char* Guarded = "MapFlagArea";
  // Without a visit or without such areas nothing is called, so whatever else is being shown on
  // the map stays untouched.
  const bool isThere = FightMapMgr::isVisiting() && !AreaMgr::Instance->GetAreas(Guarded).empty();
  if (isThere) AreaMgr::Instance->ShowAllArea(shown ? Guarded : "");
}

}  // namespace

void Wnd_GameMain::initWaysHome() {
  auto mode = GameWatch::Instance()->Mode;
  // The mode is read once, at setup, and at most one of the two ways home is visible: m_back in a
  // fight, m_maoback in an adventure.
  UIInfo->m_back->set_visible(mode == g_emGameMode::Fight);
  UIInfo->m_back->onClick().add([] { Back2School(); });
  UIInfo->m_back->setTooltip([](Element*, const Value&) { return aboutTheWayHome(); });
  UIInfo->m_back->onRollOver().add([] { showGuardedGround(true); });
  UIInfo->m_back->onRollOut().add([] { showGuardedGround(false); });
  UIInfo->m_maoback->set_visible(mode == g_emGameMode::RPG);
  UIInfo->m_maoback->onClick().add([] { LeaveMap(); });
}

void Wnd_GameMain::showWhetherTheyCanLeave() { UIInfo->m_cantback->set_visible(whatKeepsThem() != Tie::None); }

// Asks for the tie again at the click, as the tooltip or the mark may be out of date by then. Any
// tie ends in a refusal; only None leads to the question, with all that would be ended, carried or
// left behind.
void Wnd_GameMain::Back2School() {
  if (const Tie tie = FightMapMgr::Instance->whatKeepsTheParty(); tie != Tie::None)
    Prompt::tell(whyTheyStay(tie));
  else
    askToLeave([] { FightMapMgr::Instance->Back2School(); },
               "\n" + whatLeavingEnds() + whoIsCarried() + whatIsLeftToTake());
}

// A trial is ended from here after a yes. Any other adventure hands the click to its Lua script,
// and no question is asked on this side.
void Wnd_GameMain::LeaveMap() {
  if (RPGMapMgr::tried)
    askToLeave(RPGMapMgr::endTrial);
  else
    RPGMapMgr::Instance->DoRPGLua("ClickLeaveMap", {});
}

}  // namespace Tolvaran
