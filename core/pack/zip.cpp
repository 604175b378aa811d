/*
 * Packs files and folders into zip archives and unpacks them, through libzip. A Writer only
 * collects entries; the library reads the files and writes the archive in finish(), which must
 * come last. A Reader opens an archive held in memory, and unpackEntry finds the place of each
 * entry, charges its cost to the reader's room and has it unpacked. Failures travel as exceptions:
 * the operations that answer with a bool log them and give false, while GetZipStream and the tasks
 * throw.
 */
#include "core/pack/zip.h"

#include <unistd.h>
#include <zip.h>

#include <filesystem>
#include <fstream>

#include "core/files/file_io.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/text/unicode.h"
#include "core/time/async_operation.h"

namespace fs = std::filesystem;

namespace Tolvaran {
namespace {

constexpr int EntriesBetweenPauses = 10;

// The message belongs to the archive. ZipError copies it before unwinding discards the archive.
void check(bool ok, zip_t* archive) {
  if (!ok) throw ZipError(zip_strerror(archive));
}

// Files from another system can have names in an encoding that nobody knows.
zip_flags_t encodingOf(const std::string& name) {
  constexpr char32_t Broken = 0xFFFD;
  return toChars(name).find(Broken) == std::u32string::npos ? ZIP_FL_ENC_UTF_8 : ZIP_FL_ENC_GUESS;
}

int countOf(std::string_view mark, std::string_view bytes) {
  int count = 0;
  // Goes on behind each find, so finds don't overlap. The mark must not be empty, or the search
  // would stay where it is.
  for (size_t at = 0; (at = bytes.find(mark, at)) != bytes.npos; at += mark.size()) ++count;
  return count;
}

// The library compares the names of all files with one another, and reads their list again for each mark of an end that
// stands in the last bytes: a stranger's archive could take hours to open.
void refuseCostly(std::string_view bytes) {
  constexpr int MostFiles = 10000, MostEnds = 10;
  constexpr size_t LastBytes = 65577;
  // Counted in all the bytes, so the entries of an archive that is stored uncompressed inside this
  // one count too.
  if (countOf("PK\1\2", bytes) > MostFiles) throw ZipError("the archive holds too many files");
  if (countOf("PK\5\6", bytes.substr(bytes.size() - std::min(bytes.size(), LastBytes))) > MostEnds)
    throw ZipError("the archive has too many ends");
}

// Reads from bytes that it doesn't own or copy: the caller must keep them alive and unchanged for
// as long as the Reader lives.
class Reader {
 public:
  Reader(std::string_view bytes, const std::string& password) : packed_(bytes.size()) {
    refuseCostly(bytes);
    zip_error_t error{};
    zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
    archive_ = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    // An opened archive owns its source and frees it when discarded. After a failed opening the
    // source is still ours, and the destructor won't run for a constructor that throws.
    if (source && !archive_) zip_source_free(source);
    if (!archive_) throw ZipError(zip_error_strerror(&error));
    if (!password.empty()) zip_set_default_password(archive_, password.c_str());
  }
  ~Reader() { zip_discard(archive_); }
  Reader(const Reader&) = delete;

  int64_t count() const { return zip_get_num_entries(archive_, 0); }
  zip_stat_t entry(int64_t i) const {
    zip_stat_t stat{};
    // The name in the result points into the archive and lives no longer than it does.
    check(zip_stat_index(archive_, i, 0, &stat) == 0, archive_);
    return stat;
  }

  void unpack(int64_t i, const fs::path& target) {
    const uint64_t size = entry(i).comp_size;  // as the archive says: it may be any number
    // Two entries that each claim 600 of an archive's 1000 bytes: the first leaves 400, the second
    // is refused. The test comes before the subtraction because an unsigned number would wrap
    // around.
    if (size > packed_) throw ZipError("the archive's files share their bytes");
    packed_ -= size;
    makeFolders(target.parent_path());
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> from(zip_fopen_index(archive_, i, 0), zip_fclose);
    check(from != nullptr, archive_);
    // The old file goes first, so that nothing is written through a link or into a file that has
    // another name as well.
    fs::remove(writable(target));
    std::ofstream to(target, std::ios::binary);
    char block[65536];
    int64_t got;
    while ((got = zip_fread(from.get(), block, sizeof block)) > 0) {
      // Counts what really comes out, whatever size the archive states, and before the block is
      // written.
      spend(got);
      to.write(block, got);
    }
    // 0 is the end of the file; less than 0 is a failure, such as damaged data or a wrong
    // checksum.
    if (got < 0) throw ZipError(zip_file_strerror(from.get()));
    // Closing writes what is still buffered, so a full disk may show only now. The test has to
    // follow it.
    to.close();
    if (!to) throw ZipError("can't write " + target.string());
  }

