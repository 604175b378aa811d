/*
 * Tells players apart by their keys and ties a key to an account once its owner signs in. The
 * table signed holds the keys that have a room of their own. putGuessableAside does its work once
 * per database, after the tables exist, and marks the oldest keys with the prefix "former ";
 * noteSignedIn later puts the new key in their place.
 */
#include "tools/services/players.h"

#include "core/crypto/comment_keys.h"
#include "core/text/date.h"
#include "core/text/format.h"

namespace Tolvaran::Services {

static const std::string Former = "former ";

Player Player::of(const Message& message) {
  const std::string& id = message.value("user_id");
  // The last "|" splits, so a name may hold others: "a|b|k" is the name "a|b" with the key "k". A
  // key with "former " is refused, or a message could claim what was put aside.
  size_t split = id.rfind('|');
  if (split == id.npos || split + 1 == id.size() || id.size() > 500 || id.find(Former, split) != id.npos)
    throw Refusal(403, "no such player");
  return {id.substr(0, split), id.substr(split + 1)};
}

std::string Player::shown() const { return name + '|' + CommentKeys::shown(key); }

static constexpr const char* Owned[][2] = {{"comments", "key"}, {"likes", "player"}, {"disciples", "owner"}};

void putGuessableAside(Database& data) {
  const int64_t version = data.run("pragma user_version")[0].whole(0);
  if (version > 1) return;
  // A break before the commit undoes prefixes and version alike, so the next start doesn't add the
  // prefix twice.
  data.run("begin");
  for (auto [table, owner] : Owned) {
    if (version == 0) data.run(formatText("update {0} set {1} = ? || {1}", table, owner).c_str(), Former);
    data.run(formatText("insert or ignore into signed select {1}, null from {0}", table, owner).c_str());
  }
  data.run("pragma user_version = 2");
  data.run("commit");
}

void noteSignedIn(Service& service, int64_t player, std::string_view accountKey) {
  const std::string id = std::to_string(player) + "_google",
                    key = CommentKeys::secret(accountKey, service.keys.messages());
  const std::string guessable = KSignUtil::Sign(KSignType::HMAC_SHA256, "comments", id).substr(0, 32);
  // Her game may have had the new key before the service knew of it: that was put aside with the others.
  for (auto [table, owner] : Owned)
    service.data.run(formatText("update or ignore {0} set {1} = ? where {1} in (?, ?)", table, owner).c_str(), key,
                     Former + guessable, Former + key);
  service.data.run("insert or ignore into signed values (?, ?)", key, player);
}

static const Requests players([](Service& service) {
  service.data.run("create table if not exists signed (key primary key, player integer)");
});

std::string timeNow() { return formatDate(universalTime(std::chrono::system_clock::now()), "yyyy/MM/dd HH:mm:ss"); }

std::string reply(std::string_view message) { return "{\"state\":200,\"msg\":" + std::string(message) + "}"; }

}  // namespace Tolvaran::Services
