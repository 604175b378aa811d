// Says what it was told, and signs it: the way in which the account service and the game make sure of one another.
#include "core/crypto/form_signature.h"
#include "core/json/json_writer.h"
#include "tools/services/accounts.h"

namespace Tolvaran::Services {

// Takes a copy of the fields, as it adds two of its own. The time goes in first, so that the
// signature covers it.
static std::string signedObject(const Keys& keys, std::map<std::string, std::string> fields) {
  fields["timestamp"] = std::to_string(std::time(nullptr));
  // The right side is worked out before the field is made, so the signature doesn't cover an empty
  // "sign".
  fields["sign"] = formSignature(fields, keys.shared());
  JsonWriter out;
  out.beginObject();
  for (auto& [name, value] : fields) {
    out.name(name);
    out.text(value);
  }
  out.endObject();
  return std::string(out.str());
}

static void echo(const Keys& keys, std::map<std::string, std::string> fields, httplib::Response& response) {
  std::string signature = fields["sign"];
  // The signature was made over the other fields, so it must be out before the comparison.
  fields.erase("sign");
  bool genuine = signature == formSignature(fields, keys.shared());
  // Only now, as the signature covers the time too; signedObject puts in a new one.
  fields.erase("timestamp");
  JsonWriter answer;
  answer.beginObject();
  if (genuine) {
    answer.name("data");
    // Here the signed object is nested as JSON, while a refusal carries it as a text in "message".
    answer.raw(signedObject(keys, fields));
  } else {
    constexpr int BadSignature = 400;
    response.status = BadSignature;
    answer.name("statusCode");
    answer.integer(BadSignature);
    answer.name("message");
    answer.text(signedObject(keys, {{"reason", "signature"}}));
  }
  answer.endObject();
  response.set_content(std::string(answer.str()), "application/json");
}

static const Requests echoes([](Service& service) {
  service.post("/echo", [&](auto& request, auto& response) { echo(service.keys, readFields(request.body), response); });
  service.get("/echo", [&](auto& request, auto& response) {
    echo(service.keys, {request.params.begin(), request.params.end()}, response);
  });
});

}  // namespace Tolvaran::Services
