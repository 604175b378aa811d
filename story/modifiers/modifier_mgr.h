#pragma once
// The definitions of all modifiers, and those that NPCs have. To give one: npc->AddModifier("Hungry").
#include "game/i_manager_module.h"
#include "story/modifiers/modifier_def.h"

namespace Tolvaran {

class ModifierBase;
class ModifierHelper;
class NpcExperienceDef;
class NpcFeatureDef;
namespace SaveLoad {
class SL_MODIFIERS;
}  // namespace SaveLoad

class ModifierMgr : public IManagerModule {
  GAME_CLASS(ModifierMgr)
 public:
  static inline Ref<ModifierMgr> Instance;
  static inline Dict<Str, Ref<ModifierDef>> m_mapModifierDefs;
  static inline int FSZhenWuCount = 0;  // modifiers of fengshui treasures are numbered

  int MID = 1;
  Dict<int, Ref<ModifierBase>> m_mapModifiers = Dict<int, Ref<ModifierBase>>::make();

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override;
  void Destroy() override { Instance = nullptr; }
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void Load(SL_MODIFIERS* saved);

  ModifierDef* GetDef(const Str& name);
  ModifierDef* GetDefFromFeature(OrNull<NpcFeatureDef> feature);
  ModifierDef* GetDefFromExperience(OrNull<NpcExperienceDef> experience);
  void AddModifier(OrNull<ModifierDef> def);
  void RemoveModifier(const Str& name);

  // A modifier that nobody has yet; see NpcPropertyMgr::AddModifier.
  Ref<ModifierBase> NewModifier(const Str& name) { return make(GetDef(name)); }
  HIDDEN Ref<ModifierBase> NewModifier(OrNull<ModifierDef> def) { return make(def); }
  Ref<ModifierBase> NewModifier(OrNull<NpcFeatureDef> feature) { return make(GetDefFromFeature(feature)); }
  Ref<ModifierBase> NewModifier(OrNull<NpcExperienceDef> experience) { return make(GetDefFromExperience(experience)); }
  Ref<ModifierHelper> GetModifierScript(const Str& name);
  Str RandomFSItemModifier();
  HIDDEN static std::string deedsOf(const ModifierDef& def);  // what it has done, and takes back at its end

  void RegisterModifier(ModifierBase* m, bool checkID = false);
  void UnRegisterModifier(OrNull<ModifierBase> m);
  ModifierBase* FindByID(int id) const { return m_mapModifiers.get(id); }
  void UpdateMID();

 private:
  Ref<ModifierBase> make(ModifierDef* def);
  template <class Origin>  // a trait, or what somebody has lived through
  ModifierDef* defOf(Origin* origin, const char* mark, const char* base, Str ModifierDef::*from);
};

}  // namespace Tolvaran
