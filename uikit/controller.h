#pragma once
#include "uikit/event.h"

namespace Tolvaran::UI {

class Component;

// A named page number of a component; the layout says what each page changes.
class Controller : public Object {
  GAME_CLASS(Controller)
 public:
  Str get_name() const;
  int get_selectedIndex() const { return page_; }
  void set_selectedIndex(int page);  // takes effect at once; pages that do not exist change nothing
  Str get_selectedPage() const;      // null for a page without a name
  void set_selectedPage(const Str& name);
  int get_pageCount() const;
  Component* get_parent() const { return parent_; }
  Listeners& onChanged() { return changed_; }

 private:
  friend class Component;
  BORROWED Component* parent_ = nullptr;
  const struct ControllerInfo* info_ = nullptr;
  int page_ = 0;
  Listeners changed_;
};

}  // namespace Tolvaran::UI
