// Secrets of the outer world: they appear at a place, wait for somebody to look into them, and end.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/table_rows.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_time.h"
#include "game/on_fight_map.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "mods/mod_faults.h"
#include "save/records/sl_game.h"
#include "save/records/sl_story.h"
#include "story/events/map_story_mgr.h"
#include "story/events/told_story.h"
#include "story/messages/message_mgr.h"
#include "story/messages/msg_show_mgr.h"
#include "things/thing.h"
#include "world/auctions/auction_data.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* Folder = "Settings/Secrets";
constexpr int Rumours = 8;  // a group of news
// Stands in m_mapSecretsLastTrigger instead of a time, for a secret that must not come again.
constexpr float Never = -1;
constexpr int Heap = 100;  // more of one rumour than any game has

// Without a PlacesMgr, or for no place, the text comes back unchanged.
Str nameOf(const Str& place) {
  return PlacesMgr::Instance && !place.empty() ? PlacesMgr::Instance->GetPlaceDef(place)->DisplayName : place;
}

void tellChange() { EventMgr::Instance->EventTrigger(g_emEvent::SecretUpdate, nullptr, List<Value>::make()); }

}  // namespace

// The secret's own Desc goes before that of its definition. Without either the text is empty, as
// for a secret whose definition is gone.
Str SecretData::told() const {
  if (!Desc.empty()) return tell(Desc);
  SecretDef* def = MapStoryMgr::Instance->GetSecretDef(ID);
  return def ? tell(def->Desc) : Str();
}

Str SecretData::tell(const Str& text) const {
  Dict<Str, Str> words;
  if (!ExTxt.empty()) words["[EXTXT]"] = ExTxt;
  return GameDefine::GetFixedStory(static_cast<Npc*>(nullptr), text, nullptr, nameOf(Place), words);
}

// Holds only the two IDs. It is not in lisSecrets and has no number of its own yet.
Ref<SecretData> SecretData::about(Thing* thing, Thing* seeker) {
  Ref secret = new SecretData;
  secret->Bind = thing->ID;
  secret->DoBind = seeker->ID;
  return secret;
}

// Goes through the fields known to classInfo, so a new field is copied only if it is registered
// there.
Ref<SecretData> SecretData::Copy() const {
  Ref copy = new SecretData;
  for (auto& field : classInfo()->fields) field.set(copy, field.get(this));
  return copy;
}

void MapStoryMgr::loadSecrets() {
  m_mapSecrets = Dict<int, Ref<SecretDef>>::make();
  forEachRow(rowsByNumber(Folder), [](auto& row) {
    auto def = readRow<SecretDef>(row);
    // The first row with a number wins; later ones with the same number and those with 0 are
    // dropped.
    if (def->ID == 0 || m_mapSecrets.ContainsKey(def->ID)) return;
    def->FromMod = row.Flag();
    // Begin counts days from 1 in the table and from 0 here: a 5 becomes 4, which mayAppear
    // compares with DayCount.
    def->Begin -= 1;
    if (Str affixes = row["AffixConditions"]; !affixes.empty())
      for (auto& name : splitText(affixes, "|"))
        if (!name.empty())
          def->AffixConditions.Add(g_emEffectAffixType(findEnum("g_emEffectAffixType")->find(name).value_or(0)));
    m_mapSecrets[def->ID] = def;
    if (def->isUnpaced())
      ModFaults::tellOf(def->FromMod, formatText("rumour {0} comes by itself, but has neither an Interval nor Once: it "
                                                 "comes again when it has ended, at most once a day",
                                                 def->ID));
  });
  forEachTranslation(Folder, m_mapSecrets, [](SecretDef& def, auto& row) {
    def.Name = row["Name"];
    def.Desc = row["Desc"];
    def.EndDesc = row["EndDesc"];
  });
}

SecretDef* MapStoryMgr::GetSecretDef(int id) const {
  // An unknown number is logged and gives null, which callers have to test: a saved secret may
  // belong to a mod that is off.
  SecretDef* def = m_mapSecrets.get(id);
  if (!def) KLog::Err("Secret {0}", id);
  return def;
}

