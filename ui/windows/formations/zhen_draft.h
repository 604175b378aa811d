#pragma once
// The plan that the player is working on: nodes by their cells, and who stands on them. It knows no window.
#include "core/containers/order_dict.h"
#include "practice/formations/zhen_shape.h"
#include "ui/windows/formations/zhen_grid.h"

namespace Tolvaran {

struct ZhenNodeUIInfo {
  Ref<ZhenNodeDef> def;
  int rot = 0;
  Ref<Npc> npc;
  int npcId = 0;  // stays while he is away
};

class ZhenDraft {
 public:
  using Placed = std::vector<std::pair<ZhenCell, ZhenNodeUIInfo>>;
  enum class Pasted { Fine, Unreadable, NotUnlocked };

  ZhenDraft();
  ~ZhenDraft();

  int count() const { return nodes_.Count(); }
  const ZhenNodeUIInfo* at(ZhenCell cell) const { return nodes_.find(cell.key()); }
  int indexOf(ZhenCell cell) const { return nodes_.GetIdx(cell.key()); }  // the main node is the first
  ZhenCell cellOf(int index) const { return ZhenCell::ofKey(nodes_.GetK(index)); }
  List<Ref<Npc>> npcs() const;
  bool changed() const { return nodes_.Version() != 0; }

  void load(const ZhenShape* shape, const List<int>& npcIds, const ZhenGrid& grid);
  void place(ZhenCell cell, ZhenNodeDef* def, int rot);
  void remove(ZhenCell cell) { nodes_.Remove(cell.key()); }
  void rotate(ZhenCell cell);
  void assign(ZhenCell cell, Npc* npc);

  // The slots of the neighbours that face a cell, with the side on which each lies.
  std::vector<std::pair<Str, int>> slotsFacing(ZhenCell cell) const;
  // How a node must be turned to link with a neighbour. `wished` is taken if it links.
  int fittingRotation(ZhenCell cell, ZhenNodeDef& def, std::optional<int> wished) const;

  void writeTo(ZhenShape& shape) const;
  void save(ZhenShape& shape);  // the people of its schemes follow their nodes
  void save(ZhenScheme& scheme);

  Str shareText() const;  // "x|y|rotation|kind|..."
  Pasted paste(const Str& text, const ZhenGrid& grid);

 private:
  OrderDic<ZhenNodeUIInfo> nodes_;
};

}  // namespace Tolvaran
