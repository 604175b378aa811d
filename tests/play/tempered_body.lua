-- Somebody cultivates the body: a part is tempered, gains qualities, and the weapon made of it rises.
game.new{seed = "valley", size = 96}
local T = CS.Tolvaran
local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
game.run(10)
npc.Practice:AddZhuJi(1e9)
npc.Practice:Up2Disciple("Body_Gong_3", 1)
local body = npc.Practice.BodyPracticeData
assert(body and body:CheckQuenchingMethod("Quenching_Base") and body.SuperParts.Count >= 3, "no weapons of the body")

body:BeginBodyQuenching(npc.BodyData:GetPart("Chest"), "", "Quenching_Base", true, "")
for _ = 1, 60 do
  game.run(20)
  if body:PartHasDidData("Chest") then break end
end
assert(body:PartHasDidData("Chest"), "nothing was tempered")

body:AddLabel("Chest", "BQLabel_Solid", 4)
local back = body:GetSuperPartData("SuperPart_Back")
assert(back.Level == 2 and back:GetValue(T.g_emBodyPractice_Property.DefPower, nil) > 100, "the weapon doesn't rise")
assert(body:EquptSuperPart(T.g_emSuperPartEquptKind.Defense, "SuperPart_Back", 0))
game.run(10)
assert(body:DoDefense(10, nil, T.g_emElementKind.None, T.g_emDamageSource.NormalAttack) ~= nil)
