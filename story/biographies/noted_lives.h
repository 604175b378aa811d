#pragma once
#include <array>
#include <deque>

#include "story/biographies/npc_biography_data.h"

namespace Tolvaran {

// What scripts have noted about people. They can note thousands: the latest stay.
class NotedLives {
 public:
  static constexpr size_t MostBytes = 2 << 20, MostLives = 2000;  // a file from elsewhere can have tiny ones

  void add(NpcBiographyData& life);
  bool remove(const NpcBiographyData& life);  // of the same person
  bool remove(const NotedLives& others);
  void takeOver(const NotedLives& later);
  bool has(int id, int seed) const;
  bool empty() const { return lives_.empty(); }
  std::string text() const;

 private:
  struct Life {
    int id, seed;
    std::string text;
  };
  void add(const Life& life);
  bool remove(int id, int seed);

  std::deque<Life> lives_;
  size_t size_ = 0;
};

// Strangers, and the player's people: none of these is forgotten for a stranger.
using AllNoted = std::array<NotedLives, 2>;

}  // namespace Tolvaran
