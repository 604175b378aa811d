// Members of any type read as values and written from them.
#include <stdexcept>

#include "core/object/call.h"

namespace Tolvaran {

void throwNullCall() { throw std::runtime_error("a callback that is not set was called"); }
Callable::Callable(int parameters, Callable* inner) : inner_(inner), parameters_(parameters) {}
Callable::~Callable() = default;
void Callable::visitReferences(ReferenceVisitor& visitor) const {
  if (inner_) visitor.visit(inner_);
}
void Callable::dropReferences() {}
bool Callable::equals(const Callable& other) const { return this == &other; }

// Pads a short call with default Values, so that run finds one for each parameter: with three
// parameters and one argument it gets that argument, two default Values and a count of 3. Surplus
// arguments are handed on as they are, and run has to cope with them.
Value Callable::invoke(const Value* arguments, int count) {
  if (count >= parameters_) return run(arguments, count);
  Value padded[MostArguments];
  std::copy(arguments, arguments + count, padded);
  return run(padded, std::min(parameters_, MostArguments));
}
// Unwraps this side first, then the other, until neither has an inner function, and only then asks
// equals. Two different wrappers around one function therefore count as the same.
bool Callable::same(const Callable& other) const {
  if (inner_) return inner_->same(other);
  return other.inner_ ? same(*other.inner_) : equals(other);
}

void throwCannotPass(std::string_view type) { throw std::invalid_argument("cannot pass " + std::string(type)); }

void give(Value& result, bool b) { result = b; }
void give(Value& result, int n) { result = n; }
void give(Value& result, float f) { result = f; }
void give(Value& result, const Str& s) { result = s; }
// Without a described class the result stays as it was. The cast from void adjusts nothing, so the
// address must be that of the Object part itself.
void giveObject(Value& result, const void* object, const Class* described) {
  if (described) result = Value(Kind::Object, static_cast<const Object*>(object));
}

template <class T>
static const T& at(const void* place) {
  return *static_cast<const T*>(place);
}

// Trusts the type: the place must really hold what the kind says, for nothing is checked.
// Enumerations are read as int and so must be as large as one. A kind without a case gives a
// default Value.
Value load(const Type& type, const void* place) {
  switch (type.kind) {
    case Kind::Bool: return at<bool>(place);
    case Kind::Int8: return at<int8_t>(place);
    case Kind::UInt8: return at<uint8_t>(place);
    case Kind::Int16: return at<int16_t>(place);
    case Kind::UInt16: return at<uint16_t>(place);
    case Kind::Int32:
    case Kind::Enum: return at<int>(place);
    case Kind::UInt32: return at<uint32_t>(place);
    case Kind::Int64: return at<int64_t>(place);
    case Kind::UInt64: return at<uint64_t>(place);
    case Kind::Float: return at<float>(place);
    case Kind::Double: return at<double>(place);
    case Kind::Text: return at<Str>(place);
    case Kind::Vec2: return at<Vec2>(place);
    case Kind::Vec3: return at<Vec3>(place);
    case Kind::Vec4: return at<Vec4>(place);
    case Kind::Color: return at<Color>(place);
    case Kind::Color32: return at<Color32>(place);
    case Kind::Rect: return at<Rect>(place);
    case Kind::Any: return at<Value>(place);
    case Kind::Object:
    case Kind::List:
    case Kind::Set:
    case Kind::Dict:
    // The member is a counted Ref but is read as a bare pointer, which works only as long as a Ref
    // begins with that pointer.
    case Kind::Func: return {type.kind, at<Object*>(place)};
    default: return {};
  }
}

template <class T>
static void put(void* place, const Value& value) {
  *static_cast<T*>(place) = value.to<T>();
}

// The counterpart of load. The value is converted before the assignment, so when a conversion
// throws, the place keeps its old content.
void store(const Type& type, void* place, const Value& value) {
  switch (type.kind) {
    case Kind::Bool: return put<bool>(place, value);
    case Kind::Int8: return put<int8_t>(place, value);
    case Kind::UInt8: return put<uint8_t>(place, value);
    case Kind::Int16: return put<int16_t>(place, value);
    case Kind::UInt16: return put<uint16_t>(place, value);
    case Kind::Enum:
      // Text is looked up among the enumeration's names, and an unknown one throws rather than
      // storing some number. Anything else, or text for a type without a known enumeration, takes
      // the ordinary conversion to int.
      if (value.kind() == Kind::Text && type.getEnum()) {
        auto found = type.getEnum()->find(value.toText());
        if (!found) throw std::invalid_argument(value.toText().str() + " is not a " + type.getEnum()->cppName);
        *static_cast<int*>(place) = *found;
        return;
      }
      return put<int>(place, value);
    case Kind::Int32: return put<int>(place, value);
    case Kind::UInt32: return put<uint32_t>(place, value);
    case Kind::Int64: return put<int64_t>(place, value);
    case Kind::UInt64: return put<uint64_t>(place, value);
    case Kind::Float: return put<float>(place, value);
    case Kind::Double: return put<double>(place, value);
    case Kind::Text: return put<Str>(place, value);
    case Kind::Vec2: return put<Vec2>(place, value);
    case Kind::Vec3: return put<Vec3>(place, value);
    case Kind::Vec4: return put<Vec4>(place, value);
    case Kind::Color: return put<Color>(place, value);
    case Kind::Color32: return put<Color32>(place, value);
    case Kind::Rect: return put<Rect>(place, value);
    case Kind::Any: return put<Value>(place, value);
    case Kind::Object: {
      // The class is needed to check the object against; where none is known, even a null value is
      // refused.
      auto wanted = type.getClass();
      if (!wanted) throwCannotPass(type.cppName());
      *static_cast<Ref<Object>*>(place) = value.toObject(wanted);
      return;
    }
    case Kind::List:
    case Kind::Set:
    case Kind::Dict: *static_cast<Ref<Object>*>(place) = value.toContainer(type); return;
    // The callable isn't stored itself: the type first makes a function object of its own from it.
    // Assigning through Ref keeps the reference counts right, which a bare pointer would not.
    case Kind::Func: *static_cast<Ref<Object>*>(place) = type.makeFn(value.toCallable()); return;
    // Stricter than load: a kind without a case throws here.
    default: throwCannotPass(type.name);
  }
}

}  // namespace Tolvaran
