#include "game/replay/replay_mgr.h"

#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/text/date.h"
#include "core/time/machine.h"
#include "engine/app/frame.h"
#include "engine/app/time.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/replay/replay_speed.h"
#include "game/replay/replay_stream.h"
#include "game/stepping.h"
#include "game/world.h"
#include "online/player_data_mgr.h"
#include "save/remembered_player.h"
#include "save/save_mgr.h"

namespace Tolvaran {
namespace {

// The first files had a rough seed and only a few kinds of input, which still read the same. Those between them and the
// newest hold other fields: raise the number whenever a record changes.
constexpr float First = 0, Newest = 3;

std::string pathOf(const Str& name) { return GFileUtil::LocateFile("/replay/" + name.str() + ".replay"); }
bool leavesFolder(const Str& name) { return name.sv().find_first_of("/\\") != std::string_view::npos; }

// A save is called "ID/NAME".
bool leavesSaves(const Str& save) {
  std::string_view path = save.sv();
  size_t digits = path.find_first_not_of("0123456789");
  bool inSlot = digits > 0 && digits < path.size() && path[digits] == '/';
  return leavesFolder(inSlot ? path.substr(digits + 1) : path);
}

// The save that a replay begins with may be written over later: a copy stays beside the replay.
std::string copyOf(const Str& name) { return GFileUtil::LocateFile("/replay/" + name.str() + ".save"); }

void keepSave(const Str& save, const Str& name) {
  if (save.empty() || leavesSaves(save)) return;
  const std::string copy = copyOf(name);
  std::optional<std::string> bytes;
  {
    GameActs itself;
    bytes = readFile(SaveMgr::fileOf(save).str());
  }
  if (!bytes) return;
  takeMoreRoom(copy, moreRoomFor(copy, bytes->size()));  // a script may record again and again
  GameActs itself;
  writeFile(copy, *bytes);
}

// The save that a replay begins with, named as the loader takes it.
Str saveToBeginWith(const Str& save, const Str& name) {
  GameActs itself;
  auto kept = save.empty() ? std::nullopt : readFile(copyOf(name));
  if (!kept || kept == readFile(SaveMgr::fileOf(save).str())) return save;
  return std::filesystem::relative(copyOf(name), GFileUtil::GetSaveFolder()).replace_extension().string();
}

Ref<ReplayData> emptyRecord(g_emReplayDataType type) {
  const char* name = enumOf<g_emReplayDataType>()->nameOf(int(type));
  const Class* kind = name ? findClassByShortName(std::string("ReplayCommand") + name) : nullptr;
  if (!kind) throw std::runtime_error("the replay holds an unknown kind of input");
  return as<ReplayData>(kind->create());
}

// A window that opens in a step cuts it off: a part of the step has happened, and the world's frame is still the same.
// Inputs that follow must come after such a beginning again. The file holds their number as a speed below 0.
struct {
  bool begun = false;
  int cutOff = 0, told = 0, frame = 0;

