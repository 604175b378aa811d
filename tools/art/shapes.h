#pragma once
#include "canvas.h"

// Shapes that several subjects share. Each leaves its path on the canvas or paints itself, as its name says.
namespace Art {

// A tapering bar along a curve, such as a trunk, a branch or an arm: leaves the path.
Canvas& limb(Canvas& c, const std::vector<Point>& spine, double from, double to);

// A closed outline with soft lobes, such as a tuft of leaves or a cloud: leaves the path.
Canvas& lobed(Canvas& c, double x, double y, double rx, double ry, int lobes, double depth);

// Leaves of a crown, in tufts lit from the top left.
struct Leaves {
  Color dark, light;
  double size = 9;    // length of a leaf
  double slim = 0.3;  // its width to its length
  double density = 4.2;
};
void tuft(Canvas& c, double x, double y, double rx, double ry, const Leaves& leaves, double height);

// A leaf from its stem, painted.
void leaf(Canvas& c, double x, double y, double length, double angle, double slim, Color color, double line = 0);

// A broken stone standing on the ground line, painted with its facets.
void stone(Canvas& c, double x, double y, double w, double h, Color color);

}  // namespace Art
