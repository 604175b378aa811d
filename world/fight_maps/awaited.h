/*
 * Gathers in one struct without state what the fight maps ask about sects and about people of the
 * outer world, so callers need no instance. Most calls go to LATER with the subject that they
 * depend on. Submission acts directly on the SchoolPower it is given, which must not be null, and
 * sets its Suzerain to -1.
 */
#pragma once
#include "practice/enums/gong_stage_level.h"
#include "world/schools/school_power.h"

namespace Tolvaran {

class CatchAnimalInfo;
class Npc;
class SecretData;

// What the people of the outer world will answer.
struct Awaited {
  using Level = g_emGongStageLevel;

  static List<Str> GetSchoolGongs(int) { return LATER("methods of the sects"); }
  static bool IsJianghuNpcDie(int) { return LATER("people of the outer world"); }
  static void SaveJianghuNpcDie(int, bool) { LATER("people of the outer world"); }
  static Npc* CreateElderNpcBySeed(int, int) { return LATER("people of the outer world"); }
  static Npc* GetSchoolJianghuNpc(int) { return LATER("people of the outer world"); }
  static List<int> GetSchoolStoryNpcs(int, const List<int>&) { return LATER("people of the outer world"); }
  static List<int> GetRandomSchoolNpcIndex(int, int, Level, Level, const Fn<bool(int)>&, int, bool, bool) {
    return LATER("people of the outer world");
  }
  static void JHNpcLocaltionSeed2Data(int, int&, int&, int&) { LATER("people of the outer world"); }
  static void Submission(SchoolPower* power) { power->Suzerain = -1; }
  static Str GetElderName(int) { return LATER("people of the outer world"); }
  static int AddElder(SchoolPower*) { return LATER("people of the outer world"); }
};

}  // namespace Tolvaran
