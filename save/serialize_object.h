#pragma once

namespace Tolvaran {
namespace SaveLoad {
class SL_GAME;
}  // namespace SaveLoad

// The text of a saved game, from the record that `gather` makes; empty if it would be too long. Scripts are asked for
// theirs when all else is written.
std::string SerializeObject(const std::function<Ref<SaveLoad::SL_GAME>()>& gather);

}  // namespace Tolvaran
