#pragma once

namespace Tolvaran {

class Npc;
namespace SaveLoad {
class SL_GAME;
class SL_RPGMap;
}  // namespace SaveLoad

// Throws, saying what is wrong, unless the record has all that the managers take for granted when they load it.
void checkSave(SL_GAME* game);
void checkMap(SL_RPGMap* map, int side);  // the same for an adventure's
// The same for the record of one object, which is loaded while the save is still being read: its lists have no gaps.
void checkRecord(Object* record);
void checkMapSize(int side);
bool isWhole(Npc& npc);  // has the parts that everybody has

}  // namespace Tolvaran
