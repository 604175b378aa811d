#pragma once
#include <functional>
#include <string>
#include <utility>

namespace Tolvaran {

// While one lives, a faulty definition is told of and left out, and the rest of its file counts.
class XmlFaults {
 public:
  using Tell = std::function<void(const std::string& fault)>;  // "file:line: what"

  // With `unknown` also what belongs to no member is told, and ignored as always.
  explicit XmlFaults(Tell tell, bool unknown = false)
      : tell(std::move(tell)), unknown(unknown), before_(std::exchange(now_, this)) {}
  ~XmlFaults() { now_ = before_; }
  XmlFaults(const XmlFaults&) = delete;
  static const XmlFaults* now() { return now_; }

  const Tell tell;
  const bool unknown;

 private:
  static inline XmlFaults* now_ = nullptr;
  XmlFaults* before_;
};

}  // namespace Tolvaran
