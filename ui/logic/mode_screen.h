#pragma once
// All that the modes ask of the main screen. Without one, as in tests, nothing happens and nothing is open.
#include "ui/logic/ui_logic_mode_base.h"
#include "uikit/component.h"

namespace Tolvaran {
enum class g_emIndividualCommandType;
}  // namespace Tolvaran

namespace Tolvaran::ModeScreen {

// The line at the top
void beginHead(const Str& base);
void say(const Str& text = {}, bool refusal = false);  // nothing: the base text again
void headIcon(const Str& icon);
void lightOrder(const Str& name);  // in the bar, however it was given
void commandTip(const Str& text);  // empty: none

// Pages and buttons
void showPageOf(g_emUILogicMode mode);
void enterPicking();
void leavePicking();
bool pointerOverCancel();
void showDrawTools(bool visible, int tool, bool locked);
UI::Component* holderOfMapButtons();
Vec2 placeOnScreen(Vec3 onMap);
void showEnd(int key);  // where a line can be pulled longer; 0: nowhere
void refreshCellInfo();
bool showSmallMap(bool shown);  // whether it was shown before
bool backPressed();             // the button that stands for Escape
bool hasOpenPanel();
bool closeOnePanel();  // whether there was one
void openSystemMenu();

// A size or a count beside the pointer, or at a place of the map
void sizeTip(const Str& text, std::optional<Vec3> place = {});
void hideSizeTip();

// What is selected
void showSelection(const List<Ref<Thing>>& things, AreaBase* area);
void cancelSelection(bool closeBuild);
void closeBuildList();
void showCandidates(Vec3 place, const List<Str>& names, int chosen, const Action<int>& pick);
void hideCandidates();
void showTarget(Thing* t, bool actions = false);  // in the second panel, with what can be done to it
Npc* partNamedAt(Vec3 picture);                   // of a monster, by its mark there
Npc* whoseNameIsAt(Vec3 picture);
void showThingTip(Thing* t, bool onlyIfAutomatic = false, Npc* taker = nullptr);  // null: none
bool thingTipShows();

// The panel of the selection, while it gives an order to one thing after the other
bool actsForSeveral();
List<Ref<Thing>> selectedThings();
Value currentButton();
bool canStepBack();
bool stepBack();
void endActing(bool cancelled);

// The search panel, with the targets that were picked and how often
void openSearch(int select, g_emIndividualCommandType type, const Str& script = {}, bool allowSame = true);
void closeSearch();
void watchFight(Npc* fighter);  // of ours, once it closes
bool searchShows();
void refreshSearch();
bool pointOut(Thing* t);  // whether it is listed
bool allowsSame();
void addPicks(Thing* t, int count);
int picksOf(Thing* t);
bool hasPicks();
bool undoPick(Ref<Thing>& undone);  // true: a whole batch, and that is all
bool confirmPicks();                // false: there is no panel to do it
void showCount(int count, int most);
void hideCount();

}  // namespace Tolvaran::ModeScreen
