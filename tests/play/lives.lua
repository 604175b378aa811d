-- People and animals: a hunt ends with meat; wounds weaken, heal and kill; what one wears and endures counts until it ends.
game.new{seed = "valley", size = 96}
game.run(5)
game.lua([[
  things = CS.Tolvaran.ThingMgr.Instance
  people = {}
  for i = 0, things.NpcList.Count - 1 do
    local npc = things.NpcList[i]
    if npc.RaceDefName == "Human" then people[#people + 1] = npc end
  end
  rabbit = things:AddNpc("Rabbit", people[1].Key + 3)
  rabbit:AddCommand("Hunting")]])
for _ = 1, 60 do
  game.run(10)
  if not game.lua("return rabbit.IsValid") then break end
end
assert(game.lua("return rabbit.IsDeath and not rabbit.IsValid"), "nobody caught the rabbit")

game.lua([[
  patient, victim = people[2], people[3]
  body = patient.PropertyMgr.BodyData
  body:RemoveAllDamange()
  body:Step(0, true)
  before = patient.HealthValue
  wound = patient:AddDamage("LeftFoot", "Cut1", 0.5)
  body:Step(0, true)
  assert(wound and patient.HealthValue < before, "a wound doesn't hurt")
  body:RemoveAllDamange()
  body:Step(0, true)
  assert(patient.HealthValue == before, "a healed wound still hurts")

  local age = patient:GetProperty("MaxAge")
  patient.PropertyMgr:ModifierProperty("MaxAge", 1, 0.5, 0, 0)
  assert(patient:GetProperty("MaxAge") > age)
  patient.PropertyMgr:ModifierProperty("MaxAge", -1, -0.5, 0, 0)
  assert(math.abs(patient:GetProperty("MaxAge") - age) < 0.001, "an effect outlives its cause")

  victim.PropertyMgr.BodyData:CutPart("Head")]])
game.run(5)
assert(game.lua("return victim.IsDeath and victim.IsCorpse"), "somebody lives without a head")
assert(not game.lua("return patient.IsDeath"))

-- A guest who lies unburied weighs on the minds as one of their own does --

game.lua([[
  guest = things:AddNpc("Human", patient.Key + 2, nil, CS.Tolvaran.g_emFightCamp.Player)
  guest:AddSpecialFlag(CS.Tolvaran.g_emNpcSpecailFlag.FLAG_ISVISTOR, 1)
  guest.PropertyMgr.BodyData:CutPart("Head")]])
game.run(5)
game.lua("guest.CorpseTime = 0.01")
game.run(1)
assert(game.lua("return patient.PropertyMgr.MoodData:CheckMood('NotBury')"), "nobody minds the dead guest")

-- Each medicine at work has a sign of its own --

game.lua([[
  for _, pill in ipairs{"Item_Antidote", "Item_CoolingPill", "Item_Antidote"} do
    patient:EatItem(things:AddItemThing(0, pill, patient.map, 1))
  end
  signs = 0
  for _, sign in pairs(patient.PropertyMgr.m_lisModifiers) do
    if sign.def.Name == "Sys_DrugTime" then signs = signs + 1 end
  end]])
assert(game.lua("return signs") == 2, "two medicines have " .. game.lua("return signs") .. " signs")

-- A limit to the hours at work holds for one day --

for _ = 1, 60 do
  if game.lua("return patient.CurJob ~= nil") then break end
  game.run(1)
end
game.lua([[
  local engine = patient.JobEngine
  engine.WorkHour, engine.PrevDay, engine.PrevHour = 9, CS.Tolvaran.World.Instance.DayCount - 1, 20
  engine:ClearJob()]])
assert(game.lua("return patient.JobEngine.WorkHour") == 0, "yesterday's work counts today")

-- What a healer has left over is in the stock again --

game.lua([[
  local Treat = CS.Tolvaran.g_emBehaviourWorkKind.Treat
  healer = people[1]
  for _, npc in ipairs(people) do
    if npc.IsValid and not npc.IsDeath then npc.JobEngine:ChangeBehaviourEnable(Treat, npc.ID == healer.ID) end
  end
  healer.PropertyMgr:ModifierProperty("TreatSuccessChance", 1, 0, 0, 0)  -- a second try would use up the rest
  body:RemoveAllDamange()
  patient.map:DropItems("Item_Drug", nil, 3, healer.Key)
  wound = patient:AddDamage("LeftFoot", "Cut1", 0.5)]])
for _ = 1, 60 do
  if game.lua("return wound.TreatDuration > 0") then break end
  game.run(1)
end
assert(game.lua("return wound.TreatDuration > 0"), "nobody treats the wound")
game.run(5)
assert(game.lua("return healer.Bag:GetItemCount('Item_Drug')") == 0, "a healer keeps medicine that nobody needs")
game.lua([[
  healer.Bag:AddItem("Item_Drug", 1)
  healer.PropertyMgr:BanJob(CS.Tolvaran.g_emBehaviourWorkKind.Treat, true)]])
assert(game.lua("return healer.Bag:GetItemCount('Item_Drug')") == 0, "he keeps it though he may not treat any more")
