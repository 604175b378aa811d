/*
 * Draws, plans and fires the events of a running game. When the day changes, the driver's weights
 * and intervals pick kinds, an event of each kind is drawn, and it is put into Data->Events with
 * its time. Step fires at most one due entry a turn through TriggerEvent, which asks the event's
 * class and then shows the text as a window or a message. Data is what gets saved; the sums in
 * WeightAddtion are rebuilt from it on loading. InitConfig has to run before Init, and Start
 * before any day can bring a draw.
 */
#include "story/events/game_event_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/object/make_named.h"
#include "core/state/puts_back.h"
#include "core/text/name_hash.h"
#include "game/by_weight.h"
#include "game/define/game_define.h"
#include "game/difficulty_pack.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/enums/world_flag.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/on_fight_map.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "mods/mod_faults.h"
#include "npc/npc.h"
#include "save/records/sl_eventdriver.h"
#include "save/records/sl_game.h"
#include "story/enums/message_remove_type.h"
#include "story/enums/message_same_type.h"
#include "story/events/event_base.h"
#include "story/events/event_ids.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/messages/msg_show_mgr.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

// Tries for one planned event in a turn: the event itself and up to five others of its kind.
constexpr int MostTries = 6;
constexpr int Raid = 10121;

int sectLevel() { return SchoolMgr::Instance->UnLockLevel; }

// Whoever has made the event finds its line.
void reportFailure(int id, const std::string& what) {
  // Asks the map directly, since the number may be unknown here. An event of the game itself is
  // logged by number, one of a mod by its file and row, and the latter is also noted for the mod.
  EventData* event = GameEventMgr::m_mapEvents.get(id);
  if (!event || event->FromMod.empty()) return KLog::Err("{0}\n{1}", what, id);
  const std::string fault = formatText("{0}:{1}: {2}", event->File, event->Row, what);
  KLog::Err("{0}", fault);
  ModFaults::note(event->File.str(), fault);
}

}  // namespace

GameEventMgr::GameEventMgr() : Data(new SL_EVENTDRIVER) {}

int GameEventMgr::enemyLevel() {
  return GameDefine::GetValueByMap(GameDefine::SchoolScore2EnemeyLevel, SchoolMgr::Instance->get_Score());
}
bool GameEventMgr::sectFounded() { return SchoolMgr::Instance->Created; }

Str GameEventMgr::get_Desc() const { return TFMgr::Get("世界运转"); }

void GameEventMgr::InitConfig() {
  InitDriver();
  InitEvents();
  InitWeather();
}

void GameEventMgr::Init() {
  Instance = this;
  // Needs the weathers and the list of names that InitConfig has read.
  if (auto handbook = AllIllustratedHandMgr::Instance.get())
    for (auto& name : illhanditem) handbook->AddWeatherData(GeWeatherDef(name));
  auto watch = GameWatch::Instance();
  // The choice for a new game. If a saved record comes with Load, it takes the place of this one.
  Data->Driver = watch->DriverName;
  Data->DifPack = watch->DifPack;
  if (GameMain::Instance) GameMain::Instance->EventDriver = watch->DriverName;
}

void GameEventMgr::Start() {
  EventMgr::Instance->RegisterEvent(g_emEvent::DayChange, method(this, &GameEventMgr::OnDayChange));
}

void GameEventMgr::Destroy() {
  Instance = nullptr;
  // Undoes what Start registered, so that no day change reaches a manager that is gone. EventMgr
  // may have gone first, hence the test.
  if (EventMgr::Instance)
    EventMgr::Instance->RemoveEvent(g_emEvent::DayChange, method(this, &GameEventMgr::OnDayChange));
}

void GameEventMgr::Save(SL_GAME* data) {
  // Before the record is handed over, so that the pack's choices are in it when it is written.
  if (Data->DifPack) Data->DifPack->noteChoices();
  data->EventDriver = Data;
}

void GameEventMgr::Load(SL_GAME* data) {
  if (data->EventDriver) Data = data->EventDriver;
  // AddEvent writes into this dictionary without a test, so a record that lacks it gets an empty
  // one.
  if (!Data->EventData) Data->EventData = Dict<int, Ref<EventSaveData>>::make();
  // The sums aren't saved, only the modifiers are. Two of them with 5 and -2 for the same event
  // give it 3. This adds to what is there, so it relies on the sums of a new manager being empty.
  for (auto& modifier : Data->WeightModifiers)
    for (int id : modifier->IDs) WeightAddtion[id] += modifier->Value;
}

