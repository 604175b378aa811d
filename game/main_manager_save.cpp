#include "game/main_manager.h"
#include "save/records/sl_game.h"

namespace Tolvaran {

void MainManager::DoAutoSave(int, bool, const Str&, Action<bool>) { LATER("saving by itself"); }
void MainManager::DoSave(bool, bool, const Str&, Action<bool>) { LATER("saving"); }
Task<> MainManager::SaveAndWait(bool, bool, Str) { co_return; }
Task<> MainManager::SaveWithWindow(bool, bool, int, Str, Action<bool>) { co_return; }
Task<> MainManager::SaveIfNeed() { co_return; }
Task<> MainManager::SaveAndQuit() { co_return; }
void MainManager::FastSave(float) { LATER("saving sooner"); }
Task<bool> MainManager::Save(bool, bool, Str, bool, bool, int, bool, int64_t, bool) { co_return false; }
Ref<SL_GAME> MainManager::GetSLGame() { return LATER("the record of the running game"); }
Task<> MainManager::Load() { co_return; }
void MainManager::AfterLoad() { LATER("after loading"); }
void MainManager::AfterLoad2() { LATER("after loading"); }
void MainManager::CorrectBornYaoShou() { LATER("monsters of old saves"); }
void MainManager::ReLoad() { LATER("loading anew"); }

}  // namespace Tolvaran
