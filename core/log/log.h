#pragma once
// The program's log: KLog::Err("can't read {0}: {1}", file, error). Any thread may write to it.
// Before Init messages only reach the console. Never pass it a password, a key or a token.
#include <limits>
#include <string>

#include "core/log/log_level.h"
#include "core/text/format.h"

namespace Tolvaran {

class KIniObject;

// Told of the log's own life.
struct KLogAssist {
  virtual ~KLogAssist() = default;
  virtual void OnAdded() {}
  virtual void OnWillRemove() {}
  virtual void OnInited() {}
  virtual void OnWillUnInit() {}
};

class KLog {
 public:
  struct Settings {
    std::string folder;    // below the data folder's "Logs"
    std::string fileName;  // empty: named after the time
    bool toConsole = true;
    KLogLevel consoleLevel = KLogLevel::Info;
    bool toFile = true;
    KLogLevel fileLevel = KLogLevel::Info;
    int64_t maxFileSize = std::numeric_limits<int64_t>::max();
    int maxBackupIndex = 0;
    bool dailyRolling = false;
    bool asyncMode = true;  // a thread of its own writes the file
    bool enabled = true;
  };
  static void Init(const Settings& settings);
  static Settings FromIni(const KIniObject* ini);  // its section "Log"
  static void UnInitialize();

  static void Update();  // once per frame: what was written reaches the disk
  static void Flush();
  static bool enabled();
  static void setEnabled(bool on);
  static std::string logFilePath();
  static void AddAssist(KLogAssist* assist);
  static void RemoveAssist(KLogAssist* assist);

  // KLog::Err2("Assert", ...) puts the name of who speaks in front.
#define LOG_AT(LEVEL, NAME)                                                              \
  template <class... A>                                                                  \
  static void NAME(std::string_view format, const A&... args) {                          \
    Log(KLogLevel::LEVEL, format, args...);                                              \
  }                                                                                      \
  template <class... A>                                                                  \
  static void NAME##2(std::string_view tag, std::string_view format, const A&... args) { \
    Log(KLogLevel::LEVEL, formatText("[{0}] {1}", tag, format), args...);                \
  }
  LOG_AT(Debug, Dbg)
  LOG_AT(Info, Info)
  LOG_AT(Warn, Warn)
  LOG_AT(Error, Err)
  LOG_AT(Fatal, Fatal)
#undef LOG_AT
  template <class... A>
  static void Log(KLogLevel level, std::string_view format, const A&... args) {
    const Arg list[] = {Arg(args)..., Arg(nullptr)};
    write(level, format, std::span(list, sizeof...(args)), true);
  }
  // For what comes from the console, which needn't see it again.
  template <class... A>
  static void Log2File(KLogLevel level, std::string_view format, const A&... args) {
    const Arg list[] = {Arg(args)..., Arg(nullptr)};
    write(level, format, std::span(list, sizeof...(args)), false);
  }
  static void LogMsgBox(std::string_view title, std::string_view message) {
    Err("[MsgBoxLog] title: {0}, msg: {1}", title, message);
  }

 private:
  static void write(KLogLevel level, std::string_view format, std::span<const Arg> args, bool toConsole);
};

}  // namespace Tolvaran
