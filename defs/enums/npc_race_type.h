/*
 * Sorts NPC races; without a None, a zeroed value means Animal.
 */
#pragma once

namespace Tolvaran {

enum class g_emNpcRaceType { Animal, Monster, Wisdom, Puppet, Special, Boss };

}  // namespace Tolvaran
