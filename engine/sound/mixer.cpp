/*
 * Mixes the voices into one stereo stream and works out how loud their groups are. The device's
 * thread comes in through fill() and mix(), the main thread through the other functions, and
 * Mixer::Lock keeps the two apart where they share voices, group gains and the time account. Named
 * values pass through refresh() into the gain and speed of the groups, so mixing looks up no
 * names. Without a device, advance() moves the voices on by the clock instead; with or without
 * one, it drops those that have ended and that nobody else holds.
 */
#include "engine/sound/mixer.h"

#include <SDL.h>

#include "core/script/limits.h"
#include "engine/app/guarded.h"

namespace Tolvaran::Engine {

namespace {

std::array groups = {
    MixerGroup{"Music/BGM", {"MainMusic"}, {}},
    MixerGroup{"Music/底噪/底噪", {"MainMusic", "UnderVolume"}, "UnderPitch"},
    MixerGroup{"Music/底噪/底噪2", {"MainMusic", "Under2Volume"}, {}},
    MixerGroup{"Voice/Talk", {"MainVoice"}, {}},
    MixerGroup{"Voice/Boss", {"MainVoice"}, {}},
    MixerGroup{"Sound", {"MainVoice"}, {}},
    MixerGroup{"UI", {"MainVoice"}, {}},
};
// Known by its place, so "UI" must stay the last entry, or another group would be spared when the
// rest falls silent.
const MixerGroup& interfaceGroup = groups.back();

SDL_AudioDeviceID device = 0;
std::vector<std::shared_ptr<Voice>> voices;
std::map<std::string, float> values;
float others = 1, othersTarget = 1, blendSpeed = 0;  // how loud all but the interface is

// The game waits for the sound device, and a stranger's file can ask for more computing than it lasts. So all together
// have half of their time. Whoever goes beyond is given up.
double late = 0;  // seconds

bool hasTime() {
  constexpr double Longest = 0.5;  // where sixty that begin at once take a tenth
  return late < Longest;
}

void charge(AudioClip::Reader& reader, double begun) {
  late += ScriptLimits::secondsComputed() - begun;
  if (!hasTime()) reader.giveUp();
}

// 0 decibels give 1, -20 give 0.1.
float gainOf(float decibels) { return decibels <= -80 ? 0 : std::pow(10.f, decibels / 20); }

// Moves on by one moment of the device. False at the end of the sound.
bool nextSample(Voice& voice, float speed) {
  voice.time += speed / Mixer::Rate;
  // Files and scripts may name any speed, and the game waits meanwhile.
  constexpr double Fastest = 64;
  // Counted in samples of the clip: one with 22050 a second at speed 1 moves by 0.5, so a new
  // sample is read at every second moment and the value between is interpolated.
  voice.step += std::min(double(speed) * voice.reader->rate() / Mixer::Rate, Fastest);
  for (; voice.step >= 1; voice.step -= 1) {
    std::copy_n(voice.to, 2, voice.from);
    if (voice.reader->read(voice.to[0], voice.to[1])) continue;
    constexpr float Shortest = 0.005f;  // going back takes long, and nobody would hear it
    if (!voice.loop || voice.time < Shortest) return false;
    voice.reader->rewind();
    voice.time = 0;
    if (!voice.reader->read(voice.to[0], voice.to[1])) return false;
  }
  return true;
}

void mixVoice(Voice& voice, float* samples, int moments) {
  static const MixerGroup plain;
  const MixerGroup& group = voice.group ? *voice.group : plain;
  // A muted voice is still read and moves on, so when unmuted it is heard from a later place.
  float gain = voice.mute ? 0 : voice.volume * group.gain * (&group == &interfaceGroup ? 1 : others);
  float speed = std::max(voice.pitch * group.speed, 0.01f);
  for (int i = 0; i < moments && voice.playing; ++i) {
    voice.playing = nextSample(voice, speed);
    for (int side : {0, 1})
      samples[i * 2 + side] += gain * std::lerp(voice.from[side], voice.to[side], float(voice.step));
  }
  if (!voice.playing) voice.time = 0;
}

void fill(void*, Uint8* bytes, int size) {
  auto samples = reinterpret_cast<float*>(bytes);
  int count = size / sizeof(float);
  // mix() adds to what is there, so the buffer must start silent.
  std::fill_n(samples, count, 0.f);
  Mixer::mix(samples, count / 2);
}

}  // namespace

void Mixer::open(bool withDevice) {
  close();
  if (!withDevice) return;
  SDL_AudioSpec wanted{};
  wanted.freq = Rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 1024;
  wanted.callback = fill;
  // No change of format is allowed, so SDL converts where the hardware differs, and fill() can
  // count on stereo floats.
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (device)
    SDL_PauseAudioDevice(device, 0);
  else
    KLog::Warn("No sound: {0}", SDL_GetError());
}

void Mixer::close() {
  // The callback has ended once this returns, so what follows needs no lock.
  if (device) SDL_CloseAudioDevice(device);
  device = 0;
  voices.clear();
  values.clear();
  others = othersTarget = 1;
  late = 0;
  refresh();
}

bool Mixer::hasDevice() { return device; }

Mixer::Lock::Lock() {
  if (device) SDL_LockAudioDevice(device);
}
Mixer::Lock::~Lock() {
  if (device) SDL_UnlockAudioDevice(device);
}

std::unique_ptr<AudioClip::Reader> Mixer::readerOf(AudioClip* clip) {
  // Guards the time account. SDL lets the same thread lock again, which happens when play() comes
  // here from within change().
  Lock lock;
  const double begun = ScriptLimits::secondsComputed();
  auto reader = std::make_unique<AudioClip::Reader>(clip);
  charge(*reader, begun);
  return reader;
}

// Samples up to 0.7 stay as they are, and louder ones approach 1: a sum of 1.0 becomes about 0.93.
// A voice passed over for lack of time keeps its place and counts as playing.
void Mixer::mix(float* samples, int moments) {
  late = std::max(late - 0.5 * moments / Rate, 0.0);
  for (auto& voice : voices) {
    if (!voice->playing || !hasTime()) continue;
    const double begun = ScriptLimits::secondsComputed();
    mixVoice(*voice, samples, moments);
    charge(*voice->reader, begun);
  }
  // Loud places are bent, not cut.
  for (int i = 0; i < moments * 2; ++i)
    if (std::abs(samples[i]) > 0.7f)
      samples[i] = std::copysign(0.7f + 0.3f * std::tanh((std::abs(samples[i]) - 0.7f) / 0.3f), samples[i]);
}

// Of those that nobody holds, which end by themselves, the oldest gives way: a script can begin thousands in each
// frame, and the game waits until all are mixed.
void Mixer::add(std::shared_ptr<Voice> voice) {
  constexpr int MostOnce = 64;
  // A count of 1 means that the list alone holds the voice. That of an AudioSource is held by its
  // source as well, so it never gives way.
  const auto isOnce = [](auto& other) { return other.use_count() == 1 && other->playing; };
  Lock lock;
  if (std::ranges::count_if(voices, isOnce) >= MostOnce) voices.erase(std::ranges::find_if(voices, isOnce));
  voices.push_back(std::move(voice));
}

std::shared_ptr<Voice> Mixer::begins(const AudioClip* once, const MixerGroup* group) {
  Lock lock;
  // Time zero means that the voice has not been moved on since it began.
  const auto isSame = [&](auto& v) { return v->once == once && v->group == group && v->playing && v->time == 0; };
  const auto same = std::ranges::find_if(voices, isSame);
  return same == voices.end() ? nullptr : *same;
}

void Mixer::advance(float realSeconds) {
  if (voices.empty()) return;
  Lock lock;
  if (others != othersTarget) {
    float step = realSeconds * blendSpeed;
    // At a blendSpeed of 0.5, a frame of 0.02 seconds goes 0.01 nearer; min and max stop it at the
    // target.
    others = others < othersTarget ? std::min(others + step, othersTarget) : std::max(others - step, othersTarget);
  }
  if (!device)
    for (auto& voice : voices) {
      if (!voice->playing) continue;
      voice->time += realSeconds * std::max(voice->pitch, 0.01f);
      if (voice->time < voice->length) continue;
      // A looping clip of 2 seconds that has reached 2.1 goes on at 0.1. The check of the length
      // keeps fmod from a divisor of zero.
      voice->playing = voice->loop && voice->length > 0;
      voice->time = voice->playing ? std::fmod(voice->time, voice->length) : 0;
    }
  std::erase_if(voices, [](auto& voice) { return voice.use_count() == 1 && !voice->playing; });
}

void Mixer::setValue(const std::string& name, float value) {
  auto [place, isNew] = values.try_emplace(name, value);
  if (!isNew && place->second == value) return;
  place->second = value;
  refresh();
}

float Mixer::value(const std::string& name) {
  auto found = values.find(name);
  return found == values.end() ? 0 : found->second;
}

void Mixer::refresh() {
  Lock lock;
  for (auto& group : groups) {
    float decibels = 0;
    // Decibels add up: -20 and -20 make -40, a gain of 0.01. The floor holds after each name, so a
    // later value above zero can still lift the sum from it.
    for (auto& name : group.volumes) decibels = std::max(decibels + value(name), -80.f);
    group.gain = gainOf(decibels);
    group.speed = values.contains(group.pitch) ? values[group.pitch] : 1;
  }
}

void Mixer::blendTo(const std::string& snapshot, float seconds) {
  Lock lock;
  othersTarget = snapshot == "CG" ? 0 : 1;
  blendSpeed = 1 / std::max(seconds, 0.001f);
}

const MixerGroup* Mixer::findGroup(std::string_view path) {
  // The order of groups decides: "Voice" gives Voice/Talk, and an empty text gives the first
  // group.
  for (auto& group : groups)
    if (group.path.find(path) != std::string::npos) return &group;
  return nullptr;
}

}  // namespace Tolvaran::Engine
