#pragma once
#include "npc/enums/npc_sex.h"

namespace Tolvaran {

enum class NpcRolepaintPart;
enum class g_emNpcBodyType;
enum class g_emThingType;

// All that a portrait needs, so that a face can be drawn again when nobody has it any more.
class NpcRolepaintPartData : public Object {
  GAME_CLASS(NpcRolepaintPartData, RECORD)
 public:
  g_emNpcSex sex = {};
  g_emNpcBodyType bodytype = {};
  float age = -1;
  int bodycolor = -1;
  int agelevel = -1;  // 0 a child, 3 old
  int haircolor = -1;
  int hairway = -1;              // how it is dyed and adorned
  int clothcolor = 1;            // that of the material of the clothes
  UNSAVED bool inShirt = false;  // wears no robe over it
  Dict<NpcRolepaintPart, int> basicpart;
  List<int> scarlist;
  List<int> imprintlist;
  int facedemage = -1;
  List<Str> otherlist;
  int appearanceLevel = 0;
  Str race;
  int likeHuman = 0;  // 1: one of the beast folk with a human face
  int seed = 0;
  int lostrighteye = 0;
  int lostlefteye = 0;
  int isjg = -1;  // 1: was a thing once
  g_emThingType jgthingtype = {};
  Str jgprototype;

  UNSAVED bool get_IsHumanFace() const;
  UNSAVED bool get_IsFemale() const { return sex == g_emNpcSex::Female; }
};

}  // namespace Tolvaran
