-- A disciple copies a book, a gong and all that was learned into the library, and studies there.
local colony = require "colony"
local T = CS.Tolvaran
local Book, Gong, OwnKnowledge, Study = 0, 1, 3, 4
colony.start{seed = "valley", size = 96}
local npc = colony.people()[1]
npc.Practice:AddZhuJi(1e9)
npc.Practice:PreApprentice("Gong_1_Shui")
colony.await(600, function() return not npc.IsDisciple and "no disciple" end)
local function library() return T.CangJingGeMgr.Instance end
local function carryOut(what)
  colony.await(1500, function()
    for _, need in ipairs{"Food", "Water", "Rest"} do npc.Needs:AddNeedValue(T.g_emNeedType[need], 100) end
    return npc:CheckCommandSingle("CangJingGe") and what .. " is not done"
  end)
end

local art = "Esoterica_Shui_Ling"
local book = npc.LuaHelper:DropEsoteric(art)
local size = T.EsotericaMgr.Instance:GetSysEsoterica(art).Difficulty
book:AddCommand("CangJingGeItem", {npc:AddCommand("CangJingGe", {Book, book})})
game.run(60)
assert(npc:CheckCommandSingle("CangJingGe") and library().WaitMemorySize == size, "without a shelf the order waits")

local shelf = colony.built("BookShelf", "Item_Wood")
for _ = 1, 9 do colony.built("BookShelf", "Item_Wood") end
colony.await(600, function() return colony.job(npc) ~= "JobCangJingGe" and "nobody goes to the shelf" end, 1)
colony.await(200, function() return npc.JobEngine.CurJob:GetCurToil():GetToilKey() ~= "cangjingge" and "no copying" end, 1)
local ids = {npc.ID, book.ID, shelf.ID}
game.load(game.save("copying"))
local function find(i) return T.ThingMgr.Instance:FindThingByID(ids[i]) end
npc, book, shelf = find(1), find(2), find(3)
assert(library().WaitMemorySize == size, "the room kept for the book is forgotten")
carryOut("the book")
assert(library():CheckEso(art) and library().GetUseMemorySize == size and library().WaitMemorySize == 0)
assert(book.AtG and not book:CheckCommandSingle("CangJingGeItem"), "the book isn't free again")

npc:AddCommand("CangJingGe", {Study, art})
npc.Practice.TreeExp = 0
game.run(30)
assert(colony.job(npc) ~= "JobCangJingGe", "study without experience")
npc.Practice.TreeExp = 1e6
carryOut("the study")
assert(npc.Practice:CheckIsLearnedEsoteric(art) and npc.Practice.TreeExp < 1e6, "nothing learned, or for free")

npc:AddCommand("CangJingGe", {Gong, "Gong_1_Shui", shelf.ID})
assert(library().WaitMemorySize > 0)
npc:RemoveCommand("CangJingGe")
assert(library().WaitMemorySize == 0, "a cancelled order keeps its room")
npc:AddCommand("CangJingGe", {OwnKnowledge, 0, shelf.ID})
carryOut("what was learned")
npc:AddCommand("CangJingGe", {Gong, "Gong_1_Shui", shelf.ID})
carryOut("the gong")
assert(library():CheckGongHas("Gong_1_Shui") and library().GetUseMemorySize > size and library().WaitMemorySize == 0)

-- An art that was made up outlives its book.
local made = T.ThingMgr.Instance:AddEsotericaItem(0, 3)
local id = made.EsotericaID
assert(library():AddEsoterica(id))
made:OnDeath(T.g_emDamageSource.Fire)
assert(T.EsotericaMgr.Instance:GetEsoterica(id), "the art is burnt, too")
