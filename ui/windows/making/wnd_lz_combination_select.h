#pragma once
#include "npc/evolution/evolution_defs.h"
#include "ui/bindings/UI_LZCombination.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

// Offers the fragments of one kind for a thought. Those that the player made can be changed here; that is written at
// once.
class Wnd_LZCombinationSelect : public OneTimeDialog<UI::InGame::UI_LZCombination> {
  GAME_CLASS(Wnd_LZCombinationSelect)
 public:
  static inline bool CanEditorFragment = false;  // scripts can let the player make new ones

  // The callback hears the kind and a fragment once: the old one unless the player confirms another.
  static Wnd_LZCombinationSelect* ShowSelect(const Str& kind, const Str& oldkey, const Action<Str, Str>& backaction);
  static Str write(HEFragmentDef& fragment, const Str& folder);  // what went wrong, or empty

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  static bool mayEdit(const HEFragmentDef& fragment) { return fragment.OtherWorld == 1 && fragment.DownMod < 1; }
  HEFragmentDef* chosen() const;
  void UpList();
  void ShowFragment(const Str& key);
  void showBaseValues(HEFragmentDef& fragment);
  void showEffects(HEFragmentDef& fragment);
  void changed();  // writes the shown one, and shows it anew
  void chooseSkills();
  void chooseProperties();
  void askDeletion(const Str& key);
  void CreatFragment(OrNull<HEFragmentDef> model);

  Str m_etype, m_select, m_oldselect;
  Action<Str, Str> m_backaction;
  std::vector<Str> m_alldefname;  // as they are listed
};

}  // namespace Tolvaran
