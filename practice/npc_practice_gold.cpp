// The golden core, dao-hang, tribulations and god souls.
#include "defs/enums/element_kind.h"
#include "defs/enums/gong_kind.h"
#include "fight/enums/fabao_p.h"
#include "fight/fabao_base.h"
#include "fight/fabao_data.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_mgr.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/race_def.h"
#include "practice/body_practice.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/challenge_mgr.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using Element = g_emElementKind;
using Neck = g_emGongBottleNeckType;

// --- Golden core ---

void NpcPractice::MakeGold(float v, float yinv) {
  // Stores one core with its grade and raises the maximum of ling by a share of its value. Run for
  // both cores, the two raises add up.
  auto form = [&](float value, float& ling, int& grade) {
    ling = value;
    grade = GameDefine::GetValueByMap(GameDefine::GoldDanLevel, value);
    me->PropertyMgr->ModifierProperty("NpcLingMaxValue", 0, 0, value * GameDefine::PRACTICE_GOLD_ADDLINGMAX_F);
  };
  form(v, GoldLing, GoldLevel);
  if (realPlayers()) {
    // The second core is formed only here, for real players and with a value above 0.
    if (yinv > 0) form(yinv, GoldLingYin, GoldLevelYin);
    constexpr float Perfect = 300000;  // the second core has to be above it
    // A single core needs 300000 or more. With two, the first may be exactly 300000 but the second
    // must exceed it.
    if (ChallengeMgr::Instance && GoldLing >= Perfect && (yinv <= 0 || GoldLingYin > Perfect))
      ChallengeMgr::Instance->AddCount("SuperJinDan", 1, true);
  }
  BrokenNeck();
}

// The speed under the light of this moment; goldSpeed takes the light as a parameter, so it can be
// worked out for another light too.
float NpcPractice::GoldEffectSpeed(int key, OwnElement kind, float basefix) {
  return goldSpeed(key, kind, basefix, World::Instance->Weather->GetLight());
}

// What adds to the chance of other breakthroughs multiplies the growth of a core.
static float goldFactor(float added) { return added * 5 + 1; }

// Base absorption and the ling of the cell are added, everything else multiplies: 1000 ling adds
// 20 before the factors. A key of 0 or less means no cell and adds no ling.
float NpcPractice::goldSpeed(int key, OwnElement kind, float basefix, float light) {
  return (BaseAbsorbEffectGold(basefix) + (key > 0 ? me->get_map()->GetLing(key) / 50 : 0)) *
         GetFiveBaseEfficiency(kind) * LuckEffectGold() * MindStateEffectGold() * goldFactor(lightEffect(kind, light)) *
         WeatherEffectGold(kind) * SeasonEffectGold(kind) * ElementEffectGold(key, kind);
}
// An added chance of 0.1 becomes a factor of 1.5, and none at all becomes 1.
float NpcPractice::ElementEffectGold(int key, OwnElement kind) { return goldFactor(ElementEffectBroken(key, kind)); }
float NpcPractice::LightEffectGold(OwnElement kind) { return goldFactor(GetLightEffectBroken(kind)); }
float NpcPractice::SeasonEffectGold(OwnElement kind) { return goldFactor(GetSeasonEffectBroken(kind)); }
float NpcPractice::WeatherEffectGold(OwnElement kind) {
  // The cap is reached at an added chance of 0.12; better weather brings no more.
  return std::min(goldFactor(GetWeatherEffectBroken(kind)), 1.6f);
}
float NpcPractice::MindStateEffectGold() {
  return GameDefine::MindState2GoldDan.get(needLevel(g_emNeedType::MindState));
}

// Ling drawn from a cell, weighted by the power of his own element there. Keys below 1 are no cell
// and give 0.
float NpcPractice::LingAbsorbEffectGold(int key) {
  if (key < 1) return 0;
  Map* map = me->get_map();
  // Power 0 gives 0.5, and the ends are reached at -2 and 2, so the weight below runs from 1 to 3.
  // With power 0, 400 ling makes 400 * 2 / 40 = 20 before his own absorption speed.
  float c = std::clamp(map->GetElementPower(key, gongElement()) * 0.25f + 0.5f, 0.f, 1.f);
  return me->GetProperty("LingAbsorbSpeed") * std::max(0.f, map->GetLing(key) * (c * 2 + 1) / 40);
}

// --- Dao-hang ---

