#pragma once

namespace Tolvaran {

enum class g_emMutationTriggerType { None, TaiShi, TaiZhong, TaiXu, TaiZhen, TaiXuan, Haldorn, TaiJi };

}  // namespace Tolvaran
