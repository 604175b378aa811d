/*
 * Parts of a backstory; zero is Childhood, as there is no None.
 */
#pragma once

namespace Tolvaran {

enum class g_emBackstoryGrades { Childhood, Adult, Event };

}  // namespace Tolvaran
