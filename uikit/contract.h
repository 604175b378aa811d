#pragma once
#include <span>

// What is fixed about the components of a package: names, order and kinds of their elements.
// The tables are generated together with the binding classes.
namespace Tolvaran::UI {

class Component;

struct ChildInfo {
  const char* name;             // null where nothing is known of the element
  const char* type;             // a kind of the toolkit ("image", "text", "list" ...) or the name of a component
  const char* field = nullptr;  // what layouts and code call it, where two elements share a name
};

struct ControllerInfo {
  const char* name;
  int pages = 2;
  std::span<const char* const> pageNames = {};  // null for pages without a name
};

struct ListInfo {
  const char* name;            // of the list element
  const char* item = nullptr;  // component that the list makes by default
  int count = 0;               // entries that stand in the list from the start
  std::span<const char* const> names = {};
};

struct ComponentInfo {
  const char* name;
  const char* id;        // behind the package's id in the component's URL
  const char* kind;      // "component", "button", "label", "progress bar", "slider", "scroll bar", "combo box"
  Component* (*make)();  // new object of the binding class
  // The binding class holds one Ref for each controller, child and transition that has a name,
  // side by side and in this order. Zero when it has none.
  int firstField = 0;
  std::span<const ControllerInfo> controllers = {};
  std::span<const ChildInfo> children = {};
  std::span<const char* const> transitions = {};
  std::span<const ListInfo> lists = {};
};

}  // namespace Tolvaran::UI
