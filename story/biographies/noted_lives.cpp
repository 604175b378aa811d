/*
 * Keeps the lives that scripts have noted as finished text, oldest first and one for each pair of
 * id and seed, and drops the oldest once there are too many lives or bytes. size_ has to follow
 * each change of lives_.
 */
#include "story/biographies/noted_lives.h"

#include "story/biographies/biography_file.h"

namespace Tolvaran {

void NotedLives::add(const Life& life) {
  remove(life.id, life.seed);
  lives_.push_back(life);
  size_ += life.text.size();
  // The size is taken off before the front is popped, as the text is gone afterwards.
  for (; size_ > MostBytes || lives_.size() > MostLives; lives_.pop_front()) size_ -= lives_.front().text.size();
}

bool NotedLives::remove(int id, int seed) {
  const auto same = std::ranges::find_if(lives_, [=](auto& life) { return life.id == id && life.seed == seed; });
  if (same == lives_.end()) return false;
  size_ -= same->text.size();
  lives_.erase(same);
  return true;
}

void NotedLives::add(NpcBiographyData& life) { add({life.id, life.seed, BiographyFile::textOf(life)}); }
bool NotedLives::remove(const NpcBiographyData& life) { return remove(life.id, life.seed); }

bool NotedLives::remove(const NotedLives& others) {
  // Counts, where any_of would stop at the first one removed and leave the others.
  return std::ranges::count_if(others.lives_, [this](auto& life) { return remove(life.id, life.seed); }) > 0;
}

void NotedLives::takeOver(const NotedLives& later) {
  for (auto& life : later.lives_) add(life);
}

bool NotedLives::has(int id, int seed) const {
  return std::ranges::any_of(lives_, [=](auto& life) { return life.id == id && life.seed == seed; });
}

std::string NotedLives::text() const {
  std::string text;
  for (auto& life : lives_) text += life.text;
  return text;
}

}  // namespace Tolvaran
