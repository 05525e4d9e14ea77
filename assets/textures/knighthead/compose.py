#!/usr/bin/env python3
"""Composes pictures of knights from the parts of their figures, so that all are surely the same person:
the round heads for lists, for the album busts (atlas/album/CODE) and the shadows of those not met yet (atlas/album/_CODE),
and for battles the places that are still free (textures/other/free2 to free5, by element).

Run it again when a figure's hair, face or colours have changed, or when there is a new knight or skin.
"""

import csv
import json
import math
import re
import xml.etree.ElementTree as ET
from pathlib import Path

HERE = Path(__file__).resolve().parent
FIGURES = HERE.parent.parent / "animation"
ALBUM = HERE.parent.parent / "atlas" / "album"
SKINS = HERE.parent.parent / "rules" / "tables" / "knight_skin.csv"

SIZE = 160
# What is seen of the figure's 720 x 1000: the middle and half the height.
MIDDLE, REACH = (358, 230), 236
# The sky behind a head tells his element: light above, deep below.
SKIES = {"light": ("#C99BF2", "#4A1F8C"), "fire": ("#FF9A78", "#8E1738"), "earth": ("#FFD070", "#96501A"),
         "water": ("#8CCBFF", "#1C459E"), "wind": ("#8FE6B0", "#0E6656"), "woman": ("#F7C4D6", "#6B3FA8")}
HIDDEN = {"Emblem", "Held", "Hand", "Arm", "ArmRight"}
# The window of an album leaf, how it lies over the figure, and the ground behind each element.
WIDTH, HEIGHT, BUST = 250, 300, (364, 306, 0.43)
ARCH = "M4 282 L4 118 C4 55 52 4 125 4 C198 4 246 55 246 118 L246 282 C246 292 242 296 232 296 L18 296 C8 296 4 292 4 282 Z"
PETAL = [(118.5, 28.2), (108, 18.1), (114, 3.7), (125, -6), (136, 3.7), (142, 18.1), (131.5, 28.2), (127.3, 31), (122.7, 31), (118.5, 28.2)]
GROUNDS = {"light": ("#4A1F8C", "#C06CF5", "#F6D0FF"), "fire": ("#7A1836", "#F0564A", "#FFD0A0"), "earth": ("#8A4A16", "#F0A42A", "#FFF0A8"),
           "water": ("#163A92", "#3F90F0", "#C8F0FF"), "wind": ("#0C5A4C", "#35BC7C", "#D8FFD0")}
# Of a knight not met yet: ground, moon, rim, and the colours of hair and clothes; the rest is the last one.
UNMET = ("#A996D6", "#C2B0E4", "#E2D0EE"), ("#F2EAFA", "#D6C6EC"), ("#B7A4D8", "#A08CCC", "#8A76BC")
SHADOWS = {**dict.fromkeys(("HairBack", "HairFront", "Tail", "Thing"), "#4E3E98"), **dict.fromkeys(("Head",), "#6954B2")}
TAG = re.compile(r"^\{.*\}")


def read(path):
    text = (FIGURES / (path + ".json")).read_text("utf-8")
    return json.loads(re.sub(r"^\s*//.*$", "", text, flags=re.M))


def place(picture, folder):
    return picture if picture is None or "/" in picture else f"{folder}/{picture}"


def recipe(path):
    """The figure with everything that it takes over from others."""
    own, folder = read(path), path.rsplit("/", 1)[0]
    base = recipe(own["use"]) if "use" in own else {"bones": {}, "slots": [], "colors": {}, "kin": []}
    for bone in own.get("bones", []):
        base["bones"].setdefault(bone["name"], {}).update(bone)
    for slot in own.get("slots", []):
        slot = dict(slot)
        if "picture" in slot:
            slot["picture"] = place(slot["picture"], folder)
        known = next((old for old in base["slots"] if old["name"] == slot["name"]), None)
        if slot.get("remove"):
            base["slots"].remove(known)
        elif known:
            known.update(slot)
        else:
            after = [i for i, old in enumerate(base["slots"]) if old["name"] == slot.get("after")]
            base["slots"].insert(after[0] + 1 if after else len(base["slots"]), slot)
    colors = own.get("colors", {})
    base["colors"].update(read(colors) if isinstance(colors, str) else colors)
    base["kin"].append(path.rsplit("/", 1)[1])
    return base


