#pragma once
#include "game/stage/building_picture.h"
#include "view/things/thing_view.h"

namespace Tolvaran {

// A building: a picture in the colour of its material, or tiles where it is a wall, a roof or a floor.
class BuildingView : public ThingView<BuildingPicture> {
  GAME_CLASS(BuildingView)
 public:
  void Init(Thing* t) override;
  void Leave() override;
  void PickUp() override;
  void SetPostion(Vec3 pos) override;
  void ChangeState(g_emBuildingState state) override;
  void Rot(g_emThingDir dir) override;
  void ChangeSpr(const Str& name, bool fix = false) override;
  void ReSetSpr() override;
  void SetOffset(Vec3 offset) override;
  void ResetColor() override;
  void OnShowRoof(bool v) override;
  void EnterRoom() override;
  void LeaveRoom() override;
  void OnFire() override;
  void OverFire() override;
  void OnWorkBegin() override;
  void OnWorkEnd() override;
  void OnDriveBegin() override;
  void OnDriveEnd() override;
  void CreateBuildAni() override;
  void UpdateBuildAnis() override;
  void DestoruAni() override;
  void BuildFailed() override { DestoruAni(); }
  void SendViewMessage(const Str& name, const Value& value = {}) override;

  void ShowFengshui();  // tints it by its rank
  void CloseShowFengshui() { refreshColor(); }

  static Str GetBaseSprPath(const Str& name, ThingDef* stuff, g_emThingDir dir, ThingDef* def);
  HIDDEN static Vec2 placeOn(const List<int>& cells);  // the middle of its lowest row
  static constexpr float Foot = -0.42f;                // of a picture, from its place

 protected:
  float markWidth() const override;

 private:
  struct Tiles {
    g_emTileMapType layer;
    int id = 0;
    Color color{1, 1, 1, 1};
  };
  BuildingThing& building() const;
  ThingDef* stuff() const;
  Tiles tiles() const;
  bool isRoomWall(BuildingThing* other) const;
  BuildingThing* neighbour(g_emGridDir dir) const;
  void drawTiles(float alpha);
  void clearTiles();
  void showFace();
  void refreshColor();
  void putSprite(Vec3 pos);

  Ref<MapSprite> sprite_;
  std::vector<Ref<MapSprite>> scaffold_;
  Str name_;
  bool fixed_ = false;
  float alpha_ = 1, shade_ = 1, burnt_ = 0;
  Vec2 offset_;
};

}  // namespace Tolvaran
