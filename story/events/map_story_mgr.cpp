/*
 * Tells stories with choices, carries out what comes of them and lets an outcome be drawn anew.
 * TriggerStorySelection gathers all that a story needs in a Telling; tell() finds the open choices
 * and either decides by a rule of the sect or passes them to choose(), which asks the player. Both
 * ways end in DidStorySelect, where the scripts run and leave their text in the shared temporary
 * description of GameDefine. While a Recording is open, lasting effects wait in it and drops are
 * noted, until EndRecordReroll accepts or discards them. Stories without an answer are held
 * weakly, so that a save can find them.
 */
#include "story/events/map_story_mgr.h"

#include <bit>

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/script/given_names.h"
#include "core/state/raised.h"
#include "core/text/format.h"
#include "core/text/nearest.h"
#include "defs/defs_loader.h"
#include "defs/enums/thing_type.h"
#include "defs/npc_damage_pack_unit.h"
#include "defs/thing_aspects.h"
#include "defs/thing_def.h"
#include "engine/app/guarded.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/script_bearer.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "lua/npc_lua_helper.h"
#include "lua/story_global.h"
#include "mods/mod_faults.h"
#include "npc/npc.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "story/enums/message_importance_level.h"
#include "story/enums/message_remove_type.h"
#include "story/enums/message_same_type.h"
#include "story/messages/message_mgr.h"
#include "story/messages/msg_show_mgr.h"
#include "things/thing_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* Folder = "Settings/MapStories";
constexpr int Travels = 9;  // a group of news

// Without a condition the answer is yes, and no script is run.
bool holds(Npc* npc, const Str& condition) {
  return condition.empty() || LuaMgr::Instance->NpcDoLuaWithResult(npc, condition).toBool();
}
// The choice's own script replaces the story's general one; the two are not both run. If both are
// empty, nothing happens.
void run(Npc* npc, const Str& code, const Str& otherwise) {
  const Str& text = code.empty() ? otherwise : code;
  if (!text.empty()) LuaMgr::Instance->NpcDoLua(npc, text);
}

// Texts and flags that scripts fill while a choice is carried out.
struct Result : PutsBack {
  // The description is cleared before it is opened, so that no text of an earlier choice gets into
  // this one. Without a person there is no helper, and test, secret and place are not passed on.
  Result(Npc* npc, bool test, SecretData* secret, const Str& place) : helper(npc ? npc->get_LuaHelper() : nullptr) {
    GameDefine::ClearTempDesc();
    GameDefine::SetTempDescOpen(true);
    if (!helper) return;
    helper->test = test;
    helper->secret = secret;
    helper->place = place;
  }
  ~Result() override {
    GameDefine::ClearTempDesc();
    GameDefine::ClearFixedStoryTempDic();
    GameDefine::SetTempDescOpen(false);
    if (!helper) return;
    // The helper comes from the person and can be used again by other scripts, so nothing of this
    // choice may stay in it. Whoever wants to know about the jump has to read it before this runs.
    helper->test = helper->jump = false;
    helper->secret = nullptr;
    helper->place = nullptr;
  }
  Ref<NpcLuaHelper> helper;
};

}  // namespace

struct MapStoryMgr::Recording {
  struct Act {
    Action<> act;
    // Whether a mod was at work when the act was noted; by the time it is run, that can no longer
    // be asked.
    bool byMod;
  };
  List<Ref<ToldStory>> before;  // that waited for an answer, with the one that is being answered
  std::vector<Act> acts;
  // Held by reference, so a thing stays valid here even if the game lets go of it before the
  // outcome is settled.
  std::vector<Ref<Thing>> dropped;
};

// All that a story needs from its telling to its answer. The question keeps a copy, because the
// answer may come long after TriggerStorySelection has returned; person, story and secret are
// therefore held by reference.
struct MapStoryMgr::Telling {
  Ref<MapStoryDef> def;
  Ref<Npc> npc;
  Str place, schoolText, placeText, text;
  Ref<SecretData> secret;
  Ref<StoryLuaHelper> helper;
  Action<bool> told;
  Dict<Str, Str> words;  // for the places in its texts
  // Noted when the story is told, since somebody else's scripts may be at work when the answer
  // comes; outcome() puts it back in place for the scripts of the choice.
  ScriptBearer bearer = scriptBearer;

