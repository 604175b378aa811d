#pragma once
// What is remembered of a journey into the map of a fight.
#include "game/map_change_pack.h"
#include "map/map.h"

namespace Tolvaran {

class CatchAnimalInfo;
class EventSaveData;
class ItemPack;
class JianghuMgr;
class MutationFightMapBackData;
class OneOffDrop;
class PlaceData;
class SchoolGlobleMgr;
class SchoolMgr;
class SecretData;
class SectSettings;
class SpNpcInfo;
class TongLingMgr;
enum class g_emEvent;
enum class g_emGameMode;
namespace SaveLoad {
class SL_ChallengeDra;
class SL_DataFactorDra;
class SL_GAME;
class SL_RPGLoadExtra;
}  // namespace SaveLoad

// One map, between visits. Cells by their key.
class FightMapData : public Object {
  GAME_CLASS(FightMapData, RECORD)
 public:
  List<int> RemoveItem = List<int>::make();  // taken for good
  List<int> RemovePlant = List<int>::make();
  Dict<int, int> Flags = Dict<int, int>::make();  // of its script
  List<uint8_t> Fog;
  List<int> DieNpcIndex;
  int NpcIndex = 0;
  bool NoWonder = false;
};

class BeginRunEvent : public Object {
  GAME_CLASS(BeginRunEvent)
 public:
  g_emEvent e = {};
  List<Value> objs;
};

class FightMapDynamicItem : public Object {
  GAME_CLASS(FightMapDynamicItem)
 public:
  Str def;
  int key = 0;
};

// Handed over between the sect's world and that of the fight.
class MainMapData : public Object {
  GAME_CLASS(MainMapData)
 public:
  class AddEventData : public Object {
    GAME_CLASS(AddEventData)
   public:
    int id = 0;
    float t = 0;
    Ref<EventSaveData> data;
  };
  class FightRemoveAnimal : public Object {
    GAME_CLASS(FightRemoveAnimal)
   public:
    int NpcId = 0;  // who caught it; 0: killed
    int FromSecretIdx = 0;
    Ref<CatchAnimalInfo> catchAnimal;
  };

  Str SaveDataFrom;
  g_emGameMode Mode = {};
  List<Str> Affixes;       // they stand in the head of a save, not in its text
  int NextThingID = 0;     // no thing of the fight gets the id of one at home
  HIDDEN int nextArt = 0;  // and no art or spell that is made up there the name of another
  HIDDEN Dict<Str, int> spellNumbers;
  bool Abandoned = false;  // the map couldn't be built: nothing of the visit counts
  List<Str> BackNpcs = List<Str>::make();
  float FightMapStayTime = 0;
  Ref<MutationFightMapBackData> MutationBackData;
  Dict<int, List<Ref<ItemPack>>> BackItem = Dict<int, List<Ref<ItemPack>>>::make();
  Str FromMap;
  Str OutsBuild;
  Dict<Str, Ref<PlaceData>> KnownPlaces;  // as the sect knows them when the party sets out
  int KnowLike = 0;                       // and how much its agents tell of what people like
  HIDDEN List<Ref<SecretData>> knownSecrets;
  int Day = 0;
  int Year = 0;
  int YearDayCount = 0;
  float Hour = 0;
  double TolSecond = 0;
  int GlobleSeed = 0;
  Dict<int, int> WorldFlags;
  Ref<SchoolMgr> Schooldata;
  Ref<SchoolGlobleMgr> SchoolGlobledata;
  Ref<JianghuMgr> Jianghudata;
  Ref<TongLingMgr> TongLingData;
  List<Ref<SecretData>> Secrets = List<Ref<SecretData>>::make();
  List<Ref<AddEventData>> Events = List<Ref<AddEventData>>::make();
  HIDDEN List<Ref<Map::AddJoinerData>> joiners = List<Ref<Map::AddJoinerData>>::make();  // timed from coming home on
  HIDDEN List<Str> joined = List<Str>::make();  // packs of those who are with the party now
  List<Str> Places = List<Str>::make();
  Dict<int, List<int>> ElderFail = Dict<int, List<int>>::make();
  List<List<int>> NpcFail = List<List<int>>::make();
  List<Ref<FightRemoveAnimal>> CatchAnimals;
  int ClosePlace = 0;
  bool Submission = false;
  Str luaSync;
  int calllc = 0;
  Ref<MapChangePack::LcLsP> BackLc;
  Ref<FightMapData> SyncData;
  Ref<SL_GAME> SLGame;
  bool NoEnemy = false;
  float GameSpeed = 1;  // to which the sect's game returns
  Ref<SL_DataFactorDra> FightMapTreasureData;
  Ref<SL_ChallengeDra> FightMapChallengeDra;
  Ref<SL_DataFactorDra> FightMapMiscData;
  HIDDEN Ref<SectSettings> settings;
  HIDDEN Set<Str> recipes;
  HIDDEN Ref<SL_RPGLoadExtra> adventures;
  HIDDEN List<Ref<SpNpcInfo>> greatPowers;
  HIDDEN Dict<Str, Ref<OneOffDrop>> givenByGreatPowers;
  Dict<Str, bool> PBuffActive;
  int MaxRateItemTakeInMap = 0;

  // The managers and counters of the running world travel as they are, and the next world goes on with them. So does
  // whatever a story can give the sect: it is known on a journey, and what is learnt there stays.
  void takeSharedState();
  void giveSharedState() const;
};

}  // namespace Tolvaran
