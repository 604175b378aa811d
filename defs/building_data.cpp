/*
 * Works out which ways a building can be turned and which way it is drawn, from the letters in
 * OrientationTxt. The text is split on first use and the list kept in _Orientation; the other two
 * methods go through get_Orientation so that this has happened before they answer.
 */
#include "defs/building_data.h"

#include "core/text/string_util.h"
#include "defs/enums/thing_dir.h"

namespace Tolvaran {

using enum g_emThingDir;

List<g_emThingDir> BuildingData::get_Orientation() {
  if (_Orientation) return _Orientation;
  _Orientation = List<g_emThingDir>::make();
  if (OrientationTxt.empty()) {
    _Orientation.Add(Right);
    // Parsing can change AutoOrientation, from 0 to 1 when there is no text. GetAutoOrientation
    // therefore parses before it reads the member.
    if (AutoOrientation == 0) AutoOrientation = 1;
    return _Orientation;
  }
  for (std::string_view part : splitText(OrientationTxt, ",")) {
    if (part == "F") _Orientation.Add(Down);
    if (part == "B") _Orientation.Add(Up);
    if (part == "R") _Orientation.AddRange({Right, Left});
  }
  return _Orientation;
}

int BuildingData::GetAutoOrientation() {
  get_Orientation();
  return AutoOrientation;
}

// Turns a direction into one that can be shown. Without any text only Right is allowed: Down and
// Up then give Left, and the others stay as they are. With "F" only Down is allowed, and Right
// gives Down.
g_emThingDir BuildingData::GetViewDir(g_emThingDir dir) {
  auto allowed = get_Orientation();
  if (!allowed.Contains(Down)) return dir == Down || dir == Up ? Left : dir;
  if (dir == Down || dir == None || allowed.Contains(dir)) return dir;
  return dir == Left && allowed.Contains(Right) ? Right : Down;
}

}  // namespace Tolvaran

#include "defs/building_data.inc"
