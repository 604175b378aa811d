// Music on the five-note scale: phrases that answer each other, over open fifths. Composed from a seed.
#include <algorithm>

#include "track.h"

namespace Sound {
namespace {

// Degrees may be negative, and five of them make an octave: -5 is the root one octave down.
struct Note {
  int at, length;  // in half beats
  int degree;      // steps of the scale above the root
};
using Line = std::vector<Note>;

// The rhythm tables in `barFrom` and the figures in `stream` fill exactly this many half beats.
constexpr int BAR = 8;  // half beats

// How a piece is built
enum Form { SONG, STREAM, LAMENT, DANCE, GUSTS, BELLS };

// The table at the end of the file names these fields in the order they stand here, as C++20
// demands, so moving one means changing the entries too.
struct Style {
  Form form = SONG;
  int root;  // key of the tonic
  bool minor = false;
  double tempo = 62;  // beats in a minute
  int stanzas = 2;
  bool battle = false, brute = false;  // brute: against something huge
  double flutes = 1, strings = 1;      // how much they take part
};

// Writes one piece into a track it doesn't own, so it must not outlive that track. All chance
// comes from the track's single generator: one draw more or less changes everything that follows
// it. `half_` is the length of half a beat in seconds, 0.5 at a tempo of 60.
class Piece {
 public:
  Piece(Track& track, const Style& style)
      : track_(track), random_(track.random), style_(style), half_(30 / style.tempo) {}

  void play() {
    switch (style_.form) {
      case SONG: return song();
      case STREAM: return stream();
      case LAMENT: return lament();
      case DANCE: return dance();
      case GUSTS: return gusts();
      case BELLS: return bells();
    }
  }

 private:
  // Two bars of opening, sixteen for each stanza, then a close. With two stanzas the verses fill
  // bars 2 to 33 and the last drone enters at bar 34. `stamp` counts on the two-bar opening to
  // find where a line begins.
  void song() {
    // Four lines make a stanza: a question, its answer, something new, the answer again.
    Line question = phrase(0, 3), answer = answered(question, 0), other = phrase(3, 3), home = answered(question, 0);
    int bar = 0;
    glissando(0, true);
    drone(0, 2);
    bar += 2;
    for (int stanza = 0; stanza < style_.stanzas; stanza++) {
      if (stanza == 2) other = phrase(4, 4);
      const Line* lines[] = {&question, &answer, &other, &home};
      for (int i = 0; i < 4; i++, bar += 4) verse(*lines[i], bar, stanza, i);
      // `bar` already points at the next stanza, so the run starts half a beat before it.
      if (stanza + 1 < style_.stanzas) glissando(bar * BAR - 1, stanza % 2);
    }
    drone(bar, 3);
    for (int i = 0; i < 5; i++) pluck(bar * BAR + i * 2, i * 2 % 7, 0.36 - 0.05 * i, 5);
    pluck(bar * BAR + 12, -5, 0.5, 6);
  }

  // A figure that never rests runs on like water; above it drift long notes of the flute.
  void stream() {
    const int roots[] = {0, 3, 1, 4, 0, 2, 3, 0};
    const std::vector<int> figures[] = {{0, 2, 4, 5, 7, 5, 4, 2}, {0, 4, 2, 5, 4, 7, 5, 9}, {5, 4, 2, 0, 2, 4, 7, 4}};
    const int bars = 32;
    for (int bar = 0; bar < bars; bar++) {
      const int root = roots[bar % 8];
      // Swells over the whole piece, from about 0.1 in the first bar to nearly 1 in the middle and
      // back. The added ones keep the ends from being quite silent.
      const double rise = std::sin(PI * (bar + 1) / (bars + 1.0));
      // Changes the figure every eight bars; the last eight return to the first one.
      const auto& figure = figures[bar / 8 % 3];
      for (int i = 0; i < BAR; i++)
        if (!random_.chance(0.05))
          pluck(bar * BAR + i, root + figure[i] - 5, 0.13 + 0.12 * rise, 2.4, 0.55 * std::sin(i));
      pluck(bar * BAR, root - 10, 0.32, 5, -0.2);
      if (bar % 2 == 0 && bar >= 4)
        for (int degree : {root - 5, root})
          track_.add(seconds(bar * BAR), pad(key(degree), seconds(2 * BAR) + 1), 0.1 * style_.strings * rise, 0.3);
    }
    int before = 5;
    for (int bar = 6; bar < bars - 2; bar += 2 + random_.pick(2)) {
      const int aim = roots[bar % 8] + 5 + 2 * random_.pick(2);
      // Five and three half beats fill one bar. The second note is always a neighbour of the
      // first, so `blow` slurs into it.
      blow(bar * BAR, aim, 5, before), blow(bar * BAR + 5, aim + (random_.chance(0.5) ? 1 : -1), 3, aim);
      before = aim;
    }
    pluck(bars * BAR, -5, 0.5, 6), pluck(bars * BAR + 2, 0, 0.3, 6);
  }

