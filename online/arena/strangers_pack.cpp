#include "online/arena/strangers_pack.h"

#include <set>

#include "core/json/json_form.h"
#include "core/object/class.h"
#include "core/text/units.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/stand_ins.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "fight/fight_define.h"
#include "fight/fight_skill_def.h"
#include "mods/names_in_files.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "practice/beasts/tree/tree_data.h"
#include "practice/esoterica_mgr.h"
#include "save/records/sl_bag.h"
#include "save/records/sl_npc.h"
#include "save/records/sl_npc_equip.h"
#include "save/records/sl_thing.h"
#include "save/save_check.h"
#include "story/modifiers/modifier_base.h"
#include "things/item_thing.h"
#include "things/thing_kinds.h"
#include "things/things_bag.h"
#include "world/fight_maps/sl_npc_pack.h"

namespace Tolvaran {

namespace {

// The classes that packs may name for objects, and for records: these and what derives from them.
constexpr std::string_view Objects[] = {"Npc",       "ItemThing", "ModifierBase", "NpcPropertyMgr",
                                        "ThingsBag", "FightBody", "PackAnimal",   "ThingStepBase"};
constexpr std::string_view Records[] = {"SL_Thing",     "SL_Modifier",   "SL_NpcPropertyMgr", "SL_Bag",
                                        "SL_FightBody", "SL_PackAnimal", "SLThingStep"};

void check(bool well, const std::string& what) {
  if (!well) throw std::runtime_error("a stranger's pack holds " + what);
}

bool isPackable(const std::string& name, std::span<const std::string_view> packable) {
  const Class* named = findClassIgnoringCase(name);
  return named && std::ranges::any_of(packable, [&](auto base) { return named->isA(findClassByShortName(base)); });
}

void checkClasses(JsonReader& in) {
  using Kind = JsonReader::Kind;
  if (in.peek() == Kind::Array) {
    in.beginArray();
    while (in.nextElement()) checkClasses(in);
  } else if (in.peek() == Kind::Object) {
    in.beginObject();
    while (in.nextMember()) {
      const bool ofObject = in.name() == "_tn", ofRecord = in.name() == "_dn";
      if (!ofObject && !ofRecord) {
        checkClasses(in);
        continue;
      }
      std::string name(in.text());
      check(ofObject ? isPackable(name, Objects) : isPackable("Tolvaran.SaveLoad." + name, Records), "a " + name);
    }
  } else {
    in.skip();
  }
}

// In the game's texts brackets can be tags, which show pictures from anywhere and run scripts. Here they are only seen.
std::string withoutTags(std::string_view json) {
  static constexpr std::pair<std::string_view, std::string_view> Brackets[] = {
      {"[", "［"}, {"<", "＜"}, {"\\u005b", "［"}, {"\\u005B", "［"}, {"\\u003c", "＜"}, {"\\u003C", "＜"}};
  std::string text;
  text.reserve(json.size());
  bool quoted = false;
  while (!json.empty()) {
    size_t taken = json[0] == '\\' && json.size() > 1 ? 2 : 1;
    std::string_view piece = json.substr(0, taken);
    if (quoted && (json[0] == '[' || json[0] == '<' || json[0] == '\\'))
      for (auto& [bracket, seen] : Brackets)
        if (json.starts_with(bracket)) piece = seen, taken = bracket.size();
    quoted ^= json[0] == '"';
    text += piece;
    json.remove_prefix(taken);
  }
  return text;
}

// What a disciple is and looks like. All else that is known of somebody, such as that he is a great power or whom his
// death is counted for, is only for the game to say.
constexpr std::string_view OfDisciples[] = {"RaceDefName",  "JobEngine",    "ElixirFesistance", "HairID",
                                            "HuziID",       "EyebrowsID",   "NoseID",           "MouthID",
                                            "EarID",        "REyesID",      "LEyesID",          "YinjiID",
                                            "BahenID",      "ShipinID",     "HeadID",           "Rolepaint",
                                            "LastAgeLevel", "ZhuYan",       "ForceNewPaint",    "BodyColor",
                                            "ScaleAdd",     "ScaleAddIM",   "BodyType",         "Seed",
                                            "HardZJ",       "AtkMode",      "DefMode",          "TargetMode",
                                            "TitleMID",     "CurTitlte",    "dicRebornCount",   "Ang",
                                            "SpecailDesc",  "NpcMods",      "GodSoulCost",      "TongLingCount",
                                            "Reaincarnate", "ThingToHuman", "AnimalHumanFrom",  "AddActiveFuCount",
                                            "HealthState",  "PropertyMgr",  "CurAni",           "Rank",
                                            "Titles",       "MemeriesList", "IsPrefabNpc",      "HairWay"};

bool isForgotten(const Member& member) {
  return member.owner == Npc::classInfo()->def && std::ranges::find(OfDisciples, member.name) == std::end(OfDisciples);
}

}  // namespace

void forgetAllElse(Npc& npc) {
  const Class* people = Npc::classInfo();
  Ref nobody = people->create();
  for (auto& member : people->saved)
    if (isForgotten(member)) member.set(&npc, member.get(nobody));
  // The same numbers are others' here.
  for (auto flag : {g_emNpcSpecailFlag::NpcBindPuppet, g_emNpcSpecailFlag::PuppetBindNpc})
    npc.SpecialFlag.Remove(int(flag));
  if (npc.FightBody) npc.FightBody->LastHit = 0;
  npc.tempdata->slTree = nullptr;  // a beast's habits: he wouldn't fight
  SL_Npc& record = *npc.tempdata->Npc;
  record.ItemInHand = record.NpcInHand = record.Bed = record.Practice = record.InBuilding = 0;
}

namespace {

// Those of a mod's race are people here, too.
void checkRace(Npc& npc) {
  const RaceDef* race = NpcMgr::Instance->GetRaceDef(npc.RaceDefName);
  if (race->isLost() || race->RaceType == g_emNpcRaceType::Animal)
    npc.RaceDefName = "Human";
  else
    check(race->RaceType == g_emNpcRaceType::Wisdom, "no disciple, but a " + race->Name.str());
}

bool isEquipped(Npc& npc) {
  SL_Npc* record = npc.tempdata ? npc.tempdata->Npc.get() : nullptr;
  return record && record->Equip && npc.Bag && npc.Bag->loaddata;
}

bool isA(const Thing& thing, g_emThingType kind) { return thing.ThingType == kind && thing.def->Type == kind; }

// What stays behind: all that he forgets, and whom he knows, as others have their numbers elsewhere; what things were
// just doing, and what classes of scripts have kept for the game where they began.
std::set<std::string, std::less<>> leftOut() {
  std::set<std::string, std::less<>> names = {"savebtns|F", "m_listStep|F", "StoryCMD|F",  "CurAni|P",
                                              "slTree",     "RelationData", "lua",         "luaClass",
                                              "LuaClass",   "luaOfOthers",  "LuaOfOthers", "LuaSave"};
  for (auto& saved : JsonForm::of(Npc::classInfo()).members)
    if (isForgotten(*saved.member)) names.insert(saved.name);
  return names;
}

// Members whose texts are made up in play, or typed, and shown to players. All others hold names of definitions.
constexpr std::string_view Told[] = {
    "PrefixName|P",   "SuffixName|P", "SpecailDesc|F", "BackStoryDesc", "ExperienceSpecDesc",
    "ReincarnateDes", "title",        "desc",          "name",          "tname",
    "item",           "npcname",      "ExDesc",        "From",          "Txt",
    "Time",           "Ss",           "OName",         "Author|P",      "NamePrefix|F",
    "m_sDesc|F",      "Name|F",       "Desc|F",        "Desc",          "DisplayName",
    "DisName",        "HeadMsg",      "Tip",           "GodName",       "Bind2NpcName|F",
    "ValueDesc"};

// A pack on its way from one game to another, as it goes out and as it comes in: names stay if they are known, and what
// is told, as far as the game itself lets it grow.
class PackOnItsWay {
 public:
  using IsKnown = std::function<bool(std::string_view name)>;
  explicit PackOnItsWay(IsKnown isKnown) : isKnown_(std::move(isKnown)) {}

