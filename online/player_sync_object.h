#pragma once

namespace Tolvaran {

// A record of the player that lives in a file of its own, whatever game is played. Whoever changes it calls Upload;
// several changes within the delay are written together.
class PlayerSyncObject : public Object {
  GAME_CLASS(PlayerSyncObject, RECORD)
 public:
  virtual void AfterLoad() {}
  void Upload(float delay);  // seconds of real time
  void BeginBatch() { inBatch_ = true; }
  void EndBatch();
  void UploadImmediately();  // without any delay
  void EndBatchAndSyncImmediately();

  GAMES_OWN Str Key;  // names the file
  int Version = 0;

 private:
  bool inBatch_ = false;
};

// Flags and values that outlive all games.
class PlayerMiscData : public PlayerSyncObject {
  GAME_CLASS(PlayerMiscData, RECORD)
 public:
  void SetInt(const Str& k, int v) { SetFloat(k, float(v)); }
  int GetInt(const Str& k, int d = 0) const { return int(Datas.get(k, float(d))); }
  void SetFloat(const Str& k, float v);
  float GetFloat(const Str& k, float d = 0) const { return Datas.get(k, d); }
  void SetString(const Str& k, const Str& v);
  Str GetString(const Str& k, const Str& d = {}) const { return Datas_S.get(k, d); }
  void DeleteKey(const Str& key);

  Dict<Str, float> Datas = Dict<Str, float>::make();
  Dict<Str, Str> Datas_S = Dict<Str, Str>::make();
};

}  // namespace Tolvaran
