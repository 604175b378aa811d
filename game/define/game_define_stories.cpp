// Stories and paths with places to fill in.
#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "story/g_my_ubb.h"
#include "things/spirits/tong_ling_mgr.h"

namespace Tolvaran {

// Who is spoken of: "[NAME]" and "[IT]" are the first, "[HENAME]" and "[HE]" the second.
struct Person {
  // The pronouns default from isFemale, so it must stay declared before them. Giving all four
  // values overrides them, as is done for things that are not an Npc.
  Str name;
  bool isFemale = false;
  const char* he = isFemale ? "她" : "他";
  const char* his = isFemale ? "她的" : "他的";
};

// Holds one text while places are filled in turn. Words put in early may contain places that later
// steps fill, so the order of calls matters and finish comes last.
class Story {
 public:
  explicit Story(const Str& text) : text_(text.str()) {}

  void put(std::string_view place, std::string_view given) {
    const std::string words = GMyUBB::closed(std::string(given));
    // A language can put words into words that hold the next ones, and double the text each time.
    constexpr size_t Longest = 100'000;
    // Counts the places first, so the size is known before anything is built. With 10 places and
    // 20,000 bytes of words the sum passes Longest, and the text stays as it was, places included.
    size_t places = 0;
    for (size_t at = 0; !place.empty() && (at = text_.find(place, at)) != text_.npos; at += place.size()) ++places;
    if (text_.size() + places * words.size() <= Longest) text_ = replaceAll(std::move(text_), place, words);
  }
  void putName(std::string_view place, const Str& name) { put(place, GMyUBB::WithoutTags(name)); }
  void putIfAny(std::string_view place, const Str& words) {
    if (!words.empty()) put(place, words);
  }
  void first(const Person& who) {
    putName("[NAME]", who.name);
    put("[ITS]", TFMgr::Get(who.his));
    put("[IT]", TFMgr::Get(who.he));
  }
  void second(const Person& who) {
    putName("[HENAME]", who.name);
    put("[HIS]", TFMgr::Get(who.his));
    put("[HE]", TFMgr::Get(who.he));
  }
  // Languages that bend more words than pronouns.
  void labels(const Person* who, const Person* other) {
    LanguageDef* language = TFMgr::Instance->CurDef;
    if (!language) return;
    // The form for who goes in first. If it is not empty it takes the label's places, so the form
    // for other normally matters only where who has none.
    for (auto& label : language->Labels) {
      if (who) putIfAny(label->Label, who->isFemale ? label->SecondPersonF : label->SecondPersonM);
      if (other) putIfAny(label->Label, other->isFemale ? label->ThirdPersonF : label->ThirdPersonM);
    }
  }
  // Given extxts replace the shared TempFixedDec rather than adding to it. The two characters
  // backslash and n become a line break after that, so those in inserted words are converted too;
  // capitals come last because a filled place may open a sentence.
  Str finish(const Str& extxt, const Dict<Str, Str>& extxts) {
    putIfAny("[TXT]", GMyUBB::WithoutTags(extxt));
    for (auto& [place, words] : extxts ? extxts : GameDefine::TempFixedDec) put(place, words);
    put("\\n", "\n");
    return TFMgr::Instance->SentenceFirstCapitalize(text_);
  }

 private:
  std::string text_;
};

// The name is searched for exactly as given, so it must include any brackets. A repeated name
// throws and keeps the first words.
void GameDefine::AddFixedStoryTempDic(const Str& name, const Str& v) {
  if (TempFixedDec.ContainsKey(name)) throw std::invalid_argument(formatText("{0} has its words already", name));
  TempFixedDec.Add(name, v);
}

Str GameDefine::GetFixedStory(const Str& npcname, g_emNpcSex sex, const Str& txt, const Str& npcname2, g_emNpcSex sex2,
                              const Str& extxt, const Dict<Str, Str>& extxts, const Str& time, const Str& weathername,
                              const Str& tname) {
  if (txt.empty()) return txt;
  Story story(txt);
  Person who{npcname, sex == g_emNpcSex::Female}, other{npcname2, sex2 == g_emNpcSex::Female};
  if (!npcname.empty()) story.first(who);
  if (!npcname2.empty()) story.second(other);
  story.putIfAny("[WEATHER]", weathername);
  story.putIfAny("[TIME]", time);
  story.putIfAny("[TNAME]", GMyUBB::WithoutTags(tname));
  // A person without a name is passed as null, so no word forms are chosen from a sex that belongs
  // to nobody.
  story.labels(npcname.empty() ? nullptr : &who, npcname2.empty() ? nullptr : &other);
  return story.finish(extxt, extxts);
}

static Str dateBefore(float days) {
  World& world = *World::Instance;
  const int length = world.Weather->YearLength, day = world.YearDayCount - int(days);
  // Rounds up to whole years. With a year of 100 days, day count 10 and 15 days back, day is -5,
  // yearsAgo is 104 / 100 = 1, and the date shown is day -5 + 100 + 1 = 96 of the year before.
  const int yearsAgo = day < 0 ? (length - 1 - day) / length : 0;
  return formatText(TFMgr::Get("天苍{0}年第{1}天"), GameDefine::GetDisplayYear(world.YearCount - yearsAgo),
                    day + yearsAgo * length + 1);
}

Str GameDefine::GetFixedStory(Npc* npc, const Str& txt, Thing* thing2, const Str& extxt, const Dict<Str, Str>& extxts) {
  if (txt.empty()) return txt;
  Story story(txt);
  std::optional<Person> who, other;
  if (npc) {
    story.first(who.emplace(Person{npc->get_Name(), npc->get_Sex() == g_emNpcSex::Female}));
    if (ThingToHumanData* past = npc->ThingToHuman) {
      story.putName("[ITEM]", past->item);
      story.putName("[TNAME]", past->tname);
      story.put("[TIME]", dateBefore(past->time));
    }
  }
  if (Npc* npc2 = dynamic_cast<Npc*>(thing2)) {
    story.second(other.emplace(Person{npc2->get_Name(), npc2->get_Sex() == g_emNpcSex::Female}));
  } else if (thing2) {
    // Leaves other empty, so labels bends no words for a plain thing.
    story.second({thing2->GetName(), false, "它", "它的"});
  }
  story.labels(who ? &*who : nullptr, other ? &*other : nullptr);
  return story.finish(extxt, extxts);
}

Str GameDefine::GetFixedPath(const Str& path, int index) {
  // For -1 the pick is written to this method's own copy of index; a caller who needs it calls
  // RandomFixedPath. Other values must be valid positions in the list.
  return index == -1 ? RandomFixedPath(path, index) : path.empty() ? Str() : variantsOf(path)[index];
}

Str GameDefine::RandomFixedPath(const Str& path, Out<int> index) {
  index = -1;
  if (path.empty()) return nullptr;
  List<Str> variants = variantsOf(path);
  index = World::RandomRange(0, variants.Count());
  return variants[index];
}

List<Str> GameDefine::variantsOf(const Str& path) {
  static Dict<Str, List<Str>> known;  // plants ask for their pictures again and again
  if (List<Str> before = known.get(path)) return before;
  std::string text;
  // Cleans before splitting, so "a\b; c" gives "a/b" and "c". The result is stored under the raw
  // path, which is what the lookup above uses.
  for (char c : path.sv())
    if (c != '\n' && c != '\r' && c != '\t') text += c == '\\' ? '/' : c;
  auto variants = List<Str>::make();
  for (std::string_view part : splitText(text, ";")) variants.Add(trimmed(part));
  return known[path] = variants;
}

}  // namespace Tolvaran
