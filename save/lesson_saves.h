#pragma once

namespace Tolvaran {

namespace SaveLoad {
class SL_GAME;
}
using SaveLoad::SL_GAME;

// Games that the player begins from a fixed state: lessons and challenges. Their saves are made while building, in
// Chinese and in English, so that they follow the format of saves; content packs bring their own.
struct LessonSaves {
  static constexpr const char* Prologue = ".Teach.";  // stands for its save wherever a save is named

  static std::string locate(const std::string& path);  // "TeachFile/NAME.save"; made ones in the player's language
  static std::string film(const std::string& name);    // a film or its still picture, without the ending
  static Ref<SL_GAME> read(const Str& name);           // throws
};

}  // namespace Tolvaran
