// Turns the address of an element, as lessons write it, into the element. Windows and lists come to rest first, and
// lists scroll until it is in sight.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "engine/app/time.h"
#include "ui/bindings/UI_MessageWindowBox.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/formations/wnd_accident_zhen.h"
#include "ui/windows/formations/wnd_create_zhen.h"
#include "ui/windows/formations/wnd_zhen_fouse_window.h"
#include "ui/windows/hud/wnd_boss_fouse_window.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_game_main_back.h"
#include "ui/windows/hud/wnd_immerse_cmd.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/menu/wnd_input_panel.h"
#include "ui/windows/messages/wnd_normal_message_box.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/npc/wnd_npc_work.h"
#include "ui/windows/panels/wnd_building_produce.h"
#include "ui/windows/panels/wnd_storage_area.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/people/wnd_jianghu_story.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/pickers/wnd_select_npc.h"
#include "ui/windows/pickers/wnd_select_thing.h"
#include "ui/windows/practice/way_windows.h"
#include "ui/windows/practice/wnd_broken_neck.h"
#include "ui/windows/practice/wnd_fu_patinter.h"
#include "ui/windows/practice/wnd_gong_skill_tree.h"
#include "ui/windows/practice/wnd_select_gongs2.h"
#include "ui/windows/practice/wnd_skill_tree.h"
#include "ui/windows/regions/wnd_open_outs_window.h"
#include "ui/windows/regions/wnd_quick_city_window.h"
#include "ui/windows/school/wnd_school.h"
#include "ui/windows/school/wnd_school_info.h"
#include "ui/windows/search/search_main_panel.h"
#include "ui/windows/trade/wnd_school_give_gift.h"
#include "ui/windows/trade/wnd_school_trade.h"
#include "ui/windows/wnd_message.h"
#include "ui/windows/world/wnd_select_npc4_map.h"
#include "ui/windows/world/wnd_world.h"
#include "uikit/combo_box.h"
#include "uikit/list_view.h"
#include "uikit/root.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {

