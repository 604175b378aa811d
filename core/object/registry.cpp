// Classes and enumerations by their names.
#include <charconv>
#include <mutex>

#include "core/object/call.h"
#include "core/state/puts_back.h"
#include "core/text/unicode.h"

namespace Tolvaran {

namespace {

using ClassGetter = const Class* (*)();
// The keys are views, so the names given at registration must live as long as the registry.
struct Registry {
  std::unordered_map<std::string_view, ClassGetter> classes;
  std::unordered_map<std::string_view, const EnumInfo*> enums;

  static Registry& get() {
    // Made at first use, because objects in static storage register themselves from other source
    // files in no fixed order. It is never destroyed.
    static Registry& registry = *new Registry;
    return registry;
  }
};

std::string_view lastName(std::string_view cppName) { return cppName.substr(cppName.rfind(':') + 1); }

// Short names and names without case, made at the first question. The full name goes before a short one.
struct Names {
  std::unordered_map<std::string_view, ClassGetter> shortNames;
  std::unordered_map<std::string_view, const EnumInfo*> shortEnums;
  std::unordered_map<std::string, ClassGetter> anyCase;

  // emplace keeps an entry that is already there. That is why short names without case have a loop
  // of their own, after all the full ones.
  Names() {
    auto& r = Registry::get();
    for (auto& [name, get] : r.classes) {
      shortNames.emplace(lastName(name), get);
      anyCase.emplace(lowerCase(name), get);
    }
    for (auto& [name, get] : r.classes) anyCase.emplace(lowerCase(lastName(name)), get);
    for (auto& [name, info] : r.enums) shortEnums.emplace(lastName(name), info);
  }
  static const Names& get() {
    // Filled once: what is registered after the first question isn't found by these names.
    static const Names names;
    return names;
  }
};

template <class Map, class Key>
auto lookUp(const Map& map, const Key& key) -> typename Map::mapped_type {
  auto found = map.find(key);
  return found == map.end() ? nullptr : found->second;
}
// Classes are registered by a getter, so a class is described only when somebody asks for it.
const Class* ask(ClassGetter get) { return get ? get() : nullptr; }

const Registered object("Tolvaran::Object", Object::classInfo);

}  // namespace

// Turns "A.B+C" into "A::B::C"; a name already in C++ form comes back unchanged.
std::string cppForm(std::string_view dotted) {
  std::string s;
  for (char c : dotted)
    if (c == '.' || c == '+')
      s += "::";
    else
      s += c;
  return s;
}

// A second registration under the same name replaces the first.
Registered::Registered(const char* cppName, ClassGetter getClass) { Registry::get().classes[cppName] = getClass; }
Registered::Registered(const EnumInfo* info) { Registry::get().enums[info->cppName] = info; }

const Class* describe(const Class*& info, const ClassDef& def, bool objectFirst) {
  // Recursive, so that describing one class may describe another on the same thread without
  // blocking itself.
  static std::recursive_mutex lock;
  const HeldLock guard(lock);
  if (!objectFirst) throwCannotPass("a class whose first base is not Object");
  // The caller's pointer is set at the first call and returned by later ones.
  return info ? info : info = new Class(&def);
}

const Class* Object::classInfo() {
  static const ClassDef def{.cppName = "Tolvaran::Object"};
  static const Class* info = new Class(&def);
  return info;
}

// Stores the answer in found as well as returning it. The name has to be in C++ form, as cppForm
// is not applied here.
const void* NamedType::findClass() { return found = ask(lookUp(Registry::get().classes, nameIn(text))); }
const void* NamedType::findEnum() { return found = lookUp(Registry::get().enums, nameIn(text)); }
const Class* findClass(std::string_view name) { return ask(lookUp(Registry::get().classes, cppForm(name))); }
const Class* findClassByShortName(std::string_view name) { return ask(lookUp(Names::get().shortNames, name)); }
const Class* findClassIgnoringCase(std::string_view name) {
  return ask(lookUp(Names::get().anyCase, lowerCase(cppForm(name))));
}
const EnumInfo* findEnum(std::string_view name) {
  auto full = lookUp(Registry::get().enums, cppForm(name));
  // A short name is tried only if the full one is unknown.
  return full ? full : lookUp(Names::get().shortEnums, name);
}

bool isNamespace(std::string_view name) {
  // With "::" added, "Tolv" does not pass for the namespace "Tolvaran".
  std::string start = cppForm(name) + "::";
  auto inside = [&](auto& entry) { return entry.first.starts_with(start); };
  auto& r = Registry::get();
  return std::any_of(r.classes.begin(), r.classes.end(), inside) || std::any_of(r.enums.begin(), r.enums.end(), inside);
}

std::vector<const Class*> allClasses() {
  std::vector<const Class*> all;
  // Calls every getter, so classes not yet asked for are described now. The sorting gives a fixed
  // order that the hash map doesn't have.
  for (auto& [name, get] : Registry::get().classes) all.push_back(get());
  std::sort(all.begin(), all.end(), [](auto a, auto b) { return a->name < b->name; });
  return all;
}
std::vector<const EnumInfo*> allEnums() {
  std::vector<const EnumInfo*> all;
  for (auto& [name, info] : Registry::get().enums) all.push_back(info);
  return all;
}

const char* EnumInfo::nameOf(int value) const {
  // If several names share a value, the first is given.
  for (int i = 0; i < count; ++i)
    if (values[i].second == value) return values[i].first;
  return nullptr;
}
// Decides whether a number can stand for this enumeration; one without members accepts anything.
// The first and last entries are taken as the least and greatest values.
bool EnumInfo::mayBe(int64_t value) const {
  if (count == 0) return true;
  const int least = values[0].second;
  const auto [last, most] = values[count - 1];
  // The quick way for values without gaps. The last one is left out, as it may be a mere count of
  // the others.
  if (most - least == count - 1 && value >= least && value < most) return true;
  std::string_view end = last;
  if (end.starts_with('_')) end.remove_prefix(1);
  if (value == most && lowerCase(end) == "count") return false;
  // Has to come before the narrowing below, which would turn 4294967297 into 1.
  if (value != int(value)) return false;
  if (nameOf(int(value))) return true;
  if (end == "Other") return value >= least && value < most;  // scripts may have their own before it
  // A name for 4 but none for 3 suggests single bits. With members 1, 2 and 4 all bits make 7, so
  // 5 passes and 8 does not; 0 passes only if it has a name.
  if (nameOf(3) || !nameOf(4)) return false;
  int all = 0;  // a set: its members are bits
  for (int i = 0; i < count; ++i) all |= values[i].second;
  return value > 0 && (value & ~all) == 0;
}
// Nothing that may not be: whoever reads a text takes it for a place in a list.
std::optional<int> EnumInfo::find(std::string_view name, bool ignoringCase) const {
  // Even a name that matches is refused if its value may not be, as with a closing "Count".
  const auto ifItMayBe = [&](int value) { return mayBe(value) ? std::optional(value) : std::nullopt; };
  for (int i = 0; i < count; ++i)
    if (values[i].first == name) return ifItMayBe(values[i].second);
  // Runs after all exact names, so one that differs only in case can't get ahead of an exact
  // match.
  for (int i = 0; ignoringCase && i < count; ++i)
    if (lowerCase(values[i].first) == lowerCase(name)) return ifItMayBe(values[i].second);
  int number = 0;
  auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
  // The whole text must be a number that fits an int: "12a", an empty text and an overflow all
  // give nothing.
  if (error != std::errc() || end != name.data() + name.size()) return std::nullopt;
  return ifItMayBe(number);
}

}  // namespace Tolvaran
