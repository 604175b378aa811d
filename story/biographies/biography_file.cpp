#include "story/biographies/biography_file.h"

#include <filesystem>
#include <ranges>

#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/text/unicode.h"
#include "game/game_watch.h"
#include "save/save_mgr.h"
#include "save/seven_zip_helper.h"
#include "save/slot_saves.h"

namespace Tolvaran {

namespace fs = std::filesystem;
using SevenZip::SevenZipHelper;

static constexpr size_t HeadBytes = 1024;
static constexpr int64_t MostBytes = 64 << 20;
static constexpr uint64_t MostText = 64 << 20;  // of all blocks, unpacked: ten thousand lives
static constexpr std::string_view Separator = "[qmNpcBiography]";
// A name may hold the separator, but not with a brace and a bare quotation mark behind it.
static constexpr std::string_view Opening = "[qmNpcBiography]{\"";

BiographyFile::BiographyFile(const Str& save) : path_(SlotSaves::livesOf(SaveMgr::fileOf(save).str()).string()) {}

bool BiographyFile::exists() const { return isThere(path_); }

// A slot from elsewhere can hold a link in its place.
static void dropLink(const fs::path& file) {
  std::error_code none;
  if (fs::is_symlink(file, none)) fs::remove(fs::path(writable(file.parent_path().string())) / file.filename());
}

// Throws when there is a file that can't be read now, or is too long: who goes on to write would lose it.
std::optional<std::string> BiographyFile::bytes() const {
  if (fs::symlink_status(path_).type() != fs::file_type::regular) return std::nullopt;
  return readFile(path_, MostBytes);
}

List<Str> BiographyFile::findAll() {
  GameActs itself;
  std::vector<std::pair<fs::file_time_type, std::string>> found;
  std::error_code missing;
  // Deeper down lie the slots of other accounts, and the player's own copies.
  for (int64_t slot : SaveMgr::slots()) {
    for (auto& entry : entriesIn(SaveMgr::slotFolder(slot).str())) {
      const fs::path save = entry.path();
      if (save.extension() != ".save") continue;
      if (const fs::path lives = SlotSaves::livesOf(save); isThere(lives))
        found.emplace_back(fs::last_write_time(lives, missing), std::to_string(slot) + "/" + save.stem().string());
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

static void shorten(Str& text, size_t most) {
  if (const auto first = firstChars(text, most); first.size() < text.size()) text = std::string(first) + "…";
}

static void shorten(NpcBiographyData& life, size_t most) {
  for (Str* text : {&life.name, &life.race, &life.gong, &life.level, &life.title}) shorten(*text, most);
  for (auto list : {&life.backstory, &life.feastrlist, &life.events}) {
    list->RemoveAll([most, i = size_t(0)](auto&) mutable { return i++ >= most; });
    for (auto& part : *list)
      if (part) shorten(part->name, most), shorten(part->des, most);
  }
}

// The longest texts end early.
void BiographyFile::shorten(NpcBiographyData& life, size_t longest) {
  const auto isTooLong = [&] { return toJson(&life).size() > longest; };
  if (life.npcrolepaint.size() > longest / 10 && isTooLong()) life.npcrolepaint = {};
  for (size_t most = longest / 2; most > 0 && isTooLong(); most /= 2) Tolvaran::shorten(life, most);
}

std::string BiographyFile::textOf(NpcBiographyData& life) { return std::string(Separator) + toJson(&life); }

static std::string textOf(const List<Ref<NpcBiographyData>>& records) {
  std::string text;
  for (auto& record : records) text += BiographyFile::textOf(*record);
  return text;
}

// Mods can let thousands die, with long lives. All have the same share, so that nobody else's is lost for theirs.
static std::string textWithin(uint64_t room, const List<Ref<NpcBiographyData>>& records) {
  std::string text;
  const uint64_t share = room / std::max(1, records.Count());
  for (auto& record : records) {
    BiographyFile::shorten(*record, share - std::min<uint64_t>(share, Separator.size()));
    const std::string life = BiographyFile::textOf(*record);
    if (text.size() + life.size() <= room) text += life;
  }
  return text;
}

std::string BiographyFile::blockOf(std::string_view text, bool isNoted, bool isOfPeople) {
  if (text.empty()) return {};
  const std::string body = SevenZipHelper::Zip(text);
  auto head = make<NBHead>();
  head->isNoted = isNoted;
  head->isOfPeople = isOfPeople;
  head->count = int64_t(body.size());
  head->v = GameWatch::get_VersionText();
  std::string block = AES::Encrypt(Str(toJson(head)).sv(), KeySettings::current().SaveHead);
  block.resize(HeadBytes);
  return block + body;
}

std::vector<BiographyFile::Block> BiographyFile::blocksIn(std::string_view bytes) const {
  std::vector<Block> blocks;
  std::optional<size_t> noted[2];  // the game writes one of each kind, and reads no more
  size_t at = 0;
  try {
    while (at < bytes.size() && bytes[at] != '\0') {
      const std::string_view rest = bytes.substr(at), cipher = rest.substr(0, std::min(rest.find('\0'), HeadBytes));
      auto head = KeySettings::withEither(
          [&] { return fromJson<NBHead>(AES::Decrypt2Str(cipher, KeySettings::current().SaveHead)); });
      if (!head || rest.size() < HeadBytes || head->count <= 0 || uint64_t(head->count) > rest.size() - HeadBytes)
        throw std::runtime_error("a block is longer than the file");
      const size_t length = HeadBytes + size_t(head->count);
      const Block block{rest.substr(0, length), rest.substr(HeadBytes, length - HeadBytes), head};
      auto& former = noted[head->isOfPeople];
      if (head->isNoted && former) {
        blocks[*former] = block;
      } else {
        if (head->isNoted) former = blocks.size();
        blocks.push_back(block);
      }
      at += length;
    }
  } catch (const std::exception& e) { KLog::Err("{0} is damaged at byte {1}: {2}", path_, int64_t(at), e.what()); }
  return blocks;
}

// Empty for a block that no game could have written. Those behind it can be read all the same.
static std::string unpacked(std::string_view block, uint64_t longest) {
  try {
    return SevenZipHelper::Unzip(block, 0, longest);
  } catch (const std::runtime_error& e) { KLog::Err("some lives are lost: {0}", e.what()); }
  return {};
}

// The new blocks replace what could never be read.
void BiographyFile::append(const List<Ref<NpcBiographyData>>& records, const AllNoted& noted) const {
  GameActs itself;
  dropLink(path_);
  const std::string before = bytes().value_or("");
  const auto blocks = blocksIn(before);
  std::string after;
  uint64_t left = MostText;
  for (auto& block : blocks) {
    left -= std::min(left, SevenZipHelper::lengthOf(block.body));
    if (!block.head->isNoted) after += block.whole;
  }
  constexpr uint64_t Part = 16;  // there is always some for the next save
  after += blockOf(textWithin(std::max<uint64_t>(left / Part, Longest), records));
  for (const bool ofPeople : {true, false}) {  // so that a stranger finds his place taken
    NotedLives lives;
    std::string_view whole;
    bool isOther = !noted[ofPeople].empty();
    for (auto& block : blocks) {
      if (!block.head->isNoted || block.head->isOfPeople != ofPeople) continue;
      bool damaged = false;
      uint64_t room = MostText;
      const auto known = livesIn(block, damaged, room);
      isOther |= known.Count() > int(NotedLives::MostLives);
      for (auto& [id, life] : known) lives.add(*life);
      whole = block.whole;
    }
    // The later one counts, also of somebody who was a stranger before.
    for (auto& record : records) isOther |= lives.remove(*record);
    if (!ofPeople) isOther |= lives.remove(noted[true]);
    lives.takeOver(noted[ofPeople]);
    after += isOther ? blockOf(lives.text(), true, ofPeople) : whole;
  }
  if (after.size() > size_t(MostBytes)) throw std::runtime_error("nobody could read so many lives");
  writeFile(path_, after);
}

// The last ones are read first: what a stranger has written down before them may be too dear.
void BiographyFile::readLives(std::vector<Block>& blocks) const {
  try {
    Allowance::use(path_, [&] {
      uint64_t room = MostText;
      for (auto& block : blocks | std::views::reverse) {
        bool damaged = false;
        block.lives = livesIn(block, damaged, room);
        block.isWhole = !damaged;
      }
    });
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

// A script can tell another end of somebody, but not put a stranger in his place.
BiographyFile::Records BiographyFile::shownOf(const std::vector<Block>& blocks) {
  auto all = Records::make();
  for (auto& block : blocks)
    for (auto& [id, life] : block.lives) {
      const Ref known = all.get(id);
      const bool isHis = !known || !block.head->isNoted || known->seed == life->seed;
      if (isHis && !life->isBack) all[id] = life;
    }
  return all;
}

// Blocks without such lives stay as they are, as do damaged ones.
BiographyFile::Records BiographyFile::hide(const std::function<bool(NpcBiographyData&)>& isBack) const {
  GameActs itself;
  const auto before = bytes();
  if (!before) return nullptr;
  auto blocks = blocksIn(*before);
  readLives(blocks);
  std::string after;
  bool isAny = false;
  try {
    Allowance::use(path_, [&] {
      for (auto& block : blocks) {
        const auto lives = block.isWhole ? block.lives.Values() : nullptr;
        bool isOther = false;
        for (auto& life : lives) {
          const bool wasBack = std::exchange(life->isBack, isBack(*life));
          isOther |= life->isBack != wasBack;
        }
        after += isOther ? blockOf(Tolvaran::textOf(lives), block.head->isNoted, block.head->isOfPeople) : block.whole;
        isAny |= isOther;
      }
    });
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    isAny = false;  // the file stays as it is
  }
  if (isAny) {
    dropLink(path_);
    writeFile(path_, after);
  }
  return shownOf(blocks);
}

// Damage is logged, and ends the block.
BiographyFile::Records BiographyFile::livesIn(const Block& block, bool& damaged, uint64_t& room) const {
  auto records = Records::make();
  const std::string text = unpacked(block.body, block.head->isNoted ? std::min(room, NotedLives::MostBytes) : room);
  room -= text.size();
  try {
    for (size_t at = text.find(Opening), next; at != std::string::npos; at = next) {
      at += Separator.size();
      next = text.find(Opening, at);
      if (auto record = fromJson<NpcBiographyData>(std::string_view(text).substr(at, next - at)))
        records[record->id] = record;
    }
  } catch (const Allowance::TooCostly&) { throw; } catch (const std::exception& e) {
    KLog::Err("{0} is damaged: {1}", path_, e.what());
    damaged = true;
  }
  return records;
}

BiographyFile::Records BiographyFile::read(bool* damaged) const {
  GameActs itself;
  std::optional<std::string> bytes;
  try {
    bytes = this->bytes();
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  if (!bytes) return nullptr;
  auto blocks = blocksIn(*bytes);
  readLives(blocks);
  size_t end = 0;
  for (auto& block : blocks) end += block.whole.size();
  if (damaged)
    *damaged =
        bytes->find_first_not_of('\0', end) != std::string::npos || !std::ranges::all_of(blocks, &Block::isWhole);
  return shownOf(blocks);
}

}  // namespace Tolvaran

#include "story/biographies/biography_file.inc"
