/*
 * Fills the window of the player's sect, or offers to found one while there is none. OnInit ties
 * the controls to their actions once. OnShowUpdate fills the parts from SchoolMgr, and the
 * UpdateSchool event runs it again while the window is open; OnUpdate refreshes the title each
 * frame, and the fame figures while the first page shows. What the player changes goes to
 * SchoolMgr or, for the meals, through a replay command, not straight into the other controls.
 */
#include "ui/windows/school/wnd_school.h"

#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/replay/replay_mgr.h"
#include "npc/enums/prestige_rank.h"
#include "online/comments/comment_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_Com_Fengshui.h"
#include "ui/bindings/UI_ItemTextOnly.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_SchoolBall.h"
#include "ui/bindings/UI_ScoreBG.h"
#include "ui/bindings/UI_WndBnt_kaizhong.h"
#include "ui/framework/show_window.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/messages/wnd_msg_show_config.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/practice/wnd_select_gongs2.h"
#include "ui/windows/school/wnd_school_info.h"
#include "ui/windows/school/wnd_school_rule_config.h"
#include "world/enums/school_data.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

// The title takes the number at {0}. Both texts are kept untranslated and pass through tr when the
// row is filled.
struct Counter {
  g_emSchoolData kind;
  const char *title, *tip;
};
// The order here is the order of the rows, which follow the three that UpdateData adds first.
constexpr Counter Counters[] = {
    {g_emSchoolData::NumWorker, "外门弟子：{0}", "门派外门弟子总数"},
    {g_emSchoolData::NumDisciple, "内门弟子：{0}", "门派内门弟子总数"},
    {g_emSchoolData::NumDie, "死亡弟子：{0}", "门派已死亡弟子个数"},
    {g_emSchoolData::KillNormal, "击败普通人：{0}个", "在战斗中击败普通敌人的数量"},
    {g_emSchoolData::KillDisciple, "击败修行者：{0}个", "在战斗中击败修行敌人的数量"},
    {g_emSchoolData::Help, "提供帮助：{0}次", "给路人提供帮助的次数"},
    {g_emSchoolData::Explore, "历练次数：{0}次", "派遣内门弟子历练的次数"},
    {g_emSchoolData::FoundPlace, "发现地点：{0}个", "在世界发现新地点的个数"},
    {g_emSchoolData::FoundEsoterica, "发现秘籍：{0}本", "发现并练习新秘籍的数量"},
    {g_emSchoolData::Fabao, "炼制法宝：{0}件", "炼制成功的法宝数量"},
    {g_emSchoolData::Danyao, "炼制丹药：{0}颗", "炼制成功的丹药数量"},
    {g_emSchoolData::Fu, "绘制符咒：{0}张", "绘制符咒的张数"},
    {g_emSchoolData::Magic, "施展神通：{0}次", "施展神通的次数"},
};

SchoolMgr& school() { return *SchoolMgr::Instance; }
int mostPeople(int level) { return GameDefine::GetSchoolMaxNpc(g_emSchoolLevel(level)); }
// Names the nearest size still ahead. Each higher threshold overwrites the one before, so the
// lowest of them is left: with 2,000, 500 and 0, a score of 300 ends at 500 and 700 at 2,000.
// Reaching a threshold exactly counts as having it, and at the top the text is empty.
Str nextSize(float score) {
  Str text;
  for (auto& [fame, level] : GameDefine::SchoolScore2Level)  // from the highest down
    if (fame > score) text = tr("满{0:N0}，规模升为{1}", fame, TFMgr::Get(GameDefine::SchoolLevelTxts.get(level)));
  return text;
}
// The text needs {0}, {1} and {2} for the limits of levels 1 to 3, in that order.
Str withSizes(const char* text) { return tr(text, mostPeople(1), mostPeople(2), mostPeople(3)); }
// Each line is put before the earlier ones, which turns the map's falling order into a rising one:
// 2,000 comes first and 500 is then set above it. A size that needs no fame is left out.
Str fameForSizes() {
  Str sizes;
  for (auto& [fame, level] : GameDefine::SchoolScore2Level)  // from the highest down
    if (fame > 0) sizes = formatText("\n{0}: {1:N0}", TFMgr::Get(GameDefine::SchoolLevelTxts.get(level)), fame) + sizes;
  return "\n" + tr("所需声望：") + sizes;
}

}  // namespace

