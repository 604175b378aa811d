#pragma once

namespace Tolvaran {

enum class IllHandType { None, AllItem, MiaoFa, ZhongShen, Environmental, Tessvar };

}  // namespace Tolvaran
