#pragma once
// Files of dotted names and values, "a.b = 1", as a tree.
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "core/text/convert.h"

namespace Tolvaran::VUD {

struct PropertyError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A node has a value or further nodes, not both.
class KProperty {
 public:
  const KProperty* GetProperty(std::string_view name) const;  // null when there is none
  bool HasProperty(std::string_view name) const { return GetProperty(name) != nullptr; }
  // An empty name means this node. A value that doesn't read as a T is an error.
  template <class T>
  T GetValue(std::string_view name, T otherwise) const {
    const KProperty* node = name.empty() ? this : GetProperty(name);
    if (!node || !node->value_) return otherwise;
    if (auto value = parseValue<T>(*node->value_)) return *value;
    throw PropertyError("Property value format error: " + *node->value_);
  }
  void SetValue(std::string_view name, std::string value);
  const std::map<std::string, KProperty, std::less<>>& subProperties() const { return inner_; }

 private:
  std::optional<std::string> value_;
  std::map<std::string, KProperty, std::less<>> inner_;
};

struct KPropertyReader {
  static KProperty Open(const std::string& file);
  static KProperty OpenString(std::string_view text);  // one bad line and the whole text is refused
  static bool CheckName(std::string_view name);
};

}  // namespace Tolvaran::VUD
