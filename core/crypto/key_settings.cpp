/*
 * Keeps one set of keys for the whole process and, beside it, an optional set built from a
 * player's settings. current() gives the shared set, except on a thread where withEither is making
 * its second attempt with the player's.
 */
#include "core/crypto/key_settings.h"

#include "core/files/ini.h"

namespace Tolvaran {

std::optional<KeySettings> KeySettings::players_;
thread_local KeySettings* KeySettings::meanwhile_ = nullptr;

KeySettings& KeySettings::current() {
  static KeySettings settings;
  return meanwhile_ ? *meanwhile_ : settings;
}

void KeySettings::Load(const KIniObject& ini, bool withRecords) {
  auto read = [&](const char* name, std::string& value) { value = ini.GetValue<std::string>("Keys", name, value); };
  read("DefaultKey", DefaultKey);
  read("DefaultIV", DefaultIV);
  read("TextFilePassword", TextFilePassword);
  read("ServiceShared", ServiceShared);
  read("ServiceMessages", ServiceMessages);
  read("ServiceTransfer", ServiceTransfer);
  read("ServicePublishing", ServicePublishing);
  if (!withRecords) return;
  read("SaltKey", SaltKey);
  read("VIKey", VIKey);
  read("AccountHead", AccountHead);
  read("AccountTail", AccountTail);
  read("SaveHead", SaveHead);
  read("UserHead", UserHead);
  read("PlayerData", PlayerData);
  read("Comments", Comments);
}

void KeySettings::usePlayers(const KIniObject& ini) {
  // The copy comes first, so the player's set starts from the keys in force and then takes all of
  // the file's, while the shared set takes only the first seven.
  players_ = current();
  players_->Load(ini);
  current().Load(ini, /*withRecords=*/false);
}

void KeySettings::forgetPlayers() { players_.reset(); }

}  // namespace Tolvaran
