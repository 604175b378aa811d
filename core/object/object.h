#pragma once
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

#include "core/object/class_memory.h"
#include "core/object/main_thread.h"

namespace Tolvaran {

class Class;
class Object;

struct ReferenceVisitor {
  virtual void visit(const Object* held) = 0;

 protected:
  ~ReferenceVisitor() = default;
};

// The base of all classes with a reference count and described members. Always the first base, always made with `new`
// (or make<T>) and never copied by bytes.
class Object {
 public:
  using Self_ = Object;
  OWN_MEMORY(Object)

  Object();
  Object(const Object&) : Object() {}
  Object& operator=(const Object&) { return *this; }
  virtual ~Object();

  static const Class* classInfo();
  virtual const Class* getClass() const { return classInfo(); }

  // For the collector: all references of this object that the program knows of. Those of described members by default.
  virtual void visitReferences(ReferenceVisitor& visitor) const;
  virtual void dropReferences();

 private:
  friend void retain(const void* object);
  friend void release(const void* object);
  friend struct ObjectTable;

  mutable int32_t count_ = 0;
  mutable uint32_t ending_ : 1 = 0;
  uint32_t slot_ : 31 = 0;
};

void endLater(const Object* object);

// Any pointer here is one to an object whose class may not be known yet; Object stands at its start.
inline void retain(const void* object) {
  checkMainThread();
  if (object) ++static_cast<const Object*>(object)->count_;
}
inline void release(const void* object) {
  checkMainThread();
  auto o = static_cast<const Object*>(object);
  if (o && --o->count_ == 0 && !o->ending_) endLater(o);
}

// Frees what nobody holds any more. Called once at the end of each step, when no plain pointers are in use.
void releaseEnded();
size_t objectCount();

// A kept reference: for members, elements and captured values. Parameters and locals are plain pointers.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* p) : p_(p) { retain(p_); }
  Ref(const Ref& o) : p_(o.p_) { retain(p_); }
  Ref(Ref&& o) noexcept : p_(std::exchange(o.p_, nullptr)) {}
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& o)
      : Ref(static_cast<T*>(o.get())) {}
  Ref& operator=(Ref o) noexcept {
    std::swap(p_, o.p_);
    return *this;
  }
  ~Ref() { release(p_); }

  T* get() const { return p_; }
  T* operator->() const { return p_; }
  T& operator*() const { return *p_; }
  operator T*() const { return p_; }

 private:
  T* p_ = nullptr;
};

template <class T, class... A>
Ref<T> make(A&&... a) {
  return Ref<T>(new T(std::forward<A>(a)...));
}

}  // namespace Tolvaran
