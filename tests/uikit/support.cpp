/*
 * Builds a package from short descriptions and lays it out from text. Each description is split
 * into tables that outlive the package, because the toolkit goes on pointing at them, and is then
 * registered. The layout goes through a real file in a temporary folder, so that loading it again
 * works as in the game.
 */
#include "tests/uikit/support.h"

#include <unistd.h>

#include <deque>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/app/time.h"
#include "engine/tween/tween.h"

namespace Tolvaran::UI {
namespace {

// The toolkit keeps pointers to its tables, so these stay.
std::deque<std::string> texts;
// A deque that grows at its end leaves its elements in place. A vector would move them, and with
// short strings also the characters that keep() has handed out.
std::deque<std::vector<ChildInfo>> children;
std::deque<std::vector<ControllerInfo>> controllers;
std::deque<std::vector<const char*>> names;
std::deque<std::vector<ListInfo>> lists;
std::deque<ComponentInfo> components;

const char* keep(std::string text) { return texts.emplace_back(std::move(text)).c_str(); }

template <class T>
Component* made() {
  return new T;
}

// Returns a pointer to the function that makes the wanted class. An unknown kind gives a plain
// Component.
Component* (*maker(std::string_view kind))() {
  if (kind == "button") return made<Button>;
  if (kind == "label") return made<Label>;
  if (kind == "slider") return made<Slider>;
  if (kind == "progress bar") return made<ProgressBar>;
  if (kind == "combo box") return made<ComboBox>;
  return made<Component>;
}

// Splits at the first colon, so "a:b:c" gives "a" and "b:c". A word without a colon gets an empty
// second half, which suits transitions; for a controller std::stoi would throw.
std::vector<std::pair<std::string, std::string>> pairs(const char* text) {
  std::vector<std::pair<std::string, std::string>> result;
  std::istringstream in(text);
  for (std::string word; in >> word;) {
    size_t colon = word.find(':');
    result.emplace_back(word.substr(0, colon), colon == word.npos ? "" : word.substr(colon + 1));
  }
  return result;
}

}  // namespace

TestPackage::TestPackage(const std::vector<TestComponent>& wanted, const char* text) {
  for (auto& c : wanted) {
    auto& parts = children.emplace_back();
    for (auto& [name, type] : pairs(c.children)) parts.push_back({keep(name), keep(type)});
    auto& turning = controllers.emplace_back();
    for (auto& [name, pages] : pairs(c.controllers)) turning.push_back({keep(name), std::stoi(pages)});
    auto& moves = names.emplace_back();
    for (auto& [name, none] : pairs(c.transitions)) moves.push_back(keep(name));
    auto& held = lists.emplace_back(c.lists);
    components.push_back(
        {c.name, keep("test" + std::string(c.name)), c.kind, maker(c.kind), 0, turning, parts, moves, held});
    Package::add({&components.back(), 1});
  }
  // The process id keeps test programs that run side by side out of each other's folder.
  folder_ = std::filesystem::temp_directory_path() / ("uikit-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder_);
  layout(text);
}

TestPackage::~TestPackage() {
  // Components on the stage go first, then what waits for release, and the folder last.
  Root::reset();
  releaseEnded();
  std::filesystem::remove_all(folder_);
}

void TestPackage::layout(const char* text) {
  // The stream is a temporary, so the file is written and closed at the end of this statement,
  // before the next one reads it.
  std::ofstream(folder_ + "/test.ui") << text;
  Package::loadLayouts(folder_);
}

// Rounds up to whole frames: 0.05 leaves 0.03, then 0.01, and so takes three frames. Zero or less
// takes none.
void pass(float seconds) {
  for (; seconds > 0; seconds -= 0.02f) {
    Engine::Time::beginFrame(0.02);
    Root::instance()->update();
    Engine::Tween::advance(Engine::TweenClock::Real, 0.02f);
    releaseEnded();
  }
}

}  // namespace Tolvaran::UI
