/*
 * Keeps the state of one plant and declares what moves it on. Growth and crop run in two progress
 * values that pictures and stories read, while the plant state tells whether it still lives. The
 * spirit side starts with ChangeToLingPlant, which makes the area; after that stepLingPlant moves
 * LingShaValue and drains ling, and GetEffectSourceValue turns the value into the strength of the
 * plant's effects. LingPlantYunYang makes neither of the CanYunYang checks itself, so its caller
 * has to make both first.
 */
#pragma once
// Plants: they grow as their cell and the season allow, ripen, wither, are harvested, cut and burnt. Any plant can
// become a spirit plant, with an area of influence and a value between good and evil.
#include "defs/enums/thing_type.h"
#include "game/stage/plant_picture.h"
#include "things/enums/plant_state.h"
#include "things/enums/plant_wither_reason.h"
#include "things/thing.h"

namespace Tolvaran {

class AreaLingPlant;
class DropItemData;
class ItemThing;
class PlantData;
class PlantLightTile;
class PlantLuaHelper;
enum class g_emGridDir;
namespace ThingStep {
class DayCheck;
}  // namespace ThingStep

// What a spirit plant nurtured last.
class PlantYunYangTargetInfo : public Object {
  GAME_CLASS(PlantYunYangTargetInfo, RECORD)
 public:
  Str Name;
  Str DefName;
  // At least 1 once something was nurtured, even for things without a rate.
  int Rate = 0;
  // A g_emElementKind kept as a plain number.
  int ElementKind = 0;
  // Ling of a single piece, not of the whole stack, with an elixir's own ling added.
  float LingV = 0;

  Str ToString() const;
};

class PlantThing : public Thing {
  GAME_CLASS(PlantThing)
 public:
  // How well the cell suits it.
  struct GrowOffset {
    float tempoffset = 0;
    float lingoffset = 0;
    float fertilityoffset = 0;
    float lightoffset = 0;
    float sessonoffset = 0;
    float elementoffset = 0;
    bool linglack = false;

    float pace() const;  // of a plant that can live there
  };

  float HarvestProgress = 0;  // of the crop, to 100
  float GrowProgress = 0;
  bool IsRest = false;
  float m_fLifespan = 0;  // seconds left; 0: no limit
  float m_fReproduceTime = 0;
  // The order of the enum's values matters: get_IsAlive takes everything before HarvestedDie as
  // living.
  g_emPlantState m_cPlantState = {};
  bool m_bGrowUp = false;
  bool m_bGoingDie = false;
  bool needUpdateTex = false;
  bool GrowDisable = false;
  float m_fHarvestValue = 0;
  float m_fGrowValue = 0;
  Ref<PlantPicture> View;
  float GrowEfficiency = 0;
  // A set of bits, so several reasons can hold at once; test it with a mask as get_seasonWither
  // does.
  g_emPlantWitherReason WitherReason = {};
  SAVED float GrowAddP = 0;  // a bonus, and how long it lasts
  SAVED float GrowAddKeep = 0;
  SAVED bool GlowPlant = false;
  float witherlasttime = 0;
  // While set, stepLingPlant holds LingShaValue still, though ling is still spent.
  bool lastWither = false;
  SAVED bool MustSetScale = false;

  // Spirit plants
  SAVED float LingShaValue = 0;  // -100 to 100
  SAVED bool bLingPlant = false;
  // 0 means no area. The number is saved and the pointer areaLingPlant isn't, so removal looks the
  // area up by this.
  SAVED int LingPlantAreaID = 0;
  SAVED float YunYangLingShaSpeed = 0;
  // World second at which nurturing ends. It is kept afterwards, because CanYunYang counts the
  // pause before the next nurturing from it; 0 or less means there was none yet.
  SAVED float YunYangLingShaSpeedStopTime = 0;
  SAVED bool InYunYang = false;
  // Null until the first nurturing; later ones overwrite the same object.
  SAVED Ref<PlantYunYangTargetInfo> YunYangTargetInfo;
  SAVED float GrowSpeedDownByYunYang = 0;
  // Stories that were triggered with setFlag; TriggerLingStory refuses them from then on.
  SAVED List<Str> StoryFlag;
  SAVED Ref<DayCheck> DayC;
  Ref<AreaLingPlant> areaLingPlant;
  Ref<PlantLuaHelper> _LuaHelper;
  // Change of LingShaValue per second, with the def's coefficient already applied.
  float LingPlantAddvSpeed = 0;
  float WeatherSpeed = 0;
  float AreaElemPowerAverage = 0;
  float JiaoGanIncreaseSpeed = 0;
  float LzLingCostSpeed = 0;
  // Seconds since the slow speeds were last worked out. It starts at the full 60 so that the first
  // step computes them instead of running a minute on zeros.
  float update_cache_t = 60;

  // Picture
  int LingTexIdx = 0;
  Str lasttex;
  int lasttile = 0;
  bool hidePlantBuildingTile = false;

  PlantThing() = default;
  explicit PlantThing(Map* map) : Thing(g_emThingType::Plant, map) {}

