#pragma once
#include "online/arena/npc_fight_online.h"
#include "ui/bindings/UI_YinTianTai.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/npc/figure_picture.h"

namespace Tolvaran {

class Npc;
class Wnd_Message;

// The arena: one of the party goes to the service, opponents come from it, and the platform condenses spirit stones.
// Beside it stands the window about the NPC that is looked at.
class Wnd_YinTianTai : public SingletonWindowEx<Wnd_YinTianTai, UI::InGame::UI_YinTianTai>, public IEscOverride {
  GAME_CLASS(Wnd_YinTianTai)
 public:
  enum Page { Own, Opponent, Platform, FightLog };

  static void Show(OrNull<Npc> npc, int showkey);  // opponents arrive at this cell
  void TryShow(OrNull<Npc> npc, int showkey);
  void SwitchPage(int idx);
  void SelectFightType(int idx);  // of CommentFightType; None shows all
  void RefreshRecordList(const NpcFightOnline::Log& logs);
  void Fight(OrNull<Npc> npc, int fighttype);
  void RandomPage1Npc(int fighttype);  // below 0: of the same kind as the last
  void DownloadNpc(const Str& shareCode, bool norequest = false);
  void Esc() override;
  bool get_PauseWhenUiOpen() const override { return true; }

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

  Ref<Npc> selectNpc;
  Ref<NpcFightOnline::Info> LocalNpcData;

 private:
  int page() const { return UIInfo->m_page->get_selectedIndex(); }
  void turnTo(Page page);
  void setUpPlatform();
  void enableTabs();
  void fillRows(NpcFightOnline::Info* info, Npc* npc);
  void showModel(Npc* npc);
  void placeInfo();
  void giveInfoBack();
  void wait(const char* text);
  void stopWaiting();
  void upload();
  void send();
  void received(Npc* npc);
  void requestLog();
  void listLog();
  void drawLine(int index, Element* line);

  int showkey = 0;
  Ref<Npc> page1npc, modNpc;
  int page1npcid = 0, modNpcId = 0;  // while the window is closed
  int fighttype = 0, logtype = 0;
  NpcFightOnline::Log fightlogs, showlogs;
  Ref<Wnd_Message> msgwnd;  // while an answer is waited for
  bool forceRequestFightLog = false;
  std::optional<Vec2> NpcInfoXy;  // where the NPC's window stood
  bool firstSet = true;
  FigurePicture figure_;
};

}  // namespace Tolvaran
