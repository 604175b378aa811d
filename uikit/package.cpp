/*
 * Registers component descriptions, compiles their layout blocks into blueprints and builds
 * components from both. A single Store holds the descriptions, the layout files and the cached
 * blueprints; create() looks a description up and Factory::component() makes the parts, which may
 * call create() again for nested components. Factory also lists the living components, so that
 * loadLayouts() and setLanguage() can lay them all out anew. Components made for scripts are
 * numbered as well, and old ones that lie nowhere are ended when too many pile up.
 */
#include "uikit/package.h"

#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/script/given_names.h"
#include "core/state/puts_back.h"
#include "core/text/string_util.h"
#include "engine/app/guarded.h"
#include "uikit/added_packages.h"
#include "uikit/fonts.h"
#include "uikit/layout/blueprint.h"
#include "uikit/settings.h"
#include "uikit/skin.h"
#include "uikit/toolkit.h"

namespace Tolvaran::UI {
namespace {

constexpr std::string_view urlStart = "ui://";

struct Store {
  // The keys are views of the names and ids in the descriptions, and the values point to the
  // descriptions, so each must outlive its entry.
  std::unordered_map<std::string_view, const ComponentInfo*> byName, byId;
  LayoutFiles files;
  std::map<std::string, LayoutLine> addedBlocks;  // they outlast a new reading of the files
  bool read = false;
  std::unordered_map<const ComponentInfo*, const Blueprint*> blueprints;
  std::vector<std::unique_ptr<Blueprint>> all;  // old ones stay: elements point into them
  std::vector<std::string> errors;
};
Store& store() {
  static Store all;
  return all;
}

// Compiles at the first request and keeps the result until loadLayouts() clears the cache. Errors
// are added by that first compilation only; a cached blueprint adds none.
const Blueprint* blueprintOf(const ComponentInfo& info, std::vector<std::string>& errors) {
  auto& s = store();
  auto& found = s.blueprints[&info];
  if (!found) found = s.all.emplace_back(UI::compile(info, s.files, errors)).get();
  return found;
}
const Blueprint* blueprintOf(const ComponentInfo& info) {
  std::vector<std::string> errors;
  auto found = blueprintOf(info, errors);
  for (auto& error : errors) KLog::Err("{0}", error);
  return found;
}

void takeStyle(const LayoutFiles& files) {
  // Colours go first, because the fonts and inks below are resolved through the palette and may
  // use a name set here.
  for (auto& [name, hex] : files.colors) Palette::set(name, hex);
  for (auto& [name, line] : files.fonts) {
    auto text = [&](const char* word) { return line.word(word) ? *line.word(word) : std::string(); };
    auto size = text("px");
    auto face = line.word("face") ? text("face") : FontLook::find("default").style.font;
    FontLook::set(name, {{face, size.empty() ? 17 : std::stof(size), line.word("bold") != nullptr, false},
                         Palette::color(text("color")),
                         Palette::color(text("glow"))});
  }
  for (auto& [name, line] : files.skins)
    if (auto ink = line.word("ink"))
      if (auto color = Palette::color(*ink)) Skin::setInk(name, *color);
}

}  // namespace

// Makes components with everything in them. A friend of Component.
struct Factory {
  static inline std::vector<Component*> living;
  static inline std::unordered_map<Component*, size_t> ofScripts;  // with their numbers
  static inline size_t madeForScripts = 0;

  template <class T>
  static Element* made() {
    return new T;
  }
  static Element* madeLoader() { return Loader::create(); }

  using Make = Element* (*)();
  static inline const std::unordered_map<std::string_view, Make> kinds = {
      {"image", made<Image>},         {"text", made<TextField>},      {"richtext", made<RichTextField>},
      {"input", made<TextInput>},     {"loader", madeLoader},         {"list", made<ListView>},
      {"tree", made<TreeView>},       {"graph", made<Graph>},         {"group", made<Group>},
      {"movieclip", made<MovieClip>}, {"component", made<Component>}, {"label", made<Label>},
  };

  // The built-in kinds win over components of the same name. A type that nobody knows becomes an
  // empty component, so the holder still has a part in that position.
  static Ref<Element> element(std::string_view type) {
    if (auto kind = kinds.find(type); kind != kinds.end()) return kind->second();
    Ref<Component> nested = Package::create(type);
    return nested ? nested : make<Component>();
  }

