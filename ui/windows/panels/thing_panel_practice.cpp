// Cultivation: stage, ling, state of mind, what a disciple is told to pursue, and a breakthrough under way.
#include "defs/enums/enemy_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_mgr.h"
#include "game/define/game_define.h"
#include "game/define/time_words.h"
#include "game/game_ult.h"
#include "game/replay/replay_mgr.h"
#include "map/areas/area_mgr.h"
#include "npc/enums/need_type.h"
#include "npc/mind/need_base.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc_body_data.h"
#include "npc/population/body_def.h"
#include "practice/body_practice.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "practice/understanding.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_DivinityProgress.h"
#include "ui/bindings/UI_ElementProgressBar.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_NormalSlider_GodMindState.h"
#include "ui/bindings/UI_Obj_MindStateLevel.h"
#include "ui/bindings/UI_ProgressBar_yinyang.h"
#include "ui/bindings/UI_item_QuenchingShowPanel.h"
#include "ui/bindings/UI_yinyang_p2.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/gods/god_mind.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/thing_panel.h"
#include "work/job_npc_engine.h"
#include "work/jobs/insight_jobs.h"
#include "work/jobs/job_base.h"
#include "work/toils/breakthrough_toil.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran::ThingPanel {
namespace {

using Need = g_emNeedType;
// Button 0 is mode 0 for everybody; buttons 1 to 3 of a god are modes 5 to 7. UpdateDNpcBnt turns
// the mode into a button and changeBehaviour turns the button back, so both depend on this number.
constexpr int GodModes = 4;  // a god's ways follow those of the others

// The table is read by kind (others, gods), then by button, then as title and tip.
void UpdateDNpcBnt(Info& info, Npc* npc) {
  static constexpr const char* texts[2][4][2] = {
      {{"平衡", "弟子会自己安排修炼行为"},
       {"修行", "[境界]持续修行功法直到功法达到瓶颈"},
       {"调心", "[心境]持续调整心境直到心境无暇"},
       {"练功", "[练功]自主进行练习，获取较多参悟经验。"}},
      {{"平衡", "随心所欲，顺其自然"},
       {"克己",
        "[克己]克制自己之欲望，使神性的获得速度加快。同时获得临时的神性加值(最多为真实神性的一半)。\n"
        "克己状态下心境不会减少且加速增加。"},
       {"放纵",
        "[放纵]放纵自己之欲望，使自己神性获得速度降低。同时获得临时的人性加值(最多为真实神性的一半)。\n"
        "放纵状态下心境不会增加且加速减少。"},
       {"", ""}}};
  for (int i = 0; i < 4; ++i) {
    auto button = info.behaviours()->getChildAt(i);
    auto [title, tip] = texts[npc->get_GongKind() == g_emGongKind::God][i];
    // A title that is empty hides its button: gods have three ways, the others four.
    button->set_visible(*title);
    button->set_text(tr(title));
    button->set_tooltip(tr(tip));
  }
  // Has to follow the loop, which has just given the button the shorter tip.
  if (npc->get_GongKind() == g_emGongKind::Dao)  // only their minds rest meanwhile
    info.behaviours()->getChildAt(0)->set_tooltip(
        tr("弟子会自己安排修炼行为") +
        tr("\n心境不到50便歇下来养，到了50又去修炼，所以总在50上下。想养得更高，选“调心”。"));
  int mode = int(npc->get_Practice()->PracticeMode);
  // For a god in mode 6 this marks button 2; modes up to 4 are taken as they are.
  info.behaviours()->set_selectedIndex(mode > GodModes ? mode - GodModes : mode);
}

// Takes the place of the usual gauge of the mind for gods. The figures come from one GodMind made
// at the start, so gauge, tips and text agree.
void showGodMind(Info& info, GodPractice& god, const Str& warning) {
  const GodMind mind(god);
  auto& gauge = *info.godMindBar();
  // The gauge shows only the part within the present level, each being 100 wide: a value of 230 at
  // level 2 stands at 30.
  gauge.set_value(mind.value - 100 * float(mind.level));
  gauge.m_Level->set_selectedIndex(mind.level);
  gauge.levelMark()->m_RealLevel->set_selectedIndex(mind.level);
  gauge.m_RealLevel->set_selectedIndex(mind.reached);
  // The sign for rising shows as soon as some time has been held towards the next level.
  gauge.m_LevelUp->set_selectedIndex(mind.daysHeld > 0);
  gauge.progress()->set_fillAmount(mind.progress);
  gauge.tipArea()->set_tooltip(
      tr("突破进度：{0:P2}({1:N1}/{2:N1})\n{3}", mind.progress, mind.daysHeld, mind.daysNeeded, mind.condition()));
  gauge.set_tooltip(
      mind.tip(tr("心境：{0:N0}/{1:N0}{11}\n层次：{2}{3}\n趋势：{5}{4:F2}/"
                  "天\n\t({6})\n突破条件：{7}\n突破进度：{8:P2}({9:N1}/{10:N1})"
                  "\n\n心境会大幅度影响修炼相关行为的效率和成功率。只有足够强大的心境才能驾驭信徒的祈祷之念。"),
               warning));
  // Rounded down first, since N0 alone would show 99.7 as 100 before that is reached.
  info.mindText()->set_text(formatText("{0:N0}/{1:N0}({2})", std::floor(mind.value), mind.limit, mind.levels));
  info.mindText()->set_color(Color32(207, 195, 166));
}

// What a mind below 50 costs, told before it is there, too.
Str costOfLowMind(int level) {
  // Levels below Even are told their own losses as a present state. From Even on the text warns
  // instead, with the figures of level 2, the nearest one below: level 4 reads the tables at 2,
  // level 0 at 0.
  constexpr int Unsteady = 2, Even = 3;
  const int low = std::min(level, Unsteady);
  return tr(level < Even ? "\n心境低：修行只有平常的{0:P0}，突破的把握只有{1:P0}，情绪也跟着变差。点“调心”养回来。"
                         : "\n低于50，修行便只有平常的{0:P0}，突破的把握只有{1:P0}，情绪也跟着变差。",
            GameDefine::MindState2PracticeSpeed.get(low), GameDefine::MindState2BrokenNeck.get(low));
}

// Shows the state of mind as bar, number and warning. A god is passed on to showGodMind with the
// warning and gets nothing from the lines after it.
void showMind(Info& info, Npc* npc) {
  auto need = npc->Needs->GetNeed(Need::MindState);
  float value = npc->Needs->GetNeedValue(Need::MindState);
  Str level = GameDefine::MindState2Txt.get(npc->Needs->GetNeedLevel(Need::MindState));
  // The need itself is full, yet the value that counts is lower, so something else takes from it.
  // Without the warning nobody could see why it no longer rises.
  bool heldBack = need && need->get_Value() >= need->get_MaxValue() && value < need->get_MaxValue();
  Str warning = tr(heldBack ? "\n[color=#FF0000]此角色在其他地方心境有亏，此时心境已达极致，无法圆满。[/color]" : "");
  if (GodPractice* god = GodPractice::of(npc)) return showGodMind(info, *god, warning);
  const bool isBody = npc->get_GongKind() == g_emGongKind::Body;
  // The bar's maximum grows with the value, so one above 100 fills the bar instead of running over
  // it. Body cultivators are not told the cost of a low mind.
  showBar(info.mindBar(), value, std::max(value, 100.f),
          tr(isBody ? "心境:{0:N0} "
                      "({1}){2}\n心境会大幅度影响吐纳时获得精华的效率。\n体修中人皆为直来直往。心境与情绪直接挂钩。"
                    : "心境:{0:N0} ({1}){2}\n心境会大幅度影响修炼相关行为的效率和成功率。",
             value, level, warning) +
              (isBody ? Str() : costOfLowMind(npc->Needs->GetNeedLevel(Need::MindState))));
  // At 0 the colour is (1, 0.45, 0.5), at 50 it is (1, 0.9, 0.5) and from 100 on (0.5, 0.9, 0.5).
  float calm = std::clamp(value / 50, 0.f, 2.f);  // red through yellow to green
  info.mindText()->set_text(formatText("{0:N0} ({1})", value, level));
  info.mindText()->set_color(Color(std::min(1.f, 2.5f - calm), std::min(0.9f, 0.45f + calm * 0.45f), 0.5f, 1));
}

// Shown only for a method that has yin and yang, and from logic stage 10 on. The page is set in
// either case, so the picture vanishes when another NPC is selected.
void showYinYang(Info& info, Npc* npc) {
  constexpr int FirstStage = 10, Unformed = 10, AllYin = 9;
  auto& practice = *npc->get_Practice();
  bool shown = practice.get_Gong() && practice.get_Gong()->YinYang > 0 && practice.get_LogicStage() >= FirstStage;
  info.m_yinyang->set_selectedIndex(shown);
  if (!shown) return;
  int yang = practice.GetYangDaoHang(false), yin = practice.GetYinDaoHang(false);
  auto& halves = *info.m_yinyang_2->m_MiddleLayerOfRight;
  // The two halves make up one ring: 30 yang and 10 yin fill 0.75 and 0.25.
  halves.m_Right->set_fillAmount(share(yang, yang + yin));
  halves.m_Left2->set_fillAmount(share(yin, yang + yin));
  int level = GameDefine::GetValueByMap(GameDefine::mapYinyangLevel, share(yang, yang + yin));
  // The level comes from the share of yang alone, so having neither looks like pure yin. Yin being
  // zero tells them apart and leads to the entry for the unformed. An entry without a modifier
  // leaves name and description blank.
  auto effect = ModifierMgr::Instance->GetDef(GameDefine::mapYinyangEffect[level == AllYin && !yin ? Unformed : level]);
  info.m_yinyang_2->effectName()->set_text(effect ? effect->DisplayName : Str());
  info.m_yinyang_2->set_tooltip(tr("道行阳:{0}\n道行阴:{1}\n{2}", yang, yin, effect ? effect->Desc : Str()));
}

// Shows the part of the body being tempered. If no part was begun, its record is gone or the body
// lacks it, the tile says that nothing is under way and ends there.
void showQuenching(UI_item_QuenchingShowPanel& tile, Npc* npc, BodyPractice& body) {
  auto quenching = body.LastDoingPart.empty() ? nullptr : body.GetDoingQuenching(body.LastDoingPart);
  auto part = quenching ? npc->get_BodyData()->GetPart(quenching->part) : nullptr;
  tile.partMark()->set_visible(part);
  if (!part) {
    tile.m_t0->stop();
    tile.progress()->set_fillAmount(0);
    tile.set_title(tr("无"));
    tile.m_time->set_text(tr("未进行淬体"));
    return tile.set_tooltip(tr("未进行淬体\n在淬体界面进行淬体安排，角色会在修炼时自动进行淬体。\n点击打开淬体界面"));
  }
  // The animation runs only while the NPC is practising. It is started only if it stands still, or
  // each refresh would throw it back to its beginning.
  if (!npc->HasSpecialFlag(Flag::FLAG_PRACTIVING))
    tile.m_t0->stop();
  else if (!tile.m_t0->get_playing())
    tile.m_t0->play({}, -1);
  // Work divided by speed gives the whole time, and keep is the time already spent. A need of 600
  // at speed 2 takes 300 seconds; after 75 of them the ring is at 0.25 and 225 are left.
  float seconds = share(quenching->need, npc->GetPropertySecond("BodyPratice_QuenchingSpeed"));
  auto method = PracticeMgr::Instance->GetBodyQuenchingMethodDef(quenching->method);
  // A method may do without an essence; the tip then says that there is none.
  auto essence = quenching->item.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, quenching->item);
  tile.progress()->set_fillAmount(share(quenching->keep, seconds));
  tile.set_title(part->def->DisplayName);
  // Never below zero, in case the speed rose and the time spent is already longer than the whole.
  tile.m_time->set_text(GameDefine::Time2String(std::max(0.f, seconds - quenching->keep)));
  tile.set_tooltip(tr("淬炼部位：{0}\n淬体之法：{1}\n淬炼精华：{2}", part->def->DisplayName,
                      method ? method->DisplayName : Str(), essence ? essence->get_ThingName() : tr("无")));
}

