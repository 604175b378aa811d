#pragma once

namespace Tolvaran {

enum class g_emMutationNpcStatsGetMode {
  None,
  One_Value,
  One_KeyOnly,
  One_Total,
  All_NpcOnly,
  All_KeyForNpcOnly,
  All_KeyOnly,
  All_Total
};

}  // namespace Tolvaran
