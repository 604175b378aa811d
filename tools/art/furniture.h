#pragma once
#include "shapes.h"
#include "sheet.h"

// What the pictures of buildings share. (0, 0) is the middle of the footprint; the ground lies in the picture's plane,
// heights are drawn upwards.
namespace Art::Furniture {

constexpr double W = 260, H = 340, MIDDLE = 220;
enum Facing { FRONT, BACK, SIDE };
constexpr Color PALE = 0xe8e0d2, STONE = 0xdcdad4, LINE = 0x2a2420, IRON = 0x5c646c, GOLD = 0xd8aa48, RED = 0xa83a2b,
                CLOTH = 0xf2ead8;
constexpr Form WOOD{.line = 1.9, .light = 0.8, .wobble = 0.4, .grain = 1.6, .ink = LINE};
constexpr Form ROCK{.line = 2, .light = 0.9, .wobble = 0.9, .grain = 3, .ink = LINE};
constexpr Form METAL{.line = 1.8, .light = 1.8, .wobble = 0.2, .grain = 0.8, .ink = LINE};
constexpr Form CLAY{.line = 2, .light = 1.3, .soft = 1.3, .wobble = 0.6, .ink = LINE};
constexpr Form DRAPED{.line = 1.7, .light = 0.8, .soft = 1.3, .wobble = 0.8, .ink = LINE};

// A block: its upper side reaches `deep` back from the front edge.
void block(Canvas& c, double x, double front, double w, double deep, double h, Color color, const Form& form = WOOD);
void boards(Canvas& c, double x, double y, double w, double h, int count, bool upright = false);
void table(Canvas& c, double w, double deep, double h);
void bed(Canvas& c, Facing f, double width, Color quilt, bool bamboo);
void cushion(Canvas& c, Color color, bool glow);
void flame(Canvas& c, double x, double y, double size);
void lamp(Canvas& c, double x, double y, bool lit);
void post(Canvas& c, double x, double foot, double h, double w);
void cauldron(Canvas& c, double size, Color metal, bool lit);               // three feet, two ears
void tub(Canvas& c, double x, double y, double r, double h, Color inside);  // staves and hoops
void steam(Canvas& c, double x, double y);

// A picture by its whole name; one that is the same from all sides, also with a second one for when it doesn't burn;
// one that turns
void place(Sheet& s, const std::string& name, std::function<void(Canvas&)> draw);
void single(Sheet& s, const std::string& name, std::function<void(Canvas&)> draw);
void burning(Sheet& s, const std::string& name, void (*draw)(Canvas&, bool));
void turning(Sheet& s, const std::string& name, std::function<void(Canvas&, Facing)> draw);

}  // namespace Art::Furniture
