/*
 * Makes sounds from numbers and mixes them in stereo. The free functions build or reshape one mono
 * Wave, taking it by value and handing it back, so that calls can be nested. Track::add then lays
 * such waves into left and right, and the other Track methods work on the whole mix in place. Left
 * and right must stay equally long, since fade, loop and strength take the length of left for
 * both. Order matters: echo appends a tail, so fade belongs after it, and whatever is added after
 * level can break the peak.
 */
#include "track.h"

#include <algorithm>
#include <array>

namespace Sound {

void Track::add(double start, const Wave& wave, double loudness, double place) {
  // A start below zero would wrap to a huge index. New room is filled with silence, so voices may
  // come in any order.
  size_t at = size_t(samples(start)), end = at + wave.size();
  if (left.size() < end) left.resize(end), right.resize(end);
  // The squares of both factors add up to the square of loudness, so a voice keeps its power
  // wherever it stands: place 0 gives 0.707 each, -1 gives 1 and 0. Beyond -1 to 1 a root turns
  // into NaN.
  float l = float(loudness * std::sqrt((1 - place) / 2)), r = float(loudness * std::sqrt((1 + place) / 2));
  for (size_t i = 0; i < wave.size(); i++) left[at + i] += wave[i] * l, right[at + i] += wave[i] * r;
}

namespace {

struct Delay {
  std::vector<float> line;
  size_t at = 0;
  float damped = 0;

