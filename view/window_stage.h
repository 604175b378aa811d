#pragma once
// What the simulation shows, on a screen: pictures of the map and of all things, effects and sounds.
#include "game/stage/stage.h"

namespace Tolvaran {

namespace UI::InGame {
class UI_WindowGameBegin;
}

class WindowStage : public Stage {
  GAME_CLASS(WindowStage)
 public:
  bool get_Silent() const override { return false; }
  Ref<NpcPicture> MakeNpc(Npc*) override;
  Ref<BuildingPicture> MakeBuilding(BuildingThing*) override;
  Ref<PlantPicture> MakePlant(PlantThing*) override;
  Ref<ThingPicture> MakeItem(ItemThing*) override;
  MapPicture* get_MapPicture() override;
  bool InCamera(int key) const override;
  void LookAt(int key) override;
  void ShakeCamera(float strength, float seconds) override;
  void ShowPaused(bool paused) override;
  void Strike(Vec3 from, Vec3 to) override;

  // Notes, questions and texts (window_stage_texts.cpp). Without a window nobody answers: see Stage.
  void ShowMessage(const Str& text, const Str& title = {}) override;
  void Ask(const Str& text, const Str& title, Action<bool> answer) override;
  void Tell(const Str& text, float seconds, Action<> closed = {}) override;
  void ShowLoading(const Str& text, const Str& title, const Str& tip) override;
  void CloseWindows() override;

 private:
  void cover(const Str& text, bool clickable);
  void uncover();

  Ref<MapPicture> map_;
  Ref<UI::InGame::UI_WindowGameBegin> cover_;  // hides the whole screen
};

}  // namespace Tolvaran