  int64_t room = INT64_MAX;  // that its files may take
  // Using up the room exactly is allowed: 4096 less 4096 leaves 0, and one byte more throws.
  void spend(int64_t bytes) {
    if ((room -= bytes) < 0) throw ZipError("the archive holds more than it may");
  }

 private:
  zip_t* archive_ = nullptr;
  uint64_t packed_;  // bytes that no file has taken yet: thousands could stand for the same, each as dear as all
};

// Writes to a file or, without a file name, to memory. If finish() isn't reached, the destructor
// discards what was added and no archive is written.
class Writer {
 public:
  Writer(const std::string& file, std::string password, int level) : password_(std::move(password)), level_(level) {
    archive_ = zip_open(writable(file).c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!archive_) throw ZipError("can't write " + file);
  }
  Writer(std::string password, int level) : password_(std::move(password)), level_(level) {
    memory_ = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    archive_ = zip_open_from_source(memory_, ZIP_TRUNCATE, nullptr);
    // Closing the archive gives up its hold on the source. This second hold keeps the finished
    // bytes readable for bytes().
    zip_source_keep(memory_);
  }
  ~Writer() {
    if (archive_) zip_discard(archive_);
    if (memory_) zip_source_free(memory_);
  }
  Writer(const Writer&) = delete;

  void addFolder(const std::string& name) {
    // A second folder of the same name is an error, whereas a second file replaces the first.
    check(zip_dir_add(archive_, name.c_str(), encodingOf(name)) >= 0, archive_);
  }
  // The file is read when the archive is finished. False when it can't be.
  bool addFile(const std::string& name, const std::string& path) {
    // Asked now, since a file that fails only in finish() would take the whole archive with it.
    if (!isFile(path) || access(path.c_str(), R_OK) != 0) return false;
    zip_source_t* source = zip_source_file(archive_, readable(path).c_str(), 0, -1);
    check(source != nullptr, archive_);
    // The archive owns the source only if this succeeds; otherwise it must be freed before check()
    // throws. Of two files with the same name the later one stays.
    int64_t index = zip_file_add(archive_, name.c_str(), source, ZIP_FL_OVERWRITE | encodingOf(name));
    if (index < 0) zip_source_free(source);
    check(index >= 0, archive_);
    zip_set_file_compression(archive_, index, level_ > 0 ? ZIP_CM_DEFLATE : ZIP_CM_STORE, level_);
    if (!password_.empty())
      check(zip_file_set_encryption(archive_, index, ZIP_EM_TRAD_PKWARE, password_.c_str()) == 0, archive_);
    return true;
  }
  // All of a folder with its sub-folders; false when something is missing from it.
  bool addTree(const fs::path& folder, const std::string& name) {
    bool complete = true;
    addFolder(name + "/");
    for (const auto& entry : fs::directory_iterator(folder)) {
      std::string inner = name + "/" + entry.path().filename().string();
      // With &= the right side runs even after a failure, so one unreadable file doesn't keep the
      // others out.
      complete &= isFolder(entry.path()) ? addTree(entry.path(), inner) : addFile(inner, entry.path());
    }
    return complete;
  }
  void finish(const std::function<void(double)>& progress = {}) {
    if (progress) {
      // The library takes a plain function and a pointer, so the lambda captures nothing and gets
      // `progress` as its state. It is called during zip_close, while the reference is still
      // valid.
      auto tell = [](zip_t*, double part, void* to) { (*static_cast<const std::function<void(double)>*>(to))(part); };
      zip_register_progress_callback_with_state(archive_, 0.001, tell, nullptr,
                                                const_cast<std::function<void(double)>*>(&progress));
    }
    // Success frees the archive, hence the null below. After a failure it still exists, for the
    // message here and for the destructor to discard.
    check(zip_close(archive_) == 0, archive_);
    archive_ = nullptr;
  }
  // Only for a Writer to memory, and only after finish(): until then the source holds no archive.
  std::string bytes() {
    zip_stat_t stat{};
    zip_source_stat(memory_, &stat);
    std::string bytes(stat.size, 0);
    zip_source_open(memory_);
    int64_t got = zip_source_read(memory_, bytes.data(), bytes.size());
    zip_source_close(memory_);
    if (got != int64_t(bytes.size())) throw ZipError("the archive can't be read back");
    return bytes;
  }

