// Small rules about people: wounds by chance, sight, shared beds, stages of cultivation.
#include "assets/tf_mgr.h"
#include "core/random/weight_random.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/npc_damage_pack_unit.h"
#include "game/by_weight.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/fog_of_war.h"
#include "map/grid_mgr.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "practice/enums/body_part_kind.h"
#include "practice/enums/gong_stage_level.h"
#include "story/enums/npc_biography_kind.h"
#include "things/buildings/building_thing.h"

namespace Tolvaran {

// -- Wounds

NpcDamagePackUnit* GameDefine::RandomDamagePackFromList(const List<Ref<NpcDamagePackUnit>>& damages) {
  // A negative place means that nothing was drawn and becomes nullptr, so callers must check. The
  // pack returned still belongs to the list and must not be used after the list lets go of it.
  int drawn = placeByWeight(damages, byRate);
  return drawn < 0 ? nullptr : damages[drawn].get();
}

// Makes one draw over all the packs plus a weight of 1 for staying unhurt, so a call adds one
// wound at most. With a named pack of rate 1, a nameless one of rate 2 and happenoffset 0.5, the
// total is 3.5: a draw up to 0.5 wounds, up to 2.5 hits the nameless pack, and the rest runs off
// the end of the loop.
void GameDefine::RandomDamage(Npc* npc, const List<Ref<NpcDamagePackUnit>>& damages, float basep, const Str& from,
                              bool fight, float happenoffset, DamageInfo* info) {
  if (!npc || !npc->IsValid || npc->get_IsPuppet() || damages.empty() || basep == 0) return;
  if (GameMain::Instance && GameMain::Instance->AllGod) return;
  // Only named packs are scaled by happenoffset. Nameless ones keep their full rate, so the offset
  // shifts the odds between a wound and none.
  auto weight = [&](NpcDamagePackUnit* damage) { return damage->Rate * (damage->Name.empty() ? 1 : happenoffset); };
  float total = 1;  // the weight of going unhurt
  for (auto& damage : damages) total += weight(damage);
  float rest = World::RandomRange(0.f, total), sum = 0;
  for (auto& damage : damages) {
    sum += weight(damage);
    if (sum < rest) continue;
    // A nameless pack uses up the draw without harm, hence the return outside the condition.
    if (!damage->Name.empty()) AddDamage2Npc(npc, damage, basep, from, fight, info);
    return;
  }
}

// Picks the body part, words the cause and hands both to the body data. It tests for puppets
// itself because it can be called without RandomDamage; npc and damage must not be null.
void GameDefine::AddDamage2Npc(Npc* npc, NpcDamagePackUnit* damage, float basep, const Str& from, bool fight,
                               DamageInfo* info) {
  if (npc->get_IsPuppet()) return;
  if (npc->get_JiangHuSeed() > 0 && npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_INVISIBLE_THING)) return;
  NpcBodyData* body = npc->get_BodyData();
  // A Virtual part is found by its name, the other kinds by a random pick among parts of that
  // kind. If no part is found, the wound is dropped silently.
  NpcBodyPart* part = damage->PartKind == g_emBodyPartKind::Virtual ? body->GetPart(damage->PartName)
                                                                    : body->RandomPart(damage->PartKind);
  if (!part) return;
  Str cause = from;
  if (!from.empty() && !damage->DescTags.empty()) {
    // One tag is picked at random: with the tags "a,b" the cause reads "{from}的a" or "{from}的b".
    // Without a source the cause stays as it came, whatever the tags say.
    auto causes = splitText(damage->DescTags, ",");
    cause = formatText(TFMgr::Get("{0}的{1}"), from, causes[GMathUtl::RandomGeneral(0, int(causes.size()))]);
  }
  body->AddDamage(part, damage->Name, basep, {.fight = fight, .by = info, .from = cause});
}

// -- Sight

bool GameDefine::CanSee(Npc* who, Npc* target) {
  if (who->IsSleeping || !who->get_CanDoAction()) return false;
  // One lost eye still leaves sight; only a count above 1 blinds.
  if (who->CheckSpecialFlag(g_emNpcSpecailFlag::LostEye) > 1) return false;
  Vec3 away = target->Pos - who->Pos;
  if (Vec2{away.x, away.y}.length() > who->GetPropertySecond("VisionRadius")) return false;
  // Disciples need neither to face the target nor to have a clear line through the fog; being
  // within the radius is enough.
  if (who->get_IsDisciple()) return true;
  // Ang is in degrees. Sine goes to x and cosine to y, so 0 looks along positive y and 90 along
  // positive x.
  float angle = who->Ang * float(M_PI) / 180;
  Vec3 ahead{std::sin(angle), std::cos(angle)}, there = GridMgr::Inst->GetDir(who->Key, target->Key);
  // The cone reaches 45 degrees to either side. A target on the same cell gives no direction to
  // compare, so it counts as ahead.
  bool isAhead = there.length() < 1e-5f || ahead.dot(there) >= std::cos(float(M_PI) / 4);
  return isAhead && CanSee(who->Pos, target->Pos);
}

bool GameDefine::CanSee(Vec3 fpos, Vec3 tpos) {
  return CanSee(World::Instance->Position2GridKey(fpos), World::Instance->Position2GridKey(tpos));
}

