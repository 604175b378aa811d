#pragma once
#include "uikit/controller.h"
#include "uikit/element.h"
#include "uikit/transition.h"

namespace Tolvaran::UI {

class ScrollPane;
struct ComponentInfo;

// An element that holds others, in drawing order from back to front.
class Component : public Element {
  GAME_CLASS(Component)
 public:
  Component();
  ~Component() override;

  int get_childCount() const;
  Element* getChildAt(int index) const;            // throws when there is none
  Element* getChild(const Str& name) const;        // first direct child of that name, or null
  Element* getChildByPath(const Str& path) const;  // names with dots between them
  template <class T>
  T* getChild() const;                            // first direct child of that class, or null
  int getChildIndex(const Element* child) const;  // -1 when it is no child
  Element* addChild(Element* child);
  Element* addChildAt(Element* child, int index);
  void setChildIndex(Element* child, int index);
  void removeChild(Element* child, bool dispose = false);
  void removeChildAt(int index, bool dispose = false);
  void removeChildren(int first = 0, int last = -1, bool dispose = false);

  int get_controllerCount() const;
  Controller* getControllerAt(int index) const;
  Controller* getController(const Str& name) const;
  Transition* getTransitionAt(int index) const;
  Transition* getTransition(const Str& name) const;  // null when the component names none of it

  bool get_opaque() const;  // empty parts keep the pointer from what lies behind
  void set_opaque(bool v);
  ScrollPane* get_scrollPane() const;  // null unless the layout gives one
  Str get_resourceName() const;        // of the package; null for a plain component
  Str get_resourceURL() const;

  void ensureLayout();  // places and sizes are up to date afterwards; getters do this themselves

 protected:
  virtual void onConstruct() {}  // once, when all elements and binding fields are there; innermost first
  virtual void onUpdate() {}     // each frame while showing
};

}  // namespace Tolvaran::UI
