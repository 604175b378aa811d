#pragma once
// The tool window: a tree of entries, a search over all of them, and the choices that some of them use. The sandbox,
// the editor of adventures and the developers each bring their tree.
#include "ui/bindings/UI_WindowGM.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/tools/gm_menu_data.h"

namespace Tolvaran {

class Wnd_GM : public SingletonWindowEx<Wnd_GM, UI::InGame::UI_WindowGM> {
  GAME_CLASS(Wnd_GM)
 public:
  using Entries = List<Ref<GM_MenuData>>;
  enum Page { Plain, People = 2, Items, Ground, Growths, Buildings };  // what a node's `type` names

  static void ShowGM(const Entries& data = {}, const Str& title = {});  // without a tree: the last one

  Entries Roots;
  Entries datas;  // listed now

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void ShowList(const Entries& data);
  void DoSearch();
  void goBackTo(const Entries& data);  // or to what was being searched

  // The brush paints cells of the map with the named things, one of them drawn for each cell.
  // Kinds: terrain, plant, changeling, item, roll, human, animal, monster.
  static void BuildPlantCommand(const Str& names, const Str& kind);
  static void OnTerrainClick(GM_MenuData* node);
  static void OnMineClick(GM_MenuData* node);
  static void OnBuildClick(GM_MenuData* node);

 private:
  void initChoices();
  void render(int index, Element* entry);
  void __clickMainBnt(GM_MenuData* node);
  void showChoices(bool painting, int page);
  void offerLevels(int npctype);
  void UpdateItemCount();
  void UpdateBuildMapData();
  void Updatemin();
  void Updatemax();
  void takeShape(g_emSelectMode shape);
  void fillBrush();

  Str title_;
  std::unordered_map<Str, int> shownAs_;  // how many of those listed have a name
};

}  // namespace Tolvaran
