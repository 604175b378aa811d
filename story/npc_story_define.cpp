/*
 * Parses the story phrases into one table and hands them out by key, as a whole group or as one
 * random pick. A prefix on the key tells the group: time, other or toil. In a toil's line the
 * order matters, since the first phrase names the action and the rest describe it.
 */
#include "story/npc_story_define.h"

#include <map>

#include "core/random/general_random.h"
#include "core/text/string_util.h"
#include "defs/from_settings.h"
#include "game/world.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {

// Each line: a key, a tab, and phrases between bars.
static std::map<std::string, std::vector<Str>> readPhrases() {
  std::map<std::string, std::vector<Str>> read;
  const Str text = ModsMgr::Instance->OpenTextLanguageOveride("Settings/Display/StoryPhrases.txt");
  // Lines without exactly two fields are skipped, and a repeated key gathers the phrases of all
  // its lines.
  for (auto line : splitText(text, "\r\n"))
    if (auto fields = splitText(line, "\t"); fields.size() == 2)
      for (auto phrase : splitText(fields[1], "|")) read[std::string(fields[0])].emplace_back(phrase);
  return read;
}

static NpcStoryDefine::Phrases phrasesOf(const std::string& key) {
  static FromSettings table(readPhrases);
  auto found = table().find(key);
  return found == table().end() ? NpcStoryDefine::Phrases() : found->second;
}

static NpcStoryDefine::Phrases ofToil(const Str& key) {
  auto own = phrasesOf("toil." + key.str());
  return own.empty() ? phrasesOf("toil.toil") : own;
}

NpcStoryDefine::Phrases NpcStoryDefine::timeDescs() {
  // Hours pair up across midnight: 23 gives 24 / 2 % 12 = 0, 0 gives 0, and 1 and 2 both give 1.
  int doubleHour = (int(World::Instance->get_DayHour()) + 1) / 2 % 12;
  return phrasesOf("time." + std::to_string(doubleHour));
}

NpcStoryDefine::Phrases NpcStoryDefine::storyOthers(const Str& key) { return phrasesOf("other." + key.str()); }
Str NpcStoryDefine::GetObjAction(const Str& key) { return ofToil(key).empty() ? Str() : ofToil(key)[0]; }
NpcStoryDefine::Phrases NpcStoryDefine::descActions(const Str& key) {
  // An empty span has no first phrase to cut off; a toil with just a name yields no sentences.
  return ofToil(key).empty() ? Phrases() : ofToil(key).subspan(1);
}

// The wording is no part of the game's course.
static Str anyOf(NpcStoryDefine::Phrases phrases) {
  static SeededRandom random = SeededRandom::fromClock();
  return phrases.empty() ? Str() : phrases[random.range(0, int(phrases.size()))];
}

Str NpcStoryDefine::GetTimeDesc() { return anyOf(timeDescs()); }
Str NpcStoryDefine::GetNpcStoryOther(const Str& key) { return anyOf(storyOthers(key)); }
Str NpcStoryDefine::GetDescAction(const Str& key) { return anyOf(descActions(key)); }

}  // namespace Tolvaran

#include "story/npc_story_define.inc"
