/*
 * Describes the generated binding classes to scripts. describeBinding joins a class's own table of
 * fields with the method and property tables that all bindings share, and callBinding answers
 * calls by the method's number.
 */
#pragma once
#include "core/object/call.h"
#include "ui/bindings/binding.h"

// What the generated tables have in common.
namespace Tolvaran::UI::InGame {

template <class T>
Component* makeBinding() {
  return new T;
}

// Scripts see the fields, the address and the maker of a binding class.
inline constexpr MethodDef bindingMethods[] = {{"CreateInstance", 0, 0, 1, Static}, {"get_URL", 0, 0, 1, Static}};
inline constexpr AccessDef bindingProperties[] = {{"URL", &typeOf<Str>, 1, -1, Static}};
template <class T>
void callBinding(Object*, int method, const Value*, int, Value* results) {
  // The number is the place in bindingMethods: 0 makes the component, 1 gives the address. The
  // order of that table and this line must change together.
  results[0] = method == 0 ? Value(Package::create(T::URL)) : Value(T::URL);
}

template <class T, class Base, size_t N>
const Class* describeBinding(const char* name, const FieldDef (&fields)[N]) {
  // The definition refers to the caller's array of fields, so that array must live as long as the
  // class information.
  static const ClassDef def{
      .cppName = name,
      .base = Base::classInfo,
      .create = [] { return static_cast<Object*>(new T); },
      .fields = fields,
      .fieldCount = N,
      .methods = bindingMethods,
      .methodCount = std::size(bindingMethods),
      .call = callBinding<T>,
      .properties = bindingProperties,
      .propertyCount = std::size(bindingProperties),
  };
  static const Class* info = nullptr;
  return info ? info : describe(info, def, true);
}

}  // namespace Tolvaran::UI::InGame