void GameEventMgr::AfterLoad(SL_GAME*) {
  float version = GameWatch::Instance()->LoadVersion;
  // Drops all planned events of such a save if it has more than ten and is past day 2999. With
  // exactly ten they stay. A version of 0 is left out.
  if (version > 0 && version <= 0.94902f && World::Instance->DayCount > 2999 && Data->Events.Count() > 10)
    Data->Events.Clear();
}

// --- Drawing ---
void GameEventMgr::OnDayChange(Thing*, const List<Value>&) {
  if (GameMain::Instance->NoEvent || onFightMap()) return;
  int day = World::Instance->DayCount;
  // A script may have turned the calendar back. No event would come until the day of the last one had passed again.
  Data->LastTryDay = std::min(Data->LastTryDay, day);
  for (auto& [kind, last] : Data->LastHappen) last = std::min(last, day);
  EventDriverDef* driver = GetCurDriver();
  // With an average of 3 days and the last try on day 10, days 11 and 12 end here and day 13 goes
  // on.
  if (driver->AverageTimePerEvent > day - Data->LastTryDay) return;
  CheckSchoolEvent(false);
  // Three is tried only after two has failed. With rates of 0.2 and 0.1, two come in 20 % of
  // cases, three in 8 % and one in 72 %.
  int count = World::RandomRate(driver->DoubleRate) ? 2 : World::RandomRate(driver->TripleRate) ? 3 : 1;
  // The day counts as a try even if nothing is drawn.
  Data->LastTryDay = day;
  // plan notes the day of its kind before the next draw, so a kind whose IntervalMin is above 0
  // can't come twice on one day.
  for (int i = 0; i < count; ++i)
    if (auto kind = drawKind(driver, day)) plan(kind, day);
}

EventDriverTypeData* GameEventMgr::drawKind(EventDriverDef* driver, int day) {
  // Kinds and weights are filled in step. Place 0 is the blank: a null with its own weight, so
  // that a draw may bring nothing.
  std::vector<EventDriverTypeData*> kinds{nullptr};
  std::vector<float> weights{driver->BlankWeight};
  std::vector<EventDriverTypeData*> overdue;
  for (auto& kind : driver->Types) {
    if (kind->ProtectTime > day || kind->UnLockLevel > sectLevel()) continue;
    // Counts from the last time or from the end of the protection, whichever is later. With a
    // ProtectTime of 30 and a last time on day 12, day 50 gives 20.
    int since = day - std::max(Data->GetLastHappen(kind->Name), int(kind->ProtectTime));
    if (kind->IntervalMin > since) continue;
    // From IntervalMax on a kind is overdue. Overdue kinds shut out the blank and all weights, and
    // each of them is equally likely.
    if (kind->IntervalMax <= since) overdue.push_back(kind);
    kinds.push_back(kind);
    weights.push_back(kind->Weight);
  }
  if (!overdue.empty()) return overdue[World::RandomRange(0, int(overdue.size()))];
  int drawn = placeByWeight(weights);
  // A negative place means that nothing could be drawn.
  return drawn < 0 ? nullptr : kinds[drawn];
}

void GameEventMgr::plan(EventDriverTypeData* kind, int day) {
  KLog::Dbg("{0} happen {1}", kind->Name, day);
  if (int id = RandomEvent(kind->Name); id != -1) {
    // Between 2.1 and 2.9 days from now, which leaves time for a prophecy.
    float seconds = (World::RandomRange(0.1f, 0.9f) + 2) * DaySeconds;
    if (auto event = AddEvent(id, World::now() + seconds);
        event && World::Instance->GetFlag(g_emWorldFlag::Magic_Prophesy))
      foretell(event, seconds);
  }
  // Noted even if no event of the kind could be found, and with the day of the draw, not the day
  // it fires. The kind then waits out its interval either way.
  Data->SetLastHappen(kind->Name, day);
}

