-- The ways of the body and of the gods, from the first step to heaven: each neck is broken as a player breaks it, only
-- the waiting in between is skipped.
local cultivators, gods = require "cultivators", require "gods"
local T = CS.Tolvaran
local Neck, Slot = T.g_emGongBottleNeckType, T.g_emSuperPartEquptKind
local places = T.PlacesMgr

local function await(what, done, seconds) cultivators.runUntil(what, seconds or 900, done, 1) end

local function travel(npc)
  npc:AddCommand("GoMapExplore", {"Place_BigBamboo", true, 0})
  await("the journey", function() return places.Instance:CheckNpcExplore(npc) end)
  npc.Practice.StoryBroken = 5
  await("what the journey teaches", function() return not npc.Practice.TouchNeck end)
  places.Instance:CallBackNpc(npc)
  await("the way home", function() return not npc.JobEngine:IsInJob("JobLeave2Explore") end, 3000)
end

local function work(npc)
  npc.Practice:BeginBroken(false)
  npc.Practice.UnderstandV = 499
  await("what work teaches", function() return not npc.Practice.TouchNeck end, 3000)
end

-- What the neck asks for lies ready.
local function sit(npc, prepare)
  local way = npc.Practice
  local neck, stage, count = way.CurNeck, way.LogicStage, way.GodCount
  for try = 1, 20 do
    for _, cost in pairs(neck.ItemCost or {}) do npc.map:DropItems(cost.name, nil, 1, npc.Key) end
    prepare(npc, neck.Kind)
    cultivators.begin(npc)
    await("him to sit down", function() return npc.IsBrokenNeck end)
    await("the end of the try", function() return npc.IsDeath or not npc.JobEngine:IsInJob("JobBrokenNeck") end, 2500)
    game.run(1)
    assert(not npc.IsDeath, ("dies at stage %d"):format(stage))
    if way.LogicStage > stage or way.GodCount > count then return try end
  end
  error("no way through stage " .. stage)
end

local function rise(npc, prepare)
  local way, seen = npc.Practice, 0
  while way.GodCount == 0 do
    for _ = 1, 20 do
      if not way.TouchNeck then way:AddPractice(1e9, true) end
    end
    assert(way.TouchNeck, "no neck at stage " .. way.LogicStage)
    local kind = way.CurNeck.Kind
    if kind == Neck.Explore then travel(npc)
    elseif kind == Neck.Work then work(npc)
    else sit(npc, prepare) end
    seen = seen + 1
  end
  assert(seen == 12, "not twelve necks, but " .. seen)
  cultivators.begin(npc, true)
  await("the ascension", function() return npc.IsGod end)
end

local function begin(gong)
  game.new{seed = "valley", size = 96, quiet = true}
  T.GameMain.Instance.NoNeed = true
  game.run(1)
  return cultivators.disciple(0, gong)
end

-- Hard flesh, and weapons made of it
rise(begin("Body_Gong_1"), function(npc, kind)
  local body = npc.Practice.BodyPracticeData
  if kind == Neck.Thunder or kind == Neck.God then
    for _, part in ipairs{"Chest", "Head", "Belly", "LeftHumerus", "RightHumerus"} do body:AddLabel(part, "BQLabel_Solid", 15) end
    body:EquptSuperPart(Slot.Defense, "SuperPart_Back", 0)
    body:EquptSuperPart(Slot.Defense, "SuperPart_Brow", 1)
    body:EquptSuperPart(Slot.Attack, "SuperPart_Fist", 0)
  end
  body:AddZhenQi(1e6)
end)

-- A city that many believe in; its god is armoured, and passes on when his divinity is full.
local god = begin("Gong_God_Earth")
rise(god, function(npc, kind)
  local city = npc.Practice.GodPracticeData
  if kind == Neck.GodCity then city:AddPopulation(1000) end
  if kind == Neck.God then npc:AddModifier("God_GoldenBody") end
  npc:AddLing(npc.MaxLing)
end)
