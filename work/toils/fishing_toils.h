#pragma once
// Fishing from the shore, catch after catch, until told otherwise.
#include "work/toils/toil_base.h"

namespace Tolvaran {

class EffectPicture;
class ItemThing;
class TerrainDef;
class Thing;

class ToilGoFishing : public ToilBase {
  GAME_CLASS(ToilGoFishing)
 public:
  enum Phase { Begins, Casting, Settling, Waiting, ReelingIn };

  SAVED int state = Begins;
  SAVED float _keeptime = 0;  // real seconds in this phase: at any speed of the game one has the same time to strike
  SAVED float fishtime = 0;   // until a fish bites
  SAVED int _facekey = 0;
  bool endeff = false;  // the catch is on land
  Ref<Thing> _GetFishingItem;
  Ref<EffectPicture> fishingeff;

  ToilGoFishing() = default;
  explicit ToilGoFishing(int facekey) : _facekey(facekey) {}
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "fishing"; }
  void OnGetSaveData(SL_Toil* data) override;
  void OnAfterLoad(SL_Toil* data) override;

  // The catch
  void HarvesFish();
  void SetFish(TerrainDef* terrain, int dropkey);
  void SetFishTitle(ItemThing* fish);
  void SetNpc();
  void PickUp();
  void DropItem();

 private:
  bool get_auto_pickup() const;
  int behind() const;
  void show(const char* effect);
  void say(const Str& text);
  void wait(KStateQUnit* unit);
  void drawItem();
  void award(const Str& title, const char* how);
  void reveal(const Str& what);
  void gotAway();
};

// Pulls in the line once and is done.
class ToilHarvestFishing : public ToilBase {
  GAME_CLASS(ToilHarvestFishing)
 public:
  Str get_ToilAnimation() const override { return "diaoyushougan"; }
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
};

}  // namespace Tolvaran
