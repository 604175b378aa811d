/*
 * Shows the arts stored in the library and gathers a plan of those a person is to study. The
 * filters decide showesoshowlist, a click on a row sets curesoname, and showChoice redraws both
 * lists and the description from that state. CheckEsoLearn is the common test for rows, button and
 * plan. LearnAllEso turns the plan into orders and closes the window; without a person it only
 * serves for looking.
 */
#include "ui/windows/practice/wnd_cang_jing_ge_window.h"

#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_BookShelfCheck.h"
#include "ui/bindings/UI_BookShelfEso.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_esolovebtn.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/practice/skill_tree_chart.h"
#include "ui/windows/prompt.h"
#include "uikit/list_view.h"
#include "work/library_work.h"
#include "work/orders/give.h"

namespace Tolvaran {
namespace {

// An art priced at 400 costs 300 here.
constexpr float LibraryPrice = 0.75f;

EsotericaData* artNamed(const Str& name) { return EsotericaMgr::Instance->GetSysEsoterica(name, true); }

}  // namespace

void Wnd_CangJingGeWindow::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  set_modal(true);
  useFrame(this, info.m_frame);
  info.setChildIndex(info.m_frame, 0);
  // The renderers index the lists directly, so the number of rows must follow each change of
  // showesoshowlist or selectlist; showChoice sees to it.
  info.m_elist->itemRenderer = [this](int i, Element* item) { RenderEsoListItem(showesoshowlist[i], item); };
  info.plan()->itemRenderer = [this](int i, Element* item) { RenderEsoListItem(selectlist[i], item); };
  info.m_gonglist->itemRenderer = [this](int i, Element* item) { RenderGongListItem(i, item); };
  info.m_elist->setVirtual();
  info.m_select->onClick().add([this] { AddLearnEso(); });
  info.m_cot->onClick().add([this] { AddCollectEso(); });
  info.m_copyall->onClick().add([this] { LearnAllEso(); });
  info.m_clearall->onClick().add([this] {
    selectlist.Clear();
    showChoice();
  });
  info.m_onlylrean->tickBox()->onChanged().add([this] { CheckEsoLise(); });
  info.m_F->m_title->set_promptText(tr("查找秘籍"));
  info.m_F->m_title->onChanged().add([this] { CheckEsoLise(); });
}

// Back to no filter and no chosen art, whatever was left from the last visit.
void Wnd_CangJingGeWindow::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  shelf_ = {tr("全部秘籍")};
  curesoname = {};
  expanded_.clear();
  UIInfo->m_onlylrean->tickBox()->set_selected(false);
  UIInfo->m_F->set_text("");
  makeFilters();
}

void Wnd_CangJingGeWindow::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto& library = *CangJingGeMgr::Instance;
  // The person is the third argument and may be left out; as OnHide has cleared the last one, the
  // window then only lets one look.
  if (objs.Count() > 2) _npc = as<Npc>(objs[2].toObject());
  UIInfo->m_OnlyLook->set_selectedIndex(!_npc);
  RefreshGongList();
  CheckEsoLise();
  UIInfo->m_daohang->set_text(
      tr("藏经阁容量：{0}/{1}", library.get_GetUseMemorySize(), library.get_GetMaxMemorySize()));
  UIInfo->m_daohang->set_tooltip(
      tr("藏经阁所能容纳的秘籍。秘籍越深奥，录入占用的容量就越多。\n\n当前藏书量为派中弟子提供:\n降低参悟消耗{0}% ",
         std::round(library.GetCangJingGeLearnBuff() * 100)));
}

void Wnd_CangJingGeWindow::OnHide() {
  SingletonWindowEx::OnHide();
  selectlist.Clear();
  _npc = nullptr;
}

// Lack of insight is no hindrance: he waits until he has enough.
bool Wnd_CangJingGeWindow::CheckEsoLearn(EsotericaData* art, Str& needdes) const {
  // Overwritten at once, so a caller gets an empty text, not an old one, if the art is refused
  // here.
  needdes = "";
  if (!_npc || ArtText::definition(*art).Hide == 1 || !_npc->get_Practice()->CanBeTeach(art->Name)) return false;
  auto& practice = *_npc->get_Practice();
  bool possible = practice.CheckCanLearnEsoteric(art->Name, nullptr, false);
  float price = priceOfArt(*art, *_npc) * LibraryPrice;
  // With a price of 300, experience of 250 swaps the price line for the red text but leaves
  // possible as it is, so the art can still be planned.
  needdes = possible && price <= practice.TreeExp ? tr("参悟经验：{0:F0}/{1:F0}\n", price, practice.TreeExp)
                                                  : ArtText::red(practice.GetCheckCanLearnEsotericString(art->Name));
  if (auto gong = practice.get_Gong()) needdes += tr("\n提高道行：{0}", art->GetRealDifficultyDesc(gong->ElementKind));
  return possible;
}

