#pragma once
// The thing that is selected in an adventure, and what the leader can do with it.
#include "ui/bindings/UI_Panel_ThingInfo_RPG.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/panel_base.h"

namespace Tolvaran {

class NpcRolepaintUI;
class RPG_InteractiveOpt;
class Thing;

class Panel_ThingInfo_RPG : public Panel_Base {
  GAME_CLASS(Panel_ThingInfo_RPG)
 public:
  Panel_ThingInfo_RPG() = default;
  explicit Panel_ThingInfo_RPG(UI::InGame::UI_Panel_ThingInfo_RPG* panel);

  void UpdateData(OrNull<Thing> selectedThing, const List<Ref<Thing>>& selectedThingList);
  void OnShow(const List<Value>& objs) override;
  void OnHide() override;
  void OnUpdate(float dt) override;
  void SetFouse();

  HIDDEN static Ref<RPG_InteractiveOpt> talkWith(Thing* thing);
  // Takes dead bosses and those whose body has become a building out of the list. Answers what is selected then.
  HIDDEN static Thing* dropTheFallen(List<Ref<Thing>>& things, Thing* selected);

 private:
  void showFormation();
  void showPicture();
  void showTabs();
  void showOptions();
  void addOption(RPG_InteractiveOpt* option);
  void showBars();
  void pressKeys();
  bool isLeftBehind();
  void onItemMoved(Thing*, const List<Value>& objs);
  void onDeath(Thing* dead, const List<Value>&);

  Ref<UI::InGame::UI_Panel_ThingInfo_RPG> panel_;
  Ref<NpcRolepaintUI> portrait_;
  Ref<Thing> thing_;
  List<Ref<Thing>> things_ = List<Ref<Thing>>::make();  // one tab for each
  bool isInReach_ = false;
  EventWatch events_;
};

}  // namespace Tolvaran
