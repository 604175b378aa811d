/*
 * Numbers the kinds of colliders from None at 0 to NoPass at 5.
 */
#pragma once

namespace Tolvaran {

enum class g_emColliderKind { None, Open, Slow, Across, ThrowOver, NoPass };

}  // namespace Tolvaran
