-- Who set out from a place carries the loot home; a real fight; the dead stay dead; a faulty map sends the party home.
local adventures, player, saves, trips = require "adventures", require "player", require "saves", require "trips"
local cultivators = require "cultivators"
local T = CS.Tolvaran
local mgr, find, cell = adventures.mgr, adventures.find, trips.cell
local ids = trips.sect(3)
local function hero() return trips.again(ids[1]) end
trips.strengthen(hero())
local book = T.ThingMgr.Instance:AddEsotericaItem(0, 1)
local art = book.EsotericaID
hero().Practice:LearnEsoterica(book)
local learned = hero().Practice.EsotericaV.Count
assert(hero().Practice.EsotericaV:ContainsKey(art))

local spells = T.FightMgr.Instance.SkillTemplate
local spell = spells:RandomNewDef(1, T.g_emFightSkillKind.Damage).Name
local nextSpell = spells:RandomNewDef(1, T.g_emFightSkillKind.Damage).Name
for _, name in ipairs{spell, nextSpell} do hero().FightBody:AddSkill(name) end

trips.station("Place_CentralPlains4", {ids[1], ids[2]})
hero().FightBody:FightBegin()
local leader = adventures.enter("BanditFort", {ids[1], ids[2]})
assert(leader.AtG and not leader.IsHide and not leader.FightBody.IsFighting)
assert(T.FightMgr.Instance.SkillTemplate:GetDef(spell).Name == spell, "a spell that was made up is unknown there")
local sentry = trips.npcs(function(npc) return npc.IsEnemyThing end)[1]
adventures.use(sentry, "Attack")
trips.await("the sentry is down", function() return not sentry.CanDoAction end, 120)
leader = adventures.switch("FortYard")
adventures.use(find("vat"))
-- The power has gone while this one was saved for the first time.
local source = require "mods".shipped .. "Settings/RPG/Maps/MirrorPath/"
local half = game.folder .. "/Settings/RPG/Maps/Half/"
assert(os.execute(("mkdir -p '%s'"):format(half)))
for _, file in ipairs{"map.txt", "size.txt"} do saves.write(half .. file .. ".saving", saves.read(source .. file)) end
adventures.switch("Half")
trips.kill(trips.again(ids[2]))
adventures.leave()
assert(hero().Practice.EsotericaV.Count == learned and hero().Practice.EsotericaV:ContainsKey(art), "an art is lost")
assert(hero().AwardItems.Count == 1 and not trips.items("Item_Wine")[1].AtG, "the loot hasn't a way to go")
trips.await("they are home", function() return trips.items("Item_Wine")[1].AtG end, 3000)
game.run(30)
assert(not trips.again(ids[2]) or trips.again(ids[2]).IsDeath, "the dead has come back alive")

-- When the last of a party falls, he is dead at home too.
leader = adventures.enter("MirrorValley", {ids[3]})
trips.kill(leader)
adventures.beHome()
assert(trips.again(ids[3]).IsDeath)

-- The second map turns out to be none.
local peaches = trips.count("Item_Peach")
adventures.enter("MirrorValley", {ids[1]})
game.lua('GMod.RPG:Give("Item_Peach", 7)')
local spear = trips.items("Item_Spear")[1].ID
mgr():SwitchMap("MirrorLake")
player.waitUntil("the pack", function() return T.GameWatch.Instance.RPGPack end)
T.GameWatch.Instance.RPGPack.SLDataTxt = "{"
adventures.beHome()
assert(game.errors():find("MirrorLake") and trips.count("Item_Peach") == peaches + 7, "the loot is lost with the map")
game.run(5)
-- A map may have a spell of its own that is called like one of his at home, and would call his like the next that he
-- has. He learns it there, and goes on to another. Its clock may show any time, and a weapon there have the number of
-- the wine at home.
local function spellNames()
  local names = {}
  for name in pairs(hero().FightBody.Skills) do names[T.FightMgr.Instance:GetSkillDef(name).DisplayName] = true end
  return names
end
local own = T.FightMgr.Instance:GetSkillDef(spell)
assert(T.World.Instance.TolSecond > 700, "the maps' own clocks tell about the same time")
hero():AddModifier("Modifier_Dish_PepperSoup")
own.DisplayName, T.FightMgr.Instance:GetSkillDef(nextSpell).DisplayName = "Voice", "Song"
local wine = trips.items("Item_Wine")[1].ID
mgr():EnterRPGWorld({hero()}, "MirrorValley")
local pack = player.waitUntil("the pack", function() return T.GameWatch.Instance.RPGPack end)
pack.SLDataTxt = pack.SLDataTxt:gsub('"Skills":{"SkillDefIndex":{',
  ('"Skills":{"SkillDefs":{%q:{"Name":%q,"Parent":%q,"DisplayName":"Echo"}},"SkillDefIndex":{%q:%s'):format(
    spell, spell, own.Parent, own.Parent, spell:match("%d+$"))):gsub('"TolSecond":[%d.]+', '"TolSecond":1e15')
pack.SLDataTxt = pack.SLDataTxt:gsub("%f[%d]" .. spear .. "%f[%D]", tostring(wine))
adventures.arrive(1)
spear = T.ThingMgr.Instance:FindThingByID(wine)
trips.again(spear.InWhoseBag).Bag:RemoveItem(spear)
hero():EquipItem(spear)
assert(spellNames().Voice and spellNames().Song and not spellNames().Echo, "one of his spells has taken another's name")
hero().FightBody:AddSkill(spell)
game.run(200)
hero():AddModifier("Modifier_Dish_BambooRice")
cultivators.reach(hero(), "Thunder")
local calm = hero().Practice:GetNeckCountdown()
adventures.switch("MirrorLake")
game.run(150)
assert(spellNames().Voice and spellNames().Song and spellNames().Echo)
adventures.leave()
assert(spellNames().Voice and spellNames().Song and spellNames().Echo, "a spell is lost on the way home")
game.run(1)
assert(#trips.items("Item_Wine") == 1 and #trips.items("Item_Spear") == 2, "what he has found takes the place of the wine")
local rice = hero().PropertyMgr:FindModifier("Modifier_Dish_BambooRice")
local share = rice and rice:GetCurDuration().x
assert(share and math.abs(share - 0.5) < 0.05, "what he has eaten there is over too soon, or too late: " .. tostring(share))
assert(not hero().PropertyMgr:FindModifier("Modifier_Dish_PepperSoup"), "what he has eaten at home never passed there")
local passed = calm - hero().Practice:GetNeckCountdown()
assert(math.abs(passed) < 5, "on the way his tribulation has come nearer by seconds: " .. passed)
game.save("Home")
