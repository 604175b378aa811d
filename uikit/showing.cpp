/*
 * Times what is shown and puts the dearest elements to rest when frames stay slow. A Showing
 * starts its clock when made, and when it ends it adds its seconds to a list that all of them
 * share. nextFrame() sums that list, counts slow frames in a row and empties it, so it belongs
 * between two frames.
 */
#include "uikit/showing.h"

#include "core/script/before_call.h"
#include "core/script/faults.h"
#include "core/script/limits.h"
#include "uikit/root.h"

namespace Tolvaran::UI {

namespace {

struct Cost {
  Ref<Element> what;
  double seconds;
  bool isPicture;
};
std::vector<Cost>& costs() {
  static auto& ofFrame = *new std::vector<Cost>;
  return ofFrame;
}

double mostInAFrame() { return ScriptLimits::mostSeconds / 10; }

// The dearest ones, until the rest can be shown.
void giveUpSome(double total) {
  std::ranges::sort(costs(), std::greater(), &Cost::seconds);
  Root* const screen = Root::instance();
  for (auto& [what, seconds, isPicture] : costs()) {
    // Stops at half the limit, so that the next frame has room: with a limit of 2 and costs of 3,
    // 1.5 and 0.5, the first two go.
    if (total < mostInAFrame() / 2) return;
    if (!isPicture && (screen->getChildIndex(what) < 0 || isPlayersAlone(what))) continue;
    total -= seconds;
    OwnStep::rest(what);
  }
}

}  // namespace

Showing::Showing(Element* what)
    : OwnStep(what), what_(what), begun_(ScriptLimits::secondsComputed()), outer_(std::exchange(innermost_, this)) {}

Showing::~Showing() {
  const Raised whole(ScriptLimits::mustFinish);  // also after a turn that took too long
  innermost_ = outer_;
  const double seconds = ScriptLimits::secondsComputed() - begun_;
  // The Showing around a picture takes this time off its own, so no second counts twice: 5 with a
  // picture of 4 become 1 and 4.
  if (isPicture_ && outer_) outer_->ofPictures_ += seconds;
  costs().push_back({what_, seconds - ofPictures_, isPicture_});
}

void Showing::nextFrame() {
  const int enough = restingCount() == 0 ? 3 : 1;  // once it may be the machine
  static int slowFrames = 0;
  double total = 0;
  for (auto& cost : costs()) total += cost.seconds;
  slowFrames = Faults::afterMods && total > mostInAFrame() ? slowFrames + 1 : 0;
  if (slowFrames >= enough) {
    giveUpSome(total);
    slowFrames = 0;
  }
  costs().clear();
}

bool Showing::scriptsMayAdd() {
  constexpr size_t Enough = 4;
  return OwnStep::restingCount() < Enough;
}

}  // namespace Tolvaran::UI
