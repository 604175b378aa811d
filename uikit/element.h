#pragma once
#include "uikit/event.h"
#include "uikit/layout/words.h"

namespace Tolvaran::Engine {
class Canvas;
struct Affine;
struct Image;
}  // namespace Tolvaran::Engine

namespace Tolvaran::UI {

class Component;
class Group;
class Root;
class Skin;
struct Look;

using TooltipProvider = Fn<Str(Element*, Value)>;

// Base of everything that stands in a window. Units: 1,440 across the screen, origin at the top left, y downwards.
class Element : public Object {
  GAME_CLASS(Element)
 public:
  Element() = default;
  ~Element() override;

  // Place in the parent. What code sets wins over the layout until a page change moves the element.
  float get_x() const;
  float get_y() const;
  void set_x(float v);
  void set_y(float v);
  void setPosition(float x, float y);
  float get_width() const;
  float get_height() const;
  void set_width(float v);
  void set_height(float v);
  void setSize(float width, float height);
  void center(bool stay = false);  // whole units; stay: also after size changes
  void fill();                     // takes the parent's size, and follows it
  float get_scaleX() const { return scale_.x; }
  float get_scaleY() const { return scale_.y; }
  void set_scaleX(float v) { setScale(v, scale_.y); }
  void set_scaleY(float v) { setScale(scale_.x, v); }
  void setScale(float x, float y);
  void setPivot(float x, float y) { pivot_ = {x, y}; }  // 0 to 1; scale and turning happen about it
  float get_rotation() const { return rotation_; }
  void set_rotation(float degrees) { rotation_ = degrees; }

  float get_alpha() const { return alpha_; }
  void set_alpha(float v);
  bool get_visible() const { return visible_; }
  void set_visible(bool v);
  bool get_touchable() const { return touchable_; }
  void set_touchable(bool v) { touchable_ = v; }
  bool get_greyed() const { return greyed_; }  // looks grey, still sends clicks
  virtual void set_greyed(bool v);
  bool get_enabled() const { return touchable_ && !greyed_; }
  void set_enabled(bool v);
  void set_skin(const Str& v);  // a picture behind it, as layouts name it

  Str get_name() const { return name_; }
  void set_name(const Str& v) { name_ = v; }
  Component* get_parent() const { return parent_; }
  Root* get_root() const;  // null while the object is not on the screen
  Group* get_group() const { return group_; }
  bool get_onStage() const { return onStage_; }
  bool get_showing() const;  // on the screen, with everything that holds it

  // Title and icon of a component are those of its children with these names.
  virtual Str get_text() const { return {}; }
  virtual void set_text(const Str&) {}
  virtual Str get_icon() const { return {}; }
  virtual void set_icon(const Str&) {}

  // Free slots for the windows' code.
  Value get_data() const { return slot(0); }
  Value get_data2() const { return slot(1); }
  Value get_data3() const { return slot(2); }
  Value get_data4() const { return slot(3); }
  Value get_data5() const { return slot(4); }
  void set_data(const Value& v) { setSlot(0, v); }
  void set_data2(const Value& v) { setSlot(1, v); }
  void set_data3(const Value& v) { setSlot(2, v); }
  void set_data4(const Value& v) { setSlot(3, v); }
  void set_data5(const Value& v) { setSlot(4, v); }

  Str get_tooltip() const;
  void set_tooltip(const Str& v);
  void setTooltip(const TooltipProvider& provider, const Value& value = {});  // asked when the tip opens
  bool get_hasTooltip() const;
  Str tooltipText();

  bool get_draggable() const;
  void set_draggable(bool v);
  void setDragBounds(const Rect& pixels);
  void startDrag(int touchId = -1);
  void stopDrag();

  void removeFromParent();
  void Dispose();  // with everything below; harmless when done twice
  bool get_disposed() const { return disposed_; }
  bool get_hasTween() const;

  // Conversions between own units, pixels of the screen from the top left, and units of another object.
  Vec2 toGlobal(Vec2 own) const;
  Vec2 fromGlobal(Vec2 pixels) const;
  Vec2 toObject(Vec2 own, const Element* other) const;

