#pragma once

namespace Tolvaran {

class ModifierPropertyData;
class Npc;

void add(ModifierPropertyData& sum, const ModifierPropertyData& change);

// What a property of somebody would be with more added to it
float valueWith(Npc& npc, int property, const ModifierPropertyData& more);

}  // namespace Tolvaran
