#pragma once
// How far the condition of a card is fulfilled. A key tells apart what was eaten, who was spoken to and the like; it
// is a text or a whole number.

namespace Tolvaran {

enum class g_emMutationNpcStatsClearMode;
enum class g_emMutationNpcStatsGetMode;
enum class g_emMutationNpcStatsMode;

class StatsForNpc : public Object {
  GAME_CLASS(StatsForNpc, RECORD)
 public:
  Dict<Str, float> dicStatsForStrKey;
  Dict<int, float> dicStatsForIntKey;

  float GetValue(const Value& key) const;
  void AddCount(const Value& key, float v) { place(key) += v; }
  bool SetCount(const Value& key, float v);  // only a new best
  void RemoveKey(const Value& key);
  float GetTotal() const;
  int GetKeyCount() const { return dicStatsForStrKey.Count() + dicStatsForIntKey.Count(); }

 private:
  float& place(const Value& key);
};

class StatsForCard : public Object {
  GAME_CLASS(StatsForCard, RECORD)
 public:
  Dict<int, Ref<StatsForNpc>> dicNpc;  // 0: nobody in particular

  bool Stats(int id, const Value& key, float v, g_emMutationNpcStatsMode statsMode);  // false: nothing has changed
  float GetStats(int id, const Value& key, g_emMutationNpcStatsGetMode statsMode) const;
  void ClearStats(int id, const Value& key, g_emMutationNpcStatsClearMode clearMode);

 private:
  int differentKeys() const;
};

// The same as the player is shown it: of the whole sect, or of each who has begun.
class MutationCardStatsProgress : public Object {
  GAME_CLASS(MutationCardStatsProgress)
 public:
  class P : public Object {
    GAME_CLASS(P)
   public:
    float value = 0;
    float need = 0;
    int npcid = 0;

    float get_Missing() const { return need - value; }
  };

  int MaxDecimalPlace = 0;
  Ref<P> globalProgress;
  List<Ref<P>> npcProgress;
};

// The progress of conditions that is brought home from a fight.
class MutationFightMapBackData : public Object {
  GAME_CLASS(MutationFightMapBackData, RECORD)
 public:
  class Back : public Object {
    GAME_CLASS(Back, RECORD)
   public:
    Str Condition;
    List<int> WaitEffectId;
    Ref<StatsForCard> Stats;
  };

  List<Ref<Back>> lstCardBack;  // null for a card without a condition
};

}  // namespace Tolvaran
