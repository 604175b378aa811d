/*
 * Lists cultivation methods in foldable groups, shows the details of one and reports the player's
 * choice. Select stores the request in fields and shows the window; OnShowUpdate then builds the
 * groups, flattens them into rows and fills the details. The list widget knows only row numbers,
 * so rendering and clicking both translate them through `rows_`, which has to be rebuilt whenever
 * a group changes or folds. A choice is not reported at once: choose() marks it and hides the
 * window, and OnHide runs the callbacks.
 */
#include "ui/windows/practice/wnd_select_gongs2.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "online/comments/comment_mgr.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_GongKindFlag.h"
#include "ui/bindings/UI_GongName.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/practice/wnd_gong_skill_tree.h"
#include "ui/windows/prompt.h"
#include "uikit/list_view.h"
#include "uikit/root.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {
namespace {

// The values serve twice: as the page of the lock controllers and as the thousands in
// GetSortKValue. Reordering them changes both the look and the order of the list.
enum Lock { Owned, NotGained, Hidden };
constexpr int NeverListed = 3;
// The position matters, since GLevel2GInfoIdx returns indices into this order: levels 1, 2 and 3
// go to 4, 3 and 2, level 4 and above to 1, anything below 1 to 0. The last group is filled only
// through back(), with methods the library already has.
constexpr const char* Groups[] = {"无上大法", "登仙之法", "元神之法", "金丹之法", "凡俗之法", "已录入"};

GongDef& definition(const Str& name) { return *PracticeMgr::Instance->GetGongDef(name); }

Lock lockOf(const GongDef& gong) {
  if (SchoolMgr::Instance->IsGongUnLocked(gong.Name)) return Owned;
  return gong.Hide <= 0 ? NotGained : Hidden;
}

}  // namespace

void Wnd_SelectGongs2::Select(Npc* who, const Action<Str>& cb, const Str& selected, const Action<>& hide,
                              bool isCangJingGe) {
  // All fields are set before ShowOrUpdate because OnShowUpdate gets no arguments from here and
  // reads them instead.
  IsCangJingGe = isCangJingGe;
  CloseCallBack = hide;
  CallBack = cb;
  npc = who;
  selectGong = selected;
  ShowOrUpdate();
}

void Wnd_SelectGongs2::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->methods()->itemRenderer = [this](int row, UI::Element* item) { _RenderGongName(row, item); };
  // The element carries its row number as data, put there by _RenderGongName.
  UIInfo->methods()->onClickItem().add(
      [this](UI::Event* event) { _ClickGongName(int(as<UI::Element>(event->data.toObject())->get_data().toWhole())); });
  UIInfo->chooseButton()->onClick().add(this, &Wnd_SelectGongs2::OnSelectGong);
  UIInfo->artsButton()->onClick().add([this] { Wnd_GongSkillTree::ShowSkillTree(selectGong); });
  SoDObjUnder = StarofDavid::NewView(UIInfo->m_FiveBaseUnder, Color{1, 142 / 255.f, 0, 230 / 255.f});
  SoDObjNpc = StarofDavid::NewView(UIInfo->m_FiveBaseNpc, Color{112 / 255.f, 201 / 255.f, 202 / 255.f, 170 / 255.f});
  CenterOn(Root::instance(), true);
}

void Wnd_SelectGongs2::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // Cleared on every showing, so that closing the window without a choice does not run the choice
  // callback.
  runcallback = false;
  UIInfo->m_frame->set_text(TFMgr::Get("功法"));
  UIInfo->m_hint->set_visible(false);
  BuildGongList();
  // Without a preset name the first of the sorted top group is taken. If that group is empty too,
  // the name stays empty and the details are not filled, as UpdateData needs a definition to work
  // on.
  if (selectGong.empty() && !gongsinfo[0].gongs.empty()) selectGong = gongsinfo[0].gongs[0];
  SelectGong(selectGong);
  if (!selectGong.empty()) UpdateData(selectGong);
}

void Wnd_SelectGongs2::OnHide() {
  SingletonWindowEx::OnHide();
  // Both callbacks are moved out before either runs. One of them may call Select again, and
  // clearing the fields afterwards would wipe the new request. The choice is reported before the
  // closing.
  auto chosen = std::exchange(CallBack, {});
  auto closed = std::exchange(CloseCallBack, {});
  if (chosen && runcallback) chosen(selectGong);
  if (closed) closed();
}

// --- The list

int Wnd_SelectGongs2::GLevel2GInfoIdx(int level) { return level < 1 ? 0 : 5 - std::min(level, 4); }

