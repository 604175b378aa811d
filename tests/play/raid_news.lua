-- The first enemies are few and come early. The player hears of them, also in a loaded game, of what they destroy, and
-- of how it ends.
local colony = require "colony"
local T = CS.Tolvaran
local Coming, Destroyed, Over, Beaten, Awake = 6, 80, 81, 97, 113
colony.start{seed = "valley", size = 96, quiet = true}

local function listed(id)
  local found = {}
  for message in colony.each(T.MessageMgr.Instance.m_mapLevelMsg) do
    if message._AttributID == id and not message._IsRemove then found[#found + 1] = message end
  end
  return found
end
local function raiders()
  local all = {}
  for npc in colony.each(T.ThingMgr.Instance.NpcList) do
    local livesHere = npc.IsEliteEnemy and npc.EliteEnemyStayInMap
    local attacks = npc.IsEnemyThing and npc.EnemyType == T.g_emEnemyType.Attacker and not livesHere
    if attacks and npc.IsValid and not npc.IsDeath then
      all[#all + 1] = npc
    end
  end
  return all
end
local function run(seconds)
  for _ = 1, seconds do
    T.MainManager.Instance:Play(1, false)  -- such news pauses the game
    local ran, trouble = pcall(game.run, 1)
    assert(ran or trouble:find("paused"), trouble)
  end
end

local sites = {colony.site(1, 1), colony.site(1, 1)}
T.GameMain.Instance.NoEvent = false
T.LuaMgr.Instance:DoString("GMod.Home:SendFirstEnemies(8)")
T.GameMain.Instance.NoEvent = true
run(2)
assert(#raiders() >= 1 and #raiders() <= 2, #raiders() .. " enemies come first")
assert(#listed(Coming) == 1, "nobody hears of them")
for _, npc in ipairs(raiders()) do assert(not npc.InDark, "they come unseen, and can't be attacked") end
game.load(game.save("raid"))
run(2)
assert(#listed(Coming) == 0 and T.MessageMgr.Instance.InFightN, "the loaded game forgets the fight, or tells of it anew")

local walls = {}
for i = 1, 2 do walls[i] = colony.built("Wall", "Item_Wood", sites[i]) end
for _, wall in ipairs(walls) do wall:ReduceDamage(wall.MaxHp * 2, colony.people()[1]) end
run(2)
local news = listed(Destroyed)
assert(#news == 2, #news .. " of 2 walls are told of")
local ruin = colony.thing(news[1]._ThingID[0])
ruin:ChangeState(T.g_emBuildingState.WaitMats)
ruin:BuildFinish(true)
run(1)
assert(#listed(Destroyed) == 1, "a wall that stands again is still called destroyed")

local fallen, Downed = raiders()[1], T.g_emNpcHealthState.Downed
fallen:AddHealthState(Downed)
fallen:RemoveHealthState(Downed)
run(1)
assert(#listed(Awake) == 1, "nobody says that a raider is on his feet again")
for _, npc in ipairs(raiders()) do npc.PropertyMgr.BodyData:Kill() end
run(2)
assert(#listed(Coming) == 0 and #listed(Over) == 1 and listed(Over)[1]._BranNum == 0, "the victory isn't told")
assert(#listed(Beaten) > 0, "nobody says who has died")
-- Not every side of the map lets them in.
local came = false
for _ = 1, 40 do came = came or T.GameEventMgr.Instance:TriggerEvent(11301) end
assert(came, "no second raid comes")
run(2)
assert(#listed(Coming) == 1 and T.MessageMgr.Instance.InFightN, "the second raid makes no stir")
for _, npc in ipairs(raiders()) do T.ThingMgr.Instance:RemoveThing(npc) end
run(2)
local over = listed(Over)
assert(#over == 1 and over[1]._BranNum == 1 and #listed(Coming) == 0, "they left without a word")
assert(not T.MessageMgr.Instance.InFightN, "the fight goes on without enemies")

-- Whoever sends somebody against a beast hears that they fight, and who has won.
local Fighting, Won = 115, 116
local hunter = colony.people()[1]
local wolf = T.ThingMgr.Instance:AddNpc("Wolf", hunter.Key + 2, colony.map())
hunter.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobFight", nil, {wolf.ID}))
for _ = 1, 60 do
  if #listed(Fighting) == 0 then run(1) end
end
assert(#listed(Fighting) == 1, "nobody says that they fight")
wolf.PropertyMgr.BodyData:Kill()
run(1)
assert(#listed(Fighting) == 0 and #listed(Won) == 1, "nobody says who has won")

-- An attack is told of once, however long it lasts, and no longer after it.
local Attacked, bitten = 7, colony.people()[2]
local function newsOfAttack()
  local found = {}
  for _, message in ipairs(listed(Attacked)) do
    if message._ThingID[0] == bitten.ID then found[#found + 1] = message._MessageID end
  end
  return found
end
local first
for blow = 1, 3 do
  bitten:ReduceDamage(0.01, colony.people()[1])
  run(20)
  local told = newsOfAttack()
  first = first or told[1]
  assert(#told == 1 and told[1] == first, "blow " .. blow .. " is told of anew")
end
run(50)
bitten:ReduceDamage(0.01, nil)  -- nobody's blow
run(50)
assert(#newsOfAttack() == 0, "the attack goes on without blows")

-- Whoever has somebody searched hears what came to light.
local Spoils = 130
local bandit = T.ThingMgr.Instance:AddNpc("Human", hunter.Key + 2, colony.map(), T.g_emFightCamp.Enemy)
bandit.Equip:UnEquipAll(true)
local sword = colony.give("Item_Sword", 1, bandit.Key)[0]
bandit:EquipItem(sword)
sword.Rate = 5
local treasure = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao, 1, 1, 1, "Item_Sword", "Item_IronBlock", 1)
bandit.Practice:AddZhuJi(1e9)
bandit.Practice:Up2Disciple("Gong_1_Shui", 0)
assert(bandit:EquipItem(treasure, T.g_emEquipType.AtkFabao))
bandit:ChangeToCorpse()
bandit:AddCommand("Seach")
colony.await(300, function() return #listed(Spoils) == 0 and "nobody says what was found" end, 1)
assert(sword.AtG and treasure.AtG, "what was found isn't there")
assert(listed(Spoils)[1]._ThingID[0] == treasure.ID, "the news doesn't lead to the best of what was found")

-- Whoever cultivates breathes for half a day after the last blow. The player hears of it at the blow, and once.
local Died = 111
local function cultivator()
  local npc = T.ThingMgr.Instance:AddNpc("Human", hunter.Key + 2, colony.map(), T.g_emFightCamp.Enemy)
  npc.EnemyType = T.g_emEnemyType.Attacker
  npc.Practice:AddZhuJi(1e9)
  npc.Practice:Up2Disciple("Gong_1_Shui", 0)
  npc.PropertyMgr.BodyData:Kill()
  run(1)
  assert(npc.IsLingering, "he is a corpse at once")
  return npc
end
local before, dying = #listed(Died), cultivator()
assert(#listed(Died) == before + 1, "nobody says that he has fallen")
local second = cultivator().ID
assert(#listed(Died) == before + 2, "of two who fall only one is told of")
T.MessageMgr.Instance:RemoveMessage(Died)
local told = #listed(Died)
dying:ChangeToCorpse()
run(1)
assert(#listed(Died) == told, "his death is told twice")
game.load(game.save("dying"))
run(1)
told = #listed(Died)
T.ThingMgr.Instance:FindThingByID(second):ChangeToCorpse()
run(1)
assert(#listed(Died) == told, "his death is told again after loading")

-- One of ours isn't called dead as long as he can be helped.
local Lost = 25
local mortal, disciple = colony.people()[1], colony.people()[2]
disciple.Practice:AddZhuJi(1e9)
disciple.Practice:Up2Disciple("Gong_1_Shui", 0)
for branch, npc in pairs{[0] = mortal, [1] = disciple} do
  npc.PropertyMgr.BodyData:Kill()
  run(1)
  local news = listed(Lost)
  local words = T.MessageMgr.Instance:GetMessageAttribute(Lost)._ContentBran[branch]
  assert(news[#news]._Desc:find(words, 1, true), news[#news]._Desc)
end
disciple.CorpseTime = 0.1
run(1)
local news = listed(Lost)
assert(#news == 2 and news[2]._BranNum == 0 and news[2]._ThingID[0] == disciple.ID, "nobody says that it was too late")
game.noErrors()

-- A great beast stays for a day only: its coming stops the highest speed, too.
run(4)
local Appeared = 58
before = #listed(Appeared)
local phoenix = T.World.Instance.map:CallBoss("Boss_Feng", T.World.Instance.map:RandomBronGrid())
run(4)
assert(#listed(Appeared) == before + 1, "nobody is warned of the phoenix")
assert(listed(Appeared)[before + 1]._ThingID[0] == phoenix.ID, "the warning leads to another beast")

-- Who lives on in another's body is no longer said to be dying.
local soul = colony.people()[1]
soul.Practice:AddZhuJi(1e9)
soul.Practice:Up2Disciple("Gong_1_Shui", 0)
soul.PropertyMgr.BodyData:Kill()
run(1)
assert(#listed(Lost) == 3)
T.ThingMgr.Instance:AddNpc("Human", soul.Key, colony.map()):BeRobBody(soul, 1)
run(1)
assert(#listed(Lost) == 2, "he is still said to be dying")
