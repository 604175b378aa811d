/*
 * Hands out random numbers from one shared set of streams, and offers some curve, rotation and
 * hash functions. Random() uses the generator installed for the stream, or else the usual one;
 * RandomGeneral() has its own, so it moves neither. StreamsKept exchanges the whole set, redirect
 * included, and puts it back when it ends.
 */
#include "core/random/math_util.h"

#include <numbers>

#include "core/random/general_random.h"
#include "core/random/streams_kept.h"
#include "core/text/unicode.h"
#include "core/time/machine.h"

namespace Tolvaran {
namespace {

using RandomType = GMathUtl::RandomType;

struct Streams {
  std::array<Ref<Dwy::GRandom>, size_t(RandomType::emCount)> generators;
  SeededRandom usual = SeededRandom::fromClock();
  SeededRandom general = SeededRandom::fromClock();
  std::optional<RandomType> redirect;
};
Streams& streams() {
  static Streams s;
  return s;
}

}  // namespace

SeededRandom SeededRandom::fromClock() { return SeededRandom(Machine::chance()); }

struct StreamsKept::Kept {
  Streams own;
};
// The new set has fresh seeds, no installed generators and no redirect.
StreamsKept::StreamsKept() : kept_(new Kept{std::exchange(streams(), Streams{})}) {}
StreamsKept::~StreamsKept() { streams() = std::move(kept_->own); }
bool isSeeded(RandomType t) { return streams().generators.at(size_t(t)) != nullptr; }

void GMathUtl::SetRandomSeed(int seed) { streams().usual = SeededRandom(uint32_t(seed)); }
void GMathUtl::SetRander(RandomType t, Dwy::GRandom* generator) { streams().generators.at(size_t(t)) = generator; }
void GMathUtl::SetDefRt(std::optional<RandomType> t) { streams().redirect = t; }

RandomType GMathUtl::redirected(RandomType t) { return t == RandomType::emNone ? streams().redirect.value_or(t) : t; }

float GMathUtl::Random(float a, float b, RandomType t) {
  if (auto& generator = streams().generators.at(size_t(t))) return generator->RandRange(a, b);
  return a + (b - a) * streams().usual.below1();
}

int GMathUtl::Random(int a, int b, RandomType t) {
  auto& generator = streams().generators.at(size_t(t));
  // GRandom can give its upper bound, hence b - 1: 3 and 7 give 3 to 6. For equal bounds that
  // would fall below a, so range() answers with a, without a step.
  if (generator && b != a) return generator->RandRange(a, b - 1);
  return streams().usual.range(a, b);
}

void GMathUtl::SetGeneralSeed(int seed) { streams().general = SeededRandom(uint32_t(seed)); }
int GMathUtl::RandomGeneral(int a, int b) { return streams().general.range(a, b); }
bool GMathUtl::RandPermillage(int permille) { return permille >= RandomGeneral(0, 1000); }

float GMathUtl::RandomNormalDistribution(RandomType t) {
  for (;;) {
    float u = Random(-1.f, 1.f, t), v = Random(-1.f, 1.f, t);
    float s = u * u + v * v;
    // The polar method: points outside the unit circle are drawn again, and so is 0, whose
    // logarithm is infinite. The number of draws therefore varies.
    if (s > 0 && s < 1) return u * std::sqrt(-2 * std::log(s) / s);
  }
}

Vec3 GMathUtl::CatmullRomPoint(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
  Vec3 linear = p2 - p0;
  Vec3 square = p0 * 2 - p1 * 5 + p2 * 4 - p3;
  Vec3 cubic = p1 * 3 - p0 - p2 * 3 + p3;
  // Gives p1 at t = 0 and p2 at t = 1.
  return (p1 * 2 + linear * t + square * (t * t) + cubic * (t * t * t)) * 0.5f;
}

Vec3 GMathUtl::RotateAround(Vec3 source, Vec3 point, Vec3 axis, float degrees) {
  float angle = degrees * std::numbers::pi_v<float> / 180;
  float c = std::cos(angle), s = std::sin(angle);
  Vec3 arm = source - point, n = axis.normalized();
  // Rodrigues' formula, which needs an axis of length 1.
  return point + arm * c + n.cross(arm) * s + n * (n.dot(arm) * (1 - c));
}

uint32_t GMathUtl::HashString(const Str& text) {
  uint32_t hash = 0;
  // Wraps at 32 bits and counts UTF-16 units: "ab" gives 97 * 13131 + 98 = 1273805, an empty text
  // 0.
  for (char16_t unit : toUtf16(text)) hash = hash * 13131 + unit;
  return hash;
}

}  // namespace Tolvaran

#include "core/random/math_util.inc"
