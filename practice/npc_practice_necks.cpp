// Necks: what they ask for, how long they wait, and how likely it is to break through.
#include "core/text/convert.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/making_data.h"
#include "defs/thing_def.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_mgr.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/breakthrough_chance.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/obsession_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/tag_data.h"
#include "things/things_bag.h"
#include "work/job_npc_engine.h"
#include "work/jobs/breakthrough_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/orders/command.h"
#include "work/orders/give.h"
#include "work/orders/place_commands.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Element = g_emElementKind;
using Flag = g_emNpcSpecailFlag;
using Neck = g_emGongBottleNeckType;

// Reads neck at once, so callers have to rule out null first.
static bool byThunder(GongStageNeck* neck) { return neck->Kind == Neck::Thunder || neck->Kind == Neck::God; }

// --- Time ---

static bool countsDown(GongStageNeck* neck) { return neck && neck->NeckCountdown > 0; }

// How long this neck waits before the game's scale is applied. The answer -1 means that there is
// no neck or that it has no countdown, as in the two methods below.
float NpcPractice::GetNeckCountDownNeed_NoScale() {
  GongStageNeck* neck = get_CurNeck();
  return countsDown(neck) ? neck->NeckCountdown + me->GetProperty("NeckCountdownAddV") : -1;
}
float NpcPractice::GetEnterNeckDuration() {
  return countsDown(get_CurNeck()) ? World::Instance->get_TolSecond() - TimeEnterNeck : -1;
}
float NpcPractice::GetNeckCountdown() {
  if (!countsDown(get_CurNeck())) return -1;
  // For a real player with a need of 1200, a scale of 0.5 and 100 seconds gone, 500 are left.
  // Others wait by the unscaled time.
  float total = GetNeckCountDownNeed_NoScale();
  float scale = realPlayers() ? RuntimeVar::get_Var()->get_ThunderComingScale() : 1;
  return std::max(0.f, total * scale - GetEnterNeckDuration());
}

void NpcPractice::countDown(float) {
  bool playing = !inAdventure();
  GongStageNeck* neck = get_CurNeck();
  if (!countsDown(neck) || !playing || me->HasSpecialFlag(Flag::BrokenNeck) ||
      me->HasSpecialFlag(Flag::FLAG_SUPPRESSGODCALL))
    return;
  float total = RuntimeVar::get_Var()->get_ThunderComingScale() * GetNeckCountDownNeed_NoScale();
  // Unlike GetNeckCountdown(), this may fall below zero. The former value stays in old_t, so that
  // the steps below can tell a limit just crossed from one passed long ago.
  float left = total - GetEnterNeckDuration(), before = std::exchange(old_t, left);
  bool fighting = World::Instance->GameMode == g_emGameMode::Fight;
  if (JieCloudID) {
    if (FabaoBase* cloud = FightMgr::Instance->FabaoMgr->GetFaBao(JieCloudID)) {
      // The cloud grows over the last 600 seconds, or over the whole wait if that is shorter. Of
      // 1200 seconds with 300 left it stands at 0.5; of 400 with 300 left, at 0.25.
      cloud->SetJieCloudProgress(left >= 600 ? 0 : 1 - std::clamp(left / std::min(total, 600.f), 0.f, 1.f));
    } else if (!fighting) {
      // The cloud no longer exists, so its id is dropped. forceBreakthrough() reads a zero id as a
      // sign that the tribulation is over. During a fight the id is kept.
      JieCloudID = 0;
    }
  }
  // Asking for both sides of the limit ties the message to the crossing, instead of repeating it
  // through the last 600 seconds.
  if (left <= 600 && before >= 600) MessageMgr::Instance->AddMessage(MessageId::ThunderGathers, {Ref<Thing>(me)});
  if (fighting && left <= 30) me->AddModifier("Modifier_Sys_SuppressGodCall");
  // This holds on later calls too, as left goes on falling. That is why the former value is passed
  // along.
  if (left <= 0) forceBreakthrough(before);
}

