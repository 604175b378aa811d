#pragma once

namespace Tolvaran {

class Npc;
enum class g_emNeedType;

// Something an NPC needs: a value that falls by itself, and a level that says how badly it is needed.
// 1 is satisfied, 4 the worst, where a kind says nothing else.
class NeedBase : public Object {
  GAME_CLASS(NeedBase)
 public:
  g_emNeedType NeedType = {};
  Vec2 Range{-100, 100};
  float m_fValue = 0;
  int Level = 0;
  Ref<Npc> npc;
  float fParam = 0;

  NeedBase() = default;
  NeedBase(g_emNeedType type, Npc* npc) : NeedType(type), npc(npc) {}
  // Gives it its first value: not in the constructor, where a kind can't hear of it yet.
  HIDDEN void begin();

  float get_Value() const { return m_fValue; }
  void set_Value(float v);  // tells the kind, unless a world is loading
  virtual float get_MaxValue() const { return Range.y; }
  virtual float get_MinValue() const { return Range.x; }
  virtual float get_RealValue() const { return m_fValue; }  // with what adds to it
  virtual int GetLevel() const;
  virtual float GetSubValue() { return 0; }  // the fall in a second
  virtual float GetSubValue(float /*dt*/) { return GetSubValue(); }
  virtual void OnLevelChange(int /*level*/, int /*old*/) {}
  virtual void OnValueChange(float /*value*/, float /*old*/) {}
  virtual void OnStep(float /*dt*/) {}

  void ChangeValue(float v, float p = 0);
  void Step(float dt);

 protected:
  virtual void start() {}  // other first values than 100
};

}  // namespace Tolvaran
