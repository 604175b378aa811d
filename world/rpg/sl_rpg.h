#pragma once
#include "game/enums/game_mode.h"

namespace Tolvaran {

class ItemPack;
class PackNpcEsoAndSkillR;
class RuntimeVar;
class SectSettings;
namespace SaveLoad {
class SL_ChallengeDra;
class SL_GAME;
class SL_YinTian;
}  // namespace SaveLoad

// A party's stay in an adventure. It outlives the maps and the sect's game, and is never written to a file.
class SL_RPG : public Object {
  GAME_CLASS(SL_RPG)
 public:
  Str enterp;                                             // the place from which they set out, if any
  int SerializeDataV = 0;                                 // how often they were packed since
  Dict<int, Str> BaseEnterNpcs = Dict<int, Str>::make();  // packs by id, the latest
  Dict<int, Ref<ItemPack>> itemPacks;                     // the party's bag, by slot
  Str SchoolName;
  int WorldSaveID = 0;
  Str RPGWorld;
  g_emGameMode Mode = {};  // of the sect's game
  Str LastSaveWorld;       // the sect's game
  Dict<int, Str> EnterNpcsBackup;
  Str LuaData;
  HIDDEN Str luaSync;    // what modules take along
  int OriMapMid = 0;     // the first id that is free at home
  int NextSourceID = 0;  // for what the party puts on, on whichever map
  List<Str> Affixes;
  Dict<int, int> WorldFlags;
  int Day = 0;
  int Year = 0;
  float Hour = 0;
  double TolSecond = 0;
  bool AllGod = false;
  float GameSpeed = 1;  // to which the sect's game returns
  int SwitchMapCount = 0;
  Ref<SL_GAME> LoadFromMainMap;  // of the managers that go along
  Ref<RuntimeVar> RVar;
  HIDDEN Ref<RuntimeVar> sectRules;  // with what mods have made of them at home and on the way
  HIDDEN Ref<SectSettings> settings;
  Ref<PackNpcEsoAndSkillR> RPGEsoSkillInfo;
  Dict<int, Str> Npc2ShareCodeAdd = Dict<int, Str>::make();
  Ref<SL_YinTian> YinTianFromRPG;
  Ref<SL_ChallengeDra> ChallengeData;
  Str BrokenMap;                 // the map that couldn't be set up, and so ended the stay
  HIDDEN bool endsGame = false;  // the player has read the last text
};

}  // namespace Tolvaran