  // The fiddle alone, over a low hum; a string answers from afar.
  void lament() {
    int bar = 1;
    // A line takes four bars and the string's answer the fifth. Each drone starts a bar early and
    // lasts six, so it reaches to the end of that answer, where the next one has already begun.
    for (int line = 0; line < 7; line++, bar += 5) {
      const Line tune = phrase(line == 3 || line == 4 ? 4 : 0, line % 2 ? 0 : 3);
      drone(bar - 1, 6);
      // Starting from its own degree, the first note has nothing to slide from; the later ones
      // slide in from the note before.
      int before = tune.front().degree;
      for (const Note& n : tune) {
        track_.add(seconds(bar * BAR + n.at), fiddle(random_, key(n.degree), seconds(n.length), key(before)), 0.34,
                   -0.1);
        before = n.degree;
      }
      for (int i = 0; i < 3; i++) pluck((bar + 4) * BAR + i * 2, before + (i == 1 ? 2 : 0) + 5, 0.2 - 0.04 * i, 4, 0.6);
      pluck(bar * BAR, -10, 0.3, 6, -0.4);
    }
  }

  // Three beats to a bar, with the feet and with both hands.
  void dance() {
    constexpr int Three = 6;
    // Each row adds up to the six half beats of a bar. Bar 3 always takes {4, 2}, a rest halfway
    // through the tune.
    const std::vector<std::vector<int>> steps{{2, 2, 2}, {3, 1, 2}, {1, 1, 2, 2}, {4, 2}, {2, 1, 1, 2}};
    auto eightBars = [&](int center) {
      Line line;
      int degree = center;
      for (int bar = 0; bar < 7; bar++) {
        int at = bar * Three;
        for (int length : steps[bar == 3 ? 3 : random_.pick(5)]) {
          line.push_back({at, length, degree});
          at += length;
          // Pulls the tune back to the centre: at the centre up and down are equally likely, two
          // steps above it the chance to rise is a quarter, and four above it is gone.
          degree += (random_(-4, 4) > degree - center ? 1 : -1) * (random_.chance(0.75) ? 1 : 2);
        }
      }
      line.push_back({7 * Three, Three, 0});
      return line;
    };
    const Line first = eightBars(2), second = eightBars(5);
    const Line* order[] = {&first, &first, &second, &first, &second, &first};
    // The parts gather players: the drum joins from the second on, the clap from the third. Flute
    // and zither take turns with the tune, and in the fifth part the zither doubles it an octave
    // lower.
    for (int part = 0; part < 6; part++) {
      const int start = part * 8 * Three;
      for (int bar = 0; bar < 8; bar++) {
        const int at = start + bar * Three, root = bar % 4 == 2 ? 3 : bar % 4 == 1 ? 1 : 0;
        pluck(at, root - 5, 0.32, 2, -0.4), pluck(at + 2, root, 0.16, 1.4, -0.2),
            pluck(at + 4, root + 2, 0.16, 1.4, 0.1);
        if (part > 0) track_.add(seconds(at), drum(random_, 96, 0.5), 0.34);
        if (part > 1)
          for (int beat : {2, 4}) track_.add(seconds(at + beat), clap(random_, 980), 0.07, 0.5);
      }
      int before = 0;
      for (const Note& n : *order[part]) {
        if (part % 2) {
          blow(start + n.at, n.degree + 5, n.length, before);
        } else {
          pluck(start + n.at, n.degree + 5, 0.46, 2, 0.1);
          if (part == 4) pluck(start + n.at, n.degree, 0.2, 2, -0.3);
        }
        before = n.degree + 5;
      }
    }
    glissando(6 * 8 * Three, false);
  }