class View:
    """Scales and moves along both axes."""

    def __init__(self, sx=1.0, sy=1.0, tx=0.0, ty=0.0):
        self.sx, self.sy, self.tx, self.ty = sx, sy, tx, ty

    def then(self, o):
        return View(self.sx * o.sx, self.sy * o.sy, self.tx * o.sx + o.tx, self.ty * o.sy + o.ty)

    def x(self, value):
        return f"{float(value) * self.sx + self.tx:.1f}".rstrip("0").rstrip(".")

    def y(self, value):
        return f"{float(value) * self.sy + self.ty:.1f}".rstrip("0").rstrip(".")

    def length(self, value, scale=None):
        return f"{float(value) * (scale or (self.sx * self.sy) ** 0.5):.1f}".rstrip("0").rstrip(".")

    def path(self, d):
        numbers = iter(range(10 ** 6))
        return re.sub(r"-?[\d.]+", lambda m: (self.y if next(numbers) % 2 else self.x)(m[0]), d)


def bone_view(bones, name):
    bone = bones[name]
    sx, sy = bone.get("scaleX", bone.get("scale", 1)), bone.get("scaleY", bone.get("scale", 1))
    x, y = bone["at"]
    own = View(sx, sy, x - x * sx + bone.get("x", 0), y - y * sy - bone.get("y", 0))
    return own.then(bone_view(bones, bone["parent"])) if "parent" in bone else own


def outside(d, width=SIZE, height=SIZE):
    """Whether nothing of a path reaches into the round of a head, or into a card."""
    numbers = [float(n) for n in re.findall(r"-?[\d.]+", d)]
    x, y = numbers[::2], numbers[1::2]
    if width != SIZE:
        return max(x) < 0 or min(x) > width or max(y) < 0 or min(y) > height
    near = [min(max(SIZE / 2, min(v)), max(v)) - SIZE / 2 for v in (x, y)]
    return near[0] ** 2 + near[1] ** 2 > (SIZE / 2) ** 2


class Drawing:
    def __init__(self, colors, size=(SIZE, SIZE), flat=None):
        self.colors, self.size, self.flat, self.defs, self.ids = colors, size, flat, {}, {}

    def add(self, picture, view):
        file, _, group = picture.partition("#")
        root = ET.parse(FIGURES / (file + ".svg")).getroot()
        known = {e.get("id"): e for e in root.iter() if e.get("id")}
        shapes = [e for e in root if not e.tag.endswith("defs") and (not group or e.get("id") == group)]
        return "".join(self.shape(e, view, known) for e in shapes)

    def reference(self, value, view, known):
        found = re.fullmatch(r"url\(#(.+)\)", value)
        if not found:
            return self.colors.get(value, value) if isinstance(self.colors.get(value, value), str) else value
        element = known[found[1]]
        text = self.shape(element, view, known, self.colors.get(found[1]))
        if text not in self.ids:
            self.ids[text] = f"a{len(self.ids)}"
            self.defs[self.ids[text]] = text
        return f"url(#{self.ids[text]})"

    def shape(self, element, view, known, stops=None):
        tag, out = TAG.sub("", element.tag), []
        if tag == "path" and outside(view.path(element.get("d")), *self.size):
            return ""
        for key, value in element.attrib.items():
            if key == "id" or self.flat and key in ("opacity", "clip-path"):
                continue
            if key == "d":
                value = view.path(value)
            elif key in ("cx", "x1", "x2", "fx", "x"):
                value = view.x(value)
            elif key in ("cy", "y1", "y2", "fy", "y"):
                value = view.y(value)
            elif key in ("r", "rx", "ry", "stroke-width", "width", "height"):
                value = view.length(value)
            elif key in ("fill", "stroke", "clip-path", "stop-color"):
                value = self.flat if self.flat and value != "none" else self.reference(value, view, known)
            out.append(f' {key}="{value}"')
        inner = ""
        for number, child in enumerate(element):
            if stops and TAG.sub("", child.tag) == "stop":
                child.set("stop-color", stops[min(number, len(stops) - 1)])
            inner += self.shape(child, view, known)
        return f"<{tag}{''.join(out)}" + (f">{inner}</{tag}>" if inner else "/>")