  Str written(const Str& text) const { return GameDefine::GetFixedStory(npc, text, nullptr, nullptr, words); }
  std::shared_ptr<const void> kept() const {
    Ref record = make<ToldStory>();
    record->Name = def->Name;
    record->PersonID = npc ? npc->ID : 0;
    record->Place = place;
    record->About = secret;
    record->Words = words;
    record->Bearer = bearerAtWork();
    // If the record can't take the story's target, the result is null: the question is asked all
    // the same, but saves don't hold it.
    return record->takeTarget(helper->target) ? Instance->keep(record) : nullptr;
  }
  Str outcome(int index, bool& jump) const {
    const Meanwhile its(scriptBearer, bearer);
    StoryGlobal global(helper);
    return Instance->DidStorySelect(def->Name, npc, index, schoolText, placeText, jump, false, secret, place);
  }
};

Str MapStoryMgr::get_Desc() const { return TFMgr::Get("历练故事"); }

void MapStoryMgr::InitConfig() {
  GameDefine::ClearFixedStoryTempDic();  // scripts of an earlier game may have left words there
  GameDefine::ClearTempDesc();
  GameDefine::SetTempDescOpen(false);
  // The stories are static and outlast a single game, so they are read again only if they are
  // missing or a reload is asked for.
  if (!m_mapStories || GameWatch::Instance()->ReloadSettings) {
    KLog::Dbg("Load LoadMapStories");
    m_mapKind2Stories = Dict<g_emExploreKind, List<Str>>::make();
    const auto note = [](MapStoryDef* def, MapStoryDef* former) {
      // A story that replaces another of the same name may be of a different kind. Its name is
      // taken from the former kind's list first, or RandomStory could draw it for the wrong kind
      // or twice as often.
      if (former) m_mapKind2Stories[former->Kind].Remove(def->Name);
      m_mapKind2Stories[def->Kind].Add(def->Name);
      if (!def->FromMod.empty() &&
          std::ranges::any_of(def->Selections, [](auto& choice) { return choice->Display.empty(); }))
        ModFaults::tellOf(def->FromMod, def->Name.str() + ": a choice without <Display> isn't offered", "MapStories",
                          def->Name);
    };
    DefsLoader::LoadXmlInheritDefs<MapStoryDefs>(Folder, m_mapStories, {.each = note});
    KLog::Dbg("Load MapSotries Count:{0}", m_mapStories.Count());
  }
  if (!m_mapSecrets || GameWatch::Instance()->ReloadSettings) loadSecrets();
}

// Items that players made to be found in the world join this story's goods, before other stories inherit them.
void MapStoryDef::Parse() {
  // Only this one story is filled; for the others parsing adds nothing.
  if (Name != "BaseFillingStory") return;
  constexpr float UsualRate = 0.1f, UsualWeight = 1;
  auto add = [](List<Ref<DropItemData>>& goods, const Str& name, int type, const ProduceModeData& ways, float usual) {
    auto entry = make<DropItemData>();
    entry->ThingDef = name;
    entry->ThingType = type;
    // A rate or count that isn't set falls back: items get a rate of 0.1, esoterica a weight of 1,
    // and both a count of at least 1.
    entry->Rate = ways.DropRate > 0 ? ways.DropRate : usual;
    entry->Count = std::max(ways.DropCount, 1);
    goods.Add(entry);
  };
  for (auto& name : ThingMgr::NeedConfigureItems) {
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, name);
    if (def != ThingMgr::LostItemDef && def->ProduceMode && def->ProduceMode->WorldDrop == 1)
      add(ItemCache4, name, 0, *def->ProduceMode, UsualRate);
  }
  for (auto& name : EsotericaMgr::m_WorldDrop)
    if (EsotericaDef* def = EsotericaMgr::Instance->GetEsotericaDef(name); def && def->ProduceMode)
      add(ItemCache, name, 1, *def->ProduceMode, UsualWeight);
}

