#pragma once
#include "core/tasks/task.h"

namespace Tolvaran {
namespace SaveLoad {
class SL_GAME;
}  // namespace SaveLoad

// The text of a saved game, written over many frames so that the picture never stands still for long.
Task<std::string> SerializeObject(Ref<SaveLoad::SL_GAME> data);

// Meanwhile nothing in the game may change, or the parts of the save wouldn't fit together.
inline bool serializing = false;

}  // namespace Tolvaran
