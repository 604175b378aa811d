/*
 * Shows a table of workers against kinds of work, where the player switches work on and off, picks
 * one for special attention and chooses an automatic assignment. The settings live in each NPC's
 * JobEngine and in NpcMgr; the window changes them and then redraws from them. showRows takes a
 * copy of the worker list, and the virtual list calls showRow for the rows it needs. Columns fixes
 * the order of the headings, the cells and the marks set in OnUpdate, and event handling runs from
 * OnShowUpdate to OnHide.
 */
#include "ui/windows/npc/wnd_npc_work.h"

#include "core/text/string_util.h"
#include "game/enums/event.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/replay/replay_mgr.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "ui/bindings/UI_AutoSetWorkBtn.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/npc/npc_page.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

using Work = g_emBehaviourWorkKind;

namespace {

// Cleaning goes with carrying.
constexpr Work Columns[] = {Work::OutFire, Work::Treat,  Work::Cooking,  Work::Hunting, Work::Build,    Work::Plant,
                            Work::Mine,    Work::Cutoff, Work::Smithing, Work::Sew,     Work::Handwork, Work::Carry};

Str describe(Work kind) { return TFMgr::Get(GameDefine::workBehaviourDesc.get(kind)); }
// Handlers keep their NPC alive by reference, but it may have become invalid or changed rank since
// the row was drawn, so they ask again before changing anything.
bool stillWorks(Npc& npc) { return npc.IsValid && npc.Rank == g_emNpcRank::Worker; }

Str tipOf(Npc* npc, Work kind) {
  Str skill = tr("技能关联:无");
  if (GameDefine::BehaviourLinkSkill.ContainsKey(kind)) {
    const auto linked = GameDefine::BehaviourLinkSkill.get(kind);
    // The name of the skill alone stands in when there is no mastery to tell.
    const Str mastery = GameDefine::GetSkillDesc(linked, npc);  // empty if the NPC has never tried it
    skill = tr("技能关联:{0}", mastery.empty() ? GameDefine::GetSkillName(linked) : mastery);
  }
  return GameDefine::GetWorkName(kind) + "\n" + tr(npc->JobEngine->VipWork == kind ? "(特别关注)\n" : "") + skill +
         "\n\n" + describe(kind);
}

void showCell(UI::InGame::UI_NpcWorkCheckbox& cell, Npc* npc, Work kind) {
  auto& jobs = *npc->JobEngine;
  // A kind missing from BehaviouSetting is unknown to this NPC; a barred one is known but
  // forbidden. Both grey the cell, and clickCell relies on that.
  bool known = jobs.BehaviouSetting.ContainsKey(kind), barred = jobs.CheckBehaviourBan(kind);
  bool skilled = known && GameDefine::BehaviourLinkSkill.ContainsKey(kind);
  // Fetched even for kinds without a linked skill, but used below only if skilled is true.
  auto skill = GameDefine::BehaviourLinkSkill.get(kind);
  auto& skills = *npc->PropertyMgr->SkillData;
  cell.set_name(enumOf<Work>()->nameOf(int(kind)));
  cell.set_greyed(!known || barred);
  // A setting below 0 means switched off; 0 and above count as on.
  cell.set_selected(known && jobs.BehaviouSetting.get(kind) >= 0);
  cell.m_Love->set_selectedIndex(skilled ? skills.GetSkillLove(skill) : 0);
  // Rounded up, so an evaluation of 3.2 reads as 4. Barred work shows no level.
  cell.m_level->set_text(skilled && !barred ? formatText("{0}", int(std::ceil(skills.GetSkillEvaluate(skill).x))) : "");
  cell.m_VIP->set_selectedIndex(jobs.VipWork == kind);
  cell.m_HighLight->set_selectedIndex(known);
  // The text is made when the tooltip is asked for, so it follows later changes of skill or
  // attention. The reference keeps the object, not its validity, hence the check.
  cell.setTooltip([who = Ref(npc), kind](Element*, const Value&) { return who->IsValid ? tipOf(who, kind) : Str(); });
}

}  // namespace

