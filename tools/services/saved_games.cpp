// A player's saved games: named, with a few words about them and their data.
#include "core/json/json_writer.h"
#include "tools/services/accounts.h"

namespace Tolvaran::Services {

// 3 MiB, below the 8 MiB that the service takes for any request, so that games between the two get
// the refusal in /saves/data.
constexpr size_t LargestGame = 3 << 20, LongestName = 400;
constexpr int64_t MostGames = 50;  // of one player

static std::string nameIn(const httplib::Request& request) {
  std::string name = request.get_param_value("name");
  if (name.empty() || name.size() > LongestName) throw Refusal(400, "no name");
  return name;
}

static void list(Service& service, const httplib::Request& request, httplib::Response& response) {
  JsonWriter answer;
  answer.beginArray();
  // By rowid, so games come in the order they were first opened. Saving is an update and keeps a
  // game's place.
  for (auto& game : service.data.run("select name, played, modified from games where player = ? order by rowid",
                                     playerOf(service, request))) {
    answer.beginObject();
    answer.name("name");
    answer.text(game.text(0));
    answer.name("played");
    answer.integer(game.whole(1));
    answer.name("modified");
    answer.integer(game.whole(2));
    answer.endObject();
  }
  answer.endArray();
  response.set_content(std::string(answer.str()), "application/json");
}

static const Requests savedGames([](Service& service) {
  auto& data = service.data;
  data.run(
      "create table if not exists games(player integer, name, played integer default 0, modified integer default 0,"
      " data default '', unique(player, name))");
  service.get("/saves", [&](auto& request, auto& response) { list(service, request, response); });
  // Opening a save that doesn't exist creates it.
  service.post("/saves/open", [&](auto& request, auto&) {
    const int64_t player = playerOf(service, request);
    const std::string name = nameIn(request);
    // Only a new name needs room. With 50 games kept, each of them still opens, and the insert
    // below then does nothing because player and name are unique together.
    if (data.run("select 1 from games where player = ? and name = ?", player, name).empty())
      checkRoom(data.run("select count(*) from games where player = ?", player), MostGames);
    data.run("insert or ignore into games(player, name) values(?, ?)", player, name);
  });
  service.put("/saves/data", [&](auto& request, auto&) {
    int64_t player = playerOf(service, request);
    if (request.body.size() > LargestGame) throw Refusal(413, "too large");
    // An update and no insert, so that only opened games take data and the limit checked on
    // opening holds here too. Without a number, strtoll makes played 0. A row that gets the same
    // data again still counts as changed, so 0 changes means that there is no such game.
    data.run("update games set data = ?, played = ?, modified = unixepoch() where player = ? and name = ?",
             request.body, std::strtoll(request.get_param_value("played").c_str(), nullptr, 10), player,
             nameIn(request));
    if (data.changes() == 0) throw Refusal(404, "not opened");
  });
  service.get("/saves/data", [&](auto& request, auto& response) {
    auto game =
        data.run("select data from games where player = ? and name = ?", playerOf(service, request), nameIn(request));
    if (game.empty()) throw Refusal(404, "no such game");
    // A game that was opened but never written has the default '' and is answered as empty, not
    // with 404.
    response.set_content(game[0].text(0), "application/octet-stream");
  });
  service.remove("/saves", [&](auto& request, auto&) {
    data.run("delete from games where player = ? and name = ?", playerOf(service, request), nameIn(request));
  });
});

}  // namespace Tolvaran::Services
