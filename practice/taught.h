#pragma once

namespace Tolvaran {

namespace SaveLoad {
class SL_Taught;
}  // namespace SaveLoad

// Updates and mods change what arts and methods give: once a game is loaded, whoever knows one has what it gives now.
// Only the difference is made up for, so that a power that he has lost otherwise stays lost.
namespace Taught {

// What all of them give. Those that are gone for now are as they were before.
Ref<SaveLoad::SL_Taught> now(SaveLoad::SL_Taught* before);
void catchUp(SaveLoad::SL_Taught* before);  // since a game was saved

}  // namespace Taught

}  // namespace Tolvaran
