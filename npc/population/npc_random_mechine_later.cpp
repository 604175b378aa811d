// Operations that are declared and not built yet.
#include "npc/population/npc_random_mechine.h"

namespace Tolvaran {

// Both parameters are unnamed and the body is empty, so a new object starts with npcs as a
// default-constructed List, whatever count is passed.
NpcRandomMechine::NpcRandomMechine(int, bool) {}
// The first argument tells the two overloads apart: an int selects this one, which needs an
// object, and a Str selects the static one below. Both hand LATER the same text, so that text
// alone doesn't say which of them was called.
Npc* NpcRandomMechine::RandomNpc(int, bool, g_emNpcSex, int, bool, Str, Str, bool, bool, Str, int, int, bool) {
  return LATER("random npc");
}
void NpcRandomMechine::AddNpcSlot() { LATER("add npc slot"); }
void NpcRandomMechine::RemoveNpcSlot() { LATER("remove npc slot"); }
void NpcRandomMechine::PutDownAllNpc() { LATER("put down all npc"); }
void NpcRandomMechine::MakeRelation(int, const List<Ref<Npc>>&, bool) { LATER("make relation"); }
// What LATER gives is returned as a bool here and as a pointer, a List or a Dict by its
// neighbours, so it has to convert to each of those types. The void functions call it as a plain
// statement.
bool NpcRandomMechine::CheckFeatureRelation(Npc*, const Str&) { return LATER("check feature relation"); }
Npc* NpcRandomMechine::RandomNpc(const Str&, g_emNpcSex, int, std::optional<AgeRange>, const Str&, const Str&, bool,
                                 int, ReincarnateData*, int) {
  return LATER("random npc");
}
List<Ref<Npc>> NpcRandomMechine::RandomBestNpcs(const Str&, int, int, float, int) { return LATER("random best npcs"); }
Npc* NpcRandomMechine::MakeReincarnateNpc(int) { return LATER("make reincarnate npc"); }
Npc* NpcRandomMechine::RandomNpcA2H(const Str&, float, g_emNpcSex, int, const Str&, const Str&) {
  return LATER("random npc a2 h");
}
void NpcRandomMechine::RandomParent(Npc*) { LATER("random parent"); }
NpcRandomMechine::Skills NpcRandomMechine::_PremakeSkill(Npc*) { return LATER("premake skill"); }
NpcRandomMechine::SkillCounts NpcRandomMechine::_RandomSkillLoveAdd(NpcSkillData*, const Skills&) {
  return LATER("random skill love add");
}
void NpcRandomMechine::_AddSkillLevelByLove(NpcSkillData*, const Skills&, const SkillCounts&) {
  LATER("add skill level by love");
}
void NpcRandomMechine::_AddFiveBaseRandomly(Npc*, bool) { LATER("add five base randomly"); }
void NpcRandomMechine::_PresetFiveBase(Npc*, int) { LATER("preset five base"); }
void NpcRandomMechine::_AddSkillRandomly(Npc*, RaceDef*, const Skills&, const SkillCounts&, int) {
  LATER("add skill randomly");
}
void NpcRandomMechine::MakeA2HNpcFiveBase(Npc*, Npc*) { LATER("make a2 h npc five base"); }
void NpcRandomMechine::MakeA2HNpcSkill(Npc*, int) { LATER("make a2 h npc skill"); }

}  // namespace Tolvaran
