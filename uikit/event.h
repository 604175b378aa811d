#pragma once
#include "core/object/object.h"
#include "uikit/geometry.h"

namespace Tolvaran::UI {

class Element;

enum class EventType : uint8_t {
  TouchBegin,
  TouchMove,
  TouchEnd,
  Click,
  RightClick,
  RollOver,
  RollOut,
  DragStart,
  DragMove,
  DragEnd,
  Drop,
  Wheel,
  KeyDown,
  AddedToStage,
  RemovedFromStage,
  Changed,
  ClickItem,
  RightClickItem,
  FocusIn,
  FocusOut,
  Submit,
  ClickLink,
  Scroll,
  ScrollEnd,
  SizeChanged,
  PositionChanged,
  GripTouchEnd,
  Expand
};

// One notice on its way through the handlers.
class Event : public Object {
  GAME_CLASS(Event)
 public:
  EventType type = EventType::Click;
  Ref<Element> sender;     // whose handlers run now
  Ref<Element> initiator;  // where the event began
  Value data;              // entry of an item click, dropped value, value of a link
  float x = 0, y = 0;      // pointer, in pixels from the top left
  int button = 0;          // 0 left, 1 right, 2 middle
  int touchId = -1;
  int keyCode = 0;
  float wheel = 0;
  bool shift = false, ctrl = false, alt = false;
  bool doubleClick = false;

  Point position() const { return {x, y}; }
  void stop() { stopped_ = true; }              // no further object hears of it
  void preventDefault() { prevented_ = true; }  // the toolkit's own reaction stays out
  bool get_stopped() const { return stopped_; }
  bool get_prevented() const { return prevented_; }

 private:
  bool stopped_ = false, prevented_ = false;
};

using Handler = Action<Event*>;

// The handlers of one event of one object. Adding an equal handler twice keeps one.
class Listeners {
 public:
  void add(const Handler& handler);
  void remove(const Handler& handler);
  void set(const Handler& handler);  // replaces all
  void clear();
  bool empty() const { return handlers_.empty(); }
  // Method of an object, with or without the event, with bound values.
  template <class T, class M, class... Bound>
  void add(T* object, M method, Bound... bound) {
    add(bind(object, method, bound...));
  }
  template <class T, class M, class... Bound>
  void remove(T* object, M method, Bound... bound) {
    remove(bind(object, method, bound...));
  }
  template <class T, class M, class... Bound>
  void set(T* object, M method, Bound... bound) {
    set(bind(object, method, bound...));
  }

  void call(Event& event);  // handlers may change this list, or end its owner

 private:
  template <class T, class M, class... Bound>
  static Handler bind(T* object, M method, Bound... bound);
  std::vector<Handler> handlers_;
};

}  // namespace Tolvaran::UI
