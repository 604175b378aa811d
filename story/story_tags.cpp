// What each tag of a story stands for.
#include "story/story_teller.h"

#include "assets/tf_mgr.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "map/weather_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "npc/population/race_def.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/g_my_ubb.h"
#include "story/npc_story_define.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/toils/toil_base.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/schools/sect_numbers.h"

namespace Tolvaran {
namespace {

// These numbers go unchanged to GetRandomMood and RandomSchoolRelationExist, so they have to match
// the kinds those two know.
enum { Good = 1, Bad = 2 };  // moods, sects
// Likewise the kinds that RandomPlaceUnOrLock takes.
enum { Found = 1, Locked = 2 };

// The color goes into the markup as a name such as HECOLOR; nothing here turns it into a real one.
Str colored(const char* color, const Str& text) { return formatText("<font color={0}>{1}</font>", color, text); }
Str object(const Str& text) { return colored("OBJCOLOR", text); }
// Names may carry markup of their own, which is taken off before a tag puts its color around them.
Str called(const Str& name) { return GMyUBB::WithoutTags(name); }
Str called(Thing& thing) { return called(thing.GetName()); }
Str book(const Str& title) { return object(TFMgr::Get("《{0}》", {called(title)})); }

// A tag without an attribute counts as 0, so [name] and [name=0] are the same. The value is an
// optional: a written 0 passes the test below, and only text that can't be read as a number
// throws. That is an invalid_argument and not Untellable, as the mistake lies in the story and not
// in the moment.
int number(const Str& attribute) {
  auto value = attribute.empty() ? 0 : parseValue<int>(attribute);
  if (!value) throw std::invalid_argument("not a number: " + attribute.str());
  return *value;
}

// 1: the family name; 2: the given name, unless it is a single character
Str nameOf(Npc& npc, int part) {
  if (part == 1) return called(npc.PropertyMgr->PrefixName);
  const Str& given = npc.PropertyMgr->SuffixName;
  // Counts characters of UTF-8 by leaving out continuation bytes (10xxxxxx): "天地" has six bytes
  // but two characters. A given name of one character falls through to the full name, as does
  // every part other than 1 and 2.
  auto characters = std::ranges::count_if(given.str(), [](char c) { return (c & 0xC0) != 0x80; });
  return part == 2 && characters >= 2 ? called(given) : called(npc);
}
// An Npc is named by the part asked for, a mere thing by its whole name, and nobody at all becomes
// a stranger. The part is read only for an Npc, so a malformed one goes unnoticed in the other two
// cases.
Str nameOfOther(Npc* npc, Thing* thing, const Str& part) {
  return colored("HECOLOR", npc ? nameOf(*npc, number(part)) : thing ? called(*thing) : TFMgr::Get("神秘人"));
}
// Null stands for a mere thing and gives "它". Every sex but Female gets the male word.
Str he(Npc* npc) { return TFMgr::Get(!npc ? "它" : npc->get_Sex() == g_emNpcSex::Female ? "她" : "他"); }
Str his(Npc* npc) { return TFMgr::Get(!npc ? "它的" : npc->get_Sex() == g_emNpcSex::Female ? "她的" : "他的"); }

// With a year of 40 days, 10 days give "数十天前" and 30 give "半年多前", as 30 is more than 20. 100 days
// leave a rest of 20, which is not more than half, so they are about two years; 110 leave 30 and
// are two and a half.
Str longAgo(int days) {
  const int year = World::Instance->Weather->YearLength;
  bool andAHalf = days % year > year / 2;
  if (std::abs(days) < year) return TFMgr::Get(andAHalf ? "半年多前" : "数十天前");
  return TFMgr::Get(andAHalf ? "大约{0}年半前" : "大约{0}年前", {GameUlt::Num2Chinese(days / year)});
}

}  // namespace

// The tags reach their subject through these accessors. A subject that is missing or of the wrong
// kind throws Untellable here, so callers can use the references without a check.
Npc& StoryTeller::npc() const { return needed(as<Npc>(me_)); }
Map& StoryTeller::map() const { return needed(needed(me_).get_map()); }
// Null also when the other party is an Npc but the story was not started as one between people;
// its pronoun is then "它".
Npc* StoryTeller::otherNpc() const { return ofNpc_ ? as<Npc>(other_) : nullptr; }
// Someone without a job, or with a job that has no current toil, makes the story untellable.
Str StoryTeller::toilKey() const { return needed(needed(npc().JobEngine->get_CurJob()).GetCurToil()).GetToilKey(); }
Str StoryTeller::itemWith(const char* tag) const {
  return object(called(needed(map().Things->RandomItemFromTag(tag))));
}

// "1,obj_food": draws once what [get=1] names as often as it likes.
Str StoryTeller::remember(const Str& attribute) {
  auto parts = splitText(attribute, ",");
  // Both the number and the tag are needed. Anything after a second comma is ignored.
  if (parts.size() < 2) throw Untellable();
  // The inner teller has its own cache and its own picked_, so what it draws can't change whom
  // [phe] means out here. It is told that the other party is a mere thing, whatever the outer one
  // was told.
  StoryTeller inner(me_, other_, obj_, false);
  // Seeding it takes exactly one draw from the outer sequence, however many the inner tag needs.
  inner.chance_.seed(chance_());
  std::string value = inner.expand(formatText("[{0}]", parts[1]));
  // Fails at once, instead of leaving an empty entry on which a later [get] would fail.
  if (value.empty()) throw Untellable();
  // For "1,obj_food" the text of [obj_food] is stored under 1. A second [set] with the same number
  // replaces it. The tag itself leaves nothing in the story.
  cache_[number(Str(parts[0]))] = value;
  return {};
}

// The filter is 0 or absent for anybody, 1 for the opposite sex and 2 for the same. It is compared
// with the enum's values, so their order is part of what stories may write.
Str StoryTeller::pickNpc(const Str& sexFilter, bool ofPlayer) {
  enum { Any, Opposite, Same };
  int filter = number(sexFilter);
  auto fits = [&](Npc* one) {
    if (one == me_ || one->get_IsDeath() || one->get_Race()->RaceType != g_emNpcRaceType::Wisdom ||
        (ofPlayer && !one->get_IsPlayerThing()))
      return false;
    // The subject's sex is asked for only if there is a filter, so a story about an item can still
    // use [obj_npc] without one.
    return filter == Any || filter == (one->get_Sex() == npc().get_Sex() ? Same : Opposite);
  };
  std::vector<Npc*> people;
  for (auto& one : map().Things->m_lisNpcs)
    if (fits(one)) people.push_back(one);
  // Remembered for [phename], [phe] and [phis], which speak of nobody until this has run. Each
  // further pick replaces it, and if nobody fits, the story can't be told.
  picked_ = anyOf(people);
  return object(called(*picked_));
}

Str StoryTeller::nearThing() {
  constexpr int Radius = 6;
  // A key is row * size + column. With a size of 100, key 523 is column 23 in row 5, and the
  // search covers columns 17 to 29 and rows 0 to 11, cut off at the map's edge. The first
  // declarator checks me_, so the second may use it directly.
  const int size = GridMgr::Inst->Size, x = needed(me_).Key % size, y = me_->Key / size;
  std::vector<Thing*> things;
  for (int row = std::max(y - Radius, 0); row <= std::min(y + Radius, size - 1); ++row)
    for (int column = std::max(x - Radius, 0); column <= std::min(x + Radius, size - 1); ++column) {
      // Npcs are looked up by cell separately from the things that lie or stand there, so each
      // cell is asked twice.
      for (auto& one : map().Things->GetNpcByKey(row * size + column))
        if (one != me_ && !one->get_IsHide()) things.push_back(one);
      for (auto& thing : map().Things->GetThingsAtGrid(row * size + column)) {
        using enum g_emThingType;
        auto type = thing->ThingType;
        if ((type == Item || type == Plant || type == Building) && !thing->get_IsHide()) things.push_back(thing);
      }
    }
  return object(called(*anyOf(things)));
}

// Finding no other spirit gives an empty text, where most tags would throw. Entries whose thing
// can no longer be found are passed over, and so is the subject itself.
Str StoryTeller::otherSpirit() {
  auto spirits = TongLingMgr::Instance->get_Tonglingdatas();
  if (ofNpc_ && !spirits.empty()) throw Untellable();
  std::vector<Thing*> things;
  for (auto& [key, spirit] : spirits)
    if (Thing* thing = ThingMgr::Instance->FindThingByID(spirit->ThingID); thing && thing != me_)
      things.push_back(thing);
  return things.empty() ? Str() : called(*anyOf(things));
}

// Null if no weather is running, or if the one drawn has no definition. Both callers have words
// for that case, so it doesn't stop the story.
WeatherDef* StoryTeller::weather() {
  auto& running = World::Instance->Weather->Weathers;
  return running.empty() ? nullptr : GameEventMgr::Instance->GeWeatherDef(anyOf(running)->Name);
}

// The table is built at the first call and then shared by all tellers. Its lambdas capture
// nothing, as they must to become plain function pointers; the helpers are static so that they can
// be used without a capture.
const std::map<std::string, StoryTeller::Tag>& StoryTeller::tags() {
  using S = StoryTeller&;
  using A = const Str&;
  // For texts where empty means that nothing was found. It returns a copy, so it may be given a
  // temporary.
  static constexpr auto said = [](A text) { return text.empty() ? throw Untellable() : text; };
  // The return type is spelled out because a deduced one would drop the reference and copy the
  // definition.
  static constexpr auto mood = [](S s, int kind) -> NpcMoodDef& {
    return needed(s.npc().get_MoodData()->GetRandomMood(kind));
  };
  static constexpr auto moodDesc = [](S s, int kind) {
    auto& def = mood(s, kind);
    return s.RandomDesc(def.StoryDesc, def.DisplayName);
  };
  // Two things can be missing: a place of that kind, which shows as an empty id, and the
  // definition for the id.
  static constexpr auto place = [](int kind) {
    return object(
        needed(PlacesMgr::Instance->GetPlaceDef(said(PlacesMgr::Instance->RandomPlaceUnOrLock(kind)))).DisplayName);
  };
  // Only ids from 1 up to, but not including, FirstFounded are looked up. Any other id becomes
  // null and so Untellable.
  static constexpr auto school = [](int kind) {
    int id = SchoolMgr::Instance->RandomSchoolRelationExist(kind);
    return object(
        needed(id > 0 && id < SectNumber::FirstFounded ? SchoolGlobleMgr::Instance->GetSchoolData(id) : nullptr).Name);
  };

  static const std::map<std::string, Tag> all{
      // People
      {"name",
       [](S s, A a) {
         // Parts 1 and 2 need a person as the subject, while any other number takes the name of
         // whatever thing it is. Without a subject the text between the color tags is empty.
         return colored("MYCOLOR", !s.me_                             ? Str()
                                   : number(a) == 1 || number(a) == 2 ? nameOf(s.npc(), number(a))
                                                                      : called(*s.me_));
       }},
      {"it", [](S s, A) { return he(&s.npc()); }},
      {"its", [](S s, A) { return his(&s.npc()); }},
      {"hename", [](S s, A a) { return nameOfOther(s.otherNpc(), s.other_, a); }},
      {"he", [](S s, A) { return he(s.otherNpc()); }},
      {"his", [](S s, A) { return his(s.otherNpc()); }},
      {"phename", [](S s, A a) { return nameOfOther(s.picked_, nullptr, a); }},
      {"phe", [](S s, A) { return he(s.picked_); }},
      {"phis", [](S s, A) { return his(s.picked_); }},
      {"obj_friend", [](S s, A a) { return s.pickNpc(a, true); }},
      {"obj_npc", [](S s, A a) { return s.pickNpc(a, false); }},
      // What the writer hands in
      {"set", [](S s, A a) { return s.remember(a); }},
      {"get", [](S s, A a) { return object(said(s.cache_[number(said(a))])); }},
      {"obj", [](S s, A) { return object(called(s.obj_)); }},
      {"other", [](S s, A a) { return object(s.anyOf(NpcStoryDefine::storyOthers(a))); }},
      {"rand_string", [](S s, A a) { return s.RandomDesc(said(a), {}); }},
      {"rand_lable", [](S s, A a) -> Str { return "[" + s.RandomDesc(said(a), {}) + "]"; }},
      {"lua",
       [](S s, A a) {
         // No subject or no script gives an empty text and leaves the rest of the story tellable.
         if (!s.me_ || a.empty()) return Str();
         auto globals = Dict<Str, Value>::make();
         // The script finds the other party under this global name.
         globals["him"] = s.other_;
         return Str(formatText("{0}", LuaMgr::Instance->NpcDoLuaWithResult(as<Npc>(s.me_), a, globals)));
       }},
      // The subject
      {"desc_action", [](S s, A) { return s.anyOf(NpcStoryDefine::descActions(s.toilKey())); }},
      {"obj_action", [](S s, A) { return object(NpcStoryDefine::GetObjAction(s.toilKey())); }},
      {"desc_goodmood", [](S s, A) { return moodDesc(s, Good); }},
      {"desc_badmood", [](S s, A) { return moodDesc(s, Bad); }},
      {"obj_goodmood", [](S s, A) { return object(mood(s, Good).DisplayName); }},
      {"obj_badmood", [](S s, A) { return object(mood(s, Bad).DisplayName); }},
      {"obj_relation",
       [](S s, A) { return object(called(said(s.npc().get_RelationData()->GetRandomRelationName()))); }},
      {"obj_equip", [](S s, A) { return object(called(needed(s.npc().Equip->GetRandomEqupt()))); }},
      {"obj_gong", [](S s, A) { return book(needed(s.npc().get_Practice()->get_Gong()).DisplayName); }},
      {"obj_esoterica",
       [](S s, A) {
         // Fails if nothing has been learned, and below if the id has no definition.
         Str id = said(s.npc().get_Practice()->RandomLearnedEsoteric());
         return book(needed(EsotericaMgr::Instance->GetEsoterica(id)).DisplayName);
       }},
      {"obj_neck", [](S s, A) { return object(needed(s.npc().get_Practice()->get_CurNeck()).DisplayName); }},
      {"obj_damage",
       [](S s, A) {
         auto& wound = needed(s.npc().get_BodyData()->GetRandomDamage());
         auto& part = needed(s.npc().get_BodyData()->GetPart(wound.PartName));
         // The whole pattern is translated, so another language can put the wound before the part
         // of the body.
         return object(TFMgr::Get("{0}上的{1}", {part.def->DisplayName, wound.def->DisplayName}));
       }},
      {"my_property",
       [](S s, A a) {
         if (!s.me_ || a.empty()) return Str();
         auto parts = splitText(a, "|");
         // The attribute is a property's name, then perhaps "|" and a format: "X|{0:N0}" shows X
         // by that format, and "X" alone shows it as it is.
         return Str(formatText(parts.size() > 1 ? parts[1] : "{0}", s.npc().GetProperty(Str(parts[0]))));
       }},
      {"obj_owner",
       [](S s, A) {
         auto item = as<ItemThing>(s.me_);
         // InWhoseBag is the id of the owner, and only a positive one counts. Whatever is no item,
         // lies in no bag or has an owner who can't be found gives an empty text.
         Thing* owner = item && item->InWhoseBag > 0 ? ThingMgr::Instance->FindThingByID(item->InWhoseBag) : nullptr;
         return owner ? called(*owner) : Str();
       }},
      // Time and surroundings
      {"desc_time", [](S s, A) { return s.anyOf(NpcStoryDefine::timeDescs()); }},
      {"desc_daytime", [](S, A a) { return longAgo(World::Instance->DayCount - number(a)); }},
      {"desc_place",
       [](S s, A) {
         // map() has already thrown if there is no subject, so me_ can be used freely below. A
         // cell without terrain makes this tag untellable.
         auto& ground = *s.map().Terrain;
         return s.RandomDesc(needed(ground.GetTerrain(s.me_->Key)).StoryDesc, ground.GetTerrainName(s.me_->Key));
       }},
      {"obj_place",
       [](S s, A) {
         auto& ground = *s.map().Terrain;
         // Unlike [desc_place], this one has a word for a cell without terrain, and leaves it
         // uncolored.
         return ground.GetTerrain(s.me_->Key) ? object(ground.GetTerrainName(s.me_->Key)) : TFMgr::Get("空地");
       }},
      {"desc_weather",
       [](S s, A) {
         WeatherDef* def = s.weather();
         // No running weather means a sunny day. The fixed word below serves only if that has no
         // definition either.
         if (!def) def = GameEventMgr::Instance->GeWeatherDef("SunnyDay");
         return def ? s.RandomDesc(def->StoryDesc, def->DisplayName) : TFMgr::Get("晴天");
       }},
      {"obj_weather",
       [](S s, A) {
         // Goes straight to the fixed word without looking for the definition of a sunny day.
         WeatherDef* def = s.weather();
         return object(def ? def->DisplayName : TFMgr::Get("晴天"));
       }},
      {"obj_fabao", [](S s, A) { return s.itemWith("_FaBao"); }},
      {"obj_dan", [](S s, A) { return s.itemWith("_LableDan"); }},
      {"obj_food", [](S s, A) { return s.itemWith("Food"); }},
      {"obj_nearthing", [](S s, A) { return s.nearThing(); }},
      {"obj_tongling", [](S s, A) { return s.otherSpirit(); }},
      // The outer world
      {"obj_secret", [](S, A) { return object(needed(MapStoryMgr::Instance->GetRandomSecretExist()).Name); }},
      {"obj_unlockmapplace", [](S, A) { return place(Found); }},
      {"obj_lockmapplace", [](S, A) { return place(Locked); }},
      {"obj_goodschool", [](S, A) { return school(Good); }},
      {"obj_badschool", [](S, A) { return school(Bad); }},
  };
  return all;
}

}  // namespace Tolvaran