  static Ref<Component> component(const ComponentInfo& info) {
    Ref<Component> made = info.make();
    Component& c = *made;
    c.info_ = &info;
    c.opaque_ = true;
    c.name_ = info.name;
    living.push_back(&c);
    c.livingIndex_ = int(living.size()) - 1;

    // One page number for each controller, 0 at first. It has to be there before setLanguagePage()
    // writes into it.
    c.pages_.resize(info.controllers.size());
    for (size_t i = 0; i < info.controllers.size(); ++i)
      c.controllers_.push_back(make<Controller>(&c, int(i), info.controllers[i].name));
    setLanguagePage(c);
    for (auto& child : info.children) {
      // A child without a name still gets a plain element. The positions in parts_ must match
      // those in info.children, because bind(), startPages and nodeOf all go by them.
      Ref<Element> part = child.name ? element(child.type) : make<Element>();
      part->name_ = child.name;
      part->parent_ = &c;
      c.parts_.push_back(part);
    }
    // parts_ keeps the parts in the order of the description, for lookups by position; children_
    // starts as a copy of it.
    c.children_ = c.parts_;
    for (auto name : info.transitions) c.transitions_.push_back(make<Transition>(&c, name));
    // The fields are filled before assemble() and onConstruct(), and the blueprint is applied
    // before settle() sets start pages and fills lists from it.
    bind(c);
    c.assemble();
    auto plan = blueprintOf(info);
    c.takeLayout(plan);
    settle(c, *plan);
    c.onConstruct();
    return made;
  }

  // The fields of the binding class lie side by side.
  static void bind(Component& c) {
    // The offset in bytes from the start of the component to the first field; 0 means there are
    // none to fill.
    if (!c.info_->firstField) return;
    auto field = reinterpret_cast<Ref<Object>*>(reinterpret_cast<char*>(&c) + c.info_->firstField);
    // The fields must be declared as these loops run: named controllers, named children, then the
    // transitions. With two controllers, one of them unnamed, three named children and one
    // transition, five fields are filled. Unnamed ones take no field, so a declaration too many or
    // too few shifts all that follow.
    for (size_t i = 0; i < c.controllers_.size(); ++i)
      if (c.info_->controllers[i].name) *field++ = Ref<Object>(c.controllers_[i]);
    for (size_t i = 0; i < c.parts_.size(); ++i)
      if (c.info_->children[i].name) *field++ = Ref<Object>(c.parts_[i]);
    for (auto& transition : c.transitions_) *field++ = Ref<Object>(transition);
  }

  // Applies what the blueprint says once only, at creation. A new layout or language doesn't run
  // it again, so pages chosen since then stay, and so do the texts of combo boxes.
  static void settle(Component& c, const Blueprint& plan) {
    // A negative child means the component itself. A part that is no component, or has no such
    // controller, is passed over.
    for (auto& start : plan.startPages) {
      auto holder = start.child < 0 ? &c : c.parts_[start.child]->asComponent();
      auto controller = holder ? holder->getController(start.controller) : nullptr;
      if (controller) controller->set_selectedIndex(start.page);
    }
    for (auto& [name, movement] : plan.moves) {
      // The position of a word is its value in Movement, so the two must keep the same order:
      // "pop" is at 3 and becomes Movement(3).
      static constexpr std::string_view names[] = {"", "fade", "out", "pop", "slide", "pulse", "turnaway", "turnback"};
      auto transition = c.getTransition(name);
      auto found = std::find(std::begin(names), std::end(names), movement);
      if (transition && found != std::end(names))
        transition->set_movement(Movement(found - std::begin(names)));
      else
        KLog::Err("{0} has no transition {1}, or there is no movement {2}", c.info_->name, name, movement);
    }
    for (size_t i = 0; i < c.parts_.size(); ++i) {
      auto node = plan.nodeOf[i] < 0 ? nullptr : &plan.nodes[plan.nodeOf[i]];
      if (node && node->base.has(Word::Hidden)) c.parts_[i]->set_visible(false);
      if (auto list = dynamic_cast<ListView*>(c.parts_[i].get())) list->addEntries(*c.info_, list->name_, node);
      if (auto combo = dynamic_cast<ComboBox*>(c.parts_[i].get()); combo && node && !node->entries.empty()) {
        List<Str> items;
        for (auto& [name, spec] : node->entries) items.Add(Settings::translated(spec.text(Word::Text)));
        combo->set_items(items);
      }
    }
  }