void showBody(Info& info, Npc* npc, BodyPractice& body) {
  Str tip = tr("真炁：{0:F0}/{1:F0}\n体修专属的战斗资源，会快速的恢复和消耗。真炁会随着境界的提升，身躯的淬炼而提升。",
               npc->get_ZhenQi(), npc->get_MaxZhenQi());
  showBar(info.m_qivalue, npc->get_ZhenQi(), npc->get_MaxZhenQi(), tip);
  // The small bar was filled with ling by showCultivation a moment ago. For a body cultivator it
  // shows true qi instead, so this call has to come after that.
  showBar(info.m_SimpleNpcLingOrQi, npc->get_ZhenQi(), npc->get_MaxZhenQi(), tip);
  info.qiRate()->set_text(tr("{1}{0:F2}/秒", body.QiOffsetS, plusSign(body.QiOffsetS >= 0)));
  info.m_tuna->set_visible(npc->get_IsRealPlayerThing());
  // The reminder appears only beside a button that can be used, and only as long as no plan is
  // made.
  info.m_needtunaplan->set_visible(info.m_tuna->get_visible() && !body.HasTunanPlan());
  showQuenching(*info.quenching(), npc, body);
}

// Compares divinity with and without what is added for a time. An NPC without this need leaves the
// bar as it was.
void showDivinity(Info& info, Npc* npc) {
  auto need = npc->Needs->GetNeed(Need::GodPower);
  if (!need) return;
  float value = need->get_Value() + npc->GetPropertySecond("GodPractice_GodPowerAddV"), real = need->get_RealValue();
  // The part of divinity that is only gained or lost for a time is paler.
  info.divinityBar()->greaterPart()->set_fillAmount(std::max(value, real) / 100);
  // The lesser of the two is drawn in full colour up to its end. With 40 and 55 that is 0.40, and
  // the paler part reaches on to 0.55, whichever of them is the real one.
  info.divinityBar()->lesserPart()->set_fillAmount(std::min(value, real) / 100);
  info.divinityBar()->m_Mode->set_selectedIndex(real > 50);
  info.divinityBar()->divinityText()->set_text(tr("神性 {0:N0}%", real));
  info.divinityBar()->humanityText()->set_text(tr("人性 {0:N0}%", 100 - real));
  // The level is held within the list, so one that is out of range takes the first or the last
  // description.
  auto& words = GameDefine::GodPowerDescs;
  info.divinityBar()->set_tooltip(
      tr("神性：{0:N2}%\n真实值：{1:N2}%\n调整值：{3}{2:N2}%\n{4}\n\n[color=#D06508]随着修行的时间以及特殊行为，"
         "神性会逐渐替代人性。当神性达到100%时，角色会发生神化。\n神国建成以前，神性最高只能达到50%。[/color]",
         real, value, need->fParam, plusSign(need->fParam > 0),
         words[std::clamp(need->GetLevel(), 0, words.Count() - 1)]));
}

