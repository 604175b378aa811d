-- Elixirs, arts and fengshui treasures whose modifiers change more than numbers; all of it ends with them.
local colony = require "colony"
local cultivators = require "cultivators"
local mods = require "mods"
local trips = require "trips"
local T = CS.Tolvaran
local twigs = {}  -- each brings two of the next
for i = 1, 30 do
  twigs[i] = ([[<Modifier Name="Twig%d" Type="New"><Modifiers><li>Twig%d</li><li>Twig%d</li></Modifiers></Modifier>
  ]]):format(i, i + 1, i + 1)
end
mods.make("Wine", {["Settings/Modifiers/wine.xml"] = [[<ModifierDefs><List>
  <Modifier Name="Modifier_Tipsy"><Duration>60</Duration><Properties><li Name="MaxAge" AddV="-1"/></Properties><Modifiers><li>Modifier_Dizzy</li></Modifiers></Modifier>
  <Modifier Name="Modifier_Dizzy"><Duration>60</Duration><Modifiers><li>Modifier_Tipsy</li><li>Modifier_Merry</li></Modifiers></Modifier>
  <Modifier Name="Modifier_Merry"><ClassName>Modifier_Normall</ClassName><Duration>60</Duration></Modifier>
  <Modifier Name="Modifier_Song"><Sync>1</Sync><MapProperties><li Name="LoveRate" Value="5"/></MapProperties><GlobleModifiers><li>Modifier_SharedDew</li><li>Modifier_Chorus</li></GlobleModifiers><WorldFlags><li>Magic_Prophesy</li></WorldFlags></Modifier>
  <Modifier Name="Modifier_Chorus"><Sync>1</Sync><MaxStack>9</MaxStack></Modifier>
  <Modifier Name="Modifier_Drum"><GlobleModifiers><li>Modifier_Drum</li></GlobleModifiers></Modifier>
  <Modifier Name="Modifier_Sip"><Duration>9</Duration><MaxStack>3</MaxStack><Skills><li Name="Art" Level="0.5"/></Skills></Modifier>
  <Modifier Name="Modifier_Echo" Type="New"><Properties><li Name="MaxAge" AddV="1"/></Properties></Modifier>
  <Modifier Name="Twig31" Type="New"/>
  <Modifier Name="Spark" Type="New"><Duration>1</Duration><Modifiers><li>Ember</li><li>Ember</li></Modifiers></Modifier>
  <Modifier Name="Ember" Type="New"><EndModifier>Spark</EndModifier></Modifier>
]] .. table.concat(twigs) .. [[</List></ModifierDefs>]], ["Settings/Npc/Features/singers.xml"] = [[<FeatureDefs><List>
  <Feature Name="Cheerful"><ModifierDef><MapProperties><li Name="LoveRate" Value="5"/></MapProperties></ModifierDef></Feature>
</List></FeatureDefs>]]})
mods.use("Wine")
colony.start{seed = "river", size = 96, quiet = true}
T.GameMain.Instance.NoNeed = true
T.SchoolMgr.Instance:CreateSchool()
local things = T.ThingMgr.Instance
for _, npc in ipairs(colony.people()) do npc.JobEngine:ClearBehaviour(true) end
local one, other = table.unpack(colony.people())
local function has(name, who) return (who or one).PropertyMgr:FindModifier(name) ~= nil end
local function take(...)
  for _, name in ipairs{...} do one:EatItem(colony.give("Item_" .. name, 1)[0]) end
end

local function agree()
  local known = other.PropertyMgr.RelationData:GetRelationData(one)
  return known and known.FavourLables:ContainsKey("Favour_Accord") and known.FavourLables.Favour_Accord.Count > 0 or false
end
local hair, physique = one.HairID, one.PropertyMgr.Physique
take("Dan_Blood", "Dan_Rabbit", "Dan_Stone", "Dan_Bones", "Dan_Accord", "Laxative", "Dumplings")
one:AddModifier("Modifier_Dan_Tonsure", 1, false, 1, 500)
assert(one.HairID ~= hair, "hair")
assert(one:GetNpcModPath() == "rabbit", "shape")
assert(agree(), "liking")
assert(one.PropertyMgr.BodyData.RemovedParts.Count == 1)

