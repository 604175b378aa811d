#pragma once
#include "core/object/object.h"
#include "engine/draw/identity.h"

namespace Tolvaran::Engine {

// What can be destroyed while others still hold it: scene objects and components.
class Entity : public Object {
 public:
  int id() const { return id_; }
  bool destroyed() const { return destroyed_; }

 protected:
  bool destroyed_ = false;

 private:
  int id_ = nextIdentity();
};

// A reference that reads as none once its object is destroyed. Members and list elements that outlive
// what they point to are of this type.
template <class T>
class Handle {
 public:
  Handle() = default;
  Handle(T* object) : ref_(object) {}
  template <class U>
  Handle(const Ref<U>& object) : ref_(object) {}

  T* get() const { return ref_ && !asEntity()->destroyed() ? static_cast<T*>(ref_) : nullptr; }
  operator T*() const { return get(); }
  T* operator->() const { return get(); }

 private:
  // Entities begin where their objects begin, so T may be incomplete here.
  const Entity* asEntity() const {
    return reinterpret_cast<const Entity*>(static_cast<const void*>(static_cast<T*>(ref_)));
  }
  Ref<T> ref_;
};

}  // namespace Tolvaran::Engine
