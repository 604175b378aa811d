#pragma once
#include "core/object/marks.h"

namespace Tolvaran::UI {

class Element;

// clang-format off
enum class EventType {
  TouchBegin, TouchMove, TouchEnd, Click, RightClick, RollOver, RollOut, DragStart, DragMove, DragEnd, Drop, Wheel,
  KeyDown, AddedToStage, RemovedFromStage, Changed, ClickItem, RightClickItem, FocusIn, FocusOut, Submit, ClickLink,
  Scroll, ScrollEnd, GripTouchEnd, Expand
};
// clang-format on

// One notice on its way through the handlers.
class Event : public Object {
  GAME_CLASS(Event)
 public:
  EventType type = EventType::Click;
  Ref<Element> sender;     // whose handlers run now
  Ref<Element> initiator;  // where the event began
  Value data;              // entry of an item click, dropped value, value of a link
  Vec2 position;           // of the pointer, in pixels from the top left
  int button = 0;          // 0 left, 1 right, 2 middle
  int touchId = -1;
  int keyCode = 0;
  float wheel = 0;  // steps, upwards positive
  bool shift = false, ctrl = false, alt = false;
  bool doubleClick = false;

  void stop() { stopped_ = true; }              // no further object hears of it
  void preventDefault() { prevented_ = true; }  // the toolkit's own reaction stays out
  bool get_stopped() const { return stopped_; }
  bool get_prevented() const { return prevented_; }

 private:
  bool stopped_ = false, prevented_ = false;
};

using Handler = Action<Event*>;

// A handler that does not ask for the event. It is equal to another where the function itself is.
template <class F>
struct WithoutEvent : F {
  void operator()(Event*) { F::operator()(); }
};

// The handlers of one event of one object. Adding an equal one twice keeps one; two methods are equal when object,
// method and bound values are, a lambda is always new.
//   button->onClick().add(this, &Window::buy, price);   button->onClick().set([this] { ... });
class Listeners {
 public:
  template <class... F>
  void add(F&&... f) {
    addHandler(handler(std::forward<F>(f)...));
  }
  template <class... F>
  void remove(F&&... f) {
    removeHandler(handler(std::forward<F>(f)...));
  }
  template <class... F>
  void set(F&&... f) {  // replaces all
    clear();
    addHandler(handler(std::forward<F>(f)...));
  }
  void clear();
  bool empty() const { return handlers_.empty(); }
  void call(Event& event) const;  // handlers may change this list, or end its owner

 private:
  void addHandler(const Handler& handler);
  void removeHandler(const Handler& handler);
  static Handler handler(const Handler& h) { return h; }
  template <class F>
  requires(!std::is_convertible_v<F, Handler>) static Handler handler(F f) { return WithoutEvent<F>{std::move(f)}; }
  template <class T, class M, class... Bound>
  static Handler handler(T* object, M f, Bound... bound) {
    return handler(method(object, f, std::move(bound)...));
  }
  std::vector<Handler> handlers_;
};

}  // namespace Tolvaran::UI
