#include "core/crypto/key_settings.h"

#include "core/files/ini.h"

namespace Tolvaran {

KeySettings& KeySettings::current() {
  static KeySettings settings;
  return settings;
}

void KeySettings::Load(const KIniObject& ini) {
  auto read = [&](const char* name, std::string& value) { value = ini.GetValue<std::string>("Keys", name, value); };
  read("SaltKey", SaltKey);
  read("VIKey", VIKey);
  read("DefaultKey", DefaultKey);
  read("DefaultIV", DefaultIV);
  read("TextFilePassword", TextFilePassword);
  read("AccountHead", AccountHead);
  read("AccountTail", AccountTail);
  read("SaveHead", SaveHead);
  read("UserHead", UserHead);
  read("PlayerData", PlayerData);
  read("Comments", Comments);
  read("ServiceShared", ServiceShared);
  read("ServiceMessages", ServiceMessages);
  read("ServiceTransfer", ServiceTransfer);
  read("ServicePublishing", ServicePublishing);
}

}  // namespace Tolvaran
