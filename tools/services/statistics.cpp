#include "tools/services/accounts.h"

namespace Tolvaran::Services {

static const Requests statistics([](Service& service) {
  service.data.run("create table if not exists events(player integer, name, properties)");
  service.post("/statistics", [&](auto& request, auto&) {
    int64_t player = playerOf(service, request);
    std::string name = readFields(request.body)["event"];
    if (name.empty()) throw Refusal(400, "no event");
    service.data.run("insert into events values(?, ?, ?)", player, name, request.body);
  });
});

}  // namespace Tolvaran::Services
