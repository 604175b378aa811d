/*
 * Writes log messages as lines of a text file and moves on to a fresh file when the current one is
 * full, belongs to another day or has vanished. Append drops what is below the threshold, formats
 * the line, lets mustOpenAgain decide whether open has to run, and writes into a large buffer that
 * Flush empties. open sets aside a full file through rollBackups and resets the size, day and
 * count that the later decisions rest on. No lock is taken here, so calls on one LogFile must not
 * overlap.
 */
#include "core/log/log_file.h"

#include <filesystem>

#include "core/files/there.h"
#include "core/log/console.h"
#include "core/text/date.h"
#include "core/text/format.h"

namespace fs = std::filesystem;
using namespace std::chrono_literals;

namespace Tolvaran {
namespace {
constexpr int MaxUnflushed = 1000;
constexpr auto LookInterval = 500ms;

// Good only for telling days apart, not for counting them: tm_yday is at most 365, so the factor
// 366 keeps two years from sharing a number.
int dayOf(const std::tm& t) { return t.tm_year * 366 + t.tm_yday; }
}  // namespace

std::string logLine(LogTime time, KLogLevel level, std::string_view text) {
  tm t = localTime(time);
  auto ms = std::chrono::duration_cast<std::chrono::milliseconds>(time.time_since_epoch()).count() % 1000;
  return formatText("{0:00}-{1:00} {2:00}:{3:00}:{4:00}.{5:000} [{6,-5}]: {7}\n", t.tm_mon + 1, t.tm_mday, t.tm_hour,
                    t.tm_min, t.tm_sec, ms, levelName(level), text);
}

LogFile::LogFile(Settings settings, LogTime now) : settings_(std::move(settings)) {
  fs::create_directories(settings_.folder);
  open(now);
}

LogFile::~LogFile() {
  if (file_) fclose(file_);
}

// Needs a maxBackupIndex above 0. With 3 and backups 1 and 2 present, 2 becomes 3, 1 becomes 2 and
// the current file becomes 1; were 3 there too, it would be removed first. Going down from the
// newest number keeps a rename from landing on a file still to be moved.
void LogFile::rollBackups(const std::string& name) {
  auto backup = [&](int i) { return formatText("{0}.{1}.txt", name, i); };
  int newest = 0;
  while (newest < settings_.maxBackupIndex && isThere(backup(newest + 1))) ++newest;
  if (newest == settings_.maxBackupIndex) fs::remove(backup(newest--));
  for (int i = newest; i >= 1; --i) fs::rename(backup(i), backup(i + 1));
  fs::rename(name + ".txt", backup(1));
}

void LogFile::open(LogTime time) {
  if (file_) fclose(file_);
  // Cleared before anything below can throw, or the destructor would close the same file twice.
  // While it is null, the next message tries to open again.
  file_ = nullptr;
  std::string name = settings_.folder + "/" + settings_.baseName;
  tm t = localTime(time);
  if (settings_.dailyRolling) name += formatText(".{0:00}-{1:00}", t.tm_mon + 1, t.tm_mday);
  day_ = dayOf(t);
  path_ = name + ".txt";

  std::error_code missing;
  auto length = fs::file_size(path_, missing);
  bool full = !missing && int64_t(length) >= settings_.maxFileSize;
  if (full && settings_.maxBackupIndex > 0) {
    try {
      rollBackups(name);
    } catch (const std::exception& e) { fprintf(stderr, "Move log file failed, e: %s\n", e.what()); }
  }
  // A full file is emptied even if no backups are kept or the move failed, so that it can't grow
  // on.
  file_ = fopen(path_.c_str(), full ? "wb" : "ab");
  if (!file_) throw std::runtime_error("can't open " + path_ + ": " + strerror(errno));
  constexpr size_t BufferSize = 2097152;
  // The old file is closed by now, so its buffer may be reused; it has to stay in place as long as
  // the new file is open.
  buffer_.resize(BufferSize);
  setvbuf(file_, buffer_.data(), _IOFBF, buffer_.size());  // without a buffer of ours the size would be ignored
  size_ = full || missing ? 0 : int64_t(length);
  lastLook_ = time;
  unflushed_ = 0;
}

bool LogFile::mustOpenAgain(LogTime time) {
  if (!file_ || size_ >= settings_.maxFileSize) return true;
  if (settings_.dailyRolling && dayOf(localTime(time)) != day_) return true;
  // The absolute difference keeps a clock that was set back from putting off the next look at the
  // disk.
  if (std::chrono::abs(time - lastLook_) < LookInterval) return false;
  lastLook_ = time;
  return !isThere(path_);
}

void LogFile::Append(LogTime time, KLogLevel level, std::string_view text) {
  if (level < settings_.threshold) return;
  std::string line = logLine(time, level, Console::legible(text));
  try {
    if (mustOpenAgain(time)) open(time);
    if (fwrite(line.data(), 1, line.size(), file_) != line.size()) throw std::runtime_error(strerror(errno));
    size_ += int64_t(line.size());
    if (++unflushed_ >= MaxUnflushed || settings_.threshold > KLogLevel::Info) Flush();
  } catch (const std::exception& e) {
    fprintf(stderr, "[KLog] File log appender append msg to file failed, e: %s\n", e.what());
    fprintf(stderr, "[KLog] Will log message<losted>: %s", line.c_str());
  }
}

void LogFile::Flush() {
  if (unflushed_ == 0 || !file_) return;
  // Reset before the attempt, so a failed flush isn't repeated until another message arrives.
  unflushed_ = 0;
  if (fflush(file_) != 0) {
    fprintf(stderr, "[KLog] File log appender, flush msgs to file failed, e: %s\n", strerror(errno));
    fprintf(stderr, "[KLog] Some lastest messages losted\n");
  }
}

}  // namespace Tolvaran