void Wnd_NpcWork::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  useFrame(this, ui.m_frame);
  ConstructCommentUI(ui.m_frame->m_Btn_Comment, {CommentSecondaryUITypes::WorkSchedule});
  clickback = true;
  PanelTime = make<Panel_TimePlan>(ui.dayPlan().get());
  // The headings are added in the order of Columns, which is also how showRow and OnUpdate match
  // cells to work.
  for (Work kind : Columns) {
    auto head = ui.head()->addItemFromPool();
    head->set_text(GameDefine::GetWorkName(kind));
    head->set_tooltip(describe(kind));
  }
  ui.head()->set_informationOnly(true);
  ui.rows()->setVirtual();
  // Rows are reused for different people as the list scrolls, so showRow has to set everything
  // that depends on the person.
  ui.rows()->itemRenderer = [this](int i, Element* row) { showRow(*as<Row>(row), workers_[i]); };

  ui.modes()->onClickItem().add([this] {
    int mode = UIInfo->modes()->get_selectedIndex();
    // Mode 0 is manual and drops the continual adjusting; a switch between other modes keeps it as
    // it was.
    automate(mode, mode != 0 && NpcMgr::Instance->AutoUpdateJob == 1);
  });
  ui.keepsAdjusting()->onClick().add(
      [this] { automate(NpcMgr::Instance->AutoJobType, UIInfo->keepsAdjusting()->get_selected()); });
  ui.presets()->onClickItem().add(
      [this](UI::Event* event) { PanelTime->ChangePresetPlan(clickedEntry<Element>(event)->get_name()); });
  PanelTime->presetMatched = [this](int preset) { UIInfo->presets()->set_selectedIndex(preset); };
  events_.add(g_emEvent::DoAutoJob, [this](Thing*, const List<Value>&) { showRows(); });
}

void Wnd_NpcWork::OnShowUpdate(const Objects& objs) {
  showRows();
  showAutomation();
  events_.start();
  PanelTime->OnShow(objs);
}

// Time panel and events stop before the base class hides the window.
void Wnd_NpcWork::OnHide() {
  PanelTime->OnHide();
  events_.stop();
  SingletonWindowEx::OnHide();
}

void Wnd_NpcWork::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (!get_isShowing()) return;
  PanelTime->OnUpdate(0);
  auto& rows = *UIInfo->rows();
  for (int i = 0; i < rows.get_childCount(); ++i) {
    // A virtual list has children just for the rows in view, so the child index must be turned
    // into an item index before looking up the worker.
    auto& npc = *workers_[rows.childIndexToItemIndex(i)];
    // No job clears the marks, also for someone who became invalid after the row was drawn.
    JobBase* job = npc.IsValid ? npc.JobEngine->get_CurJob() : nullptr;
    auto cells = as<Row>(rows.getChildAt(i))->cells();
    for (int column = 0; column < cells->get_childCount(); ++column)
      as<Cell>(cells->getChildAt(column))->m_Doing->set_selectedIndex(job && job->BehaviourWorkKind == Columns[column]);
  }
}

void Wnd_NpcWork::showRows() {
  NpcMgr::Instance->UpdateWorkNpcList();
  // The copy keeps row numbers steady if the manager changes its own list. It must be in place
  // before set_numItems, as the renderer indexes it.
  workers_ = NpcMgr::Instance->WorkNpcList.copy();
  UIInfo->rows()->set_numItems(workers_.Count());
  showShortage();
}

void Wnd_NpcWork::showRow(Row& row, Npc* npc) {
  Ref who = npc;
  row.set_name(formatText("{0}", npc->ID));
  row.personName()->set_text(npc->get_Name());
  // An invalid NPC gets no cells, so a reused row does not keep those of the person before.
  row.cells()->set_numItems(npc->IsValid ? std::size(Columns) : 0);
  if (!npc->IsValid) return;
  row.m_Die->set_selectedIndex(npc->get_IsDeath() ? 1 : npc->get_CanDoAction() ? 0 : 2);

  // Names and values run in parallel, starting with the entry for none, whose value is 0.
  // Firefighting and unknown kinds are left out of the choice.
  List<Str> names{tr("无")}, values{Str("0")};
  for (int column = 0; Work kind : Columns) {
    auto cell = as<Cell>(row.cells()->getChildAt(column++));
    showCell(*cell, npc, kind);
    // set replaces the handler of the person this row showed before; adding one would let a single
    // click change several people.
    cell->onClick().set([this, cell, who, kind] { clickCell(*cell, who, kind, true); });
    cell->onRightClick().set([this, cell, who, kind] { clickCell(*cell, who, kind, false); });
    if (kind == Work::OutFire || !npc->JobEngine->BehaviouSetting.ContainsKey(kind)) continue;
    names.Add(GameDefine::GetWorkName(kind));
    values.Add(formatText("{0}", int(kind)));
  }
  auto attention = row.attention().get();
  attention->set_items(names);
  attention->set_values(values);
  attention->set_value(formatText("{0}", int(npc->JobEngine->VipWork)));
  attention->onChanged().set([this, attention, who] {
    if (stillWorks(*who) && who->JobEngine->SetVipWork(Work(std::stoi(attention->get_value().str())))) showRows();
  });
}

