/*
 * Turns the layout lines for one component into a Blueprint, a tree of nodes tied by index to the
 * elements of its contract. compile() picks the lines, the component's own or a family's, and
 * Compiler makes nodes of them depth first; Rest then adds elements still unplaced, if the root
 * asks for it. Both share nodeOf, which says what already has a node. Afterwards holds() and
 * LayoutNode::spec() answer what applies on the pages at hand.
 */
#include "uikit/layout/blueprint.h"

#include <charconv>
#include <regex>

namespace Tolvaran::UI {
namespace {

// The position in this list is stored as the value of Word::Flow, which layout reads back as a
// FlowKind, so the order must follow that enum.
constexpr std::string_view boxNames[] = {"box", "row", "col", "wrap", "grid"};

int boxKind(std::string_view name) {
  auto it = std::find(std::begin(boxNames), std::end(boxNames), name);
  return it == std::end(boxNames) ? -1 : int(it - boxNames);
}

// Empty pieces are dropped, so "1,,3" cut at commas gives "1" and "3". The pieces point into the
// text and must not outlive it.
std::vector<std::string_view> cut(std::string_view text, char at) {
  std::vector<std::string_view> pieces;
  while (!text.empty()) {
    auto piece = text.substr(0, text.find(at));
    if (!piece.empty()) pieces.push_back(piece);
    text.remove_prefix(std::min(text.size(), piece.size() + 1));
  }
  return pieces;
}

bool isOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
  return std::find(names.begin(), names.end(), name) != names.end();
}

std::string_view typeOf(const ComponentInfo& info, std::string_view child) {
  for (auto& c : info.children)
    if (c.name && child == c.name) return c.type;
  return {};
}

// Tests one condition, a word and a list after the colon. "kind" and "type" need one hit in the
// list; "has" and "no" need every name to pass, hence the negated tests.
bool matches(const ComponentInfo& info, std::string_view condition) {
  size_t colon = condition.find(':');
  auto word = condition.substr(0, colon);
  auto value = colon == condition.npos ? std::string_view() : condition.substr(colon + 1);
  auto any = [&](auto&& test) {
    auto pieces = cut(value, ',');
    return std::any_of(pieces.begin(), pieces.end(), test);
  };
  if (word == "kind")
    return any([&](std::string_view kind) {
      // Spaces separate the conditions of a family, so a kind with spaces is written with
      // underscores.
      std::string name(kind);
      std::replace(name.begin(), name.end(), '_', ' ');
      return name == info.kind;
    });
  if (word == "has")
    return !any([&](std::string_view name) {
      auto type = typeOf(info, name);
      if (name == "icon") return type != "loader";
      if (name == "title") return !isOneOf(type, {"text", "richtext", "input"});
      return type.empty();
    });
  if (word == "no") return !any([&](std::string_view name) { return !typeOf(info, name).empty(); });
  if (word == "type")
    return any([&](std::string_view type) {
      return std::any_of(info.children.begin(), info.children.end(),
                         [&](const ChildInfo& c) { return c.name && type == c.type; });
    });
  if (word == "name") return std::regex_search(info.name, std::regex(value.begin(), value.end()));
  int most = 0;
  if (word == "max") std::from_chars(value.data(), value.data() + value.size(), most);
  return int(info.children.size()) <= most;
}

class Compiler {
 public:
  // The lines of a family serve many components: what one of them lacks is passed over.
  Compiler(Blueprint& out, std::vector<std::string>& errors, bool family)
      : out_(out), errors_(errors), family_(family) {}

  void words(LayoutNode& node, const LayoutLine& line) {
    node.place = line.place();
    for (auto& [word, value] : line.words) {
      if (word[0] == '@') {
        int page = 0;
        std::from_chars(value.data(), value.data() + value.size(), page);
        out_.startPages.push_back({node.child, word.substr(1), page});
      } else if (word == "on") {
        node.on = condition(line, value);
      } else if (word == "use" || word == "match") {
        continue;  // these chose the line
      } else if (auto wrong = node.base.set(word, value); !wrong.empty()) {
        error(line, wrong);
      }
    }
  }

