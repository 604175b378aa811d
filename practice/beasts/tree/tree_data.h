#pragma once
// What a beast's tree remembers, and what reaches it from outside.

namespace Tolvaran {

class Thing;
class Tree;

// A value that one node hands to another.
class TreeIntermediateData : public Object {
  GAME_CLASS(TreeIntermediateData, RECORD)
 public:
  Str type;  // K a cell, I a thing, A an area; i, s, f
  int n = 0;
  Str s;
  float f = 0;

  static Ref<TreeIntermediateData> Create(const Value& v);  // null for what is none of these
  static Ref<TreeIntermediateData> CreateKey(int key);
  Ref<TreeIntermediateData> Copy() const;
  Value GetValue() const;
  HIDDEN Thing* thing() const;  // null if it is none, or gone
  bool get_IsKey() const { return type == "K"; }
  bool get_IsThing() const { return type == "I"; }
  bool get_IsArea() const { return type == "A"; }
  bool get_IsInt() const { return type == "i"; }
  bool get_IsString() const { return type == "s"; }
  bool get_IsFloat() const { return type == "f"; }
  // What scripts call them
  int get_Key() const { return n; }
  int get_ThingId() const { return n; }
  int get_ThingID() const { return n; }
  int get_IntV() const { return n; }
  float get_FloatV() const { return f; }
  Str get_StringV() const { return s; }
};

class TreeActionSaveData : public Object {
  GAME_CLASS(TreeActionSaveData)
 public:
  SAVED Dict<Str, Ref<TreeIntermediateData>> savedata = Dict<Str, Ref<TreeIntermediateData>>::make();
};

// Something that happens to a beast.
class NodeEvent : public Object {
  GAME_CLASS(NodeEvent)
 public:
  Str s;
  Dict<Str, Ref<TreeIntermediateData>> eventtid;  // given to the tree that takes it
};

// What the beast has seen around it in this round: ids, by search.
class NodeOutState : public Object {
  GAME_CLASS(NodeOutState)
 public:
  SAVED Dict<Str, int> kvs = Dict<Str, int>::make();

  void Cleanup() { kvs.Clear(); }
  int GetKvs(const Str& k) const { return kvs.get(k); }
};

class TreeData : public Object {
  GAME_CLASS(TreeData)
 public:
  Ref<Tree> inTree;
  SAVED Dict<Str, float> floatvalues = Dict<Str, float>::make();
  SAVED Dict<Str, Str> stringvalues = Dict<Str, Str>::make();
  SAVED Dict<Str, Str> decisionRecord = Dict<Str, Str>::make();
  SAVED Dict<Str, double> cdRecord = Dict<Str, double>::make();  // when each cool-down began
  SAVED double lastdrt = 0;                                      // when the player was last asked
  SAVED Dict<Str, Ref<TreeIntermediateData>> IntermediateData = Dict<Str, Ref<TreeIntermediateData>>::make();
  SAVED Ref<TreeActionSaveData> LastAction;
  SAVED Ref<NodeOutState> outState = new NodeOutState;

  float GetNum(const Str& key) const { return floatvalues.get(key); }
  Str GetStr(const Str& key) const { return stringvalues.get(key); }
  Str ReadRecord(const Str& key) const { return decisionRecord.get(key); }
  void WriteRecord(const Str& key, const Str& value);
  void ClearRecord(const Str& key) { decisionRecord.Remove(key); }
  bool CheckDecisionRPassTime() const;
  // Nothing is kept under an empty name or "_".
  TreeIntermediateData* GetIData(const Str& k) const;
  void AddIData(const Str& k, const Value& value);
  void AddIData_Key(const Str& k, int key) { AddIData(k, TreeIntermediateData::CreateKey(key)); }
  bool CheckCD(const Str& k, double cdTime = -1) const;  // true: it is over
  void SetCD(const Str& k);
  void update() { outState->Cleanup(); }
  void finishRound() { IntermediateData.Clear(); }
};

// The nodes that are in progress. They write their state one after another into three streams.
class TreeSaveData : public Object {
  GAME_CLASS(TreeSaveData)
 public:
  class N : public Object {
    GAME_CLASS(N, RECORD)
   public:
    int I = 0, P = 0, R = 0;  // the node, its parent, its replacement; -1: none
    Str T;                    // its class
  };

  SAVED int V = 0;
  SAVED List<int> Is = List<int>::make();
  SAVED List<float> Fs = List<float>::make();
  SAVED List<Str> Ss = List<Str>::make();
  SAVED Ref<TreeData> tdata;
  SAVED Str treeName;
  SAVED List<Ref<TreeSaveData::N>> D;
  SAVED List<int> eventBoardcastNpcs;

  HIDDEN void Write(int v) { Is.Add(v); }
  HIDDEN void Write(float v) { Fs.Add(v); }
  HIDDEN void Write(const Str& v) { Ss.Add(v); }
  HIDDEN int ReadInt() { return Is[nIs++]; }
  HIDDEN float ReadFloat() { return Fs[nFs++]; }
  HIDDEN Str ReadString() { return Ss[nSs++]; }
  bool CheckDataCount(int sc, int ic, int fc) const {
    return nSs + sc <= Ss.Count() && nIs + ic <= Is.Count() && nFs + fc <= Fs.Count();
  }

 private:
  int nIs = 0, nFs = 0, nSs = 0;
};

}  // namespace Tolvaran
