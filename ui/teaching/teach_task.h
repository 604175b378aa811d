#pragma once
// One step of a lesson: its kind, what the player reads, and what the step points at or waits for.
#include "ui/teaching/teach_task_type.h"

namespace Tolvaran {

// An element of the interface, as the finder looks it up: window, components on the way, own name.
class TeachUiLock : public Object {
  GAME_CLASS(TeachUiLock)
 public:
  Str ParentWindow = "", ParentObject = "", Name = "";
};

class TeachUiData : public TeachUiLock {
  GAME_CLASS(TeachUiData)
 public:
  int Width = 0, Height = 0;  // of the hole in the mask; 0: as large as the element
  float Fx = 0, Fy = 0;
  int Tips = 0;           // while a tip is read, the mask leaves free: 1 the short tip, 2 the tip of a thing
  float Time = 0;         // seconds that reading takes
  Str Ex = "", Ex2 = "";  // arguments of special actions
  int NeedArrow = 0;      // 2: none
};

class TeachItemData : public Object {
  GAME_CLASS(TeachItemData)
 public:
  List<int> Items = List<int>::make();      // ids of things
  List<int> BuildKeys = List<int>::make();  // cells with a building
  List<int> SpaceKeys = List<int>::make();  // cells with an order
  Str CMD = "";
  int BuildingProduceTask = 0, BuildFinish = 0;
  int Width = 0, Height = 0;
  int AtGround = 0;
};

class TeachAreaData : public Object {
  GAME_CLASS(TeachAreaData)
 public:
  List<int> Keys = List<int>::make();  // cells that must be covered
  Str Name = "";                       // class of the area to be selected
  int Width = 0, Height = 0;
  List<int> BeginKeys = List<int>::make();
};

class TeachMapKeyData : public Object {
  GAME_CLASS(TeachMapKeyData)
 public:
  List<int> Keys = List<int>::make();   // cells
  List<int> Items = List<int>::make();  // or those of these things
  Str CMD = "";
  int Width = 0, Height = 0;
  float Time = 0;
  int MapKey = 0;  // middle of the hole; below 1: LookKey
};

class TeachInputData : public Object {
  GAME_CLASS(TeachInputData)
 public:
  Str InputName = "";   // a binding, or "Cancel", "F1", "F2", "LCtrl1", "Num1"
  Str InputState = "";  // "stay", "down" or "up"
};

class TeachDragingData : public Object {
  GAME_CLASS(TeachDragingData)
 public:
  List<int> Items = List<int>::make();
  Str CMD = "";
  int Width = 0, Height = 0;
  int Shift = 0, Ctrl = 0;  // 1: the key must be held
};

class TeachShowTipsData : public TeachUiLock {
  GAME_CLASS(TeachShowTipsData)
 public:
  Str Desc = "";
  int Width = 0, Height = 0;
  int IsLook = 0;  // from 2 on the text stays in the middle
  List<int> Items = List<int>::make();
  int MaskKey = 0;
  int NeedArrow = 0, HideTipArrow = 0;
  float Fx = 0, Fy = 0;
  List<Str> UINames = List<Str>::make();  // further elements that get an arrow
};

class TeachBulidData : public Object {
  GAME_CLASS(TeachBulidData)
 public:
  Str Name = "";
  int Key = -1;
  Str Stuffname = "";
};

class TeachBlueprintData : public Object {
  GAME_CLASS(TeachBlueprintData)
 public:
  XML("Builds") List<Ref<TeachBulidData>> Bulids = List<Ref<TeachBulidData>>::make();
  int ShowArrow = 0;
};

class TeachVideoData : public Object {
  GAME_CLASS(TeachVideoData)
 public:
  Str Videopath = "";
};

class TeachTask : public Object {
  GAME_CLASS(TeachTask)
 public:
  XML("@Type") TeachTaskType Type = TeachTaskType::None;
  Str TaskDesc = "";
  Ref<TeachUiData> UiData;
  Ref<TeachItemData> ItemData;
  Ref<TeachAreaData> AreaData;
  Ref<TeachMapKeyData> MapKeyData;
  Ref<TeachInputData> InputData;
  Ref<TeachDragingData> DragingData;
  Str Special = "", SpecialStr = "";
  Ref<TeachBlueprintData> BlueprintData;
  int LookKey = -1;    // the camera goes there first
  int LookThing = -1;  // and follows this one
  int ShowReckBian = -1;
  Ref<TeachShowTipsData> TipsData;
  float WaitTime = 0;
  Ref<TeachVideoData> VideoData;
  Ref<TeachUiLock> UiLock;  // gets an arrow while the step runs
  int Dir = -1;
  Ref<TeachUiData> LockTipsUiData;  // free in the mask while a tip is read

  static Ref<TeachTask> fromText(const Str& xml);  // throws
  bool framed() const { return ShowReckBian == 1; }
  int direction(int usual) const { return Dir == -1 ? usual : Dir; }
};

}  // namespace Tolvaran
