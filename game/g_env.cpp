/*
 * Holds settings for the whole program and fills them from a text file. ReadEnv first looks
 * whether the file can be read at all; if not, the values stay as they were. Otherwise it loads
 * the keys, then the addresses, some of which it hands to Engine::Web, then the lighting, and last
 * the set of DLCs that are switched off.
 */
#include "game/g_env.h"

#include "core/crypto/key_settings.h"
#include "core/files/file_util.h"
#include "core/files/ini.h"
#include "core/files/record_file.h"
#include "core/files/unread_files.h"
#include "core/system/device.h"
#include "engine/web/web.h"
#include "game/enums/dlc.h"
#include "mods/mod_files.h"

namespace Tolvaran {

// ReadEnv leaves UseCombineTex, UnLockGameMode and LodCountPerUpdate as they are set here.
bool GEnv::UseCombineTex = false;
bool GEnv::UnLockGameMode = true;
bool GEnv::NoItemLightRay = false;
bool GEnv::NoLightObj = false;
int GEnv::LodCountPerUpdate = 250;
Str GEnv::AmbientLight = "#272727";
float GEnv::LightScale = 1;
float GEnv::LightScale_Item = 1;
float GEnv::LightScale_Plant = 1;
float GEnv::LightScale_Build = 1;
float GEnv::LightScale_Npc = 1;
Str GEnv::WhiteSkyLight = "#FFFFFFFF";
bool GEnv::OldOk = false;
Str GEnv::SupportAddress;
Str GEnv::ForumAddress, GEnv::NewsAddress, GEnv::FriendsAddress, GEnv::TalkAddress, GEnv::ChatGroups, GEnv::ChatCode;
Str GEnv::AccountAddress;
Str GEnv::NoticeAddress;
Str GEnv::RepairAddress;
Str GEnv::CommentAddress;
Str GEnv::DeveloperName = "Developer";
Set<DLC> GEnv::InvalidDLC = Set<DLC>::make();

Str GEnv::get_DeviceIdentifier() { return GAndroidFunc::getModel(); }

constexpr const char* SettingsFile = "Settings/genv.txt";

static std::optional<std::string> readSettings() {
  const std::string file = GFileUtil::FindFile(SettingsFile);
  try {
    return GFileUtil::ReadTXT(file, true);
  } catch (const std::exception& e) {
    const std::string why = e.what();
    // The message may already begin with the path, which is then not put before it twice.
    UnreadFiles::note(why.starts_with(file) ? why : file + ": " + why);
    RecordFile::lacksKeys = true;
  }
  return {};
}

static void readKeys() {
  // Forgotten first, so that keys from an earlier reading do not outlast the player's file they
  // came from.
  KeySettings::forgetPlayers();
  for (auto& place : ModFiles::placesOfGameAndPlayer(SettingsFile)) {
    const auto text = GFileUtil::ReadTXT(place.path, true);
    if (!text) continue;
    const auto ini = KIniReader::OpenString(*text, "genv.txt");
    ModFiles::isOfGame(place) ? KeySettings::current().Load(ini) : KeySettings::usePlayers(ini);
  }
}

void GEnv::ReadEnv() {
  // Comes before the early return, so that without readable settings the last list handed over is
  // the empty one.
  Engine::Web::allow({});
  const auto text = readSettings();
  if (!text) return;
  auto ini = KIniReader::OpenString(*text, "genv.txt");
  auto get = [&]<class T>(std::string_view key, T otherwise) { return ini.GetValue("GEnv", key, otherwise); };
  auto set = [](auto& target, const auto& value, bool given) {
    if (given) target = value;
  };

  readKeys();
  SupportAddress = get("SupportAddress", std::string());
  ForumAddress = get("ForumAddress", std::string());
  NewsAddress = get("NewsAddress", std::string());
  FriendsAddress = get("FriendsAddress", std::string());
  TalkAddress = get("TalkAddress", std::string());
  ChatGroups = get("ChatGroups", std::string());
  ChatCode = get("ChatCode", std::string());
  AccountAddress = get("AccountAddress", std::string());
  NoticeAddress = get("NoticeAddress", std::string());
  RepairAddress = get("RepairAddress", std::string());
  CommentAddress = get("CommentAddress", std::string());
  // The setting has no scheme, so one is put before it; an empty setting stays empty.
  const std::string comments = CommentAddress.empty() ? "" : "http://" + CommentAddress.str();
  Engine::Web::allow({AccountAddress.str(), NoticeAddress.str(), RepairAddress.str(), comments});
  DeveloperName = get("DeveloperName", DeveloperName.str());
  NoItemLightRay = get("NoItemLightRay", 0) == 1;
  NoLightObj = get("NoLightObj", 0) == 1;
  auto light = get("EnvLight", std::string()), sky = get("WhiteSkyLight", std::string());
  // -1 stands for a missing entry: only a scale above 0 replaces the current one.
  float scale = get("LightScale", -1.f);
  set(AmbientLight, light, !light.empty());
  set(LightScale, scale, scale > 0);
  // The general scale has to be settled by now, as it is what the four fall back on. With
  // LightScale 2 and LightScale_Npc 3, items, plants and buildings get 2 and NPCs 3.
  LightScale_Item = get("LightScale_Item", LightScale);
  LightScale_Plant = get("LightScale_Plant", LightScale);
  LightScale_Build = get("LightScale_Build", LightScale);
  LightScale_Npc = get("LightScale_Npc", LightScale);
  set(WhiteSkyLight, sky, !sky.empty());
  OldOk = get("OldOk", 0) == 1;
  testSetting_ = get("EnableTest", 0) == 1;

  // A new set, so that a DLC switched off at an earlier reading does not stay so.
  InvalidDLC = Set<DLC>::make();
  // A DLC without an entry counts as 1 and stays valid; an entry of 0 or less puts it into the
  // set.
  for (int i = 0; i < int(DLC::_COUNT); ++i)
    if (ini.GetValue("DLC", findEnum("DLC")->nameOf(i), 1) < 1) InvalidDLC.Add(DLC(i));
}

}  // namespace Tolvaran

#include "game/g_env.inc"
