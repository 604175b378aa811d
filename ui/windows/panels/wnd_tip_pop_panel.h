#pragma once
#include "ui/bindings/UI_NewNewTips.h"
#include "ui/framework/cadence.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// All there is to know about one item, plant, building or puppet.
//   ShowOrUpdate({thing, npc for whom it is looked at, stay, cantuse, onlyinfo}); all but the first may be left out.
class Wnd_TipPopPanel : public SingletonWindowEx<Wnd_TipPopPanel, UI::InGame::UI_NewNewTips> {
  GAME_CLASS(Wnd_TipPopPanel)
 public:
  HIDDEN static void opensWith(Thing* thing);

  Ref<Thing> thing;
  bool AutoOpen = false;  // the player wants it to follow the selection

  // The tip shows while the pointer is over that element.
  static void AddBind(Element* ct, Thing* t, Npc* owner = nullptr, bool cantuse = false);
  static void RemoveBind(Element* ct);
  static Str GetInfoTxt(Thing* tthing, OrNull<Npc> tnpc);  // the same texts, for another place
  Str GetTongLingDesc() const;
  static Str ValueToSymbol(float value, float step, int max);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void UpdateData();
  void fitHeight();
  void place();
  void followThing();

  Ref<Npc> npc_;
  bool cantuse_ = false, onlyinfo_ = false;
  Ref<Element> boundTo_;  // it stands beside this one; else beside the thing panel
  Cadence renewal_{0.5f};
};

}  // namespace Tolvaran
