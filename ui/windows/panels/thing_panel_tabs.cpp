// The tabs above the panel, which open the windows about a person.
#include "game/game_main.h"
#include "npc/npc.h"
#include "ui/framework/show_window.h"
#include "ui/windows/beasts/wnd_ls_action_record.h"
#include "ui/windows/beasts/wnd_ls_food_info.h"
#include "ui/windows/npc/panel_npc_practice.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/npc/wnd_npc_setting.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/practice/wnd_skill_select_panel.h"

namespace Tolvaran::ThingPanel {
namespace {

// Tab::opened compares against this function's address to recognise the tabs that are pages of the
// info window.
Window* npcInfo(Thing* thing, int page) { return showWindow<Wnd_NpcInfo>(thing, page); }
template <class W>
Window* about(Thing* thing, int) {
  return showWindow<W>(as<Npc>(thing));
}
// The window in which this way of cultivation is pursued; it may also be refused.
Window* wayOf(Thing* thing, int) {
  // Null is returned even when the panel was opened, so openTab puts no mark on it and a second
  // click opens it again instead of closing it.
  if (auto npc = as<Npc>(thing); npc && npc->get_Practice()->get_Gong()) Panel_NpcPractice::OpenPracticePanel(npc);
  return nullptr;
}

enum class Again { Closes, ClosesOutsideLessons, Refreshes };  // what a second click does

struct Tab {
  const char* name;
  Window* (*open)(Thing*, int page);
  int page = 0;
  Again again = Again::Closes;

  // By what the open window is known. Tabs that lead to the same page count as one.
  Str opened(const Thing& thing) const {
    // "Parctice" and "LCInfo" both lead to page 3 and so get the same mark. Other tabs are told
    // apart by name: "FoodList" for the thing with ID 12 gives "12/FoodList".
    return open == npcInfo ? Wnd_NpcInfo::pageOf(thing.ID, page) : Str(formatText("{0}/{1}", thing.ID, name));
  }
};
// The names serve both as child names in m_NpcInfoBnts and as the keys callers pass, so their
// spelling must match on all sides.
constexpr Tab Tabs[] = {{"Info", npcInfo, 0, Again::ClosesOutsideLessons},
                        {"Mood", npcInfo, 1},
                        {"Health", npcInfo, 2},
                        {"Parctice", npcInfo, 3, Again::ClosesOutsideLessons},
                        {"Equpt", npcInfo, 4},
                        {"ItemMood", npcInfo, 5},
                        {"LCInfo", npcInfo, 3},
                        {"Body", wayOf},
                        {"Comprehend", wayOf},
                        {"God", wayOf},
                        {"FoodList", about<Wnd_LsFoodInfo>},
                        {"LCAction", about<Wnd_LsActionRecord>},
                        {"NPCSetting", about<Wnd_NpcSetting>, 0, Again::Refreshes}};

}  // namespace

// Tabs not named are hidden, so the caller must give the full set each time.
void showTabs(Info& info, std::initializer_list<const char*> names) {
  for (auto& tab : Tabs) {
    bool wanted = std::ranges::count(names, std::string_view(tab.name));
    auto button = as<UI_Button_NpcData>(info.m_NpcInfoBnts->getChild(tab.name));
    button->set_visible(wanted);
    button->m_plus->set_visible(false);
  }
}

// An open window with this tab's mark is hidden, and nothing is opened, if the caller wants
// closing and the tab allows it; in TeachMode the ClosesOutsideLessons tabs do not. Otherwise the
// tab is opened again. The skill selection is hidden in any case, even for an unknown name or a
// null thing.
void openTab(const Str& name, Thing* thing, bool closes) {
  Wnd_SkillSelectPanel::HideSelectSkill();
  for (auto& tab : Tabs) {
    if (name != tab.name || !thing) continue;
    const Str shown = tab.opened(*thing);
    auto root = Root::instance();
    closes = closes && (tab.again == Again::Closes ||
                        (tab.again == Again::ClosesOutsideLessons && !GameMain::Instance->TeachMode));
    for (int i = 0; closes && i < root->get_childCount(); ++i)
      if (auto open = as<Window>(root->getChildAt(i)); open && open->get_data5() == Value(shown)) return open->Hide();
    // The mark left here is what the search above finds on the next click.
    if (auto window = tab.open(thing, tab.page)) window->set_data5(shown);
  }
}

}  // namespace Tolvaran::ThingPanel