void NpcPractice::AddDaoHang(int v, bool other, bool justvalue, int yinyang) {
  // The total can't fall below 0, whatever is taken away.
  DaoHang = std::max(DaoHang + v, 0);
  if (_Gong && _Gong->YinYang > 0) {
    if (justvalue) {
      // Rounding down and giving yin the remainder keeps the sum equal to v: 5 becomes 2 and 3, -5
      // becomes -3 and -2.
      int yang = int(std::floor(float(v) * 0.5f));
      YangDaoHang += yang;
      YinDaoHang += v - yang;
    } else {
      // Without justvalue nothing is split: 0 gives the full amount to both sides, 1 to yang alone
      // and -1 to yin alone.
      if (yinyang == 0 || yinyang == 1) YangDaoHang += v;
      if (yinyang == 0 || yinyang == -1) YinDaoHang += v;
    }
    UpdateYinyangEffect();
  }
  // The same change is also booked by source, and each source has its own floor of 0.
  int& share = other ? OtherDaoHang : XuanDaoHang;
  share = std::max(share + v, 0);
  if (realPlayers()) AchievementMgr::check(g_emAchievementCountKind::SuperDaoHang, float(GetDaoHang()));
}

static int daoHangBonus(Npc* me) {
  return int(me->GetProperty("AbilityLvAddV") + World::SafeGetWeatherProperty(g_emMapProperty::AbilityLvAddV));
}
// Rounds down for negative values too, where plain integer division would round towards 0.
static int half(int v) { return int(std::floor(float(v) / 2)); }
// Despite its name, nomax lifts the lower limit: with it a negative value comes through, without
// it the result is at least 0.
static int shown(int v, bool nomax) { return nomax ? v : std::max(v, 0); }

int NpcPractice::GetDaoHang(bool nomax) { return shown(DaoHang + daoHangBonus(me), nomax); }
int NpcPractice::GetYangDaoHang(bool nomax) { return shown(YangDaoHang + half(daoHangBonus(me)), nomax); }
int NpcPractice::GetYinDaoHang(bool nomax) {
  int bonus = daoHangBonus(me);
  // Yin takes what yang left of the bonus, so both halves always add up to it: of 5, yang gets 2
  // and yin 3.
  return shown(YinDaoHang + bonus - half(bonus), nomax);
}
// One for each full thousand years: 2999 gives 2.
int NpcPractice::GetAgeNeckCount() { return int(me->get_Age()) / 1000; }

void NpcPractice::UpdateYinyangEffect() {
  if (_Gong && _Gong->YinYang > 0 && get_LogicStage() > 9) _UpdateYinyangEffect();
}

// Picks the effect by the share of yang in the whole: 300 yang and 100 yin make 0.75. Only one
// effect is in force at a time, and LastYinyangLvl remembers which.
void NpcPractice::_UpdateYinyangEffect() {
  int yang = GetYangDaoHang(), total = yang + GetYinDaoHang();
  // With neither yang nor yin there is no share to work out, so level 10 is taken without
  // dividing.
  int level = total == 0 ? 10 : GameDefine::GetValueByMap(GameDefine::mapYinyangLevel, float(yang) / float(total));
  if (level == LastYinyangLvl) return;
  // A last level of 0 means that no effect has been given yet, so there is nothing to remove.
  if (LastYinyangLvl > 0) me->RemoveModifier(GameDefine::mapYinyangEffect[LastYinyangLvl]);
  LastYinyangLvl = level;
  me->AddModifier(GameDefine::mapYinyangEffect[level]);
  me->PropertyMgr->RemoveNotVaild();
}

// --- Clouds and tribulations ---

Element NpcPractice::tribulationOf(Element e) const { return GameDefine::get_ReverseElementContraryMap().get(e); }

// Gives null for the dead and when no item or cloud could be made, so callers that use the result
// must check it.
FabaoBase* NpcPractice::AddJieCloud(Element e) {
  if (me->get_IsDeath() || me->IsCorpse) return nullptr;
  Ref<ItemThing> item = ItemRandomMachine::CreateJieCloud();
  if (!item) return nullptr;
  if (item->Fabao) item->Fabao->SetProperty(g_emFaBaoP::MaxLing, std::numeric_limits<float>::max());
  // Without a given element, a chosen GodElement comes before the contrary of his gong's element.
  // For a god gong None stays None.
  if (e == Element::None && me->get_GongKind() != g_emGongKind::God)
    e = GodElement != Element::None ? GodElement : tribulationOf(gongElement());
  item->SetElementKind(e);
  FabaoBase* cloud = FightMgr::Instance->FabaoMgr->CreateJieCloud(item, me);
  // Only the latest cloud is remembered, and a failure leaves 0, which KillCloud reads as no
  // cloud.
  JieCloudID = cloud ? cloud->ID : 0;
  return cloud;
}

