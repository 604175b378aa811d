/*
 * Merges the answers of a sharing service into one store and builds the browser's list from it.
 * take() keeps each mod's place in the order of answers and saves known votes from being lost.
 * list() picks the player's own makings from ModsMgr, then adds the stored mods that fit the wish,
 * sorted by the wished order. The two groups are filtered by different rules.
 */
#include "ui/windows/mods/shared_content.h"

#include "core/files/made_folders.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {
namespace {

bool holds(const Str& text, const Str& words) { return text.sv().find(words.sv()) != std::string_view::npos; }

bool isOwnAndWished(const ModData& mod, const SharedContent::Wish& wish) {
  if (!mod.isOwnMaking() || !(mod.ofOtherWorld() || mod.Tags.Count() >= 2) || !holds(mod.DisplayName, wish.words))
    return false;
  // Fewer than two wished tags filter nothing here. From two on, one match is enough, but
  // OtherWorld doesn't count as a match, and a wish for NotChinese lets every own mod through.
  return wish.tags.Count() < 2 || std::ranges::any_of(wish.tags, [&](const Str& tag) {
           return tag == ModData::NotChinese || (tag != ModData::OtherWorld && mod.Tags.Contains(tag));
         });
}

bool isWished(const ModData& mod, const SharedContent::Wish& wish) {
  if (!wish.ofOtherWorld && (mod.IsInsideCreat || mod.Local || mod.ofOtherWorld())) return false;
  // Unlike with his own mods, all wished tags must be there. An empty list of tags or empty words
  // let everything pass.
  return std::ranges::all_of(wish.tags, [&](const Str& tag) { return mod.Tags.Contains(tag); }) &&
         holds(mod.Desc + mod.DisplayName, wish.words);
}

int64_t rankOf(const ModData& mod, SharedContent::Order order) {
  switch (order) {
    // The sort is ascending, so the value is negated to bring the highest first: scores 5 and 3
    // rank as -5 and -3. Widening comes before the minus, so that an unsigned value can't wrap.
    case SharedContent::BestRated: return -int64_t(mod.get_Score());
    case SharedContent::MostSubscribed: return -int64_t(mod.get_SubNum());
    case SharedContent::Newest: return -int64_t(mod.UpdateTime);
    default: return mod.Index;
  }
}

}  // namespace

void SharedContent::take(const Mods& answer) {
  if (answer.empty()) return;
  int first = INT32_MAX, last = INT32_MIN;
  for (auto& [id, mod] : answer) {
    first = std::min(first, mod->Index);
    last = std::max(last, mod->Index);
  }
  // Makes room for the answer. If it covers 0 to 19, a known mod at 5 moves to 25; an answer from
  // 20 to 39 leaves 0 to 19 alone.
  for (auto& [id, mod] : mods)
    if (mod->Index >= first) mod->Index += last - first + 1;
  for (auto& [id, mod] : answer) {
    // An answer without votes doesn't wipe out those that are known, unless they were only the player's own.
    if (ModData* old = mods.get(id)) {
      if (mod->Vote == 0 && old->Vote != old->ownPoints()) mod->Vote = old->Vote;
      if (mod->Voteplay == 0 && old->Voteplay != (old->MyVote != 0)) mod->Voteplay = old->Voteplay;
      // The name and the player's own vote are kept from the known record, whatever the answer
      // says.
      mod->Name = old->Name;
      mod->MyVote = old->MyVote;
    }
    mods[id] = mod;
  }
}

std::vector<Ref<ModData>> SharedContent::list(const Wish& wish) const {
  std::vector<Ref<ModData>> listed, others;
  if (wish.ofOtherWorld && wish.ownToo)
    for (auto& [key, mod] : ModsMgr::Instance->AllMods)
      if (isOwnAndWished(*mod, wish)) listed.push_back(mod);
  for (auto& [id, mod] : mods)
    if (id != 0 && isWished(*mod, wish) && std::ranges::count(listed, id, &ModData::get_uID) == 0)
      others.push_back(mod);
  std::ranges::stable_sort(others, {}, [&](auto& mod) { return rankOf(*mod, wish.order); });
  listed.insert(listed.end(), others.begin(), others.end());
  // The folder of all his blueprints is nothing to switch off or to share.
  std::erase_if(listed, [](auto& mod) { return mod->alwaysOn && mod->get_uID() == MadeFolders::OfBlueprints.id; });
  return listed;
}

}  // namespace Tolvaran
