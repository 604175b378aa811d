/*
 * Tells what is wrong with the texts of one row in a table of events. EventTexts holds what a
 * class of event reads in which column; the constructor picks the entries of the row's ClassName,
 * and faults() goes through the four columns by them. A name is looked for in an enumeration or,
 * through the two functions handed in, in a folder. One that isn't there, or that the event
 * doesn't read, is then tried in the event's other places, for a better hint. A class without
 * entries brings no faults.
 */
#include "mods/checks/event_texts.h"

#include <algorithm>
#include <ranges>
#include <span>

#include "core/files/tab_table.h"
#include "core/object/class.h"
#include "core/text/nearest.h"
#include "core/text/string_util.h"

namespace Tolvaran {

namespace {

// How namesIn cuts a cell: for One it names no separators, for the other two it cuts at bars and
// at commas.
enum class Names {
  One,
  Several,  // parted by bars
  First     // what stands behind it are numbers
};

// An event may have two entries for one column if fParam1 tells them apart: sParam1 of EventNpc is
// looked for in Npc/Moods with 0, in Modifiers with 1.
struct EventText {
  std::string_view event, column;
  std::string_view of;  // a folder in Settings/, or an enumeration
  Names names = Names::One;
  bool isNeeded = false;
  std::string_view fParam1 = {};  // counts only with this
};

// For isNeeded. An entry with it must name a folder and no enumeration, as the fault for an empty
// cell speaks of Settings/.
constexpr bool Needed = true;
constexpr EventText EventTexts[] = {
    {"EventA2HAnimal", "sParam1", "Npc/Race", Names::First, Needed},
    {"EventA2HAnimal", "sParam3", "World/Places"},
    {"EventAnimalAttack", "sParam1", "Npc/Race", Names::Several, Needed},
    {"EventAnimalJoin", "sParam1", "Npc/Race", Names::One, Needed},
    {"EventAttack", "sParam1", "g_emNpcRichLable"},
    {"EventAttack", "sParam2", "Npc/Race"},
    {"EventBoss", "sParam1", "Npc/Race", Names::One, Needed},
    {"EventItemDrop", "sParam1", "g_emItemLable", Names::First},
    {"EventItemDrop", "sParam2", "ThingDef", Names::Several},
    {"EventJGComing", "sParam1", "g_emThingType"},
    {"EventJGComing", "sParam2", "ThingDef", Names::Several},
    {"EventJoin", "sParam1", "Npc/Race"},
    {"EventMonster", "sParam1", "Npc/Race", Names::One, Needed},
    {"EventNpc", "sParam1", "Npc/Moods", Names::One, Needed, "0"},
    {"EventNpc", "sParam1", "Modifiers", Names::One, Needed, "1"},
    {"EventPower", "sParam4", "World/Places", Names::Several},
    {"EventSecret", "sParam1", "Secrets", Names::Several, Needed},
    {"EventSocial", "sParam4", "World/Places", Names::Several},
    {"EventSpecialAttack", "sParam1", "g_emNpcRichLable"},
    {"EventSpecialAttack", "sParam2", "Npc/Race"},
    {"EventVisitor", "sParam2", "Npc/Race"},
    {"EventWalker", "sParam3", "Npc/Race"},
    {"EventWeather", "sParam1", "Weather", Names::One, Needed},
    {"EventWeight", "sParam1", "World/Events", Names::Several, Needed},
    {"EventYaoShouAttack", "sParam1", "Npc/Race"},
    {"EventYaoShouAttack", "sParam2", "Npc/SpDrop"},
};

class TextsOfEvent {
 public:
  TextsOfEvent(const KTabObject& events, int row, const LackOf& lackOf, const IsThere& isThere)
      : events_(events), row_(row), lackOf_(lackOf), isThere_(isThere), event_(cell("ClassName")) {
    // Entries keep their order in known_, and placeMeant proposes the first that fits.
    for (auto& text : EventTexts)
      if (text.event == event_) known_.push_back(&text);
  }

