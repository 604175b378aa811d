// Animals: four legs, two legs and wings, or none. Their joints are found from the places of their pictures.
#include "engine/draw/pictures.h"
#include "engine/figures/figure.h"

namespace Tolvaran::Engine {
namespace {

// The values index the bone list in makeSkeleton, where they also serve as parents, and they name
// the bones of tracks and parts. A new bone needs the same place in both lists, or pictures and
// swings go to the wrong joint.
enum Bone { Root, Body, Head, Tail, NearFore, FarFore, NearHind, FarHind, Wing };

// Where a picture lies, in cells from the ground below the animal.
Rect placeOf(const std::string& picture) {
  const Sprite* sprite = Pictures::find(picture);
  // Without a picture the result is an empty rectangle 0.3 cells up. Its edges and its centre
  // coincide there, so a joint taken from it still lies above the ground.
  if (!sprite) return {0, 0.3f, 0, 0};
  // Pixels become cells: at 100 pixels per unit, a picture 60 wide with its pivot at x 30 reaches
  // from -0.3 to 0.3.
  float unit = 1 / sprite->pixelsPerUnit();
  return {-sprite->pivot().x * unit, -sprite->pivot().y * unit, sprite->rect().width * unit,
          sprite->rect().height * unit};
}

// Gives each bone three joints, for front, back and side in this order, measured on the pictures.
// y grows upwards here, so bottom(), which is y plus height, is the upper edge of a picture.
Skeleton makeSkeleton(const std::string& start) {
  const Rect body = placeOf(start + "body_s"), tail = placeOf(start + "tail_s"), wing = placeOf(start + "wing_s");
  // Figure::animal picks the parts by the same test. Both must agree, or legs would turn about
  // joints measured on other pictures.
  const bool bird = Pictures::exists(start + "wing_s");
  const float back = placeOf(start + "body_f").bottom();  // the side shows the neck as well
  auto everywhere = [](Vec2 v) { return std::array<Vec2, 3>{v, v, v}; };
  // Legs turn about their upper ends, heads about the end next to the body.
  auto hip = [&](const char* side, const char* front, float outwards) {
    // The sign of outwards puts the leg left or right of the middle: a centre at 0.1 gives x -0.1
    // for the right leg and 0.1 for the left. The front joint serves the back view too.
    const Rect s = placeOf(start + side), f = placeOf(start + front);
    Vec2 seenFromFront{(f.x + f.width / 2) * outwards, f.bottom() - 0.04f};
    return std::array<Vec2, 3>{seenFromFront, seenFromFront, Vec2{s.x + s.width / 2, s.bottom() - 0.04f}};
  };
  auto neck = [&] {
    std::array<Vec2, 3> joint;
    // i is the facing. From the side the neck lies a fifth in from the left edge, so a head from x
    // 0.2 to 0.7 turns about 0.3; from front and back it lies in the middle.
    for (size_t i = 0; i < 3; i++) {
      const Rect r = placeOf(start + "head" + (i == 0 ? "_f" : i == 1 ? "_b" : "_s"));
      joint[i] = {i == 2 ? r.x + r.width * 0.2f : r.x + r.width / 2, r.y + r.height * 0.2f};
    }
    return joint;
  }();
  const char *fore = bird ? "leg" : "foreleg_s", *hind = bird ? "leg" : "hindleg_s", *front = bird ? "leg" : "leg_f";
  const Vec2 middle = body.center();
  auto point = [&](const char* name, int bone, std::array<Vec2, 3> at) { return Skeleton::Point{name, bone, at}; };
  // The lower of the two tops, as a neck in the side picture would lift the back: 0.9 from the
  // side and 0.6 from the front give 0.6.
  const float spine = std::min(back, body.bottom());
  // The points for hands and held things use this place at the head, so code that asks for a hand
  // by its human name finds one on an animal as well.
  std::array<Vec2, 3> muzzle = neck;
  for (Vec2& at : muzzle) at.y += 0.12f;
  return Skeleton(
      {{"Bip001", -1, everywhere(middle)},
       {"Bip001 Spine", Root, everywhere(middle)},
       {"Bip001 Head", Body, neck},
       {"Bip001 Tail", Body, everywhere({tail.right(), tail.bottom() - tail.height * 0.3f})},
       {"Bip001 R UpperArm", Root, hip(fore, front, -1), -1},
       {"Bip001 L UpperArm", Root, hip(fore, front, 1), 1},
       {"Bip001 R Thigh", Root, hip(hind, front, -1), -1},
       {"Bip001 L Thigh", Root, hip(hind, front, 1), 1},
       {"Wing", Body, everywhere({wing.right(), wing.y + wing.height * 0.4f})}},
      {point("Bip001", Root, {{{0, middle.y}, {0, middle.y}, middle}}),
       point("Bip001 Spine", Body, {{{0, spine}, {0, spine}, {middle.x, spine}}}), point("Bip001 Head", Head, muzzle),
       point("Bip001 R Hand", Head, muzzle), point("Bip001 L Hand", Head, muzzle), point("Bip001 Prop1", Head, muzzle),
       point("Dummy001", Root, everywhere({0, 0})), point("NpcRoot", Root, everywhere({0, 0})),
       point("RotHandle", Root, everywhere({0, 0}))});
}

// One list for all kinds. Idle stands first because Motions::find falls back to the first entry.
// Tracks of one motion may differ in length: in Run the legs swing once while the root, with four
// values, bounces twice.
const Motions& motions() {
  using enum Channel;
  // A looping track runs from its last value back to the first. One that plays once stays on its
  // last: after 0.7 seconds Die leaves the root at a spread of 176.
  constexpr bool loops = true, once = false;
  static const Motions motions({
      {"Idle",
       2.8f,
       loops,
       {{Head, Rise, {0, -0.01f}}, {Tail, Swing, {-6, 8, -4, 10}}, {Body, Rise, {0, 0.006f}}, {Wing, Swing, {0, 2}}}},
      {"Run",
       0.55f,
       loops,
       {{NearFore, Swing, {36, -34}},
        {FarFore, Swing, {-30, 34}},
        {NearHind, Swing, {-34, 34}},
        {FarHind, Swing, {32, -30}},
        {Root, Rise, {0.03f, 0, 0.03f, 0}},
        {Root, Swing, {2, -2}},
        {Head, Rise, {0, 0.015f}},
        {Tail, Swing, {10, -4}}}},
      // At a gallop both legs of a pair go together, in long leaps.
      {"Gallop",
       0.8f,
       loops,
       {{NearFore, Swing, {62, -48}},
        {FarFore, Swing, {52, -54}},
        {NearHind, Swing, {-54, 46}},
        {FarHind, Swing, {-46, 52}},
        {Root, Rise, {0.14f, 0}},
        {Root, Swing, {9, -9}},
        {Head, Swing, {-8, 6}},
        {Tail, Swing, {26, -6}}}},
      {"Eat",
       1.6f,
       loops,
       {{Head, Swing, {-52, -46}}, {Head, Rise, {-0.1f, -0.08f}}, {Head, Shift, {0.04f}}, {Tail, Swing, {-4, 10}}}},
      {"Sleep",
       3.4f,
       loops,
       {{Root, Rise, {-0.16f}},
        {Body, Rise, {0, 0.012f}},
        {Head, Rise, {-0.12f, -0.11f}},
        {Head, Swing, {-14}},
        {NearFore, Swing, {72}},
        {FarFore, Swing, {66}},
        {NearHind, Swing, {62}},
        {FarHind, Swing, {56}},
        {Tail, Swing, {34}}}},
      {"Fight",
       0.6f,
       loops,
       {{Root, Shift, {-0.06f, 0.16f, 0}},
        {Root, Swing, {10, -6, 0}},
        {Head, Swing, {14, -26, 0}},
        {NearFore, Swing, {10, 64, 0}},
        {FarFore, Swing, {4, 54, 0}},
        {Wing, Swing, {-40, 20, 0}}}},
      // On its hind legs, pawing the air
      {"Rear",
       1.5f,
       loops,
       {{Root, Swing, {26, 32}},
        {Root, Rise, {0.15f, 0.18f}},
        {NearHind, Swing, {-26, -32}},
        {FarHind, Swing, {-22, -28}},
        {NearFore, Swing, {6, 44}},
        {FarFore, Swing, {44, 6}},
        {Head, Swing, {-10, -16}},
        {Tail, Swing, {-14, 6}},
        {Wing, Swing, {-40, 20}}}},
      {"Squat",
       2.2f,
       loops,
       {{Root, Swing, {15, 17}},
        {Root, Rise, {-0.05f}},
        {NearHind, Swing, {34}},
        {FarHind, Swing, {28}},
        {NearFore, Swing, {-15, -17}},
        {FarFore, Swing, {-13, -15}},
        {Tail, Swing, {-26, -20}}}},
      // In small leaps on the spot, with a wagging tail
      {"Frolic",
       0.9f,
       loops,
       {{Root, Rise, {0, 0.1f, 0, 0.05f}},
        {Root, Swing, {-9, 5, -9, 8}},
        {Head, Swing, {-14, 12}},
        {NearFore, Swing, {24, -10, 12, -8}},
        {FarFore, Swing, {12, -8, 24, -10}},
        {NearHind, Swing, {-12, 14}},
        {FarHind, Swing, {-8, 18}},
        {Tail, Swing, {-32, 34, -30, 32}},
        {Wing, Swing, {-24, 16}}}},
      {"Hit", 0.4f, once, {{Root, Shift, {0, -0.08f, 0}}, {Head, Swing, {0, 24, 0}}, {Root, Swing, {0, 6, 0}}}},
      {"Fly",
       0.5f,
       loops,
       {{Root, Rise, {0, 0.06f}}, {Wing, Swing, {-70, 40}}, {NearFore, Swing, {-60}}, {NearHind, Swing, {-60}}}},
      // On its back, with its legs in the air.
      {"Die",
       0.7f,
       once,
       {{Root, Spread, {0, 70, 172, 176}}, {Root, Rise, {0, 0.1f, -0.08f, -0.12f}}, {Head, Swing, {0, 20}}}},
  });
  return motions;
}

}  // namespace

Figure Figure::animal(std::string_view kind, Color32 color) {
  // Kept by kind and not freed, since each figure holds a pointer to its skeleton.
  static auto& skeletons = *new std::unordered_map<std::string, std::unique_ptr<Skeleton>>;
  std::string name(kind);
  // The name is replaced before the lookup below, so unknown kinds share the wolf's skeleton and
  // add no entry of their own.
  if (!Pictures::exists("animal/" + name + "_body_s")) name = "wolf";
  const std::string start = "animal/" + name + "_";
  std::unique_ptr<Skeleton>& skeleton = skeletons[name];
  if (!skeleton) skeleton = std::make_unique<Skeleton>(makeSkeleton(start));

  Figure figure(*skeleton, motions());
  const Color32 shaded = Color(color) * Color(0.78f, 0.78f, 0.8f);
  auto add = [&](const char* slot, const std::string& part, int bone, std::array<FigurePart::View, 3> views,
                 Color32 dye) {
    figure.set({slot, start + part, bone, views, dye});
  };
  constexpr FigurePart::View unseen;
  if (Pictures::exists(start + "wing_s")) {
    add("near leg", "leg", NearFore, {{{10, true}, {10, true}, {12}}}, color);
    add("far leg", "leg", FarHind, {{{10}, {10}, {8, false, {0.05f, 0.02f}}}}, color);
    add("wing", "wing", Wing, {unseen, unseen, {40}}, color);
    // The wings seen from front and back hang on the body, so they don't follow the swing of the
    // Wing bone.
    if (Pictures::exists(start + "wings_f")) add("wings", "wings", Body, {{{15}, {15}, unseen}}, color);
  } else {
    // From the side four legs are drawn on four bones, from front and back only two, on the fore
    // bones. A kind without leg pictures needs no case here, as rebuild skips what it can't find.
    add("near fore", "foreleg", NearFore, {unseen, unseen, {14}}, color);
    add("far fore", "foreleg", FarFore, {unseen, unseen, {8, false, {0.07f, 0.03f}}}, shaded);
    add("near hind", "hindleg", NearHind, {unseen, unseen, {14}}, color);
    add("far hind", "hindleg", FarHind, {unseen, unseen, {8, false, {0.08f, 0.03f}}}, shaded);
    add("right leg", "leg", NearFore, {{{10, true}, {10, true}, unseen}}, color);
    add("left leg", "leg", FarFore, {{{10}, {10}, unseen}}, color);
  }
  add("tail", "tail", Tail, {{unseen, {36}, {16}}}, color);
  add("body", "body", Body, {{{20}, {20}, {20}}}, color);
  // Seen from behind, the head is on the far side.
  add("head", "head", Head, {{{30}, {18}, {30}}}, color);
  // Parts of great beasts that can be lost, and are therefore drawn separately
  for (const char* limb : {"horn", "crest", "eye"})
    if (Pictures::exists(start + limb + "_s")) add(limb, limb, Head, {{{31}, {19}, {31}}}, color);
  return figure;
}

}  // namespace Tolvaran::Engine
