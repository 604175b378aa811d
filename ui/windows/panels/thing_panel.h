#pragma once
// Pieces of the thing panel that keep no state: each shows one subject on the panel's component.
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_Body_P.h"
#include "ui/bindings/UI_Button_Atk.h"
#include "ui/bindings/UI_Button_NpcData.h"
#include "ui/bindings/UI_Button_Priority.h"
#include "ui/bindings/UI_Button_Target.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_FavourSlider.h"
#include "ui/bindings/UI_FavourSlider2.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_ProgressBar_Hp.h"
#include "ui/bindings/UI_SkillProgressBar.h"
#include "ui/bindings/UI_ThingCMDButton.h"
#include "ui/framework/misc.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/panels/panel_thing_info.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {
class Zhen;
}  // namespace Tolvaran

namespace Tolvaran::ThingPanel {

using namespace UI::InGame;
using Info = UI_Panel_ThingInfo;
using Flag = g_emNpcSpecailFlag;

// Pages of the controller Mode that have no name
inline constexpr int SeveralNpcs = 10, SeveralItems = 14, BeastTraining = 17;

bool inFight(Npc* npc);  // or under a tribulation
// The list's entry at this place, which is counted on.
template <class T>
T* nextEntry(UI::ListView* list, int& count) {
  return Misc::GetOrAddChild<T>(list, count++);
}
inline void dropEntriesFrom(UI::ListView* list, int count) {
  if (count < list->get_childCount()) list->removeChildrenToPool(count);
}
void showBar(UI::ProgressBar* bar, float value, float most, const Str& tip);

// thing_panel_npc_state.cpp
void ShowNpcJiNeng(Info& info, Npc* npc, bool useMax, std::initializer_list<g_emNeedType> needTypes);
void ShowNpcJiNengTip(Info& info, Npc* npc);
void showMood(Info& info, Npc* npc);
// It shows the first letters of the name, over the icon if there is one.
void showBadge(UI::Element* element, const Str& name, const Str& tooltip, float fillAmount, int stack,
               const Str& icon = {});
void ShowBuffItem(UI::ListView* row, int index, const Str& name, const Str& tooltip, float fillAmount, int stack,
                  const Str& icon = {});
const char* iconOfTrait(std::string_view trait);  // of a spirit beast
void UpdateBuff(UI::ListView* row, Npc* npc, int extra, bool mutations = true);
void showBestAt(Info& info, Npc* npc);  // beside the badges, as long as there is room
void UpdateParts(Info& info, Npc* boss);

// thing_panel_practice.cpp
Str foundationText(Npc& npc);  // an outer disciple's way to becoming an inner one
void showStage(Element* text, Npc* npc);
void showCultivation(Info& info, Npc* npc);
void showBreakthrough(Info& info, Npc* npc);
void changeBehaviour(Npc* npc, int button);

// thing_panel_belongings.cpp
void showTreasureLing(UI::ListView* bars, Npc* npc);
void showTreasures(Info& info, Npc* npc);
void UpdateAttackerNpcPack(Info& info, Npc* npc);

// thing_panel_tabs.cpp
void showTabs(Info& info, std::initializer_list<const char*> names);  // those of them whose windows exist
void openTab(const Str& name, Thing* thing, bool closes = true);      // closes: hides a window that already shows it

// thing_panel_skills.cpp, thing_panel_formation.cpp; no NPC: nothing is shown
void showSkills(Info& info, Npc* npc);
void showFormation(Info& info, Npc* npc);
void SetZhenShape(Zhen* zhen, UI_ZhenMini* picture);
void JieZhen(Npc* npc);
void SetFouse(Npc* npc, bool watched);  // opens or closes the small window of its formation

// panel_thing_info_orders.cpp
bool IsAtkBtnEnable(Npc* npc);
bool IsShowAtkPanel(Npc* npc);
void showOrders(Info& info, Npc* npc);

// panel_thing_info_things.cpp
Str stateOf(Thing* thing);
void showFengshui(UI_Com_Fengshui* badge, g_emFengshuiRank rank);

// thing_panel_tips.cpp
Str UpdateBuildingNeed(Info& info, BuildingThing* building);  // what it waits for
Str GetRoomFengshui(AreaRoom* room);

// panel_thing_info_actions.cpp
void dress(UI_ThingCMDButton* button, const Str& name, const Str& icon, const Str& tip, bool acted, bool greyed);
// appointedOnly: those for which somebody is picked
void addStoryButtons(UI::ListView* strip, int& count, Thing* thing, bool appointedOnly);
void act(ThingUIActionBntBase* action, Thing* thing, AreaBase* area);  // one that fails ends only itself
void tellTakenBack(const ThingUIActionBntBase& action);                // and how to add to an order instead

}  // namespace Tolvaran::ThingPanel