MapStoryDef* MapStoryMgr::GetStoryDef(const Str& name) {
  // Looked up first so that the message, with its search for similar names, is made only when the
  // name is unknown.
  if (!m_mapStories.ContainsKey(name))
    GException::G_Assert(false, "there is no story " + name.str() + didYouMean(name.sv(), m_mapStories.Keys()));
  return DefsLoader::GetDef(name, m_mapStories);
}

Str MapStoryMgr::RandomStory(g_emExploreKind kind) {
  auto names = m_mapKind2Stories.get(kind);
  // The upper bound is left out: with three names the index is 0, 1 or 2. An empty list has to be
  // caught before, as there would be nothing to draw from.
  return names.empty() ? Str() : names[World::RandomRange(0, names.Count())];
}

void MapStoryMgr::TriggerStorySelection(const Str& name, Npc* npc, const Str& placename, SecretData* secret,
                                        const Action<bool>& CB, const Value& targetObj, const Dict<Str, Str>& extxt) {
  if (!m_mapStories.ContainsKey(name) && GivenNames::deny(name, m_mapStories)) return;
  // Errors in the story's data or scripts end here in the log, with name and place, and don't
  // reach the caller.
  try {
    // The two general words stand in for the names of school and place until those are found
    // below; a story told without them still reads well.
    Telling story{GetStoryDef(name),  npc, placename, TFMgr::Get("门派"), TFMgr::Get("此地"), {}, secret,
                  new StoryLuaHelper, CB,  {}};
    story.helper->Secret = secret;
    story.helper->target = targetObj;
    story.helper->StoryName = name;
    // Has to come before School is read in the next step, as the school follows from the place.
    story.helper->takePlace(placename);
    if (int school = story.helper->School) story.schoolText = SchoolGlobleMgr::Instance->GetSchoolName(school);
    if (!placename.empty() && PlacesMgr::Instance)
      story.placeText = PlacesMgr::Instance->GetPlaceDef(placename)->DisplayName;
    story.helper->takeLists(story.def);
    story.words = {{"[SCHOOL]", story.schoolText}, {"[PLACE]", story.placeText}};
    // Comes after the two usual words, so a caller may replace even [SCHOOL] or [PLACE]. The
    // description is written only afterwards, as it needs them all.
    for (auto& [word, text] : extxt) story.words[word] = text;
    story.text = story.written(story.def->Desc);
    EventMgr::Instance->EventTrigger(g_emEvent::StoryTold, npc, {name, placename});
    tell(std::move(story));
  } catch (const std::exception& e) { KLog::Err("{0}\n{1} {2}", e.what(), name, placename); }
}

