#pragma once

namespace Tolvaran {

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
