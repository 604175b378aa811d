// Points that the player adds to what somebody would have by nature. Only these can be taken back.
#include <numeric>

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/define/game_define.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_CustomSkillSh.h"
#include "ui/bindings/UI_FiveBaseShow.h"
#include "ui/bindings/UI_SkillGroupPic.h"
#include "ui/bindings/UI_SliderHComponet.h"
#include "ui/bindings/UI_SliderHCompont_Bar.h"
#include "ui/bindings/UI_StarButton.h"
#include "ui/bindings/UI_StoriesSkillProgressBarDouble.h"
#include "ui/bindings/UI_lovebtn.h"
#include "ui/framework/slider_h_common.h"
#include "ui/windows/making/reincarnation_mgr.h"
#include "ui/windows/menu/base_value_chart.h"
#include "ui/windows/npc/person_views.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

// What differs between the three kinds of points, so that left(), spend() and tellAtEnd() can
// serve them all.
struct ReincarnationMgr::Points {
  // The place of this kind in warned_, so it must be unique and below 3.
  int index;
  // What was added to each value, without what he has by nature. It is therefore also the most
  // that can be taken back.
  List<int> ReincarnateData::*spent;
  int most;            // that anybody can have of one
  const char* pool;    // settings: how many points there are,
  const char* advice;  // and above how many the player is warned
};
// spend() tells SkillLoves by its address and its question holds a reference to the kind, so pass
// these objects themselves and no copies.
const ReincarnationMgr::Points ReincarnationMgr::FiveBase{0, &ReincarnateData::FiveInfo, 10, "fiveinfomax",
                                                          "fiveinfoSuggestMax"},
    ReincarnationMgr::SkillLevels{1, &ReincarnateData::SklliInfo, 20, "skillinfomax", "skillinfoSuggestMax"},
    ReincarnationMgr::SkillLoves{2, &ReincarnateData::SklliLoveInfo, 2, "skilllovemax", "skillloveSuggestMax"};

static int sum(const List<int>& points) { return std::accumulate(points.begin(), points.end(), 0); }

int ReincarnationMgr::left(const Points& kind) const {
  int pool = ThingMgr::reincarnationSetting.get(kind.pool);
  // With a pool of 50 and 47 spent, 3 are left; with 60 spent it is 0 and not -10. The upper bound
  // is kept from going below 0, since clamp needs its bounds in order.
  return std::clamp(pool - sum(_currReincarnateData.get()->*kind.spent), 0, std::max(pool, 0));
}

// Cuts the wanted change down to what is possible, books it in the record and hands the rest to
// apply, which changes the shown person. A first warning interrupts this, and the answer starts it
// over.
void ReincarnationMgr::spend(const Points& kind, int index, int value, int add, const Action<int>& apply) {
  if (asks_) return;  // the slider may still be held beneath the question
  auto& spent = _currReincarnateData.get()->*kind.spent;
  // At 18 of 20, a wish for 5 more becomes 2.
  add = std::min(add, kind.most - value);
  const bool lacks = add > 0 && left(kind) == 0;
  // For levels and base values only a real addition leads to the warning. For loves any click
  // does, even one that takes a star away.
  bool counts = (add > 0 && !lacks) || &kind == &SkillLoves;
  if (counts && !warned_[kind.index] && sum(spent) > ThingMgr::reincarnationSetting.get(kind.advice)) {
    // Both are set before the question appears: warned_ lets the repeated call pass, and asks_
    // holds back slider changes until the answer.
    warned_[kind.index] = asks_ = true;
    auto goOn = [=, &kind, self = Ref(this), person = _currReincarnateData](const Str& answer) {
      // Must be reset before spend() is called again, which would otherwise return at once.
      self->asks_ = false;
      if (answer == "1" && self->_currReincarnateData == person) self->spend(kind, index, value, add, apply);
    };
    Wnd_Message::Show(TFMgr::Get("游戏中有大量可以提高角色基础属性与技能的方法，而角色初始属性过高，可能对您的游戏"
                                 "体验造成较大地破坏，请谨慎考虑！"),
                      Wnd_Message::OkCancel, goOn, true);
    return;
  }
  if (lacks) return Prompt::tip(TFMgr::Get("可分配点数不足"));
  // Not more than is left, nor more back than was added: with 3 spent, -5 becomes -3; with 2 left,
  // 4 becomes 2.
  add = std::clamp(add, -spent[index], left(kind));
  if (add == 0) return;
  // Booked before apply runs, because the refresh in there works out the free points and slider
  // ranges from this list.
  spent[index] += add;
  apply(add);
  set_IsModify(true);
}

