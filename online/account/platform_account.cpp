#include "online/account/platform_account.h"

#include <sys/random.h>
#include <sys/stat.h>

#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "engine/web/web.h"
#include "game/g_env.h"
#include "online/account/bs_client.h"

namespace Tolvaran {

using Engine::Web;
using Engine::WebRequest;

constexpr size_t KeyBytes = 32;

void PlatformAccount::Init() { BSClient::isInit = true; }

std::string PlatformAccount::key() {
  std::string file = GFileUtil::LocateFile("account.key");
  if (auto kept = readFile(file); kept && !kept->empty()) return *kept;
  std::string bytes(KeyBytes, 0);
  if (getrandom(bytes.data(), bytes.size(), 0) != ssize_t(bytes.size())) throw std::runtime_error("no random bytes");
  std::string made = hexText(bytes);
  writeFile(file, made);
  chmod(file.c_str(), S_IRUSR | S_IWUSR);
  return made;
}

Ref<WebRequest> PlatformAccount::request(std::string method, const std::string& path) {
  Ref request = make<WebRequest>();
  request->method = std::move(method);
  request->url = GEnv::AccountAddress.str() + path;
  if (!session_.empty()) request->headers.push_back("Authorization: Bearer " + session_);
  return request;
}

void PlatformAccount::LoginWithCallback(SignedIn callback) {
  session_.clear();
  Ref<WebRequest> ask = request("POST", "/account/sign-in");
  ask->timeout = 10;
  JsonWriter body;
  body.beginObject();
  body.name("key");
  body.text(key());
  body.endObject();
  ask->body = body.str();
  ask->onDone = [callback = std::move(callback)](WebRequest& answer) {
    Str id, name;
    try {
      if (!answer.failed()) {
        JsonReader in(answer.answer, "sign-in");
        in.beginObject();
        while (in.nextMember()) {
          std::string member(in.name()), value(in.text());
          if (member == "id") id = value;
          if (member == "name") name = value;
          if (member == "session") session_ = value;
        }
      }
    } catch (const JsonError& e) { KLog::Err("{0}", e.what()); }
    bool success = !id.empty() && !session_.empty();
    callback(success, success ? id : Str(), success ? name : Str());
  };
  Web::send(ask);
}

void PlatformAccount::Logout() {
  if (session_.empty()) return;
  Web::send(request("POST", "/account/sign-out"));
  session_.clear();
}

}  // namespace Tolvaran
