#pragma once
// The page of the place panel from which an agent is sent to a region, or recalled before the hall stands.
#include "ui/bindings/UI_LiLianCom.h"
#include "ui/windows/pickers/wnd_select_npc.h"

namespace Tolvaran {

class Region;

// Lets the player pick among the outer disciples who could leave for a region; `chosen` hears of at least one.
void chooseEnvoys(const Str& title, int most, const Action<List<int>>& chosen);
void chooseAgent(Npc* former, const Action<Npc*>& chosen);  // the former one comes back
bool canSetOut(Npc* npc);  // to be asked again after a question: time goes on meanwhile

class RegionPage {
 public:
  static bool hasOwnWindow(const Str& region);  // agent and hall are there
  static void show(UI::InGame::UI_LiLianCom* panel, const Str& region, const Action<>& changed);

 private:
  static void appoint(const Str& region, const Action<>& changed);
  static void askForMoney(Npc* agent, const Action<int>& chosen);
  static void recall(Region* region);
};

}  // namespace Tolvaran
