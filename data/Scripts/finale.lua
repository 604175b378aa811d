-- The end of the game. Once one of its conditions holds, the pocket world has a button that leads here.
local T = CS.Tolvaran
local Finale = GameMain:NewMod("Finale")

local CRYSTAL_FLAG, CRYSTAL_FOUND = 5004, 3  -- the game reads 105004: flags of scripts lie behind its own

-- The sect learns to build the pocket world. A little later the crystal tells what it is for.
function Finale:Foreshadow()
  world:UnlockBuilding("Building_SleeveSpace")
  world:SetWorldFlag(CRYSTAL_FLAG, CRYSTAL_FOUND)
end

function Finale:Offer()
  world:ShowSureBox(T.TFMgr.Get("开启乾坤，这一局便到此为止：门人将离开此界，各自的后事记入传记。此前的存档不受影响。\n现在开启吗？"),
    function() self:SetOut() end)
end

-- The way through the pocket world. It is the last adventure, whose gate calls Arrive.
function Finale:SetOut() T.Wnd_SelectNpc4Map.ShowRPGWorld({"BeyondTheSky"}) end

-- The text waits behind the picture; closing it ends the game.
function Finale:Arrive()
  local farewell = T.TFMgr.Get("天裂开的时候，没有声音。\n\n门人一个接一个走进光里，有的御剑，有的挑着担子。最后一个人熄了灶火，掩上山门。\n\n当年逃进这座山的，不过是几个无家可归的孩子。\n山还是那座山。往后的路，在天外。")
  T.Wnd_GameStartDesc.Instance:Show(farewell, 0, 3, true)
  T.ChallengeMgr.Instance:Kown()
  world:PlayFinale()
end
