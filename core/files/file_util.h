#pragma once
// Where the program keeps its files, and how it reads texts, which may be stored plain or encrypted.
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Tolvaran {

enum class TextEncoding { UTF8, UTF16LittleEndian, UTF16BigEndian };

class GFileUtil {
 public:
  // The player's folder, and what the program ships with: a file of the player goes before a shipped one.
  static void InitPath(std::string dataFolder, std::string shippedFolder = {});
  static const std::string& DataFolder();
  static std::string LocateFile(std::string_view path);  // where the player's file is or would be
  static std::string FindFile(std::string_view path);    // the one to read, file or folder

  template <class... Parts>
  static std::string Join(std::string_view first, const Parts&... parts) {
    std::string path = forwardSlashes(first);
    (append(path, parts), ...);
    return path;
  }

  static void SetPlayerSaveID(std::string id);  // the signed-in account, empty for nobody
  static std::string GetSaveFolder();
  static std::string GetFilePathInSave(std::string_view name, std::string_view extension);

  // Nothing for a missing file, and for a text also when it is empty.
  static std::optional<std::string> ReadTXT(std::string_view file, bool fullPath = false);
  static std::optional<std::string> ReadBytes(std::string_view file, bool fullPath = false);
  static bool IsEncrypt(std::string_view head);

  static TextEncoding GetFileEncoding(std::string_view bytes);
  static std::string decode(std::string_view bytes, TextEncoding encoding);  // to UTF-8, without the mark

  using Folders = std::function<bool(const std::filesystem::path&)>;
  using Files = std::function<void(const std::filesystem::path&)>;
  static void ForeachFiles(const std::filesystem::path& folder, const Folders& enter, const Files& act);

  static std::string GetFileHash(const std::string& path);  // MD5 as lists of files write it

  // Texts that only the same account can read again.
  static std::string EncryptContent(std::string_view content, std::string_view id);
  static std::string DecryptContent(std::string_view content, std::string_view id);

 private:
  static std::string forwardSlashes(std::string_view path);
  static void append(std::string& path, std::string_view part);
};

// For editors and player-made content: nothing throws, the answer is empty or says what went wrong.
class FileTools {
 public:
  static std::string Write(std::string_view text, const std::string& folder, const std::string& name);
  // Deletes these files of a folder, and the folder itself unless something else is in it: that is the player's.
  static std::string DeleDirectory(const std::string& path, const std::vector<std::string>& files);
  static std::string DeleFile(std::string path);
  static std::string CopyFile(const std::string& path, const std::string& target);
};

}  // namespace Tolvaran
