#pragma once
#include <optional>
#include <set>
#include <unordered_map>

#include "core/object/class.h"
#include "core/object/container.h"

namespace Tolvaran {

Ref<Container> sameContent(Container& list);  // a new one

// Static members outlive the game that a script belongs to, and so do the lists that lie there, constant ones too. What
// scripts do to them is taken back when their environment ends, as is what they write into definitions.
class FirstValues {
 public:
  void keep(const StaticDef& member);         // a script is about to write it, or gets hold of its list
  void noteWritten(const StaticDef& member);  // by a script
  void keep(Object& record, const Member& member);
  void watch(Container& list, bool isConstant);
  // What a class gives without an object, by a property or an operation. A list that isn't made anew each time is one
  // of the whole program.
  void watchShared(const Value& given);
  bool mustCopy(const Container& list) const {
    auto known = lists_.find(&list);
    return known != lists_.end() && !known->second.before;
  }
  void copy(const Container& list);  // a script is about to change it
  void putBack();

  // An operation writes for a script, as by a path. Whether it has come to something that outlives the game; what lies
  // in it does so, too.
  static bool isWrittenForGood(const Object& reached);
  // A definition that a script has made shares what lies in another one, and the script may change it there.
  void lend(const Value& part);
  static void lendPartsToCaller(const Object& definition);
  static void keepForCaller(Object& record, const Member& member);
  static void keepForCaller(Container& list);
  static void refuseFoundBy(const Class& kind, std::string_view member);  // throws if saves find such objects by it
  // While it is on, records are completed or merged because a script says so. What the game completes or makes by
  // itself, also for a script, stays as it is.
  static inline thread_local constinit bool inheritsForCaller = false;

 private:
  struct Static {
    Value first;
    std::optional<Value> written;
  };
  struct Contents {
    Ref<Container> list, before;  // null until a script changes it
  };
  struct OfRecord {
    Ref<Object> record;
    const Member* member;
    Value first;
  };
  void watchRecord(Object& record);
  void lendPartsOf(const Object& whole);

  std::unordered_map<const StaticDef*, Static> members_;
  std::unordered_map<const Container*, Contents> lists_;  // with those inside
  std::set<std::pair<const Object*, const Member*>> kept_;
  std::vector<OfRecord> records_;  // put back from the last to the first: a property and a field can be one value
};

}  // namespace Tolvaran
