#pragma once
// What the main screen tells of the selection, and what can be done with it.
// Files: panel_thing_info.cpp (what is shown when), _npc, _beasts, _things (the pages), _orders (fight bar, tabs, hot
// keys), _actions and _groups (action buttons, for one thing and for several). Pieces without state: thing_panel.h.
#include "ui/actions/thing_ui_action_bnt_base.h"
#include "ui/bindings/UI_Panel_ThingInfo.h"
#include "ui/framework/event_watch.h"
#include "ui/windows/panels/panel_building_produce_list.h"

namespace Tolvaran {

class PlantThing;

class Panel_ThingInfo : public Panel_Base {
  GAME_CLASS(Panel_ThingInfo)
 public:
  explicit Panel_ThingInfo(UI::InGame::UI_Panel_ThingInfo* p);
  Panel_ThingInfo() = default;

  static inline int TeamKey = -1;  // the team whose members are selected
  Ref<UI::InGame::UI_Panel_ThingInfo> Panel;
  Ref<Thing> thing;
  List<Ref<Thing>> things;  // of a selection of several
  Ref<AreaBase> area;
  Ref<Panel_BuildingProduceList> ProduceList;
  Ref<ThingUIActionBntBase> CurBnt;                           // pressed last
  bool MulActing = false;                                     // several things are shown
  List<Ref<Thing>> bagCarrysItem = List<Ref<Thing>>::make();  // items that some of them are already waiting for
  bool InSimple = false;                                      // people are shown in short

  List<Ref<Thing>> subjects() const;                    // a list of its own: the several things, or the one
  void ShowThing(OrNull<Thing> t, OrNull<AreaBase> a);  // neither: nothing is shown
  void ShowThings(const List<Ref<Thing>>& ts);
  void UpdateThing(OrNull<Thing> t, OrNull<AreaBase> a);
  void UpdateThings();
  void UpdateBnts(bool mul);
  void Hide();  // and ends the selection
  void OnUpdate(float dt) override;
  void OnHide() override;

  bool IsInMode(const Str& modeName) const;
  void Change2NpcMode(const Str& modeName);
  void SetSimpleNpcInfoMode(bool rs);
  void SetExInfo(const Str& txt) {  // until the next refresh
    if (!txt.empty()) exInfo_Text = txt;
  }
  void ChangeName();
  void ShowThingInfo();
  void showOdds();
  void showFight(const std::vector<Npc*>& ours);
  void ConstructCommentUI();  // the button to players' comments on it
  static Str GetNpcJobDesc(Npc* npc);

  // For the modes of the map
  void SelectCMDBtn(OrNull<UI::Element> button);
  void ClearSelection() { SelectCMDBtn(nullptr); }
  void ShowLines(OrNull<ThingUIActionBntBase> actbnt);
  bool CanBackCMD();
  void BackLastCMD();
  void BackShelfCommand(OrNull<Thing> t);

  // Spirit beasts
  bool IsShowLingShouTrain(Npc* npc) const;
  bool IsShowLingShouBaseInfo(OrNull<Npc> npc) const;
  void SwitchToLingShouTrain();
  void SwitchToLingShouBaseInfo() { Change2NpcMode("lingshou"); }

 private:
  Npc* npc() const;

  void refresh();
  void refreshSoon() { updateTimer = std::numeric_limits<float>::max(); }
  void OnThingUpdateData(Thing* t, const List<Value>&);
  void UpdateNpc(Npc* npc);

  void ShowNpc(Npc* npc);
  void ShowThinkableAnimal(Npc* npc);
  void ShowLingShou(Npc* npc);
  void _ShowLingShouTrain(Npc* npc);
  void train(int sign);
  void ShowBuilding(BuildingThing* building);
  void ShowItem(ItemThing* item);
  void ShowPlant(PlantThing* plant);
  void ShowArea();
  void ShowNpcs();

  void bindOrders();
  void bindBeasts();
  void OnHotKey(Thing*, const List<Value>&);
  void pickTarget(UI::Element* button, g_emIndividualCommandType one, g_emIndividualCommandType several);
  void showPriority(int level);
  void changePriority();

  void UpdateCMDBnt(UI::InGame::UI_ThingCMDButton* item, ThingUIActionBntBase* data, Thing* tthing);
  void noteMoved();
  void pressFunctionKey();
  void OnClickCMD(UI::InGame::UI_ThingCMDButton* button);
  void OnClickCMD_Mul(ThingUIActionBntBase* actbnt, bool loop);
  void OnMulCMDIndividualApply(Thing*, const List<Value>& objs);
  void OnUpdateUIBntLine(Thing*, const List<Value>& objs);
  void OnIndividualLeave(Thing*, const List<Value>&);
  void clearLines();

  std::unordered_map<int, int> NpcStateUI;  // by id: needs or cultivation, as the player chose
  std::vector<int> lines_;                  // drawn on the map
  Ref<Object> marked_;                      // the action or order button whose mode runs
  std::vector<Str> buttons_;                // those of the selection, by function key
  Str exInfo_Text;
  float updateTimer = 0;
  EventWatch events_;
  int lasttNpcId = 0, lasttTrainIdx = 0;
  int lookedAt_ = 0;            // the player's NPC that was shown last
  bool mulLastfactive = false;  // the first of several had the order when the button was pressed
  bool groupWaits_ = false;     // for the target of one of them
};

}  // namespace Tolvaran
