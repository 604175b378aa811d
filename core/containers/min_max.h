#pragma once
// A range as definitions write it: <Count Min="1" Max="5"/>.
#include "core/object/class.h"

namespace Tolvaran {

template <class T>
class MinMaxValue : public Object {
 public:
  using Self_ = MinMaxValue;
  static constexpr const char* XmlRoot = "MinMaxValue";

  T Min{}, Max{};

  const Class* getClass() const override { return classInfo(); }
  static const Class* classInfo() {
    static const FieldDef fields[] = {
        {.name = "Min",
         .type = &typeOf<T>,
         .offset = offsetof(MinMaxValue, Min),
         .flags = Saved,
         .order = 0,
         .xml = "@Min"},
        {.name = "Max",
         .type = &typeOf<T>,
         .offset = offsetof(MinMaxValue, Max),
         .flags = Saved,
         .order = 1,
         .xml = "@Max"},
    };
    static const std::string name(cppName<MinMaxValue>());
    static const ClassDef def{.cppName = name.c_str(),
                              .base = Object::classInfo,
                              .create = [] { return static_cast<Object*>(new MinMaxValue); },
                              .fields = fields,
                              .fieldCount = 2,
                              .mode = SaveMode::Record};
    static const Class* info = new Class(&def);
    return info;
  }
  // Ranges of whole numbers and of floats are known; others are made known by a line in a .cpp:
  //   static const Registered levels = MinMaxValue<g_emLevel>::described();
  static Registered described() {
    static const std::string name(cppName<MinMaxValue>());
    return Registered(name.c_str(), classInfo);
  }
};

}  // namespace Tolvaran
