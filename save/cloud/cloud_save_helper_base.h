#pragma once
#include "core/tasks/task.h"
#include "save/cloud_slot_head.h"

namespace Tolvaran {

class SaveSlotData;

// One errand to wherever the copies of saves are kept. Each is used once; State tells whether it went well.
class CloudSaveHelperBase : public Object {
 public:
  using Progress = std::function<void(int64_t done, int64_t all)>;
  bool State = false;
};

class CloudSaveFetcherBase : public CloudSaveHelperBase {
 public:
  explicit CloudSaveFetcherBase(const Dict<int64_t, Ref<CloudSlotHead>>& cloudSaves) : CloudSaves(cloudSaves) {}
  virtual Task<> FetchAllSavedGames() = 0;  // fills the list

 protected:
  Dict<int64_t, Ref<CloudSlotHead>> CloudSaves;
};

class CloudSaveUploadBase : public CloudSaveHelperBase {
 public:
  bool SizeErr = false;                                     // it is more than may be kept
  double latest = std::numeric_limits<double>::infinity();  // in real time: what isn't sent by then is dropped
  virtual Task<> Upload(int64_t id, std::string dirPath, Ref<SaveSlotData> data, Progress updateProgress) = 0;
};

class CloudSaveDownloadBase : public CloudSaveHelperBase {
 public:
  virtual Task<> Download(Ref<CloudSlotHead> cloudHead, std::string unZipDir, Progress updateProgress) = 0;
};

class CloudSaveDeleteBase : public CloudSaveHelperBase {
 public:
  virtual Task<> Delete(Ref<CloudSlotHead> cloudHead) = 0;
};

}  // namespace Tolvaran
