// Tempering parts of the body, which takes time, essence and materials.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/script_stage.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_skill_data.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

// Carries the tempering of a body part from its start to the qualities it brings. A run lies in
// DoQuenchingMap under the part's name, and temper adds time to it until its need is met. The
// round then acts on the part at once, leaves a seed in DidQueching for a later choice, or draws
// seeds for chooseLabels. After that goOn pays for another round or drops the run. Null seeds mean
// that a round is under way, so they have to be cleared before time counts again. Rare gifts reach
// the same choice by way of Choosing.
constexpr int MOST_RESULTS = 50;  // that may wait for a choice
constexpr auto OWN = GMathUtl::RandomType::emBodyPractice;
constexpr std::string_view FROM_CACHE = "NEEDCACHE_";  // flag of a method, before the name of a cache

BPQuenchingMethodDef* methodOf(const Str& name) { return PracticeMgr::Instance->GetBodyQuenchingMethodDef(name); }
// Its method is gone for now: this part waits for it.
bool rests(const DoQuenchingData& run) { return !PracticeMgr::s_maBPQuenchingMethodDefs.ContainsKey(run.method); }
List<Str> partsInWork(const BodyPractice& body) {
  auto parts = body.DoQuenchingMap.Keys();
  parts.RemoveAll([&](const Str& part) { return rests(*body.GetDoQuenchingData(part)); });
  return parts;
}
int anySeed(GMathUtl::RandomType t = {}) { return World::RandomRange(-999999999, 999999999, t); }
// Time for one round at speed 1: a part tempered 10 times, with CycleScaleAddtion 0.5, needs (10 +
// 30) * 1.5 = 60. The floor of 1 keeps a strongly negative addition from giving zero or less.
float work(int count, BPQuenchingMethodDef* method) {
  return std::max(float(count + 30) * (1 + method->CycleScaleAddtion), 1.f);
}
Str partName(Npc* npc, const Str& part) {
  NpcBodyPart* data = npc->get_BodyData()->GetPart(part);
  return data ? data->def->DisplayName : part;
}

}  // namespace

// Replaces a run that the part already had. It takes no essence or material itself;
// ReBeginDoQuenching does that. The method must have a definition, since work reads it at once.
void BodyPractice::BeginBodyQuenching(NpcBodyPart* part, const Str& itemname, const Str& methodname, bool loop,
                                      const Str& from) {
  const Str name = part->def->Name;
  auto run = make<DoQuenchingData>();
  run->part = name;
  run->item = itemname;
  run->method = methodname;
  run->from = from;
  run->loop = loop;
  run->need = work(GetPartQuenchingCount(name), methodOf(methodname));
  DoQuenchingMap[name] = run;
}

void BodyPractice::CancelBodyQuenching(const Str& partname) {
  if (!DoQuenchingMap.Remove(partname)) return;
  told(g_emEvent::BodyPracticeCancel, {Value(partname)});
  told(g_emEvent::BodyPracticeUpdate);
}

