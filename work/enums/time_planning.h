/*
 * Timetable entries; workers practise by Practice.
 */
#pragma once

namespace Tolvaran {

enum class g_emTimePlanning { None, Sleep, Eat, Practice };

}  // namespace Tolvaran
