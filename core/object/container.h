#pragma once
#include "core/object/type.h"

namespace Tolvaran {

// What lists, sets and dictionaries share: services go through their content without knowing the exact type.
// Keys and elements are addressed by pointers to their storage.
class Container : public Object {
 public:
  explicit Container(const Type* type) : type(type) {}

  virtual size_t count() const = 0;
  // Steps through the content from position 0; false at the end. Lists have no `key`; a set's items are its keys.
  virtual bool next(size_t& position, const void*& key, void*& element) = 0;
  // The place of a new element, or of the element with this key.
  virtual void* add(const void* key) = 0;
  virtual void* find(const void* key) = 0;
  virtual bool remove(const void* key) = 0;
  virtual void clear() = 0;

  void dropReferences() override { clear(); }

  const Type* const type;  // the full type, given by who made it
};

// For the collector: whatever an element holds.
inline void visitHeld(ReferenceVisitor& visitor, const Ref<Object>& held) {
  if (held) visitor.visit(held);
}
void visitHeld(ReferenceVisitor& visitor, const Value& held);
template <class T>
void visitHeld(ReferenceVisitor&, const T&) {}

// Something that can be copied into a container of any type, such as a script's table.
class ContainerSource {
 public:
  virtual ~ContainerSource() = default;
  virtual Container* copyInto(const Type& type) const = 0;
};

[[noreturn]] void throwOutOfRange(int64_t index, size_t count);
[[noreturn]] void throwNoKey();

}  // namespace Tolvaran