void GameEventMgr::foretell(EventData* event, float seconds) {
  Str when = GameUlt::Second2String(seconds);
  Stage::Get().ShowStory(TFMgr::Get("周天神算"),
                         formatText(TFMgr::Get("{0}可能会发生事件:\n[color=#D06508]{1}[/color]"), when, event->Name));
  MessageMgr::Instance->AddMessage(MessageId::SignsInTheSky, nullptr, formatText("{0}[{1}]", when, event->Name));
}

// One that fails here takes no part. Else no event of its kind would ever come.
bool GameEventMgr::mayHappen(EventData* event) try {
  const bool flag = event->WorldFlag == g_emWorldFlag() || World::Instance->GetFlag(event->WorldFlag) != 0;
  if (event->UnLockLevel > sectLevel() || !flag || !FirstCheck(event)) return false;
  // The class is asked now and once more in enter, since the world may change in the days between.
  return event->ClassName.empty() || GetEventClass(event->ClassName)->Check(event);
} catch (const std::exception& e) {
  reportFailure(event->ID, e.what());
  return false;
}

int GameEventMgr::RandomEvent(const Str& kind) {
  auto ids = m_mapKind2Ids.get(kind);
  if (!ids) return -1;
  // From level 11 on the raid takes 7 % per level above 10: at level 15 it is 35 %. It is returned
  // without mayHappen, so its own checks come when it is triggered.
  if ((kind == "Enemy" || kind == "EnemyLv2") && World::RandomRate(0.07f * (enemyLevel() - 10))) return Raid;
  std::vector<int> events;
  std::vector<float> weights;
  for (int id : ids) {
    EventData* event = m_mapEvents.get(id);
    // The weight of the definition decides here, before anything is added. An event with 0 is
    // never drawn, whatever its modifiers say.
    if (event->Weight == 0 || !mayHappen(event)) continue;
    events.push_back(id);
    // A modifier shifts the weight and doesn't multiply it: 10 with -4 gives 6.
    weights.push_back(event->Weight + WeightAddtion.get(id));
  }
  int drawn = placeByWeight(weights);
  return drawn < 0 ? -1 : events[drawn];
}

// An event without a flag passes if it is installed. Otherwise 1 lets it through and -1 bars it.
// Any other value, such as 0, passes only for a name that starts with "NO_".
bool GameEventMgr::FirstCheck(EventData* event) {
  if (!event->IsInstalled()) return false;
  if (event->RuntimeFlag.empty()) return true;
  int flag = RuntimeVar::get_Var()->RuntimeFlag.get(event->RuntimeFlag);
  return flag == 1 || (flag != -1 && event->RuntimeFlag.sv().starts_with("NO_"));
}

// --- Planned events ---
EventData* GameEventMgr::AddEvent(int id, float t, EventSaveData* sdata) {
  EventData* event = GetEventData(id);
  if (onFightMap()) {
    // The fight map counts from now, so it gets the seconds that remain. An event not meant for it
    // is dropped, and the caller gets null in both cases.
    if (event->FromFightMap) FightMapMgr::Instance->AddEvent(id, t - World::now(), sdata);
    return nullptr;
  }
  // The parameters wait under a new number, which goes into the third place of the entry. 0 there
  // means that it has none.
  if (sdata) Data->EventData[++Data->EventDataID] = sdata;
  // Number, time and key of the parameters, all as float. A float holds whole numbers exactly up
  // to 16777216, so larger event numbers could change here.
  List<float> entry{float(id), t, float(sdata ? Data->EventDataID : 0)};
  // Keeps the list in order of time, behind entries of the same time. With 5, 8 and 8 in it, a new
  // 8 goes to the end.
  int at = 0;
  while (at < Data->Events.Count() && Data->Events[at][1] <= t) ++at;
  Data->Events.Insert(at, entry);
  KLog::Dbg("after{0} happen {1}", t - World::now(), event->Name);
  return event;
}

void GameEventMgr::addEventInDays(int id, float days, const Str& txt, int param1, int param2, int param3) {
  auto data = make<EventSaveData>();
  data->txt = txt;
  data->param1 = param1;
  data->param2 = param2;
  data->param3 = param3;
  AddEvent(id, World::now() + days * DaySeconds, data);
}

