/*
 * Declares the map view of a plant, which adds seasonal pictures, a glow and cutting movements to
 * what ThingView does for all things.
 */
#pragma once
#include "game/stage/plant_picture.h"
#include "view/things/thing_view.h"

namespace Tolvaran {

class PlantThing;
class ThingDef;
class WeatherMapData;

// A tree, a bush, a crop, a rock.
class PlantView : public ThingView<PlantPicture> {
  GAME_CLASS(PlantView)
 public:
  ~PlantView() override;
  void Init(Thing* t) override;
  void Leave() override;
  void SetPostion(Vec3 pos) override;
  void ChangeMainSpr(const Str& path, bool burnt = false) override;
  void FireRemove() override;
  void ChangeMainSprHpRate(float rate) override;
  void SetScale(float v, bool must = false) override;
  void SetSprSortingLayer(const Str& name) override;
  void ShowGlow(bool hide) override;
  void BeginCut() override;
  void CutEnd() override;

  static void ShowSeason(WeatherMapData& weather);  // leaves fall, and come back
  static void Clear();                              // the map ends
  // Static, so that size and place can be worked out from a definition alone, without a view.
  HIDDEN static Vec2 offsetOf(const ThingDef& def);
  HIDDEN static float scaleOf(const ThingDef& def, float size);

 private:
  PlantThing& plant() const;
  void chooseSprite();
  Str trunkOf(const Str& path) const;
  bool isLeafless(const Str& path) const;
  // Derived from the ID, so it needs no field and stays the same for a plant.
  float keepsLeavesTo() const;

  // Null unless the plant glows; ShowGlow makes it anew each time.
  Ref<MapSprite> glow_;
  // The path as given, possibly several variants joined by ";", from which chooseSprite starts.
  Str path_;
  bool burnt_ = false;
  bool shaking_ = false;
};

}  // namespace Tolvaran
