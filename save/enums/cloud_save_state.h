/*
 * Tells apart four states of cloud saves.
 */
#pragma once

namespace Tolvaran {

// Order sets the numbers: Normal is 0, Conflict 3.
enum class g_emCloudSaveState { Normal, NeedDownload, NeedUpload, Conflict };

}  // namespace Tolvaran
