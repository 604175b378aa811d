#pragma once
#include "save/cloud/cloud_save_helper_base.h"

namespace Tolvaran {

// Copies in the folder "savesClound" beside the saves, if there is one. It may lead to a place that the player's
// machines share.
struct CloudFolder {
  static std::string root();
  static Task<bool> answers();  // not if it lies on a drive that is away
  static std::string ofPlayer();
  static std::string copyOf(int64_t id, const char* extension);
};

class CloudSaveFetcher_Editor : public CloudSaveFetcherBase {
 public:
  using CloudSaveFetcherBase::CloudSaveFetcherBase;
  Task<> FetchAllSavedGames() override;
};

class CloudSaveUpload_Editor : public CloudSaveUploadBase {
 public:
  Task<> Upload(int64_t id, std::string dirPath, Ref<SaveSlotData> data, Progress updateProgress) override;
};

class CloudSaveDownload_Editor : public CloudSaveDownloadBase {
 public:
  Task<> Download(Ref<CloudSlotHead> cloudHead, std::string unZipDir, Progress updateProgress) override;
};

class CloudSaveDelete_Editor : public CloudSaveDeleteBase {
 public:
  Task<> Delete(Ref<CloudSlotHead> cloudHead) override;
};

}  // namespace Tolvaran