// A right click confirms what is set: from now on the player decides, not the automatic assignment.
void Wnd_NpcWork::clickCell(Cell& cell, Npc* npc, Work kind, bool changes) {
  if (!stillWorks(*npc)) return;
  auto& jobs = *npc->JobEngine;
  // A left click (changes is true) flips the state, a right click keeps it. With a setting of -1
  // the left click gives on and the right click off; with 0 it is the other way round.
  bool on = (jobs.BehaviouSetting.get(kind) < 0) == changes;
  // During the lesson a click that would leave the work off changes nothing and the cell is just
  // redrawn.
  bool taught = GameMain::Instance->TeachMode && GameWatch::Instance()->LoadTeachKey.empty();
  if (cell.get_greyed() || !npc->get_CanDoAction()) {
    Prompt::tip(npc->get_Name() + tr(npc->get_IsDeath() ? "已死亡!" : "无法胜任这项工作!"));
  } else if (on || !taught) {
    ReplayMgr::perform<ReplayCommandNpcJob>(npc, kind, on);
    // Cleaning has no column of its own and would otherwise keep its old setting.
    if (kind == Work::Carry) ReplayMgr::perform<ReplayCommandNpcJob>(npc, Work::Clean, on);
    showShortage();
    automate(0, false);
  }
  showCell(cell, npc, kind);
}

void Wnd_NpcWork::showShortage() {
  // The check comes first so that the tip is asked for after it.
  NpcMgr::Instance->DoCheckWorkFree();
  Str tip = NpcMgr::Instance->GetWorkTip();
  UIInfo->m_worktip->set_selectedIndex(!tip.empty());
  // The label joins the lines with two spaces, while the tooltip keeps the line breaks.
  UIInfo->warning()->set_text(replaceAll(withoutLastBreak(tip).str(), "\n", "  "));
  UIInfo->warning()->set_tooltip(withoutLastBreak(tip));
}

void Wnd_NpcWork::automate(int mode, bool again) {
  auto& people = *NpcMgr::Instance;
  // Unticking the continual adjusting under an unchanged mode must not shuffle the work once more.
  // With mode 2 adjusting, automate(2, false) just stops it, while automate(2, true) or
  // automate(1, false) assigns anew.
  bool stopsOnly = mode == people.AutoJobType && people.AutoUpdateJob == 1 && !again;
  // Stored before the assignment, which is given no mode as an argument.
  people.AutoJobType = mode;
  people.AutoUpdateJob = again;
  if (mode != 0 && !stopsOnly) people.AutoDistributionWorks();
  showAutomation();
}

void Wnd_NpcWork::showAutomation() {
  auto& people = *NpcMgr::Instance;
  auto& modes = *UIInfo->modes();
  modes.set_selectedIndex(people.AutoJobType);
  UIInfo->keepsAdjusting()->set_selected(people.AutoUpdateJob == 1);
  UIInfo->m_ShowAuto->set_selectedIndex(people.AutoJobType != 0);
  for (int i = 0; i < modes.get_childCount(); ++i)
    as<UI::InGame::UI_AutoSetWorkBtn>(modes.getChildAt(i))
        ->m_Auto->set_selectedIndex(i == people.AutoJobType && people.AutoUpdateJob == 1);
}

}  // namespace Tolvaran

#include "ui/windows/npc/wnd_npc_work.inc"
