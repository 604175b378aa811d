#pragma once
// What the handbook calls its parts and chapters, and how the player discovers an entry. Traders name goods alike.

namespace Tolvaran {

enum class IllHandKind;
enum class IllHandLabel;
enum class IllHandType;

// All texts still have to be translated.
struct IllustratedHandTxt {
  struct Part {
    IllHandType type;
    const char* title;
    std::vector<std::pair<IllHandLabel, const char*>> chapters;
  };
  static const std::vector<Part>& parts();  // in the order of the menu
  static const char* chapterOf(IllHandLabel item);
  static const char* UnLockDesc(IllHandKind kind, IllHandLabel label);
};

}  // namespace Tolvaran
