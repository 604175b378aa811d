#pragma once
#include "ui/bindings/UI_ThingHUD.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// A label over a thing, an area or a point of the map. Whoever gets one disposes of it.
class Wnd_ThingHUD : public WindowEx<UI::InGame::UI_ThingHUD> {
  GAME_CLASS(Wnd_ThingHUD)
 public:
  // Over a bare point, its owner writes the title.
  static Wnd_ThingHUD* Get(Thing* t = nullptr, AreaBase* a = nullptr, Vec3 vect = {});

  Ref<Thing> thing;
  Ref<AreaBase> area;
  Vec3 pos;

  void OnUpdate() override;

 private:
  bool isWanted(float zoom) const;
  void showName();
  void showWork(Npc* npc);

  Str shownName_;
};

}  // namespace Tolvaran
