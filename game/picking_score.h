#pragma once

namespace Tolvaran {

class Npc;
class Thing;

// Whom an attack means, if several stand there: the one with the highest score.
int pickingScore(Npc& npc, Thing* caster);

}  // namespace Tolvaran
