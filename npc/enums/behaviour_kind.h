/*
 * Kinds of behaviour, numbered from None at 0 to Free at 4.
 */
#pragma once

namespace Tolvaran {

enum class g_emBehaviourKind { None, Need, Magic, Work, Free };

}  // namespace Tolvaran
