/*
 * Shows one region as a page of building slots and people, with a side panel for whatever is
 * picked. A click on a slot is remembered in slot_, and the building methods then act on that
 * slot. People work the same way through shownMember_, which splits members from the agent.
 * Changes are handed to OutspreadMgr, after which refresh() or showSlot() draws again from the
 * region. Choices that come back later through a callback carry their own hold on the window and
 * the region.
 */
#pragma once
#include "ui/bindings/UI_OpenOutsWindow.h"
#include "ui/bindings/UI_Outspa.h"
#include "ui/bindings/UI_sidebuilding.h"
#include "ui/framework/window_ex.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/regions/policy_view.h"

namespace Tolvaran {

// One region, over the map of the world: its builds, its people, its believers. What is clicked opens at the side.
class Wnd_OpenOutsWindow : public SingletonWindowEx<Wnd_OpenOutsWindow, UI::InGame::UI_OpenOutsWindow> {
  GAME_CLASS(Wnd_OpenOutsWindow)
 public:
  Ref<Region> region;

  static void HideIfShown();
  void ShowRegion(const Str& regionname);
  void ToPage(const Str& rname);  // "daili" builds, "zhuchi" people, "xinyang" believers

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  enum class Side { Policies, Built, Event, Builds, Construction, Person };
  struct Slot {
    UI::InGame::UI_sidebuilding* button = nullptr;
    OutsBuildType type = {};
    int index = 0;
  };

  UI::InGame::UI_Outspa& main() const { return *UIInfo->page(); }
  void openSide(Side side, const Str& title);
  void closeSide();
  void refresh();
  void showDisaster();
  void showBelievers();
  void showSupervision();
  void DoSupervise();
  void OpenEvent();
  void _DoSet();

  // wnd_open_outs_window_builds.cpp
  void initSlots();
  // Built anew at each call, so keep a copy of a Slot, not a reference into the list.
  std::vector<Slot> slots() const;
  void UpPointData();
  void SetBuildData(const Slot& slot);
  void _OnClickSideBuild(const Slot& slot);
  void showSlot();
  void showBuild(OutspreadBuildDef& def);
  void showYield(UI::ListView& list, UI::Element& title, const Str& build);
  void showSkills(OutspreadBuildDef& def);
  void showUpgrade(OutspreadBuildDef& def);
  void GetSideBuildsList();
  void SetSideBuild(OutspreadBuildDef& def);
  void buildPicked();
  void UpLevelSideBuild();
  void ClearSideBuild();
  void chooseGod();

  // wnd_open_outs_window_people.cpp
  void initPeople();
  void UpdateRegionZhuChiData();
  void UpdateDZList();
  void AddMember();
  void RemoveNpcRegion(Region::Member* member);
  void ChangeRegionPm();
  void showAgent();
  void showMember(Region::Member* member);
  void showValues(const Region::Member& person);

  PolicyView policies_;
  Ref<NpcRolepaintUI> npcRolepaintsmall, npcRolepaintn;
  Slot slot_;  // that the side panel is about
  Str curbn;   // picked for it
  // Null while the side panel is about the agent; set it before showValues, which picks its
  // buttons by it.
  Ref<Region::Member> shownMember_;
};

}  // namespace Tolvaran
