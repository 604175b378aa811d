#pragma once

namespace Tolvaran {

class TeachingDef;

// As icons; null for none. Those of cards are named "ui/FOLDER/NAME".
Str lessonPicture(const TeachingDef& lesson);
Str lessonPicture(const Str& card);
Str lessonText(const Str& text);  // its "\\n" are line breaks

}  // namespace Tolvaran
