#pragma once
#include "game/runtime_var.h"

namespace Tolvaran {

// What mods' scripts add to the collections in RuntimeVar, such as SchoolNpcModifier: its operations of these names
// call them.
namespace AddedEffects {
void load(RuntimeVar& rules);
void takeOverStart(RuntimeVar& rules, const RuntimeVar& former);
void takeOverLater(RuntimeVar& rules, const RuntimeVar& former, int firstNewThing);
void dropRepeated(RuntimeVar& rules);  // in endStart, as the next
void bringBack(RuntimeVar& rules);
void endBearer(RuntimeVar& rules, const Str& bearer, bool isUntold);
void forSave(RuntimeVar& saved);
}  // namespace AddedEffects

}  // namespace Tolvaran
