/*
 * Fills the window about one other sect: its name, description, rank and strength, and a list of
 * its relations. OnShowUpdate takes the sect's id from the arguments and rebuilds the list, with
 * our own sect in the first row and the entries of the sect's Relation after it. Both kinds of row
 * are made by addRow; addRelation adds the button that leads to the sect named. That button calls
 * ShowOrUpdate on this same window with the other id, so one window moves from sect to sect.
 */
#include "ui/windows/school/wnd_school_info.h"

#include "game/define/game_define.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_SchoolSlider.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/schools/school_power.h"

namespace Tolvaran {

using UI::InGame::UI_SchoolSlider;

namespace {

constexpr float Utmost = 1200;  // of love or hate

Str rankText(float relation) {
  return TFMgr::Get(GameDefine::SchoolRelationRankTxt.get(SchoolMgr::Relation2Rank(relation)));
}

UI_SchoolSlider& addRow(UI::ListView& list, const Str& name, float relation, const Str& tip) {
  auto& row = *as<UI_SchoolSlider>(list.addItemFromPool());
  // Maps -1200 to 1200 onto 0 to 100: a relation of 0 gives 50 and 600 gives 75. Values beyond the
  // ends are held at the edge of the bar, while the number beside it stays exact.
  float percent = std::clamp((relation + Utmost) / (2 * Utmost), 0.f, 1.f) * 100;
  row.setLimits(percent, percent);  // the pointer can't move it
  row.set_value(percent);
  row.m_schoolname->set_text(name);
  row.m_value->set_text(formatText("{0:F0}", relation));
  row.m_relationrank->set_text(rankText(relation));
  // The rank's number is the page number, so the pages must keep the order of the ranks.
  row.m_Small->set_selectedIndex(int(SchoolMgr::Relation2Rank(relation)));
  row.area()->set_tooltip(tip);
  row.m_moreinfo->onTouchBegin().set([](UI::Event* press) { press->stop(); });  // or the slider takes it for a drag
  return row;
}

}  // namespace

void Wnd_SchoolInfo::addRelation(UI::ListView& list, int school, float relation) {
  // Ids of 0 and below aren't looked up, and a sect without data gets no row.
  SchoolData* data = school > 0 ? SchoolGlobleMgr::Instance->GetSchoolData(school) : nullptr;
  if (!data) return;
  auto& row =
      addRow(list, data->Name, relation, tr("与{0}的好感度为：{1}\n\n{2}", data->Name, rankText(relation), data->Desc));
  row.set_name(std::to_string(school));
  // Needed because the row may come from the pool after serving as our own sect's, where this
  // button is disabled.
  row.m_moreinfo->set_enabled(true);
  row.m_moreinfo->onClick().set([school] { get_Instance()->ShowOrUpdate({school}); });
}

void Wnd_SchoolInfo::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  set_modal(true);
}

void Wnd_SchoolInfo::OnShowUpdate(const Objects& objs) {
  schoolid = openedWith<Wnd_SchoolInfo>(objs);
  SchoolData* data = SchoolGlobleMgr::Instance->GetSchoolData(schoolid);
  // Nothing can be shown for an unknown id, so the window closes before any part is filled.
  if (!data) return Hide();
  auto& info = *UIInfo;
  auto& power = *SchoolGlobleMgr::Instance->GetSchoolPower(schoolid);
  info.m_frame->set_text(data->Name);
  info.description()->set_text(data->Desc);
  info.m_ranktitle->set_text(TFMgr::Get(GameDefine::PrestigeTxts.get(data->Rank)));
  // The strength shown is scaled by the current difficulty: a power of 500 at a coefficient of 1.2
  // reads 600.
  float difficulty = GameEventMgr::Instance->GetCurDriver()->FightDifficultCoefficient;
  info.power()->set_text(formatText("{0:F0}", power.Power * difficulty));

  auto& list = *info.m_relation;
  list.removeChildrenToPool();
  Str ours = SchoolMgr::Instance->get_Name();
  float toUs = SchoolMgr::Instance->GetSchoolRelation(schoolid);
  addRow(list, ours, toUs, tr("与{0}的好感度为：{1}", ours, rankText(toUs))).m_moreinfo->set_enabled(false);
  for (auto& [other, relation] : power.Relation) addRelation(list, other, relation);
}

}  // namespace Tolvaran

#include "ui/windows/school/wnd_school_info.inc"
