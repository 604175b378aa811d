/*
 * Builds objects from JSON text, led by the class or type that is expected at each place. object()
 * chooses between a conversion, a plain record and a live object that names its own class; both of
 * the latter match names to members with nextSaved() and fill them through member() and value(),
 * which come back to object() and container() for what is nested. All of them move one shared
 * reader forward, so every path must read or skip exactly one value. While a save is loaded, a
 * live object that fails is passed over and the rest is still read.
 */
#include <array>
#include <bitset>
#include <charconv>
#include <set>

#include "core/json/json_form.h"
#include "core/json/live_object.h"
#include "core/json/lost_names.h"
#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/tables/members.h"
#include "core/tables/storage.h"

namespace Tolvaran {

namespace {

// The size of the set in which record() marks the members that were given; a form's member indices
// must stay below it.
constexpr int MOST_MEMBERS = 512;

template <class T>
T& at(void* place) {
  return *static_cast<T*>(place);
}

// A save can have the same foreign member in thousands of objects: it is told once.
void tellOnce(KLogLevel level, std::string_view what, std::string_view member, std::string_view className) {
  static std::set<std::string> told;  // names can be chosen to share one place of a hashed one
  const std::string text = std::string(what) + std::string(member.substr(0, 60)) + " (" + std::string(className) + ")";
  if (told.insert(text).second) KLog::Log(level, "{0}", text);
}

// Names and sentences repeat in a save: equal ones share their memory, as far as they were read lately.
Str sharedText(std::string_view text) {
  // Each text has just one slot, by its hash: 5000 goes to slot 904. Another text with the same
  // slot takes it over, so the memory held here stays bounded.
  static std::array<Str, 4096> lately;
  Str& known = lately[hashText(text) % lately.size()];
  // Unused slots are null, which is asked first so that an empty text doesn't get a null one back.
  if (known.isNull() || known.sv() != text) known = text;
  return known;
}

// A mod's script may have divided nought by nought. Whatever is reckoned with that is no number, either.
template <class Real>
Real sound(Real read) {
  return std::isnan(read) ? 0 : read;
}

}  // namespace

// A short text can make many objects, and a packed one can be short.
void ObjectReader::count() {
  if (++made_ > MostObjects) in_.fail("no game has so many objects");
}

// The null is taken before counting, so only real objects use up the limit. A class without a
// conversion that isn't live is read as a record, without a class name in the text; Object itself
// stands for whatever live class the text names.
Ref<Object> ObjectReader::object(const Class* allowed) {
  if (in_.null()) return nullptr;
  count();
  if (!allowed) in_.fail("an object of an unknown class");
  const JsonForm& form = JsonForm::of(allowed);
  if (form.conversion) return form.conversion->read(in_);
  if (!form.live && allowed != Object::classInfo()) return record(allowed, form);
  return LostNames::listening ? liveOrNone(allowed) : live(allowed);
}

// One object of a save that can't be read is lost, and the others aren't.
Ref<Object> ObjectReader::liveOrNone(const Class* allowed) {
  const JsonReader::Place here = in_.place();
  // object() has counted this one already, so it stays counted when it is lost; only what was made
  // inside it is given back. With 50 here and 20 more made before the failure, it goes back to 50.
  const int madeBefore = made_;
  try {
    Ref<Object> o;
    Faults::contain([&] { o = live(allowed); });
    return o;
  } catch (const std::exception& e) {
    in_.backTo(here);
    made_ = madeBefore;
    in_.skip();  // fails as well if the text itself is damaged
    KLog::Err("{0}", e.what());
    // The class name in the text may be the very thing that couldn't be read, so the expected
    // class stands for both.
    LostNames::note(allowed->shortName(), allowed->shortName());
  }
  return nullptr;
}

// Makes an object of the class named here. Null if a save has it from a game that had more classes.
Ref<Object> ObjectReader::create(const Class* allowed) {
  const std::string_view className = in_.text();
  const Class* c = findClassIgnoringCase(className);
  if (!c && LostNames::listening) {
    LostNames::note(allowed->shortName(), className);
    return nullptr;
  }
  if (!c) in_.fail("unknown class " + std::string(className));
  // It must be a LiveObject whatever was allowed, since live() casts it to one in order to hand
  // over the record.
  if (!c->isA(allowed) || !c->isA(LiveObject::classInfo())) {
    in_.fail(c->name + " cannot stand here, only a " + allowed->name);
  }
  Ref<Object> o = c->create();
  if (!o) in_.fail(c->name + " is abstract");
  return o;
}

// The text must name the class before any other member, as the form that knows the members comes
// from it, and the record's class before the record. Members that aren't given keep what create()
// put there, unlike in record().
Ref<Object> ObjectReader::live(const Class* allowed) {
  Ref<Object> o;
  const JsonForm* form = nullptr;
  const Class* recordClass = nullptr;
  Ref<Object> record;
  int next = 0;
  in_.beginObject();
  while (in_.moreMembers()) {
    const int i = form ? nextSaved(*form, next) : -1;
    if (i >= 0) {
      member(o, *form->members[i].member);
      continue;
    }
    // With a form, nextSaved() has read the name already; reading here as well would lose one.
    if (!form) in_.readName();
    const std::string_view name = in_.name();
    if (name == "_tn") {
      o = create(allowed);
      // The class is gone, but the rest of its members must be passed over, so that the reader
      // stands behind the object and the next one can be read.
      if (!o) {
        while (in_.nextMember()) in_.skip();
        return nullptr;
      }
      form = &JsonForm::of(o->getClass());
    } else if (!form) {
      in_.fail("the object's class name is missing");
    } else if (name == "_dn") {
      const std::string className = "Tolvaran.SaveLoad." + std::string(in_.text());
      recordClass = findClassIgnoringCase(className);
      if (!recordClass) in_.fail("unknown class " + className);
    } else if (name == "_hd") {
      if (!recordClass) in_.fail("No HelperDataName");
      record = object(recordClass);
    } else {
      // Only names with one of these two endings are told, without the ending; other unknown names
      // are skipped in silence.
      if (name.ends_with("|F") || name.ends_with("|P")) {
        tellOnce(KLogLevel::Warn, "CantFind:", name.substr(0, name.size() - 2), form->type->name);
      }
      in_.skip();
    }
  }
  if (!form) in_.fail("the object's class name is missing");
  // Also reached when the record is there but null.
  if (recordClass && !record) in_.fail("the object's record is missing");
  // Comes last, so that the object has all of its saved members when it takes over the record.
  static_cast<LiveObject*>(o.get())->readRecord(record);
  return o;
}

// Reads the next name. Gives the index of its member, or -1 if the form has none of that name.
int ObjectReader::nextSaved(const JsonForm& form, int& next) {
  // Members are written in the form's order, with some left out, so the next name is mostly a few
  // places on. With next at 4 the places 4 to 9 are tried; a match at 7 sets next to 8. Otherwise
  // the name is looked up in the whole form, and one that isn't found leaves next where it was.
  const int last = std::min(next + 6, int(form.members.size()));
  for (int i = next; i < last; ++i) {
    if (in_.passName(form.members[i].written)) {
      next = i + 1;
      return i;
    }
  }
  in_.readName();
  const int found = form.find(in_.name());
  if (found >= 0) next = found + 1;
  return found;
}

Ref<Object> ObjectReader::record(const Class* c, const JsonForm& form) {
  Ref<Object> o = c->create();
  if (!o) in_.fail(c->name + " is abstract");
  std::bitset<MOST_MEMBERS> given;
  int next = 0;
  in_.beginObject();
  while (in_.moreMembers()) {
    const int i = nextSaved(form, next);
    if (i < 0) {
      tellOnce(KLogLevel::Warn, "CantFind:", in_.name(), c->name);
      in_.skip();
      continue;
    }
    given.set(i);
    member(o, *form.members[i].member);
  }
  for (size_t i = 0; i < form.members.size(); ++i) {
    const Member& member = *form.members[i].member;
    // What the text doesn't give is cleared, so that no value set by the constructor passes for a
    // saved one. A member without a field gets an empty Value through its setter.
    if (given[i] || !member.writable()) continue;
    if (member.field) {
      Storage::clear(*member.type, member.place(o));
    } else {
      member.set(o, Value());
    }
  }
  return o;
}

void ObjectReader::member(Object* o, const Member& member) {
  if (member.field) return value(*member.type, member.place(o));
  if (!member.writable()) {
    tellOnce(KLogLevel::Error, "cant write:", member.name, member.owner->cppName);
    in_.skip();
    return;
  }
  // A member without a field has no memory to read into: the value is read into a store of its own
  // type first, then handed to the setter.
  Storage storage(*member.type);
  value(*member.type, storage.place());
  member.set(o, load(*member.type, storage.place()));
}

template <class Number>
void ObjectReader::whole(void* place) {
  const int64_t value = in_.integer();
  // The bounds are compared as 64-bit numbers before the cast, so 300 for a uint8_t fails and
  // doesn't become 44. This holds for types of up to 32 bits; the 64-bit kinds don't come through
  // here.
  if (value < int64_t(std::numeric_limits<Number>::min()) || value > int64_t(std::numeric_limits<Number>::max())) {
    in_.fail("the number " + std::to_string(value) + " is too large here");
  }
  at<Number>(place) = Number(value);
}

// Reads one value of the given type into place, which must already hold a valid value of that
// type. Null clears it, whatever the type.
void ObjectReader::value(const Type& type, void* place) {
  if (in_.null()) return Storage::clear(type, place);
  auto numbers = [&](int count) {
    int read = 0;
    in_.beginArray();
    while (in_.nextElement()) {
      const float number = in_.null() ? 0 : sound(in_.real32());
      // Numbers beyond the count are read and dropped, and missing ones become 0: [1, 2] for a
      // Vec3 gives 1, 2, 0.
      if (read < count) static_cast<float*>(place)[read++] = number;
    }
    std::fill(static_cast<float*>(place) + read, static_cast<float*>(place) + count, 0.f);
  };
  switch (type.kind) {
    case Kind::Bool: at<bool>(place) = in_.boolean(); return;
    case Kind::Int8: return whole<int8_t>(place);
    case Kind::UInt8: return whole<uint8_t>(place);
    case Kind::Int16: return whole<int16_t>(place);
    case Kind::UInt16: return whole<uint16_t>(place);
    case Kind::Int32: return whole<int32_t>(place);
    case Kind::UInt32: return whole<uint32_t>(place);
    case Kind::Int64: at<int64_t>(place) = in_.integer(); return;
    case Kind::UInt64: at<uint64_t>(place) = in_.unsignedInteger(); return;
    case Kind::Enum:
      if (in_.peek() == JsonReader::Kind::Text) return key(type, in_.text(), place);
      {
        int number = 0;
        whole<int32_t>(&number);
        // An unknown number isn't stored: the place keeps what it had, and the reading goes on. An
        // unknown name fails in key().
        if (const EnumInfo* known = type.getEnum(); known && !known->mayBe(number))
          return tellOnce(KLogLevel::Warn, "CantFind:", std::to_string(number), known->cppName);
        at<int>(place) = number;
        return;
      }
    case Kind::Float: at<float>(place) = sound(in_.real32()); return;
    case Kind::Double: at<double>(place) = sound(in_.real()); return;
    case Kind::Text: at<Str>(place) = sharedText(in_.text()); return;
    case Kind::Vec2: return numbers(2);
    case Kind::Vec3: return numbers(3);
    case Kind::Vec4:
    case Kind::Color:
    case Kind::Rect: return numbers(4);
    case Kind::Color32: {
      int i = 0;
      in_.beginArray();
      while (in_.nextElement()) {
        uint8_t part;
        whole<uint8_t>(&part);
        // Parts after the fourth are read but not kept; with fewer than four, the others stay as
        // they were.
        if (i < 4) static_cast<uint8_t*>(place)[i++] = part;
      }
      return;
    }
    case Kind::Any: at<Value>(place) = boxed(); return;
    case Kind::Object: at<Ref<Object>>(place) = object(type.getClass()); return;
    case Kind::List:
    case Kind::Set:
    case Kind::Dict: at<Ref<Object>>(place) = container(type); return;
    default: in_.skip(); return;
  }
}

Ref<Object> ObjectReader::container(const Type& type) {
  // Lists, sets and tables count towards the same limit as objects, since empty ones nested in
  // each other are short as text too.
  count();
  Ref<Container> all = type.create(&type);
  if (type.kind == Kind::Dict) {
    in_.beginObject();
    while (in_.nextMember()) {
      Storage entry(*type.key);
      // Only an unknown enum key costs just its entry; any other key that can't be read fails.
      if (type.key->kind != Kind::Enum) {
        key(*type.key, in_.name(), entry.place());
      } else if (!readText(*type.key, in_.name(), entry.place())) {  // of a later version
        tellOnce(KLogLevel::Warn, "CantFind:", in_.name(), type.key->name);
        in_.skip();
        continue;
      }
      value(*type.element, all->add(entry.place()));
    }
    return all;
  }
  in_.beginArray();
  while (in_.nextElement()) {
    if (type.kind == Kind::List) {
      // A list can make the new element first and read straight into it. A set needs the finished
      // item to know whether and where it belongs, so that is read into a store of its own.
      value(*type.element, all->add(nullptr));
    } else {
      Storage item(*type.element);
      value(*type.element, item.place());
      all->add(item.place());
    }
  }
  return all;
}

void ObjectReader::key(const Type& type, std::string_view text, void* place) {
  if (type.kind == Kind::Text) {
    at<Str>(place) = sharedText(text);
    return;
  }
  if (!readText(type, text, place)) in_.fail('"' + std::string(text) + "\" is no " + type.name + " key");
}

Value ObjectReader::boxed() {
  switch (in_.peek()) {
    case JsonReader::Kind::Boolean: return in_.boolean();
    case JsonReader::Kind::Number:
      // Keeps the kind apart that the writer chose: 3 comes back as a whole number, 3.0 as a
      // double.
      if (in_.isWhole()) return in_.integer();
      return in_.real();
    case JsonReader::Kind::Text: return sharedText(in_.text());
    case JsonReader::Kind::Array: {
      Ref<Object> list;
      value(typeOf<List<Value>>, &list);
      return {Kind::List, list};
    }
    case JsonReader::Kind::Object: {
      // A class name as the first member tells an object from a table, which is why the writer
      // puts it first.
      if (in_.isFirstMember("_tn")) return live(LiveObject::classInfo());
      Ref<Object> dict;
      value(typeOf<Dict<Str, Value>>, &dict);
      return {Kind::Dict, dict};
    }
    default: in_.fail("a value is missing");
  }
}

Ref<Object> fromJson(std::string_view json, const Class* allowed, std::string_view source) {
  JsonReader in(json, source);
  Ref<Object> o = ObjectReader(in).object(allowed);
  in.finish();
  return o;
}

}  // namespace Tolvaran