// Time has run out. Somebody able to act gets the breakthrough as a job. For somebody who can't,
// it begins where he is on the call that crosses zero, and later calls count it as failed once no
// cloud is left.
void NpcPractice::forceBreakthrough(float before) {
  // He leaves his place in the formation before the job is given or the breakthrough begins.
  if (me->get_InZhen()) ZhenMgr::Instance->BrokenNpcNode(me);
  if (me->get_CanDoAction()) {
    auto building = as<BuildingThing>(me->get_map()->Things->GetThingAtGrid(me->Key, g_emThingType::Building));
    if (!PlaceCommand::hasRoom(me, building)) building = nullptr;  // in a chair or a doorway he has no place to work
    Command* command = give<CommandBrokenNeck>(me, me->Key, building);
    if (Ref<JobBase> job = newJobFor<JobBrokenNeck>(command)) me->JobEngine->BeginJobImmediately(job);
    MessageMgr::Instance->AddMessage(MessageId::BreakthroughForced, {Ref<Thing>(me)});
    // Here before is still positive only on the crossing call: 0.5 seconds left before and -0.1
    // now, for example.
    tellChange();
  } else if (before > 0) {
    BeginBroken();
  } else if (!JieCloudID) {
    BrokenNeckFailed();
  }
}

// --- Conditions and costs ---

static bool matches(ItemCostData* cost, ItemThing* item) {
  // An empty name or tag asks for nothing. If both are set, both must fit, and an item without
  // TagData fails a tag.
  if (!cost->name.empty() && item->def->Name != cost->name) return false;
  return cost->tag.empty() || (item->TagData && item->TagData->CheckTag(cost->tag, cost->minlevel, cost->maxlevel));
}

// The first item that fits, or null if there is none or no bag.
static ItemThing* inBag(Npc* npc, ItemCostData* cost) {
  if (npc->Bag)
    for (auto& item : npc->Bag->m_lisItems)
      if (matches(cost, item)) return item;
  return nullptr;
}

// Looks without taking anything; BrokenNeckCost() does the paying. The first cost that can't be
// met ends the check, and a neck without costs passes.
bool NpcPractice::CheckNeckCondition() {
  GongStageNeck* neck = get_CurNeck();
  if (!neck) return false;
  for (auto& cost : neck->ResourceCost) {
    if (!CheckResource(cost->kind, cost->value)) return false;
  }
  for (auto& cost : neck->ItemCost) {
    // What is already in the bag counts first, which spares a search of the map.
    if (inBag(me, cost)) continue;
    auto found = me->get_map()->Things->FindItems(me, 9999, cost->get_rcount(), cost->name, 0, cost->tag,
                                                  cost->minlevel, cost->maxlevel, {}, true);
    if (found.empty()) return false;
  }
  return true;
}

void NpcPractice::BrokenNeckCost() {
  GongStageNeck* neck = get_CurNeck();
  if (!neck) return;
  for (auto& cost : neck->ResourceCost) CostResource(cost->kind, cost->value);
  for (auto& cost : neck->ItemCost) {
    // Only the bag pays. An entry with nothing fitting there is passed over, and each entry is
    // looked up after the earlier ones were paid.
    if (ItemThing* item = inBag(me, cost)) item->SubCount(1);
  }
}

// --- The rate of success and what it is made of ---

float NpcPractice::neckNumber(const Str& text) {
  // A definition may hold either a number or the name of a property. UNSET is the answer for text
  // that isn't a number: "0.3" gives 0.3, other text is looked up on the person.
  float number = toValue<float>(text, UNSET);
  return number == UNSET ? me->GetProperty(text) : number;
}

float NpcPractice::FailedEffectBroken(int) {
  GongStageNeck* neck = get_CurNeck();
  // Grows with the tries so far: a FailedChangeAdd of 0.05 after three tries gives 0.15.
  return neck ? neckNumber(neck->FailedChangeAdd) * float(NeckTryCount) : 0;
}
// A luck of 0 gives 0.8 and a luck of 4 gives 1.1.
float NpcPractice::LuckEffectBroken() { return me->PropertyMgr->get_Luck() * 0.075f + 0.8f; }
float NpcPractice::MindStateEffectBroken() {
  return GameDefine::MindState2BrokenNeck.get(needLevel(g_emNeedType::MindState));
}
float NpcPractice::DanEffectBroken() { return me->GetProperty("PracticeRateAddPFromDan"); }
float NpcPractice::FengshuiEffectBroken() {
  SchoolMgr* school = SchoolMgr::Instance;
  // Without a founded school, or with no entry for its fengshui, the effect is zero.
  List<float> effects = school->Created ? GameDefine::SchoolFengShuiEffect.get(school->get_FengShui()) : List<float>();
  return effects.empty() ? 0 : effects[0];
}

