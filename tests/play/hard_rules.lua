-- Rules that the player chose for the game: they add people, wake events and change the land.
local T = CS.Tolvaran
local Beasts = 11321
game.new{seed = "valley", size = 96, quiet = true}
local events = T.GameEventMgr.Instance
assert(not events:FirstCheck(events:GetEventData(Beasts)), "beasts come uncalled")

game.new{seed = "valley", size = 96, quiet = true, rules = function(pack)
  for _, rule in ipairs{"Fate_Sleeper", "Land_Beasts", "Env_Warm"} do pack.Constraints:Add(rule) end
end}
events = T.GameEventMgr.Instance
assert(events:FirstCheck(events:GetEventData(Beasts)), "no beasts come")
assert(T.World.Instance.map.Biomedef.Name == "SouthBiome")

game.run(5)
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local sleeper = people[people.Count - 1]
assert(people.Count == 4 and not sleeper.CanDoAction, "nobody sleeps")
sleeper:RemoveModifier("BornComa")
game.run(5)
assert(sleeper.CanDoAction, "the sleeper doesn't wake")

-- Whatever makes the game hard enough lets its achievements be earned.
game.new{seed = "valley", size = 96, quiet = true, mode = "HardCore", rules = function(pack)
  pack.Constraints:Add("Npc_Poor")
end}
local difficulty, rules = T.DifficultyMgr.Instance, T.DifficultyMgr.IConstraints
assert(rules:GetDef("Npc_Poor").Point == 20 and rules:GetDef("Npc_Por") == nil)
local demand = T.DifficultyMgr.IAchievement:GetDef("Immortal_LongDie").Condition[0]
assert(demand:GetACType() == T.DifficultyMgr.ACType.LongDie, "scripts can't tell what it demands")
difficulty:LongDie()
assert(difficulty.alreadyUnlock:Contains("Immortal_LongDie"), "the dragon's death counts for nothing")

-- He keeps what he reaches, so he reaches it himself: no mod does it for him, by a rule of its own or by a script.
local mods = require "mods"
local God, Phoenix, Candle, Ascended, Served = 103, 4012, 4013, 4007, 4008
local achievements, book = T.GameWatch.Instance.Achievement, T.AllIllustratedHandMgr.Instance
local function isReached(id) return achievements:IsUnLockAchievement(id) end
local function isKnown(item) return book:GetLighten(T.IllHandType.AllItem, T.IllHandLabel.Dan, item) == 1 end
local function isStudied(gong) return book:GetLighten(T.IllHandType.MiaoFa, T.IllHandLabel.Gong, gong) == 1 end
local function begin()
  game.new{seed = "valley", size = 96, quiet = true, rules = function(pack) pack.Constraints:Add("Npc_Poor") end}
  game.run(2)
  difficulty, book = T.DifficultyMgr.Instance, T.AllIllustratedHandMgr.Instance
end
local legacies = mods.read("MapStories/legacies.xml")
local function hidden(script) return (script:gsub("%a", function(letter) return ("&#%d;"):format(letter:byte()) end)) end
mods.make("Gift", {
  ["Settings/MapStories/it.xml"] = ([[<Stories><List><Story Name="Story_Gift"><DisplayName>Gift</DisplayName><Desc>A gift.</Desc>
    <Selections><li><Display>Thanks</Display><OKResult>%s</OKResult></li></Selections></Story></List></Stories>]]):format(
    hidden "CS.Tolvaran.DifficultyMgr.Instance:ZLDie() CS.Tolvaran.MapStoryMgr.BeginRecordReroll() me:UnLockGong('Gong_1_Shui')"),
  ["Settings/MapStories/legacies.xml"] = legacies,  -- whoever changes one of the game's stories has all of them
  ["Settings/World/Immortal/Achievement/it.xml"] = ([[<Defs><List>
    <Def Name="Gift"><Achievement>%d</Achievement><Condition><li/></Condition></Def>
    <Def Name="Immortal_FengDie"><Achievement>%d</Achievement><Condition><li/></Condition></Def>
  </List></Defs>]]):format(God, Phoenix),
  ["Scripts/it.lua"] = [[
    local T = CS.Tolvaran
    local Gift = GameMain:NewMod("Gift")
    function Gift:OnInit()
      T.AllIllustratedHandMgr.Instance:SetLighten(T.IllHandType.AllItem, T.IllHandLabel.Dan, "Item_Dan_Calm", 1)
      T.DifficultyMgr.Instance:ZLDie()
    end]]})
