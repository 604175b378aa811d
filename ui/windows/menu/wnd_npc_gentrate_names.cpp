// Disciples whom a name makes: the same name always gives the same person.
#include "ui/windows/menu/wnd_npc_gentrate.h"

#include "assets/tf_mgr.h"
#include "core/text/name_hash.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/old_data.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/backstory_ids.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "ui/windows/menu/wnd_input_npc.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

static int seedOf(const Str& family, const Str& given, g_emNpcSex sex, const Str& nickname = {}) {
  // Every part of this text shapes the person. Another order or an added part would make known
  // names give different people.
  const int seed = nameHash(family + given + nickname + Value(sex).toText());
  return seed != 0 ? seed : 1;  // 0 would mean any
}

void Wnd_NpcGentrate::makeNovices() {
  // Each row holds the sex, the family name and the given name, in this order.
  for (int i = 0; auto& novice : GameDefine::NewbeeNpcs) {
    auto sex = g_emNpcSex(toValue<int>(novice[0]));
    regenerate(i, [&] {
      Mechine->RandomNpc(i, true, sex, seedOf(novice[1], novice[2], sex), i == 0, novice[1], novice[2], true);
    });
    // Generating the lead sets the number of people by itself, so the size of the table has to be
    // enforced after it, and before the next pass needs a slot that may not exist yet.
    if (i++ == 0) ClearNpcSolt(GameDefine::NewbeeNpcs.Count());
  }
}

void Wnd_NpcGentrate::makeReborn(const OLDDATA& old) {
  for (int i = 0; auto& former : old.Npcs) {
    // The family name is kept and the given name drawn anew. As the given name goes into the seed,
    // the person depends on this draw.
    Str given = NpcMgr::Instance->GetRandomSuffixName("Human", former->sex);
    regenerate(i, [&] {
      Mechine->RandomNpc(i, true, former->sex, seedOf(former->pname, given, former->sex), i == 0, former->pname, given,
                         false, i == 0);
    });
    Npc& npc = *Mechine->npcs[i];
    npc.get_RelationData()->AddOrEditorNameCacheData(former->sex, "Reincarnation", former->pname, former->sname);
    // This text also marks the person as reborn for SetName, which refuses to rename anyone who
    // has one.
    npc.SpecailDesc = TFMgr::Get("{0}{1}的转世", {former->pname, former->sname});
    // The stories repeat when there are more people than stories: with 3 of them, i = 3 would get
    // the first again.
    int story = BackstoryId::OfFormerLives[i % std::size(BackstoryId::OfFormerLives)];
    npc.PropertyMgr->EffectStory(NpcMgr::Instance->GetStory(story));
    if (i++ == 0) ClearNpcSolt(old.Npcs.Count());
  }
}

// For the one who is shown
bool Wnd_NpcGentrate::acceptsName(const Str& family, const Str& given, bool renaming) const {
  // The selected person is left out, so keeping one's own name is allowed. A name is taken only if
  // both parts match, and that message goes before the one about forbidden words.
  bool taken = false;
  for (int i = 0; auto& other : Mechine->npcs)
    taken |= i++ != selected() && other->PropertyMgr->PrefixName == family && other->PropertyMgr->SuffixName == given;
  if (!taken && !GameUlt::WordCheck(family + given)) return true;
  if (renaming)
    Prompt::tip(TFMgr::Get(taken ? "这个姓名已经存在了" : "文中含有敏感词汇，请斟酌后重书"));
  else
    Prompt::tell(TFMgr::Get(taken ? "这个姓名已经存在了" : "文中含有敏感词汇，请斟酌后重书。"));
  return false;
}

void Wnd_NpcGentrate::makeFromName() {
  if (!mayChangePeople("新人模式下不能改变角色，请直接进入游戏。")) return;
  Wnd_InputNpc::get_Instance()->Show([this](Str family, Str given, Str nickname, g_emNpcSex sex, Str race) {
    if (!acceptsName(family, given)) return;
    // The index is read when the answer comes, so the person selected at that moment is replaced.
    int index = selected();
    regenerate(index, [&] {
      Mechine->RandomNpc(index, true, sex, seedOf(family, given, sex, nickname), index == 0, family, given, true,
                         /*NoG3=*/false, race);
    });
    // RandomNpc knows the nickname only through the seed, so it has to be set on the finished
    // person.
    Mechine->npcs[index]->set_Nick(nickname);
    select(index);
  });
}

void Wnd_NpcGentrate::SetName() {
  Ref<Npc> npc = Mechine->npcs[selected()];
  if (npc->ComeNpc || !npc->SpecailDesc.empty()) return Prompt::tip(TFMgr::Get("轮回者不能改变姓名。"));
  // Renaming draws no new seed: the person stays as generated, even if the new name would have
  // made someone else.
  auto rename = [=, this](Str family, Str given, Str, g_emNpcSex, Str) {
    if (!acceptsName(family, given, /*renaming=*/true)) return;
    npc->PropertyMgr->ChangeName(family, given);
    npc->SetName({});
    select(selected());
  };
  Wnd_InputNpc::get_Instance()->InputName(rename, npc->PropertyMgr->PrefixName, npc->PropertyMgr->SuffixName);
}

}  // namespace Tolvaran
