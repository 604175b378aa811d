#pragma once
// The routes that people of an edited map can walk. The points of the open one are marked on the map.
#include "engine/scene/entity.h"
#include "ui/bindings/UI_RPGPathSet.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class LineView;
class RPG_Point_Path;
class Wnd_ThingHUD;

class Wnd_RPGPathSet : public SingletonWindowEx<Wnd_RPGPathSet, UI::InGame::UI_RPGPathSet> {
  GAME_CLASS(Wnd_RPGPathSet)
 public:
  static void take(int key);  // a cell that was picked on the map; -1: the picking has ended

  int pathnum = 0;       // in the name of the next new route
  Str curselect;         // the open route; null: the list of all
  int selectindex = -1;  // the point that the next picked cell replaces; -1: picked cells are added at the end

  void Uplist();
  void AddPaths();
  RPG_Point_Path* GetRPGPointPath(const Str& pname) const;
  bool DeleRPGPointPath(const Str& pname);
  void SelectPaths(const Str& pname);
  void UpPathsList();
  void ModifyPoint(int index);
  void DelePoint(int index);
  void AddPoint(int key);
  void ClearIcon();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void DoPathsPoint();
  void stopPicking();
  void rename(const Str& name);
  void markPoint(int key, const Str& caption);

  std::vector<int> iconkyes_;
  std::vector<Ref<Wnd_ThingHUD>> huds_;
  HIDDEN Engine::Handle<LineView> line_;
};

}  // namespace Tolvaran
