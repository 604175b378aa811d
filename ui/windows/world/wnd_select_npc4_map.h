#pragma once
#include <set>

#include "ui/bindings/UI_SelectNpc4Map.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Npc;
class PlaceDef;
class RPGWorldInfoDef;

// Who sets out: into the map of a place, or into a world of adventures. On the left where to, on the right who.
class Wnd_SelectNpc4Map : public SingletonWindowEx<Wnd_SelectNpc4Map, UI::InGame::UI_SelectNpc4Map> {
  GAME_CLASS(Wnd_SelectNpc4Map)
 public:
  static void ShowPlace(const Str& place);           // with the worlds that are entered from there
  HIDDEN static bool canBeEntered(PlaceDef* place);  // by anybody, now
  HIDDEN static Str whyShut(PlaceDef* place);        // by its sect, to everybody
  static void ShowRPGWorld(const List<Str>& worlds);
  HIDDEN static void opensWith(const Str& place, const List<Str>& worlds = {});  // none: those that are known there

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  struct Destination {
    Str title, description;
    std::function<void()> choose;
  };

  void showDestinations();
  void addCategory(const Str& title, const Str& key, const std::vector<Destination>& destinations);
  void SelectPlace(PlaceDef* place);
  void SelectWorld(RPGWorldInfoDef* world);
  void offer(List<Ref<Npc>> candidates, const Str& title, const Str& description, const Str& whyNobody);
  bool WorldNpcCheck(Npc* npc) const;
  void clickEntry(UI::Event* event);
  void tick();
  void showCount();
  void confirm();

  Ref<PlaceDef> place_;  // also while a world is chosen that is entered from it
  List<Ref<RPGWorldInfoDef>> worlds_;
  Ref<RPGWorldInfoDef> selectworld;
  bool placeIsChosen_ = false;
  int MinCount = 1, MaxCount = 0;
  std::set<int> selectedNpcIndex;  // ticked places of the list
  int curNpcPageIndex = -1;
};

}  // namespace Tolvaran