mods.use("Gift")
begin()
difficulty:CheckDay(1)
assert(difficulty.ac:CheckCondition("ZLDie") == 1 and not isReached(God) and not isReached(Phoenix), "a mod's rule counts")
assert(not isReached(Candle) and not isKnown("Item_Dan_Calm"), "a mod's script reaches it for him")
-- Nor does a script that it has planned, also where nobody can tell whose it is: the caller has left its place.
game.lua([[return GameMain:GetMod("_TimeScript"):AddWaitScript(1, "CS.Tolvaran.DifficultyMgr.Instance:ZLDie() planned = true")]])
game.lua([[GameMain:GetMod("_TimeScript"):AddWaitScript(1, "GMod.Home:Bring(10316, 'Item_Dan_Heal', 2)")]])
game.run(5)
assert(game.lua("return planned") and not isReached(Candle), "a waiting script reaches it for him")
assert(isKnown("Item_Dan_Heal"), "what the game's own scripts bring later isn't discovered")
-- Nor a story, however its text is written, nor what has come from elsewhere, such as a repair.
local somebody = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
T.MapStoryMgr.Instance:TriggerStorySelection("Story_Gift", somebody, "_InNpcStory")
game.run(5)
T.LuaMgr.Instance:DoString("function repair() CS.Tolvaran.DifficultyMgr.Instance:ZLDie() end repair()")
game.lua("repair()")
assert(T.SchoolMgr.Instance:IsGongUnLocked("Gong_1_Shui") and not isStudied("Gong_1_Shui"), "a mod's story discovers for him")
assert(not isReached(Candle), "a text of unknown origin reaches it for him")
difficulty:FengDie()
assert(isReached(Phoenix), "with a mod on, the player's own deeds don't count")
local legacy = legacies:match('<OKResult>([^<]*UnLockGong%("Body_Gong_1"%))')
T.LuaMgr.Instance:NpcDoLua(somebody, legacy)
assert(isStudied("Body_Gong_1"), "the game's own story gives nothing")
T.JianghuMgr.Instance:GetSecretData(7).DoLua = legacies:match('<OKResult>([^<]*UnLockGong%("Gong_2_Mu"%))')
T.LuaMgr.Instance:SetGlobal("me", somebody.LuaHelper)
T.JianghuMgr.Instance:UnlockSecrect(7, false)
assert(isStudied("Gong_2_Mu"), "the game's own secret gives nothing once a repair has run")
mods.use()

-- Nor does a save that somebody has given him.
begin()
difficulty.ac:SetSuccess("FlyGod")
local Grotto = 2010
local function isFounded() return T.GlobleDataMgr.Instance.PlayerSchools:ContainsKey("White Crane") end
local sect = T.SchoolMgr.Instance
sect.Prefix, sect.Level, sect.UnLockLevel, sect.SuffixDue = "White Crane", T.g_emSchoolLevel.Dong, 6, true
local claims = game.file(game.save "claims")
game.load(game.adopt(claims))
difficulty = T.DifficultyMgr.Instance
difficulty:CheckDay(1)
game.run(1)
assert(not T.SchoolMgr.Instance.SuffixDue, "nobody asks for the sect's new name")
assert(not isReached(Ascended) and not isReached(Grotto) and not isFounded(),
  "what a save says of itself counts")
difficulty:AllSubmission()
assert(isReached(Served), "in such a game nothing counts")

