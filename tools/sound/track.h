#pragma once
#include <cmath>
#include <cstdint>
#include <functional>
#include <random>
#include <string>
#include <vector>

namespace Sound {

constexpr int RATE = 32000;
constexpr double PI = 3.14159265358979;

using Wave = std::vector<float>;  // one voice, in samples

inline int samples(double seconds) { return int(seconds * RATE); }
inline double pitch(double key) { return 440 * std::pow(2, (key - 69) / 12); }  // of a piano's key, 69 the a'

class Numbers {
 public:
  explicit Numbers(uint32_t seed) : source_(seed) {}
  double operator()(double from, double to) { return from + (to - from) * (source_() / 4294967296.0); }
  int pick(int count) { return int((*this)(0, count)); }
  bool chance(double share) { return (*this)(0, 1) < share; }

 private:
  std::mt19937 source_;
};

// What is heard: voices are laid into it at a time, with a loudness and a place from -1, left, to 1, right.
class Track {
 public:
  Track(const std::string& name, uint32_t seed) : name(name), random(seed) {}

  void add(double start, const Wave& wave, double loudness = 1, double place = 0);
  void echo(double strength, double size = 1);  // the sound of a room or a valley
  void fade(double in, double out);             // at both ends
  void loop(double overlap);                    // the end flows into the beginning
  void level(double peak);
  double strength() const;  // how loud it seems: the mean without its rests
  double length() const { return double(left.size()) / RATE; }

  std::string name;
  Numbers random;
  Wave left, right;
};

// ---- voices

Wave noise(Numbers& random, double seconds);
Wave tone(double hertz, double seconds, const std::vector<double>& overtones = {1});
Wave sweep(double from, double to, double seconds);  // a gliding tone

// ---- what shapes them; all return the changed wave

Wave low(Wave wave, double hertz);   // lets pass what is below
Wave high(Wave wave, double hertz);  // lets pass what is above
Wave band(Wave wave, double hertz, double width);
Wave decay(Wave wave, double attack, double half);  // fades to half its strength again and again
Wave shaped(Wave wave, const std::function<double(double seconds)>& loudness);
Wave mixed(Wave a, const Wave& b, double strength = 1, double delay = 0);

// ---- instruments; `key` as on a piano

Wave zither(Numbers& random, double key, double seconds, double softness = 0.5, double slide = 0);
Wave flute(Numbers& random, double key, double seconds, double from = 0);
Wave fiddle(Numbers& random, double key, double seconds, double from = 0);
Wave pad(double key, double seconds);
Wave bell(double key, double seconds, double dullness = 1);
Wave drum(Numbers& random, double hertz, double seconds);
Wave clap(Numbers& random, double hertz);  // two pieces of wood

// Every sound makes itself known.
class Entry {
 public:
  Entry(const std::string& name, std::function<void(Track&)> make) { all().push_back({name, std::move(make)}); }

  struct Record {
    std::string name;
    std::function<void(Track&)> make;
  };
  static std::vector<Record>& all() {
    static std::vector<Record> records;
    return records;
  }
};

}  // namespace Sound
