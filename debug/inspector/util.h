#pragma once

namespace Tolvaran::RemoteDebugger {

// Types of members by name, for values that travel: "float", "Vector3", "Tolvaran::g_emNpcSex", "List<string>".
struct Util {
  static std::string nameOf(const Type& type);
  static const Type* GetTypeByName(std::string_view szTypeName);  // null if no described member has such a type
  // Pictures, scene objects, people: they stand for themselves, and no text can take their place.
  static bool IsAsset(const Type* t);
};

}  // namespace Tolvaran::RemoteDebugger
