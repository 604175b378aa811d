#pragma once
#include "uikit/controller.h"
#include "uikit/element.h"
#include "uikit/transition.h"

namespace Tolvaran::UI {

class ScrollPane;
struct Blueprint;
struct ComponentInfo;

// An element that holds others, in drawing order from back to front.
class Component : public Element {
  GAME_CLASS(Component)
 public:
  Component();
  ~Component() override;

  int get_childCount() const { return int(children_.size()); }
  Element* getChildAt(int index) const;            // throws when there is none
  Element* getChild(const Str& name) const;        // the first direct child of that name, or null
  Element* getChildByPath(const Str& path) const;  // names with dots between them
  template <class T>
  T* getChild() const {  // the first direct child of that class, or null
    for (auto& child : children_)
      if (auto found = dynamic_cast<T*>(child.get())) return found;
    return nullptr;
  }
  int getChildIndex(OrNull<const Element> child) const;  // -1 when it is no child
  Element* addChild(Element* child) { return addChildAt(child, get_childCount()); }
  virtual Element* addChildAt(Element* child, int index);
  void setChildIndex(Element* child, int index);
  void removeChild(OrNull<Element> child, bool dispose = false);
  void removeChildAt(int index, bool dispose = false);
  void removeChildren(int first = 0, int last = -1, bool dispose = false);

  int get_controllerCount() const { return int(controllers_.size()); }
  Controller* getControllerAt(int index) const;
  Controller* getController(const Str& name) const;
  int getControllerIndex(std::string_view name) const;  // -1 when there is none
  Transition* getTransitionAt(int index) const;
  Transition* getTransition(const Str& name) const;  // null when the component has none of that name

  bool get_opaque() const { return opaque_; }  // empty parts keep the pointer from what lies behind
  void set_opaque(bool v) { opaque_ = v; }
  ScrollPane* get_scrollPane() const { return scroll_; }  // null unless the layout gives one
  Str get_resourceName() const;                           // in the package; null for a plain component
  Str get_resourceURL() const;

  Str get_text() const override;
  void set_text(const Str& v) override;
  Str get_icon() const override;
  void set_icon(const Str& url) override;

  void reloadLoaders();                           // of this and all nested components, those that show nothing
  void releaseLoaders();                          // gives back the pictures that are marked for it
  void setHole(OrNull<Element> v) { hole_ = v; }  // this object's place lets the pointer through

  void ensureLayout() { settle(); }  // getters of places and sizes do this themselves

  virtual bool isWindow() const { return false; }
  virtual bool isModal() const { return false; }  // of a window: nothing below it takes the pointer

 protected:
  friend class Controller;
  friend class Element;
  friend class Layout;
  friend class ListView;
  friend class Loader;
  friend class Root;
  friend class ScrollPane;
  friend class Transition;
  friend struct Factory;

  virtual void onConstruct() {}  // once, when all elements and binding fields are there; innermost first
  virtual void onUpdate() {}     // each frame while showing
  virtual void assemble() {}     // of the toolkit's own kinds, before onConstruct
  virtual void arrange();        // places what it holds
  virtual Vec2 contentSize(float width);
  virtual void scrolled() {}  // its pane shows another part
  void react(Event& event) override;
  Element* hit(Vec2 own) override;

  Vec2 naturalSize(float width) override;
  float heightAt(float width);  // when a list makes it so wide, whatever its own layout says
  void style(const Spec& spec, WordSet words) override;
  void draw(Engine::Canvas& canvas, const Look& look) override;
  bool takesPointer() const override { return opaque_ || wantsPointer(); }
  void resized() override { layoutPending_ = true; }
  Component* asComponent() override { return this; }
  bool isByScripts() const override;
  void onDispose() override;
  void stageChanged(bool onStage) override;

  void layoutNow();
  void arrangeNow();
  void placeFree(Element& child);
  void childChanged();
  void turnPage(int controller, int page);
  void showPages();
  void takeLayout(const Blueprint* blueprint);
  void update();
  Element* titleChild(const char* name) const;

  std::vector<Ref<Element>> children_;  // in drawing order
  std::vector<Ref<Element>> parts_;     // those of the package, in its order
  std::vector<Ref<Controller>> controllers_;
  std::vector<Ref<Transition>> transitions_;
  std::vector<uint8_t> pages_;  // by controller
  const ComponentInfo* info_ = nullptr;
  const Blueprint* blueprint_ = nullptr;
  Ref<ScrollPane> scroll_;
  Ref<Element> hole_;
  std::optional<Color32> ink_;
  int livingIndex_ = -1;
  bool opaque_ = false, layoutPending_ = true;
};

}  // namespace Tolvaran::UI
