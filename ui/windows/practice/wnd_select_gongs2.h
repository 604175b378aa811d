#pragma once
#include "npc/npc.h"
#include "ui/bindings/UI_WindowSelectGong3.h"
#include "ui/framework/starof_david.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class GongDef;

// All cultivation methods, grouped by level. With a callback the player chooses one of those that the sect has.
class Wnd_SelectGongs2 : public SingletonWindowEx<Wnd_SelectGongs2, UI::InGame::UI_WindowSelectGong3> {
  GAME_CLASS(Wnd_SelectGongs2)
 public:
  struct Gongs {
    Str name;
    List<Str> gongs;
    bool expand = false;
  };

  void Select(Npc* npc = nullptr, const Action<Str>& cb = {}, const Str& selected = {}, const Action<>& hide = {},
              bool isCangJingGe = false);

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

  static int GLevel2GInfoIdx(int level);
  static int GetSortKValue(const Str& name);
  HIDDEN static void showStages(UI::ListView& list, const GongDef& gong);
  HIDDEN static List<float> needsOf(GongDef& gong);  // as a chart shows them
  HIDDEN static void labelChart(UI::InGame::UI_FiveBaseShow& chart, GongDef& gong, Npc* npc);

 private:
  void BuildGongList();
  void RefreshGongList();
  void SelectGong(const Str& name);
  void UpdateData(const Str& name);
  void showCharts(GongDef& gong);
  void showLibrary(const GongDef& gong);
  void _RenderGongName(int row, UI::Element* item);
  void _ClickGongName(int row);
  void OnSelectGong();
  void choose();

  Action<Str> CallBack;
  Action<> CloseCallBack;
  Str selectGong;
  Ref<Npc> npc;
  std::vector<Gongs> gongsinfo;
  std::vector<std::pair<int, int>> rows_;   // group and place in it, -1 for its title
  Ref<StarofDavid> SoDObjUnder, SoDObjNpc;  // what the method asks for, and what the person has
  bool runcallback = false;
  bool IsCangJingGe = false;  // the choice is for the library
};

}  // namespace Tolvaran
