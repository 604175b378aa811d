#pragma once
#include "npc/evolution/animal_thoughts.h"
#include "ui/bindings/UI_A2HCreateAgg.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class HERaceInfoDef;
class HumanoidEvoRuleDef;

// The thoughts of an animal: the player has it remember some, picks three that share a fragment, and lets it think.
// Which three are picked is kept in the thoughts themselves, and so in saves.
class Wnd_A2HCreateAgg : public SingletonWindowEx<Wnd_A2HCreateAgg, UI::InGame::UI_A2HCreateAgg> {
  GAME_CLASS(Wnd_A2HCreateAgg)
 public:
  static void ShowNpc(OrNull<Npc> animal);

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  AnimalToHuman& mind() const;
  void FindOutTStateConsider();
  void showAll();
  void showProgress();
  void UpdateThinks();
  void UpdateConsider();
  void showThought(UI::Element* entry, ThinkFrag* thought, bool remembered);
  Str GetThinkToolTip(ThinkFrag& thought, bool remembered, const Str& only = {}) const;

  void AddConsider(ThinkFrag* thought);
  void ClearConsider();
  void ClickRememberThink(ThinkFrag* thought);
  void ClickDeleteThink(ThinkFrag* thought);
  Str GetCreateAggTip() const;  // why it can't think now; null if it can
  void ClickCreateAgg();
  void CreateAgg();

  Ref<Npc> npc;
  Ref<HERaceInfoDef> npcRaceDef;
  Ref<HumanoidEvoRuleDef> herule;
  List<Str> ConsiderableFrag;  // fragments that three thoughts hold
  Str ConsiderFrag;            // the one that those picked share
  List<Ref<ThinkFrag>> think2Consider;
  bool onlySee = false;
  bool showRememberMsg = false;  // the player was asked once
  int64_t lastFrame = -1;
};

}  // namespace Tolvaran
