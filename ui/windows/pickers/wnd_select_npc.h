#pragma once
#include "defs/enums/npc_race_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "ui/bindings/UI_Bnt_SelectNpcItem.h"
#include "ui/bindings/UI_WindowSelectNpc.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Who may be picked, how many, and who hears of it.
struct NpcChoice {
  Action<List<int>> CallBack;  // with the ids, and only when the player confirms
  g_emNpcRank Mode = g_emNpcRank::Normal;
  int MinCount = 1, MaxCount = 1;
  List<int> selectnpc;  // chosen in advance
  Fn<bool(Npc*)> Condition;
  Str title;
  Fn<Str(Npc*)> ExDescFun;
  Fn<bool(Npc*)> EnableCheck;  // the others are listed, but greyed
  bool withvistor = false;
  Action<UI::InGame::UI_Bnt_SelectNpcItem*, Npc*> RenderFunc;
  bool checkexploring = false;
  g_emNpcRaceType SearchRaceType = g_emNpcRaceType::Wisdom;
  Fn<bool(Npc*)> CheckSelected;  // chosen in advance, where no ids are given
  List<Ref<Npc>> npcs;           // none: the player's people on the map
  g_emNpcSex OnlySex = g_emNpcSex::None;
  bool modal = false;
  int panelInfoStatus = 0;  // 1: a click shows details
  bool mayFight = false;    // then it matters what they carry
  Action<> confirmHide;     // called in place of hiding
  bool allowDeath = false, needPause = false;
  Str UnavailableTips;      // tells why nobody can be chosen
  Str whoIsMissing;         // told as long as somebody has to be chosen
  Str ofNobody;             // told while nobody is chosen, and when that is confirmed
  bool keepsAbsent = true;  // who was chosen in advance and isn't listed is handed back while there is room
  bool withLent = false;    // those whom other sects lend: they take no orders, and nothing that outlasts their stay
  Str (*delay)(Npc&) = nullptr;  // what he does first; empty: nothing
};

// The one window in which the player picks people, for whatever needs some.
class Wnd_SelectNpc : public SingletonWindowEx<Wnd_SelectNpc, UI::InGame::UI_WindowSelectNpc> {
  GAME_CLASS(Wnd_SelectNpc)
 public:
  HIDDEN void ask(const NpcChoice& choice);
  void Select(const Action<List<int>>& cb, g_emNpcRank mode = g_emNpcRank::Normal, int mincount = 1, int maxcount = 1,
              const List<int>& selected = {}, const Fn<bool(Npc*)>& con = {}, const Str& t = {},
              const Fn<Str(Npc*)>& exdesc = {}, const Fn<bool(Npc*)>& enablecheck = {}, bool vistor = false,
              const Action<UI::InGame::UI_Bnt_SelectNpcItem*, Npc*>& renderfunc = {}, bool incouldExp = false,
              g_emNpcRaceType searchRaceType = g_emNpcRaceType::Wisdom, const Fn<bool(Npc*)>& checkSelected = {},
              const List<Ref<Npc>>& npclist = {}, g_emNpcSex sex = g_emNpcSex::None, bool modal = false,
              int panelInfoStatus = 0, const Action<>& confirmHide = {}, bool AllowDeath = false,
              bool needPause = false, const Str& unavailableTips = {});

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  void DoHideAnimation() override;

 private:
  bool showsDetails() const { return choice_.panelInfoStatus == 1; }
  bool isOffered(Npc* npc) const;
  bool isChosenInAdvance(Npc* npc) const;
  void noteAbsent(Npc* npc);
  void addEntry(Npc* npc, int candidate);
  List<Ref<Npc>> whoStays() const;  // though he isn't listed
  void clickEntry(UI::Event* event);
  void showDetails(int position);
  void tick();
  void showCount();
  void confirm();

  NpcChoice choice_;
  List<Ref<Npc>> absent_ = List<Ref<Npc>>::make();  // of those chosen in advance
  std::set<int> selectedNpcIndex;                   // ticked places of the list
  int curNpcPageIndex = -1;
  bool pause = false;
};

}  // namespace Tolvaran
