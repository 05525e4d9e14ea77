#!/usr/bin/env python3
"""Cuts the game's two type faces out of the full fonts. Run it again when a text needs a character they lack.

On Debian: apt-get install fonts-noto-cjk fonts-lxgw-wenkai python3-fonttools
Both faces keep ASCII, punctuation, all of GB 2312 (players type names) and whatever stands in the project's own texts.
"""

from pathlib import Path

from fontTools import subset
from fontTools.ttLib import TTCollection, TTFont

HERE = Path(__file__).resolve().parent
ROOT = HERE.parent.parent
FACES = [
    # file, name in the font, full font, face inside a collection
    ("title.otf", "Orvane Title", "/usr/share/fonts/opentype/noto/NotoSerifCJK-Bold.ttc", "Noto Serif CJK SC Bold"),
    ("story.ttf", "Orvane Story", "/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Bold.ttf", None),
]


def gb2312():
    for row in range(0xA1, 0xF8):
        for cell in range(0xA1, 0xFF):
            try:
                yield bytes([row, cell]).decode("gb2312")
            except UnicodeDecodeError:
                pass


def own_texts():
    for folder in ("src", "assets"):
        for file in (ROOT / folder).rglob("*"):
            if file.suffix in (".cs", ".json", ".txt", ".csv", ".md") and not {"bin", "obj"} & set(file.parts):
                yield from file.read_text("utf-8", errors="ignore")


def rename(font, name):
    """A cut font may not bear the reserved names of the full one; the notices of its makers stay."""
    table = font["name"]
    table.names = [record for record in table.names if record.nameID in (0, 7, 8, 9, 10, 13, 14) and record.langID == 0x409]
    for number, text in ((1, name), (2, "Bold"), (3, name + " 1.0"), (4, name + " Bold"), (5, "Version 1.0"), (6, name.replace(" ", "") + "-Bold")):
        table.setName(text, number, 3, 1, 0x409)
    if "CFF " in font:
        top = font["CFF "].cff
        top.fontNames = [name.replace(" ", "") + "-Bold"]
        top.topDictIndex[0].FullName = name + " Bold"
        top.topDictIndex[0].FamilyName = name


def main():
    wanted = {ord(c) for c in gb2312()} | set(range(0x20, 0x7F)) | set(range(0xA0, 0x100)) | {ord(c) for c in own_texts() if c.isprintable()}
    wanted |= {ord(c) for c in "♥♡★☆♪•‧・™€–—―‘’“”…‰′″→←↑↓"}
    for file, name, source, face in FACES:
        font = TTFont(source) if face is None else next(f for f in TTCollection(source).fonts if f["name"].getDebugName(4) == face)
        missing = sorted(c for c in wanted if c not in font.getBestCmap())
        options = subset.Options(hinting=False, layout_features=[], name_IDs=["*"], notdef_outline=True, drop_tables=["BASE", "GDEF", "GSUB", "GPOS", "VORG", "vhea", "vmtx", "gasp"])
        cutter = subset.Subsetter(options)
        cutter.populate(unicodes=wanted)
        cutter.subset(font)
        rename(font, name)
        subset.save_font(font, str(HERE / file), options)
        print(f"{file}: {font['maxp'].numGlyphs} characters, {(HERE / file).stat().st_size / 1e6:.1f} MB; not in the full font: {''.join(map(chr, missing)) or 'none'}")


main()
