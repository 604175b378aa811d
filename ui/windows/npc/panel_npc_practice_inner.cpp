// The page of one who cultivates.
#include "defs/enums/element_kind.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "fight/fabao_he_lian_mgr.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/kinds_of_game.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "practice/body_practice.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_BntNickItem.h"
#include "ui/bindings/UI_Body_P.h"
#include "ui/bindings/UI_Button_Jinghua.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_GongNameLable.h"
#include "ui/bindings/UI_MindStateBall.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_NameLable2.h"
#include "ui/bindings/UI_PracticeSpeedItem.h"
#include "ui/bindings/UI_SpeedItem.h"
#include "ui/bindings/UI_bntyuanshen.h"
#include "ui/windows/npc/panel_npc_practice.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// The soul comes with stage level 4, the first above this. QuenchingCells is the least number of
// cells shown, not a limit.
constexpr int LastLevelWithoutSoul = 3, QuenchingCells = 12;
// Turns a core's ling into its root ling: 20000 * 0.015 = 300.
constexpr float RootLingOfCore = 0.015f;

bool hasSoul(NpcPractice& practice) { return int(practice.get_GongStateLevel()) > LastLevelWithoutSoul; }

void showFactor(UI_PracticeSpeedItem* item, float value, float usual, float step) {
  int page = GameUlt::GetPlusFlag(value, usual, step);
  item->m_Mode->set_selectedIndex(page);
  item->gauge()->m_Mode->set_selectedIndex(page);
}

}  // namespace

// kind decides whether the body's data is looked at. body is null for the other kinds, and also
// when BodyPracticeData is missing, so its uses below are guarded.
void Panel_NpcPractice::OnUpdate_Nei(NpcPractice& practice, g_emGongKind kind) {
  auto& ui = *Panel;
  auto body = kind == g_emGongKind::Body ? practice.BodyPracticeData.get() : nullptr;
  ui.studyMark()->set_visible(body ? body->HasDidData() : practice.TreeActived);
  showTribulations(practice);
  showStage(practice);
  showCore(practice);
  showSouls(practice);
  ui.m_masterrank->set_text(tr("{0}代弟子", GameUlt::Num2Chinese(practice.MasterRank + 1)));
  Npc* master = practice.get_Master();
  ui.m_master->set_visible(master);
  if (master) ui.m_master->set_text(tr("师父:") + master->GetName());

  ui.mindBall()->set_value(npc->Needs->GetNeedValue(g_emNeedType::MindState));
  ui.mindText()->set_text(TFMgr::Get(GameDefine::MindState2Txt.get(npc->Needs->GetNeedLevel(g_emNeedType::MindState))));
  const float wrath = practice.GetPenalty();  // below 0 it is merit
  ui.m_Tianqian->set_selectedIndex(wrath < 0);
  // The text carries no minus sign: a penalty of -30 is shown as a merit of 30, and the tooltip
  // turns its percentage round in the same way.
  ui.m_tianqian->set_text(wrath < 0 ? tr("功德 {0:F0}", -wrath) : tr("天谴 {0:F0}", wrath));
  ui.m_tianqian->set_tooltip(
      wrath < 0 ? tr("功德能减轻天劫：眼下轻{0:P0}。", -practice.GetPenaltyFix2Cloud())
                : tr("打杀与邪法招来天谴，加重日后的天劫：眼下重{0:P0}。", practice.GetPenaltyFix2Cloud()));
  if (ColdDown) ColdDown->set_text(GameDefine::Time2String(practice.GetNeckCountdown()));
  if (body) {
    // The hint about a missing plan goes with m_tuna, whose visibility has to be settled before
    // this line.
    ui.m_needtunaplan->set_visible(ui.m_tuna->get_visible() && !body->HasTunanPlan());
    // exchange clears the request as it reads it, so the cells are built once for each request and
    // not at every refresh. Without body the request isn't touched and stays pending.
    if (std::exchange(needUpdateQItem, false)) showQuenchingItems(*body);
  }
  if (GodPractice* god = GodPractice::of(npc)) showGodhood(*god);
  UpdataSpeed();
}

