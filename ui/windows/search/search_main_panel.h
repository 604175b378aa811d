#pragma once
// Lists the things of the map, to look at them or to pick them as the targets of an order. It holds the game.
// Files: search_main_panel.cpp (the lists), search_entry.cpp (one entry), search_picks.cpp (what was picked).
#include "ui/bindings/UI_SearchMain.h"
#include "ui/windows/search/thing_search.h"

namespace Tolvaran {

namespace UI::InGame {
class UI_SearchBtn;
}

class SelectThingData : public Object {
  GAME_CLASS(SelectThingData)
 public:
  Ref<Tolvaran::Thing> Thing;
  int Count = 0;
  int DoCount = 0;              // further times that it is done
  List<Ref<Command>> Commands;  // of a pick that was confirmed
};

class SearchMainPanel : public Object {
  GAME_CLASS(SearchMainPanel)
 public:
  static inline bool AllowSameThing = true;  // picks of one thing add up

  SearchMainPanel() = default;
  explicit SearchMainPanel(UI::InGame::UI_SearchMain* searchMain);

  Ref<UI::InGame::UI_SearchMain> UIInfo;
  bool isShowing = false;
  bool InShowTips = false;  // the tip of a thing was open before
  Ref<Thing> selectthing;
  List<Ref<SelectThingData>> thingids = List<Ref<SelectThingData>>::make();             // oldest first
  List<Ref<SelectThingData>> selectThingCommands = List<Ref<SelectThingData>>::make();  // newest first

  void Show(int select = 0, g_emIndividualCommandType commandType = {}, const Str& luamodname = {});  // 0: only to look
  void Hide();
  void UpdateList();
  UI::Element* SelectItem(OrNull<Thing> thing);  // its entry, when it is listed
  void LookThing(OrNull<Thing> thing);
  HIDDEN void watch(Npc* fighter) { fighter_ = fighter; }  // of ours, once it closes

  bool AddThing(Thing* thing, int count);  // false: nothing of it is free
  void RemoveThing(int id, int count);
  Thing* RemoveLastThing();
  int GetThingCount(int id) const;
  bool SelectHaveData() const { return !thingids.empty() || !selectThingCommands.empty(); }
  void ClickOk();

 private:
  void UpdateType();
  void searchAnew();  // and opens the first tab
  bool hasTab(ThingSearch::Kind kind) const;
  void SetSort(int index);
  void showKind(ThingSearch::Kind kind);
  void ItemRenderer(int index, UI::InGame::UI_SearchBtn& entry);
  void SelectItemRenderer(int index, UI::InGame::UI_SearchBtn& entry);
  static void SetBntInfo(UI::InGame::UI_SearchBtn& entry, Thing* thing, int count);
  static void showQualities(UI::InGame::UI_SearchBtn& entry, const std::vector<Ref<Thing>>& things);
  void ClickAllItem(int index);
  void OpenQianKun();
  void leadBack();
  void uncoverTargets();

  bool fitsMode(Thing* thing) const;
  void showPicks();
  Str whatWontStay() const;  // of what is picked to be worn, or is worn now
  void SelectRemoteCount(Thing* thing);
  void RemoveThingCommand(SelectThingData* batch);

  ThingSearch search_;
  ThingSearch::Found found_;
  ThingSearch::Kind kind_ = ThingSearch::Recent;
  std::optional<Vec3> home_;  // where the map was before an order's list led it about
  Ref<Thing> followed_;       // whom it followed then
  Ref<Npc> fighter_;          // whom it shall follow now
  Vec3 ledTo_;
};

}  // namespace Tolvaran