void Wnd_School::OnInit() {
  SingletonWindowEx::OnInit();
  // The handlers below outlive this method. They refer to the object behind UIInfo, not to a
  // local, so it has to live as long as they can run.
  auto& info = *UIInfo;
  useFrame(this, info.m_frame);
  // Header and page follow each other. The header reacts to clicks and not to changes of its
  // index, so the two cannot set each other off in a circle.
  info.m_Head->onClickItem().add([&info] { info.m_Show->set_selectedIndex(info.m_Head->get_selectedIndex()); });
  info.m_Show->onChanged().add([&info] { info.m_Head->set_selectedIndex(info.m_Show->get_selectedIndex()); });
  info.m_Head->set_selectedIndex(0);
  auto offerComments = [&info] {
    ConstructCommentUI(info.m_frame->m_Btn_Comment,
                       {CommentMgr::GetCommentNameInSchoolInfo(info.m_Show->get_selectedIndex())});
  };
  // The comment button depends on the page. The handler covers later changes, and the direct call
  // covers the page shown first.
  info.m_Show->onChanged().add(offerComments);
  offerComments();
  info.m_create->onClick().add([] { school().CreateSchool(); });
  info.renameButton()->onClick().add([] { school().SelectSchoolName(false); });
  info.methodsButton()->onClick().add([] { Wnd_SelectGongs2::get_Instance()->Select(); });
  info.messagesButton()->onClick().add([] { showWindow<Wnd_MsgShowConfig>(); });
  info.rulesButton()->onClick().add([] { showWindow<Wnd_SchoolRuleConfig>(); });
  const std::pair<UI::Element*, UI::Button*> captions[] = {{info.rulesCaption(), info.rulesButton()},
                                                           {info.messagesCaption(), info.messagesButton()},
                                                           {info.methodsCaption(), info.methodsButton()}};
  // A click on a caption is passed on to its button, so both do the same.
  for (auto [caption, button] : captions) caption->onClick().add([button] { button->click(); });
  info.headButton()->onClick().add([] { chooseHead(); });
  info.showsGone()->onChanged().add(this, &Wnd_School::UpdateNpcs);
  info.followers()->nodeRenderer = RenderTreeNode;
  info.m_FightPs->set_informationOnly(true);
  // Stored at once, since any news of the sect fills the window anew.
  auto planMeals = [&info] {
    // The command takes the whole plan, so TimePlanning, which is not edited here, is passed on as
    // it stands.
    ReplayMgr::perform<ReplayCommandSchoolPlan>(school().TimePlanning, info.meals()->get_selectedIndex(),
                                                info.cooksDaily()->get_selected());
  };
  info.meals()->onClickItem().add(planMeals);
  info.cooksDaily()->onChanged().add(planMeals);
  // OnShowUpdate ignores its arguments, so an empty list will do.
  events_.add(g_emEvent::UpdateSchool, [this](Thing*, const List<Value>&) { OnShowUpdate({}); });
}

void Wnd_School::OnHide() {
  SingletonWindowEx::OnHide();
  events_.stop();
}

void Wnd_School::OnShowUpdate(const Objects&) {
  // This also runs from the event itself, so start has to bear being called while the watch is
  // already on. OnHide stops it.
  events_.start();
  auto& info = *UIInfo;
  // False selects page 0, for the founding, and true page 1, for the sect.
  info.m_Mode->set_selectedIndex(school().Created);
  info.m_gongGroup->set_visible(!school().GongList.empty());
  // Founding takes at least one disciple; without one the button is off and the hint explains why.
  info.m_create->set_enabled(school().get_DiscipleCount() > 0);
  info.m_createtip->set_visible(school().get_DiscipleCount() <= 0);
  // The parts below describe an existing sect, so they are left alone until there is one.
  if (!school().Created) return;
  info.cooksDaily()->set_selected(school().AutoCook);
  info.meals()->set_selectedIndex(school().FoodIndex);
  UpdateNpcs();
  UpdateSchoolRelation();
  UpdateData();
  UpdateJiegou();
}

void Wnd_School::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  // This runs each frame, also while there is no SchoolMgr or no sect yet.
  if (!SchoolMgr::Instance || !school().Created) return;
  UIInfo->m_frame->set_text(school().get_Name());
  // The fame figures stand on the first page, so the work is spared while another one is open.
  if (UIInfo->m_Show->get_selectedIndex() == 0) UpdateBaseData();
}

