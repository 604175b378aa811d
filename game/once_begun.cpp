/*
 * Keeps callbacks that arrive before the main manager is initialised, and runs them in that order
 * on actNow.
 */
#include "game/once_begun.h"

#include <utility>
#include <vector>

#include "engine/app/guarded.h"
#include "game/main_manager.h"

namespace Tolvaran::OnceBegun {

static std::vector<std::function<void()>> waiting;

void act(std::function<void()> then) {
  if (MainManager::Instance && !MainManager::Instance->Inited) waiting.push_back(std::move(then));
}

void actNow() {
  // The list is emptied first, so a callback that calls act can't disturb the loop.
  for (auto& then : std::exchange(waiting, {})) Engine::guarded("changed definitions", then);
}

void forget() { waiting.clear(); }

}  // namespace Tolvaran::OnceBegun
