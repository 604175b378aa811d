/*
 * Declares the manager that holds the definitions of gongs, talismans, magic, body cultivation and
 * gods, looks names up in them and draws from them at random. The definition tables are static and
 * readable without an instance; the magic scripts, the tables of words and the save record belong
 * to the instance. The private load functions fill the tables, and the getters and draws read them
 * afterwards, so loading has to come first. Luck comes from World's random streams or, for some
 * draws, from a seed that the caller hands in.
 */
#pragma once
// All definitions of cultivation. They outlive a game. Files: practice_mgr.cpp, practice_mgr_spells.cpp,
// practice_mgr_magic.cpp, practice_mgr_bodies.cpp, practice_mgr_gods.cpp.
#include "core/random/math_util.h"
#include "game/i_manager_module.h"
#include "npc/npc_skill_tree.h"
#include "practice/body_defs.h"
#include "practice/formula_defs.h"
#include "practice/gong_def.h"
#include "practice/magic_base.h"

namespace Tolvaran {

class GodCityBuildingDef;
class GodGuardDef;
class GodWishDef;
class RandomGongMgr;
class ThingDef;
class KTabObject;
namespace SaveLoad {
class SL_Taught;
}  // namespace SaveLoad

class PracticeMgr : public IManagerModule {
  GAME_CLASS(PracticeMgr)
 public:
  // Free functions such as drawLabels reach the manager through this pointer, so it has to be set
  // before tempering is drawn.
  static inline Ref<PracticeMgr> Instance;

  static inline Dict<Str, Ref<SpellDef>> s_mapSpellDefs;
  static inline Dict<Str, Ref<MagicDef>> m_mapMagicDefs;
  static inline Dict<Str, Ref<GongDef>> m_mapGongDefs;
  static inline Dict<Str, Ref<GodCityBuildingDef>> s_mapGodCityBuildingDefs;
  static inline Dict<Str, Ref<BodyQuenchingLabelDef>> s_mapBodyQuenchingLabelDefs;
  static inline Dict<Str, Ref<BPLabelCacheDef>> s_mapBPLabelCacheDefs;
  static inline Dict<Str, Ref<BPSuperPartDef>> s_mapBPSuperPartDefs;
  static inline Dict<Str, Ref<BPQuenchingMethodDef>> s_maBPQuenchingMethodDefs;
  static inline Dict<Str, Ref<BPAttitudeDef>> sMapBPAttitudeDefs;
  static inline Dict<Str, Ref<GodGuardDef>> sMapGodGuardDefs;
  // Keyed by the ID of the row. Rows with ID 0 are not stored, which lets 0 stand for no wish.
  static inline Dict<int, Ref<GodWishDef>> sGodWishs;
  // Sum of Rate over the wishes outside the core; the next field holds the same for the core.
  // RandomGodWish draws up to these sums, so whoever changes a Rate or the table has to add them
  // up again, as loadGods does.
  static inline float GodWishNormalTolRate = 0;
  static inline float GodWishCoreTolRate = 0;
  static inline Dict<Str, Ref<DanFormulaDef>> sDanFormulaDefs;
  static inline Dict<Str, Ref<FabaoFormulaDef>> sFabaoFormulaDefs;
  static inline List<Str> illhanditem;  // spells for the handbook

  // Keyed by ClassName, not by the name of the magic, so magics of one class share one script
  // object. GetMagicClass fills an entry when it is first asked for.
  Dict<Str, Ref<MagicBase>> MagicClasses = Dict<Str, Ref<MagicBase>>::make();
  Ref<RandomGongMgr> RGongMgr;
  Ref<NpcSkillTree> SkillTree;
  // The index is the grade of the paper, 0 to 2. RandomSpellItem cuts a higher level down to the
  // last entry, so a longer list also widens the levels it accepts.
  List<Str> ItemSpellNames{"Item_Spell", "Item_SpellLv2", "Item_SpellLv3"};

  PracticeMgr();
  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override;
  void Destroy() override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;
  void OnBeginRun() override;

  // --- Gongs and formulas ---
  GongDef* GetGongDef(const Str& name);  // never null
  DanFormulaDef* GetDanFormulaDef(const Str& name);
  FabaoFormulaDef* GetFabaoFormulaDef(const Str& name);
  // True for each name that the table lacks, so a misspelled name counts as a gong of chance too.
  bool IsRandomGong(const Str& name) const { return !m_mapGongDefs.ContainsKey(name); }
  List<Str> GetAllGongName() const { return m_mapGongDefs.Keys(); }
  List<Str> GetAllCanRandomGongName(g_emGongKind gkind) const;
  Str RandomGong(g_emGongKind kind);
  Str RandomUnLockGong();
  void UnLockAllDan(Npc* npc);
  void UnLockAllFabao(Npc* npc);
  void InitAllIllustratedHand();
  Dict<Str, Ref<SpellDef>> get_m_mapSpellDefs() const { return s_mapSpellDefs; }
  Dict<Str, Ref<DanFormulaDef>> get_DanFormulaDefs() const { return sDanFormulaDefs; }
  Dict<Str, Ref<FabaoFormulaDef>> get_FabaoFormulaDefs() const { return sFabaoFormulaDefs; }

