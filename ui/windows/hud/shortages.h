#pragma once

namespace Tolvaran {

class ThingDef;

// Why an order for goods stands still. Texts are empty if nothing is known.
struct Shortages {
  static Str waitingFor(const ThingDef& material);  // the buildings that do
  static Str queueOf(const Str& product);           // where it is ordered, and what keeps it
};

}  // namespace Tolvaran
