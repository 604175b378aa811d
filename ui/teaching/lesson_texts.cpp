/*
 * Turns what lessons and cards name into picture addresses and text fit for display; input that
 * needs no change comes back as it was.
 */
#include "ui/teaching/lesson_texts.h"

#include "core/text/string_util.h"
#include "save/lesson_saves.h"
#include "ui/teaching/teaching_def.h"

namespace Tolvaran {

Str lessonPicture(const TeachingDef& lesson) {
  Str path = lesson.get_GetTexpath();
  return path.empty() ? Str() : Str("file://" + LessonSaves::locate(path.str()));
}

Str lessonPicture(const Str& card) {
  if (card.empty() || !card.sv().starts_with("ui/")) return card;
  // For example "ui/cards/fire" asks for "TeachFile/fire.png".
  return "file://" +
         LessonSaves::locate("TeachFile/" + std::string(card.sv().substr(card.sv().rfind('/') + 1)) + ".png");
}

Str lessonText(const Str& text) { return replaceAll(text.str(), "\\n", "\n"); }

}  // namespace Tolvaran
