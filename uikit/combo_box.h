/*
 * Declares a button that offers a choice from a popup list. Its entries are spread over parallel
 * lists joined by index, and the popup is kept between openings.
 */
#pragma once
#include "uikit/button.h"

namespace Tolvaran::UI {

class ListView;

// Setting index or value by code raises no change notice.
class ComboBox : public Button {
  GAME_CLASS(ComboBox)
 public:
  List<Str> get_items() const { return items_; }
  void set_items(const List<Str>& v);
  List<Str> get_values() const { return values_; }
  void set_values(const List<Str>& v) { values_ = v; }
  List<Str> get_icons() const { return icons_; }
  void set_icons(const List<Str>& v) { icons_ = v; }
  List<Str> get_tips() const { return tips_; }
  void set_tips(const List<Str>& v) { tips_ = v; }
  int get_selectedIndex() const { return index_; }  // -1: none
  void set_selectedIndex(int v);
  Str get_value() const;
  void set_value(const Str& v);
  int get_visibleItemCount() const { return visibleItems_; }
  void set_visibleItemCount(int v) { visibleItems_ = v; }
  Component* get_dropdown() const { return dropdown_; }
  // Is read only while there is no popup yet, so it must be set before the first opening.
  void set_dropdownName(const Str& component) { dropdownName_ = component; }
  void open();

 protected:
  void react(Event& event) override;
  void onDispose() override;

 private:
  void fill(ListView& list);
  void choose(Event* event);

  // Entry i of each list belongs to item i. The other three may be shorter: what they lack counts
  // as empty text.
  List<Str> items_, values_, icons_, tips_;
  Ref<Component> dropdown_;
  Str dropdownName_ = "ComboBox_popup";
  int index_ = -1, visibleItems_ = 10;
};

}  // namespace Tolvaran::UI
