// Made-up arts and skills are many and much alike: what they share becomes the keys of nested tables.
#include "fight/fight_skill_def.h"
#include "practice/esoterica_mgr.h"
#include "save/records/sl_esoterical.h"
#include "save/records/sl_skill.h"

namespace Tolvaran::SaveLoad {

namespace {

// Both take the packed field first, so that one list of pairs in copy serves for either direction.
constexpr auto pack = [](auto& packed, auto& whole) { packed = whole; };
constexpr auto unpack = [](auto& packed, auto& whole) { whole = packed; };

// LvL is stored in the entry and is a key as well; both come from the same field, and Unzip sets
// it from the key last.
void copy(EsoOtherData& p, EsotericaData& art, auto how) {
  how(p.N, art.Name), how(p.D, art.DisplayName), how(p.E, art.Exp), how(p.T, art.TID);
  how(p.S, art.SValue), how(p.V, art.Value), how(p.L, art.LvL), how(p.P, art.NpcExp);
}

// A field that is neither listed here nor among the keys in Zip and UnZip is lost when skills are
// packed.
void copy(FsOther& p, FightSkillDef& skill, auto how) {
  how(p.N, skill.Name), how(p.D, skill.DisplayName), how(p.H, skill.HeadMsg), how(p.T, skill.Tip);
  how(p.De, skill.Desc), how(p.Ic, skill.Icon), how(p.Cn, skill.ClassName), how(p.I, skill.IsTemplate);
  how(p.F, skill.FixedDamage), how(p.No, skill.NormalAtk), how(p.L, skill.LingCost), how(p.CD, skill.CD);
  how(p.C, skill.CanInterrupt), how(p.Cc, skill.CanBreakCast);
  how(p.St, skill.SingTime), how(p.Ct, skill.CastTime), how(p.Ce, skill.CastEndTime);
  how(p.Sc, skill.SelectCount), how(p.Sr, skill.SelectRadius), how(p.Sf, skill.SelectFight);
  how(p.Ar, skill.AttackRange), how(p.R, skill.Radius);
  how(p.ME, skill.MissileEffect), how(p.HE, skill.HitEffect), how(p.BE, skill.BombEffect);
  how(p.V, skill.Value), how(p.V2, skill.Value2), how(p.S, skill.SValue), how(p.S2, skill.SValue2);
  how(p.E, skill.Effect), how(p.M, skill.Missile);
}

// Calls use(entry, keys ...) for each entry of the lists at the bottom.
template <class T>
void forEachEntry(const List<Ref<T>>& entries, auto use, const auto&... keys) {
  for (auto& entry : entries)
    if (entry) use(*entry, keys...);
}
// Each level puts its key behind those gathered so far, until the overload for lists ends the
// descent. So use gets the keys from the outermost table to the innermost: {1: {0: [a]}} leads to
// use(a, 1, 0).
template <class K, class V>
void forEachEntry(const Dict<K, V>& table, auto use, const auto&... keys) {
  for (auto& [key, inner] : table) forEachEntry(inner, use, keys..., key);
}

Str orNone(const Str& text) { return text.empty() ? Str() : text; }

}  // namespace

// Moves the arts into nested tables and lets go of Data, so that only one form remains. The order
// of the subscripts is a contract with Unzip, whose parameters take the keys in the same order.
// Arts with equal keys share a list at the bottom.
void SL_ESOTERICAL::Zip() {
  if (!Data) return;
  zipData = new SL_EsoDatasZip;
  for (auto& art : Data) {
    Ref entry = new EsoOtherData;
    copy(*entry, *art, pack);
    auto& ofLevel = zipData->ks2data[art->Version][art->Learned][art->IsSys][art->LvL][int(art->GLevel)];
    ofLevel[int(art->Element)][int(art->Type)][art->Difficulty][art->ValueDesc].Add(entry);
  }
  Data = nullptr;
}

// Does nothing if arts are already there or none were packed. They come back grouped by their
// keys, so their order may differ from the one before Zip.
void SL_ESOTERICAL::Unzip() {
  if (!Data.empty() || !zipData) return;
  Data = List<Ref<EsotericaData>>::make();
  forEachEntry(zipData->ks2data, [&](EsoOtherData& entry, int version, int learned, int system, int level, int stage,
                                     int element, int type, int difficulty, const Str& value) {
    Ref art = new EsotericaData;
    copy(entry, *art, unpack);
    art->Version = version;
    // The switches were stored as number keys, and only 1 counts as true.
    art->Learned = learned == 1;
    art->IsSys = system == 1;
    art->LvL = level;
    art->GLevel = g_emGongStageLevel(stage);
    art->Element = g_emElementKind(element);
    art->Type = g_emEsotericaType(type);
    art->Difficulty = difficulty;
    art->ValueDesc = orNone(value);
    Data.Add(art);
  });
  zipData = nullptr;
}

void SL_SKILL::Zip() {
  if (!SkillDefs) return;
  zipData = new SL_FightSkillZip;
  for (auto& [name, skill] : SkillDefs) {
    Ref entry = new FsOther;
    copy(*entry, *skill, pack);
    // ShowInUI is limited to 0 or 1 to serve as a key: a 5 comes back as 1, and a -1 as 0.
    auto& ofTarget =
        zipData->ks2data[std::clamp(skill->ShowInUI, 0, 1)][int(skill->TargetCamp)][int(skill->TargetType)];
    auto& ofKind = ofTarget[int(skill->Shape)][int(skill->Element)][int(skill->Kind)];
    ofKind[skill->Parent][skill->SingAni][skill->CastAni][skill->SelectType].Add(entry);
  }
  SkillDefs = nullptr;
}

void SL_SKILL::UnZip() {
  if (!SkillDefs.empty() || !zipData) return;
  SkillDefs = Dict<Str, Ref<FightSkillDef>>::make();
  // These parameters have to follow the order of the subscripts in Zip. Several neighbours are
  // plain numbers, so the compiler would not notice two that were swapped.
  forEachEntry(zipData->ks2data, [&](FsOther& entry, int shown, int camp, int target, int shape, int element, int kind,
                                     const Str& parent, const Str& sing, const Str& cast, const Str& selection) {
    Ref skill = new FightSkillDef;
    copy(entry, *skill, unpack);
    skill->ShowInUI = shown;
    skill->TargetCamp = g_emFightSkillTargetTeam(camp);
    skill->TargetType = g_emThingType(target);
    skill->Shape = g_emSkillShape(shape);
    skill->Element = g_emElementKind(element);
    skill->Kind = g_emFightSkillKind(kind);
    skill->Parent = orNone(parent);
    skill->SingAni = orNone(sing);
    skill->CastAni = orNone(cast);
    skill->SelectType = orNone(selection);
    // The names of the table are not packed, so each skill returns under its own Name; of two with
    // the same Name only the last would stay.
    SkillDefs[skill->Name] = skill;
  });
  zipData = nullptr;
}

}  // namespace Tolvaran::SaveLoad
