/*
 * Definitions and progress are kept apart but share their keys: book, chapter and name lead to an
 * IllHandData as well as to the player's state for it. Definitions sit in static dictionaries that
 * are filled from the settings, while progress belongs to a PlayerSyncObject that is uploaded
 * after changes. Renaming an entry or moving it to another chapter therefore cuts it off from the
 * progress already noted.
 */
#pragma once
// The illustrated handbook: everything that can be discovered, and what the player has discovered in all games.
//   handbook->SetLighten(IllHandType::ZhongShen, {}, "Wolf", 1)
#include "game/enums/dlc.h"
#include "game/i_manager_module.h"
#include "online/player_sync_object.h"

namespace Tolvaran {

class DefBase;
class SlotSuitDef;
class Zhen;
class ZhenSuitDef;
class GongDef;
class MagicDef;
class PlaceDef;
class RaceDef;
class SchoolData;
class SpellDef;
class ThingDef;
class WeatherDef;
enum class IllHandKind;
enum class IllHandLabel;
enum class IllHandType;

// One entry that can be discovered. Its type, label and name repeat the keys it is filed under, so
// they must not change once it is in m_IllDatas.
class IllHandData : public Object {
  GAME_CLASS(IllHandData)
 public:
  IllHandKind kind = {};
  IllHandType type = {};
  IllHandLabel label = {};
  Str name;
  Str displayname;
  Str icon;
  // Keeps this value if there is no definition to ask.
  DLC FromDLC = DLC::_COUNT;
};

// A row of the table of stories; COLUMN names the heading each field is read from. The number is
// the key in m_mapstory, while the handbook files the story under its name.
class IllHandMapStory : public Object {
  GAME_CLASS(IllHandMapStory)
 public:
  COLUMN("ID") int id = 0;
  COLUMN("MapStoryID") Str name;
  COLUMN("DisplayName") Str displayname;
  COLUMN("Desc") Str desc;
};

// Of fish: how many were caught, and the heaviest.
class IllHandMapData : public Object {
  GAME_CLASS(IllHandMapData, RECORD)
 public:
  // The same as the key in the dictionary, so a record holds its name twice.
  Str key;
  IllHandType kind = {};
  IllHandLabel lable = {};
  int count = 0;
  // Zero until a value is set, as a zero handed to SetHandMapData() changes nothing.
  float fParam = 0;
};

class PlayerI11HandData : public PlayerSyncObject {
  GAME_CLASS(PlayerI11HandData, RECORD)
 public:
  template <class T>
  using Book = Dict<IllHandType, Dict<IllHandLabel, Dict<Str, T>>>;

  // The state of each entry: from 1 up it counts as discovered, and one never noted reads as 0.
  Dict<IllHandType, Dict<IllHandLabel, Dict<Str, int>>> LightenIll = Book<int>::make();
  Dict<IllHandType, Dict<IllHandLabel, Dict<Str, Ref<IllHandMapData>>>> HandMapData = Book<Ref<IllHandMapData>>::make();
};

class AllIllustratedHandMgr : public IManagerModule {
  GAME_CLASS(AllIllustratedHandMgr)
 public:
  using Chapter = Dict<Str, Ref<IllHandData>>;

  static inline Ref<AllIllustratedHandMgr> Instance;
  // Static like the stories below, so Destroy() leaves both filled; only a reload of the settings
  // empties them.
  static inline Dict<IllHandType, Dict<IllHandLabel, Dict<Str, Ref<IllHandData>>>> m_IllDatas;
  static inline Dict<int, Ref<IllHandMapStory>> m_mapstory;

  bool get_PreInit() const override { return true; }
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  PlayerI11HandData* get_Data() const;

  // --- What the player has discovered ---
  int GetLighten(IllHandType kind, IllHandLabel lable, const Str& key) const;
  // Without a label the entry is looked for by its name. noneedmode: in games that don't count, too.
  void SetLighten(IllHandType kind, IllHandLabel lable, const Str& key, int state, bool noneedmode = false);
  void SetLighten_MapStory(int id);
  void SetLighten_Zhen(OrNull<Zhen> zhen);  // or null
  int GetCount(IllHandType type) const;     // None: of all
  int GetLightenCount(IllHandType type) const;
  void GetLabelCount(IllHandType type, IllHandLabel label, Out<int> lightencount, Out<int> maxcount) const;
  IllHandMapData* SetHandMapData(IllHandType kind, IllHandLabel lable, const Str& key, int count, float fParam);
  IllHandMapData* GetHandMapData(IllHandType kind, IllHandLabel lable, const Str& key) const;

  // --- What there is ---
  Dict<Str, Ref<IllHandData>> GetDatas(IllHandType kind, IllHandLabel lable) const;
  IllHandMapStory* GetIHMapStory(const Str& name) const;
  // Files an entry as it is. Called directly, it doesn't mark the entry as the game's own, so the
  // player's note on it depends on the room in the record.
  void AddData(IllHandType kind, IllHandLabel lable, IllHandData* data);
  void AddItemData(OrNull<ThingDef> def);
  void AddSpellData(SpellDef* def);
  void AddBuildingData(ThingDef* def);
  void AddPlantData(ThingDef* def);
  void AddRockData(ThingDef* def);
  void AddWeatherData(WeatherDef* def);
  void AddGongData(GongDef* def);
  void AddMagicData(MagicDef* def);
  void AddSchoolData(SchoolData* def);
  void AddPlaceDef(PlaceDef* def);
  void AddRaceDef(RaceDef* def);
  void AddSlotSuitData(SlotSuitDef* def);
  void AddZhen(ZhenSuitDef* def);
  // None if the thing has no place in the handbook.
  IllHandLabel GetThingHandLabel(ThingDef* def) const;

 private:
  void InitNpcPratice();
  void InitMapStories();
  // Without a definition it is the game's own.
  void add(IllHandType type, IllHandLabel label, IllHandKind kind, const Str& name, const Str& shown, DefBase* def,
           bool isOfGame = true);
  // The placeholder is the name of a definition to skip unless it has a label of its own.
  void addThing(ThingDef* def, IllHandLabel label, IllHandKind kind, std::string_view placeholder);
};

}  // namespace Tolvaran
