// Small files. All players share the tally of ratings, to which each may add one now and then. They leave suggestions
// of their own, which no other player reads. What stands in Settings/ is the makers', and is sent encrypted.
#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/json/json_reader.h"
#include "tools/services/accounts.h"

namespace Tolvaran::Services {

constexpr const char *Makers = "Settings/", *Tally = "Comment/Star.txt";

constexpr size_t LongestText = 100'000, LongestName = 1000;
constexpr int64_t MostSuggestions = 100;  // of one player

// The "_" ends the number: keys of player 12 don't begin with "Comment/Suggestion/1_", so player 1
// can't reach them.
static std::string ownKeys(int64_t player) { return "Comment/Suggestion/" + std::to_string(player) + "_"; }
static bool isOwn(const std::string& key, int64_t player) { return key.starts_with(ownKeys(player)); }

// Nothing comes back both for what is missing and for what is another player's, so the answers
// don't tell which it was.
static std::optional<std::string> find(Service& service, const httplib::Request& request) {
  const int64_t player = playerOf(service, request);
  std::string bucket = request.get_param_value("bucket"), key = request.get_param_value("key");
  if (key.starts_with(Makers)) {
    // The makers' files come from the published folder, whatever the bucket. A key with ".."
    // anywhere finds nothing, since the path could climb out of that folder.
    auto text = key.find("..") == key.npos ? readFile(service.published() + "/" + key) : std::nullopt;
    return text ? std::optional(AES::Encrypt(*text, service.keys.transfer())) : text;
  }
  if (key != Tally && !isOwn(key, player)) return std::nullopt;
  auto found = service.data.run("select data from objects where bucket = ? and key = ?", bucket, key);
  return found.empty() ? std::nullopt : std::optional(found[0].text(0));
}

static void checkRight(int64_t player, const std::string& key) {
  if (!isOwn(key, player)) throw Refusal(403, "not yours");
}

// Counts the player's other suggestions in all buckets, without the one to be written: with 100
// stored, replacing one counts 99 and passes, while a new one counts 100 and is refused. The
// prefix is compared with substr because "_" in a LIKE pattern stands for any character.
static void checkSuggestion(Service& service, int64_t player, const std::string& bucket, const std::string& key) {
  checkRight(player, key);
  const std::string own = ownKeys(player);
  checkRoom(
      service.data.run("select count(*) from objects where substr(key, 1, ?) = ? and not (bucket = ? and key = ?)",
                       int64_t(own.size()), own, bucket, key),
      MostSuggestions);
}

// Always gives five counts: names that are missing stay 0, so "{}" is a tally without ratings, and
// unknown names are refused. checkRating relies on this when it looks up each name with at().
static std::map<std::string, int64_t> countsIn(const std::string& tally) {
  std::map<std::string, int64_t> counts;
  for (int stars = 1; stars <= 5; ++stars) counts["Start" + std::to_string(stars)] = 0;
  try {
    JsonReader in(tally, "the tally");
    in.beginObject();
    while (in.nextMember()) {
      const std::string name(in.name());
      if (!counts.contains(name)) throw Refusal(400, "no tally");
      counts[name] = in.integer();
    }
    in.finish();
  } catch (const JsonError& e) { throw Refusal(400, e.what()); }
  return counts;
}

// The game sends the whole tally.
static void checkRating(Service& service, int64_t player, const std::string& before, const std::string& after) {
  constexpr int64_t Again = 14 * 24 * 60 * 60;  // seconds; the game asks a little later
  const auto former = countsIn(before), counts = countsIn(after);
  // Both sums are needed. One count going from 10 to 11 gives added 1 and changed 1; one count
  // down by 1 and another up by 2 also adds 1, but changes 2 and is refused.
  int64_t added = 0, changed = 0;
  for (auto& [name, count] : counts) {
    added += count - former.at(name);
    changed += count != former.at(name);
  }
  if (added != 1 || changed != 1) throw Refusal(403, "that is more than a rating");
  // The player is the primary key, so while his row is there the insert does nothing and changes()
  // is 0. Rows older than 14 days must go first, or he could never rate again. A tally refused
  // above leaves no row.
  service.data.run("delete from ratings where time < unixepoch() - ?", Again);
  service.data.run("insert or ignore into ratings values(?, unixepoch())", player);
  if (service.data.changes() == 0) throw Refusal(403, "rated already");
}

static const Requests objects([](Service& service) {
  auto& data = service.data;
  data.run("create table if not exists objects(bucket, key, data, primary key(bucket, key))");
  // Stored tallies that countsIn refuses must go, else checkRating would refuse every later rating
  // in that bucket because of them.
  for (auto& kept : data.run("select rowid, data from objects where key = ?", Tally)) {
    try {
      countsIn(kept.text(1));
    } catch (const Refusal&) {  // earlier, anybody could spoil it
      data.run("delete from objects where rowid = ?", kept.whole(0));
    }
  }
  data.run("create table if not exists ratings(player integer primary key, time)");
  service.get("/objects/exists", [&](auto& request, auto& response) {
    response.set_content(find(service, request) ? "1" : "0", "text/plain");
  });
  service.get("/objects", [&](auto& request, auto& response) {
    auto object = find(service, request);
    if (!object) throw Refusal(404, "no such object");
    response.set_content(*object, "application/octet-stream");
  });
  service.put("/objects", [&](auto& request, auto&) {
    std::string bucket = request.get_param_value("bucket"), key = request.get_param_value("key");
    const int64_t player = playerOf(service, request);
    if (request.body.size() > LongestText || bucket.size() + key.size() > LongestName) throw Refusal(413, "too large");
    if (key == Tally)
      checkRating(service, player, find(service, request).value_or("{}"), request.body);
    else
      checkSuggestion(service, player, bucket, key);
    data.run("insert or replace into objects values(?, ?, ?)", bucket, key, request.body);
  });
  // One or several: ?key=a&key=b
  service.remove("/objects", [&](auto& request, auto&) {
    const int64_t player = playerOf(service, request);
    size_t count = request.get_param_value_count("key");
    // All keys are checked before the first is deleted, so one that isn't his stops the whole
    // request. The tally is nobody's own and can't be deleted here.
    for (size_t i = 0; i < count; ++i) checkRight(player, request.get_param_value("key", i));
    for (size_t i = 0; i < count; ++i)
      data.run("delete from objects where bucket = ? and key = ?", request.get_param_value("bucket"),
               request.get_param_value("key", i));
  });
});

}  // namespace Tolvaran::Services
