-- Who goes back to an earlier save doesn't find those among the dead who live there.
local saves, steps = require "saves", require "steps"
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
people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local later = people[1]
later.PropertyMgr.BodyData:Kill()
T.NpcBiographyMgr.Instance:AddNpcBiography(later, 4)
local id = later.ID
rename("second", "renamed")
assert(told(slot .. "renamed", names[2]), "a renamed save forgets its dead")
steps.autosave()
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

-- Scripts can tell another end of somebody, and a life that only they have told isn't forgotten for thousands who never
-- lived.
game.load(second)
game.run(1)
local buried, sent = T.ThingMgr.Instance:CallNpc("Human", 0, 1), T.ThingMgr.Instance:CallNpc("Human", 0, 1)
buried.Camp, sent.Camp = T.g_emFightCamp.Player, T.g_emFightCamp.Player
buried.PropertyMgr.BodyData:Kill()
T.NpcBiographyMgr.Instance:AddNpcBiography(buried, 4)
local toldOf = {buried.ID, sent.ID}
game.lua(([[local T = CS.Tolvaran
  local buried, sent = T.ThingMgr.Instance:FindThingByID(%d), T.ThingMgr.Instance:FindThingByID(%d)
  T.NpcBiographyMgr.Instance:AddNpcBiography(buried, 1)
  T.NpcBiographyMgr.Instance:AddNpcBiography(sent, 2)
  T.ThingMgr.Instance:RemoveThing(sent)]]):format(table.unpack(toldOf)))
game.run(1)
second = game.save("second")
game.load(second)
game.run(1)
game.lua([[local T = CS.Tolvaran
  for i = 1, 1000 do
    local made = T.NpcRandomMechine.RandomNpc("Human")
    T.NpcBiographyMgr.Instance:AddNpcBiography(made, 4)
    made:DestroySelf()
  end]])
second = game.save("second")

-- Scripts can note thousands who never lived, after each load, and the file stays short. Whoever was really there keeps
-- his life, also if they note another under his number; it is whole unless nobody could read it.
game.load(second)
game.run(1)
people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local writer, marked = people[0], people[1]
id = writer.ID
writer.PropertyMgr.BackStory[0].Desc = ("山"):rep(2500) .. "END"
game.lua(([[local traits = CS.Tolvaran.ThingMgr.Instance:FindThingByID(%d).PropertyMgr.FeatureList
  traits[0].Desc, traits[0].HideInUI = ("\1"):rep(2000), 0
  for i = 1, 10 do traits:Add(traits[0]) end]]):format(marked.ID))
for _, npc in ipairs{writer, marked} do T.NpcBiographyMgr.Instance:AddNpcBiography(npc, 6) end
local long, filled, sizes = marked.ID, game.save("filled"), {}
for round = 1, 3 do
  game.load(filled)
  game.run(1)
  game.lua(([[local T = CS.Tolvaran
    local somebody = T.ThingMgr.Instance:FindThingByID(%d)
    local trait, own = somebody.PropertyMgr.FeatureList[0], somebody.ID
    local old, hidden, text = trait.Desc, trait.HideInUI, {}
    trait.HideInUI = 0
    for i = 0, 800 do
      for k = 1, 1500 do text[k] = utf8.char(0x4e00 + math.random(0, 20000)) end
      trait.Desc = table.concat(text)
      somebody.ID = i == 800 and %d or %d + i
      T.ThingMgr.Instance:RefushThingFrameStep(somebody)
      T.NpcBiographyMgr.Instance:AddNpcBiography(somebody, 4)
    end
    somebody.ID = own
    T.ThingMgr.Instance:RefushThingFrameStep(somebody)
    trait.Desc, trait.HideInUI = old, hidden]]):format(long, id, 1000000 * round))
  filled = game.save("filled")
  sizes[round] = #saves.read((game.file(filled):gsub("%.save$", ".qmnb")))
end
assert(sizes[3] < sizes[1] * 1.1, "the file grows: " .. table.concat(sizes, ", "))
local lives = T.NpcBiographyMgr.DoLoad(filled)
assert(lives:ContainsKey(long), "a long life is lost")
assert(lives:ContainsKey(3000799) and not lives:ContainsKey(1000001), "the latest aren't kept")
assert(lives[id].type == 6 and lives[id].backstory[0].des:find("END", 1, true), "his own life is cut or replaced")
assert(lives[toldOf[1]].type == 1 and lives[toldOf[2]].type == 2, "what scripts have told of people is lost")

-- A window of many lives has lines for those in view only, and each line opens its own life.
T.Wnd_NpcBiography.DoShowNB{filled}
game.frames(2)
local page = T.Wnd_NpcBiography.Instance.contentPane
local names = page.m_n102
assert(names.numItems == lives.Count and names.childCount < names.numItems, "there are lines for " .. names.childCount)
for _, place in ipairs{names.numItems - 1, 0} do
  names:clickItem(place)
  game.frames(2)
  local line = names:getChildAt(names:itemIndexToChildIndex(place))
  assert(line.m_n286.m_npcname.text == page.m_n116.text, "another life opens")
end
names:scrollToView(names.numItems - 1)
page.m_Head:clickItem(0)
assert(names:getFirstItemInView() == 0, "who is shown is out of sight in the list")
