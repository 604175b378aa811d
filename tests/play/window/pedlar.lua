-- The pedlar's button sends somebody to him, and the barter begins when they meet.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
colony.area("Trade", 2, 2)
local pedlar = T.TradeMgr.Instance.WalkTrader:AddTraderNpc("first")
pedlar:SetPostion(colony.site(1, 1))
T.UILogicMgr.Instance.BasicMode:SelectThing(pedlar)
game.frames(5)
player.press(player.captioned("交易", T.Wnd_GameMain.Instance.UIInfo.m_thinginfo))
assert(pedlar:CheckCommandSingle("MoveToTrade"), "the button gives no order")
pcall(game.run, 600)  -- ends early: the window pauses the game
local barter = steps.window("Wnd_SchoolTrade")

-- He says what he pays most for.
local longedFor
for name in pairs(T.TradeMgr.Instance.WalkTrader.name2Trader["first"].ItemName2Scale) do
  longedFor = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, name).ThingName
end
assert(barter.contentPane.m_npctalk.text:find(longedFor, 1, true), "he keeps his wish to himself")
