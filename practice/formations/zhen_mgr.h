/*
 * Holds what formations are made of and those that stand. Definitions sit in static maps, while
 * plans and standing formations belong to the one Instance and are found by IDs that counters hand
 * out. CreateZhen makes a formation from a shape and a list of people, OnStep keeps it going, and
 * ChangeZhen and CancelZhen hand on its core or end it. The way back from a person to the
 * formation is a flag on them that carries its ID.
 */
#pragma once
// Formations: their plans, who stands in them, and those that stand now. Files: zhen_mgr.cpp (definitions, saves,
// nodes), zhen_shapes.cpp, zhen_schemes.cpp, zhen_effects.cpp, zhen_running.cpp, zhen_damage.cpp, zhen_skills.cpp,
// zhen_texts.cpp, zhen_check.cpp, zhen_debug.cpp.
#include "game/loop_manager.h"
#include "practice/formations/zhen.h"

namespace Tolvaran {

class FightSkillDef;
class DamageInfo;
namespace SaveLoad {
class SL_ZHEN;
}

// Hands out IDs by counting up. GetID raises the counter first, so a fresh one gives 1, then 2,
// and 0 stays free to mean none, which GetZhen relies on. GetV and SetV read and set the counter
// without using up an ID; set below an ID in use, it would give that one out a second time.
class IDGetter : public Object {
  GAME_CLASS(IDGetter)
 public:
  int id = 0;

  int GetID() { return ++id; }
  int GetV() const { return id; }
  void SetV(int v) { id = v; }
};

// The getters return plain pointers that don't own anything: the Refs in the maps keep the objects
// alive. Code that goes on using a formation while it's being removed needs a Ref of its own, as
// CancelZhen has.
class ZhenMgr : public LoopManager<ZhenMgr> {
  GAME_CLASS(ZhenMgr)
 public:
  using MatchType = GameDefine::ZhenNodeSlotMatchType;
  using Properties = Dict<Str, float>;
  using Conditions = List<Ref<ZhenCommonCondition>>;
  using SuitEffects = List<Ref<ZhenSuitEffect>>;
  using SuitInfos = Dict<Str, Ref<SuitInfo>>;

  static constexpr int LINK_COUNT_ADD_I = 3;
  static constexpr int LINK_COUNT_AND_VALUE = 7;
  static constexpr float sqrt3 = 1.7320508f;

  static inline Ref<ZhenMgr> Instance;
  static inline Dict<Str, Ref<ZhenSuitDef>> s_mapZhenSuit;
  static inline Dict<Str, Ref<ZhenSlotDef>> s_mapZhenSlot;
  static inline Dict<Str, Ref<ZhenNodeDef>> s_mapZhenNode;
  static inline Dict<Str, Ref<SlotPropertyDef>> s_mapSlotProperty;
  static inline Dict<Str, Ref<SlotPropertyVDef>> s_mapSlotPropertyV;
  static inline Dict<int, Ref<SlotMatchRuleDef>> s_mapSlotMatchR;
  static inline Dict<Str, Ref<SlotSuitDef>> s_mapSlotSuit;
  static inline Dict<int, Ref<NodeLevelInfoDef>> s_mapNodeLevelInfo;
  static inline Dict<Str, Ref<NodeTypeInfoDef>> s_mapNodeTypeInfo;
  static inline List<Str> s_lstBaseSlotSuit;
  static inline Dict<Str, Set<Str>> s_mapSlotA2B;  // which types a type links with by a rule
  static inline Dict<Str, Set<Str>> s_mapSlotB2A;
  // Counted on top of m_hsUnlockNode by GetActivityZhenNodeCount: 4 here and 3 unlocked names make
  // 7. One is enough for IsOnlyNodeUnlock.
  static inline int BaseUnlockCount = 0;
  static inline int AccessableNodeCount = 0;

