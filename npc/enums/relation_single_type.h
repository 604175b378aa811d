/*
 * Limits on a relation: none, Only at 1 or SexOnly at 2.
 */
#pragma once

namespace Tolvaran {

enum class em_RelationSingleType { None, Only, SexOnly };

}  // namespace Tolvaran
