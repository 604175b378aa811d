/*
 * Opens a talk window and waits until its callback reports the end.
 */
#include "game/teacher_says.h"

#include "game/stage/stage.h"

namespace Tolvaran {

Task<> teacherSays(int saying) {
  auto heard = std::make_shared<bool>(false);
  Action<> closed = [heard] { *heard = true; };
  // Without a window nobody would call back, and the wait would never end.
  if (!Stage::Get().ShowWindow("Wnd_TalkPanel", {saying, Value(closed)})) co_return;
  std::function<bool()> done = [heard] { return *heard; };
  co_await Until(done);
}

}  // namespace Tolvaran
