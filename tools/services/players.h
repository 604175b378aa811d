#pragma once
#include "tools/services/service.h"

namespace Tolvaran::Services {

// Who sent a message: "name|key". The key is the player's secret: whoever knows it can change what is theirs.
struct Player {
  std::string name, key;

  static Player of(const Message& message);  // throws Refusal if it names nobody
  // Name and key for the player himself. Others get a code in place of the key, always the same one.
  std::string seenBy(const Player& reader, const Keys& keys) const;
};

std::string timeNow();                        // as the game reads it
std::string reply(std::string_view message);  // in its envelope; the message is JSON

}  // namespace Tolvaran::Services