void ReincarnationMgr::tellAtEnd(UI::InGame::UI_SliderHComponet* slider, const Points& kind) {
  Wnd_SliderHCommon::SetValueClick(slider, [this, &kind](int direction, bool within) {
    // Speaks up only for a step forward that the slider couldn't make while no points are left. At
    // the highest value with points to spare it stays silent.
    if (!_currReincarnateData || direction < 0 || within || left(kind) > 0) return;
    constexpr double HeldButtonStepsWithin = 0.5;
    const double now = Engine::Time::real();
    // The time is stored at each attempt, so a held button is told once. Attempts at 10.0, 10.3
    // and 10.6 seconds give one tip, and one at 11.5 gives another.
    if (now - std::exchange(atEnd_, now) > HeldButtonStepsWithin) Prompt::tip(TFMgr::Get("可分配点数不足"));
  });
}

// Number and points of a slider that goes from nature's value to what can still be reached.
static void show(UI::InGame::UI_SliderHComponet& slider, int value, int spent, int left, int most) {
  // With a value of 8, of which 3 were added, 1 point left and a most of 10, the bar runs from 5
  // to 9, and the two backgrounds fill to 0.9 and 0.5.
  slider.bar()->setLimits(float(value - spent), float(std::min(value + left, most)));
  slider.bar()->set_value(float(value));
  slider.m_backmax->set_fillAmount(float(value + left) / float(most));
  slider.m_backadd->set_fillAmount(float(value - spent) / float(most));
  slider.m_backmax->set_visible(true);
  slider.m_backadd->set_visible(true);
  slider.m_title->set_text(std::to_string(value));
}

// --- Base values ---

static int baseValue(Npc& npc, int index) {
  return int(std::nearbyint(npc.PropertyMgr->BaseData->GetValue(g_emNpcBasePropertyType(index))));
}

void ReincarnationMgr::SetFiveInfo(int index) {
  auto& p = panel();
  UI::InGame::UI_SliderHComponet* sliders[] = {p.talentSlider1(), p.talentSlider2(), p.talentSlider3(),
                                               p.talentSlider4(), p.talentSlider5()};
  if (!_currReincarnateData) return;
  // The slider gives a new total while spend() wants the difference: moved to 9 from 6, it asks
  // for 3.
  DoSetFiveInfo(index, int(std::nearbyint(sliders[index]->bar()->get_value())) - baseValue(*_currNpcData, index));
  // Needed even if nothing was granted, to put the slider back to the value he really has.
  RefreshFiveInfo();
}

void ReincarnationMgr::DoSetFiveInfo(int fi, int add) {
  spend(FiveBase, fi, baseValue(*_currNpcData, fi), add, [this, fi](int change) {
    // Here change is what spend() allowed, which may be less than was asked for. It goes straight
    // onto the shown person, who needn't be made anew.
    _currNpcData->PropertyMgr->BaseData->AddAddion(g_emNpcBasePropertyType(fi), float(change), 0, true);
    RefreshFiveInfo();
  });
}

void ReincarnationMgr::RefreshFiveInfo() {
  auto& p = panel();
  auto values = BaseValueChart::valuesOf(*_currNpcData);
  for (auto& [chart, graph] : {std::pair{_SoDObj, p.talentsChart()}, {_SoDObj2, p.talentsPopupChart()}}) {
    BaseValueChart::label(*graph, _currNpcData);
    chart->UpdateData(values);
  }
  // All five share these points, so adding to one value can shorten the range of the others. That
  // is why every slider is set again.
  int free = left(FiveBase);
  p.freeTalentPoints()->set_text(TFMgr::Get("可分配点数：{0}", {free}));
  UI::InGame::UI_SliderHComponet* sliders[] = {p.talentSlider1(), p.talentSlider2(), p.talentSlider3(),
                                               p.talentSlider4(), p.talentSlider5()};
  UI::Element* names[] = {p.talentName1(), p.talentName2(), p.talentName3(), p.talentName4(), p.talentName5()};
  for (int i = 0; i < 5; ++i) {
    names[i]->set_text(GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i)));
    show(*sliders[i], baseValue(*_currNpcData, i), _currReincarnateData->FiveInfo[i], free, FiveBase.most);
  }
}

// --- Skills ---

