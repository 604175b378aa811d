-- Who goes back to an earlier save doesn't find those among the dead who live there.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local living, dead = people[0], people[1]
dead.PropertyMgr.BodyData:Kill()
for _, npc in ipairs{living, dead} do T.NpcBiographyMgr.Instance:AddNpcBiography(npc, 4) end
local names = {living.ID, dead.ID}
local first = game.save("first")
local function told(save, id) return T.NpcBiographyMgr.DoLoad(save):ContainsKey(id) end
assert(told(first, names[1]) and told(first, names[2]), "nobody is remembered")
game.load(first)
game.run(1)
local second = game.save("second")
assert(told(second, names[2]), "the dead are forgotten")
assert(not told(second, names[1]), "somebody who lives stands among the dead")

-- They belong to the main save, whatever its player calls it in the meantime.
local slot = second:match("%d+") .. "/"
local function rename(from, to) assert(os.rename(game.file(slot .. from), game.file(slot .. to))) end
local function saveItself()
  T.GameMain.Instance.CloseAutoSave = false
  T.MainManager.Instance:NeedSave()
  game.run(1)
  T.GameMain.Instance.CloseAutoSave = true
end
people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local later = people[1]
later.PropertyMgr.BodyData:Kill()
T.NpcBiographyMgr.Instance:AddNpcBiography(later, 4)
local id = later.ID
rename("second", "renamed")
assert(told(slot .. "renamed", names[2]), "a renamed save forgets its dead")
saveItself()
assert(told(slot .. "renamed", id), "a renamed save learns of no more dead")
rename("renamed", "second")
assert(told(second, names[2]) and told(second, id), "a save that has its name back shows old lives")

-- They are written before people leave for an adventure, also if it was a script that sent them.
local adventures = require "adventures"
people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local leader, last = people[0].ID, T.ThingMgr.Instance:CallNpc("Human", 0, 1)
id = last.ID
T.NpcBiographyMgr.Instance:AddNpcBiography(last, 4)
last.PropertyMgr.BodyData:Kill()
game.lua(([[local T = CS.Tolvaran
  T.RPGMapMgr.Instance:EnterRPGWorld({T.ThingMgr.Instance:FindThingByID(%d)}, "ArenaTerrace")]]):format(leader))
adventures.arrive(1)
adventures.leave()
assert(told(second, id), "a script's journey forgets the dead")

-- Scripts can note thousands who never lived, and saves stay quick. Whoever really dies meanwhile is remembered.
game.load(second)
game.run(1)
people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
id = people[1].ID
game.lua(([[local T = CS.Tolvaran
  local somebody, last = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0], T.ThingMgr.Instance:FindThingByID(%d)
  local trait, own = somebody.PropertyMgr.FeatureList[0], somebody.ID
  trait.Desc, trait.HideInUI = ("words "):rep(15000), 0
  for i = 1, 5000 do
    somebody.ID = 1000000 + i
    T.NpcBiographyMgr.Instance:AddNpcBiography(somebody, 4)
  end
  somebody.ID = own
  last.PropertyMgr.BodyData:Kill()
  T.NpcBiographyMgr.Instance:AddNpcBiography(last, 4)]]):format(id))
local lives = T.NpcBiographyMgr.DoLoad(game.save("filled"))
assert(lives:ContainsKey(id) and lives.Count < 3000, lives.Count .. " lives")
