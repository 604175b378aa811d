#pragma once
#include "ui/bindings/UI_SelectSP.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

// The editors' choice among the names of one kind: skills, materials, modifiers and the like.
class Wnd_SelectSP : public OneTimeDialog<UI::InGame::UI_SelectSP> {
  GAME_CLASS(Wnd_SelectSP)
 public:
  // What can be chosen. Of skills and properties a click takes one more; the others are ticked.
  enum Kind { Skills, Properties, Materials, Buildings, MainMaterials, Formulas, Books, Thinks, Modifiers };
  static constexpr int NoLimit = std::numeric_limits<int>::max();

  // The callback hears once: the names and the kind, or null when the player changed his mind.
  static Wnd_SelectSP* DoShow(const List<Str>& old, int kind, const Action<List<Str>, int>& act,
                              const List<Str>& excludelist = {}, int maxcount = NoLimit);

  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;

 private:
  struct Candidate {
    Str key, title, tip;
  };
  bool takesOneMore() const { return _kind == Skills || _kind == Properties; }
  void Uplist();
  void offer(const Str& key, const Str& title, const Str& tip = {});
  void listMaterials();
  void listBuildings();
  void listFormulas();
  void listThinks();
  void ItemRenderer(int index, UI::Element* item);
  void DoSelect(const Str& key, UI::Button* box);
  void AddToBack(const Str& key);
  void Back();
  void showCount();

  List<Str> _selectlist;   // a copy of the caller's
  List<Str> _before;       // what was chosen when it opened
  List<Str> _excludelist;  // never listed
  Action<List<Str>, int> _act;
  int _kind = Skills, _maxcount = NoLimit;
  std::vector<Candidate> objects;
};

}  // namespace Tolvaran
