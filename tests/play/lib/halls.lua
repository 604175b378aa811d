-- A hall of the sect that guides its member: local halls = require "halls"
local T = CS.Tolvaran
local halls = {}

function halls.found(mastery, head, master, member)
  local sect = T.SchoolMgr.Instance
  sect:SetMaster(head)
  sect:CreateTang("Elixirs")
  local hall = sect.Tangs[0]
  sect:ChangeTangMastery(hall.Id, mastery)
  sect:ChangeTangMaster(hall.Id, master)
  sect:SetTangNpcs(hall.Id, {member.ID})
  return hall
end

-- Masters who know little guide nobody.
function halls.teach(head, master)
  local function learn(npc, skill) npc.PropertyMgr.SkillData:AddSkillBaseLevel(T.g_emNpcSkillType[skill], 20) end
  master.Practice:Up2Disciple("Gong_1_Shui", 6)
  master.Practice.DaoHang = 4000
  learn(master, "Medicine")
  learn(master, "Farming")
  learn(head, "SocialContact")
  T.SchoolMgr.Instance:UpdateSchoolPower()
end

return halls
