#include "online/account/platform_account.h"

#include <sys/stat.h>

#include <filesystem>
#include <map>

#include "core/crypto/secret.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "engine/web/web.h"
#include "game/g_env.h"
#include "online/account/bs_client.h"
#include "online/net/published_file.h"

namespace Tolvaran {

using Engine::Web;
using Engine::WebRequest;

void PlatformAccount::Init() { BSClient::isInit = true; }

// Each line holds a key and the address of its service: whoever runs another one can't sign in there as the player.
std::string PlatformAccount::key() {
  GameActs itself;
  const std::string file = GFileUtil::LocateFile("account.key"), service = GEnv::AccountAddress.str();
  const std::string kept = readFile(file).value_or("");
  std::string known, all;
  for (std::string_view line : splitText(kept, "\n")) {
    line = trimmed(line);
    if (line.empty()) continue;
    const size_t end = std::min(line.find(' '), line.size());
    const std::string key(line.substr(0, end)), address(trimmed(line.substr(end)));
    // Earlier versions had a single key, without an address.
    if (address.empty() || address == service) known = key;
    all += key + " " + (address.empty() ? service : address) + "\n";
  }
  // A new key would be another account, without the player's saves. If the file is empty, its content may still come.
  if (all.empty() && isThere(file)) throw std::runtime_error("can't read " + file);
  if (known.empty()) {
    known = newSecret();
    all += known + " " + service + "\n";
  }
  if (all != kept) writeFile(file, all, 0600);
  chmod(file.c_str(), S_IRUSR | S_IWUSR);  // earlier versions left it open to everybody
  return known;
}

Ref<WebRequest> PlatformAccount::request(std::string method, const std::string& path) {
  Ref request = make<WebRequest>();
  request->method = std::move(method);
  request->url = GEnv::AccountAddress.str() + path;
  if (!session_.empty()) request->headers.push_back("Authorization: Bearer " + session_);
  return request;
}

void PlatformAccount::LoginWithCallback(SignedIn callback) {
  JsonWriter body;
  try {
    body.beginObject();
    body.name("key");
    body.text(key());
    body.endObject();
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    return callback(false, {}, {});
  }
  session_.clear();
  Ref<WebRequest> ask = request("POST", "/account/sign-in");
  ask->timeout = 10;
  ask->body = body.str();
  ask->onDone = [callback = std::move(callback)](WebRequest& answer) {
    std::map<std::string, std::string> fields;
    try {
      if (!answer.failed()) {
        JsonReader in(answer.answer, "sign-in");
        in.beginObject();
        while (in.nextMember()) {
          std::string name(in.name());
          fields[name] = in.text();
        }
      }
    } catch (const JsonError& e) { KLog::Err("{0}", e.what()); }
    Str id = fields["id"];
    std::string session = fields["session"];
    // The id names the folder of the player's saves.
    if (!PublishedFile::isPlainName(id) || session.empty()) return callback(false, {}, {});
    // The first account stays in use, so its saves never go to another one.
    if (BSClient::lastUid.empty() || BSClient::lastUid == id) session_ = session;
    callback(true, id, fields["name"]);
  };
  Web::send(ask);
}

void PlatformAccount::SetName(const Str& name, std::function<void(bool)> done) {
  JsonWriter body;
  body.beginObject();
  body.name("name");
  body.text(name.sv());
  body.endObject();
  Ref<WebRequest> ask = request("POST", "/account/name");
  ask->body = body.str();
  ask->onDone = [done = std::move(done)](WebRequest& answer) { done(!answer.failed()); };
  Web::send(ask);
}

void PlatformAccount::Logout() {
  if (session_.empty()) return;
  Web::send(request("POST", "/account/sign-out"));
  session_.clear();
}

}  // namespace Tolvaran
