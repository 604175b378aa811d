#pragma once
#include "engine/draw/draw_queue.h"
#include "engine/figures/motion.h"

namespace Tolvaran::Engine {

// A flat picture bound to a bone. It may have one for each facing.
struct FigurePart {
  enum class When : uint8_t { Always, Standing, Sitting, EyesShut };
  struct View {
    int order = -1;  // higher ones cover lower ones; below 0 it is not seen
    bool mirrored = false;
    Vec2 offset;  // in cells
  };
  std::string slot;           // "clothes", "head", "hair", ...: a new part takes the place of the old one
  std::string picture;        // "npc/head": followed by _f, _b or _s, or the same one from all sides
  int bone = 0;               // -1: stays on the ground
  std::array<View, 3> views;  // by facing
  Color32 color{255, 255, 255, 255};
  When when = When::Always;
};

// What the parts of a person look like. Cloth, hair and skin are drawn pale and take these colours.
struct PersonLook {
  Color32 skin{243, 211, 179}, hair{42, 38, 48};
  Color32 clothes{143, 180, 216}, clothesTrim{240, 240, 244};
  Color32 trousers{143, 180, 216}, trousersTrim{240, 240, 244};
  Color32 shoes{255, 255, 255};
  std::string head = "head";  // "head_lady", "wolf_head", ...
  int hairStyle = 1;          // 0: none
  int hairWay = 0;            // how a lady adorns it
  std::string hairOfItsOwn;   // instead of a style
  int beard = 0;              // its style; 0: none
  std::string hat, tool;      // "strawhat", "axe", ...
  std::optional<Color32> cape, capeTrim;
};

enum class BodySide : uint8_t { None, Right, Left };

std::string toolPicture(std::string_view name);  // "axe", or the file that a mod brings

// A person or an animal made of parts, moving by itself. Independent of the scene: whoever owns it places and draws it.
class Figure {
 public:
  Figure(const Skeleton& skeleton, const Motions& motions);
  static Figure person(const PersonLook& look);
  // "fox", "crane", "snake", ...: pictures "animal/KIND_...". A wolf when there are none.
  static Figure animal(std::string_view kind, Color32 color = {255, 255, 255, 255});

  void setSnow(float amount);  // 0 to 1: it settles on what is bright
  void set(FigurePart part);
  void remove(std::string_view slot);
  // Held in a hand; none when empty.
  void setTool(std::string_view name, BodySide hand = BodySide::Right, Color32 color = {255, 255, 255, 255});
  const std::vector<FigurePart>& parts() const { return parts_; }

  // The figure stands with its feet on `place`; lifted, only its shadow stays there.
  void draw(DrawQueue& queue, Vec2 place, const DrawOrder& order, float lift = 0);
  // The shape of the figure alone, in one colour.
  void drawShape(DrawQueue& queue, Vec2 place, const DrawOrder& order, float lift, Color32 color);
  // That shape, a little larger on all sides: drawn behind the figure, it leaves a rim.
  void drawRim(DrawQueue& queue, Vec2 place, const DrawOrder& order, float lift, float width, Color32 color);
  // Takes its pose there, drawn or not: its named points are right afterwards.
  void stand(Vec2 place, float lift = 0);
  // Head and chest, facing us, as large as the target allows. Nothing else is changed.
  void drawPortrait(Texture& target) const;
  // A named point on the map, as it stood last. The middle of the figure when there is none of this name.
  Vec2 point(std::string_view name) const;
  Rect outline() const;  // from where it stands, as it was drawn last; empty before that

  void advance(float seconds);  // moves and blinks

  enum class Eyes : uint8_t { Blinking, Open, Shut };
  Eyes eyes = Eyes::Blinking;
  BodySide lame = BodySide::None;  // the leg that it drags
  bool leftHanded = false;         // does with the left hand what others do with the right
  MotionPlayer motion;
  float facing = 180;  // degrees: 0 up the map, 90 to the right
  float scale = 1;
  float girth = 1;  // above 1: stout; a person's head stays as it is
  float headSize = 1;
  Color32 tint{255, 255, 255, 255};
  bool shadow = true;
  float shadowInAir = 0.7f;  // how large it is below somebody who is lifted

 private:
  struct Quad {
    Texture* texture;
    int bone;
    FigurePart::When when;
    bool onHead;
    bool isInside;  // of a larger one: the rim goes without it
    std::array<Vec2, 4> at, uv;
    Color32 color;
  };
  void rebuild();
  bool isNear(const DrawQueue& queue, Vec2 place, float lift) const;
  void paint(DrawQueue& queue, const DrawOrder& order, Shader* shader, const Material* material, Color32 dye,
             std::initializer_list<Vec2> copies = {{}});  // how far beside its place
  bool shows(FigurePart::When when) const;
  Pose pose() const;

  const Skeleton* skeleton_;
  std::vector<FigurePart> parts_;
  std::array<std::vector<Quad>, 3> quads_;  // by facing, back to front
  bool changed_ = true;
  std::vector<Affine> bones_;
  Ref<Material> snowed_;
  Affine placed_, head_;
  float blink_ = 0;
  Facing drawn_ = Facing::Front;
};

}  // namespace Tolvaran::Engine
