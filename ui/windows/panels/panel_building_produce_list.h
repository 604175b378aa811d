#pragma once
#include "things/buildings/building_produce.h"
#include "ui/bindings/UI_Bnt_ProduceItem.h"
#include "ui/framework/panel_base.h"

namespace Tolvaran {

// The queue of one workshop as a row of tasks, and the sheet that tells of the chosen task or product: of what it is
// made, and how often. The production window and the thing panel each have one.
class Panel_BuildingProduceList : public Panel_Base {
  GAME_CLASS(Panel_BuildingProduceList)
 public:
  explicit Panel_BuildingProduceList(UI::ListView* list);
  Panel_BuildingProduceList() = default;

  Ref<BuildingThing> Building;

  void SetUIInfo(UI::Component* host);  // the one that holds the sheet
  void SetBuilding(OrNull<BuildingThing> building);
  void OnUpdate(float dt) override;

  int get_Index() const;  // of the chosen task in the queue, -1: none
  BuildingProduceData* get_Chosen() const { return chosen_; }
  void Choose(BuildingProduceData* entry);  // a task, or a product of the menu
  void ClearInfo() { Choose(nullptr); }
  void AddMake(int runs);  // orders the product, or repeats the task; -1: without end
  void UpTask();
  void RemoveTask();

  static void RenderShowListItem(UI::InGame::UI_Bnt_ProduceItem* button, BuildingThing* building,
                                 BuildingProduceData* entry, bool queued);

 private:
  struct Sheet {
    Ref<UI::Controller> open, queued, choice;
    int pageWithChoice = 1;
    Ref<UI::Element> frame, text, up, remove;
    Ref<UI::ListView> materials;
    Ref<UI::Element> runs[4];
  };
  BuildingProduce* machine() const;
  void showTasks();
  void showSheet();
  void chooseStuff(int row);

  Ref<UI::ListView> m_list;
  Sheet sheet_;
  Ref<BuildingProduceData> chosen_;
  int place_ = -1;                 // of the chosen task in the queue, when last seen
  List<Ref<ThingDef>> SelectDefs;  // the materials at hand for it
};

}  // namespace Tolvaran
