/*
 * Loads the tables of events and words, and draws from them what happens to somebody after they
 * are gone. The tables are shared and static, so InitConfig has to run before draw. draw decides
 * by growing chances which kind of event comes next, RandomNpcBiography picks a row of that kind
 * by its rate, and GetEvent turns the row into text and days. All of them take their numbers from
 * one stream: one draw more or less, or in another order, changes the rest of the life for the
 * same seed.
 */
#include "story/biographies/life_story.h"

#include "core/random/seeded_stream.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "game/load_defs.h"

namespace Tolvaran {

namespace {

using Row = DefsLoader::TabRow;
constexpr auto Stream = GMathUtl::RandomType::emNpcBiography;

List<Str> pieces(const Str& text) {
  auto all = List<Str>::make();
  // The end itself still counts as a start, so an empty text gives one empty piece, and "30|"
  // gives "30" and "". The list is never empty, and GetEvent relies on that for days[0].
  for (size_t from = 0; from <= text.sv().size();) {
    const size_t bar = std::min(text.sv().find('|', from), text.sv().size());
    all.Add(text.sv().substr(from, bar - from));
    from = bar + 1;
  }
  return all;
}

// A row that repeats a number stands beside the first; translations go to the first.
template <class Def, class Read, class Translate>
List<Ref<Def>> loadRows(const char* folder, Read read, Translate translate) {
  auto defs = List<Ref<Def>>::make();
  for (Row row : DefsLoader::LoadTabFolder(folder, DefsLoader::FirstRow)) {
    auto def = make<Def>();
    def->id = row.Get<int>("ID");
    def->type = row.Get<int>("Type");
    def->FromMod = row.Flag();
    if (def->id == 0) continue;
    // A row that can't be read is logged and left out, and the rest still load.
    try {
      read(*def, row);
      translate(*def, row);
      defs.Add(def);
    } catch (const std::exception& e) { KLog::Err("{0}\nROW:{1}\n{2}", row.table().Source, row.Row(), e.what()); }
  }
  for (Row row : DefsLoader::LoadTabFolderLanguage(folder, 3, false)) {
    Ref<Def> def = defs.Find([id = row.Get<int>("ID")](auto& known) { return known->id == id; });
    if (def && def->CanFillLanText(row.Flag())) translate(*def, row);
  }
  return defs;
}

void readEvent(NpcBiographyDef& event, const Row& row) {
  constexpr auto Unknown = NpcBiographyKind(-1);
  event.kind = row.Get("Kind", Unknown);
  if (event.kind == Unknown) throw std::invalid_argument("no kind of event is called " + row["Kind"].str());
  // A negative rate would shrink the sum that RandomNpcBiography draws from.
  event.rate = std::max(row.Get<int>("Rate"), 0);
  event.times = row["Times"];
  event.flagid = row.Get<int>("FlagID");
}

}  // namespace

void LifeStory::InitConfig() {
  if (!needsLoading(events_)) return;
  words_ = loadRows<NpcBiographyTxtDef>(
      "Settings/NpcBiography/TxtDef", [](auto& word, const Row& row) { word.key = row["Key"]; },
      [](auto& word, const Row& row) { word.values = pieces(row["Values"]); });
  events_ = loadRows<NpcBiographyDef>("Settings/NpcBiography/Content", readEvent,
                                      [](auto& event, const Row& row) { event.content = row["Content"]; });
}

// Rows for others count in the sum, and pass their share on to the next that fits.
NpcBiographyDef* LifeStory::RandomNpcBiography(BiographyType type, NpcBiographyKind kind, int flagid) {
  std::vector<NpcBiographyDef*> rows;
  int sum = 0;
  for (auto& event : events_) {
    if (event->type != int(type) || event->kind != kind) continue;
    rows.push_back(event);
    sum += event->rate;
  }
  if (rows.empty()) return nullptr;
  // With rates 10, 20 and 30 for the flags 1, 2 and 1, a draw of 15 for flag 1 leaves 5, then -15
  // at a row for others, then -45: the third row is taken.
  int left = sum > 0 ? GMathUtl::Random(0, sum, Stream) : 0;
  for (NpcBiographyDef* row : rows)
    if ((left -= row->rate) <= 0 && row->flagid == flagid) return row;
  // Reached when the draw ends behind the last row that fits; then the first that fits is taken,
  // whatever its rate.
  auto first = std::ranges::find(rows, flagid, &NpcBiographyDef::flagid);
  return first == rows.end() ? nullptr : *first;
}

Ref<BiographyDescription> LifeStory::GetEvent(NpcBiographyDef* def) {
  auto below = [](int least, int bound) { return least < bound ? GMathUtl::Random(least, bound, Stream) : least; };
  auto event = make<BiographyDescription>();
  event->kind = int(def->kind);
  std::string text = def->content.str();
  for (auto& word : words_) {
    // Only words that occur use up a draw. The text is searched as it stands by now, so a value
    // put in earlier may hold the key of a later word.
    if (word->type != def->type || word->key.empty() || text.find(word->key.sv()) == std::string::npos) continue;
    const Str& value = word->values[below(0, word->values.Count() - 1)];
    text = replaceAll(text, word->key.str(), "[color=#9e6404]" + value.str() + "[/color]");
  }
  event->des = text;
  List<Str> days = pieces(def->times);
  // "30|200" draws from 30 up to 200, while "30" alone has the bound 0 and stays 30 without a
  // draw.
  event->day = below(toValue<int>(days[0], 0), days.Count() > 1 ? toValue<int>(days[1], 0) : 0);
  return event;
}

// Great events follow each other. Between them each turning point may come once, and at last the end: the longer they
// stay away, the likelier they get.
List<Ref<BiographyDescription>> LifeStory::draw(BiographyType type, int flagid, int seed, int firstDay) {
  using Chapter = NpcBiographyKind;
  auto life = List<Ref<BiographyDescription>>::make();
  // Keeps its own day from call to call: if the first event starts on day 100 and lasts 30, the
  // next starts on day 130. A kind without a fitting row adds nothing and takes no time.
  auto happens = [&, day = firstDay](Chapter kind) mutable {
    NpcBiographyDef* def = RandomNpcBiography(type, kind, flagid);
    if (!def) return;
    life.Add(GetEvent(def));
    life.last()->startday = day;
    day += life.last()->day;
  };
  std::vector<std::pair<Chapter, float>> chances;
  for (int kind = int(Chapter::End); kind <= int(Chapter::MajorEvnt); ++kind)
    chances.emplace_back(Chapter(kind), GameDefine::GetNpcBiographyRate(Chapter(kind)));

  // Has to come before the first event, which already draws.
  const SeededStream seeded(Stream, seed);
  happens(Chapter::Start);
  // Goes round the kinds until End comes, so the rate of End must be above zero. A chance that
  // fails grows by its rate: 0.2, 0.4, 0.6.
  for (size_t i = 0;; i = (i + 1) % chances.size()) {
    auto& [kind, chance] = chances[i];
    if (chance == 0) continue;
    if (chance < GMathUtl::Random(Stream)) {
      chance += GameDefine::GetNpcBiographyRate(kind);
      continue;
    }
    happens(kind);
    if (kind == Chapter::End) break;
    // Zero takes a turning point out of all later rounds, while a great event starts again from
    // its plain rate.
    chance = kind == Chapter::MajorEvnt ? GameDefine::GetNpcBiographyRate(kind) : 0;
  }
  return life;
}

}  // namespace Tolvaran

#include "story/biographies/life_story.inc"
