#pragma once
#include "ui/bindings/UI_WindowSchoolInfo.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Another sect, shown with its id: who they are, how strong, and whom they like.
class Wnd_SchoolInfo : public SingletonWindowEx<Wnd_SchoolInfo, UI::InGame::UI_WindowSchoolInfo> {
  GAME_CLASS(Wnd_SchoolInfo)
 public:
  HIDDEN static void opensWith(int school);
  int schoolid = 0;

  // A line that tells of the relation to a sect and leads to it; none for a sect that doesn't exist.
  HIDDEN static void addRelation(UI::ListView& list, int school, float relation);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
};

}  // namespace Tolvaran
