// The tabs above the panel, which open the windows about a person.
#include "game/game_main.h"
#include "ui/windows/panels/thing_panel.h"

namespace Tolvaran::ThingPanel {
namespace {

struct Tab {
  const char *name, *window;
  int page;  // handed to the window after the thing
};
constexpr Tab Tabs[] = {
    {"Info", "Wnd_NpcInfo", 0},         {"Mood", "Wnd_NpcInfo", 1},        {"Health", "Wnd_NpcInfo", 2},
    {"Parctice", "Wnd_NpcInfo", 3},     {"Equpt", "Wnd_NpcInfo", 4},       {"ItemMood", "Wnd_NpcInfo", 5},
    {"LCInfo", "Wnd_NpcInfo", 3},       {"Body", "Wnd_NpcInfo", 3},        {"Comprehend", "Wnd_NpcInfo", 3},
    {"God", "Wnd_NpcInfo", 3},          {"FoodList", "Wnd_LsFoodInfo", 0}, {"LCAction", "Wnd_LsActionRecord", 0},
    {"NPCSetting", "Wnd_NpcSetting", 0}};

}  // namespace

void showTabs(Info& info, std::initializer_list<const char*> names) {
  for (auto& tab : Tabs) {
    bool wanted = std::ranges::count(names, std::string_view(tab.name));
    auto button = as<UI_Button_NpcData>(info.m_NpcInfoBnts->getChild(tab.name));
    button->set_visible(wanted && windowExists(tab.window));
    button->m_plus->set_visible(false);
  }
}

// The same tab a second time closes its window again.
void openTab(const Str& name, Thing* thing) {
  for (auto& tab : Tabs) {
    if (name != tab.name || !thing) continue;
    Str shown = formatText("{0}/{1}", thing->ID, tab.page);
    auto root = Root::instance();
    for (int i = 0; i < root->get_childCount() && !GameMain::Instance->TeachMode; ++i)
      if (auto open = as<Window>(root->getChildAt(i)); open && open->get_data5() == Value(tab.window + shown))
        return open->Hide();
    if (auto window = showWindow(tab.window, {thing, tab.page})) window->set_data5(tab.window + shown);
  }
}

}  // namespace Tolvaran::ThingPanel