// The player chooses, unless a rule of the sect has decided already.
void MapStoryMgr::tell(Telling story) {
  auto& rules = *MsgShowMgr::Instance;
  Str preset, usual;
  bool hidden = false;
  if (!story.def->RuleKind.empty()) {
    Str kind = story.def->RuleKind;
    // A rule for all schools is looked up for the school concerned: with school 3, "School_All"
    // becomes "School_3".
    if (int school = story.helper->School; school > 0 && kind == "School_All") kind = formatText("School_{0}", school);
    auto rule = rules.GetStorySelectDef(kind);
    preset = rules.GetStorySelect(kind);
    usual = rule->Default;
    // Here the person decides instead of the kind. If his messages are hidden, the default is
    // taken without asking; otherwise both answers are emptied, so that the player is asked.
    if (rule->Type == "NpcMsg" && story.npc) {
      hidden = rules.CheckNpcHide(story.npc->ID);
      preset = usual = hidden ? rule->Default : Str();
    }
  }
  List<int> choices = List<int>::make(), decided = List<int>::make();
  List<Str> texts = List<Str>::make();
  int fallback = -1;
  {
    // The display conditions are scripts too and need the story's helper in reach; it is withdrawn
    // at the end of this block, before any outcome sets it up again.
    StoryGlobal global(story.helper);
    for (int i = 0; i < story.def->Selections.Count(); ++i) {
      auto& choice = story.def->Selections[i];
      if (!holds(story.npc, choice->DisplayCondition)) continue;
      // The index in the story is kept, because closed choices shift the buttons: if only 0 and 2
      // are open, button 1 stands for choice 2.
      choices.Add(i);
      bool hint = !choice->Tip.empty() && !World::Instance->get_IsRealMode();
      Str text = story.written(choice->Display);
      texts.Add(hint ? Str(formatText("{0}     <font color=#D06508>({1})</font>", text, choice->Tip)) : text);
      // Several open choices may match the preset, and one of them is drawn below. Of those that
      // match the default, the last is kept.
      if (!preset.empty() && choice->RuleType == preset) decided.Add(i);
      if (!usual.empty() && choice->RuleType == usual) fallback = i;
    }
  }
  // If no open choice matches the preset, the default steps in. A story without choices is settled
  // here with -1, which DidStorySelect takes as its plain outcome. If the default is closed as
  // well, the player is asked.
  if (decided.empty() && !preset.empty() && (fallback >= 0 || story.def->Selections.empty())) decided.Add(fallback);
  if (decided.empty()) return choose(story, choices, texts);

  bool jump = false;
  Str result = story.outcome(decided[World::RandomRange(0, decided.Count())], jump);
  Str whole = formatText("{0}\n{1}", story.text, result);
  // The number for the message is made from the person's creation time and ID, so stories of the
  // same person come with the same number. Others go to the general news.
  if (hidden)
    MessageMgr::Instance->MustToAddMessage(
        std::bit_cast<int>(story.npc->CreateTime + float(story.npc->ID)), {story.npc}, story.text, -1, 0, 0, {},
        "{1}\n[{0}]", formatText(TFMgr::Get("{0}相关"), story.npc->GetName()), whole, Message_ImportanceLevel::Tip,
        Message_RemoveType::Auto, Message_SameType::Add);
  else
    MessageMgr::Instance->AddChainEventMessage(Travels, -1, whole, 0, 0, {}, TFMgr::Get("历练天下"), -1, {},
                                               "res/Sprs/ui/msg_lilian");
  if (story.told) story.told(jump);
}

void MapStoryMgr::choose(const Telling& story, const List<int>& choices, const List<Str>& texts) {
  // The story is copied into the reply, together with the handle from kept(). As long as a window
  // holds the reply, the story counts as waiting and goes into saves; when the last copy is gone,
  // it drops out by itself.
  Fn<Str(int)> reply = [story, choices, kept = story.kept()](int button) {
    if (!Instance) return Str();  // the game has ended meanwhile
    bool jump = false;
    // A button beyond the open choices gives -1. This is also the case for the single button shown
    // when there are none: 0 is not below a count of 0.
    Str result = story.outcome(button < choices.Count() ? choices[button] : -1, jump);
    if (story.told) story.told(jump);
    return result;
  };
  // If the talk window can't be shown, the story goes on to the plain question below, so it is
  // asked in any case.
  if (story.def->TalkMode == 1 && Stage::Get().ShowWindow("Wnd_NpcTalk", {story.def->DisplayName, story.text, reply,
                                                                          texts, story.helper, story.npc}))
    return;
  // Shared, because the answer may be given during Choose or long after this function has
  // returned; a plain local would be gone by then.
  auto answered = std::make_shared<bool>(false);
  auto answer = [reply, answered, title = story.def->DisplayName](int button) {
    *answered = true;
    if (Str result = reply(button); !result.empty()) Stage::Get().ShowMessage(result, title);
  };
  Stage::Get().Choose(story.text, story.def->DisplayName, texts.empty() ? List<Str>{TFMgr::Get("知道了")} : texts,
                      answer);
  if (*answered) EndRecordReroll(true);  // nobody was there; else the last window of the story does it
  Stage::Get().Changed("person of the story", story.npc);
}

