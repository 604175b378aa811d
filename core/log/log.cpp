/*
 * Formats log records and sends them to the console and to a file. KLog::write passes a record to
 * say first, then either appends it to the LogFile itself or, in async mode, pushes it to
 * FileWriter, whose thread does the appending. Without that thread the file is flushed by Update
 * and Flush. Init opens the file and UnInitialize closes it; outside of these two, records reach
 * the console only. The parts share one State.
 */
#include "core/log/log.h"

#include <atomic>
#include <condition_variable>
#include <exception>
#include <filesystem>
#include <thread>

#include "core/files/file_util.h"
#include "core/files/ini.h"
#include "core/files/listing.h"
#include "core/log/call_stack.h"
#include "core/log/concurrent_queue.h"
#include "core/log/console.h"
#include "core/log/log_file.h"
#include "core/state/raised.h"
#include "core/text/date.h"
#include "core/text/strict_format.h"
#include "core/text/unicode.h"

using namespace std::chrono_literals;

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

using Clock = std::chrono::system_clock;
constexpr auto FlushInterval = 200ms;

struct Record {
  LogTime time;
  KLogLevel level = KLogLevel::Info;
  std::string text;
};

// Writes the file from a thread of its own, so that nobody waits for the disk.
class FileWriter {
 public:
  explicit FileWriter(LogFile& file) : file_(file), thread_([this] { run(); }) {}
  // The thread reads stopping_ before it empties the queue, so its last round still writes and
  // flushes what was pushed before.
  ~FileWriter() {
    {
      const HeldLock guard(lock_);
      stopping_ = true;
    }
    wake_.notify_all();
    thread_.join();
  }
  void push(Record record) { queue_.PushBack(std::move(record)); }
  void flush() {
    std::unique_lock guard(lock_);
    // Each caller draws a number and waits until a round has reached it. If two callers hold 3 and
    // 4, a round that has read 4 releases both.
    int wanted = ++flushWanted_;
    wake_.notify_all();
    flushed_.wait(guard, [&] { return flushDone_ >= wanted; });
  }

 private:
  void run() {
    auto lastFlush = Clock::now();
    for (bool last = false; !last;) {
      int wanted;
      {
        std::unique_lock guard(lock_);
        // push doesn't wake the thread, so records wait here for up to 50 ms, unless somebody
        // flushes or stops.
        wake_.wait_for(guard, 50ms, [&] { return stopping_ || flushWanted_ > flushDone_; });
        last = stopping_;
        // Read before the queue is emptied: what was pushed before a flush was asked for is then
        // surely in this round.
        wanted = flushWanted_;
      }
      for (const Record& r : queue_.PopAll()) file_.Append(r.time, r.level, r.text);
      // The system's clock can be set back. Without abs the difference would be negative, and
      // flushing would pause until the clock had caught up.
      if (last || wanted > flushDone_ || std::chrono::abs(Clock::now() - lastFlush) >= FlushInterval) {
        file_.Flush();
        lastFlush = Clock::now();
      }
      const HeldLock guard(lock_);
      flushDone_ = wanted;
      flushed_.notify_all();
    }
  }

  LogFile& file_;
  KConcurrentQueue<Record> queue_;
  std::mutex lock_;
  std::condition_variable wake_, flushed_;
  bool stopping_ = false;
  int flushWanted_ = 0, flushDone_ = 0;
  // Stays the last member: run starts during construction and uses the others, which have to exist
  // by then.
  std::thread thread_;
};

struct State {
  std::mutex lock;  // of the file and its writer
  std::atomic<bool> enabled = true;
  std::atomic<bool> inited = false;
  bool toConsole = false;
  KLogLevel consoleLevel = KLogLevel::Info;
  std::unique_ptr<LogFile> file;
  std::unique_ptr<FileWriter> writer;
  std::string path;
  LogTime lastFlush{};
  std::vector<KLogAssist*> assists;
  std::terminate_handler oldTerminate = nullptr;
};
State& state() {
  static State* s = new State;  // outlives every other object that may still want to log
  return *s;
}

thread_local bool speaking = false;  // what the log itself says on the console doesn't come back into it

