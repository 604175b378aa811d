#pragma once

namespace Tolvaran {

enum class g_emTreasureChapterKind { None, FinishedChapter };

}  // namespace Tolvaran