// Null stands both for success and for a run that simply ended. With doit false a looping run is
// only checked: nothing is paid or reset.
Str BodyPractice::ReBeginDoQuenching(const Str& partname, bool doit) {
  Ref<DoQuenchingData> run = GetDoQuenchingData(partname);
  // Comes before doit is looked at, so a run that doesn't loop ends here in either case.
  if (!run || !run->loop) {
    CancelBodyQuenching(partname);
    return {};
  }
  BPQuenchingMethodDef* method = methodOf(run->method);
  if (!CheckQuenchingMethod(run->method)) return formatText(TFMgr::Get("不会淬体之法[{0}]"), method->DisplayName);
  if (DidQueching.get(partname).Count() >= MOST_RESULTS) return TFMgr::Get("需要对已完成的淬炼进行选择");
  // Costs are rounded down after scaling. At 25 temperings and scale 1.5, essence is 12.5 * 1.5 =
  // 18.75, so 18, and material 1.5 * 1.5 = 2.25, so 2.
  float scale = 1 + method->CostScaleAddtion;
  int essence = int(std::floor(GetPracticeNeedCost(partname) * scale));
  float has = me->Needs->GetNeedValue(g_emNeedType::Practice);
  if (has < float(essence)) return formatText(TFMgr::Get("精元不足：{0}/{1:N0}"), essence, has);
  int count = int(std::floor(GetItemCost(partname) * scale));
  if (!run->item.empty() && GetQuenchingItemCount(run->item) < count)
    return formatText(TFMgr::Get("{0}不足：{1}/{2}"),
                      ThingMgr::Instance->GetDef(g_emThingType::Item, run->item)->get_ThingName(), count,
                      GetQuenchingItemCount(run->item));
  if (!doit) return {};
  me->Needs->AddNeedValue(g_emNeedType::Practice, float(-essence));
  if (!run->item.empty()) CostQuenchingItem(run->item, count);
  // With null seeds the step methods count time again; any list, even an empty one, makes them
  // return its size at once. yishan stays set, so a looping run gets that chance once, not once a
  // round.
  run->seeds = nullptr;
  run->keep = 0;
  run->need = work(GetPartQuenchingCount(partname), method);
  return {};
}

// False means that the flag's own effect was all this round brings. An unknown flag is logged and
// then treated like none.
bool BodyPractice::finished(DoQuenchingData* run, BPQuenchingMethodDef* method) {
  const Str& flag = method->SpecialFlag;
  if (flag == "REBUILD") {
    if (NpcBodyPart* part = me->get_BodyData()->RevivePart(run->part))
      MessageMgr::Instance->AddMessage(MessageId::GrewNewPart, {Ref<Thing>(me)}, part->def->DisplayName);
    return false;
  }
  if (flag == "RESET") {
    RemoveAllLabel(run->part);
    return false;
  }
  if (!flag.empty() && flag != "YISHAN" && !flag.sv().starts_with(FROM_CACHE))
    KLog::Err("Missing QuenchingMethod SpecialFlag: {0} {1}", run->method, flag);
  return true;
}

// Puts one number per result into seeds, at most MostMade. A seed other than 0 drives the OWN
// stream just for this loop, so the same seed and count give the same numbers again.
int BodyPractice::draw(DoQuenchingData* run, int count, int seed) {
  count = std::min(count, MostMade);
  auto stream = seed ? OWN : GMathUtl::RandomType{};
  if (seed) World::SetRander(OWN, new Dwy::GRandom(uint32_t(seed)));
  run->seeds = List<int>::make();
  for (int i = 0; i < count; ++i) run->seeds.Add(anySeed(stream));
  if (seed) World::SetRander(OWN, nullptr);
  return count;
}

// Counts time like DoQuenchingStep, but leaves the tempering count, NextSeed, YishanRate and the
// skill alone.
int BodyPractice::_DoQuenchingStep(float dt, const Str& key, int seed) {
  Ref<DoQuenchingData> run = GetDoQuenchingData(key);
  if (!run) return -1;
  if (!run->seeds.isNull()) return run->seeds.Count();
  run->keep += dt;
  if (run->keep < run->need / me->GetPropertySecond(u"BodyPratice_QuenchingSpeed"_hash)) return 0;
  BPQuenchingMethodDef* method = methodOf(run->method);
  finished(run, method);  // here it brings results whatever else it did
  if (auto flag = method->SpecialFlag.sv(); flag.starts_with(FROM_CACHE))
    run->mustcache = flag.substr(FROM_CACHE.size());
  return draw(run, method->RollCount, seed);
}

