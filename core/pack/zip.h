#pragma once
// Zip archives. Unpacking never writes outside its target folder.
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/tasks/task.h"

namespace Tolvaran {

struct ZipError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class ZipHelper {
 public:
  // What became of each file since the last release: 0 added, 1 changed, 2 removed.
  using Changes = std::unordered_map<std::string, int>;
  using BytesDone = std::function<void(int64_t done, int64_t all)>;
  using FileDone = std::function<void(int file, int files, int64_t done, int64_t size)>;

  // The operations answer whether all went well. Names in the archive begin with the folder's own name. An archive
  // whose files take more bytes than `most` is an error.
  static bool ZipDirectory(const std::string& folder, const std::string& archive, const std::string& password = {},
                           int level = 6, const std::string& parentName = {});
  static bool ZipNoTopDirectory(const std::string& folder, const std::string& archive, const std::string& password = {},
                                int level = 6);
  static bool ZipFile(const std::string& file, const std::string& archive, const std::string& password = {},
                      int level = 6);
  static bool Zip(const std::string& path, const std::string& archive,
                  const std::string& password = {});  // either of the two
  static bool UnZip(const std::string& archive, const std::string& folder, const std::string& password = {},
                    int64_t most = INT64_MAX);

  // Files by their names alone; missing ones are left out. Nothing for an empty list.
  static std::optional<std::string> GetZipStream(const std::vector<std::string>& files,
                                                 const std::string& password = {}, int level = 6);
  static Task<> IZipFiles(std::vector<std::string> files, std::string archive, std::string password, int level,
                          FileDone progress);

  // Unpacks an archive in memory, a few files at a time. With a map of changes only what was added or changed.
  static Task<> UnZip(std::string archive, std::string folder, std::string password, std::optional<Changes> changes,
                      BytesDone progress, int64_t most = INT64_MAX);
};

}  // namespace Tolvaran
