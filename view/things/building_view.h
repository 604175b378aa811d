#pragma once
#include "game/stage/building_picture.h"
#include "view/map/map_sprites.h"
#include "view/things/thing_view.h"
#include "view/things/view_helpers.h"

namespace Tolvaran {

class ItemDataBeMaterial;
class ThingDef;
enum class g_emGridDir;
enum class g_emTileMapType;

// A building: a picture in the colour of its material, or tiles where it is a wall, a roof or a floor.
class BuildingView : public ThingView<BuildingPicture> {
  GAME_CLASS(BuildingView)
 public:
  void Init(Thing* t) override;
  void Render(float dt) override;
  void Leave() override;
  void PickUp() override;
  void SetPostion(Vec3 pos) override;
  void ChangeState(g_emBuildingState state) override;
  void Rot(g_emThingDir dir) override;
  void ChangeSpr(const Str& name, bool fix = false) override;
  void ReSetSpr() override;
  void SetOffset(Vec3 offset) override;
  void ResetColor() override;
  void OnSelected(bool selected) override;
  void EnterRoom() override;
  void LeaveRoom() override;
  void OnFire() override;
  void OverFire() override { ResetColor(); }
  void OnWorkBegin() override;
  void OnWorkEnd() override;
  void OnWorkFinished(bool succeeded) override;
  void OnDriveBegin() override;
  void OnDriveEnd() override;
  void CreateBuildAni() override;
  void UpdateBuildAnis(float done) override;
  void DestoruAni() override { BuildAnis.clear(); }
  void BuildFailed() override {
    BuildAnis.clear();
    CreateBuildAni();
  }
  void SendViewMessage(const Str& name, const Value& value = {}) override;

  void ShowFengshui();  // tints it by its rank
  void CloseShowFengshui();
  void SetAphla(float v) override;
  void ChangeAphla(float v);               // gradually; the first time from 0
  void LetPass();                          // a door opens until nobody stands in it
  static bool isSideDoor(const Thing* t);  // which a roof would hide

  static Str GetBaseSprPath(const Str& name, OrNull<ThingDef> stuff, g_emThingDir dir, OrNull<ThingDef> def);
  HIDDEN static bool isMirrored(const ThingDef& def, g_emThingDir dir);
  HIDDEN static g_emThingDir drawnDir(ThingDef& def, g_emThingDir dir);     // which of its pictures is shown
  HIDDEN static Vec2 placeOn(const List<int>& cells);                       // the middle of its lowest row
  HIDDEN static Vec2 offsetOf(const List<int>& cells, const Str& picture);  // from there

  // How a wall, floor or roof of that material is shown; id 0 for other buildings.
  struct Tiles {
    g_emTileMapType layer;
    int id = 0;
    Color color{1, 1, 1, 1};
  };
  HIDDEN static Tiles tilesOf(ThingDef& def, ItemDataBeMaterial* material);

 protected:
  float markWidth() const override;

 private:
  BuildingThing& building() const;
  ThingDef* stuff() const;
  ItemDataBeMaterial* material() const;
  Color tinted(Color own) const;  // by plan, room, fire and feng shui
  std::vector<Ref<MapSprite>> coverCells() const;
  void CreateRuins();
  void markCell();
  void closeLater();
  bool isLamp() const;
  void showInTheDark();
  void shineAtNight();
  Tiles tiles() const;
  bool isRoomWall(BuildingThing* other) const;
  BuildingThing* neighbour(g_emGridDir dir) const;
  void drawTiles();
  void clearTiles();
  void showFace();
  void refreshColor();
  void putSprite(Vec3 pos);

  std::unique_ptr<PlanInSight> planInSight_;
  std::unique_ptr<BuiltInSight> builtInSight_;
  std::unique_ptr<SelectedInSight> selectedInSight_;
  std::vector<Ref<MapSprite>> BuildAnis, Ruins;
  Ref<MapSprite> cellMark_;
  Ref<ViewHelperBase> ViewHelper;
  Str name_;
  bool fixed_ = false, open_ = false, planned_ = false, bShowFengshui = false, lit_ = false;
  float unburntFor_ = 0, alpha_ = 1, colorfix = 1, firePercent = 0;
  float AvTarget = 0, AvCur = 0;
  Vec2 offset_;
};

}  // namespace Tolvaran
