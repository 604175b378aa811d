#pragma once
#include "tools/services/service.h"

namespace Tolvaran::Services {

// Who sent a message: "name|key". The key is the player's secret: whoever knows it can change what is theirs.
struct Player {
  std::string name, key;

  static Player of(const Message& message);  // throws Refusal if it names nobody
  std::string shown() const;                 // with what everybody may see in place of the key
};

// Anybody can make up players, as many as he likes. So whoever has signed in comes first in each list, and has room of
// his own there: that of his key. All others share one, the room ''.
#define ROOM_OF(owner) "ifnull((select signed.key from signed where signed.key = " owner "), '')"
#define BY_ROOM(owner) ROOM_OF(owner) " = ''"             // the order of a list begins with it
#define IN_ROOM(owner) ROOM_OF(owner) " = " ROOM_OF("?")  // in that of the player with this key

// Earlier games made the key from the account's number, so that anybody could. What was written with such a key is put
// aside at the first start, and given back to whoever signs in to that account. Nor did services note who has signed
// in: all who were there before have rooms of their own.
void putGuessableAside(Database& data);

// Gives it back. Messages can name any player, also one that somebody has made up, so he is noted with his number.
void noteSignedIn(Service& service, int64_t player, std::string_view accountKey);

std::string timeNow();                        // as the game reads it
std::string reply(std::string_view message);  // in its envelope; the message is JSON

}  // namespace Tolvaran::Services
