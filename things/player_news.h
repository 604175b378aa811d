#pragma once

namespace Tolvaran {

class Npc;
class Thing;
class ThingDef;
enum class IllHandLabel;
enum class IllHandType;
enum class g_emAchievementCountKind;
enum class g_emTreasureBookCountKind;

// What the player hears of things and is credited with. Nothing happens where the managers for it don't run.
struct PlayerNews {
  static void message(int id, Thing* about = nullptr, const Str& text = {}, int key = 0, int branch = -1);
  static void attacked(Thing* victim, Npc* by, int key = 0);
  static void makingFailed(int id, Thing* maker, const Str& lost);  // of a treasure or an elixir
  static void endMessage(int id, Thing* about = nullptr);
  static void forget(Thing* gone);  // messages about it end
  static void achieve(int id);
  static void count(g_emAchievementCountKind kind, float v = 1);
  static void check(g_emAchievementCountKind kind, float v, const Str& text);
  static void note(g_emTreasureBookCountKind kind, float v, const List<Str>& about);  // in the task book
  static void light(IllHandType book, IllHandLabel label, const Str& name);           // in the handbook
  static bool caught(ThingDef* fish, float weight);  // true once every kind of fish was caught
  static bool hasLearned(int lesson);
  static void learn(int lesson);
};

}  // namespace Tolvaran
