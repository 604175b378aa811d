#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class g_emCosmeticsType { None, Building, LsAnimal, Horse, Item, Race };
enum class g_emDwyNetMessageSelectState { None, Waiting, WaitRetry, Complete };
enum class g_emRequestState { None, HttpError, Sussess, NetErr };
enum class g_emUIEvent {
  OnLoaded,
  WaitingSaveUpdateEvent,
  CloudSaveEvent,  // operation (0 upload, 1 download, 2 delete) and 0 at its begin, 1 at its end
  OnCosmeticsUpdate,
  OnBadgeUpdate,
  OnLoginSuccess,
  OnSaveCloudChange = 8
};

}  // namespace Tolvaran
