#pragma once
#include "ui/bindings/UI_PlayerCosmeticsPanel.h"
#include "ui/framework/panel_base.h"

namespace Tolvaran {

class CosmeticsData;
class CosmeticsDef;
enum class g_emCosmeticsType;

// The wardrobe: other looks for buildings, spirit beasts, mounts and items. A chosen look counts from the next game on.
class Panel_Cosmetics : public Panel_Base {
  GAME_CLASS(Panel_Cosmetics)
 public:
  explicit Panel_Cosmetics(UI::InGame::UI_PlayerCosmeticsPanel* layout);

  void Show();
  void OnHide() override;
  void UpdateCosmeticsCount();
  void ShowCosmeticsByTypes();
  List<Str> GetUnLockCosmeticsByTypes(const List<g_emCosmeticsType>& kinds) const;
  void ResetCurTypeUse();

  Ref<UI::InGame::UI_PlayerCosmeticsPanel> UIInfo;
  List<Ref<UI::Element>> TypeBtns = List<Ref<UI::Element>>::make();
  Str CurTitle;
  List<g_emCosmeticsType> CurTypes;
  Str CurOrigin;
  Str CurCosmetic;

 private:
  void backToOverview();
  void chooseKind(UI::Element* tab);
  void OnClickOrigin(UI::Element* entry);
  void OnClickCosmetic(UI::Element* entry);
  bool isInUse(const CosmeticsDef& def, const CosmeticsData& look) const;

  bool dirty_ = false;  // a look was changed while it was open
};

}  // namespace Tolvaran
