#pragma once

namespace Tolvaran {

class EsotericaData;
class FightSkillDef;
class ItemThing;
class ModifierBase;
class Npc;
class RGongInfo;
class Thing;

// An NPC with all that it needs in another world.
class SL_NpcPack : public Object {
  GAME_CLASS(SL_NpcPack, RECORD)
 public:
  Ref<Npc> npc;
  List<Ref<ModifierBase>> Modifiers = List<Ref<ModifierBase>>::make();
  List<Ref<ItemThing>> Items = List<Ref<ItemThing>>::make();  // empty on the way home from a fight
  List<Ref<EsotericaData>> Esotericas = List<Ref<EsotericaData>>::make();
  List<Ref<FightSkillDef>> Skills = List<Ref<FightSkillDef>>::make();
  Ref<RGongInfo> rGong;  // of adventures
  Str rGongName;
  Ref<Thing> jgThing;  // what it was before it took human shape
};

Ref<SL_NpcPack> npcPackIn(const Str& text);    // an error if it holds nobody: scripts can have written it
Ref<SL_NpcPack> readNpcPack(const Str& text);  // to be laid over the person at home: no class begins

}  // namespace Tolvaran
