#include "save/globle_data_mgr.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/record_file.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/json/json.h"
#include "core/json/players_record.h"
#include "core/time/machine.h"
#include "core/time/ticks.h"
#include "game/enums/game_mode.h"
#include "game/world.h"
#include "npc/npc.h"
#include "online/player_data_mgr.h"
#include "online/player_sync_object.h"
#include "save/kept_by_scripts.h"
#include "save/player_file.h"
#include "save/player_settings.h"
#include "save/remembered_player.h"
#include "save/save_load_helper.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

Ref<GlobleDataMgr> GlobleDataMgr::Instance;

namespace {

Ref<GlobleDataMgr> waiting;  // while a replay is played

Str usualFile() { return GlobleDataMgr::get_path() + "/GlobalData.gsave"; }

// If the usual file belongs to another player, this player's file stands beside it.
Str dataFile() {
  int length = 0;
  const PlayerFile usual{GameUlt::GetFileHead(usualFile(), length), {}};
  if (usual.isMine()) return usualFile();
  return GlobleDataMgr::get_path() + "/GlobalData." + hexText(md5(GameUlt::get_FileHeadUserID().sv())) + ".gsave";
}

Ref<GlobleDataMgr> recordIn(std::string_view text, const Str& source) {
  Ref record = fromJson<GlobleDataMgr>(text, source);
  PlayersRecord::mendRead(record);
  return record;
}

Ref<GlobleDataMgr> recordOf(const std::string& bytes) {
  return KeySettings::withEither(
      [&] { return recordIn(PlayerFile::of(bytes, KeySettings::current().PlayerData).text, dataFile()); });
}

// The plain file of early versions is read once. Its values by key are not carried over.
bool carryOldFileOver() {
  if (isThere(usualFile().str())) return false;  // an old backup was copied here
  std::string file = GlobleDataMgr::get_path().str() + "/GlobleData.data";
  auto text = isFile(file) ? readFile(file) : std::nullopt;
  Ref<GlobleDataMgr> old = text ? SaveLoadHelper::Load<GlobleDataMgr>(*text) : nullptr;
  if (!old) return false;
  PlayersRecord::mendRead(old);
  old->RemoveAll();
  old->Datas_Ss.Clear();
  GlobleDataMgr::Instance = old;
  GlobleDataMgr::SaveData();
  std::error_code stays;
  if (!old->modifier) std::filesystem::rename(file, file + ".former", stays);
  return true;
}

// Settings that are about the machine, not about the game.
constexpr const char* OfTheMachine[] = {"Music", "Voice", "SystemCursor", "LockMouse"};

PlayerMiscData& account() { return *PlayerDataMgr::Instance()->PlayerMiscData; }

}  // namespace

Str GlobleDataMgr::get_path() { return GFileUtil::GetSaveFolder(); }

void GlobleDataMgr::SaveData() {
  if (!Instance || !Instance->modifier || waiting || PlayerFile::isForLater()) return;
  GameActs itself;
  try {
    PlayersRecord::joinOthers(*Instance, dataFile().str(), recordOf);
    Instance->UserKey = Instance->GetUserKey();
    PlayerFile file{nullptr, PlayersRecord::text(*Instance)};
    file.head = new GameUlt::FileHead;
    file.head->UserID = GameUlt::get_FileHeadUserID();
    file.write(dataFile(), KeySettings::current().PlayerData);
    Instance->modifier = false;
  } catch (const std::exception& e) { PlayerFile::tellUnwritten(dataFile(), e); }
}

// A file that can't be read is put aside for a new one; that of another player stays.
void GlobleDataMgr::LoadData() {
  GameActs itself;
  try {
    if (carryOldFileOver()) return;
    const bool anothers = dataFile() != usualFile();
    if (anothers) KLog::Err("无法读取其他用户的gsave文件!");
    const auto bytes = RecordFile::read(dataFile().str());
    if (!bytes && anothers) {
      if (!Instance) Instance = new GlobleDataMgr;
      return;
    }
    Instance = bytes ? recordOf(*bytes) : nullptr;
    if (Instance) return KeptByScripts::dropExcess(Instance->Keepers, Instance->Datas, Instance->Datas_S);
  } catch (const std::exception& e) { KLog::Err("{0}: {1}", dataFile(), e.what()); }
  RecordFile::putAside(dataFile().str());
  Instance = new GlobleDataMgr;
  Instance->modifier = true;
}

