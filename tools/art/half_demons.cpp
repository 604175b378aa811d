// What a half-demon keeps of the animal that it was: "npc/ANIMAL_ears" on the head and "npc/ANIMAL_tail" behind the
// body, or its whole head, "npc/ANIMAL_head". Frame, pivot and facings are those of the parts in people.cpp.
#include "beasts.h"
#include "people.h"

namespace Art::People {

namespace {

constexpr double CROWN = GROUND - 118;
constexpr Color PINK = 0xf0b0a8;
const Form FUR{.line = 1.6, .light = 0.8, .wobble = 0.3, .ink = 0x2a2226};

// Drawn for one side, at x; `out` is -1 on the left and 1 on the right.
using Mark = std::function<void(Canvas& c, double x, double out)>;

// The base is 14 wide, and lean moves the tip outwards. For the wolf, with 16 and 3, the tip is at
// CROWN - 16, 3 further out, and the pink ends at half that height. The result holds copies of the
// arguments, as it is called after this function has returned.
Mark pointedEar(Color fur, double height, double lean) {
  return [=](Canvas& c, double x, double out) {
    c.move(x - 7, CROWN + 6).line(x + out * lean, CROWN - height).line(x + 7, CROWN + 6).close().form(fur, FUR);
    c.move(x - 3, CROWN + 4).line(x + out * lean * 0.7, CROWN - height / 2).line(x + 3, CROWN + 4).close().fill(PINK);
  };
}

// Both circles are the same on either side, so the direction is not used.
Mark roundEar(Color outer, Color inner) {
  return [=](Canvas& c, double x, double) {
    c.circle(x, CROWN, 8).form(outer, FUR);
    c.circle(x, CROWN, 3.6).fill(inner);
  };
}

// The ear stands 3 further in than x: in front, where x is 13 from the middle, it is centred 10
// from it.
void longEar(Canvas& c, double x, double out) {
  c.ellipse(x - out * 3, CROWN - 14, 6, 20).form(0xf4eee4, FUR);
  c.ellipse(x - out * 3, CROWN - 13, 2.6, 14).fill(PINK);
}

void horns(Canvas& c, double x, double out) {
  c.move(x, CROWN + 6)
      .curve(x + out * 16, CROWN + 6, x + out * 18, CROWN - 8, x + out * 8, CROWN - 16)
      .stroke(FUR.ink, 8)
      .stroke(0xe8dcc0, 5);
}

// This is called once for each side. The outer lobes move in by 8, from 13 to 5 beside the middle
// in front, while the middle lobe is drawn at X both times and ends up on top.
void comb(Canvas& c, double x, double out) {
  c.ellipse(x - out * 8, CROWN - 6, 5, 8).form(0xd0382c, FUR);
  c.ellipse(X, CROWN - 10, 5, 10).form(0xd0382c, FUR);
}

Mark tuft(Color fur, double radius) {
  return [=](Canvas& c, double x, double out) { c.circle(x + out * 4, HIP + 4, radius).form(fur, FUR); };
}

// rise is how far the tip ends above HIP: 0 leaves it level, 26 lifts the chicken's well up. The
// wider dark stroke below leaves a rim of 1.5.
Mark longTail(Color color, double width, double rise) {
  return [=](Canvas& c, double x, double out) {
    c.move(x, HIP + 2)
        .curve(x + out * 14, HIP + 24, x + out * 30, HIP + 18, x + out * 28, HIP - rise)
        .stroke(FUR.ink, width + 3)
        .stroke(color, width);
  };
}

void shell(Canvas& c, double x, double out) {
  // The comparison is exact and works because the caller passes X itself from behind. Otherwise x
  // is X - 12 and out is -1, which puts the shell at X - 6.
  double middle = x == X ? X : x - out * 6;
  c.ellipse(middle, HIP - 10, 22, 26).form(0x5c6a48, FUR);
  c.ellipse(middle, HIP - 10, 11, 14).stroke(0x9aa870, 1.8);
}

const Subject halfDemons("people", [](Sheet& s) {
  struct Kind {
    std::string name;
    // An empty Mark means that there is no such picture, as with the frog's tail and the turtle's
    // ears; the head is drawn for every kind.
    Mark ear, tail;
  };
  const Kind kinds[] = {
      {"rabbit", longEar, tuft(0xf4eee4, 8)},
      {"boar", pointedEar(0x6a5648, 8, 12), longTail(0x6a5648, 3, 0)},
      {"wolf", pointedEar(0x868c94, 16, 3), longTail(0x868c94, 11, 6)},
      {"chicken", comb, longTail(0xd88a48, 9, 26)},
      {"bear", roundEar(0x6a4a32, 0xb08a64), tuft(0x6a4a32, 6)},
      {"frog", roundEar(0x8cc060, 0x241a1c), {}},
      {"snake", pointedEar(0x5a8a4a, 2, 14), longTail(0x5a8a4a, 8, 16)},
      {"cat", pointedEar(0xe0a860, 12, 3), longTail(0xe0a860, 6, 20)},
      {"tiger", roundEar(0xe89a3c, 0xfaf0e0), longTail(0xe89a3c, 8, 14)},
      {"ox", horns, longTail(0x7a5a44, 4, 0)},
      {"vorrel", pointedEar(0x7c7290, 22, 5), longTail(0x7c7290, 13, 16)},
      {"turtle", {}, shell},
  };
  for (auto& kind : kinds)
    for (std::string facing : {"_f", "_b", "_s"}) {
      // This name hides People::add, which is why the call inside is qualified.
      auto add = [&](const char* part, std::function<void(Canvas&)> draw) {
        People::add(s, kind.name + part + facing, std::move(draw));
      };
      // The ear is copied into the lambda, as the table of kinds is gone once this function
      // returns. From the side the ears stand closer together, 6 from the middle instead of 13.
      if (kind.ear)
        add("_ears", [ear = kind.ear, apart = facing == "_s" ? 6 : 13](Canvas& c) {
          for (double out : {1.0, -1.0}) ear(c, X + out * apart, out);
        });
      // The second character of the suffix, 'f', 'b' or 's', tells beastHead() the facing.
      add("_head", [name = kind.name, side = facing[1]](Canvas& c) {
        // The neck comes first, so that the head overlaps its upper end.
        c.rect(X - 5, HEAD + 12, 10, 14).form(0xb0a090, FUR);
        beastHead(c, name, side, X + (side == 's' ? 1 : 0), HEAD + 1, side == 's' ? 21 : 23);
      });
      // The tail always swings to the left, which is behind the body from the side. It starts at
      // the middle from behind and at X - 12 otherwise.
      if (kind.tail) add("_tail", [tail = kind.tail, x = facing == "_b" ? X : X - 12](Canvas& c) { tail(c, x, -1); });
    }
});

}  // namespace
}  // namespace Art::People
