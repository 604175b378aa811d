// Small files that all players share. They may add to the tally of ratings and leave suggestions of their own; what
// stands in Settings/ is the makers', and is sent encrypted.
#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "tools/services/accounts.h"

namespace Tolvaran::Services {

constexpr const char* Makers = "Settings/";

static std::optional<std::string> find(Service& service, const httplib::Request& request) {
  std::string bucket = request.get_param_value("bucket"), key = request.get_param_value("key");
  if (key.starts_with(Makers)) {
    auto text = key.find("..") == key.npos ? readFile(service.published() + "/" + key) : std::nullopt;
    return text ? std::optional(AES::Encrypt(*text, service.keys.transfer())) : text;
  }
  auto found = service.data.run("select data from objects where bucket = ? and key = ?", bucket, key);
  return found.empty() ? std::nullopt : std::optional(found[0].text(0));
}

static void checkRight(Service& service, const httplib::Request& request, const std::string& key) {
  std::string own = "Comment/Suggestion/" + std::to_string(playerOf(service, request)) + "_";
  bool isTally = key == "Comment/Star.txt" && request.method == "PUT";
  if (!isTally && !key.starts_with(own)) throw Refusal(403, "not yours");
}

static const Requests objects([](Service& service) {
  auto& data = service.data;
  data.run("create table if not exists objects(bucket, key, data, primary key(bucket, key))");
  service.get("/objects/exists", [&](auto& request, auto& response) {
    playerOf(service, request);
    response.set_content(find(service, request) ? "1" : "0", "text/plain");
  });
  service.get("/objects", [&](auto& request, auto& response) {
    playerOf(service, request);
    auto object = find(service, request);
    if (!object) throw Refusal(404, "no such object");
    response.set_content(*object, "application/octet-stream");
  });
  service.put("/objects", [&](auto& request, auto&) {
    std::string key = request.get_param_value("key");
    checkRight(service, request, key);
    data.run("insert or replace into objects values(?, ?, ?)", request.get_param_value("bucket"), key, request.body);
  });
  // One or several: ?key=a&key=b
  service.remove("/objects", [&](auto& request, auto&) {
    size_t count = request.get_param_value_count("key");
    for (size_t i = 0; i < count; ++i) checkRight(service, request, request.get_param_value("key", i));
    for (size_t i = 0; i < count; ++i)
      data.run("delete from objects where bucket = ? and key = ?", request.get_param_value("bucket"),
               request.get_param_value("key", i));
  });
});

}  // namespace Tolvaran::Services
