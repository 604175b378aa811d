#pragma once
// Kinds of buildings, their labels, the buildings themselves, and what each can be made of.
#include "defs/ui_lists.h"
#include "ui/bindings/UI_GameMainList.h"
#include "ui/blueprints/blueprint_data.h"

namespace Tolvaran {

class BuildMenu : public Object {
  GAME_CLASS(BuildMenu)
 public:
  using Entry = UIMainMenuListDef_Data;

  BuildMenu() = default;
  HIDDEN explicit BuildMenu(UI::InGame::UI_GameMainList* panel);

  Str listType, listLabel;  // no label: the entries that have none
  Str LastStuff;            // is kept for the next building that accepts it
  List<Ref<Entry>> showdatas = List<Ref<Entry>>::make();
  List<Ref<BlueprintData>> bluedatas = List<Ref<BlueprintData>>::make();  // shown after them

  bool open();  // false: nothing can be built
  void close();
  void showType(const Str& type);
  void showLabel(const Str& label);
  void stockChanged();  // or what is planned for
  void forgetChoice();  // the map has left the mode that the menu began
  void RefreshList();   // the blueprints or their labels have changed

 private:
  HIDDEN static constexpr Color PlainTitle{0.95f, 0.91f, 0.8f, 1};

  void MainListRenderer(Entry* entry, UI::InGame::UI_bnt_building* item);
  void choose(Entry* entry);  // null: none
  static Str laidOut();       // the building that waits on the map for the player's word
  static void tellDropped(const Str& laidOutBefore);
  void showChoice(Entry* entry);

  // build_menu_materials.cpp
  static ThingDef* buildingOf(Entry* entry);  // null for orders
  static List<Ref<ThingDef>> materialsOf(ThingDef* def);
  static bool lacksMaterial(ThingDef* def);
  static Str tipOf(ThingDef* def);
  ThingDef* materialFor(ThingDef* def) const;
  void UpdateStuffList(Entry* entry);

  // build_menu_blueprints.cpp
  bool showsBlueprints() const;
  static void addPlayersLabels(List<Str>& labels);
  void collectBlueprints();
  UI::Picture* GetIconTexture(const Str& file);  // read once; null if it is no picture
  void showBlueprint(BlueprintData* blueprint, UI::InGame::UI_bnt_building* item);
  void chooseBlueprint(int key);
  void showBlueprintNeeds();
  void _clickchangeLabel(int key, const Action<>& done);

  Ref<UI::InGame::UI_GameMainList> panel_;
  Ref<Entry> chosen_;
  Ref<BlueprintData> chosenBlueprint_;
  HIDDEN Dict<Str, Ref<UI::Picture>> tex2s;
};

}  // namespace Tolvaran
