/*
 * Writes each event as a flat JSON object of texts and posts it to "/statistics" through
 * PlatformAccount, which adds the session if there is one. Init has to run before the first event,
 * or channel and version go out empty.
 */
#include "online/account/db_mgr.h"

#include "core/json/json.h"
#include "engine/web/web.h"
#include "game/g_env.h"
#include "online/account/platform_account.h"
#include "save/my_player_prefs.h"

namespace Tolvaran {

void DBMgr::send(const std::string& event, const Properties& properties) {
  if (GEnv::AccountAddress.empty()) return;
  JsonWriter body;
  body.beginObject();
  auto add = [&](std::string_view name, std::string_view value) {
    body.name(name);
    body.text(value);
  };
  add("event", event);
  add("channel", channel_);
  add("version", version_);
  for (auto& [name, value] : properties_) add(name, value);
  for (auto& [name, value] : properties) add(name, value);
  body.endObject();
  Ref request = PlatformAccount::request("POST", "/statistics");
  request->body = body.str();
  Engine::Web::send(request);
}

void DBMgr::Init(const Str& channel, const Str& version) {
  channel_ = channel.str();
  version_ = version.str();
}

void DBMgr::Login(const Str& uid) { send("login", {{"user", uid.str()}}); }
void DBMgr::Logout() { send("logout", {}); }
void DBMgr::SetUserName(const Str& username) { send("user", {{"name", username.str()}}); }
void DBMgr::SetLevel(int level) { send("user", {{"level", std::to_string(level)}}); }
void DBMgr::SetServer(const Str& server) { send("user", {{"server", server.str()}}); }

void DBMgr::Track(const Str& eventNameDic, const Properties& objs, bool save) {
  // Comes before the mark is set, so an event tracked without a service can still be sent later.
  if (GEnv::AccountAddress.empty()) return;
  // The mark is set below even if save is false: Track("a") and then Track("a", {}, true) send one
  // event, not two.
  if (save && MyPlayerPrefs::GetInt(eventNameDic) == 1) return;
  send(eventNameDic.str(), objs);
  MyPlayerPrefs::SetInt(eventNameDic, 1);
}

void DBMgr::SetStaticProperties(const Properties& objs) {
  for (auto& property : objs) {
    // Dropping the old entry first keeps each name single, with its newest value.
    std::erase_if(properties_, [&](auto& known) { return known.first == property.first; });
    properties_.push_back(property);
  }
}

}  // namespace Tolvaran
