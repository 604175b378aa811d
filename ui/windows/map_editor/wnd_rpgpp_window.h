#pragma once
// The properties of a thing, a point or a trap of an edited map. While several things are selected, the rows that are
// ticked go to all of them.
#include "ui/bindings/UI_MakerCom.h"
#include "ui/bindings/UI_PPWindow.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/map_editor/property_target.h"

namespace Tolvaran {

class RPGThingDef;
enum class g_emRPG_Element_Type;

class Wnd_RPGPPWindow : public SingletonWindowEx<Wnd_RPGPPWindow, UI::InGame::UI_PPWindow> {
  GAME_CLASS(Wnd_RPGPPWindow)
 public:
  Ref<Thing> m_curthing;
  Ref<AreaBase> m_curarea;
  bool IsMul = false;
  g_emRPG_Element_Type Element_Type = {};
  // Copies, which go into the map when the player saves
  List<Ref<RPG_InteractiveOpt>> cusopts;
  List<Ref<RPG_Event_Callback>> callbacks;

  HIDDEN static void opensWith(Thing* thing);
  void DoShowOrUpdate(OrNull<Thing> thing, OrNull<AreaBase> area);  // one of them
  void UpList();
  void Save();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  void OnUpdate() override;

 private:
  using View = UI::InGame::UI_MakerCom;
  enum Page { Text, Choice, Ticks, Options, Events, TwoTexts };
  using Write = std::function<bool(PropertyTarget&, View&)>;  // false: refused, and the player knows why
  struct Row {
    Str key;
    Ref<View> view;
    Write write;
  };

  View& add(Page page, const Str& key, const Str& caption, const Write& write);
  View& addText(const Str& key, const Str& caption, const Str& value, const Write& write);
  View& addChoice(const Str& key, const Str& caption, const List<Str>& items, const List<Str>& values, const Str& value,
                  const Write& write);
  void addIdentity(RPG_Element_Identity* identity);

  void listThing(const PropertyTarget& target);
  void listPerson(Npc* npc);
  void listArea(const PropertyTarget& target);
  void addValues(const PropertyTarget& target);
  void addValue(const PropertyTarget& target, const Str& key, RPGThingDef& def);
  void addSystemOptions(const PropertyTarget& target);
  void addOwnOptions(const PropertyTarget& target);
  void addEvents(const Str& caption, RPG_Event_Callbacks* stored);

  void choiceChanged(const Str& key);
  void enableByConditions();
  Row* rowOf(const Str& key);
  bool write(const PropertyTarget& target, bool tickedOnly);
  void showOwnOptions(View& view);
  void showEvents(View& view);
  static Str valueOf(const View& view);

  HIDDEN std::vector<Row> rows_;
  Ref<Thing> firstSelected_;
};

}  // namespace Tolvaran
