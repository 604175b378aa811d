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
// static storage, or their maker is not done with them.
struct Reached final : ReferenceVisitor {
  Reached(const ObjectTable& table, const Outside& outside) : marks(table.all.size()) {
    for (const Object* o : table.all)
      if (outside.counts[ObjectTable::slot(o)] > 0 || ObjectTable::count(o) == 0) visit(o);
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

}  // namespace

std::vector<Object*> heldFromOutside() {
  const ObjectTable& table = ObjectTable::get();
  Outside outside(table);
  std::vector<Object*> held;
  for (Object* o : table.all)
    if (outside.counts[ObjectTable::slot(o)] > 0) held.push_back(o);
  return held;
}

// Looking through all objects of a large sect takes 25 ms.
static size_t leftLastTime = 0;
bool ringsMayPileUp() { return objectCount() > leftLastTime + leftLastTime / 2 + 100'000; }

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
  leftLastTime = objectCount();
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