void NpcPractice::KillCloud() {
  if (!JieCloudID) return;
  if (FabaoBase* cloud = FightMgr::Instance->FabaoMgr->GetFaBao(JieCloudID); cloud && cloud->IsVaild)
    cloud->CloudKillSelf();
  // Cleared even if the cloud has already gone by itself, so calling this again does no harm.
  JieCloudID = 0;
}

// Tells from his gong, necks and stage whether clouds concern him. It doesn't look at JieCloudID,
// so true doesn't mean that one is there now.
bool NpcPractice::HaveCloud() {
  auto thunder = [](GongStageNeck* neck) { return neck && (neck->Kind == Neck::Thunder || neck->Kind == Neck::God); };
  return me->get_GongKind() == g_emGongKind::God || thunder(get_CurNeck()) || thunder(get_NextNeck()) ||
         get_GongStateLevel() > g_emGongStageLevel::Dan2;
}

void NpcPractice::AgeTianJieSuc() {
  ++AgeJieCount;
  ageJieElement = Element(World::RandomRange(1, 6));
  DivideGodSoul(true, 1);
  // The count has already gone up, so the first tribulation gives 100 years, the second 200 and
  // the third 300.
  me->AddMaxAge(100 * float(AgeJieCount));
  if (realPlayers()) AchievementMgr::check(g_emAchievementCountKind::AgeJie, float(AgeJieCount));
}

void NpcPractice::DaoHangTianJieSuc() {
  ++DaoHangJieCount;
  daoHangJieElement = Element(World::RandomRange(1, 6));
  DivideGodSoul(true, 1);
  // The price rises in the same way: 10 dao-hang for the first, 20 for the second.
  AddDaoHang(-10 * DaoHangJieCount, {.evenly = true});
  if (realPlayers()) AchievementMgr::check(g_emAchievementCountKind::DaoHangJie, float(DaoHangJieCount));
}

// --- God souls ---

void NpcPractice::DivideGodSoul(bool free, int count) {
  if (get_GongStateLevel() <= g_emGongStageLevel::Dan2 || count <= 0) return;
  if (!free) {
    ++DivideCount;
    me->AddModifier("Modifier_Sys_Fenshenshang");
  }
  // A gong with yin and yang yields two souls for each one asked for.
  AddDivideGodSoul(_Gong->YinYang > 0 ? count * 2 : count);
}
void NpcPractice::AddDivideGodSoul(int count) {
  // Souls beyond MaxGodSouls are lost, though the note below still reports the number asked for.
  GodSoulCount = std::min(GodSoulCount + count, MaxGodSouls);
  if (realPlayers()) PlayerNews::note(g_emTreasureBookCountKind::Special, float(count), {"AddDivideGodSoul"});
}
void NpcPractice::CostDivideGodSoul(int count) {
  // The cost can't grow beyond the souls he has.
  me->GodSoulCost = std::min(me->GodSoulCost + count, GodSoulCount);
  PlayerNews::note(g_emTreasureBookCountKind::Special, float(count), {"CostDivideGodSoul"});
}

void NpcPractice::AddGodCount(int v) {
  bool first = GodCount == 0 && v > 0;
  GodCount += v;
  if (GodCount == 1) {
    // Moods are wiped when the count becomes 1, except for followers of a body gong.
    if (me->get_GongKind() != g_emGongKind::Body && me->get_MoodData()) me->get_MoodData()->RemoveAllMood();
    ClearObsessionMind();
  }
  if (first && me->Equip) me->Equip->ReactiveAllDefEquipData();
}

// --- Another gong, another life, another body ---

static void noteWay(g_emGongKind kind) {
  const char* way = kind == g_emGongKind::Body  ? "NpcDiscipleOfBody"
                    : kind == g_emGongKind::God ? "NpcDiscipleOfGod"
                    : kind == g_emGongKind::Dao ? "NpcDiscipleOfJinDan"
                                                : nullptr;
  if (way) PlayerNews::light(IllHandType::MiaoFa, IllHandLabel::Practice, way);
}

// Puts him at the start of a gong. An empty name restarts the present one, while the name of the
// gong he already has changes no progress.
void NpcPractice::ChangeGong(const Str& name) {
  me->resetGongKind();
  if (!name.empty()) {
    if (_Gong && _Gong->Name == name) return;
    set_Gong(PracticeMgr::Instance->GetGongDef(name));
  }
  if (!_Gong) return;
  // Comes before UpgradeStage so that the god or body data already exist when the first stage is
  // entered.
  joinKind();
  for (auto& magic : _Gong->Magic) AddMagic(magic);
  if (me->get_IsPlayerThing()) noteWay(_Gong->GongKind);
  // One before the first stage, because UpgradeStage counts up before it reads the stage.
  StageIndex = -1;
  SetStageValue(0);
  NeckIndex = -1;
  TouchNeck = false;  // the old way's bottleneck would hold him for ever
  NeckTryCount = 0;
  UpgradeStage();
  tellChange();
}

