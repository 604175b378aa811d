#include "ui/windows/menu/bg_info.h"

#include <random>

#include "core/text/format.h"
#include "engine/app/preferences.h"

namespace Tolvaran {

int BGInfo::chosen() { return std::clamp(Engine::Preferences::getInt(PreferenceKey), 0, MaxSelect - 1); }

int BGInfo::GetRealIdx(int choice) {
  if (choice == 0) return int(std::random_device()() % (MaxSelect - 1));
  return std::clamp(choice, 1, MaxSelect - 1) - 1;
}

Str BGInfo::pictureOf(int index) { return formatText("icon/menu/{0}", index + 1); }

}  // namespace Tolvaran
