#pragma once
#include "uikit/layout/reader.h"

// Components that come and go while the program runs. They have no contract but their layout, in which each element
// says what it is:
//   Greeting is=label w=300 h=120 skin=sheet
//     pages Mood=2
//     title is=text cx=0 t=20
//     ok is=WndBnt cx=0 b=10
// They are made by "ui://PACKAGE/Greeting", and may use the game's components, fonts and skins.
namespace Tolvaran::UI::AddedPackages {

// In place of an earlier one of that name. Pictures are looked for beside the file. `tell` gets what is wrong, each
// with file and line; false if the file can't be read.
bool add(const std::string& name, const std::string& file, const std::function<void(const std::string& fault)>& tell);
void remove(const std::string& name);  // what was made of it lives on

}  // namespace Tolvaran::UI::AddedPackages

namespace Tolvaran::UI {
struct ComponentInfo;
namespace Package {
void addLaidOut(const ComponentInfo& info, LayoutLine block);  // the info stays where it is
bool knows(std::string_view type);                             // a kind of element, or a component
void compile(const ComponentInfo& info, std::vector<std::string>& errors);
void removeLaidOut(const ComponentInfo& info);
}  // namespace Package
}  // namespace Tolvaran::UI
