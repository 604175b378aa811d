#pragma once
#include "mods/mod_data.h"

namespace Tolvaran {

// Mods are downloaded one after another. A sharing service, if there is one, fills the queue and reports each end.
struct DownloadQueue {
  List<uint64_t> downlist;
  uint64_t ModDownloading = 0;
  bool isDownloading = false;

  bool busy() const { return isDownloading || !downlist.empty(); }
  void start(uint64_t id);
  bool ignores(uint64_t ended) const;  // one platform also reports the end of what was called off
  std::optional<uint64_t> finish();    // the next in line
  Str countText() const;

  static Str waitingText(const ModData& mod);
  static void tellFailure(const ModData& mod);
};

}  // namespace Tolvaran