  // Writes the page directly instead of going through set_selectedIndex(); the callers take the
  // layout afterwards, which then finds the right page.
  static void setLanguagePage(Component& c) {
    for (size_t i = 0; i < c.controllers_.size(); ++i)
      if (c.controllers_[i]->get_name() == "lang") c.pages_[i] = Settings::simplifiedChinese ? 0 : 1;
  }

  static void takeLayoutsAnew() {
    // A copy, because component() appends to living, and that could end the iterators of the loop.
    auto all = living;
    for (auto c : all) {
      setLanguagePage(*c);
      c->takeLayout(blueprintOf(*c->info_));
    }
  }

  // Empty for an element that its holder's description doesn't list, such as one added later, and
  // for a part without a node in the layout.
  static std::string placeOf(const Element& element) {
    auto holder = element.parent_;
    if (!holder || !holder->blueprint_) return {};
    auto found = std::find(holder->parts_.begin(), holder->parts_.end(), &element);
    int node = found == holder->parts_.end() ? -1 : holder->blueprint_->nodeOf[found - holder->parts_.begin()];
    return node < 0 ? std::string() : holder->blueprint_->nodes[node].place;
  }

  // Whoever makes a list anew again and again leaves its old rows: a row holds its handler, and the handler, a function
  // of the script's, often the row. Neither Lua nor the game can see that nobody else does.
  static void clearLeftByScripts() {
    constexpr size_t Most = 20'000;
    constexpr size_t Few = 1'000;  // the first are often menus, and the latest may still find their place
    static size_t due = Most;
    if (ofScripts.size() < due) return;
    std::vector<Ref<Component>> left;
    // Numbers are never used again, so they tell the age. With 25,000 made so far, those from
    // 1,001 to 23,999 may go, if they have no parent and aren't on stage.
    for (auto& [component, number] : ofScripts)
      if (!component->parent_ && !component->onStage_ && number > Few && number + Few < madeForScripts)
        left.push_back(component);
    // Ended in a second pass, since erasing from ofScripts would upset the loop above. The
    // references in left hold each component until its Dispose() is through.
    for (auto& component : left) {
      ofScripts.erase(component);
      component->Dispose();
    }
    // Twice what remains, so that a script which rightly keeps many doesn't cause a full search at
    // each creation: 15,000 kept put the next one at 30,000.
    due = std::max(Most, 2 * ofScripts.size());
    if (!left.empty())
      Engine::warnOnce(
          "Scripts have left thousands of elements behind, and those that lay nowhere were ended: "
          "call Dispose() on what isn't needed any more");
  }

