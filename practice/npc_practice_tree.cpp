// The tree of a gong: which of its nodes an NPC can learn, and why not.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/npc_skill_tree.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/modifiers/modifier_def.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"

namespace Tolvaran {

namespace {

NpcSkillTreeDef* node(const Str& name) { return PracticeMgr::Instance->SkillTree->GetDef(name); }
EsotericaData* art(const Str& id) { return EsotericaMgr::Instance->GetSysEsoterica(id, true); }
EsotericaDef* templateOf(EsotericaData* art) { return EsotericaMgr::Instance->GetEsotericaTemplate(art->TID); }
// Goes up by one every five levels: 0 to 4 give 1, 5 to 9 give 2, and 19 gives 4.
int difficulty(int skillLevel) { return (skillLevel + 5) / 5; }

}  // namespace

// Calls report for each base property that is too low and says whether there was one.
// CheckTreeUnitCanLearn() needs only the answer, while GetTreeUnitCanLearnString() turns the
// reports into text.
template <class F>
bool NpcPractice::lacksBase(NpcSkillTreeDef* def, F report) {
  bool lacks = false;
  if (def->FiveBase.empty()) return false;
  auto needs = def->GetFiveBaseNeed();
  for (int i = 0; i < needs.Count(); ++i) {
    // The place in the list of needs is also the number of the property, so the list has to follow
    // the order of g_emNpcBasePropertyType.
    float has = me->PropertyMgr->BaseData->GetValue(g_emNpcBasePropertyType(i));
    if (has >= float(needs[i])) continue;
    lacks = true;
    report(i, has, needs[i]);
  }
  return lacks;
}

// Returns 1 if the node can be learned, 0 if it is learned already or not installed, and a
// negative code for the first test that fails. Some codes are shared: -9 stands for the dead and
// for low base properties, -11 for an unusable node and for too little DaoHang. Callers test for 1
// or more.
int NpcPractice::CheckTreeUnitCanLearn(const Str& name, bool add) {
  if (me->get_IsDeath() || me->IsCorpse) return -9;
  if (IsLearnedTreeUnit(name)) return 0;
  NpcSkillTreeDef* def = node(name);
  if (!def || def->Esoterica.empty()) return -11;
  auto level = get_GongStateLevel();
  if (level < def->Level) return -1;
  // With add set, the price in insight isn't asked for. GetRandomTreeLearnAble() uses this to hand
  // out nodes for nothing.
  if (!add && TreeExp < GetTreeExpNeed(def)) return -8;
  // A lower gold level is the better one, and 0 in the node asks for nothing. A node that wants 3
  // refuses somebody with 5.
  if (def->GoldLevel != 0 && GetGoldLevel() > def->GoldLevel) return -6;
  if (me->get_MaxLing() < def->LingMax) return -5;
  if (GodCount < def->GodCount) return -7;
  if (DaoHang < def->DaoHang) return -11;
  EsotericaData* it = art(def->Esoterica);
  if (level < it->GLevel) return -1;
  for (auto& other : templateOf(it)->PreNeed)
    if (!CheckIsLearnedEsoteric(other)) return -12;
  for (auto& other : templateOf(it)->Mutex)
    if (CheckIsLearnedEsoteric(other)) return -13;
  if (lacksBase(def, [](int, float, int) {})) return -9;
  for (auto& other : def->MutexUnit)
    if (IsLearnedTreeUnit(other)) return -2;
  for (auto& other : def->PreUnit)
    if (!IsLearnedTreeUnit(other)) return -3;
  for (auto& skill : def->Skills)
    if (skill->Level > float(me->PropertyMgr->SkillData->GetSkillLevel(skill->Name))) return -4;
  return def->IsInstalled() ? 1 : 0;
}

// Goes through the requirements without stopping at the first gap, so a player sees the shortfalls
// together. The name must belong to a known node. An empty text means only that no gap was found;
// whether the node is learned or installed isn't told.
Str NpcPractice::GetTreeUnitCanLearnString(const Str& name) {
  if (me->get_IsDeath() || me->IsCorpse) return TFMgr::Get("角色已死亡");
  NpcSkillTreeDef* def = node(name);
  std::string text;
  // The format is looked up in TFMgr before its places are filled, so these texts serve as keys
  // and must match the translations exactly.
  auto line = [&](const char* format, auto... args) { text += formatText(TFMgr::Get(format), args...); };
  for (auto& other : def->MutexUnit)
    if (IsLearnedTreeUnit(other)) line("\n不能共存：{0}", node(other)->DisplayName);
  lacksBase(def, [&](int i, float has, int need) {
    text += formatText("\n{0}：{1:F0}/{2:F0}", GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i)), has, need);
  });
  if (def->GoldLevel != 0 && GetGoldLevel() > def->GoldLevel)
    line("\n金丹品级不够：{0}品", GameUlt::Num2Chinese(def->GoldLevel));
  if (float most = me->get_MaxLing(); most < def->LingMax) line("\n灵气最大值不够：{0:F0}/{1:F0}", most, def->LingMax);
  if (GodCount < def->GodCount) line("\n天劫洗礼次数不够：{0:N0}/{1:N0}", GodCount, def->GodCount);
  if (float price = GetTreeExpNeed(def); TreeExp < price) line("\n参悟不足：{0:F0}/{1:F0}", TreeExp, price);
  if (def->DaoHang != 0 && DaoHang < def->DaoHang) line("\n道行不够：{0}", def->DaoHang);
  auto needed = def->Level;
  if (!def->Esoterica.empty()) {
    EsotericaData* it = art(def->Esoterica);
    auto shown = [](const Str& id) { return templateOf(art(id))->DisplayName; };
    for (auto& other : templateOf(it)->PreNeed)
      if (!CheckIsLearnedEsoteric(other)) line("\n前置条件：{0}", shown(other));
    for (auto& other : templateOf(it)->Mutex)
      if (CheckIsLearnedEsoteric(other)) line("\n不能共存：{0}", shown(other));
    // Node and esoterica may each ask for a stage. Taking the higher one gives a single line about
    // it, where CheckTreeUnitCanLearn() tests them apart.
    needed = std::max(needed, it->GLevel);
  }
  if (get_GongStateLevel() < needed) line("\n境界不够：{0}", GameDefine::GetGongStageLevelTxt(needed));
  for (auto& other : def->PreUnit)
    if (!IsLearnedTreeUnit(other)) line("\n前置条件：{0}", node(other)->DisplayName);
  for (auto& skill : def->Skills) {
    int has = me->PropertyMgr->SkillData->GetSkillLevel(skill->Name);
    if (skill->Level > float(has))
      line("\n{0}等级：{1}/{2:F0}", GameDefine::GetSkillName(skill->Name, me->get_IsDisciple(), me->get_GongKind()),
           has, skill->Level);
  }
  return text;
}

