#pragma once
#include "ui/bindings/UI_NpcPracticePanel.h"
#include "ui/windows/npc/npc_page.h"

namespace Tolvaran {

namespace UI::InGame {
class UI_BntNickItem;
}

class BodyPractice;
class GodPractice;
enum class BrokenNeckType;
class ThinkingAnimalPage;

// How far somebody has come on the way, and the doors to the windows of cultivation.
class Panel_NpcPractice : public NpcPage {
  GAME_CLASS(Panel_NpcPractice)
 public:
  Ref<UI::InGame::UI_NpcPracticePanel> Panel;

  explicit Panel_NpcPractice(UI::InGame::UI_NpcPracticePanel* p);
  static void OpenPracticePanel(Npc* npc);
  // row i of the summary; without a treasure, one's own
  static float GetFabaoValue(OrNull<ItemThing> fabao, int i, Npc* npc);

  void UpdateData(Npc* me);
  void ShowGong();
  void OnShow(const List<Value>& objs) override;
  void OnUpdate(float dt) override;

 private:
  void refresh();
  void showSwitches();
  void showNecks();
  void showTalismanPractice();
  void OnUpdate_Wai();
  void promote();
  void breakThrough(UI::Element* button, BrokenNeckType type);
  static void beckon(UI::InGame::UI_BntNickItem& button, bool due);  // a tribulation that can be met pulses

  // One who cultivates (panel_npc_practice_inner.cpp)
  void OnUpdate_Nei(NpcPractice& practice, g_emGongKind kind);
  void showTribulations(NpcPractice& practice);
  void showStage(NpcPractice& practice);
  void showCore(NpcPractice& practice);
  void showSouls(NpcPractice& practice);
  void showQuenchingItems(BodyPractice& body);
  void UpdataSpeed();

  // A god (panel_npc_practice_god.cpp)
  void showGodhood(GodPractice& god);
  void showTrialsOfFaith(GodPractice& god, bool obeys);

  // A spirit beast (panel_npc_practice_beast.cpp)
  void bindBeast();
  void OnUpdate_LingShou();

  // How one fights (panel_npc_practice_fight.cpp, panel_npc_practice_arts.cpp)
  void showTreasureSummary();
  void UpdateBodyPracticePs();
  void showArts();

  Ref<ThinkingAnimalPage> animalPage_;
  Str study_;                 // the caption of its button
  Ref<UI::Element> ColdDown;  // of the neck that is counting down
  bool needUpdateQItem = true, needRefresh_ = false;
};

}  // namespace Tolvaran