int BodyPractice::DoQuenchingStep(float dt, const Str& key, int seed) {
  // Held by a Ref, so the record lives on here even if it leaves the map during the calls below.
  Ref<DoQuenchingData> run = GetDoQuenchingData(key);
  if (!run) return -1;
  if (!run->seeds.isNull()) return run->seeds.Count();
  run->keep += dt;
  float needed = run->need / me->GetPropertySecond(u"BodyPratice_QuenchingSpeed"_hash);
  // Two thirds of the way: with 60 needed, at 40. The mark is set first, so the next step doesn't
  // roll again.
  if (!run->yishan && run->keep >= needed / 1.5f) {
    run->yishan = true;
    CheckYishan(run);
  }
  if (run->keep < needed) return 0;

  me->PropertyMgr->SkillData->AddSkillExp(g_emNpcSkillType::Medicine, 10);
  // NextSeed was drawn when an earlier round ended and is saved, so finishing the same part after
  // loading gives the same seed. The part's name sets parts apart. The sum is unsigned and wraps
  // instead of overflowing. While NextSeed is 0, the caller's seed counts.
  if (NextSeed != 0) seed = int(GMathUtl::HashString(run->part) + uint32_t(NextSeed));
  NextSeed = anySeed();
  // Shared by the whole body, and raised before the flag is handled, so rounds without a result
  // count too.
  YishanRate += 0.001f;
  BPQuenchingMethodDef* method = methodOf(run->method);
  if (!finished(run, method)) return -1;
  AddPartQuenchingCount(run->part, method->RollCount);
  // These don't join the waiting results: the positive count makes temper call chooseLabels at
  // once.
  if (method->SpecialFlag == "YISHAN") return draw(run, method->RollCount, seed);
  // Keeps only what is needed to draw later: item, method and seed.
  auto result = make<DidQuenchingData>();
  result->i = run->item;
  result->m = run->method;
  result->s = seed;
  auto& waiting = DidQueching[run->part];
  if (waiting.isNull()) waiting = List<Ref<DidQuenchingData>>::make();
  waiting.Add(result);
  return -2;
}

Str BodyPractice::RandomDoingKey() const {
  auto keys = partsInWork(*this);
  return keys.empty() ? Str() : keys[World::RandomRange(0, keys.Count())];
}

// --- Gifts of chance ---

void BodyPractice::chooseLabels(DoQuenchingData* run) {
  if (Stage::Get().ShowWindow("Wnd_BodyRollLabel", {Value(me), Value(run), Value(false)})) return;
  // No window took over. Each seed asks for one quality, and an empty place means that it brings
  // none.
  for (int seed : run->seeds) {
    auto drawn = PracticeMgr::Instance->GetRandomQuenchingLabelList(me, seed, run->part, run->item, run->method, 1, {});
    if (drawn[0]) AddLabel(run->part, drawn[0]->Label, drawn[0]->Lv);
  }
}

// A record of its own: whoever tempers goes on at once, and uses the old one anew.
Ref<DoQuenchingData> BodyPractice::beginChoice(DoQuenchingData* run) {
  auto choice = make<DoQuenchingData>();
  choice->part = run->part;
  choice->item = run->item;
  choice->method = run->method;
  choice->mustcache = run->mustcache;
  choice->seeds = run->seeds.copy();
  choice->offered = run->offered;
  if (Choosing.isNull()) Choosing = List<Ref<DoQuenchingData>>::make();
  // A choice without seeds isn't listed, since seedChosen could never take it out again.
  if (!choice->seeds.empty()) Choosing.Add(choice);
  return choice;
}

void BodyPractice::seedChosen(DoQuenchingData* choice) {
  // Needs at least one seed. What was offered belonged to the first, so it goes along with it.
  choice->seeds.RemoveAt(0);
  choice->offered = nullptr;
  if (choice->seeds.empty()) Choosing.Remove(choice);
}

