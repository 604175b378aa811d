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
template <class T, class Base, size_t N>
const Class* describeBinding(const char* name, const FieldDef (&fields)[N]) {
  static constexpr MethodDef methods[] = {{"CreateInstance", 0, 0, 1, Static}, {"get_URL", 0, 0, 1, Static}};
  static constexpr PropertyDef properties[] = {{"URL", &typeOf<Str>, 1, -1, Static}};
  static const ClassDef def{
      .cppName = name,
      .base = Base::classInfo,
      .create = [] { return static_cast<Object*>(new T); },
      .fields = fields,
      .fieldCount = N,
      .methods = methods,
      .methodCount = 2,
      .call =
          [](Object*, int method, const Value*, int, Value* results) {
            if (method == 0)
              giveAny(results[0], T::CreateInstance());
            else
              give(results[0], Str(T::URL));
          },
      .properties = properties,
      .propertyCount = 1,
  };
  static const Class* info;
  return info ? info : describe(info, def, startsWithObject<T>());
}

}  // namespace Tolvaran::UI::InGame
