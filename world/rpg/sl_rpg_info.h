/*
 * Plain records that describe one adventure map: the root holds the lists of objects, areas,
 * points and paths that make it up, and refers to two smaller records, one for its texts and one
 * for its settings.
 */
#pragma once
#include "world/rpg/rpg_elements.h"

namespace Tolvaran::SaveLoad {

class SL_RPGMapInfo : public Object {
  GAME_CLASS(SL_RPGMapInfo, RECORD)
 public:
  Str Title;
  Str Desc;
  Str EnterContent;
};

class SL_RPGSettingInfo : public Object {
  GAME_CLASS(SL_RPGSettingInfo, RECORD)
 public:
  Str BiomeName;
  int OperationMode = 0;
  int OpenFog = 0;
  float FogRecoveryTime = 0;
  int NoFly = 0;
};

class SL_RPGInfo : public Object {
  GAME_CLASS(SL_RPGInfo, RECORD)
 public:
  List<Ref<RPG_Element_InteractiveObject>> Objects;
  List<Ref<RPG_Element_Area>> Areas;
  List<Ref<RPG_Element_Point>> Points;
  List<Ref<RPG_Element_Point>> BornPoint;
  List<Ref<RPG_Point_Path>> PointPaths;
  Ref<SL_RPGMapInfo> MapInfo;
  Ref<SL_RPGSettingInfo> SettingInfo;
};

}  // namespace Tolvaran::SaveLoad
