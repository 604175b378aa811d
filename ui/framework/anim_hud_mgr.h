#pragma once
// Short labels with an icon that rise over a place or a thing of the map, and vanish.
//   AnimHUDMgr::get_Instance()->AnimHUDToGameMain(npc, "Jade×2", icon, group, "titlemove", 0.2f);
#include "engine/scene/component.h"
#include "ui/bindings/UI_AnimHUD.h"

namespace Tolvaran {

class Thing;

class AnimHUDMgr : public Engine::Component {
  GAME_CLASS(AnimHUDMgr)
 public:
  static AnimHUDMgr* get_Instance();  // one for each scene

  // Nothing happens without the main screen. Labels of one group follow each other, the latest first, at least
  // `lasttime` seconds apart. `anim` names a transition of the label.
  void AnimHUDToGameMain(Vec3 pos, const Str& title, const Str& icon, const Str& group, const Str& anim,
                         float lasttime);
  void AnimHUDToGameMain(int key, const Str& title, const Str& icon, const Str& group, const Str& anim, float lasttime);
  void AnimHUDToGameMain(OrNull<Thing> t, const Str& title, const Str& icon, const Str& group, const Str& anim,
                         float lasttime);
  int get_PlayingCount() const { return int(playing_.size()); }

 protected:
  void onLateFrame() override;
  void onDestroy() override;

 private:
  struct Label {
    Ref<Thing> thing;  // is followed
    Vec3 pos;
    Str title, icon, anim;
    float lastTime = 0;
    Ref<UI::InGame::UI_AnimHUD> info;
    double shownAt = 0;
  };
  struct Group {
    std::vector<Label> waiting;
    double nextTime = 0;
  };
  void request(Label label, const Str& group);
  void show(Label label);
  static void place(Label& label);

  std::vector<Label> playing_;
  std::unordered_map<std::string, Group> groups_;
};

}  // namespace Tolvaran