// The last secret is followed by word of what it is for, within a minute at the usual speed.
static void noticeFinale() {
  constexpr int LastSecret = 105004, SecretKnown = 3, MinuteSteps = 900;
  auto world = World::Instance.get();
  if (!world || world->FrameCount % MinuteSteps != 0 || GameWatch::Instance()->Mode > g_emGameMode::HardCore ||
      world->GetFlag(g_emWorldFlag::FinaleNotice) != 0 || world->GetFlag(LastSecret) != SecretKnown)
    return;
  // Set before the event is triggered, so that the notice is tried once even if the event fails.
  world->SetFlag(g_emWorldFlag::FinaleNotice, 1);
  GameEventMgr::Instance->TriggerEvent(EventId::FinaleComes);
}

void GameEventMgr::Step(float) {
  if (onFightMap()) return;
  noticeFinale();
  Data->Events.RemoveAll([](auto& entry) { return entry.Count() < 3; });  // by scripts: none after them would come
  // From the end, because removing one moves those behind it forward.
  for (int i = int(Data->WeightModifiers.Count()) - 1; i >= 0; --i)
    if (Ref modifier = Data->WeightModifiers[i]; World::now() > modifier->EndTime) {
      // Takes the value off the sums again; the modifier itself is removed on the next line.
      SetWeightModifier(modifier->IDs, modifier->Value, 0, true);
      Data->WeightModifiers.RemoveAt(i);
    }
  for (auto& entry : Data->Events) {
    if (World::now() < entry[1]) continue;  // scripts add them in any order
    EventData* event = m_mapEvents.get(int(entry[0]));
    // An entry whose event is unknown stays in the list, but doesn't hold up the ones behind it.
    if (!event) continue;
    // A handle of its own. The event may plan others while it runs, and an insertion can make the
    // loop's reference invalid.
    List<float> due = entry;
    // Also where it takes so long that this turn is broken off: it would come again, and never another one.
    const AtEnd over([&] { Data->Events.Remove(due); });
    Str kind = event->Kind;
    int id = event->ID;
    // If the event can't happen now, another of its kind is drawn and tried at once. One without a
    // kind is given up after the first try.
    for (int tries = 1; !TriggerEvent(id, nullptr, {}, {}, false, int(due[2])); ++tries) {
      if (kind.empty() || tries == MostTries || (id = RandomEvent(kind)) == -1) break;
    }
    // One due entry a turn. The list may have changed by now, so the loop must not go on.
    break;
  }
}

// One object per class name, shared by all events of that class, so anything it stores is common
// to them. The exception for an unknown class is caught by mayHappen, TriggerEvent and
// TriggerEvent2.
EventBase* GameEventMgr::GetEventClass(const Str& name) {
  if (auto known = mapEventClass.get(name)) return known;
  Ref made = makeNamed<EventBase>(findClassByShortName(name));
  if (!made) throw std::runtime_error("there is no class of events " + name.str());
  mapEventClass[name] = made;
  return made;
}

// --- Happening ---
bool GameEventMgr::enter(EventData* event, EventSaveData* data) {
  if (event->ClassName.empty()) return true;
  EventBase* carrier = GetEventClass(event->ClassName);
  // Check comes again right before Enter, as the event was drawn days ago or triggered without
  // being drawn.
  return carrier->Check(event) && carrier->Enter(event, data);
}

bool GameEventMgr::TriggerEvent(int id, Npc* npc, const Str& txt, const StoryAnswer& cb, bool, int sdataid) {
  // Counts as done, so that Step doesn't look for a replacement.
  if (isSandbox(GameWatch::Instance()->Mode)) return true;
  KLog::Dbg("EventID:{0}", id);
  try {
    EventData* event = m_mapEvents.get(id);
    if (!event || !FirstCheck(event)) return false;
    // The reference keeps the parameters alive after they leave the dictionary. They are used up
    // here even if the event then fails.
    Ref<EventSaveData> data = Data->EventData.get(sdataid);
    Data->EventData.Remove(sdataid);
    if (!enter(event, data)) return false;
    // A text from the caller goes before the one planned with the event.
    if (event->Poptip) show(event, npc, txt.empty() && data ? data->txt : txt, cb);
    return true;
  } catch (const std::exception& e) {
    reportFailure(id, e.what());
    return false;
  }
}