  // Without a beat: a few strings stirred by the wind, then stillness.
  void gusts() {
    // Counted in half beats like everything else, but moved on by random amounts, so no bar can be
    // felt.
    double at = 0;
    for (int gust = 0; gust < 17; gust++) {
      const int low = -5 + random_.pick(4);
      pluck(at, low - 5, 0.42, 7, random_(-0.5, 0.5));
      if (gust % 4 == 0) track_.add(seconds(at), bell(key(low), 7, 1.3), 0.16, random_(-0.6, 0.6));
      if (gust % 3 == 1) glissando(at + 1, random_.chance(0.6));
      if (gust % 3 == 2) track_.add(seconds(at), pad(key(low), 9), 0.16 * style_.strings);
      int degree = low + 5, notes = 3 + random_.pick(5);
      double when = at + random_(1, 3);
      for (int i = 0; i < notes; i++) {
        const double length = random_(1, i + 1 == notes ? 7 : 3.4);
        if (gust % 4 == 3)
          blow(when, degree + 5, length, degree + 4);
        else
          pluck(when, degree, 0.4 - 0.03 * i, 5, 0.1 * i - 0.3);
        when += length;
        // Up one in half the cases, down one or two in a quarter each. On average this sinks a
        // quarter step a note, so a gust tends to die downwards.
        degree += random_.chance(0.5) ? 1 : random_.chance(0.5) ? -1 : -2;
      }
      at = when + random_(2, 6);
    }
  }

  // Circles of different lengths that meet again only after a while
  void bells() {
    // Each row holds the distance between strokes, the degree and the first stroke, in half beats.
    // All four distances together would repeat only after 2310, while the piece has 240.
    const int rings[][3] = {{6, -5, 1}, {10, 0, 2}, {14, 3, 3}, {22, 7, 5}};
    const int end = 30 * BAR;
    for (auto [every, degree, first] : rings)
      for (int at = first; at < end; at += every)
        track_.add(seconds(at), bell(key(degree + at / every % 3), 5, 1.2), 0.2, 0.1 * degree - 0.2);
    for (int bar = 0; bar < end / BAR; bar += 2) {
      drone(bar, 2);
      pluck(bar * BAR, -10 + (bar % 4 ? 3 : 0), 0.4, 6);
    }
    for (int bar = 6; bar + 2 < end / BAR; bar += 4)
      track_.add(seconds(bar * BAR), fiddle(random_, key(bar % 8 ? 3 : 0), seconds(2 * BAR)), 0.2, 0.4);
  }

  // `at` and `length` are half beats. The flute slurs from the note before only if that is one
  // step away; the 0 otherwise leaves it with its own small slide.
  void blow(double at, int degree, double length, int before) {
    track_.add(seconds(at),
               flute(random_, key(degree), seconds(length) * 0.97, std::abs(before - degree) == 1 ? key(before) : 0),
               0.34 * style_.flutes, 0.2);
  }
  // Rounds down where plain division would round towards zero, so that degrees below the root find
  // the right octave. Degree -1 gives octave -1 and index 4: in major, with the root at 62, that
  // is 62 - 12 + 9 = 59.
  int key(int degree) const {
    constexpr int major[] = {0, 2, 4, 7, 9}, minor[] = {0, 3, 5, 7, 10};
    int octave = int(std::floor(degree / 5.0));
    return style_.root + 12 * octave + (style_.minor ? minor : major)[degree - 5 * octave];
  }
  double seconds(double halfBeats) const { return halfBeats * half_; }

