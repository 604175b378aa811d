/*
 * Plain records for a change of map, with no logic of their own: MapChangePack gathers the
 * travellers, their beast and what concerns secrets, and RPGMapPack holds a map's texts and size.
 */
#pragma once

namespace Tolvaran {

class CatchAnimalInfo;

// Declared without its values, a scoped enumeration still has int beneath it, so sex can be held
// by value here.
enum class g_emNpcSex;

// What travels along to the next map.
class MapChangePack : public Object {
  GAME_CLASS(MapChangePack, RECORD)
 public:
  // The spirit beast of the travellers
  class LcLsP : public Object {
    GAME_CLASS(LcLsP, RECORD)
   public:
    float Age = 0;
    float MaxAge = 0;
    g_emNpcSex sex = {};
    int seed = 0;
    Str Name;
    Str race;
    Dict<Str, float> lsp;
  };
  class NpcStayData : public Object {
    GAME_CLASS(NpcStayData, RECORD)
   public:
    List<int> seeds;
    bool elder = false;
    int sindex = 0;
    Str flag;
  };
  class SecretCatchAnimal : public Object {
    GAME_CLASS(SecretCatchAnimal, RECORD)
   public:
    List<Ref<CatchAnimalInfo>> AnimalToCatch;
    int FromSecretIdx = 0;
  };

  int Size = 0;
  Ref<LcLsP> lcData;
  // This list and SecretNpcs are made along with the pack; AnimalToCatch gets no make() here.
  List<Str> Npcs = List<Str>::make();
  List<Ref<NpcStayData>> SecretNpcs = List<Ref<NpcStayData>>::make();
  List<Ref<SecretCatchAnimal>> AnimalToCatch;
};

class RPGMapPack : public Object {
  GAME_CLASS(RPGMapPack, RECORD)
 public:
  Str SLDataTxt;
  int Size = 0;
  Str Map;
  Str FromMod;
};

}  // namespace Tolvaran
