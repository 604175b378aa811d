// Finding and calling methods by name.
#include <stdexcept>

#include "core/object/class.h"
#include "core/object/fn.h"
#include "core/object/list.h"

namespace Tolvaran {

namespace {

// The order matters: std::min finds the worst grade and the greater fit wins. Never has to be 0,
// since choose() starts there and takes only what is greater.
constexpr int Exact = 3, Good = 2, Possible = 1, Never = 0;

// The game counts and finds its things by enumerations, without asking whether there is such a one.
bool isMeant(const Type& type, const Value& v) {
  // Only a number given for an enumeration can fail here; other mismatches are left to fit().
  auto enumeration = type.getEnum();
  return !enumeration || (v.kind() != Kind::Int64 && v.kind() != Kind::Double) || enumeration->mayBe(v.toWhole());
}

// Grades one argument against one parameter type. A whole number 3 is Exact for an int but Good
// for a float, so the int form wins.
int fit(const Type& type, const Value& v) {
  Kind k = v.kind();
  // Nil rules no form out. This rests on the order of Kind: types from Text on take it more
  // readily than those before.
  if (k == Kind::None) return type.kind >= Kind::Text ? Good : Possible;
  switch (type.kind) {
    case Kind::Bool: return k == Kind::Bool ? Exact : Never;
    case Kind::Float:
    case Kind::Double: return k == Kind::Double ? Exact : k == Kind::Int64 ? Good : Never;
    case Kind::Text: return k == Kind::Text ? Exact : Never;
    case Kind::Any: return Possible;
    case Kind::Vec2:
    case Kind::Vec3: return k == type.kind ? Exact : k == Kind::Vec2 || k == Kind::Vec3 ? Good : Never;
    case Kind::List: return k == Kind::List ? Exact : k == Kind::Object ? Possible : Never;  // a script's table
    case Kind::Object: {
      auto wanted = type.getClass();
      if (k != Kind::Object || !wanted) return Never;
      auto given = v.toObject()->getClass();
      return given == wanted ? Exact : given->isA(wanted) ? Good : Never;
    }
    default:
      // A number that is no member lowers the grade but keeps the form in the choice, so
      // callForScript can still name the argument that is wrong. With Never, choose() would fail
      // first with its general message.
      if (type.kind == Kind::Enum && k == Kind::Int64 && !isMeant(type, v)) return Possible;
      if (isWhole(type.kind) || type.kind == Kind::Enum)
        return k == Kind::Int64 ? Exact : k == Kind::Double ? Possible : Never;
      return k == type.kind ? Exact : Never;
  }
}

int fit(const MethodDef& def, const Value* arguments, int count) {
  if (count < def.least || count > def.most) return Never;
  int worst = Exact, sum = 0;
  // The parameter list ends with a null pointer. A form without a list is judged by the number of
  // arguments alone.
  for (int i = 0; i < count && def.parameters && def.parameters[i]; ++i) {
    int one = fit(*def.parameters[i], arguments[i]);
    worst = std::min(worst, one);
    sum += one;
  }
  // The worst argument decides and the sum breaks ties: Exact with Possible gives 1004, Good with
  // Good gives 2004 and wins. This holds while the sum stays below 1000.
  return worst == Never ? Never : worst * 1000 + sum;
}

std::string_view wordFor(const Type& type) {
  if (isNumber(type.kind)) return "number";
  if (type.kind == Kind::Text) return "text";
  if (type.kind == Kind::Any) return "anything";
  const std::string_view name = type.cppName();
  // Drops the namespace. Without a colon rfind gives npos, and adding 1 wraps to 0, so the whole
  // name stays.
  return name.substr(name.rfind(':') + 1);
}

// As "DropItems(text, ThingDef[, number])"
std::string written(const MethodDef& def) {
  std::string text = def.name;
  text += '(';
  for (int i = 0; def.parameters && def.parameters[i]; ++i) {
    // The bracket opens before the first parameter that may be left out. With least 0 and two
    // numbers the result is "Name([number, number])".
    if (i == def.least) text += '[';
    if (i > 0) text += ", ";
    text += wordFor(*def.parameters[i]);
  }
  return text + (def.most > def.least ? "])" : ")");
}

// Runs the chosen form and returns its number of results. Nulls at the end are cut down to the
// required count, except for forms that take more than MostArguments, where they may be values of
// their own.
int callForm(const Method::Form& form, Object* self, const Value* arguments, int count, Value* results) {
  auto& def = *form.def;
  if (!self && !(def.flags & Static)) throw std::invalid_argument(std::string(def.name) + " needs an object");
  // A null at the end means "not given".
  bool rest = def.most > MostArguments;
  while (!rest && count > def.least && arguments[count - 1].isNull()) --count;
  if (count >= def.least) {
    form.owner->call(self, form.index, arguments, count, results);
  } else {
    // Too few arguments get here only when the method has a single form, which choose() takes
    // without checking the count. The missing ones are filled with default Values up to the
    // required number.
    Value padded[MostArguments];
    std::copy(arguments, arguments + count, padded);
    form.owner->call(self, form.index, padded, def.least, results);
  }
  return def.results;
}

// Whether the values of a list at the end were given one by one: window:ShowOrUpdate(npc, 3)
bool isSpreadOut(const MethodDef& def, int last, const Value* arguments, int count) {
  if (count <= last || last < 0 || last >= MostArguments || def.parameters[last] != &typeOf<List<Value>>) return false;
  const Value& first = arguments[last];
  // A lone nil stands for the list itself; nil followed by more is the first element of a spread
  // list.
  if (first.isNull()) return count > last + 1;
  // An object that can serve as a container is the list itself; any other object is its first
  // element.
  if (first.kind() == Kind::Object) return !dynamic_cast<ContainerSource*>(first.toObject());
  return first.kind() != Kind::List;
}

}  // namespace

const Method::Form& Method::choose(const Object* self, const Value* arguments, int count) const {
  // A single form is taken unchecked, so errors in its arguments show up later, in callForm or in
  // the callee.
  if (forms.size() == 1) return forms[0];
  // What is too much for every form stays out, as it does where there is but one.
  int most = 0;
  for (auto& form : forms) most = std::max<int>(most, form.def->most);
  count = std::min(count, most);
  const Form* best = nullptr;
  int bestFit = Never;
  for (auto& form : forms) {
    if (!self && !(form.def->flags & Static)) continue;
    int one = fit(*form.def, arguments, count);
    // With equal fit, the form with more results wins. Otherwise the earlier one stays, and
    // findMethod puts those of the derived class first.
    const bool saysMore = best && one == bestFit && form.def->results > best->def->results;
    if (one > bestFit || saysMore) bestFit = one, best = &form;
  }
  if (!best) {
    std::string known;
    for (auto& form : forms) known += (known.empty() ? ", only " : " or ") + written(*form.def);
    throw std::invalid_argument(std::string("no form of ") + name + " takes these arguments" + known);
  }
  return *best;
}

int Method::call(Object* self, const Value* arguments, int count, Value* results) const {
  return callForm(choose(self, arguments, count), self, arguments, count, results);
}

// Does what call() does, but first packs spread values into a list, then refuses nil for required
// objects and numbers that are no member of their enumeration.
int Method::callForScript(Object* self, const Value* arguments, int count, Value* results) const {
  auto& form = choose(self, arguments, count);
  auto& def = *form.def;
  if (const int last = def.most - 1; isSpreadOut(def, last, arguments, count)) {
    Value packed[MostArguments];
    std::copy(arguments, arguments + last, packed);
    // For two parameters, the arguments npc, 3, 4 become npc and a list of 3 and 4. The uncut
    // count is used here, so no value is lost. In the second round this form sees a list and does
    // not pack again.
    packed[last] = List<Value>(arguments + last, arguments + count);
    return callForScript(self, packed, def.most, results);
  }
  for (int i = 0; i < def.least; ++i) {
    // Bit i of orNull belongs to parameter i: the value 2 lets the second be nil, but not the
    // first. Parameters past the required ones are not checked.
    bool needed = def.parameters[i]->kind == Kind::Object && !(def.orNull >> i & 1);
    if (needed && (i >= count || arguments[i].isNull()))
      throw std::invalid_argument("argument " + std::to_string(i + 1) + " of " + name + " must not be nil");
  }
  for (int i = 0; i < count && def.parameters && def.parameters[i]; ++i)
    if (!isMeant(*def.parameters[i], arguments[i]))
      throw std::invalid_argument("argument " + std::to_string(i + 1) + " of " + name + " is no " +
                                  std::string(def.parameters[i]->cppName()));
  return callForm(form, self, arguments, count, results);
}

static bool sameParameters(const MethodDef& a, const MethodDef& b) {
  // Where the counts differ or a parameter list is absent, the forms are the same only if both
  // take no arguments.
  if (a.most != b.most || a.least != b.least || !a.parameters || !b.parameters) return a.most == b.most && a.most == 0;
  int i = 0;
  while (a.parameters[i] && a.parameters[i] == b.parameters[i]) ++i;
  // The loop stops at the first difference or at the end of both lists; only at the end are the
  // two pointers equal.
  return a.parameters[i] == b.parameters[i];
}

bool Class::isGamesOwn(std::string_view member) const {
  const auto isIt = [&](auto& one) { return one.flags & GamesOwn && one.name == member; };
  // The bases are asked too, so a derived class can't open a member by declaring it again without
  // the mark.
  for (auto c = this; c; c = c->base) {
    auto& d = *c->def;
    if (std::any_of(d.methods, d.methods + d.methodCount, isIt) ||
        std::any_of(d.fields, d.fields + d.fieldCount, isIt) || std::any_of(d.statics, d.statics + d.staticCount, isIt))
      return true;
  }
  return false;
}

// Collects the forms of a name from this class up to its last base and remembers them. A name that
// isn't found is not remembered, and is searched again next time.
const Method* Class::findMethod(std::string_view method) const {
  auto found = methods_.find(method);
  if (found != methods_.end()) return found->second.get();
  auto all = std::make_unique<Method>();
  for (auto c = this; c; c = c->base) {
    // Constructors are not inherited: only the class itself is asked for "new".
    if (method == "new" && c != this) break;
    for (int i = 0; i < c->def->methodCount; ++i) {
      auto& def = c->def->methods[i];
      if (def.name != method) continue;
      // A form of a derived class hides one with the same parameters in a base. Forms of the same
      // class never hide each other.
      bool overridden = std::any_of(all->forms.begin(), all->forms.end(),
                                    [&](auto& form) { return form.owner != c->def && sameParameters(*form.def, def); });
      if (overridden) continue;
      all->name = def.name;
      // One form that isn't private opens the name as a whole.
      all->open |= !(def.flags & Private);
      all->forms.push_back({c->def, &def, i});
    }
  }
  if (all->forms.empty()) return nullptr;
  // The key is the name from the description, not the caller's text. std::move is only a cast, so
  // all->name can still be read here.
  return (methods_[all->name] = std::move(all)).get();
}

}  // namespace Tolvaran