static void gift(BodyPractice* body, const Str& text, const Str& part, const char* method) {
  auto run = make<DoQuenchingData>();
  run->part = part;
  run->method = method;
  run->seeds = List<int>{World::RandomRange(-99999999, 99999999)};
  Ref choice = body->beginChoice(run);  // so that a save keeps it until the story is read
  Stage::Get().Choose(text, TFMgr::Get("淬体"), {}, [keep = Ref(body), choice](int) {
    // Taken out here because chooseLabels doesn't touch Choosing, and the used gift would stay
    // listed.
    keep->Choosing.Remove(choice);
    keep->chooseLabels(choice);
  });
  Stage::Get().Changed("person of the story", body->me);
}

void BodyPractice::CheckYishan(DoQuenchingData* run) {
  // YishanRate starts at -0.05, so nothing is rolled for about the first 50 rounds; the cap of
  // 0.5% is reached after about 55.
  float chance = std::min(YishanRate, 0.005f);
  if (chance <= 0 || !World::RandomRate(chance)) return;
  gift(this,
       formatText(TFMgr::Get("{0}在淬炼{1}时，突然感悟到体内远古的血脉被唤醒了。"), me->GetName(),
                  partName(me, run->part)),
       run->part, "SYS_yishan");
}

void BodyPractice::PartDamageRemove(NpcDamage* damage) {
  BodyPartDef* part = damage->Part ? damage->Part->def.get() : nullptr;
  if (!part || part->Kind == PartKind::Virtual || part->Kind == PartKind::Meridian || part->CantPractice >= 1) return;
  int today = World::Instance->DayCount;
  // Time since the last such gift, in units of 25 days. After 25 days, with ValueMin 0.2 and
  // ValueMax 0.4, the chance is 0.9 / 2 * 0.6 / 2 = 13.5%. With positive values it stays below 0
  // for the first 2 days.
  float days = float(today - DamageRateDay) / 25;
  float chance = (days - 0.1f) / 2 * (damage->def->ValueMin + damage->def->ValueMax) / 2;
  if (chance <= 0 || !World::RandomRate(chance)) return;
  // Only a hit restarts the count, and for the whole body; after a failed roll the chance goes on
  // growing.
  DamageRateDay = today;
  gift(this,
       formatText(TFMgr::Get("{0}位于{1}上的{2}恢复时竟然引动躯体本能，发生了一次进化。"), me->GetName(),
                  part->DisplayName, damage->def->DisplayName),
       part->Name, "SYS_DamageMethod");
}

bool BodyPractice::isTunaTime(Npc* npc) {
  BodyPractice* his = npc->get_Practice()->BodyPracticeData;
  return his && his->CheckTunaTime(GameDefine::Time2ChineseTime(World::Instance->get_DayHour()));
}

bool BodyPractice::temper(const Str& part, float dt) {
  // A part that can't be stepped is left alone. The answer is false if another part is in work,
  // true if none is.
  if (const Ref run = GetDoQuenchingData(part); !run || rests(*run)) return partsInWork(*this).empty();
  DoingPart = LastDoingPart = part;
  int result = DoQuenchingStep(dt, part);
  if (result == 0) return true;
  DoingPart = nullptr;
  if (result > 0) {
    LastDoingPart = nullptr;
    chooseLabels(GetDoQuenchingData(part));
    // Looked up again, as the choice may have ended the run. The empty list replaces seeds already
    // handed over; goOn then starts a new round or drops the run.
    if (DoQuenchingData* run = GetDoQuenchingData(part)) run->seeds = List<int>::make();
  }
  goOn(part);
  return false;
}

void BodyPractice::goOn(const Str& part) {
  // An empty answer also covers a run that ended by itself, so that one gets no message.
  if (Str why = ReBeginDoQuenching(part, true); !why.empty()) {
    if (me->get_IsRealPlayerThing())
      ScriptStage::Instance->ShowMessage(formatText(TFMgr::Get("位于{0}的淬炼已经停止。\n[color=#990000]{1}[/color]"),
                                                    me->get_BodyData()->GetPart(part)->def->DisplayName, why),
                                         {});
    CancelBodyQuenching(part);
  }
}

}  // namespace Tolvaran
