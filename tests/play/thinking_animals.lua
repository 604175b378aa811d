-- The rules by which animals think and become half-demons, and the ways by which they come to the sect.
local colony = require "colony"
local T = CS.Tolvaran
local Camp, Base, State = T.g_emFightCamp, T.g_emNpcBasePropertyType, T.ToHumanState
colony.start{seed = "valley", size = 96, quiet = true}
local things, evolution = T.ThingMgr.Instance, T.HumanoidEvolutionMgr.Instance

assert(T.HumanoidEvolutionMgr.Fragments:GetDef("Fire").Type == "Target", "scripts can't look a fragment up")

local function thinker(race)
  local animal = things:AddNpc(race, colony.home, colony.map(), Camp.Player)
  animal:ChangeToBreedingAnimal(Camp.Player)
  animal:QiZhi()
  return animal, animal.A2H
end
local function insight(mind, scene, target, emotion) mind:AddThinkFinal(evolution:Frag2FinalNode(emotion, target, scene)) end

-- Without a pen: a thought every 200 seconds, nine in all; then it waits, and its essence grows all the same.
local rabbit, mind = thinker("Rabbit")
for _ = 1, 20 * 9 - 1 do evolution:OnStep(10) end
assert(mind.thinkFrags.Count == 8 and mind.ConsiderS == 0)
for _ = 1, 41 do evolution:OnStep(10) end
assert(mind.thinkFrags.Count == 9 and mind.ConsiderS == 1 and math.abs(mind.QiZhiPassTime - 880) < 0.1)
assert(not evolution:AddThink(rabbit, "Fire", 1, true), "a full head takes more")

-- What comes of pondering: picked fragments, the aggregate, how many remembered thoughts are left.
for _, case in ipairs{
  {{"Fire", "Fire", "Fire"}, "ATarget", 0},
  {{"Fire", "Fire"}, nil, 2},
  {{"Fire", "Fire", "Snow"}, nil, 3},
  {{"Joy", "Joy", "Joy", "Joy"}, nil, 0},
} do
  local animal, own = thinker("Boar")
  for _, frag in ipairs(case[1]) do
    local thought = evolution:AddThink(animal, frag, 0, false)
    own:MoveThink_Think2Cache(thought)
    thought.TState, thought.RemoveCountDown = 1, 2
  end
  own:FinishThink(animal)
  assert(own:HasAgg("ATarget") == (case[2] ~= nil) and not own:HasAgg("AEmotion"), table.concat(case[1], " "))
  assert(own.thinkFragCaches.Count == case[3] and own:selectedThoughts().Count == 0)
  own:FinishThink(animal)
  assert(own.thinkFragCaches.Count == 0, "a memory outlasts its count")
  things:RemoveThing(animal)
end
assert(evolution.thinkableAnimals.Count == 1)

-- An animal keeps a watched thought only once, also among its memories. A new thought doesn't interrupt its pondering.
mind:ClearThink()
mind:MoveThink_Think2Cache(evolution:AddThink(rabbit, "Fire", 1, true))
assert(not evolution:AddThink(rabbit, "Fire", 1, true) and evolution:AddThink(rabbit, "Fire", 0, true))
mind:SetConsiderS(2, rabbit)
assert(not evolution:_NpcAddThink(rabbit, nil, true))
local thoughts = mind.thinkFrags.Count
evolution:_NpcAddThink(rabbit)
assert(mind.thinkFrags.Count == thoughts + 1, "no random thought comes")
while evolution:AddThink(rabbit, "Joy", 0, false) do end
assert(mind.ConsiderS == 2)
mind:SetConsiderS(1, rabbit)

-- Every kind has three thoughts that agree in most rounds.
for _, race in ipairs{"Rabbit", "Boar", "Wolf", "Chicken", "Bear", "Frog", "Snake", "Turtle", "Deer"} do
  local lucky = 0
  for _ = 1, 40 do
    mind:ClearThink()
    for _ = 1, 9 do mind.thinkFrags:Add(evolution:CreateThink(race)) end
    if T.AnimalToHuman.sharedFragments(mind.thinkFrags).Count > 0 then lucky = lucky + 1 end
  end
  assert(lucky > 24, race .. " " .. lucky)
