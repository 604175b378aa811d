#pragma once

namespace Tolvaran {

// The landscapes behind the main menu. The player's choice is 0 for a random one, else its number from 1 on.
struct BGInfo {
  static constexpr const char* bgSelects[] = {"随机", "晨曦", "春山", "秋色", "雪岭", "月夜"};
  static constexpr int MaxSelect = std::size(bgSelects);
  static constexpr const char* PreferenceKey = "BGMode";

  static int chosen();
  static int GetRealIdx(int choice);
  static Str pictureOf(int index);
};

}  // namespace Tolvaran
