#pragma once
#include "shapes.h"
#include "sheet.h"

// The frame and the colours of all parts of people. Those of a facing share one pivot, the ground between the feet:
// drawn at the same place they make a standing figure. Skin, hair and cloth are pale, to be multiplied with their
// colours; "_trim" is the cloth's second colour.
namespace Art::People {

constexpr double W = 130, H = 180, X = 65, GROUND = 164;
constexpr double HIP = GROUND - 42, SHOULDER = GROUND - 72, HEAD = GROUND - 98;  // HEAD: the middle of the face
constexpr Color CLOTH = 0xe6e6ea, TRIM = 0xf4f4f6, SKIN = 0xfff6ee, LINE = 0x2a2226, STRANDS = 0xb2b2bc;
constexpr Form CLOTHING{.line = 1.8, .light = 0.95, .soft = 1.2, .wobble = 0.4, .ink = LINE};
constexpr Form FLESH{.line = 1.6, .light = 0.5, .wobble = 0.2, .grain = 0.2, .ink = 0x5a342a};
constexpr Form HAIR{.line = 1.6, .light = 1.1, .soft = 1.2, .wobble = 0.3, .grain = 0.6, .ink = 0x18141a};

enum Facing { FRONT, BACK, SIDE };  // towards us, away, to the right
constexpr std::pair<Facing, const char*> FACINGS[] = {{FRONT, "_f"}, {BACK, "_b"}, {SIDE, "_s"}};

constexpr double trunkWidth(Facing facing) { return facing == SIDE ? 12 : 17; }  // half of it

// Whatever is worn on the body has its shape.
inline void trunk(Canvas& c, Facing facing) {
  const double w = trunkWidth(facing);
  c.smooth({{X - w * 0.55, SHOULDER - 5},
            {X + w * 0.55, SHOULDER - 5},
            {X + w, SHOULDER + 3},
            {X + w * 0.95, HIP - 12},
            {X + w * 0.92, HIP + 4},
            {X - w * 0.92, HIP + 4},
            {X - w * 0.95, HIP - 12},
            {X - w, SHOULDER + 3}})
      .form(CLOTH, CLOTHING);
}

inline void add(Sheet& s, const std::string& name, std::function<void(Canvas&)> draw) {
  s.add("npc/" + name, W, H, {X, GROUND}, std::move(draw));
}

}  // namespace Art::People
