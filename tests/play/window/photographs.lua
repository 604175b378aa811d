-- Pictures for the player to keep, as large as the screen or larger, with the interface or without it.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local T = CS.Tolvaran

player.press(T.Wnd_GameMain.Instance.UIInfo.m_MainMenu2:getChild("System"))
player.press(player.captioned("拍照模式", steps.window("Wnd_SystemPanel")))
local camera = steps.window("Wnd_Camera").contentPane

player.press(T.Wnd_GameMain.Instance.UIInfo.m_MiniBtns.m_helpBtn)  -- an open window can be photographed, too
steps.window("Wnd_Help")

for size = 1, 3 do
  steps.choose(camera.m_n132, size - 1)
  for _ = 1, 2 do
    player.press(camera.m_n126)  -- whether the interface is hidden
    player.press(camera.m_n130)
    game.watch(10 + 4 * size * size)
    steps.told("截图已保存到相册：\n({0})")
    local file = io.open(T.Wnd_Camera.LastFile, "rb")
    local picture = file:read("a")
    file:close()
    os.remove(T.Wnd_Camera.LastFile)
    local height, width = (">I2I2"):unpack(picture, picture:find("\xFF\xC0", 1, true) + 5)
    assert(width == size * game.width and height == size * game.height, width .. " x " .. height)
    assert(T.UI.Root.instance().visible and camera.showing, "the interface doesn't come back")
  end
end

-- A script that asks for many at once gets one: all together would take the machine's memory.
game.lua "for _ = 1, 9 do CS.Tolvaran.Wnd_Camera.Instance:TakePhoto() end"
game.watch(50)
steps.told("截图已保存到相册：\n({0})")
assert(os.remove(T.Wnd_Camera.LastFile))
assert(not T.Wnd_Camera.LastFile:find("_%d%d %d+%.jpg$"), "several photos of one moment")
assert(T.Wnd_Camera.LastFile:find(game.folder .. "/ScreenShot/", 1, true), "a script fills the player's own pictures")

-- So does one whose button he presses without knowing it.
game.lua "CS.Tolvaran.Wnd_Camera.Instance.contentPane.m_n130.text = 'Go on'"
player.press(camera.m_n130)
game.watch(50)
steps.told("截图已保存到相册：\n({0})")
assert(os.remove(T.Wnd_Camera.LastFile))
assert(T.Wnd_Camera.LastFile:find(game.folder .. "/ScreenShot/", 1, true), "a disguised button writes among his own pictures")