  // `group` is the element index of the nearest enclosing box that has a name, or -1; it is handed
  // down unchanged until element() meets another such box.
  void lines(int parent, const std::vector<LayoutLine>& lines, int group) {
    for (auto& line : lines) {
      if (line.name == "at") {
        at(out_.nodes[parent], line);
      } else if (line.name == "entry") {
        entry(out_.nodes[parent], line);
      } else if (line.name == "move") {
        for (auto& move : line.words) out_.moves.push_back(move);
      } else {
        element(parent, line, group);
      }
    }
  }

  // Links the node both ways and enters its element in nodeOf, which marks it as placed. A parent
  // of -1 is for the component itself, a child of -1 for a box without an element.
  int add(int parent, int child) {
    int index = int(out_.nodes.size());
    auto& node = out_.nodes.emplace_back();
    node.child = child;
    node.parent = parent;
    if (parent >= 0) out_.nodes[parent].kids.push_back(index);
    if (child >= 0) out_.nodeOf[child] = index;
    return index;
  }

 private:
  // A name is an element, a kind of box, or both: "row" makes a nameless box, while "row:info" is
  // split at the colon and makes a row that is also the group "info". An element called just like
  // a kind is taken as the element.
  void element(int parent, const LayoutLine& line, int group) {
    size_t colon = line.name.find(':');
    bool isElement = out_.child(line.name) >= 0;  // a few are called "box"
    int kind = isElement ? -1 : boxKind(line.name.substr(0, colon));
    auto name = kind < 0 ? line.name : colon == std::string::npos ? "" : line.name.substr(colon + 1);
    int child = name.empty() ? -1 : out_.child(name);
    // Returning here also passes over the lines below this one, so a family loses the whole
    // branch.
    if (child < 0 && !name.empty()) {
      if (!family_) error(line, std::string(out_.info->name) + " has no element " + name);
      return;
    }
    if (child >= 0 && out_.nodeOf[child] >= 0 && kind < 0) return error(line, name + " is placed twice");
    int index = add(parent, child);
    auto& node = out_.nodes[index];
    // Entered before `group` changes, so that a group belongs to the one around it and not to
    // itself.
    if (child >= 0) out_.groupOf[child] = group;
    if (kind >= 0) {
      node.box = true;
      node.base.set(Word::Flow, float(kind));
      if (child >= 0) group = child;
    }
    words(node, line);
    this->lines(index, line.lines, group);
  }

  void at(LayoutNode& node, const LayoutLine& line) {
    if (line.words.empty()) return error(line, "a page is missing");
    LayoutNode::At at;
    // The first word is read as a condition even if no controller has its name. With controllers
    // Mode and Btn, "Mode:1" and "Btn:2" give two tests, and a later word that names no controller
    // goes into the spec.
    for (size_t i = 0; i < line.words.size(); ++i) {
      auto& [word, value] = line.words[i];
      if (i == 0 || out_.controller(word) >= 0) {
        for (auto& test : condition(line, word + ":" + value)) at.when.push_back(test);
      } else if (auto wrong = at.spec.set(word, value); !wrong.empty()) {
        error(line, wrong);
      }
    }
    node.at.push_back(std::move(at));
  }

  void entry(LayoutNode& list, const LayoutLine& line) {
    if (line.words.empty() || !line.words[0].second.empty()) return error(line, "an entry needs its name or number");
    Spec spec;
    for (size_t i = 1; i < line.words.size(); ++i)
      if (auto wrong = spec.set(line.words[i].first, line.words[i].second); !wrong.empty()) error(line, wrong);
    list.entries.emplace_back(line.words[0].first, std::move(spec));
  }

