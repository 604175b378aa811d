#pragma once
// The editor of formations. A shape is a plan of nodes; a scheme says who stands on them. Files: wnd_create_zhen.cpp
// (pages, saving, sharing), _nodes.cpp (work on the map), _shapes.cpp (the list), _schemes.cpp.
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/formations/node_filters.h"
#include "ui/windows/formations/wnd_create_zhen_select_node.h"
#include "ui/windows/formations/wnd_zhen_shape_detail.h"
#include "ui/windows/formations/zhen_map_view.h"

namespace Tolvaran {

class Wnd_Message;

class Wnd_CreateZhen : public SingletonWindowEx<Wnd_CreateZhen, UI::InGame::UI_CreateZhen>, public IEscOverride {
  GAME_CLASS(Wnd_CreateZhen)
 public:
  Ref<ZhenMapView> Map = new ZhenMapView;

  void SelectShapeID(int id);  // 0: a new one
  void SelectZhenScheme(int id);
  void Back2List();
  void SwitchShapeAndInfo();
  void BackToStart();                // from editing to the list, from the list to the game
  HIDDEN static void keepUnsaved();  // the game ends, and nobody can be asked
  ZhenShape* GetCurZShape() const { return selectNodeShape; }

  List<Ref<WindowPart>> GetParts() override;
  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;
  void DoHideAnimation() override;
  void Esc() override { BackToStart(); }

 private:
  enum Frame { ListOnly, EditingShape, EditingScheme, ListAndShape };
  static constexpr int SchemesPerShape = 3;

  bool inScheme() const { return nZhenSchemeID != 0; }
  ZhenShape* openShape() const;
  bool isFixed() const;  // the open shape came with a secret art
  void showFrame(Frame frame);
  void load(const List<int>& npcIds);
  void RecalcZhenSchemeValue();
  void RefreshZhenTitle();
  void ResetAll();
  void save(const Action<>& then = {});
  void saveShape(const Action<>& then);
  void store(ZhenShape& shape);
  void afterAskingToSave(const Action<>& leave);
  void share();
  void useShare();
  static Wnd_Message* askName(const Str& title, const Str& proposal, const Action<Str>& use);

  // Nodes
  void bindNodes();
  void clickCell(ZhenCell cell);
  void offerNodes(ZhenCell cell);
  void placeNode(ZhenCell cell, ZhenNodeDef* def, int rot);
  void RotNode();
  void UnSetZhenNode(ZhenCell cell);
  void ShowNodeInfo(ZhenCell cell);
  void HideNodeInfo();
  void stopOffering();
  void SelectZhenNodeNpc();
  Ref<ZhenNodeTipInfo> placeForTip(ZhenCell cell) const;

  // The list of shapes
  void InitShapeList();
  void RefreshShapeList();
  void renderShape(int row, Element* entry);
  void showShapePanel(ZhenShape* shape);
  void openFromList(int id);
  void createEmptyShape();
  static ZhenShape* createShape(const Str& name);
  void renameShape();
  void copyShape();
  void deleteShape();

  // Schemes
  void bindSchemes();
  static std::vector<ZhenScheme*> schemesOf(int shapeId);
  void showSchemeSlots(ZhenShape& shape);
  void openSchemeSlot(int shapeId, int slot);
  void Shape2Scheme();
  void saveScheme(const Action<>& then);
  void renameScheme();
  void deploy();

  Ref<Wnd_CreateZhen_SelectNode> selectZhenNode = new Wnd_CreateZhen_SelectNode;
  Ref<Wnd_ZhenShapeDetail> showShapeDetail = new Wnd_ZhenShapeDetail;
  NodeFilters filters_;
  ZhenDraft draft_;
  Ref<ZhenShape> selectNodeShape = make<ZhenShape>();  // the draft, parsed
  Ref<Zhen> selectZhenV;                               // what the open scheme would give
  int nShapeID = 0, nZhenSchemeID = 0;                 // 0: not saved yet; a shape is edited
  std::optional<ZhenCell> inspected_, offeredFor_;     // cells of the panel and of the picker
  std::vector<Ref<ZhenShape>> shapes_;                 // of the list, after its first row
  Ref<ZhenShape> picked_;
};

}  // namespace Tolvaran
