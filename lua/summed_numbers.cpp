// What scripts may add to what the game sums up. A strength that is divided by a distance of nought, or a share of
// nothing, would stay in the sum for good: whoever has it never walks again.
#include "core/object/class.h"
#include "core/script/before_call.h"

namespace Tolvaran {

namespace {

// Whoever adds without end mostly wants all that there is room for. But what these add is taken away again when an
// effect ends, and endless less endless is no number.
bool isTakenBack(std::string_view operation, int place) {
  constexpr std::string_view Operations[] = {"AddAddion",   "AddBaseAddion", "AddEliteModifier",     "AddMapProperty",
                                             "AddModifier", "Addv2Addion",   "AddModifier2FightPart"};
  return (place == 1 || place == 2) && std::ranges::count(Operations, operation) > 0;
}

// A window shows a share of nothing as nothing.
bool onlyShows(const Class* owner) {
  for (; owner; owner = owner->base)
    if (owner->name.starts_with("Tolvaran.UI.") || owner->name.starts_with("Tolvaran.Engine.")) return true;
  return false;
}

// Such as for a chance of 0 / 0: there is no object that would change.
bool onlyAnswers(const Class* owner, const Method& operation) {
  return onlyLooks(operation) || (!owner && operation.forms[0].def->results > 0);
}

// Players read "NaN" there, and the story goes on: "{0}% of the fights were won".
bool isForText(const Method& operation, int place) {
  return std::ranges::all_of(operation.forms, [=](const Method::Form& form) {
    const Type* const* type = form.def->parameters;
    for (int i = 0; type && *type && i < place; ++i) ++type;
    return !type || !*type || (*type)->kind == Kind::Text;  // all that follow the parameters go into texts, too
  });
}

[[maybe_unused]] const auto Told =
    takesEndless = [](const Class* owner, const Method* operation, int place, double number) {
      if (!std::isnan(number)) return !operation || !isTakenBack(operation->name, place);
      return onlyShows(owner) || (operation && (onlyAnswers(owner, *operation) || isForText(*operation, place)));
    };

}  // namespace

}  // namespace Tolvaran