-- His own sect has risen, even if he left the game while he was asked for its new name.
begin()
sect = T.SchoolMgr.Instance
sect:CreateSchool()
sect.BaseScore = 2500
assert(sect.Level == T.g_emSchoolLevel.Dong and isReached(Grotto))
achievements:GetAchievementData(Grotto).UnLock, sect.UnLockLevel, sect.SuffixDue = false, 6, true
game.load(game.save "left")
game.run(1)
assert(isReached(Grotto), "his own sect's rise is lost")

-- Whoever was once given a save of his knows the number of the game, and can write it into another.
local founded = T.GlobleDataMgr.Instance.PlayerSchools
T.SchoolMgr.Instance:SetMaster(T.World.Instance.map.Things:GetPlayerActiveNpcs()[0])
local name, founder = T.SchoolMgr.Instance.Prefix, T.SchoolMgr.Instance.GrandMaster
assert(founder ~= "" and founded[name].GMaster == founder, "the record doesn't know who led the sect first")
local function answerAfterLoad(member, value)
  achievements:GetAchievementData(Grotto).UnLock = false
  sect = T.SchoolMgr.Instance
  sect.Prefix, sect.GrandMaster, sect.SuffixDue = name, founder, true
  sect[member] = value
  game.load(game.adopt(game.file(game.save(member))))
  game.run(1)
  assert(not T.SchoolMgr.Instance.SuffixDue)
end
for member, copied in pairs{Prefix = "Robbed", GrandMaster = "Mallory"} do
  answerAfterLoad(member, copied)
  assert(not isReached(Grotto), member .. " of a copied game counts")
  assert(founded[name].GMaster == founder and not founded:ContainsKey("Robbed"), member .. " replaces the player's own sect")
end
-- It has risen on his other computer; and older records don't tell the game.
founded[name].Level, founded[name].Game = T.g_emSchoolLevel.Pai, 0
answerAfterLoad("Level", T.g_emSchoolLevel.Dong)
assert(isReached(Grotto) and founded[name].Level == T.g_emSchoolLevel.Dong, "what his sect has become elsewhere is lost")

-- Nor does a sect replace it that is as famous as can be, and rises as soon as somebody looks into its save.
sect = T.SchoolMgr.Instance
sect.Level, sect.GrandMaster, sect.UpdatePower, T.World.Instance.SaveID = T.g_emSchoolLevel.Zhai, "Mallory", -1, 1
game.load(game.adopt(game.file(game.save "famous")))
game.run(1)
assert(T.SchoolMgr.Instance.Level == T.g_emSchoolLevel.Dong and founded[name].GMaster == founder,
  "somebody else's sect replaces the player's own")
-- It may be his own, from another computer, and has the name that each game proposes.
assert(founded["1 " .. name].GMaster == "Mallory", "later games don't know a sect that was founded elsewhere")
-- His next one of that name does. Its fame comes from a script, as that of a breakthrough.
begin()
T.SchoolMgr.Instance:CreateSchool()
game.lua "CS.Tolvaran.SchoolMgr.Instance:AddScore(CS.Tolvaran.g_emSchoolScoreType.Base, 2500)"
assert(founded[name].Game == T.World.Instance.SaveID, "later games don't know his new sect")
-- Older records tell neither its game nor its founding, and a story's script may make it famous.
local known = founded.Count
founded[name].Game, T.SchoolMgr.Instance.Level = 0, T.g_emSchoolLevel.Pai
T.GlobleDataMgr.Instance.Datas_Ss:Remove("FoundedSects")
game.lua "CS.Tolvaran.SchoolMgr.Instance:AddScore(CS.Tolvaran.g_emSchoolScoreType.Base, 1)"
assert(T.SchoolMgr.Instance.Level == T.g_emSchoolLevel.Dong and founded.Count == known, "later games know his sect twice")

-- On a new computer he has his saves, and nothing else yet.
achievements:ClearAll()
game.load(game.adopt(claims))
assert(isReached(Ascended), "what he reached elsewhere is lost")
game.run(1)
assert(isReached(Grotto) and isFounded(), "his sect isn't known here")
