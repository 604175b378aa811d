#pragma once
#include "uikit/event.h"

namespace Tolvaran::UI {

class Component;

// A named page number of a component; the layout says what each page changes.
class Controller : public Object {
  GAME_CLASS(Controller)
 public:
  Controller() = default;
  Controller(Component* parent, int index, const Str& name) : parent_(parent), index_(index), name_(name) {}

  Str get_name() const { return name_; }
  int get_selectedIndex() const;
  void set_selectedIndex(int page);        // takes effect at once
  Str get_selectedPage() const;            // null for a page without a name
  void set_selectedPage(const Str& name);  // a name that does not exist changes nothing
  int get_pageCount() const;
  Component* get_parent() const { return parent_; }
  Listeners& onChanged() { return changed_; }

 private:
  friend class Component;
  BORROWED Component* parent_ = nullptr;  // it holds this one
  int index_ = 0;
  Str name_;
  Listeners changed_;
};

}  // namespace Tolvaran::UI