// Fills one of two equal rows and makes it visible; showBreakthrough has hidden both before. The
// part goes from 0 to 1, the bar counts in hundreds.
void showProgress(Info& info, bool second, const Str& name, float part, const Str& value) {
  (second ? info.m_NpcProgress2 : info.m_NpcProgress)->set_visible(true);
  (second ? info.m_NpcProgressName2 : info.m_NpcProgressName)->set_text(name);
  (second ? info.m_NpcProgressBar2 : info.m_NpcProgressBar)->set_value(part * 100);
  (second ? info.m_NpcProgressValue2 : info.m_NpcProgressValue)->set_text(value);
}

// Shows the grade of a golden core and how far it is on the way to the next better one, which has
// the smaller number.
void UpdateGold(Info& info, bool second, float value, const char* side) {
  auto& limits = GameDefine::GoldDanValue;
  // Held between 1 and the number of limits, because the grade is used as an index in the next
  // line.
  int grade = std::clamp(GameDefine::GetValueByMap(GameDefine::GoldDanLevel, value), 1, limits.Count());
  // Grade 3 runs from limits[2] to limits[1]; if these were 100 and 200, a value of 150 would fill
  // half the bar. For grade 1 both ends are limits[0], nothing lies above, and the bar is full.
  float from = limits[grade - 1], to = limits[std::max(grade - 2, 0)];
  Str number = TFMgr::Instance->get_IsSimpleChinese() ? GameUlt::Num2Chinese(grade) : Str(std::to_string(grade));
  showProgress(info, second, tr("{0}品金丹", number) + tr(side), to > from ? (value - from) / (to - from) : 1,
               formatText("{0:N0}", value));
}

