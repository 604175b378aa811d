/*
 * Packs a map seed and its surroundings into an encrypted text and reads it back, and makes a
 * default seed from the clock.
 */
#include "ui/windows/menu/env_seed.h"

#include <chrono>

#include "assets/tf_mgr.h"
#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/json/json.h"
#include "core/text/unicode.h"
#include "core/time/machine.h"
#include "game/game_ult.h"

namespace Tolvaran {

Str EnvSeed::toShareCode() const { return AES::Encrypt(toJson(this), KeySettings::current().SaveHead); }

Ref<EnvSeed> EnvSeed::fromShareCode(const Str& code) {
  try {
    auto read = KeySettings::withEither(
        [&] { return fromJson<EnvSeed>(AES::Decrypt2Str(trimmed(code.sv()), KeySettings::current().SaveHead)); });
    // A code that decrypts but lacks options or a seed counts as none, like one that throws.
    return read && read->EnvC && !read->Seed.empty() ? read : nullptr;
  } catch (const std::exception&) { return nullptr; }
}

Str EnvSeed::defaultSeed() {
  auto ticks = uint64_t(Machine::now().time_since_epoch().count());
  // Folds both halves of the clock together; the mask keeps the number from being negative.
  int number = int((ticks ^ ticks >> 32) & INT32_MAX);
  return TFMgr::Instance->get_IsSimpleChinese() ? GameUlt::Nums2BigString(number) : Str(std::to_string(number));
}

}  // namespace Tolvaran

#include "ui/windows/menu/env_seed.inc"
