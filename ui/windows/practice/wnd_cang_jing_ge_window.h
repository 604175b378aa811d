#pragma once
#include "npc/npc.h"
#include "ui/bindings/UI_CangJingGeWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class EsotericaData;

// The library of the sect. With a disciple, the player chooses what he is to study.
class Wnd_CangJingGeWindow : public SingletonWindowEx<Wnd_CangJingGeWindow, UI::InGame::UI_CangJingGeWindow> {
  GAME_CLASS(Wnd_CangJingGeWindow)
 public:
  HIDDEN static void opensWith(Thing* shelf);
  HIDDEN static void opensWith(Thing* shelf, int page, Npc* student);
  static constexpr int Select_Max_Count = 18;
  void Show(Thing* shelf, int page, OrNull<Npc> student) { ShowOrUpdate({shelf, page, student}); }
  List<Str> selectlist, showesoshowlist;

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  struct Row {
    Str title;
    List<Str> gongs;  // whose arts it stands for
    int group = -1;   // of a heading that folds
    bool isGong = false;
  };

  // wnd_cang_jing_ge_window_filters.cpp
  void makeFilters();
  void RefreshGongList();
  void RenderGongListItem(int index, Element* item);
  void _ClickGongName(int index);
  void _ClickGongExpand(int index);
  void CheckEsoLise();
  bool passes(EsotericaData* art) const;

  bool CheckEsoLearn(EsotericaData* art, Out<Str> needdes) const;
  void RenderEsoListItem(const Str& name, Element* item);
  void showChoice();
  void showArt();
  void AddLearnEso();
  void AddCollectEso();
  void LearnAllEso();

  Ref<Npc> _npc;
  std::vector<Row> rows_;
  Row shelf_;  // the selected one
  std::set<int> expanded_, elements_, kinds_;
  Str curesoname;
};

}  // namespace Tolvaran