// The bar starts anew every 10000 points: a score of 23500 shows 3500 and stands at 0.35, while
// the name counts by the whole score. The time left comes from the progress of the work, not from
// the score.
void UpdateGodCity(Info& info, float score, float progress) {
  constexpr float PerBar = 10000;
  const float left = (1 - progress) * GameDefine::GODCITY_BUILDNEED, part = std::fmod(score, PerBar);
  showProgress(info, false,
               tr("{0}境(剩余:{1:F0}秒)", GodPractice::cityCells(score), left, GameDefine::Time2String(left)),
               part / PerBar, formatText("{0:N0}", part));
}

// Serves both a breakthrough and other work that draws a tribulation, which has no toil to pass.
// As long as there is no cloud, no row is shown.
void UpdateCloud(Info& info, Npc* npc, ToilBrokenNeck* toil) {
  auto cloud = FightMgr::Instance->FabaoMgr->GetFaBao(npc->get_Practice()->JieCloudID);
  if (!cloud) return;
  // Before the cloud runs its own ling says nothing yet, so the charge gathered so far is reckoned
  // from its power.
  float ling = toil || cloud->JieRuning ? cloud->get_Ling() : cloud->CloudP * cloud->CloudDamage;
  // While the toil still waits, the cloud seems to fill: with 30 of 120 left to wait it shows
  // three quarters of its power. This replaces the figure above.
  if (toil && toil->waitcloud > 0) ling = cloud->CloudDamage * (1 - share(toil->waitcloud, toil->waitcloudMax));
  showProgress(info, false, tr("劫云灵气"), share(ling, cloud->CloudDamage), formatText("{0:F0}", ling));
}

