/*
 * Steers the one voice that a source owns and the mixer plays. Setters, play, pause and stop go
 * through change(), which holds the mixer's lock, because the sound device may be moving the same
 * voice on. Time zero marks a sound that has to begin anew: stop() and the natural end both set
 * it, while pause() leaves the time as it is. playOnce() makes separate voices from the source's
 * present settings.
 */
#include "engine/sound/audio_source.h"

namespace Tolvaran::Engine {

AudioSource::AudioSource() : voice_(std::make_shared<Voice>()) { Mixer::add(voice_); }

// The copy takes the settings, but neither the position nor the playing state, so it is silent
// until play().
AudioSource::AudioSource(const AudioSource& other)
    : Component(other), clip_(other.clip_), voice_(std::make_shared<Voice>()) {
  voice_->group = other.voice_->group;
  voice_->loop = other.voice_->loop;
  voice_->volume = other.voice_->volume;
  voice_->pitch = other.voice_->pitch;
  voice_->mute = other.voice_->mute;
  Mixer::add(voice_);
}

void AudioSource::setClip(AudioClip* clip) {
  stop();
  clip_ = clip;
}

void AudioSource::setGroup(const MixerGroup* group) {
  change([=](Voice& v) { v.group = group; });
}
void AudioSource::setLoop(bool loop) {
  change([=](Voice& v) { v.loop = loop; });
}
void AudioSource::setVolume(float volume) {
  change([=](Voice& v) { v.volume = std::clamp(volume, 0.f, 1.f); });
}
void AudioSource::setPitch(float pitch) {
  change([=](Voice& v) { v.pitch = pitch; });
}
void AudioSource::setMuted(bool muted) {
  change([=](Voice& v) { v.mute = muted; });
}

// The device must not reach the voice meanwhile: play() holds the lock, and playOnce() has not
// added it yet. Without a device there is no reader, and the length alone decides the end.
static void begin(Voice& voice, AudioClip* clip) {
  voice.length = clip->length();
  if (Mixer::hasDevice()) voice.reader = Mixer::readerOf(clip);
  voice.time = voice.step = 0;
  voice.playing = true;
}

void AudioSource::play() {
  if (!clip_ || !running()) return;
  change([this](Voice& v) {
    // A playing voice starts over; one paused at 2.5 seconds keeps its reader and goes on from
    // there.
    if (v.playing || v.time == 0)
      begin(v, clip_);
    else
      v.playing = true;
  });
}

void AudioSource::pause() {
  change([](Voice& v) { v.playing = false; });
}

void AudioSource::stop() {
  change([](Voice& v) {
    v.playing = false;
    v.time = 0;
    v.reader.reset();
  });
}

bool AudioSource::playing() const {
  Mixer::Lock lock;
  return voice_->playing;
}

std::shared_ptr<Voice> AudioSource::playOnce(AudioClip* clip, float volume, float pitch) const {
  if (!clip) return {};
  if (auto same = Mixer::begins(clip, voice_->group)) return same;  // a script can press thousands of buttons at once
  auto voice = std::make_shared<Voice>();
  voice->once = clip;
  voice->group = voice_->group;
  voice->volume = volume * voice_->volume;
  voice->pitch = pitch;
  voice->mute = voice_->mute;
  begin(*voice, clip);
  Mixer::add(voice);
  return voice;
}

}  // namespace Tolvaran::Engine
#include "engine/sound/audio_source.inc"
