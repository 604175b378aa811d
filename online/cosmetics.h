#pragma once
// Skins: other looks for buildings, mounts, items and races.
#include "defs/def_base.h"
#include "online/enums/cosmetics_type.h"
#include "online/player_sync_object.h"

namespace Tolvaran {

class LvMod : public Object {
  GAME_CLASS(LvMod)
 public:
  int Lv = 0;
  Str Mod;
};

class ReplaceRaceData : public Object {
  GAME_CLASS(ReplaceRaceData)
 public:
  Str Mod;
};

class CosmeticsFromUnit : public Object {
  GAME_CLASS(CosmeticsFromUnit)
 public:
  Str Type;
  List<Str> sParmas;
};

class CosmeticsVector : public Object {
  GAME_CLASS(CosmeticsVector)
 public:
  float x = 0;
  float y = 0;
  float z = 0;
};

class CosmeticsData : public Object {
  GAME_CLASS(CosmeticsData)
 public:
  XML("@Name") Str Name;
  Str Display;
  Str Desc;
  Str Icon;
  Str Preview;
  int IsDefault = 0;  // 1: needs no unlocking
  int UnLockOriginLevel = 0;
  Str TexPath;
  Str WoodTexPath;
  Str WorkTexPath;
  Str DrivingTexPath;
  Str Mod;
  Str RaceRolepaint;
  List<Ref<LvMod>> LvMods;
  float TexScale = 0;
  Ref<CosmeticsVector> Offset;
  List<Ref<CosmeticsVector>> OffsetGroup;
  Ref<CosmeticsVector> SnowRenderData;
  Ref<ReplaceRaceData> RaceData;
  Str ParentCosmetic;
  List<Ref<CosmeticsFromUnit>> Froms;
  XML("") g_emCosmeticsType Type = g_emCosmeticsType::None;
  XML("") Str Origin;

  bool get_UnLock() const;              // what the player wears stays the player's
  Dict<int, Str> get_LvModDic() const;  // by level; null: it looks the same at all
};

// All skins of one thing or race.
class CosmeticsDef : public DefBase {
  GAME_CLASS(CosmeticsDef)
 public:
  XML("@Origin") Str Origin;
  XML("@ParentOrigin") Str ParentOrigin;  // whose skin it follows
  g_emCosmeticsType Type = g_emCosmeticsType::None;
  List<Ref<CosmeticsData>> CosmeticsDatas;

  DefBase* GetOriginDef() const;
};

class CosmeticsDefs : public Object {
  GAME_CLASS(CosmeticsDefs)
 public:
  static constexpr const char* XmlRoot = "Cosmeticses";
  XML("List") XML_ITEM("Cosmetics") List<Ref<CosmeticsDef>> Defs;
};

// The player's skins.
class Cosmetics : public PlayerSyncObject {
  GAME_CLASS(Cosmetics, RECORD)
 public:
  UNSAVED List<Str> UnLockCosmeticses = List<Str>::make();
  Dict<Str, Str> InUsing = Dict<Str, Str>::make();  // by thing or race

  void UnLockCosmetic(const Str& name);
  void UseCosmetic(const Str& origin, const Str& name);
};

}  // namespace Tolvaran
