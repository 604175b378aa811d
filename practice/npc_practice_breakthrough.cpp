// What comes of trying to break through: rewards, wounds, ascension.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "fight/fabao_data.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/enums/need_type.h"
#include "npc/item_equpt_data.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/property_mgr.h"
#include "practice/ascension/ascension.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"

namespace Tolvaran {

using Neck = g_emGongBottleNeckType;

// Measured from TimeEnterNeck, which most failed attempts start again.
static constexpr float LONG_AT_A_NECK = 8400;  // seconds

// A failure leaves the message about the reached neck standing; success takes it away.
void NpcPractice::postNeckResult(bool succeeded) {
  MessageMgr::Instance->AddMessage(MessageId::BreakthroughOver, {Ref<Thing>(me)}, {}, succeeded ? 0 : 1);
  if (succeeded) MessageMgr::Instance->RemoveMessage(MessageId::BottleneckReached, {Ref<Thing>(me)});
}

bool NpcPractice::BrokenNeck(bool god) {
  KLog::Dbg("BrokenNeck");
  // Forgotten even if there turns out to be no neck to break.
  JieCloudID = 0;
  // Held by a reference of its own, as the neck is still used while the record changes.
  Ref<GongStageNeck> neck = get_CurNeck();
  if (!neck || neck->Kind == Neck::Die) return false;
  // GodCount is raised further down, so the first God neck still gives its full rewards with a
  // message. Later ones pass noaward.
  GetBronkenNeckRewards(neck, GodCount < 1 || neck->Kind == Neck::FuPractice, GodCount > 0);
  // Done first, so that it can't take away the moods added below.
  if (me->get_MoodData()) me->get_MoodData()->RemoveMoodByGroup("BottleNeck");
  bool growsHuman = neck->Kind == Neck::Gold || neck->Kind == Neck::GodCity || (neck->Kind == Neck::God && !GodCount);
  if (growsHuman && me->get_IsThingToHuman()) ++me->ThingToHuman->rate;

  switch (neck->Kind) {
    case Neck::Gold:
      me->AddMood("Dan2");
      // The larger number is the worse core, and GetGoldLevel returns the larger of the two:
      // grades 2 and 8 count as 8 and add neither mood. 3 gives Dan3, 5 gives Dan4.
      if (int grade = GetGoldLevel(); grade < 7) me->AddMood(grade < 4 ? "Dan3" : "Dan4");
      break;
    case Neck::Thunder: me->AddMood("ThunderDisaster2"); break;
    case Neck::God: {
      if (god) {
        ascend(*me);
        return true;
      }
      // A god who stays on earth grows with each further tribulation.
      me->AddMood("ThunderDisaster2");
      // Raised before the insight is given, which grows with it: a GodCount of 3 brings 1,470,000.
      // TouchNeck stays set in this branch, so the same neck holds him for the next tribulation.
      AddGodCount(1);
      if (me->get_IsPlayerThing()) World::Instance->CheckFinaleAll(0);
      AddTreeExp(float(GodCount) * 490000, true);
      DivideGodSoul(true, 1);
      if (realPlayers()) AchievementMgr::check(g_emAchievementCountKind::GroundGod, float(GodCount));
      StoryBrokenNeed = StoryBroken = 0;
      if (MessageMgr::UseOldMessage)
        MessageMgr::Instance->RemoveMessage(MessageId::BottleneckReached, {Ref<Thing>(me)});
      me->AddMood("ThunderDisaster1");
      GodElement = Element(World::RandomRange(1, 6));
      AddJieCloud();
      // The wait for the next tribulation counts from now.
      TimeEnterNeck = World::Instance->get_TolSecond();
      tellChange();
      return true;
    }
    case Neck::GodCity: break;
    default: me->AddMood("BottleNeck1");
  }
  if (World::Instance->get_TolSecond() - TimeEnterNeck >= LONG_AT_A_NECK) me->AddMood("BottleNeck4");
  if (neck->Kind == Neck::Work) WorkBrokenFinish();
  // From here get_CurNeck returns nothing. NeckIndex stays, so the neck counts as passed.
  TouchNeck = false;
  NeckTryCount = 0;
  // The stage ends only with a neck at its full value: in a stage of 2000, one at 1200 lets him go
  // on within it, one at 2000 leads to the next.
  if (StageValue >= float(get_CurStageValue())) {
    // Read before UpgradeStage moves him on, as the mutations are told both the new and the former
    // level.
    auto before = get_GongStateLevel();
    UpgradeStage();
    if (MutationMgr::Instance) MutationMgr::Instance->OnStageLevelUpdate(me, get_GongStateLevel(), before);
  }
  StoryBrokenNeed = StoryBroken = 0;
  postNeckResult(true);
  tellChange();
  return true;
}

// --- Rewards ---

Str NpcPractice::rewardText(GongStageNeck* neck, bool noaward) {
  // Besides describing the rewards this hands them out, so it must run exactly once for each neck
  // broken, even if nobody sees the text.
  std::string text;
  NpcPropertyMgr* his = me->PropertyMgr;
  auto line = [&](const char* format, const Str& name) { text += formatText(TFMgr::Get(format), name); };
  if (!noaward) {
    if (!neck->AddModifier.empty()) {
      if (ModifierBase* modifier = me->AddModifier(neck->AddModifier)) text += modifier->GetDesc().str() + "\n";
    }
    const std::pair<const char*, float> lasting[] = {{"EsotericaNum", float(neck->AddEsotericaMax)},
                                                     {"LingAbsorbSpeed", neck->AddLingAbsorbSpeed},
                                                     {"NpcLingMaxValue", neck->AddLingMax},
                                                     {"MaxAge", neck->AddMaxAge}};
    for (auto& [property, v] : lasting) {
      if (v == 0) continue;
      his->ModifierProperty(property, v);
      text += PropertyMgr::Instance->GetPropertyAddtionDesc(property, me, v, 0).str() + "\n";
    }
    if (float v = neck->AddPracticeNeed; v != 0) {
      // The sign is written separately from the amount, so -20 appears as "-20" and 20 as "+20".
      text += formatText(TFMgr::Get("{1}{0:F0} 精元\n"), std::abs(v), v >= 0 ? "+" : "-");
      if (me->Needs) me->Needs->AddNeedValue(g_emNeedType::Practice, v);
    }
    for (auto& name : neck->Esoterocas) {
      EsotericaMgr::Instance->EsotericaFinish(me, name, 0, true);
      AddEsotericaList(name);
      line("秘籍：{0}\n", EsotericaMgr::Instance->GetEsotericaDisplayName(name));
    }
    learnForBody(neck->SuperParts, neck->QuenchingMethods, neck->BodyAttitude, realPlayers());
    PracticeMgr& defs = *PracticeMgr::Instance;
    for (auto& name : neck->QuenchingMethods)
      line("淬体之法：{0}\n", defs.GetBodyQuenchingMethodDef(name)->DisplayName);
    for (auto& name : neck->SuperParts) line("秘体：{0}\n", defs.GetSuperPartName(name));
    for (auto& name : neck->BodyAttitude) line("姿态：{0}\n", defs.GetBodyAttitudeDef(name)->DisplayName);
  }
  // Outside the test of noaward: worn treasures gain with each God neck, also when the other
  // rewards are withheld.
  if (neck->Kind == Neck::God) {
    for (auto slot : Npc::get_AtkFabaoEquipTypes())
      if (ItemThing* treasure = me->GetEquip(slot); treasure && treasure->Fabao) treasure->Fabao->AddGodCount(1);
  }
  // Also independent of noaward, which is why BrokenNeck lets the message of such a neck through
  // for gods too.
  if (neck->Kind == Neck::FuPractice && !BrokenSpells.empty()) text += talismanText(BrokenSpells.last());
  return text;
}

Str NpcPractice::talismanText(NpcFuPracticeData* fu) {
  bool known = !fu->funame.empty();
  std::string text =
      formatText(TFMgr::Get("\n附加 {0} 的效果:"),
                 known ? PracticeMgr::Instance->GetSpellDef(fu->funame)->DisplayName : TFMgr::Get("神秘符咒"));
  // Multiplies every effect below: power 2, quality 0.5 and level 3 make 3.
  float scale = fu->fupower * fu->quality * float(fu->level);
  // Negative numbers bring their own minus.
  auto sign = [](float v) { return v >= 0 ? "+" : ""; };
  for (auto& effect : fu->equptDatas) {
    if (effect->Type == 0) {
      PropertyDef* property = PropertyMgr::Instance->GetDef(effect->name);
      // A share takes precedence over a fixed amount. At scale 3 an addp of 0.05 reads 15.00%, and
      // without one an addv of 4 reads 12.00.
      bool percent = effect->addp != 0;
      text += formatText("\n{0}: {1:F2}{2}", property ? property->DisplayName : effect->name,
                         scale * (percent ? effect->addp * 100 : effect->addv), percent ? "%" : "");
    } else if (effect->Type == 1) {
      Str skill = GameDefine::GetSkillName(toValue<g_emNpcSkillType>(effect->name, {}), me->get_IsDisciple(),
                                           me->get_GongKind());
      // Rounded down, also below zero: 1.5 becomes 1 and -1.5 becomes -2.
      float level = std::floor(scale * effect->addv), over = std::floor(scale * effect->baddv);
      if (effect->addv != 0) text += formatText(TFMgr::Get("\n{0}{1:F0}  {2}等级"), sign(level), level, skill);
      if (effect->baddv != 0) text += formatText(TFMgr::Get("\n{0}{1:F0}  {2}等级(提高上限)"), sign(over), over, skill);
    } else {
      for (int i = 0; i < effect->basefive.Count(); ++i) {
        // The position in the list is the number of the base property. A value of 0.2 at scale 3
        // shows as 6%.
        float v = effect->basefive[i] / 10 * scale * 100;
        if (v != 0)
          text +=
              formatText("\n{0}{1}  {2:N0}%", sign(v), GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i)), v);
      }
    }
  }
  return text;
}

