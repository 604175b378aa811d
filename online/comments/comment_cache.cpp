// The player's own comments last from run to run until the service has sent them back.
#include <filesystem>

#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/files/file_util.h"
#include "core/files/record_file.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "online/comments/comment_mgr.h"

namespace Tolvaran {

namespace {

std::string cacheFile() {
  constexpr const char* Name = "/QM.CM.cache";
  std::string folder = GFileUtil::GetSaveFolder(), file = folder + "/scm" + Name;
  std::error_code ignored;  // there is none where it once was
  // An old file is moved only if there is none in the new place, so it can't replace newer
  // comments.
  if (!isThere(file) && isThere(folder + Name)) {
    std::filesystem::create_directories(folder + "/scm", ignored);
    std::filesystem::rename(folder + Name, file, ignored);
  }
  return file;
}

// Each cache becomes one line. Load() splits the file at line breaks, so the encrypted text must
// not contain any.
std::string lineOf(CommentCache& cache) {
  JsonWriter out;
  ObjectWriter(out).value(typeOf<CommentCache>, &cache);
  return AES::Encrypt(out.str(), KeySettings::current().Comments);
}

void readLine(std::string_view line, CommentCache& cache) {
  if (line.empty()) return;
  KeySettings::withEither([&] {
    std::string json = AES::Decrypt2Str(line, KeySettings::current().Comments);
    JsonReader in(json, "the known comments");
    // Reads into a cache of its own, so that a line that throws halfway leaves the caller's as it
    // was. An empty line isn't damage, and changes nothing.
    CommentCache read;
    ObjectReader(in).value(typeOf<CommentCache>, &read);
    in.finish();
    if (read) cache = read;
  });
}

// Drops comments whose access is set, and then topics left empty, so that Save() can see when
// nothing remains. It works on the live caches, not on copies. The loops run over Keys(), as
// entries are removed meanwhile.
void keepOwn(CommentCache& cache) {
  for (auto& topic : cache.Keys()) {
    auto& comments = cache[topic];
    for (auto& id : comments.Keys())
      if (!comments[id] || comments[id]->access) comments.Remove(id);
    if (comments.empty()) cache.Remove(topic);
  }
}

// What another machine keeps since then, if the player keeps his folders in step.
void joinOthers(const std::string& file) {
  const auto change = RecordFile::changeByOthers(file);
  if (!change) return;
  auto before = splitText(change->before, "\n"), now = splitText(change->now, "\n");
  // Missing lines become empty ones, which readLine() passes over.
  before.resize(2), now.resize(2);
  CommentCache* caches[] = {&CommentMgr::CommentCacheForGetOfLike, &CommentMgr::CommentCacheForGetOfTime};
  // Each line has its own try, so one that can't be read doesn't hold up the other.
  for (int i = 0; i < 2; ++i) try {
      CommentCache former = CommentCache::make(), present = CommentCache::make();
      readLine(before[i], former);
      readLine(now[i], present);
      for (auto& [topic, comments] : present)
        for (auto& [id, comment] : comments) {
          CommentTable& own = (*caches[i])[topic];
          if (!own) own = CommentTable::make();
          // Only what is new in the file is taken. If id 7 was there before and is gone here, it
          // has been dropped on purpose and stays away; id 9, found only in the present file, is
          // added.
          if (!former.get(topic).ContainsKey(id) && !own.ContainsKey(id)) own[id] = comment;
        }
    } catch (const std::exception& e) { KLog::Warn("{0}: {1}", file, e.what()); }
}

}  // namespace

// Before it is known who plays, there is nothing to keep. Comments that couldn't be read stay as they are.
static bool known = false;

void CommentMgr::Load() {
  GameActs itself;
  std::string file = cacheFile();
  std::optional<std::string> text;
  // Stays false if reading throws, so Save() can't overwrite a file that is there but couldn't be
  // read. A file that doesn't exist is no failure.
  known = false;
  try {
    text = RecordFile::read(file);
    known = true;
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  if (!text) return;
  auto lines = splitText(*text, "\n");
  lines.resize(2);
  bool damaged = false;
  // The order is that of Save(): likes first, then time. A damaged line doesn't cost the other
  // one.
  for (auto [line, cache] : {std::pair(lines[0], &CommentCacheForGetOfLike), {lines[1], &CommentCacheForGetOfTime}}) {
    try {
      readLine(line, *cache);
    } catch (const std::exception& e) {
      KLog::Warn("{0}: {1}", file, e.what());
      damaged = true;
    }
  }
  if (!damaged) return;
  // The damaged file is kept aside, and saving goes on with what could be read, unless keys are
  // lacking.
  RecordFile::putAside(file);
  known = !RecordFile::lacksKeys;
}

void CommentMgr::Save() {
  GameActs itself;
  if (!known) return;
  try {
    std::string file = cacheFile();
    // Must come before keepOwn(), which also filters what was joined and clears away empty topics,
    // and before the file is written anew.
    joinOthers(file);
    keepOwn(CommentCacheForGetOfLike);
    keepOwn(CommentCacheForGetOfTime);
    if (CommentCacheForGetOfLike.empty() && CommentCacheForGetOfTime.empty()) return RecordFile::remove(file);
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    RecordFile::write(file, lineOf(CommentCacheForGetOfLike) + "\n" + lineOf(CommentCacheForGetOfTime) + "\n");
  } catch (const std::exception& e) { KLog::Err("the known comments: {0}", e.what()); }
}

Ref<CommentNetworkDataForGet> CommentMgr::GenFakeCommentNetworkData(const Str& msgID, const Str& msg,
                                                                    const Str& timestamp) {
  auto comment = make<CommentNetworkDataForGet>();
  comment->id = msgID;
  comment->user_id = get_UserKey();
  comment->user_name = get_UserName();
  // The topic is the one current at the time of the call, not one that the caller names.
  comment->msg_type = currentCommentName_;
  comment->msg = msg;
  comment->addtime = timestamp;
  return comment;
}

// A modified comment keeps its likes, and gets a new id.
void CommentMgr::remember(CommentList& list, CommentNetworkDataForGet* own, const Str& replaced) {
  // What isn't asked for yet comes into the same table.
  CommentTable& known = list.shown ? list.shown : list.cache[currentCommentName_];
  // A reference, so the new table lands in the list itself. The name hides the file's flag known.
  if (!known) known = CommentTable::make();
  // The old object is changed in place and filed under its new id: with replaced "5" and a new id
  // "9", entry "5" goes and "9" has its likes. With access false, keepOwn() lets it stay.
  if (Ref old = known.get(replaced).get()) {
    old->id = own->id;
    old->msg = own->msg;
    old->addtime = own->addtime;
    old->access = false;
    known.Remove(replaced);
    known[old->id] = old;
    return;
  }
  // A replaced comment that isn't in this table is not added as a new one, and an id already there
  // keeps its entry.
  if (!replaced.empty() || known.ContainsKey(own->id)) return;
  known[own->id] = own;
  list.count = -1;
}

}  // namespace Tolvaran
