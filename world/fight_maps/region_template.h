#pragma once
// What stands in the square right of and below a corner cell, so that it can be built again at another corner.

namespace Tolvaran {

class RegionTemplate {
 public:
  using Layer = Dict<Str, List<int>>;  // by what stands there: places in the square, column by column

  Layer buildings = Layer::make(), terrain = Layer::make(), plants = Layer::make();

  static RegionTemplate around(int corner);  // of the running map
  static RegionTemplate fromText(const Str& text, const Str& source);
  Str toText() const;  // null if it is empty

  static std::vector<int> cells(int corner);  // those that lie on the map
  static void replay(const Layer& layer, int corner, const std::function<void(const Str& what, int cell)>& place);
};

}  // namespace Tolvaran
