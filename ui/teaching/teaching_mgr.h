#pragma once
// Lessons: reads them, plays them step by step on their own saves, and tells the map's modes what a step allows.
// Files: teaching_mgr.cpp (definitions, beginning and end), _steps (the order of things), _orders (what the player has
// to do), _tips (what he reads), _specials (actions of scripts), _ghosts (buildings to be placed), _finder (elements).
#include "core/tasks/task.h"
#include "game/i_manager_module.h"
#include "ui/logic/map_marks.h"
#include "ui/teaching/teaching_def.h"
#include "view/things/element_area_show.h"

namespace Tolvaran {

class Thing;
class ThingDef;
class Wnd_Arrow;

namespace UI {
class ScrollPane;
}

class TeachingMgr : public IManagerModule {
  GAME_CLASS(TeachingMgr)
 public:
  static inline Ref<TeachingMgr> Instance;
  // Read once, for all games
  static inline Dict<Str, Ref<TeachingDef>> s_allMteachdefs;  // by name
  static inline Dict<Str, List<Str>> s_mteachdefs;            // names by group
  static inline List<Str> s_teachSort;                        // names in their order

  Ref<TeachingDef> teachingDef;
  Ref<TeachTask> step;                                      // the current one
  bool canskip = false, doskip = false, cilckskip = false;  // possible; confirmed; being asked
  bool LockLeftCtrl = false;                                // the command bar ignores the Control key
  bool NoQuit = false, InQuit = false;                      // can't be left now; is asked whether to leave
  int chapternum = 0, tasknum = 0;                          // the next chapter; the current line, from 1
  Dict<int, Ref<Wnd_Arrow>> arrows = Dict<int, Ref<Wnd_Arrow>>::make();
  bool SelectM = false;                       // selecting by a drag is free
  bool Shift = false, Ctrl = false;           // the step wants this key held
  bool IsTeachArea = false;                   // the step waits for its cells to be covered
  bool IsTeachSelect = false;                 // only `selectitems` may get an order
  List<int> selectitems = List<int>::make();  // ids of things, or cells
  bool IsTeachBlueprint = false;              // the step waits for its buildings
  List<int> floor = List<int>::make();        // cells of floors to be laid, or those that a step accepts
  Ref<UI::Element> FObj;                      // found last
  bool Error = false;                         // nothing was found: the step waits for a better one, or to be skipped
  Ref<TeachTask> InjectTask;

  bool get_PreInit() const override { return true; }
  bool get_NotPauseRender() const override { return true; }
  void InitConfig() override { readDefs(); }
  void Init() override { Instance = this; }
  void Destroy() override;

  static void readDefs();  // once; the main menu needs them before there are managers
  static TeachingDef* GetDef(const Str& key);
  static Str GetNextDefName(const Str& name);  // null after the last one

  // Beginning and end
  void StartTeach(const Str& key);
  void Teach();
  Task<> DoTeach();
  void StopTeach();
  void Skip();
  HIDDEN void keepWorld();  // who has stayed in a lesson's world has saved it: it is a game of his own now
  void releaseLocks();      // all that a lesson may have locked
  bool DoInjectTask(const Str& xml);

  HIDDEN static void click(UI::Element& element);  // for the player
  // Leaves in FObj what stands there; `path`: components on the way, with "-" between them.
  Task<> FindFObj(Str window, Str name, Str path);
  Task<> SelectThing(Ref<Thing> t);
  static void CancelSelect();

  // The small box of text, beside the hole of the mask or in the middle
  static void SetShowTipsPos();
  static void SetTipsPos(bool check);
  static void MinTips(const Str& desc, bool check, bool close, float time);

  // What the map's modes ask
  bool acceptsOrder(int key, Thing* t) const;  // to this thing, or to this cell
  bool acceptsKeys() const;                    // Shift and Control are held as the step wants it
  void CheckTeachArea() { IsTeachArea = !selectitems.empty(); }
  bool CheckTeachAreaKey(int key) const { return selectitems.Contains(key); }
  void RemoveTeachAreaKey(int key);
  bool CanBuild(const List<int>& keys) const;
  bool CheckBlueprintKey(int key) const;
  void RemoveBlueprintKey(int key);
  void CheckTeachBlueprint();
  void SetBlueprintView(OrNull<TeachBlueprintData> data, int dir);

 private:
  void hideArrows();
  void arrowAt(int id, int dir);
  void arrowAtCell(int key, int dir);

  // Steps. Those that look for an element answer whether there is one.
  Task<> prepare(Ref<TeachTask> step);
  Task<bool> run(Ref<TeachTask> step);
  Task<Ref<TeachTask>> replacement();  // for a step that found nothing; null when it is skipped
  Task<bool> find(Ref<TeachUiLock> address);
  void finish();
  void answerFinish(int answer, Ref<TeachingDef> next);

  Task<bool> clickUi(Ref<TeachTask> step);
  Task<> clickItem(Ref<TeachTask> step);
  Task<> clickArea(Ref<TeachTask> step);
  Task<> clickKey(Ref<TeachTask> step);
  Task<> clickCells(Ref<TeachTask> step);
  Task<> waitForOrders(Ref<TeachTask> step);
  Task<> waitSeconds(Ref<TeachTask> step);
  Task<> dragOver(Ref<TeachTask> step);
  Task<> drawArea(Ref<TeachTask> step);
  Task<bool> placeBuildings(Ref<TeachTask> step);
  Task<> drawTalisman();
  static bool dragged(const Str& order, const List<Ref<Thing>>& things);

  Task<bool> hoverUi(Ref<TeachTask> step);
  Task<> hoverCells(Ref<TeachTask> step);
  Task<bool> showTips(Ref<TeachTask> step);
  Task<> showChapter(Ref<TeachTask> step);
  Task<> maskTip(Ref<TeachTask> step, float glide);
  Task<> readTip();  // ends when the player has

  Task<bool> special(Ref<TeachTask> step);
  void handOn(const Str& lesson);
  Task<> nextChapter();
  void nextTask();
  Task<> slideTasksOut();

  RoutineRef lesson_;
  bool handedOn_ = false;                        // to another lesson, which begins in the next scene
  std::vector<Ref<UI::ScrollPane>> stillLists_;  // a step keeps them from being dragged
  struct Ghost {
    Ref<ThingDef> building, stuff;
    Ref<ElementAreaShow> area;
  };
  void drawGhosts();
  std::map<int, Ghost> ghosts_;  // buildings to be placed, by their cells
  MapMarks ghostMarks_;          // one for all, since walls join
};

}  // namespace Tolvaran
