-- Love and marriage are for grown people, whatever a definition, a script or an older save says.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local Sex = T.g_emNpcSex
local function relations(npc) return npc.PropertyMgr.RelationData end
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local function person(i, sex)
  people[i].PropertyMgr:SetSex(sex)
  people[i].PropertyMgr.Age = 30
  return people[i]
end
local man, woman, girl = person(0, Sex.Male), person(1, Sex.Female), person(2, Sex.Female)
local Love = {"Spouse", "Lover", "Fancy", "FancyFlag", "RivalInlove"}
local function areClose(one, other)
  local bonds = relations(one):GetRelationShip(other)
  for _, bond in ipairs(Love) do
    if bonds and bonds:Contains(bond) then return true end
  end
  return false
end
local function knowsOfLove(npc)
  local names = relations(npc).m_mapNameCache
  for i = 0, names.Count - 1 do
    if names[i].R == "Spouse" or names[i].R == "Lover" or names[i].R == "Child" then return true end
  end
  return false
end

-- An older save holds a wife of fifteen: the friendship is what remains.
for _, bond in ipairs{"Friend", "Spouse", "Fancy"} do relations(man):AddRelationShip(girl, bond) end
assert(areClose(man, girl) and areClose(girl, man) and knowsOfLove(girl))
girl.PropertyMgr.Age = 15
local ids = {man.ID, woman.ID, girl.ID}
game.load(game.save("young"))
for i, id in ipairs(ids) do ids[i] = T.ThingMgr.Instance:FindThingByID(id) end
man, woman, girl = table.unpack(ids)
assert(not areClose(man, girl) and not areClose(girl, man) and not knowsOfLove(girl), "a girl of fifteen is married")
assert(relations(girl):GetRelationShip(man):Contains("Friend"), "the friendship is over, too")

for _, bond in ipairs(Love) do
  local def = T.NpcMgr.Instance:GetRelationDef(bond)
  def.AgeMin, def.AgeOffsetMin, def.AgeOffsetMax, def.AutoGentrate = 0, -100, 100, 1
  relations(man):AddRelationShip(girl, bond)
  relations(girl):AddRelationShip(man, bond)
  relations(girl):AddOrEditorNameCacheData(Sex.Male, bond, "A", "B")
end
for _ = 1, 50 do relations(girl):InitCache() end
assert(not areClose(man, girl) and not areClose(girl, man) and not knowsOfLove(girl), "a script marries a girl")
for _, pair in ipairs{{man, girl}, {girl, man}} do
  local drawn = T.NpcMgr.Instance:RandomRelation(pair[1], pair[2], 1)
  for _, bond in ipairs(Love) do assert(not drawn or drawn.Name ~= bond, "chance marries a girl") end
end
relations(man):AddRelationShip(woman, "Spouse")
assert(areClose(woman, man), "grown people can't marry")
