// Heads of saves and of a player's other files.
#include <filesystem>
#include <fstream>
#include <thread>

#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/script_reach.h"
#include "core/json/json.h"
#include "core/json/written_size.h"
#include "core/tables/storage.h"
#include "core/text/unicode.h"
#include "core/time/machine.h"
#include "core/time/ticks.h"
#include "game/enums/dlc.h"
#include "game/game_ult.h"
#include "online/user_mgr.h"
#include "save/save_head.h"

namespace Tolvaran {

namespace {

constexpr std::string_view HeadEnds("\0 ]{", 4);  // none of them stands in Base64 text
constexpr std::string_view FileHeadMark = "Head:";
constexpr size_t LeastSaveHead = 100, LongestHead = 1 << 20;

// Throws std::system_error if the disk fails.
std::string lookAtHead(const std::string& path) {
  std::error_code failure;
  if (!std::filesystem::is_regular_file(path, failure)) {  // a pipe would never answer
    if (failure == std::errc::io_error) throw std::system_error(failure, path);
    return {};
  }
  errno = 0;
  std::ifstream file(readable(path), std::ios::binary);
  std::string text;
  char block[4096];
  do {
    file.read(block, sizeof block);
    size_t from = text.size();
    text.append(block, size_t(file.gcount()));
    size_t end = text.find_first_of(HeadEnds, from);
    if (end != std::string::npos) return text.substr(0, end);
  } while (file && text.size() < LongestHead);
  if (!file.eof() && errno == EIO) throw std::system_error(errno, std::generic_category(), path);
  return text;
}

// Without its head a save counts as damaged, and its game would go on in a slot of its own. So a disk that fails for a
// moment is asked once more.
std::string readHeadText(const std::string& path) {
  constexpr auto Moment = std::chrono::milliseconds(100);
  try {
    return lookAtHead(path);
  } catch (const std::system_error& e) {
    if (e.code() != std::errc::io_error) throw;
  }
  std::this_thread::sleep_for(Moment);
  try {
    return lookAtHead(path);
  } catch (const std::system_error& e) {
    KLog::Err("{0}", e.what());
    return {};
  }
}

struct NoFileHead : std::runtime_error {
  using runtime_error::runtime_error;
};

Ref<GameUlt::FileHead> parseFileHead(const std::string& text, int& len) {
  len = int(text.size());
  if (text.empty()) return nullptr;
  const auto read = [&] {
    const std::string plain = AES::Decrypt2Str(text, KeySettings::current().UserHead);
    if (!plain.starts_with(FileHeadMark)) throw NoFileHead("no head");  // a wrong key doesn't fail by itself
    return fromJson<GameUlt::FileHead>(plain.substr(FileHeadMark.size()), "head");
  };
  try {
    return KeySettings::withEither(read);
  } catch (const NoFileHead&) {
    len = 0;  // written before there were heads
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  return nullptr;
}

// Scripts can make any of this long, and then nobody would find the save behind it.
void shorten(SaveHead& head) {
  constexpr size_t LongestName = 100, LongestList = 150'000, BetweenNames = 3, Number = 12;
  for (Str* text : {&head.U, &head.Level, &head.SetLv, &head.Master, &head.SchoolLevel, &head.SchoolRemenberNum})
    if (text->sv().size() > LongestName) *text = firstChars(*text, LongestName);
  for (List<Str>* names : {&head.Ms, &head.Affix, &head.Lost, &head.PlayedWith}) {
    size_t size = 0;
    *names = names->copy();  // the game has the same list
    names->RemoveAll([&](const Str& name) {
      const size_t more = writtenSize(name.sv()) + BetweenNames;
      if (size + more > LongestList) return true;
      size += more;
      return false;
    });
  }
  auto closed = List<int>::make();
  for (int pack : head.CloseDlCs)
    if (pack >= 0 && pack < int(DLC::_COUNT) && !closed.Contains(pack)) closed.Add(pack);
  head.CloseDlCs = closed;
  size_t counts = 0;
  for (auto& [name, count] : head.SaveChallenge) counts += writtenSize(name.sv()) + BetweenNames + Number;
  if (counts > LongestList) head.SaveChallenge = nullptr;
}

// Writes all members, even those with default values, because readers of a head expect every one.
std::string wholeJson(const Object* head) {
  JsonWriter out;
  out.beginObject();
  for (const Member& member : head->getClass()->saved) {
    Storage computed(*member.type);
    if (!member.field) store(*member.type, computed.place(), member.get(head));
    out.name(member.name);
    ObjectWriter(out).value(*member.type, member.field ? member.place(head) : computed.place());
  }
  out.endObject();
  return std::string(out.str());
}

}  // namespace

Ref<SaveHead> GameUlt::GetSaveHead(const Str& fileName, Out<int> len) {
  std::string text = readHeadText(fileName.str());
  len = int(text.size());
  try {
    if (text.empty()) throw std::runtime_error("it is missing or empty");
    const auto read = [&] {
      return fromJson<SaveHead>(AES::Decrypt2Str(text, KeySettings::current().SaveHead), "head");
    };
    if (auto head = KeySettings::withEither(read)) {
      // Later saves count on from this. From a stranger it can claim any time; the clock may have been set back.
      constexpr int64_t Century = Ticks(std::chrono::years(100)).count();
      if (head->SaveTicks < 0 || head->SaveTicks > ticksOf(Machine::now()) + Century) head->SaveTicks = 0;
      head->M = modeOfSave(head->M);
      shorten(*head);
      return head;
    }
  } catch (const std::exception& e) { KLog::Err("序列化存档文件失败:{0} {1}", fileName, e.what()); }
  Ref damaged = new SaveHead;
  damaged->V = -1;
  return damaged;
}

Ref<SaveHead> GameUlt::GetSaveHead(const Str& fileName) {
  int length = 0;
  return GetSaveHead(fileName, length);
}

Str GameUlt::SaveHeadText(SaveHead* head) {
  shorten(*head);
  std::string text = AES::Encrypt(wholeJson(head), KeySettings::current().SaveHead);
  if (text.size() >= LongestHead) throw std::runtime_error("the head of the save is too long to be read again");
  text.resize(std::max(text.size(), LeastSaveHead), ' ');
  return text;
}

Ref<GameUlt::FileHead> GameUlt::GetFileHead(const Str& fileName, Out<int> len) {
  return parseFileHead(readHeadText(fileName.str()), len);
}

Ref<GameUlt::FileHead> GameUlt::LoadFileHead(const Str& originTxt, Out<int> len) {
  std::string_view text = originTxt;
  return parseFileHead(std::string(text.substr(0, text.find_first_of(HeadEnds))), len);
}

Str GameUlt::RewriteFileHead(FileHead* head, int len, const Str& orginBytes) {
  std::string text = AES::Encrypt(std::string(FileHeadMark) + wholeJson(head), KeySettings::current().UserHead) + ' ';
  return text.append(std::string_view(orginBytes).substr(len));
}

void GameUlt::DoBindFileHeadToUser(const Str& filepath, const Str& toUser) {
  try {
    auto bytes = readFile(filepath.str());
    if (!bytes) return;
    int length = 0;
    Ref<FileHead> head = LoadFileHead(*bytes, length);
    if (!head) head = new FileHead;
    head->UserID = toUser;
    writeFile(filepath.str(), RewriteFileHead(head, length, *bytes));
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

Str GameUlt::get_FileHeadUserID() { return UserMgr::Instance()->get_UserID(); }

}  // namespace Tolvaran
