/*
 * Finds a motion for a name and works out its pose at a given time. Motion::at blends neighbouring
 * values of each track into one pose, and MotionPlayer keeps the running time and fades from the
 * pose it had when the motion changed. What it hands out is stored by update, so each change of
 * motion or time has to end with that call.
 */
#include "engine/figures/motion.h"

#include "core/text/unicode.h"

namespace Tolvaran::Engine {
namespace {

// Words in the names that the game uses, and the motion that shows them. The first match counts.
constexpr std::pair<std::string_view, std::string_view> related[] = {
    {"die", "Die"},
    {"dead", "Die"},
    {"down", "Sleep"},
    {"sleep", "Sleep"},
    {"fly", "Fly"},
    {"banxiangzi", "Carry"},
    {"bannpc", "Carry"},
    {"carry", "Carry"},
    {"beiji", "Hit"},
    {"hit", "Hit"},
    {"ridehorse", "Ride"},
    {"ride", "Ride"},
    {"run", "Run"},
    {"walk", "Run"},
    {"move", "Run"},
    {"sitdrink", "SitEat"},
    {"siteat", "SitEat"},
    {"sitreat", "SitEat"},
    {"eatsmallsit", "SitEat"},
    {"nohandeat", "SitEat"},
    {"drink", "Eat"},
    {"eat", "Eat"},
    {"sit", "Sit"},
    {"dazuo", "Practice"},
    {"practi", "Practice"},
    {"xiulian", "Practice"},
    {"cut", "Chop"},
    {"chop", "Chop"},
    {"kanshu", "Chop"},
    {"fell", "Chop"},
    {"mine", "Mine"},
    {"dig", "Mine"},
    {"wakuang", "Mine"},
    {"build", "Build"},
    {"hammer", "Build"},
    {"jianzao", "Build"},
    {"forge", "Build"},
    {"plant", "Plant"},
    {"harvest", "Plant"},
    {"sow", "Plant"},
    {"clean", "Sweep"},
    {"sweep", "Sweep"},
    {"atk", "Fight"},
    {"attack", "Fight"},
    {"fight", "Fight"},
    {"gongji", "Fight"},
    {"talk", "Talk"},
    {"speak", "Talk"},
    {"work", "Build"},
    {"jump", "Jump"},
};

}  // namespace

Pose Motion::at(float time, size_t bones) const {
  Pose pose(bones);
  time = loops_ ? time - std::floor(time) : std::clamp(time, 0.f, 1.f);
  for (const Track& track : tracks_) {
    if (track.bone < 0 || size_t(track.bone) >= bones || track.values.empty()) continue;
    // A looping track has a gap from the last value to the first, so four values make four gaps;
    // played once, they make three. Halfway through {0, 24, 0}, played once, the place is 1 and
    // the value 24.
    size_t count = track.values.size(), gaps = loops_ ? count : std::max(count - 1, size_t(1));
    float place = time * float(gaps);
    // At time 1 the place equals the number of gaps; the limit keeps it in the last one, with t at
    // 1.
    auto from = std::min(size_t(place), gaps - 1);
    float t = place - float(from);
    size_t to = loops_ ? (from + 1) % count : std::min(from + 1, count - 1);
    // Slow at the values, fast in between: a swing.
    float value = lerp(track.values[from], track.values[to], (1 - std::cos(t * 3.14159265f)) / 2);
    BonePose& bone = pose[size_t(track.bone)];
    float* channels[] = {&bone.swing, &bone.spread, &bone.rise, &bone.shift};
    *channels[size_t(track.channel)] = value;
  }
  return pose;
}

bool Motions::has(std::string_view name) const {
  return std::ranges::any_of(motions_, [&](const Motion& m) { return sameWord(m.name(), name); });
}

const Motion& Motions::find(std::string_view name) const {
  auto exact = [&](std::string_view wanted) {
    return std::ranges::find_if(motions_, [&](const Motion& m) { return sameWord(m.name(), wanted); });
  };
  if (auto found = exact(name); found != motions_.end()) return *found;
  if (name.ends_with("@F")) return find(name.substr(0, name.size() - 2));  // a lady without a way of her own
  // "sitdrink" must stand before "drink" in the table, and "LJrun" is found by "run". When the
  // body lacks the related motion, the search goes on with the next word; the list must not be
  // empty, as its first entry is the last resort.
  std::string low = lowerCase(name);
  for (auto [word, motion] : related)
    if (low.find(word) != std::string::npos)
      if (auto found = exact(motion); found != motions_.end()) return *found;
  return motions_.front();
}

MotionPlayer::MotionPlayer(const Skeleton& skeleton, const Motions& motions)
    : skeleton_(&skeleton), motions_(&motions), motion_(&motions.find("Idle")) {
  update();
}

void MotionPlayer::play(std::string_view name, float fadeSeconds) {
  // Copied as it looks now, even in the middle of a fade, so that a quick change doesn't jump.
  before_ = pose_;
  motion_ = &motions_->find(name);
  time_ = 0;
  fade_ = fadeLength_ = fadeSeconds;
  update();
}

void MotionPlayer::playFrom(std::string_view name, float time) {
  motion_ = &motions_->find(name);
  time_ = time;
  fade_ = 0;
  update();
}

void MotionPlayer::advance(float seconds) {
  if (paused) return;
  seconds *= speed;
  time_ += seconds / motion_->seconds();
  if (!motion_->loops()) time_ = std::min(time_, 1.f);
  fade_ = std::max(fade_ - seconds, 0.f);
  update();
}

void MotionPlayer::update() {
  pose_ = motion_->at(time_, skeleton_->bones().size());
  // The share of the old pose falls from 1 to 0: with 0.05 of 0.2 seconds left it is a quarter. A
  // fade of 0 skips the division.
  if (fade_ > 0) pose_ = between(pose_, before_, fade_ / fadeLength_);
}

}  // namespace Tolvaran::Engine
