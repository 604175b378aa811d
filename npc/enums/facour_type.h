/*
 * Kinds of emFacourType, numbered from None at 0 to Event at 4.
 */
#pragma once

namespace Tolvaran {

enum class emFacourType { None, Normal, Opinion, Trigger, Event };

}  // namespace Tolvaran