  void count() {
    int now = World::Instance ? World::Instance->FrameCount : 0;
    if (std::exchange(frame, now) != now)
      cutOff = told = 0;
    else if (begun)
      ++cutOff;
    begun = false;
  }
} beginnings;

}  // namespace

void ReplayMgr::ReplayHead::pass(ReplayStream& stream) {
  float roughSeed = float(Seed), version = Newest;
  stream.pass(roughSeed, version, LoadFile);
  if (version == First) {
    Seed = std::abs(roughSeed) < 0x1p31f ? int(roughSeed) : 0;
    return;
  }
  if (version != Newest) throw std::runtime_error("another version of the game has recorded it");
  stream.pass(Seed);  // a float holds only small ones
  Str player = stream.reading() ? Str() : RememberedPlayer::asText();
  stream.pass(player);
  if (stream.reading()) RememberedPlayer::replaceBy(player);
}

ReplayMgr::ReplayMgr() = default;
ReplayMgr::~ReplayMgr() = default;

void ReplayMgr::Destroy() {
  Stop();
  Instance = nullptr;
}

void ReplayMgr::Load(SL_GAME*) { beganWith_ = GameWatch::Instance()->LoadFile; }

// The windows see it in the next frame.
static Task<> letGoOfLastKey() {
  co_await NextFrame();
  co_await NextFrame();
  replayPresses = ReplayMgr::plays();
}

void ReplayMgr::Stop() {
  stream_.reset();
  NextCMD = nullptr;
  State = ReplayState::Stop;
  RememberedPlayer::putBack();
  if (!replayPresses) return;
  PlayerDataMgr::Instance()->forgetChanges();  // what was reached in a replay was reached long ago
  Engine::tasks().start(letGoOfLastKey());
}

bool ReplayMgr::attempt(const std::function<void()>& use) {
  try {
    use();
    return true;
  } catch (const std::exception& e) {
    KLog::Err("Replay {0}: {1}", Name, e.what());
    Stop();
    return false;
  }
}

// --- Recording ---

void ReplayMgr::StartRecord() {
  if (State != ReplayState::Stop) return;
  State = ReplayState::Recording;
  Name = "replay-" + formatDate(Machine::now(), "yyyy-MM-dd HH_mm_ss");
  Head = make<ReplayHead>();
  Head->Seed = GameMain::Instance ? GameMain::Instance->Seed : 0;
  Head->LoadFile = beganWith_;
  recorded_ = 0;
  speed_ = 0;
  beginnings = {};
  attempt([&] {
    std::filesystem::create_directories(GFileUtil::LocateFile("/replay"));
    stream_ = std::make_unique<ReplayStream>(pathOf(Name), ReplayStream::Way::Write);
    Head->pass(*stream_);
    keepSave(Head->LoadFile, Name);
  });
}

void ReplayMgr::RecordCMD(ReplayData* record) {
  if (State != ReplayState::Recording || !record) return;
  if (!Stepping::now()) beginnings.count();
  if (std::exchange(beginnings.told, beginnings.cutOff) != beginnings.cutOff)
    RecordCMD(make<ReplayCommandSpeed>(float(-beginnings.cutOff)));
  g_emReplayDataType type = record->get_DataType();
  record->FrameCount = World::Instance->FrameCount;
  ++recorded_;
  lastHappened_ = Engine::Time::real();
  rest(*record);
  attempt([&] {
    stream_->pass(type, record->FrameCount);
    record->passFields(*stream_);
    stream_->flush();  // a replay is wanted most after a crash
  });
}

// --- Playing ---

bool ReplayMgr::StartPlay(const Str& name) {
  if (leavesFolder(name)) return false;
  auto stream = std::make_unique<ReplayStream>(pathOf(name), ReplayStream::Way::Read);
  if (stream->atEnd()) return false;
  Stop();
  beginnings = {};
  stream_ = std::move(stream);
  State = ReplayState::Playing;
  PlayerDataMgr::Instance()->writeAll();
  replayPresses = true;
  Name = name;
  Head = make<ReplayHead>();
  return attempt([&] {
    Head->pass(*stream_);
    if (leavesSaves(Head->LoadFile)) throw std::runtime_error("it names a save outside of the folder of saves");
    Head->LoadFile = saveToBeginWith(Head->LoadFile, Name);
  });
}

bool ReplayMgr::MakeNext() {
  NextCMD = nullptr;
  if (stream_->atEnd()) {
    Stop();
    return false;
  }
  return attempt([&] {
    g_emReplayDataType type{};
    stream_->pass(type);
    NextCMD = emptyRecord(type);
    stream_->pass(NextCMD->FrameCount);
    NextCMD->passFields(*stream_);
  });
}

float ReplayMgr::idle() const { return float(Engine::Time::real() - lastHappened_); }

bool ReplayMgr::prepareStep(bool running, float speed) {
  beginnings.count();
  // The length of a step depends on the speed, so that another speed would make another game.
  if (State == ReplayState::Recording && !rests()) {
    if (running && speed != speed_) RecordCMD(make<ReplayCommandSpeed>(speed));
    speed_ = running ? speed : 0;
  }
  bool ready = State == ReplayState::Stop || (!rests() && (!plays() || playDue()));
  beginnings.begun = ready && running;
  if (beginnings.begun) lastHappened_ = Engine::Time::real();
  return ready;
}

bool ReplayMgr::playDue() {
  if (!NextCMD && !MakeNext()) return true;
  while (NextCMD && NextCMD->FrameCount <= World::Instance->FrameCount) {
    Ref<ReplayData> due = NextCMD;
    auto speed = as<ReplayCommandSpeed>(due);
    bool comes = speed && speed->speed < 0 && -speed->speed > beginnings.cutOff;
    if (comes && due->FrameCount == World::Instance->FrameCount) return true;
    bool isReady = true;
    Faults::afterMods = true;  // a replay can come from anywhere
    try {
      Faults::contain([&] {
        isReady = due->Check();
        if (isReady) due->Do();
      });
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
    if (!isReady) return false;
    lastHappened_ = Engine::Time::real();
    if (State == ReplayState::Playing) MakeNext();
    if (rest(*due)) return false;
  }
  return true;
}

// What an input sets off in a window may take a moment. The world waits for it both when recording and when replaying,
// so that it happens in the same frame.
bool ReplayMgr::rest(const ReplayData& after) {
  restsUntil_ = std::max(restsUntil_, Engine::Time::frame() + after.framesAfterwards());
  restsUntilTime_ = std::max(restsUntilTime_, Engine::Time::real() + after.secondsAfterwards());
  return rests();
}

bool ReplayMgr::rests() const { return Engine::Time::frame() < restsUntil_ || Engine::Time::real() < restsUntilTime_; }

}  // namespace Tolvaran

#include "game/replay/replay_mgr.inc"
