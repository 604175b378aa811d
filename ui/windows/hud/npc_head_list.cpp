/*
 * Runs the column of heads as a virtual list: gather() decides who is in Listed and in what order,
 * and render() fills an entry for an index when the list asks for it. OnUpdate() drives this. It
 * rebuilds through UpdateNpcs() when order_ is due or the number of people has changed, and
 * otherwise just redraws at the pace of refresh_. style_ follows the head mode and picks the kind
 * of entry. Clicks act on the selection of the basic mode and, for someone away, open a tip or
 * that person's own window.
 */
#include "ui/windows/hud/npc_head_list.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_race_type.h"
#include "engine/app/time.h"
#include "game/enums/game_mode.h"
#include "game/replay/replay_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/npc_practice.h"
#include "save/globle_data_mgr.h"
#include "save/player_settings.h"
#include "ui/bindings/UI_Bnt_NpcHead.h"
#include "ui/bindings/UI_Bnt_NpcHeadSimple.h"
#include "ui/bindings/UI_Button_Target.h"
#include "ui/bindings/UI_NextPageBtn.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "ui/windows/world/trips.h"
#include "uikit/tweens.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// Spirit beasts aren't taken from here; gather() adds them from LingShouMgr.
List<Ref<Npc>> people() { return currentMap()->Things->GetPlayerActiveNpcs(g_emNpcRaceType::Wisdom); }

// Visitors come last and disciples first; among equals the smaller value, then the older id.
auto placeOf(Npc* npc, int sortType) {
  // A time of 0 or less counts as not set and sorts behind the real ones.
  auto since = [](float time) { return time > 0 ? time : std::numeric_limits<float>::max(); };
  auto& practice = *npc->get_Practice();
  float value = 0;
  if (sortType == 0) value = since(npc->BecomePlayerTime);
  if (sortType == 1) value = since(npc->BecomePlayerDiscipleTime);
  // Rank 0 of someone who is no disciple becomes 9999, so that it doesn't come before the real
  // ranks.
  if (sortType == 2) value = float(practice.MasterRank == 0 && !npc->get_IsDisciple() ? 9999 : practice.MasterRank);
  // Negated to put the higher stage first: -5 sorts before -2.
  if (sortType == 3) value = -practice.get_LogicStageP();
  // Tuples compare from left to right and false comes before true. The id settles ties, so equal
  // values don't change places between rebuilds.
  return std::tuple(npc->get_IsVistor(), !npc->get_IsDisciple(), value, npc->ID);
}

bool absent(Npc* npc) { return !npc->AtG || npc->get_IsHide(); }

Npc* npcOf(Element* head) { return as<Npc>(head->get_data4().toObject()); }

// Null for a spirit beast that is away.
Npc* clickedNpc(UI::Event* event) {
  Npc* npc = npcOf(as<Element>(event->data.toObject()));
  return npc && npc->IsValid && !(npc->get_IsLingShou() && absent(npc)) ? npc : nullptr;
}

void switchStyle(UI::Event* event) {
  // The style button lies in a head, and without this its click could also count as one on the
  // person.
  event->stop();
  Wnd_GameMain::get_NpcHeadMode() == 0 ? Wnd_GameMain::ReturnNormalMode() : Wnd_GameMain::set_NpcHeadMode(0);
}

}  // namespace

NpcHeadList::NpcHeadList(UI_WindowGameMain* screen) : screen_(screen) {
  auto& settings = *GlobleDataMgr::Instance;
  // What is stored is whether the group is hidden, the reverse of the field. A value other than 1
  // shows it.
  ShowDisciple = settings.GetInt("hide_state_0") != 1;
  ShowWorker = settings.GetInt("hide_state_1") != 1;
  SortType = PlayerSettings::NpcSortType.get();

  auto& list = *screen->m_lisNpcs;
  list.setVirtual();
  list.itemRenderer = [this](int index, Element* entry) { render(index, entry); };
  list.itemProvider = [this](int) { return Str(style_ == 0 ? UI_Bnt_NpcHeadSimple::URL : UI_Bnt_NpcHead::URL); };
  list.onClickItem().add([this](UI::Event* event) { click(event); });
  list.onRightClickItem().add([this](UI::Event* event) { follow(event); });

  auto& filter = *screen->peopleFilter();
  // Left clicks go round four states: both groups, disciples alone, workers alone, none, and both
  // again. From disciples alone, the two flags differ, so disciples go off, and workers come on.
  filter.onClick().add([this] { showGroups(ShowDisciple == ShowWorker, !ShowWorker); });
  filter.onRightClick().add(UI::Handler(switchStyle));
  filter.setTooltip([this](Element* button, const Value& value) { return GetNpcShowConditionTip(button, value); });
}

