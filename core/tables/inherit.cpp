/*
 * Completes and combines objects member by member, over the fields of the nearest class that both
 * share. `inherit` fills the gaps of a child from its parent, while `mergeInto` brings what is
 * given in b into a. Both refuse closed members before they write, hold a `WritesInto` meanwhile
 * and ask `isLeft` about each member. Records inside go through the same function again, which
 * ends at once where both sides already share one object.
 */
#include "core/tables/inherit.h"

#include "core/script/before_call.h"
#include "core/script/first_values.h"
#include "core/state/raised.h"
#include "core/tables/members.h"
#include "core/tables/storage.h"
#include "core/xml/xml_element.h"

namespace Tolvaran {

namespace {

// Compared with a sum of squares, so lengths below about 0.00001 count as zero: 0.000005 gives
// 2.5e-11 and is unset, 0.00002 gives 4e-10 and is set.
constexpr float NEARLY_ZERO = 9.9999994e-11f;
using Elements = List<Ref<XmlElement>>;

template <class T>
const T& at(const void* place) {
  return *static_cast<const T*>(place);
}

bool nearlyZero(const void* place, int count) {
  const float* parts = static_cast<const float*>(place);
  float sum = 0;
  for (int i = 0; i < count; ++i) sum += parts[i] * parts[i];
  return sum < NEARLY_ZERO;
}

void copyValue(const Type& type, void* to, const void* from) {
  if (type.kind == Kind::Text) {
    *static_cast<Str*>(to) = at<Str>(from);
  } else if (type.kind == Kind::Any) {
    *static_cast<Value*>(to) = at<Value>(from);
  } else if (isCounted(type.kind)) {
    *static_cast<Ref<Object>*>(to) = at<Ref<Object>>(from);
  } else {
    std::memcpy(to, from, type.size);
  }
}

bool isCompletionFlag(const Member& member) { return std::string_view(member.name) == "_Init"; }

// While one lives, parts of a definition are written for a script.
inline thread_local bool writesForGood = false;
struct WritesInto : Raised {
  // Once the flag is up, nested calls keep it up, so records inside a definition are treated like
  // the definition itself.
  explicit WritesInto(Object* written)
      : Raised(writesForGood,
               writesForGood || (FirstValues::inheritsForCaller && FirstValues::isWrittenForGood(*written))) {}
};

// Whether this member is none to be written: for a script a definition becomes like another one, but stays itself.
bool isLeft(Object* written, const Member& member) {
  if (isCompletionFlag(member) || (writesForGood && isFoundBy(*written->getClass(), member.name))) return true;
  if (writesForGood) FirstValues::keepForCaller(*written, member);
  return false;
}

// The elements of `base`, then those of `own`, of which each replaces all earlier ones of its name.
Elements mergeElements(const Elements& base, const Elements& own) {
  // A new list, since the base still belongs to the parent. From A=1, B=2 and own B=3, C=4 comes
  // A=1, B=3, C=4.
  Elements merged = Elements::make();
  merged.AddRange(base);
  for (auto& element : own) {
    merged.RemoveAll([&](auto& other) { return other->Name == element->Name; });
    merged.Add(element);
  }
  return merged;
}

bool isParameters(const Member& member) { return member.field->flags & XmlRest; }

bool hasDefaults(const Class* type) {
  for (auto c = type; c; c = c->base) {
    if (c->def->defaults) return true;
  }
  return false;
}

void inheritMember(const Member& member, void* own, const void* inherited) {
  const Type& type = *member.type;
  if (isUnset(type, own)) return copyValue(type, own, inherited);
  if (isParameters(member)) {
    auto& elements = *static_cast<Elements*>(own);
    if (at<Elements>(inherited)) elements = mergeElements(at<Elements>(inherited), elements);
    return;
  }
  if (type.kind != Kind::Object) return;
  const Object* parent = at<const Object*>(inherited);
  const Class* declared = type.getClass();
  // A record whose parent has none is completed from the defaults of its declared class, but only
  // if that class or a base declares some.
  if (!parent && declared && hasDefaults(declared)) parent = defaultObject(declared);
  if (parent) inherit(at<Object*>(own), parent);
}

// Appends the elements that the list doesn't have yet.
void addMissing(const Type& type, Container* list, Container* more) {
  size_t position = 0;
  const void* key = nullptr;
  void* element = nullptr;
  while (more->next(position, key, element)) {
    const Value value = load(*type.element, element);
    size_t known = 0;
    void* other = nullptr;
    bool found = false;
    while (!found && list->next(known, key, other)) found = load(*type.element, other) == value;
    // The list is searched afresh for each element, so repeats within `more` are added once: [1,
    // 2] and [2, 3, 3] give [1, 2, 3].
    if (!found) copyValue(*type.element, list->add(nullptr), element);
  }
}

}  // namespace

bool isUnset(const Type& type, const void* place) {
  switch (type.kind) {
    case Kind::Int32: return at<int>(place) == UNSET;
    case Kind::Float: return at<float>(place) == UNSET;
    case Kind::Enum: return at<int>(place) == 0;
    case Kind::Vec2: return nearlyZero(place, 2);
    case Kind::Vec3: return nearlyZero(place, 3);
    case Kind::Color: return nearlyZero(place, 4);
    case Kind::List: return !at<Container*>(place) || at<Container*>(place)->count() == 0;
    case Kind::Text:
    case Kind::Object:
    case Kind::Set:
    case Kind::Dict:
    case Kind::Func:
    case Kind::Any: return Storage::isClear(type, place);
    // A bool lands here, so a child's false is kept against a parent's true, and in `mergeInto`
    // false replaces true.
    default: return false;
  }
}

void inherit(Object* child, const Object* parent) {
  if (child == parent) return;
  refuseClosedMembers(child);
  const WritesInto its(child);
  for (const Member& member : sharedClass(child, parent).fields)
    if (!isLeft(child, member)) inheritMember(member, member.place(child), member.place(parent));
}

void mergeInto(Object* a, const Object* b) {
  if (a == b) return;
  refuseClosedMembers(a);
  const WritesInto its(a);
  for (const Member& member : sharedClass(a, b).fields) {
    if (isLeft(a, member)) continue;
    void* to = member.place(a);
    void* from = member.place(b);
    const Type& kind = *member.type;
    if (isUnset(kind, from)) continue;
    if (isUnset(kind, to)) {
      copyValue(kind, to, from);
    } else if (isParameters(member)) {
      auto& elements = *static_cast<Elements*>(to);
      // Here b's elements are the base, so where names meet, those of a win, unlike plain values.
      elements = mergeElements(at<Elements>(from), elements);
    } else if (kind.kind == Kind::List) {
      addMissing(kind, at<Container*>(to), at<Container*>(from));
    } else if (kind.kind == Kind::Object) {
      mergeInto(at<Object*>(to), at<const Object*>(from));
    } else if (!isCounted(kind.kind) && kind.kind != Kind::Text) {
      // A text that a already has stays, as do counted values that no branch above handles.
      copyValue(kind, to, from);
    }
  }
}

Object* defaultObject(const Class* type) {
  static std::unordered_map<const Class*, Ref<Object>> all;
  // The entry stands as null while the object is made, so a request for the same class meanwhile
  // gets null instead of endless recursion. New entries can invalidate `found`, hence the second
  // lookup below.
  auto [found, isNew] = all.try_emplace(type);
  if (isNew) {
    Ref<Object> made = type->create();
    if (made) type->applyDefaults(made);
    all[type] = made;  // making it may have asked for others
    return made;
  }
  return found->second;
}

}  // namespace Tolvaran
