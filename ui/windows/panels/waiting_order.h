#pragma once

namespace Tolvaran {

class Thing;

Str whyNobodyComes(Thing& thing);  // although there is an order on it; empty if there is none

}  // namespace Tolvaran