  // --- Talismans (practice_mgr_spells.cpp) ---
  SpellDef* GetSpellDef(const Str& name);  // never null
  Str RandomSpellName();
  ThingDef* GetSpellDefByLevel(int level);
  Str GetSpellIconByLevel(int level);
  HIDDEN static float strengthOnPaper(int rate);  // of what is painted without a fault
  // A talisman of a named spell; without a name one full of imagination, from the seed p.
  ItemThing* RandomSpellItem(const Str& otname = {}, const Str& name = {}, float p = 1, float fixp = -1, int level = -1,
                             bool notemp = false, int rate = 0);

  // --- Magic (practice_mgr_magic.cpp) ---
  MagicDef* GetMagicDef(const Str& name);
  void UnLockAllMagic(Npc* npc);
  MagicBase* GetMagicClass(const Str& name);
  // Builds a new object at each call and leaves MagicClasses alone. Take this one if the script
  // must not share its state, GetMagicClass if it may.
  Ref<MagicBase> NewMagicClass(const Str& name);
  void AddMagicMood(MagicDef* magic, Npc* target, OrNull<Npc> caster);
  void AddMagicLookMood(const Str& magicname, OrNull<Npc> npc, Npc* looker, OrNull<Npc> caster);

  // --- Body cultivation (practice_mgr_bodies.cpp) ---
  BodyQuenchingLabelDef* GetBodyQuenchingLabelDef(const Str& name);
  BPLabelCacheDef* GetBPLabelCacheDef(const Str& name);
  BPQuenchingMethodDef* GetBodyQuenchingMethodDef(const Str& name);
  BPSuperPartDef* GetBPSuperPartDef(const Str& name);
  BPAttitudeDef* GetBodyAttitudeDef(const Str& name);
  // Gives at most count names, fewer if fewer fit, and prefers parts made for the given body.
  List<Str> GetRandomSuperPart(g_emSuperPartEquptKind kind, int count, const Str& body);
  Str GetSuperPartName(const Str& name);  // as players read it
  // What tempering brings. The first of a list is the plain quality, null if there is none.
  Ref<BPDrawnLabel> GetRandomBodyQuenchingLabelByCache(Npc* npc, const Str& partname, const Str& cachename,
                                                       const Str& item, GMathUtl::RandomType t = {});
  Ref<BPDrawnLabel> GetRandomBodyQuenchingLabel(Npc* npc, const Str& partname, const Str& mname, const Str& item,
                                                GMathUtl::RandomType t = {}, Str needcache = {});
  List<Ref<BPDrawnLabel>> GetRandomQuenchingLabelList(Npc* npc, int seed, const Str& part, const Str& item,
                                                      const Str& method, int count, const Str& mustcahce = {});
  // For scripts: six draws of the third and three of the fourth cache.
  List<Ref<BPDrawnLabel>> GetRandomQuenchingLabelYishan(Npc* npc, int seed, const Str& part, const Str& item,
                                                        const Str& method = {}, int count = 0,
                                                        const Str& mustcahce = {});

  // --- God cultivation (practice_mgr_gods.cpp) ---
  GodCityBuildingDef* GetGodCityBuildingDef(const Str& name);
  GodGuardDef* GetGodGuardDef(const Str& name);
  Str RandomGodGuard(int minr, int maxr);
  std::shared_ptr<const KTabObject> GetGodNameCacheTable();
  // Names no fallback definition, unlike the lookups by name, so the caller has to reckon with an
  // id that is not in the table, such as the 0 of RandomGodWish.
  GodWishDef* GetGodWishDef(int id) const { return sGodWishs.get(id); }
  // Gives the id of a wish, likelier the higher its Rate, or 0 if the chosen group has none.
  int RandomGodWish(bool core);
  HIDDEN void loadBodies();  // the definitions of body cultivation; developers read them again

 private:
  void loadGongs();
  void loadSpells();
  void loadMagic();
  void loadGods();
  // The same seed and f give the same effects as long as the table of labels stays the same.
  void makeFreeTalisman(ItemThing* item, int seed, float f);
  // g is the strength and p the quality; both scale the effects. forged changes only the text and
  // the prefix, since the caller has already lowered g.
  void makeTalisman(ItemThing* item, SpellDef* spell, float g, float p, bool forged);

  // Both are opened at first use and kept from then on; loadGods resets godNames_ alone.
  std::shared_ptr<const KTabObject> talismanLabels_, godNames_;
  Ref<SaveLoad::SL_Taught> taught_;  // by arts and methods, when this game was last saved
};

}  // namespace Tolvaran