void Wnd_CangJingGeWindow::RenderEsoListItem(const Str& name, Element* element) {
  auto& item = *as<UI::InGame::UI_BookShelfEso>(element);
  auto art = artNamed(name);
  Str unused;
  // The state Learned here marks an art that is in the plan. Without a person every other row
  // looks learnable, as there is nobody to test.
  SkillTreeChart::showArt(*item.art(), *art,
                          selectlist.Contains(name)             ? LearnState::Learned
                          : !_npc || CheckEsoLearn(art, unused) ? LearnState::Learnable
                                                                : LearnState::Barred);
  item.art()->m_Select->set_selectedIndex(name == curesoname);
  item.favouriteMark()->set_visible(CangJingGeMgr::Instance->CheckCollectList(name));
  item.favouriteMark()->set_touchable(false);
  // set, not add: rows are reused for other arts, and an old handler would still choose its own.
  // name is copied because the click comes after this call.
  item.art()->onClick().set([this, name] {
    curesoname = name;
    showChoice();
  });
}

void Wnd_CangJingGeWindow::showChoice() {
  UIInfo->m_elist->set_numItems(showesoshowlist.Count());
  UIInfo->plan()->set_numItems(selectlist.Count());
  UIInfo->m_SelectCopy->set_selectedIndex(!selectlist.empty());
  UIInfo->m_copyall->set_enabled(!selectlist.empty());
  if (_npc)
    UIInfo->planTitle()->set_title(tr("{0}将研习：{1}/{2}", _npc->GetName(), selectlist.Count(), Select_Max_Count));
  const bool any = !curesoname.empty();
  // Page 0 is left for the case that there are arts but none is chosen; an empty list uses the
  // description to say why.
  UIInfo->m_ShowTips->set_selectedIndex(any || showesoshowlist.empty());
  UIInfo->m_select->set_visible(any);
  UIInfo->m_cot->set_visible(any);
  if (any) return showArt();
  // Used memory tells an empty library from filters that let nothing through.
  UIInfo->description()->set_text(CangJingGeMgr::Instance->get_GetUseMemorySize() > 0
                                      ? tr("没有符合条件的秘籍。")
                                      : tr("藏经阁里还没有秘籍。选中书架，用“录入”把秘籍、功法或弟子所学存进来。"));
}

void Wnd_CangJingGeWindow::showArt() {
  auto& art = *artNamed(curesoname);
  Str need;
  // Runs before the text is put together, since it also fills need.
  UIInfo->m_select->set_enabled(CheckEsoLearn(&art, need));
  UIInfo->m_select->set_title(selectlist.Contains(curesoname) ? tr("取消研习") : tr("研习"));
  UIInfo->m_cot->set_title(CangJingGeMgr::Instance->CheckCollectList(curesoname) ? tr("取消收藏") : tr("收藏"));
  Str text = formatText("[{0}]\n", art.DisplayName) + ArtText::category(art, "分类:{0}\n") + ArtText::school(art) +
             tr("提高道行:{0}\n", art.Difficulty) +
             tr("需求境界：{0}\n", GameDefine::GetGongStageLevelTxt(art.GLevel)) + "\n" + ArtText::description(art) +
             ArtText::effect(art, nullptr) + "\n\n" + need;
  UIInfo->description()->set_text("[size=16]" + withoutLastBreak(Str(KStringUtl::ReplaceWrap(text.sv()))) + "[/size]");
}

void Wnd_CangJingGeWindow::AddLearnEso() {
  Str unused;
  // A toggle: if Remove finds the art, the rest is skipped. Otherwise it joins only below the
  // limit and after CheckEsoLearn, so the plan holds no art twice.
  if (!selectlist.Remove(curesoname) && selectlist.Count() < Select_Max_Count &&
      CheckEsoLearn(artNamed(curesoname), unused))
    selectlist.Add(curesoname);
  showChoice();
}

void Wnd_CangJingGeWindow::AddCollectEso() {
  auto& library = *CangJingGeMgr::Instance;
  library.CheckCollectList(curesoname) ? library.RemoveCollectList(curesoname) : library.AddCollectList(curesoname);
  CheckEsoLise();
}

void Wnd_CangJingGeWindow::LearnAllEso() {
  for (auto& name : selectlist) give<CommandCangJingGe>(_npc, CommandCangJingGe::Study, name);
  // Counted before Hide, because OnHide empties selectlist and drops the person; the orders above
  // need both too.
  bool several = selectlist.Count() > 1;
  Hide();
  if (several) Prompt::tell(tr("你选择了研习多个秘籍，研习弟子会逐个等待自身参悟值足够时再进行研习。"));
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_cang_jing_ge_window.inc"
