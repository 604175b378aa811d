#pragma once
// The page of the editors' window on which the player joins fragments to thoughts, for people who were animals.
#include "core/object/dict.h"
#include "npc/evolution/evolution_defs.h"
#include "npc/population/npc_defs.h"
#include "ui/bindings/UI_LingZhiGenerate.h"
#include "ui/bindings/UI_ReincarnationEditor_android.h"

namespace Tolvaran {

class CustomLingZhiMgr : public Object {
  GAME_CLASS(CustomLingZhiMgr)
 public:
  static CustomLingZhiMgr* get_Instance();
  static void Quit() { instance = nullptr; }
  HIDDEN static void keepUnsaved();
  static bool anythingUnsaved() { return instance && !instance->m_modify.empty(); }

  void Open();
  static void Close();  // what isn't saved is forgotten
  void SaveSelect();    // the open one
  void CreatData();     // all that have changed
  void DeleSelect();
  void DeleData();  // the ticked ones
  // Writes a thought; into a folder to be shared together with the fragments that the player made. What went wrong, or
  // empty.
  static Str DoCreat(NpcThinkComplete* think, const Str& folder);

 private:
  using Think = NpcThinkComplete;
  using ThinkList = List<Ref<NpcThinkComplete>>;
  struct Slot;
  static const std::array<Slot, 3> slots;

  void Init();
  void UpList();
  void OpebThink(Think* think);
  void GetNewThink();
  Think* changing();  // the copy of the open one that takes changes
  void ClickFNode(const Slot& slot);
  void ShowThink();
  void CleanShow();
  static Task<> save(Ref<CustomLingZhiMgr> self, ThinkList thinks);
  void ask(const ThinkList& thinks);
  void remove(const ThinkList& thinks);

  static inline Ref<CustomLingZhiMgr> instance;
  Ref<UI::InGame::UI_ReincarnationEditor_android> editor_;
  Ref<UI::InGame::UI_LingZhiGenerate> UIInfo;
  Dict<Str, Ref<Think>> m_modify;           // new or changed ones
  ThinkList m_all;                          // as they are listed
  ThinkList m_selects = ThinkList::make();  // the ticked ones
  Ref<Think> m_select;                      // the open one
};

}  // namespace Tolvaran
