#pragma once
#include "ui/bindings/UI_NpcInfo.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/npc/figure_picture.h"

namespace Tolvaran {

class ItemThing;
class PropertyDef;
class NpcMemery;
class NpcPage;
class NpcRolepaintUI;
class Panel_Equpt;
class Panel_NpcHealth;
class Panel_NpcInfoPanel;
class Panel_NpcMood;
class Panel_NpcPractice;
class Panel_NpcRelation;

// All about one person, or about an item that has come alive: ShowOrUpdate({thing}) or ShowOrUpdate({thing, tab}).
class Wnd_NpcInfo : public SingletonWindowEx<Wnd_NpcInfo, UI::InGame::UI_NpcInfo>, public IEscOverride {
  GAME_CLASS(Wnd_NpcInfo)
 public:
  HIDDEN static void opensWith(Thing* thing, int tab);
  enum Tab { Info, Mood, Health, Practice, Equipment, ItemMood };
  using SlotAction = Fn<bool(Component*)>;

  Wnd_NpcInfo();
  ~Wnd_NpcInfo() override;
  static bool IsSelected(Npc* npc);  // only in adventures
  static bool HasNewInfo(OrNull<Npc> npc, const Str& tag);
  HIDDEN static Str pageOf(int id, int tab);  // stands in data5 of the open window

  static inline bool showing = false;
  Ref<Npc> npc;
  Ref<Thing> thing;              // the item spirit, in place of a person
  bool Open4YinTianTai = false;  // it stands beside the arena's window
  Ref<Panel_NpcInfoPanel> PropertyPanel;
  Ref<Panel_NpcMood> MoodPanel;
  Ref<Panel_NpcRelation> RelationPanel;
  Ref<Panel_NpcHealth> HealthPanel;
  Ref<Panel_Equpt> EquptPanel;
  Ref<Panel_NpcPractice> PracticePanel;

  void SetNpcSelect(OrNull<Thing> t);
  void UpdateMode();
  // The sheet about a slot's item. Its left button closes it if `lck` answers true.
  void ShowEquptTips(ItemThing* item, Component* context, const Str& tipdesc, const SlotAction& lck,
                     const SlotAction& rck, const Action<Component*>& activefu);
  void HideEquptTips();

  List<Str> get_AutoPosComonetPath() const override { return {"this"}; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;
  void Esc() override;

 private:
  std::array<NpcPage*, 6> pages() const;
  int tab() const { return UIInfo->m_Mode->get_selectedIndex(); }
  void selectTab(int index);
  void watchEvents();
  void showPerson(Npc* person, int index, const Objects& objs);
  void ShowLifeThingData(Thing* spirit);
  void showLikeness();
  void showOrigin();
  void RefreshNpcBtns();
  void setUpEquptTips();
  void FuClick();
  void showFuState();

  // Lists beside the pages (wnd_npc_info_lists.cpp)
  void setUpLists();
  void refreshLists();
  void UpdateAllP();
  void ModifyPP(PropertyDef* def);
  void UpdateAllDrug();
  void UpdateAllRelation();
  void UpdateAllFromAnimalProperty();
  void UpdateBadMood();
  void UpdateRelationList();
  void showMemories(UI::ListView* list);
  List<Ref<NpcMemery>> memories() const;
  void RenderMemeryListItem(int index, Element* item);
  void UpdateTitle();
  void SetTitle();

  Ref<NpcRolepaintUI> npcRUI;
  List<Ref<Npc>> lisRelationNpcs;
  bool needUpdateAllP = false;
  SlotAction _lck, _rck;
  Action<Component*> _activefu;
  Ref<Component> _context;
  Ref<NpcMemery> newestMemory_;
  FigurePicture figure_;
  EventWatch events_;
};

}  // namespace Tolvaran
