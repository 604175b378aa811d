/*
 * Gives each channel one source and replaces what plays there through a change() routine. That
 * routine may first fade the old sound out, then waits a frame with loading_ raised and starts the
 * new clip. A channel's earlier routine is ended before another starts or the channel stops, so it
 * can't bring in an outdated sound.
 */
#include "game/sounds.h"

#include "engine/app/frame.h"
#include "engine/assets/assets.h"
#include "engine/tween/tween.h"

namespace Tolvaran {

using Engine::Assets, Engine::AudioSource, Engine::Mixer, Engine::SceneObject, Engine::Tween, Engine::TweenClock;

namespace {

constexpr float FadeOutSeconds = 10, FadeInSeconds = 5, FadeInFrom = 0.2f;
// Indexed by Channel, so the order must match the enum: Music is 3 and gets "Music/BGM".
constexpr const char* Groups[] = {"Music/底噪/底噪", "Music/底噪/底噪2", "UI", "Music/BGM", "Voice/Talk", "Voice/Boss"};

Tween* fadeTo(AudioSource* source, float volume, float seconds) {
  // Two fades on one source would both keep setting its volume.
  Tween::killAll(source);
  auto set = [source](float v) { source->setVolume(v); };
  return Tween::value<float>(source->volume(), volume, seconds, set)->clock(TweenClock::Real)->owner(source);
}

}  // namespace

Sounds::Sounds() {
  auto object = SceneObject::create("sounds");
  object->persist();
  for (int i = 0; i < ChannelCount; ++i) {
    auto source = object->add<AudioSource>();
    source->setGroup(Mixer::findGroup(Groups[i]));
    sources_[i] = source;
  }
}

// A setting of 0.5 gives -5 and 1 gives 10; zero is set apart, as the formula would yield only
// -20.
float Sounds::decibels(float setting) { return setting == 0 ? -80 : 30 * std::clamp(setting, 0.f, 1.f) - 20; }

void Sounds::play(Channel channel, const Str& address, bool loop, bool fade) {
  if (address.empty()) return stop(channel);
  if (loop && looping_[channel] == address) return;  // goes on undisturbed
  if (changes_[channel]) changes_[channel]->stop();
  looping_[channel] = loop ? address : Str();
  changes_[channel] = Engine::tasks().start(change(channel, address, loop, fade));
}

// The address is a copy, because the routine outlives the call that started it.
Task<> Sounds::change(Channel channel, Str address, bool loop, bool fade) {
  if (!of(channel)) co_return;
  if (fade && of(channel)->playing()) {
    Ref<Tween> fading = fadeTo(of(channel), 0, FadeOutSeconds);
    co_await Until([&] { return !fading->active(); });
  }
  loading_ = true;
  co_await NextFrame();
  loading_ = false;
  auto source = of(channel);
  if (!source) co_return;
  // A fade-out begun by stop() may still be running and would pull the new sound down.
  Tween::killAll(source);
  paused_[channel] = false;
  source->setClip(Assets::sound(address));
  source->setLoop(loop);
  source->setVolume(fade ? FadeInFrom : 1);
  source->play();
  if (fade) fadeTo(source, 1, FadeInSeconds);
}

void Sounds::stop(Channel channel, bool fade) {
  auto source = of(channel);
  if (changes_[channel]) changes_[channel]->stop();
  // The routine just ended may have been waiting with the flag raised.
  loading_ = false;
  looping_[channel] = nullptr;
  paused_[channel] = false;
  if (!source || !source->playing()) return;
  if (fade)
    fadeTo(source, 0, FadeOutSeconds)->onEnd([source] { source->stop(); });
  else
    source->stop();
}

void Sounds::pause(Channel channel, bool paused) {
  auto source = of(channel);
  if (!source) return;
  // Only a source caught playing is marked, so resuming leaves the others alone.
  if (paused && source->playing()) {
    paused_[channel] = true;
    source->pause();
  } else if (!paused && std::exchange(paused_[channel], false)) {
    source->play();
  }
}

void Sounds::setPitch(Channel channel, float pitch) {
  if (auto source = of(channel)) source->setPitch(pitch);
}

void Sounds::setMuted(bool muted) {
  for (auto& source : sources_)
    if (source) source->setMuted(muted);
}

void Sounds::playOnce(const Str& address) {
  if (auto clip = Assets::sound(address); clip && of(Interface)) of(Interface)->playOnce(clip);
}

}  // namespace Tolvaran