int Wnd_SelectGongs2::GetSortKValue(const Str& name) {
  auto& gong = definition(name);
  // Lock state weighs most, then kind, then element, as long as kind * 100 + element stays below
  // 1000. With kind 1 and element 2, an owned method gets 100 + 2 + 1101 = 1203, one not gained
  // 2203 and a hidden one 3203.
  return int(gong.GongKind) * 100 + int(gong.ElementKind) + 1101 + 1000 * lockOf(gong);
}

void Wnd_SelectGongs2::BuildGongList() {
  gongsinfo.clear();
  for (auto title : Groups) gongsinfo.push_back({TFMgr::Get(title), List<Str>::make()});
  // In library mode a recorded method goes to the last group, whatever group was asked for. The
  // Contains check keeps a name from standing twice in the same group when both loops below bring
  // it.
  auto file = [this](const Str& name, int group) {
    bool recorded = IsCangJingGe && CangJingGeMgr::Instance->CheckGongHas(name);
    auto& gongs = (recorded ? gongsinfo.back() : gongsinfo[group]).gongs;
    if (!gongs.Contains(name)) gongs.Add(name);
  };
  for (auto& name : PracticeMgr::Instance->GetAllGongName())
    if (definition(name).Hide != NeverListed) file(name, 0);
  for (auto& name : SchoolMgr::Instance->GongList)
    if (int level = definition(name).Level; level >= 1) file(name, GLevel2GInfoIdx(level));
  for (auto& group : gongsinfo)
    group.gongs.Sort([](const Str& a, const Str& b) { return GetSortKValue(a) < GetSortKValue(b); });
}

void Wnd_SelectGongs2::RefreshGongList() {
  // Turns groups into rows: an empty group gives none, a folded one its title, an open one its
  // title and methods. If group 0 is folded, 1 is empty and 2 is open with two methods, the rows
  // are (0,-1), (2,-1), (2,0), (2,1). `rows_` must be complete before the count is set, because
  // the renderer looks its row up there.
  rows_.clear();
  for (int group = 0; group < int(gongsinfo.size()); ++group) {
    auto& info = gongsinfo[group];
    if (info.gongs.empty()) continue;
    rows_.emplace_back(group, -1);
    for (int i = 0; info.expand && i < info.gongs.Count(); ++i) rows_.emplace_back(group, i);
  }
  UIInfo->methods()->set_numItems(int(rows_.size()));
}

void Wnd_SelectGongs2::SelectGong(const Str& name) {
  int group = name.empty() ? 0 : GLevel2GInfoIdx(definition(name).Level);
  // The group is opened before the refresh, otherwise its methods have no rows and the search
  // below could not find the one to scroll to.
  gongsinfo[group].expand = true;
  RefreshGongList();
  int place = gongsinfo[group].gongs.IndexOf(name);
  UIInfo->m_NotExist->set_selectedIndex(place < 0);
  // With place -1 this finds the group's title or nothing, and the result is not used.
  auto row = std::find(rows_.begin(), rows_.end(), std::pair{group, place});
  if (place >= 0) UIInfo->methods()->scrollToView(int(row - rows_.begin()));
}

void Wnd_SelectGongs2::_RenderGongName(int row, UI::Element* element) {
  auto& item = *as<UI::InGame::UI_GongName>(element);
  auto [group, place] = rows_[row];
  auto& info = gongsinfo[group];
  item.set_data(row);
  item.m_expandgong->set_selectedIndex(info.expand);
  item.m_gongtype->set_selectedIndex(place < 0);
  // A list element may have shown another row before, so the old tooltip is cleared before the
  // early return for titles.
  item.set_tooltip({});
  if (place < 0) {
    item.m_openflag->set_text(info.expand ? "-" : "+");
    return item.m_levelname->set_text(info.name);
  }
  auto& gong = definition(info.gongs[place]);
  Lock lock = lockOf(gong);
  item.m_gongname->set_text(gong.DisplayName);
  item.m_lock->set_selectedIndex(lock);
  item.m_selected->set_selectedIndex(gong.Name == selectGong);
  item.kindMark()->set_visible(lock == Owned);
  item.kindMark()->m_Kinds->set_selectedIndex(int(gong.GongKind));
  item.kindMark()->m_Element->set_selectedIndex(int(gong.ElementKind));
  item.mark()->set_text(lock == Owned ? TFMgr::Get(CallBack ? "可选" : "已得") : Str(""));
  if (lock == NotGained) item.set_tooltip(TFMgr::Get("尚未获得"));
}

void Wnd_SelectGongs2::_ClickGongName(int row) {
  auto [group, place] = rows_[row];
  auto& info = gongsinfo[group];
  if (place < 0) {
    info.expand = !info.expand;
  } else {
    Str name = info.gongs[place];
    // Clicking the method already shown, or a hidden one, changes nothing, so hidden details
    // cannot be reached from the list.
    if (name == selectGong || lockOf(definition(name)) == Hidden) return;
    selectGong = name;
    UpdateData(name);
  }
  // Needed in both cases: a title changes the number of rows, a method moves the selection mark.
  RefreshGongList();
}