-- What is turned around leaves nothing behind either.
local calm = T.g_emNpcSpecailFlag.FLAG_NoDemon
other:AddModifier("Modifier_Dan_Calm", -1)
assert(other:CheckSpecialFlag(calm) == -1)
other:RemoveModifier("Modifier_Dan_Calm")
game.run(1)
assert(not has("Modifier_Dan_Calm", other) and other:CheckSpecialFlag(calm) == 0, "a mark stays for good")

-- Whoever has set out slowly doesn't crawl on when his feet are free.
local function speed() return other:GetProperty("MoveSpeed") end
other:AddModifier("Art_Rooted")
other.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobFree"))
game.run(0.2)
assert(speed() < 1)
other:RemoveModifier("Art_Rooted")
game.run(0.2)
assert(other.JobEngine:IsInJob("JobFree") and speed() > 1, "the vines hold him for the whole way")

-- Two that bring each other come once.
local age = other:GetProperty("MaxAge")
other:AddModifier("Modifier_Tipsy")
assert(other:GetProperty("MaxAge") == age - 1 and has("Modifier_Dizzy", other) and has("Modifier_Merry", other))
local errors = game.errors()
for _, slip in ipairs{"Modifier_Dizzy brings Modifier_Tipsy", "there is no class Modifier_Normall"} do
  assert(errors:find(slip, 1, true), errors)
end
other:RemoveModifier("Modifier_Tipsy")
game.run(1)
assert(other:GetProperty("MaxAge") == age and not has("Modifier_Dizzy", other))

-- Where one brings two, and each of these two more, at once or when it ends, it comes to an end.
for _, name in ipairs{"Twig1", "Spark"} do
  local tree = things:AddNpc("Human", colony.home, colony.map(), T.g_emFightCamp.Player)
  tree:AddModifier(name)
  game.run(15)
  assert(game.errors():find(name:sub(1, 4) .. ".-left out"), name)
  assert(tree.PropertyMgr.m_lisModifiers.Count < 2000)
  things:RemoveThing(tree)
end

-- A slip in a script that gives one in each step comes to an end, too.
local tree = things:AddNpc("Human", colony.home, colony.map(), T.g_emFightCamp.Player)
local _, failed = pcall(game.lua, ([[
  local tree = CS.Tolvaran.ThingMgr.Instance:FindThingByID(%d)
  for _ = 1, 20000 do tree:AddModifier("Modifier_Echo") end ]]):format(tree.ID))
assert(tostring(failed):find("this line has made 10000 effects", 1, true), failed)
tree:AddModifier("Modifier_Dan_Poison")
assert(has("Modifier_Laxative", tree), "whoever has many effects lacks what others bring")
things:RemoveThing(tree)

-- Where each effect stands for itself, every piece has its own.
local hats, ages = {}, {[0] = age}
for i = 1, 3 do
  hats[i] = colony.give("Item_StrawHat", 1)[0]
  hats[i].def.Item.Equip.Modifier = "Modifier_Echo"
  other:EquipItem(hats[i], T.g_emEquipType["Tool" .. i])
  ages[i] = other:GetProperty("MaxAge")
end
assert(ages[3] > ages[2] and ages[2] > ages[1])
for i = 3, 1, -1 do
  other.Equip:UnEquipItem(hats[i], true)
  game.run(1)
  assert(math.abs(other:GetProperty("MaxAge") - ages[i - 1]) < 0.01, "what was given by hat " .. i .. " stays")
end

-- Half a level, three times, passes one by one.
local function levels() return other.PropertyMgr.SkillData:GetSkill(T.g_emNpcSkillType.Art).Addv end
local plain = levels()
other:AddModifier("Modifier_Sip", 1, false, 3)
assert(levels() == plain + 1)
game.run(15)
assert(not has("Modifier_Sip", other) and levels() == plain, "a sip of wine costs a level for good")

-- A person's clone lacks passing effects, but the person keeps them.
one:AddModifier("Modifier_NewBones", 1, false, 1, 400)
local firm = one.PropertyMgr.Physique
local clone = one:GetRealClone()
assert(firm > physique and one.PropertyMgr.Physique == firm and math.abs(clone.PropertyMgr.Physique - physique) < 0.01)

