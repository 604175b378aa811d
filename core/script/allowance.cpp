#include "core/script/allowance.h"

#include <chrono>
#include <map>

#include "core/script/faults.h"
#include "core/script/limits.h"
#include "core/script/machine_limits.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

namespace {

using Clock = std::chrono::steady_clock;

struct Account {
  std::string excess;  // what is told when it is used up
  double seconds = 0, bytes = 0;
  double times = 1;  // the usual allowance
  Clock::time_point seen = Clock::now();

  double mostSeconds() const { return times * Allowance::mostSeconds; }
  double mostBytes() const { return times * double(Allowance::mostBytes); }
  bool isUsedUp() const { return seconds > mostSeconds() || bytes > mostBytes(); }

  // Gives back a tenth of the time since it was last used, and memory in proportion: so a sound mod can be read again
  // and again, and a costly one hardly holds anybody up.
  void forgive() {
    const double share = std::chrono::duration<double>(Clock::now() - seen).count() / 10 / Allowance::mostSeconds;
    seconds = std::max(0., seconds - share * Allowance::mostSeconds);
    bytes = std::max(0., bytes - share * double(Allowance::mostBytes));
    seen = Clock::now();
  }
};

Account& accountOf(const std::string& owner) {
  static auto& all = *new std::map<std::string, Account>;
  Account& account = all[owner];
  if (account.excess.empty())
    account.excess = owner + ": reading it takes too long or too much memory, and is given up";
  account.forgive();
  return account;
}

// The work that goes on now
struct Use {
  Account* account;
  double secondsBefore;
  size_t bytesBefore;
  Allowance::Counts counts;
  volatile bool isUsedUp = false;

  double seconds() const { return account->seconds + ScriptLimits::secondsComputed() - secondsBefore; }
  double bytes() const {
    if (counts == Allowance::Counts::Time) return account->bytes;
    const size_t now = ScriptLimits::bytesUsed();
    return account->bytes + (now > bytesBefore ? double(now - bytesBefore) : 0);
  }
};
Use* volatile current = nullptr;

}  // namespace

void Allowance::use(const std::string& owner, const std::function<void()>& work, Counts counts) {
  if (!ScriptLimits::watchesThisThread()) return work();
  Account& account = accountOf(owner);
  struct Turn : Use, PutsBack {
    Turn(Account& account, Counts counts, bool& wasUsedUp)
        : Use{&account, ScriptLimits::secondsComputed(), ScriptLimits::bytesUsed(), counts},
          outer(current),
          wasUsedUp(wasUsedUp) {
      current = this;
      stand();
    }
    ~Turn() override {
      current = outer;
      wasUsedUp = isUsedUp;
      const double seconds = this->seconds(), bytes = this->bytes();
      account->seconds = seconds;
      account->bytes = bytes;
      account->seen = Clock::now();  // on a busy machine, reading itself takes far longer than it computes
    }
    Use* outer;
    bool& wasUsedUp;
  };
  if (account.isUsedUp()) throw TooCostly(account.excess.c_str());
  bool wasUsedUp = false;
  try {
    Turn turn(account, counts, wasUsedUp);
    Faults::survive([](void* work) { return (*static_cast<const std::function<void()>*>(work))(), 0; },
                    const_cast<std::function<void()>*>(&work));
  } catch (const std::exception&) {
    if (wasUsedUp) throw TooCostly(account.excess.c_str());
    throw;
  }
}

void Allowance::renew(const std::string& owner, size_t sizeOfFile) {
  Account& account = accountOf(owner);
  account.seconds = account.bytes = 0;
  const double left = double(mostOfMachine) - double(ScriptLimits::bytesUsed());
  account.times = std::clamp(left / double(mostBytes), 1., 1 + double(sizeOfFile) / LargeFile);
}

void Allowance::leaveOut(double seconds) {
  if (current) current->secondsBefore += seconds;
}

// Work that asks for memory ends by an exception from check(), which cleans up. Other work is left in the middle.
void Allowance::tick(void* context) {
  Use* use = current;
  if (!use) return;
  const double seconds = use->seconds();
  const double most = use->account->mostSeconds();
  if (seconds > most || use->bytes() > use->account->mostBytes()) use->isUsedUp = true;
  if (seconds > 1.5 * most) Faults::abandon(context);
}

bool Allowance::isUsedUp() { return current && current->isUsedUp; }

void Allowance::check(size_t size) {
  Use* use = current;
  if (!use) return;
  if (double(size) > use->account->mostBytes()) use->isUsedUp = true;
  if (use->isUsedUp) throw TooCostly(use->account->excess.c_str());
}

}  // namespace Tolvaran
