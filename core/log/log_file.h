#pragma once
// The log on disk: one line per message, rolled by size and, if asked for, by day.
#include <chrono>
#include <cstdio>
#include <limits>
#include <string>
#include <vector>

#include "core/log/log_level.h"

namespace Tolvaran {

using LogTime = std::chrono::system_clock::time_point;

std::string logLine(LogTime time, KLogLevel level, std::string_view text);

class LogFile {
 public:
  struct Settings {
    std::string folder;
    std::string baseName;
    KLogLevel threshold = KLogLevel::Debug;
    int64_t maxFileSize = std::numeric_limits<int64_t>::max();
    int maxBackupIndex = 0;
    bool dailyRolling = false;
  };

  LogFile(Settings settings, LogTime now);
  ~LogFile();
  LogFile(const LogFile&) = delete;

  // A message that can't be written is lost with a word on the error stream; the caller never hears of it.
  void Append(LogTime time, KLogLevel level, std::string_view text);
  void Flush();
  const std::string& filePath() const { return path_; }

 private:
  void open(LogTime time);
  bool mustOpenAgain(LogTime time);
  void rollBackups(const std::string& name);

  Settings settings_;
  std::string path_;
  std::vector<char> buffer_;  // of the file
  FILE* file_ = nullptr;
  int64_t size_ = 0;
  int unflushed_ = 0;
  int day_ = 0;
  LogTime lastLook_{};
};

}  // namespace Tolvaran