end
local wish = T.ThinkFragInfo()
for _, case in ipairs{{3, 0, true}, {4, 0, false}, {4, 1, false}, {0, 2, false}, {1, 2, true}} do
  wish.Type, wish.Level, wish.Levelp = "Scene", case[1], case[2]
  assert((evolution:CreateSingleFragThink("Wolf", wish) ~= nil) == case[3])
end

-- Becoming human needs essence and three final nodes. A fragment counts once, and can be taken back.
local wolf, wolfs = thinker("Wolf")
assert(evolution:GetToHumanState(wolf) == State.TooLittleEssence and not evolution:ToHuman(wolf, "Lang", "Ya"))
wolfs.QiZhiPassTime = 16000
insight(wolfs, "Library", "Chess", "Curious")
insight(wolfs, "Library", "Bone", "Anger")
assert(evolution:GetToHumanState(wolf) == State.TooFewFinals)
insight(wolfs, "DrillGround", "Chess", "Joy")
assert(wolfs.thinkFinals[0]:GetFragTypeLv("Wise") == 21 and wolfs.NoEffectFrag:GetNoEffectFrag(1, 1):Contains("Library"))
wolf.PropertyMgr.Age = wolf.MaxAge / 2
local demon = evolution:CreateA2HNpc(wolf, "Lang", "Ya")
things:RemoveThing(wolf)
assert(demon.Age == 32 and demon.PropertyMgr:CheckFeature("Clever") and not demon.PropertyMgr:CheckFeature("Fleet"))
assert(demon.AnimalHumanFrom.ThunderValue == 600)
local function measures()
  return demon:GetProperty("BaseEmotionAddV"), demon.PropertyMgr.SkillData:GetSkill(T.g_emNpcSkillType.Fight).Addv,
         demon.PropertyMgr.BaseData:GetValue(Base.Intelligence)
end
local mood, fight, wit = measures()
demon:HERebornBeforeSetProperty()
local plainMood, plainFight, plainWit = measures()
assert(mood - plainMood == 6 and fight - plainFight == 6 and wit > plainWit)
demon:HERebornAfterSetProperty()
assert(math.abs(select(3, measures()) - wit) < 0.001)

-- Lightning wounds whom no ling shields.
colony.map():StrikePoint(demon, 5, 0.2)
assert(demon.BodyData:GetRandomDamage().def.Name == "Jin_ThunderDamage")

-- The thunder is told of a day before. A worker doesn't live through it.
local today = T.World.Instance.DayCount
demon.AnimalHumanFrom.ThunderComing = 2 * colony.Day
T.GameMain.Instance.NoEvent = false
colony.await(colony.Day + 10, function() return T.World.Instance.DayCount == today and "the next day" end)
T.GameMain.Instance.NoEvent = true
assert(colony.isTold(36), "nobody hears of the thunder")
demon.AnimalHumanFrom.ThunderComing = 1
game.run(4)
assert(not demon.IsValid or demon.IsDeath)

-- A cultivator in an animal's body needs no final nodes, and meets the hardest thunder.
local cultivator, bear = colony.people()[1], things:AddNpc("Bear", colony.home, colony.map(), Camp.Friend)
cultivator.Practice:Up2Disciple("Gong_1_Shui")
bear:BeRobBody(cultivator, 1)
bear.A2H.QiZhiPassTime = 16000
assert(evolution:ToHuman(bear, "Xiong", "Da"))
game.run(2)
for _, npc in ipairs(colony.people()) do demon = npc.RaceDefName == "YGBear" and npc or demon end
assert(demon.IsDisciple and demon.AnimalHumanFrom.ThunderValue == 3600 and demon.AnimalHumanFrom.thinkFinals.Count == 0)

