#pragma once
// What the windows about mods show alike.
#include "mods/mod_data.h"
#include "ui/bindings/UI_CreatMod.h"

namespace Tolvaran::ModWidgets {

using Row = UI::InGame::UI_CreatMod;

Str shortened(const Str& text, int most);
Str marked(const Str& text);  // as a fault
// Marked, and no more than a tip has room for; null if nothing is wrong
Str faultsOf(const ModData& mod, size_t most = 8);
Str introductionOf(const ModData& mod);  // its description from the mark on, without forbidden words
Str tagsOf(const ModData& mod, bool hiddenToo = false);
std::vector<Str> offeredTags();  // that a maker gives, and that the browser filters by

Row* addRow(UI::ListView& list, const Str& title, const Str& tags);
void setWaiting(Row& row, bool waiting);
void addPicture(UI::ListView& list, const Str& address, bool enlarges = true);
void showFiles(UI::ListView& list, const List<Str>& paths);

// The two buttons show a vote, and each turns the other off.
void showVote(UI::Button& good, UI::Button& bad, int vote);
void linkVotes(UI::Button& good, UI::Button& bad);

}  // namespace Tolvaran::ModWidgets
