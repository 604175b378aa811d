// Signing in. A player is whoever holds the key; the service keeps only its digest.
#include "tools/services/accounts.h"

#include "core/crypto/crypto.h"
#include "core/crypto/secret.h"
#include "core/json/json_reader.h"
#include "core/json/json_writer.h"
#include "tools/services/players.h"

namespace Tolvaran::Services {

// Bytes of the key as it is sent, and bytes of a name, not letters.
constexpr size_t ShortestKey = 32, LongestName = 100;
constexpr int64_t MostSessions = 50;  // of one player: a game that is closed doesn't end its own

// A name that comes twice keeps its last value. Callers look fields up with [], so a missing one
// reads as an empty text, and their length checks refuse it.
std::map<std::string, std::string> readFields(const std::string& json) {
  std::map<std::string, std::string> fields;
  try {
    JsonReader in(json, "request");
    in.beginObject();
    while (in.nextMember()) {
      std::string name(in.name());
      fields[name] = in.text();
    }
  } catch (const JsonError& e) { throw Refusal(400, e.what()); }
  return fields;
}

// The same secret gives the same digest each time, which is why a row can be found by comparing
// digests. The fixed text is part of every digest stored: change it and no known player or session
// is found again.
static std::string digest(std::string_view secret) {
  return KSignUtil::Sign(KSignType::HMAC_SHA256, "tolvaran services", secret);
}

// Without the mark the result is an empty text. It is looked up like any other and matches no
// session, as signIn stores digests only.
static std::string sessionOf(const httplib::Request& request) {
  const std::string mark = "Bearer ";
  std::string header = request.get_header_value("Authorization");
  return header.starts_with(mark) ? digest(header.substr(mark.size())) : "";
}

int64_t playerOf(Service& service, const httplib::Request& request) {
  auto found = service.data.run("select player from sessions where digest = ?", sessionOf(request));
  if (found.empty()) throw Refusal(401, "not signed in");
  return found[0].whole(0);
}

// There is no separate registration: a key that isn't known yet makes a new player, and a known
// one finds the old. Each call adds a session, so one player can be signed in at several places.
static void signIn(Service& service, const httplib::Request& request, httplib::Response& response) {
  std::string key = readFields(request.body)["key"];
  if (key.size() < ShortestKey) throw Refusal(400, "no key");
  auto& data = service.data;
  std::string known = digest(key);
  auto player = data.run("select id, name from players where digest = ?", known);
  if (player.empty()) {
    data.run("insert into players(digest, name) values(?, '')", known);
    int64_t id = data.lastId();
    // The first name contains the id, which exists only after the insert, hence two steps: id 7
    // becomes "Player 7".
    data.run("update players set name = ? where id = ?", "Player " + std::to_string(id), id);
    // Asked again so that new and known players go on with the same two columns, id and name.
    player = data.run("select id, name from players where digest = ?", known);
  }
  noteSignedIn(service, player[0].whole(0), key);
  std::string session = newSecret();
  data.run("insert into sessions(digest, player) values(?, ?)", digest(session), player[0].whole(0));
  keepLatest(data, "sessions", "player", player[0].whole(0), MostSessions);
  JsonWriter answer;
  answer.beginObject();
  answer.name("id");
  answer.text(player[0].text(0));
  answer.name("name");
  answer.text(player[0].text(1));
  answer.name("session");
  answer.text(session);
  answer.endObject();
  response.set_content(std::string(answer.str()), "application/json");
}

static void rename(Service& service, const httplib::Request& request) {
  // Comes before the body is read, so strangers get 401 whatever they sent.
  int64_t player = playerOf(service, request);
  std::string name = readFields(request.body)["name"];
  if (name.empty() || name.size() > LongestName) throw Refusal(400, "no name");
  service.data.run("update players set name = ? where id = ?", name, player);
}

static const Requests accounts([](Service& service) {
  // With autoincrement an id is not given out twice, even after its row is gone.
  service.data.run("create table if not exists players(id integer primary key autoincrement, digest unique, name)");
  service.data.run("create table if not exists sessions(digest primary key, player integer)");
  service.data.run("create index if not exists sessions_of_player on sessions(player)");
  service.post("/account/sign-in", [&](auto& request, auto& response) { signIn(service, request, response); });
  service.post("/account/name", [&](auto& request, auto&) { rename(service, request); });
  service.post("/account/sign-out", [&](auto& request, auto&) {
    // Deleting a session that isn't there is no error, so signing out twice does no harm.
    service.data.run("delete from sessions where digest = ?", sessionOf(request));
  });
});

}  // namespace Tolvaran::Services