void ReincarnationMgr::SetSkillInfo(int index) {
  if (!_currReincarnateData) return;
  // Rows stand in the order of LifeSkills, so one index serves the row, the skill and the points
  // in the record.
  auto row = as<UI::InGame::UI_CustomSkillSh>(panel().skillRows()->getChildAt(index));
  int level = _currNpcData->PropertyMgr->SkillData->GetSkillLevel(LifeSkills[index]);
  DoSetSkillInfo(index, int(std::nearbyint(row->m_sh->bar()->get_value())) - level);
  RefreshSkill();
}

void ReincarnationMgr::DoSetSkillInfo(int fi, int add) {
  auto& learnt = *_currNpcData->PropertyMgr->SkillData;
  spend(SkillLevels, fi, learnt.GetSkillLevel(LifeSkills[fi]), add, [this, fi](int change) {
    _currNpcData->PropertyMgr->SkillData->AddSkillBaseLevel(LifeSkills[fi], change);
    RefreshSkill();
  });
}

// A star that he has by nature stays lit.
void ReincarnationMgr::SetSkillLove(int index, bool lit) {
  if (!_currReincarnateData) return;
  auto& learnt = *_currNpcData->PropertyMgr->SkillData;
  // It doesn't matter which star is clicked: an unlit one adds a point, a lit one takes one back.
  // With one star by nature and none added, the click on it comes to 0 and changes nothing.
  spend(SkillLoves, index, learnt.GetSkillLove(LifeSkills[index]), lit ? -1 : 1, [this, index](int change) {
    _currNpcData->PropertyMgr->SkillData->AddSkillLove(LifeSkills[index], change);
    RefreshSkill();
  });
}

void ReincarnationMgr::RefreshSkill() {
  auto& p = panel();
  auto& learnt = *_currNpcData->PropertyMgr->SkillData;
  for (auto skill : LifeSkills) learnt.RemoveSkillEvaluate(skill);
  PersonViews::showSkills(*p.skills(), *_currNpcData);
  PersonViews::markBestGroup(*_currNpcData, {p.m_Gl0, p.m_Gl1, p.m_Gl2});

  int free = left(SkillLevels);
  p.freeSkillPoints()->set_text(TFMgr::Get("可分配点数：{0}", {free}));
  // The number of free points is captured by value, so the renderer has to be set anew at each
  // refresh.
  p.skillRows()->itemRenderer = [this, free](int i, UI::Element* item) {
    auto row = as<UI::InGame::UI_CustomSkillSh>(item);
    auto skill = LifeSkills[i];
    auto& its = *_currNpcData->PropertyMgr->SkillData;
    bool banned = its.IsBanSkill(skill);
    // A banned skill shows no stars and can't be touched. It also gets no free points below, so
    // its bar ends at the present level.
    int love = banned ? 0 : its.GetSkillLove(skill);
    row->skillBar()->m_text->set_text(GameDefine::GetSkillName(skill, _currNpcData->get_IsDisciple()));
    row->skillBar()->m_icon->set_icon(GameDefine::GetSkillIcon(skill));
    row->skillBar()->m_love->m_lovelevel->set_selectedIndex(love);
    row->skillBar()->m_love->set_touchable(false);
    for (int place = 1; auto star : {row->m_l1, row->m_l2}) {
      bool lit = love >= place++;
      star->m_button->set_selectedIndex(lit);
      // set() is used rather than add(), so that a row drawn again doesn't react twice to a click.
      star->onClick().set([this, i, lit] { SetSkillLove(i, lit); });
      star->set_touchable(!banned);
    }
    Wnd_SliderHCommon::Init(row->m_sh, UI::ProgressTitle::None, true, 1, {}, true);
    tellAtEnd(row->m_sh, SkillLevels);
    row->m_sh->bar()->set_max(float(SkillLevels.most));
    row->m_sh->bar()->onChanged().set([this, i] { SetSkillInfo(i); });
    row->m_sh->set_touchable(!banned);
    show(*row->m_sh, its.GetSkillLevel(skill), _currReincarnateData->SklliInfo[i], banned ? 0 : free, SkillLevels.most);
  };
  // Comes after the renderer is set, so that the rows are drawn with the new numbers.
  p.skillRows()->set_numItems(int(std::size(LifeSkills)));
  PersonViews::showBarredWork(*p.barredWork(), *p.m_CantDo, *_currNpcData);
}

}  // namespace Tolvaran
