#pragma once
// The editor's map: shows a draft with its chains and the cells where it can go on, and tells what the player clicks.
#include <map>

#include "ui/bindings/UI_CreateZhen.h"
#include "ui/framework/window_part.h"
#include "ui/windows/formations/ui_zhen_node_extension.h"
#include "ui/windows/formations/zhen_draft.h"

namespace Tolvaran {

class ZhenMapView : public WindowPartOf<UI::InGame::UI_CreateZhen> {
  GAME_CLASS(ZhenMapView)
 public:
  HIDDEN std::function<void(ZhenCell)> onClick, onRemove;
  HIDDEN std::function<void(int node)> onRemovalPreview;  // -1: it has ended
  HIDDEN std::function<Ref<ZhenNodeTipInfo>(ZhenCell)> placeForTip;

  HIDDEN const ZhenGrid& grid() const { return grid_; }
  // `shape` is the draft, parsed. In a scheme the nodes show their people, and no cells are offered.
  HIDDEN void show(const ZhenDraft& draft, ZhenShape* shape, bool inScheme);
  HIDDEN void mark(std::optional<ZhenCell> cell);  // the one that the player works on
  HIDDEN void offerRemoval(std::optional<ZhenCell> cell);
  HIDDEN void playTurn(ZhenCell cell);
  HIDDEN void lookAt(ZhenCell cell);
  Vec2 PixelsOf(int x, int y) const;  // where a cell is on the screen

  void OnInit() override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  using NodeView = UIZhenNodeExtension::Cell;

  NodeView* addView(UIZhenNodeExtension::State state);
  NodeView* viewAt(ZhenCell cell);
  void moveTo(NodeView* view, ZhenCell cell);
  void showNode(const ZhenDraft& draft, int index, bool inScheme);
  void drawGrid();
  void drawChains();
  void drawChain(UI::Graph* layer, const std::vector<int>& nodes, Color colour);
  std::optional<ZhenCell> cellAt(Vec2 pixels) const;
  void pan(UI::Event* event);
  void SetMapPosition(Vec2 offset);

  ZhenGrid grid_;
  Ref<ZhenShape> shape_;
  std::vector<ZhenCell> cells_;        // of the nodes, in their order
  std::map<int, Ref<NodeView>> zNode;  // by cell key
  Ref<NodeView> direNode, hovered_;
  int pointedAt_ = -1, toRemove_ = -1;  // nodes under the pointer, and under it with their remove button
  Vec2 pressedAt_, lastPointer_;
};

}  // namespace Tolvaran
