-- The first evening has advice, the second and third day bring three things to decide, and the third night a dream; who
-- was promised something comes for it on the fourth. On the fifth somebody wants to join.
local colony = require "colony"
colony.start{seed = "valley", size = 96}
local monsters = CS.Tolvaran.ThingMgr.Instance:GetYaoShouCount()
game.run(2)
assert(CS.Tolvaran.ThingMgr.Instance:GetYaoShouCount() == monsters, "animals turn into monsters in the first moment")

-- Whoever asks for it in an ordinary new game passes the nights faster from then on.
local T = CS.Tolvaran
local player, main = T.GlobleDataMgr.Instance, T.MainManager.Instance
local function choose(answer)
  return T.MapStoryMgr.Instance:DidStorySelect("Story_First_Evening", colony.people()[1], answer, "", "")
end
local function areOffered(speed, rapid)
  return T.GameMain.MaxSpeed == speed and player:GetInt("OpenTopSpeedMode", 0) == rapid
end
choose(0)
assert(areOffered(3, 0), "who likes long nights gets short ones")
choose(1)
assert(areOffered(5, 1) and main.gamespeed == 5, "no faster speeds")
player:SetInt("MaxSpeed", 0)
player:SetInt("OpenTopSpeedMode", 0)
main:ChangeSpeed(1)

game.lua([[
  told = {}
  GameMain:GetMod("_Event"):RegisterEvent(CS.Tolvaran.g_emEvent.StoryTold, function(_, values)
    told[#told + 1] = values[0]:match("^Story_First_(%a+)$") or values[0]:match("^Story_Dream_(%a+)$")
  end)
  local tell, tries = GMod.Home.Tell, 0
  function GMod.Home:Tell(story)  -- at first nobody has time
    tries = tries + 1
    return tries ~= 2 and tell(self, story)
  end
]])
game.run(100)
assert(colony.isTold(112), "nobody hears that orders are missing")
while T.World.Instance.DayCount < 3 do game.run(50) end
assert(game.lua("return #told == 4 and told[1] == 'Evening'"), "the first days are empty")
game.run(50)
assert(game.lua("return #told == 5"), "nobody dreams")
local function isListed()
  for _, message in pairs(T.MessageMgr.Instance.m_mapLevelMsg) do
    if message._AttributID == 100 and not message._IsRemove then
      assert(message:GetTipDes():find("we have %d"), "it doesn't tell how much is in store")
      return message._Desc:find("4")
    end
  end
end
game.load(game.save("promised"))
assert(isListed(), "the promise stands nowhere, or without its day")
game.lua("told = {} function GMod.Home:Tell(story) told[#told + 1] = story return #told > 1 end")  -- at first all sleep
game.run(300)
assert(game.lua("return #told == 2 and told[2]:find('Back$') ~= nil"), "a promise is forgotten")
assert(not isListed(), "what was promised is still listed")
while T.World.Instance.DayCount < 4 do game.run(50) end
game.run(230)
assert(colony.isTold(9), "nobody asks to join in the first days")

-- Stories don't follow upon each other, also if both are due.
T.MapStoryMgr.Instance:TriggerStorySelection("Story_First_Ladle", colony.people()[1], "_InNpcStory")
game.lua("told = {} GMod.FirstDays:Tell('Hem')")
assert(game.lua("return #told == 0"), "one story comes right after the other")

-- Whatever they ask for is paid, and each answer works.
local stories = T.MapStoryMgr.Instance
for _, gift in ipairs{{"Item_Wood", 80}, {"Item_HomeFood", 6}, {"Item_Herb", 30}, {"Item_Rice", 20}} do
  colony.give(table.unpack(gift))
end
for _, name in ipairs{"Bridge", "Pilgrims", "Doctor"} do
  game.errors()
  stories:DidStorySelect("Story_First_" .. name, colony.people()[1], 0, "", "")
  local told = stories:DidStorySelect(("Story_First_%sBack"):format(name), colony.people()[1], 0, "", "")
  game.noErrors()
  assert(told:find(T.TFMgr.Get("{0} X {1}（付出）"):match("[^}]+$"), 1, true), name .. ": nothing is paid")
end
colony.give("Item_BloodSausage", 3)
game.lua([[
  paid = {}
  local me = {AddMsg = function(_, text) paid[#paid + 1] = text end}
  for _ = 1, 2 do GMod.Home:Pay(me, "Item_BloodSausage", 5) end
]])
assert(game.lua("return #paid == 1 and paid[1]:find('X 3', 1, true) ~= nil"), "more is told than was taken")

-- The first to finish the foundation has a scene of his own; of the next one there is only news.
game.lua([[
  scenes = 0
  GameMain:GetMod("_Event"):RegisterEvent(CS.Tolvaran.g_emEvent.StoryTold, function(_, values)
    if values[0] == "Story_First_Foundation" then scenes = scenes + 1 end
  end)
]])
for i = 1, 2 do
  colony.people()[i].Practice:AddZhuJi(30000)
  game.run(10)
  assert(game.lua("return scenes == 1"), "the first foundation has no scene, or the next one has")
end

-- In a loaded game the settings stay the player's, and the story tells where they are.
assert(choose(1):find("Settings, Top speed", 1, true) and areOffered(3, 0), "the story says what wasn't done")
