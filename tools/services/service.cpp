#include "tools/services/service.h"

#include "core/text/format.h"
#include "tools/services/message.h"
#include "tools/services/players.h"

namespace Tolvaran::Services {

constexpr size_t LongestRequest = 8 << 20, MostConnections = 256;
constexpr const char* MessagePath = "/Control/addMsg.ashx";

void keepLatest(Database& data, const char* table, const char* owner, int64_t whose, int64_t most) {
  const std::string question = formatText(
      "delete from {0} where rowid in (select rowid from {0} where {1} = ? order by rowid desc limit -1 offset ?)",
      table, owner);
  data.run(question.c_str(), whose, most);
}

Service::Service(const std::string& folder) : folder(folder), keys(folder), data(folder + "/data.sqlite") {
  server_.set_payload_max_length(LongestRequest);
  server_.set_keep_alive_timeout(1);  // seconds; its end waits for them
  // Each connection holds a thread for as long as its client takes.
  server_.new_task_queue = [] { return new httplib::ThreadPool(MostConnections); };
  // The library refuses forms longer than 8 kB, and parts that say what they are between "form-data" and their name, as
  // the game's do; and it unpacks what is packed to any size. So it gets all bodies as they are. Nor has it a limit for
  // bodies that don't say how long they are, and for how often one answer holds the same range.
  server_.set_pre_routing_handler([](const httplib::Request& constant, httplib::Response& response) {
    using enum httplib::Server::HandlerResponse;
    auto& request = const_cast<httplib::Request&>(constant);
    if (request.has_header("Transfer-Encoding")) {
      response.status = 411;
      response.set_header("Connection", "close");
      return Handled;
    }
    auto type = request.headers.find("Content-Type");
    if (type != request.headers.end()) type->second.insert(0, "raw-");
    request.headers.erase("Content-Encoding");
    request.ranges.clear();
    return Unhandled;
  });
  post(MessagePath, [this](auto& request, auto& response) { answerMessage(request, response); });
  for (auto add : Requests::all()) add(*this);
  putGuessableAside(data);
}

Service::Handler Service::alone(Handler handler) {
  return [this, handler = std::move(handler)](auto& request, auto& response) {
    std::lock_guard lock(one_);
    try {
      handler(request, response);
    } catch (const Refusal& e) {
      response.status = e.status;
      response.set_content(e.what(), "text/plain");
    } catch (const std::exception& e) {
      fprintf(stderr, "%s %s: %s\n", request.method.c_str(), request.path.c_str(), e.what());
      response.status = 500;
    }
  };
}

void Service::get(const std::string& path, Handler handler) { server_.Get(path, alone(std::move(handler))); }
void Service::post(const std::string& path, Handler handler) { server_.Post(path, alone(std::move(handler))); }
void Service::put(const std::string& path, Handler handler) { server_.Put(path, alone(std::move(handler))); }
void Service::remove(const std::string& path, Handler handler) { server_.Delete(path, alone(std::move(handler))); }

void Service::answerMessage(const httplib::Request& request, httplib::Response& response) {
  Message message = readMessage(request, keys);
  auto answer = answers_.find(message.value("action"));
  if (answer == answers_.end()) throw Refusal(400, "no such action");
  response.set_content(answer->second(message), "application/json");
}

int Service::open(int port) {
  if (port == 0) return server_.bind_to_any_port("127.0.0.1");
  if (!server_.bind_to_port("127.0.0.1", port)) throw std::runtime_error("the port is taken");
  return port;
}

std::string Service::settings(int port) const {
  std::string host = "127.0.0.1:" + std::to_string(port), address = "http://" + host;
  return "[GEnv]\nAccountAddress=" + address + "\nNoticeAddress=" + address + "\nRepairAddress=" + address +
         "\nCommentAddress=" + host + "\n[Keys]\n" + keys.settings();
}

}  // namespace Tolvaran::Services
