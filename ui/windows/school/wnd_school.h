#pragma once
#include "ui/bindings/UI_WindowSchool.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Tang;

// The player's sect: its founding, then its fame, its head and halls, its people, and how other sects see it.
class Wnd_School : public SingletonWindowEx<Wnd_School, UI::InGame::UI_WindowSchool> {
  GAME_CLASS(Wnd_School)
 public:
  void UpdateJiegou();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void UpdateBaseData();
  void UpdateData();
  void UpdateSchoolRelation();
  // wnd_school_followers.cpp
  void UpdateNpcs();
  static void RenderTreeNode(UI::TreeNode* node, Component* entry);
  // wnd_school_halls.cpp
  static void chooseHead();
  void addHall(Tang* hall);
  void CreateTang();

  EventWatch events_;
};

}  // namespace Tolvaran
