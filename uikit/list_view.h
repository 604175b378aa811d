#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

enum class ListFlow : uint8_t { Column, Row, Wrap, Grid, Pages };
enum class SelectionMode : uint8_t { None, Single, Multiple, MultipleByClick };

// Entries come from a pool and keep everything when they are used again.
class ListView : public Component {
  GAME_CLASS(ListView)
 public:
  Str get_defaultItem() const;  // URL
  void set_defaultItem(const Str& url);
  ListFlow get_flow() const;
  void set_flow(ListFlow v);
  float get_lineGap() const;
  void set_lineGap(float v);
  float get_columnGap() const;
  void set_columnGap(float v);
  bool get_foldInvisibleItems() const;
  void set_foldInvisibleItems(bool v);
  void resizeToFit(int items = -1, float minSize = 0);

  Component* addItemFromPool(const Str& url = {});
  void removeChildToPool(Element* child);
  void removeChildToPoolAt(int index);
  void removeChildrenToPool(int first = 0, int last = -1);

  Fn<void(int, Element*)> itemRenderer;
  Fn<Str(int)> itemProvider;  // URL of the entry for an item; the default item without it
  int get_numItems() const;
  void set_numItems(int v);  // makes or returns entries and calls the renderer for each
  void setVirtual();         // entries exist for the rows in view only
  bool get_isVirtual() const;
  void refreshVirtualList();
  int childIndexToItemIndex(int index) const;
  int itemIndexToChildIndex(int index) const;

  SelectionMode get_selectionMode() const;
  void set_selectionMode(SelectionMode v);
  int get_selectedIndex() const;  // first selected item, -1: none
  void set_selectedIndex(int v);
  List<int> getSelection() const;
  void addSelection(int index, bool scrollThere = false);
  void removeSelection(int index);
  void clearSelection();
  void clickItem(int index);  // selects it and calls the handlers as a click does

  void scrollToView(int index, bool animated = false, bool toTop = false);
  bool get_scrollItemToViewOnClick() const;
  void set_scrollItemToViewOnClick(bool v);

  Listeners& onClickItem() { return on(EventType::ClickItem); }  // the event's data is the entry
  Listeners& onRightClickItem() { return on(EventType::RightClickItem); }
};

}  // namespace Tolvaran::UI
