#include "story/biographies/biography_file.h"

#include <filesystem>

#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/text/convert.h"
#include "game/game_watch.h"
#include "save/save_mgr.h"
#include "save/seven_zip_helper.h"
#include "save/slot_saves.h"

namespace Tolvaran {

namespace fs = std::filesystem;
using SevenZip::SevenZipHelper;

static constexpr size_t HeadBytes = 1024;
static constexpr std::string_view Separator = "[qmNpcBiography]";

BiographyFile::BiographyFile(const Str& save) : path_(SlotSaves::livesOf(SaveMgr::fileOf(save).str()).string()) {}

bool BiographyFile::exists() const { return isThere(path_); }

// A slot from elsewhere can hold a link in its place.
static void dropLink(const fs::path& file) {
  std::error_code none;
  if (fs::is_symlink(file, none)) fs::remove(fs::path(writable(file.parent_path().string())) / file.filename());
}

// Throws when there is a file that can't be read now, or is too long: who goes on to write would lose it.
std::optional<std::string> BiographyFile::bytes() const {
  constexpr int64_t Longest = 64 << 20;  // tens of thousands of lives
  if (fs::symlink_status(path_).type() != fs::file_type::regular) return std::nullopt;
  return readFile(path_, Longest);
}

List<Str> BiographyFile::findAll() {
  GameActs itself;
  std::vector<std::pair<fs::file_time_type, std::string>> found;
  std::error_code missing;
  // Deeper down lie the slots of other accounts, and the player's own copies.
  for (auto& folder : entriesIn(GFileUtil::GetSaveFolder())) {
    const std::string slot = folder.path().filename().string();
    if (toValue<int64_t>(slot, -1) < 0) continue;
    for (auto& entry : entriesIn(folder)) {
      const fs::path save = entry.path();
      if (save.extension() != ".save") continue;
      if (const fs::path lives = SlotSaves::livesOf(save); isThere(lives))
        found.emplace_back(fs::last_write_time(lives, missing), slot + "/" + save.stem().string());
    }
  }
  std::ranges::sort(found, std::greater());
  auto saves = List<Str>::make();
  for (auto& [time, save] : found) saves.Add(save);
  return saves;
}

void BiographyFile::replaceWith(const BiographyFile& other) const {
  GameActs itself;
  dropLink(path_);
  if (auto bytes = other.bytes())
    writeFile(path_, *bytes);
  else
    fs::remove(writable(path_));
}

std::string BiographyFile::blockOf(const List<Ref<NpcBiographyData>>& records) {
  constexpr size_t Longest = 100'000;  // what packs well could be too dear to read, with all lives beside it
  std::string text;
  for (auto& record : records) {
    const std::string life = toJson(record);
    if (life.size() <= Longest)
      text += std::string(Separator) + life;
    else
      KLog::Err("a life is too long to be written down: {0} kB", life.size() / 1000);
  }
  const std::string body = SevenZipHelper::Zip(text);
  auto head = make<NBHead>();
  head->count = int64_t(body.size());
  head->v = GameWatch::get_VersionText();
  std::string block = AES::Encrypt(Str(toJson(head)).sv(), KeySettings::current().SaveHead);
  block.resize(HeadBytes);
  return block + body;
}

std::vector<std::string_view> BiographyFile::blocksIn(std::string_view bytes) const {
  std::vector<std::string_view> blocks;
  size_t at = 0;
  try {
    while (at < bytes.size() && bytes[at] != '\0') {
      const std::string_view rest = bytes.substr(at), cipher = rest.substr(0, std::min(rest.find('\0'), HeadBytes));
      auto head = fromJson<NBHead>(AES::Decrypt2Str(cipher, KeySettings::current().SaveHead));
      if (!head || rest.size() < HeadBytes || head->count <= 0 || uint64_t(head->count) > rest.size() - HeadBytes)
        throw std::runtime_error("a block is longer than the file");
      blocks.push_back(rest.substr(HeadBytes, size_t(head->count)));
      at += HeadBytes + size_t(head->count);
    }
  } catch (const std::exception& e) { KLog::Err("{0} is damaged at byte {1}: {2}", path_, int64_t(at), e.what()); }
  return blocks;
}

static size_t endOf(const std::vector<std::string_view>& blocks, std::string_view bytes) {
  return blocks.empty() ? 0 : size_t(blocks.back().data() + blocks.back().size() - bytes.data());
}

// The new block replaces what could never be read.
void BiographyFile::append(const List<Ref<NpcBiographyData>>& records) const {
  GameActs itself;
  const std::string block = blockOf(records);
  dropLink(path_);
  std::string bytes = this->bytes().value_or("");
  bytes.resize(endOf(blocksIn(bytes), bytes));
  writeFile(path_, bytes + block);
}

void BiographyFile::drop(const std::function<bool(NpcBiographyData&)>& outdated) const {
  bool damaged = false;
  auto records = read(&damaged);
  auto rest = List<Ref<NpcBiographyData>>::make();
  for (auto& [id, record] : records)
    if (!outdated(*record)) rest.Add(record);
  if (damaged || rest.Count() == records.Count()) return;
  GameActs itself;
  dropLink(path_);
  writeFile(path_, blockOf(rest));
}

// Empty for a block that no game could have written. Those behind it can be read all the same.
static std::string unpacked(std::string_view block) {
  constexpr uint64_t Longest = 256 << 20;  // tens of thousands of lives
  try {
    return SevenZipHelper::Unzip(block, 0, Longest);
  } catch (const std::runtime_error& e) { KLog::Err("some lives are lost: {0}", e.what()); }
  return {};
}

// Damage is logged, and ends the block.
BiographyFile::Records BiographyFile::livesIn(std::string_view block, bool& damaged) const {
  auto records = Records::make();
  const std::string text = unpacked(block);
  try {
    // A name may hold the separator, but not with a brace and a bare quotation mark behind it.
    const std::string opening = std::string(Separator) + "{\"";
    for (size_t at = text.find(opening), next; at != std::string::npos; at = next) {
      at += Separator.size();
      next = text.find(opening, at);
      if (auto record = fromJson<NpcBiographyData>(std::string_view(text).substr(at, next - at)))
        records[record->id] = record;
    }
  } catch (const Allowance::TooCostly&) { throw; } catch (const std::exception& e) {
    KLog::Err("{0} is damaged: {1}", path_, e.what());
    damaged = true;
  }
  return records;
}

// The last lives are read first: what a stranger has written down before them may be too dear.
BiographyFile::Records BiographyFile::read(bool* damaged) const {
  GameActs itself;
  std::optional<std::string> bytes;
  try {
    bytes = this->bytes();
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  if (!bytes) return nullptr;
  const auto blocks = blocksIn(*bytes);
  std::vector<Records> lives(blocks.size());
  bool isDamaged = bytes->find_first_not_of('\0', endOf(blocks, *bytes)) != std::string::npos;
  try {
    Allowance::use(path_, [&] {
      for (size_t i = blocks.size(); i-- > 0;) lives[i] = livesIn(blocks[i], isDamaged);
    });
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    isDamaged = true;
  }
  auto records = Records::make();
  for (auto& part : lives)
    for (auto& [id, life] : part) records[id] = life;
  if (damaged) *damaged = isDamaged;
  return records;
}

}  // namespace Tolvaran

#include "story/biographies/biography_file.inc"
