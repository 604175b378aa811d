#pragma once

namespace Tolvaran {

class Object;
struct ClassDef;

// Told before a script calls an operation of an object, and which class the operation is from.
inline void (*beforeScriptCall)(Object* self, const ClassDef& owner) = nullptr;

}  // namespace Tolvaran
