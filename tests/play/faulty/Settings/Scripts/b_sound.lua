SoundScriptRan = true
