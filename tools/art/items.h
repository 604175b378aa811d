#pragma once
#include "shapes.h"
#include "sheet.h"

// What the pictures of goods share. Each stands on GROUND, about X.
namespace Art::Items {

constexpr double SIZE = 84, X = 42, GROUND = 66;
constexpr Color LINE = 0x2a211c;
constexpr Form SOLID{.line = 1.9, .light = 1, .wobble = 0.4, .grain = 1.6, .ink = LINE};
constexpr Form SHINY{.line = 1.8, .light = 1.9, .wobble = 0.2, .grain = 0.6, .ink = LINE};
constexpr Form SOFT{.line = 1.8, .light = 1, .soft = 1.7, .wobble = 0.7, .ink = LINE};

inline void add(Sheet& s, const std::string& name, std::function<void(Canvas&)> draw) {
  s.add("res/sprs/item/" + name, SIZE, SIZE, {X, GROUND - 14}, [draw](Canvas& c) {
    c.shadow(X + 3, GROUND, 32, 8, 0.36);
    draw(c);
  });
}

}  // namespace Art::Items