void say(KLogLevel level, std::string_view text) {
  ConsoleKind kind = level >= KLogLevel::Error  ? ConsoleKind::Error
                     : level == KLogLevel::Warn ? ConsoleKind::Warning
                                                : ConsoleKind::Message;
  const Raised now(speaking);
  Console::write(kind, text);
}

[[noreturn]] void onTerminate() {
  std::string what = "unknown";
  try {
    if (auto error = std::current_exception()) std::rethrow_exception(error);
  } catch (const std::exception& e) { what = e.what(); } catch (...) {
  }
  KLog::Err2("KLog", "UnHandledException:\nException: {0}\nStacktTrack:\n{1}", what, callStack());
  // abort runs no destructors, so what is still in the writer's queue would be lost without this.
  KLog::Flush();
  std::abort();
}

std::string baseName(const std::string& given, LogTime now) {
  std::tm t = localTime(now);
  // With no name given, March 7, 9:05:02 makes LOG_3_7_9_5_2, a form that removeOldFiles
  // recognizes.
  std::string_view form = given.empty() ? "LOG_{1}_{2}_{3}_{4}_{5}" : "{0}_{1:00}_{2:00}_{3:00}_{4:00}_{5:00}";
  return formatText(form, given, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec);
}

// Each start has a file of its own, which can grow large. Who has renamed one wants to keep it.
void removeOldFiles(const std::string& folder) {
  constexpr size_t Kept = 20;
  std::vector<std::pair<fs::file_time_type, fs::path>> logs;
  std::error_code ignored;
  for (auto& entry : entriesIn(folder))
    if (const std::string name = entry.path().stem().string();
        name.starts_with("LOG_") && name.find_first_not_of("0123456789_-.", 4) == name.npos &&
        entry.path().extension() == ".txt")
      logs.emplace_back(entry.last_write_time(ignored), entry.path());
  std::ranges::sort(logs, std::greater());
  // Sorted with the newest first, so the files from the 21st on go. LOG_3_7_9_5_2.txt is counted,
  // LOG_3_7_crash.txt isn't, because of its letters.
  for (size_t i = Kept; i < logs.size(); ++i) fs::remove(logs[i].second, ignored);
}

}  // namespace

// In the order of KLogLevel, as levelName and levelFromName use its numbers as places in here.
constexpr std::string_view LevelNames[] = {"DEBUG", "INFO", "WARN", "ERROR", "FATAL"};

std::string_view levelName(KLogLevel level) { return LevelNames[int(level)]; }

KLogLevel levelFromName(std::string_view name) {
  for (int i = 0; i < 5; ++i) {
    if (sameWord(name, LevelNames[i])) return KLogLevel(i);
  }
  return KLogLevel::Debug;
}

KLog::Settings KLog::FromIni(const KIniObject* ini) {
  Settings settings;
  const auto* section = ini ? ini->find("Log") : nullptr;
  // Without a section async mode is off. In a section that merely lacks the key it is on, since
  // isOn takes a missing key for TRUE. Another word, even 1, means off.
  if (!section) {
    settings.dailyRolling = true;
    settings.asyncMode = false;
    return settings;
  }
  auto isOn = [&](const char* key) { return sameWord(section->GetValue<std::string>(key, "TRUE"), "TRUE"); };
  auto level = [&](const char* key) { return levelFromName(section->GetValue<std::string>(key, "DEBUG")); };
  settings.toConsole = isOn("LogToConsole");
  settings.consoleLevel = level("ConsoleLogLevel");
  settings.toFile = isOn("LogToFile");
  settings.fileLevel = level("FileLogLevel");
  settings.maxFileSize = section->GetValue<int64_t>("MaxFileSize", 1024000000);
  settings.maxBackupIndex = section->GetValue<int>("MaxBackupIndex", 1000);
  settings.dailyRolling = isOn("DailyRolling");
  settings.asyncMode = isOn("AsyncMode");
  settings.enabled = isOn("Enabled");
  return settings;
}

