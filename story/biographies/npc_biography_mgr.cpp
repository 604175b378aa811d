/*
 * Makes biographies of NPCs and holds them until a save writes them. lifeOf joins a portrait of
 * the NPC as they are now with the events drawn for their ending. What the game itself records
 * goes through keep into a dictionary by ID, and what scripts add goes into noted_, apart for
 * strangers and the player's people. Save first brings the file beside the save up to date, then
 * appends both, and forgets them only when the save keeps its name.
 */
#include "story/biographies/npc_biography_mgr.h"

#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "core/text/unicode.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_records.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/reincarnate_data.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/biographies/biography_file.h"
#include "story/biographies/life_story.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

Ref<BiographyDescription> term(const Str& name, const Str& meaning) {
  auto described = make<BiographyDescription>();
  described->name = name;
  described->des = meaning;
  return described;
}

// Survivors live on according to how far they have come.
int standing(Npc& npc) {
  using Realm = g_emGongStageLevel;
  // The result is compared with the flagid of the event rows, so it must stay within 1 to 4. Below
  // Dan2 a disciple gets 2, from Dan2 on 3, and from God2 on 4.
  if (!npc.get_IsDisciple()) return 1;
  const Realm realm = npc.get_Practice()->get_GongStateLevel();
  return realm < Realm::Dan2 ? 2 : realm < Realm::God2 ? 3 : 4;
}

// Without a practice the potential is 0, and gong, level and title stay empty.
Ref<NpcBiographyData> portray(Npc& npc) {
  constexpr int BaseValues = 5;
  constexpr size_t LongestName = 100;  // a script can give any
  constexpr float MostPotential = 30;
  NpcPropertyMgr& his = *npc.PropertyMgr;
  NpcPractice* practice = npc.get_Practice();
  auto data = make<NpcBiographyData>();
  data->id = npc.ID;
  data->seed = npc.Seed;
  data->name = firstChars(npc.GetName(), LongestName);
  data->age = npc.get_Age();
  data->sex = int(npc.get_Sex());
  data->race = npc.RaceDefName;
  data->npcrolepaint = Stage::Get().DescribePortrait(&npc);
  for (auto& story : his.BackStory)
    data->backstory.Add(story ? term(story->Name, story->GetReplaceDesc(&npc)) : nullptr);
  for (int i = 0; i < BaseValues; ++i) data->fivevalues.Add(his.BaseData->GetValue(g_emNpcBasePropertyType(i)));
  // Stands sixth, behind the five base values.
  data->fivevalues.Add(practice ? std::min(practice->get_Potential(), MostPotential) : 0);
  for (auto& trait : his.FeatureList)
    if (trait->HideInUI < 1) data->feastrlist.Add(term(trait->DisplayName, trait->Desc));
  if (GongDef* gong = practice ? practice->get_Gong() : nullptr) {
    data->gong = gong->DisplayName;
    data->level = GameDefine::GetGongStageLevelTxt(practice->get_GongStateLevel(), gong->GongKind);
    if (NpcTitle* title = npc.GetCurTitle()) data->title = title->title;
  }
  return data;
}

Ref<NpcBiographyData> lifeOf(Npc& npc, BiographyType ending) {
  // Comes first because both the stored type and the choice of event rows depend on the ending.
  if (ending == BiographyType::Ascended && npc.get_GongKind() == g_emGongKind::God) ending = BiographyType::BecameGod;
  Ref<NpcBiographyData> data = portray(npc);
  data->type = int(ending);
  const int flag = ending == BiographyType::Survived ? standing(npc) : 0;
  // With the NPC's own seed, a life that is recorded again for the same ending gets the same
  // events from the same tables, though they start from the current day.
  data->events = LifeStory::draw(ending, flag, npc.Seed, World::Instance->DayCount);
  BiographyFile::shorten(*data);
  return data;
}

}  // namespace

NpcBiographyMgr::NpcBiographyMgr() { LifeStory::InitConfig(); }

// Replaces an earlier life under the same ID. What scripts have noted of this person goes too, so
// that only one of them is written.
void NpcBiographyMgr::keep(const Ref<NpcBiographyData>& life) {
  m_npcbiographydic[life->id] = life;
  for (auto& noted : noted_) noted.remove(*life);
}

void NpcBiographyMgr::record(Npc& npc, BiographyType type) {
  if (Instance && npc.get_IsPlayerThing()) Instance->keep(lifeOf(npc, type));
}

