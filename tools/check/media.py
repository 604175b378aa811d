#!/usr/bin/env python3
"""Lists the pictures, sounds, effects and movements that code and data name, but that don't exist.

usage: media.py ART_FOLDER
"""
import csv
import re
import sys
from pathlib import Path

CODE = "assets debug defs fight game lua map npc practice story things ui view work world".split()
SETTINGS = Path("data/Settings")


def table(path, skipped=1):
    with open(path, encoding="utf-8-sig", newline="") as file:
        return list(csv.DictReader(file, delimiter="\t", quoting=csv.QUOTE_NONE, restval=""))[skipped:]


def sources():
    for folder in CODE:
        yield from (p for p in Path(folder).rglob("*") if p.suffix in (".cpp", ".h"))
    for folder in (SETTINGS, Path("data/Scripts")):
        yield from (p for p in folder.rglob("*") if p.suffix in (".xml", ".txt", ".lua") and "Language" not in p.parts)


def begins(name, names):
    """Code and tables add numbers and endings to names."""
    return name in names or any(other.startswith(name) for other in names)


def missing(art):
    pictures = {row["name"] for sheet in art.glob("*.txt") for row in table(sheet, 0)}
    sounds = {str(p.relative_to(art).with_suffix("")) for p in art.glob("sound/**/*.ogg")}
    effects = {row["Path"] for row in table(SETTINGS / "Display/Effects.txt")}
    numbers = {row["ID"] for row in table(SETTINGS / "Fight/SkillEffect.txt")}
    animations = table(SETTINGS / "Display/NpcAnimations.txt")
    motions = set(re.findall(r'\{"(\w+)",\s*[\d.]+f?,\s*(?:loops|once)', Path("engine/figures/person.cpp").read_text()))
    movements = {row["ID"] for row in animations} | motions
    kinds = [
        ("picture", r"\b((?:res/[sS]prs|effect|mark|npc)/[\w/]+)(?![\w/]*\.(?:h|inc|cpp))",
         lambda name: begins(name.lower(), pictures)),
        # Nobody has spoken the lessons yet; they are read in silence.
        ("sound", r"\b([sS]ound/(?!Talk|Help)[\w/]+)(?![\w/]*\.h)", lambda name: begins(name.lower(), sounds)),
        ("music", r'(?:Play(?:BGM|Under2?)\("|<(?:Day|Night)Sound>|<li>(?=BGM))(\w+)',
         lambda name: "sound/bgm/" + name.lower() in sounds),
        ("effect", r"\b(Effect/[\w/]+)", effects.__contains__),
        ("effect number", r"(?:(?:[sS]how|Bind|Get)Effect\(|<(?:Hit|Missile|Bomb|PartBroken)Effect>)([1-9]\d*)",
         numbers.__contains__),
        ("movement", r'(?:PlayAnimation\("(?=\w+"[,)])|<(?:Work)?Animation>)(\w+)', movements.__contains__),
        ("figure", r"<Mod>(\w+)</Mod>", lambda name: name == "human" or f"animal/{name}_body_s" in pictures),
    ]
    for path in sources():
        text = re.sub(r"(?m)^\s*(?://|#include).*", "", path.read_text(encoding="utf-8"))
        for kind, pattern, exists in kinds:
            yield from ((path, kind, name) for name in set(re.findall(pattern, text)) if not exists(name))
    for row in animations:
        if row["Name"] not in motions:
            yield "NpcAnimations.txt", "motion", row["Name"]
        if row["AttchmentBone1"] == "Grip" and "npc/tool_" + row["Attchment1"] not in pictures:
            yield "NpcAnimations.txt", "tool", row["Attchment1"]


if __name__ == "__main__":
    faults = sorted(f"{path}: no {kind} {name}" for path, kind, name in missing(Path(sys.argv[1])))
    print("\n".join(faults))
    sys.exit(bool(faults))