  Line barFrom(int& degree, int center, int at) {
    // Each row must add up to BAR, or the notes would run into the next bar. The tables are
    // constant and shared by all pieces, also across threads.
    static const std::vector<std::vector<int>> calm{{3, 1, 4}, {2, 2, 4}, {4, 2, 2},   {3, 1, 2, 2},
                                                    {6, 2},    {4, 4},    {2, 1, 1, 4}};
    static const std::vector<std::vector<int>> quick{{2, 1, 1, 2, 2}, {3, 3, 2},       {1, 1, 2, 1, 1, 2},
                                                     {4, 2, 2},       {3, 1, 1, 1, 2}, {2, 2, 2, 2}};
    const auto& rhythms = style_.battle ? quick : calm;
    Line line;
    for (int length : rhythms[random_.pick(int(rhythms.size()))]) {
      // The note is stored before the step is taken, so `degree` leaves this method as the start
      // of the following bar.
      line.push_back({at, length, degree});
      at += length;
      int step = random_.chance(0.62) ? 1 : random_.chance(0.7) ? 2 : 3;
      bool up = random_(-4, 4) > degree - center;  // the further away, the surer the way back
      degree += up ? step : -step;
    }
    return line;
  }

  // Four bars: a motif, its continuation, the motif moved by a step, and a long note to rest on.
  Line phrase(int center, int rest) {
    // Bars 0 and 1 flow on from each other, bar 2 repeats bar 0 one step higher or lower, and
    // `close` fills bar 3.
    int degree = center + random_.pick(3);
    Line first = barFrom(degree, center + 1, 0), line = first;
    Line second = barFrom(degree, center + 2, BAR);
    line.insert(line.end(), second.begin(), second.end());
    int shift = random_.chance(0.5) ? 1 : -1;
    for (Note n : first) line.push_back({n.at + 2 * BAR, n.length, n.degree + shift});
    close(line, rest);
    return line;
  }

  Line answered(Line line, int rest) {
    // Clears the last bar, because `close` expects to fill it. The answer thus shares three bars
    // with its question and differs only in where it comes to rest.
    std::erase_if(line, [](const Note& n) { return n.at >= 3 * BAR; });
    close(line, rest);
    return line;
  }

  void close(Line& line, int rest) {
    // Takes the rest in whichever octave is nearest. From degree 4 to rest 0 that is 5, a single
    // step, so one note holds the whole bar. From 2 it is 0, two steps away: degree 1 passes for
    // two half beats and the final note gets the other six.
    int before = line.back().degree, nearest = rest;
    for (int octave : {-5, 5})
      if (std::abs(rest + octave - before) < std::abs(nearest - before)) nearest = rest + octave;
    if (std::abs(before - nearest) > 1) line.push_back({3 * BAR, 2, (before + nearest) / 2});
    int at = line.back().at >= 3 * BAR ? 3 * BAR + 2 : 3 * BAR;
    line.push_back({at, 4 * BAR - at, nearest});
  }

  // The root that fits best below a bar's notes.
  int ground(const Line& line, int bar) {
    // The last bar follows its resting note instead of the count below. Adding 5 before the second
    // remainder makes negative degrees come out right: -5 counts as the root.
    if (bar == 3) return style_.minor || (line.back().degree % 5 + 5) % 5 == 0 ? 0 : 3;
    int best = 0;
    double most = -1;
    // Only these have a pure fifth within the scale.
    const std::pair<int, double> major[] = {{0, 1.2}, {4, 1.0}, {3, 0.9}, {1, 0.6}},
                                 minor[] = {{0, 1.2}, {1, 1.0}, {4, 0.9}, {2, 0.7}};
    for (auto [root, liking] : style_.minor ? minor : major) {
      double sum = liking + random_(0, 0.4);
      for (const Note& n : line) {
        if (n.at / BAR != bar) continue;
        // The distance above the root in half tones, with octaves folded away. Unison and fifth
        // count most, thirds and the sixth half as much, and harsh intervals cost twice what a
        // fifth brings. A fifth held for four half beats adds 1.2.
        int apart = ((key(n.degree) - key(root)) % 12 + 12) % 12;
        if (apart == 0 || apart == 7) sum += 0.3 * n.length;
        if (apart == 3 || apart == 4 || apart == 9) sum += 0.15 * n.length;
        if (apart == 1 || apart == 6 || apart == 11) sum -= 0.6 * n.length;
      }
      if (sum > most) most = sum, best = root;
    }
    return best;
  }

