#pragma once
#include "uikit/button.h"
#include "uikit/list_view.h"

namespace Tolvaran::UI {

// Entries with a text and what they do. Entries have names, by which they are found again.
class PopupMenu : public Object {
  GAME_CLASS(PopupMenu)
 public:
  explicit PopupMenu(const Str& component = "NormalPopupMenu");

  Button* addItem(const Str& text, const Action<>& chosen);
  void clearItems();
  int get_itemCount() const { return list_ ? list_->get_childCount() : 0; }
  Button* getItem(const Str& name) const;
  void setItemText(const Str& name, const Str& text);
  void setItemGreyed(const Str& name, bool v);
  void setItemVisible(const Str& name, bool v);
  void setItemChecked(const Str& name, bool v);
  void show(Element* target = nullptr);
  void hide();
  Component* get_pane() const { return pane_; }

 private:
  void choose(Event* event);

  Ref<Component> pane_;
  Ref<ListView> list_;
};

}  // namespace Tolvaran::UI
