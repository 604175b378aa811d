#include "core/object/collector.h"

#include "core/object/fn.h"
#include "core/object/object_table.h"

namespace Tolvaran {

namespace {

// Counts, for each object, the references that come from outside of all known ones.
struct Outside final : ReferenceVisitor {
  explicit Outside(const ObjectTable& table) : counts(table.all.size()) {
    for (const Object* o : table.all) counts[ObjectTable::slot(o)] = ObjectTable::count(o);
    for (const Object* o : table.all) ObjectTable::visitReferences(o, *this);
  }
  void visit(const Object* held) override {
    if (!ObjectTable::isEmptyPlace(held)) --counts[ObjectTable::slot(held)];
  }
  std::vector<int32_t> counts;
};

// Everything that can be reached from what is held from outside. Objects nobody ever held count as held: they stand in
// static storage, or their maker is not done with them. What closed objects hold isn't reached through them.
struct Reached final : ReferenceVisitor {
  Reached(const ObjectTable& table, const Outside& outside, const std::vector<const Object*>& closed = {})
      : marks(table.all.size()) {
    for (const Object* o : closed) marks[ObjectTable::slot(o)] = 1;
    for (const Object* o : table.all)
      if (outside.counts[ObjectTable::slot(o)] > 0 || ObjectTable::count(o) == 0) visit(o);
    follow();
  }
  void follow() {
    while (!open.empty()) {
      const Object* o = open.back();
      open.pop_back();
      ObjectTable::visitReferences(o, *this);
    }
  }
  void visit(const Object* held) override {
    if (ObjectTable::isEmptyPlace(held)) return;
    char& mark = marks[ObjectTable::slot(held)];
    if (mark) return;
    mark = 1;
    open.push_back(held);
  }
  std::vector<char> marks;
  std::vector<const Object*> open;
};

// What a register holds but for some of it
struct Others final : ReferenceVisitor {
  Others(Reached& reached, const std::vector<Object*>& some) : reached(reached), passedOver(reached.marks.size()) {
    for (const Object* o : some) passedOver[ObjectTable::slot(o)] = 1;
  }
  void visit(const Object* held) override {
    if (!ObjectTable::isEmptyPlace(held) && !passedOver[ObjectTable::slot(held)]) reached.visit(held);
  }
  Reached& reached;
  std::vector<char> passedOver;
};

}  // namespace

std::vector<Object*> heldFromOutside() {
  const ObjectTable& table = ObjectTable::get();
  Outside outside(table);
  std::vector<Object*> held;
  for (Object* o : table.all)
    if (outside.counts[ObjectTable::slot(o)] > 0) held.push_back(o);
  return held;
}

std::vector<Object*> heldOnlyBy(const std::vector<const Object*>& registers, const std::vector<Object*>& listed) {
  const ObjectTable& table = ObjectTable::get();
  const Outside outside(table);
  auto closed = registers;
  for (const Object* o : table.all)  // who listens to events isn't held by that
    if (outside.counts[ObjectTable::slot(o)] > 0 && dynamic_cast<const Callable*>(o)) closed.push_back(o);
  Reached reached(table, outside, closed);
  Others others(reached, listed);
  for (const Object* o : registers) ObjectTable::visitReferences(o, others);
  reached.follow();
  std::vector<Object*> found;
  for (Object* o : listed)
    if (!reached.marks[ObjectTable::slot(o)]) found.push_back(o);
  return found;
}

size_t collectRings() {
  collectsRingsSoon = false;
  releaseEnded();
  ObjectTable& table = ObjectTable::get();
  std::vector<Ref<Object>> rings;
  {
    Reached reached(table, Outside(table));
    for (Object* o : table.all)
      if (!reached.marks[ObjectTable::slot(o)]) rings.emplace_back(o);
  }
  for (auto& o : rings) o->dropReferences();
  size_t count = rings.size();
  rings.clear();
  releaseEnded();
  return count;
}

void Object::visitReferences(ReferenceVisitor& visitor) const {
  const Class* c = getClass();
  auto start = reinterpret_cast<const char*>(this);
  for (uint32_t offset : c->references)
    if (auto held = *reinterpret_cast<const Object* const*>(start + offset)) visitor.visit(held);
  for (uint32_t offset : c->values)
    if (auto held = reinterpret_cast<const Value*>(start + offset)->counted()) visitor.visit(held);
}
void Object::dropReferences() {
  const Class* c = getClass();
  auto start = reinterpret_cast<char*>(this);
  for (uint32_t offset : c->references) *reinterpret_cast<Ref<Object>*>(start + offset) = nullptr;
  for (uint32_t offset : c->values) *reinterpret_cast<Value*>(start + offset) = nullptr;
}

}  // namespace Tolvaran
