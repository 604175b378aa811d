/*
 * Fills the bracketed tags of a story with words about the people in it. ParseStory() makes a
 * StoryTeller, whose tell() seeds its random numbers and lets expand() replace the tags from left
 * to right. Tell() and Plain() then pass the outcome to GameDefine::GetFixedStory for the
 * remaining placeholders. Text put into a story is kept from forming tags by accident: its risky
 * opening brackets become full-width ones, which the search for tags doesn't see.
 */
#include "story/g_my_ubb.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/random/general_random.h"
#include "core/text/name_hash.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "npc/npc.h"
#include "story/events/map_story_mgr.h"
#include "story/story_teller.h"

namespace Tolvaran {

GMyUBB* GMyUBB::get_inst() {
  static Ref<GMyUBB> one = new GMyUBB;
  return one;
}

Str GMyUBB::ParseStory(const Str& txt, Npc* me, Thing* other, const Str& obj) {
  return StoryTeller(me, other, obj, true).tell(txt);
}
Str GMyUBB::ParseStory(const Str& txt, Thing* me, Thing* other, const Str& obj) {
  return StoryTeller(me, other, obj, false).tell(txt);
}

// The wording is no part of the game's course.
Str GMyUBB::RandomDesc(const Str& txt, const Str& defult) {
  static SeededRandom random = SeededRandom::fromClock();
  auto choices = splitText(txt, ",");
  return txt.empty() ? defult : Str(choices[random.range(0, int(choices.size()))]);
}

// Takes out each of the three openings and the next closing after it: "<font
// color=MYCOLOR>Li</font> ran" becomes "Li ran". An opening without a closing goes too, and fonts
// of other colours stay.
Str GMyUBB::WithoutColors(const Str& story) {
  std::string text = story.str();
  for (std::string_view opening : {"<font color=MYCOLOR>", "<font color=HECOLOR>", "<font color=OBJCOLOR>"}) {
    constexpr std::string_view Closing = "</font>";
    for (size_t at = 0; (at = text.find(opening, at)) != std::string::npos;) {
      text.erase(at, opening.size());
      if (size_t end = text.find(Closing, at); end != std::string::npos) text.erase(end, Closing.size());
    }
  }
  return text;
}

// With a known tag "name", "[name]" becomes "［name]", while an unknown "[x]" stays. "a[b" becomes
// "a［b". In "[[name]" the first bracket meets another before any closing one, so both are
// replaced.
Str GMyUBB::WithoutTags(const Str& name) {
  std::string plain = name.str();
  for (size_t at = 0; (at = plain.find('[', at)) != std::string::npos; ++at) {
    size_t end = plain.find_first_of("[]", at + 1);
    bool whole = end != std::string::npos && plain[end] == ']';  // else what follows the name could complete it
    if (!whole || StoryTeller::knowsTag(std::string_view(plain).substr(at + 1, end - at - 1)))
      plain.replace(at, 1, "［");
  }
  return plain;
}

std::string GMyUBB::closed(std::string words) {
  // Brackets before the last ']' may belong to tags that are still to be expanded, so just those
  // after it are replaced: "[b] c [d" becomes "[b] c ［d". Without any ']' the search starts at the
  // beginning.
  const size_t end = words.rfind(']');
  for (size_t at = end == words.npos ? 0 : end; (at = words.find('[', at)) != words.npos;) words.replace(at, 1, "［");
  return words;
}

Str GMyUBB::Tell(const Str& txt, Npc* me, Thing* other, const Str& obj) {
  return GameDefine::GetFixedStory(me, ParseStory(txt, me, other, obj), other, obj);
}

Str GMyUBB::Plain(const Str& txt, Npc* me, Thing* other, const Str& obj) {
  // Leaving the count out of the seed makes a tip read the same however often it is asked for at
  // one moment.
  const Str told = StoryTeller(me, other, obj, true).tell(txt, /*counts=*/false);
  // Colours go first, or the first character to capitalize could be the '<' of a font tag.
  return TFMgr::Instance->SentenceFirstCapitalize(WithoutColors(GameDefine::GetFixedStory(me, told, other, obj)));
}

void GMyUBB::Test(Npc* me, Npc* other, const Str& obj) {
  for (auto& tag : StoryTeller::tagNames()) KLog::Dbg("{0}:{1}", tag, ParseStory("[" + tag + "]", me, other, obj));
}

std::vector<Str> StoryTeller::tagNames() {
  std::vector<Str> names;
  for (auto& [name, tag] : tags()) names.emplace_back(name);
  return names;
}

// The seed comes from the text, the person, the moment and a count, so the same four give the same
// choices again.
Str StoryTeller::tell(const Str& story, bool counts) {
  if (story.str().find('[') == std::string::npos) return story;
  // A TolSecondD of 12.5 gives 1250. The step through 64 bits keeps a large value from overflowing
  // in the conversion from floating point.
  int moment = World::Instance ? int(int64_t(World::Instance->TolSecondD * 100)) : 0;
  const int before = counts && MapStoryMgr::Instance ? MapStoryMgr::Instance->toldBefore(moment) : 0;
  std::seed_seq seed{nameHash(story), me_ ? me_->ID : 0, moment, before};
  chance_.seed(seed);
  try {
    return expand(story.str());
  } catch (const Untellable&) { return nullptr; } catch (const std::exception& e) {
    KLog::Err("{0}\n{1}", e.what(), story);
    return nullptr;
  }
}

// "obj_friend=1" gives the name "obj_friend" and the attribute "1"; "/B" gives a closing tag "b".
// The attribute keeps its case.
StoryTeller::TagText::TagText(std::string_view inBrackets) : closing(inBrackets.starts_with('/')) {
  name = inBrackets.substr(closing);
  if (size_t equals = name.find('='); equals != std::string::npos) {
    attribute = name.substr(equals + 1);
    name.erase(equals);
  }
  name = lowerCase(name);
}

// What takes the place of a tag may hold tags itself, unless it is a name.
std::string StoryTeller::expand(std::string text) {
  constexpr int MostTags = 1000;
  constexpr size_t Longest = 100'000;  // phrases that ask for phrases would fill the memory before
  int expanded = 0;
  // The position stays put after a replacement, so tags within the new words are expanded next.
  // Unknown tags are stepped over.
  for (size_t at = 0; (at = text.find('[', at)) != std::string::npos;) {
    size_t end = text.find(']', at);
    if (end == std::string::npos) break;
    TagText found(std::string_view(text).substr(at + 1, end - at - 1));
    auto tag = tags().find(found.name);
    if (tag == tags().end()) {
      at = end + 1;
      continue;
    }
    // The limits stop phrases that lead back to themselves; tell() catches this and gives null.
    if (++expanded > MostTags || text.size() > Longest) throw std::runtime_error("a story's tags never end");
    // Closing tags vanish. The others pass through closed(), or words ending in "[na" could join a
    // following "me]" into a tag.
    text.replace(at, end + 1 - at, found.closing ? "" : GMyUBB::closed(tag->second(*this, found.attribute).str()));
  }
  return text;
}

Str StoryTeller::RandomDesc(const Str& txt, const Str& defult) {
  return txt.empty() ? defult : Str(anyOf(splitText(txt, ",")));
}

}  // namespace Tolvaran

#include "story/g_my_ubb.inc"
