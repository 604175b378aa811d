#pragma once
#include <tuple>

#include "core/object/value.h"

namespace Tolvaran {

// What a callback holds: a C++ function or one of a script.
class Callable : public Object {
 public:
  // `inner` is the function to which this one only passes its calls on.
  explicit Callable(int parameters = 0, Callable* inner = nullptr);
  ~Callable() override;

  Value invoke(const Value* arguments, int count);  // missing arguments are null
  // The function itself, which scripts get back as the one they gave.
  Callable* origin() { return inner_ ? inner_->origin() : this; }
  // Whether removing one removes the other.
  bool same(const Callable& other) const;
  // Objects captured by a lambda are unknown to the collector. They are released when the callback itself is.
  void visitReferences(ReferenceVisitor& visitor) const override;
  void dropReferences() override;

 protected:
  virtual Value run(const Value* arguments, int count) = 0;
  virtual bool equals(const Callable& other) const;

  const Ref<Callable> inner_;

 private:
  int parameters_;
};
[[noreturn]] void throwNullCall();

// Whether a callback's parameter or result can be given by a script: known values and objects, but no plain references.
template <class T>
constexpr bool isOpenToScripts() {
  using U = std::remove_cvref_t<T>;
  if constexpr (std::is_pointer_v<U> && !std::is_class_v<std::remove_pointer_t<U>>) return false;
  if constexpr (std::is_lvalue_reference_v<T> && !std::is_const_v<std::remove_reference_t<T>>) return false;
  return typeOf<U>.size > 0;
}

// A callback of any kind, as kept in members: a function, a lambda, a method of an object, or a script's function.
template <class R, class... A>
class Fn<R(A...)> {
 public:
  class Body : public Callable {
   public:
    explicit Body(Callable* inner = nullptr) : Callable(sizeof...(A), inner) {}
    virtual R call(A... a) = 0;

   private:
    Value run(const Value* arguments, int) override { return unpack(arguments, std::index_sequence_for<A...>()); }
    template <size_t... I>
    Value unpack([[maybe_unused]] const Value* a, std::index_sequence<I...>) {
      if constexpr (!(isOpenToScripts<A>() && ...))
        return {};
      else if constexpr (std::is_void_v<R> || !isOpenToScripts<R>())
        return call(Unboxed<std::remove_cvref_t<A>>::from(a[I])...), Value();
      else
        return call(Unboxed<std::remove_cvref_t<A>>::from(a[I])...);
    }
  };

  Fn() = default;
  Fn(std::nullptr_t) {}
  template <class F>
  requires(!std::is_same_v<std::remove_cvref_t<F>, Fn> && std::is_invocable_r_v<R, F&, A...>) Fn(F f) {
    if constexpr (requires { f.isBoundMethod; })
      body_ = new Bound<F>(std::move(f));
    else
      body_ = new Closure<F>(std::move(f));
  }
  explicit Fn(Body* body) : body_(body) {}
  static Fn of(Callable* f) {
    if (!f) return {};
    if (auto body = dynamic_cast<Body*>(f)) return Fn(body);
    return Fn(new Adapter(f));
  }

  R operator()(A... a) const {
    if (!body_) throwNullCall();
    Ref<Body> body = body_;  // the callback may replace itself
    return body->call(static_cast<A>(a)...);
  }
  explicit operator bool() const { return body_.get(); }
  bool operator==(const Fn& o) const {
    return body_.get() == o.body_.get() || (body_ && o.body_ && body_->same(*o.body_));
  }
  Callable* callable() const { return body_.get(); }

  // Several callbacks in one place, called in the order of adding.
  Fn& operator+=(const Fn& f) {
    if (!f) return *this;
    if (!body_) return *this = f;
    auto chain = new Chain;
    chain->all = parts();
    chain->all.push_back(f);
    return *this = Fn(chain);
  }
  Fn& operator-=(const Fn& f) {
    auto all = parts();
    auto last = std::find(all.rbegin(), all.rend(), f);
    if (last == all.rend()) return *this;
    all.erase(std::next(last).base());
    if (all.size() < 2) return *this = all.empty() ? Fn() : Fn(all[0]);
    auto chain = new Chain;
    chain->all = std::move(all);
    return *this = Fn(chain);
  }

 private:
  template <class F>
  struct Closure final : Body {
    explicit Closure(F f) : f(std::move(f)) {}
    R call(A... a) override { return f(static_cast<A>(a)...); }
    F f;
  };
  template <class F>
  struct Bound final : Body {
    explicit Bound(F f) : f(std::move(f)) {}
    R call(A... a) override { return f(static_cast<A>(a)...); }
    bool equals(const Callable& other) const override {
      auto o = dynamic_cast<const Bound*>(&other);
      return o && o->f == f;
    }
    void visitReferences(ReferenceVisitor& visitor) const override { visitor.visit(f.object); }
    F f;
  };
  // For functions of scripts.
  struct Adapter final : Body {
    explicit Adapter(Callable* f) : Body(f) {}
    R call(A... a) override {
      const Value values[sizeof...(A) + 1] = {Value(a)...};
      Value result = this->inner_->invoke(values, sizeof...(A));
      if constexpr (!std::is_void_v<R>) return result.to<std::remove_cvref_t<R>>();
    }
  };
  struct Chain final : Body {
    R call(A... a) override {
      for (size_t i = 0; i + 1 < all.size(); ++i) all[i](a...);
      return all.back()(static_cast<A>(a)...);
    }
    void visitReferences(ReferenceVisitor& visitor) const override {
      for (auto& f : all) visitor.visit(f.callable());
    }
    std::vector<Fn> all;
  };
  std::vector<Fn> parts() const {
    if (auto chain = dynamic_cast<Chain*>(body_.get())) return chain->all;
    return body_ ? std::vector<Fn>{*this} : std::vector<Fn>{};
  }

  Ref<Body> body_;
};
template <class... A>
using Action = Fn<void(A...)>;

template <class S>
struct Kept<Fn<S>> {
  using type = Ref<Object>;
};
template <class S>
struct TypeMaker<Fn<S>> {
  static Object* makeFn(Callable* f) { return Fn<S>::of(f).callable(); }
  static constexpr Type make() { return {.kind = Kind::Func, .size = 8, .name = "delegate", .makeFn = makeFn}; }
};

// A method with its object and first arguments. Two made alike are equal, so that one removes the other:
//   bag->OnChange += method(this, &Window::onBag);   bag->OnChange -= method(this, &Window::onBag);
template <class T, class M, class... Bound>
struct BoundMethod {
  Ref<T> object;
  M method;
  std::tuple<Bound...> bound;

  static constexpr bool isBoundMethod = true;
  bool operator==(const BoundMethod&) const = default;
  template <class... A>
  requires std::is_invocable_v<M, T*, const Bound&..., A...>
  decltype(auto) operator()(A&&... a) const {
    return std::apply(
        [&](auto&... b) -> decltype(auto) { return std::invoke(method, object.get(), b..., std::forward<A>(a)...); },
        bound);
  }
};
template <class T, class M, class... Bound>
BoundMethod<T, M, std::decay_t<Bound>...> method(T* object, M f, Bound&&... bound) {
  return {object, f, {std::forward<Bound>(bound)...}};
}

}  // namespace Tolvaran
