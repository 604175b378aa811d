/*
 * Plays sounds of the map through one audio source on the camera's object, made at the first need.
 * What would be too soft, or follows the same path too soon, is dropped.
 */
#include "view/sound/map_sounds.h"

#include "engine/app/random.h"
#include "engine/app/time.h"
#include "engine/assets/assets.h"
#include "engine/sound/audio_source.h"
#include "map/running.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr double SameSoundAfter = 0.18;  // real seconds: a hundred workers are no louder than five

// The numbered sounds may have gaps: a missing 2 or 3 falls back to 1.
AudioClip* clipOf(const Str& path) {
  if (AudioClip* clip = Assets::sound(path)) return clip;
  AudioClip* one = Assets::sound(path + std::to_string(Random::range(1, 4)));
  return one ? one : Assets::sound(path + "1");
}

}  // namespace

// For a camera size of 10 and 9 cells away: 1.25 - 0.5 = 0.75, times about 0.74, gives 0.56.
float MapSounds::loudness(float away, float cameraSize) {
  float near = std::clamp(1.25f - away / (cameraSize * 1.8f), 0.f, 1.f);
  return near * std::clamp(1.3f - cameraSize / 18, 0.15f, 1.f);
}

std::shared_ptr<Voice> MapSounds::play(const Str& path, Vec2 picture, float volume, float pitch) {
  MapCamera* camera = MapCamera::Instance;
  if (path.empty() || !camera || isLoading()) return {};
  volume *= loudness(distance(picture, toPicture(camera->get_Pos())), camera->get_OSize());
  // Leaves before the time is noted, so a distant sound doesn't silence a near one.
  if (volume < 0.03f) return {};
  static auto& next = *new std::unordered_map<std::string, double>;
  double& allowed = next[path.str()];
  if (Time::real() < allowed) return {};
  allowed = Time::real() + SameSoundAfter;
  auto source = camera->object()->get<AudioSource>();
  if (!source) {
    source = camera->object()->add<AudioSource>();
    source->setGroup(Mixer::findGroup("Sound"));
  }
  return source->playOnce(clipOf(path), volume, pitch);
}

void MapSounds::end(std::shared_ptr<Voice>& sound) {
  if (!sound) return;
  Mixer::Lock lock;
  // The caller's pointer is emptied as well, so a second call does nothing.
  std::exchange(sound, nullptr)->playing = false;
}

}  // namespace Tolvaran
