// What an effect changes, and takes back when it leaves. Counts below 0 take back.
#include "assets/tf_mgr.h"
#include "core/script/piles.h"
#include "core/state/puts_back.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "mods/mod_faults.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/property_mgr.h"
#include "practice/body_practice.h"
#include "practice/gods/god_guard_def.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_mgr.h"

namespace Tolvaran {

// --- Body ---

static int baldHair(NpcPropertyMgr* mgr) {
  // Race decides as well as sex: whoever isn't human gets 0, so changeHair takes 0 as the bald
  // number for animals and the like.
  if (mgr->Race != "Human") return 0;
  return mgr->Sex == g_emNpcSex::Female ? 6 : 8;
}

// How many kinds of hair there are to draw from.
static int hairCount(NpcPropertyMgr* mgr) {
  if (mgr->Sex != g_emNpcSex::Male) return 6;
  return mgr->Race == "Human" ? 11 : 5;
}

// Size and clothes
void ModifierBase::changeShape(int sign, bool clothes) {
  // Both signs pass the same test, so Scale must not cross 0 between entering and leaving, or what
  // was added would stay. ModScale itself is added whole: a Scale of 0.5 makes nobody half as big.
  if (Scale <= 0) return;
  Npc* npc = owner();
  npc->ScaleAdd += float(sign) * def->ModScale;
  // Size goes for every race, but the other model is for humans only. With clothes false only the
  // size changes.
  if (!clothes || def->NpcModPath.empty() || Mgr->Race != "Human") return;
  sign > 0 ? npc->AddNpcModPath(def->NpcModPath) : npc->RemoveNpcModPath(def->NpcModPath);
}

void ModifierBase::changeHair() {
  Npc* npc = owner();
  const int bald = baldHair(Mgr);
  // Growing needs a bald head, and falling out needs one that isn't. In the other two cases
  // nothing is touched, OldHair included.
  if (def->Hair == 0 || (def->Hair == 1) != (npc->HairID == bald)) return;
  OldHair = npc->HairID;
  npc->HairID = def->Hair == 1 ? World::RandomRange(1, hairCount(Mgr)) : bald;
  if (npc->view) npc->view->UpdateModel();
}

// Below 0: the latest heal.
void ModifierBase::addWounds(int count) {
  // Nothing in the definition means no list either, so lisDamages stays null for modifiers without
  // wounds.
  if (!def->Damages) return;
  if (!lisDamages) lisDamages = List<int>::make();
  for (; count > 0; --count)
    for (auto& d : def->Damages)
      if (auto wound = Mgr->BodyData->AddDamage(d->Part, d->Damage, Scale * d->Value, false)) lisDamages.Add(wound->ID);
  // Only wounds whose IDs were noted here are healed, those from elsewhere stay. The loop also
  // ends when the list runs out, so a count that is too large does no harm.
  for (; count < 0 && !lisDamages.empty(); ++count) {
    Mgr->BodyData->RemoveDamage(lisDamages.last());
    lisDamages.RemoveAt(lisDamages.Count() - 1);
  }
}

// --- Abilities ---

// What the person's own sums hold of it
void ModifierBase::changeSums(int times) {
  // The parts take the same signed count, so changeSums(-3) undoes changeSums(3). Skill experience
  // isn't among them: only enterSkills gives it. Jobs aren't counted by stacks: BanJob hears only
  // whether to ban or to lift the ban.
  changeBaseFive(times);
  changeProperties(times);
  changeSkills(0, times);
  if (Scale > 0)
    for (auto job : def->BanJobs) Mgr->BanJob(job, times > 0);
}

// The place in the text picks the property. With "2,0,-1", a Scale of 0.5 and 3 times the factor
// is 1.5, so the first gets 3, the second 0 and the third -1.5. Version picks the sum that it goes
// to, and so must be the same when it is taken back.
void ModifierBase::changeBaseFive(int times) {
  int kind = 0;
  if (def->BaseFive.empty()) return;
  for (auto text : splitText(def->BaseFive, ",")) {
    const float v = toValue<float>(text) * (Scale * float(times));
    auto t = g_emNpcBasePropertyType(kind++);
    if (Version == FIVE_ADDBASE_V)
      Mgr->BaseData->AddBaseAddion(t, v);
    else
      Mgr->BaseData->AddAddion(t, v, 0, Version == 0);
  }
}

// A negative count turns all four amounts round, so taking back needs no code of its own. It
// relies on Scale and the definition being what they were when it was given.
void ModifierBase::changeProperties(int times) {
  const float factor = Scale * float(times);
  for (auto& p : def->Properties)
    Mgr->ModifierProperty(p->Name, factor * p->AddV, factor * p->AddP, factor * p->BAddV, factor * p->BAddP);
}

static const char* sign(float v) { return v >= 0 ? "+" : ""; }

// Gives the skills of the first stack. Its levels are rounded by levelsOf just as changeSkills
// rounds them for a step from 0 to 1, so the two can be mixed. makedesc only decides whether the
// lines are written, not what is given.
void ModifierBase::enterSkills(bool makedesc) {
  auto tell = [&](const char* form, float v, ModifierSkillData* skill) {
    if (!makedesc) return;
    Str name = GameDefine::GetSkillName(skill->Name, owner()->get_IsDisciple(), owner()->get_GongKind());
    ModifierDesc = ModifierDesc.str() + formatText(TFMgr::Get(form), sign(v), v, name);
  };
  auto& skills = *Mgr->SkillData;
  for (auto& skill : def->Skills) {
    if (skill->Level != 0) {
      int levels = levelsOf(skill->Level, 1);
      skills.AddSkillLevelAddion(skill->Name, levels);
      tell("{0}{1:F0}  {2}等级\n", levels, skill);
    }
    if (skill->Exp != 0) {
      // Experience is given as it stands in the definition, without Scale.
      skills.AddSkillExp(skill->Name, skill->Exp);
      tell("{0}{1}  {2}经验\n", skill->Exp, skill);
    }
    if (skill->LevelOver != 0) {
      int levels = levelsOf(skill->LevelOver, 1);
      skills.AddSkillLevelOverAddion(skill->Name, levels);
      tell("{0}{1:F0}  {2}等级(提高上限)\n", levels, skill);
    }
  }
}

// Levels are whole, and a stack may give half a one: what all of them give together is rounded, so that nothing stays.
int ModifierBase::levelsOf(float each, int stacks) const { return GameUlt::Float2Int(Scale * each * float(stacks)); }

// Takes the difference of two rounded totals instead of rounding the step. With Level 0.5 and
// Scale 1, going from 1 stack to 2 gives whatever is lacking to the 1 level due for both, and
// going from 2 to 0 takes back exactly that 1, however a half is rounded.
void ModifierBase::changeSkills(int before, int now) {
  const auto levels = [&](float each) { return levelsOf(each, now) - levelsOf(each, before); };
  for (auto& skill : def->Skills) {
    Mgr->SkillData->AddSkillLevelAddion(skill->Name, levels(skill->Level));
    if (skill->LevelOver != 0) Mgr->SkillData->AddSkillLevelOverAddion(skill->Name, levels(skill->LevelOver));
  }
}

// --- What it teaches ---

void ModifierBase::addToDesc(bool makedesc, const Str& line) {
  if (makedesc) ModifierDesc = ModifierDesc.str() + line.str();
}

void ModifierBase::unlock(bool makedesc) {
  Npc* npc = owner();
  PracticeMgr& defs = *PracticeMgr::Instance;
  const auto tell = [&](const Str& line) { addToDesc(makedesc, line); };
  // The god's practice is looked up only if there is something for it, and null skips this part.
  // It doesn't depend on Scale, unlike the teaching below.
  if (GodPractice* god = def->UnLockGodGuards || def->UnLockGodCityBuildings ? GodPractice::of(npc) : nullptr) {
    for (auto& kind : def->UnLockGodGuards)
      if (Str name = god->UnLockGodGuard(kind, false, {}, true); !name.empty())
        tell(TFMgr::Get("获得神国护法：[color=#{2}][{0}·{1}][/color]\n",
                        {defs.GetGodGuardDef(kind)->DisplayName, name, defs.GetGodGuardDef(kind)->color()}));
    for (auto& name : def->UnLockGodCityBuildings)
      if (god->UnLockBuilding(name))
        tell(TFMgr::Get("解锁神国建筑:[{0}]\n", {defs.GetGodCityBuildingDef(name)->DisplayName}));
  }
  // A modifier turned round takes the knowledge away on entering instead of giving it.
  Scale > 0 ? teach(makedesc) : lockAgain();
}

// Null unless the modifier teaches something that this body can learn.
static BodyPractice* temperedBody(const ModifierDef& def, Npc* npc) {
  if (!def.QuenchingMethods && !def.UnLockAttitude) return nullptr;
  return npc->get_GongKind() == g_emGongKind::Body ? npc->get_Practice()->BodyPracticeData.get() : nullptr;
}

void ModifierBase::teach(bool makedesc) {
  Npc* npc = owner();
  PracticeMgr& defs = *PracticeMgr::Instance;
  const auto tell = [&](const Str& line) { addToDesc(makedesc, line); };
  // A name without a definition is passed over before AddMagic sees it. A line is written only if
  // AddMagic says yes, so what brings nothing new to the person isn't announced.
  for (auto& name : def->UnLockMagic)
    if (MagicDef* magic = defs.GetMagicDef(name); magic && npc->get_Practice()->AddMagic(name))
      tell(TFMgr::Get("解锁神通:[{0}]\n", {magic->DisplayName}));
  BodyPractice* body = temperedBody(*def, npc);
  // Spells are for anybody, so they come before this return. What follows needs a body practice.
  if (!body) return;
  for (auto& name : def->QuenchingMethods)
    if (body->AddQuenchingMethod(name))
      tell(TFMgr::Get("解锁淬体之法:[{0}]\n", {defs.GetBodyQuenchingMethodDef(name)->DisplayName}));
  for (auto& name : def->UnLockAttitude)
    if (body->UnLockAttitude(name))
      tell(TFMgr::Get("解锁战斗姿态:[{0}]\n", {defs.GetBodyAttitudeDef(name)->DisplayName}));
}

// A god's guardians and buildings stay.
void ModifierBase::lockAgain() {
  Npc* npc = owner();
  for (auto& name : def->UnLockMagic) npc->get_Practice()->RemoveMagic(name);
  BodyPractice* body = temperedBody(*def, npc);
  if (!body) return;
  for (auto& name : def->QuenchingMethods) body->RemoveQuenchingMethod(name);
  for (auto& name : def->UnLockAttitude) body->RemoveAttitude(name);
}

// --- Moods, and other effects ---

// Below 0: the oldest pass.
void ModifierBase::addMoods(int count) {
  if (!def->Moods) return;
  // The IDs are kept because several moods can have the same name, and only those from this
  // modifier may be taken back.
  if (!lisMoods) lisMoods = List<int>::make();
  for (int i = 0; i < count; ++i)
    for (auto& name : def->Moods)
      if (auto mood = owner()->AddMood(name, "")) lisMoods.Add(mood->ID);
  for (; count < 0 && !lisMoods.empty(); ++count) {
    Mgr->MoodData->RemoveMood(lisMoods[0]);
    lisMoods.RemoveAt(0);
  }
}

// One that came round to itself would change the person again and again until the stack is full, and for good. And if
// each brings two more, now or once it has ended, there are soon too many for the game.
void ModifierBase::bringOthers() {
  constexpr int Most = 1000;  // brought to one person: he may have any number of others
  // The chain of modifiers that are bringing others at this moment, the outermost first.
  // AddModifier below can lead back into this method, so the chain has to outlive a single call.
  // AtEnd shortens it again on every way out.
  static std::vector<const ModifierBase*> bringing;
  static int unkept = 0;  // which nobody has, though their effects stay
  if (bringing.empty()) unkept = 0;
  bringing.push_back(this);
  const AtEnd end([] { bringing.pop_back(); });
  lisModifier = List<int>::make();
  // IsAdditional is set only after AddModifier has returned, so those still entering are missed by
  // the first count. The length of the chain makes up for them.
  const auto countBrought = [&] {  // with those that are still being given
    const auto isBrought = [](auto& other) { return other->IsAdditional; };
    return std::ranges::count_if(Mgr->m_lisModifiers, isBrought) + unkept + int(bringing.size());
  };
  // Works on a copy, since a ring takes its name out of the definition's own list during the loop.
  for (auto& name : def->Modifiers.copy()) {
    // If A brings B and B brings A, the chain is A, B when B looks for A, and A is found. The same
    // modifier on another person is no ring, hence the comparison of Mgr.
    const auto bringsThis = [&](auto* other) { return other->Mgr == Mgr && other->def->Name == name; };
    const bool isRing = std::ranges::any_of(bringing, bringsThis);
    if (isRing || countBrought() > Most) {
      const std::string why = isRing ? "which brings it" : formatText("beyond {0} brought to one person", Most);
      ModFaults::tellOf(def->FromMod, formatText("{0} brings {1}, {2}: left out", def->Name, name, why), "Modifiers",
                        def->Name);
      // A ring is cut in the definition itself, so it isn't met again. A name beyond the limit
      // stays there, for it may well fit the next person.
      if (isRing) def->Modifiers.Remove(name);
    } else if (Ref more = ModifierMgr::Instance->NewModifier(name)) {
      // changeBaseFive goes by Version, so those brought along must count in the same way as this
      // one.
      more->Version = Version;
      ScriptPiles::putBack(more, ScriptPiles::of(this));  // or a script would be stopped halfway
      more = Mgr->AddModifier(more, Scale);
      more->IsAdditional = true;
      lisModifier.Add(more->ID);
      if (more->ID == 0) ++unkept;
    }
  }
}

// --- Flags, map and world ---

void ModifierBase::changeFlags(int times) {
  // Flags are counted whole: of Scale only the sign matters. With -0.5 and 2 times, the flag goes
  // down by 2.
  for (auto flag : def->SpecialFlags) owner()->AddSpecialFlag(flag, Scale > 0 ? times : -times);
  changeWorld(times);
}

void ModifierBase::changeWorld(int times) {
  changeWorldFlags(times);
  changeMapProperties(times);
}

void ModifierBase::changeWorldFlags(int times) {
  for (auto flag : def->WorldFlags) World::Instance->AddFlag(flag, Scale > 0 ? times : -times);
}

void ModifierBase::changeMapProperties(int times) {
  // Here the size of Scale counts too: a Value of 10 with Scale 0.5 and 2 times adds 10.
  for (auto& p : def->MapProperties) owner()->get_map()->AddMapProperty(p->Name, Scale * p->Value * float(times));
}

void ModifierBase::shareWithMap(int sign) {
  if (!def) return;
  // All stacks go at once, so Stack must still have its full number when this is taken back.
  changeMapProperties(sign * Stack);
  Map& map = *World::Instance->map;
  // The list noted on this modifier goes before the definition's, which may be another by now, so
  // that the same names are taken as were given.
  const auto& shared = lisGloble ? lisGloble : def->GlobleModifiers;
  for (auto& name : shared) sign > 0 ? (void)++map.GlobleModofier[name] : map.RemoveGlobleModifier(name);
  if (sign > 0 && !shared.empty())
    for (auto& npc : map.Things->GetPlayerActiveNpcs().copy()) map.ApplyGlobleModifier(npc);
}

bool ModifierBase::isShared() const {
  // World flags count here although giveToMap and takeFromMap leave them alone. takeFromWorld and
  // backInWorld see to them.
  return def && !(def->MapProperties.empty() && def->GlobleModifiers.empty() && def->WorldFlags.empty());
}

void ModifierBase::takeFromWorld() {
  // The exchange makes a second call do nothing. Without it the shares would be subtracted twice.
  if (std::exchange(isSilent_, true)) return;
  takeFromMap();
  if (def && !onSpecialMap()) changeWorldFlags(-Stack);  // those of a journey are the sect's, where he still has it
}

void ModifierBase::backInWorld() {
  // Gives back only what takeFromWorld took, so calling it for somebody who never lost it changes
  // nothing.
  if (!std::exchange(isSilent_, false)) return;
  giveToMap();
  if (def && !onSpecialMap()) changeWorldFlags(Stack);
}

// --- Looks ---

static Str boneOf(const EffectBind& effect) { return effect.Bip.empty() ? Str("Root") : effect.Bip; }

static Value valueOf(const MaterialData& material) {
  // Both showing and clearing get their value here, so the picture is asked to restore exactly
  // what it was given.
  return material.Color.empty() ? Value(material.Value) : Value(GameUlt::HtmlString2Color(material.Color));
}

void ModifierBase::showView() {
  // clearView does nothing unless this is set. The view is used without a test, so it must exist
  // before this is called.
  ApplyView = true;
  NpcPicture* view = owner()->view;
  for (auto& m : def->MaterialDatas) view->ChangeMaterial(m->Name, valueOf(*m));
  for (auto& effect : def->EffectBind) view->BindMod(effect->Path, boneOf(*effect));
}

void ModifierBase::clearView() {
  // There may be no definition, no owner or no finished picture, and then there is nothing to
  // restore.
  if (!ApplyView || !def || !owner() || !owner()->get_ViewRealdy()) return;
  NpcPicture* view = owner()->view;
  for (auto& m : def->MaterialDatas) view->RestoreMaterial(m->Name, valueOf(*m));
  for (auto& effect : def->EffectBind) view->RemoveBindObj(effect->Path, boneOf(*effect));
}

}  // namespace Tolvaran
