#pragma once

namespace Tolvaran {

// The footprint of a placed thing for one direction. Points are (row, column) of the turned grid.
class CollierData : public Object {
  GAME_CLASS(CollierData)
 public:
  int MaxY = 0;
  int MaxX = 0;
  Vec2 Center;
  Vec3 RenderOffset;       // of the picture from the origin cell
  HIDDEN Vec2 fromMiddle;  // of the picture from the middle of the cells it covers
  List<Vec2> Workspaces;
  List<Vec2> BaseWall;  // the cells it covers

  void Init(const List<List<int>>& data, Vec2 offset);
  int GetKey(int okey, Vec2 p) const;  // -1: off the map
  List<int> GetObstacle(int okey) const;
  List<Vec2> GetRange(int okey) const;  // smallest and largest corner

 private:
  Vec2 middleOfWalls() const;
};

}  // namespace Tolvaran