void GameEventMgr::show(EventData* event, Npc* npc, const Str& txt, const StoryAnswer& cb) {
  Str story = GameDefine::GetFixedStory(npc, event->Desc, nullptr, txt);
  // A caller that waits for an answer needs the window, so with a callback the text never turns
  // into a message.
  if (cb || !MsgShowMgr::Instance->CheckEventHide(event->MsgShowType)) {
    Stage::Get().ShowStory(event->Name, story, cb);
    return;
  }
  auto def = MsgShowMgr::Instance->GetEventShowDef(event->MsgShowType);
  // This type shows neither window nor message.
  if (def->RemoveType == Message_RemoveType::Remove) return;
  const Str about = npc ? Str(std::to_string(npc->ID)) : Str();  // its text names him already
  // The hash of the type and the event's number are what withdrawNews later uses to find the
  // message, so both have to stay the same in the two methods.
  MessageMgr::Instance->MustToAddMessage(nameHash(event->MsgShowType), nullptr, event->Name, -1, 0, event->ID, about,
                                         "{0}", def->DisplayName, story, def->ImportanceLevel, def->RemoveType,
                                         Message_SameType::Add);
}

void GameEventMgr::withdrawNews(int id) {
  if (EventData* event = GetEventData(id))
    MessageMgr::Instance->RemoveMessageByOther(nameHash(event->MsgShowType), event->ID);
}

// Like TriggerEvent, but it takes no parameters and hands the window back with an empty story for
// the caller to fill. True doesn't promise a window: in a sandbox neither window nor event is set,
// and without Poptip there is no window.
bool GameEventMgr::TriggerEvent2(int id, Out<Ref<Object>> window, Out<Ref<EventData>> event, const StoryAnswer& cb,
                                 bool) {
  if (isSandbox(GameWatch::Instance()->Mode)) return true;
  try {
    EventData* found = m_mapEvents.get(id);
    if (!found || !FirstCheck(found)) return false;
    event = found;
    if (!enter(found, nullptr)) return false;
    if (found->Poptip) window = Stage::Get().ShowStory(found->Name, "", cb);
    return true;
  } catch (const std::exception& e) {
    reportFailure(id, e.what());
    return false;
  }
}

Ref<Object> GameEventMgr::PopEvent(int id, Npc* npc, const Str& txt, const Str& MsgShowType) {
  if (id <= 0) return nullptr;
  EventData* event = GetEventData(id);
  Str story = GameDefine::GetFixedStory(npc, event->Desc, nullptr, txt);
  // Without an npc it is shown as a window even if the type is hidden.
  if (!npc || !MsgShowMgr::Instance->CheckEventHide(MsgShowType))
    return Stage::Get().ShowWindow("Wnd_StorySelect", {event->Name, story, {}, {}, {}, npc ? npc->Key : 0});
  auto def = MsgShowMgr::Instance->GetEventShowDef(MsgShowType);
  MessageMgr::Instance->MustToAddMessage(nameHash(event->MsgShowType), {npc}, story, -1, 0, 0, nullptr, "{1}\n[{0}]",
                                         def->DisplayName, nullptr, def->ImportanceLevel, def->RemoveType,
                                         Message_SameType::Add);
  return nullptr;
}

// Adds value to each event's sum, or takes it off with remove. Only adding leaves a record with an
// end time, which Step uses to undo it. After +5 and +3, the end of the first leaves 3.
void GameEventMgr::SetWeightModifier(const List<int>& ids, float value, float keeptime, bool remove) {
  for (int id : ids) {
    if (!remove) GetEventData(id);  // one that has gone meanwhile must not keep the others from ending
    float& sum = WeightAddtion[id];
    sum += remove ? -value : value;
    if (sum == 0) WeightAddtion.Remove(id);
  }
  if (remove) return;
  Ref modifier = new WeightModifier;
  modifier->IDs = ids;
  modifier->Value = value;
  modifier->EndTime = World::now() + keeptime;
  Data->WeightModifiers.Add(modifier);
}

// An entry as AddEvent made it, or an empty list if nothing is planned.
List<float> GameEventMgr::GetRandomWillHappen() {
  return Data->Events.empty() ? List<float>() : Data->Events[World::RandomRange(0, int(Data->Events.Count()))];
}

float GameEventMgr::dropFactor() {
  EventDriverDef* fate = GetCurDriver();
  // A DropAddp of 0.2 gives 1.2 times the yield.
  return fate ? 1 + fate->DropAddp : 1;
}

}  // namespace Tolvaran

#include "story/events/event_base.inc"
#include "story/events/game_event_mgr.inc"
