/*
 * Measures reading and writing JSON and reading XML definitions, with the bytes of text as the
 * measure of speed. The JSON cases share one text, made by townText from generated houses. Both
 * reading cases drop their result and call freeEnded while the clock stands still, so freeing
 * isn't counted.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "bench/core/town.h"
#include "core/json/json.h"
#include "core/tables/inherit.h"
#include "core/xml/xml.h"

using namespace Tolvaran;

// The id alone decides the content, so the text is the same in every run. House 200 gets x = 8 and
// the cells 200, 201 and 392.
static Ref<House> house(int id) {
  auto house = make<House>();
  house->Id = id;
  house->Floors = 3;
  house->Height = 0.1f * id;
  house->Open = true;
  house->Kind = HouseKind::Tower;
  house->Name = "石屋 " + std::to_string(id);
  house->Owner = "nobody";
  house->Place = {float(id % 192), 2.5f, 0};
  house->Cells = {id, id + 1, id + 192};
  house->Flags = {{1, 5}, {72, id}};
  return house;
}

// Built at the first call and kept: 100,000 houses with an annex each make 200,000 records.
static const std::string& townText() {
  static const std::string text = [] {
    auto town = make<Town>();
    for (int i = 0; i < 100000; ++i) {
      town->Houses.Add(house(i));
      town->Houses[i]->Annex = house(-i);
    }
    return toJson(town);
  }();
  return text;
}

// Gives the memory back, so that the next round doesn't pay for tidying it up.
static void freeEnded() {
  // The ended objects have to go first, since malloc_trim can only return memory that is already
  // free.
  releaseEnded();
  malloc_trim(0);
}

static void JsonRead(benchmark::State& state) {
  for (auto _ : state) {
    auto town = fromJson<Town>(townText());
    state.PauseTiming();
    town = nullptr;
    freeEnded();
    state.ResumeTiming();
  }
  state.SetBytesProcessed(state.iterations() * townText().size());
}
BENCHMARK(JsonRead)->Unit(benchmark::kMillisecond);

static void JsonWrite(benchmark::State& state) {
  auto town = fromJson<Town>(townText());
  // Without DoNotOptimize the compiler might drop work whose result nobody uses.
  for (auto _ : state) benchmark::DoNotOptimize(toJson(town));
  state.SetBytesProcessed(state.iterations() * townText().size());
}
BENCHMARK(JsonWrite)->Unit(benchmark::kMillisecond);

// 50,000 definitions, each completed from a parent.
static void XmlDefinitions(benchmark::State& state) {
  std::string text = "<HouseDefs><List>";
  for (int i = 0; i < 50000; ++i) {
    text += "<HouseDef Name=\"House_" + std::to_string(i) +
            "\" Parent=\"Base\"><Kind>Hall</Kind><Floors>2</Floors><Beauty>1.5</Beauty><Color>FF0000FF</Color>"
            "<Tags><li>alpha</li><li>beta</li></Tags><Annex><Floors>9</Floors><Beauty>2</Beauty></Annex></HouseDef>";
  }
  text += "</List></HouseDefs>";
  for (auto _ : state) {
    auto defs = fromXml<HouseDefs>(text);
    // The parent is the class's default object for all of them; the name "Base" isn't looked up
    // here. This step is part of the measured time.
    for (auto& def : defs->Defs) inherit(def, defaultObject(HouseDef::classInfo()));
    state.PauseTiming();
    defs = nullptr;
    freeEnded();
    state.ResumeTiming();
  }
  state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(XmlDefinitions)->Unit(benchmark::kMillisecond);
