#pragma once
// Objects as JSON text, by the descriptions of their classes.
//
//   std::string text = toJson(record);
//   Ref<SL_GAME> record = fromJson<SL_GAME>(text, file);
//
// Records have bare member names; what the text doesn't give reads as 0, false or null.
// Live objects (LiveObject) begin with their class name, mark their members as fields or properties ("Name|F"),
// and end with the record they made; what the text doesn't give keeps the constructor's value.
// What reads back the same when it is missing is left out: null, 0 and false as a rule. So is what would close a ring,
// or make the text deeper or longer than any game needs.
#include "core/json/json_reader.h"
#include "core/json/json_writer.h"
#include "core/object/class.h"

namespace Tolvaran {

class LongMembers;

// For saves that are written over many frames, member by member and element by element.
class ObjectWriter {
 public:
  explicit ObjectWriter(JsonWriter& out, LongMembers* measured = nullptr) : out_(out), measured_(measured) {}

  // How often something was left out, since it was too long or too deep. Whoever writes compares it.
  static inline int partsLeftOut = 0;

  void object(const Object* o);
  void value(const Type& type, const void* place);
  // Name and value; nothing if it is null.
  void member(const Object* o, const Member& member);
  // All members but the named ones, between the caller's brackets.
  void members(const Object* o, std::initializer_list<std::string_view> except = {});

 private:
  friend struct JsonForm;
  bool isOpen(const Object* o) const { return std::find(open_.begin(), open_.end(), o) != open_.end(); }
  bool isLeftOut(const Type& type, const void* place) const;
  bool makesTooMany() const;
  void begin(const Object* o);
  void endList();
  template <class F>
  void measure(const Member& member, F&& write);
  bool endsWhole(const JsonWriter::Place& before, int leftOutBefore);
  void live(const Object* o, const struct JsonForm& form);
  void savedMembers(const Object* o, const struct JsonForm& form);
  void boxed(const Value& value);
  void items(const Type& type, Container* container);
  void entries(const Type& type, Container* container);

  JsonWriter& out_;
  LongMembers* measured_;
  std::vector<const Object*> open_;  // those being written, outermost first
  size_t began_ = 0;                 // the place in the text from which lengths count
  int madeBefore_ = 0;               // objects and lists before the list or object that is being written
  int lists_ = 0;                    // open ones
};

class ObjectReader {
 public:
  static constexpr int MostObjects = 5'000'000;  // and lists: some thirty times those of a late game
  explicit ObjectReader(JsonReader& in) : in_(in) {}

  // The object is of this class or one derived from it; other class names in the text are refused.
  Ref<Object> object(const Class* allowed);
  void value(const Type& type, void* place);

 private:
  Ref<Object> live(const Class* allowed);
  Ref<Object> liveOrNone(const Class* allowed);
  Ref<Object> create(const Class* allowed);
  Ref<Object> record(const Class* c, const struct JsonForm& form);
  int nextSaved(const struct JsonForm& form, int& next);
  void member(Object* o, const Member& member);
  Ref<Object> container(const Type& type);
  void key(const Type& type, std::string_view text, void* place);
  Value boxed();
  template <class Number>
  void whole(void* place);
  void count();

  JsonReader& in_;
  int made_ = 0;  // objects and lists
};

std::string toJson(const Object* o);
// Whether both lists say the same, record by record.
template <class T>
bool sayTheSame(const List<Ref<T>>& a, const List<Ref<T>>& b) {
  return std::ranges::equal(a, b, [](auto& x, auto& y) { return toJson(x) == toJson(y); });
}
Ref<Object> fromJson(std::string_view json, const Class* allowed, std::string_view source = "JSON");
template <class T>
Ref<T> fromJson(std::string_view json, std::string_view source = "JSON") {
  return static_cast<T*>(fromJson(json, T::classInfo(), source).get());
}

// Gives a class a form of its own. Definitions are written by name and looked up again:
//   static const JsonConverter<GongDef> converter(writeName, [](JsonReader& in) { return
//   practice->GetGongDef(in.text()); });
struct JsonConversion {
  std::function<void(JsonWriter&, const Object*)> write;
  std::function<Ref<Object>(JsonReader&)> read;
};
void setJsonConversion(std::string_view cppClass, JsonConversion conversion);
template <class T>
struct JsonConverter {
  JsonConverter(std::function<void(JsonWriter&, const T*)> write, std::function<Ref<T>(JsonReader&)> read) {
    auto writeObject = [write = std::move(write)](JsonWriter& out, const Object* o) {
      write(out, static_cast<const T*>(o));
    };
    setJsonConversion(cppName<T>(), {std::move(writeObject), std::move(read)});
  }
};

}  // namespace Tolvaran