// Says in one line what stands between a disciple and the next stage. Somebody who lives as a
// mortal to break a bottleneck has a text of their own and returns early.
void showWayAhead(Element* text, Npc* npc) {
  auto& practice = *npc->get_Practice();
  if (npc->HasSpecialFlag(Flag::WorkBroken)) {
    text->set_text(tr("做回凡人，已领悟{0:P0}，还要约{1}", practice.UnderstandV / GameDefine::PRACTICE_UNDERSTAND_COST,
                      lengthOfTime(secondsOfMortalLife(*npc))));
    // The function that makes the usual tip is taken off first, and then the fixed text is set.
    text->setTooltip({});
    return text->set_tooltip(tr("瓶颈要靠凡人的日子来破：照常吃饭、睡觉、干活就好。领悟够了，便自行突破，重回内门。"));
  }
  const Str pace = paceToNextStage(*npc);
  // Stays empty at the last stage, where there is nothing more to count towards.
  Str ahead;
  if (practice.get_NextStage())
    ahead = tr(pace.empty() ? "下一境界 {0:N0}/{1:N0}" : "下一境界 {0:N0}/{1:N0}，{2}", practice.StageValue,
               practice.get_CurStageValue(), pace);
  // The first that holds is told: a missing method, then a bottleneck, then the numbers, as the
  // numbers mean little while one of the others holds the disciple up.
  text->set_text(waitsForMethod(*npc) ? pace : practice.TouchNeck ? tr("遇到瓶颈，突破后方能再进") : ahead);
  text->setTooltip(
      [](Element*, const Value& who) {
        // The tip is worked out when it is asked for, not at each refresh. The NPC may have gone
        // by then, hence the test.
        auto npc = as<Npc>(who.toObject());
        return npc && npc->IsValid ? wayAheadTip(*npc) : Str();
      },
      Value(npc));
}

// Of strangers, but for wanderers, whom the player has to get to know
Str originOf(Npc& npc) {
  // Beings without reason get no line, and wanderers are left out so that the panel does not give
  // away who they are.
  if (!npc.get_IsSmartRace() || npc.get_JiangHuSeed() > 0) return {};
  const bool raids = npc.EnemyType == g_emEnemyType::Attacker;
  // A title alone is enough for any stranger. Without one only a raider gets a line, and other
  // guests stay unmarked.
  if (NpcTitle* title = npc.GetCurTitle()) return raids ? tr("{0}，上山来犯", title->GetTitle()) : title->GetTitle();
  return raids ? tr("无门无派，上山来犯") : Str();
}

}  // namespace

