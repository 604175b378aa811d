/*
 * Reads class numbers from a table and makes up a score for each person in it. A class first gets
 * one common score; spread then moves points between its people, round makes them whole, and
 * balance gives back what the rounding took, so the class stays near its average. The class lists
 * point into the vector of scores, which must not grow or move once they are filled.
 */
#include "debug/test_scenes/cj.h"

#include "debug/test_scenes/test_scene.h"
#include "engine/app/random.h"

namespace Tolvaran {

using Engine::Random;

static const TestScene cjScene("Cj", [](Wnd_TestScene& window) { window.root().add<Cj>(); });

void Cj::onFirstFrame() {
  auto table = KTabReader::Open("Temp/cj/c3.txt");
  if (!table) throw std::runtime_error("there is no table Temp/cj/c3.txt");
  std::string text = "\n";
  for (auto& entry : generate(*table)) text += formatText("{0}\n", entry.score);
  KLog::Info("{0}", text);
}

std::vector<Cj::s_score> Cj::generate(const KTabObject& table) const {
  std::vector<s_score> all;
  for (int row = 2; row <= table.Row(); ++row) all.push_back({table.GetValue(row, ClassIDRow, 0)});
  // Keeps the classes in the order in which they first appear, which the map would lose: 7, 3, 7
  // gives 7, 3.
  std::vector<int> order;
  std::map<int, Class> classes;
  for (auto& entry : all) {
    if (!classes.contains(entry.classid)) order.push_back(entry.classid);
    classes[entry.classid].push_back(&entry);
  }
  float base = Average + Random::range(-2.f, 2.f);
  for (int id : order) {
    float target = base + Random::range(-0.5f, 0.5f) * AverageOffset.y;
    for (auto entry : classes[id]) entry->score = target;
  }
  for (int id : order) spread(classes[id]);
  for (int id : order) KLog::Info("{0}", balance(classes[id], round(classes[id])));
  return all;
}

// What one loses another one gains.
void Cj::spread(Class& people) const {
  // With the default range and average a person loses up to 15 points. The receiver may be anyone,
  // even the same person, and can pass the upper limit until its own turn or round cuts it back.
  for (auto entry : people) {
    float old = entry->score;
    entry->score = std::clamp(old + Random::range(Range.x - Average, 0.f), Range.x, Range.y);
    people[size_t(Random::range(0, int(people.size())))]->score += old - entry->score;
  }
}

float Cj::round(Class& people) const {
  float sum = 0;
  for (auto entry : people) {
    float old = entry->score;
    // The added half makes this round up: 84.2 becomes 85 and puts -0.8 into the sum.
    entry->score = std::clamp(std::nearbyint(old + 0.5f), Range.x, Range.y);
    sum += old - entry->score;
  }
  return sum;
}

float Cj::balance(Class& people, float sum) const {
  constexpr float Step = 0.5f;
  // A positive sum is still to be handed out, a negative one to be taken back. From -0.8 someone
  // loses 0.5 and the loop ends at -0.3, so scores may end in a half.
  while (std::abs(sum) > Step) {
    Class movable;
    for (auto entry : people)
      if (sum > 0 ? entry->score < Range.y : entry->score > Range.x) movable.push_back(entry);
    if (movable.empty()) break;
    s_score& entry = *movable[size_t(Random::range(0, int(movable.size())))];
    float change = sum > 0 ? std::min(Range.y - entry.score, Step) : std::max(Range.x - entry.score, -Step);
    entry.score += change;
    sum -= change;
  }
  return sum;
}

}  // namespace Tolvaran

#include "debug/test_scenes/cj.inc"