void NpcPractice::GetBronkenNeckRewards(GongStageNeck* neck, bool msg, bool noaward) {
  if (!neck) return;
  // Comes before the test for the message, as NPCs that aren't the player's and silent calls get
  // their rewards too.
  Str rewards = rewardText(neck, noaward);
  if (!msg || !me->get_IsPlayerThing() || GameMain::Instance->TeachMode) return;
  Str title = formatText(TFMgr::Get("{0}瓶颈突破成功"), me->GetName());
  Stage::Get().ShowMessage(rewards.empty() ? title : join({title, "\n", rewards}), TFMgr::Get("瓶颈突破成功"));
}

// --- Failure ---

void NpcPractice::BrokenNeckFailed(int isTianJis) {
  Ref<GongStageNeck> neck = get_CurNeck();
  KillCloud();
  auto strike = [&](bool deadly) {
    heavenlyStrike();
    // The strike alone may have killed him, so this is asked before he is killed outright or
    // counted as a survivor.
    if (me->get_IsDeath()) return AchievementMgr::unlock(AchievementId::TheWayEndsHere);
    if (deadly) return me->get_BodyData()->Kill(TFMgr::Get("天劫"));
    AchievementMgr::unlock(AchievementId::StruckNotSlain);
  };
  if (isTianJis) {
    strike(true);
    MessageMgr::Instance->AddMessage(MessageId::ThunderOver, {Ref<Thing>(me)}, {}, 1);
  } else if (neck) {
    ++NeckTryCount;
    // At a Chance neck the time already waited goes on counting.
    if (neck->Kind != Neck::Chance) TimeEnterNeck = World::Instance->get_TolSecond();
    if (neck->Damages)
      GameDefine::RandomDamage(me, neck->Damages, World::RandomRange(0.1f, 0.8f), TFMgr::Get("瓶颈突破失败"));
    if (neck->Kind == Neck::Thunder || neck->Kind == Neck::God) {
      // Failing at a God neck kills even one who outlives the strike; a Thunder neck leaves him
      // alive then.
      strike(neck->Kind == Neck::God);
    } else {
      me->AddMood("BottleNeck2");
    }
    if (!neck->FailModifier.empty()) me->AddModifier(neck->FailModifier);
    // If his points no longer reach the neck, he leaves it and it lies ahead again. Fractions are
    // dropped on both sides: 1199.4 is short of a neck at 1200, but 1200.2 is enough for one at
    // 1200.9.
    if (int(StageValue) < int(neck->Location * float(get_CurStageValue()))) {
      TimeEnterNeck = 0;
      TouchNeck = false;
      --NeckIndex;
    }
    postNeckResult(false);
  }
  tellChange(true);
}

// May or may not kill by itself, so both callers ask get_IsDeath afterwards.
void NpcPractice::heavenlyStrike() {
  me->get_map()->StrikePoint(me->Key, 200, 0.2f);
  me->AddDamage("TheWholeBody", "Jin_ThunderDamage", 0.8f);
  me->AddMood("ThunderDisaster3");
  me->AddModifier("SysPracticeDie");
}

// Death is certain here and the achievement comes either way. The neck and its counters aren't
// touched, unlike in BrokenNeckFailed.
void NpcPractice::ThunderKill() {
  heavenlyStrike();
  if (!me->get_IsDeath()) me->get_BodyData()->Kill(TFMgr::Get("天劫"));
  AchievementMgr::unlock(AchievementId::TheWayEndsHere);
}

}  // namespace Tolvaran
