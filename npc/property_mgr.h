#pragma once
// The definitions of all properties, and the values they give. What an NPC adds to them stands in its NpcPropertyMgr.
#include "game/i_manager_module.h"
#include "npc/property_def.h"

namespace Tolvaran {

class Npc;

class PropertyMgr : public IManagerModule {
  GAME_CLASS(PropertyMgr)
 public:
  enum NoCalcProperty {  // shares to leave out
    None = 0,
    FiveBase = 1,
    Function = 2,
    Skill = 4,
    Property = 8,
    ParallelProperty = 16,
    Mood = 32,
    PracticeStage = 64,
    Luck = 128
  };

  static inline Ref<PropertyMgr> Instance;
  static inline Dict<Str, Ref<PropertyDef>> s_mapProperties;
  static inline Dict<int, Ref<PropertyDef>> s_mapProperties_Int;
  static inline Dict<int, Str> s_PropertyHashCode2Name;
  static inline List<Str> lisRandomlist;

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override;

  // Completed from its parents; null if there is none.
  PropertyDef* GetDef(const Str& name);
  PropertyDef* GetDef(int name);
  Str HashCode2PName(int hsCode) const { return s_PropertyHashCode2Name.get(hsCode); }
  Dict<Str, Ref<PropertyDef>> get_m_mapProperties() const { return s_mapProperties; }
  Str RandomProperty(int seed = 0);
  HIDDEN static std::vector<int> namesIn(MathematicaProperty* formula);  // the properties that it is worked out from

  // With what is added to the whole value and to its base; getreal: without the limits.
  float GetProperty(PropertyDef* def, OrNull<Npc> npc, float addv = 0, float addp = 0, float basev = 0, float basep = 0,
                    bool getreal = false);
  float GetProperty(const Str& name, OrNull<Npc> npc, float addv = 0, float addp = 0, float basev = 0, float basep = 0,
                    bool getreal = false);
  float GetProperty(int name, OrNull<Npc> npc, float addv = 0, float addp = 0, float basev = 0, float basep = 0,
                    bool getreal = false);
  float GetProperty2(PropertyDef* def, OrNull<Npc> npc, float addv, float addp, float basev, float basep, bool getreal,
                     int noCalcProperty);
  float GetFlagProperty(int name, OrNull<Npc> npc, float addv, float addp, float basev, float basep, bool getreal,
                        int noCalc);

  Str GetPropertyEffectDesc(const Str& name, OrNull<Npc> npc, bool notitile = false);
  Str GetPropertyAddtionDesc(const Str& name, OrNull<Npc> npc, float addv, float addp, float baddv = 0,
                             float baddp = 0);
  Str GetPropertyAddtionAbsoultDesc(const Str& name, OrNull<Npc> npc, float addv, float addp, float baddv = 0,
                                    float baddp = 0);
  Str GetPropertyAddtionDesc(const Str& name, OrNull<Npc> npc, const Str& valueformat, float addv, float addp,
                             float baddv, float baddp);
  Str GetNpcPropertyDebug(Npc* npc);

 private:
  using Variables = Dict<Str, Ref<MathematicVarDef>>;

  PropertyDef* need(int name);
  float baseOf(PropertyDef* def, Npc* npc);
  float factor(PropertyDef* def, Npc* npc, int without);
  float _GetMathematicaProperty(PropertyDef* def, Npc* npc);
  float _GetMathemathicValue(MathematicValue* value, Npc* npc, const Variables& vars);
  float throughPipes(MathematicValue* value, float result, Npc* npc, const Variables& vars);
  float valueOf(MathematicValueNode* node, Npc* npc, const Variables& vars);
  static const Variables& variablesOf(MathematicaProperty* formula);
  static void _Create(List<Ref<MathematicValueNode>>& nodes, const Str& expression, const Variables& vars);

  static constexpr int MostDepth = 64;  // values that need each other would never end
  int depth_ = 0;                       // of values that ask for values
};

}  // namespace Tolvaran
