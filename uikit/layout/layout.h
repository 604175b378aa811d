#pragma once
#include "uikit/component.h"
#include "uikit/layout/blueprint.h"

namespace Tolvaran::UI {

// Places the children of one component as its layout lines say: measures what it holds, then deals out the room.
// Whoever measures a box measures each thing in it once: twice would double the work with each box in a box.
class Layout {
 public:
  explicit Layout(Component& component) : component_(component), plan_(*component.blueprint_) {}

  Vec2 measure(float width) { return measureBox(plan_.nodes[0], width); }
  void arrange(Vec2 size) { arrangeBox(plan_.nodes[0], {0, 0, size.x, size.y}); }
  void placeHidden(Element& element);  // as if it were shown alone

 private:
  struct Item {
    const LayoutNode* node;
    const Spec* spec;
    Element* element;  // none for a plain box
    Vec2 size;
    float needs = 0;  // of the width that a row gives it
  };
  struct Pads {
    float left, top, right, bottom;
    explicit Pads(const Spec& s)
        : left(s.number(Word::Pad)),
          top(s.number(Word::PadTop)),
          right(s.number(Word::PadRight)),
          bottom(s.number(Word::PadBottom)) {}
  };

  Item item(const LayoutNode& node) const;
  bool shown(const LayoutNode& node) const;
  std::vector<Item> flowing(const LayoutNode& box, const Spec& spec) const;

  Vec2 measureItem(const Item& item, float width);
  Vec2 measureBox(const LayoutNode& box, float width);
  void dealRow(std::vector<Item>& items, float gap, float width);
  void dealColumn(std::vector<Item>& items, float gap, float width, float height);
  Vec2 dealLines(std::vector<Item>& items, const Spec& box, float width, std::vector<Vec2>* places);

  void arrangeItem(const Item& item, const Rect& rect);
  void arrangeBox(const LayoutNode& box, const Rect& rect);
  void arrangeAnchored(const Item& item, const Rect& holder, const Pads& pads);
  static float makeRoom(std::vector<Item>& items, bool row, float lack);
  void arrangeLine(const LayoutNode& box, const Spec& spec, const Rect& area, bool row);

  Component& component_;
  const Blueprint& plan_;
};

}  // namespace Tolvaran::UI
