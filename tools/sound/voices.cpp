// Throats: of people, who never say a word, and of animals.
#include <algorithm>

#include "track.h"

namespace Sound {
namespace {

using Curve = std::vector<double>;  // values that follow each other evenly

// Reads the curve at t from 0 to 1, drawing straight lines between its values: {280, 520, 380} at
// 0.25 gives place 0.5 and so 400. A curve of one value stays constant, because both indexes are
// held to the last entry. An empty curve is not allowed.
double at(const Curve& curve, double t) {
  double place = std::clamp(t, 0.0, 1.0) * double(curve.size() - 1);
  size_t i = std::min(size_t(place), curve.size() - 1), j = std::min(i + 1, curve.size() - 1);
  return curve[i] + (curve[j] - curve[i]) * (place - double(i));
}

// The calls below fill this by position, so a new or moved field shifts their numbers. Fields left
// out keep their defaults.
struct Throat {
  Curve hertz, first, second;  // of the voice, and of what the mouth lets through
  // Breath is the strength of the noise, rough disturbs both pitch and buzz, trembles counts
  // swings in a second, and depth is their share of the pitch: 0.3 swings it between 0.7 and 1.3
  // times.
  double breath = 0.1, rough = 0, trembles = 0, depth = 0;
};

// A buzz and some breath through two resonances that move while it sounds.
Wave voice(Numbers& random, const Throat& throat, double seconds) {
  Wave wave(size_t(samples(seconds)));
  // The phase counts whole turns, not radians. low and band are the memory of the two resonances
  // and must last from sample to sample.
  double phase = 0, strain = 0, low[2]{}, band[2]{};
  for (size_t i = 0; i < wave.size(); i++) {
    double s = double(i) / RATE, t = s / seconds;
    double shake = 1 + throat.depth * std::sin(2 * PI * throat.trembles * s);
    // Noise smoothed to a slow wander, so a rough voice wavers in pitch instead of merely hissing.
    strain += (random(-1, 1) - strain) * 0.02;
    // The pitch is summed up step by step, since it changes with each sample; computing it from
    // the time alone would make the wave jump.
    phase += at(throat.hertz, t) * shake * (1 + throat.rough * strain * 3) / RATE;
    phase -= std::floor(phase);
    // An arch from -0.6 up to 1 and back over 0.6 of the turn, then rest at -0.6. The average
    // comes to about 0.01, so hardly any constant offset reaches the filters.
    double buzz = phase < 0.6 ? std::sin(PI * phase / 0.6) * 1.6 - 0.6 : -0.6;
    double in = buzz * (1 - throat.rough * 0.5 * random(0, 1)) + throat.breath * random(-1, 1), out = 0;
    const Curve* mouth[] = {&throat.first, &throat.second};
    for (int k = 0; k < 2; k++) {
      // This kind of filter runs away when f grows too large; 4500 Hz holds it to about 0.86.
      double f = 2 * std::sin(PI * std::min(at(*mouth[k], t), 4500.0) / RATE);
      // low must be updated first, as band uses its new value. The 0.22 is the damping: less of it
      // rings longer and sharper.
      low[k] += f * band[k];
      band[k] += f * (in - low[k] - 0.22 * band[k]);
      out += band[k] * (k ? 0.6 : 1);
    }
    // Rises within 15 ms and falls over the last 50 ms, so there is no click at either end. A
    // sound of 0.06 seconds never gets to full loudness, only to about 0.92. The last factor makes
    // a trembling voice a little louder where it is higher.
    wave[i] = float(out * std::min({1.0, s / 0.015, (seconds - s) / 0.05}) * (1 - 0.5 * throat.depth * (1 - shake)));
  }
  return wave;
}

// Registers count recipes, named talk1 to talk6 for six, or without a number for one. The recipe
// does not learn its number, so variants differ only by the random numbers of the track they are
// given. The lambda copies make and peak, as it runs long after this returns.
void add(const std::string& name, int count, double peak, std::function<void(Track&)> make) {
  for (int i = 1; i <= count; i++)
    Entry("sound/voice/" + name + (count > 1 ? std::to_string(i) : ""), [=](Track& t) {
      // Fading comes after make, to catch the end of an echo too, and level comes last, so that
      // peak holds for the finished sound.
      make(t);
      t.fade(0, 0.03);
      t.level(peak);
    });
}

// A call that always sounds nearly the same
void call(const std::string& name, double peak, double seconds, const Throat& throat, int times = 1, double pause = 0) {
  add(name, 2, peak, [=](Track& t) {
    // A copy, so that each rendering starts from the original pitch. The whole curve moves by one
    // factor and keeps its melody; the mouth stays as it is.
    Throat own = throat;
    double higher = t.random(0.93, 1.08);
    for (double& hertz : own.hertz) hertz *= higher;
    // Starts keep to the nominal length while each cry is up to a tenth shorter or longer. A pause
    // below a tenth of seconds could therefore let cries overlap.
    for (int i = 0; i < times; i++)
      t.add(i * (seconds + pause), voice(t.random, own, seconds * t.random(0.9, 1.1)), i ? 0.8 : 1);
    t.echo(0.25);
  });
}

// Run before main for its effect of registering the sounds; the value itself means nothing.
const bool all = [] {
  // People hum and murmur; nobody can tell what about.
  add("talk", 6, 0.22, [](Track& t) {
    // Chosen once, so that all syllables seem to come from one person.
    const double middle = t.random(120, 240);
    const Curve mouths[][2] = {{{700, 500}, {1200, 900}},
                               {{400, 320}, {1900, 2200}},
                               {{500, 600}, {900, 1100}},
                               {{350, 700}, {800, 1250}},
                               {{600, 380}, {1700, 1300}}};
    double when = 0;
    for (int i = 0, syllables = 4 + t.random.pick(4); i < syllables; i++) {
      // The number must match the rows of mouths.
      const auto& mouth = mouths[t.random.pick(5)];
      double length = t.random(0.1, 0.2), start = middle * t.random(0.92, 1.18);
      t.add(when, voice(t.random, {{start, start * t.random(0.85, 1.12)}, mouth[0], mouth[1], 0.06}, length),
            t.random(0.6, 1));
      when += length + t.random(0.01, 0.07);
    }
  });
  add("shout", 4, 0.4, [](Track& t) {
    double h = t.random(170, 290);
    t.add(0, voice(t.random, {{h * 1.1, h * 1.35, h}, {600, 820, 700}, {1000, 1350, 1150}, 0.16, 0.25}, 0.28));
  });
  add("hurt", 4, 0.35, [](Track& t) {
    double h = t.random(170, 290);
    t.add(0, voice(t.random, {{h * 1.2, h * 0.8}, {520, 420}, {1000, 850}, 0.2, 0.35}, 0.24));
  });
  add("startled", 2, 0.28, [](Track& t) {
    double h = t.random(240, 330);
    t.add(0, voice(t.random, {{h * 0.8, h * 1.6, h * 1.4}, {500, 850}, {900, 1400}, 0.2}, 0.32));
  });
  // A half-loud breath in, 0.06 seconds of silence, then a burst in which the breath, at 1.6,
  // outweighs the buzz.
  add("sneeze", 2, 0.4, [](Track& t) {
    double h = t.random(190, 280);
    t.add(0, voice(t.random, {{h, h * 1.3}, {700}, {1200}, 0.6}, 0.3), 0.5);
    t.add(0.36, voice(t.random, {{h * 1.4, h * 0.8}, {420, 600}, {2400, 1100}, 1.6, 0.3}, 0.26));
  });
  add("laugh", 3, 0.3, [](Track& t) {
    double h = t.random(180, 300);
    // Each burst is lower and weaker than the one before: the fifth begins at h and has a loudness
    // of 0.52.
    for (int i = 0; i < 5; i++)
      t.add(i * 0.15, voice(t.random, {{h * (1.2 - i * 0.05), h * (1 - i * 0.04)}, {780, 650}, {1250, 1100}, 0.3}, 0.1),
            1 - i * 0.12);
  });

  // After the name come the peak, the seconds of one cry, the throat, the number of cries and the
  // pause: this one barks at 0 and 0.32 seconds.
  call("dog", 0.45, 0.16, {{330, 480, 260}, {600, 900, 500}, {1300, 1500, 1000}, 0.3, 0.5}, 2, 0.16);
  call("wolf", 0.4, 2.4, {{280, 520, 560, 540, 380}, {420, 620, 640, 420}, {800, 950, 900, 700}, 0.05, 0.04, 5, 0.012});
  call("fox", 0.35, 0.2, {{700, 1050, 640}, {900, 1300, 900}, {2000, 2600, 1900}, 0.3, 0.4}, 3, 0.12);
  call("cat", 0.3, 0.7, {{520, 720, 690, 470}, {400, 850, 800, 420}, {2300, 1500, 1200, 900}, 0.05});
  call("tiger", 0.55, 1.3, {{75, 130, 110, 60}, {300, 620, 520, 280}, {700, 1200, 900, 600}, 0.8, 1.1});
  call("bear", 0.5, 1, {{85, 115, 70}, {350, 560, 320}, {800, 1050, 700}, 0.7, 1});
  call("deer", 0.3, 0.4, {{420, 560, 350}, {600, 800, 500}, {1400, 1700, 1200}, 0.25, 0.2});
  call("boar", 0.4, 0.22, {{90, 130, 85}, {380, 500, 300}, {1000, 1300, 900}, 0.9, 1}, 3, 0.08);
  call("ox", 0.45, 1.5, {{105, 150, 145, 95}, {280, 480, 420, 260}, {650, 850, 750, 600}, 0.08, 0.1});
  call("horse", 0.4, 1.3,
       {{750, 980, 800, 520, 330}, {700, 1000, 800, 500}, {1900, 2300, 1700, 1200}, 0.3, 0.2, 11, 0.14});
  call("sheep", 0.35, 0.8, {{310, 350, 300}, {600, 800, 650}, {1600, 1800, 1500}, 0.1, 0.1, 9, 0.11});
  call("mouse", 0.12, 0.07, {{2600, 3200}, {2800}, {4200}, 0.05}, 3, 0.05);
  call("chicken", 0.3, 0.1, {{420, 560, 380}, {900, 1200}, {2300, 2600}, 0.2, 0.2}, 4, 0.14);
  call("duck", 0.35, 0.17, {{260, 300, 230}, {900, 1150, 800}, {1800, 2100}, 0.2, 0.6}, 3, 0.08);
  call("crane", 0.35, 0.34, {{700, 880, 760}, {950, 1150}, {2200, 2500}, 0.15, 0.35, 26, 0.06}, 2, 0.12);
  call("eagle", 0.26, 0.9, {{2300, 2700, 2100, 1500}, {2400, 1700}, {3400, 3000}, 0.15, 0.1});
  call("frog", 0.25, 0.2, {{150, 210, 170}, {500, 900}, {1500, 1900}, 0.1, 0.2, 42, 0.3}, 2, 0.14);
  call("yak", 0.45, 1.1, {{70, 95, 60}, {260, 400, 250}, {600, 760, 580}, 0.5, 0.7});
  call("monkey", 0.35, 0.12, {{900, 1500, 1100}, {900, 1500, 1000}, {2400, 3000}, 0.15, 0.2}, 4, 0.06);
  call("panda", 0.3, 0.3, {{240, 320, 260}, {500, 700, 450}, {1300, 1500}, 0.3, 0.1, 14, 0.2}, 2, 0.1);
  call("squirrel", 0.2, 0.06, {{1500, 1900, 1300}, {1900, 2300}, {3200}, 0.5, 0.3}, 5, 0.07);
  call("hedgehog", 0.14, 0.1, {{110}, {1600, 2200}, {3200}, 2.2}, 4, 0.09);
  call("muskdeer", 0.3, 0.25, {{560, 720, 480}, {700, 950, 600}, {1700, 2000}, 0.5, 0.5});
  call("otter", 0.25, 0.11, {{1100, 1500, 1200}, {1200, 1600}, {2700}, 0.1}, 4, 0.05);
  call("goose", 0.4, 0.2, {{330, 460, 380}, {800, 1100, 900}, {1700, 2000}, 0.25, 0.7}, 2, 0.12);
  call("peacock", 0.4, 0.6, {{560, 900, 860, 520}, {800, 1300, 1000}, {2000, 2500, 2000}, 0.1, 0.15}, 2, 0.16);
  // Almost pure breath, so the pitch of 60 hardly counts; the second resonance sits at the limit
  // that voice sets.
  call("snake", 0.16, 0.9, {{60}, {4200}, {4500}, 2.5});
  // Dragon and phoenix are heard from one end of the valley to the other.
  add("dragon", 2, 0.7, [](Track& t) {
    // Two throats at once, the higher one starting later and ending sooner. Loudness above 1 does
    // no harm, because add levels the sum.
    t.add(0, voice(t.random, {{48, 96, 84, 42}, {240, 560, 460, 220}, {620, 1150, 900, 520}, 0.9, 1.2}, 2.6), 1.2);
    t.add(0.1, voice(t.random, {{190, 330, 290, 120}, {500, 900, 600}, {1200, 1700, 1000}, 0.3, 0.5}, 2.2), 0.5);
    t.echo(0.9, 1.9);
  });
  add("phoenix", 2, 0.5, [](Track& t) {
    t.add(0, voice(t.random, {{880, 1320, 1180, 1760, 1320}, {1200, 1900, 1500}, {2600, 3300}, 0.08, 0, 7, 0.02}, 1.8));
    // Keys 81 to 93 in steps of three. By pitch() the ends are 880 and 1760 Hz, the first and the
    // highest value of the voice above.
    for (int i = 0; i < 5; i++) t.add(0.3 + i * 0.16, bell(81 + i * 3, 1.8), 0.2);
    t.echo(0.9, 1.7);
  });
  return true;
}();

}  // namespace
}  // namespace Sound
