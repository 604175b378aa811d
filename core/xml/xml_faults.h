#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <utility>

namespace Tolvaran {

// While one lives, a faulty definition is told of and left out, and the rest of its file counts.
class XmlFaults {
 public:
  using Tell = std::function<void(const std::string& fault)>;  // "file:line: what"

  // With `isParameter` also what belongs to no member is told, and ignored as always. Some classes have free
  // parameters: those that scripts get by GetParam.
  explicit XmlFaults(Tell tell, std::function<bool(std::string_view name)> isParameter = {})
      : tell(std::move(tell)), isParameter(std::move(isParameter)), before_(std::exchange(now_, this)) {}
  ~XmlFaults() { now_ = before_; }
  XmlFaults(const XmlFaults&) = delete;
  static const XmlFaults* now() { return now_; }

  const Tell tell;
  const std::function<bool(std::string_view name)> isParameter;

 private:
  static inline XmlFaults* now_ = nullptr;
  XmlFaults* before_;
};

}  // namespace Tolvaran
