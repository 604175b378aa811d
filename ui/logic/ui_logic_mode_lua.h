#pragma once
// The player picks a cell for a purpose that a script gives: the module "_LogicMode" sets the conditions when the mode
// is entered, and hears of the choice.
//   ChangeMode(g_emUILogicMode::Lua, nullptr, false, {"YunYang", plant})
#include "core/object/in_out.h"
#include "game/enums/ui_logic_mode.h"
#include "ui/logic/aim.h"
#include "ui/logic/planning.h"
#include "ui/logic/ui_logic_mode_base.h"

namespace Tolvaran {

class CollierData;
class GLuaTable;
class ThingColliderData;
class ThingDef;
enum class g_emMagicTarget;
enum class g_emThingDir;
enum class g_emThingType;

class UILogicMode_Lua : public UILogicModeBase {
  GAME_CLASS(UILogicMode_Lua)
 public:
  Str luaModeName;
  int lastkey = -1;
  Ref<Thing> lastthing;  // found there

  UILogicMode_Lua() { Mode = g_emUILogicMode::Lua; }

  void OnModeEnter(const List<Value>& objs) override;
  void OnModeLeave() override;
  void OnClickMap(Vec3 pos, int key, int bnt) override;
  void OnDestroy() override;
  HIDDEN ModeButtons buttons() override { return {.confirm = canset_, .cancel = true}; }
  void pressDo() override { DoLua(); }
  void pressUndo() override { RemoveSelect(); }

  void SetCheckKey(int key, Thing* thing = nullptr);
  bool ToCheckThing(Thing* thing);
  void DoLua();
  void RemoveSelect() { pressCancel(); }

  // For the script
  void SetKeyCondition(const Str& conditions);  // names of g_emMagicTarget with "|" between them
  void OpenThingCheck() { checkThingInLua = true; }
  void SetHeadMsg(const Str& msg, int state = 0);  // above 0 never red, below 0 always
  void SetCheckMsg(const Str& msg) { checkMsg = msg; }
  void ShowThing(OrNull<ThingDef> shown);
  void ShowThingByName(g_emThingType type, const Str& defName);
  void AddColliderToShow(OrNull<ThingColliderData> colliderData, g_emThingDir dir);
  void SetLineStartThing(Thing* thing, int lineid = -1);  // -1: one line more
  ThingDef* GetDef() const { return def; }
  bool CheckFlag(g_emMagicTarget bit) const { return targetFlag & int(bit); }
  // The place becomes that of what the conditions find on the cell.
  bool CheckKey(int key, InOut<Vec3> position, OrNull<Thing> thing = nullptr);
  HIDDEN bool CheckKey(int key, Thing* thing = nullptr);
  bool CheckAllCollider(int key, Thing* thing = nullptr);
  bool CheckThing(Thing* thing);
  void RemoveAllColLowPlant(int key);
  void RemovePlantToPlantLz(int key);

 private:
  void ResetValue();
  bool meetsConditions(int key);
  void showGhost(int key);

  int targetFlag = 0, headMsgState = 0;
  bool checkThingInLua = false, canset_ = false;
  Str headMsg, checkMsg;
  Ref<ThingDef> def;  // shown at the cell
  Ref<CollierData> col;
  List<Ref<Thing>> lineStarts_;
  List<int> linkLineIds;  // of the lines that begin there
  Ref<GLuaTable> luaMode;
  HIDDEN Aim aim_;
  HIDDEN MapMarks marks_;
  HIDDEN std::optional<Planning> planning_;
};

}  // namespace Tolvaran