  void pluck(double at, int degree, double loudness, double length = 3, double place = 0) {
    // The hand is never exact, here by -8 to 12 ms; the `max` keeps a note at the very beginning
    // from starting before the track. Note the units: `at` is in half beats, `length` in seconds.
    double when = std::max(0.0, seconds(at) + random_(-0.008, 0.012));
    track_.add(when, zither(random_, key(degree), length, 0.42), loudness * random_(0.85, 1.1), place);
  }

  void glissando(double at, bool up) {
    for (int i = 0; i < 14; i++) {
      int degree = up ? i - 4 : 9 - i;
      // The spacing is in seconds and so ignores the tempo. Downwards it is even and the last
      // string comes after 0.72 seconds; upwards the squared part slows the hand and it comes
      // after 1.05.
      track_.add(seconds(at) + i * 0.055 + 0.002 * i * (up ? i : 0), zither(random_, key(degree), 2.6, 0.5),
                 0.16 + 0.012 * i, -0.6 + i * 0.09);
    }
  }

  void drone(int bar, int bars) {
    // Root, fifth and the root above. The extra second lets one drone fade under the next.
    for (int degree : {-5, -2, 0})
      track_.add(seconds(bar * BAR), pad(key(degree), seconds(bars * BAR) + 1), 0.16 * style_.strings);
  }

  void verse(const Line& line, int bar, int stanza, int index) {
    bool sung = style_.battle || stanza % 2 == 1 || (index == 2 && stanza > 0);
    for (int b = 0; b < 4; b++) {
      int root = ground(line, b), start = (bar + b) * BAR;
      if (style_.battle)
        drive(start, root);
      else
        accompany(start, root, stanza > 0 || index > 1);
      // Only the very first line goes without these. Three steps above any root that `ground`
      // picks lies a pure fifth, so the chord stays open.
      if (stanza > 0 || index > 0)
        for (int degree : {root - 5, root - 5 + 3, root})
          track_.add(seconds(start), pad(key(degree), seconds(BAR) + 1.2),
                     (degree < root ? 0.15 : 0.09) * style_.strings, degree % 2 ? 0.4 : -0.4);
    }
    int before = line.front().degree;
    for (const Note& n : line) {
      double at = bar * BAR + n.at;
      if (sung && style_.flutes > 0) {
        // Twelve half tones, to lift the voice above the strings when the piece lies low.
        int octave = style_.root < 60 ? 12 : 0;
        if (style_.brute)
          track_.add(seconds(at), fiddle(random_, key(n.degree) + octave, seconds(n.length), key(before) + octave), 0.4,
                     0.15);
        else
          track_.add(seconds(at),
                     flute(random_, key(n.degree) + octave, seconds(n.length) * 0.97,
                           std::abs(before - n.degree) == 1 ? key(before) + octave : 0),
                     0.36 * style_.flutes, 0.15);
        if (random_.chance(0.25) && !style_.battle) pluck(at, n.degree + 5, 0.12, 2, 0.5);
      } else {
        sing(at, n);
      }
      // In battle the strings tremble under longer notes: four strokes a beat, growing louder, so
      // a length of 4 gets eight.
      if (style_.battle && n.length >= 2)
        for (int i = 0; i < n.length * 2; i++) pluck(at + i * 0.5, n.degree, 0.16 + 0.01 * i, 0.6, 0.3);
      before = n.degree;
    }
  }

  // The zither carries the tune; long notes are reached by pressing the string.
  void sing(double at, const Note& n) {
    double length = std::min(5.0, seconds(n.length) + 2.2);
    // The string is struck one degree too low and bent up to the note. For key 66 over 64 the
    // slide is 2 half tones; where the scale has a gap it is 3.
    if (n.length >= 3 && random_.chance(0.4)) {
      int below = key(n.degree - 1);
      track_.add(seconds(at), zither(random_, below, length, 0.36, key(n.degree) - below), 0.5, -0.05);
    } else {
      pluck(at, n.degree, 0.5, length, -0.05);
    }
    if (n.length >= 4) pluck(at, n.degree - 5, 0.2, length, -0.2);
  }

