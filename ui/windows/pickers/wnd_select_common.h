#pragma once
#include "ui/bindings/UI_NormalSelectItemBnt.h"
#include "ui/bindings/UI_NormlSelectItem.h"
#include "ui/bindings/UI_WindowSelectCommon.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The general choice among named entries. An entry's index is its place among the names, listed or not.
class Wnd_SelectCommon : public SingletonWindowEx<Wnd_SelectCommon, UI::InGame::UI_WindowSelectCommon> {
  GAME_CLASS(Wnd_SelectCommon)
 public:
  using Entry = UI::InGame::UI_NormlSelectItem;  // data: its index, data3: why it is refused, data5: its tip

  // The callback hears once: the chosen indexes, or null when the window is closed.
  void Select(const List<Str>& names, const Action<List<int>>& cb, int mincount = 1, int maxcount = 1,
              const List<int>& selected = {}, const Fn<bool(int)>& con = {}, const List<Str>& _tips = {},
              const List<bool>& _enable = {}, const Str& t = {},
              const Action<UI::InGame::UI_NormlSelectItem*, int>& RenderItem = {}, bool Modal = false,
              bool showTip = true, bool confirm = false, bool forceShowElement = false);

  // The same by name: Select(names, cb, {.least = 0, .title = title, .tips = tips})
  struct Choice {
    int least = 1, most = 1;
    Str title = {};
    List<int> chosen = {};
    Fn<bool(int)> listed = {};
    List<Str> tips = {};
    List<bool> enabled = {};
    Action<Entry*, int> draw = {};
    bool modal = false;
    bool showsTip = true;       // of the entry that was clicked, beside the list
    bool ticks = false;         // entries are chosen by the check box, not by a click
    bool showsElement = false;  // also where there is none of the five
    bool ofFiles = false;       // of the player's disk: no script reads along, or picks for him
  };
  HIDDEN void Select(const List<Str>& names, const Action<List<int>>& cb, const Choice& choice) {
    Select(names, cb, choice.least, choice.most, choice.chosen, choice.listed, choice.tips, choice.enabled,
           choice.title, choice.draw, choice.modal, choice.showsTip, choice.ticks, choice.showsElement);
    showsFiles_ = choice.ofFiles;
  }
  HIDDEN bool showsFiles() const { return showsFiles_; }

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void addEntry(int index);
  void click(Entry* entry);
  void showTip(Entry* entry);
  void tick();
  void refresh();
  void accept();

  Action<List<int>> CallBack;
  int MinCount = 1, MaxCount = 1;
  List<int> selectd;
  List<Str> selectlist, tips;
  List<bool> enables;
  Fn<bool(int)> Condition;
  Action<Entry*, int> RenderFunc;
  Str title;
  bool _showTip = true, forceShowElement = false;
  bool needConfirm = false;    // entries are chosen by the check box, not by a click
  std::set<int> selectedBnts;  // places ticked that way
  Ref<Entry> lastbnt;
  bool showsFiles_ = false;
};

}  // namespace Tolvaran
