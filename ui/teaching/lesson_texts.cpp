#include "ui/teaching/lesson_texts.h"

#include "core/text/string_util.h"
#include "save/lesson_saves.h"
#include "ui/teaching/teaching_def.h"

namespace Tolvaran {

Str lessonPicture(const TeachingDef& lesson) {
  Str path = lesson.get_GetTexpath();
  return path.empty() ? Str() : Str("file://" + LessonSaves::locate(path.str()));
}

Str lessonText(const Str& text) { return replaceAll(text.str(), "\\n", "\n"); }

}  // namespace Tolvaran
