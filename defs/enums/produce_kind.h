/*
 * Names kinds of production work; None is the zero value.
 */
#pragma once

namespace Tolvaran {

enum class g_emProduceKind {
  None,
  Cooking,
  Smithing,
  Handwork,
  Sew,
  StoneWork,
  DrugProduct,
  CutWood,
  RefiningDan,
  Sacrifice,
  Refining
};

}  // namespace Tolvaran
