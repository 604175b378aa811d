#pragma once
#include <functional>
#include <string>
#include <vector>

#include "canvas.h"

namespace Art {

constexpr double CELL = 100;  // a map cell is drawn 100 units wide

// The views of plants and buildings enlarge their pictures by this factor.
constexpr double VIEW_SCALE = 1.25;

// The parts of a picture that keep their size when it is stretched.
struct Border {
  double left = 0, top = 0, right = 0, bottom = 0;
};

struct Picture {
  std::string name;
  double width, height;
  Point pivot;
  std::function<void(Canvas&)> draw;
  Border border;
  bool trimmed = true;  // empty edges are cut off
  std::string frame;    // the picture whose edges it shares, so that one can replace the other
};

// Pictures that are packed into one file.
class Sheet {
 public:
  std::string name;
  double density = 1;     // pixels for each unit of drawing
  bool masked = false;    // a second file tells what takes the colour of the thing's material
  bool seamless = false;  // its pictures lie edge to edge on the map
  double unit = CELL;     // units of drawing in a map cell, or in a unit of the interface
  std::vector<Picture> pictures;
  std::vector<std::pair<std::string, std::string>> aliases;  // a second name for a picture

  // For things on the map: the pivot stands on the ground.
  void add(const std::string& name, double width, double height, Point pivot, std::function<void(Canvas&)> draw) {
    pictures.push_back({name, width, height, pivot, std::move(draw), {}, true, {}});
  }
  // For the interface: a picture that stretches; it reaches `outset` beyond its element, for the shadow.
  void addSkin(const std::string& name, double width, double height, Border border, double outset,
               std::function<void(Canvas&)> draw) {
    border = {border.left + outset, border.top + outset, border.right + outset, border.bottom + outset};
    auto placed = [outset, draw](Canvas& c) { c.at(outset, outset, 1, 0, [&] { draw(c); }); };
    pictures.push_back({name, width + 2 * outset, height + 2 * outset, {outset, outset}, placed, border, false, {}});
  }
  // A picture that keeps its whole rectangle.
  void addWhole(const std::string& name, double width, double height, std::function<void(Canvas&)> draw) {
    pictures.push_back({name, width, height, {width / 2, height / 2}, std::move(draw), {}, false, {}});
  }
};

// Every subject makes itself known: static const Subject trees("trees", [](Sheet& sheet) { sheet.add(...); });
class Subject {
 public:
  Subject(const std::string& sheet, std::function<void(Sheet&)> describe) {
    all().push_back({sheet, std::move(describe)});
  }

  struct Entry {
    std::string sheet;
    std::function<void(Sheet&)> describe;
  };
  static std::vector<Entry>& all() {
    static std::vector<Entry> entries;
    return entries;
  }
};

}  // namespace Art
