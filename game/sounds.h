#pragma once
#include "core/containers/singleton.h"
#include "engine/scene/scene_object.h"
#include "engine/sound/audio_source.h"

namespace Tolvaran {

// The sounds that belong to no place on the map. They go on when the scene changes.
class Sounds : public Singleton<Sounds> {
 public:
  enum Channel { Under, Under2, Interface, Music, Voice, BossVoice, ChannelCount };

  Sounds();
  // An empty address stops the channel. With fade, what plays goes out slowly and the new sound comes in slowly.
  void play(Channel channel, const Str& address, bool loop, bool fade = false);
  void stop(Channel channel, bool fade = false);
  void pause(Channel channel, bool paused);  // what has ended doesn't begin again
  void setPitch(Channel channel, float pitch);
  void setMuted(bool muted);
  bool playing(Channel channel) const { return of(channel) && of(channel)->playing(); }
  bool loading() const { return loading_; }
  void playOnce(const Str& address);
  static float decibels(float setting);  // 0 to 1

 private:
  Engine::AudioSource* of(Channel channel) const { return sources_[channel]; }
  Task<> change(Channel channel, Str address, bool loop, bool fade);

  Engine::Handle<Engine::AudioSource> sources_[ChannelCount];
  RoutineRef changes_[ChannelCount];
  Str looping_[ChannelCount];
  bool paused_[ChannelCount] = {};
  bool loading_ = false;
};

}  // namespace Tolvaran
