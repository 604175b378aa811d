#include "ui/windows/guide/guide_news.h"

#include "ui/windows/guide/achievement_windows.h"
#include "ui/windows/guide/handbook_windows.h"
#include "ui/windows/guide/wnd_treasure_book.h"

namespace Tolvaran {

template <class Wnd>
static Wnd* showing() {
  return Wnd::get_HasInstance() && Wnd::get_Instance()->get_isShowing() ? Wnd::get_Instance() : nullptr;
}

void tellGuides(const Str& what, const Value& value) {
  if (what == "achievement") Wnd_AchievementShow::AchievementShow(value.to<int>());
  if (what == "tasks")
    if (auto book = showing<Wnd_TreasureBook>()) book->needUpdate = true;
  if (what == "handbook")
    if (auto lore = showing<Wnd_IllustratedHandbookWindow>()) lore->ShowOrUpdate();
}

}  // namespace Tolvaran
