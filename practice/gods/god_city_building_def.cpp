/*
 * Turns the written settings of a city building into values that can be used: descriptions with
 * real line breaks, the five base demands as numbers, and the effect of a given type at a level.
 */
#include "practice/gods/god_city_building_def.h"

#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/dlc_condition_list.h"

namespace Tolvaran {

class LevelData;

// Parsed at the first call and kept. Missing numbers stay 0, so "3,5" gives 3, 5, 0, 0, 0; a bad
// part ends the reading but keeps what came before it.
List<int> GodCityBuildingDef::ConditionData::GetFiveBaseNeed() {
  if (_FiveBase) return _FiveBase;
  _FiveBase = {0, 0, 0, 0, 0};
  if (FiveBase.empty()) return _FiveBase;
  int next = 0;
  for (auto part : splitText(FiveBase, ",")) {
    const auto need = parseValue<int>(part);
    if (!need || next >= _FiveBase.Count()) {
      KLog::Err("Settings/Practice/GodPractice/City: FiveBase \"{0}\" is not up to five whole numbers", FiveBase);
      break;
    }
    _FiveBase[next++] = *need;
  }
  return _FiveBase;
}

Str GodCityBuildingDef::get_Desc() const {
  Str special = DLCDesc ? DLCDesc->GetValid() : Str();
  return special.empty() ? _Desc : Str(replaceAll(special.str(), "\\n", "\n"));
}

void GodCityBuildingDef::Parse() {
  _Desc = replaceAll(_Desc.str(), "\\n", "\n");
  if (Levels.empty()) KLog::Err("Settings/Practice/GodPractice/City: {0} has no levels", Name);
}

// Null both for a level out of range and for a level without such an effect.
GodCityBuildingDef::EffectData* GodCityBuildingDef::GetEffectData(int level, g_emGodCityBuildingEffect effect) const {
  if (LevelData* data = levelAt(level))
    for (auto& one : data->Effects)
      if (one->Type == effect) return one;
  return nullptr;
}

}  // namespace Tolvaran

#include "practice/gods/god_city_building_def.inc"
