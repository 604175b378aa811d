/*
 * Keeps settings in one table of text values that the whole program shares, since all members are
 * static, with calls for numbers on top of it.
 */
#pragma once
#include <map>

namespace Tolvaran::Engine {

// Small settings of this machine, by key. Written when asked and at the end of the program.
class Preferences {
 public:
  static int getInt(const std::string& key, int otherwise = 0);
  static float getFloat(const std::string& key, float otherwise = 0);
  static std::string getText(const std::string& key, const std::string& otherwise = {});
  // Passes the number on as text, so 42 reaches the string overload as "42".
  static void set(const std::string& key, int value) { set(key, std::to_string(value)); }
  // A plain 0.5 is a double and fits int and float equally well, so callers have to write 0.5f.
  static void set(const std::string& key, float value);
  static void set(const std::string& key, std::string value);
  static bool has(const std::string& key) { return values_.contains(key); }
  static void remove(const std::string& key);
  static void clear();

  static void open(const std::string& file);
  static void save();
  static inline std::function<void(const std::string& file, const std::exception&)> onUnwritten;  // once

 private:
  static void joinOthers();
  static inline std::map<std::string, std::string> values_;
  static inline std::string file_;
  static inline bool changed_ = false, told_ = false;
};

}  // namespace Tolvaran::Engine
