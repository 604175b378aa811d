#pragma once
// Plans buildings: a click picks the place of a single one, a drag lays out walls, floors and roofs, and the player
// confirms. It also moves a building that stands, or puts down one that waits in an item.
//   ChangeMode(g_emUILogicMode::Build, entry, true, {"Wall", stuff})
// Files: ui_logic_mode_build.cpp (one building), _shapes.cpp (many cells), building_place.cpp (where it can stand).
#include "core/object/in_out.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "game/enums/ui_logic_mode.h"
#include "things/collier_data.h"
#include "ui/logic/room_buttons.h"
#include "ui/logic/ui_logic_mode_command.h"
#include "view/things/element_area_show.h"

namespace Tolvaran {

class ItemThing;
class Map;

class UILogicMode_Build : public UILogicMode_SelectThingsBase {
  GAME_CLASS(UILogicMode_Build)
 public:
  using CellTest = Fn<bool(int)>;
  struct Cell {
    int key;
    bool workspace;  // must not be free
    bool fits;
  };
  struct Rules {
    bool IsBlueprint = false;  // a part of one
    bool HadFloor = false;     // that has a floor under it
    CellTest DoCheck;          // false refuses a cell
    CellTest SkipCheck;        // true accepts it at once
    Thing* Moved = nullptr;    // doesn't stand in its own way
  };
  static constexpr int PointToPoint = 0, Stretching = 1, Rectangles = 2;  // schemes of drawing
  static constexpr int DrawTool = 0, CellTool = 1, CancelTool = 2;        // tools of the last one
  static inline int BuildType = Rectangles, BuildDrawMode = DrawTool;

  Str buildname;
  Ref<ThingDef> def, StuffDef;
  Ref<BuildingThing> MoveBuilding;
  Ref<ItemThing> MoveBuildingItem;
  g_emThingDir dir = g_emThingDir::Down;
  bool canbuilding = false;    // the single building fits where it is shown
  int Stagenum = 0;            // of lines: 1 once the start is planned
  bool SureAutoBuild = false;  // a whole room waits for the player's word
  bool NoChangeMode = false;   // it was the mode already, and begins anew: with another material, say

  UILogicMode_Build() { Mode = g_emUILogicMode::Build; }

  void OnModeEnter(const List<Value>& objs) override;  // name, material; building to move, item that it is in
  void OnModeLeave() override;
  void OnDestroy() override {
    BuildDrawMode = DrawTool;  // the game may end while plans are being cancelled
    UILogicMode_SelectThingsBase::OnDestroy();
  }
  void OnClickMap(Vec3 pos, int key, int bnt) override;
  void OnDragBegin(Vec3 pos, int key, int bnt) override;
  void OnDraging(Vec3 pos, int key, int bnt) override;
  void OnDragEnd(Vec3 pos, int key, int bnt) override;
  void OnUpdate(int key, float dt) override;
  g_emThingType GetThingType() override { return g_emThingType::None; }
  bool CheckThing(int key, OrNull<Thing>) override { return verdict(key) > 0; }
  void Apply2Thing(int key, OrNull<Thing>) override { plan(key); }
  void DoMapRender(const List<int>& grids) override;
  void DoSelectGrids() override { DoBuildBuilding(false); }
  List<int> GetShape(int ox, int oy, int ex, int ey) const override;
  HIDDEN ModeButtons buttons() override;
  void pressUndo() override { ReSetBuild(); }
  void pressCancel() override { ReSetBuild(); }

  void DoBuildBuilding(bool draging = false);
  void QuitThisMode();
  void ReSetBuild();
  void DoBuildRot();
  void MoveBuildPos(Vec3 offset) override;
  void SetDrawMode(int mode);
  void ClearLastKey() { lastkey = 0; }
  Str GetMainHeadTxt();
  bool awaitsWord() const;  // the player has laid out something new, and not yet confirmed it
  void FullFloors(int id);  // of the room
  void FullRoof(int id);

  // Whether a building can be planned there: 1; or -1 off the map, -2 there are enough of them, -3 the place.
  static int CheckThing(ThingDef* def, int key, Map* map, CollierData* coldata, OrNull<ThingDef> StuffDef,
                        g_emThingDir dir, bool IsBlueprint = false, bool HadFloor = false, const CellTest& DoCheck = {},
                        const CellTest& SkipCheck = {}) {
    return CheckThing(def, key, map, coldata, StuffDef, dir, Rules{IsBlueprint, HadFloor, DoCheck, SkipCheck});
  }
  HIDDEN static int CheckThing(ThingDef* def, int key, Map* map, CollierData* coldata, ThingDef* StuffDef,
                               g_emThingDir dir, const Rules& rules, std::vector<Cell>* cells = nullptr);
  // Notes each cell in `ob` as [cell, result]: 1 or -1, 2 or -2 for a work space, which may be refused. With `justchek`
  // without these, and only to the first refusal.
  static bool CheckPutDown(ThingDef* def, int key, Map* map, CollierData* coldata, OrNull<ThingDef> StuffDef,
                           InOut<List<List<int>>> ob, bool justchek, g_emThingDir dir, bool IsBlueprint = false,
                           bool HadFloor = false, const CellTest& DoCheck = {}, const CellTest& SkipCheck = {});
  HIDDEN static bool CheckPutDown(ThingDef* def, int key, Map* map, CollierData* coldata, ThingDef* StuffDef,
                                  g_emThingDir dir, const Rules& rules, std::vector<Cell>* cells = nullptr);

 private:
  void ChangeDir();
  void DoSetBuildKey(int key);
  void UpdateFengshui(int key);
  void showGhost(int key);
  void stepOn(int planned);
  int verdict(int key, std::vector<Cell>* cells = nullptr);
  bool lacksRoom();                           // the single building, where it is shown
  bool DoCheckSkip(int key, int cell) const;  // a building at the key covers the cell and only changes its material
  bool plan(int key);                         // whether there is a new plan
  void moveAtOnce(BuildingThing* place);

  int tool() const { return drawsShapes() && BuildType == Rectangles ? BuildDrawMode : DrawTool; }
  void beginShapes();
  void takeTool();
  void putAt(int key);
  void pickCell(int key);
  void showPickedCells(const List<int>& cells);
  void stretch(int from, int to);
  void fill(const List<int>& cells);
  void DoRectOrLineBiuld();
  Str sizeText(int width, int height) const override;
  bool laysOut() const override { return true; }
  const char* confirmText() const override { return "请确认建造！"; }
  bool isLine() const;
  bool placedOne() const { return _did && !drawsShapes(); }  // and offers the next
  std::optional<MapArrows> arrows() const;
  Str note();  // what “OK” would do

  Ref<CollierData> coldata = new CollierData;
  g_emThingDir uirotdir = g_emThingDir::Down;
  Str LastBuildName;
  Ref<ThingDef> LastStuff;
  int LastBuildKey = 0;
  int picked_ = 0;     // where the single building stood when the mode was left; 0: it followed the pointer
  List<int> planned_;  // single buildings, since the mode was entered
  List<int> offered_;  // cells of the next one, which nobody has asked for yet
  int fitting_ = 0;    // cells of the shape that can be built on
  int grabbed_ = 0;    // the cell by which a drag moves the shape
  Ref<UILogicMode_Command> m_CommandMode;  // while plans are cancelled
  HIDDEN RoomButtons AutoBuildBtns;
  HIDDEN Ref<ElementAreaShow> area_;  // of the single building
};

}  // namespace Tolvaran
