/*
 * Composes the marked-up texts about secret arts, tree nodes and skills, and reckons what they
 * cost in insight. TreePlace::of first finds how far somebody has come with a node, and the node
 * texts split its steps there. The small helpers return an empty text when they have nothing to
 * tell, so that headings and colour tags vanish with it.
 */
#include "ui/windows/practice/art_texts.h"

#include "defs/enums/element_kind.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/npc_skill_tree.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {
namespace {

NpcSkillTreeDef* nodeNamed(const Str& name) { return PracticeMgr::Instance->SkillTree->GetDef(name); }

// Null for a missing node as well as for one without an art; the callers then leave it out.
EsotericaData* artOf(NpcSkillTreeDef* node) {
  return node && !node->Esoterica.empty() ? EsotericaMgr::Instance->GetSysEsoterica(node->Esoterica, true) : nullptr;
}

g_emElementKind elementOf(Npc& npc) { return npc.get_Practice()->gongElement(); }

int difficultyOfNextLevel(g_emNpcSkillType skill, Npc& npc) {
  // Whole division, so the difficulty rises by one every five levels: level 4 gives 1, level 5
  // gives 2 and level 12 gives 3.
  return npc.PropertyMgr->SkillData->GetSkillLevel(skill) / 5 + 1;
}

Str nameOf(EsotericaData& art) {
  // The name in the definition goes first; the art's own serves only where that is empty.
  auto& name = ArtText::definition(art).DisplayName;
  return name.empty() ? art.DisplayName : name;
}

Str namesOfArts(const List<Str>& ids) {
  Str names = "";
  for (auto& id : ids)
    if (auto other = EsotericaMgr::Instance->GetEsotericaTemplate(id)) names += other->DisplayName + " ";
  return names;
}

Str headed(const char* heading, const Str& text) { return text.empty() ? Str("") : tr(heading) + text; }

Str exclusions(EsotericaData& art, const List<Str>& nodes = {}) {
  Str names = "";
  for (auto& name : nodes)
    if (auto other = nodeNamed(name)) names += other->DisplayName + " ";
  names += namesOfArts(ArtText::definition(art).Mutex);
  // The line break is added only to names that exist, since otherwise headed would take the text
  // for filled and print a bare heading.
  return headed("\n[color=#9e6404]不能共存：[/color]", names.empty() ? names : Str(names + "\n"));
}

// The numbered advancement steps from `first` up to, but without, `last`.
Str steps(const TreePlace& place, Npc* npc, int first, int last = INT_MAX) {
  auto layers = place.base->get_FixLayer();
  Str text = "";
  // Step 0 is the base node and step i is layers[i - 1], so three layers make the steps 0 to 3,
  // printed as 1 to 4. A step without an art is skipped, but the later ones keep their numbers.
  for (int i = first; !layers.empty() && i <= layers.Count() && i < last; ++i)
    if (auto art = artOf(i ? nodeNamed(layers[i - 1]) : place.base.get()))
      text += formatText("\n[size=16]{3}.[{0}]\n{1}{2}[/size]\n", nameOf(*art), ArtText::description(*art),
                         ArtText::effect(*art, npc), GameUlt::Num2BigString(i + 1));
  return text;
}

Str daoLine(EsotericaData& art, g_emElementKind element) {
  return tr("提高道行: {0}\n", art.GetRealDifficultyDesc(element));
}

Str daoBelow(EsotericaData& art, g_emElementKind element) {
  return tr("\n提高道行: {0}", art.GetRealDifficultyDesc(element));
}

}  // namespace

TreePlace TreePlace::of(NpcSkillTreeDef* node, Npc* learner) {
  TreePlace place{node, node};
  auto layers = node->get_FixLayer();
  auto knows = [&](const Str& name) { return learner && learner->get_Practice()->IsLearnedTreeUnit(name); };
  // Without layers, or with the base not yet learned, the node itself is shown and nothing counts
  // as taken.
  if (layers.empty() || !knows(node->Name)) return place;
  // Counts the base and then the layers learned without a gap. With three layers, of which the
  // first is known, taken becomes 2 and layers[1] is shown, the next to learn. With all known it
  // becomes 4, and the minimum below keeps to the last layer.
  for (place.taken = 1; place.taken <= layers.Count() && knows(layers[place.taken - 1]);) ++place.taken;
  place.shown = nodeNamed(layers[std::min(place.taken, layers.Count()) - 1]);
  return place;
}

float priceOfArt(EsotericaData& art, Npc& npc) {
  return npc.get_Practice()->GetTreeExpNeed(art.GetRealDifficulty(elementOf(npc)), art.GetYinyang());
}

float priceOfNextLevel(g_emNpcSkillType skill, Npc& npc) {
  // A love of 1 or 2 lowers the price: what would cost 1000 costs 710 or 330. Other values pay in
  // full.
  int love = npc.PropertyMgr->SkillData->GetSkillLove(skill);
  return npc.get_Practice()->GetTreeExpNeed(difficultyOfNextLevel(skill, npc)) * (love == 1   ? 0.71f
                                                                                  : love == 2 ? 0.33f
                                                                                              : 1);
}