// --- Crafts that are paid with insight, too ---

void NpcPractice::LearnTreeSkillNode(g_emNpcSkillType skill, float expfix) {
  NpcSkillData* skills = me->PropertyMgr->SkillData;
  // Read before the level goes up, so both price and DaoHang follow the level being left: going
  // from 4 to 5 counts as difficulty 1.
  int dif = difficulty(skills->GetSkillLevel(skill)), love = skills->GetSkillLove(skill);
  // Love for a craft makes it cheaper: a price of 100 becomes 71 at love 1 and 33 at love 2. An
  // expfix of 0, as RandomTree() passes, makes it free, though DaoHang still rises.
  float share = love == 1 ? 0.71f : love == 2 ? 0.33f : 1;
  AddTreeExp(-(GetTreeExpNeed(dif) * share * expfix));
  AddDaoHang(dif);
  skills->AddSkillBaseLevel(skill, 1);
  if (me->get_IsDisciple() && realPlayers())
    AchievementMgr::check(g_emAchievementCountKind::DSkillLevel, float(skills->GetSkillLevel(skill)),
                          enumOf<g_emNpcSkillType>()->nameOf(int(skill)));
  me->raise(g_emEvent::NpcPropertyChange);
}

// --- Is there anything to spend insight on? ---

bool NpcPractice::CheckTreeActive() {
  // One affordable thing is enough, so the first find ends the search. Crafts and books come
  // before the test of _Gong because they can be learned without one; the tree comes last, since
  // it belongs to the gong.
  auto kind = me->get_GongKind();
  if (me->get_IsDeath() || me->IsCorpse || !realPlayers() || kind == g_emGongKind::God || kind == g_emGongKind::Body)
    return false;
  NpcSkillData* skills = me->PropertyMgr->SkillData;
  for (auto skill : AddSkills) {
    int level = skills->GetSkillLevel(skill);
    // Crafts count up to level 19, if below the person's own maximum and affordable at the
    // difficulty of the present level.
    if (level <= 19 && level < skills->GetSkillMaxLevel(skill) && GetTreeExpNeed(difficulty(level)) <= TreeExp)
      return true;
  }
  // Both ends of the range are only markers, so the loop runs strictly between them.
  for (int slot = int(g_emEquipType::_ToolBegin) + 1; slot < int(g_emEquipType::_ToolEnd); ++slot) {
    ItemThing* book = me->Equip->GetEquip(g_emEquipType(slot));
    if (!book || !book->get_IsEsoterica()) continue;
    EsotericaData* it = art(book->EsotericaID);
    int dif = it->GetRealDifficulty(gongElement());
    // The book's difficulty must still fit under the limit for arts from elsewhere: with 8 of 10
    // used, 2 fits and 3 doesn't.
    if (dif + OtherDaoHang <= GetMaxOtherDaohang() && GetTreeExpNeed(dif) <= TreeExp &&
        get_GongStateLevel() >= it->GLevel)
      return true;
  }
  if (!_Gong) return false;
  for (auto& name : PracticeMgr::Instance->SkillTree->GetGongTree(_Gong->Name))
    if (CheckTreeUnitCanLearn(name) >= 1) return true;
  return false;
}

