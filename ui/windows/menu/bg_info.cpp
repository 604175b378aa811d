/*
 * Turns the stored menu background choice into a picture path.
 */
#include "ui/windows/menu/bg_info.h"

#include "core/text/format.h"
#include "core/time/machine.h"
#include "engine/app/preferences.h"

namespace Tolvaran {

int BGInfo::chosen() { return std::clamp(Engine::Preferences::getInt(PreferenceKey), 0, MaxSelect - 1); }

// Choice 3 gives index 2, hence icon/menu/3; choice 0 draws an index from 0 to 4.
int BGInfo::GetRealIdx(int choice) {
  if (choice == 0) return int(Machine::chance() % (MaxSelect - 1));
  return std::clamp(choice, 1, MaxSelect - 1) - 1;
}

Str BGInfo::pictureOf(int index) { return formatText("icon/menu/{0}", index + 1); }

}  // namespace Tolvaran