def draw(figure, drawing, middle, scale, hidden, shadows=None):
    window = View(scale, scale, drawing.size[0] / 2 - middle[0] * scale, drawing.size[1] / 2 - middle[1] * scale)
    shapes = []
    for slot in figure["slots"]:
        if not slot.get("picture") or slot["name"] in hidden:
            continue
        if shadows:
            drawing.flat = shadows.get(slot["name"], "#8370C6")
        shapes.append(drawing.add(slot["picture"], bone_view(figure["bones"], slot["bone"]).then(window)))
    defs = "\n    ".join(text.replace(" ", f' id="{name}" ', 1) if " " in text.split(">")[0] else text.replace(">", f' id="{name}">', 1) for name, text in drawing.defs.items())
    return defs, "\n    ".join(shapes)


def stops(colors):
    return "".join(f'<stop offset="{i / (len(colors) - 1):g}" stop-color="{color}"/>' for i, color in enumerate(colors))


def bust(figure, code, is_met):
    """His leaf in the album, or the shadow and the empty frame that are left of it."""
    hidden = {"Emblem", "Held", "Hand"} | (set() if is_met else {"White", "Iris", "Face", "Lids", "Shade"})
    defs, shapes = draw(figure, Drawing(figure["colors"], (WIDTH, HEIGHT)), BUST[:2], BUST[2], hidden, None if is_met else SHADOWS)
    ground, moon, rim = (GROUNDS[next(kin for kin in figure["kin"] if kin in GROUNDS)], ("#FFFEF4", "#FFE6B0"), ("#FFF1C2", "#F4CF7A", "#C08A3E")) if is_met else UNMET
    petals = []
    for turn in range(16):
        cos, sin = math.cos(turn * math.pi / 8), math.sin(turn * math.pi / 8)
        points = [f"{125 + (x - 125) * cos - (y - 126) * sin:.1f} {126 + (x - 125) * sin + (y - 126) * cos:.1f}" for x, y in PETAL]
        petals.append(f"M{points[0]} C{' '.join(points[1:])} Z")
    ALBUM.mkdir(exist_ok=True)
    (ALBUM / f"{'' if is_met else '_'}{code}.svg").write_text(f"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {WIDTH} {HEIGHT}" width="{WIDTH}" height="{HEIGHT}">
  <defs>
    <clipPath id="window"><path d="{ARCH}"/></clipPath>
    <linearGradient id="ground" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="300">{stops(ground)}</linearGradient>
    <radialGradient id="moon" gradientUnits="userSpaceOnUse" cx="105" cy="104" r="130">{stops(moon)}</radialGradient>
    <linearGradient id="rim" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="250" y2="300">{stops(rim)}</linearGradient>
    {defs}
  </defs>
  <g clip-path="url(#window)">
    <path fill="url(#ground)" d="M0 0 L250 0 L250 300 L0 300 Z"/>
    <circle cx="125" cy="126" r="90" fill="url(#moon)"/>
    <path fill="none" stroke="#FFFFFF" stroke-width="1.5" stroke-linejoin="round" opacity="{0.55 if is_met else 0.35}" d="{' '.join(petals)}"/>
    {shapes}
  </g>
  <path fill="none" stroke="url(#rim)" stroke-width="7" stroke-linejoin="round" d="{ARCH}"/>
</svg>
""", "utf-8")


def compose(code):
    figure = recipe(f"{code}/{code}_SkeletonData")
    defs, shapes = draw(figure, Drawing(figure["colors"]), MIDDLE, SIZE / 2 / REACH, HIDDEN)
    # In a list a costume is told from its owner's first one by the sky, which takes its colour.
    is_costume = (FIGURES / code[:-2]).is_dir()
    top, low = figure["colors"]["cloak"] if is_costume else SKIES[next(kin for kin in figure["kin"] if kin in SKIES)]
    (HERE / f"{code}.svg").write_text(f"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {SIZE} {SIZE}" width="{SIZE}" height="{SIZE}">
  <defs>
    <linearGradient id="sky" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="{SIZE}"><stop offset="0" stop-color="{top}"/><stop offset="1" stop-color="{low}"/></linearGradient>
    <linearGradient id="rim" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="{SIZE}"><stop offset="0" stop-color="#FFF1C2"/><stop offset="0.5" stop-color="#F4CF7A"/><stop offset="1" stop-color="#B97A34"/></linearGradient>
    <clipPath id="round"><circle cx="80" cy="80" r="75"/></clipPath>
    {defs}
  </defs>
  <circle cx="80" cy="80" r="76" fill="url(#sky)"/>
  <g clip-path="url(#round)">
    {shapes}
  </g>
  <circle cx="80" cy="80" r="75.5" fill="none" stroke="#161040" stroke-width="7"/>
  <circle cx="80" cy="80" r="76.5" fill="none" stroke="url(#rim)" stroke-width="5"/>
</svg>
""", "utf-8")


