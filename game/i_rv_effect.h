#pragma once
#include <set>

namespace Tolvaran {

// An effect on the running game of which several can be active at once.
class IRvEffect : public Object {
  GAME_CLASS(IRvEffect)
 public:
  virtual void EffectAddToData() {}
  virtual void EffectRemoveFromData() {}  // sees only those that remain
  virtual void EffectLoad() {}            // after a load: brings about what the save lacks
};

// Keeps such effects under small numbers, which their owner remembers to remove exactly those. Saved like a Dict.
template <class T>
class RuntimeVarMultiEffectCollect : public Dict<int, Ref<T>> {
 public:
  std::set<int> awaited;  // the numbers of those that wait for their mods, whose scripts remember them

  bool get_HasValue() const { return this->Count() > 0; }

  int Add(const Ref<T>& data) {
    const int id = enter(data, 1);
    data->EffectAddToData();
    return id;
  }
  int bringBack(const Ref<T>& data, int id) {  // what it once did is in the save
    id = enter(data, id);
    data->EffectLoad();
    return id;
  }
  bool Remove(int id) {
    Ref<T> data = this->get(id);
    if (!data) return false;
    Dict<int, Ref<T>>::Remove(id);
    data->EffectRemoveFromData();
    return true;
  }
  void Load() {
    for (auto& [id, data] : *this) data->EffectLoad();
  }

 private:
  int enter(const Ref<T>& data, int id) {  // or the next free number
    while (this->ContainsKey(id) || awaited.contains(id)) ++id;
    (*this)[id] = data;
    return id;
  }
};

// One of these collections as scripts see it. Without an effect in it, its values are nil.
class EffectCollection : public Object {
  GAME_CLASS(EffectCollection)
 public:
  bool get_HasValue() const { return all().Count() > 0; }
  List<Ref<IRvEffect>> GetDataValues() const { return GetDataDic().Values(); }
  Dict<int, Ref<IRvEffect>> GetDataDic() const {
    auto effects = all();
    return effects.Count() > 0 ? effects : nullptr;
  }
  int Add(IRvEffect* data) { return add(data); }
  bool Remove(int id) { return remove(id); }

  HIDDEN std::function<Dict<int, Ref<IRvEffect>>()> all;
  HIDDEN std::function<int(IRvEffect*)> add;
  HIDDEN std::function<bool(int)> remove;
};

template <class T>
struct TypeMaker<RuntimeVarMultiEffectCollect<T>> : TypeMaker<Dict<int, Ref<T>>> {};

}  // namespace Tolvaran
