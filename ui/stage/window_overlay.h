/*
 * Declares the overlay that hands requests of the map views on to the windows and keeps no state
 * itself.
 */
#pragma once
#include "view/overlay.h"

namespace Tolvaran {

// Labels, bubbles and steering for the views of the map.
class WindowOverlay : public Overlay {
 public:
  Ref<Object> makeLabel(Thing* thing) override;
  void updateLabels(float dt) override;
  void clearLabels() override;
  void showSpeech(Thing* thing, const Str& text, float seconds) override;
  // timeLeft becomes the fill amount of a radial picture, so it is a share, not seconds.
  void showQuestion(Thing* beast, const Str& text, int level, float timeLeft) override;
  void hideQuestion(Thing* beast) override;
  void steer(Engine::SceneObject& camera) override;
  void lockKeys(bool locked) override;
  bool hidesTheMap() const override;
  bool isHidden() const override;
};

}  // namespace Tolvaran