void NpcHeadList::showGroups(bool disciples, bool workers) {
  ShowDisciple = disciples;
  ShowWorker = workers;
  GlobleDataMgr::Instance->SetInt("hide_state_0", !disciples);
  GlobleDataMgr::Instance->SetInt("hide_state_1", !workers);
  UpdateNpcs();
}

Str NpcHeadList::GetNpcShowConditionTip(Element*, const Value&) const {
  auto word = [](bool on) { return on ? TFMgr::Get("开") : TFMgr::Get("关"); };
  return formatText(TFMgr::Get("角色按钮显示\n左键点击:\n显示内门:{0}\n显示外门:{1}\n\n右键点击:\n简易模式:{2}"),
                    word(ShowDisciple), word(ShowWorker), word(style_ == 0));
}

void NpcHeadList::OnUpdate() {
  StepHeadShow();
  fitScreen();
  if (!refresh_.due()) return;
  // gather() counts the people before it filters them, so a hidden group doesn't look like a
  // change here. An arrival needn't wait for order_.
  if (order_.due() || people().Count() != population_)
    UpdateNpcs();
  else
    screen_->m_lisNpcs->refreshVirtualList();
}

// Whole heads only, and more of them while no panel lies below. Who was selected stays in view.
void NpcHeadList::fitScreen() {
  constexpr float Panel = 246, Gap = 8;
  auto& list = *screen_->m_lisNpcs;
  if (list.get_childCount() == 0) return;
  const UI::Element& orders = *screen_->orderRow();
  const bool hasRoom = orders.get_showing() && screen_->m_ShowTeam->get_selectedIndex() == 0;
  const float end = hasRoom ? orders.get_y() - Gap : screen_->get_height() - Panel;
  const float each = list.getChildAt(0)->get_height() + list.get_lineGap();
  // The last head needs no gap below it, hence the gap added before the division and taken off
  // after. With 500 of room, heads of 60 and gaps of 5, 505 / 65 gives 7 heads and a height of
  // 450.
  const float height = std::floor((end - list.get_y() + list.get_lineGap()) / each) * each - list.get_lineGap();
  // Scrolling just when the list gets shorter leaves the player's own scrolling alone in the other
  // frames.
  const bool shrinks = height < list.get_height();
  list.set_height(height);
  auto selection = shrinks && UILogicMgr::Instance ? UILogicMgr::Instance->BasicMode : nullptr;
  const int selected = selection ? Listed.IndexOf(as<Npc>(selection->get_CurSelectThing())) : -1;
  if (selected >= 0) list.scrollToView(selected);
}

void NpcHeadList::StepHeadShow() {
  ChangeHeadShowTimer += Engine::Time::realDelta();
  // Style 2 shows names for 8 seconds and jobs for 10; a higher style takes 4 and 5.
  float stay = (ShowNpcState ? 5.f : 4.f) * (style_ == 2 ? 2.f : 1.f);
  if (style_ < 2 || ChangeHeadShowTimer <= stay) return;
  ChangeHeadShowTimer = 0;
  ShowNpcState = !ShowNpcState;
  auto& list = *screen_->m_lisNpcs;
  // The entries get their new texts first, then fade in from transparent.
  list.refreshVirtualList();
  for (int i = 0; i < list.get_childCount(); ++i) {
    auto head = as<UI_Bnt_NpcHead>(list.getChildAt(i));
    if (!head) continue;
    for (UI::Element* text : std::initializer_list<UI::Element*>{head->m_title, head->job()}) {
      text->set_alpha(0);
      UI::Tweens::alpha(text, 1, 0.4f);
    }
  }
}

void NpcHeadList::UpdateNpcs() {
  if (!currentMap() || GameMain::Instance->TeachMode) return;
  auto& list = *screen_->m_lisNpcs;
  // The two kinds of entry can't stand in for each other, so the list is emptied when the style
  // changes to or from 0. Going from 1 to 2 keeps the entries.
  if (int style = Wnd_GameMain::get_NpcHeadMode(); (std::exchange(style_, style) == 0) != (style == 0))
    list.set_numItems(0);
  // Has to run before the count is set, because render() takes its person from Listed by index.
  gather();
  list.set_numItems(Listed.Count());
  screen_->shortHeadsMark()->set_color(style_ == 0 ? Color{1, 0.92f, 0.016f, 1} : Color{1, 1, 1, 1});
  // Page 0 is for none, 1 for workers, 2 for disciples and 3 for both.
  screen_->peopleFilter()->m_Mode->set_selectedIndex(2 * ShowDisciple + ShowWorker);
}

