#pragma once
// Plays a dialogue between the player's person and somebody or something else. The game waits meanwhile.
#include "core/script/script_bearer.h"
#include "ui/bindings/UI_WindowDialogue.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class DlgDef;
class DlgNode;
class GLuaTable;
class NpcRolepaintUI;

class Wnd_Dlg : public SingletonWindowEx<Wnd_Dlg, UI::InGame::UI_WindowDialogue> {
  GAME_CLASS(Wnd_Dlg)
 public:
  enum class emDlgState { None, Speech, SpeechFinish, Option, FunctionRuning };

  emDlgState state = emDlgState::None;
  Ref<DlgNode> curnode;

  // db: with a button that closes it, for trying a dialogue out
  void Show(const Str& defname, Npc* p, OrNull<Thing> t, bool db, const Str& frommod = {});
  void Show(DlgDef* def, Npc* p, OrNull<Thing> t, bool db);

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  using Nodes = List<Ref<DlgNode>>;

  void next();
  void say(DlgNode* node);
  void finishLine();
  void click();
  void offer(const Nodes& options);
  void showPortrait(DlgNode* node);
  Str wordsOf(DlgNode* node) const;

  void startFunction(DlgNode* node);
  void updateFunction(float seconds);
  void endFunction(GLuaTable* function);
  void dropFunction();
  void letGameRun(bool runs);
  void onGameStep(Thing*, const List<Value>&);

  Ref<DlgDef> def_;
  Ref<Npc> player_;
  Ref<Thing> target_;
  ScriptBearer bearer_;  // whose script has begun the talk
  Ref<NpcRolepaintUI> left_, right_;
  Ref<GLuaTable> function_;
  std::string line_;
  size_t typed_ = 0;  // bytes of the line
  float sinceLetter_ = 0;
  int passed_ = 0;  // nodes since the player last saw something
  bool gameRuns_ = false;
  EventWatch events_;
};

}  // namespace Tolvaran