// --- Finding ---

List<Ref<SecretData>> MapStoryMgr::FindSecret(const Fn<bool(SecretData*)>& match) const {
  // The matches are gathered in a list of their own, so callers may remove secrets while they go
  // through it.
  auto found = List<Ref<SecretData>>::make();
  for (Ref data : lisSecrets)  // the function may change the list
    if (match(data)) found.Add(data);
  return found;
}
List<Ref<SecretData>> MapStoryMgr::GetSecretsByPlace(const Str& place) const {
  return FindSecret([&](SecretData* data) { return data->Place == place; });
}
List<Ref<SecretData>> MapStoryMgr::FindSecretByFlag(const Str& place, const List<Str>& flags) const {
  return FindSecret([&](SecretData* data) {
    SecretDef* def = data->Place == place ? GetSecretDef(data->ID) : nullptr;
    return def && flags.Contains(def->Flag);
  });
}
List<Ref<SecretData>> MapStoryMgr::FindSecretByFlag(const Str& place, const Str& flag,
                                                    const Fn<bool(SecretData*)>& func) const {
  auto found = List<Ref<SecretData>>::make();
  for (Ref data : FindSecretByFlag(place, List<Str>{flag}))
    if (!func || func(data)) found.Add(data);
  return found;
}
SecretData* MapStoryMgr::GetSecretByPlace(const Str& place) const {
  // Gives the first secret at the place whose definition has a Story; others there are passed
  // over.
  for (auto& data : lisSecrets)
    if (SecretDef* def = data->Place == place ? GetSecretDef(data->ID) : nullptr; def && !def->Story.empty())
      return data;
  return nullptr;
}
bool MapStoryMgr::HasSecret(int id) const {
  const auto has = [id](auto& secrets) {
    return std::ranges::any_of(secrets, [id](auto& data) { return data->ID == id; });
  };
  // On a fight map the secrets at home count, not those of the fight. Both lists of the main map
  // are searched, as a secret may stand in either.
  Ref home = onFightMap() ? FightMapMgr::MainMap : nullptr;
  return home ? has(home->knownSecrets) || has(home->Secrets) : has(lisSecrets);
}
SecretDef* MapStoryMgr::GetRandomSecretExist() const {
  return lisSecrets.empty() ? nullptr : GetSecretDef(lisSecrets[World::RandomRange(0, lisSecrets.Count())]->ID);
}

// --- Appearing ---

float MapStoryMgr::get_TimeChangeFactor() { return RuntimeVar::get_Var()->MapSecretTriggerTimeFactorAddp + 1; }
// Whole days, at least one, in seconds. With a factor of 1.5 an Interval of 3 days gives 4.5,
// rounded up to 5; an Interval of 0 still gives one day.
float MapStoryMgr::GetScaleInterval(float days) {
  return std::max(std::ceil(get_TimeChangeFactor() * days), 1.f) * DaySeconds;
}

// Locked places are drawn only if all are locked, so that a secret always finds a place. The list
// must not be empty.
Str MapStoryMgr::GetRandomUnLockPlace(const List<Str>& places) {
  List<Str> known;
  for (auto& place : places)
    if (!PlacesMgr::Instance || !PlacesMgr::Instance->IsLocked(place)) known.Add(place);
  auto& from = known.empty() ? places : known;
  return from[World::RandomRange(0, from.Count())];
}

// A secret that was never noted does not wait. One marked Never waits for good, whatever its
// Interval.
bool MapStoryMgr::waits(SecretDef* def) const {
  float* last = m_mapSecretsLastTrigger.find(def->ID);
  return last && (*last == Never || GetScaleInterval(def->Interval) > World::Instance->get_TolSecond() - *last);
}

