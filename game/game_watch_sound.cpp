// Music, voices and their volumes.
#include "engine/sound/mixer.h"
#include "game/game_watch.h"
#include "game/sounds.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/weather_map_data.h"
#include "save/globle_data_mgr.h"
#include "save/player_settings.h"

namespace Tolvaran {

using Engine::Mixer;

static Sounds& sounds() { return *Sounds::Instance(); }

// With full set, name is already the whole path; otherwise it is taken from the music folder, so
// "a" becomes "Sound/BGM/a".
void GameWatch::PlayBGM(const Str& name, bool loop, bool full) {
  sounds().play(Sounds::Music, full ? name : "Sound/BGM/" + name, loop, true);
}
void GameWatch::StopBGM(bool fade) { sounds().stop(Sounds::Music, fade); }
bool GameWatch::IsPlayingBGM() { return sounds().playing(Sounds::Music); }
bool GameWatch::IsLoadingBGM() { return sounds().loading(); }

void GameWatch::PlayUnder(const Str& name) { sounds().play(Sounds::Under, "Sound/BGM/" + name, true, /*fade=*/true); }
// An empty name leaves the channel as it is; without the check the bare folder would be asked for
// as a sound.
void GameWatch::PlayUnder2(const Str& name, bool fade) {
  if (!name.empty()) sounds().play(Sounds::Under2, "Sound/BGM/" + name, true, fade);
}

// The setting is looked at only when a voice starts, so switching it on doesn't cut off one that
// is already playing.
void GameWatch::PlayVoice(const Str& name) {
  if (!PlayerSettings::CloseTeachVoice.on()) sounds().play(Sounds::Voice, name, false);
}
void GameWatch::PlayBossVoice(const Str& name, bool loop) { sounds().play(Sounds::BossVoice, name, loop); }
void GameWatch::PlayOrPauseBossVoice(bool play) { sounds().pause(Sounds::BossVoice, !play); }
void GameWatch::PlayUIAudio(const Str& name) { sounds().play(Sounds::Interface, name, false); }
// Sounds at a place take none of the channels used above: the stage is told of them, with the path
// first and the position second.
void GameWatch::PlaySound(Vec3 position, const Str& path) {
  Stage::Get().Changed("sound", List<Value>{path, position});
}

// The mixer gets decibels, but the setting keeps the plain f, which SetVoiceVolume reads back
// later. Without save the change is heard and the stored setting stays.
void GameWatch::ChangeMusicVolume(float f, bool save) {
  Mixer::setValue("MainMusic", Sounds::decibels(f));
  if (save && GlobleDataMgr::Instance) GlobleDataMgr::Instance->SetFloat("Music", f);
}

// Interface sounds follow the voices at four fifths, so f = 0.5 gives them 0.4. OnSceneLoaded
// works out the same value from the stored "Voice"; the factor must agree in both places.
void GameWatch::ChangeVoiceVolume(float f) {
  Mixer::setValue("MainVoice", Sounds::decibels(f));
  Stage::Get().SetInterfaceVolume(0.8f * f);
  if (GlobleDataMgr::Instance) GlobleDataMgr::Instance->SetFloat("Voice", f);
}

// Brings the mixer back to the stored settings. Where none is stored yet, 0.5 is applied and also
// written down, since both calls save.
void GameWatch::SetVoiceVolume() {
  if (!GlobleDataMgr::Instance) return;
  ChangeMusicVolume(GlobleDataMgr::Instance->GetFloat("Music", 0.5f), true);
  ChangeVoiceVolume(GlobleDataMgr::Instance->GetFloat("Voice", 0.5f));
}

void GameWatch::SetAudioMute(bool b) { sounds().setMuted(b); }

// A running world takes the new time over at once, and the stored setting serves GetBGMPlayTime,
// which answers 5 as long as nothing is stored.
void GameWatch::SetBGMPlayTime(int t) {
  if (World::Instance && World::Instance->Weather) World::Instance->Weather->BGMPlayTime = float(t);
  if (!GlobleDataMgr::Instance) return;
  GlobleDataMgr::Instance->SetInt("BGMPlayTime", t);
  GlobleDataMgr::SaveData();
}
float GameWatch::GetBGMPlayTime() {
  return GlobleDataMgr::Instance ? GlobleDataMgr::Instance->GetInt("BGMPlayTime", 5) : 5;
}

}  // namespace Tolvaran