// The insight under way comes first, because the foundation is usually complete by then and the
// second text would still call for a decision.
Str foundationText(Npc& npc) {
  auto& practice = *npc.get_Practice();
  if (as<JobPracticeFeeling>(npc.JobEngine->get_CurJob())) return tr("感悟之后，便入内门");
  return practice.get_IsZhuJi() ? tr("筑基圆满，可收入内门")
                                : tr("筑基 {0:N0}/{1:N0}", practice.ZhuJiValue, GameDefine::GetScaledZhuJiCost());
}

// Also usable apart from the panel. Without a method there is no stage to ask for, and its name
// stays empty; gods are measured by their people instead.
void showStage(Element* text, Npc* npc) {
  auto& practice = *npc->get_Practice();
  auto stage = practice.get_Gong() ? practice.get_CurStage() : nullptr;
  text->set_text(levelText(*npc));
  const Str name = stage ? stage->DisplayName : Str();
  GodPractice* god = GodPractice::of(npc);
  text->set_tooltip(god ? tr("神民:{0}\n{1}", god->Population, name) : tr("道行:{0}\n{1}", practice.DaoHang, name));
}

// Sets the general gauges for any NPC first, then goes on to what only disciples have. Later steps
// write over earlier ones on purpose, so their order matters.
void showCultivation(Info& info, Npc* npc) {
  auto& practice = *npc->get_Practice();
  auto kind = npc->get_GongKind();
  bool disciple = npc->get_IsDisciple();
  info.m_lvl->set_visible(disciple);
  showStage(info.m_lvl, npc);

  Str tip = tr("灵气:{0:N0}/{1:N0}\n灵气是施展内门行为的基础资源。\n角色会从环境中吸取灵气", npc->get_LingV(),
               npc->get_MaxLing());
  if (kind == g_emGongKind::God)
    tip = tr("灵气:{0:N0}/{1:N0}\n灵气是施展内门行为的基础资源。\n角色会将信仰转化为灵气\n当前信仰：{2:F0}",
             npc->get_LingV(), npc->get_MaxLing(), practice.get_GodFaith());
  else if (disciple && npc->get_IsRealPlayerThing())
    tip = tip + "\n" + tr("出门历练，到家时要耗去上限的二到六成");
  info.m_LingG->set_visible(disciple || npc->HasSpecialFlag(Flag::FLAG_ADDTIONLINGMAX));
  showBar(info.m_lingvalue, npc->get_LingV(), npc->get_MaxLing(), tip);
  // For a body cultivator showBody puts true qi here further down.
  showBar(info.m_SimpleNpcLingOrQi, npc->get_LingV(), npc->get_MaxLing(), tip);
  info.lingRate()->set_text(tr("+{0:N2}/秒", npc->DynamicLing));

  // A disciple who lives as a mortal for now does not count as cultivating, nor does a dead one.
  bool cultivates = disciple && !npc->HasSpecialFlag(Flag::WorkBroken) && !npc->get_IsDeath();
  info.m_MindState->set_visible(cultivates && !npc->get_IsEliteEnemy());
  info.m_pra->set_visible(npc->get_IsRealPlayerThing());
  // Since this asks only for not cultivating, a disciple of ours who lives as a mortal passes as
  // well as an outer one.
  info.m_zhuji->set_visible(!cultivates && npc->get_IsPlayerThing() && npc->get_IsSmartRace() &&
                            SchoolMgr::Instance->Practice);
  const float cost = GameDefine::GetScaledZhuJiCost(), laid = share(practice.ZhuJiValue, cost) * 100;
  showBar(info.m_zhuji, practice.ZhuJiValue, cost,
          tr("筑基值:{0:F0}/{1:F0} ({2:F0}%)", practice.ZhuJiValue, cost, laid));
  info.foundationText()->set_visible(info.m_zhuji->get_visible());  // the gauge beside it has no name
  if (info.m_zhuji->get_visible()) {
    // This tip is that of the foundation and hides the one about ling above. An empty time means
    // that there is no wait to tell, and foundationText finds the words.
    const auto [time, tip, onGround] = foundationAhead(*npc);
    info.foundationText()->set_text(
        time.empty() ? foundationText(*npc)
                     : tr(onGround ? "筑基 {0:N0}/{1:N0}，还要练{2}" : "筑基 {0:N0}/{1:N0}，空地上还要练{2}",
                          practice.ZhuJiValue, cost, time));
    info.foundationText()->set_tooltip(tip);
  }
  // Called before the return for those who are no disciples, so that it can also put the picture
  // away.
  showYinYang(info, npc);
  // An animal of ours, which is no disciple but has a record of where it is kept.
  const bool ours = npc->get_IsRealPlayerThing(), kept = ours && !disciple && npc->BrAnimalData;
  const bool isMortalForNow = npc->HasSpecialFlag(Flag::WorkBroken) && !npc->get_IsDeath();
  // The line serves strangers, animals and mortals for now at any time, but a cultivating disciple
  // only on page 1 of the state panel.
  info.m_wayAhead->set_visible(!ours || kept || isMortalForNow ||
                               (cultivates && info.m_NpcStateUI->get_selectedIndex() == 1));
  if (!ours || kept) {
    // The tip function of a disciple shown before is removed, or it would go on speaking of that
    // one.
    info.m_wayAhead->set_text(kept ? tr("本门所养") : originOf(*npc));
    info.m_wayAhead->setTooltip({});
    // Its area is looked up by id; if there is none, the tip tells how to give it one.
    const bool strays = kept && !AreaMgr::Instance->FindAreaByID(npc->BrAnimalData->BAreaID);
    info.m_wayAhead->set_tooltip(strays ? tr("划一片养殖区，把它选进去，它便不会走远。") : Str());
  }
  // From here on everything reads the needs and practice of a disciple.
  if (!disciple) return;
  // Disciples of others keep the origin written above.
  if (ours) showWayAhead(info.m_wayAhead, npc);
  showMind(info, npc);
  UpdateDNpcBnt(info, npc);
  if (kind == g_emGongKind::God) showDivinity(info, npc);
  if (kind == g_emGongKind::Body && practice.BodyPracticeData) showBody(info, npc, *practice.BodyPracticeData);
}

