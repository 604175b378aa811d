#pragma once

namespace Tolvaran {

class Npc;
enum class g_emNpcBasePropertyType;

// The five base values of an NPC, 0 to 10, and how well its body works, 0 to 1.
class NpcBaseProperty : public Object {
  GAME_CLASS(NpcBaseProperty)
 public:
  class NpcBasePropertyData : public Object {
    GAME_CLASS(NpcBasePropertyData, RECORD)
   public:
    float basevalue = 0;
    float addv = 0;
    float addp = 0;
    Value overwrite;  // none, or a number
    Value value;      // as last worked out
    float addv2 = 0;

    float GetValue(g_emNpcBasePropertyType t, std::optional<float> bvalue = {}, bool make = false) const;
    Str ToString() const;
  };

  Ref<Npc> me;
  SAVED Dict<int, Ref<NpcBasePropertyData>> m_mapData = Dict<int, Ref<NpcBasePropertyData>>::make();

  void Init(Npc* npc) { me = npc; }
  float GetValue(g_emNpcBasePropertyType t, std::optional<float> basevalue = {});
  void SetBaseValue(g_emNpcBasePropertyType t, float v);
  void AddBaseAddion(g_emNpcBasePropertyType t, float v);
  void ScaleBaseValue(float scale);
  void AddAddion(g_emNpcBasePropertyType t, float addv, float addp = 0, bool keepfiveV = false);
  static float Addv2Addp(float addv) { return addv / 10; }
  void Addv2Addion(g_emNpcBasePropertyType t, float addv2);
  void OverWrite(g_emNpcBasePropertyType t, float v);
  void CleanOverwrite(g_emNpcBasePropertyType t);
  void BeReborn(OrNull<NpcBaseProperty> fromP);

 private:
  template <class F>
  void change(g_emNpcBasePropertyType t, F how);
  void tell(g_emNpcBasePropertyType t);
  float strain();
  float workOut(g_emNpcBasePropertyType t, std::optional<float> basevalue);

  // How well the body works is asked for in every step, and stays the same until one of these changes.
  std::array<std::optional<float>, 12> known_;
  std::optional<float> pain_;
  float strain_ = 0;
};

}  // namespace Tolvaran