  explicit Delay(double count) : line(std::max<size_t>(1, size_t(count))) {}
  float comb(float in, float feedback, float damping) {
    float out = line[at];
    // Smoothing what is fed back lets the high tones die away sooner than the low ones.
    damped = out * (1 - damping) + damped * damping;
    line[at] = in + damped * feedback;
    at = (at + 1) % line.size();
    return out;
  }
  // An all-pass: it smears the echoes in time while hardly colouring them.
  float spread(float in) {
    float held = line[at], out = held - in;
    line[at] = in + held * 0.5f;
    at = (at + 1) % line.size();
    return out;
  }
};

}  // namespace

// Eight combs side by side and four diffusers behind them, for each ear.
void Track::echo(double strength, double size) {
  constexpr std::array<double, 8> combs{0.0253, 0.0269, 0.0290, 0.0307, 0.0322, 0.0338, 0.0353, 0.0367};
  constexpr std::array<double, 4> diffusers{0.0126, 0.01, 0.0077, 0.0051};
  size_t tail = size_t(samples(1.6 * size));
  left.resize(left.size() + tail), right.resize(right.size() + tail);
  // Must stay below 1 or the echo would never die. Size 1 gives 0.84; the cap takes hold from
  // 2.125.
  float feedback = float(std::min(0.93, 0.76 + 0.08 * size));
  for (Wave* ear : {&left, &right}) {
    // The right ear's delays are 0.7 ms longer, before size stretches the combs, so the two echoes
    // differ and sound wide.
    double apart = ear == &right ? 0.0007 : 0;
    std::vector<Delay> lines, ends;
    for (double c : combs) lines.emplace_back((c + apart) * size * RATE);
    for (double d : diffusers) ends.emplace_back((d + apart) * RATE);
    for (float& sample : *ear) {
      float sum = 0;
      for (Delay& line : lines) sum += line.comb(sample * 0.03f, feedback, 0.34f);
      for (Delay& end : ends) sum = end.spread(sum);
      sample += sum * float(strength) * 2.4f;
    }
  }
}

void Track::fade(double in, double out) {
  size_t first = size_t(samples(in)), last = size_t(samples(out)), count = left.size();
  for (Wave* ear : {&left, &right}) {
    // With a fade of 0 the loop does not run, so nothing is divided by zero.
    for (size_t i = 0; i < std::min(first, count); i++) (*ear)[i] *= float(i) / float(first);
    for (size_t i = 0; i < std::min(last, count); i++) (*ear)[count - 1 - i] *= float(i) / float(last);
  }
}

void Track::loop(double overlap) {
  // At most half, so the tail being read never overlaps the head being written. The new first
  // sample is the one that followed the last kept one, which hides the seam.
  size_t over = std::min(size_t(samples(overlap)), left.size() / 2), count = left.size() - over;
  for (Wave* ear : {&left, &right}) {
    for (size_t i = 0; i < over; i++) {
      double t = double(i) / double(over) * PI / 2;
      (*ear)[i] = float((*ear)[i] * std::sin(t) + (*ear)[count + i] * std::cos(t));
    }
    ear->resize(count);
  }
}

void Track::level(double peak) {
  // Not zero, so that silence can be divided by it.
  float highest = 1e-6f;
  for (const Wave* ear : {&left, &right})
    for (float sample : *ear) highest = std::max(highest, std::abs(sample));
  float by = float(peak) / highest;
  for (Wave* ear : {&left, &right})
    for (float& sample : *ear) sample *= by;
}

double Track::strength() const {
  const size_t piece = size_t(samples(0.4));
  // The 0 keeps max_element valid for a track shorter than one piece, which then yields 0.
  std::vector<double> powers{0};
  for (size_t at = 0; at + piece <= left.size(); at += piece) {
    double sum = 0;
    for (size_t i = at; i < at + piece; i++) sum += left[i] * left[i] + right[i] * right[i];
    powers.push_back(sum / double(piece));
  }
  double most = *std::max_element(powers.begin(), powers.end()), sum = 0, count = 1e-9;
  for (double power : powers)
    if (power > most * 0.03) sum += power, count++;
  return std::sqrt(sum / count);
}

Wave noise(Numbers& random, double seconds) {
  Wave wave(size_t(samples(seconds)));
  for (float& sample : wave) sample = float(random(-1, 1));
  return wave;
}

Wave tone(double hertz, double seconds, const std::vector<double>& overtones) {
  Wave wave(size_t(samples(seconds)));
  for (size_t k = 0; k < overtones.size(); k++) {
    double step = 2 * PI * hertz * double(k + 1) / RATE;
    // Overtones from half the rate, 16000 Hz, upward would fold back as false tones.
    if (step >= PI || overtones[k] == 0) continue;
    double now = 0, before = -std::sin(step), turn = 2 * std::cos(step);  // a sine from the two values before
    for (float& sample : wave) {
      sample += float(now * overtones[k]);
      double next = turn * now - before;
      before = now, now = next;
    }
  }
  return wave;
}

Wave sweep(double from, double to, double seconds) {
  Wave wave(size_t(samples(seconds)));
  double phase = 0;
  for (size_t i = 0; i < wave.size(); i++) {
    double t = double(i) / double(wave.size());
    // Summing the phase keeps the wave unbroken while the pitch moves by equal ratios: from 200 to
    // 800 it passes 400 halfway.
    phase += 2 * PI * from * std::pow(to / from, t) / RATE;
    wave[i] = float(std::sin(phase));
  }
  return wave;
}

Wave low(Wave wave, double hertz) {
  float by = float(1 - std::exp(-2 * PI * hertz / RATE)), held = 0, second = 0;
  for (float& sample : wave) {
    held += (sample - held) * by;
    second += (held - second) * by;
    sample = second;
  }
  return wave;
}

Wave high(Wave wave, double hertz) {
  Wave rest = low(wave, hertz);
  for (size_t i = 0; i < wave.size(); i++) wave[i] -= rest[i];
  return wave;
}

Wave band(Wave wave, double hertz, double width) {
  // The cap keeps the sine positive, which the filter needs to stay stable. A larger width lets
  // more through around hertz.
  double w = 2 * PI * std::min(hertz, RATE * 0.45) / RATE, a = std::sin(w) * width / 2;
  double b0 = a / (1 + a), a1 = -2 * std::cos(w) / (1 + a), a2 = (1 - a) / (1 + a);
  double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
  for (float& sample : wave) {
    double y = b0 * (sample - x2) - a1 * y1 - a2 * y2;
    x2 = x1, x1 = sample, y2 = y1, y1 = y;
    sample = float(y);
  }
  return wave;
}

Wave decay(Wave wave, double attack, double half) {
  return shaped(std::move(wave),
                [=](double t) { return std::min(1.0, t / std::max(attack, 1e-4)) * std::pow(0.5, t / half); });
}

Wave shaped(Wave wave, const std::function<double(double)>& loudness) {
  constexpr size_t STEP = 16;  // the loudness is asked for rarely and drawn as a line between
  double from = loudness(0);
  for (size_t i = 0; i < wave.size(); i += STEP) {
    // One call for each 16 samples, half a millisecond; its result also starts the next piece, so
    // the loudness never jumps.
    double to = loudness(double(i + STEP) / RATE);
    for (size_t k = i; k < std::min(i + STEP, wave.size()); k++)
      wave[k] *= float(from + (to - from) * double(k - i) / STEP);
    from = to;
  }
  return wave;
}

Wave mixed(Wave a, const Wave& b, double strength, double delay) {
  size_t at = size_t(samples(delay));
  a.resize(std::max(a.size(), at + b.size()));
  for (size_t i = 0; i < b.size(); i++) a[at + i] += b[i] * float(strength);
  return a;
}

}  // namespace Sound