// Replays are passed on, and show nobody where the player keeps his files, or who has died.
Str RememberedPlayer::asText() {
  if (!GlobleDataMgr::Instance) return "";
  Ref shown = fromJson<GlobleDataMgr>(toJson(GlobleDataMgr::Instance));
  shown->Datas_S.Remove("RPGMAPDIR");
  shown->NpcDatas.Clear();
  return toJson(shown);
}

void RememberedPlayer::replaceBy(const Str& text) {
  putBack();
  auto other = text.empty() ? nullptr : recordIn(text.sv(), "replay");
  if (!other || !GlobleDataMgr::Instance) return;
  waiting = std::exchange(GlobleDataMgr::Instance, other);
  other->WorkShopInfos = waiting->WorkShopInfos;
  for (auto key : OfTheMachine) {
    other->Datas.Remove(key);
    if (auto value = waiting->Datas.find(key)) other->Datas[key] = *value;
  }
}

void RememberedPlayer::putBack() {
  if (!waiting) return;
  GlobleDataMgr::Instance = std::exchange(waiting, nullptr);
  GlobleDataMgr::SaveData();
}

static std::map<std::string, float> valuesNow() {
  std::map<std::string, float> all;
  for (auto& [name, value] : GlobleDataMgr::Instance->Datas) all[name.str()] = value;
  return all;
}

static std::string keysNow() {
  auto only = make<GlobleDataMgr>();
  only->InputKeyDatas = GlobleDataMgr::Instance->InputKeyDatas;
  return toJson(only);
}

RememberedPlayer::Choosing::Choosing() {
  if (!waiting) return;
  values_ = valuesNow();
  keys_ = keysNow();
}

void RememberedPlayer::Choosing::handOn() const {
  if (!waiting) return;
  auto values = valuesNow();
  for (auto& [name, value] : values)
    if (auto old = values_.find(name); old == values_.end() || old->second != value) waiting->SetFloat(name, value);
  for (auto& [name, value] : values_)
    if (!values.contains(name)) waiting->DeleteKey(name);
  if (keysNow() != keys_) {
    waiting->InputKeyDatas = GlobleDataMgr::Instance->InputKeyDatas.copy();
    waiting->modifier = true;
  }
}

void GlobleDataMgr::SetInt(const Str& k, int v, bool changed) {
  if (!KeptByScripts::mayChange(k, Keepers)) return;
  KeptByScripts::check(k, float(v), Keepers, Datas, Datas_S);
  Datas[k] = float(v);
  modifier |= changed;
}
void GlobleDataMgr::SetFloat(const Str& k, float v) {
  if (!KeptByScripts::mayChange(k, Keepers)) return;
  KeptByScripts::check(k, v, Keepers, Datas, Datas_S);
  Datas[k] = v;
  modifier = true;
}
void GlobleDataMgr::SetString(const Str& k, const Str& v) {
  if (!KeptByScripts::mayChange(k, Keepers)) return;
  KeptByScripts::check(k, v, Keepers, Datas, Datas_S);
  Datas_S[k] = v;
  modifier = true;
}

Set<Str> GlobleDataMgr::AddStringS(const Str& k, const Str& v) {
  if (!Datas_Ss.get(k).Contains(v) && PlayersRecord::hasRoom(v)) {
    Datas_Ss[k].Add(v);
    modifier = true;
  }
  return Datas_Ss[k];
}

void GlobleDataMgr::DeleteKey(const Str& k) {
  if (!KeptByScripts::mayChange(k, Keepers)) return;
  Datas_S.Remove(k);
  Datas.Remove(k);
  Keepers.Remove(k);
  modifier = true;
}

void GlobleDataMgr::RemoveAll(const Str&) {
  Datas_S.Clear();
  Datas.Clear();
  modifier = true;
}

bool GlobleDataMgr::addNew(List<Str>& list, const Str& name) {
  if (list.Contains(name) || !PlayersRecord::hasRoom(name)) return false;
  list.Add(name);
  return modifier = true;
}

void GlobleDataMgr::CleanFood() {
  NewFood.Clear();
  modifier = true;
}
void GlobleDataMgr::SetMiniHelp(int id) {
  MiniHelp.Add(id);
  modifier = true;
}
void GlobleDataMgr::ClearMiniHelp() {
  MiniHelp.Clear();
  modifier = true;
}

void GlobleDataMgr::AddNpcData(Npc* npc, NpcDataEvent kind) {
  Ref data = new NpcData;
  data->name = npc->GetName();
  data->age = npc->get_Age();
  data->type = kind;
  NpcDatas.Add(data);
  modifier = true;
}

static constexpr const char* FoundedSects = "FoundedSects";

static Str gameAndSect() { return formatText("{0} {1}", World::Instance->SaveID, SchoolMgr::Instance->Prefix); }