float NpcPractice::GetLightEffectBroken(OwnElement kind) {
  return lightEffect(kind, World::Instance->Weather->GetLight());
}

// Takes the light as a parameter, so a light other than the present one can be asked about, too.
float NpcPractice::lightEffect(OwnElement kind, float light) {
  light /= 100;
  switch (element(kind)) {
    case Element::Jin:
    // These two gain from darkness: light 0 gives 0.04, 50 gives 0 and 100 gives -0.04. The next
    // pair is the mirror image.
    case Element::Shui: return 0.04f - 0.08f * light;
    case Element::Mu:
    case Element::Huo: return 0.08f * light - 0.04f;
    case Element::Chaos: return 0.08f;
    // The rest do best at middling light: 0.08 at 50, falling to 0 at 0 and at 100.
    default: return 0.08f - 0.16f * std::abs(light - 0.5f);
  }
}

float NpcPractice::GetWeatherEffectBroken(OwnElement kind) {
  // The map property is found by adding the element's number to NoneBroken, so these properties
  // must stay in the order of g_emElementKind.
  return me->get_map()->GetMapProperty(g_emMapProperty(int(g_emMapProperty::NoneBroken) + int(element(kind))));
}
// A key of zero or less means no place, and adds nothing.
float NpcPractice::LingEffectBroken(int key) { return key > 0 ? me->get_map()->GetLing(key) / 3000 : 0; }

float NpcPractice::ElementEffectBroken(int key, OwnElement kind) {
  Element e = element(kind);
  if (key <= 0 || e == Element::None) return 0;
  return GameDefine::GetValueByMap(GameDefine::ElementPower2BrokenRate, me->get_map()->GetElementPower(key, e));
}

float NpcPractice::GlodDanEffectBroken() {
  List<float> factors = GameDefine::GlodDanEffectBroken.get(GetGoldLevel());
  // The comparison serves as the index: the first factor below logic stage 10, the second from 10
  // on. A gold level without an entry gives 1.
  return factors.empty() ? 1 : factors[get_LogicStage() >= 10];
}

// Gathers the parts and leaves it to BreakthroughChance to combine them. The place matters only
// for ling and element. The initialisers must keep the order in which the struct declares its
// fields.
BreakthroughChance NpcPractice::chanceOfBreakthrough(int key) {
  GongStageNeck* neck = get_CurNeck();
  return {.base = neck ? neckNumber(neck->SuccessChange) : 0,
          .experience = FailedEffectBroken(),
          .luck = LuckEffectBroken(),
          .mind = MindStateEffectBroken(),
          .effects = DanEffectBroken(),
          .fengshui = FengshuiEffectBroken(),
          .light = GetLightEffectBroken(),
          .weather = GetWeatherEffectBroken(),
          .season = GetSeasonEffectBroken(),
          .ling = LingEffectBroken(key),
          .element = ElementEffectBroken(key),
          .core = GlodDanEffectBroken(),
          .senses = me->PropertyMgr->GetBodyFunction(g_emNpcBasePropertyType::Consciousness)};
}

float NpcPractice::GetBrokenRate(int, int key) {
  GongStageNeck* neck = get_CurNeck();
  if (!neck) return 0;
  if (neck->Kind == Neck::Chance || neck->Kind == Neck::Gold || neck->Kind == Neck::FuPractice)
    return chanceOfBreakthrough(key).whole();
  // Thunder, God and GodCity necks depend on consciousness alone, held between 0 and 1, so 1.3
  // counts as 1. Kinds not named in this method have no rate.
  if (!byThunder(neck) && neck->Kind != Neck::GodCity) return 0;
  return std::clamp(me->PropertyMgr->GetBodyFunction(g_emNpcBasePropertyType::Consciousness), 0.f, 1.f);
}

// --- Trying ---

