/*
 * Takes posted events and stores each request body whole under its player and event name, then
 * drops that player's oldest beyond the latest 5000.
 */
#include "tools/services/accounts.h"

namespace Tolvaran::Services {

constexpr size_t LongestEvent = 10'000;
constexpr int64_t MostEvents = 5000;  // of one player: the latest

static const Requests statistics([](Service& service) {
  service.data.run("create table if not exists events(player integer, name, properties)");
  // keepLatest looks for one player's rows after every insert; without the index it would have to
  // read the whole table each time.
  service.data.run("create index if not exists events_of_player on events(player)");
  service.post("/statistics", [&](auto& request, auto&) {
    int64_t player = playerOf(service, request);
    if (request.body.size() > LongestEvent) throw Refusal(413, "too large");
    std::string name = readFields(request.body)["event"];
    if (name.empty()) throw Refusal(400, "no event");
    service.data.run("insert into events values(?, ?, ?)", player, name, request.body);
    keepLatest(service.data, "events", "player", player, MostEvents);
  });
});

}  // namespace Tolvaran::Services