// Only for secrets that come by themselves; AddSecret does not ask this. Nothing appears before
// six o'clock. An unpaced secret must also be gone before it comes again, or Step would add
// another one each day.
bool MapStoryMgr::mayAppear(SecretDef* def) const {
  auto& world = *World::Instance;
  if (!def->Auto || world.DayCount < std::ceil(def->Begin * get_TimeChangeFactor()) || world.get_DayHour() < 6 ||
      waits(def) || (def->isUnpaced() && HasSecret(def->ID)) || !def->IsInstalled())
    return false;
  auto& rules = *RuntimeVar::get_Var();
  // All conditions must hold, and none listed means yes. Each holds through an effect value above
  // 0, or for the two named kinds through a rule that is switched on. Without an AffixMgr only the
  // rules can meet them.
  return std::ranges::all_of(def->AffixConditions, [&](auto affix) {
    return (AffixMgr::Instance && AffixMgr::Instance->GetEffectValue(affix) > 0) ||
           (affix == g_emEffectAffixType::Sacrific && rules.OpenSacrific >= 1) ||
           (affix == g_emEffectAffixType::ElixirGas && rules.OpenElixirGas >= 1);
  });
}

bool MapStoryMgr::AddSecret(int id, bool failmsg, const Str& place, int param1, int param2, const Str& sparam1,
                            const Str& sparam2, const List<int>& staynpcs, const Str& flag, const Str& ex,
                            bool ignoreTriggerLimit) {
  Ref data = new SecretData;
  data->ID = id;
  data->Place = place;
  data->Param1 = param1;
  data->Param2 = param2;
  data->sParam1 = sparam1;
  data->sParam2 = sparam2;
  data->StayNpcs = staynpcs;
  data->Flag = flag;
  data->ExTxt = ex;
  return AddSecret(failmsg, data, ignoreTriggerLimit);
}

// Works on a copy, so the caller's data stays as it was. A true result means that the secret was
// added or, in a fight, handed on.
bool MapStoryMgr::AddSecret(bool failmsg, SecretData* data2add, bool ignoreTriggerLimit) {
  auto mode = World::Instance->GameMode;
  if (mode == g_emGameMode::Build) return false;
  if (mode == g_emGameMode::Fight) {
    // The fight map gets its copy before the definition, the interval and the place are looked at.
    FightMapMgr::Instance->AddSecret(data2add->Copy());
    return true;
  }
  SecretDef* def = GetSecretDef(data2add->ID);
  if (!def || !def->IsInstalled()) return false;
  // Unpaced secrets are not held back here: their interval counts only in mayAppear, so an event
  // can add one at any time.
  if (!ignoreTriggerLimit && !def->isUnpaced() && waits(def)) {
    if (failmsg && m_mapStories.ContainsKey("sys_getnothing")) TriggerStorySelection("sys_getnothing");
    return false;
  }
  // The caller's place goes before that of the definition. Either can list several, split by "|",
  // of which one is drawn below.
  Str place = data2add->Place.empty() ? def->Place : data2add->Place;
  if (place.empty()) return false;
  float now = World::Instance->get_TolSecond();
  Ref data = data2add->Copy();
  // Bind and DoBind tie a secret to things, as about() sets them; one in the list starts without
  // these ties.
  data->Bind = data->DoBind = 0;
  // An End of 0 means that time does not end it; Step looks only at values above 0.
  data->End = def->Duration > 0 ? now + def->Duration * DaySeconds : 0;
  List<Str> places;
  for (auto& name : splitText(place, "|"))
    if (!name.empty()) places.Add(name);
  if (places.empty()) return false;
  data->Place = GetRandomUnLockPlace(places);
  lisSecrets.Add(data);
  // Has to come before announce: it can write Desc, which told() then prefers to the text of the
  // definition.
  FlagSecretEnter(def, data);
  if (def->Interval > 0 || def->isUnpaced()) m_mapSecretsLastTrigger[def->ID] = now;
  // After the line above, so that Never replaces the time for a secret that has both Once and an
  // Interval.
  if (def->Once) m_mapSecretsLastTrigger[def->ID] = Never;
  // A hidden secret is in the list and has done its work on people, but neither a message nor
  // SecretUpdate goes out.
  if (def->Hide != 0) return true;
  announce(def, data->told(), def->NeedEnter);
  tellChange();
  return true;
}