void Panel_NpcPractice::showTribulations(NpcPractice& practice) {
  bool obeys = npc->EnemyType != g_emEnemyType::PlayerAttacker && npc->get_IsRealPlayerThing() && npc->get_CanDoMagic();
  // The god's trials come before the checks for Dao and soul, because they have buttons of their
  // own and would be lost to the early return.
  if (GodPractice* god = GodPractice::of(npc)) showTrialsOfFaith(*god, obeys);
  Panel->tribulations()->set_visible(obeys && npc->get_GongKind() == g_emGongKind::Dao && hasSoul(practice) &&
                                     !inAdventure());
  if (!Panel->tribulations()->get_visible()) return;
  auto showTribulation = [](UI_BntNickItem& button, const char* tip, int passed, int possible) {
    button.set_greyed(passed >= possible);
    // Remaining trials can't go below 0: 2 passed of 5 leaves 3, while 5 passed of 3 leaves 0 and
    // a greyed button.
    button.set_tooltip(tr(tip, passed, std::max(possible - passed, 0)));
    beckon(button, passed < possible);
  };
  showTribulation(
      *Panel->m_daohangtianjie,
      "[align=center]道行天劫[/"
      "align]\n已渡次数:{0}\n可渡次数:{1}\n\n[color=#D06508]"
      "道行每达百数，便可与冥冥之中感悟天道对道行之限制。若修成元神，便可运转元神引动天机，以渡道行之天劫。[/color]",
      practice.DaoHangJieCount, practice.GetDaoHangNeckCount());
  showTribulation(
      *Panel->m_shouyuantianjie,
      "[align=center]寿元天劫[/"
      "align]\n已渡次数:{0}\n可渡次数:{1}\n\n[color=#D06508]"
      "年龄每达千数，便可与冥冥之中感悟天道对寿元之限制。若修成元神，便可运转元神引动天机，以渡寿元之天劫。[/color]",
      practice.AgeJieCount, practice.GetAgeNeckCount());
}

void Panel_NpcPractice::showStage(NpcPractice& practice) {
  auto& ui = *Panel;
  GongStage *stage = practice.get_CurStage(), *next = practice.get_NextStage();
  if (!stage) return;
  ui.gauge()->set_value(share(practice.StageValue, practice.get_CurStageValue()) * 100);
  ui.gaugeText()->set_text(formatText("{0:0}/{1}", practice.StageValue, practice.get_CurStageValue()));
  ui.m_wayAhead->set_text(TFMgr::Instance->SentenceFirstCapitalize(paceToNextStage(*npc)));
  ui.m_stagename->set_text(stage->DisplayName);
  ui.m_stagename->set_tooltip(stage->Desc);
  // With no next stage GodCount decides the words: other than 0 it is given as the number of
  // stays, at 0 there is simply nothing next.
  ui.m_nextstage->set_text(next                ? next->DisplayName
                           : practice.GodCount ? tr("滞留{0}次", practice.GodCount)
                                               : tr("无"));
  ui.m_nextstage->set_tooltip(next ? next->Desc : tr(practice.GodCount ? "飞升滞留次数" : ""));
}

