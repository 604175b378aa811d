-- The player chooses a language in which each text is far too long, far too high and far too large.
-- odd_language_left.lua goes on.
local mods = require "mods"
local texts = CS.Tolvaran.TFMgr.Instance
local Text = "[size=60]" .. ("Dear friend, "):rep(30) .. ("\n."):rep(200)
local words = {"Key\tValue", "Key\tValue"}
for file in io.popen(("cat '%sSettings/Language/OfficialEnglish/CodeDictionary/'*.txt"):format(mods.shipped)):lines() do
  words[#words + 1] = file:match("^[^\t]+") .. "\t" .. Text:gsub("\n", "\\n")
end
mods.make("Tongue", {
  ["Language/Config.xml"] = [[<Languages><List><Language Name="odd"><DisplayName>Odd</DisplayName><UIMode>1</UIMode>
    </Language></List></Languages>]],
  ["Language/odd/CodeDictionary.txt"] = table.concat(words, "\n"),
  ["Language/odd/UIText.xml"] = mods.read("Language/OfficialEnglish/UIText.xml"):gsub(">[^<]*</Text>", function()
    return ">" .. Text:gsub("\n", "&#10;") .. "</Text>"
  end)
})
mods.use("Tongue")
texts:InitLanguages()
texts:SetLanguage("odd")