namespace {

constexpr double Patience = 10;  // real seconds in which a window may still open

// The keys must match the lessons' spelling to the letter, even where it differs from the class,
// as in SelectCommom. Names that need more than a class, such as SearchMain or PopupMenu, are
// handled in startOf.
const std::unordered_map<std::string_view, const Class*>& windows() {
  static const std::unordered_map<std::string_view, const Class*> all{
      {"GameMain", Wnd_GameMain::classInfo()},
      {"GameMainBack", wnd_GameMainBack::classInfo()},
      {"BuildingProduce", Wnd_BuildingProduce::classInfo()},
      {"StorageArea", Wnd_StorageArea::classInfo()},
      {"SelectThing", Wnd_SelectThing::classInfo()},
      {"ImmerseCMD", Wnd_ImmerseCMD::classInfo()},
      {"SelectCommom", Wnd_SelectCommon::classInfo()},
      {"MessageSelect", Wnd_Message::classInfo()},
      {"NormalMessageBox", Wnd_NormalMessageBox::classInfo()},
      {"TipPopPanel", Wnd_TipPopPanel::classInfo()},
      {"InputWindow", Wnd_InputPanel::classInfo()},
      {"StorySelect", Wnd_StorySelect::classInfo()},
      {"NpcInfo", Wnd_NpcInfo::classInfo()},
      {"NpcWork", Wnd_NpcWork::classInfo()},
      {"SelectNpc", Wnd_SelectNpc::classInfo()},
      {"SelectNpc4Map", Wnd_SelectNpc4Map::classInfo()},
      {"SkillTree", Wnd_SkillTree::classInfo()},
      {"GongSkillTree", Wnd_GongSkillTree::classInfo()},
      {"SelectGong", Wnd_SelectGongs2::classInfo()},
      {"MakeFabaoWindow", Wnd_FabaoMakeWindow::classInfo()},
      {"FuPatinter", Wnd_FuPatinter::classInfo()},
      {"BrokenNeck", Wnd_BrokenNeck::classInfo()},
      {"CreateZhen", Wnd_CreateZhen::classInfo()},
      {"AccidentZhen", Wnd_AccidentZhen::classInfo()},
      {"ZhenFouseWindow", Wnd_ZhenFouseWindow::classInfo()},
      {"BossFouseWindow", Wnd_BossFouseWindow::classInfo()},
      {"WindowSchool", Wnd_School::classInfo()},
      {"WindowSchoolInfo", Wnd_SchoolInfo::classInfo()},
      {"SchoolTrade", Wnd_SchoolTrade::classInfo()},
      {"SchoolGiveGift", Wnd_SchoolGiveGift::classInfo()},
      {"WorldMap", Wnd_World::classInfo()},
      {"OutsWindow", Wnd_OpenOutsWindow::classInfo()},
      {"JiangHuWindow", Wnd_JianghuStory::classInfo()},
      {"QuickCity", Wnd_QuickCityWindow::classInfo()},
  };
  return all;
}

// The newest, where there are several.
Component* shownWindow(const Class* type) {
  auto root = Root::instance();
  // Counts down from the last child, which lies on top: with three children it looks at 2, 1 and
  // 0.
  for (int i = root->get_childCount(); i-- > 0;) {
    auto window = as<Window>(root->getChildAt(i));
    // Compares the exact class, so a window derived from the wanted one isn't taken for it.
    if (window && window->getClass() == type) return window->get_contentPane();
  }
  return nullptr;
}

// A menu that has opened over everything else.
Component* shownPopup() {
  auto root = Root::instance();
  for (int i = root->get_childCount(); i-- > 0;) {
    auto menu = dynamic_cast<Component*>(root->getChildAt(i));
    // A popup has no class to go by, so it is known by its shape: it lies directly in the root, is
    // no window and holds a list. The list itself is the answer, so a name in the address is
    // looked for among its entries.
    if (menu && !menu->isWindow() && menu->getChild<UI::ListView>()) return menu->getChild<UI::ListView>();
  }
  return nullptr;
}

Component* startOf(const Str& window) {
  // Null until the main screen is ready; the search then finds nothing yet and tries again in the
  // next frame.
  auto screen = Wnd_GameMain::get_Ready();
  if (window == "SearchMain") return screen ? screen->SearchMainPanel->UIInfo.get() : nullptr;
  if (window == "MessageBox") return screen ? screen->UIInfo->messageBox() : nullptr;
  if (window == "ThingPopupMenu" || window == "PopupMenu" || window == "SelectPop") return shownPopup();
  auto found = windows().find(window.sv());
  Component* content = found == windows().end() ? nullptr : shownWindow(found->second);
  if (content && window == "MessageSelect") return as<Component>(content->getChildAt(0));  // the dialog in its frame
  return content;
}

// Entries of many lists bear their captions, which are in the player's language.
Element* childOf(Component* holder, const std::string& name) {
  // The name as written comes first, so a caption is translated only when no child bears it.
  Element* child = holder->getChild(name);
  if (!child) child = holder->getChild(TFMgr::Get(name));
  auto list = dynamic_cast<UI::ListView*>(holder);
  if (child || !list || !list->get_isVirtual()) return child;
  // A long list holds only the rows that are seen. The one that we look for may stand further down: the next look finds
  // the next rows.
  int next = list->childIndexToItemIndex(list->get_childCount());
  // If rows 0 to 9 of 40 are built, next is 10 and the list scrolls there. After the last row next
  // is 40, which is no item, so it starts again from 0 and goes round until the time is up.
  list->scrollToView(next < list->get_numItems() ? next : 0);
  return nullptr;
}

Component* stepInto(Component* holder, const std::string& name) {
  // The list that drops down is not among the box's children, so this name stands for it in a
  // path.
  if (auto box = dynamic_cast<UI::ComboBox*>(holder); box && name == "ComboList") {
    auto choices = box->get_dropdown();
    return choices ? choices->getChild<UI::ListView>() : nullptr;
  }
  return dynamic_cast<Component*>(childOf(holder, name));
}

// Null until all of it is there and at rest.
Ref<Element> lookUp(const Str& window, const Str& name, const Str& path) {
  Component* at = startOf(window);
  if (!at || !at->get_showing()) return nullptr;
  // An address without a name means the window itself, and its path is then ignored.
  if (name.empty()) return at;
  if (!path.empty())
    for (auto part : splitText(path.sv(), "-")) {
      // For the path "a-b" and the name "c", this goes from the window to a and from there to b; c
      // is then looked for in b.
      at = stepInto(at, std::string(part));
      // A part that is still moving counts as not found, since a hole or an arrow placed now would
      // miss it a moment later.
      if (!at || at->get_hasTween()) return nullptr;
    }
  Element* found = childOf(at, name.str());
  // Entries of lists have no names of their own everywhere: "3" is the fourth.
  bool isNumber = name.sv().find_first_not_of("0123456789") == std::string_view::npos;
  // A child that bears the number as its name goes first. An empty name has already returned
  // above, so there is at least one digit to convert.
  if (!found && isNumber && dynamic_cast<UI::ListView*>(at) && toValue<int>(name.str()) < at->get_childCount())
    found = at->getChildAt(toValue<int>(name.str()));
  if (!found || !found->get_showing() || found->get_hasTween()) return nullptr;
  // Climbs from the element to the root. Each holder that scrolls brings its own child on this way
  // into sight, so a list within a list works too.
  for (Element* inner = found; inner->get_parent(); inner = inner->get_parent())
    if (auto pane = inner->get_parent()->get_scrollPane()) pane->scrollToView(inner);
  return found;
}

}  // namespace

// Takes its texts by value, because the coroutine runs on over many frames, when the caller's own
// may be gone. The result is left in FObj and Error.
Task<> TeachingMgr::FindFObj(Str window, Str name, Str path) {
  FObj = nullptr;
  Error = false;
  LockLeftCtrl = true;
  // Counted in real time, so that a paused game doesn't stretch the wait.
  double until = Engine::Time::real() + Patience;
  // Gives a window that the step before has just opened or closed a moment to do so, before the
  // first look.
  co_await RealSeconds(0.1);
  while (!(FObj = lookUp(window, name, path)) && Engine::Time::real() < until) co_await NextFrame();
  Error = !FObj;
  if (Error) {
    KLog::Err(TFMgr::Get("查找{0}-{1}-{2}失败,请跳过"), window, path, name);
    // A step injected earlier must not pass for the answer to this failure; only one that comes
    // from now on counts.
    InjectTask = nullptr;
  }
  // lookUp may have set lists scrolling in its last look; this lets them settle before the caller
  // uses the element's place.
  co_await RealSeconds(0.2);
  LockLeftCtrl = false;
}

Task<bool> TeachingMgr::find(Ref<TeachUiLock> address) {
  // The path is handed over last, though it stands between window and name in the address.
  co_await FindFObj(address->ParentWindow, address->Name, address->ParentObject);
  co_return !Error;
}

}  // namespace Tolvaran
