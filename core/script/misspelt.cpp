#include "core/script/misspelt.h"

#include "core/script/binding.h"
#include "core/script/given_names.h"

namespace Tolvaran::Lua {

namespace {

constexpr size_t MostNames = 10000;  // to compare with

std::vector<std::string_view> valuesOf(const Class& owner) {
  std::vector<std::string_view> names;
  for (auto members : {&owner.fields, &owner.properties})
    for (auto& member : *members) names.emplace_back(member.name);
  return names;
}

std::vector<std::string_view> namesOf(const Class& owner) {
  auto names = valuesOf(owner);
  for (auto c = &owner; c; c = c->base) {
    for (int i = 0; i < c->def->methodCount; ++i)
      if (!(c->def->methods[i].flags & Private)) names.emplace_back(c->def->methods[i].name);
    for (int i = 0; i < c->def->staticCount; ++i) names.emplace_back(c->def->statics[i].name);
  }
  return names;
}

std::vector<std::string> namesIn(const std::string& prefix) {
  std::vector<std::string> names;
  const std::string cppPrefix = cppForm(prefix);
  for (auto c : allClasses())
    if (c->name.starts_with(prefix)) names.push_back(c->name.substr(prefix.size()));
  for (auto info : allEnums())
    if (std::string_view name = info->cppName; name.starts_with(cppPrefix))
      names.emplace_back(name.substr(cppPrefix.size()));
  return names;
}

// The names of functions in the table on top of the stack, and in the one that stands for its class
std::vector<std::string_view> functionsIn(lua_State* L) {
  std::vector<std::string_view> names;
  const int top = lua_gettop(L);
  constexpr int MostClasses = 5;
  for (int i = 0; i < MostClasses && lua_istable(L, -1); ++i) {
    lua_pushnil(L);
    for (; lua_next(L, -2); lua_pop(L, 1)) {
      if (names.size() == MostNames) {
        lua_pop(L, 2);
        break;
      }
      if (lua_isfunction(L, -1) && lua_type(L, -2) == LUA_TSTRING) names.emplace_back(lua_tostring(L, -2));
    }
    if (!lua_getmetatable(L, -1)) break;
    lua_pushliteral(L, "__index");
    lua_rawget(L, -2);
  }
  lua_settop(L, top);
  return names;
}

// A method is called with its table, which Lua keeps behind the nil that it found there.
std::string meantOfTable(lua_State* L, std::string_view name) {
  lua_Debug call;
  std::string meant;
  if (!lua_getstack(L, 1, &call)) return meant;
  for (int i = 1; meant.empty(); ++i) {
    const char* place = lua_getlocal(L, &call, i);
    if (!place) break;
    const bool isCalled = *place == '(' && lua_isnil(L, -1);
    lua_pop(L, 1);
    if (!isCalled || !lua_getlocal(L, &call, i + 1)) continue;
    if (lua_istable(L, -1)) meant = didYouMean(name, functionsIn(L));
    lua_pop(L, 1);
  }
  return meant;
}

// The last name for which GameMain had no module, with the nearest one that it has
GivenNames::Missed missedModule(lua_State* L) {
  const int top = lua_gettop(L);
  GivenNames::Missed missed;
  lua_pushglobaltable(L);
  lua_pushliteral(L, "GameMain");
  lua_rawget(L, -2);
  const int gameMain = lua_gettop(L);
  if (lua_istable(L, gameMain)) {
    lua_pushliteral(L, "missed");
    lua_rawget(L, gameMain);
    if (lua_type(L, -1) == LUA_TSTRING) missed.name = lua_tostring(L, -1);
    lua_pushliteral(L, "modules");
    lua_rawget(L, gameMain);
  }
  std::vector<std::string_view> names;  // they live as long as the table
  if (lua_istable(L, -1) && !missed.name.empty())
    for (lua_pushnil(L); lua_next(L, -2); lua_pop(L, 1))
      if (lua_type(L, -2) == LUA_TSTRING && names.size() < MostNames) names.emplace_back(lua_tostring(L, -2));
  if (const std::string hint = didYouMean(missed.name, names); !hint.empty())
    missed.lack = "there is no module " + missed.name + hint;
  lua_settop(L, top);
  return missed;
}

// GameMain:GetMod("Bels"):Ring(), page:getChild("frme"):getChild("title"). The name still stands behind the nil that
// came back, which Lua has doubled for what was asked of it.
std::string meantOfMissed(lua_State* L) {
  const GivenNames::Missed module = missedModule(L);
  std::string meant;
  lua_Debug call;
  const bool isInScript = lua_getstack(L, 1, &call);
  int nils = 0;
  for (int i = 1; isInScript && meant.empty() && lua_getlocal(L, &call, i); ++i, lua_pop(L, 1)) {
    const std::string name = nils >= 2 && lua_type(L, -1) == LUA_TSTRING ? lua_tostring(L, -1) : "";
    for (auto& missed : {module, GivenNames::missed})
      if (!name.empty() && name == missed.name && !missed.lack.empty()) meant = ": " + missed.lack;
    nils = lua_isnil(L, -1) ? nils + 1 : 0;
  }
  // In page:getChild("frme").title = nameOf(it) the second call has taken the place of the name.
  const GivenNames::Missed& last = GivenNames::missed;
  if (meant.empty() && !last.place.empty() && last.place == ScriptLimits::authorAtWork(L)) meant = ": " + last.lack;
  return meant;
}

// "me:AddMood" is "me.npcObj:AddMood": what stands for a person or a thing also names it.
std::string meantOfMembers(const Class& owner, std::string_view operation) {
  for (auto members : {&owner.fields, &owner.properties})
    for (auto& member : *members) {
      const Class* held = member.type->getClass();
      const Method* known = held && held != &owner ? held->findMethod(operation) : nullptr;
      if (known && known->open) return std::string("; did you mean ") + member.name + ":" + known->name + "?";
    }
  return {};
}

// Much of what people look for in the map or its things is asked of `world`.
std::string meantOfWorld(const std::string& operation) {
  const Class* world = findClassByShortName("WorldLuaHelper");
  const Method* known = world ? world->findMethod(operation) : nullptr;
  return known && known->open ? "; did you mean world:" + operation + "?" : std::string();
}

std::string explanationOf(lua_State* L, std::string_view message) {
  if (message.ends_with("attempt to index a nil value")) return meantOfMissed(L);
  const size_t nil = message.find("a nil value (");
  const size_t begin = nil == message.npos ? nil : message.find('\'', nil);
  const size_t end = begin == message.npos ? begin : message.find('\'', begin + 1);
  if (end == message.npos) return {};
  const std::string name(message.substr(begin + 1, end - begin - 1));
  const Missed& missed = linkOf(L).missed;
  if (missed.name == name && missed.owner) {
    std::string meant = meantOfMembers(*missed.owner, name);
    if (meant.empty()) meant = didYouMean(name, namesOf(*missed.owner));
    if (meant.empty()) meant = meantOfWorld(name);
    return ": " + std::string(missed.owner->shortName()) + " has no " + name + meant;
  }
  if (missed.name == name) return didYouMean(name, namesIn(missed.prefix));
  return message.substr(nil).starts_with("a nil value (method") ? meantOfTable(L, name) : std::string();
}

// Scripts may ask whether there is such a member, and tell people from things by what only one of them has. So only
// what no class has, and is nearly called like a value, is taken for a slip, and "Map" where there is "map". Of an
// operation the author hears when he calls it.
template <class Values>
int tellOfSlip(lua_State* L, std::string_view owner, Values valuesOfOwner) {
  Link& link = linkOf(L);
  if (!link.isSandbox) return 1;
  return guarded(L, [&] {
    const std::string name = lua_tostring(L, 2), lack = std::string(owner) + " has no " + name;
    auto [meant, isNew] = link.meant.try_emplace(lack);
    const auto has = [&](const Class* c) { return c->find(name); };
    const auto differsInCase = [&](std::string_view value) { return lettersApart(name, value) == 0; };
    if (isNew && (std::ranges::none_of(allClasses(), has) || std::ranges::any_of(valuesOfOwner(), differsInCase)))
      meant->second = didYouMean(name, valuesOfOwner());
    if (!meant->second.empty() && GivenNames::isByMod()) GivenNames::tell(lack, [&] { return meant->second; });
    if (link.meant.size() > MostNames) link.meant.clear();
    return 1;
  });
}

}  // namespace

int missMember(lua_State* L, const Class& owner) {
  lua_settop(L, 2);
  lua_pushnil(L);
  if (lua_type(L, 2) != LUA_TSTRING) return 1;
  linkOf(L).missed = {lua_tostring(L, 2), &owner, {}};
  return tellOfSlip(L, owner.shortName(), [&] { return valuesOf(owner); });
}

int missInContainer(lua_State* L) {
  lua_settop(L, 2);
  lua_pushnil(L);
  return tellOfSlip(L, "a list", [] { return std::vector<std::string_view>{"Count", "Length"}; });
}

int missStatic(lua_State* L, const Class& owner) {
  linkOf(L).missed = {lua_tostring(L, 2), &owner, {}};
  return 0;
}

int missInNamespace(lua_State* L, const std::string& prefix) {
  linkOf(L).missed = {lua_tostring(L, 2), nullptr, prefix};
  return 0;
}

int explainError(lua_State* L) {
  if (lua_type(L, 1) != LUA_TSTRING) return 1;
  const std::string message = lua_tostring(L, 1), more = explanationOf(L, message);
  const std::string whole = message.ends_with(more) ? message : message + more;  // it may come from another script
  lua_pushlstring(L, whole.data(), whole.size());
  return 1;
}

}  // namespace Tolvaran::Lua
