/*
 * Checks the log from its callers down to the files: lines from several threads, the console with
 * its listeners, files that roll by size or day, and the assertion that logs before it throws.
 * KLog and the console are global, so each test that calls `Init` also calls `UnInitialize`, and
 * listeners are removed before what they refer to is gone. File contents are read after flushing
 * or closing.
 */
#include "core/log/log.h"

#include <filesystem>
#include <thread>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/log/assert.h"
#include "core/log/console.h"
#include "core/log/log_file.h"

using namespace Tolvaran;
using namespace std::chrono_literals;

namespace {

struct Heard {
  std::string text;
  // Must stand after `text`, which the listener fills. It holds `this`, so the destructor has to
  // unregister it.
  int id = Console::listen([this](ConsoleKind, std::string_view line) { text += std::string(line) + "\n"; });
  ~Heard() { Console::unlisten(id); }
};

KLog::Settings quiet(std::string name) {
  KLog::Settings settings;
  settings.folder = "test";
  settings.fileName = std::move(name);
  settings.toConsole = false;
  settings.fileLevel = KLogLevel::Debug;
  return settings;
}

}  // namespace

TEST(KLog, EveryThreadsLinesReachTheFile) {
  KLog::Init(quiet("threads"));
  std::vector<std::thread> threads;
  for (int t = 0; t < 4; ++t)
    threads.emplace_back([] {
      for (int i = 0; i < 500; ++i) KLog::Dbg("line {0}", i);
    });
  for (auto& thread : threads) thread.join();
  // Asked for while the log is still running, as the file is read after the shutdown.
  std::string path = KLog::logFilePath();
  KLog::Flush();
  // Without arguments the text is not formatted, so the braces stay. The next call lacks an
  // argument for {1}, which is logged as a fatal line and not thrown at the caller.
  KLog::Warn("{0}");
  KLog::Err("{0}{1}", 1);
  KLog::UnInitialize();
  std::string text = readFile(path).value();
  // 4 threads with 500 lines each, and at least one line for each of the two calls above.
  EXPECT_EQ(std::count(text.begin(), text.end(), '\n') >= 2002, true);
  EXPECT_THAT(text, testing::HasSubstr("[DEBUG]: line 499\n"));
  EXPECT_THAT(text, testing::HasSubstr("[WARN ]: {0}\n"));
  EXPECT_THAT(text,
              testing::HasSubstr("[FATAL]: Format log[level:Fatal] msg[{0}{1}] failed, args count:1, Exception:\n"));
}

TEST(KLog, BeforeItStartsOnlyTheConsoleHears) {
  Heard heard;
  KLog::Err("early {0}", 1);
  KLog::Log2File(KLogLevel::Error, "never");
  EXPECT_EQ(heard.text, "early 1\n");
}

TEST(KLog, WhatItSaysDoesNotComeBack) {
  KLog::Settings settings = quiet("echo");
  settings.toConsole = true;
  KLog::Init(settings);
  int id = Console::listen([](ConsoleKind, std::string_view text) { KLog::Log2File(KLogLevel::Error, "{0}", text); });
  KLog::Err("once");
  Console::write(ConsoleKind::Error, "from outside");
  Console::unlisten(id);
  std::string path = KLog::logFilePath();
  KLog::UnInitialize();
  std::string text = readFile(path).value();
  // One line is "once", written by `Err` itself, the other "from outside". The listener also hears
  // "once" from the console, and writing it again would make three.
  EXPECT_EQ(std::count(text.begin(), text.end(), '\n'), 2) << text;
}

TEST(LogFile, KeepsTheNewestBackups) {
  LogFile::Settings settings;
  settings.folder = GFileUtil::LocateFile("roll");
  settings.baseName = "b";
  settings.maxFileSize = 100;
  settings.maxBackupIndex = 2;
  LogTime now = std::chrono::system_clock::now();
  LogFile log(settings, now);
  // Two lines fill a file: 10 and 11 end up in b.txt, 8 and 9 in b.1, 6 and 7 in b.2, and the
  // older ones are dropped.
  for (int i = 0; i < 12; ++i) log.Append(now, KLogLevel::Info, "a line of some length " + std::to_string(i));
  log.Flush();
  auto has = [&](const char* name, const char* line) {
    return readFile(settings.folder + name).value_or("").find(line) != std::string::npos;
  };
  EXPECT_TRUE(has("/b.txt", "length 11"));
  EXPECT_TRUE(has("/b.1.txt", "length 8"));
  EXPECT_TRUE(has("/b.2.txt", "length 7"));
  EXPECT_FALSE(std::filesystem::exists(settings.folder + "/b.3.txt"));
}

TEST(LogFile, OpensAgainForANewDayOrWhenDeleted) {
  LogFile::Settings settings;
  settings.folder = GFileUtil::LocateFile("days");
  settings.baseName = "d";
  settings.dailyRolling = true;
  LogTime now = std::chrono::system_clock::now();
  LogFile log(settings, now);
  std::string first = log.filePath();
  // The time is passed in, so a new day needs no waiting.
  log.Append(now + 24h, KLogLevel::Info, "tomorrow");
  EXPECT_NE(log.filePath(), first);
  // Lines that go on into a deleted file would be lost, so the next one has to create it again.
  std::filesystem::remove(log.filePath());
  log.Append(now + 24h + 1s, KLogLevel::Info, "again");
  EXPECT_TRUE(std::filesystem::exists(log.filePath()));
}

TEST(GAssert, LogsAndThrows) {
  Heard heard;
  EXPECT_NO_THROW(GException::G_Assert(true, "fine"));
  try {
    GException::G_Assert(false, "no such thing");
    // Reached only if the assertion did not throw.
    FAIL();
  } catch (const AssertError& e) {
    EXPECT_THAT(e.what(), testing::AllOf(testing::StartsWith("Assert: Assert Failed:\n["),
                                         testing::EndsWith("\nMsg:no such thing")));
  }
  EXPECT_THAT(heard.text, testing::StartsWith("[Assert] Assert Failed:\n"));
}

TEST(Console, GivesNoOrdersToTheTerminal) {
  // Escape and bell become visible as ^[ and ^G. The bytes C2 9B are U+009B, a single character
  // that terminals may take for escape and [, so it is replaced, too. Tab, line break and other
  // characters pass.
  EXPECT_EQ(Console::legible("a\x1B]0;x\a\xC2\x9B天\t1\n"), "a^[]0;x^G^[天\t1\n");
}
