/*
 * Numbers the kinds of change in body practice, from None, 0, to Any, 2.
 */
#pragma once

namespace Tolvaran {

enum class g_emBodyPractice_ChangeType { None, Type, Any };

}  // namespace Tolvaran
