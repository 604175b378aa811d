/*
 * Kinds of HelianKind, numbered from None at 0 to Special at 4.
 */
#pragma once

namespace Tolvaran {

enum class HelianKind { None, SkillLevel, Esoterica, Property, Special };

}  // namespace Tolvaran
