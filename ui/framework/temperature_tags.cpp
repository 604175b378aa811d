#include "ui/framework/temperature_tags.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "save/player_settings.h"
#include "uikit/text/markup.h"

namespace Tolvaran {

static Str degrees(const Str& number, float freezing) {
  float celsius = float(std::atof(number.c_str()));
  if (PlayerSettings::TemperatureFormat.on() && TFMgr::Instance->get_NotSimpleChinese())
    return formatText("{0:N0}℉", celsius * 1.8f + freezing);
  return formatText(TFMgr::Get("{0:N0}度"), celsius);
}

void addTemperatureTags() {
  UI::setTagHandler("temperature", [](const Str& number) { return degrees(number, 32); });
  UI::setTagHandler("relativetemperature", [](const Str& number) { return degrees(number, 0); });
}

Str inDegrees(float celsius) { return formatText("[temperature]{0:F1}[/temperature]", celsius); }

}  // namespace Tolvaran
