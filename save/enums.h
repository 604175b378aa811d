#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class g_emCloudSaveState { Normal, NeedDownload, NeedUpload, Conflict };

}  // namespace Tolvaran