  Listeners& on(EventType type);
  Listeners& onCapture(EventType type);  // called before those of the objects inside
  Listeners& onClick() { return on(EventType::Click); }
  Listeners& onRightClick() { return on(EventType::RightClick); }
  Listeners& onRollOver() { return on(EventType::RollOver); }
  Listeners& onRollOut() { return on(EventType::RollOut); }
  Listeners& onTouchBegin() { return on(EventType::TouchBegin); }
  Listeners& onTouchMove() { return on(EventType::TouchMove); }
  Listeners& onTouchEnd() { return on(EventType::TouchEnd); }
  Listeners& onChanged() { return on(EventType::Changed); }
  // The same for scripts: button:addHandler(EventType.Click, function(event) ... end)
  void addHandler(EventType type, const Handler& handler) { on(type).add(handler); }
  void removeHandler(EventType type, const Handler& handler) { on(type).remove(handler); }
  void setHandler(EventType type, const Handler& handler) { on(type).set(handler); }
  bool listens(EventType type) const;
  bool send(EventType type, const Value& data = {});  // to this object only; false when the default was prevented

 protected:
  friend class Component;
  friend class Layout;
  friend class ListView;
  friend class Loader;
  friend class Root;
  friend class ScrollPane;
  friend class Slider;
  friend class TextField;
  friend class Transition;
  friend class Pointer;
  friend struct Factory;
  friend std::optional<Engine::Image> snapshot(Element&, float);

  // The size it would like to have when this much width is at hand.
  virtual Vec2 naturalSize(float width);
  // Takes these words from the layout; a word that the layout does not have returns to its default.
  virtual void style(const Spec& spec, WordSet words);
  virtual void draw(Engine::Canvas& canvas, const Look& look);
  void paint(Engine::Canvas& canvas, const Look& holder);
  virtual bool takesPointer() const { return wantsPointer(); }  // also where it shows nothing
  virtual Element* hit(Vec2 own);                               // the topmost object at this point
  bool wantsPointer() const;                                    // somebody waits for clicks or tips
  virtual void onDispose() {}
  virtual void stageChanged(bool onStage);

  virtual Component* asComponent() { return nullptr; }
  virtual bool isRoot() const { return false; }
  virtual void react(Event& event);  // the toolkit's own behaviour, before the handlers
  Rect inner() const;                // without the layout's padding
  virtual float filled() const { return 1; }
  virtual int skinState(int holder) const { return holder; }  // the page of its button decides
  void drawSkin(Engine::Canvas& canvas, const Look& look);
  virtual void holderTurned(int, int) {}  // controller and page of the component that holds it
  void handle(Event& event, bool capture);
  const Rect* dragBounds() const;
  bool shownHere() const;  // own flag, groups and pages agree
  void contentChanged();   // the natural size may be another
  void noteScript();       // whose operation of this element, or of one that holds it, brings a change
  virtual bool isByScripts() const { return changedByScript_; }  // or something in it
  void place(const Rect& rect);                                  // by the layout
  virtual void resized() {}
  Vec2 measure(float width);
  void settle() const;  // places and sizes are up to date afterwards
  void moved();
  Engine::Affine toParent() const;
  Engine::Affine toScreen() const;
  void byCode(Word w);

  BORROWED Component* parent_ = nullptr;  // it holds this one
  BORROWED Group* group_ = nullptr;
  const Skin* skin_ = nullptr;
  const Spec* spec_ = nullptr;  // the layout's words that hold now; none for elements made by code
  Str name_;
  Vec2 at_, size_, scale_{1, 1}, pivot_;
  Vec2 slide_;  // how far a transition has moved it
  float rotation_ = 0, alpha_ = 1;
  WordSet byCode_ = 0;  // these words of the layout were replaced by code
  Vec2 measured_;
  float measuredFor_ = -1;
  bool visible_ : 1 = true, touchable_ : 1 = true, greyed_ : 1 = false, disposed_ : 1 = false, onStage_ : 1 = false;
  bool onPage_ : 1 = true;   // the layout shows it on the pages at hand
  bool placed_ : 1 = false;  // size and place are those of its present content
  bool staysCentred_ : 1 = false, staysFilled_ : 1 = false;
  bool byScript_ : 1 = false;         // its place, size or look
  bool changedByScript_ : 1 = false;  // its content, too; or a script has laid it on the screen
  bool shownByScript_ : 1 = false;    // on the root

 private:
  struct Extras {  // what few elements have
    Value slots[5];
    Str tooltip;
    TooltipProvider provider;
    Value providerValue;
    bool draggable = false;
    std::optional<Rect> dragBounds;
  };
  struct Slot {
    EventType type;
    bool capture;
    std::unique_ptr<Listeners> listeners;
  };
  Listeners& listeners(EventType type, bool capture);
  const Listeners* findListeners(EventType type, bool capture) const;
  Extras& extras();
  Value slot(int i) const;
  void setSlot(int i, const Value& v);

  std::vector<Slot> listeners_;
  std::unique_ptr<Extras> extras_;
};

}  // namespace Tolvaran::UI
