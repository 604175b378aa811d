-- A sect lives as long as one of its people does, also when the others' bodies turn into corpses.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local people = {}
for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
  npc.Practice:Up2Disciple("Gong_1_Shui")
  people[#people + 1] = npc
end
T.World.Instance.Newborn = 0
T.SchoolMgr.Instance:CreateSchool()
for i = 2, #people do people[i].PropertyMgr.BodyData:Kill("") end
game.run(5)
assert(not people[2].IsCorpse and T.SchoolMgr.Instance:GetNpcCount() == #people)
game.run(320)
assert(people[2].IsCorpse and not people[1].IsDeath and T.SchoolMgr.Instance:GetNpcCount() == 1)
assert(T.SchoolMgr.Instance.Created, "the sect is gone, and its last member isn't")

-- A mod's helpers, whom nobody has counted yet, die together.
local map, helpers = T.World.Instance.map, {}
for i = 1, 2 do helpers[i] = T.ThingMgr.Instance:AddNpc("Human", map.BornCenter, map, T.g_emFightCamp.Player) end
for _, helper in ipairs(helpers) do
  helper:DoDeath()
  assert(helper.IsCorpse and T.SchoolMgr.Instance.Created, "the sect is gone with its guests, and its member isn't")
end
game.run(1)
assert(T.SchoolMgr.Instance:GetNpcCount() == 1)
local guest = T.ThingMgr.Instance:AddNpc("Human", map.BornCenter, map, T.g_emFightCamp.Player)
game.run(1)
assert(T.SchoolMgr.Instance:GetNpcCount() == 2, "whom a mod has brought isn't counted")
T.ThingMgr.Instance:RemoveThing(guest)
game.run(1)

-- A mod makes him immortal, whom the sect doesn't count.
people[1].IsGod = true
T.SchoolMgr.Instance:UpdateCount()
assert(T.SchoolMgr.Instance:GetNpcCount() == 0 and T.SchoolMgr.Instance.Created, "the sect is gone before its immortal")
people[1].IsGod = false
T.SchoolMgr.Instance:UpdateCount()

-- His soul leaves the body before that dies.
people[1]:ChangeToCorpse()
people[1].PropertyMgr.BodyData:Kill("")
assert(not T.SchoolMgr.Instance.Created and T.SchoolMgr.Instance.DiscipleCount == 0, T.SchoolMgr.Instance.DiscipleCount)
