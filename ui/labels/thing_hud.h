#pragma once
// What stands by a thing or an area on the screen: its name, how it fares, what it does or waits for.
// Files: thing_hud.cpp (which are shown), thing_hud_texts.cpp (what they say), thing_hud_room.cpp (where they stand).
#include "ui/bindings/UI_ThingHUD.h"

namespace Tolvaran {

class AreaBase;
class BuildingThing;
class Npc;
class Thing;
struct TakenRows;

class ThingHUD : public Object {
  GAME_CLASS(ThingHUD)
 public:
  ThingHUD() = default;
  explicit ThingHUD(Thing* t, AreaBase* a = nullptr);
  ~ThingHUD() override;

  bool get_IsShowing() const { return UIInfo; }
  void Show();
  void Hide();
  void UpdateBase();   // what it says
  void UpdateState();  // what changes all the time: bars, and how far a job is
  // altShow: the player asks for all of them; the others: the camera is too far away for small things, and far enough
  // for areas
  bool CheckShow(bool altShow, bool thingFarSize, bool areaFarSize) const;

  static void UpdateAll(float dt);
  static Npc* namedAt(Vec2 picture);  // whose name is read there
  static void Clear();                // the map ends

 private:
  static void followAreas();
  static void spreadLabels(float dt);
  struct Crowd;
  enum Row { Name, Honour, Job, Bars };
  Rect row(Row which, Vec2 way) const;
  bool show(Row which, bool hasRoom, float dt);  // whether it does
  bool glides() const;
  void glide(TakenRows& seen, float dt);
  Vec2 place() const;  // on the screen
  void measure();
  bool tellsJob() const;
  enum Spot { AtFeet, OverHead, LeftOfHead, RightOfHead };
  Vec2 wayTo(Spot spot) const;
  std::optional<Vec2> roomAt(Spot spot, const Crowd& crowd, bool alsoOnSomebody = false) const;
  std::optional<Vec2> findSpot(const Crowd& crowd, float dt);
  std::optional<Vec2> roomForBars(const Crowd& crowd) const;
  bool isHiddenByFog() const;
  bool updateNpc(Npc& npc);  // whether his job is to be seen
  void updateNeeds(BuildingThing& building);
  Str title() const;

  static inline std::vector<ThingHUD*> all_;
  static inline std::vector<Ref<UI::InGame::UI_ThingHUD>> spare_;
  static inline std::vector<Ref<ThingHUD>> ofAreas_;
  static inline bool altShow_ = false;

  Ref<Thing> thing;
  Ref<AreaBase> area;
  Ref<UI::InGame::UI_ThingHUD> UIInfo;
  float refreshIn_ = 0;
  int blows_ = 0;                 // that had met him when his bars were last filled
  Vec2 at_;                       // on the screen, in whole pixels
  Vec2 way_;                      // from its usual place to where what it says has room
  std::optional<Vec2> stands_;    // how far from that place it is seen, on its way there
  Rect seen_;                     // his body, in cells from his feet; looked at now and then, as that takes time
  Rect body_;                     // the same on the screen, without what sways
  float eyesAt_ = 0;              // cells above his feet
  Spot spot_ = AtFeet;            // where it stands
  float changesIn_ = 0;           // seconds
  float room_[Bars] = {1, 1, 1};  // of what is written: 0 once it has had none for a moment
};

}  // namespace Tolvaran
