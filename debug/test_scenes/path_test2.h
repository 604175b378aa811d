#pragma once
#include "engine/scene/component.h"

namespace Tolvaran {

// Times the search for a path over a large grid.
class PathTest2 : public Engine::Component {
  GAME_CLASS(PathTest2)
 protected:
  void onFirstFrame() override;
};

}  // namespace Tolvaran