  // "Mode:1,3 Btn:2"
  Condition condition(const LayoutLine& line, std::string_view text) {
    Condition result;
    for (auto piece : cut(text, ' ')) {
      auto name = piece.substr(0, piece.find(':'));
      int controller = out_.controller(name);
      if (controller < 0) {
        if (!family_) error(line, std::string(out_.info->name) + " has no controller " + std::string(name));
        continue;
      }
      // One bit for each page: "Mode:1,3" sets bits 1 and 3, which makes 10. Hence the limit of
      // 63. A controller without numbers keeps 0 and then holds on no page.
      uint64_t pages = 0;
      auto numbers = piece.substr(std::min(piece.size(), name.size() + 1));
      for (auto number : cut(numbers, ',')) {
        int page = -1;
        std::from_chars(number.data(), number.data() + number.size(), page);
        if (page < 0 || page > 63)
          error(line, "there is no page " + std::string(number));
        else
          pages |= uint64_t(1) << page;
      }
      result.push_back({controller, pages});
    }
    return result;
  }

  void error(const LayoutLine& line, const std::string& text) { errors_.push_back(line.place() + ": " + text); }

  Blueprint& out_;
  std::vector<std::string>& errors_;
  bool family_;
};

// Lays out what a family does not name: fields in wrapping rows, lists side by side, text buttons at the foot.
class Rest {
 public:
  Rest(Blueprint& out, Compiler& compiler, bool window) : out_(out), compiler_(compiler), window_(window) {}

  // Has to run after the layout lines are compiled, because nodeOf tells what is still missing.
  // Outside a window there is no sorting: everything is a field.
  void place() {
    std::vector<int> fields, lists, buttons;
    for (int i = 0; i < int(out_.info->children.size()); ++i) {
      auto& child = out_.info->children[i];
      if (out_.nodeOf[i] >= 0 || !child.name) continue;
      std::string_view type = child.type;
      if (isOneOf(type, {"image", "graph", "movieclip", "group", "component", "label"})) continue;
      if (window_ && type == "WindowFrame") continue;
      bool button = type == "Button" || type.starts_with("WndBnt");
      auto& kind = !window_ ? fields : isOneOf(type, {"list", "tree"}) ? lists : button ? buttons : fields;
      kind.push_back(i);
    }
    if (fields.size() > 24) fields.resize(24);
    if (lists.size() > 6) lists.resize(6);
    if (buttons.size() > 4) buttons.resize(4);
    box(FlowKind::Wrap, 10, fields);
    constexpr float tallest = 110;  // or a window with large parts would not fit on the screen
    for (int child : fields)
      if (window_) out_.nodes[out_.nodeOf[child]].base.set(Word::MaxH, tallest);
    for (size_t i = 0; i < lists.size(); i += 3) {
      std::vector<int> line(lists.begin() + i, lists.begin() + std::min(lists.size(), i + 3));
      box(FlowKind::Row, 12, line);
      for (int child : line) listLook(out_.nodes[out_.nodeOf[child]].base);
    }
    if (int foot = box(FlowKind::Row, 20, buttons); foot >= 0) {
      out_.nodes[foot].base.set(Word::Pack, float(PackTo::Center));
    }
  }

 private:
  int box(FlowKind flow, float gap, const std::vector<int>& children) {
    if (children.empty()) return -1;
    int box = compiler_.add(0, -1);
    auto& node = out_.nodes[box];
    node.box = true;
    node.base.set(Word::Flow, float(flow));
    node.base.set(Word::Gap, gap);
    node.base.set(Word::W, Spec::Share);
    for (int child : children) compiler_.add(box, child);
    return box;
  }

  static void listLook(Spec& spec) {
    spec.set(Word::W, Spec::Share);
    spec.set(Word::H, 190);
    spec.set("skin", "inset");
    spec.set("pad", "8");
    spec.set(Word::Gap, 6);
    spec.set(Word::Bar, 1);
  }

  Blueprint& out_;
  Compiler& compiler_;
  bool window_;
};

}  // namespace

// An empty condition holds. With the mask 10 for pages 1 and 3, page 3 gives 10 >> 3 = 1 and
// holds; page 2 gives 2, whose lowest bit is 0.
bool holds(const Condition& condition, const uint8_t* pages) {
  for (auto& test : condition)
    if (!(test.pages >> pages[test.controller] & 1)) return false;
  return true;
}

bool LayoutNode::varies(int controller) const {
  for (auto& at : this->at)
    for (auto& test : at.when)
      if (test.controller == controller) return true;
  return false;
}

