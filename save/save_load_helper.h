#pragma once
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/defs_loader.h"

namespace Tolvaran {

// Reads files of the player's account, and settings objects from texts.
class SaveLoadHelper {
 public:
  static Str GetSaveFolder();
  static Str LoadContent(const Str& savePath, const Str& key);  // decrypted; null for another player's file

  template <class T>
  static Ref<T> Load(const Str& content) {
    try {
      return content.empty() ? nullptr : fromJson<T>(content);
    } catch (const std::exception& e) {
      KLog::Err("{0}", e.what());
      return nullptr;
    }
  }
  // Sets a member from a text; several values stand between commas. What doesn't fit is logged.
  static void TryFillFileInfo(const Str& property, const Str& value, Object* self);
};

// Settings objects; an empty or damaged text gives a new one.
template <class T>
struct SyncLoaderSerialize {  // JSON
  static Ref<T> Load(const Str& content) {
    Ref read = SaveLoadHelper::Load<T>(content);
    return read ? read : Ref<T>(new T);
  }
};

template <class T>
struct SyncLoaderText {  // lines of a member's name, a tab and its value
  static Ref<T> Load(const Str& content) {
    Ref read = new T;
    for (std::string_view line : splitText(content, "\r\n")) {
      auto parts = splitText(line, "\t");
      if (parts.size() >= 2) SaveLoadHelper::TryFillFileInfo(parts[0], parts[1], read);
    }
    return read;
  }
};

}  // namespace Tolvaran
