#pragma once
#include "ui/bindings/UI_BntPlace.h"
#include "ui/bindings/UI_BntPlace_Npc.h"
#include "ui/bindings/UI_WindowPlaces.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/world/place_panel.h"
#include "ui/windows/world/sect_view.h"
#include "ui/windows/world/task_page.h"
#include "ui/windows/world/world_chart.h"

namespace Tolvaran {

// The map of the outer world: the places that are known, the disciples on their way, and the secrets that are told.
class Wnd_World : public SingletonWindowEx<Wnd_World, UI::InGame::UI_WindowPlaces>, public IEscOverride {
  GAME_CLASS(Wnd_World)
 public:
  static inline bool HideNpcShowInMap = false;
  static inline bool LockSize = false;  // by a tutorial

  static bool MustStayInMap(Npc* npc);
  static Str MustStayInMapReason(Npc* npc);
  static void refreshTasks();  // these two only if the map is open
  static void refreshTravellers();
  void LocalPlace(const Str& place, bool click);
  void ChangeMapSize(float distance) { chart_.ChangeMapSize(distance); }
  void ShowPlaceInfo(const Str& name);  // none: closes the panel

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;
  void Esc() override;

 private:
  void initSidePanels();
  void goToRumoured(const Str& place);
  void OnPlaceUpdate();
  void UpdateSecrets();

  // wnd_world_places.cpp
  UI::InGame::UI_BntPlace* addPlaceButton(const Str& name, const Str& title, const Str& icon);
  void addOurPlace();
  void UpdatePlace();
  void placeButtons();

  // wnd_world_travellers.cpp
  void UpdateNpcs();
  void UpdateNpcsShow();
  void ShowNpcInfo(MapExploreData* trip);  // null: closes the panel
  void LookNpc(MapExploreData* trip);
  void callBack(MapExploreData* trip);

  // wnd_world_regions.cpp
  void initRegions();
  UI::InGame::UI_RegionPart* GetRegionPart(int idx) const;
  void UpdateRegionPart();
  void OnSchoolOpenBorder();
  static void showRegionOn(UI::InGame::UI_BntPlace& button, const Str& place);
  void UpdateOutNpcRenYuans();
  void UpdateOutsNpcs();
  void spreadTravellersNames();

  bool showOuts = false;  // who holds each part, in place of where the sect may pass
  WorldChart chart_;
  PlacePanel placePanel_;
  TaskPage taskPage_;
  SectView sectView_;
  Ref<UI::InGame::UI_BntPlace> ourbnt;
  Dict<Str, Ref<UI::InGame::UI_BntPlace>> bnts = Dict<Str, Ref<UI::InGame::UI_BntPlace>>::make();
  Vec2 spotOf(const MapExploreData& trip);

  std::map<int, Ref<UI::InGame::UI_BntPlace_Npc>> npcicondic;
  std::map<int, Vec2> npcbegin;  // where those stand who are at a place
  EventWatch events_;
};

}  // namespace Tolvaran
