// Finds what does not fit in the layouts: uicheck UI_FOLDER ENGLISH ART [unplaced|empty|cut]
// Errors come with file and line. The words list what may be meant: elements of a block that it does not place,
// texts without a caption, captions that have no room in English.
#include <cstdio>
#include <fstream>
#include <set>
#include <sstream>

#include "engine/draw/pictures.h"
#include "ui/bindings/ingame_binder.h"
#include "uikit/layout/blueprint.h"
#include "uikit/settings.h"
#include "uikit/skin.h"
#include "uikit/toolkit.h"

using namespace Tolvaran;
using namespace Tolvaran::UI;

namespace {

// The pointers outlive the loop variable, so each part has to be a view of lasting tables, not a
// container that owns its entries.
std::vector<const ComponentInfo*> contract() {
  std::vector<const ComponentInfo*> all;
  for (auto part : {InGame::bindings1(), InGame::bindings2(), InGame::bindings3(), InGame::bindings4()})
    for (auto& info : part) all.push_back(&info);
  return all;
}

// A negative child stands for the component itself. The result may be null when the type of a
// child is unknown to Package.
const ComponentInfo* typeOf(const Blueprint& plan, int child) {
  return child < 0 ? plan.info : Package::find(plan.info->children[child].type);
}

bool isText(std::string_view type) { return type == "text" || type == "richtext"; }

// The constructor does all the checking and gathers errors_ and plans_; report and the lists only
// read them afterwards.
class Checker {
 public:
  explicit Checker(const std::string& folder) {
    // Has to come first: the compiling and the checks below look into files_ for blocks, fonts and
    // colours.
    files_.readFolder(folder);
    errors_ = files_.errors;
    for (auto& [name, line] : files_.blocks)
      if (!Package::find(name)) error(line.place(), "there is no component " + name);
    for (auto info : contract()) {
      // Compiling adds its own errors to the same list. Components without a block are compiled
      // too, which is why listUnplaced has to skip them.
      plans_.push_back(compile(*info, files_, errors_));
      check(*plans_.back());
    }
  }

  int report() const {
    std::set<std::string> each(errors_.begin(), errors_.end());
    for (auto& error : each) fprintf(stderr, "data/ui/%s\n", error.c_str());
    return !each.empty();
  }

  void listUnplaced() const {
    for (auto& plan : plans_) {
      // Without a block each named element would count as missing.
      if (!files_.blocks.contains(plan->info->name)) continue;
      std::string names;
      for (size_t i = 0; i < plan->info->children.size(); ++i) {
        auto& child = plan->info->children[i];
        // These types are often mere decoration or structure, so leaving them out of a layout is
        // not worth a line. Elements without a name are passed over as well.
        static const std::set<std::string_view> silent = {"image", "graph", "group", "movieclip"};
        if (child.name && plan->nodeOf[i] < 0 && !silent.contains(child.type)) names += std::string(" ") + child.name;
      }
      if (!names.empty()) printf("%s:%s\n", plan->info->name, names.c_str());
    }
  }

  void listEmpty() const {
    for (auto& plan : plans_)
      for (auto& node : plan->nodes)
        if (node.child >= 0 && isText(plan->info->children[node.child].type) && !node.base.has(Word::Text))
          printf("%s: %s.%s\n", node.place.c_str(), plan->info->name, plan->info->children[node.child].name);
  }

 private:
  void error(const std::string& place, const std::string& what) { errors_.push_back(place + ": " + what); }

  // Looks through the places where a node can hold words: its base, its variants and its entries.
  // All of them are reported at the place of the node. Then the names of controllers and
  // transitions are compared with what the component really has.
  void check(const Blueprint& plan) {
    for (auto& node : plan.nodes) {
      check(node.base, node.place);
      for (auto& at : node.at) check(at.spec, node.place);
      for (auto& [name, spec] : node.entries) check(spec, node.place);
    }
    for (auto& start : plan.startPages) {
      auto type = typeOf(plan, start.child);
      // Names may be null, and comparing a string with null is not allowed, so that is tested
      // first.
      auto named = [&](auto& c) { return c.name && start.controller == c.name; };
      // An unknown type counts as an error too. The first node gives the place for the component
      // itself; for a child its own node does, so it must have one.
      if (!type || std::none_of(type->controllers.begin(), type->controllers.end(), named))
        error(plan.nodes[start.child < 0 ? 0 : plan.nodeOf[start.child]].place, "no controller " + start.controller);
    }
    for (auto& [transition, movement] : plan.moves)
      if (std::none_of(plan.info->transitions.begin(), plan.info->transitions.end(),
                       [&](auto name) { return name && transition == name; }))
        error(plan.nodes[0].place, "no transition " + transition);
  }

