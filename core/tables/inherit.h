#pragma once
#include "core/object/class.h"

namespace Tolvaran {

// Whether a member of a definition counts as not given: the lowest int or float, enumeration 0, null, an empty list,
// a zero vector, a transparent colour. Members of other types are always given.
bool isUnset(const Type& type, const void* place);

// Completes a definition from its parent, member by member: what is unset takes the parent's value (lists and records
// are shared then), records that both have are completed in turn, parameters merge by their names.
void inherit(Object* child, const Object* parent);

// Puts what b has into a: its plain values replace those of a, its lists are added, its records merged.
void mergeInto(Object* a, const Object* b);

// One object of each class, as its constructor and its declared defaults make it. Null for abstract classes.
Object* defaultObject(const Class* type);

}  // namespace Tolvaran
