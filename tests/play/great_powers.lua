-- A great power is announced, comes well armed, flees, and returns healed.
game.new{seed = "valley", size = 96}
local T = CS.Tolvaran
game.run(5)
local powers = T.SpNpcMgr.Instance
local info = powers:AddSpNpc()
assert(info.Name ~= "" and info.Title ~= "" and info.Modifiers.Count == 4)
local npc = powers:CallSpNpc(0)
assert(npc and npc.Key > 0 and npc.Camp == T.g_emFightCamp.Enemy and powers.m_SpNpcInfo.Count == 0)
assert(npc.Practice.StageIndex > 0 or npc.Rank == T.g_emNpcRank.Disciple, "it can do nothing")
assert(npc.MaxLing > 1000, "its ling is " .. npc.MaxLing)
powers:SpNpcEscape(npc)
assert(npc.Key == 0 and powers.m_SpNpcInfo.Count == 1)
local back = powers:CallSpNpc(0)
assert(back.ID == npc.ID and back.Key > 0)
powers:SpNpcEscape(npc)
game.lua("GMod.Home:BringBack()")
assert(npc.Key > 0 and powers.m_SpNpcInfo.Count == 0, "who fled is never seen again")

info = powers:AddSpNpc()
info.GType = 2
powers:CreateRandomModifierInfo(info)
local fist = powers:CallSpNpc(0)
assert(fist.GongKind == T.g_emGongKind.Body)
