/*
 * Turns relative names into paths in the player's folder or the shipped one, and reads, decrypts,
 * hashes and changes files there. InitPath must come before anything that asks for the data
 * folder, since DataFolder asserts that it is set. The folders and the account's save ID are
 * shared by the whole process and have no lock here. ReadTXT builds on ReadBytes, which builds on
 * FindFile. GFileUtil lets errors through as exceptions, whereas FileTools turns those of its file
 * operations into text.
 */
#include "core/files/file_util.h"

#include <fstream>

#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/unread_files.h"
#include "core/files/write_fence.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"

namespace fs = std::filesystem;

namespace Tolvaran {
namespace {

constexpr size_t MarkSize = 10;  // an encrypted text begins with ten zero bytes

std::string dataFolder, shippedFolder;
std::string playerSaveID;

// The id is part of the password, so a text encrypted for one account can't be decrypted with the
// id of another. Changing the head or tail makes older texts unreadable as well.
std::string accountPassword(std::string_view id) {
  const KeySettings& keys = KeySettings::current();
  return keys.AccountHead + std::string(id) + keys.AccountTail;
}

}  // namespace

void GFileUtil::InitPath(std::string data, std::string shipped) {
  dataFolder = std::move(data);
  shippedFolder = std::move(shipped);
}

const std::string& GFileUtil::DataFolder() {
  GException::G_Assert(!dataFolder.empty(), "the data folder isn't known yet");
  return dataFolder;
}

std::string GFileUtil::LocateFile(std::string_view path) { return Join(DataFolder(), path); }

std::string GFileUtil::FindFile(std::string_view path) {
  std::string own = LocateFile(path);
  if (shippedFolder.empty()) return own;
  // A folder of the player's, such as that of a mod in the wrong place, doesn't hide what the game has in its own.
  std::string shipped = Join(shippedFolder, path);
  // When neither exists, the shipped path comes back, so a result doesn't prove that there is a
  // file.
  return isThere(own) && !isFolder(shipped) ? own : shipped;
}

// The folders of the machine keep their names: a home can be called "CORP\anna".
std::string GFileUtil::forwardSlashes(std::string_view path) {
  std::string text(path);
  // Length of the longest of the two folders that the path begins with; backslashes are replaced
  // only after it. With the data folder "/home/CORP\anna", the path "/home/CORP\anna\saves"
  // becomes "/home/CORP\anna/saves".
  size_t ours = 0;
  for (auto folder : {&dataFolder, &shippedFolder})
    if (path.starts_with(*folder)) ours = std::max(ours, folder->size());
  std::replace(text.begin() + std::ptrdiff_t(ours), text.end(), '\\', '/');
  return text;
}

// Leaves one slash at the seam: "a" and "b", "a/" and "b", and "a/" and "/b" all give "a/b". An
// empty part still adds a slash to "a".
void GFileUtil::append(std::string& path, std::string_view more) {
  std::string part = forwardSlashes(more);
  if (path.ends_with('/')) {
    if (part.starts_with('/')) part.erase(0, 1);
  } else if (!part.starts_with('/')) {
    path += '/';
  }
  path += part;
}

void GFileUtil::SetPlayerSaveID(std::string id) { playerSaveID = std::move(id); }

std::string GFileUtil::GetSaveFolder() {
  return LocateFile(playerSaveID.empty() ? "saves" : "saves/" + playerSaveID + "/");
}

std::string GFileUtil::GetFilePathInSave(std::string_view name, std::string_view extension) {
  return Join(GetSaveFolder(), formatText("{0}.{1}", name, extension));
}

std::optional<std::string> GFileUtil::ReadBytes(std::string_view file, bool fullPath) {
  if (fullPath) return readFile(std::string(file));
  try {
    return readFile(FindFile(file));
  } catch (const std::system_error& e) {
    // A player's file that exists but can't be read is noted and the shipped one is read instead.
    // Scripts get the error, and so does everybody when there is no shipped folder.
    if (shippedFolder.empty() || ScriptActs::now()) throw;
    UnreadFiles::note(e.what());
  }
  return readFile(Join(shippedFolder, file));  // in the place of the player's own
}

bool GFileUtil::IsEncrypt(std::string_view head) {
  return head.size() == MarkSize && head.find_first_not_of('\0') == head.npos;
}

std::optional<std::string> GFileUtil::ReadTXT(std::string_view file, bool fullPath) {
  auto bytes = ReadBytes(file, fullPath);
  // Stands before the test for a missing file, so a script gets this error for a name that isn't
  // read as text, whether or not the file exists.
  if (ScriptActs::now() && !isReadAsText(file))
    throw std::system_error(std::make_error_code(std::errc::permission_denied), std::string(file) + " is no text");
  if (!bytes || bytes->empty()) return std::nullopt;
  std::string head = bytes->substr(0, MarkSize);
  // Filled up with zeros so that IsEncrypt gets its full ten bytes. "abc" stays plain because of
  // its letters, while a file of three zero bytes counts as encrypted with an empty cipher.
  head.resize(MarkSize, 0);
  if (!IsEncrypt(head)) {
    if (ScriptActs::now()) *bytes = replaceAll(std::move(*bytes), "\r\n", "\n");  // nobody notices when these change
    return bytes->starts_with("\xEF\xBB\xBF") ? bytes->substr(3) : std::move(bytes);
  }
  std::string_view cipher = bytes->size() > MarkSize ? std::string_view(*bytes).substr(MarkSize) : std::string_view();
  return std::string(withoutMark(AES::DecryptBytes2Str(cipher, KeySettings::current().TextFilePassword)));
}

TextEncoding GFileUtil::GetFileEncoding(std::string_view bytes) {
  if (bytes.size() >= 3 && bytes.starts_with("\xFF\xFE")) return TextEncoding::UTF16LittleEndian;
  if (bytes.size() >= 3 && bytes.starts_with("\xFE\xFF")) return TextEncoding::UTF16BigEndian;
  return TextEncoding::UTF8;
}

std::string GFileUtil::decode(std::string_view bytes, TextEncoding encoding) {
  if (encoding == TextEncoding::UTF8) return std::string(withoutMark(bytes));
  // Offset of the high byte within each pair. In little endian, the bytes 41 00 give 0x0041, the
  // letter A. An odd byte at the end is dropped.
  int high = encoding == TextEncoding::UTF16BigEndian ? 0 : 1;
  std::u16string units;
  for (size_t i = 0; i + 1 < bytes.size(); i += 2)
    units += char16_t(uint8_t(bytes[i + high]) << 8 | uint8_t(bytes[i + 1 - high]));
  return std::string(withoutMark(fromUtf16(units)));
}

// Acts on the files of a folder before going into its subfolders, both in sorted order. Where
// `enter` says no, the whole branch is skipped. The entries are collected first, so `act` may
// delete or add files without disturbing the listing.
void GFileUtil::ForeachFiles(const fs::path& folder, const Folders& enter, const Files& act) {
  if (!enter(folder)) return;
  std::vector<fs::path> entries, inner;
  for (const auto& entry : entriesIn(folder)) entries.push_back(entry.path());
  std::sort(entries.begin(), entries.end());  // the same everywhere
  for (const auto& path : entries) {
    if (isFolder(path)) {
      inner.push_back(path);
    } else {
      act(path);
    }
  }
  for (const auto& path : inner) ForeachFiles(path, enter, act);
}

std::string GFileUtil::GetFileHash(const std::string& path) {
  std::ifstream file(readable(path), std::ios::binary);
  if (!file) throw std::system_error(errno, std::generic_category(), path);
  Md5Stream digest;
  std::string block(16384, 0);
  while (file.read(block.data(), block.size()) || file.gcount() > 0) digest.add({block.data(), size_t(file.gcount())});
  return shortHex(digest.finish());
}

// Empty content stays empty in both directions, so nothing is encrypted for it and DecryptContent
// doesn't fail on it.
std::string GFileUtil::EncryptContent(std::string_view content, std::string_view id) {
  return content.empty() ? std::string() : AES::Encrypt(content, accountPassword(id));
}

std::string GFileUtil::DecryptContent(std::string_view content, std::string_view id) {
  return content.empty() ? std::string() : AES::Decrypt2Str(content, accountPassword(id));
}

namespace {
// Runs the action and gives an empty text for success, or "Fail:" and the message of the
// exception.
template <class Action>
std::string answer(Action action) {
  try {
    action();
    return {};
  } catch (const std::exception& e) { return std::string("Fail:") + e.what(); }
}
}  // namespace

std::string FileTools::Write(std::string_view text, const std::string& folder, const std::string& name) {
  return answer([&] {
    makeFolders(folder);
    // The UTF-8 mark in front is taken off again by ReadTXT. An existing file of that name is
    // replaced.
    writeFile(folder + "/" + name, "\xEF\xBB\xBF" + std::string(text));
  });
}

std::string FileTools::DeleDirectory(const std::string& path, const std::vector<std::string>& files) {
  if (std::error_code unreadable; !fs::is_directory(path, unreadable)) return "No exists " + path;
  return answer([&] {
    // A file that is already gone is no error. Any other failure ends the loop, and the files
    // before it stay deleted.
    for (auto& file : files) fs::remove(removable(path + "/" + file));
    std::error_code isKept;
    // Removing a folder that still holds something fails, and the error code swallows that, so the
    // answer is still success.
    fs::remove(path, isKept);
  });
}

std::string FileTools::DeleFile(std::string path) {
  // Takes out one slash at a time until no pair is left: "a///b" becomes "a//b", then "a/b".
  for (size_t at; (at = path.find("//")) != path.npos;) path.erase(at, 1);
  if (std::error_code unreadable; !fs::is_regular_file(path, unreadable)) return "No exists :" + path;
  return answer([&] { fs::remove(removable(path)); });
}

std::string FileTools::CopyFile(const std::string& path, const std::string& target) {
  if (!liesHere(path)) return "No exists :" + path;
  // Without options, copy_file refuses a target that exists, so nothing is overwritten and the
  // answer begins with "Fail:".
  return answer([&] { fs::copy_file(readable(path), writable(target)); });
}

}  // namespace Tolvaran
