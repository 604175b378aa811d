// Short sounds, made of noise, wood, metal and strings.
#include "track.h"

namespace Sound {
namespace {

// The noise gives the blow and the falling sweep gives the body. With `hertz` at 100 the sweep
// runs from 180 down to 80, and the noise is filtered at 400. `weight` scales the sweep alone, so
// it shifts the balance between the two instead of making the whole thud louder.
Wave thud(Numbers& r, double hertz, double weight = 1) {
  return mixed(decay(low(noise(r, 0.4), hertz * 4), 0.001, 0.03),
               decay(sweep(hertz * 1.8, hertz * 0.8, 0.4), 0.001, 0.05), 0.9 * weight);
}
Wave crack(Numbers& r, double hertz) { return decay(band(noise(r, 0.2), hertz, 0.9), 0.0005, 0.012); }
// The partials stand at 1, 2.76 and 5.4 times `hertz`, the ratios of a free metal bar; whole
// multiples would sound like a string. Nothing here is drawn by chance, so the same arguments give
// the same wave and the callers have to vary the pitch.
Wave ring(double hertz, double seconds) {
  return decay(mixed(mixed(tone(hertz, seconds), tone(hertz * 2.76, seconds), 0.6), tone(hertz * 5.4, seconds), 0.36),
               0.0005, seconds * 0.14);
}
// The squared sine starts at zero, is loudest at half of `seconds` and returns to zero; a quarter
// of the way in it stands at 0.5. The `min` holds the phase at PI, so samples past the end stay
// silent instead of swelling again. `seconds` is a divisor and must not be zero.
Wave swish(Numbers& r, double hertz, double seconds) {
  return shaped(band(noise(r, seconds), hertz, 1),
                [=](double t) { return std::pow(std::sin(PI * std::min(1.0, t / seconds)), 2); });
}
Wave rustle(Numbers& r, double hertz, double seconds) {
  Wave wave(size_t(samples(seconds)));
  // Grains start 8 to 40 ms apart and stop 0.05 seconds before the end, which is the length of one
  // grain. For 0.16 seconds the starts lie below 0.11, so there are between 3 and 14 grains. A
  // length of 0.05 or less gives silence.
  for (double t = 0; t < seconds - 0.05; t += r(0.008, 0.04))
    wave = mixed(std::move(wave), decay(high(noise(r, 0.05), hertz), 0.002, r(0.004, 0.014)), r(0.2, 1), t);
  return wave;
}

// The recipe only runs when main calls it on a worker thread, long after this function has
// returned, so the lambda keeps its own copies of `make` and `peak`.
void add(const std::string& name, double peak, std::function<void(Track&)> make) {
  Entry("sound/" + name, [=](Track& t) {
    make(t);
    t.fade(0, 0.02);
    // Comes after the recipe and the fade, so that `peak` holds for the finished sound. The
    // loudness numbers inside a recipe therefore only balance its layers against each other.
    t.level(peak);
  });
}

// The same sound with another chance each time: NAME1, NAME2, ...
void addMany(const std::string& name, int count, double peak, std::function<void(Track&)> make) {
  // A count of 3 gives chop1, chop2 and chop3. The recipe is the same for all; they differ because
  // main derives the seed from the full name. Renaming a sound thus changes how it turns out.
  for (int i = 1; i <= count; i++) add(name + std::to_string(i), peak, make);
}

// The lambda is called at once, so the entries are made while static objects are initialised,
// before main asks for them. The value itself carries nothing.
const bool all = [] {
  add("ui/click", 0.35, [](Track& t) { t.add(0, clap(t.random, 1150), 1); });
  add("ui/clicknpc", 0.4,
      [](Track& t) { t.add(0, zither(t.random, 74, 0.9, 0.4)), t.add(0, clap(t.random, 900), 0.3); });
  add("ui/infopop", 0.45, [](Track& t) {
    t.add(0, zither(t.random, 69, 1.2, 0.4), 0.8, -0.2), t.add(0.11, zither(t.random, 74, 1.4, 0.4), 1, 0.2);
    t.echo(0.5);
  });
  add("ui/errorpop", 0.5, [](Track& t) {
    t.add(0, drum(t.random, 120, 0.4)), t.add(0.13, drum(t.random, 92, 0.5), 1.1),
        t.add(0, zither(t.random, 45, 0.7, 0.7), 0.5);
  });
  add("ui/story", 0.55, [](Track& t) {
    t.add(0, bell(55, 4.5, 1.4), 0.8);
    const int keys[] = {62, 64, 66, 69, 71, 74, 76, 78, 81};
    // Nine plucks climb the five-note scale from 62 while getting louder and moving across: the
    // first comes at 0.25 with loudness 0.35 at -0.5, the last at 0.81 with 0.59 at 0.46.
    for (int i = 0; i < 9; i++)
      t.add(0.25 + i * 0.07, zither(t.random, keys[i], 2.4, 0.4), 0.35 + 0.03 * i, -0.5 + i * 0.12);
    t.echo(0.8, 1.4);
  });
  add("ui/ka", 0.5, [](Track& t) { t.add(0, clap(t.random, 640)), t.add(0.07, clap(t.random, 520), 0.7); });
  add("ui/bodyspc", 0.5, [](Track& t) {
    // The 1.4 in the envelope has to match the length of the sweep, or the swell would be cut off
    // or end too early.
    t.add(0, shaped(sweep(70, 140, 1.4), [](double s) { return std::sin(PI * std::min(1.0, s / 1.4)); }), 0.8),
        t.add(0.4, bell(79, 2), 0.4);
    t.echo(0.8, 1.3);
  });
  // One recipe serves both directions; `up` is captured by value because the loop variable is gone
  // when the recipe runs.
  for (bool up : {true, false})
    add(up ? "ui/godbuildingup" : "ui/godbuildingdown", 0.5, [=](Track& t) {
      const int keys[] = {62, 66, 69, 74, 78};
      t.add(0, swish(t.random, up ? 900 : 500, 0.9), 0.7);
      // Going down reads the same chord from its end: `4 - i` gives 78, 74, 69, 66, 62, each
      // raised by an octave. The last bell starts at 0.4, so the thud at 0.6 comes as the landing.
      for (int i = 0; i < 5; i++) t.add(i * 0.1, bell(keys[up ? i : 4 - i] + 12, 1.4), 0.35);
      if (!up) t.add(0.6, thud(t.random, 70), 1);
      t.echo(0.6);
    });
  add("ding", 0.5, [](Track& t) { t.add(0, bell(86, 2.2)), t.echo(0.4); });

  addMany("work/chop", 3, 0.6, [](Track& t) {
    t.add(0, thud(t.random, t.random(110, 140)), 0.8), t.add(0, crack(t.random, t.random(1100, 1500)), 1.6),
        t.add(0.05, rustle(t.random, 2500, 0.16), 0.25);
  });
  addMany("work/mine", 3, 0.55, [](Track& t) {
    t.add(0, ring(t.random(1900, 2500), 0.5), 0.5), t.add(0, crack(t.random, 2400), 1.3),
        t.add(0.01, thud(t.random, 160), 0.4);
    // The gap is drawn anew for each chip and multiplied by `i`, so the later ones scatter more.
    // Chip 4 falls between 0.2 and 0.32 seconds and may even come before chip 3, which can be as
    // late as 0.26.
    for (int i = 0; i < 5; i++)
      t.add(0.08 + i * t.random(0.03, 0.06), crack(t.random, t.random(1500, 3600)), t.random(0.1, 0.4));
  });
  addMany("work/build", 3, 0.55,
          [](Track& t) { t.add(0, clap(t.random, t.random(380, 520)), 1), t.add(0, thud(t.random, 190), 0.6); });
  addMany("work/forge", 2, 0.55, [](Track& t) {
    t.add(0, ring(t.random(1300, 1500), 1.4), 0.8), t.add(0, crack(t.random, 3000), 0.8), t.echo(0.3);
  });
  addMany("work/harvest", 2, 0.4,
          [](Track& t) { t.add(0, rustle(t.random, 2200, 0.34)), t.add(0.05, swish(t.random, 3200, 0.18), 0.6); });
  add("work/dig", 0.5, [](Track& t) {
    // The sine shakes the noise about 25 times a second (160 / 2 PI), like grains under a spade.
    // Its factor stays between 0.2 and 1, so the sound trembles but does not break off.
    t.add(0,
          shaped(low(noise(t.random, 0.34), 1500),
                 [](double s) { return std::exp(-s * 9) * (0.6 + 0.4 * std::sin(s * 160)); }),
          1),
        t.add(0.02, thud(t.random, 100), 0.5);
  });
  add("work/tree", 0.6, [](Track& t) {  // falls
    // The cracks follow in order and are over by about 0.62 seconds. The leaves begin at 0.5,
    // while wood is still breaking, and the trunk lands at 1.15.
    for (int i = 0; i < 14; i++)
      t.add(i * 0.045 + t.random(0, 0.03), crack(t.random, t.random(700, 1500)), t.random(0.3, 0.9));
    t.add(0.5, rustle(t.random, 1500, 0.8), 0.6), t.add(1.15, thud(t.random, 62), 1.6),
        t.add(1.15, rustle(t.random, 1200, 0.5), 0.9);
  });
  addMany("work/sweep", 2, 0.25, [](Track& t) { t.add(0, swish(t.random, t.random(2800, 3800), 0.4)); });
  addMany("work/craft", 3, 0.25, [](Track& t) {
    t.add(0, rustle(t.random, 1400, 0.2), 0.6), t.add(t.random(0.1, 0.2), clap(t.random, t.random(600, 900)), 0.5);
  });
  add("work/rubble", 0.6, [](Track& t) {
    t.add(0, thud(t.random, 70), 1.4);
    for (int i = 0; i < 16; i++) t.add(t.random(0, 0.5), crack(t.random, t.random(500, 2200)), t.random(0.2, 0.8));
  });
  add("work/built", 0.45, [](Track& t) {
    t.add(0, thud(t.random, 120)), t.add(0.1, clap(t.random, 520), 0.7), t.add(0.2, zither(t.random, 74, 0.9), 0.4);
  });
  add("thing/appear", 0.4, [](Track& t) { t.add(0, swish(t.random, 900, 0.5)), t.add(0.2, bell(81, 1.2), 0.3); });
  addMany("fight/swing", 3, 0.35, [](Track& t) { t.add(0, swish(t.random, t.random(900, 1800), 0.18)); });
  add("fight/fall", 0.55,
      [](Track& t) { t.add(0, rustle(t.random, 900, 0.3), 0.5), t.add(0.3, thud(t.random, 64), 1.5); });
  add("thing/pickup", 0.35,
      [](Track& t) { t.add(0, rustle(t.random, 1800, 0.14)), t.add(0.05, clap(t.random, 700), 0.3); });
  add("thing/putdown", 0.4,
      [](Track& t) { t.add(0, thud(t.random, 130), 0.9), t.add(0.02, rustle(t.random, 1600, 0.1), 0.3); });
  add("thing/door", 0.4, [](Track& t) {
    Wave creak = tone(210, 0.5, {1, 0.8, 0.7, 0.6, 0.5, 0.4, 0.3, 0.3});
    // Cutting off the negative half of the sine leaves separate chirps. The factor `1 + s` speeds
    // them up from about 30 to 60 a second, and the second sine closes the creak at 0.5 seconds,
    // the length of the tone. The latch then falls at 0.46, just before that end.
    t.add(0,
          band(shaped(creak,
                      [](double s) { return std::max(0.0, std::sin(s * 190 * (1 + s))) * std::sin(PI * s / 0.5); }),
               900, 1.4),
          0.7);
    t.add(0.46, thud(t.random, 120), 0.9), t.add(0.47, clap(t.random, 360), 0.5);
  });
  add("thing/splash", 0.5, [](Track& t) {
    t.add(0, decay(band(noise(t.random, 0.7), 900, 1.4), 0.01, 0.09), 1.4);
    for (int i = 0; i < 12; i++) {
      // Drawn once and kept, because both ends of the sweep need it: a bubble from 500 rises to
      // 850.
      double from = t.random(500, 1300);
      t.add(0.06 + i * t.random(0.02, 0.05), decay(sweep(from, from * 1.7, 0.07), 0.004, 0.02), t.random(0.1, 0.4),
            t.random(-0.5, 0.5));
    }
  });
  add("thing/eat", 0.35, [](Track& t) {
    for (int i = 0; i < 3; i++) t.add(i * 0.24, rustle(t.random, 900, 0.12));
  });
  add("thing/drink", 0.35, [](Track& t) {
    for (int i = 0; i < 3; i++) t.add(i * 0.3, decay(sweep(260, 420, 0.12), 0.02, 0.04));
  });
  add("thing/page", 0.35,
      [](Track& t) { t.add(0, swish(t.random, 4200, 0.3)), t.add(0.18, rustle(t.random, 3600, 0.1), 0.4); });
  add("thing/bell", 0.6,
      [](Track& t) { t.add(0, bell(43, 7, 1.5)), t.add(0, thud(t.random, 90), 0.3), t.echo(0.9, 1.8); });
  add("thing/drum", 0.6, [](Track& t) { t.add(0, drum(t.random, 74, 1.1)), t.echo(0.5, 1.3); });
  add("thing/explosion", 0.7, [](Track& t) {
    t.add(0, decay(low(noise(t.random, 2), 500), 0.004, 0.2), 3), t.add(0, thud(t.random, 48), 1.6),
        t.add(0.03, rustle(t.random, 900, 0.7), 0.5), t.echo(0.5, 1.4);
  });
  add("weather/thunder", 0.75, [](Track& t) {
    for (int i = 0; i < 7; i++) t.add(i * 0.035, crack(t.random, t.random(500, 1800)), t.random(0.4, 1));
    Wave rumble = low(noise(t.random, 6), 130);
    // Two slow waves of unrelated speed are multiplied, so the rolling does not repeat audibly.
    // Their product lies between -1 and 1, which keeps the factor below between 0.4 and 1.
    double a = t.random(2, 3), b = t.random(5, 7);
    t.add(
        0.1,
        shaped(rumble, [=](double s) { return std::exp(-s * 0.62) * (0.7 + 0.3 * std::sin(s * a) * std::sin(s * b)); }),
        13);
    // The echo goes first so that the long fade also covers its tail.
    t.echo(0.7, 1.9), t.fade(0, 1.4);
  });
  add("practice/rise", 0.55, [](Track& t) {
    const int keys[] = {50, 57, 62, 66, 69, 74, 78, 81, 86};
    for (int i = 0; i < 9; i++) t.add(i * 0.14, bell(keys[i] + 12, 2.6), 0.3, i % 2 ? 0.4 : -0.4);
    t.add(0, pad(50, 3.4), 0.8), t.add(0.2, swish(t.random, 1400, 1.6), 0.4), t.echo(1, 1.7);
  });
  add("practice/fail", 0.55, [](Track& t) {
    t.add(0, sweep(300, 60, 1.1), 0.3), t.add(0, bell(48, 3, 1.6), 0.6), t.add(0.2, drum(t.random, 55, 1.2), 1),
        t.echo(0.7, 1.5), t.fade(0, 0.5);
  });

  // In this and the next four recipes the contact falls at or just after the loudest moment of the
  // swish, which is half its length: 0.08 for 0.16 here, 0.11 for 0.2 in the next. Change the two
  // together.
  addMany("fight/dao", 3, 0.55, [](Track& t) {
    t.add(0, swish(t.random, 2600, 0.16), 0.7), t.add(0.08, ring(t.random(2600, 3600), 0.7), 0.5),
        t.add(0.08, crack(t.random, 3400), 1);
  });
  addMany("fight/qiang", 3, 0.55, [](Track& t) {
    t.add(0, swish(t.random, 1500, 0.2), 0.9), t.add(0.11, ring(t.random(1700, 2300), 0.4), 0.3),
        t.add(0.11, thud(t.random, 170), 0.7);
  });
  addMany("fight/chui", 3, 0.6, [](Track& t) {
    t.add(0, swish(t.random, 600, 0.2), 0.8), t.add(0.12, thud(t.random, t.random(62, 84)), 1.5),
        t.add(0.12, crack(t.random, 900), 0.7);
  });
  addMany("fight/shoutao", 3, 0.55, [](Track& t) {
    t.add(0, swish(t.random, 1100, 0.12), 0.6), t.add(0.06, thud(t.random, t.random(120, 150)), 1.2);
  });
  addMany("fight/ks", 3, 0.6, [](Track& t) {
    t.add(0, swish(t.random, 800, 0.4), 0.7), t.add(0.2, bell(t.random(60, 70), 1.6), 0.5),
        t.add(0.2, thud(t.random, 80), 0.9), t.echo(0.5, 1.2);
  });
  addMany("fight/fabao", 3, 0.55, [](Track& t) {
    t.add(0, swish(t.random, 2200, 0.5), 0.6), t.add(0.05, bell(84, 1.8), 0.5), t.add(0.1, bell(91, 1.5), 0.35),
        t.echo(0.6, 1.3);
  });
  add("fight/bow", 0.45,
      [](Track& t) { t.add(0, zither(t.random, 45, 0.35, 0.8), 0.8), t.add(0.03, swish(t.random, 3000, 0.26), 0.8); });
  addMany("fight/hit", 3, 0.55, [](Track& t) {
    t.add(0, thud(t.random, t.random(95, 125)), 1.2), t.add(0, crack(t.random, t.random(700, 1000)), 0.6);
  });
  return true;
}();

}  // namespace
}  // namespace Sound