Str MapStoryMgr::DidStorySelect(const Str& name, Npc* npc, int index, const Str& schoolname, const Str& placename,
                                InOut<bool> jump, bool test, SecretData* secret, const Str& place) {
  jump = false;
  // Made before anything else, so that its destructor tidies up on each way out, be it an early
  // return or an error.
  Result result(npc, test, secret, place);
  GameDefine::ClearFixedStoryTempDic();
  GameDefine::AddFixedStoryTempDic("[SCHOOL]", schoolname);
  GameDefine::AddFixedStoryTempDic("[PLACE]", placename);
  // Tells the log which part failed; it is moved on before each script.
  const char* stage = "成功条件";
  try {
    MapStoryDef* def = GetStoryDef(name);
    if (index < 0 && !def->Selections.empty()) return {};  // none of its choices was open to him
    // A story without choices gets an empty one. Its missing condition counts as fulfilled, so the
    // story's general success script is run.
    Ref<MapStorySelection> choice = def->Selections.empty() ? new MapStorySelection : def->Selections[index].get();
    bool success = holds(npc, choice->Condition);
    if (def->TalkMode == 1 && !def->Selections.empty())
      GameDefine::AddTempDescLine(
          formatText("\t[color=#D06508]{0}[/color]",
                     GameDefine::GetFixedStory(npc, choice->Say.empty() ? choice->Display : choice->Say)));
    stage = "成功结果";
    // A test runs both results whatever the condition says, so that errors in either come to
    // light.
    if (success || test) run(npc, choice->OKResult, def->GlobleOKResult);
    stage = "失败结果";
    if (!success || test) run(npc, choice->NOResult, def->GlobleNOResult);
  } catch (const std::exception& e) {
    KLog::Err("{0}{1}", formatText(TFMgr::Get("{0}执行 选项{1} 的 {2} 结果时报错\n"), name, index, TFMgr::Get(stage)),
              e.what());
    // After an error the half-written text is dropped, and the caller gets an empty one.
    GameDefine::ClearTempDesc();
  }
  if (result.helper) jump = result.helper->jump;
  // The returned text is made before the destructor of result clears the description, so the
  // caller still gets it.
  return GameDefine::TempDesc;
}

void MapStoryMgr::TestStory(const Str& name, Npc* npc, const Str& placename) {
  KLog::Dbg("{0}", TFMgr::Get("开始测试 {0}！", {name}));
  MapStoryDef* def = GetStoryDef(name);
  Ref helper = new StoryLuaHelper;
  helper->StoryName = name;
  helper->takePlace(placename);
  helper->takeLists(def);
  bool jump;
  Str school = helper->School ? SchoolGlobleMgr::Instance->GetSchoolName(helper->School) : TFMgr::Get("门派");
  Str place = placename.empty() ? TFMgr::Get("此地") : PlacesMgr::Instance->GetPlaceDef(placename)->DisplayName;
  StoryGlobal global(helper);
  // A story without choices has a general outcome too, so it is run once, with index 0.
  for (int i = 0; i < std::max(def->Selections.Count(), 1); ++i) {
    try {
      // Closed choices are skipped. If the condition itself fails, this is logged and the choice
      // is tested nevertheless.
      if (i < def->Selections.Count() && !holds(npc, def->Selections[i]->DisplayCondition)) continue;
    } catch (const std::exception& e) {
      KLog::Err("{0}{1}", TFMgr::Get("{0} 选项{1}显示条件报错！\n", {name, i + 1}), e.what());
    }
    DidStorySelect(name, npc, i, school, place, jump, true);
  }
  KLog::Dbg("{0}", formatText(TFMgr::Get("{0}测试通过！"), name));
}

void MapStoryMgr::TestAllStory(Npc* npc, const Str& placename) {
  for (auto& [name, def] : m_mapStories) TestStory(name, npc, placename);
}

// --- Stories that wait for their answer while the game is saved ---

std::shared_ptr<const void> MapStoryMgr::keep(ToldStory* story) {
  std::erase_if(waiting_, [](auto& told) { return told.expired(); });
  // The caller gets the only strong handle, and the list holds a weak one. Once the caller lets
  // go, the story is no longer saved, without having to be removed.
  auto kept = std::make_shared<const Ref<ToldStory>>(story);
  waiting_.push_back(kept);
  return kept;
}

