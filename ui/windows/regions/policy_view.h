#pragma once
// The side panel in which a region's policy is chosen or, while an event runs, the way to settle it.
#include "ui/bindings/UI_sidepr.h"
#include "uikit/list_view.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

class PolicyView {
 public:
  // The elements that the view fills. They belong to the window that holds it.
  struct Widgets {
    UI::ListView *policies, *ways;
    UI::Element *eventTitle, *eventText, *hint, *tipTitle, *tipText;
    UI::InGame::UI_sidepr* timeLeft;
  };
  // All windows with a side panel have the same names for its parts.
  template <class Ui>
  static Widgets in(Ui& ui) {
    return {.policies = ui.policies(),
            .ways = ui.ways(),
            .eventTitle = ui.eventTitle(),
            .eventText = ui.eventText(),
            .hint = ui.m_ptip,
            .tipTitle = ui.m_tipframe,
            .tipText = ui.tipText(),
            .timeLeft = ui.m_timep};
  }

  bool pausesWhileAsking = false;
  std::function<void()> onWayChosen;

  void Init(const Widgets& widgets, const Str& withoutPolicy);
  Region* region() const { return region_; }
  bool showsEvent() const { return !story_.empty(); }
  void show(Region* region);
  void showTimeLeft();
  void applyPicked();

 private:
  void listPolicies();
  void showEvent();
  void SelectWay(Region::SolveWay way);

  Widgets ui_{};
  Str withoutPolicy_;  // what the tip says then
  Ref<Region> region_;
  Str story_;
  Str curpo;  // picked in the list
};

}  // namespace Tolvaran
