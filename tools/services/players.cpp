#include "tools/services/players.h"

#include "core/crypto/crypto.h"
#include "core/text/date.h"

namespace Tolvaran::Services {

Player Player::of(const Message& message) {
  const std::string& id = message.value("user_id");
  size_t split = id.rfind('|');
  if (split == id.npos || split + 1 == id.size() || id.size() > 500) throw Refusal(403, "no such player");
  return {id.substr(0, split), id.substr(split + 1)};
}

std::string Player::seenBy(const Player& reader, const Keys& keys) const {
  std::string seen =
      key == reader.key ? key : KSignUtil::Sign(KSignType::HMAC_SHA256, keys.shared(), key).substr(0, 32);
  return name + '|' + seen;
}

std::string timeNow() { return formatDate(universalTime(std::chrono::system_clock::now()), "yyyy/MM/dd HH:mm:ss"); }

std::string reply(std::string_view message) { return "{\"state\":200,\"msg\":" + std::string(message) + "}"; }

}  // namespace Tolvaran::Services
