/*
 * Numbers the twelve traditional double hours from Zi at 1 to Hai at 12.
 */
#pragma once

namespace Tolvaran {

enum class g_emChineseTime { None, Zi, Chou, Yin, Mou, Chen, Si, Wu, Wei, Shen, You, Xu, Hai };

}  // namespace Tolvaran