// --- The one that is shown

// A small sect would notice too late.
static Str whoStillWorks(Npc& chosen) {
  using Work = g_emBehaviourWorkKind;
  // Counts active outer disciples without the chosen one, who is about to stop doing chores.
  std::vector<Npc*> others;
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs())
    if (npc != &chosen && npc->get_IsWaiMen()) others.push_back(npc);
  if (others.empty()) return TFMgr::Get("内门弟子不再干杂活：此后就没有人干活了。");
  Str text = formatText(TFMgr::Get("内门弟子不再干杂活：此后只剩{0}人干活。"), int(others.size()));
  std::vector<std::string> undone;
  for (Work work : {Work::Cooking, Work::Hunting, Work::Build, Work::Plant, Work::Mine, Work::Cutoff})
    if (std::ranges::none_of(others, [work](Npc* npc) {
          // A worker counts only if able to do the work and not banned from it. If one of two can
          // cook but is banned and the other cannot cook, cooking is listed as undone.
          return npc->JobEngine->CheckBehaviourEnable(work) && !npc->JobEngine->CheckBehaviourBan(work);
        }))
      undone.push_back(GameDefine::GetWorkName(work).str());
  if (!undone.empty()) text += TFMgr::Get("没人管的活：{0}。到“工作”里给别人勾上。", {Str(listNames(undone))});
  return text;
}

void Wnd_SelectGongs2::UpdateData(const Str& name) {
  auto& info = *UIInfo;
  auto& gong = definition(name);
  Lock lock = lockOf(gong);
  info.m_lock->set_selectedIndex(lock);
  info.m_Select->set_selectedIndex(npc || IsCangJingGe);
  info.m_CangJingGe->set_selectedIndex(IsCangJingGe);
  info.detailsBox()->set_visible(lock != Hidden);
  info.artsButton()->set_visible(gong.GongKind == g_emGongKind::Dao);
  info.m_element->m_Fouls->set_selectedIndex(int(gong.ElementKind));
  info.kindMark()->m_Kinds->set_selectedIndex(int(gong.GongKind));
  info.kindMark()->m_Element->set_selectedIndex(int(gong.ElementKind));
  info.name()->set_text(gong.DisplayName);
  Ref topic = CommentMgr::Instance->GetCommentUIDefInGongInfo(CommentGongSubclassTypes::Gong, &gong);
  ConstructCommentUI(info.m_Btn_Comment, topic);
  info.m_desc->set_text(gong.Desc);
  info.chooseButton()->set_title(TFMgr::Get("选择功法"));
  info.chooseButton()->set_visible(bool(CallBack));
  info.chooseButton()->set_enabled(lock == Owned);
  // The lock reason comes first; the warning about remaining workers appears only when it does not
  // apply and the person is still an outer disciple.
  info.chooseButton()->set_tooltip(lock == NotGained
                                       ? TFMgr::Get("尚未获得。别派或愿以功法交易，游历和奇遇中也能得到。")
                                   : npc && npc->get_IsWaiMen() ? whoStillWorks(*npc)
                                                                : Str());
  info.fit()->set_visible(npc && !IsCangJingGe);
  if (npc)
    info.fit()->set_text(formatText(TFMgr::Get("匹配程度：{0:P0}"), NpcPractice::GetFiveBaseEfficiency(&gong, npc)));
  info.fit()->set_tooltip(TFMgr::Get(
      "修炼的快慢：100%为常速，最慢减半。资质够了功法所需，便在125%以上。蓝色为此人的资质，橙色为功法所需。"));
  showStages(*info.m_stages, gong);
  showCharts(gong);
  // Must stay last: it may replace the button's title and disable it, overriding what was set
  // above.
  if (IsCangJingGe) showLibrary(gong);
}

void Wnd_SelectGongs2::OnSelectGong() {
  auto& gong = definition(selectGong);
  // A method with a SelectDesc asks for confirmation first, except when it is chosen for the
  // library, where nobody takes it up.
  if (gong.SelectDesc.empty() || IsCangJingGe) return choose();
  Prompt::confirm(gong.SelectDesc, method(this, &Wnd_SelectGongs2::choose), TFMgr::Get("《{0}》", {gong.DisplayName}));
}

void Wnd_SelectGongs2::choose() {
  // Set before Hide, since OnHide reads it to decide whether to report the choice.
  runcallback = true;
  Hide();
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_select_gongs2.inc"
