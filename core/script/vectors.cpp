// Vectors, colours and rectangles in Lua: values of their own with named parts and arithmetic.
#include "core/script/binding.h"

namespace Tolvaran::Lua {

namespace {

// One row ties a kind to its constructor's name in Lua and to the names of its parts. The order of
// the parts is also that of VectorBox::v, of the constructor's arguments and of the printed text.
struct Shape {
  Kind kind;
  const char* name;
  int size;
  const char* parts[4];
};
const Shape shapes[] = {
    {Kind::Vec2, "Vector2", 2, {"x", "y"}},
    {Kind::Vec3, "Vector3", 3, {"x", "y", "z"}},
    {Kind::Vec4, "Vector4", 4, {"x", "y", "z", "w"}},
    {Kind::Color, "Color", 4, {"r", "g", "b", "a"}},
    {Kind::Color32, "Color32", 4, {"r", "g", "b", "a"}},
    {Kind::Rect, "Rect", 4, {"x", "y", "width", "height"}},
};
// The kind must have a row in the table, as the result of the search is dereferenced without a
// test for the end.
const Shape& shapeOf(Kind kind) {
  return *std::find_if(std::begin(shapes), std::end(shapes), [&](auto& s) { return s.kind == kind; });
}

VectorBox* vectorAt(lua_State* L, int index) {
  Box* box = boxAt(L, index);
  return box && box->kind == BoxKind::Vector ? static_cast<VectorBox*>(box) : nullptr;
}
VectorBox& checkVector(lua_State* L, int index) { return static_cast<VectorBox&>(checkBox(L, index, BoxKind::Vector)); }

VectorBox& newVector(lua_State* L, Kind kind);

// Looks for the key, argument 2, among the parts that this kind has, so "z" finds nothing in a
// Vector2. The pointer into the box serves both reading and writing.
float* part(lua_State* L, VectorBox& box) {
  auto& shape = shapeOf(box.type);
  const char* name = luaL_checkstring(L, 2);
  for (int i = 0; i < shape.size; ++i)
    if (!strcmp(shape.parts[i], name)) return &box.v[i];
  return nullptr;
}
// Sums all four numbers whatever the kind, which works because the parts that a kind lacks stay
// zero: Vector2(3, 4) gives sqrt(9 + 16 + 0 + 0) = 5.
float lengthOf(const VectorBox& box) {
  return std::sqrt(box.v[0] * box.v[0] + box.v[1] * box.v[1] + box.v[2] * box.v[2] + box.v[3] * box.v[3]);
}

int index(lua_State* L) {
  auto& box = checkVector(L, 1);
  if (float* found = part(L, box)) return lua_pushnumber(L, *found), 1;
  std::string_view name = lua_tostring(L, 2);
  float length = lengthOf(box);
  if (name == "magnitude") return lua_pushnumber(L, length), 1;
  // A length up to 1e-5 gives zeros instead of a division by almost nothing. Vector2(3, 4) has
  // length 5 and becomes (0.6, 0.8).
  if (name == "normalized") {
    auto& unit = newVector(L, box.type);
    for (int i = 0; i < 4; ++i) unit.v[i] = length > 1e-5f ? box.v[i] / length : 0;
    return 1;
  }
  // No result counts as nil in Lua, so reading an unknown name is no error, while writing one is.
  return 0;
}
// Writes into the box itself, so every Lua variable that refers to the same vector sees the
// change. Computed names such as "magnitude" are no parts and end in the error.
int newIndex(lua_State* L) {
  float* found = part(L, checkVector(L, 1));
  if (!found) return luaL_error(L, "no member %s to write", lua_tostring(L, 2));
  *found = float(luaL_checknumber(L, 3));
  return 0;
}

// Works part by part, and a plain number on either side stands for each part: 2 * Vector2(3, 4)
// gives (6, 8). With two vectors the left one decides the type and how many parts are computed.
template <class F>
int combine(lua_State* L, F f) {
  auto a = vectorAt(L, 1), b = vectorAt(L, 2);
  if (!a && !b) checkVector(L, 1);
  // Arguments are read by their index from the bottom of the stack, so the result that is pushed
  // before the loop doesn't shift them.
  auto at = [&](VectorBox* box, int argument, int i) { return box ? box->v[i] : float(luaL_checknumber(L, argument)); };
  auto& result = newVector(L, (a ? a : b)->type);
  for (int i = 0, n = shapeOf(result.type).size; i < n; ++i) result.v[i] = f(at(a, 1, i), at(b, 2, i));
  return 1;
}
int plus(lua_State* L) { return combine(L, std::plus<float>()); }
int minus(lua_State* L) { return combine(L, std::minus<float>()); }
int times(lua_State* L) { return combine(L, std::multiplies<float>()); }
int over(lua_State* L) { return combine(L, std::divides<float>()); }
// Lua hands the operand of a unary minus over twice, so combine finds its two arguments and the
// second is ignored.
int negative(lua_State* L) {
  return combine(L, [](float a, float) { return -a; });
}
// Vectors of different kinds are unequal even with the same numbers. Comparing all four is right
// for the smaller kinds too, as their spare parts are zero.
int equal(lua_State* L) {
  auto a = vectorAt(L, 1), b = vectorAt(L, 2);
  return lua_pushboolean(L, a && b && a->type == b->type && std::equal(a->v, a->v + 4, b->v)), 1;
}
int describe(lua_State* L) {
  auto& box = checkVector(L, 1);
  std::string text;
  for (int i = 0, n = shapeOf(box.type).size; i < n; ++i) text += (i ? ", " : "(") + Value(box.v[i]).toText().str();
  return lua_pushstring(L, (text + ")").c_str()), 1;
}

// Leaves the new box on top of the stack, with all parts zero. The metatable is filled at the
// first call; later ones get the same one from the registry.
VectorBox& newVector(lua_State* L, Kind kind) {
  auto box = static_cast<VectorBox*>(lua_newuserdata(L, sizeof(VectorBox)));
  *box = {{BoxKind::Vector, nullptr}, kind, {}};
  if (luaL_newmetatable(L, "Tolvaran.Vector")) {
    const luaL_Reg events[] = {
        {"__index", index}, {"__newindex", newIndex}, {"__add", plus}, {"__sub", minus},         {"__mul", times},
        {"__div", over},    {"__unm", negative},      {"__eq", equal}, {"__tostring", describe}, {nullptr, nullptr}};
    luaL_setfuncs(L, events, 0);
    // With this field getmetatable gives a script false and setmetatable fails, so no script can
    // change the events that all vectors share.
    lua_pushboolean(L, false);
    lua_setfield(L, -2, "__metatable");
  }
  lua_setmetatable(L, -2);
  return *box;
}

// One function serves all kinds: its upvalue is the address of the row in the table.
int construct(lua_State* L) {
  auto& shape = *static_cast<const Shape*>(lua_touserdata(L, lua_upvalueindex(1)));
  bool colour = shape.kind == Kind::Color || shape.kind == Kind::Color32;
  // Missing arguments take these values, so a colour without alpha is opaque: 1 for Color, 255 for
  // Color32. Everything else starts at 0.
  float v[4] = {0, 0, 0, colour ? shape.kind == Kind::Color32 ? 255.f : 1.f : 0};
  for (int i = 0; i < shape.size; ++i) v[i] = float(luaL_optnumber(L, i + 1, v[i]));
  // The box is made after the arguments are read. Pushed earlier, it would itself stand where a
  // missing argument is looked for, as third value after Color(1, 0).
  std::copy(v, v + 4, newVector(L, shape.kind).v);
  return 1;
}

}  // namespace

void pushVector(lua_State* L, const Value& value) {
  auto& box = newVector(L, value.kind());
  // The zeros for c and d keep the spare parts clear, on which lengthOf and equal rely.
  auto set = [&](float a, float b, float c = 0, float d = 0) {
    box.v[0] = a, box.v[1] = b, box.v[2] = c, box.v[3] = d;
  };
  switch (value.kind()) {
    case Kind::Vec2: {
      Vec2 v = value.toVec2();
      return set(v.x, v.y);
    }
    case Kind::Vec3: {
      Vec3 v = value.toVec3();
      return set(v.x, v.y, v.z);
    }
    case Kind::Vec4: {
      Vec4 v = value.toVec4();
      return set(v.x, v.y, v.z, v.w);
    }
    case Kind::Rect: {
      Rect r = value.toRect();
      return set(r.x, r.y, r.width, r.height);
    }
    default: {
      Color c = value.toColor();
      // In Lua the parts of a Color32 run to 255, and pullVector divides by 255 again on the way
      // back.
      if (value.kind() == Kind::Color32) c = c * 255;
      return set(c.r, c.g, c.b, c.a);
    }
  }
}

Value pullVector(const VectorBox& box) {
  auto& v = box.v;
  switch (box.type) {
    case Kind::Vec2: return Vec2{v[0], v[1]};
    case Kind::Vec3: return Vec3{v[0], v[1], v[2]};
    case Kind::Vec4: return Vec4{v[0], v[1], v[2], v[3]};
    case Kind::Rect: return Rect{v[0], v[1], v[2], v[3]};
    case Kind::Color32: return Color32(Color{v[0] / 255, v[1] / 255, v[2] / 255, v[3] / 255});
    default: return Color{v[0], v[1], v[2], v[3]};
  }
}

// Into the table on top.
void openVectors(lua_State* L) {
  for (auto& shape : shapes) {
    // Just the address is stored, so it has to be that of the static row and not of a copy in the
    // loop.
    lua_pushlightuserdata(L, const_cast<Shape*>(&shape));
    lua_pushcclosure(L, construct, 1);
    lua_setfield(L, -2, shape.name);
  }
}

}  // namespace Tolvaran::Lua
