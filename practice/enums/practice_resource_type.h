/*
 * Numbers the kinds of practice resource, from None, 0, to Age, 5.
 */
#pragma once

namespace Tolvaran {

enum class g_emPracticeResourceType { None, Ling, Experience, Understand, Stage, Age };

}  // namespace Tolvaran