WordSet LayoutNode::varyingWords() const {
  WordSet words = 0;
  for (auto& at : this->at) words |= at.spec.words();
  return words;
}

// Combinations of `at` parts are built when first needed and kept under a mask with a bit for each
// part that holds: parts 0 and 2 give 5. Returned references last as long as the node, since each
// variant has its own allocation. `base` and `at` must not change once variants exist, or these go
// stale.
const Spec& LayoutNode::spec(const uint8_t* pages) const {
  if (at.empty()) return base;
  uint64_t holding = 0;
  for (size_t i = 0; i < at.size(); ++i)
    if (holds(at[i].when, pages)) holding |= uint64_t(1) << i;
  if (!holding) return base;
  for (auto& [key, spec] : variants_)
    if (key == holding) return *spec;
  auto spec = std::make_unique<Spec>(base);
  for (size_t i = 0; i < at.size(); ++i)
    if (holding >> i & 1) spec->take(at[i].spec);
  return *variants_.emplace_back(holding, std::move(spec)).second;
}

// The field name goes first where there is one, so it beats another element's plain name; the
// second pass finds by plain name those that also have a field.
int Blueprint::child(std::string_view name) const {
  auto& children = info->children;
  for (size_t i = 0; i < children.size(); ++i)
    if (const char* known = children[i].field ? children[i].field : children[i].name; known && name == known)
      return int(i);
  for (size_t i = 0; i < children.size(); ++i)
    if (children[i].name && name == children[i].name) return int(i);
  return -1;
}

int Blueprint::controller(std::string_view name) const {
  for (size_t i = 0; i < info->controllers.size(); ++i)
    if (info->controllers[i].name && name == info->controllers[i].name) return int(i);
  return -1;
}

// The first family that matches wins, so their order counts. One without "match" is passed over
// here; an empty "match" fits every component.
const LayoutLine* findFamily(const ComponentInfo& info, const LayoutFiles& files) {
  for (auto& family : files.families) {
    auto match = family.word("match");
    if (!match) continue;
    auto conditions = cut(*match, ' ');
    if (std::all_of(conditions.begin(), conditions.end(), [&](auto c) { return matches(info, c); })) return &family;
  }
  return nullptr;
}

std::unique_ptr<Blueprint> compile(const ComponentInfo& info, const LayoutFiles& files,
                                   std::vector<std::string>& errors) {
  auto out = std::make_unique<Blueprint>();
  out->info = &info;
  out->nodeOf.assign(info.children.size(), -1);
  out->groupOf.assign(info.children.size(), -1);
  auto found = files.blocks.find(info.name);
  auto block = found == files.blocks.end() ? nullptr : &found->second;
  const LayoutLine* family = block ? nullptr : findFamily(info, files);
  if (auto use = block ? block->word("use") : nullptr) {
    for (auto& f : files.families)
      if (f.name == *use) family = &f;
    if (!family) errors.push_back(block->place() + ": there is no family " + *use);
  }
  bool ownLines = block && !block->lines.empty();
  // Only own lines are strict about unknown names. A block without lines that uses a family is as
  // lenient as the family.
  Compiler compiler(*out, errors, !ownLines);
  // Has to be the first node: Rest adds its boxes to node 0, and layout takes it for the
  // component.
  compiler.add(-1, -1);
  out->nodes[0].box = true;
  // The block comes second, so its own "on" and place replace those of the family.
  if (family) compiler.words(out->nodes[0], *family);
  if (block) compiler.words(out->nodes[0], *block);
  if (ownLines || family) compiler.lines(0, ownLines ? block->lines : family->lines, -1);
  if (out->nodes[0].base.has(Word::Rest)) Rest(*out, compiler, family && family->name.starts_with("window")).place();
  for (auto& node : out->nodes) {
    for (auto& test : node.on) out->turning |= uint64_t(1) << test.controller;
    for (size_t c = 0; c < info.controllers.size(); ++c)
      if (node.varies(int(c))) out->turning |= uint64_t(1) << c;
  }
  return out;
}

}  // namespace Tolvaran::UI