  std::string copy(std::string_view text) {
    JsonReader in(text, "a disciple's pack");
    JsonWriter out;
    value(in, out, /*isTold=*/false);
    in.finish();
    return std::string(out.str());
  }

 private:
  void value(JsonReader& in, JsonWriter& out, bool isTold) {
    using Kind = JsonReader::Kind;
    const Kind kind = in.peek();
    if (kind == Kind::Text) {
      const std::string_view text = in.text();
      out.text(isTold ? told(text) : isKnown_(text) ? text : StandIn::Usual);
    } else if (kind == Kind::Array) {
      in.beginArray();
      out.beginArray();
      while (in.nextElement()) value(in, out, isTold);
      out.endArray();
    } else if (kind == Kind::Object) {
      in.beginObject();
      out.beginObject();
      while (in.nextMember()) member(in, out, isTold);
      out.endObject();
    } else {
      out.raw(in.skip());
    }
  }

  void member(JsonReader& in, JsonWriter& out, bool isTold) {
    const std::string name(in.name());
    const bool isOfObject = name == "_tn" || name == "_dn" || name == "_hd";
    if (leftOut_.contains(name) || (!isOfObject && !isKnown_(name))) return void(in.skip());
    out.name(name);
    value(in, out, isTold || std::ranges::count(Told, name) > 0);
  }

  std::string_view told(std::string_view text) {
    constexpr size_t Longest = 300;
    text = firstUnits(text, std::min(Longest, room_));
    room_ -= unitCount(text);
    return text;
  }

  const std::set<std::string, std::less<>> leftOut_ = leftOut();
  IsKnown isKnown_;
  size_t room_ = 20'000;  // letters for all that is told; a god with a long life fills half of it
};

}  // namespace

std::string packForStrangers(const Str& text) {
  const NamesInFiles names;
  const auto isKnown = [&](std::string_view name) {
    return names.contain(name) || FightDefine::get_SelectHelpers().ContainsKey(name);
  };
  return PackOnItsWay(isKnown).copy(text.sv());
}

Ref<SL_NpcPack> readStrangersPack(const Str& text) {
  constexpr size_t LongestName = 100;
  PackOnItsWay onItsWay([](std::string_view name) { return name.size() <= LongestName; });
  const std::string safe = withoutTags(onItsWay.copy(text.sv()));
  JsonReader in(safe, "a stranger's pack");
  checkClasses(in);
  in.finish();
  Ref pack = fromJson<SL_NpcPack>(safe, "a stranger's pack");
  check(pack && pack->npc, "nobody");
  check(isWhole(*pack->npc) && isEquipped(*pack->npc), "half a person");
  check(isA(*pack->npc, g_emThingType::Npc), "something else's record");
  checkRace(*pack->npc);
  forgetAllElse(*pack->npc);
  for (auto& item : pack->Items) {
    check(item && item->def, "an unknown item");
    check(isA(*item, g_emThingType::Item), "something else's record");
  }
  for (auto& modifier : pack->Modifiers) check(modifier, "an empty modifier");
  for (auto& art : pack->Esotericas) check(art, "an empty art");
  for (auto& skill : pack->Skills) check(skill, "an empty skill");
  if (pack->jgThing) check(fitsItsKind(*pack->jgThing), "something else's record");
  return pack;
}

}  // namespace Tolvaran
