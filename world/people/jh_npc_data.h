#pragma once

namespace Tolvaran {

class ItemThing;
enum class g_emJHNpcDataType;

// What the sect knows of one person, and how they stand with it.
class JHNpcData : public Object {
  GAME_CLASS(JHNpcData, RECORD)
 public:
  static constexpr const char* Roaming = "_StayFree";  // the place of those who can't be sought out

  float favour = 0;
  int hlock = 0;  // 1: has opened their heart
  Dict<int, Str> datas = Dict<int, Str>::make();
  List<Str> KnowOther;  // marks of what has passed between us
  Str place;            // where they are, if not at home
  Str knowplace;        // where we believe them to be
  int Vigilance = -1;   // the day on which they are wary

  HIDDEN bool IsKnowInfo(g_emJHNpcDataType t) const;
  bool IsKnowInfo(g_emJHNpcDataType t, Out<Str> text) const;
  void UnlockType(g_emJHNpcDataType t, const Str& p);
  bool get_IsVigilance() const;
  void EnterVigilance();
  bool get_HeartIsLock() const { return hlock == 0; }
  void UnlockHeart();
  void AddKnowKey(const Str& key, const Str& removehead = {});
  bool CheckKnowKey(const Str& key) const { return KnowOther.Contains(key); }

  // A treasure that was given away or taken is not drawn for them again.
  void partWith(ItemThing* treasure);
  bool hasPartedWith(int treasure) const;

 private:
  bool isTracked() const { return !place.empty() && place == knowplace; }
};

}  // namespace Tolvaran
