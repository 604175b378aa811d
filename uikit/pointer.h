#pragma once
#include "uikit/element.h"

namespace Tolvaran::UI {

// What the player can't do for a while, with the interface or on the map. Buttons with a permit answer all the same.
struct PointerLocks {
  bool rightButton = false;
  bool mouse = false;  // nothing is pressed, and what the pointer rests on stays as it is
  bool scroll = false;
};

// Whether the element lies in the holder, or is it.
bool holds(const Element* holder, const Element* element);

// Turns presses and moves into events of the interface. Positions are pixels from the top left.
class Pointer {
 public:
  static Pointer& instance();

  // The operations answer whether the interface has taken the event; the map gets the rest.
  bool press(Vec2 at, int button = 0, int touch = -1);
  bool release(Vec2 at, int button = 0, int touch = -1);
  bool wheel(Vec2 at, float steps);
  void move(Vec2 at, int touch = -1);
  void setModifiers(bool shift, bool ctrl, bool alt);
  void refresh();  // what lies under a resting pointer may have changed
  void nextFrame();
  void reset();
  // The window has opened by itself, or the button has moved. What the player does just then is meant for what stood
  // there.
  static constexpr float ReadingTime = 0.5f;
  void cameUp(Element* element) { unread_.emplace_back(element, ReadingTime); }
  bool isUnread(const Element* element) const;

  Vec2 position() const { return at_; }
  Element* over() const { return over_; }
  Element* lastClicked() const { return lastClicked_; }  // null after a click beside the interface
  Element* hit(Vec2 at) const;
  bool turnsWheel() const { return turnsWheel_; }  // while it looks for what the wheel scrolls
  bool overInterface(Vec2 at) const;               // anything that takes the pointer, but for the root itself

  PointerLocks locks;
  void click(Element* element, bool rightButton = false);  // as if the player clicked it
  // A control uses the running press for itself: it becomes no click and scrolls nothing.
  void claim(Element* by);
  bool claimed() const;
  void startDrag(Element* element, int touch);
  void stopDrag(Element* element);
  Element* dragged() const { return dragged_; }
  static Vec2 inReach(const Element& window, Vec2 at);  // the nearest place where he can drag it again, and close it

  // Handlers from the root down to the target's, then from the target up.
  static void dispatch(Element* target, Event& event);
  // The player has given it another value, or confirmed it. Only its own handlers hear of that.
  static void changed(Element* element, EventType type = EventType::Changed);
  // Hears of all that the player does to an element, and lets it happen.
  using Witness = std::function<void(Element& target, const Event& event, const std::function<void()>& happen)>;
  static inline Witness witness;
  static void witnessed(Element& target, const Event& event, const std::function<void()>& happen);

 private:
  struct Press {
    int touch, button;
    Ref<Element> target;
    Vec2 at;
    bool claimed = false, swallowed = false;
  };
  Ref<Event> event(EventType type, Vec2 at, int touch, int button) const;
  Press* findPress(int touch, int button);
  bool locked(Element* target, int button) const;
  bool strikesBelow(Element* target, Vec2 at, int button);
  static void pass(Element* target, Event& event);
  static bool isScriptsTrap(const Element* target);
  void hover(Element* now);
  void tryDrag(Press& press);
  void moveDragged();
  void endDrag();

  std::vector<Press> presses_;
  Vec2 at_{-1, -1};
  Ref<Element> over_;
  Ref<Element> dragged_;
  int dragTouch_ = -1;
  Vec2 dragOffset_;  // from the element's corner to the pointer, in its parent's units
  Ref<Element> lastClicked_;
  double lastClick_ = -1;
  struct {
    Ref<Element> top;                 // what was pressed last: a window, or what else lies on the root
    Ref<Element> target;              // and in it
    std::vector<Ref<Element>> shown;  // all that lay there then
    Vec2 at;
    double when = 0;
    int button = -1;
    bool hasLost = false;
  } row_;                                               // of presses at the same place
  std::vector<Ref<Element>> shown_;                     // what lay on the root in the last frame
  std::vector<std::pair<Ref<Element>, float>> unread_;  // with the seconds that are left
  bool shift_ = false, ctrl_ = false, alt_ = false, turnsWheel_ = false;
};

}  // namespace Tolvaran::UI
