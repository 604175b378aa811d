#include "game/game_watch.h"

#include "core/text/string_util.h"
#include "engine/app/app.h"
#include "engine/app/frame.h"

namespace Tolvaran {

int GameWatch::ErrCode = 0;
bool GameWatch::SDKLogined = false;
bool GameWatch::NeedWaitSDK = false;

GameWatch::GameWatch() = default;

RoutineRef GameWatch::StartMonoCoroutine(Task<> task) { return Engine::tasks().start(std::move(task)); }

void GameWatch::Awake() { LATER("the program's start"); }
void GameWatch::Frame(float) { LATER("the program's frames"); }
void GameWatch::FixedStep() { LATER("the program's steps"); }
bool GameWatch::get_InGame() { return Instance()->GameMain; }
float GameWatch::get_AppVersion() { return 1.2f; }
Str GameWatch::get_VersionText() { return "1.2"; }
int64_t GameWatch::GetVersionV(const Str&) { return LATER("numbers of versions"); }
bool GameWatch::get_RescueLowMemory() { return false; }
Str GameWatch::get_Channel() { return ""; }
float GameWatch::GetAutoSaveTime() { return 10; }
void GameWatch::CallGCManually() {}
void GameWatch::set_CoroutineTip(const Str& text) { coroutineTip_ = text; }
Str GameWatch::get_TipTitle() const { return tipTitle_; }
void GameWatch::LoadMiniTip() { LATER("tips while loading"); }
void GameWatch::ChangeMaxFPS(int) { LATER("frame rates"); }
void GameWatch::SetBeginGraph() { LATER("graphics settings"); }
void GameWatch::ChangeUIScale(float, bool) { LATER("the size of the interface"); }
void GameWatch::SetCursor() { LATER("the pointer's picture"); }
void GameWatch::ResetUIXML() { LATER("texts of windows"); }
void GameWatch::InitUISystem() { LATER("the interface"); }
void GameWatch::AwakeAchievement() { LATER("achievements"); }
void GameWatch::SDKLoginSuccess() { LATER("the player's account"); }
void GameWatch::RegisterGlobalEvent(bool) { LATER("events of the program"); }
void GameWatch::ClearScene() { LATER("the end of a game"); }
void GameWatch::Back2Menu(bool, bool) { LATER("the way back to the menu"); }
void GameWatch::Change2Map(const Str&) { LATER("changes of map"); }
void GameWatch::Change2FightMap() { LATER("changes of map"); }
void GameWatch::ChangeBack2School() { LATER("the way home"); }
void GameWatch::QuitApplication() { Engine::App::quit(); }
Task<> GameWatch::SaveAndUpdate(bool) { co_return; }
void GameWatch::OnSceneLoaded(const Str&) { LATER("new scenes"); }
bool GameWatch::OnQuitAsked() { return true; }
void GameWatch::OnFocus(bool) {}
bool GameWatch::PlayFinale() { return LATER("the finale's film"); }
void GameWatch::PlayBGM(const Str&, bool, bool) { LATER("music"); }
void GameWatch::StopBGM(bool) { LATER("music"); }
bool GameWatch::IsPlayingBGM() { return false; }
bool GameWatch::IsLoadingBGM() { return false; }
void GameWatch::PlayUnder(const Str&) { LATER("ambient sounds"); }
void GameWatch::PlayUnder2(const Str&, bool) { LATER("ambient sounds"); }
void GameWatch::PlayVoice(const Str&) { LATER("voices"); }
void GameWatch::PlayBossVoice(const Str&, bool) { LATER("voices"); }
void GameWatch::PlayOrPauseBossVoice(bool) { LATER("voices"); }
void GameWatch::PlayUIAudio(const Str&) { LATER("sounds of the interface"); }
void GameWatch::PlaySound(Vec3, const Str&) { LATER("sounds"); }
void GameWatch::ChangeMusicVolume(float, bool) { LATER("volumes"); }
void GameWatch::ChangeVoiceVolume(float) { LATER("volumes"); }
void GameWatch::SetVoiceVolume() { LATER("volumes"); }
void GameWatch::SetAudioMute(bool) { LATER("silence"); }
void GameWatch::SetBGMPlayTime(int) { LATER("pauses between pieces of music"); }
float GameWatch::GetBGMPlayTime() { return 5; }

}  // namespace Tolvaran

#include "game/game_watch.inc"
