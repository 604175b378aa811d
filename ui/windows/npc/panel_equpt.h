/*
 * Ties slot buttons to equipment types: the maps lead from a type to its button, and slotOf reads
 * the type back out of a button. The secret bodies take a path of their own, in which
 * UpdateSuperPartCell redraws three lists through showParts and a click on a cell's button runs
 * ClickSuperPartEqupt.
 */
#pragma once
#include "practice/enums/super_part_equpt_kind.h"
#include "ui/bindings/UI_Bnt_EquipItem.h"
#include "ui/bindings/UI_WindowEquip.h"
#include "ui/windows/npc/figure_picture.h"
#include "ui/windows/npc/npc_page.h"

namespace Tolvaran {

// What somebody wears and carries.
class Panel_Equpt : public NpcPage {
  GAME_CLASS(Panel_Equpt)
 public:
  Ref<UI::InGame::UI_WindowEquip> Panel;

  explicit Panel_Equpt(UI::InGame::UI_WindowEquip* p);
  // The cast checks nothing, so the button's data must already hold a valid slot type as a whole
  // number.
  static g_emEquipType slotOf(UI::Element* button) { return g_emEquipType(button->get_data().toWhole()); }
  static void SetLoading(UI::InGame::UI_Bnt_EquipItem* value, OrNull<ItemThing> item);

  void UpdateData(Npc* me);
  void UpdateDate();  // draws everything anew
  void UpdateSuperPartCell();
  void SelectBtn(OrNull<UI::InGame::UI_Bnt_EquipItem> btn);
  void FabaoActive(g_emEquipType et);
  Str tooManyTalismans() const;
  void OnShow(const List<Value>& objs) override;
  void OnUpdate(float dt) override;
  void OnHide() override;

 private:
  using Slot = UI::InGame::UI_Bnt_EquipItem;
  using PartKind = g_emSuperPartEquptKind;

  void addSlot(g_emEquipType type, Slot* slot);
  void showSlot(g_emEquipType type, Slot& slot);
  ItemThing* itemIn(g_emEquipType type) const;
  bool isBlocked() const;  // the player may not change what this person wears, or not now
  void OnClick(Slot* slot);
  void drop(g_emEquipType type);
  void use(g_emEquipType type);
  void _DoFuClick(g_emEquipType type);

  // Secret bodies (panel_equpt_parts.cpp)
  void showParts(PartKind kind, UI::ListView* list);
  // Shows a tip when the answer is no, so it belongs in click handlers. Drawing code asks
  // isBlocked instead.
  bool mayChangeParts() const;
  void ClickSuperPartEqupt(PartKind kind, int index);

  std::map<g_emEquipType, Ref<Slot>> bnts;
  std::map<g_emEquipType, Ref<UI::Button>> fu_a;
  Ref<Slot> curBtn;
  FigurePicture figure_;
  bool figureChanged_ = false;
};

}  // namespace Tolvaran
