#pragma once
// A dialogue as boxes with lines between them. A box is dragged at its middle and opened by a double click; a line is
// drawn from a handle to another box, and goes when it is clicked or drawn again. Dragging the ground moves the view.
#include "ui/bindings/UI_dlg_blank.h"
#include "ui/bindings/UI_dlg_node.h"
#include "uikit/graph.h"
#include "world/rpg/dlg_mgr.h"

namespace Tolvaran {

class DialogueGraph {
 public:
  Dict<Str, Ref<DlgNode>> nodes = Dict<Str, Ref<DlgNode>>::make();
  Action<DlgNode*> onOpen;

  void bind(UI::InGame::UI_dlg_blank* canvas);
  void clear();
  // Without a name it gets a new one. One that the name had before is replaced.
  DlgNode* add(emDlgNodeType kind, const Str& text, const Str& name = {}, std::optional<Vec2> pixels = {});
  void add(DlgNode* node);
  void remove(const Str& name);
  void link(const Str& from, const Str& to);
  void refresh(DlgNode* node);
  void layOut(bool fresh);
  void zoom(float share);  // 0 to 1
  void writePlaces();      // into the nodes

 private:
  using Box = UI::InGame::UI_dlg_node;

  void showLinks();
  void showLink(const Str& from, const Str& to);
  void drag(UI::Event* event, const Str& name, bool fromBelow);
  void drop(UI::Event* event, const Str& name, bool fromBelow);
  void draw(const Str& from, const Str& to);
  bool unlink(const Str& from, const Str& to);
  Vec2 handleOf(const Str& name, bool below) const;
  void moveTo(Vec2 corner);
  static void lay(UI::Graph& line, Vec2 from, Vec2 to);

  UI::InGame::UI_dlg_blank* canvas_ = nullptr;
  Dict<Str, Ref<Box>> boxes_;
  std::vector<Ref<UI::Graph>> lines_;
  Ref<UI::Graph> pending_;  // follows the pointer
  Vec2 corner_, grip_;
  int lastNumber_ = 0;
};

}  // namespace Tolvaran
