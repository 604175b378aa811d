/*
 * Measures basic costs of the object system: making and freeing, two ways to cast, container
 * access and a collector run over a large living graph.
 */
#include "bench/core/beast.h"
#include "core/object/collector.h"

namespace Tolvaran {

static void ObjectMadeAndFreed(benchmark::State& state) {
  for (auto _ : state) {
    // The temporary Ref ends with its statement, so the object loses its only reference at once.
    // The release below is timed too.
    for (int i = 0; i < 1000; ++i) Ref<Beast>(new Beast);
    releaseEnded();
  }
  state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(ObjectMadeAndFreed);

static void ObjectIsA(benchmark::State& state) {
  Ref<Object> wolf = make<Wolf>();
  // Held as Object, so the cast has to find out that a Wolf is a Beast. The next case does the
  // same with dynamic_cast.
  for (auto _ : state) benchmark::DoNotOptimize(as<Beast>(wolf.get()));
}
BENCHMARK(ObjectIsA);

static void ObjectDynamicCast(benchmark::State& state) {
  Ref<Object> wolf = make<Wolf>();
  for (auto _ : state) benchmark::DoNotOptimize(dynamic_cast<Beast*>(wolf.get()));
}
BENCHMARK(ObjectDynamicCast);

static void DictLookUp(benchmark::State& state) {
  Dict<int, int> dict;
  for (int i = 0; i < state.range(0); ++i) dict[i * 7] = i;
  int i = 0;
  for (auto _ : state) {
    // Each key looked up is there: with 8 entries they run 0, 7, up to 49 and begin again.
    benchmark::DoNotOptimize(dict.find(i * 7));
    if (++i == state.range(0)) i = 0;
  }
}
BENCHMARK(DictLookUp)->Arg(8)->Arg(1000)->Arg(100000);

static void ListLoop(benchmark::State& state) {
  List<int> list;
  for (int i = 0; i < 10000; ++i) list.Add(i);
  for (auto _ : state) {
    int sum = 0;
    for (int x : list) sum += x;
    benchmark::DoNotOptimize(sum);
  }
  state.SetItemsProcessed(state.iterations() * 10000);
}
BENCHMARK(ListLoop);

// 300,000 objects with 8 references each, none of them to be freed.
static void CollectorAllAlive(benchmark::State& state) {
  constexpr int Count = 300000;
  std::vector<Ref<Beast>> all;
  for (int i = 0; i < Count; ++i) all.push_back(make<Beast>());
  for (int i = 0; i < Count; ++i) {
    // Object 5 gets 2 as its mother and 5, 18, 31, 44, 57, 70 and 83 as its young. The graph is
    // full of rings, while the vector keeps all of it alive.
    all[i]->Mother = all[i / 2];
    for (int k = 0; k < 7; ++k) all[i]->Young.Add(all[(i + k * 13) % Count]);
  }
  for (auto _ : state) collectRings();
  all.clear();
  // Once the vector is empty the objects are held only by one another, so the last run comes after
  // clear.
  collectRings();
}
BENCHMARK(CollectorAllAlive)->Unit(benchmark::kMillisecond);

}  // namespace Tolvaran