// The viewer's own cell and those next to the target never block the view.
bool GameDefine::CanSee(int fkey, int tkey) {
  FogOfWar* fog = FogOfWar::current;
  if (!fog) return true;
  Vec3 from = GridMgr::Inst->Grid2Pos(fkey), way = GridMgr::Inst->Grid2Pos(tkey) - from;
  // Stops 1.5 short of the target. At distance 5 the samples run from 1 to 3.5 in half steps;
  // below 2.5 there are none and the target is seen. That also covers a target on the viewer's own
  // cell, where the direction would mean nothing.
  float reach = way.length() - 1.5f;
  Vec3 along = way.normalized();
  for (float at = 1; at <= reach; at += 0.5f) {
    Vec3 place = from + along * at;
    const int cell = GridMgr::Inst->P2Key(int(std::lround(place.x)), int(std::lround(place.y)));
    if (cell < 0 || fog->blocks(cell)) return false;  // a script may have put somebody beyond the map
  }
  return true;
}

// -- Beds and rooms

static List<Str> bonds(Npc* npc, Npc* other) { return npc->get_RelationData()->GetRelationShip(other); }

// Returns 1 if no owner of the other sex stands in the way, 2 for a spouse, 3 for a lover and 0
// for a refusal. The first owner of the other sex settles it; those after are not looked at.
int GameDefine::CanShareThisBed(BuildingThing* bed, Npc* npc) {
  for (auto& owner : bed->Owners) {
    if (owner == npc || owner->get_Sex() == npc->get_Sex()) continue;
    List<Str> between = bonds(npc, owner);
    return between.Contains("Spouse") ? 2 : between.Contains("Lover") ? 3 : 0;
  }
  return 1;
}

// Goes on after the first objection, so the callback hears of each one. The same owner can be
// reported twice: with 1 for not being a disciple and with 2 for a missing or too weak relation.
bool GameDefine::CanShareThisRoom(AreaRoom* room, Npc* npc, const Fn<void(int, Npc*)>& cannotShare) {
  constexpr float Close = 75;
  if (npc->Rank != g_emNpcRank::Disciple && RuntimeVar::get_Var()->WorkerDiscipleRoomNeed < 1) return true;
  bool can = true;
  auto object = [&](int reason, Npc* owner) {
    can = false;
    if (cannotShare) cannotShare(reason, owner);
  };
  for (Ref owner : room->m_lisOwner) {  // who hears of it may change the list
    if (owner == npc) continue;
    List<Str> between = bonds(npc, owner);
    if (between.Contains("Spouse") || between.Contains("Lover")) continue;
    if (owner->Rank != g_emNpcRank::Disciple) object(1, owner);
    // The relation is read from the side of npc, not of the owner. A value of exactly 75 is
    // enough.
    NpcRelationData* relation = npc->get_RelationData()->GetRelationData(owner);
    if (!relation || relation->get_Value() < Close) object(2, owner);
  }
  return can;
}

// -- Cultivation and sects

g_emGongStageLevel GameDefine::GetGongStageLevel(int level) {
  using enum g_emGongStageLevel;
  // Gives Qi up to 3, Dan1 for 4 to 6, Dan2 for 7 to 9 and God from 10 on. None and God2 never
  // come out of it.
  return level >= 10 ? God : level >= 7 ? Dan2 : level >= 4 ? Dan1 : Qi;
}

// The way back from a stage to a level. The formula counts on the stages from Qi to God being
// numbered 1 to 4: Dan1 as 2 gives a lowest level of 4, the start of its band in
// GetGongStageLevel.
int GameDefine::RandomGLevelFromGongLevel(g_emGongStageLevel level, RandomType t) {
  if (level == g_emGongStageLevel::None) return 0;
  if (level == g_emGongStageLevel::God2) return 12;
  int lowest = int(level) * 3 - 2;
  return World::RandomRange(lowest, lowest + 3, t);
}

// Column 2 of the row holds the level. A powerlevel of 25 is clamped to 20, whose row says 12, and
// the result is God.
g_emGongStageLevel GameDefine::PowerLevel2MaxGongLevel(int powerlevel) {
  return GetGongStageLevel(mapPowerLevel2Data[std::clamp(powerlevel, 0, mapPowerLevel2Data.Count() - 1)][2]);
}

// A text that parses as a number is taken as it is; anything else is read as the name of a
// property. Only the second case touches npc.
float GameDefine::GetValueFromSting(const Str& txt, Npc* npc) {
  auto number = parseValue<float>(txt);
  return number ? *number : npc->GetProperty(txt);
}

float GameDefine::GetScaledZhuJiCost() { return (1 + RuntimeVar::get_Var()->ZhuJiValueAddP) * PRACTICE_ZHUJI_COST; }

// Rounds down first and applies the minimum last: at a scale of 0.5 a size of 18 gives 9, while 14
// gives 7 and is lifted to a minimum of 9.
static int scaledSize(int size, int least) {
  return std::max(int(std::floor(RuntimeVar::get_Var()->SchoolNpcScale * size)), least);
}
int GameDefine::GetSchoolMaxNpc(g_emSchoolLevel level) { return scaledSize(SchoolMaxNpc[int(level)], 9); }
int GameDefine::GetSchoolMaxDNpc(g_emSchoolLevel level) { return scaledSize(SchoolMaxDNpc[int(level)], 8); }

// A kind without a case drops out of the switch and gets 0.
float GameDefine::GetNpcBiographyRate(NpcBiographyKind type) {
  using enum NpcBiographyKind;
  switch (type) {
    case Start:
    case MajorEvnt: return 1;
    case End: return 0.01f;
    case KeyEvet1:
    case KeyEvet2:
    case KeyEvet3:
    case KeyEvet4: return 0.05f;
  }
  return 0;
}

}  // namespace Tolvaran