void NpcBiographyMgr::AddNpcBiography(Npc* npc, int type) {
  const Ref<NpcBiographyData> life = lifeOf(*npc, BiographyType(type));
  if (!ScriptActs::now()) return keep(life);
  // A script can make thousands of people, or give somebody thousands of numbers, one after the other.
  const bool isOurs = npc->get_IsPlayerThing();
  // Keeps the first ID for good, even after a save. If a script changes it from 7 to 8, the life
  // under 8 counts as a stranger's, so nobody can fill the list of the player's people alone.
  if (isOurs && !numbers_.ContainsKey(npc)) numbers_[npc] = npc->ID;
  const bool isOfPeople = isOurs && numbers_.get(npc) == npc->ID;
  // They may have been noted as a stranger before, and would then stand in both lists.
  if (isOfPeople) noted_[false].remove(*life);
  noted_[isOfPeople].add(*life);
}

void NpcBiographyMgr::AddTeachNpc() {
  Ref<Npc> teacher =
      ThingMgr::Instance->NpcList.Find([](auto& npc) { return npc->HasSpecialFlag(g_emNpcSpecailFlag::TeachFlag); });
  if (!teacher) teacher = World::Instance->GetTeacher();
  if (teacher) AddNpcBiography(teacher, int(BiographyType::Teacher));
}

void NpcBiographyMgr::ReadOldAllNpcs() {
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (npc->IsGod || npc->IsCorpse) recordAgain(*npc);
}

void NpcBiographyMgr::recordAgain(Npc& npc) {
  // A life that waits already is left alone, and so is a note by a script, which keep would throw
  // out. The ending is only inferred: whoever is no god has died.
  if (npc.get_RaceType() == g_emNpcRaceType::Wisdom && !m_npcbiographydic.ContainsKey(npc.ID) &&
      !noted_[true].has(npc.ID, npc.Seed))
    record(npc, npc.IsGod ? BiographyType::Ascended : BiographyType::Died);
}

// Their part of the file may have been damaged.
void NpcBiographyMgr::recordMissing(const Dict<int, Ref<NpcBiographyData>>& known) {
  for (auto& npc : ThingMgr::Instance->NpcList) {
    const Ref<NpcBiographyData> life = known.get(npc->ID);
    // Another seed under the same ID means another person, so that life doesn't count as theirs.
    if ((npc->IsGod || npc->InTomb) && (!life || life->seed != npc->Seed)) recordAgain(*npc);
  }
}

// The player has gone back to a save in which this one still lives.
static bool isTakenBack(NpcBiographyData& life) {
  const auto ending = BiographyType(life.type);
  // Survivors and teachers are excepted, since their biographies are written while they live. An
  // ID can belong to somebody else by now, hence the seed.
  Npc* npc = ending == BiographyType::Survived || ending == BiographyType::Teacher ? nullptr : Npc::byId(life.id);
  return npc && npc->Seed == life.seed && npc->get_IsPlayerThing() && !npc->get_IsDeath() && !npc->IsGod;
}

void NpcBiographyMgr::Save(const Str& name, const Str& old, bool automatic) {
  try {
    const BiographyFile file(name);
    // If copying failed in an earlier save, bookIn_ still names the book to copy, and it takes
    // precedence over old. After a failure from A to B, a save from B to B still copies A.
    if (bookIn_.empty()) bookIn_ = old;
    if (!bookIn_.empty() && bookIn_ != name) file.replaceWith(BiographyFile(bookIn_));
    // Only cleared once the copy has succeeded; an exception skips this.
    bookIn_ = {};
    if (!file.exists()) {
      // Without a file, the dead and ascended who are still there are all that can be recovered.
      ReadOldAllNpcs();
    } else if (!automatic && !compared_) {
      // They are the lives of the main save, which an automatic one leaves as it is.
      if (auto known = file.hide(isTakenBack)) recordMissing(known);
      // Once is enough for this manager. If hide throws, the flag stays false and the next save
      // that isn't automatic tries again.
      compared_ = true;
    }
    if (m_npcbiographydic.empty() && std::ranges::all_of(noted_, &NotedLives::empty)) return;
    file.append(m_npcbiographydic.Values(), noted_);
    // Under another name the lives keep waiting and are written again later, until a save goes to
    // the name it came from.
    if (name != old) return;
    // Reached only after append has returned, so a failed write loses nothing that waits.
    m_npcbiographydic.Clear();
    noted_ = {};
  } catch (const std::exception& e) {
    const Str failure = TFMgr::Get("话外别传存储失败:{0}", {Str(e.what())});
    KLog::Err("{0}", failure);
    Stage::Get().ShowTip(failure);  // they are written with the next save, if the player stays
  }
}

Dict<int, Ref<NpcBiographyData>> NpcBiographyMgr::DoLoad(const Str& path) { return BiographyFile(path).read(); }

}  // namespace Tolvaran

#include "story/biographies/npc_biography_mgr.inc"
