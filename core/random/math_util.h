#pragma once
// Random streams: a stream is served by the generator installed in it, else by the default one.
#include <optional>

#include "core/math/vec.h"
#include "core/random/grandom.h"

namespace Tolvaran {

class GMathUtl : public Object {
  GAME_CLASS(GMathUtl)
 public:
  enum class RandomType {
    emNone,
    emRandomGong,
    emEsoterica,
    emWalkTrader,
    emNpcRolepaint,
    emGodWish,
    emJianghu,
    emNpcBiography,
    emTrade,
    emBodyPractice,
    emYoaguai,
    emTianqian,
    emMakeFabao,
    emCuiti,
    emMapExplore,
    emSacrifice,
    emMutation,
    emCount
  };

  static void SetRandomSeed(int seed);                                  // of the default generator
  static void SetRander(RandomType t, OrNull<Dwy::GRandom> generator);  // null empties the stream

  static float Random(RandomType t = {}) { return Random(0.f, 1.f, t); }
  static float Random(float a, float b, RandomType t = {});
  static int Random(int a, int b, RandomType t = {});  // a to b - 1
  static bool RandomChance(int permille, RandomType t = {}) { return Random(0, 1000, t) < permille; }
  // From the second generator, for what must not move the streams.
  static void SetGeneralSeed(int seed);
  static int RandomGeneral(int a, int b);  // a to b - 1
  static bool RandPermillage(int permille);
  static float RandomNormalDistribution(RandomType t = {});
  static float GetNumberInNormalDistribution(float mean, float deviation, RandomType t = {}) {
    return RandomNormalDistribution(t) * deviation + mean;
  }

  // RandomRange calls that name no stream draw from this one, until it is set to {}.
  static void SetDefRt(std::optional<RandomType> t);
  static float RandomRange(float a, float b, RandomType t = {}) { return Random(a, b, redirected(t)); }
  static int RandomRange(int a, int b, RandomType t = {}) { return Random(a, b, redirected(t)); }

  static Vec3 CatmullRomPoint(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);  // between p1 and p2
  static Vec3 RotateAround(Vec3 source, Vec3 point, Vec3 axis, float degrees);

  static int MakeLong(int low, int high) { return int(uint32_t(high) << 16 | (low & 0xFFFF)); }
  static int LowWord(int value) { return value & 0xFFFF; }
  static int HighWord(int value) { return value >> 16 & 0xFFFF; }
  static uint32_t HashString(const Str& text);

 private:
  static RandomType redirected(RandomType t);
};

}  // namespace Tolvaran