void NpcHeadList::gather() {
  auto all = people();
  auto mode = GameWatch::Instance()->Mode;
  population_ = all.Count();
  Listed.Clear();
  if (mode == g_emGameMode::RPG) {  // the party has a bar of its own
    for (int i = 0; i < all.Count(); ++i) all[i]->RPGIdx = i, all[i]->RPGIdxC = all.Count();
    return;
  }
  // Beasts stand first in their manager's order, whatever the two switches say. In a fight the
  // absent ones are left out.
  for (auto& beast : LingShouMgr::Instance->SortedRunningLss)
    if (mode != g_emGameMode::Fight || !absent(beast)) Listed.Add(beast);

  std::vector<std::pair<decltype(placeOf(nullptr, 0)), Npc*>> sorted;
  // The switches go by ShowAsDisciple(), while placeOf() sorts by get_IsDisciple(). The two
  // needn't agree for someone with the WorkBroken flag.
  for (auto& npc : all)
    if (Wnd_GameMain::ShowAsDisciple(npc) ? ShowDisciple : ShowWorker) sorted.emplace_back(placeOf(npc, SortType), npc);
  std::ranges::sort(sorted);
  for (auto& [place, npc] : sorted) Listed.Add(npc);
}

void NpcHeadList::render(int index, Element* entry) {
  Npc* npc = Listed[index];
  // Whoever has become invalid since the last gather() isn't drawn; order_ is hurried so that the
  // list is rebuilt.
  if (!npc->IsValid) return order_.hurry();
  // The list uses its entries again for other people as it scrolls, so the person is tied to the
  // entry only when it changes.
  if (npcOf(entry) != npc) {
    entry->set_data(npc->ID);
    entry->set_data4(Value(npc));
    // Asks the head for its person when the tip is wanted, since that person may have become
    // invalid by then.
    entry->setTooltip([](Element* head, const Value&) {
      Npc* shown = npcOf(head);
      return shown && shown->IsValid ? Wnd_GameMain::GetNpcHeadTip(shown) : Str();
    });
  }
  bool last = index == Listed.Count() - 1;
  if (auto head = as<UI_Bnt_NpcHead>(entry)) {
    fill(*head, npc);
    head->m_IsLast->set_selectedIndex(last);
    // Replaces the handler instead of adding one, as the same entry is rendered again and again.
    if (last) head->styleButton()->onClick().set(UI::Handler(switchStyle));
  } else if (auto small = as<UI_Bnt_NpcHeadSimple>(entry)) {
    fill(*small, npc);
    small->m_IsLast->set_selectedIndex(last);
    if (last) small->m_headStyleBtn->onClick().set(UI::Handler(switchStyle));
  }
}

// A second click brings the map there.
void NpcHeadList::click(UI::Event* event) {
  Ref<Npc> npc = clickedNpc(event);
  auto selection = UILogicMgr::Instance->BasicMode;
  refreshSoon();
  if (!npc || !selection) return;
  Wnd_GameMain::get_Instance()->CloseBuild();  // the panel would lie under it
  // With shift the person joins the selection and the click is done. If that is refused, the tip
  // explains it when others are selected, and the click goes on as a plain one.
  if (event->shift && selection->SelectNpc(npc)) return;
  const bool others = std::ranges::any_of(selection->SelectThings, [&](auto& thing) { return thing != npc; });
  if (event->shift && others)
    Wnd_PublicTips::PopupToCenterWaitSimple(
        TFMgr::Get("只有弟子能一同选中，别的要单独下令。此刻选中的是{0}。", {npc->GetName()}), 3);
  if (selection->SelectThings.Count() <= 1 && selection->get_CurSelectThing() == npc) {
    MapCamera::Instance->turnTo(npc->Key);
  }
  // The panel tells nothing of those who are away. Their own window does.
  const bool isAway = npc->isAway();
  const bool isTold = whereabouts_ && whereabouts_->get_isShowing();
  // The first click on someone away stores the person and opens the tip. The second finds the same
  // person and, if the tip still shows, opens the window instead. A click on someone present
  // clears sought_.
  const bool again = std::exchange(sought_, isAway ? npc : nullptr) == npc;
  if (isTold) whereabouts_->Hide();
  if (isAway && again && isTold)
    showWindow<Wnd_NpcInfo>(npc.get(), 0);
  else if (isAway)
    whereabouts_ = tellWhereIs(*npc, TFMgr::Get("再点一次，细看此人。"));
  // A record of its own, since the list may be folded in the second game
  ReplayMgr::perform<ReplayCommandSetting>(npc, ReplayCommandSetting::Selection);
}

// A right click selects the person at once and makes the camera follow.
void NpcHeadList::follow(UI::Event* event) {
  Ref<Npc> npc = clickedNpc(event);
  if (!npc || !UILogicMgr::Instance->BasicMode) return;
  Wnd_GameMain::get_Instance()->CloseBuild();
  UILogicMgr::Instance->BasicMode->SelectThing(npc);
  MapCamera::Instance->LockAtThing(npc);
}

}  // namespace Tolvaran

#include "ui/windows/hud/npc_head_list.inc"
