/*
 * Numbers the kinds from 0; there is no None, so a zeroed value means Normal.
 */
#pragma once

namespace Tolvaran {

enum class BrokenNeckType { Normal, Age, DaoHang, Faith, GodPracticeFeisheng, BreakFaith, ToHuman };

}  // namespace Tolvaran
