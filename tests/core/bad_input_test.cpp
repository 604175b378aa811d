/*
 * Feeds damaged samples to the readers of tables, settings, formulas, formats, ciphers, encodings
 * and archives. Each reader starts from a sample, which is damaged anew a thousand times. A reader
 * may return or throw a std::exception; a crash or anything else thrown fails the test. The seed
 * is fixed, so a failure comes back in the next run.
 */
#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/ini.h"
#include "core/files/property.h"
#include "core/files/tab_table.h"
#include "core/log/log.h"
#include "core/pack/zip.h"
#include "core/random/general_random.h"
#include "core/tasks/scheduler.h"
#include "core/text/expression.h"
#include "core/text/text_encoding.h"

using namespace Tolvaran;

namespace {

// Takes a copy, so the sample stays whole for the next round. Each change overwrites a byte, cuts
// the end off, removes a few bytes or repeats up to 20 of them. It stops at an empty text, which
// has no position left to draw.
std::string damaged(std::string text, SeededRandom& random) {
  for (int n = random.range(1, 5); n > 0 && !text.empty(); --n) {
    int at = random.range(0, int(text.size()));
    switch (random.range(0, 4)) {
      case 0: text[at] = char(random.next()); break;
      case 1: text.resize(at); break;
      case 2: text.erase(at, random.range(1, 9)); break;
      case 3: text.insert(at, text.substr(random.range(0, int(text.size())), 20)); break;
    }
  }
  return text;
}

// Unpacking is a task and needs a scheduler to run in. Errors reported to the scheduler go to the
// empty handler and aren't counted by the test.
void unpack(const std::string& archive) {
  TaskScheduler scheduler;
  scheduler.onError = [](const std::string&) {};
  scheduler.start(ZipHelper::UnZip(archive, GFileUtil::LocateFile("damaged"), "", {}, {}))->stop();
}

}  // namespace

// Whatever a file holds, reading it ends with a result or an error, and touches no memory that isn't its own.
TEST(BadInput, EndsInAnError) {
  // Must be written before the list below is built, since the archive sample is packed from it.
  writeFile(GFileUtil::LocateFile("sample.txt"), "some text, some text, some text");
  const std::tuple<const char*, std::string, std::function<void(const std::string&)>> readers[] = {
      {"table", "Id\tName\tValue\r\n1\t天地\t0.5\n\n2\tb\t-7\t8\n", [](auto& s) { KTabReader::OpenString(s); }},
      {"ini", "\xEF\xBB\xBF[A]\na=1\n;c\n[B]\nb = 2=3\n", [](auto& s) { KIniReader::OpenString(s); }},
      {"properties", "a.b = 1 # c\nd = \\#x\n", [](auto& s) { VUD::KPropertyReader::OpenString(s); }},
      {"formula", "(a+2)*3^x-((4/b))", [](auto& s) { ExpressFunc::Parse(s); }},
      {"text", "{0}天后的{1:N0}点 {2,-5} {3:0.##;-0}", [](auto& s) { formatText(s, 1, 2.5f, "x", -3); }},
      {"cipher", AES::Encrypt("天地玄黄", "p"), [](auto& s) { AES::Decrypt2Str(s, "p"); }},
      {"encoding", "a天\xCA\xC7", [](auto& s) { KEncodingConverter::ConvertUTF8(s); }},
      {"archive", ZipHelper::GetZipStream({GFileUtil::LocateFile("sample.txt")}).value(), unpack},
  };
  // Keeps thousands of expected complaints out of the log.
  KLog::setEnabled(false);
  SeededRandom random(1);
  for (auto& [name, sample, read] : readers) {
    int errors = 0;
    for (int i = 0; i < 1000; ++i) {
      try {
        read(damaged(sample, random));
      } catch (const std::exception&) { ++errors; }
    }
    // At least one damaged sample must have been read, or the reader refused everything at the
    // door and its inner steps were never tried.
    EXPECT_LT(errors, 1000) << name;
  }
  KLog::setEnabled(true);
}
