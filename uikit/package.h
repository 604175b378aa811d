#pragma once
#include "uikit/component.h"
#include "uikit/contract.h"

namespace Tolvaran::UI::Package {

// Tables of the generated bindings. They stay where they are.
void add(std::span<const ComponentInfo> components);
const ComponentInfo* find(const Str& nameOrURL);

// A component as its binding class, with everything in it; null when unknown.
Component* create(const Str& nameOrURL);
template <class T>
T* create(const char* name) {
  return static_cast<T*>(create(Str(name)));
}

// Reads all layout files of a folder. Errors are logged with file and line and leave the old layout standing.
bool loadLayouts(const std::string& folder);

}  // namespace Tolvaran::UI::Package
