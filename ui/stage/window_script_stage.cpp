/*
 * Carries out what scripts ask of the screen: messages, stories, choices, selection modes, keys,
 * locks and drawn lines. openWindowsToScripts puts this implementation into ScriptStage::Instance,
 * through which it is called. When nobody attends, stories and choices fall back to the base
 * class, while messages are dropped.
 */
#include "ui/stage/window_script_stage.h"

#include "defs/ui_lists.h"
#include "engine/app/app.h"
#include "game/enums/ui_logic_mode.h"
#include "game/stage/script_stage.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/wnd_message.h"
#include "view/effects/effect_pool.h"
#include "view/effects/fly_line_render.h"

namespace Tolvaran {
namespace {

// Null before the logic manager exists and also while it has no mode, so callers test the result.
IBasicMode* selection() { return UILogicMgr::Instance ? UILogicMgr::Instance->BasicMode.get() : nullptr; }

class WindowScriptStage : public ScriptStage {
  Thing* SelectedThing() override { return selection() ? selection()->get_CurSelectThing() : nullptr; }
  AreaBase* SelectedArea() override { return selection() ? selection()->CurSelectArea.get() : nullptr; }

  void ShowMessage(const Str& text, const Str& title) override {
    if (Engine::App::attended() && !Wnd_Message::tells(text))
      Wnd_Message::Show(text, Wnd_Message::Ok, {}, /*modal=*/true, title);
  }

  void ShowStory(const Str& text, const Str& title, const List<Str>& choices, const Fn<Str(int)>& answer) override {
    if (!Engine::App::attended()) return ScriptStage::ShowStory(text, title, choices, answer);
    Wnd_StorySelect::Select(title, text, answer, choices);
  }

  void Select(const Str& title, const List<Str>& choices, int least, int most,
              const Action<List<int>>& answer) override {
    if (!Engine::App::attended()) return ScriptStage::Select(title, choices, least, most, answer);
    // Guarded twice: the script may have given no answer action, and a list that tests false is
    // not passed on.
    auto confirmed = [answer](const List<int>& chosen) {
      if (chosen && answer) answer(chosen);
    };
    Wnd_SelectCommon::get_Instance()->Select(choices, confirmed, {.least = least, .most = most, .title = title});
  }

  void AimMagic(Thing* caster, const Str& magic, const Str& icon) override {
    // Stays null without an icon, so that ChangeMode gets no menu entry at all; otherwise a fresh
    // entry carries just the icon.
    Ref<UIMainMenuListDef_Data> entry;
    if (!icon.empty()) {
      entry = make<UIMainMenuListDef_Data>();
      entry->Icon = icon;
    }
    UILogicMgr::Instance->ChangeMode(g_emUILogicMode::MagicCommand, entry, false, {magic, caster});
  }

  void EnterScriptMode(const List<Value>& values) override {
    UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Lua, nullptr, false, values);
  }

  void AddKey(const Str& id, const Str& name, const Str& type, const Str& key1, const Str& key2,
              const Str& ignored) override {
    InputMgr::Instance->AddNewInputKeyData(id, name, type, key1, key2, ignored, true);
  }

  void LockInput(bool locked) override {
    // Until the teaching manager exists, a request to lock or unlock has no effect.
    if (auto& lock = TeachExMgr::Instance) locked ? lock->LockInput() : lock->UnLockInput();
  }
  // A single flag, not a count: one unlock ends it, however many locks came before.
  void LockWindows(bool locked) override { UI::Button::lockAll = locked; }

  Ref<Object> Draw(const Line& line) override {
    Ref<Engine::Drawable> drawn;
    if (line.beam) {
      auto beam = BeamRender::Begin(line.from, line.to, line.seconds, line.color, line.arrived, line.begin, line.end);
      // The start effect sits at the foot of the beam and the hit effect on the beam's own object;
      // both last as long as the beam.
      if (!line.start.empty()) EffectPool::BindEffect(line.start, beam->foot(), line.seconds);
      if (!line.hit.empty()) EffectPool::BindEffect(line.hit, beam->object(), line.seconds);
      drawn = beam;
    } else {
      drawn = FlyLineRender::Fly(line.from, line.to, line.seconds, line.color, line.arrived, line.begin, line.end);
    }
    // Shared by beams and flying lines, so either branch must have set drawn by now.
    if (!line.look.empty()) EffectPool::BindEffect(line.look, drawn->object(), line.seconds);
    return drawn;
  }
};

}  // namespace

// Instance owns the new stage; calling this again replaces it with a fresh one.
void openWindowsToScripts() { ScriptStage::Instance = std::make_unique<WindowScriptStage>(); }

}  // namespace Tolvaran
