#pragma once
#include "engine/scene/component.h"

namespace Tolvaran {

// Numbers that may be missing
class TestData : public Object {
  GAME_CLASS(TestData, RECORD)
 public:
  Value a = 1.f, b, c = 0.f;
};

// Writes such a record as JSON, and reads it again.
class SaveTest : public Engine::Component {
  GAME_CLASS(SaveTest)
 public:
  Ref<TestData> sm = make<TestData>();

 protected:
  void onFirstFrame() override;
};

}  // namespace Tolvaran
