/*
 * Builds of a body, from Normal at 1 to Big at 3.
 */
#pragma once

namespace Tolvaran {

enum class g_emNpcBodyType { None, Normal, Strong, Big };

}  // namespace Tolvaran