void Panel_NpcPractice::showCore(NpcPractice& practice) {
  auto& ui = *Panel;
  bool golden = practice.GetGoldLevel() >= 1, twofold = golden && practice.get_Gong()->YinYang > 0;
  ui.m_Taiji->set_selectedIndex(twofold);
  ui.m_Body->set_visible(!golden);
  ui.m_Gold->set_visible(golden);
  ui.m_Gold2->set_visible(twofold);
  if (!golden) {
    auto words = GameDefine::DingLu2DescTxt.get(practice.GetDingLuLevel());
    // words holds the name of the vessel's state and then its description. For a level without an
    // entry the old texts stay.
    if (!words) return;
    ui.vesselText()->set_text(TFMgr::Get(words[0]));
    ui.vesselArea()->set_tooltip(
        tr("鼎炉\n鼎炉之限：{0:F0}\n炼精化气：{1:F0}/"
           "{0:F0}\n阶段：{2}\n{3}\n\n[color=#D06508]"
           "炼精化气：修炼时消耗精元并提高灵气最大值。\n鼎炉之限：肉身所能承担炼精化气的最大数值，由先天潜力决定。[/"
           "color]",
           practice.GetMaxAccumulativeLing(), practice.AccumulativeLing, TFMgr::Get(words[0]), TFMgr::Get(words[1])));
    return;
  }
  // Writes one core. A twofold one calls this twice, once for each side, and a single one leaves
  // the Yin widgets as they are, since m_Gold2 is hidden then.
  auto show = [&](UI::Element* grade, UI::Element* core, const char* side, int level, float ling) {
    grade->set_text(tr("{0}品", GameUlt::Num2BigString(level)));
    core->set_tooltip(
        tr(side) +
        tr("金丹品质：{0:N0}\n根本灵气：{1:F0}\n炼精化气：{2:F0}\n上品金丹(1-3)"
           "：丹成上品，此世有成仙之契机。\n中品金丹(4-6):丹成中品，修成元婴已是极限，若想飞升，倍加艰难。\n下品金丹(7-"
           "9):丹成下品，想修成元婴也将阻难重重。",
           ling, ling * RootLingOfCore, practice.AccumulativeLing));
  };
  show(ui.coreText(), ui.coreArea(), twofold ? "阳\n" : "", practice.GoldLevel, practice.GoldLing);
  if (twofold) show(ui.yinCoreText(), ui.yinCoreArea(), "阴\n", practice.GoldLevelYin, practice.GoldLingYin);
}

void Panel_NpcPractice::showSouls(NpcPractice& practice) {
  bool shown = hasSoul(practice) && npc->get_GongKind() != g_emGongKind::God;
  Panel->m_yuanshen->set_visible(shown);
  Panel->soulGrade()->set_visible(shown);
  if (!shown) return;
  int level = FabaoHeLianMgr::GetHelianLv(npc);
  Str name = FabaoHeLianMgr::GetHelianLvStr(level);
  // {4}, the name of the HeLian level, stands beside the souls in use. UseGodSoul is held at 0
  // from below, so the number free to use doesn't read as negative.
  Panel->m_yuanshen->set_tooltip(tr("分神：\n已获得：{0}\n可寄托：{1}\n已寄托：{2}({4})\n未获得：{3}",
                                    practice.GodSoulCount, std::max(practice.get_UseGodSoul(), 0), npc->GodSoulCost,
                                    practice.get_MaxGodSoulCount() - practice.GodSoulCount, name));
  Panel->soulGrade()->set_text(name);
  // Levels 1 to 6 take colours 0 to 5. Anything lower or higher gets the first or last, so a level
  // of 0 can't index before the table.
  Panel->soulGrade()->set_color(GameDefine::RateColors[std::clamp(level - 1, 0, 5)]);
}

void Panel_NpcPractice::showQuenchingItems(BodyPractice& body) {
  std::vector<ThingDef*> kinds;
  for (auto& [name, count] : body.QuenchingMaterial)
    if (auto def = ThingMgr::Instance->GetDef(g_emThingType::Item, name)) kinds.push_back(def);
  // Stable, so that kinds of equal Rate keep the order in which they were gathered.
  std::ranges::stable_sort(kinds, {}, [](ThingDef* def) { return def->Rate; });
  // 7 kinds still get 12 cells, the last 5 blank; 15 kinds get 15.
  Panel->temperingItems()->set_numItems(std::max(int(kinds.size()), QuenchingCells));
  for (int i = 0; i < Panel->temperingItems()->get_childCount(); ++i) {
    auto cell = as<UI_Button_Jinghua>(Panel->temperingItems()->getChildAt(i));
    ThingDef* def = i < int(kinds.size()) ? kinds[i] : nullptr;
    // Cells are reused, so a blank one has its fields cleared, or it would go on showing an
    // earlier item.
    cell->set_icon(def ? formatText("thing://2,{0}", def->Name) : "");
    cell->m_name->set_text(def ? def->get_ThingName() : Str());
    cell->set_title(def ? formatText("{0}", body.GetQuenchingItemCount(def->Name)) : "");
    cell->set_tooltip(def ? formatText("{0}\n{1}", def->get_ThingName(), def->get_Desc()) : "");
  }
}

