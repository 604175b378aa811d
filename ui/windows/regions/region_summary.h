#pragma once
// A region at a glance: the same on the first page of its window and in its row of the list of all regions.
#include "ui/bindings/UI_sidepr.h"
#include "uikit/button.h"
#include "uikit/list_view.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

struct RegionSummary {
  UI::ListView *products, *treasures;
  UI::Element *treasureLabel, *believers, *cityLine, *policy, *eventMark, *collect;
  UI::InGame::UI_sidepr* storehouse;
  UI::Button* focus;

  void show(Region* region) const;
};

bool isCity(const Region& region);
Str believedSchoolName(int school);  // the player's own too
Str stabilityTip(const Region& region);
void showShare(UI::InGame::UI_sidepr& bar, float part, float whole, const Str& text);  // empty if the whole is 0
void showProgress(UI::InGame::UI_sidepr& bar, const Region::WaitingBuild* build);

}  // namespace Tolvaran
