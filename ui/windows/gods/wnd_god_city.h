#pragma once
#include "npc/npc.h"
#include "ui/bindings/UI_WindowGodCity.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/gods/god_city_build_helper.h"
#include "ui/windows/gods/wnd_god_wish.h"

namespace Tolvaran {

// A god's city over the whole screen: its land and buildings, believers, guardians and wishes.
class Wnd_GodCity : public SingletonWindowEx<Wnd_GodCity, UI::InGame::UI_WindowGodCity> {
  GAME_CLASS(Wnd_GodCity)
 public:
  Ref<Npc> npc;
  Ref<GodCityBuildHelper> CityHelper;
  Ref<Wnd_GodWish> GodWishPanel;
  Ref<GCityBuilding> SelectBuilding;

  void ShowCity(OrNull<Npc> n);
  static float Ling2ListenTime(float v) { return std::clamp(v / 1000, 30.f, 300.f); }

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  GodPractice& god() const;
  bool mayRule() const;  // tells the player if not
  void hearOfGod();
  void bindView();
  void DragMove(UI::Event* event);
  void ClickMod(UI::Event* event);
  void ClearUI();
  void UpdateNumbers();
  void showListening();
  void BeginListen();

  // wnd_god_city_buildings.cpp
  void bindBuildings();
  void UpdateBuildingList();
  void ClickBuildingBnt(Element* item);
  void ShowBuilding(int id);
  void showDemands();
  void BuildingLevelUp();
  void BuildingCloseOrOpen();
  void BuildingRemove();
  float investitureCost() const;

  // wnd_god_city_believers.cpp
  void UpdateCoreBeliever();
  void ShowGuards();
  void Change2Guard();
  void Change2Guard2(GCityCoreBeliever* data, float cost);
  void BuildingSetGuard();

  Vec2 lastpos;
  float dragged_ = 0;  // since the press; after a drag no click counts
  float sinceRefresh_ = 0;
  EventWatch events_;
};

}  // namespace Tolvaran
