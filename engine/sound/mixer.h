#pragma once
#include <map>

#include "core/state/puts_back.h"
#include "engine/sound/audio_clip.h"

namespace Tolvaran::Engine {

struct MixerGroup {
  std::string path;
  // Values by name that make it louder or softer, in decibels, and one that turns its pitch.
  std::vector<std::string> volumes;
  std::string pitch;
  float gain = 1, speed = 1;
};

// One sound on its way. The main thread steers it, the sound device moves it on.
struct Voice {
  std::unique_ptr<AudioClip::Reader> reader;
  const MixerGroup* group = nullptr;
  const AudioClip* once = nullptr;  // what it plays, if it ends by itself
  float length = 0;
  float volume = 1, pitch = 1;
  bool loop = false, mute = false, playing = false;
  double time = 0;  // seconds of the clip that have played
  double step = 0;  // between two samples of the clip
  float from[2] = {}, to[2] = {};
};

// Brings all sounds together. Without a device they are silent, but end at the same time.
class Mixer {
 public:
  static void open(bool withDevice);
  static void close();
  static bool hasDevice();

  // Known names: "MainMusic", "MainVoice", "UnderVolume", "Under2Volume" in decibels, "UnderPitch" as a factor.
  static void setValue(const std::string& name, float value);
  static float value(const std::string& name);
  // "Normal", or "CG": all but the interface falls silent.
  static void blendTo(const std::string& snapshot, float seconds);
  // The first group whose path holds this text, or null.
  static const MixerGroup* findGroup(std::string_view path);

  static std::unique_ptr<AudioClip::Reader> readerOf(AudioClip* clip);
  static void add(std::shared_ptr<Voice> voice);
  // The same sound, if it begins in this moment; or null
  static std::shared_ptr<Voice> begins(const AudioClip* once, const MixerGroup* group);
  static void advance(float realSeconds);  // each frame
  // Holds the sound device while a voice is changed.
  class Lock : PutsBack {
   public:
    Lock();
    ~Lock() override;
  };
  // Two samples for each moment, left and right.
  static void mix(float* samples, int moments);
  static constexpr int Rate = 44100;

 private:
  static void refresh();
};

}  // namespace Tolvaran::Engine
