#include "core/script/first_values.h"

#include "core/script/binding.h"

namespace Tolvaran {

template <class Use>
static void forEachInside(Container& list, Use use) {
  if (list.type->kind == Kind::Set || !isContainer(list.type->element->kind)) return;
  const void* key;
  void* element;
  for (size_t at = 0; list.next(at, key, element);)
    if (Object* inner = load(*list.type->element, element).counted()) use(*static_cast<Container*>(inner));
}

void FirstValues::watch(Container& list) {
  lists_.try_emplace(&list, false);
  forEachInside(list, [this](Container& inner) { watch(inner); });
}

bool FirstValues::isChanged(Container& list) const {
  auto known = lists_.find(&list);
  bool any = known != lists_.end() && known->second;
  forEachInside(list, [&](Container& inner) { any = any || isChanged(inner); });
  return any;
}

void FirstValues::keep(const StaticDef& member) {
  const Kind kind = member.type->kind;
  const bool isPlain = kind == Kind::Text || (!isCounted(kind) && kind != Kind::Any);
  if (values_.contains(&member) || member.constant || !(isPlain || isContainer(kind))) return;
  if (isPlain) {
    values_[&member] = load(*member.type, member.place);
  } else if (auto list = static_cast<Container*>(*static_cast<Object* const*>(member.place))) {
    values_[&member] = Value(kind, Lua::copyOf(*list).get());
    held_[&member] = list;
    watch(*list);
  }
}

void FirstValues::putBack() {
  for (auto& [member, value] : std::exchange(values_, {})) {
    const auto held = held_.find(member);
    if (held == held_.end()) {
      store(*member->type, member->place, value);
      continue;
    }
    Container& list = *held->second;
    const bool isStillThere = *static_cast<Object* const*>(member->place) == &list;
    if (!isStillThere || !isChanged(list)) continue;
    // Others may know the same list.
    auto& before = *static_cast<Container*>(value.counted());
    list.clear();
    const void* key;
    void* element;
    for (size_t at = 0; before.next(at, key, element);) {
      void* place = list.add(list.type->kind == Kind::List ? nullptr : key);
      if (list.type->kind != Kind::Set) store(*list.type->element, place, load(*list.type->element, element));
    }
  }
  held_.clear();
  lists_.clear();
}

}  // namespace Tolvaran
