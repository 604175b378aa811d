#pragma once
#include "core/object/class.h"
#include "core/object/fn.h"

// What the generated calls use to convert arguments and results.
namespace Tolvaran {

[[noreturn]] void throwCannotPass(std::string_view type);

template <class T>
constexpr bool isObject = [] {
  if constexpr (!std::is_class_v<T>)
    return false;
  else if constexpr (requires { sizeof(T); })
    return std::is_base_of_v<Object, T>;
  else
    return true;
}();

template <class P>
decltype(auto) argument(const Value& v) {
  using T = std::remove_cvref_t<P>;
  if constexpr (isObject<T>) {
    T* object = v.to<T*>();
    if (!object) throwCannotPass("nothing");
    return static_cast<T&>(*object);
  } else if constexpr (std::is_same_v<T, std::string_view> || std::is_same_v<T, const char*>) {
    return T(v.textOf());
  } else if constexpr (!std::is_lvalue_reference_v<P> || std::is_const_v<std::remove_reference_t<P>>) {
    return v.to<T>();
  } else {
    throwCannotPass(cppName<T>());
    return static_cast<T&>(*static_cast<T*>(nullptr));
  }
}

template <class P>
constexpr const Type* parameterType() {
  using T = std::remove_cvref_t<P>;
  if constexpr (isObject<T>)
    return &typeOf<T*>;
  else if constexpr (std::is_convertible_v<T, std::string_view>)
    return &typeOf<Str>;
  else
    return &typeOf<T>;
}

template <class T>
Value boxed(T&& x) {
  using U = std::remove_cvref_t<T>;
  if constexpr (isObject<U>)
    return boxed(&x);
  else if constexpr (std::is_pointer_v<U> && std::is_class_v<std::remove_pointer_t<U>>)
    return classOf<std::remove_cv_t<std::remove_pointer_t<U>>>() ? Value(Kind::Object, (const Object*)(const void*)x)
                                                                 : Value();
  else if constexpr (std::is_constructible_v<Value, T>)
    return Value(std::forward<T>(x));
  else
    return {};
}

template <class S, class... A>
Object* construct(A&&... a) {
  if constexpr (std::is_abstract_v<S> || !std::is_constructible_v<S, A...>)
    return nullptr;
  else
    return new S(std::forward<A>(a)...);
}

template <class S>
const Class* describeAs(const ClassDef& def) {
  auto probe = reinterpret_cast<S*>(sizeof(S) * 16);
  if (static_cast<void*>(static_cast<Object*>(probe)) != probe)
    throwCannotPass("a class whose first base is not Object");
  return new Class(&def);
}

}  // namespace Tolvaran