  g_emPlantState get_PlantState() const { return m_cPlantState; }
  void set_PlantState(g_emPlantState state);
  bool get_IsAlive() const { return m_cPlantState < g_emPlantState::HarvestedDie; }
  bool get_seasonWither() const { return int(WitherReason) & int(g_emPlantWitherReason::Sesson); }
  // Three levels ahead of the tens of growth: 0 gives 3, 45 gives 7, and from 70 on it stays at
  // 10.
  int get_GrowProgresLevel() const { return std::clamp(int(GrowProgress / 10) + 3, 0, 10); }
  bool get_IsRiped() const { return HarvestProgress >= 100; }

  // Growth
  void SetGrowEffectAddP(float v, float t, bool check = false);
  void UpdateSize(bool must = false);
  void WitherHide();
  HIDDEN GrowOffset measure() const;
  HIDDEN float efficiencyFor(const GrowOffset& g, Out<bool> wither, Out<bool> isRest) const;

  // Harvest and end
  float GetHarvestValue() const;
  List<Ref<ItemThing>> DoHarvest(OrNull<Npc> npc, bool needcarry = true, float addfix = 1);
  List<Ref<ItemThing>> DoDrop(OrNull<Npc> npc, bool needcarry = true, float addfix = 1);
  void CutRemove();
  HIDDEN void showFall();  // of a tree, before it is felled
  void CheckGrowAndHarvest();
  void FireRemove();
  void OnFire();
  void FireRest();
  void SetFireHpRate(float rate);
  void DoReproduce();

  // Spirit plants
  void ChangeToLingPlant();
  void AddLingSha(float delta);
  void ResetMapEffectAura_LingSha();
  float GetElemCoe(g_emElementKind other) const;
  float GetLingShaWeatherIncreaseSpeed() const;
  // Asks only whether the plant is free to nurture; the overload below asks only whether the thing
  // is fit for it.
  bool CanYunYang() const;
  bool CanYunYang(OrNull<Thing> thing) const;
  void LingPlantYunYang(OrNull<Thing> thing);
  // With setFlag the story is told at most once per plant; rate is its chance, and must lets it
  // through in adventure modes too.
  void TriggerLingStory(const Str& story, bool setFlag, float rate = 1, bool must = false);
  Dict<Str, Str> GetLingPlantStoryExtxt();
  void UpdateGrowAndHarvestStory();
  void RemoveLingPlantArea();
  PlantLuaHelper* get_LuaHelper();

  // Pictures
  bool get_IsLingTex() const;
  Str GetLingTex() const;
  Str GetNormalTex() const;
  void UpdateTex(bool must = false);
  int GetPlantTile(const List<Ref<PlantLightTile>>& tiles, bool light) const;
  PlantThing* GetGridDirPlant(g_emGridDir dir) const;
  bool IsSkipSetTileLayer() const;
  void UpdateMineShadow();
  void SetViewColor(Color) {}

  bool get_IsHide() const override { return m_cPlantState == g_emPlantState::Hide; }
  void OnDeath(g_emDamageSource source) override;
  // stepLingPlant takes the cost straight from the ling store, so it is subtracted here to make
  // the reported speed agree. The result can be negative.
  float GetAddLingSpeed() override { return Thing::GetAddLingSpeed() - LzLingCostSpeed; }
  Str GetNameSuffix() override;
  void OnAfterLoad(SL_Thing* data) override;
  void OnPutToGround() override;
  void OnPickUp() override;
  Str GetDebugLog() override;
  void OnSelected(bool select) override;
  void OnInit(ThingDef* def, bool load) override;
  void OnDestroy() override;
  void OnStep(float dt) override;
  void OnDraw(bool first) override;
  void OnClearDraw() override;
  void OnEnterRoom(AreaRoom* room) override;
  void OnLeaveRoom() override;
  void CastOrCleanShadow(bool clean) override;
  HIDDEN float growthSize() const;
  void OnGetSaveData(SL_Thing* data) override;
  void OnLoadSaveData(SL_Thing* data) override;
  float GetEffectSourceValue(g_emMapEffectKind kind, float value) override;
  HIDDEN ThingPicture* picture() const override { return View; }

 private:
  PlantData* plant() const;
  void regrow();
  List<Ref<DropItemData>> withMoreChests(const List<Ref<DropItemData>>& items);
  bool inRestHours() const;
  void noteWithering(bool wither, float dt);
  void growOrHeal(float efficiency, float dt);
  void grow(float dt);
  bool wither(const GrowOffset& g, float dt);  // whether the plant ended
  void setWitherReason(const GrowOffset& g);
  void followLevel(int oldLevel);
  void stepReproduction(float dt);
  void stepLingPlant(float dt);
  bool isMine() const;
  void dropAuras();
  void updateTile(bool must);
  void updateSprite(bool must);
  void setWallTile(bool shown);
  void makeView();

  bool justLoaded_ = false;
  bool stalled_ = false;  // it has withered since it grew
};

}  // namespace Tolvaran
