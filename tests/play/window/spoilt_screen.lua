-- Whatever a script does to the camera and the parts of the screen, the next picture is drawn.
game.new{seed = "valley", size = 96, quiet = true}
game.frames(5)
local picture = os.tmpname()
for _, script in ipairs{
  "T.Engine.Camera.main().size = 0",
  "T.Engine.Camera.main().size = 0 / 0",
  "T.Engine.Camera.main().size = 1e30",
  "T.Engine.Camera.main().size = 10",
  [[local holder = T.UI.Components.create("WindowFrame")
    T.UI.Root.instance():addChild(holder)
    assert(not pcall(holder.addChild, holder, T.UI.Root.instance()) and not pcall(holder.addChild, holder, holder))]],
  -- Rows that a list doesn't have, and a click on what isn't in it
  game.survivesFaults() and [[T.MessageMgr.Instance:AddMessage(1, nil, "x")
    local stranger, asked = T.UI.Components.create("WindowFrame"), 0
    local function ask(part)
      pcall(function()
        for _, row in ipairs{-1, -40, 1000000} do pcall(part.itemRenderer, row, part:addItemFromPool()) end
        pcall(part.send, part, T.UI.EventType.ClickItem, stranger)
        asked = asked + 1
      end)
      for i = 0, part.childCount - 1 do pcall(ask, part:getChildAt(i)) end
    end
    ask(T.Wnd_GameMain.Instance.UIInfo)
    assert(asked > 5, asked)]] or "",
  -- A window without content, below a text that makes room for windows
  [[local window = T.Wnd_NoteBook.Instance
    window:Show()
    window.contentPane = nil
    T.Wnd_TeachShow.Instance:Show()]],
} do
  game.lua("local T = CS.Tolvaran " .. script)
  game.frames(2)
  game.shot(picture)
end
os.remove(picture)

-- Nor does a figure stay that a script has begun anew after its owner was gone.
game.lua[[
  local T = CS.Tolvaran
  local things, map = T.ThingMgr.Instance, T.World.Instance.map
  local him = map.Things:GetPlayerActiveNpcs()[0]
  for _ = 1, 50 do
    local rabbit = things:AddNpc("Rabbit", him.Key, map)
    local view = rabbit.view
    things:RemoveThing(rabbit)
    view:Init(him)
  end
  collectgarbage()
  collectgarbage()
  T.GameUlt.GCCollect()
]]
game.frames(5)
game.errors()
game.save("figures")  -- everybody stands still meanwhile
game.noErrors()
