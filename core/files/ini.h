#pragma once
// Settings of the form "key = value" under "[section]". The first value of a key counts; lines that can't be read are
// left out and reported together in one warning.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/text/convert.h"

namespace Tolvaran {

class KIniObject {
 public:
  class KeyValues {
   public:
    explicit KeyValues(std::string_view section = {}) : name_(section) {}
    const std::string& Name() const { return name_; }
    const std::vector<std::pair<std::string, std::string>>& KeysAndValues() const { return values_; }
    bool IsKeyExist(std::string_view key) const { return find(key) != nullptr; }
    const std::string* find(std::string_view key) const;
    void Set(std::string_view key, std::string_view value);
    // A value that doesn't read as a T gives zero; only a missing key gives the default.
    template <class T>
    T GetValue(std::string_view key, T otherwise) const {
      const std::string* value = find(key);
      return value ? toValue<T>(*value) : std::move(otherwise);
    }

   private:
    std::string name_;
    std::vector<std::pair<std::string, std::string>> values_;
  };

  KeyValues& operator[](std::string_view section);  // makes an empty one when there is none
  const KeyValues* find(std::string_view section) const;
  bool IsSectionExist(std::string_view section) const { return find(section) != nullptr; }
  bool RemoveSection(std::string_view section);
  const std::vector<KeyValues>& Sections() const { return sections_; }
  template <class T>
  T GetValue(std::string_view section, std::string_view key, T otherwise) const {
    const KeyValues* values = find(section);
    return values ? values->GetValue<T>(key, std::move(otherwise)) : std::move(otherwise);
  }

 private:
  std::vector<KeyValues> sections_;
};

struct KIniReader {
  static KIniObject OpenString(std::string_view text, std::string_view name = "text");
  static std::optional<KIniObject> Open(std::string_view file);  // below the data folder; nothing when it can't be read
};

struct KIniSaver {
  static void Save(const KIniObject& ini, const std::string& file);
};

}  // namespace Tolvaran
