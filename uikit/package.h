#pragma once
#include "uikit/component.h"
#include "uikit/contract.h"

// The components of the game: their tables, their layouts, and the making of them.
namespace Tolvaran::UI::Package {

inline constexpr const char* id = "0xrxw6g7";  // in URLs: "ui://" + id + that of the component

void add(std::span<const ComponentInfo> components);    // generated with the binding classes; stays where it is
const ComponentInfo* find(std::string_view nameOrUrl);  // null when unknown
Str urlOf(const ComponentInfo& info);

// A component as its binding class, with everything in it; null when unknown.
enum class Ready { Made, LaidOut };  // laid out at once, a mod's costs its own package, and not the window around it
Component* create(std::string_view nameOrUrl, Ready ready = Ready::Made);
Component* createForScript(std::string_view nameOrUrl);
template <class T>
T* create(const char* name) {
  return static_cast<T*>(create(name));
}

// Reads all layout files of a folder. What is wrong is logged with file and line. When layouts have been read before,
// faulty ones leave them standing, and good ones rearrange all living components.
bool loadLayouts(const std::string& folder);
const std::vector<std::string>& errors();     // of the last reading
std::string placeOf(const Element& element);  // file and line of its layout

std::string elementsLike(std::string_view type);  // "; did you mean list?", or which there are

void setLanguage(bool simplifiedChinese);  // turns the pages "lang" and translates all captions anew
void forget(Component* component);         // when it ends

}  // namespace Tolvaran::UI::Package
