#pragma once
#include "engine/figures/skeleton.h"

namespace Tolvaran::Engine {

enum class Channel : uint8_t { Swing, Spread, Rise, Shift };

// A movement of a skeleton: for some bones, values that follow each other evenly over its length.
class Motion {
 public:
  struct Track {
    int bone;
    Channel channel;
    std::vector<float> values;
  };

  Motion(std::string name, float seconds, bool loops, std::vector<Track> tracks, bool sits = false)
      : name_(std::move(name)), seconds_(seconds), loops_(loops), sits_(sits), tracks_(std::move(tracks)) {}

  const std::string& name() const { return name_; }
  float seconds() const { return seconds_; }
  bool loops() const { return loops_; }
  bool sits() const { return sits_; }
  bool walks() const { return name_.starts_with("Run") || name_ == "Carry"; }
  bool lies() const { return name_ == "Sleep" || name_ == "Lie" || name_ == "Die"; }
  bool idles() const { return name_ == "Idle" || name_ == "Idle@F"; }
  Pose at(float time, size_t bones) const;  // time: 0 to 1

 private:
  std::string name_;
  float seconds_;
  bool loops_, sits_;
  std::vector<Track> tracks_;
};

// The movements that a kind of body knows.
class Motions {
 public:
  explicit Motions(std::vector<Motion> motions) : motions_(std::move(motions)) {}
  static const Motions& human();

  // By name; else a related one: "LJrun" runs, "standeat" eats. "Idle" when nothing is known.
  const Motion& find(std::string_view name) const;
  bool has(std::string_view name) const;

 private:
  std::vector<Motion> motions_;
};

// Plays one motion after another, the new one growing out of the pose of the old one.
class MotionPlayer {
 public:
  MotionPlayer(const Skeleton& skeleton, const Motions& motions);

  void play(std::string_view name, float fadeSeconds = 0.2f);
  void playFrom(std::string_view name, float time);  // 0 to 1, without fading
  void advance(float seconds);
  const Pose& pose() const { return pose_; }

  const Motion& current() const { return *motion_; }
  float time() const { return time_; }  // 0 to 1; of a looping motion it goes on growing
  bool playing() const { return motion_->loops() || time_ < 1; }

  float speed = 1;
  bool paused = false;

 private:
  void update();

  const Skeleton* skeleton_;
  const Motions* motions_;
  const Motion* motion_;
  float time_ = 0, fade_ = 0, fadeLength_ = 0;
  Pose before_, pose_;
};

}  // namespace Tolvaran::Engine
