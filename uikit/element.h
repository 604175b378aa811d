#pragma once
#include "uikit/event.h"

namespace Tolvaran::UI {

class Component;
class Controller;
class Group;
class Root;

// Base of everything that stands in a window.
class Element : public Object {
  GAME_CLASS(Element)
 public:
  Element();
  ~Element() override;

  // Place and size in units of the parent. What code sets holds until a page change of the element.
  float get_x() const;
  float get_y() const;
  float get_width() const;
  float get_height() const;
  void set_x(float v);
  void set_y(float v);
  void set_width(float v);
  void set_height(float v);
  void setPosition(float x, float y);
  void setSize(float width, float height);
  void center(bool stay = false);  // in the parent, or in the root; stay: also after size changes
  void fill(bool stay = true);     // takes the size of the parent
  float get_scaleX() const;
  float get_scaleY() const;
  void set_scaleX(float v);
  void set_scaleY(float v);
  void setScale(float x, float y);
  void setPivot(float x, float y);  // 0 to 1; scale and turning happen about it
  float get_rotation() const;
  void set_rotation(float degrees);

  float get_alpha() const;
  void set_alpha(float v);
  bool get_visible() const;
  void set_visible(bool v);
  bool get_touchable() const;
  void set_touchable(bool v);
  bool get_greyed() const;  // looks grey, still sends clicks
  void set_greyed(bool v);
  bool get_enabled() const;  // false: greyed and not touchable
  void set_enabled(bool v);

  Str get_name() const;
  void set_name(const Str& v);
  Component* get_parent() const;
  Root* get_root() const;  // null while the object is not on the screen
  Group* get_group() const;
  bool get_onStage() const;
  bool get_showing() const;  // on the screen with all its parents visible

  // Title and icon of a component go to its children of these names.
  virtual Str get_text() const;
  virtual void set_text(const Str& v);
  virtual Str get_icon() const;
  virtual void set_icon(const Str& url);

  // Free slots for the windows' code.
  Value get_data() const;
  Value get_data2() const;
  Value get_data3() const;
  Value get_data4() const;
  Value get_data5() const;
  void set_data(const Value& v);
  void set_data2(const Value& v);
  void set_data3(const Value& v);
  void set_data4(const Value& v);
  void set_data5(const Value& v);

  Str get_tooltip() const;
  void set_tooltip(const Str& v);
  void setTooltip(const Fn<Str(Element*, Value)>& provider, const Value& value = {});  // asked when the tip opens

  void removeFromParent();
  void Dispose();
  bool get_disposed() const;
  bool get_hasTween() const;

  // Conversions: own units, pixels of the screen from the top left, units of another object.
  Point toGlobal(Point own) const;
  Point fromGlobal(Point pixels) const;
  Point toObject(Point own, const Element* other) const;

  Listeners& on(EventType type);
  Listeners& onCapture(EventType type);
  Listeners& onClick() { return on(EventType::Click); }
  Listeners& onRightClick() { return on(EventType::RightClick); }
  Listeners& onRollOver() { return on(EventType::RollOver); }
  Listeners& onRollOut() { return on(EventType::RollOut); }
  Listeners& onTouchBegin() { return on(EventType::TouchBegin); }
  Listeners& onTouchMove() { return on(EventType::TouchMove); }
  Listeners& onTouchEnd() { return on(EventType::TouchEnd); }
  Listeners& onChanged() { return on(EventType::Changed); }
};

}  // namespace Tolvaran::UI
