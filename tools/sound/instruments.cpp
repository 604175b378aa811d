#include <algorithm>

#include "track.h"

namespace Sound {

// A plucked string: a short noise runs round a loop as long as the string and loses its edge on the way. `slide` is the
// pressure of the left hand, in half tones, that bends the note after the pluck.
Wave zither(Numbers& random, double key, double seconds, double softness, double slide) {
  double period = RATE / pitch(key);
  std::vector<float> string(size_t(period) + 8);
  float held = 0, smooth = float(0.25 + 0.6 * softness);
  for (float& sample : string) sample = held = held * smooth + float(random(-1, 1)) * (1 - smooth);
  for (float& sample : string) sample = held = held * 0.45f + sample * 0.55f;  // nothing shrill
  size_t pluck = size_t(period * 0.19);  // where the finger stands decides which overtones are missing
  for (size_t i = string.size() - 1; i > pluck; i--) string[i] -= string[i - pluck] * 0.85f;

  Wave wave(size_t(samples(seconds)));
  size_t count = string.size(), at = 0;
  float last = 0, loss = float(std::pow(0.5, 1 / (pitch(key) * (0.55 + 26 / key))));
  double distance = period - 0.5;
  for (size_t i = 0; i < wave.size(); i++) {
    if (slide != 0 && i % 64 == 0) {
      double t = double(i) / RATE, bend = slide * std::clamp((t - 0.12) / 0.16, 0.0, 1.0);
      if (t > 0.3) bend += 0.16 * std::sin((t - 0.3) * 34) * std::exp(-(t - 0.3) * 2.4);
      distance = period / std::pow(2, bend / 12) - 0.5;
    }
    double from = double(at) - distance;
    if (from < 0) from += double(count);
    size_t whole = size_t(from) % count;
    float part = float(from - std::floor(from)), out = string[whole] * (1 - part) + string[(whole + 1) % count] * part;
    string[at] = (out + last) * 0.5f * loss;
    last = out;
    at = (at + 1) % count;
    wave[i] = out;
  }
  wave = high(std::move(wave), 45);  // a steady pressure would stay in the loop
  // The wooden body answers at two places.
  Wave body = mixed(band(wave, 210, 0.7), band(wave, 460, 0.6), 0.7);
  wave = mixed(std::move(wave), body, 0.5);
  return shaped(std::move(wave), [=](double t) {  // a nail leaves the string softly, without a click
    return std::min(t / 0.002, 1.0) * std::clamp((seconds - t) / 0.25, 0.0, 1.0);
  });
}

// Breath over a bamboo edge: few overtones, a slow trembling that grows, a little air.
Wave flute(Numbers& random, double key, double seconds, double from) {
  Wave wave(size_t(samples(seconds + 0.12)));
  double base = pitch(key), phase = 0, quiver = random(5.0, 5.6), start = from > 0 ? from - key : -0.35;
  for (size_t i = 0; i < wave.size(); i++) {
    double t = double(i) / RATE, slur = start * std::exp(-t / 0.045);
    double depth = 0.0075 * std::clamp((t - 0.3) / 0.7, 0.0, 1.0), tremble = std::sin(2 * PI * quiver * t);
    phase += base * std::pow(2, slur / 12) * (1 + depth * tremble) / RATE;
    phase -= std::floor(phase);
    double p = 2 * PI * phase, loud = 0.9 + 0.1 * tremble;
    wave[i] =
        float(loud * (std::sin(p) + 0.34 * std::sin(2 * p + 0.4) + 0.16 * std::sin(3 * p) + 0.05 * std::sin(4 * p)));
  }
  Wave air = band(noise(random, seconds + 0.12), base * 2, 0.5);
  wave = mixed(std::move(wave), air, 0.3);
  return shaped(std::move(wave), [=](double t) {
    double swell = 0.72 + 0.28 * std::sin(PI * std::min(1.0, t / seconds));
    return 0.5 * swell * std::min(1.0, t / 0.07) * std::clamp((seconds + 0.1 - t) / 0.14, 0.0, 1.0);
  });
}

// Two strings under a bow, close to a human voice: it slides into its notes and trembles on the long ones.
Wave fiddle(Numbers& random, double key, double seconds, double from) {
  Wave wave(size_t(samples(seconds + 0.1)));
  double base = pitch(key), phase = 0, quiver = random(5.4, 6.2), start = from > 0 ? from - key : -0.6;
  for (size_t i = 0; i < wave.size(); i++) {
    double t = double(i) / RATE, slide = start * std::exp(-t / 0.07);
    double depth = 0.011 * std::clamp((t - 0.22) / 0.5, 0.0, 1.0);
    phase += base * std::pow(2, slide / 12) * (1 + depth * std::sin(2 * PI * quiver * t)) / RATE;
    phase -= std::floor(phase);
    wave[i] = float(1 - 2 * phase);
  }
  Wave bow = band(noise(random, seconds + 0.1), 2600, 0.8);
  wave = low(mixed(std::move(wave), bow, 0.12), 2400);
  Wave body = mixed(band(wave, 520, 0.7), band(wave, 1150, 0.6), 0.8);
  return shaped(mixed(std::move(body), wave, 0.25), [=](double t) {
    return 0.6 * std::min(1.0, t / 0.09) * std::clamp((seconds + 0.08 - t) / 0.16, 0.0, 1.0) *
           (0.75 + 0.25 * std::sin(PI * std::min(1.0, t / seconds)));
  });
}

// Three slightly untuned voices, soft as strings far away.
Wave pad(double key, double seconds) {
  Wave wave;
  for (double off : {-0.06, 0.0, 0.07})
    wave = mixed(std::move(wave), tone(pitch(key + off), seconds, {1, 0.42, 0.26, 0.11}), 0.33);
  double swell = std::min(1.6, seconds * 0.4);
  return shaped(std::move(wave), [=](double t) {
    return 0.6 * std::min({1.0, t / swell, (seconds - t) / swell}) * (0.93 + 0.07 * std::sin(t * 1.9));
  });
}

// Struck metal: its partials are no whole multiples and die at their own pace.
Wave bell(double key, double seconds, double dullness) {
  constexpr double partials[][3] = {{0.5, 0.5, 1.4},    {1, 1, 1},          {1.19, 0.5, 0.8},
                                    {1.5, 0.34, 0.6},   {2, 0.6, 0.55},     {2.52, 0.3, 0.36},
                                    {3.01, 0.24, 0.28}, {4.17, 0.18, 0.18}, {5.43, 0.12, 0.12}};
  Wave wave;
  for (auto [ratio, strength, life] : partials)
    wave = mixed(std::move(wave), decay(tone(pitch(key) * ratio, seconds), 0.002, seconds * 0.22 * life),
                 strength * std::pow(0.75, ratio * (dullness - 1)));
  return shaped(std::move(wave), [=](double t) { return 0.5 * std::clamp((seconds - t) / 0.3, 0.0, 1.0); });
}

Wave drum(Numbers& random, double hertz, double seconds) {
  Wave skin = decay(sweep(hertz * 1.7, hertz * 0.92, seconds), 0.002, seconds * 0.14);
  Wave second = decay(tone(hertz * 1.59, seconds * 0.5), 0.001, 0.05);
  Wave stick = decay(low(noise(random, 0.08), 1400), 0.0005, 0.012);
  return mixed(mixed(std::move(skin), second, 0.3), stick, 0.9);
}

Wave clap(Numbers& random, double hertz) {
  Wave wood = decay(tone(hertz, 0.14, {1, 0, 0.5, 0, 0.2}), 0.0006, 0.014);
  return mixed(std::move(wood), decay(band(noise(random, 0.05), hertz * 2.3, 1.2), 0.0004, 0.006), 1.2);
}

}  // namespace Sound
