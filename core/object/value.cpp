#include "core/object/value.h"

#include <charconv>
#include <stdexcept>

#include "core/object/class.h"
#include "core/object/fn.h"

namespace Tolvaran {

namespace {

// Four numbers are too many for a Value's own room.
struct FourFloats final : Object {
  FourFloats(float a, float b, float c, float d) : v{a, b, c, d} {}
  float v[4];
};
const float* four(const Object* o) { return static_cast<const FourFloats*>(o)->v; }

template <class N>
bool readNumber(std::string_view s, N& n) {
  auto [end, error] = std::from_chars(s.data(), s.data() + s.size(), n);
  return error == std::errc() && end == s.data() + s.size();
}

bool sameType(const Type* a, const Type* b) {
  if (a == b) return true;
  if (!a || !b || a->kind != b->kind) return false;
  if (a->named != b->named) return false;
  return sameType(a->key, b->key) && sameType(a->element, b->element);
}

}  // namespace

void visitHeld(ReferenceVisitor& visitor, const Value& held) {
  if (auto o = held.counted()) visitor.visit(o);
}

Value::Value(const Str& s) {
  if (s.isNull()) return;
  kind_ = Kind::Text;
  new (&whole_) Str(s);
}
Value::Value(Vec2 v) : kind_(Kind::Vec2) { vec2_ = v; }
Value::Value(Vec3 v) : kind_(Kind::Vec3), more_(v.z) { vec2_ = v.xy(); }
Value::Value(Color32 c) : kind_(Kind::Color32) { color32_ = c; }
Value::Value(const Vec4& v) : Value(Kind::Vec4, new FourFloats(v.x, v.y, v.z, v.w)) {}
Value::Value(const Color& c) : Value(Kind::Color, new FourFloats(c.r, c.g, c.b, c.a)) {}
Value::Value(const Rect& r) : Value(Kind::Rect, new FourFloats(r.x, r.y, r.width, r.height)) {}
Value::Value(Kind kind, const Object* counted) {
  if (!counted) return;
  kind_ = kind;
  object_ = counted;
  retain(counted);
}

void Value::hold() {
  if (kind_ == Kind::Text)
    new (&whole_) Str(Str(text()));
  else if (holdsObject())
    retain(object_);
}
void Value::drop() {
  if (kind_ == Kind::Text)
    text().~Str();
  else if (holdsObject())
    release(object_);
}

bool Value::operator==(const Value& o) const {
  if (isNumber() && o.isNumber() && kind_ != o.kind_) return toDouble() == o.toDouble();
  if (kind_ != o.kind_) return false;
  switch (kind_) {
    case Kind::None: return true;
    case Kind::Bool: return bool_ == o.bool_;
    case Kind::Double: return double_ == o.double_;
    case Kind::Text: return text() == o.text();
    case Kind::Vec2:
    case Kind::Vec3: return vec2_ == o.vec2_ && more_ == o.more_;
    case Kind::Color32: return color32_ == o.color32_;
    case Kind::Vec4:
    case Kind::Color:
    case Kind::Rect: return std::equal(four(object_), four(object_) + 4, four(o.object_));
    case Kind::Func: return toCallable()->same(*o.toCallable());
    default: return whole_ == o.whole_;
  }
}

void Value::refuse(std::string_view wanted) const {
  throw std::invalid_argument("expected " + std::string(wanted) + ", got " + describe());
}

bool Value::toBool() const {
  switch (kind_) {
    case Kind::None: return false;
    case Kind::Bool: return bool_;
    case Kind::Int64: return whole_ != 0;
    case Kind::Double: return double_ != 0;
    case Kind::Text:
      if (text() == "true" || text() == "True" || text() == "1") return true;
      if (text() == "false" || text() == "False" || text() == "0") return false;
      refuse("true or false");
    default: return true;
  }
}
int64_t Value::toWhole() const {
  switch (kind_) {
    case Kind::None: return 0;
    case Kind::Bool: return bool_;
    case Kind::Int64: return whole_;
    default: {
      if (int64_t n; kind_ == Kind::Text && readNumber(text(), n)) return n;
      double d = toDouble();
      if (!(d > -9.3e18 && d < 9.3e18)) refuse("a whole number");
      return d >= 9223372036854775807.0 ? INT64_MAX : d <= -9223372036854775808.0 ? INT64_MIN : int64_t(d);
    }
  }
}
double Value::toDouble() const {
  switch (kind_) {
    case Kind::None: return 0;
    case Kind::Bool: return bool_;
    case Kind::Int64: return double(whole_);
    case Kind::Double: return double_;
    default:
      if (double d; kind_ == Kind::Text && readNumber(text(), d)) return d;
      refuse("a number");
  }
}
Str Value::toText() const {
  char buffer[40];
  switch (kind_) {
    case Kind::None: return {};
    case Kind::Text: return text();
    case Kind::Bool: return bool_ ? "True" : "False";
    case Kind::Int64: return std::string_view(buffer, std::to_chars(buffer, buffer + 40, whole_).ptr - buffer);
    case Kind::Double: {
      // Single precision is what the game computes in: 0.1f reads "0.1".
      bool single = double(float(double_)) == double_;
      auto end =
          single ? std::to_chars(buffer, buffer + 40, float(double_)) : std::to_chars(buffer, buffer + 40, double_);
      return std::string_view(buffer, end.ptr - buffer);
    }
    default: refuse("a text");
  }
}
Vec2 Value::toVec2() const {
  if (kind_ != Kind::Vec2 && kind_ != Kind::Vec3 && !isNull()) refuse("a vector");
  return isNull() ? Vec2{} : vec2_;
}
Vec3 Value::toVec3() const {
  Vec2 v = toVec2();
  return {v.x, v.y, more_};
}
Vec4 Value::toVec4() const {
  if (isNull()) return {};
  if (kind_ != Kind::Vec4) refuse("a vector of four");
  auto v = four(object_);
  return {v[0], v[1], v[2], v[3]};
}
Color Value::toColor() const {
  if (isNull()) return {};
  if (kind_ == Kind::Color32) return color32_;
  if (kind_ != Kind::Color) refuse("a colour");
  auto v = four(object_);
  return {v[0], v[1], v[2], v[3]};
}
Rect Value::toRect() const {
  if (isNull()) return {};
  if (kind_ != Kind::Rect) refuse("a rectangle");
  auto v = four(object_);
  return {v[0], v[1], v[2], v[3]};
}
const Str& Value::asText() const {
  if (kind_ == Kind::Text) return text();
  // A few converted texts live long enough for the call that needs them.
  static Str converted[16];
  static unsigned next = 0;
  return converted[next++ % 16] = toText();
}
const char* Value::textOf() const {
  if (kind_ != Kind::Text && !isNull()) refuse("a text");
  return isNull() ? "" : text().c_str();
}
Object* Value::toObject() const {
  if (kind_ != Kind::Object && !isNull()) refuse("an object");
  return const_cast<Object*>(isNull() ? nullptr : object_);
}
Object* Value::toObject(const Class* wanted) const {
  if (!wanted) refuse("an object of a described class");
  Object* o = toObject();
  if (o && !o->getClass()->isA(wanted)) refuse("a " + wanted->name);
  return o;
}
Container* Value::toContainer(const Type& wanted) const {
  if (isNull()) return nullptr;
  if (kind_ == Kind::Object)
    if (auto source = dynamic_cast<const ContainerSource*>(object_)) return source->copyInto(wanted);
  auto container = kind_ == wanted.kind ? static_cast<const Container*>(object_) : nullptr;
  if (!container || !sameType(container->type, &wanted)) refuse("a " + std::string(wanted.name));
  return const_cast<Container*>(container);
}
Callable* Value::toCallable() const {
  if (isNull()) return nullptr;
  if (kind_ != Kind::Func) refuse("a function");
  return const_cast<Callable*>(static_cast<const Callable*>(object_));
}

std::string Value::describe() const {
  switch (kind_) {
    case Kind::None: return "nothing";
    case Kind::Bool: return "true or false";
    case Kind::Int64:
    case Kind::Double: return "a number";
    case Kind::Text: return "the text \"" + text().str().substr(0, 40) + "\"";
    case Kind::Vec2:
    case Kind::Vec3:
    case Kind::Vec4: return "a vector";
    case Kind::Color:
    case Kind::Color32: return "a colour";
    case Kind::Rect: return "a rectangle";
    case Kind::Object: return "a " + object_->getClass()->name;
    case Kind::Func: return "a function";
    default: return std::string("a ") + static_cast<const Container*>(object_)->type->name;
  }
}

}  // namespace Tolvaran