void NpcPractice::RefuseTreeActive() {
  const bool active = CheckTreeActive();
  // The new answer is stored and the old one compared with it, so the event is raised only when
  // the answer changes.
  if (std::exchange(TreeActived, active) != active) me->raise(g_emEvent::EsotericaChanged);
}

// --- Those who come with knowledge ---

Str NpcPractice::GetRandomTreeLearnAble(Str gongname, bool NoUpLevel) {
  if (gongname.empty() && _Gong) gongname = _Gong->Name;
  auto tree = PracticeMgr::Instance->SkillTree->GetGongTree(gongname);
  int count = tree.Count();
  // The draw gives a place from 0 to count - 1, and an empty tree skips it. From place 3 of 5 the
  // loop goes 3, 4, 0, 1, 2, so it tries each node once and finds one if there is one.
  int start = count ? World::RandomRange(1, count + 1) - 1 : 0;
  for (int i = 0; i < count; ++i) {
    const Str& name = tree[(start + i) % count];
    if (NoUpLevel && node(name)->Level == g_emGongStageLevel::None) continue;
    if (CheckTreeUnitCanLearn(name, true) >= 1) return name;
  }
  return {};
}

void NpcPractice::RandomTree(bool skill, Str gongname, bool NoUpLevel) {
  auto level = get_GongStateLevel();
  if (skill && level > g_emGongStageLevel::None) {
    auto range = GameDefine::StageLevel2RandomSkillPoint[int(level)];
    for (int i = World::RandomRange(range[0], range[1]); i > 0; --i)
      LearnTreeSkillNode(UpdateSill[World::RandomRange(0, 6)], 0);
  }
  // Decided from the name as it was passed in; the next line fills in an empty one.
  bool own = gongname.empty() || (_Gong && gongname == _Gong->Name);
  if (gongname.empty() && _Gong) gongname = _Gong->Name;
  int fitting = 0;
  for (auto& name : PracticeMgr::Instance->SkillTree->GetGongTree(gongname)) {
    NpcSkillTreeDef* def = node(name);
    if (!def->Esoterica.empty() && art(def->Esoterica)->GLevel <= level) ++fitting;
  }
  // With 6 fitting nodes the number is drawn from 2 up to 7 and cut to a whole one. It is an upper
  // bound, as the loop ends early when nothing more can be learned.
  for (int i = int(World::RandomRange(float(fitting) / 3, float(fitting + 1))); i > 0; --i) {
    // Asked anew each time, because a node just learned may open some nodes and shut others.
    Str name = GetRandomTreeLearnAble(gongname, NoUpLevel);
    if (name.empty()) break;
    if (own) {
      LearnTreeNode(node(name), 0, true);
    } else {
      // In a tree that isn't their own, people receive only the art behind the node, not the node
      // itself.
      LearnEsotericaEx(node(name)->Esoterica, 0, false);
    }
  }
  float age = me->get_Age(), most = me->get_MaxAge();
  // Somebody about to die of age nearly always gets more time. At age 99 with a maximum of 99.5,
  // adding 1.5 makes the maximum 101, two years ahead.
  if (age >= most - 1 && World::RandomRate(0.99f)) me->AddMaxAge(age + 2 - most);
}

}  // namespace Tolvaran
