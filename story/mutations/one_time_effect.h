#pragma once

namespace Tolvaran {

class CardDescTarget;
class MutationCardSaveData;
class MutationEffectDef;
class MutationEffectInfo;
class Npc;

// An effect that happens once and is never undone: a gift, a wound, a change of weather.
struct OneTimeEffect {
  const MutationCardSaveData& card;
  const MutationEffectDef& def;
  const MutationEffectInfo& effect;
  Npc* npc;                 // who fulfilled the condition, if anybody
  CardDescTarget& reached;  // is told whom or what it strikes

  void happen() const;  // nothing for other kinds of effect

 private:
  bool hasPerson() const;
  int drawAmount() const;
  void takeElixir() const;
  void injureSomebody() const;
  void killEnemy() const;
  void changeSex() const;
  void swaySpiritPlant() const;
  void clearTolerance() const;
  void beginWeather() const;
  void revealSecrets() const;
  void changeRelations() const;
  void addScores() const;
  void dropItems() const;
  void addCultivation() const;
  void unlockGongs() const;
  void delayOwnThunder() const;
};

}  // namespace Tolvaran
