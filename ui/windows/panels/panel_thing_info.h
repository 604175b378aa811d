#pragma once
#include "ui/actions/thing_ui_action_bnt_base.h"
#include "ui/bindings/UI_Panel_ThingInfo.h"
#include "ui/framework/panel_base.h"

namespace Tolvaran {

// What the main screen tells of the selected thing or area.
class Panel_ThingInfo : public Panel_Base {
  GAME_CLASS(Panel_ThingInfo)
 public:
  explicit Panel_ThingInfo(UI::InGame::UI_Panel_ThingInfo* p);
  Panel_ThingInfo() = default;

  Ref<UI::InGame::UI_Panel_ThingInfo> Panel;
  Ref<Thing> thing;
  Ref<AreaBase> area;

  void ShowThing(Thing* t, AreaBase* a);  // neither: nothing is shown
  void OnUpdate(float dt) override;
  void ChangeName();

 private:
  void update();
  void ShowNpc(Npc* npc);
  void ShowNeeds(Npc* npc);
  void ShowBuilding(BuildingThing* building);
  void ShowItem(ItemThing* item);
  void ShowPlant(PlantThing* plant);
  void ShowArea();
  void UpdateDNpcBnt(bool god);
  void UpdateBnts();  // panel_thing_info_actions.cpp
  void showAction(ThingUIActionBntBase* action, UI::InGame::UI_ThingCMDButton* button, int number);
  void pressKeys();
  void clickAction(ThingUIActionBntBase* action);
  void showPage(const char* name);
  void showExtra(const Str& text);
  void look();
  void changeBehaviour();
  void changePriority();

  float updateTimer = 0;
  List<Ref<ThingUIActionBntBase>> actions_ = List<Ref<ThingUIActionBntBase>>::make();
  Ref<ThingUIActionBntBase> CurBnt;  // pressed last
};

}  // namespace Tolvaran
