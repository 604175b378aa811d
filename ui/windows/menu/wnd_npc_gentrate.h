#pragma once
#include "ui/bindings/UI_NpcGenerate.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/menu/face_editor.h"
#include "ui/windows/menu/panel_npc_property_panel.h"

namespace Tolvaran {

class OLDDATA;
class NpcRandomMechine;

// The player looks at the first disciples, changes them, and enters the game with them.
class Wnd_NpcGentrate : public SingletonWindowEx<Wnd_NpcGentrate, UI::InGame::UI_NpcGenerate> {
  GAME_CLASS(Wnd_NpcGentrate)
 public:
  Ref<NpcRandomMechine> Mechine;
  bool Frist = false;  // they begin a new game
  Ref<Panel_NpcPropertyPanel> NpcPropertyPanel;

  static void Begin(NpcRandomMechine* people, bool first);

  void InitData(NpcRandomMechine* mechine);
  void RefreshNpcCount() { select(0); }
  void ClearNpcSolt(int count);  // 0: as many as the experiences of the lead ask for
  void RandomNpc(int index);
  void UpdateNpcsMaxSkillScore();

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  HIDDEN static void opensWith(bool first);
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void select(int index);
  int selected() const;
  void markLead();
  void regenerate(int index, const std::function<void()>& make);
  bool mayChangePeople(const char* refusal) const;  // tells the player if not
  void UpdateHead();
  // wnd_npc_gentrate_names.cpp
  void makeNovices();
  void makeReborn(const OLDDATA& old);
  void makeFromName();
  void SetName();
  bool acceptsName(const Str& family, const Str& given, bool renaming = false) const;

  void clickOK();
  void EnterGame2();
  void enter();
  void OnNpcSlotChanged(Thing* thing, const List<Value>& args);

  Ref<FaceEditor> face_;
  bool holdsInput_ = false;
  bool randoming = false;  // changes of the number wait in newslot
  int newslot = 0;
  EventWatch events_;
};

}  // namespace Tolvaran