  std::vector<std::string> faults() const {
    std::vector<std::string> found;
    if (known_.empty()) return found;
    for (std::string_view column : {"sParam1", "sParam2", "sParam3", "sParam4"}) {
      const EventText* text = textIn(column);
      // Must outlive the loop below: namesIn returns views into it.
      const std::string written = cell(column);
      // Where the event reads nothing, a name has no lack, and is told of only if placeMeant finds
      // a place for it.
      for (std::string_view name : namesIn(written, text ? text->names : Names::One)) {
        const std::string lack = text ? lackOf(name, text->of) : "";
        if (text && lack.empty()) continue;
        if (std::string meant = placeMeant(name, column); !meant.empty())
          found.push_back(formatText("{0} can't use {1} as its {2}; did you mean {3}?", event_, name, column, meant));
        else if (!lack.empty())
          found.push_back(lack);
      }
    }
    // An empty cell is told of only if nothing else was: a name in the wrong column may explain
    // it. As found grows here, too, at most one such fault comes out.
    for (const EventText* text : known_)
      if (found.empty() && text->isNeeded && counts(*text) && cell(text->column).empty())
        found.push_back(
            formatText("{0} never comes without a name of Settings/{1} as its {2}", event_, text->of, text->column));
    return found;
  }

 private:
  std::string cell(std::string_view column) const {
    const std::string* text = events_.cell(row_, events_.GetColumnNumber(column));
    return text ? std::string(trimmed(*text)) : std::string();
  }

  // Compared as numbers, so that 1 and 1.0 in the table mean the same.
  bool counts(const EventText& text) const {
    return text.fParam1.empty() || toValue<float>(text.fParam1) == toValue<float>(cell("fParam1"));
  }

  // What the event reads there; null if it reads nothing.
  const EventText* textIn(std::string_view column) const {
    // A kind of items only counts where none is named.
    if (event_ == "EventItemDrop" && column == "sParam1" && !cell("sParam2").empty()) return nullptr;
    // If fParam1 of EventNpc is 2, neither of its entries counts, and its sParam1 is taken as not
    // read.
    const auto found = std::ranges::find_if(known_, [&](auto text) { return text->column == column && counts(*text); });
    return found == known_.end() ? nullptr : *found;
  }

  // With First, "Wolf|3|5" gives Wolf alone. Blank pieces don't count as the first, so "|Wolf|3"
  // gives the same.
  static std::vector<std::string_view> namesIn(std::string_view written, Names names) {
    std::vector<std::string_view> found;
    for (std::string_view name : splitText(written, names == Names::One ? "" : "|,"))
      if (!trimmed(name).empty() && (names != Names::First || found.empty())) found.push_back(trimmed(name));
    return found;
  }

  // A place that begins with g_em but that findEnum doesn't know goes to lackOf_ like a folder.
  std::string lackOf(std::string_view name, std::string_view place) const {
    const EnumInfo* members = place.starts_with("g_em") ? findEnum(place) : nullptr;
    if (!members) return lackOf_(name, place);
    if (parseEnum(members, name)) return {};
    const std::span values(members->values, size_t(members->count));
    return formatText("there is no {0} {1}{2}", place, name, didYouMean(name, std::views::keys(values)));
  }

  bool isThere(std::string_view name, std::string_view place) const {
    const EnumInfo* members = place.starts_with("g_em") ? findEnum(place) : nullptr;
    return members ? bool(parseEnum(members, name)) : isThere_(name, place);
  }

  // Another parameter that could have this name, and has none
  std::string placeMeant(std::string_view name, std::string_view column) const {
    // In the name's own column the entry that counts is of no more use, only one for another
    // fParam1: a name from Modifiers in EventNpc with fParam1 0 yields "fParam1 1". Another column
    // must be empty, else the hint would push out what stands there.
    for (const EventText* text : known_) {
      if (text->column == column ? counts(*text) : !cell(text->column).empty()) continue;
      if (!isThere(name, text->of)) continue;
      return text->column == column ? "fParam1 " + std::string(text->fParam1) : std::string(text->column);
    }
    return {};
  }

  const KTabObject& events_;
  const int row_;
  const LackOf& lackOf_;
  const IsThere& isThere_;
  // Set by cell(), which reads events_ and row_: it must stay declared below them.
  const std::string event_;
  std::vector<const EventText*> known_;
};

}  // namespace

// The object keeps references to these arguments, so it is made for this call alone.
std::vector<std::string> faultsOfEventTexts(const KTabObject& events, int row, const LackOf& lackOf,
                                            const IsThere& isThere) {
  return TextsOfEvent(events, row, lackOf, isThere).faults();
}

}  // namespace Tolvaran