void MapStoryMgr::announce(SecretDef* def, Str story, bool enter) {
  MessageMgr::Instance->AddChainEventMessage(Rumours, -1, story, 0, 0, {}, TFMgr::Get("江湖秘闻"), -1, {},
                                             "res/Sprs/ui/msg_miwen");
  // The hint about entering the map is added after the chain message was sent, so only the story
  // window shows it. CheckEventHide can hold back that window, but not the message.
  if (enter) story = formatText(TFMgr::Get("{0}\n[color=#990000](这是一个需要进入地图完成的秘闻)[/color]"), story);
  if (!MsgShowMgr::Instance->CheckEventHide(def->MsgShowType)) Stage::Get().ShowStory(def->Name, story);
}

// --- Flags: who is away from home while a secret lasts ---

namespace {

bool keepsPeople(SecretDef* def) {
  return def->Flag == "NpcOut" || def->Flag == "NpcOutHide" || def->Flag == "NpcOutKill";
}

// {0} the sect, {1} the person, {2} the place.
Str withNames(const Str& text, SecretDef* def, SecretData* data) {
  // For ElderOut the person is the number in Param2, for the other flags the plain name in
  // sParam1.
  Str person = def->Flag == "ElderOut" ? SchoolPower::GetElderName(data->Param2) : data->sParam1;
  return formatText(text, SchoolGlobleMgr::Instance->GetSchoolName(data->Param1), person, nameOf(data->Place));
}

Str spreadRumour(const Str& text, SecretDef* def, SecretData* data) {
  Str rumour = withNames(text, def, data);
  SchoolGlobleMgr::Instance->AddSchoolMsg(rumour);
  return rumour;
}

}  // namespace

// Runs once, when the secret joins the list. What it does to people has to be undone in
// FlagSecretLeave, so a new flag that sends somebody away needs a branch in both.
void MapStoryMgr::FlagSecretEnter(SecretDef* def, SecretData* data) {
  auto& sects = *SchoolGlobleMgr::Instance;
  if (def->Flag == "Task") {
    data->Desc = formatText(def->Desc, sects.GetSchoolName(data->Param1));
  } else if (def->Flag == "ElderOut") {
    if (SchoolPower* power = sects.GetSchoolPower(data->Param1)) power->ElderOut(data->Param2);
    JianghuMgr::Instance->noteWhereabouts(data->Param2, data->Place);
    const Str rumour = spreadRumour(def->Desc, def, data);
    if (data->Desc.empty()) data->Desc = rumour;
  } else if (keepsPeople(def) && !data->StayNpcs.empty()) {
    for (int seed : data->StayNpcs) sects.setOut(seed, data->Place);
    // Hidden absences stop here: the people are out, but no rumour names them.
    if (def->Flag == "NpcOutHide") return;
    const Str rumour = spreadRumour(def->Desc, def, data);
    // A text given by the caller stays, except for NpcOutKill, where the rumour replaces it.
    if (data->Desc.empty() || def->Flag == "NpcOutKill") data->Desc = rumour;
  }
}

void MapStoryMgr::FlagSecretLeave(SecretDef* def, SecretData* data) {
  auto& sects = *SchoolGlobleMgr::Instance;
  if (def->Flag == "TAuction") {
    TradeMgr::Instance->GetAuction()->AuctionLeave();
  } else if (def->Flag == "ElderOut") {
    JianghuMgr::Instance->noteWhereabouts(data->Param2, {});
    if (SchoolPower* power = sects.GetSchoolPower(data->Param1)) power->ElderBack(data->Param2);
    spreadRumour(def->EndDesc, def, data);
  } else if (keepsPeople(def)) {
    // Brings home those in StayNpcs, so this list must still name the people who were sent out at
    // the start.
    for (int seed : data->StayNpcs) sects.comeHome(seed);
    if (def->Flag != "NpcOutHide") spreadRumour(def->EndDesc, def, data);
  }
}

// --- Ending ---

void MapStoryMgr::RemoveSecret(SecretData* data) {
  // A secret that is no longer in the list is left alone, so a second call does not bring people
  // home twice. Without a definition the flag is unknown and only the list changes.
  if (!lisSecrets.Remove(data)) return;
  if (SecretDef* def = GetSecretDef(data->ID)) FlagSecretLeave(def, data);
  tellChange();
}

