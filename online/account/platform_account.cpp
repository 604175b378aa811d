#include "online/account/platform_account.h"

#include <sys/stat.h>

#include <filesystem>
#include <map>
#include <sstream>

#include "core/crypto/comment_keys.h"
#include "core/crypto/key_settings.h"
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
#include "online/user_mgr.h"

namespace Tolvaran {

using Engine::Web;
using Engine::WebRequest;

void PlatformAccount::Init() { BSClient::isInit = true; }

namespace {

// Each service has a key of its own: whoever runs another one can't sign in there as the player.
struct Account {
  std::string key, service;
  std::string name;  // of the player's folder there; NotYet until the first sign-in, empty in those of earlier versions
};
constexpr const char* NotYet = "?";

// In account.key the name has a line of its own, behind that of the key: earlier versions, which may share the file,
// would take a longer one for another service's, and make a new account.
constexpr const char* Name = "name";

std::string fileOfAccounts() { return GFileUtil::LocateFile("account.key"); }

std::vector<Account> accountsIn(std::string_view text) {
  std::vector<Account> accounts;
  for (std::string_view line : splitText(text, "\n")) {
    std::istringstream words{std::string(line)};
    Account account;
    words >> account.key >> account.service;
    if (account.key == Name && !accounts.empty()) accounts.back().name = account.service;
    if (account.key.empty() || account.key == Name) continue;
    if (account.service.empty()) account.service = GEnv::AccountAddress.str();  // once there was a single key
    accounts.push_back(std::move(account));
  }
  return accounts;
}

auto accountHere(std::vector<Account>& accounts) {
  return std::ranges::find(accounts.rbegin(), accounts.rend(), GEnv::AccountAddress.str(), &Account::service);
}

void writeAccounts(const std::vector<Account>& accounts, const std::string& before) {
  std::string text;
  for (auto& account : accounts) {
    text += account.key + " " + account.service + "\n";
    if (!account.name.empty()) text += std::string(Name) + " " + account.name + "\n";
  }
  if (text != before) writeFile(fileOfAccounts(), text, 0600);
}

}  // namespace

std::string PlatformAccount::key() {
  GameActs itself;
  const std::string file = fileOfAccounts(), kept = readFile(file).value_or("");
  std::vector<Account> accounts = accountsIn(kept);
  // A new key would be another account, without the player's saves. If the file is empty, its content may still come.
  if (accounts.empty() && isThere(file)) throw std::runtime_error("can't read " + file);
  if (accountHere(accounts) == accounts.rend()) accounts.push_back({newSecret(), GEnv::AccountAddress.str(), NotYet});
  writeAccounts(accounts, kept);
  chmod(file.c_str(), S_IRUSR | S_IWUSR);  // earlier versions left it open to everybody
  return accountHere(accounts)->key;
}

// Services count their players, each from 1 on. Whoever is number 1 at a second one mustn't find there, and send there,
// what belongs to the account at the first: he has another name.
std::string PlatformAccount::nameOf(const std::string& id) {
  GameActs itself;
  const std::string kept = readFile(fileOfAccounts()).value_or("");
  std::vector<Account> accounts = accountsIn(kept);
  const auto own = accountHere(accounts);
  if (own == accounts.rend()) throw std::runtime_error("the account's key is gone");
  const bool isNew = own->name == NotYet;
  if (!isNew && !own->name.empty()) return own->name;
  const auto isTaken = [&](const std::string& name) {
    const bool hasFolder = isThere(GFileUtil::LocateFile("saves/" + name + BSClient::OfAccount));
    return std::ranges::count(accounts, name, &Account::name) > 0 || (hasFolder && (isNew || name != id));
  };
  std::string name = id;
  for (int i = 2; isTaken(name); ++i) name = id + "_" + std::to_string(i);
  // Two accounts of earlier versions may have shared a folder. It stays with the first.
  const bool isFirst = std::ranges::count(own + 1, accounts.rend(), std::string(), &Account::name) == 0;
  if (!isNew && !isFirst && name == id) return name;
  own->name = name;
  try {
    writeAccounts(accounts, kept);
  } catch (const std::exception& e) {  // the disk is full, perhaps of his games: he must reach them
    if (isNew || name != id) throw;
    KLog::Err("{0}", e.what());
  }
  return name;
}

std::string PlatformAccount::commentKey() {
  const std::string& messages = KeySettings::current().ServiceMessages;
  return CommentKeys::secret(GEnv::get_useSDKLogin() ? std::string_view(key_) : UserMgr::DwyUID.sv(), messages);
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
  std::string secret;
  try {
    secret = key();
    body.beginObject();
    body.name("key");
    body.text(secret);
    body.endObject();
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    return callback(false, {}, {});
  }
  session_.clear();
  Ref<WebRequest> ask = request("POST", "/account/sign-in");
  ask->timeout = 10;
  ask->body = body.str();
  ask->onDone = [callback = std::move(callback), secret](WebRequest& answer) {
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
    std::string session = fields["session"];
    // The id names the folder of the player's saves.
    if (!PublishedFile::isPlainName(fields["id"]) || session.empty()) return callback(false, {}, {});
    Str name;
    try {
      name = nameOf(fields["id"]);
    } catch (const std::exception& e) {
      KLog::Err("{0}", e.what());
      return callback(false, {}, {});
    }
    // The first account stays in use, so its saves never go to another one.
    if (BSClient::lastUid.empty() || BSClient::lastUid == name) session_ = session, key_ = secret;
    callback(true, name, fields["name"]);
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
