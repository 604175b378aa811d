#pragma once
#include "work/toils/magic_toils.h"

namespace Tolvaran {

// Divines where somebody of the outer world is. The more is known of them, the better the chance.
class ToilTrackShensun : public MagicToil {
  GAME_CLASS(ToilTrackShensun)
 public:
  SAVED int tseed = 0;
  SAVED float type = 0;  // 0: by the caster's own insight, else by his believers

  ToilTrackShensun() = default;
  ToilTrackShensun(int seed, bool byFaith) : tseed(seed), type(byFaith) {}
  Str get_ToilAnimation() const override { return "dazuo"; }
  void OnStepToil(float dt, KStateQUnit* unit) override;
  Str GetDesc() override;

 protected:
  void finish() override;

 private:
  float chance() const;
};

}  // namespace Tolvaran