namespace ArtText {

// The template is dereferenced unchecked, so the art's TID must name one that exists.
EsotericaDef& definition(EsotericaData& art) { return *EsotericaMgr::Instance->GetEsotericaTemplate(art.TID); }

Str effect(EsotericaData& art, Npc* npc) {
  Str text = effectOfArt(definition(art), &art, npc);
  return text.empty() ? Str("") : GameDefine::GetFixedStory(static_cast<Npc*>(nullptr), text);
}

Str description(EsotericaData& art) {
  Str text = definition(art).get_Desc();
  return text.empty() ? Str("") : Str(text + "\n");
}

Str category(EsotericaData& art, const char* format) {
  Str kind = GameDefine::GetEsotericaTypeStr(definition(art).Type);
  return kind.empty() ? Str("") : tr(format, TFMgr::Get(kind));
}

Str school(EsotericaData& art) {
  return formatText("[color=#009900]{0}[/color]\n", art.IsSys ? tr("[玄门秘籍]") : tr("[旁门心得]"));
}

Str red(const Str& text) { return text.empty() ? Str("") : Str("[color=#ff0000]" + text + "[/color]"); }

Str node(const TreePlace& place, Npc& npc, bool ours) {
  auto art = artOf(place.shown);
  if (!art) return {};
  auto& practice = *npc.get_Practice();
  bool known = practice.IsLearnedTreeUnit(place.shown->Name);
  Str text = formatText("[{0}]\n", nameOf(*art)), kind = category(*art, "分类:{0}");
  // For ours the plain heading is replaced: a learned node gets its mark, another one its price.
  // The arguments of the second pattern are in another order, with the price as {0}.
  if (ours) {
    text = known ? tr("[{0}][color=#66FF00](已参悟)[/color]\n{1}", nameOf(*art), kind)
                 : tr("[{1}]\n{2}\n需要参悟值：{0:F0}", practice.GetTreeExpNeed(place.shown.get()), nameOf(*art), kind);
    text += daoBelow(*art, elementOf(npc)) + exclusions(*art, place.shown->MutexUnit);
  }
  text += "\n" + description(*art) + effect(*art, &npc) + "\n";
  if (!known) text += (ours ? red(practice.GetTreeUnitCanLearnString(place.shown->Name)) : Str("")) + "\n";
  // Both lists are cut at place.taken, so no step appears twice. With taken at 2 and three layers,
  // 1 and 2 stand under the first heading, 3 and 4 under the second.
  return text +
         headed("\n[align=center][color=#FFFF66]----已参悟----[/color][/align]", steps(place, &npc, 0, place.taken)) +
         headed("\n[align=center][color=#CCCCCC]----未参悟----[/color][/align]", steps(place, &npc, place.taken));
}

Str node(const TreePlace& place, g_emElementKind gongElement) {
  auto art = artOf(place.shown);
  if (!art) return {};
  // With nobody to ask there is no price and no state of learning, and the steps stand under one
  // heading.
  return formatText("[{0}]\n{1}", nameOf(*art), category(*art, "分类:{0}")) + daoBelow(*art, gongElement) +
         exclusions(*art, place.shown->MutexUnit) + "\n" + description(*art) + effect(*art, nullptr) + "\n" +
         headed("\n[align=center][color=#9e6404]----功法进阶----[/color][/align]", steps(place, nullptr, 0));
}

Str book(EsotericaData& art, Npc& npc, bool ours) {
  Str text = daoLine(art, elementOf(npc)) + school(art) + tr("秘籍内容:\n");
  if (ours) {
    text += category(art, "分类:{0}\n") +
            formatText("\n<font color=#CCFF66>{0}</font>\n{1}", effect(art, &npc), description(art));
    // Wraps what was built so far from the inside out: the price goes before it, the required
    // stage before that and the name on top, while the exclusions follow at the end.
    text = formatText("[{0}]\n\n", art.DisplayName) +
           tr("所需境界：{0}\n{1}", GameDefine::GetGongStageLevelTxt(art.GLevel),
              tr("参悟值：{0:F0}\n{1}", priceOfArt(art, npc), text)) +
           exclusions(art);
  }
  // What stands in the way is told for others' books too; red leaves nothing when there is no
  // obstacle.
  return text + "\n" + red(npc.get_Practice()->GetCheckCanLearnEsotericString(art.Name, nullptr, true));
}

Str learned(EsotericaData& art, Npc& npc) {
  Str conditions = headed("\n[color=#9e6404]前置条件：[/color]", namesOfArts(definition(art).PreNeed)) +
                   withoutLastBreak(exclusions(art));
  return formatText("[{0}]({1})\n\n", art.DisplayName, tr("[color=#66FF00]已参悟[/color]")) +
         category(art, "分类:{0}\n") + daoLine(art, elementOf(npc)) + school(art) +
         tr("{2}\n\n所需境界:{3}{4}\n<font color=#CCFF66>{0}</font>\n{1}", effect(art, &npc), description(art), Str(""),
            GameDefine::GetGongStageLevelTxt(art.GLevel), conditions);
}

Str skill(g_emNpcSkillType skill, Npc& npc, bool ours) {
  auto& skills = *npc.PropertyMgr->SkillData;
  Str text = GameDefine::GetSkillDesc(skill, &npc);
  // At the highest level there is no next price to tell, so the description stands alone, as it
  // does for people who aren't ours.
  if (!ours || skills.GetSkillLevel(skill) >= skills.GetSkillMaxLevel(skill)) return text;
  float price = priceOfNextLevel(skill, npc), insight = npc.get_Practice()->TreeExp;
  Str next = tr("下一级参悟值：{0:F0}/{1:F0}", price, insight);
  // Red when the insight falls short or the skill is banned. A price of 300 with an insight of
  // exactly 300 stays plain.
  return (price > insight || skills.IsBanSkill(skill) ? red(next) : next) + "\n" +
         tr("提高道行: {0}\n", difficultyOfNextLevel(skill, npc)) + text;
}

}  // namespace ArtText
}  // namespace Tolvaran
