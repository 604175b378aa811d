#pragma once
// The hexagon that shows one node of a formation, wherever it stands: on the editor's map, in a list, in a tip.
#include "practice/formations/zhen_shape.h"
#include "ui/bindings/UI_ZhenNode.h"

namespace Tolvaran {

// What a node's tip knows of the place where the node stands.
class ZhenNodeTipInfo : public Object {
  GAME_CLASS(ZhenNodeTipInfo)
 public:
  bool inEditor = false;
  Ref<ZhenShape> shape;
  int idx = -1;  // in the shape
  Str extraDetail;
};

struct UIZhenNodeExtension {
  using Cell = UI::InGame::UI_ZhenNode;
  enum State { Listed, InShape, InScheme, Selectable, Marker, Hovered };
  enum SlotMark { Plain, Linked, WithoutEffect, Open };

  static void InitNode(Cell* cell, ZhenNodeDef* def, int rot);
  static void InitNodeNpc(Cell* cell, Npc* npc);
  static void turn(Cell* cell, int rot);
  // Two slots that link with effect share one label between their nodes; one of the two shows it.
  static void markSlot(Cell* cell, int pos, SlotMark mark, bool showsPair);
  static UI::InGame::UI_ZhenNodeText* GetNodeTF(Cell* cell, int pos, bool ofPair);
  static UI::Image* GetNodeGround(Cell* cell, int pos);

  // The tip opens under the pointer; `place` is asked each time.
  static void SetTip(Cell* cell, const Fn<Ref<ZhenNodeTipInfo>()>& place = {});
  static void CleanUpData(Cell* cell);
};

}  // namespace Tolvaran