  Ref<IDGetter> ZhenIDGetter = make<IDGetter>();
  Ref<IDGetter> ZhenShapeIDGetter = make<IDGetter>();  // of schemes, too
  Ref<IDGetter> ZhenSchemeIDGetter = make<IDGetter>();
  // A share added to a formation's stability, 0.2 for a fifth more. begin() copies it into the new
  // formation, so AddZhenStabilityAddp and ReduceZhenStabilityAddp change what later ones start
  // with and leave the standing ones alone.
  float ZhenStabilityAddp = 0;
  // begin() puts a formation in and CancelZhen takes it out. A preview from form() gets neither an
  // ID nor an entry here.
  Dict<int, Ref<Zhen>> m_mapZhen = Dict<int, Ref<Zhen>>::make();
  Dict<int, Ref<ZhenScheme>> m_mapZhenScheme = Dict<int, Ref<ZhenScheme>>::make();
  Dict<int, Ref<ZhenShape>> m_mapZhenShape = Dict<int, Ref<ZhenShape>>::make();
  // Being a set, it counts a name once, however often that is unlocked.
  Set<Str> m_hsUnlockNode = Set<Str>::make();
  // An index derived from the schemes. It's only as fresh as the last MakeCoreNpc2SchemeMap, so
  // after a change to who leads a scheme MarkZhenSchemeChange has to be called, or
  // GetSchemeIdsFromCoreNpcId answers from the old state.
  Dict<int, List<int>> mapCoreNpcId2SchemeId = Dict<int, List<int>>::make();

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  // OnStep charges a whole second's cost without looking at its dt, so with another interval the
  // members would lose their ling faster or more slowly.
  float get_LoopInterval() const override { return 1; }
  // Asks the suit map alone, which stands for all the definitions: once it's there, the others
  // count as loaded, too.
  bool get_IsLoadSetting() const override { return bool(s_mapZhenSuit); }
  void LoadSetting() override;
  void CheckSetting() override;
  void Init() override;
  void OnStep(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad2(SL_GAME* data) override;
  HIDDEN void takePlans(const SaveLoad::SL_ZHEN& saved);  // all but the formations that stand

  ZhenNodeDef* GetNodeDef(const Str& name);
  ZhenSlotDef* GetSlotDef(const Str& name);
  ZhenSuitDef* GetSuitDef(const Str& name);
  SlotSuitDef* GetSlotSuitDef(const Str& name);
  Dict<Str, Ref<SlotSuitDef>> GetAllSlotSuitDef() { return s_mapSlotSuit; }
  SlotPropertyDef* GetSlotPropertyDef(const Str& name);
  SlotPropertyVDef* GetSlotPropertyVDef(const Str& name);
  NodeLevelInfoDef* GetNodeLevelInfo(int level);
  NodeTypeInfoDef* GetNodeTypeInfo(const Str& name);

  int CreateZhenID() { return ZhenIDGetter->GetID(); }
  int CreateZhenShapeID() { return ZhenShapeIDGetter->GetID(); }
  void AddZhenStabilityAddp(float addp) { ZhenStabilityAddp += addp; }
  void ReduceZhenStabilityAddp(float addp) { ZhenStabilityAddp -= addp; }
  void FixAfterLoadZhenNpcViewOffset(Zhen* z);

  // --- Kinds of nodes that the player knows ---
  bool IsOnlyNodeUnlock() const { return BaseUnlockCount >= 1 || !m_hsUnlockNode.empty(); }
  bool IsZhenNodeActive(OrNull<ZhenNodeDef> def) const;
  void UnlockAllZhenNode();
  void UnlockZhenNode(const Str& name);
  void _UnlockZhenNode(const Str& name) { m_hsUnlockNode.Add(name); }
  void ForeachActivityZhenNode(const Fn<bool(ZhenNodeDef*)>& func);
  int GetActivityZhenNodeCount() const { return m_hsUnlockNode.Count() + BaseUnlockCount; }
  int GetAccessableZhenNodeCount() const { return AccessableNodeCount; }

  // --- Shapes (zhen_shapes.cpp) ---
  ZhenShape* GetZhenShape(int nZsID) const { return m_mapZhenShape.get(nZsID); }
  // With 0 from here, a formation's stability comes from its effects and its core alone. If those
  // give nothing either, form() refuses it.
  float GetStability(ZhenShape*) const { return 0; }
  float GetPressure(ZhenShape* shape) const { return float(shape->GetPressure()); }
  void ParseShape(OrNull<ZhenShape> zs);
  void FixShape(ZhenShape* zs);
  List<Ref<Node>> ShapeInfo2Nodes(const Str& shapeInfo) const;  // "x|y|rotation|kind|..."
  Ref<ZhenShape> ImportShape(const Str& shapeName, const Str& shapeInfo, const Str& descript);
  HIDDEN ZhenShape* systemShape(const Str& shapeInfo) const;  // under whatever name; null: nobody has brought it
  HIDDEN void nameSystemShapes();                             // in the language of today
  ZhenShape* SetShapeNode(ZhenShape* shape, const List<Ref<Node>>& nodes);
  Ref<ZhenShape> CreateShape(const Str& shapeName, bool enemy);
  void DestoryShape(int nShapeID);
  // A standing formation works on the clone that form() made of its shape, so no plan counts as in
  // use by one.
  bool IsShapeUseByZhen(int) const { return false; }
  ZhenShape* CheckEnemyShape(const Str& shapeName) const;
  void GetDiffXyFrom00(int logicy, int logicx, Out<float> posx, Out<float> posy);
  void GetDiffXyFrom00(int logicy, int logicx, float r, Out<float> posx, Out<float> posy);
  HIDDEN static Vec3 offsetOf(const Node* node);
  bool IsNear(int x1, int y1, int x2, int y2);
  // The order matters: "a-b" and "b-a" are two different keys, so a link seen from its other end
  // needs the names swapped.
  static Str ABLink2K(const Str& a, const Str& b) { return a + "-" + b; }

  // --- Schemes, and what fits together (zhen_schemes.cpp) ---
  Ref<ZhenScheme> CreateZhenScheme(int nShapeID);
  ZhenScheme* GetZhenScheme(int nID) const { return m_mapZhenScheme.get(nID); }
  void DestroyZhenScehme(int nSchemeID);
  void DestoryZhenSchemeByShapeID(int nShapeID);
  void AdjustZhenScheme(int nShapeID, const List<int>& opers);  // n: inserted before the n-th node, -n: removed
  bool IsShapeUseByZhenScheme(int nShapeID) const;
  // Rebuilds the index at once instead of noting it for later, so after several changes in a row
  // one call at the end will do.
  void MarkZhenSchemeChange() { MakeCoreNpc2SchemeMap(); }
  void MakeCoreNpc2SchemeMap();
  List<int> GetSchemeIdsFromCoreNpcId(int id) const { return mapCoreNpcId2SchemeId.get(id); }
  // placeOn asks this on two levels: first for the node's own NpcCondition, then for the Condition
  // of each suit on that node. Failing the first leaves the node empty, failing the second only
  // loses that suit.
  bool CheckCondition(Npc* npc, const Conditions& lstCondition, bool run4test, bool enemy);
  bool CheckCondition(Npc* npc, ZhenCommonCondition* cCondition);
  bool CheckCondition4UI(Npc* npc, const Conditions& lstCondition);
  SlotMatchRuleDef* FindMatchRule(const Str& A, const Str& B, Out<int> k);
  bool CheckSlotType(ZhenSlotDef* slotDefA, ZhenSlotDef* slotDefB, Out<MatchType> matchType, Out<int> specMatchId);
  bool CheckSlotType(const Str& slotName1, const Str& slotName2, Out<MatchType> matchType, Out<int> specMatchId);
  bool CheckSlotType(const Str& slotName1, const Str& slotName2);

  // --- What slots and suits give (zhen_effects.cpp) ---
  void ActiveSuitEffect(const SuitEffects& SuitEffect, int activeCount, Npc* npc);
  void DeactiveSuitEffect(const SuitEffects& SuitEffect, int activeCount, Npc* npc);
  void ActiveZhenSuitEffect(ZhenSuitEffect* suitEffect, Npc* npc);
  void DeactiveZhenSuitEffect(ZhenSuitEffect* suitEffect, Npc* npc);
  void ActiveZhenSlotSuitEffect(const List<Str>& useableSlotSuit, const Dict<Str, int>& info, Npc* npc);
  void DeactiveZhenSlotSuitEffect(const List<Str>& useableSlotSuit, const Dict<Str, int>& info, Npc* npc);
  bool CheckZhenSlotCondition(const List<Ref<ZhenSlotSuitCondition>>& Conditions, const Dict<Str, int>& info) const;
  // FillZhenData multiplies the slot values of node `idx` by this. It passes false for `getstr`
  // and doesn't read the string.
  float GetEffectValueCoeByChain(const List<int>& npcElement, ZhenShape* shape, int idx, bool getstr, Out<Str> str);
  Properties GetSuitEffectV(const SuitInfos& suitinfo, int huajieCount);
  void AddZhenProperty(const SuitEffects& SuitEffect, int activeCount, Properties suitProperty);
  Properties GetSlotSuitEffectV(ZhenShape* shape, const List<Str>& useableSlotSuit);
  void FillZhenNpcElement(List<int> npcElement, const List<Ref<Npc>>& npcs, const Set<int>& missnpcidx);
  Ref<ZhenEffectV> DicValue2ZhenEffectV(Zhen* z, const List<Properties>& dics);
  float slotp2v(const Str& p, const List<Properties>& dics);
  float GetSlotEffectV_CType1(float bv, const Str& p1, const Str& p2, const Str& p3, const Str& p4,
                              const List<Properties>& dics);

  // --- Formations that stand (zhen_running.cpp) ---
  // With `run4test` only computed, as a preview. Null if they can't form one.
  Ref<Zhen> CreateZhen(bool run4test, ZhenShape* shape, const List<Ref<Npc>>& npcs);
  // Comes after placeOn, because it reads the dicSuitInfo, nHuaJieCount and nMiss set there and
  // needs the same set of empty nodes.
  void FillZhenData(Zhen* z, ZhenShape* shape, const List<Ref<Npc>>& npcs, const Set<int>& missnpcidx);
  void _AverageLing(Zhen* z);
  bool ChangeZhen(Zhen* z, OrNull<Npc> newNpc);  // the first core takes over again after a while
  // The change itself, without noting the time. OnStep brings the first core back this way, so
  // that the return doesn't start another wait.
  bool _ChangeZhen(Zhen* z, OrNull<Npc> newNpc);
  // `broken` decides what the people are left with: whatever giveHitOfFormation does, or the
  // modifier Zhen_CancelZhenRecover after an orderly end. A second call for the same formation
  // does nothing.
  void CancelZhen(Zhen* z, bool broken);
  Zhen* GetZhen(int nZhenID) const { return m_mapZhen.get(nZhenID); }
  Zhen* GetZhen(OrNull<Npc> npc) const;
  void OnZhenNpcPosChange(Npc* npc);
  void FollowCoreNpc(Zhen* z);
  Vec3 SetAvaliablePos(Npc* npc, Vec3 pos);

  // --- Blows and losses (zhen_damage.cpp) ---
  float HitZhen(Zhen* z, float v, OrNull<DamageInfo> damageinfo, Npc* hit);  // what still reaches the one who was hit
  bool IsZhenNodeReveal(Zhen* z, Npc* npc) const;
  void ReduceStability(Zhen* z, float reduce);
  void AddStability(OrNull<Zhen> z, float add);
  void OnZhenLingAdd(Zhen* z, float add, Npc* from);
  void RevealNode(Zhen* z, OrNull<Npc> npc);
  void RevealNode(Zhen* z, float rate);
  void RevealNode_Random(OrNull<Zhen> z);
  void BrokenZhenNode(Zhen* z, Npc* npc, bool nocheck, bool nocancel);
  // Names for the two bools of BrokenZhenNode, so that a call shows which one it means: {.goesOn =
  // true} passes false for `nocheck` and true for `nocancel`.
  struct Leaving {
    bool unchecked = false;  // also who isn't counted among its people
    bool goesOn = false;     // the formation isn't broken for it
  };
  HIDDEN void BrokenZhenNode(Zhen* z, Npc* npc, Leaving how) { BrokenZhenNode(z, npc, how.unchecked, how.goesOn); }
  void CheckBrokenZhenNode(OrNull<Npc> npc);
  // Shares one check with OnNpcDeath, so a rule added to CheckBrokenZhenNode holds for both
  // events.
  void OnNpcLostAct(Npc* npc) { CheckBrokenZhenNode(npc); }
  void OnNpcDeath(Npc* npc) { CheckBrokenZhenNode(npc); }
  void BrokenNpcNode(OrNull<Npc> npc);
  void AddZhenEffect(OrNull<Zhen> z, OrNull<Npc> npc);
  void RemoveZhenEffect(OrNull<Zhen> z, OrNull<Npc> npc);
  void AddZhenVfx(Zhen* z);
  void RemoveZhenVfx(Zhen* z);

  // --- Skills of the whole formation (zhen_skills.cpp) ---
  int GetZRPoint(Zhen* z) const { return z->nRPoint; }
  // Seconds from one point to the next: 50 with a cooldown value of 0. With 30 the factor is 1 -
  // 1.56 / 4.44, about 0.65, which makes some 32 seconds.
  float GetZRAddDuration(Zhen* z) const { return z->get_EffectZrPointCDP() * 50; }
  // Whatever goes beyond the maximum is lost: 4 points and 3 more with a maximum of 5 make 5.
  void AddPoint(Zhen* z, int add) { z->nRPoint = std::min(z->nRPoint + add, z->get_MaxZRPoint()); }
  void CostZhenRPoint(Zhen* z, int nCost) { z->nRPoint -= nCost; }
  float GetZhenSkillCostLing(Zhen* z, FightSkillDef* def);
  void RecoverZhenSkillCD(OrNull<Zhen> z);
  void AddLing2Zhen(OrNull<Zhen> z, float lingadd, bool average);
  void LingqiZhuru(OrNull<Zhen> z, float lastTime);
  void JointSkill(Zhen* z, float scale);
  void JointSkillOverride(Zhen* z, float scale);
  void JointJian(Zhen* z, float scale);
  void JointJianOverride(Zhen* z, float scale);
  void BoardcastToZhenNode(OrNull<Zhen> z, const Str& info, const Str& v);

  // --- What the windows say (zhen_texts.cpp) ---
  Str GetEffectDescript(OrNull<ZhenEffectV> v, const Str& k, OrNull<SlotPropertyVDef> kv, bool skipZero);
  Str GetEffectDescript(OrNull<ZhenEffectV> v, const Str& join, bool skipZero);
  Str GetZhenPropertyDesc(Zhen* z, bool skipSpecialThree);
  Str GetZhenPropertyVToolTip(OrNull<Zhen> z, const Str& name);
  Str ZhenSuitEffectDescript(ZhenSuitEffect* e);
  // show: as a catalogue, with the members of `suitInfo` marked; else by who is there.
  Str GetZhenSuitInfoStr(const Str& suitName, SuitInfo* suitInfo, int huajieCount, bool show);
  Str GetZhenSuitInfoStr(OrNull<Zhen> z);
  void GetZhenSlotSuitInfoStr(SlotSuitDef* def, List<Str> l, bool addDisplayName, const Str& color);
  Str GetZhenSlotSuitInfoStr(ZhenShape* shape);
  Str GetSlotSuitSimpleLinkInfoWithName(SlotSuitDef* def, OrNull<ZhenShape> shape, Out<bool> allok);

  // --- For test commands and scripts (zhen_debug.cpp) ---
  void Debug_ChangeZhen(Npc* npc);
  void Debug_CancelZhen(Npc* npc);
  void Debug_CreateEnemyZhen(const Str& name, const Str& info, const List<int>& ids);
  void Debug_RevealNode(Npc* npc);
  void Debug_BrokenNode(Npc* npc);
  void Debug_ReduceSta(Npc* npc, float v);

 private:
  // All of CreateZhen's work except telling the handbook.
  Ref<Zhen> form(bool run4test, ZhenShape* shape, const List<Ref<Npc>>& npcs);
  // Pairs nodes and people by index and collects in `missing` the nodes that stay empty.
  bool placeOn(ZhenShape* shape, const List<Ref<Npc>>& npcs, bool run4test, Zhen* z, Set<int> missing);
  // Turns a computed formation into a standing one. form() calls it only when nothing can refuse
  // the formation any more, since it changes the people's flags, modifiers and jobs.
  void begin(Zhen* z, Npc* core);
  // CancelZhen calls this for each person still in place when the formation was broken, after they
  // have left it.
  void giveHitOfFormation(Npc* npc);
  List<Ref<ZhenSuitEffect>> suitEffectsOf(Zhen* z);
  void giveAgain(Zhen* z);
  List<Ref<SlotSuitDef>> slotSuitsOf(const List<Str>& useable, const Dict<Str, int>& info, bool baseFirst);
};

}  // namespace Tolvaran
