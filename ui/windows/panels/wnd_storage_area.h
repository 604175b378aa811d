#pragma once
#include "map/areas/area_storage.h"
#include "ui/bindings/UI_WindowStorage.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// What a storage area takes. Kinds, grades and qualities count from the moment the window closes or the game is
// saved, so that nothing is carried away while the player is still choosing.
class Wnd_StorageArea : public SingletonWindowEx<Wnd_StorageArea, UI::InGame::UI_WindowStorage> {
  GAME_CLASS(Wnd_StorageArea)
 public:
  HIDDEN static void opensWith(AreaBase* storage);
  void Select(AreaStorage* storage) { ShowOrUpdate({storage}); }

  Ref<AreaStorage> area;

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;
  HIDDEN void takeChoices();

 private:
  std::array<UI::Button*, 6> elementButtons() const;
  std::array<UI::Button*, 5> qualityButtons() const;
  void showPriority();
  void showGroup(int index);
  void OnRangeChanged();
};

}  // namespace Tolvaran
