// Disciples whom players have sent, and their fights. Their codes are the numbers of their records, see the game.
#include "core/crypto/secret.h"
#include "core/json/json_writer.h"
#include "core/text/convert.h"
#include "tools/services/players.h"

#include <cmath>

namespace Tolvaran::Services {

namespace {

constexpr size_t LongestBody = 4 << 20;
constexpr size_t LongestName = 400;
constexpr int64_t MostDisciples = 50;  // in a player's room
constexpr int FirstCode = 10000, Nearest = 5;
constexpr int64_t LongestLog = 200;  // and so many fights are kept that one disciple has begun

int64_t recordOf(const std::string& code) {
  int64_t number = code.size() <= 8 ? std::strtoll(code.c_str(), nullptr, 16) : 0;
  return number - FirstCode;
}

// Other players read what it says.
const std::string& nameIn(const Message& message, const char* value) {
  const std::string& name = message.value(value);
  if (name.size() > LongestName) throw Refusal(400, std::string(value) + " is too long");
  return name;
}

int64_t strengthIn(const std::string& text) {
  constexpr float Most = 1e15f;
  return int64_t(std::fmin(std::fmax(toValue<float>(text), -Most), Most));
}

std::string upload(Service& service, const Message& message, const Player& owner) {
  auto body = message.files.find("testfile");
  if (body == message.files.end() || body->second.empty() || body->second.size() > LongestBody)
    throw Refusal(400, "nobody was sent, or too much");
  const std::string &name = nameIn(message, "name"), &about = nameIn(message, "desc"),
                    &school = nameIn(message, "school"), &npc = nameIn(message, "npcid"),
                    &world = nameIn(message, "worldid");
  auto& data = service.data;
  // The same disciple comes again with the key of last time, or at least from the same world.
  auto known = data.run("select id, secret from disciples where owner = ? and (secret = ? or world = ? and npc = ?)",
                        owner.key, message.field("key"), world, npc);
  if (known.empty()) {
    data.run("insert into disciples (owner, secret, time) values (?, ?, ?)", owner.key, newSecret(16), timeNow());
    // The game has no way to take them back, so those who haven't been sent for longest make room. Only now, as the new
    // one would get the number of the last, and with it that one's fights. The clock may have been set back since.
    const int64_t added = data.lastId();
    data.run(
        "delete from disciples where id in"
        " (select id from disciples where " IN_ROOM("owner") " order by id = ? desc, time desc, id desc"
        " limit -1 offset ?)",
        owner.key, added, MostDisciples);
    known = data.run("select id, secret from disciples where id = ?", added);
  }
  data.run(
      "update disciples set uploader = ?, name = ?, about = ?, school = ?, npc = ?, world = ?, power = ?, "
      "packs = ?, time = ?, body = ? where id = ?",
      owner.name, name, about, school, npc, world, strengthIn(message.field("fightpower")),
      int64_t(toValue<int>(message.field("dlc"))), timeNow(), body->second, known[0].whole(0));
  JsonWriter out;
  out.text(known[0].text(0) + "," + known[0].text(1));
  return reply(out.str());
}

std::string told(const std::vector<Row>& found) {
  if (found.empty()) throw Refusal(404, "no such disciple");
  auto& row = found[0];
  JsonWriter out;
  auto text = [&](const char* name, const std::string& value) {
    out.name(name);
    out.text(value);
  };
  out.beginObject();
  out.name("id");
  out.integer(row.whole(0));
  text("uid", Player{row.text(1), row.text(2)}.shown());
  text("npc_name", row.text(3));
  text("npc_desc", row.text(4));
  text("npc_school", row.text(5));
  text("addtime", row.text(6));
  out.name("fightpower");
  out.real(double(row.whole(7)));
  out.name("dlc");
  out.integer(row.whole(8));
  out.endObject();
  return reply(out.str());
}

#define DISCIPLES "select id, uploader, owner, name, about, school, time, power, packs from disciples "

std::string named(Service& service, const Message& message, const Player&) {
  return told(service.data.run(DISCIPLES "where id = ?", recordOf(message.field("shareid"))));
}

// A random disciple of another player, among those nearest in strength that need no content pack the reader lacks. Each
// player has one among them, so that nobody crowds out the others.
std::string near(Service& service, const Message& message, const Player& reader) {
  auto found = service.data.run(
      DISCIPLES
      "where id in (select id from (select id, owner, min(abs(power + 0.0 - ?)) as far from disciples "
      "where owner != ? and packs & ~? = 0 group by owner) order by " BY_ROOM("owner") ", far limit ?)"
      " order by " BY_ROOM("owner") ", random() limit 1",
      strengthIn(message.field("power")), reader.key, int64_t(toValue<int>(message.field("dlc"))), int64_t(Nearest));
  return told(found);
}

std::string ended(Service& service, const Message& message, const Player& reader) {
  int64_t fighter = recordOf(message.field("npckey")), other = recordOf(message.field("tshareid"));
  auto& data = service.data;
  if (data.run("select 1 from disciples where id = ? and owner = ?", fighter, reader.key).empty() ||
      data.run("select 1 from disciples where id = ?", other).empty())
    throw Refusal(403, "that was no fight of theirs");
  data.run("insert into fights (fighter, other, won, kind, time) values (?, ?, ?, ?, ?)", fighter, other,
           int64_t(message.field("result") == "1"), int64_t(toValue<int>(message.field("fighttype"))), timeNow());
  keepLatest(data, "fights", "fighter", fighter, LongestLog);
  return reply("\"\"");
}

// Both the fights that this disciple began and those of others against it. Where there are too many, each room has its
// latest in it, so that nobody pushes out those of the others, and of those who have signed in they go first who were
// there first.
std::string log(Service& service, const Message& message, const Player&) {
  int64_t id = recordOf(message.field("tshareid"));
  auto found = service.data.run(
      "select * from (select fights.id as fight, disciples.id, case when fighter = ? then won else 1 - won end, name, "
      "fights.time, kind, fighter = ? from fights "
      "join disciples on disciples.id = case when fighter = ? then other else fighter end "
      "left join signed on signed.key = owner where fighter = ? or other = ? "
      "order by row_number() over (partition by signed.key order by fights.id desc), "
      "signed.key is null, player, fight desc limit ?) order by fight desc",
      id, id, id, id, id, LongestLog);
  JsonWriter out;
  out.beginArray();
  for (auto& row : found) {
    static constexpr const char* Names[] = {"fightid", "tid", "result", "tname", "time", "fighttype", "beginfight"};
    out.beginObject();
    for (size_t i = 0; i < std::size(Names); ++i) {
      out.name(Names[i]);
      i == 3 || i == 4 ? out.text(row.text(i)) : out.integer(row.whole(i));
    }
    out.endObject();
  }
  out.endArray();
  return reply(out.str());
}

const Requests fights([](Service& service) {
  auto& data = service.data;
  data.run(
      "create table if not exists disciples (id integer primary key, owner, secret, uploader, name, about, school, "
      "npc, world, power, packs, time, body)");
  data.run("create table if not exists fights (id integer primary key, fighter, other, won, kind, time)");
  data.run("create index if not exists fights_of_fighter on fights (fighter)");
  data.run(
      "create trigger if not exists made_room after delete on disciples begin "
      "delete from fights where fighter = old.id; end");
  service.message("npcfight", [&service](const Message& message) {
    static const std::map<std::string, std::string (*)(Service&, const Message&, const Player&)> answers = {
        {"upload", upload}, {"getdata", named}, {"getrdata", near}, {"fightend", ended}, {"fightlog", log}};
    auto answer = answers.find(message.value("type"));
    if (answer == answers.end()) throw Refusal(400, "no such question");
    return answer->second(service, message, Player::of(message));
  });
  service.get("/Control/fightdata.ashx", [&service](auto& request, auto& response) {
    auto found = service.data.run("select body from disciples where id = ?", recordOf(request.get_param_value("key")));
    if (found.empty()) throw Refusal(404, "no such disciple");
    response.set_content(found[0].text(0), "application/octet-stream");
  });
});

}  // namespace

}  // namespace Tolvaran::Services
