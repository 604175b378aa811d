#pragma once
// What stands over a thing on the screen: its name, how it fares, what it does.
#include "ui/bindings/UI_ThingHUD.h"

namespace Tolvaran {

class ThingHUD : public Object {
  GAME_CLASS(ThingHUD)
 public:
  ThingHUD() = default;
  explicit ThingHUD(Thing* t);
  ~ThingHUD() override;

  bool get_IsShowing() const { return UIInfo; }
  void Show();
  void Hide();
  void Update();      // its place
  void UpdateBase();  // what it says
  // altShow: the player asks for all of them; thingFarSize: the camera is too far away for those of small things
  bool CheckShow(bool altShow, bool thingFarSize) const;

  static void UpdateAll(float dt);
  static void Clear();  // the map ends

 private:
  void updateNpc(Npc& npc);
  Str title() const;

  static inline std::vector<ThingHUD*> all_;
  static inline std::vector<Ref<UI::InGame::UI_ThingHUD>> spare_;

  Ref<Thing> thing;
  Ref<UI::InGame::UI_ThingHUD> UIInfo;
  float refreshIn_ = 0;
};

}  // namespace Tolvaran