FREE = {2: ("SKBoy002", "Fire"), 3: ("SKBoy003", "Earth"), 4: ("SKBoy001", "Water"), 5: ("SKBoy004", "Wind")}


def free(element, code, sign):
    """Paper cut in one colour, with the sign of the element that is still to come."""
    figure = recipe(f"q{code}/{code}_A_SkeletonData")
    inner = {"Sign", "Shadow", "Face", "Shade", "Brooch", "Neck"}
    # Not 160: that width means a round head.
    shapes = draw(figure, Drawing({}, (160.001, 200), "cut"), (80, 100), 1, inner)[1]
    # What is drawn on a shape, not beside it, isn't seen of a shadow.
    outline = set(re.findall(r'<(?:path|circle|ellipse|rect) [^>]*fill="cut"[^>]*>', shapes))
    shapes = "\n    ".join(dict.fromkeys(re.sub(r' (fill|stroke|stroke-width|stroke-linecap|stroke-linejoin)="[^"]*"', "", shape) for shape in re.findall(r"<[^>]+>", shapes) if shape in outline))
    mark = re.sub(r"<circle[^>]*/>", "", Drawing({}).add(f"shared/small/signs#{sign}", View(1, 1, 53, 102)), count=1)
    (ALBUM.parent.parent / "textures/other" / f"free{element}.svg").write_text(f"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 200" width="160" height="200">
  <g id="Rim" fill="#D9CCFF" stroke="#D9CCFF" stroke-width="5" stroke-linejoin="round">
    {shapes}
  </g>
  <g id="Cut" fill="#7A64CE" stroke="#7A64CE" stroke-width="1">
    {shapes}
  </g>
  <g id="Sign">
    {re.sub(r"url.#a[0-9]+.", "#7A64CE", mark)}
  </g>
</svg>
""", "utf-8")


if __name__ == "__main__":
    for element, (owner, sign) in FREE.items():
        free(element, owner, sign)
    with SKINS.open(encoding="utf-8") as table:
        for row in csv.DictReader(table):
            compose(row["Skin_code"])
            if row["Skin_code"].startswith("SK") and not (FIGURES / row["Skin_code"][:-2]).is_dir():
                person = recipe(f"{row['Skin_code']}/{row['Skin_code']}_SkeletonData")
                bust(person, row["Skin_code"], is_met=True)
                bust(person, row["Skin_code"], is_met=False)
