#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

// Setting index or value by code raises no change notice.
class ComboBox : public Component {
  GAME_CLASS(ComboBox)
 public:
  Str get_title() const { return get_text(); }
  void set_title(const Str& v) { set_text(v); }
  List<Str> get_items() const;
  void set_items(const List<Str>& v);
  List<Str> get_values() const;
  void set_values(const List<Str>& v);
  List<Str> get_icons() const;
  void set_icons(const List<Str>& v);
  List<Str> get_tips() const;
  void set_tips(const List<Str>& v);
  int get_selectedIndex() const;  // -1: none
  void set_selectedIndex(int v);
  Str get_value() const;
  void set_value(const Str& v);
};

}  // namespace Tolvaran::UI
