#pragma once
#include <atomic>

#include "core/object/object.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

// While one lives, somebody takes his turn in the game's step. A script, or a definition of a mod, can leave him a job
// that never ends: after ten seconds of computing the turn fails. Once may be the machine's fault, which was too busy;
// whoever fails twice gets no other turn. So the player keeps a game that he can save.
class OwnStep : PutsBack {
 public:
  explicit OwnStep(Object* whose) : before_(now_) {
    turnTo({whose, ticks_, false});
    stand();
  }
  ~OwnStep() override {
    turnTo(before_);
    if (late_) noteLate();
  }

  static bool rests(Object* whose) { return anyRests_ && isResting(whose); }
  static void rest(Object* whose);  // from now on
  static size_t restingCount();
  static void wakeAll();  // the game is over

  static void tick(void* context);  // from a signal, for each twentieth of a second that the game itself computes
  static void check();              // the game asks for memory: throws if the turn has lasted too long

 private:
  struct Turn {
    Object* whose;
    int begun;
    bool hasFailed;
  };
  // A signal that comes in between must find nobody with the beginning of another one's turn: he would seem late.
  static void turnTo(const Turn& turn) {
    now_.whose = nullptr;
    std::atomic_signal_fence(std::memory_order_seq_cst);
    now_.begun = turn.begun;
    now_.hasFailed = turn.hasFailed;
    std::atomic_signal_fence(std::memory_order_seq_cst);
    now_.whose = turn.whose;
  }
  static bool isResting(Object* whose);
  static void noteLate();
  static inline Turn now_{};
  static inline int ticks_ = 0;
  static inline bool anyRests_ = false;
  static inline Object* volatile late_ = nullptr;  // whose turn has just failed
  Turn before_;
};

}  // namespace Tolvaran
