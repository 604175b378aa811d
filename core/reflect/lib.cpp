/*
 * Changes single bits, looks up key=value arguments of the running process, and makes objects and
 * calls methods by name. Calls by name collect what they give in an array of MostResults values
 * and hand on the first. They run inside logged(), which turns a std::exception into a log line
 * and an empty result; SetBit throws to its caller instead.
 */
#include "core/reflect/lib.h"

#include "core/files/file_io.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"

namespace Tolvaran::VUD {

int KLib::SetBit(int source, int index, bool on) {
  if (index < 0 || index > 31) throw std::out_of_range(formatText("[KLib.SetBit] nIndex({0}) need 0-31", index));
  // The shift is unsigned so that index 31 can reach the sign bit. SetBit(5, 1, true) gives 7, and
  // SetBit(7, 1, false) gives 5 again.
  int bit = int(1u << index);
  return on ? source | bit : source & ~bit;
}

std::optional<std::string> KMiscUtil::commandLineText(std::string_view key, bool ignoreCase) {
  std::string line = toldBySystem("/proc/self/cmdline");
  // Zero bytes separate the arguments. The length 1 is needed, as a view made from the bare
  // literal would be empty.
  for (std::string_view argument : splitText(line, std::string_view("\0", 1))) {
    auto parts = splitText(argument, "=");
    if (parts.size() != 2) continue;
    std::string_view name = trimmed(parts[0]);
    if (ignoreCase ? sameWord(name, key) : name == key) return std::string(trimmed(parts[1]));
  }
  return std::nullopt;
}

template <class Work>
static auto logged(Work work) -> decltype(work()) {
  try {
    return work();
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    return {};
  }
}

Ref<Object> KReflection::GetClassInstance(std::string_view name, const std::vector<Value>& arguments,
                                          std::string_view space) {
  return logged([&]() -> Ref<Object> {
    const Class* type = findClass(space.empty() ? std::string(name) : formatText("{0}.{1}", space, name));
    if (!type) throw std::invalid_argument(formatText("there is no class {0}", name));
    const Method* constructor = type->findMethod("new");
    if (arguments.empty() || !constructor) return type->create();
    Value results[MostResults];
    // No object is passed: the new one comes back as the first result.
    constructor->call(nullptr, arguments.data(), int(arguments.size()), results);
    return results[0].toObject();
  });
}

Value KReflection::CallObjectMethod(Object* object, std::string_view name, const std::vector<Value>& arguments) {
  if (!object) return {};
  const Method* method = object->getClass()->findMethod(name);
  if (!method) {
    KLog::Err("{0} do not Exist!!", name);
    return {};
  }
  return logged([&] {
    Value results[MostResults];
    method->call(object, arguments.data(), int(arguments.size()), results);
    return results[0];
  });
}

}  // namespace Tolvaran::VUD