// Shows the breakthrough under way in up to two rows, by the kind of bottleneck: a cloud, a city
// of gods or a golden core.
void showBreakthrough(Info& info, Npc* npc) {
  using Neck = g_emGongBottleNeckType;
  // Both rows are hidden first, so each early return below leaves none of an earlier NPC behind.
  info.m_NpcProgress->set_visible(false);
  info.m_NpcProgress2->set_visible(false);
  // Set back each time, because a core of yin and yang changes it at the end.
  info.m_NpcProgressBar->m_Mode->set_selectedIndex(0);
  auto job = npc->JobEngine->get_CurJob();
  if (!job) return;
  auto toil = as<ToilBrokenNeck>(job->GetCurToil());
  // Work that is no breakthrough can still bring a tribulation, and its cloud is shown without a
  // toil.
  if (!toil) return job->jobdef && job->jobdef->TianJie > 0 ? UpdateCloud(info, npc, nullptr) : void();
  auto neck = npc->get_Practice()->get_CurNeck();
  Neck kind = neck ? neck->Kind : Neck::None;
  // Asked before the kinds below: if brokenkind is set, the cloud is shown whatever the bottleneck
  // is.
  if (toil->brokenkind || kind == Neck::Thunder || kind == Neck::God) return UpdateCloud(info, npc, toil);
  if (GodPractice* god = GodPractice::of(npc); god && kind == Neck::GodCity)
    return UpdateGodCity(info, god->GodCityScore, toil->Progress);
  if (kind != Neck::Gold) return;
  // The first row is called yang only if there is a yin half; a plain core needs no side. The
  // second row appears in that case alone.
  UpdateGold(info, false, toil->gold, toil->yingold > 0 ? "(阳)" : "");
  if (toil->yingold <= 0) return;
  UpdateGold(info, true, toil->yingold, "(阴)");
  constexpr int Yang = 5;
  info.m_NpcProgressBar->m_Mode->set_selectedIndex(Yang);
}

// The inverse of the reckoning in UpdateDNpcBnt: a god's button 2 becomes mode 6, and button 0
// stays 0. The mode is not written here but handed over as a replay command, so that the order
// goes the same way as others that can be replayed.
void changeBehaviour(Npc* npc, int button) {
  int mode = npc->get_GongKind() == g_emGongKind::God && button ? button + GodModes : button;
  ReplayMgr::perform<ReplayCommandSetting>(npc, ReplayCommandSetting::Practice, mode);
}

}  // namespace Tolvaran::ThingPanel
