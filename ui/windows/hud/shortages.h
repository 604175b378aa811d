#pragma once

namespace Tolvaran {

class Thing;
class ThingDef;

// Why an order stands still. Texts are empty if nothing is known.
struct Shortages {
  static Str waitingFor(const ThingDef& material);  // the buildings that do
  static Str whyNobodyComes(Thing& thing);          // although there is an order on it
};

}  // namespace Tolvaran
