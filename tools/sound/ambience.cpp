// What is always heard: half a minute each, without a seam.
#include "track.h"

namespace Sound {
namespace {

constexpr double LENGTH = 30, OVERLAP = 3;

// Noise whose strength and colour drift slowly.
void wind(Track& t, double hertz, double width, double loudness, double gusts) {
  for (double place : {-0.7, 0.7}) {
    double a = t.random(0.2, 0.35), b = t.random(0.5, 0.8), c = t.random(0, 6);
    Wave air = band(noise(t.random, LENGTH + OVERLAP), hertz, width);
    // The bracket runs between 0 and 1, as 0.3 and 0.2 together swing by 0.5 around 0.5. So the
    // strength stays between 1 - gusts and 1: with gusts 0.7 it never falls below 0.3.
    t.add(
        0,
        shaped(air,
               [=](double s) { return 1 - gusts + gusts * (0.5 + 0.3 * std::sin(s * a + c) + 0.2 * std::sin(s * b)); }),
        loudness, place);
  }
}

void rain(Track& t, double strength) {
  for (double place : {-0.7, 0.7})
    t.add(0, high(low(noise(t.random, LENGTH + OVERLAP), 6500), 900), 0.22 * strength, place);
  // About 27 drops a second for each unit of strength: 900 over 33 seconds. They start at least
  // 0.1 seconds before the end, which leaves room for the sweep of 0.03.
  for (int i = 0; i < int(900 * strength); i++) {
    double hertz = t.random(900, 3200);
    t.add(t.random(0, LENGTH + OVERLAP - 0.1),
          decay(mixed(sweep(hertz, hertz * 1.3, 0.03), noise(t.random, 0.01), 0.5), 0.001, 0.005), t.random(0.04, 0.2),
          t.random(-0.9, 0.9));
  }
}

// One bird: its own tune of a few whistles, sung again and again.
void bird(Track& t, double base, double place) {
  struct Whistle {
    double from, to, length, gap;
  };
  std::vector<Whistle> tune;
  for (int i = t.random.pick(4) + 2; i > 0; i--)
    tune.push_back({base * t.random(0.85, 1.3), base * t.random(0.8, 1.5), t.random(0.05, 0.2), t.random(0.02, 0.12)});
  double loudness = t.random(0.05, 0.2);
  // The pause counts from the start of one song to that of the next, and no song begins after
  // second 29.
  for (double at = t.random(0, 6); at < LENGTH - 1; at += t.random(2.5, 9)) {
    double when = at;
    for (const Whistle& w : tune) {
      // The half sine swells from 0 and is back at 0 when the whistle ends, so that it doesn't
      // click; min holds it there for times past the length. The second factor trembles between
      // 0.5 and 1, about 29 times a second.
      Wave voice = shaped(sweep(w.from, w.to, w.length), [=](double s) {
        return std::sin(PI * std::min(1.0, s / w.length)) * (0.75 + 0.25 * std::sin(s * 180));
      });
      t.add(when, voice, loudness, place);
      when += w.length + w.gap;
    }
  }
}

void cricket(Track& t, double hertz, double place) {
  double pace = t.random(0.42, 0.75), loudness = t.random(0.05, 0.16);
  int beats = 2 + t.random.pick(3);
  for (double at = t.random(0, 1); at < LENGTH + OVERLAP - 0.3; at += pace) {
    if (t.random.chance(0.08)) at += t.random(0.5, 2);
    // The beats start 0.045 seconds apart and last 0.03, which leaves 0.015 of silence between
    // them.
    for (int i = 0; i < beats; i++)
      t.add(at + i * 0.045,
            shaped(tone(hertz, 0.03, {1, 0.25}), [](double s) { return std::sin(PI * std::min(1.0, s / 0.03)); }),
            loudness, place);
  }
}

void add(const std::string& name, double peak, std::function<void(Track&)> make) {
  Entry("sound/bgm/" + name, [=](Track& t) {
    make(t);
    // Both sides are brought to exactly 33 seconds, LENGTH + OVERLAP, before t.loop: chirps after
    // a cricket's pause can lie past that.
    t.left.resize(size_t(samples(LENGTH + OVERLAP))), t.right.resize(t.left.size());
    t.loop(OVERLAP);
    t.level(peak);
  });
}

// The lambda runs while globals are initialised and makes the entries; its true only gives the
// variable a value.
const bool all = [] {
  add("underwind", 0.3, [](Track& t) { wind(t, 420, 1.2, 1, 0.7), wind(t, 1500, 0.8, 0.16, 0.9); });
  add("understorm", 0.5, [](Track& t) { wind(t, 300, 1.1, 1.4, 0.8), wind(t, 900, 0.5, 0.5, 1); });
  add("underbirds", 0.3, [](Track& t) {
    wind(t, 500, 1.2, 0.12, 0.6);
    for (int i = 0; i < 7; i++) bird(t, t.random(1900, 4600), t.random(-0.9, 0.9));
  });
  add("undercrickets", 0.25, [](Track& t) {
    wind(t, 300, 1, 0.1, 0.5);
    for (int i = 0; i < 9; i++) cricket(t, t.random(3600, 5200), t.random(-0.9, 0.9));
  });
  add("underrain", 0.4, [](Track& t) { rain(t, 1); });
  add("underrainstorm", 0.4, [](Track& t) { rain(t, 2), wind(t, 260, 1, 0.8, 0.8); });
  add("undersnow", 0.22, [](Track& t) { wind(t, 700, 0.4, 1, 0.9), wind(t, 200, 1, 0.4, 0.5); });
  add("underwater", 0.3, [](Track& t) {
    wind(t, 700, 1.3, 0.3, 0.4);
    // Each of these sweeps rises by a factor of 1.2 to 1.9: from 400 Hz to somewhere between 480
    // and 760.
    for (int i = 0; i < 700; i++) {
      double hertz = t.random(320, 1100);
      t.add(t.random(0, LENGTH + OVERLAP - 0.2), decay(sweep(hertz, hertz * t.random(1.2, 1.9), 0.1), 0.01, 0.03),
            t.random(0.03, 0.16), t.random(-0.8, 0.8));
    }
  });
  add("underfire", 0.35, [](Track& t) {
    wind(t, 180, 1.4, 0.5, 0.5);
    for (int i = 0; i < 420; i++)
      t.add(t.random(0, LENGTH + OVERLAP - 0.1),
            decay(band(noise(t.random, 0.03), t.random(900, 4200), 0.8), 0.0005, t.random(0.002, 0.008)),
            t.random(0.1, 1.2), t.random(-0.5, 0.5));
  });
  return true;
}();

}  // namespace
}  // namespace Sound