// How well the present conditions suit the practice.
void Panel_NpcPractice::UpdataSpeed() {
  auto& ui = *Panel;
  auto& way = *npc->get_Practice();
  Map* map = npc->get_map();
  // Cleared before the returns below, or a gain from an earlier state would stay on show.
  ui.m_hourlyGain->set_text({});
  if (!map || npc->Key <= 0 || npc->get_GongKind() == g_emGongKind::God) return;
  if (npc->get_GongKind() == g_emGongKind::Body) {
    if (!way.BodyPracticeData) return;
    // A body practitioner has four breathing factors in place of the others. The last is judged
    // against 0.5, not 1.
    showFactor(ui.breathingLing(), way.BodyPracticeData->TunaLingEffect(), 1, 0.1f);
    showFactor(ui.breathingMind(), way.BodyPracticeData->TunaMindStateEffect(), 1, 0.1f);
    showFactor(ui.breathingPlace(), way.BodyPracticeData->TunaGridEffect(), 1, 0.1f);
    showFactor(ui.breathingOther(), way.BodyPracticeData->TunaOtherEffect(), 0.5f, 0.1f);
    return;
  }
  // No rate is given in an adventure, at a TouchNeck or while the person is away, though the
  // factors are still worked out.
  if (!inAdventure() && !way.TouchNeck && !npc->isAway())
    ui.m_hourlyGain->set_text(tr("每钟头+{0:N0}", way.gainEachSecond() * HourSeconds));
  auto element = way.get_Gong()->ElementKind;
  // A Gong without an element counts as exactly usual, 1, whatever the ground is like.
  float ofElement = element == g_emElementKind::None
                        ? 1
                        : GameDefine::GetValueByMap(GameDefine::ElementPower2PracticeEfficiency,
                                                    map->GetElementPower(npc->Key, element));
  // A building replaces the terrain under it; the two aren't combined.
  float ofPlace = npc->InBuilding ? npc->InBuilding->PracticeEffectiveness
                                  : map->Terrain->GetTerrain(npc->Key)->PracticeEffectiveness;
  showFactor(ui.aptitudeFactor(), way.GetFiveBaseEfficiency(), 1, 0.1f);
  showFactor(ui.elementFactor(), ofElement, 1, 0.1f);
  showFactor(ui.masterFactor(), way.GetMasterEffect(), 1, 0.1f);
  showFactor(ui.placeFactor(), ofPlace, 1, 0.3f);
  // A ling of 50 gives 50 / 50 + 0.2 = 1.2, just the usual value, and ground without ling still
  // has 0.2.
  showFactor(ui.lingFactor(), map->GetLing(npc->Key) / 50 + 0.2f, 1.2f, 0.1f);
  showFactor(ui.moodFactor(), npc->GetProperty("EmotionEfficiency"), 0.9f, 0.1f);
  showFactor(ui.mindFactor(),
             GameDefine::MindState2PracticeSpeed.get(npc->Needs->GetNeedLevel(g_emNeedType::MindState)), 1, 0.1f);
  showFactor(ui.seasonFactor(), way.Season2Practice(), 1, 0.06f);
  // The best day is looked up when the tooltip is asked for. The callback outlives this method, so
  // it holds its own Ref to the practice.
  ui.seasonFactor()->setTooltip([way = Ref(&way)](UI::Element*, const Value&) {
    const Str bestDay = bestDayOfYear(*way);
    return tr("每种五行都有自己的季节") + (bestDay.empty() ? "" : "\n") + bestDay;
  });
}

}  // namespace Tolvaran