 private:
  std::string password_;
  int level_;
  zip_t* archive_ = nullptr;
  zip_source_t* memory_ = nullptr;
};

// A few bytes can name thousands of folders, one within the other.
constexpr int Deepest = 32;

// Where an entry belongs; nothing for a name that leads out of the folder, or too far into it.
std::optional<fs::path> placeOf(const fs::path& folder, std::string name) {
  // Comes first, so that "a\..\b" falls into parts and its ".." is found.
  std::replace(name.begin(), name.end(), '\\', '/');
  fs::path path(name);
  // An absolute path must be refused because joining it to the folder would drop the folder.
  bool leadsOut = path.empty() || path.is_absolute() || std::find(path.begin(), path.end(), "..") != path.end();
  // "a/b/c.txt" has three parts. A slash at the end adds an empty one, so "a/" has two.
  const bool isTooDeep = std::ranges::distance(path) > Deepest;
  return leadsOut || isTooDeep ? std::nullopt : std::optional(folder / path);
}

// Whether an entry was a file that had to be written.
void unpackEntry(Reader& archive, int64_t i, const fs::path& folder, const ZipHelper::Changes* changes) {
  std::string name = archive.entry(i).name;
  auto target = placeOf(folder, name);
  // Such an entry is passed over, and the rest of the archive is still unpacked.
  if (!target) return;
  // Each part of the path costs a block, even for an empty file: "a/b/c.txt" costs three. Entries
  // that the changes leave out pay as well.
  archive.spend(DiskBlock * std::ranges::distance(target->lexically_relative(folder)));
  if (name.ends_with('/') || name.ends_with('\\')) {
    makeFolders(*target);
    return;
  }
  if (changes) {
    // The name is looked up as the archive spells it. Files that are not in the map, or removed
    // (2), are left out; folders were already made above.
    auto change = changes->find(name);
    if (change == changes->end() || change->second == 2) return;
  }
  archive.unpack(i, *target);
}

// Turns an exception into a logged false. Files that were unpacked before it stay on the disk.
template <class Work>
bool succeeds(Work work) {
  try {
    return work();
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    return false;
  }
}

std::string lastName(const std::string& path) {
  fs::path p(path);
  // A path that ends in a slash has no file name, so "/a/b/" and "/a/b" both give "b".
  return (p.has_filename() ? p.filename() : p.parent_path().filename()).string();
}

}  // namespace

// With the parent name "x", the folder "/a/b" is stored as "x/b". False can also mean that the
// archive was written but lacks files that couldn't be read.
bool ZipHelper::ZipDirectory(const std::string& folder, const std::string& archive, const std::string& password,
                             int level, const std::string& parentName) {
  return isFolder(folder) && succeeds([&] {
           Writer writer(archive, password, level);
           bool complete =
               writer.addTree(folder, parentName.empty() ? lastName(folder) : parentName + "/" + lastName(folder));
           writer.finish();
           return complete;
         });
}

bool ZipHelper::ZipNoTopDirectory(const std::string& folder, const std::string& archive, const std::string& password,
                                  int level) {
  return isFolder(folder) && succeeds([&] {
           Writer writer(archive, password, level);
           bool complete = true;
           for (const auto& entry : fs::directory_iterator(folder)) {
             // Each sub-folder stands at the top of the archive under its own name.
             if (isFolder(entry.path())) complete &= writer.addTree(entry.path(), entry.path().filename());
           }
           writer.finish();
           return complete;
         });
}

bool ZipHelper::ZipFile(const std::string& file, const std::string& archive, const std::string& password, int level) {
  return succeeds([&] {
    Writer writer(archive, password, level);
    // Returns before finish(), so a file that can't be read leaves no new archive.
    if (!writer.addFile(lastName(file), file)) return false;
    writer.finish();
    return true;
  });
}

bool ZipHelper::Zip(const std::string& path, const std::string& archive, const std::string& password) {
  // A path that is neither goes to ZipFile, where addFile refuses it.
  return isFolder(path) ? ZipDirectory(path, archive, password) : ZipFile(path, archive, password);
}

bool ZipHelper::UnZip(const std::string& archive, const std::string& folder, const std::string& password,
                      int64_t most) {
  return isFile(archive) && succeeds([&] {
           // Declared before the reader, which reads from it, and so destroyed after it.
           const std::string bytes = readFile(archive).value_or("");
           Reader reader(bytes, password);
           reader.room = most;
           makeFolders(folder);
           for (int64_t i = 0; i < reader.count(); ++i) unpackEntry(reader, i, folder, nullptr);
           return true;
         });
}

std::optional<std::string> ZipHelper::GetZipStream(const std::vector<std::string>& files, const std::string& password,
                                                   int level) {
  if (files.empty()) return std::nullopt;
  Writer writer(password, level);
  for (const std::string& file : files) writer.addFile(lastName(file), file);
  writer.finish();
  return writer.bytes();
}

Task<> ZipHelper::IZipFiles(std::vector<std::string> files, std::string archive, std::string password, int level,
                            FileDone progress) {
  // Holds places in `files`, so that progress speaks of the caller's list: if the second of three
  // is missing, this is 0 and 2, and the last file is reported as 3 of 3.
  std::vector<int> packed;  // which of the files are there
  for (int i = 0; i < int(files.size()); ++i) {
    if (isFile(files[i])) packed.push_back(i);
  }
  if (files.empty()) co_return;

  // Atomic because the packing sets it while the loop below reads it.
  std::atomic<double> part = 0;
  WaitForAsyncOperation<bool> packing([&](const std::stop_token&) {
    Writer writer(archive, password, level);
    for (int i : packed) writer.addFile(lastName(files[i]), files[i]);
    writer.finish([&](double done) { part = done; });
    return true;
  });
  bool waiting = true;
  while (waiting) {
    co_await FixedStep();
    waiting = packing.keepWaiting();
    if (!progress || packed.empty()) continue;
    // Takes each file as an equal share. With four files and a part of 0.625, done is 2.5: the
    // third file, half packed.
    double done = waiting ? part * packed.size() : packed.size();
    // At the end done equals the number of files. The limit keeps `at` on the last one, which is
    // then reported with its full size.
    int at = std::min(int(done), int(packed.size()) - 1);
    int64_t size = int64_t(fs::file_size(files[packed[at]]));
    progress(packed[at] + 1, int(files.size()), int64_t((done - at) * size), size);
  }
  if (!packing.Success()) throw ZipError("can't write " + archive);
}

// The archive is taken by value, so the bytes that the reader looks into live as long as the task,
// across its pauses.
Task<> ZipHelper::UnZip(std::string archive, std::string folder, std::string password, std::optional<Changes> changes,
                        BytesDone progress, int64_t most) {
  Reader reader(std::string_view(archive), password);
  reader.room = most;
  int64_t done = 0;
  for (int64_t i = 0; i < reader.count(); ++i) {
    if (progress) progress(done, int64_t(archive.size()));
    // Pauses before entries 10, 20, 30 and so on, but not before the first.
    if (i > 0 && i % EntriesBetweenPauses == 0) co_await RealSeconds(0.01);
    unpackEntry(reader, i, folder, changes ? &*changes : nullptr);
    // Counts packed bytes, also of entries that were left out. The archive's own headers aren't
    // among them, so progress needn't reach the full size.
    done += int64_t(reader.entry(i).comp_size);
  }
}

}  // namespace Tolvaran
