/*
 * Describes a list of definitions to the XML reader by hand, with one field whose element is List
 * and whose items are Def. The template is instantiated for each T, so each kind of list has
 * static descriptions of its own, although they share one cppName.
 */
#pragma once
#include "core/object/call.h"

namespace Tolvaran {

// The root of most definition files: <Defs><List><Def Name="..."/></List></Defs>
//   using LsActionDefs = DefsBase<LsActionDef>;
template <class T>
class DefsBase : public Object {
 public:
  using Self_ = DefsBase;
  // The element that the reader expects around the list.
  static constexpr const char* XmlRoot = "Defs";

  List<Ref<T>> Defs;

  static const Class* classInfo() {
    static const FieldDef fields[] = {{.name = "Defs",
                                       .type = &typeOf<List<Ref<T>>>,
                                       .offset = offsetof(DefsBase, Defs),
                                       .xml = "List",
                                       .xmlItem = "Def"}};
    static const ClassDef def{.cppName = "Tolvaran::DefsBase",
                              .base = Object::classInfo,
                              .create = construct<DefsBase>,
                              .fields = fields,
                              .fieldCount = 1};
    // Filled at the first call; later calls return the same Class, so its address can stand for
    // the type.
    static const Class* info;
    return info ? info : describe(info, def, startsWithObject<DefsBase>());
  }
  const Class* getClass() const override { return classInfo(); }
};

}  // namespace Tolvaran
