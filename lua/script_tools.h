#pragma once
#include "core/random/math_util.h"

namespace Tolvaran {

// What scripts and mods need again and again: CS.Tolvaran.ScriptTools.FormatTime(90). Nothing here touches files.
class ScriptTools : public Object {
  GAME_CLASS(ScriptTools)
 public:
  static Str FormatTime(int64_t seconds);        // "1天2小时", in the player's language
  static Str ConvertNumb(int number);            // 0 to 99 in Chinese
  static Str CleanStringColor(const Str& text);  // without colour tags in square brackets
  static Str ListNames(const List<Str>& names);  // one after the other, as the player's language separates them
  static List<Str> Split(const Str& text, const Str& separators);

  // The rows below the titles, each with its cells by title. Cells stand between tabs.
  static List<Dict<Str, Str>> ReadTable(const Str& text);
  // Values by section and key.
  static Dict<Str, Dict<Str, Str>> ReadIni(const Str& text);

  // Draws a place by weight, from 0 on; -1 if no weight is above 0.
  static int RandomIndex(const List<float>& weights, GMathUtl::RandomType t = {});
};

}  // namespace Tolvaran
