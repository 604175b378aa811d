// The human body: its bones, its parts and what it can do.
#include "engine/assets/loose_assets.h"
#include "engine/draw/pictures.h"
#include "engine/figures/figure.h"

namespace Tolvaran::Engine {
namespace {

// The values are places in the bone list of Skeleton::human, and parents, tracks and parts refer
// to them. Keep both in the same order. Tool and OffTool are the rows named after the right and
// left hand.
enum Bone { Root, Spine, Head, RightArm, LeftArm, RightLeg, LeftLeg, Skirt, Tool, OffTool };
// In cells above the feet. Figure::stand scales the head about the same height of 0.80, so the two
// must change together.
constexpr Vec2 hip{0, 0.42f}, neck{0, 0.80f};

// The figure's right arm is on the left of the picture when it looks at us.
constexpr std::array<Vec2, 3> everywhere(Vec2 v) { return {v, v, v}; }
constexpr std::array<Vec2, 3> paired(float x, float y, float sideX) { return {Vec2{-x, y}, {x, y}, {sideX, y}}; }

}  // namespace

// There is one human skeleton, and rebuild recognises a person by its address. A copy would lose
// the scaling of the head and the trims left out of the rim.
const Skeleton& Skeleton::human() {
  // The first list holds the bones, each with its parent and its joints by facing; the second
  // holds named points and the bone that carries each. The tool bones hang from the arms, so a
  // tool follows its arm and can turn by itself as well. Both Prop points lie where the hands are.
  static const Skeleton skeleton(
      {
          {"Bip001", -1, everywhere(hip)},
          {"Bip001 Spine", Root, everywhere({0, 0.46f})},
          {"Bip001 Head", Spine, everywhere(neck)},
          {"Bip001 R UpperArm", Spine, paired(0.15f, 0.71f, 0), -1},
          {"Bip001 L UpperArm", Spine, paired(-0.15f, 0.71f, 0), 1},
          {"Bip001 R Thigh", Root, paired(0.07f, 0.34f, 0), -1},
          {"Bip001 L Thigh", Root, paired(-0.07f, 0.34f, 0), 1},
          {"Skirt", Root, everywhere({0, 0.48f})},
          {"Bip001 R Hand", RightArm, paired(0.21f, 0.36f, 0.06f), -1, true},
          {"Bip001 L Hand", LeftArm, paired(-0.21f, 0.36f, 0.06f), 1, true},
      },
      {
          {"Bip001", Root, everywhere(hip)},
          {"Bip001 Spine", Spine, everywhere({0, 0.60f})},
          {"Bip001 Head", Head, everywhere({0, 0.98f})},
          {"Bip001 R Hand", RightArm, paired(0.21f, 0.36f, 0.06f)},
          {"Bip001 L Hand", LeftArm, paired(-0.21f, 0.36f, 0.06f)},
          {"Bip001 Prop1", RightArm, paired(0.21f, 0.36f, 0.06f)},
          {"Bip001 Prop2", LeftArm, paired(-0.21f, 0.36f, 0.06f)},
          {"Bip001 R Calf", RightLeg, paired(0.07f, 0.12f, 0)},
          {"Bip001 L Calf", LeftLeg, paired(-0.07f, 0.12f, 0)},
          {"Dummy001", Root, everywhere({0, 0})},
          {"point weapon1", Spine, {Vec2{-0.12f, 0.66f}, {0.12f, 0.66f}, {-0.16f, 0.64f}}},
          {"point weapon2", Spine, {Vec2{0.12f, 0.66f}, {-0.12f, 0.66f}, {-0.16f, 0.60f}}},
          {"point weapon3", Spine, everywhere({0, 0.70f})},
          {"point eyes", Head, everywhere({0, 0.98f})},
          {"Bone013", Spine, everywhere({0, 0.72f})},
          {"NpcRoot", Root, everywhere({0, 0})},
          {"RotHandle", Root, everywhere({0, 0})},
      });
  return skeleton;
}

// Idle comes first, as Motions::find ends with the first entry when no name fits. A name with @F
// falls back to the one without it, so only motions that differ for ladies need a second entry.
const Motions& Motions::human() {
  using enum Channel;
  // A sitting motion makes Figure::shows drop the legs and the skirt and show the sitting picture
  // instead. Ride is not marked as one, so its rider keeps the legs that the tracks bend.
  constexpr bool loops = true, once = false, sitting = true;
  using Tracks = std::vector<Motion::Track>;
  // The arms of most work: the tool goes up behind the shoulder and down to the ground.
  auto strike = [](float up, float down, float lean) -> Tracks {
    // Chop passes 150, 46 and 14, so the right arm goes through 46, 150, 160, 46. As the motion
    // loops, the way from the last value to the first is a rest at the bottom, a quarter of the
    // whole. The left arm follows with 70 percent of the swing, and the body leans down at the
    // ends and up in between.
    return {{RightArm, Swing, {down, up, up + 10, down}},
            {LeftArm, Swing, {down * 0.7f, up * 0.7f, up * 0.7f, down * 0.7f}},
            {Spine, Swing, {-lean, 4, 6, -lean}},
            {Spine, Rise, {-0.02f, 0.01f, 0.01f, -0.02f}},
            {RightArm, Spread, {4, 24, 26, 4}},
            {Tool, Swing, {70, 20, 0, 80}},
            {Tool, Spread, {40, 10, 0, 50}}};
  };
  // The root sinks by 0.19 and takes body, head and arms with it. There are no tracks for the
  // legs, because they are hidden while sitting, and the sitting picture stays on the ground.
  const Tracks seated = {{Root, Rise, {-0.19f}},
                         {RightArm, Swing, {34}},
                         {LeftArm, Swing, {34}},
                         {RightArm, Spread, {8}},
                         {LeftArm, Spread, {8}}};
  // Lays tracks over others: one for the same bone and channel replaces the old one, the rest
  // stay. In SitEat the right arm takes its swing and spread from eating, while the left arm keeps
  // the 34 and 8 of seated. tracks comes by value, so seated itself is unchanged for the next
  // motion.
  auto with = [](Tracks tracks, const Tracks& more) {
    for (const Motion::Track& t : more) {
      std::erase_if(tracks, [&](const Motion::Track& o) { return o.bone == t.bone && o.channel == t.channel; });
      tracks.push_back(t);
    }
    return tracks;
  };
  // Four values in a loop make four equal phases: the hand goes up to 128, stays there, goes down
  // and rests at 20. In the 2.4 seconds of Eat each takes 0.6.
  const Tracks eating = {{RightArm, Swing, {20, 128, 128, 20}},
                         {RightArm, Spread, {4, -16, -16, 4}},
                         {Head, Rise, {0, -0.01f, -0.01f, 0}}};

  // Names are more than labels: walks, lies and idles in Motion test them. A figure limps only in
  // Carry and in motions whose names start with Run, so a new gait needs such a name.
  static const Motions motions({
      {"Idle",
       3.2f,
       loops,
       {{Spine, Rise, {0, 0.012f}},
        {RightArm, Swing, {4, 8}},
        {LeftArm, Swing, {4, 8}},
        {RightArm, Spread, {2, 5}},
        {LeftArm, Spread, {2, 5}},
        {Head, Rise, {0, -0.004f}}}},
      {"Run",
       0.66f,
       loops,
       {{RightArm, Swing, {42, -34}},
        {LeftArm, Swing, {-34, 42}},
        {RightLeg, Swing, {-34, 34}},
        {LeftLeg, Swing, {34, -34}},
        {RightArm, Spread, {4, 10}},
        {LeftArm, Spread, {10, 4}},
        {Root, Rise, {0.035f, 0, 0.035f, 0}},
        {Spine, Swing, {-5}},
        {Skirt, Swing, {4, -4}},
        {Spine, Spread, {1.6f, -1.6f}},
        {Head, Spread, {-1.2f, 1.2f}}}},
      // Ladies take shorter steps, and keep their hands before them.
      {"Idle@F",
       3.6f,
       loops,
       {{Spine, Rise, {0, 0.012f}},
        {RightArm, Swing, {40, 44}},
        {LeftArm, Swing, {40, 44}},
        {RightArm, Spread, {-20, -18}},
        {LeftArm, Spread, {-20, -18}},
        {Head, Spread, {-2, 2}}}},
      {"Run@F",
       0.66f,
       loops,
       {{RightArm, Swing, {30, -16}},
        {LeftArm, Swing, {-16, 30}},
        {RightLeg, Swing, {-25, 25}},
        {LeftLeg, Swing, {25, -25}},
        {RightArm, Spread, {-6, 14}},
        {LeftArm, Spread, {14, -6}},
        {Root, Rise, {0.02f, 0, 0.02f, 0}},
        {Skirt, Swing, {7, -7}},
        {Skirt, Spread, {2.5f, -2.5f}},
        {Spine, Spread, {-2.6f, 2.6f}},
        {Head, Spread, {2.2f, -2.2f}}}},
      {"Talk@F",
       2.2f,
       loops,
       {{RightArm, Swing, {112, 120, 60, 116}},
        {RightArm, Spread, {-18, -16, 12, -18}},
        {LeftArm, Swing, {36, 40}},
        {LeftArm, Spread, {-18}},
        {Head, Spread, {-4, 3, 0, -4}}}},
      {"Carry",
       0.8f,
       loops,
       {{RightArm, Swing, {78, 82}},
        {LeftArm, Swing, {82, 78}},
        {RightLeg, Swing, {-28, 28}},
        {LeftLeg, Swing, {28, -28}},
        {Root, Rise, {0.02f, 0, 0.02f, 0}},
        {Spine, Swing, {6}}}},
      // The dead and what has no will of its own hop along with their arms stretched out.
      {"Stiff",
       0.7f,
       loops,
       {{RightArm, Swing, {88, 84}}, {LeftArm, Swing, {84, 88}}, {Root, Rise, {0, 0.11f}}, {Spine, Swing, {3, -3}}}},
      {"Sneak",
       0.9f,
       loops,
       {{RightArm, Swing, {36, 52}},
        {LeftArm, Swing, {52, 36}},
        {RightLeg, Swing, {-22, 26}},
        {LeftLeg, Swing, {26, -22}},
        {Root, Rise, {-0.06f, -0.03f, -0.06f, -0.03f}},
        {Spine, Swing, {-16}}}},
      // On to the back of a beast
      {"Mount",
       0.5f,
       once,
       {{Root, Rise, {-0.1f, 0.35f, 0.12f, 0}},
        {RightLeg, Swing, {0, 60, 56, 50}},
        {LeftLeg, Swing, {0, -30, 20, 50}},
        {RightArm, Swing, {20, 120, 70, 48}},
        {LeftArm, Swing, {20, 70, 60, 48}}}},
      {"Vault",
       0.6f,
       once,
       {{Root, Rise, {-0.12f, 0.5f, 0.2f, 0}},
        {Root, Spread, {0, 40, -10, 0}},
        {RightLeg, Swing, {0, 70, 60, 50}},
        {LeftLeg, Swing, {0, 70, 60, 50}},
        {RightArm, Spread, {10, 90, 30, 8}},
        {LeftArm, Spread, {10, 90, 30, 8}}}},
      {"Sit", 4, loops, with(seated, {{Spine, Rise, {0, 0.01f}}}), sitting},
      {"Practice", 4, loops,
       with(seated, {{Root, Rise, {-0.19f, -0.15f}},
                     {RightArm, Swing, {50, 54}},
                     {LeftArm, Swing, {50, 54}},
                     {RightArm, Spread, {-14}},
                     {LeftArm, Spread, {-14}}}),
       sitting},
      {"SitEat", 2.4f, loops, with(seated, eating), sitting},
      {"Eat", 2.4f, loops, eating},
      {"EatBowed", 2, loops, with(seated, {{Spine, Swing, {-26, -48, -44}}, {Spine, Rise, {-0.02f, -0.1f, -0.09f}}}),
       sitting},
      {"Ride",
       0.8f,
       loops,
       {{Root, Rise, {0, 0.03f}},
        {RightArm, Swing, {48}},
        {LeftArm, Swing, {48}},
        {RightLeg, Swing, {50}},
        {LeftLeg, Swing, {50}}}},
      {"Sleep", 3.6f, loops, {{Root, Spread, {88}}, {Root, Rise, {-0.26f}}, {Spine, Rise, {0, 0.012f}}}},
      {"Chop", 1, loops, strike(150, 46, 14)},
      {"Mine", 1.1f, loops, strike(165, 30, 20)},
      {"Build", 0.8f, loops, strike(110, 62, 6)},
      {"Plant",
       1.8f,
       loops,
       {{Spine, Swing, {-34, -42}},
        {Spine, Rise, {-0.05f, -0.09f}},
        {RightArm, Swing, {66, 84}},
        {LeftArm, Swing, {84, 66}}}},
      {"Sweep",
       1.4f,
       loops,
       {{RightArm, Swing, {24, 62}},
        {LeftArm, Swing, {36, 72}},
        {RightArm, Spread, {-10, 22}},
        {Tool, Swing, {150}},
        {Tool, Spread, {170, 190}},
        {Spine, Spread, {-4, 4}}}},
      {"Lie", 3.6f, loops, {{Spine, Rise, {0, 0.01f}}}},
      {"Hold", 3.2f, loops, {{RightArm, Swing, {78, 80}}, {LeftArm, Swing, {80, 78}}, {Spine, Swing, {4}}}},
      {"Dig", 1.3f, loops, with(strike(120, 24, 26), {{Tool, Swing, {130, 60, 40, 140}}})},
      {"Handle",
       1,
       loops,
       {{RightArm, Swing, {56, 96}},
        {LeftArm, Swing, {96, 56}},
        {RightArm, Spread, {-12, 14}},
        {LeftArm, Spread, {14, -12}},
        {Spine, Swing, {-8, -14}},
        {Spine, Spread, {-3, 3}}}},
      // Upright with folded hands, and now and then a bow: whoever lies on his face seems dead.
      {"Kneel", 3, loops,
       with(seated, {{Root, Rise, {-0.15f}},
                     {Spine, Swing, {0, 0, 0, -32, -32, 0}},
                     {Spine, Rise, {0, 0, 0, -0.04f, -0.04f, 0}},
                     {RightArm, Swing, {84, 84, 84, 104, 104, 84}},
                     {LeftArm, Swing, {84, 84, 84, 104, 104, 84}},
                     {RightArm, Spread, {-20}},
                     {LeftArm, Spread, {-20}}}),
       sitting},
      {"Box",
       2,
       loops,
       {{RightArm, Swing, {20, 100, 30, 40, 160, 20}},
        {LeftArm, Swing, {100, 20, 110, 30, 160, 40}},
        {RightArm, Spread, {10, 80, 6, 20, 40, 10}},
        {LeftArm, Spread, {80, 10, 70, 20, 40, 10}},
        {RightLeg, Swing, {20, -20, 20, 70, 0, 0}},
        {Root, Rise, {-0.05f, -0.05f, -0.04f, 0.03f, 0.02f, -0.04f}},
        {Spine, Spread, {6, -6, 6, -3, 0, 0}}}},
      {"Cast",
       2,
       loops,
       {{RightArm, Swing, {90, 140}},
        {LeftArm, Swing, {80, 60}},
        {RightArm, Spread, {30, 60}},
        {LeftArm, Spread, {-18}}}},
      {"Guard",
       1,
       loops,
       {{Root, Rise, {-0.03f, -0.05f}},
        {RightArm, Swing, {62, 70}},
        {LeftArm, Swing, {44, 38}},
        {RightLeg, Swing, {18}},
        {LeftLeg, Swing, {-18}}}},
      {"Talk",
       1.8f,
       loops,
       {{RightArm, Swing, {40, 74, 52, 70}}, {RightArm, Spread, {6, 22, 10, 18}}, {Head, Rise, {0, 0.008f}}}},
      {"Fight",
       0.7f,
       loops,
       {{RightArm, Swing, {60, 150, 92, 60}},
        {RightArm, Spread, {10, 60, 70, 10}},
        {LeftArm, Swing, {-20, -34}},
        {Root, Shift, {0, -0.05f, 0.12f, 0}},
        {Spine, Swing, {0, 8, -14, 0}},
        {Tool, Spread, {0, 30, 90, 0}},
        {Tool, Swing, {0, -20, -70, 0}}}},
      {"Hit",
       0.45f,
       once,
       {{Spine, Swing, {0, 22, 0}},
        {Root, Shift, {0, -0.08f, 0}},
        {Head, Swing, {0, 14, 0}},
        {RightArm, Spread, {4, 34, 4}},
        {LeftArm, Spread, {4, 34, 4}}}},
      {"Fly",
       2.6f,
       loops,
       {{Root, Rise, {0, 0.05f}},
        {Spine, Swing, {-8}},
        {RightArm, Swing, {-26, -34}},
        {LeftArm, Swing, {-26, -34}},
        {RightArm, Spread, {14, 20}},
        {LeftArm, Spread, {14, 20}},
        {Skirt, Swing, {-6, -12}}}},
      {"Jump",
       0.6f,
       once,
       {{Root, Rise, {0, -0.06f, 0.05f, 0}}, {RightArm, Swing, {0, -40, 90, 0}}, {LeftArm, Swing, {0, -40, 90, 0}}}},
      {"Die",
       0.9f,
       once,
       {{Root, Spread, {0, 20, 88, 88}},
        {Root, Rise, {0, 0, -0.26f, -0.28f}},
        {RightArm, Spread, {4, 60, 20, 16}},
        {LeftArm, Spread, {4, 50, 14, 10}}}},
  });
  return motions;
}

// Puts a person together from slots, each with an order for front, back and side. From the side
// the far arm is lowest, then come the legs, skirt, torso and head, and the near arm lies over
// them all. New parts have to find their place among these numbers. Slots whose pictures don't
// exist do no harm, as rebuild passes over them.
Figure Figure::person(const PersonLook& look) {
  using enum FigurePart::When;
  using Views = std::array<FigurePart::View, 3>;
  Figure figure(Skeleton::human(), Motions::human());
  // One order for each facing, without mirroring or offset. A -1 hides the part there, as with the
  // beard from behind.
  auto plain = [](int front, int back, int side) { return Views{{{front}, {back}, {side}}}; };
  // Works on a copy, so the caller's views stay as they are. Don't pass hidden views: -1 plus 1 is
  // 0, which counts as seen.
  auto above = [](Views views, int more) {
    for (FigurePart::View& view : views) view.order += more;
    return views;
  };
  // Sets two parts, the cloth and, one order higher, its trim in a second colour. The ending "
  // trim" of the slot matters: rebuild looks for it to leave hems out of the rim.
  auto garment = [&](const char* slot, const char* picture, int bone, const Views& views, Color32 cloth, Color32 trim,
                     FigurePart::When when = Always) {
    const std::string name = std::string("npc/") + picture;
    figure.set({slot, name, bone, views, cloth, when});
    figure.set({std::string(slot) + " trim", name + "_trim", bone, above(views, 1), trim, when});
  };
  // Drawn is the arm on the right of the picture, which is the left one of a person who looks at us.
  auto arm = [&](const char* hand, const char* sleeve, int bone, bool right, int sideOrder) {
    // The one arm picture is mirrored for the right arm from the front and for the left arm from
    // behind. From the side it is moved back by 0.15, the distance of the shoulder from the
    // middle, since the joint lies at x 0 there.
    const Views views{{{50, right}, {50, !right}, {sideOrder, false, {-0.15f, 0}}}};
    // The hand takes the order after the given one, then come sleeve and trim: 51, 52 and 53 from
    // the front. The given order itself is left free for the tool, which setTool puts below the
    // hand.
    figure.set({hand, "npc/hand", bone, above(views, 1), look.skin});
    garment(sleeve, "sleeve", bone, above(views, 2), look.clothes, look.clothesTrim);
  };

  // Mirrored like the arms, and moved by 0.07 from the side, where the thigh joints lie at x 0.
  // There the right leg at 24 covers the left at 20.
  figure.set({"Rlegs", "npc/leg", RightLeg, {{{10, true}, {10}, {24, false, {-0.07f, 0}}}}, look.shoes, Standing});
  figure.set({"Llegs", "npc/leg", LeftLeg, {{{10}, {10, true}, {20, false, {-0.07f, 0}}}}, look.shoes, Standing});
  // Bone -1 keeps the picture on the ground while the root sinks with the rest of the body.
  figure.set({"sit", "npc/sit", -1, plain(30, 30, 30), look.trousers, Sitting});
  // The skirt hangs on a bone of its own, so it can sway apart from the legs. Its 30 is above
  // theirs in all three views.
  garment("trousers", "skirt", Skirt, plain(30, 30, 30), look.trousers, look.trousersTrim, Standing);
  garment("clothes", "torso", Spine, plain(40, 40, 40), look.clothes, look.clothesTrim);
  // From the side the right arm is the near one: at 80 it covers body and head, while the left at
  // 12 goes behind the body and even the legs. For the other direction stand mirrors the whole
  // figure, orders included.
  arm("Rhands", "Rarms", RightArm, true, 80);
  arm("Lhands", "Larms", LeftArm, false, 12);
  const bool human = look.head.starts_with("head");  // an animal's has colours of its own
  figure.set({"head", "npc/" + look.head, Head, plain(60, 60, 60), human ? look.skin : Color32{255, 255, 255}});
  // The lids cover the open eyes of the head picture: at 61 they lie just above the face and below
  // beard and hair, and they are drawn only while the eyes are shut.
  if (human) figure.set({"lids", "npc/lids", Head, plain(61, -1, 61), look.skin, EyesShut});
  if (look.beard > 0)
    figure.set({"zhuangshi", "npc/beard" + std::to_string(look.beard), Head, plain(62, -1, 62), look.hair});
  // A hair picture of its own wins over the style. With style 3 and way 2 the names are npc/hair3,
  // npc/hair3_behind and npc/hair3_trim2; way 0 adds no number.
  if (!look.hairOfItsOwn.empty() || look.hairStyle > 0) {
    const std::string hair =
        "npc/" + (look.hairOfItsOwn.empty() ? "hair" + std::to_string(look.hairStyle) : look.hairOfItsOwn);
    // Order 3 is the lowest used here, so this hair falls behind the body and a cape. From behind
    // it is left out.
    figure.set({"hair behind", hair + "_behind", Head, plain(3, -1, 3), look.hair});
    figure.set({"hair", hair, Head, plain(64, 64, 64), look.hair});
    const std::string way = look.hairWay > 0 ? std::to_string(look.hairWay) : "";
    // No colour is passed, so the trim keeps those of its picture.
    figure.set({"hair trim", hair + "_trim" + way, Head, plain(65, 65, 65)});
  }
  if (!look.hat.empty()) {
    // The picture from a file is raised by 1.18 cells to reach the head, while the others are
    // already drawn at their height. One view serves all three facings, at 66 just above hair and
    // trim.
    const bool ofMod = LooseAssets::namesAFile(look.hat);
    const FigurePart::View view{66, false, {0, ofMod ? 1.18f : 0.f}};
    figure.set({"hat", ofMod ? look.hat : "npc/" + look.hat, Head, {{view, view, view}}});
  }
  if (look.cape) {
    // A cape hangs behind the body, and its collar lies on the shoulders.
    figure.set({"cape", "npc/cape", Spine, plain(5, 54, 5), *look.cape});
    // Without a colour of its own the trim is the cape's, taken 60 percent of the way to white: a
    // channel of 100 becomes about 193.
    const Color32 trim = lerp(*look.cape, Color{1, 1, 1, 1}, 0.6f);
    figure.set({"cape trim", "npc/cape_trim", Spine, plain(6, 55, 6), look.capeTrim.value_or(trim)});
    // The collar lies just above the arms, whose trims reach 53 from the front and 83 from the
    // side. From behind the cape itself, at 54, covers them.
    figure.set({"mantle", "npc/mantle", Spine, plain(54, -1, 84), *look.cape});
  }
  figure.setTool(look.tool);
  return figure;
}

std::string toolPicture(std::string_view name) {
  return LooseAssets::namesAFile(name) ? std::string(name) : "npc/tool_" + std::string(name);
}

void Figure::setTool(std::string_view name, BodySide hand, Color32 color) {
  const bool left = hand == BodySide::Left;
  const char* slot = left ? "off tool" : "tool";
  // The old tool goes first, so an empty name leaves the hand empty. Any side but Left means the
  // right hand.
  remove(slot);
  if (name.empty()) return;
  const float out = left ? -0.21f : 0.21f;
  // Pictures of mods have their origin in the middle, and are held in their lower half.
  const Sprite* ofMod = LooseAssets::namesAFile(name) ? Pictures::find(name) : nullptr;
  // 0.36 is the height of the hand. A picture 0.5 cells high is centred 0.1 above it, at 0.46, so
  // the hand grips it three tenths up from its lower end.
  const float high = 0.36f + (ofMod ? ofMod->size().y * 0.2f : 0);
  // The right tool is on the left from the front and on the right from behind, 0.21 out like the
  // hand. Orders 50, 80 and 11 lie one below the hands' 51, 81 and 13 or lower, so the fingers
  // cover the handle. The offset repeats the joint of the hand bone; if that moves, these numbers
  // must follow.
  const std::array<FigurePart::View, 3> views{
      {{50, left, {-out, high}}, {50, !left, {out, high}}, {left ? 11 : 80, false, {0.06f, high}}}};
  set({slot, toolPicture(name), left ? OffTool : Tool, views, color});
}

}  // namespace Tolvaran::Engine