game.run(310)
assert(not has("Modifier_Dan_Blood") and has("Modifier_Dan_Blood_Spent"), "strength is free")
assert(one.PropertyMgr:IsJobBan(T.g_emBehaviourWorkKind.Mine))
assert(one.PropertyMgr.BodyData:HasDamage("JieNanHuangu") and colony.count("Item_Shit") > 0)
local BestNotMentioned = 2020
other:EatItem(colony.give("Item_Shit", 1)[0])
assert(T.GameWatch.Instance.Achievement:IsUnLockAchievement(BestNotMentioned), "droppings can't be eaten")
local id, otherId = one.ID, other.ID
-- As mods that divide by nought once left it: nobody like that walked any more.
local pace = speed()
other.PropertyMgr:ModifierProperty("MoveSpeed", 1)
local sum = other.PropertyMgr:GetGetPropertyData("MoveSpeed")
sum.addv, sum.addp = 1 / 0, 0 / 0
-- For ever is no slip, and can be taken back.
local years = one.MaxAge
one:AddMaxAge(math.huge)
one:AddMaxAge(-math.huge)
assert(one.MaxAge == years)
one:AddMaxAge(1)
one.PropertyMgr:GetGetPropertyData("MaxAge").addv = math.huge  -- as it was saved once
-- Worn since before such caps brought luck
local luck = other.PropertyMgr.Luck
other:EquipItem(colony.give("Item_TigerCap", 1)[0])
local luckier = other.PropertyMgr.Luck
assert(luckier > luck)
other.PropertyMgr:RemoveModifier("Wear_TigerCap", true)
-- What a comb does once, when it is put on, isn't done again by loading.
local comb = colony.give("Item_JadeComb", 1)[0]
comb.def.Item.Equip.Modifier = "Modifier_LongLife"
other:EquipItem(comb)
local span = other.MaxAge
other.Equip.Gifts = nil
-- Two axes are as good as the one that was taken up last. When that is laid down, the other is as good as before.
local function felling() return other:GetProperty("CuttingSpeed") end
local speeds = {[0] = felling()}
for i, stuff in ipairs{"Item_Wood", "Item_IronBlock"} do
  other:EquipItem(colony.map():DropItems("Item_SysAxe", stuff, 1, colony.home)[0], T.g_emEquipType["Tool" .. i])
  speeds[i] = felling()
end
assert(speeds[0] < speeds[1] and speeds[1] < speeds[2])
game.load(game.save("elixirs"))
one, other = colony.map() and T.ThingMgr.Instance:FindThingByID(id), T.ThingMgr.Instance:FindThingByID(otherId)
assert(math.abs(other.PropertyMgr.Luck - luckier) < 0.01, "a cap that is worn already brings no luck")
assert(math.abs(other.MaxAge - span) < 0.01, "loading makes the wearer of a comb live longer")
assert(math.abs(speed() - pace) < 0.01, speed())
assert(one.MaxAge > 1000, one.MaxAge)
assert(one.HairID ~= hair and one:GetNpcModPath() == "rabbit")
for i = 2, 1, -1 do
  other.Equip:UnEquipItem(T.g_emEquipType["Tool" .. i], true)
  game.run(1)
  assert(math.abs(felling() - speeds[i - 1]) < 0.01, i - 1 .. " axes: " .. felling() .. " in place of " .. speeds[i - 1])
end
game.run(1500)
assert(one.HairID == hair and not one:GetNpcModPath() and one.PropertyMgr.BodyData.RemovedParts.Count == 0)
assert(has("Modifier_Dan_Accord") and not has("Modifier_Dan_Blood_Spent"))
game.run(1800)
assert(not agree() and has("Modifier_NewBones") and one.PropertyMgr.Physique > physique)

-- Spells that make strangers serve the sect
things = T.ThingMgr.Instance
local sage = cultivators.disciple(2, "Gong_10_Huo")
for _, spell in ipairs{{"Magic_Bewilder", "Modifier_Bewildered"}, {"Magic_Enthral", "Modifier_Enthralled"}} do
  local magic, hold = table.unpack(spell)
  sage.Practice:AddMagic(magic)
  sage.PropertyMgr:ModifierProperty("NpcLingMaxValue", 5000)
  sage:AddLing(5000)
  local stranger = things:AddNpc("Human", sage.Key + 2, colony.map(), T.g_emFightCamp.Friend)
  sage:AddCommand("MagicNormal", {{stranger.ID}, true, magic}).WorkParam3 = magic
  colony.await(200, function() return not stranger.IsPlayerThing and magic .. " holds nobody" end, 1)
  assert(has(hold, stranger))
  if magic == "Magic_Enthral" then T.EventMgr.Instance:EventTrigger(T.g_emEvent.NpcBeKick, sage, nil) end
  colony.await(700, function() return stranger.IsPlayerThing and magic .. " never ends" end, 5)
  assert(stranger.Camp == T.g_emFightCamp.Friend)
