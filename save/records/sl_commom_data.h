#pragma once

namespace Tolvaran::SaveLoad {

// Values that are read back in the order in which they were written.
class SL_CommomData : public Object {
  GAME_CLASS(SL_CommomData, RECORD)
 public:
  List<int> Ns;
  List<float> Fs;
  List<Str> Ss;

  // The place at which the value stands.
  int SetInt(int v) { return append(Ns, v); }
  int SetFloat(float v) { return append(Fs, v); }
  int SetString(const Str& v) { return append(Ss, v); }
  int GetInt() { return Ns[Ip++]; }
  float GetFloat() { return Fs[Fp++]; }
  Str GetString() { return Ss[Sp++]; }

 private:
  template <class T>
  static int append(List<T>& values, const T& v) {
    values.Add(v);
    return values.Count() - 1;
  }
  int Ip = 0, Fp = 0, Sp = 0;
};

}  // namespace Tolvaran::SaveLoad
