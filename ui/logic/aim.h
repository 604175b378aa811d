#pragma once
// Lines from those who act to what the player points at, and to the targets that are picked already.
#include "ui/logic/map_marks.h"

namespace Tolvaran {

class Thing;

class Aim {
 public:
  using Things = List<Ref<Thing>>;

  void point(const Things& from, Thing* target, Vec3 place, bool valid);  // at the place if there is no target
  void link(Thing* from, Thing* to);
  void linkAll(Thing* from, const Things& targets);  // these and no others
  void unlinkLast();
  void endPointing();
  void clear();

  static void lookAt(Vec3 place, float size = 0);  // 0: as near as it is

 private:
  MapMarks marker_;
  int lines_ = 0, links_ = 0;
};

}  // namespace Tolvaran
