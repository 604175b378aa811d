// The running half: steps, frames, pause and speed.
#include <random>

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/script/before_call.h"
#include "core/script/faults.h"
#include "core/script/own_step.h"
#include "core/state/raised.h"
#include "core/tasks/coroutine.h"
#include "engine/app/guarded.h"
#include "engine/app/time.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/i_manager_module.h"
#include "game/main_manager.h"
#include "game/once_begun.h"
#include "game/replay/replay_mgr.h"
#include "game/stage/stage.h"
#include "game/step_timer.h"
#include "game/stepping.h"
#include "game/world_mgr.h"
#include "lua/lua_mgr.h"
#include "story/events/game_event_mgr.h"

namespace Tolvaran {

using Engine::Time;

namespace {

void raise(g_emEvent id, const List<Value>& values = List<Value>::make()) {
  if (EventMgr::Instance) EventMgr::Instance->EventTrigger(id, nullptr, values);
}

double lastStep = 0;  // in real seconds

// A faster game takes longer steps, and more of them.
float fixedStepAt(float speed) { return speed <= 1 ? StepSeconds : (1 + 3 * std::min(speed / 10, 1.f)) * StepSeconds; }

// Managers go through what they hold while scripts run: none of these begins another step within the first.
[[maybe_unused]] const auto StepsOnce = isUnderWay = [](const Object* self, std::string_view operation) {
  return Stepping::now() && operation == "Step" && self->getClass()->isA(IManagerModule::classInfo());
};

// People may stand still without one of the managers, and nothing else would say why.
bool isRestTold = false;
void tellOfRest() {
  if (std::exchange(isRestTold, true)) return;
  Stage::Get().ShowMessage(TFMgr::Get("存档或模组中的内容让游戏的一部分停了下来。请保存游戏，再读取存档。"));
}

}  // namespace

void MainManager::Run() {
  Inited = true;
  isRestTold = false;
  lastStep = Time::real();
  LuaMgr::Instance->InitGloble();
  OnceBegun::actNow();
  GameEventMgr::Instance->Start();
  Play(0, false);
  if (gamespeed == TopSpeed) Pause(false);  // back from a journey; top speed always waits for the player to start it
  Stage::Get().ShowWindow("worldlayer");
  OnBeginRun();
}

void MainManager::Step(float dt) {
  if (isAboutToSave_) return;
  if (!Inited) {
    if (auto ui = find(findClassByShortName("UILogicMgr"))) ui->Step(dt);
    return;
  }
  Ref<ReplayMgr> replay = ReplayMgr::Instance;
  const bool ready = ready_ = !replay || replay->prepareStep(runing_, gamespeed);
  if (ReplayMgr::plays()) {
    // Nobody is there to close the window that holds the game.
    if (ready && syspause > 0 && !playerpause) goOnAtOnce();
    dt = Time::delta();  // the speed may be another one now
  }
  saveInTime();
  raise(g_emEvent::FreeStep, {dt});
  forEach("Step", [&](auto manager) {
    if (!(runing_ && ready) && !manager->get_PauseUpdate()) return;
    if (OwnStep::rests(manager)) return tellOfRest();
    StepTimer timer(manager);
    Stepping simulation;
    OwnStep turn(manager);
    Faults::contain([&] { manager->Step(dt); });
  });
  if (!ready) return;
  if (runing_) {
    Stepping simulation;
    OwnStep turn(this);
    KCoroutine::Tick(dt, Time::scale() > 0 ? dt / Time::scale() : dt);
  }
  const double passed = Time::real() - std::exchange(lastStep, Time::real());  // at whatever speed scripts ask for
  if (!GameWatch::Instance()->LoadFile.empty()) savetime += float(passed);
  if (ReplayMgr::plays()) savetime = 0;  // it is no game of the player's
  if (!runing_) return;
  PassedSeconds += dt;
  raise(g_emEvent::Step, {dt});
}

static bool isTimeToSave(float waited) {
  const float interval = GameWatch::Instance()->GetAutoSaveTime() * 60;
  if (interval <= 0 || waited < interval || !GameMain::Instance || GameMain::Instance->CloseAutoSave) return false;
  if (!Faults::afterMods) return true;
  // Each automatic save ends the oldest one. Mods can hurry it on, but not beyond the pace that the settings offer. And
  // none knows in which step it comes: just for that, its scripts could leave the player another game than he sees.
  constexpr double LeastPause = 5 * 60;
  constexpr int UsualSteps = 150;  // until then
  static double earliest = 0;
  if (Time::real() < earliest || std::random_device()() % UsualSteps != 0) return false;
  earliest = Time::real() + LeastPause;
  return true;
}

// Before a step, the game is as the last picture showed it.
void MainManager::saveInTime() {
  if (!runing_ || !isTimeToSave(savetime)) return;
  if (GameWatch::Instance()->Saving)
    savetime = 0;
  else
    DoAutoSave(0, false, {});
}

void MainManager::Render(float dt) {
  if (Inited)
    forEach("Render", [&](auto manager) {
      if (runing_ || manager->get_PauseUpdate() || manager->get_NotPauseRender())
        Faults::contain([&] { manager->Render(dt); });
    });
  if (runing_ && WorldMgr::Instance) WorldMgr::Instance->RenderWorld(dt);
  if (LuaMgr::Instance && !isAboutToSave_) LuaMgr::Instance->RenderScripts(dt);
}

void MainManager::OnGui() {
  if (!Inited) return;
  for (auto& manager : m_lisManagers)
    if (runing_ || manager->get_PauseUpdate()) manager->OnGui();
}

void MainManager::Pause(bool sys) {
  if (sys) {
    if (!EventMgr::Instance) return;
    if (isCalledByScript(this)) ++heldByScripts_;
    ++syspause;
    raise(g_emEvent::SysGameSpeedStateChange);
    if (syspause > 1) return;
  } else {
    playerpause = true;
  }
  Time::setScale(1);
  if (runing_) {
    Stage::Get().ShowPaused(true);
    GameWatch::Instance()->PlayOrPauseBossVoice(false);
  }
  runing_ = false;
  raise(g_emEvent::GameSpeedChange, {-1.f});
}

void MainManager::Play(float speed, bool sys) {
  if (Destroying) return;
  if (sys) {
    const bool playerCouldEndIt = isHeldByScriptsAlone();
    if (heldByScripts_ > 0 && isCalledByScript(this)) --heldByScripts_;
    if (syspause == 0) return;
    if (--syspause > 0) {
      if (!playerCouldEndIt && isHeldByScriptsAlone()) raise(g_emEvent::SysGameSpeedStateChange);
      return;
    }
    heldByScripts_ = 0;
    raise(g_emEvent::SysGameSpeedStateChange);
    if (playerpause) return;
  } else {
    if (syspause > 0) return;
    playerpause = false;
  }
  if (speed > 0) gamespeed = speed;
  Time::setScale(gamespeed);
  Time::setFixedStep(fixedStepAt(gamespeed));
  runing_ = true;
  raise(g_emEvent::GameSpeedChange, {gamespeed});
  GameWatch::Instance()->PlayOrPauseBossVoice(true);
  Stage::Get().ShowPaused(false);
}

void MainManager::goOnAtOnce() {
  syspause = heldByScripts_ = 0;
  Play(0, false);
}

void MainManager::ChangeSpeed(float speed) {
  if (runing_) return Play(speed, false);
  if (speed > 0) gamespeed = speed;
  raise(g_emEvent::GameSpeedChange, {gamespeed});
}

void MainManager::Destroy() {
  Ref<MainManager> keep = this;
  runing_ = false;
  const Raised destroying(Destroying);
  KCoroutine::StopAll();
  OnceBegun::forget();
  for (int i = m_lisManagers.Count(); i-- > 0;) {
    auto& name = m_lisManagers[i]->getClass()->name;
    if (Engine::guarded(name + " Destroy", [&] { m_lisManagers[i]->Destroy(); })) KLog::Dbg("{0} Destory!", name);
  }
  m_lisManagers.Clear();
  m_mapManager.Clear();
  OwnStep::wakeAll();
  if (Instance == this) Instance = nullptr;
}

}  // namespace Tolvaran
