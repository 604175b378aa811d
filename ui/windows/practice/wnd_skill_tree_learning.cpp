/*
 * Decides what the chosen slot offers and spends the disciple's insight on it. The kind of object
 * in the slot's data picks the text, the conditions and the way of learning. tellOf uses canLearn
 * to grey the button, and learn asks it again before it acts, on states that UpdateDate has just
 * renewed.
 */
#include "defs/enums/enemy_type.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/lesson_ids.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/windows/practice/wnd_skill_tree.h"

namespace Tolvaran {
namespace {

// Gives null if the slot holds another kind of object, so callers can try node, book and art in
// turn and fall back on the skill number in data2.
template <class T>
T* carried(Element& item) {
  return as<T>(item.get_data().toObject());
}

g_emNpcSkillType skillOf(Element& item) { return g_emNpcSkillType(item.get_data2().to<int>()); }
EsotericaData& artIn(ItemThing& book) { return *EsotericaMgr::Instance->GetEsoterica(book.EsotericaID); }

}  // namespace

void Wnd_SkillTree::tellOf(Slot* item) {
  bool learnable = canLearn(*item);
  // Index 1 is only for people who aren't ours and can't learn this; for our own the button merely
  // turns grey.
  chart->SkillTreeInfo->m_Hide->set_selectedIndex(!_npc->get_IsRealPlayerThing() && !learnable);
  chart->SkillTreeInfo->learnButton()->set_greyed(!learnable);
  chart->showCard(item, textOf(*item));
}

Str Wnd_SkillTree::textOf(Slot& item) const {
  if (!_npc) return {};
  bool ours = _npc->get_IsRealPlayerThing();
  if (auto node = carried<NpcSkillTreeDef>(item)) return ArtText::node(TreePlace::of(node, _npc), *_npc, ours);
  if (auto book = carried<ItemThing>(item)) return ArtText::book(artIn(*book), *_npc, ours);
  if (auto art = carried<EsotericaData>(item)) return ArtText::learned(*art, *_npc);
  return ArtText::skill(skillOf(item), *_npc, ours);
}

bool Wnd_SkillTree::canLearn(Slot& item) const {
  if (LearnState(item.m_State->get_selectedIndex()) != LearnState::Learnable) return false;
  auto& practice = *_npc->get_Practice();
  // Books have conditions of their own, and the editor exception below doesn't reach them. One
  // whose name counts as learned already is refused, and so is one that costs more than TreeExp;
  // an equal price is enough.
  if (auto book = carried<ItemThing>(item))
    return _npc->get_IsRealPlayerThing() && !practice.CheckIsLearnEsotericaDisplayName(artIn(*book).Name) &&
           priceOfArt(artIn(*book), *_npc) <= practice.TreeExp;
  return (_npc->get_IsRealPlayerThing() && _npc->EnemyType != g_emEnemyType::PlayerAttacker) ||
         GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
}

void Wnd_SkillTree::learn() {
  // Renews the slot states that canLearn relies on. It may also hide the window and clear the
  // person, hence the test of _npc after it.
  UpdateDate();
  Ref item = chart->curskillbtn;
  if (!_npc || !item || !canLearn(*item)) return;
  Ref practice = _npc->get_Practice();
  const char* counter = "WorkSkill";
  if (auto node = carried<NpcSkillTreeDef>(*item)) {
    practice->LearnTreeNode(TreePlace::of(node, _npc).shown, 1, true);
    counter = "Skill";
  } else if (auto book = carried<ItemThing>(*item)) {
    practice->LearnTreeEquptNode(book);
    counter = "Equip";
  } else {
    // Learned arts never get this far, because their state is Learned and canLearn turns them
    // away; what remains is a skill.
    practice->LearnTreeSkillNode(skillOf(*item));
  }
  PlayerNews::note(g_emTreasureBookCountKind::OpenPage, 1, {"Learn", counter});
  PlayerNews::learn(LessonId::SecretArt);
  practice->RefuseTreeActive();
  UpdateDate();
}

}  // namespace Tolvaran
