#pragma once
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/object/value.h"

namespace Tolvaran {

struct EnumInfo {
  const char* cppName;
  const std::pair<const char*, int>* values;
  int count;

  const char* nameOf(int value) const;  // null if there is none
  // By name or decimal number.
  std::optional<int> find(std::string_view name, bool ignoringCase = false) const;
  // Whether scripts and saves can mean it: a name, some flags of a set, or a number for mods
  bool mayBe(int64_t value) const;
};

enum MemberFlags : uint16_t {
  Saved = 1,       // marked as saved
  AsProperty = 2,  // saved as "Name|P"
  Private = 4,     // closed to scripts
  Unsaved = 8,     // never saved
  Static = 16,
  XmlFlat = 32,
  XmlRest = 64,
  NoColumn = 128,
  KeyColumn = 256,
  GamesOwn = 512,  // closed to the scripts of a sandbox
};

// The tables that tools/describe writes for each class.
struct FieldDef {
  const char* name;
  const Type* type;
  uint32_t offset;
  uint16_t flags = 0;
  uint16_t order = 0;  // of declaration, among fields and properties
  const char* xml = nullptr;
  const char* xmlItem = nullptr;
  const char* column = nullptr;
};
struct MethodDef {
  const char* name;     // overloads stand side by side; constructors are called "new"
  int16_t least, most;  // number of arguments; more than any call has if it ends in Rest
  uint8_t results;      // what it returns, if anything, then its Out parameters
  uint16_t flags = 0;
  const Type* const* parameters = nullptr;  // without Rest; ends with null
  uint16_t orNull = 0;                      // a bit for each parameter that is declared as OrNull
};
struct AccessDef {
  const char* name;
  const Type* type;
  int16_t get, set;  // places in the table of methods, or -1
  uint16_t flags = 0;
  uint16_t order = 0;
};
struct StaticDef {
  const char* name;
  const Type* type;
  void* place;
  bool constant;
  uint16_t flags = 0;
};
enum class SaveMode : uint8_t { OfBase, Marked, Record };
constexpr int MostResults = 8, MostArguments = 16;

struct ClassDef {
  const char* cppName;
  const Class* (*base)();
  Object* (*create)();  // returns null for abstract classes
  const FieldDef* fields;
  int fieldCount;
  const MethodDef* methods;
  int methodCount;
  void (*call)(Object* self, int method, const Value* arguments, int count, Value* results);
  const AccessDef* properties;
  int propertyCount;
  const StaticDef* statics;
  int staticCount;
  void (*defaults)(Object*);
  SaveMode mode;
};

// A field or property as the services see it.
struct Member {
  const char* name;
  const Type* type;
  const ClassDef* owner;
  const FieldDef* field = nullptr;  // one of the two
  const AccessDef* property = nullptr;

  bool asProperty() const { return property || field->flags & AsProperty; }
  void* place(const Object* o) const {
    return field ? const_cast<char*>(reinterpret_cast<const char*>(o)) + field->offset : nullptr;
  }
  bool writable() const { return field || property->set >= 0; }
  Value get(const Object* o) const;
  void set(Object* o, const Value& value) const;  // throws if it cannot be written or converted
};

// All forms of a method, the class's own before its bases'.
struct Method {
  struct Form {
    const ClassDef* owner;
    const MethodDef* def;
    int index;
  };
  const char* name;
  std::vector<Form> forms;
  bool open = false;  // to scripts

  // Calls the form that fits the arguments best and returns the number of results, at most MostResults. Missing
  // arguments take their defaults, or null. `self` is null for static methods and constructors.
  int call(Object* self, const Value* arguments, int count, Value* results) const;
  // The same, but it throws where an object is needed and null is given.
  int callForScript(Object* self, const Value* arguments, int count, Value* results) const;

 private:
  const Form& choose(const Object* self, const Value* arguments, int count) const;
};

class Class {
 public:
  explicit Class(const ClassDef* def);

  const ClassDef* const def;
  const Class* const base;
  const int depth;
  const std::string name;  // "Tolvaran.Thing"
  std::string_view shortName() const { return std::string_view(name).substr(name.rfind('.') + 1); }
  SaveMode mode() const { return mode_; }

  // The class's own members first, then its bases', each in the order of declaration.
  std::vector<Member> fields;      // open to everybody
  std::vector<Member> properties;  // likewise
  std::vector<Member> saved;       // all fields, then all properties
  // Places of all members that hold objects, private ones included: counted references, and Values.
  std::vector<uint32_t> references, values;

  bool isA(const Class* ancestor) const {
    auto c = this;
    for (int n = depth - ancestor->depth; n > 0; --n) c = c->base;
    return c == ancestor;
  }
  Ref<Object> create() const;  // null for abstract classes
  // Sets all members that have a declared default, the bases' first.
  void applyDefaults(Object* o) const;
  bool isGamesOwn(std::string_view member) const;         // marked so, here or in a base
  const Member* find(std::string_view member) const;      // fields before properties; saved private members too
  const Method* findMethod(std::string_view name) const;  // "new" for the constructors that take arguments

 private:
  SaveMode mode_;
  mutable std::unordered_map<std::string_view, const Member*> byName_;
  mutable std::unordered_map<std::string_view, std::unique_ptr<Method>> methods_;
};

// By the full name, "Tolvaran.Thing" or "Tolvaran::Thing". Null if there is none.
const Class* findClass(std::string_view name);
const Class* findClassByShortName(std::string_view name);
const Class* findClassIgnoringCase(std::string_view name);  // full or short
const EnumInfo* findEnum(std::string_view name);            // full, or short
bool isNamespace(std::string_view name);                    // whether any class or enumeration stands in it
std::string cppForm(std::string_view dottedName);
std::vector<const Class*> allClasses();
std::vector<const EnumInfo*> allEnums();

// Reads and writes what a pointer of this type leads to.
Value load(const Type& type, const void* place);
void store(const Type& type, void* place, const Value& value);

template <class T>
T* as(Object* o) {
  if constexpr (std::is_same_v<typename T::Self_, T>)
    return o && o->getClass()->isA(T::classInfo()) ? static_cast<T*>(o) : nullptr;
  else
    return dynamic_cast<T*>(o);
}

struct Registered {
  Registered(const char* cppName, const Class* (*getClass)());
  explicit Registered(const EnumInfo* info);
};

}  // namespace Tolvaran