void Wnd_School::UpdateBaseData() {
  auto& info = *UIInfo;
  const float score = std::floor(school().get_Score());  // 1,999.6 is not yet enough for the size at 2,000
  float good = school().get_GoodScore(), bad = school().get_BadScore();
  info.fame()->set_text(formatText("{0:F0}", score));
  info.m_fameGoal->set_text(nextSize(score));
  info.fameArea()->set_tooltip(
      tr("门派声望：{0:F0}\n声望来自于门派各个方面的行为。\n声望会影响来袭敌人的强度。\n"
         "声望会影响门派规模:\n山寨: 0\n门派: 500\n洞天: 2000",
         score));
  int fame = GameDefine::GetValueByMap(GameDefine::SchoolScore2EnemeyLevel, score);
  info.fameText()->set_text(TFMgr::Get(GameDefine::SchoolScoreLevelTxts.get(fame)));
  // Without fame both bars stay empty, which also avoids a share of nothing.
  const float goodShare = score > 0 ? share(good, good + bad) : 0, badShare = score > 0 ? share(bad, good + bad) : 0;
  info.alignment()->m_good->set_fillAmount(goodShare);
  info.alignment()->m_bad->set_fillAmount(badShare);
  const bool isJudged = school().PrestigeRank != g_emPrestigeRank::None;
  constexpr float Least = SchoolMgr::LeastFame;
  // Until the sect is judged, the tooltip adds how much the larger of the two scores still lacks.
  // It is rounded up, so 39.6 reads 40 and a small rest does not read 0.
  info.alignment()->set_tooltip(tr("正邪倾向:\n正 {0:F0}  邪 {1:F0}\n正邪倾向会影响事件的选择和发展方向", good, bad) +
                                (isJudged ? Str()
                                          : "\n" + tr("正或邪到了{0:N0}，名声才有定评，还差{1:N0}", Least,
                                                      std::ceil(Least - std::max(good, bad)))));
  // Rounding both apart could give 101: a good share of 0.125 becomes 13 and the bad 0.875 would
  // become 88. The bad one is therefore 100 - 13 = 87. If its share is 0 it stays 0, so a sect
  // without fame does not read as 100% bad.
  const float goodPercent = std::round(goodShare * 100);  // like the bars; both together give 100
  info.m_alignmentCaption->set_text(
      isJudged ? tr("上为正，下为邪") : tr("正{0:N0}%，邪{1:N0}%", goodPercent, badShare > 0 ? 100 - goodPercent : 0));
  info.prestigeText()->set_text(TFMgr::Get(GameDefine::PrestigeTxts.get(school().PrestigeRank)));
  auto fengshui = school().get_FengShui();
  info.fengshui()->m_Fs->set_selectedIndex(int(fengshui));
  info.fengshui()->set_tooltip(tr("门派风水\n风水会影响整个门派方方面面"));
  info.fengshuiText()->set_text(TFMgr::Get(GameDefine::SchoolFengshuiTxts.get(fengshui)));
}

// Fills the rows of m_FightPs from the top: size, head and number of people, then the counters.
void Wnd_School::UpdateData() {
  int next = 0;
  auto add = [&, &rows = *UIInfo->m_FightPs](const Str& title, const Str& tip) {
    // The number of rows is fixed by the layout, and what does not fit is dropped from the end.
    // With 10 rows, the three at the top leave room for the first seven counters.
    if (next >= rows.get_childCount()) return;
    rows.getChildAt(next)->set_text(title);
    rows.getChildAt(next++)->set_tooltip(tip);
  };
  add(tr("规模：{0}", TFMgr::Get(GameDefine::SchoolLevelTxts.get(school().Level))),
      withSizes("门派规模会影响门派的人数上限。\n山寨: {0}个\n门派: {1}个\n洞天: {2}个") + fameForSizes());
  // Without a head the row shows a word for none, and the tooltip tells where to choose one.
  add(tr("掌门：{0}", nameOfThing(school().MasterID, "无")),
      tr("门派掌门") + (school().MasterID > 0 ? Str() : "\n" + tr("在“职司”一页，从内门弟子中选出。")));
  add(tr("弟子数量：{0}/{1}", school().GetNpcCount(), mostPeople(int(school().Level))),
      withSizes("门派弟子总数\n人数上限受门派规模影响：\n山寨: {0}个\n门派: {1}个\n洞天: {2}个"));
  for (auto& counter : Counters) add(tr(counter.title, school().GetSchoolData(counter.kind)), tr(counter.tip));
}

void Wnd_School::UpdateSchoolRelation() {
  // The old rows go back to the pool first, or each refresh would add the relations once more.
  UIInfo->m_relation->removeChildrenToPool();
  for (auto& [id, value] : school().SchoolRelation) Wnd_SchoolInfo::addRelation(*UIInfo->m_relation, id, value);
  explainEmpty(*UIInfo->m_relation, "尚无相识的门派。在世界地图上前去拜山，便可与之往来。");
}

}  // namespace Tolvaran

#include "ui/windows/school/wnd_school.inc"
