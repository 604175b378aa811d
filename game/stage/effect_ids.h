#pragma once
// Effects of Settings/Display that the code names.
// A feature with a folder of its own adds its ids to this namespace in a header there.

namespace Tolvaran::EffectId {

constexpr int Harvest = 40;
constexpr int PuppetRises = 49;
constexpr int Burst = 51;
constexpr int TreasureStrikes = 10000;
constexpr int Sparks = 10001;
constexpr int AscensionLight = 10004;
constexpr int MagicSucceeds = 10005;
constexpr int MagicFails = 10006;
constexpr int PillarOfLight = 90015;
constexpr int GoldenCoreGlow = 90025;
constexpr int RipeCoreGlow = 90026;
constexpr int MethodGlow = 90030;
constexpr int WaterRipple = 100001;
constexpr int Footprint = 100002;
constexpr int Arrival = 100003;
constexpr int TreasureChooses = 100004;
constexpr int Festive = 100005;
constexpr int FengshuiBegins = 100006;
constexpr int FengshuiEnds = 100007;

}  // namespace Tolvaran::EffectId
