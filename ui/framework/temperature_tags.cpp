#include "ui/framework/temperature_tags.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "save/player_settings.h"
#include "uikit/text/markup.h"

namespace Tolvaran {

static bool inFahrenheit() { return PlayerSettings::TemperatureFormat.on() && TFMgr::Instance->get_NotSimpleChinese(); }

static Str degrees(const Str& number) {
  const float celsius = float(std::atof(number.c_str()));
  return inFahrenheit() ? formatText("{0:N0}℉", celsius * 1.8f + 32) : formatText(TFMgr::Get("{0:N0}度"), celsius);
}

// A hat may make a difference of half a degree, and what it adds is added to other halves.
static Str difference(const Str& number) {
  const float celsius = float(std::atof(number.c_str()));
  return inFahrenheit() ? formatText("{0:0.#}℉", celsius * 1.8f) : formatText(TFMgr::Get("{0:0.#}度"), celsius);
}

void addTemperatureTags() {
  UI::setTagHandler("temperature", degrees);
  UI::setTagHandler("relativetemperature", difference);
}

Str inDegrees(float celsius) { return formatText("[temperature]{0:F1}[/temperature]", celsius); }

}  // namespace Tolvaran