  // The last entry moves into the gap, which spares a search. The component's own index isn't
  // reset, so this must run once for each component.
  static void forget(Component* c) {
    ofScripts.erase(c);
    if (c->livingIndex_ < 0) return;
    living[c->livingIndex_] = living.back();
    living.back()->livingIndex_ = c->livingIndex_;
    living.pop_back();
  }
};

namespace Package {

void add(std::span<const ComponentInfo> components) {
  for (auto& info : components) {
    store().byName[info.name] = &info;
    store().byId[info.id] = &info;
  }
}

const ComponentInfo* find(std::string_view name) {
  auto* map = &store().byName;
  if (name.starts_with(urlStart)) {
    name.remove_prefix(urlStart.size());
    if (size_t slash = name.find('/'); slash != name.npos) {
      if (!map->contains(name)) name.remove_prefix(slash + 1);  // an added component has its package in its name
    } else {
      if (!name.starts_with(id)) return nullptr;
      name.remove_prefix(std::string_view(id).size());
      map = &store().byId;
    }
  }
  auto found = map->find(name);
  return found == map->end() ? nullptr : found->second;
}

// Added components aren't listed in byId, so their URL has to carry the name.
Str urlOf(const ComponentInfo& info) {
  return store().addedBlocks.contains(info.name) ? join({urlStart, info.name}) : join({urlStart, id, info.id});
}

// The name needs a slash: without one, find() would take the URL from urlOf() for an id. The block
// is kept twice, because loadLayouts() replaces files and puts the added ones back from
// addedBlocks.
void addLaidOut(const ComponentInfo& info, LayoutLine block) {
  auto& s = store();
  s.byName[info.name] = &info;
  s.files.blocks[info.name] = s.addedBlocks[info.name] = std::move(block);
}

bool knows(std::string_view type) { return Factory::kinds.contains(type) || find(type); }

std::string elementsLike(std::string_view type) {
  std::vector<std::string_view> known;
  for (auto& [kind, _] : Factory::kinds) known.push_back(kind);
  std::ranges::sort(known);
  // Joined before the component names are added, so the fallback text lists the built-in kinds
  // alone.
  const std::string elements = joinText(", ", known);
  for (auto& [name, _] : store().byName) known.push_back(name);
  const std::string meant = didYouMean(type, known);
  return meant.empty() ? "; elements are " + elements + ", a button is WndBnt" : meant;
}

void compile(const ComponentInfo& info, std::vector<std::string>& errors) { blueprintOf(info, errors); }

void removeLaidOut(const ComponentInfo& info) {
  auto& s = store();
  s.byName.erase(info.name);
  s.addedBlocks.erase(info.name);
  s.files.blocks.erase(info.name);
}

Component* createForScript(std::string_view name) {
  Factory::clearLeftByScripts();
  Component* made = create(name);
  if (made) Factory::ofScripts[made] = ++Factory::madeForScripts;
  return made;
}

Component* create(std::string_view name, Ready ready) {
  auto info = find(name);
  if (!info && GivenNames::isGiven(name)) {
    const std::string_view asked = name.starts_with(urlStart) ? name.substr(urlStart.size()) : name;
    GivenNames::tell("there is no component " + std::string(asked), [asked] {
      std::vector<std::string_view> known;
      for (auto& [other, _] : store().byName) known.push_back(other);
      std::string nearest = didYouMean(asked, known);
      return nearest.empty() ? didYouMean(asked.substr(asked.find('/') + 1), known) : nearest;  // ours have no package
    });
  }
  if (!info) return nullptr;
  static int depth = 0;
  const Meanwhile inside(depth, depth + 1);
  // The outermost creation has depth 1, so the 31st one inside another throws. Without this, a
  // component that contains itself would recurse until the stack ran out.
  if (depth > 30) throw std::logic_error(std::string(info->name) + " holds itself");
  Ref<Component> made;
  const auto make = [&] {
    made = Factory::component(*info);
    if (ready == Ready::LaidOut) made->ensureLayout();
  };
  // Each part of a mod's component can hold the next one several times.
  const std::string_view package = std::string_view(info->name).substr(0, std::string_view(info->name).find('/'));
  // Only the outermost creation opens an allowance, and the nested ones run within it. The layout
  // is part of make, so it counts too. "Bag/Item" is charged to "Bag".
  depth == 1 && store().addedBlocks.contains(info->name) ? Allowance::use(std::string(package), make) : make();
  return made;
}

// The first reading is kept even with errors, as there is nothing to fall back on. Later ones are
// all or nothing: with any error the old files, blueprints and style stay in use and the result is
// false.
bool loadLayouts(const std::string& folder) {
  auto& s = store();
  LayoutFiles files;
  files.readFolder(folder);
  // insert() doesn't overwrite, so a block of the same name in the folder wins over the added one.
  files.blocks.insert(s.addedBlocks.begin(), s.addedBlocks.end());
  s.errors = files.errors;
  if (s.read) {
    // A trial with the new files, for the blueprints in use; the results are thrown away and only
    // the errors count.
    for (auto& [info, plan] : s.blueprints)
      if (find(info->name) == info) UI::compile(*info, files, s.errors);
    for (auto& error : s.errors) KLog::Err("{0}", error);
    if (!s.errors.empty()) return false;
  } else {
    for (auto& error : s.errors) KLog::Err("{0}", error);
  }
  s.read = true;
  s.files = std::move(files);
  // Clears the cache but not Store::all, since living components still point into the old
  // blueprints until they take the new ones below.
  s.blueprints.clear();
  takeStyle(s.files);
  Factory::takeLayoutsAnew();
  return s.errors.empty();
}

// Those of the latest loadLayouts(), also when it was refused. Errors from blueprints compiled
// afterwards aren't among them.
const std::vector<std::string>& errors() { return store().errors; }

std::string placeOf(const Element& element) { return Factory::placeOf(element); }

void setLanguage(bool simplifiedChinese) {
  // Set before the layouts are taken, because setLanguagePage() reads it for each component.
  Settings::simplifiedChinese = simplifiedChinese;
  Factory::takeLayoutsAnew();
}

void forget(Component* component) { Factory::forget(component); }

}  // namespace Package
}  // namespace Tolvaran::UI
