#pragma once

namespace Tolvaran {

class TeachingDef;

Str lessonPicture(const TeachingDef& lesson);  // as an icon; null for none
Str lessonText(const Str& text);               // its "\\n" are line breaks

}  // namespace Tolvaran
