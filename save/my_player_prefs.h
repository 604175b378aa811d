#pragma once

namespace Tolvaran {

// Settings of this machine: read before the player is known, then replaced by the player's own.
class MyPlayerPrefs : public Object {
  GAME_CLASS(MyPlayerPrefs, RECORD)
 public:
  static MyPlayerPrefs* get_Instance();
  static void set_Instance(MyPlayerPrefs* record);
  static Str GetSaveFolder();
  static void Load(const Str& filePath);
  static void Save();  // if something was changed

  static void SetInt(const Str& key, int value);
  static void SetFloat(const Str& key, float value);
  static void SetString(const Str& key, const Str& value);
  static void DeleteKey(const Str& key);
  static int GetInt(const Str& key, int value = 0) { return get_Instance()->IntDatas.get(key, value); }
  static float GetFloat(const Str& key, float value = 0) { return get_Instance()->FloatDatas.get(key, value); }
  static Str GetString(const Str& key, const Str& value = {}) { return get_Instance()->StringDatas.get(key, value); }
  static bool HasKey(const Str& key);

  Dict<Str, int> IntDatas = Dict<Str, int>::make();
  Dict<Str, float> FloatDatas = Dict<Str, float>::make();
  Dict<Str, Str> StringDatas = Dict<Str, Str>::make();
  Dict<Str, Str> Keepers = Dict<Str, Str>::make();  // mods that have written some of these
  UNSAVED bool Modifier = false;
  static bool LogicData;  // the player's own are loaded
};

}  // namespace Tolvaran
