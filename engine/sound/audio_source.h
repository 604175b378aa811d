#pragma once
#include "engine/scene/component.h"
#include "engine/sound/mixer.h"

namespace Tolvaran::Engine {

// Plays one clip at a time.
class AudioSource : public Component {
  GAME_CLASS(AudioSource)
 public:
  AudioSource();
  AudioSource(const AudioSource& other);

  AudioClip* clip() const { return clip_; }
  void setClip(OrNull<AudioClip> clip);  // stops what plays
  void setGroup(const MixerGroup* group);
  bool loop() const { return voice_->loop; }
  void setLoop(bool loop);
  float volume() const { return voice_->volume; }
  void setVolume(float volume);  // 0 to 1
  float pitch() const { return voice_->pitch; }
  void setPitch(float pitch);
  bool muted() const { return voice_->mute; }
  void setMuted(bool muted);

  // From the start of the clip, or from where it was paused. A source without a clip never plays.
  void play();
  void pause();
  void stop();
  bool playing() const;

  // A sound on its own, which goes on whatever happens to the source.
  HIDDEN std::shared_ptr<Voice> playOnce(OrNull<AudioClip> clip, float volume = 1, float pitch = 1) const;

 protected:
  void onDisable() override { stop(); }

 private:
  template <class F>
  void change(F&& change) {
    Mixer::Lock lock;
    change(*voice_);
  }
  Ref<AudioClip> clip_;
  std::shared_ptr<Voice> voice_;
};

}  // namespace Tolvaran::Engine