// The number of a game proves nothing: each of its saves tells it, and who was once given one can write it into
// another. Older records don't tell it, and a script can call any sect by their names.
SchoolData* GlobleDataMgr::recordOfSect() const {
  const SchoolMgr& own = *SchoolMgr::Instance;
  for (const Str& name : {own.Prefix, gameAndSect()}) {
    SchoolData* sect = PlayerSchools.get(name);
    const bool isOwn = sect && (sect->Game ? sect->Game == World::Instance->SaveID : !ScriptActs::caused());
    if (isOwn && sect->GMaster == own.GrandMaster) return sect;
  }
  return nullptr;
}

void GlobleDataMgr::noteFounding() {
  if (!ScriptActs::caused()) AddStringS(FoundedSects, gameAndSect());
}

void GlobleDataMgr::AddPlayerSchool() {
  auto& own = *SchoolMgr::Instance;
  if (!PlayersRecord::hasRoom(own.Prefix + own.get_Name() + own.GrandMaster)) return;
  Ref sect = recordOfSect();
  if (!sect) {
    // Another game's sect of the same name gives way if the player has founded and named this one here. Else both stay:
    // a mod may have named it, or the save is somebody else's, or his own from another computer.
    const bool isFoundedHere = GetStringS(FoundedSects).Contains(gameAndSect());
    const Ref former = PlayerSchools.get(own.Prefix);
    // A game has one sect. What else it calls its own, a mod has named, and all later games would have it. An older
    // record doesn't tell its game: with this founder it may be that of this sect.
    const bool mayBeOld = former && !former->Game && former->GMaster == own.GrandMaster;
    const auto isOfGame = [](auto& other) { return other->Game == World::Instance->SaveID; };
    if (!isFoundedHere && (mayBeOld || std::ranges::any_of(PlayerSchools.Values(), isOfGame))) return;
    const bool givesWay = !former || (isFoundedHere && former->Game != World::Instance->SaveID);
    const Str name = givesWay ? own.Prefix : gameAndSect();
    PlayerSchools[name] = sect = new SchoolData;
  }
  sect->Game = World::Instance->SaveID;
  sect->Name = own.get_Name();
  sect->GMaster = own.GrandMaster;
  sect->Level = own.Level;
  sect->Rank = own.PrestigeRank;
  sect->GLevel = World::RandomRange(4, 8) + 2 * int(own.Level);
  modifier = true;
}

void GlobleDataMgr::SetInputKey(const Str& k, InputKeyData* data) {
  if (!PlayerSettings::maySet(k)) return;
  InputKeyDatas[k] = data;
  modifier = true;
}
void GlobleDataMgr::ClearInputKeys() {
  if (!PlayerSettings::maySet("InputKeyDatas")) return;
  InputKeyDatas.Clear();
  modifier = true;
}

void GlobleDataMgr::AddWorkShopInfo(int k, ModData* data) {
  WorkShopInfos[k] = data;
  modifier = true;
}
void GlobleDataMgr::RemoveWorkShopInfo(int k) {
  WorkShopInfos.Remove(k);
  modifier = true;
}
void GlobleDataMgr::ClearWorkShopInfo() {
  WorkShopInfos.Clear();
  modifier = true;
}

int GlobleDataMgr::GetAutoSaveIndex() {
  AutoSave = GetAutoSaveIndexNoAdd();
  modifier = true;
  return AutoSave;
}

int GlobleDataMgr::GetSaveID() const {
  int64_t now = ticksOf(Machine::now());
  return int(now ^ now >> 32);
}

void GlobleDataMgr::SetSaveTime(int id, float tol) {
  if (id <= 0 || !World::Instance || World::Instance->GameMode != g_emGameMode::HardCore) return;
  SaveT[id] = tol;
  modifier = true;
}

// The best talismans that were painted are kept with the player's account. Those of older versions still stand here.
float GlobleDataMgr::GetFuValue(const Str& name) const {
  const Str key = "FuPainter_" + name;
  return account().GetFloat(key, GetFloat(key));
}
void GlobleDataMgr::SaveFuValue(const Str& name, float v) {
  v = std::min(v, 1.f);  // as like its model as can be
  if (v > GetFuValue(name)) account().SetFloat("FuPainter_" + name, v);
}

Str GlobleDataMgr::GetUserName() const { return TFMgr::Get("无名修行者"); }
Str GlobleDataMgr::GetPlatformLanguage() const { return TFMgr::Instance->get_IsSimpleChinese() ? Chinese : English; }

}  // namespace Tolvaran

#include "save/globle_data_mgr.inc"
