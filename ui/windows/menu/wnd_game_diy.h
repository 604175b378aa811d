#pragma once
#include "game/difficulty_pack.h"
#include "ui/bindings/UI_WindowGameDiyAndroid.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"

namespace Tolvaran {

class ImmortalConstraintDef;
class MutationTriggerDiyMainPanel;

// The set-up of a new game: difficulty, map, content packs, surroundings and the rules of the hardest challenge.
// Over a running game it shows what was chosen.
class Wnd_GameDIY : public WindowEx<UI::InGame::UI_WindowGameDiyAndroid>, public IEscOverride {
  GAME_CLASS(Wnd_GameDIY)
 public:
  using Start = Action<DifficultyPack*, List<Str>>;

  Start CallBack;
  Ref<DifficultyPack> CurPack;                        // to begin with; never changed
  Ref<DifficultyPack> pack = make<DifficultyPack>();  // as it is edited
  List<Str> SelectAffix;
  bool justview = false, useMutation = false;

  static Wnd_GameDIY* ShowWnd(const Start& cb, DifficultyPack* pack = nullptr, bool view = false,
                              const List<Str>& selectAffix = {}, bool useMutation = false);
  HIDDEN static void switchOnPack(const Action<>& open);  // the first time, the player is asked
  bool get_CantModifier() const;
  bool get_IsHardCore() const { return pack->GetLabelSelect("HardCore") == 1; }
  bool IsDefSelected(const Str& name) const;
  void ClickSure();
  Str CopyEditSeed() const;
  bool PasteEditSeed(const Str& code);  // false for what is no share code

  List<Ref<WindowPart>> GetParts() override;
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;
  void Esc() override;

 private:
  void UpdateDifficultySet();
  void SelectDifficulty(int level);
  void InitMap();
  void UpdateNormalState();
  void UpdateDlcState();
  void ClickDLCItem(DLC which);
  bool _DLCUseable(DLC which) const;
  void back();

  void ShowMutationDiy();
  void HideMutationDiy();
  void chooseAffixes();
  void takeAffixes();
  Ref<MutationTriggerDiyMainPanel> Panel_TriggerDiy;

  // Seed and surroundings (wnd_game_diy_surroundings.cpp)
  struct EnvGroup {
    List<Str> options;
    Str usual;
    UI::ListView* list;
    UI::Element* summary;
    Str shown() const { return options[std::max(list->get_selectedIndex(), 0)]; }
    void show(const Str& option) const;
  };
  void OnInit_EditSeed();
  void EnterEditEnv();
  void LeaveEditEnv(bool apply);
  void _RefreshEnv();
  std::vector<EnvGroup> envGroups_;

  // The hardest challenge (wnd_game_diy_rules.cpp)
  std::vector<Str> chosenRules() const;
  void openRules();
  void showRules();
  void showRule(ImmortalConstraintDef& rule, bool inGroup, UI::Element* row);
  void chooseRule(ImmortalConstraintDef& rule, int button);
  bool IsDefSelectAble(ImmortalConstraintDef& rule) const;
  void RemoveClosedDLCConstraints();
  void UpdateImmortalLevelInfo();

  int SelectDifficultySet = -1;  // with which it opened
};

}  // namespace Tolvaran
