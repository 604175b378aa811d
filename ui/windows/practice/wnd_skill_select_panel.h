#pragma once
#include "npc/npc.h"
#include "ui/bindings/UI_SkillSelectPanel.h"
#include "ui/bindings/UI_ThingMagicButton.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The powers that somebody can use now, or powers and skills to read about, which the opener lists.
class Wnd_SkillSelectPanel : public SingletonWindowEx<Wnd_SkillSelectPanel, UI::InGame::UI_SkillSelectPanel> {
  GAME_CLASS(Wnd_SkillSelectPanel)
 public:
  HIDDEN static void opensWith(Npc* npc);

  void OpenMagicSelect(OrNull<Npc> npc, OrNull<AreaBase> area, bool reset);
  void BackMagicSelect() { OpenMagicSelect(_npc, _area, false); }
  void OpenMagicCheck() { open(ReadPowers, nullptr, nullptr); }
  void OpenSkillCheck() { open(ReadSkills, nullptr, nullptr); }
  void AddBtns(const List<Action<UI::InGame::UI_ThingMagicButton*>>& items);
  void SelectBtn(int index);
  void OpenPage(int index, const Action<bool>& onPageOpen = {});
  void SetDes(const Str& txt);
  HIDDEN static bool waitsForTarget();
  static void HideSelectSkill();  // gives up picking the target of a power that was used from here

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  static constexpr int UsePowers = 0, ReadPowers = 1, ReadSkills = 2;

  void open(int mode, Npc* npc, AreaBase* area);
  UI::InGame::UI_ThingMagicButton& addEntry();
  void addPower(const Str& name);
  void showPower(const Str& name, bool acted);
  void use(const Str& name, bool acted);

  Ref<Npc> _npc;
  Ref<AreaBase> _area;
  int curPageIndex = 0;
  static inline bool isInSkill = false;  // a power was chosen that needs a target
};

}  // namespace Tolvaran
