#pragma once

namespace Tolvaran {

class Thing;
enum class g_emBehaviourWorkKind;

Str whoDoes(g_emBehaviourWorkKind work);  // when such work waits
Str whyNobodyComes(Thing& thing);         // although there is an order on it; empty if there is none

}  // namespace Tolvaran
