#pragma once
#include "ui/bindings/UI_WindowHelp.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/tips/wnd_public_tips.h"

namespace Tolvaran {

// The help: topics with their pages, and a search through the pages' texts. Shown with true, all topics are unfolded.
class Wnd_Help : public SingletonWindowEx<Wnd_Help, UI::InGame::UI_WindowHelp> {
  GAME_CLASS(Wnd_Help)
 public:
  static void ShowHelp(const Str& name);

  void OnInit() override;
  HIDDEN static void opensWith(bool withTopics);
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void ToUpdateMenu(bool showchild);
  void UpdateMenu();
  void OnClickItem(UIHelpDef* topic);
  void showPage(UIHelpDef* page);
  List<Ref<UIHelpDef>> pagesOf(UIHelpDef* topic) const;  // those that the search finds

  Str sought_;
  Str lastclick;                  // the page that is shown
  Ref<Wnd_PublicTips> notFound_;  // what the last search had to say
  Set<Str> unfolded_ = Set<Str>::make();
};

}  // namespace Tolvaran
