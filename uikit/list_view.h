#pragma once
#include <set>

#include "core/object/list.h"
#include "uikit/component.h"

namespace Tolvaran::UI {

struct LayoutNode;

enum class ListFlow { Column, Row, Wrap, Grid, Pages };
enum class SelectionMode { None, Single, Multiple };

// Entries come from a pool and keep everything when they are used again: handlers, pages, data, texts.
class ListView : public Component {
  GAME_CLASS(ListView)
 public:
  ListView();

  Str get_defaultItem() const { return defaultItem_; }  // name or URL of a component
  void set_defaultItem(const Str& v) { defaultItem_ = v; }
  ListFlow get_flow() const { return flow_; }
  void set_flow(ListFlow v);
  float get_lineGap() const { return gap_.y; }
  void set_lineGap(float v);
  float get_columnGap() const { return gap_.x; }
  void set_columnGap(float v);
  int get_columns() const { return columns_; }  // of a grid; 0: as many as there is room for
  void set_columns(int v);
  bool get_foldInvisibleItems() const { return folds_; }  // hidden entries take no room
  void set_foldInvisibleItems(bool v);
  void resizeToFit(int items = -1, float minSize = 0);

  Element* addChildAt(Element* child, int index) override;
  Component* addItemFromPool(const Str& url = {});
  void removeChildToPool(OrNull<Element> child) { removeChildToPoolAt(getChildIndex(child)); }
  void removeChildToPoolAt(int index);
  void removeChildrenToPool(int first = 0, int last = -1);

  Fn<void(int, Element*)> itemRenderer;
  Fn<Str(int)> itemProvider;  // component of each item; the default item without it
  int get_numItems() const { return virtual_ ? int(sizes_.size()) : get_childCount(); }
  void set_numItems(int v);            // makes or returns entries, and calls the renderer for each
  void setVirtual(bool loop = false);  // entries exist for the rows in view only
  bool get_isVirtual() const { return virtual_; }
  void refreshVirtualList();
  int childIndexToItemIndex(int index) const { return virtual_ ? firstItem_ + index : index; }
  int itemIndexToChildIndex(int index) const { return virtual_ ? index - firstItem_ : index; }
  int getFirstItemInView() const;

  SelectionMode get_selectionMode() const { return selectionMode_; }
  void set_selectionMode(SelectionMode v) { selectionMode_ = v; }
  int get_selectedIndex() const;  // of the first selected item, -1: none
  void set_selectedIndex(int v);
  List<int> getSelection() const;
  void addSelection(int index, bool scrollThere = false);
  void removeSelection(int index);
  void clearSelection();
  void selectAll();
  void clickItem(int index);  // as if the player clicked it

  void scrollToView(int index, bool animated = false, bool toTop = false);
  bool get_scrollItemToViewOnClick() const { return scrollsToClicked_; }
  void set_scrollItemToViewOnClick(bool v) { scrollsToClicked_ = v; }
  bool get_informationOnly() const { return informationOnly_; }  // entries take no clicks, only tips
  void set_informationOnly(bool v) { informationOnly_ = v; }

  Listeners& onClickItem() { return on(EventType::ClickItem); }  // the event's data is the entry
  Listeners& onRightClickItem() { return on(EventType::RightClickItem); }

 protected:
  friend class Element;
  friend struct Factory;
  void style(const Spec& spec, WordSet words) override;
  Vec2 contentSize(float width) override;
  Vec2 naturalSize(float width) override;
  void arrange() override;
  void scrolled() override;
  void onDispose() override;
  void holderTurned(int controller, int page) override {
    if (controller == setsController_) set_selectedIndex(page);
  }
  void entryEvent(Element* entry, Event& event);
  // Adds the entries that the package places, with the captions and icons that the layout gives them.
  void addEntries(const ComponentInfo& holder, const Str& name, const LayoutNode* line);

 private:
  struct Flowing {  // deals out places one after another
    const ListView& list;
    float width;
    int columns;
    Vec2 at = {}, size = {};
    float line = 0;
    int count = 0;
    Vec2 corner = {};            // within the padding
    float height = 0, page = 0;  // of pages side by side: when the next begins, and where this one does
    Rect next(Vec2 entry);
  };
  Flowing flowing(float width) const;
  bool sideways() const { return flow_ == ListFlow::Row || flow_ == ListFlow::Pages; }
  Vec2 pads() const;  // of both sides together
  Vec2 room() const;
  Vec2 entrySize(Element& entry, float width) const;
  Vec2 deal(float width, bool place);
  void fillView();
  Vec2 sampleSize(float width);
  bool showItems(int first, const std::vector<Rect>& places, float width);
  Component* take(const Str& url);
  void keepSpare(Ref<Element> entry);
  bool isSelected(int item) const;
  void select(int item, bool v);

  Str defaultItem_;
  ListFlow flow_ = ListFlow::Column;
  Vec2 gap_, itemSize_{-1, -1};  // item size by the layout; below 0: its own
  Vec2 usual_{1, 1};             // of a virtual list's items that were never seen
  int columns_ = 0;
  std::unordered_map<std::string, std::vector<Ref<Element>>> pools_;
  SelectionMode selectionMode_ = SelectionMode::Single;
  std::set<int> selected_;   // of a virtual list; else the entries know
  std::vector<Vec2> sizes_;  // of a virtual list's items, as far as they are known
  int firstItem_ = 0;
  const Skin* itemSkin_ = nullptr;
  int setsController_ = -1;
  bool virtual_ = false, loops_ = false, folds_ = true, scrollsToClicked_ = true, informationOnly_ = false;
  bool filling_ = false;
};

}  // namespace Tolvaran::UI
