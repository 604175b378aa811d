#pragma once
// Stories that befall people, with choices, and secrets of the outer world:
//   MapStoryMgr::Instance->TriggerStorySelection("Story_TitleGold", npc)
#include "core/object/in_out.h"
#include "game/i_manager_module.h"
#include "story/events/map_story_defs.h"
#include "story/events/told_story.h"

namespace Tolvaran {

class Npc;
class Thing;

class MapStoryMgr : public IManagerModule {
  GAME_CLASS(MapStoryMgr)
 public:
  static inline Ref<MapStoryMgr> Instance;
  static inline Dict<Str, Ref<MapStoryDef>> m_mapStories;
  static inline Dict<g_emExploreKind, List<Str>> m_mapKind2Stories;
  static inline Dict<int, Ref<SecretDef>> m_mapSecrets;

  List<Ref<SecretData>> lisSecrets = List<Ref<SecretData>>::make();
  Dict<int, float> m_mapSecretsLastTrigger = Dict<int, float>::make();  // -1: never again

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;

  // --- Stories ---
  MapStoryDef* GetStoryDef(const Str& name);  // must exist
  Str RandomStory(g_emExploreKind kind);      // null: none
  // CB hears whether the story led to another one.
  void TriggerStorySelection(const Str& name, Npc* npc = nullptr, const Str& placename = {},
                             SecretData* secret = nullptr, const Action<bool>& CB = {}, const Value& targetObj = {},
                             const Dict<Str, Str>& extxt = {});
  // What came of a choice, as text; null after an error.
  Str DidStorySelect(const Str& name, OrNull<Npc> npc, int index, const Str& schoolname, const Str& placename,
                     InOut<bool> jump, bool test = false, SecretData* secret = nullptr, const Str& place = {});
  void TestStory(const Str& name, OrNull<Npc> npc, const Str& placename = {});
  void TestAllStory(OrNull<Npc> npc, const Str& placename = {});
  // Saves keep the story as long as somebody holds the result: the question that waits for its answer.
  HIDDEN std::shared_ptr<const void> keep(ToldStory* story);
  // How many texts have been told at this moment: the same one may be told again in other words.
  HIDDEN int toldBefore(int moment);

  // --- An outcome that can be drawn anew: until it is accepted, lasting effects wait and drops can be taken back.
  // Until then saves hold what was before it. When the game goes on, nobody is asked any more, and it lasts. ---
  static void BeginRecordReroll();
  static void EndRecordReroll(bool needDo);
  static bool TryRecordWait(const Action<>& a);                     // runs it now, or keeps it and says so
  static bool TryRecord(const Str& type, const List<Value>& objs);  // what was dropped: a thing, or a list of them
  static void ResetDo();
  HIDDEN static bool mayBeTakenBack(Thing* thing);

  // --- Secrets (secrets.cpp) ---
  bool AddSecret(int id, bool failmsg = false, const Str& place = {}, int param1 = 0, int param2 = 0,
                 const Str& sparam1 = {}, const Str& sparam2 = {}, const List<int>& staynpcs = {}, const Str& flag = {},
                 const Str& ex = {}, bool ignoreTriggerLimit = false);
  bool AddSecret(bool failmsg, SecretData* data2add, bool ignoreTriggerLimit = false);
  void RemoveSecret(SecretData* data);
  SecretDef* GetSecretDef(int id) const;
  SecretData* GetSecretByIndex(int index) const { return lisSecrets[index]; }
  int GetSecretIndex(SecretData* data) const { return lisSecrets.IndexOf(data); }
  List<Ref<SecretData>> FindSecret(const Fn<bool(SecretData*)>& match) const;
  List<Ref<SecretData>> FindSecretByFlag(const Str& place, const List<Str>& flags) const;
  List<Ref<SecretData>> FindSecretByFlag(const Str& place, const Str& flag, const Fn<bool(SecretData*)>& func) const;
  List<Ref<SecretData>> GetSecretsByPlace(const Str& place) const;
  SecretData* GetSecretByPlace(const Str& place) const;  // with a story
  bool HasSecret(int id) const;
  bool IsTriggerSecret(int id) const { return m_mapSecretsLastTrigger.ContainsKey(id); }
  SecretDef* GetRandomSecretExist() const;
  Dict<int, Ref<SecretDef>> ForeachSecret() const { return m_mapSecrets; }
  static Str GetRandomUnLockPlace(const List<Str>& places);  // if possible one that the sect knows
  static float get_TimeChangeFactor();
  static float GetScaleInterval(float days);  // in seconds, at least a day

 private:
  struct Telling;
  struct Recording;
  static Recording* recording() { return Instance ? Instance->recording_.get() : nullptr; }
  void tell(Telling story);
  void choose(const Telling& story, const List<int>& choices, const List<Str>& texts);
  void loadSecrets();
  List<Ref<ToldStory>> storiesToSave() const;
  void tellAgain();
  void clearHeaps();
  bool mayAppear(SecretDef* def) const;
  bool waits(SecretDef* def) const;
  void announce(SecretDef* def, Str story, bool enter);
  void FlagSecretEnter(SecretDef* def, SecretData* data);
  void FlagSecretLeave(SecretDef* def, SecretData* data);

  std::vector<std::weak_ptr<const Ref<ToldStory>>> waiting_;
  List<Ref<ToldStory>> ofSave_;  // not told anew yet
  std::shared_ptr<Recording> recording_;
  int toldAt_ = 0, told_ = 0;
};

}  // namespace Tolvaran
