/*
 * Ways to wrap text: by syllable, by letter count, or not at all.
 */
#pragma once

namespace Tolvaran {

enum class WrapMode { Syllable, LetterCount, None };

}  // namespace Tolvaran
