#pragma once

namespace Tolvaran {

class Npc;
namespace SaveLoad {
class SL_GAME;
}  // namespace SaveLoad

// Throws, saying what is wrong, unless the record has all that the managers take for granted when they load it.
void checkSave(SL_GAME* game);
// The same for the record of one object, which is loaded while the save is still being read: its lists have no gaps.
void checkRecord(Object* record);
void checkMapSize(int side);
bool isWhole(Npc& npc);  // has the parts that everybody has

}  // namespace Tolvaran