// New secrets come first, then ended ones are told and removed. The early return holds back both
// during teaching, without events and on a fight map, but the two calls before it still run.
void MapStoryMgr::Step(float) {
  EndRecordReroll(true);  // questions hold the game
  tellAgain();
  if (GameMain::Instance->TeachMode || GameMain::Instance->NoEvent || onFightMap()) return;
  for (auto& [id, def] : m_mapSecrets)
    if (mayAppear(def)) AddSecret(id, true);
  float now = World::Instance->get_TolSecond();
  // While its mod is off, nobody knows who would come home from it.
  auto ended = FindSecret(
      [&](SecretData* data) { return data->End > 0 && data->End <= now && m_mapSecrets.ContainsKey(data->ID); });
  for (auto& data : ended) {
    SecretDef* def = GetSecretDef(data->ID);
    // Skips only the telling; the secret is still removed below.
    if (def->Hide != 0 || def->EndDesc.empty()) continue;
    // The EndDesc of such secrets has gaps for the sect, the person and the place, which are
    // filled before tell adds its own words.
    bool ofPeople = keepsPeople(def) || def->Flag == "ElderOut";
    announce(def, data->tell(ofPeople ? withNames(def->EndDesc, def, data) : def->EndDesc), false);
  }
  // RemoveSecret changes lisSecrets, so it goes through the separate list of ended ones.
  for (auto& data : ended) RemoveSecret(data);
}

void MapStoryMgr::Save(SL_GAME* data) {
  data->Story = new SL_STORY;
  data->Story->Secrets = lisSecrets;
  data->Story->LastTrigger = m_mapSecretsLastTrigger;
  // Stories kept from an earlier load are written again along with the present ones, so they are
  // not lost by saving.
  for (auto& story : ofSave_) data->Story->Told.Add(story);
  data->Story->Told.AddRange(storiesToSave());
  for (auto& story : data->Story->Told) story->Secret = GetSecretIndex(story->About);  // others may have gone meanwhile
}

void MapStoryMgr::Load(SL_GAME* data) {
  if (!data->Story) return;
  if (data->Story->Secrets) lisSecrets = data->Story->Secrets;
  if (data->Story->LastTrigger) m_mapSecretsLastTrigger = data->Story->LastTrigger;
  ofSave_ = data->Story->Told;
  // The index written by Save ties the story to the very secret in the list. One outside the list,
  // such as -1, leaves About as it was loaded.
  for (auto& story : ofSave_)  // else it would be about a copy
    if (story->Secret >= 0 && story->Secret < lisSecrets.Count()) story->About = lisSecrets[story->Secret];
  // Only after the stories are tied: clearing shortens the list, and the saved indexes would then
  // point to other secrets.
  clearHeaps();
}

// Rumours of mods once came in every step. Of such a heap one is left.
void MapStoryMgr::clearHeaps() {
  // Plain means without parameters, people, animals or text of its own, so that one such secret
  // can stand for another with the same number.
  const auto isPlain = [](SecretData* data) {
    return data->Param1 == 0 && data->Param2 == 0 && data->StayNpcs.empty() && data->animalInfos.empty() &&
           data->Desc.empty() && data->ExTxt.empty();
  };
  std::map<int, int> plain;
  for (auto& data : lisSecrets) plain[data->ID] += isPlain(data);
  // With 101 plain secrets of one number a single one is left; with 100 all stay. Those that are
  // not plain neither count nor go.
  const auto isInHeap = [&](SecretData* data) { return isPlain(data) && plain[data->ID] > Heap; };
  if (std::ranges::none_of(lisSecrets, isInHeap)) return;
  auto left = List<Ref<SecretData>>::make();
  std::set<int> heaps;
  // The insert succeeds only for the first of a heap, so the oldest place in the list is kept and
  // the order stays.
  for (auto& data : lisSecrets)
    if (!isInHeap(data) || heaps.insert(data->ID).second) left.Add(data);
  lisSecrets = left;
}

}  // namespace Tolvaran