bool NpcPractice::TryBrokenNeck(int subcount) {
  // The Ref holds on to the neck being tried, since its Kind is read again after
  // BrokenNeckFailed() has run.
  Ref<GongStageNeck> neck = get_CurNeck();
  if (!neck) return false;
  float rate = me->HasSpecialFlag(Flag::BrokenMustBeFailure) ? 0 : GetBrokenRate(subcount, me->Key);
  // Coming after the line above, this overrides even the flag that demands failure.
  if (neck->Kind == Neck::FuPractice) rate = 1;
  // The second test makes sure that a rate of zero can't succeed, whatever the draw returns at its
  // edge.
  bool succeeded = World::RandomRate(rate) && rate > 0;
  AddObsessionMindValue(succeeded ? ObsessionId::Pride : ObsessionId::Despair, 1);
  if (!succeeded) BrokenNeckFailed();
  if (neck->Kind != Neck::GodCity) {
    // The parts join to names such as ThunderSucceed or GoldFailed, which must match the stories.
    // On success the story comes before BrokenNeck().
    Str story = byThunder(neck) ? "Thunder" : neck->Kind == Neck::Gold ? "Gold" : "Broken";
    NpcMgr::Instance->TriggerNpcStory(story + (succeeded ? "Succeed" : "Failed"), me);
  }
  if (succeeded) BrokenNeck();
  return succeeded;
}

// With isTianJie the cloud comes whatever the neck is. Otherwise only thunder necks bring one; an
// Explore neck opens the world window, a Work neck starts its work, and others do nothing here.
void NpcPractice::BeginBroken(bool isTianJie) {
  GongStageNeck* neck = get_CurNeck();
  bool thunder = neck && byThunder(neck);
  if (!isTianJie && !thunder) {
    if (neck && neck->Kind == Neck::Explore) Stage::Get().ShowWindow("Wnd_World");
    if (neck && neck->Kind == Neck::Work) BeginWorkBroken();
    return;
  }
  // Clears what GetNeckCountDownNeed_NoScale() adds to the wait.
  if (thunder) me->PropertyMgr->CleanModifierProperty("NeckCountdownAddV");
  // A cloud already known by its id is used again; a new one is made only when there is no id.
  FabaoBase* cloud = JieCloudID ? FightMgr::Instance->FabaoMgr->GetFaBao(JieCloudID) : AddJieCloud();
  if (cloud) cloud->BeginJieCloud();
}

// Begins a state that WorkBrokenFinish() undoes: flag, rank and modifier must change in both
// together. UnderstandV starts from zero at either end.
void NpcPractice::BeginWorkBroken() {
  me->AddSpecialFlag(Flag::WorkBroken);
  UnderstandV = 0;
  me->ChangeRank(g_emNpcRank::Worker);
  me->AddModifier("Sys_WorkBroken");
}

void NpcPractice::WorkBrokenFinish() {
  me->RemoveModifier("Sys_WorkBroken");
  UnderstandV = 0;
  me->ChangeRank(g_emNpcRank::Disciple);
  me->RemoveSpecialFlag(Flag::WorkBroken);
}

// Mods change what a neck asks for while somebody is at it. One whose mod is off waits for it.
void NpcPractice::meetChangedNeck() {
  if (me->get_IsDeath() || me->IsCorpse) return;
  // A neck was touched but can't be found now. The work state is then left as it is, since
  // neckKind() can't tell a lost neck from another kind.
  const bool isLost = TouchNeck && !get_CurNeck();
  if (me->HasSpecialFlag(Flag::WorkBroken) && !isLost && neckKind() != Neck::Work) WorkBrokenFinish();
  // With neither progress nor a need, an Explore neck has nothing to count towards yet, so its
  // search is set up here.
  if (neckKind() == Neck::Explore && StoryBroken <= 0 && StoryBrokenNeed <= 0) seekExperience(*get_CurNeck());
}

g_emGongBottleNeckType NpcPractice::neckKind() {
  GongStageNeck* neck = get_CurNeck();
  // Without a neck this is the enum's zero value. To learn whether there is a neck, ask
  // get_CurNeck().
  return neck ? neck->Kind : g_emGongBottleNeckType{};
}

float NpcPractice::thunderPenalty() {
  EventDriverDef* fate = GameEventMgr::Instance->GetCurDriver();
  // The two factors multiply, and 1 is taken off to give an addition: a penalty of 0.5 and a
  // ThunderAddion of 0.2 give 1.5 * 1.2 - 1 = 0.8.
  return (1 + GetPenaltyFix2Cloud()) * (fate ? 1 + fate->ThunderAddion : 1) - 1;
}

}  // namespace Tolvaran
