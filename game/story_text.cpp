/*
 * Turns the callback of Stage::Tell into something a routine can await.
 */
#include "game/story_text.h"

#include "game/stage/stage.h"

namespace Tolvaran {

Task<> tellStory(Str text, float seconds) {
  // Shared, as the callback may outlive this routine.
  auto closed = std::make_shared<bool>(false);
  Action<> onClosed = [closed] { *closed = true; };
  Stage::Get().Tell(text, seconds, onClosed);
  co_await Until([&] { return *closed; });
}

}  // namespace Tolvaran
