#pragma once
#include "core/text/format.h"
#include "defs/def_base.h"
#include "mods/mod_faults.h"

namespace Tolvaran {

// For what comes again and again by itself: without a time between, it would come in each step. So it comes once a day,
// and the author is told.
template <class Time>
void mendTimeBetween(Time& time, Time day, const char* element, const NameDefBase& def, const char* folder) {
  if (time > 0) return;
  time = day;
  ModFaults::tellOf(def.FromMod,
                    formatText("{0} has no <{1}> above 0: what it brings comes once a day", def.Name, element), folder,
                    def.Name);
}

}  // namespace Tolvaran