  void check(const Spec& spec, const std::string& place) {
    for (Word word : {Word::Skin, Word::ItemSkin}) {
      if (!spec.has(word)) continue;
      auto name = spec.text(word);
      // A skin may carry a colour after a colon: "panel:gold" is tested as skin/panel and as the
      // colour gold. Without a colon the position becomes the length, so the whole name is the
      // skin and no colour is tested.
      size_t colon = std::min(name.find(':'), name.size());
      if (!Engine::Pictures::exists("skin/" + name.substr(0, colon))) error(place, "there is no skin " + name);
      if (colon < name.size()) checkColor(name.substr(colon + 1), place);
    }
    for (Word word : {Word::Ink, Word::Color, Word::Glow})
      if (spec.has(word)) checkColor(spec.text(word), place);
    if (spec.has(Word::Font) && !files_.fonts.contains(spec.text(Word::Font)))
      error(place, "there is no font " + spec.text(Word::Font));
    // Without the icon pictures each icon would seem to be missing, so the test is left out.
    if (spec.has(Word::Icon) && haveIcons_ && !findIcon(spec.text(Word::Icon)))
      error(place, "there is no icon " + spec.text(Word::Icon));
    if (spec.has(Word::Item) && !Package::find(spec.text(Word::Item)))
      error(place, "there is no component " + spec.text(Word::Item));
    // A text that comes back unchanged counts as untranslated, so the English texts must be read
    // before a Checker is made.
    for (Word word : {Word::Text, Word::Tip, Word::Prompt})
      if (spec.has(word) && isChinese(spec.text(word)) && Settings::translated(spec.text(word)) == spec.text(word))
        error(place, "no English for " + spec.text(word));
  }

  void checkColor(const std::string& color, const std::string& place) {
    if (!files_.colors.contains(color) && !Palette::color(color)) error(place, "there is no colour " + color);
  }

  // One character alone is a sign, the same in all languages.
  static bool isChinese(const std::string& text) {
    // The size is in bytes, and a common Chinese character takes three in UTF-8. Its first byte is
    // 0xe4 or more, while accented Latin letters and marks such as the ellipsis start lower. The
    // cast is needed where char is signed.
    return text.size() > 3 && std::any_of(text.begin(), text.end(), [](char c) { return uint8_t(c) >= 0xe4; });
  }

  LayoutFiles files_;
  std::vector<std::string> errors_;
  std::vector<std::unique_ptr<Blueprint>> plans_;
  // Set before the body of the constructor runs, so the pictures must already be open when a
  // Checker is made.
  bool haveIcons_ = Engine::Pictures::exists("icon/cancel");  // they are fetched apart from the project
};

// As wide as the text would like to be.
float freeWidth(const TextField& text) {
  // Measured on a fresh field that was never given a width, with only the font, size, weight and
  // text carried over.
  Ref<TextField> same = make<TextField>();
  same->set_font(text.get_font());
  same->set_fontSize(text.get_fontSize());
  same->set_bold(text.get_bold());
  same->set_text(text.get_text());
  return same->get_textWidth();
}

void listCut(const Component& component, const std::string& path) {
  for (int i = 0; i < component.get_childCount(); ++i) {
    auto child = component.getChildAt(i);
    // What is hidden is skipped with all that lies within it.
    if (!child->get_visible()) continue;
    auto name = path + "." + child->get_name().str();
    if (auto nested = dynamic_cast<Component*>(child)) {
      listCut(*nested, name);
    } else if (auto text = dynamic_cast<TextField*>(child); text && !text->get_text().empty()) {
      // Texts of several lines can wrap, so only single lines count. One unit is allowed for
      // rounding: in a width of 100, a wish for 100.6 passes and 101.5 is listed.
      if (text->get_singleLine() && freeWidth(*text) > text->get_width() + 1)
        printf("%s: %s\n", name.c_str(), text->get_text().c_str());
    }
  }
}

}  // namespace

int main(int count, char** words) {
  // The program's own name counts as well, so three words are needed; 2 tells wrong usage apart
  // from errors found.
  if (count < 4) return 2;
  std::ifstream file(words[2]);
  std::stringstream english;
  english << file.rdbuf();
  Settings::readTexts(english.str());
  Engine::Pictures::open(words[3]);
  InGame::InGameBinder::BindAll();
  Checker checker(words[1]);
  std::string_view list = count > 4 ? words[4] : "";
  if (list == "unplaced") checker.listUnplaced();
  if (list == "empty") checker.listEmpty();
  if (list == "cut") {
    // Needed only here, where real components are built; the checker reads the folder by itself.
    Package::loadLayouts(words[1]);
    for (auto info : contract()) {
      Ref<Component> component = Package::create(info->name);
      Root::instance()->addChild(component);
      listCut(*component, info->name);
      component->Dispose();
    }
  }
  // Errors are reported whatever list was asked for. They go to stderr and the lists to stdout, so
  // the two can be separated.
  return checker.report();
}
