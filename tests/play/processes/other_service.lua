-- Part of window/account.lua: the second machine signs in at another service, as its first player.
local steps = require "steps"
local T = CS.Tolvaran
steps.menu()
game.frames(60)
assert(T.UserMgr.Instance.UserID == "1_2_google", T.UserMgr.Instance.UserID)
assert(T.SaveMapHelper.AllSaves.Count == 0 and T.CloudSaveMgr.Instance.InCloudCount == 0, "it has his games")
