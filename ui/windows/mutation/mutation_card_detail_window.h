#pragma once
#include "ui/bindings/UI_MutationCardDetailWindow.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class MutationCardDetailWindow;
class Thing;
enum class g_emMutationExtent;

// Fills a list with one counter for each extent.
void showMutationCounts(UI::ListView* list, const Dict<g_emMutationExtent, int>& counts);

// The mutations in force, the deepest first, with their progress and the time that they have left.
class MutationCardDetailWindow
    : public SingletonWindowEx<MutationCardDetailWindow, UI::InGame::UI_MutationCardDetailWindow> {
  GAME_CLASS(MutationCardDetailWindow)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void OnUpdateTopTitleListView();
  void OnUpdateView();

  bool _isCardDataDirty = false;
  EventWatch events_;
};

}  // namespace Tolvaran
