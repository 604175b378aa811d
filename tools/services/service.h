#pragma once
#include <httplib.h>

#include "core/prelude.h"
#include "tools/services/database.h"
#include "tools/services/keys.h"

namespace Tolvaran::Services {

// What the game posts to the message address, opened: the values of its encrypted part, the fields beside it, and
// files.
struct Message {
  std::map<std::string, std::string> values;
  std::map<std::string, std::string> fields;
  std::map<std::string, std::string> files;  // by file name

  const std::string& value(const std::string& name) const { return of(values, name); }
  const std::string& field(const std::string& name) const { return of(fields, name); }

 private:
  static const std::string& of(const std::map<std::string, std::string>& all, const std::string& name);
};

// A request that can't be fulfilled; the server answers with this and goes on.
struct Refusal : std::runtime_error {
  Refusal(int status, const std::string& why) : std::runtime_error(why), status(status) {}
  int status;
};

// A player may keep so much here and no more, or one could fill the disk, and nobody's games would be kept any longer.
// Given the answer to "select count(*)": what he has beside the new one.
inline void checkRoom(const std::vector<Row>& kept, int64_t most) {
  if (kept.at(0).whole(0) >= most) throw Refusal(413, "there is no room for more: delete something first");
}

// The other way: of what he sends there all the time, he keeps the latest.
void keepLatest(Database& data, const char* table, const char* owner, int64_t whose, int64_t most);

// Answers on this machine only. Requests are handled one at a time.
class Service {
 public:
  using Handler = std::function<void(const httplib::Request&, httplib::Response&)>;
  using Answer = std::function<std::string(const Message&)>;  // the JSON text of the reply

  explicit Service(const std::string& folder);

  void get(const std::string& path, Handler handler);
  void post(const std::string& path, Handler handler);
  void put(const std::string& path, Handler handler);
  void remove(const std::string& path, Handler handler);
  // For the messages with this action: service.message("like", answer)
  void message(const std::string& action, Answer answer) { answers_[action] = std::move(answer); }

  int open(int port);  // 0: any that is free. Returns the port.
  void run() { server_.listen_after_bind(); }
  void stop() { server_.stop(); }
  std::string settings(int port) const;  // for the game's Settings/genv.txt

  std::string published() const { return folder + "/published"; }  // what the makers have for everybody

  const std::string folder;
  Keys keys;
  Database data;

 private:
  Handler alone(Handler handler);
  void answerMessage(const httplib::Request& request, httplib::Response& response);

  httplib::Server server_;
  std::map<std::string, Answer> answers_;
  std::mutex one_;
};

// Each group of requests has a file of its own, and says so there:
//   static const Requests notices([](Service& service) { service.get("/Notice/...", ...); });
struct Requests {
  explicit Requests(void (*add)(Service&)) { all().push_back(add); }
  static std::vector<void (*)(Service&)>& all() {
    static std::vector<void (*)(Service&)> groups;
    return groups;
  }
};

}  // namespace Tolvaran::Services
