#pragma once

namespace Tolvaran {

// Loose values of a game by name, for managers that save them along with their own.
class DataFactory : public Object {
  GAME_CLASS(DataFactory, RECORD)
 public:
  Dict<Str, int> IntDatas;
  Dict<Str, Str> StringDatas;
  Dict<Str, float> FloatDatas;
  UNSAVED bool isModify = false;

  int GetInt(const Str& key, int v = 0) const { return IntDatas.get(key, v); }
  Str GetString(const Str& key, const Str& s = nullptr) const { return StringDatas.get(key, s); }
  float GetFloat(const Str& key, float v = 0) const { return FloatDatas.get(key, v); }
  void SetInt(const Str& key, int v) { put(IntDatas, key, v); }
  void SetString(const Str& key, const Str& s) { put(StringDatas, key, s); }
  void SetFloat(const Str& key, float v) { put(FloatDatas, key, v); }
  // Of all three kinds.
  void DeleteKey(const Str& key);
  void Clear();

 private:
  template <class T>
  void put(Dict<Str, T>& values, const Str& key, const T& value) {
    values[key] = value;
    isModify = true;
  }
};

}  // namespace Tolvaran
