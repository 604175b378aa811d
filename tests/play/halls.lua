-- A hall of the sect: able masters guide its members, a poor one leaves them to themselves; who leaves loses the help.
local colony, halls = require "colony", require "halls"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local people, sect = colony.people(), T.SchoolMgr.Instance
local head, master, member = people[1], people[2], people[3]
local function guided() return member.PropertyMgr:FindModifier("Tang_DanYao_Member") end
local function alone() return member.PropertyMgr:FindModifier("Modifier_Sys_NoAllBuff") end

local hall = halls.found("Tang_DanYao", head, master, member)
assert(alone() and not guided(), "a hall whose master knows nothing guides its members")

halls.teach(head, master)
game.run(1)
local sum = hall:GetTangMasterPower() + sect:GetMasterPower()
assert(sum >= 5 and not alone(), "able masters leave a member alone")
sect:UpdateSchoolPower()
game.run(1)
assert(guided().Stack == math.floor(sum / 10 + 0.5), "the guidance isn't worth what the masters are")

-- Its grounds are called as it is, unless the player has called them something else.
local grounds = T.AreaMgr.Instance:CreateArea("Tang", member.Key)
sect:BingTangArea(hall.Id, grounds)
sect:ChangeTangName(hall.Id, "Forge")
assert(grounds.Name == "Forge", "the grounds keep the old name of their hall")
grounds:ChangeName("Old yard")
sect:ChangeTangName(hall.Id, "Elixirs")
assert(grounds.Name == "Old yard")

game.load(game.save("hall"))
people, sect = colony.people(), T.SchoolMgr.Instance
member = people[3]
assert(guided(), "a load ends the guidance")

-- The title goes with the seat, also when the game speaks another language by then.
head = people[1]
for title in colony.each(head.Titles) do
  if title.title == T.TFMgr.Get("掌门") then title.title = "Archon" end
end
sect:SetMaster(people[2])
for title in colony.each(head.Titles) do assert(title.title ~= "Archon", "the old master keeps his title") end
sect:SetMaster(head)

sect:TangRemoveNpc(sect.Tangs[0].Id, member)
game.run(1)
assert(not guided() and not alone(), "who has left the hall is still guided")

-- The respect for the master of the sect ends with his office, also in who is away on that day.
local function respected(master)
  return member.RelationData:GetRelationData(master).FavourLables["Favour_School_ZhangMen"].Count > 0
end
assert(sect.MasterID == people[1].ID and respected(people[1]))
member:PickUp()
sect:SetMaster(people[2])
assert(not respected(people[1]), "a former master is respected for good")
sect:SetMaster(people[1])

-- Whom a script takes away leaves his seats.
for i = 1, 2 do T.ThingMgr.Instance:RemoveThing(people[i]) end
assert(sect.MasterID == 0 and sect.Tangs[0].Master == 0, "somebody who is gone leads the sect")
