/*
 * Two managers for tests of the main manager: one notes the time handed to its periodic step, the
 * other throws from InitConfig and Step.
 */
#pragma once
#include <stdexcept>

#include "game/loop_manager.h"

namespace Tolvaran {

class Ticking : public LoopManager<Ticking> {
  GAME_CLASS(Ticking)
 public:
  static inline Ref<Ticking> Instance;
  void OnStep(float dt) override { steps.push_back(dt); }
  // OnStep is due once this much time has gathered.
  float get_LoopInterval() const override { return 10; }
  std::vector<float> steps;
};

class Broken : public IManagerModule {
  GAME_CLASS(Broken)
 public:
  void InitConfig() override { throw std::runtime_error("no settings"); }
  void Init() override { inited = true; }
  void Destroy() override {}
  void Step(float) override { throw std::runtime_error("no step"); }
  bool inited = false;
};

}  // namespace Tolvaran