List<Ref<ToldStory>> MapStoryMgr::storiesToSave() const {
  // While an outcome is open, saves get the stories from before it, including the one being
  // answered, so that loading asks it again.
  if (recording_) return recording_->before;
  auto stories = List<Ref<ToldStory>>::make();
  for (auto& story : waiting_)
    if (auto kept = story.lock()) stories.Add(*kept);
  return stories;
}

int MapStoryMgr::toldBefore(int moment) {
  // A new moment starts the count afresh: calls at 50, 50 and 60 return 0, 1 and 0.
  if (std::exchange(toldAt_, moment) != moment) told_ = 0;
  return told_++;
}

void MapStoryMgr::tellAgain() {
  const auto isKnown = [](auto& story) { return story->Name.empty() || m_mapStories.ContainsKey(story->Name); };
  if (std::ranges::none_of(ofSave_, isKnown)) return;  // the others wait until their mod is back
  // The list is taken out first, as stories that are still unknown are put back into it during the
  // loop.
  for (auto& story : std::exchange(ofSave_, nullptr))
    if (isKnown(story))
      Engine::guarded("a story of the save", [&] { story->tell(); });
    else
      ofSave_.Add(story);
}

// --- Outcomes that can be drawn anew ---

void MapStoryMgr::BeginRecordReroll() {
  // The stories are gathered before the former recording is replaced. If one is still open, its
  // list from before the outcome is carried over, while its waiting acts are dropped.
  if (Instance) Instance->recording_ = std::make_shared<Recording>(Instance->storiesToSave());
}

void MapStoryMgr::EndRecordReroll(bool needDo) {
  if (!recording()) return;
  if (!needDo) ResetDo();
  // The recording is taken out before its acts run; otherwise an act that calls TryRecordWait
  // would be noted again instead of being carried out.
  const auto ended = std::exchange(Instance->recording_, nullptr);
  if (!needDo) return;
  // Each act has its own try, so one that fails doesn't keep the rest from running.
  for (auto& [act, byMod] : ended->acts) try {
      const Raised forMod(ModFaults::actsForMod, byMod);
      act();
    } catch (const std::exception& e) { KLog::Err("Do Record Action Error:{0}", e.what()); }
}

bool MapStoryMgr::TryRecordWait(const Action<>& a) {
  // False means that the action has already been run; true that it waits and may yet be discarded.
  if (!recording()) return a(), false;
  recording()->acts.push_back({a, ModFaults::isModAtWork()});
  return true;
}

// Scripts may note more than drops; only these are taken back.
bool MapStoryMgr::TryRecord(const Str& type, const List<Value>& objs) {
  if (!recording() || objs.empty()) return recording();
  const Value what = objs[0];
  if (type == "DropAwardItem" || type == "DropAwardItemFromCache") {
    // Lists of items are as good as lists of things, or a script's table.
    const Value all = what.kind() == Kind::List ? what : Value(what.to<List<Value>>());
    auto list = static_cast<Container*>(all.counted());
    const void* key;
    void* element;
    for (size_t at = 0; list && list->next(at, key, element);)
      if (auto thing = as<Thing>(load(*list->type->element, element).toObject())) recording()->dropped.push_back(thing);
  } else if (type == "DropRandomItem" || type == "DropEsoteric" || type == "DropFabao" || type == "DropSpell") {
    if (auto thing = as<Thing>(what.toObject())) recording()->dropped.push_back(thing);
  }
  // Also true for types that aren't known here: the caller learns that a recording is open, not
  // that the drop was noted.
  return true;
}

void MapStoryMgr::ResetDo() {
  if (!recording()) return;
  // The list is emptied before the things are removed, so mayBeTakenBack no longer names them
  // meanwhile. The recording stays open for the next draw.
  for (auto& thing : std::exchange(recording()->dropped, {})) ThingMgr::Instance->RemoveThing(thing);
}

bool MapStoryMgr::mayBeTakenBack(Thing* thing) {
  return recording() && std::ranges::any_of(recording()->dropped, [thing](auto& one) { return one == thing; });
}

}  // namespace Tolvaran

#include "story/events/map_story_mgr.inc"
