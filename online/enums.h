#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class g_emCosmeticsType { None, Building, LsAnimal, Horse, Item, Race };
enum class g_emDwyNetMessageSelectState { None, Waiting, WaitRetry, Complete };
enum class g_emRequestState { None, HttpError, Sussess, NetErr };

}  // namespace Tolvaran
