#pragma once
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "ui/bindings/UI_WindowBodyPractice.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/practice/body_views.h"
#include "uikit/tree_view.h"

namespace Tolvaran {

enum class g_emGongStageLevel;

// Tempering the body: the weapons it can become, its parts and their qualities. The game's speed can be set here, for
// it takes time.
class Wnd_BodyPractice : public SingletonWindowEx<Wnd_BodyPractice, UI::InGame::UI_WindowBodyPractice> {
  GAME_CLASS(Wnd_BodyPractice)
 public:
  HIDDEN static void opensWith(Npc* npc, const Str& weapon = {}, const Str& part = {});
  Ref<Npc> _npc;

  void ShowBody(Npc* n, const Str& super = {}, const Str& part = {}) { ShowOrUpdate({n, super, part}); }
  void RefreshPanel(OrNull<Npc> n) {
    if (n) ShowBody(n);
  }
  void Jump2Part(const Str& super, const Str& part);
  void ShowPart(OrNull<NpcBodyPart> part);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  BodyPractice& body() const { return BodyViews::recordOf(*_npc); }
  void refresh();
  void RegistNpcList();
  void ShowSuperPartList();
  void ShowSuperPart(const Str& name);
  void UpdateSuperPartInfo();
  void showNeeded(const BPSuperPartDef& weapon);
  void UpdateBody();
  void RenderTreeNode(UI::TreeNode* node, Component* cell);
  bool isOpenTo(NpcBodyPart* part) const;
  static g_emGongStageLevel stageFor(NpcBodyPart* part);

  // wnd_body_practice_quenching.cpp
  void wireQuenching();
  void updatePart();
  void ShowQuenchingBegin();
  Str material() const;
  int cost(float plain) const;
  bool UpdateCost();  // whether it can be paid
  void SelectQItem();
  void OnClickBeginQuenching();
  void UpdateDoingQuenchingList();
  void offerFreshResult();

  Str SelectSuperPart, SelectMethod, _SelectItemKey;
  bool oldLoop_ = false;  // chosen before a method that can't be repeated
  Ref<NpcBodyPart> SelectPart;
  Dict<Str, Ref<UI::TreeNode>> nodes_;  // by part
  int shownLevel_ = 0, level_ = 0;      // of the weapon
  Dict<Str, int> resultsSeen_;          // by part
  Cadence refresh_{0.25f};
};

}  // namespace Tolvaran
