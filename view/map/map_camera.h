#pragma once
// Looks at the map: where, how near, and what follows from it.
#include "core/tasks/task.h"
#include "engine/visual/camera.h"

namespace Tolvaran {

class Thing;
class CameraLook;

// What is in sight, with a cell to spare on each side.
class OrthCameraRange : public Object {
  GAME_CLASS(OrthCameraRange)
 public:
  float oSize = 10, x = 0, y = 0, w = 16 / 9.f, h = 1;
  float xMin = 0, xMax = 0, yMin = 0, yMax = 0;

  void SetXy(float px, float py) {
    x = px, y = py;
    update();
  }
  void SetOSize(float osize) {
    oSize = osize;
    update();
  }
  bool IsInRange(float px, float py) const { return xMin <= px && px <= xMax && yMin <= py && py <= yMax; }

 private:
  void update() {
    float reach = oSize + 1;
    xMin = x - w * reach, xMax = x + w * reach;
    yMin = y - h * reach, yMax = y + h * reach;
  }
};

class MapCamera : public Engine::Component {
  GAME_CLASS(MapCamera)
 public:
  HIDDEN static inline Engine::Handle<MapCamera> Instance;
  static MapCamera* get_Instance() { return Instance; }
  static bool get_HideNpcShow();  // people are shown as figures, not as signs
  static MapCamera* open();       // makes the one of this scene
  HIDDEN static Vec2 pointerFromTop();

  HIDDEN Engine::Handle<Engine::Camera> MainCamera;
  Ref<Thing> lockthing;  // followed
  bool IsFreeze = false;
  bool StopLock = false;
  bool NoFix = false;
  bool LODEnable = true;
  int Mode = 0;  // 1: an area is being drawn
  float fLockOSize = 0;
  float ForceLOD = -1;
  int ModelLODIndex = 0;
  int CurPlantLOD = 0, CurBuildingLOD = 0, CurItemLOD = 0, CurShaderLOD = 0;
  Dict<int, List<float>> CameraSave = Dict<int, List<float>>::make();
  // Corners of the selection that the player draws
  HIDDEN std::optional<Vec3> DrawRectBegin, DrawRectEnd;
  Color RectColor{0, 1, 0, 1};

  // Size: half of the cells that are seen from top to bottom
  void SetOSize(float v);
  void ForceSetOSize(float v);
  void LockOSize(float v);
  void UnLockOSize();
  float get_OSize() const { return MainCamera ? MainCamera->size : 10; }

  void LookKey(int key);
  void LookPos(Vec3 pos);
  HIDDEN void turnTo(int key);  // as the player wishes, whomever it followed
  void FixPos();
  void LockAtThing(OrNull<Thing> t, bool debug = false);  // debug: in an adventure, too, in place of the leader
  HIDDEN bool leavesLeader() const;
  void FreezeCamera(bool b) { IsFreeze = b; }
  Vec3 get_Pos() const;                                              // what it looks at
  HIDDEN Vec3 restsAt() const { return goal_.value_or(get_Pos()); }  // when the journey that it is on has ended
  HIDDEN void headFor(std::optional<Vec3> goal) { goal_ = goal; }
  OrthCameraRange* GetCameraRange();
  void ShakeCamera(float t, float power, bool fades = true);  // power: tenths of a cell
  void ShowGridMask(bool b);                                  // lines between the cells around a place
  void SetGridMaskPos(Vec3 v) { gridMaskPos_ = v; }

  // Moves and zooms at once; durations of 0 or less follow from the distance.
  Task<> MoveCamera(int key, float size, float moveD = -1, float sizeD = -1);
  Task<> MoveCamera(Vec3 tpos, float size, float moveD = -1, float sizeD = -1, float spfix = 1);
  Task<> ToMoveCamera(Vec3 tpos, float size, float moveD = -1, float sizeD = -1, float spfix = 1);  // keys are locked
  Task<> MoveCameraSize(float v);
  // Quickly, so that the player sees where it goes. Size 0: as near as it is.
  void GlideTo(Vec3 tpos, float size = 0);
  void SavePoint(int index);
  // sp: how slowly. Through saved points, or through pairs of a cell and a size.
  void PlayPoint(float sp, const List<int>& table);
  void PlayTable(float sp, const List<List<float>>& table, Action<> callback = {});

  // While anything hides it, the map isn't drawn.
  void HideCameraRender();
  bool ShowCameraRender();
  void RefreshCameraRender();
  void ChangeCameraEffect(int index);  // of GameDefine::CameraEffect
  void OpenCameras();
  void CloseCamaeras();

  bool InScreen(Vec3 pos, float offset = 0);
  bool InScreenAccurate(Vec3 pos) const;
  bool InScreen2(Vec3 pos) const { return InScreenAccurate(pos); }
  void SetWeatherGraph(bool b) { showsWeather_ = b; }  // rain and snow are seen

 protected:
  void onCreate() override;
  void onDestroy() override;
  void onLateFrame() override;

 private:
  void place(Vec2 center);
  void drawSelection(Engine::Canvas& canvas) const;
  void drawGridMask(Engine::Canvas& canvas) const;
  Vec2 pixelOf(Vec3 point) const;  // from the top

  Ref<OrthCameraRange> _camRange;
  Engine::Handle<CameraLook> lutEffect;
  Vec3 gridMaskPos_;
  std::optional<Vec3> goal_;
  bool showsGridMask_ = false, showsWeather_ = true, leavesLeader_ = false, shakeFades_ = true;
  float oldosize = 0, heardFrom_ = -1;
  int hidecount = 0;
  float shakeT = 0, shakePower = 0, currentTime = 0;
};

}  // namespace Tolvaran
