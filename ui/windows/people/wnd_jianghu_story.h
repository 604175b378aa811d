#pragma once
#include "ui/bindings/UI_WindowJianghuStory.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/guide/lore_book.h"
#include "ui/windows/people/people_tree.h"
#include "world/people/conversation.h"

namespace Tolvaran {

// Secrets, people and clues of the outer world. Here the player deduces the truth, and chooses what to talk about.
class Wnd_JianghuStory : public SingletonWindowEx<Wnd_JianghuStory, UI::InGame::UI_WindowJianghuStory> {
  GAME_CLASS(Wnd_JianghuStory)
 public:
  enum Page { AnyPage = -1, Secrets, People, Clues, Lore };

  // The callback hears exactly once: the choice and its text, or null. `target` is listed first.
  // `f`: "JustNpc" leaves out what is known of people, "Quanhua" everybody but the target.
  void SelectMode(int target, const Action<SelectTargetData*, Str>& CallBack, int type = AnyPage, const Str& f = {},
                  const Fn<Str(SelectTargetData*)>& Desc = {});
  // What is added to the line that names a topic, until this choice is made
  HIDDEN void remarkBy(const Fn<Str(SelectTargetData*)>& remark) { remark_ = remark; }
  static void UnLockAllNpcInfo();
  static void UnLockAllCutes();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  enum Mode { Browsing, Choosing, PickingClues };

  Mode mode() const { return Mode(UIInfo->m_Mode->get_selectedIndex()); }
  void setMode(Mode mode, int onlyPage);
  void turnTo(int page);
  void UpdateNpcs();
  Element* FindSelectTarget(Element* from) const;
  Str lineFor(Element& choice) const;
  static Str wordOf(Element& choice);
  void OnClick(UI::Event* event);

  // --- Clues and secrets (wnd_jianghu_story_secrets.cpp) ---
  void UpdateClues();
  void UpdateSecrets();
  void SelectClueBegin(int secretid, int kind);
  void AddClueListItem(int clue, bool must);
  void toggleClue(int clue);
  void SelectClueOK();
  void SelectClueNo();
  void CheckTruth();
  void deduce();

  PeopleTree npctree;
  LoreBook lore_;
  Action<SelectTargetData*, Str> SelectCB;
  Fn<Str(SelectTargetData*)> GetDesc, remark_;
  int SelectTargetSeed = 0;
  int lastseed = 0;  // the last choice that was not the target
  Str flag;

  int lastsecretid = -1;    // that is being worked on
  int SelectClueKind = -1;  // that is being picked
  std::array<List<int>, 3> picks_;
  std::set<int> foldedSecrets_;
};

}  // namespace Tolvaran