void NpcPractice::joinKind() {
  // The data are made once and kept through later changes of gong, so the modifier below isn't
  // applied a second time.
  if (_Gong->GongKind == g_emGongKind::God && !GodPracticeData) {
    GodPracticeData = make<GodPractice>();
    GodPracticeData->Init(me);
    me->PropertyMgr->ModifierProperty("NpcFight_FabaoNum", -100000000);  // a god has only his relic
    EventMgr::Instance->EventTrigger(g_emEvent::UpdateNpcView, me);
  }
  // Whoever already has body data goes on even with another kind of gong, and learns what that
  // gong has for the body.
  if (_Gong->GongKind != g_emGongKind::Body && !BodyPracticeData) return;
  const bool tell = realPlayers();
  if (!BodyPracticeData) {
    BodyPracticeData = make<BodyPractice>();
    BodyPracticeData->Init(me);
    BodyPracticeData->UnLockSuperPart("_SYS_CORE_");
    BodyPracticeData->UnLockAttitude("SYS_NORMAL");
    BodyPracticeData->UnLockAttitude("SYS_ATK");
    // The parts of the race are unlocked only when the data are first made; those of the gong
    // follow below at each change.
    for (auto& name : me->get_Race()->RaceSuperPart) BodyPracticeData->UnLockSuperPart(name, tell);
  }
  learnForBody(_Gong->SuperParts, _Gong->QuenchingMethods, _Gong->BodyAttitude, tell);
}

// Does nothing for those without body data, so callers needn't check.
void NpcPractice::learnForBody(const List<Str>& weapons, const List<Str>& methods, const List<Str>& stances,
                               bool tell) {
  if (!BodyPracticeData) return;
  for (auto& name : weapons) BodyPracticeData->UnLockSuperPart(name, tell);
  for (auto& name : methods) BodyPracticeData->AddQuenchingMethod(name, tell);
  for (auto& name : stances) BodyPracticeData->UnLockAttitude(name, tell);
}

void NpcPractice::Reborn(float) {
  dropMaster();
  // Runs over a copy, so the list may change while the apprentices leave. Those who can't be found
  // are passed over.
  for (int id : ApprenticeList.copy()) {
    if (auto apprentice = Npc::byId(id)) apprentice->get_Practice()->dropMaster();
  }
  KillCloud();
}

// Hands out the rewards of all necks already passed once more, stage by stage, then sets the
// tribulation cloud right.
void NpcPractice::RefushAfterBeRobBody(bool rob) {
  for (int i = 0; _Gong && i <= StageIndex && i < _Gong->Stages.Count(); ++i) {
    auto& necks = _Gong->Stages[i]->Necks;
    // Earlier stages count in full. In the current one the neck he still stands at is left out:
    // with NeckIndex 1 that is one neck while he touches it and two once it is broken.
    int passed = i < StageIndex ? necks.Count() : std::min(NeckIndex + (TouchNeck ? 0 : 1), necks.Count());
    for (int j = 0; j < passed; ++j) GetBronkenNeckRewards(necks[j], false);
  }
  finishAllLearnt();
  if (!JieCloudID) return;
  GongStageNeck* neck = get_CurNeck();
  // A cloud has no business outside a tribulation neck, so it is ended there; at such a neck a new
  // one is made only after a robbery.
  if (!neck || (neck->Kind != Neck::Thunder && neck->Kind != Neck::God)) return KillCloud();
  if (rob) AddJieCloud();
}

// Finishes again every art he has learnt, directly or through the skill tree. Both lists are
// copied first, so that finishing an art may change them, and tree entries without a definition or
// an art are skipped.
void NpcPractice::finishAllLearnt() {
  for (auto& id : _EsotericaVKeys.copy()) EsotericaMgr::Instance->EsotericaFinish(me, id, 0, false);
  for (auto& name : _LearnedTree.copy()) {
    NpcSkillTreeDef* def = PracticeMgr::Instance->SkillTree->GetDef(name);
    if (def && !def->Esoterica.empty()) EsotericaMgr::Instance->EsotericaFinish(me, def->Esoterica, 0, false);
  }
}

}  // namespace Tolvaran
