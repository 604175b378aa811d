#pragma once
#include "shapes.h"
#include "sheet.h"

// What the pictures of low plants share. Each stands on GROUND, about X.
namespace Art::Plants {

constexpr double W = 120, H = 110, X = 60, GROUND = 92;
enum Stage { YOUNG, GROWN, RIPE, CUT };

void blade(Canvas& c, double x, double y, double length, double bend, double width, Color color);
void grass(Canvas& c, Color dark, Color light, int count, double spread, double length);
void flower(Canvas& c, double x, double y, double r, int petals, Color color, Color heart);
void bush(Canvas& c, const Leaves& leaves, Color berries);
void mushroom(Canvas& c, double x, double y, double r, Color cap);

// One plant of a field, at a place on the ground
using Crop = void (*)(Canvas& c, double x, double y, Stage stage);
void field(Canvas& c, Crop crop, Stage stage);  // two rows of them

}  // namespace Art::Plants
