#pragma once
#include "core/object/class.h"
#include "core/object/fn.h"

// What the generated calls use to convert arguments and results. Common types go through plain functions: every class
// has such calls, and they must compile quickly.
namespace Tolvaran {

[[noreturn]] void throwCannotPass(std::string_view type);

// Whether it is an object; classes that are only declared count as such.
template <class T>
constexpr bool isObject() {
  if constexpr (!std::is_class_v<T>)
    return false;
  else if constexpr (requires { sizeof(T); })
    return std::is_base_of_v<Object, T>;
  else
    return true;
}

// For scripts an optional value is the value itself, or nil.
template <class T>
constexpr bool isOptional = false;
template <class T>
constexpr bool isOptional<std::optional<T>> = true;

template <class T>
struct Unboxed<std::optional<T>> {
  static std::optional<T> from(const Value& v) {
    if (v.isNull()) return std::nullopt;
    return Unboxed<T>::from(v);
  }
};

template <class P>
decltype(auto) argument(const Value& v) {
  using T = std::remove_cvref_t<P>;
  if constexpr (std::is_pointer_v<T> && std::is_class_v<std::remove_pointer_t<T>>) {
    return static_cast<T>(static_cast<void*>(v.toObject(classOf<std::remove_pointer_t<T>>())));
  } else if constexpr (isObject<T>()) {
    void* object = v.toObject(classOf<T>());
    if (!object) throwCannotPass("nothing");
    return static_cast<T&>(*static_cast<T*>(object));
  } else if constexpr (std::is_same_v<T, std::string_view> || std::is_same_v<T, const char*>) {
    return T(v.textOf());
  } else if constexpr (!std::is_lvalue_reference_v<P> || std::is_const_v<std::remove_reference_t<P>>) {
    return Unboxed<T>::from(v);
  } else {
    throwCannotPass(cppName<T>());
    return static_cast<T&>(*static_cast<T*>(nullptr));
  }
}

template <class P>
constexpr const Type* parameterType() {
  using T = std::remove_cvref_t<P>;
  if constexpr (isObject<T>())
    return &typeOf<T*>;
  else if constexpr (isOptional<T>)
    return parameterType<typename T::value_type>();
  else if constexpr (std::is_convertible_v<T, std::string_view>)
    return &typeOf<Str>;
  else
    return &typeOf<T>;
}

void give(Value& result, bool b);
void give(Value& result, int n);
void give(Value& result, float f);
void give(Value& result, const Str& s);
// Null if nobody knows the class.
void giveObject(Value& result, const void* object, const Class* described);
template <class T>
void giveAny(Value& result, T&& x) {
  using U = std::remove_cvref_t<T>;
  if constexpr (std::is_pointer_v<U> && std::is_class_v<std::remove_pointer_t<U>>)
    giveObject(result, x, classOf<std::remove_pointer_t<U>>());
  else if constexpr (isObject<U>())
    giveObject(result, &x, classOf<U>());
  else if constexpr (std::is_constructible_v<Value, T>)
    result = Value(std::forward<T>(x));
  else if constexpr (isOptional<U>)
    x ? giveAny(result, *x) : void();
}

template <class S, class... A>
Object* construct(A&&... a) {
  if constexpr (std::is_abstract_v<S> || !std::is_constructible_v<S, A...>)
    return nullptr;
  else
    return new S(std::forward<A>(a)...);
}

// Fills the place that holds a class's run-time record, once.
const Class* describe(const Class*& info, const ClassDef& def, bool objectFirst);
template <class S>
bool startsWithObject() {
  auto probe = reinterpret_cast<S*>(4096);
  return static_cast<void*>(static_cast<Object*>(probe)) == probe;
}

}  // namespace Tolvaran