void KLog::Init(const Settings& settings) {
  State& s = state();
  if (s.inited) return;
  if (settings.toFile) {
    LogFile::Settings file;
    file.folder = GFileUtil::Join(GFileUtil::LocateFile("Logs"), settings.folder);
    file.baseName = baseName(settings.fileName, Clock::now());
    file.threshold = settings.fileLevel;
    file.maxFileSize = settings.maxFileSize;
    file.maxBackupIndex = settings.maxBackupIndex;
    file.dailyRolling = settings.dailyRolling;
    // Before the new file is opened, so that it is neither counted nor removed.
    removeOldFiles(file.folder);
    s.file = std::make_unique<LogFile>(file, Clock::now());
    s.path = s.file->filePath();
    if (settings.asyncMode) s.writer = std::make_unique<FileWriter>(*s.file);
  }
  s.toConsole = settings.toConsole;
  s.consoleLevel = settings.consoleLevel;
  s.enabled = settings.enabled;
  s.oldTerminate = std::set_terminate(onTerminate);
  s.inited = true;
  for (KLogAssist* assist : s.assists) assist->OnInited();
}

void KLog::UnInitialize() {
  State& s = state();
  if (!s.inited) return;
  // While the log still works and before the lock is taken, so an assist can write its last words.
  for (KLogAssist* assist : s.assists) assist->OnWillUnInit();
  std::set_terminate(s.oldTerminate);
  const HeldLock guard(s.lock);
  s.inited = false;
  // Before the file: the writer's destructor still appends what is queued, through its reference
  // to that file.
  s.writer.reset();
  s.file.reset();
  fflush(stdout);
}

void KLog::write(KLogLevel level, std::string_view format, std::span<const Arg> args, bool toConsole) {
  State& s = state();
  if (!s.enabled || (!toConsole && speaking)) return;
  Record record{Clock::now(), level, {}};
  try {
    // Without arguments the text isn't treated as a format, so braces in it do no harm.
    record.text = args.empty() ? std::string(format) : formatStrictly(format, args);
    if (level == KLogLevel::Fatal) record.text += "\nStackTrace:\n" + callStack(1);
  } catch (const FormatError& e) {
    // A format that doesn't suit its arguments isn't thrown at the caller: the failure is logged
    // in its place, with the format as it was given.
    record.level = KLogLevel::Fatal;
    record.text = formatText("Format log[level:{0}] msg[{1}] failed, args count:{2}, Exception:\n{3}", "Fatal", format,
                             args.size(), e.what());
  }

  // Before Init no settings are known, so everything above Debug is shown, without time and level.
  if (toConsole && !s.inited) {
    if (record.level > KLogLevel::Debug) say(record.level, record.text);
  } else if (toConsole && s.toConsole && record.level >= s.consoleLevel) {
    say(record.level, logLine(record.time, record.level, record.text));
  }
  // Taken only after say: a listener of the console may log something itself, and this mutex can't
  // be locked twice by one thread.
  const HeldLock guard(s.lock);
  if (s.writer) {
    s.writer->push(std::move(record));
  } else if (s.file) {
    s.file->Append(record.time, record.level, record.text);
  }
}

void KLog::Update() {
  State& s = state();
  auto now = Clock::now();
  if (std::chrono::abs(now - s.lastFlush) < FlushInterval) return;
  s.lastFlush = now;
  const HeldLock guard(s.lock);
  // With a writer, its thread alone touches the file and flushes it by its own clock.
  if (s.file && !s.writer) s.file->Flush();
}

void KLog::Flush() {
  State& s = state();
  // Held while the writer works, so other threads that log to the file wait as well. The writer's
  // thread never takes this lock, or both would wait forever.
  const HeldLock guard(s.lock);
  if (s.writer) {
    s.writer->flush();
  } else if (s.file) {
    s.file->Flush();
  }
}

bool KLog::enabled() { return state().enabled; }
void KLog::setEnabled(bool on) { state().enabled = on; }
std::string KLog::logFilePath() { return state().path; }

// The assist isn't owned and is called again by Init and UnInitialize, so it has to be removed
// before it is destroyed. Adding it twice has no effect.
void KLog::AddAssist(KLogAssist* assist) {
  auto& all = state().assists;
  if (std::find(all.begin(), all.end(), assist) != all.end()) return;
  all.push_back(assist);
  assist->OnAdded();
}

void KLog::RemoveAssist(KLogAssist* assist) {
  if (std::find(state().assists.begin(), state().assists.end(), assist) == state().assists.end()) return;
  assist->OnWillRemove();
  std::erase(state().assists, assist);
}

}  // namespace Tolvaran
