#pragma once

namespace Tolvaran::Engine {

// Where files lie. Paths end without "/".
class Folders {
 public:
  static const std::string& user() { return user_; }            // saves, settings, logs
  static const std::string& temporary() { return temporary_; }  // removed at the end
  static const std::string& data() { return data_; }            // what the game ships with
  static const std::string& art() { return art_; }              // pictures and sounds made while building

  // Empty paths take the usual places of the system and of the program.
  static void open(const std::string& user, bool freshUser);
  static void close();

 private:
  static inline std::string user_, temporary_, data_, art_;
};

}  // namespace Tolvaran::Engine
