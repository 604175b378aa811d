// Players' comments on topics, and their likes.
#include "core/json/json_writer.h"
#include "core/text/convert.h"
#include "tools/services/players.h"

namespace Tolvaran::Services {

namespace {

constexpr size_t LongestText = 6000, LongestName = 1000;  // bytes
constexpr int LongestPage = 50;
constexpr int64_t MostComments = 2000;  // in a player's room
constexpr int64_t MostLikes = 200;      // in a room, of one comment: who has signed in has a single one

// A comment with its number of likes, and whether the reader's is among them (the first value)
#define COMMENTS                                                        \
  "select id, name, key, topic, about, text, time, "                    \
  "(select count(*) from likes where comment = comments.id) as likes, " \
  "exists (select 1 from likes where comment = comments.id and player = ?) from comments "

// The reference points into the message, so it is good only as long as the message is.
const std::string& named(const Message& message, const char* field, size_t longest = LongestName) {
  const std::string& text = message.field(field);
  if (text.empty() || text.size() > longest) throw Refusal(400, std::string(field) + " is missing or too long");
  return text;
}

// The numbers are the columns of COMMENTS in their order, so a change there must be followed here.
// Columns 1 and 2, the name and key of the writer, are left out: the caller turns them into the
// name to show.
void write(JsonWriter& out, const Row& row, const std::string& writer) {
  auto text = [&](const char* name, const std::string& value) {
    out.name(name);
    out.text(value);
  };
  out.beginObject();
  text("id", row.text(0));
  text("user_id", writer);
  text("msg_type", row.text(3));
  text("msg_type_des", row.text(4));
  text("msg", row.text(5));
  text("addtime", row.text(6));
  out.name("sum_num");
  out.integer(row.whole(7));
  out.name("user_like");
  out.boolean(row.whole(8));
  out.endObject();
}

// An answer that tells of one comment. After a like it names who liked it.
std::string told(Service& service, const std::string& id, const Player& reader, bool asLiker = false) {
  // The question mark inside COMMENTS comes first, so the reader's key must be bound before the
  // id.
  auto found = service.data.run(COMMENTS "where id = ?", reader.key, id);
  if (found.empty()) throw Refusal(404, "no such comment");
  JsonWriter out;
  Player writer{found[0].text(1), found[0].text(2)};
  write(out, found[0], asLiker ? reader.shown() : writer.shown());
  return reply(out.str());
}

// One page of a topic. Limit is held between 1 and 50, and pages count from 1: page 3 with limit
// 20 skips 40 comments, while pages 0 and 1 both start at the first.
std::string list(Service& service, const Message& message) {
  auto reader = Player::of(message);
  int64_t limit = std::clamp(toValue<int>(message.value("limit")), 1, LongestPage);
  int64_t start = std::max(toValue<int>(message.value("page")) - 1, 0) * limit;
  bool best = message.value("mode") == "Like";
  // BY_ROOM sorts first in both orders. After it, "Like" puts likes of players found in signed
  // before the number of all likes, then the newest; otherwise time comes before likes. Both
  // questions take the same four values in the same order, so one list of values serves either.
  auto found = service.data.run(
      best ? COMMENTS "where topic = ? order by " BY_ROOM("comments.key")
                      ", (select count(*) from likes join signed on signed.key = likes.player"
                      " where comment = comments.id) desc, likes desc, time desc limit ? offset ?"
           : COMMENTS "where topic = ? order by " BY_ROOM("comments.key") ", time desc, likes desc limit ? offset ?",
      reader.key, message.value("msg_type"), limit, start);
  JsonWriter out;
  out.beginObject();
  out.name("count");
  // Counts the comments on this page, not all those of the topic.
  out.integer(int64_t(found.size()));
  out.name("data");
  out.beginArray();
  for (auto& row : found) write(out, row, Player{row.text(1), row.text(2)}.shown());
  out.endArray();
  out.endObject();
  return reply(out.str());
}

// Sending the same id again changes nothing: the insert is ignored, and the answer tells of the
// comment that is already stored.
std::string add(Service& service, const Message& message) {
  auto writer = Player::of(message);
  const std::string& id = named(message, "msg_id");
  if (message.value("msg_type").empty() || message.value("msg_type").size() > LongestName)
    throw Refusal(400, "no topic");
  checkRoom(service.data.run("select count(*) from comments where " IN_ROOM("comments.key"), writer.key), MostComments);
  // The insert names no columns, so the values must stand in the order of the table made below. A
  // description that is too long is cut, while a text that is too long is refused.
  service.data.run("insert or ignore into comments values (?, ?, ?, ?, ?, ?, ?)", id, writer.name, writer.key,
                   message.value("msg_type"), message.field("msg_type_des").substr(0, LongestName),
                   named(message, "msg", LongestText), timeNow());
  return told(service, id, writer);
}

std::string like(Service& service, const Message& message) {
  auto reader = Player::of(message);
  const std::string& id = named(message, "msg_id");
  if (message.value("is_like") == "1") {
    // Counted for this one comment only, and before the insert, so a full room refuses the like
    // and leaves the table as it was.
    checkRoom(
        service.data.run("select count(*) from likes where comment = ? and " IN_ROOM("likes.player"), id, reader.key),
        MostLikes);
    // Selecting from comments makes the like depend on the comment: an unknown id or the player's
    // own comment adds no row, and a second like is ignored. For an unknown id, told then answers
    // 404.
    service.data.run("insert or ignore into likes select id, ? from comments where id = ? and key != ?", reader.key, id,
                     reader.key);
  } else {
    service.data.run("delete from likes where player = ? and comment = ?", reader.key, id);
  }
  return told(service, id, reader, true);
}

// Has to run before a comment is changed or deleted, as those statements go by the id alone. An
// unknown id and somebody else's comment get the same answer.
void mustBeTheirs(Service& service, const std::string& id, const Player& player) {
  if (service.data.run("select 1 from comments where id = ? and key = ?", id, player.key).empty())
    throw Refusal(403, "that is no comment of theirs");
}

// An edited comment gets a new id, _msg_id, in place of the old one. If another comment has that
// id already, the primary key makes the first update throw, and the likes stay where they were.
std::string modify(Service& service, const Message& message) {
  auto writer = Player::of(message);
  const std::string &old = named(message, "msg_id"), &id = named(message, "_msg_id");
  mustBeTheirs(service, old, writer);
  service.data.run("update comments set id = ?, text = ?, time = ? where id = ?", id,
                   named(message, "msg", LongestText), timeNow(), old);
  // Nothing in the tables ties likes to comments, so they must be moved by hand, or the comment
  // would lose them.
  service.data.run("update likes set comment = ? where comment = ?", id, old);
  return told(service, id, writer);
}

std::string hide(Service& service, const Message& message) {
  auto writer = Player::of(message);
  const std::string& id = named(message, "msg_id");
  mustBeTheirs(service, id, writer);
  // Must be made before the deletion: afterwards told would find no comment and throw 404.
  std::string answer = told(service, id, writer);
  service.data.run("delete from comments where id = ?", id);
  service.data.run("delete from likes where comment = ?", id);
  return answer;
}

// How often others liked what this player has written.
std::string sum(Service& service, const Message& message) {
  // Likes of one's own comments needn't be left out here, as like doesn't store them.
  auto found = service.data.run("select count(*) from likes join comments on comments.id = comment where key = ?",
                                Player::of(message).key);
  // A count gives one row even when nothing matches, so there is a first row to read.
  return reply(found[0].text(0));
}

const Requests comments([](Service& service) {
  service.data.run("create table if not exists comments (id text primary key, name, key, topic, about, text, time)");
  // The pair as primary key is what holds a player to one like for each comment; "insert or
  // ignore" in like relies on it.
  service.data.run("create table if not exists likes (comment, player, primary key (comment, player))");
  const std::pair<const char*, std::string (*)(Service&, const Message&)> answers[] = {
      {"get", list}, {"add", add}, {"like", like}, {"sum", sum}, {"modify", modify}, {"hide", hide}};
  // The function is captured by value, since the array is gone by the time a message arrives.
  for (auto& [action, answer] : answers)
    service.message(action, [&service, answer = answer](const Message& message) { return answer(service, message); });
});

}  // namespace

}  // namespace Tolvaran::Services
