#pragma once
#include "core/state/puts_back.h"
#include "game/enums/replay_state.h"
#include "game/i_manager_module.h"
#include "game/replay/replay_data.h"

namespace Tolvaran {

// Writes the player's input into a file, and plays such a file in a game of the same seed and save.
class ReplayMgr : public IManagerModule {
  GAME_CLASS(ReplayMgr)
 public:
  class ReplayHead : public Object {
    GAME_CLASS(ReplayHead)
   public:
    int Seed = 0;
    Str LoadFile = "";  // empty for a new game

    HIDDEN void pass(ReplayStream& stream);
  };

  static inline Ref<ReplayMgr> Instance;
  ReplayState State = ReplayState::Stop;
  Ref<ReplayHead> Head;
  Str Name;  // of the file in use, as StartPlay takes it

  ReplayMgr();
  ~ReplayMgr() override;
  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override;
  void Load(OrNull<SL_GAME>) override;

  void StartRecord();
  void RecordCMD(ReplayData* record);  // stamps it with the world's frame; nothing unless recording
  bool StartPlay(const Str& name);     // false: there is no such replay
  void Stop();
  HIDDEN int recorded() const { return recorded_; }  // how many so far
  HIDDEN static bool plays() { return Instance && Instance->State == ReplayState::Playing; }
  HIDDEN ReplayData* next() const { return plays() ? NextCMD.get() : nullptr; }
  HIDDEN float idle() const;  // real seconds since the world's last step and the last input
  // Before each step: plays what is due. False while the world has to wait for it.
  HIDDEN bool prepareStep(bool running, float speed);

  // While one lives, what happens follows from an input that is recorded itself.
  class Consequences : PutsBack {
   public:
    Consequences() {
      ++count_;
      stand();
    }
    ~Consequences() override { --count_; }

   private:
    friend class ReplayMgr;
    static inline int count_ = 0;
  };

  // ReplayMgr::record<ReplayCommandNpcJob>(npc, work, true); costs nothing while nobody records.
  template <class Record, class... Fields>
  static void record(const Fields&... fields) {
    if (records()) Instance->RecordCMD(make<Record>(fields...));
  }

  // Does what the player wants and records it, so that a replay does the same by the same code:
  //   ReplayMgr::perform<ReplayCommandNpcJob>(npc, work, true)
  template <class Record, class... Fields>
  static void perform(const Fields&... fields) {
    auto deed = make<Record>(fields...);
    {
      Consequences follow;
      deed->Do();
    }
    if (records()) Instance->RecordCMD(deed);
  }

 private:
  static bool records() { return Instance && Instance->State == ReplayState::Recording && Consequences::count_ == 0; }
  bool MakeNext();
  bool playDue();  // false while the world has to wait
  bool rest(const ReplayData& after);
  bool rests() const;
  bool attempt(const std::function<void()>& use);  // a fault of the file ends recording or playing

  std::unique_ptr<ReplayStream> stream_;
  Ref<ReplayData> NextCMD;
  int recorded_ = 0;
  float speed_ = 0;         // that was recorded last; 0 after a pause
  int64_t restsUntil_ = 0;  // frame of the program
  double restsUntilTime_ = 0, lastHappened_ = 0;
  Str beganWith_ = "";  // the save that was loaded, not one that was made since
};

}  // namespace Tolvaran
