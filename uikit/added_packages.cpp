/*
 * Turns a layout file read at run time into components that the package system can make, and takes
 * them out again by name. For each block, Reading collects a contract of children and controllers,
 * strips the words that only serve it, and hands the remaining layout to Package. Compiling starts
 * once all blocks of the file are registered. Faults gather in one list on the way and are told at
 * the end, so one wrong line doesn't stop the rest.
 */
#include "uikit/added_packages.h"

#include <deque>
#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/there.h"
#include "core/text/format.h"
#include "core/text/nearest.h"
#include "engine/draw/pictures.h"
#include "uikit/fonts.h"
#include "uikit/package.h"
#include "uikit/toolkit.h"

namespace Tolvaran::UI::AddedPackages {
namespace {

namespace fs = std::filesystem;

// What a ComponentInfo points into.
struct Contract {
  ComponentInfo info{};
  // A deque, because growing it leaves the strings where they are; the pointers given out by keep
  // would break in a vector.
  std::deque<std::string> texts;
  std::vector<ChildInfo> children;
  std::vector<ControllerInfo> controllers;

  const char* keep(const std::string& text) { return texts.emplace_back(text).c_str(); }
};

// All packages that were added. None is ever freed: components that outlive their package still point into it.
std::deque<Contract>& contracts() {
  // Allocated and never deleted, so the contracts also outlive the destruction of static objects
  // at the end of the program.
  static auto& all = *new std::deque<Contract>;
  return all;
}

template <class T>
Component* made() {
  return new T;
}

// Gives the value of a word and removes the word from the line, or gives an empty text if it isn't
// there. The value is copied before erasing, as the pointer leads into the same words.
std::string take(LayoutLine& line, std::string_view word) {
  const std::string* value = line.word(word);
  std::string taken = value ? *value : std::string();
  std::erase_if(line.words, [&](auto& entry) { return entry.first == word; });
  return taken;
}

// Draws the contract from a block, and leaves a plain layout.
class Reading {
 public:
  Reading(const std::string& package, LayoutFiles& files, fs::path folder)
      : package_(package), files_(files), folder_(std::move(folder)) {}

  // Takes the block by value, since take and read change it while files_.blocks must stay whole
  // for looking up names. The returned reference stays valid because contracts are never removed.
  const ComponentInfo& add(LayoutLine block) {
    Contract& contract = contracts().emplace_back();
    ComponentInfo& info = contract.info;
    std::string kind = take(block, "is");
    info.name = info.id = contract.keep(package_ + "/" + block.name);
    info.kind = contract.keep(kind.empty() ? "component" : kind);
    info.make = kind == "button" ? made<Button> : kind == "label" ? made<Label> : made<Component>;
    read(block, contract);
    // Both are set only after read has filled the vectors; any earlier, they would miss the
    // entries.
    info.children = contract.children;
    info.controllers = contract.controllers;
    Package::addLaidOut(info, std::move(block));
    return info;
  }

 private:
  // A component of the same file goes before one of the game with the same name.
  std::string ownOrGames(const std::string& component) const {
    return files_.blocks.contains(component) ? package_ + "/" + component : component;
  }

  std::string pictureOf(const std::string& icon, const LayoutLine& line) {
    // A file beside the layout wins over a picture of the game with the same name.
    if (isFile(folder_ / icon)) return "file://" + (folder_ / icon).string();
    const bool isName = !icon.empty() && icon.find("://") == icon.npos;
    // Reported only when some icons are known at all; otherwise every name would look wrong while
    // no pictures are open.
    if (isName && !Engine::Pictures::exists(icon) && !Engine::Pictures::names("icon/").empty())
      files_.errors.push_back(formatText("{0}: there is no picture \"{1}\"", line.place(), icon));
    return icon;
  }

  void demandComponent(const std::string& type, const LayoutLine& line) {
    if (!files_.blocks.contains(type) && !Package::knows(type))
      files_.errors.push_back(formatText("{0}: there is no element or component \"{1}\"{2}", line.place(), type,
                                         Package::elementsLike(type)));
  }

  void demandSkin(std::string_view skin, const LayoutLine& line) {
    constexpr std::string_view Folder = "skin/";
    // Only the part before a colon names the skin: "sheet:2" is looked up as "skin/sheet".
    const std::string name(skin.substr(0, skin.find(':')));
    if (name.empty() || Engine::Pictures::exists(std::string(Folder) + name)) return;
    std::vector<std::string> known = Engine::Pictures::names(Folder);
    if (known.empty()) return;  // no pictures are open
    for (auto& each : known) each.erase(0, Folder.size());
    files_.errors.push_back(
        formatText("{0}: there is no skin \"{1}\"{2}", line.place(), name, didYouMean(name, known)));
  }

  // Goes through the whole tree but gathers everything in one flat contract, each element ahead of
  // those inside it.
  void read(LayoutLine& line, Contract& contract) {
    for (auto& [word, value] : line.words) {
      if (word == "item") {
        // Has to come before the value is rewritten, because blocks are known by their bare names,
        // without the package.
        demandComponent(value, line);
        value = ownOrGames(value);
      }
      if (word == "skin") demandSkin(value, line);
      // A font counts as unknown when looking it up gives the very same entry as "body".
      if (word == "font" && value != "body" && &FontLook::find(value) == &FontLook::find("body"))
        files_.errors.push_back(formatText("{0}: there is no font \"{1}\"", line.place(), value));
      if (word == "icon") value = pictureOf(value, line);
    }
    for (LayoutLine& inner : line.lines) {
      if (inner.name == "pages")
        for (auto& [name, count] : inner.words)
          contract.controllers.push_back({contract.keep(name), std::max(std::atoi(count.c_str()), 1)});
      if (std::string type = take(inner, "is"); !type.empty()) {
        demandComponent(type, inner);
        contract.children.push_back({contract.keep(inner.name), contract.keep(ownOrGames(type))});
      }
      read(inner, contract);
    }
    // Done after the loop, as erasing within it would disturb the iteration.
    std::erase_if(line.lines, [](auto& inner) { return inner.name == "pages"; });
  }

  const std::string& package_;
  LayoutFiles& files_;
  fs::path folder_;
};

}  // namespace

bool add(const std::string& name, const std::string& file, const std::function<void(const std::string&)>& tell) {
  auto text = readFile(file);
  // An unreadable file leaves the earlier package of that name in place.
  if (!text) return false;
  // Must run before the new contracts are added, since it goes by the name's prefix and would take
  // them out as well.
  remove(name);
  LayoutFiles files;
  files.read(file, *text);
  Reading reading(name, files, fs::path(file).parent_path());
  std::vector<const ComponentInfo*> added;
  for (auto& [component, block] : files.blocks) added.push_back(&reading.add(block));
  for (auto info : added) Package::compile(*info, files.errors);
  std::ranges::for_each(files.errors, tell);
  return true;
}

void remove(const std::string& name) {
  for (Contract& contract : contracts())
    if (std::string_view(contract.info.name).starts_with(name + "/")) Package::removeLaidOut(contract.info);
}

}  // namespace Tolvaran::UI::AddedPackages