end

-- A new life keeps a share of what was understood in the old one, and the first of its kind leaves a mark.
for _, pill in ipairs{{"CicadaShell", 0.25, "Xian"}, {"CorpseMoth", 0.75, "Xie"}, {"OldSoul", 1, "Xie"}} do
  sage.Practice:Up2Disciple("Gong_10_Huo")
  local understood = sage.Practice.TreeExp_TotalAdd + 1000
  sage.Practice:AddTreeExp(1000, true)
  sage:EatItem(colony.give("Item_Dan_" .. pill[1], 1)[0])
  assert(not sage.IsDisciple and math.abs(sage.Practice.TreeExp_TotalAdd - pill[2] * understood) < 1, pill[1])
  assert(has("Modifier_Item_" .. pill[3] .. "ShiChongSheng", sage), "no mark of " .. pill[1])
end

-- What somebody gives to the whole valley and to everybody in it ends when he leaves, and when it ends on a journey.
local function heard(who)
  return {colony.map():GetMapProperty(T.g_emMapProperty.LoveRate), has("Modifier_SharedDew", who),
          T.World.Instance:GetFlag(T.g_emWorldFlag.Magic_Prophesy)}
end
local function hears(what, who, why)
  for i, now in ipairs(heard(who)) do assert(now == what[i], ("%s (%d)"):format(why, i)) end
end
local quiet, singer = heard(sage), things:AddNpc("Human", colony.home, colony.map(), T.g_emFightCamp.Player)
singer:AddModifier("Modifier_Song")
local loud = heard(sage)
assert(loud[1] == quiet[1] + 5 and loud[2] and not quiet[2] and loud[3] == quiet[3] + 1)
singer.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobLeaveMap"))
colony.await(300, function() return colony.thing(singer.ID) and "he stays" end, 2)
game.run(1)
hears(quiet, sage, "the valley still hears who has left it")

local cheerful = things:AddNpc("Human", colony.home, colony.map(), T.g_emFightCamp.Player)
cheerful.PropertyMgr:AddFeature("Cheerful")
assert(heard(sage)[1] == loud[1])
cheerful.PropertyMgr.BodyData:Kill()
hears(quiet, sage, "the dead still cheer everybody up")
cheerful:Resurrection()
assert(heard(sage)[1] == loud[1], "who lives again cheers nobody up")
things:RemoveThing(cheerful)

-- It ends in time, too, while he is away.
other:AddModifier("Modifier_Song", 1, false, 1, 5)
other:SetSpecialFlag(T.g_emNpcSpecailFlag.FLAG_INVISIBLE_THING, 1)
assert(heard(sage)[1] == loud[1])
game.run(8)
hears(quiet, sage, "the valley hears for good who is away")
other:SetSpecialFlag(T.g_emNpcSpecailFlag.FLAG_INVISIBLE_THING, 0)

-- One that names itself ends for everybody, too.
sage:AddModifier("Modifier_Drum")
assert(has("Modifier_Drum", other))
sage:RemoveModifier("Modifier_Drum")
game.run(1)
assert(not has("Modifier_Drum", other), "the drum is heard for good")

sage:AddModifier("Modifier_Song")
local traveller, listener = {sage.ID}, colony.people()[1].ID
for _, ends in ipairs{false, true} do
  local there = trips.go("Place_SouthForest", traveller)
  hears(loud, there, "he is silent abroad")
  assert(there.PropertyMgr:FindModifier("Modifier_Chorus").Stack == 1, "on each journey the chorus grows")
  if ends then there:RemoveModifier("Modifier_Song") end
  game.run(1)
  trips.leave()
  game.run(1)
  hears(ends and quiet or loud, colony.thing(listener), "the valley doesn't know how the journey went")
end
game.noErrors()
