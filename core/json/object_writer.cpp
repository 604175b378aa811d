/*
 * Writes objects as JSON that ObjectReader can read back, and leaves out what would make the text
 * too long, too deep or too full of objects. object() opens an object and savedMembers() goes
 * through its form; each member passes measure() and isLeftOut() before its name is written, then
 * value() picks the way to write it and comes back to object(), items() or entries() for what is
 * nested. The limits count from began_ and madeBefore_, which are set anew at outer members and
 * outermost lists. With a LongMembers at hand, a first writing finds the members that fill the
 * text, and the next one cuts them.
 */
#include <charconv>

#include "core/json/json_form.h"
#include "core/json/live_object.h"
#include "core/json/long_members.h"
#include "core/json/written_size.h"
#include "core/log/log.h"
#include "core/tables/storage.h"

namespace Tolvaran {

namespace {

template <class T>
const T& at(const void* place) {
  return *static_cast<const T*>(place);
}

// What letters take that are written as six shows soon enough, if the text is short.
size_t lengthOf(const Str& text) {
  constexpr size_t Short = 1000;
  return text.size() <= Short ? text.size() : writtenSize(text.sv());
}

// A size equal to the limit is too long already. Once the whole text has 512 MB, the limit falls
// to 1 MB for whatever still comes. Each yes is counted in partsLeftOut, so ask only where the
// answer is acted upon.
bool isTooLong(size_t size, size_t written, size_t longest = LongestMember::now()) {
  constexpr size_t LongestWhenFull = 1 << 20, Full = 512 << 20;
  if (size < (written >= Full ? LongestWhenFull : longest)) return false;
  ++ObjectWriter::partsLeftOut;
  return true;
}

// Numbers must stand as text here, since JSON has only text for names. An enum value without a
// name is written as its number, and kinds other than Text, Enum and Int32 by way of a Value.
// Sixteen characters are enough, as -2147483648 has eleven.
void writeKey(JsonWriter& out, const Type& type, const void* key) {
  if (type.kind == Kind::Text) return out.name(at<Str>(key));
  if (type.kind == Kind::Enum) {
    const EnumInfo* info = type.getEnum();
    if (const char* name = info ? info->nameOf(at<int>(key)) : nullptr) return out.name(name);
  }
  if (type.kind != Kind::Enum && type.kind != Kind::Int32) return out.name(load(type, key).toText());
  char digits[16];
  out.name({digits, std::to_chars(digits, std::end(digits), at<int>(key)).ptr});
}

}  // namespace

// The outermost object or list starts the count of length; the count of objects starts anew with
// each one that isn't inside a list. What is open is remembered so that isLeftOut() can tell a
// circle. Each call needs its pop_back, in endList() for lists.
void ObjectWriter::begin(const Object* o) {
  if (open_.empty()) began_ = out_.size();
  if (lists_ == 0) madeBefore_ = out_.opened();
  open_.push_back(o);
}

void ObjectWriter::endList() {
  open_.pop_back();
  if (--lists_ == 0) madeBefore_ = out_.opened();  // what follows is counted by itself
}

// Else nobody could read it again, however short they are.
bool ObjectWriter::makesTooMany() const {
  // If the reader took 1000000 objects, one outermost list could have 100000 of them. From 800000
  // in the whole text on, it could have only 1000, which leaves room for the lists still to come.
  constexpr int Many = ObjectReader::MostObjects / 10, ManyWhenFull = Many / 100, Full = Many * 8;
  return out_.opened() - madeBefore_ >= (out_.opened() >= Full ? ManyWhenFull : Many);
}

void ObjectWriter::object(const Object* o) {
  if (!o) return out_.null();
  const JsonForm& form = JsonForm::of(o->getClass());
  if (form.conversion) return form.conversion->write(out_, o);
  // The last resort: isLeftOut() stops 20 levels earlier, so only what is written without asking
  // it, such as records in records, gets here.
  if (out_.depth() >= JsonReader::MAX_DEPTH) throw JsonError(form.type->name + " is nested too deeply");
  begin(o);
  out_.beginObject();
  if (form.live) {
    live(o, form);
  } else {
    savedMembers(o, form);
  }
  out_.endObject();
  open_.pop_back();
}

void ObjectWriter::live(const Object* o, const JsonForm& form) {
  // Made before the members are written, so whatever makeRecord() changes in the object is still
  // saved with it.
  const Ref<Object> record = static_cast<LiveObject*>(const_cast<Object*>(o))->makeRecord();
  if (!record) throw JsonError("GetSaveData Null " + form.type->name);
  // The reader needs this order: the class name before all members, and the record's class before
  // the record.
  out_.name("_tn");
  out_.text(form.type->name);
  savedMembers(o, form);
  out_.name("_dn");
  out_.text(record->getClass()->shortName());
  out_.name("_hd");
  object(record);
}

// Scripts can put lists into lists, each as often as they like. Then a part of this is lost, and the game is saved.
bool ObjectWriter::isLeftOut(const Type& type, const void* place) const {
  constexpr int Deepest = JsonReader::MAX_DEPTH - 20;              // an object that begins there still has its record
  constexpr size_t LongByScripts = 8 << 20;                        // only in Values can just anything stand
  constexpr size_t LongText = 1 << 10, MostWithTexts = 100 << 20;  // nobody reads a file of more than 128 MB
  const bool isAny = type.kind == Kind::Any;
  const Kind kind = isAny ? at<Value>(place).kind() : type.kind;
  const size_t longest = isAny ? std::min(LongestMember::now(), LongByScripts) : LongestMember::now();
  size_t size = out_.size() - began_;
  if (kind == Kind::Text) {
    const size_t length = lengthOf(isAny ? at<Value>(place).asText() : at<Str>(place));
    size += length;
    // Setting size to the limit makes isTooLong() say yes and count it. With 104857000 bytes
    // written, a text of 2000 would pass the 104857600 and is left out, while one of 500 still
    // goes in.
    if (length > LongText && out_.size() + length > MostWithTexts) size = longest;
  } else if (isCounted(kind)) {
    const Object* held = isAny ? at<Value>(place).counted() : at<const Object*>(place);
    // A null takes no room, so it is written rather than counted as lost.
    if (!held) return false;
    // It is being written further out, and would contain itself without end. This isn't counted as
    // a part left out.
    if (isOpen(held)) return true;
    if (out_.depth() >= Deepest || makesTooMany()) size = longest;
  } else {
    return false;
  }
  return isTooLong(size, out_.size(), longest);
}

// Only what scripts can fill without end
template <class F>
void ObjectWriter::measure(const Member& member, F&& write) {
  const Kind kind = member.type->kind;
  const bool canBeLong =
      kind == Kind::Text || kind == Kind::List || kind == Kind::Dict || kind == Kind::Set || kind == Kind::Any;
  if (!measured_ || !canBeLong) return write();
  const size_t here = out_.size(), noted = measured_->noted();
  if (measured_->isCut(member)) {
    const LongestMember limit(measured_->usual);
    const Meanwhile began(began_, here);
    const Meanwhile cut(measured_->withinCut, true);
    return write();
  }
  write();
  // What nested members have noted is theirs and is taken off. Starting at 100 and ending at 1000,
  // with 300 noted inside, the others reach to 400 and this member has 600; with a usual size of
  // 500 that is noted.
  const size_t others = here + measured_->noted() - noted;
  if (out_.size() > others + measured_->usual) measured_->note(member, out_.size() - others);
}

void ObjectWriter::savedMembers(const Object* o, const JsonForm& form) {
  constexpr size_t Outer = 3;  // what is too long there takes nothing from the members beside it
  auto write = [&](const JsonForm::Saved& saved, const void* place) {
    const Type& type = *saved.member->type;
    if (type.kind == Kind::Func) return;
    measure(*saved.member, [&] {
      // Asked before the name is written, since a name without a value would spoil the text. A
      // clear value may be missing only if a new object starts with it clear, or else the reader
      // would keep the wrong one.
      if (isLeftOut(type, place) || (saved.startsClear && Storage::isClear(type, place))) return;
      out_.writtenName(saved.written);
      value(type, place);
    });
  };
  for (const JsonForm::Saved& saved : form.members) {
    // Inside a member that is being cut the start stays, so that everything in it counts against
    // one limit.
    if (open_.size() <= Outer && !(measured_ && measured_->withinCut)) began_ = out_.size();
    if (saved.member->field) {
      write(saved, saved.member->place(o));
    } else {
      // The store must live until write() is done, as the value is written from its memory.
      Storage storage(*saved.member->type);
      store(*saved.member->type, storage.place(), saved.member->get(o));
      write(saved, storage.place());
    }
  }
}

// Writes one member under its plain name, not the one in the form, and can be called with no
// object open; then it starts the counts itself, as begin() would.
void ObjectWriter::member(const Object* o, const Member& member) {
  const Type& type = *member.type;
  Storage storage(type);
  const void* place = member.place(o);
  if (!place) {
    store(type, storage.place(), member.get(o));
    place = storage.place();
  }
  // Only kinds that can be null are left out when clear; a 0 or a false is written.
  const bool canBeNull = isCounted(type.kind) || type.kind == Kind::Text || type.kind == Kind::Any;
  if (open_.empty()) {
    began_ = out_.size();
    madeBefore_ = out_.opened();
  }
  measure(member, [&] {
    if ((canBeNull && Storage::isClear(type, place)) || isLeftOut(type, place)) return;
    out_.name(member.name);
    value(type, place);
  });
}

void ObjectWriter::members(const Object* o, std::initializer_list<std::string_view> except) {
  for (const Member& each : o->getClass()->saved) {
    if (std::find(except.begin(), except.end(), each.name) == except.end()) member(o, each);
  }
}

// Has to match ObjectReader::value() kind by kind. Enums go out as numbers, which the reader takes
// as well as names.
void ObjectWriter::value(const Type& type, const void* place) {
  auto numbers = [&](int count) {
    out_.beginArray();
    for (int i = 0; i < count; ++i) out_.real(static_cast<const float*>(place)[i]);
    out_.endArray();
  };
  switch (type.kind) {
    case Kind::Bool: return out_.boolean(at<bool>(place));
    case Kind::Int8: return out_.integer(at<int8_t>(place));
    case Kind::UInt8: return out_.integer(at<uint8_t>(place));
    case Kind::Int16: return out_.integer(at<int16_t>(place));
    case Kind::UInt16: return out_.integer(at<uint16_t>(place));
    case Kind::Enum:
    case Kind::Int32: return out_.integer(at<int32_t>(place));
    case Kind::UInt32: return out_.integer(at<uint32_t>(place));
    case Kind::Int64: return out_.integer(at<int64_t>(place));
    case Kind::UInt64: return out_.unsignedInteger(at<uint64_t>(place));
    case Kind::Float: return out_.real(at<float>(place));
    case Kind::Double: return out_.real(at<double>(place));
    case Kind::Text: return at<Str>(place).isNull() ? out_.null() : out_.text(at<Str>(place));
    case Kind::Vec2: return numbers(2);
    case Kind::Vec3: return numbers(3);
    case Kind::Vec4:
    case Kind::Color:
    case Kind::Rect: return numbers(4);
    case Kind::Color32:
      out_.beginArray();
      for (int i = 0; i < 4; ++i) out_.integer(static_cast<const uint8_t*>(place)[i]);
      return out_.endArray();
    case Kind::Any: return boxed(at<Value>(place));
    case Kind::Object: return object(at<const Object*>(place));
    case Kind::List:
    case Kind::Set: return items(type, at<Container*>(place));
    case Kind::Dict: return entries(type, at<Container*>(place));
    default: return out_.null();
  }
}

void ObjectWriter::boxed(const Value& value) {
  switch (value.kind()) {
    case Kind::None:
    case Kind::Func: return out_.null();
    case Kind::Bool: return out_.boolean(value.toBool());
    case Kind::Int64: return out_.integer(value.toWhole());
    case Kind::Double: {
      const double number = value.toDouble();  // often a float in a larger box: 0.1f is written as 0.1
      // A double that no float can hold exactly, such as 0.1 itself, fails this test and is
      // written in full, so nothing is lost.
      return double(float(number)) == number ? out_.real(float(number)) : out_.real(number);
    }
    case Kind::Text: return out_.text(value.toText());
    case Kind::Object: return object(value.counted());
    case Kind::List:
    case Kind::Set:
    case Kind::Dict: {
      const Object* container = value.counted();
      // value() expects the place where the pointer is kept, not the container, hence the address
      // of the local one.
      return this->value(*static_cast<const Container*>(container)->type, &container);
    }
    default: {
      // What is left, such as vectors and colours, is unpacked into a store of 16 bytes, enough
      // for four floats, and written from there.
      const Type type{.kind = value.kind(), .size = 16};
      Storage storage(type);
      store(type, storage.place(), value);
      return this->value(type, storage.place());
    }
  }
}

// A list that is cut has no half entry at its end. One that is too long by itself is no reason to leave out the others.
bool ObjectWriter::endsWhole(const JsonWriter::Place& before, int leftOutBefore) {
  const bool isCut = measured_ && measured_->withinCut;
  // Only an entry that lost something and began in the second half of the limit is taken back.
  // With a limit of 1000, one that began at 700 goes and ends the list; one that began at 300
  // stays with its gap, or a single huge entry would empty the list.
  if (!isCut || partsLeftOut == leftOutBefore || before.size - began_ <= LongestMember::now() / 2) return false;
  out_.backTo(before);
  return true;
}

void ObjectWriter::items(const Type& type, Container* container) {
  if (!container) return out_.null();
  begin(container);
  ++lists_;
  out_.beginArray();
  size_t position = 0;
  const void* key = nullptr;
  void* element = nullptr;
  while (container->next(position, key, element)) {
    const void* item = type.kind == Kind::Set ? key : element;
    const JsonWriter::Place here = out_.place();
    const int leftOutBefore = partsLeftOut;
    // Nothing shorter can help once the list itself is at the limit, so it ends here and is
    // counted once, however many items follow.
    if (isTooLong(out_.size() - began_, out_.size())) break;
    if (isLeftOut(*type.element, item)) {
      if (type.element->kind == Kind::Text && type.kind == Kind::List) out_.null();  // others are known by their places
      continue;
    }
    value(*type.element, item);
    if (endsWhole(here, leftOutBefore)) break;
  }
  out_.endArray();
  endList();
}

void ObjectWriter::entries(const Type& type, Container* container) {
  if (!container) return out_.null();
  begin(container);
  ++lists_;
  out_.beginObject();
  size_t position = 0;
  const void* key = nullptr;
  void* element = nullptr;
  while (container->next(position, key, element)) {
    const JsonWriter::Place here = out_.place();
    const int leftOutBefore = partsLeftOut;
    const size_t name = type.key->kind == Kind::Text ? lengthOf(at<Str>(key)) : 0;
    // The key's length counts too, so a later entry with a shorter key may still fit, and the loop
    // goes on instead of ending. Both questions come before writeKey(), so no key is left without
    // a value.
    if (isTooLong(out_.size() - began_ + name, out_.size()) || isLeftOut(*type.element, element)) continue;
    writeKey(out_, *type.key, key);
    value(*type.element, element);
    if (endsWhole(here, leftOutBefore)) break;
  }
  out_.endObject();
  endList();
}

std::string toJson(const Object* o) {
  JsonWriter out;
  const int before = ObjectWriter::partsLeftOut;
  ObjectWriter(out).object(o);
  // The count runs on through the whole program, so only the difference tells about this object.
  if (ObjectWriter::partsLeftOut != before)
    KLog::Err("A part of a {0} is too long or too deep, and left out", o->getClass()->name);
  // A copy, because the view ends with the writer.
  return std::string(out.str());
}

}  // namespace Tolvaran