-- A stranger who was an animal has a past, and less time left than one who has just changed.
local origin = T.NpcRandomMechine.RandomBestNpcs("YGWolf", 1, 0)[0].AnimalHumanFrom
local finals = origin.thinkFinals
assert(finals.Count >= 3 and finals[0].CreateYear <= finals[finals.Count - 1].CreateYear and finals[0].CreateYearDay >= 0)
assert(origin.ThunderComing > 0 and origin.ThunderComing <= 0.9 * 96 * colony.Day)

-- Crates hold what their offer tells.
local function freed(offer)
  local crate = things:AddItemThing(colony.site(1, 1), "Item_AnimalBox", colony.map(), 1)
  crate:MakePackAnimal(offer)
  crate:FreePackAnimal()
  return evolution.thinkableAnimals[evolution.thinkableAnimals.Count - 1].A2H
end
local offers = T.TradeMgr.Instance:GetGoodPool("ThinkingAnimals").Items
assert(offers[0]:GetInitCount().Min == 1)
assert(freed(offers[0].Animal):allThoughts()[2].frags[0] == "Moonlight")
assert(freed(offers[1].Animal).thinkFragCaches[2].RemoveCountDown == 6)
assert(freed(offers[4].Animal).thinkFinals[0].aggregates[1].frag == "StoneLion")
local reward = T.RewardInfo()
reward.Type, reward.ItemName, reward.Count = 4, "TemplePullet", 1
assert(things:CreateItemThingByRewardInfo(reward, 1).pAnimal.race == "Chicken")

-- What it watches on a shelf is taken down, and loses a piece.
local shelf = colony.built("Building_ItemShelf", "Item_WoodBlock")
local bones, watcher = things:AddItemThing(0, "Item_Bone", colony.map(), 2, false), thinker("Wolf")
shelf.Bag:AddItem(bones)
watcher:AddCommand("StudyThing", {bones})
colony.await(90, function() return watcher:CheckCommandSingle("StudyThing") and "it doesn't watch the shelf" end, 1)
assert(bones.Count == 1 and bones.InWhoseBag == 0 and bones.AtG and not bones.IsHide)

-- The pill is made at the stove.
local stove = colony.built("DanStove", "Item_RockBrown")
assert(stove.ProduceMachine:AddTask("Item_Dan_OpenMind"))

-- Word of an animal leaves a secret, which ends when the animal is caught.
for id = 11401, 11403 do
  T.GameEventMgr.Instance:TriggerEvent(id)
  local secret = T.MapStoryMgr.Instance:FindSecret(function(one) return one.ID == 9010 end)[0]
  local animal = secret.animalInfos[0]
  assert(not secret.Desc:find("[FRAG]", 1, true) and animal.thinks[2].frags[0] == animal.thinks[0].frags[0])
  assert(evolution:AddCatchThinkAnimal(animal, colony.home, colony.map()).A2H.thinkFrags.Count == animal.thinks.Count)
  T.EventMgr.Instance:EventTrigger(T.g_emEvent.SecretAnimalBeenRemove, nil, {secret, T.CatchAnimalInfo()})
  assert(T.MapStoryMgr.Instance:HasSecret(9010), "another animal ends the secret")
  if id < 11403 then
    T.EventMgr.Instance:EventTrigger(T.g_emEvent.SecretAnimalBeenRemove, nil, {secret, animal})
    assert(not T.MapStoryMgr.Instance:HasSecret(9010))
  end
end

-- Reading the settings again forgets what was worked out from the old ones.
evolution:CheckSetting()
assert(T.HumanoidEvolutionMgr.RaceTypeFrag.Count == 0)

-- After a load they think on, and what has had its effect is counted once.
insight(mind, "Meadow", "Fire", "Joy")
local id, count = rabbit.ID, evolution.thinkableAnimals.Count
game.load(game.save("thinkers"))
mind = T.ThingMgr.Instance:FindThingByID(id).A2H
assert(T.HumanoidEvolutionMgr.Instance.thinkableAnimals.Count == count and mind.ConsiderS == 1)
assert(not mind.NoEffectFrag:IsNoEffectFrag("Fire") and not mind.NoEffectFrag:GetNoEffectFrag(1, 1))
