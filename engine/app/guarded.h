#pragma once
#include "core/log/log.h"
#include "core/script/faults.h"

namespace Tolvaran::Engine {

// Runs one unit of work. An exception is logged and ends only this unit: false.
template <class F>
bool guarded(std::string_view what, F&& work) {
  try {
    Faults::contain(work);
    return true;
  } catch (const std::exception& e) { KLog::Err("{0}: {1}", what, e.what()); }
  return false;
}

// Warns once of each text, for what may be asked again in every frame.
void warnOnce(const std::string& text);

}  // namespace Tolvaran::Engine
