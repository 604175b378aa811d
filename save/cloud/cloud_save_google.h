#pragma once
#include "save/cloud/cloud_save_helper_base.h"
#include "save/cloud/saved_games.h"

namespace Tolvaran {

// A copy is a saved game of the account. Its name tells all that is known of it: "ID~NAME~TICKS".
struct CloudCopyName {
  static std::string of(const CloudSlotHead& head);
  static Ref<CloudSlotHead> read(std::string_view name);  // null if it is none
};

class CloudSaveFetcher_Google : public CloudSaveFetcherBase {
 public:
  using CloudSaveFetcherBase::CloudSaveFetcherBase;
  Task<> FetchAllSavedGames() override;
};

class CloudSaveUpload_Google : public CloudSaveUploadBase {
 public:
  Task<> Upload(int64_t id, std::string dirPath, Ref<SaveSlotData> data, Progress updateProgress) override;
};

class CloudSaveDownload_Google : public CloudSaveDownloadBase {
 public:
  Task<> Download(Ref<CloudSlotHead> cloudHead, std::string unZipDir, Progress updateProgress) override;
};

class CloudSaveDelete_Google : public CloudSaveDeleteBase {
 public:
  Task<> Delete(Ref<CloudSlotHead> cloudHead) override;
};

}  // namespace Tolvaran
