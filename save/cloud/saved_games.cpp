/*
 * Sends one request to the account service for each operation on the saved games and, except for a
 * deletion, hands the outcome to a callback as a SavedGameStatus. All requests leave through ask,
 * and statusOf sorts the answers. A game is known by its name alone, which goes in the query,
 * while its data is the raw body. Nothing is kept between calls.
 */
#include "save/cloud/saved_games.h"

#include "core/json/json_reader.h"
#include "core/log/log.h"
#include "engine/web/web.h"
#include "online/account/platform_account.h"

namespace Tolvaran {

using Engine::Web;
using Engine::WebRequest;
using Status = SavedGameStatus;

namespace {

constexpr int PatienceSeconds = 30;
// In bytes: twice 3 MiB makes 6,291,456 for a game, and a list gets 65,536.
constexpr size_t LongestGame = 2 * SavedGames::LargestGame, LongestList = 1 << 16;

// The order matters: a network error goes before any status, and 401 is picked out before failed()
// turns the rest into BadInputError. A 503 gives InternalError.
Status statusOf(const WebRequest& answer) {
  if (!answer.networkError.empty()) return Status::TimeoutError;
  if (answer.status == 401) return Status::AuthenticationError;
  if (answer.status >= 500) return Status::InternalError;
  return answer.failed() ? Status::BadInputError : Status::Success;
}

void ask(std::string method, const std::string& path, std::string body, std::function<void(WebRequest&)> done,
         size_t longest = LongestGame) {
  Ref request = PlatformAccount::request(std::move(method), path);
  request->timeout = PatienceSeconds;
  request->longest = longest;
  request->headers.push_back("Content-Type: application/octet-stream");
  request->body = std::move(body);
  request->onDone = std::move(done);
  Web::send(request);
}

// Escaped, so that an & in a name can't begin another parameter.
std::string named(const SavedGameMetadata& game) { return "name=" + Web::escaped(game.Filename); }

// Members may come in any order; unknown ones are skipped, absent ones leave 0 or an empty name.
std::vector<SavedGameMetadata> readList(const std::string& json) {
  std::vector<SavedGameMetadata> games;
  JsonReader in(json, "saved games");
  in.beginArray();
  while (in.nextElement()) {
    auto& game = games.emplace_back();
    in.beginObject();
    while (in.nextMember()) {
      if (in.name() == "name")
        game.Filename = in.text();
      else if (in.name() == "played")
        game.TotalTimePlayed = in.integer();
      else if (in.name() == "modified")
        game.LastModifiedTimestamp = in.integer();
      else
        in.skip();
    }
  }
  return games;
}

}  // namespace

void SavedGames::FetchAllSavedGames(Done<std::vector<SavedGameMetadata>> done) {
  auto read = [done = std::move(done)](WebRequest& answer) {
    Status status = statusOf(answer);
    std::vector<SavedGameMetadata> games;
    try {
      if (status == Status::Success) games = readList(answer.answer);
    } catch (const JsonError& e) {
      KLog::Err("{0}", e.what());
      status = Status::InternalError;
    }
    // Outside the try, so that a JsonError from the callback isn't taken for a broken list.
    done(status, std::move(games));
  };
  ask("GET", "/saves", {}, read, LongestList);
}

void SavedGames::Open(const std::string& name, Done<SavedGameMetadata> done) {
  // The answer's body isn't read: the callback gets the name with both times 0, even if the game
  // existed before.
  SavedGameMetadata game{name};
  ask("POST", "/saves/open?" + named(game), {},
      [game, done = std::move(done)](WebRequest& answer) { done(statusOf(answer), game); });
}

void SavedGames::CommitUpdate(const SavedGameMetadata& game, int64_t playedSeconds, std::string data, Done<> done) {
  ask("PUT", "/saves/data?" + named(game) + "&played=" + std::to_string(playedSeconds), std::move(data),
      [done = std::move(done)](WebRequest& answer) { done(statusOf(answer)); });
}

void SavedGames::ReadBinaryData(const SavedGameMetadata& game, Done<std::string> done) {
  // The body is passed on after a failure, too, so the callback has to look at the status first.
  ask("GET", "/saves/data?" + named(game), {},
      [done = std::move(done)](WebRequest& answer) { done(statusOf(answer), std::move(answer.answer)); });
}

void SavedGames::Delete(const SavedGameMetadata& game) { ask("DELETE", "/saves?" + named(game), {}, {}); }

}  // namespace Tolvaran
