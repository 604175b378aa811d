#pragma once

namespace Tolvaran {

inline int settingsReadings = 0;  // how often all settings have been read anew

// What is made of settings or translated texts when it is first needed. Mods change those, and are on for some games
// only, so each game has it made anew, as it has its definitions:
//
//   static FromSettings phrases(readPhrases);
//   auto found = phrases().find(key);
template <class Make>
class FromSettings {
 public:
  explicit FromSettings(Make make) : make_(make) {}
  auto& operator()() {
    if (!made_ || std::exchange(reading_, settingsReadings) != settingsReadings) made_.emplace(make_());
    return *made_;
  }

 private:
  Make make_;
  std::optional<std::invoke_result_t<Make>> made_;
  int reading_ = settingsReadings;
};

}  // namespace Tolvaran