  void accompany(int start, int root, bool flowing) {
    const int steps[] = {-5, -2, 0, 3, 5, 3, 0, -2};
    // Flowing plays all eight steps, otherwise every second one: -5, 0, 5, 0. The first note of a
    // bar is never left out, since it carries the harmony.
    for (int i = 0; i < BAR; i += flowing ? 1 : 2) {
      if (i > 0 && random_.chance(0.12)) continue;
      pluck(start + i, root + steps[i], (i == 0 ? 0.34 : 0.17) * (i % 4 ? 0.9 : 1), 3, -0.5 + 0.1 * i);
    }
  }

  // Steps that shake the ground, a gong, and a roll before each new line.
  void stamp(int start, int root) {
    const int bar = start / BAR;
    for (int i : {0, 3, 4}) track_.add(seconds(start + i), drum(random_, i == 3 ? 62 : 46, 1.3), i == 3 ? 0.6 : 1.1);
    // Lines begin at bars 2, 6, 10 and so on, after the opening of `song`. The gong therefore
    // marks the first bar of a line, and the roll fills the second half of its last.
    if (bar % 4 == 2) track_.add(seconds(start), bell(key(root - 10), 6, 1.6), 0.3, -0.3);
    if (bar % 4 == 1)
      for (int i = 0; i < 8; i++)
        track_.add(seconds(start + 4 + i * 0.5), drum(random_, 110, 0.3), 0.2 + 0.05 * i, 0.3);
    for (int i : {0, 2, 3, 6}) pluck(start + i, root - 10 + (i == 6 ? 3 : 0), 0.34, 0.9, -0.3);
    track_.add(seconds(start), pad(key(root - 10), seconds(BAR) + 0.5), 0.24 * style_.strings);
  }

  void drive(int start, int root) {
    if (style_.brute) return stamp(start, root);
    for (int i = 0; i < BAR; i++) {
      pluck(start + i, root - 5 + (i % 4 == 3 ? 3 : 0), i % 4 ? 0.2 : 0.32, 0.7, -0.3);
      // The heavy drum groups the bar as 3 + 3 + 2 against the even beats of the clap.
      bool heavy = i == 0 || i == 3 || i == 6, light = i % 2 == 0;
      if (heavy) track_.add(seconds(start + i), drum(random_, i ? 88 : 66, 0.8), 0.9);
      if (light) track_.add(seconds(start + i), clap(random_, 900), 0.1, 0.5);
      if (i == 7 && random_.chance(0.5)) track_.add(seconds(start + i + 0.5), drum(random_, 120, 0.4), 0.5);
    }
  }

  Track& track_;
  Numbers& random_;
  Style style_;
  double half_;
};

void add(const std::string& name, const Style& style) {
  Entry("sound/bgm/" + name, [=](Track& t) {
    Piece(t, style).play();
    t.echo(style.battle ? 0.45 : 0.75, style.battle ? 1.2 : 1.6);
    t.fade(0, 3);
    // Brings the peak to a known height first, so that the strengths of two pieces can be
    // compared. A strength of 0.2 then gives a level of 0.725; one of 0.1 would give 1.45 and is
    // held at 0.9.
    t.level(1);
    t.level(std::min(0.9, 0.145 / t.strength()));  // all pieces seem equally loud
  });
}

const bool all = [] {
  add("bgm_open", {.root = 62, .tempo = 60, .stanzas = 2});
  add("bgm2", {.form = STREAM, .root = 60, .tempo = 74, .strings = 1.2});
  add("bgm4", {.form = LAMENT, .root = 57, .minor = true, .tempo = 66});
  add("bgm13", {.form = DANCE, .root = 62, .tempo = 104, .flutes = 1.1});
  add("bgm15", {.form = GUSTS, .root = 57, .minor = true, .tempo = 62});
  add("teach", {.root = 67, .tempo = 76, .stanzas = 1});
  add("bgmzf", {.form = BELLS, .root = 55, .tempo = 64, .strings = 1.2});
  add("bgmf", {.root = 57, .minor = true, .tempo = 116, .stanzas = 2, .battle = true});
  add("bossf", {.root = 50, .minor = true, .tempo = 96, .stanzas = 2, .battle = true, .brute = true, .strings = 1.5});
  return true;
}();

}  // namespace
}  // namespace Sound
