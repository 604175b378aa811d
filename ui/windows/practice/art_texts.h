#pragma once
// What the windows of learning say about secret arts, nodes of a tree and skills.

namespace Tolvaran {

class Npc;
enum class g_emElementKind;
enum class g_emNpcSkillType;
class EsotericaData;
class EsotericaDef;
class NpcSkillTreeDef;

// A node as somebody sees it: one with advancement steps shows the next that is to be taken.
struct TreePlace {
  Ref<NpcSkillTreeDef> base, shown;
  int taken = 0;

  static TreePlace of(NpcSkillTreeDef* node, Npc* learner);
};

namespace ArtText {

EsotericaDef& definition(EsotericaData& art);
Str effect(EsotericaData& art, Npc* npc);
Str description(EsotericaData& art);  // with its line break, or nothing
Str category(EsotericaData& art, const char* format);
Str school(EsotericaData& art);
Str red(const Str& text);

// ours: with prices, exclusions and what stands in the way.
Str node(const TreePlace& place, Npc& npc, bool ours);
Str node(const TreePlace& place, g_emElementKind gongElement);  // for nobody in particular
Str book(EsotericaData& art, Npc& npc, bool ours);
Str learned(EsotericaData& art, Npc& npc);
Str skill(g_emNpcSkillType skill, Npc& npc, bool ours);

}  // namespace ArtText

float priceOfArt(EsotericaData& art, Npc& npc);
float priceOfNextLevel(g_emNpcSkillType skill, Npc& npc);

}  // namespace Tolvaran
