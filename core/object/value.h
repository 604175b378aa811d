#pragma once
#include <initializer_list>

#include "core/object/set.h"

namespace Tolvaran {

template <class Signature>
class Fn;
class Callable;
template <class T>
struct Unboxed;

// Anything that a script, a call by name or an array of mixed values can hold, in 16 bytes.
// Whole numbers are kept as Int64, others as Double, null as None.
class Value {
 public:
  Value() {}
  Value(std::nullptr_t) {}
  Value(bool b) : kind_(Kind::Bool) { bool_ = b; }
  Value(double d) : kind_(Kind::Double) { double_ = d; }
  Value(float f) : Value(double(f)) {}
  template <class N>
  requires(std::is_integral_v<N> || std::is_enum_v<N>) Value(N n) : kind_(Kind::Int64) { whole_ = int64_t(n); }
  Value(const Str& s);
  Value(const char* s) : Value(Str(s)) {}
  Value(std::string_view s) : Value(Str(s)) {}
  Value(const std::string& s) : Value(Str(s)) {}
  Value(Vec2 v);
  Value(Vec3 v);
  Value(Color32 c);
  Value(const Vec4& v);
  Value(const Color& c);
  Value(const Rect& r);
  template <class T>
  Value(T* object) : Value(Kind::Object, asObject(object)) {}
  template <class T>
  Value(const Ref<T>& ref) : Value(Kind::Object, asObject(ref.get())) {}
  template <class T>
  Value(const List<T>& list) : Value(Kind::List, list.container()) {}
  template <class T>
  Value(const Set<T>& set) : Value(Kind::Set, set.container()) {}
  template <class K, class V>
  Value(const Dict<K, V>& dict) : Value(Kind::Dict, dict.container()) {}
  template <class S>
  Value(const Fn<S>& f) : Value(Kind::Func, f.callable()) {}
  Value(Kind kind, const Object* counted);

  Value(const Value& o) : kind_(o.kind_), more_(o.more_), whole_(o.whole_) {
    if (holds()) hold();
  }
  Value(Value&& o) noexcept : kind_(std::exchange(o.kind_, Kind::None)), more_(o.more_), whole_(o.whole_) {}
  Value& operator=(Value o) noexcept {
    std::swap(kind_, o.kind_);
    std::swap(more_, o.more_);
    std::swap(whole_, o.whole_);
    return *this;
  }
  ~Value() {
    if (holds()) drop();
  }

  Kind kind() const { return kind_; }
  bool isNull() const { return kind_ == Kind::None; }
  bool isNumber() const { return kind_ == Kind::Int64 || kind_ == Kind::Double; }
  bool operator==(const Value& o) const;

  // Null gives the type's default, texts are read as numbers and numbers written as texts; what cannot be converted
  // throws.
  bool toBool() const;
  int64_t toWhole() const;
  double toDouble() const;
  Str toText() const;
  const Str& asText() const;   // the same for arguments of a call
  const char* textOf() const;  // the text it holds, while it lives
  Vec2 toVec2() const;
  Vec3 toVec3() const;
  Vec4 toVec4() const;
  Color toColor() const;
  Rect toRect() const;
  Object* toObject() const;
  Object* toObject(const Class* wanted) const;  // of this class, or null
  Container* toContainer(const Type& wanted) const;
  Callable* toCallable() const;
  // The object, list, dictionary or function itself, whatever its type.
  Object* counted() const { return isCounted(kind_) ? const_cast<Object*>(object_) : nullptr; }
  template <class T>
  T to() const {
    return Unboxed<T>::from(*this);
  }
  // Lets calls by name pass a Value where the function takes a T.
  template <class T>
  requires(!std::is_same_v<T, Value> && !std::is_reference_v<T>) operator T() const { return Unboxed<T>::from(*this); }

  // For errors: "a number", "a text", "a Thing".
  std::string describe() const;

 private:
  template <class T>
  static const Object* asObject(T* object) {
    if constexpr (requires { sizeof(T); })
      static_assert(std::is_base_of_v<Object, T>, "only described objects can be given to scripts or called by name");
    return static_cast<const Object*>(static_cast<const void*>(object));
  }
  const Str& text() const { return reinterpret_cast<const Str&>(whole_); }
  bool holds() const { return kind_ >= Kind::Text; }
  bool holdsObject() const {
    return isCounted(kind_) || kind_ == Kind::Vec4 || kind_ == Kind::Color || kind_ == Kind::Rect;
  }
  void hold();
  void drop();
  [[noreturn]] void refuse(std::string_view wanted) const;

  Kind kind_ = Kind::None;
  float more_ = 0;
  union {
    int64_t whole_ = 0;
    double double_;
    bool bool_;
    const Object* object_;
    Vec2 vec2_;
    Color32 color32_;
  };
};
static_assert(sizeof(Value) == 16);

// All further arguments of a call: f("x", {1, "b", thing}).
class Rest {
 public:
  Rest() = default;
  Rest(const Value* values, int count) : values_(values), count_(count) {}
  Rest(std::initializer_list<Value> values) : Rest(values.begin(), int(values.size())) {}
  int Count() const { return count_; }
  const Value& operator[](int i) const { return values_[i]; }
  const Value* begin() const { return values_; }
  const Value* end() const { return values_ + count_; }

 private:
  const Value* values_ = nullptr;
  int count_ = 0;
};

[[noreturn]] void throwCannotPass(std::string_view type);
template <class T>
struct Unboxed {
  static T from(const Value& v) {
    if constexpr (std::is_same_v<T, bool>)
      return v.toBool();
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
      return T(v.toWhole());
    else if constexpr (std::is_floating_point_v<T>)
      return T(v.toDouble());
    else
      throwCannotPass(cppName<T>());
  }
};
#define UNBOXED(T, HOW)                           \
  template <>                                     \
  struct Unboxed<T> {                             \
    static T from(const Value& v) { return HOW; } \
  };
UNBOXED(Value, v)
UNBOXED(Str, v.toText())
UNBOXED(std::string, v.toText().str())
UNBOXED(Vec2, v.toVec2())
UNBOXED(Vec3, v.toVec3())
UNBOXED(Vec4, v.toVec4())
UNBOXED(Color, v.toColor())
UNBOXED(Color32, v.toColor())
UNBOXED(Rect, v.toRect())
#undef UNBOXED
template <class T>
struct Unboxed<T*> {
  static T* from(const Value& v) {
    return static_cast<T*>(static_cast<void*>(v.toObject(classOf<std::remove_const_t<T>>())));
  }
};
template <class T>
struct Unboxed<Ref<T>> {
  static Ref<T> from(const Value& v) { return Unboxed<T*>::from(v); }
};
template <class T>
struct Unboxed<List<T>> {
  static List<T> from(const Value& v) { return List<T>::of(v.toContainer(typeOf<List<T>>)); }
};
template <class T>
struct Unboxed<Set<T>> {
  static Set<T> from(const Value& v) { return Set<T>::of(v.toContainer(typeOf<Set<T>>)); }
};
template <class K, class V>
struct Unboxed<Dict<K, V>> {
  static Dict<K, V> from(const Value& v) { return Dict<K, V>::of(v.toContainer(typeOf<Dict<K, V>>)); }
};
template <class S>
struct Unboxed<Fn<S>> {
  static Fn<S> from(const Value& v) { return Fn<S>::of(v.toCallable()); }
};

template <>
struct TypeMaker<Value> {
  static constexpr Type make() { return {.kind = Kind::Any, .size = 16, .name = "object"}; }
};

}  // namespace Tolvaran
