"""Everything off the board: taps, rewards, the gate, the map, stories, dates."""
from ..band import phrase
from ..tone import *
from . import effect


@effect("touch", "whisper", "the spark under every tap", wet=.2)
def touch():
    return mix(.6 * strike("d6", .12, TINE), .5 * noise(.025, 2500, 7000, 100) * swell(.025, .006))


@effect("YX018", "touch", "a button", wet=.18)
def button():
    return mix(strike("a5", .13, TINE), .5 * strike("d5", .12, WOOD), .35 * paper(.06, 101, 5000))


@effect("YX089", "small", "off to an adventure", longest=1.1, wet=.35)
def adventure():
    return mix(.5 * paper(.3, 102), (.02, .7 * chord(("d5", "a5", "d6"), .7, .08)), .3 * strike("d4", .7))


@effect("YX087", "small", "the shop opens: its door has a bell", longest=1, wet=.35)
def shop():
    return mix(.3 * strike("d3", .15, WOOD), (.04, strike("f#6", .7, TINE)), (.13, .8 * strike("d6", .7, TINE)), (.24, .5 * strike("f#6", .6, TINE)))


@effect("YX001", "reward", "a level is won", wet=.4)
def won():
    harp = phrase("harp", *((i * .07, note) for i, note in enumerate(("d3", "a3", "d4", "f#4", "a4", "d5", "f#5", "a5"))), length=1.5)
    tune = mix(*((at, strike(note, hold, GLASS)) for at, note, hold in (
        (.5, "a5", .5), (.75, "f#6", .9), (1.15, "e6", .6), (1.45, "d6", 1.6))))
    close = phrase("harp", (1.45, "d3"), (1.47, "a3"), (1.49, "d4"), (1.52, "f#4"), (1.55, "a4"), length=2)
    strings = phrase("strings", *((0, note) for note in ("d3", "a3", "f#4", "d5")), length=1.6, strength=60)
    return mix(.7 * harp, .65 * tune, .8 * close, (1.3, .4 * strings), (1.5, sparks((98, 102, 105, 110), 1., 14, strength=.12)))


@effect("YX002", "reward", "a level is lost: the sentence waits for tomorrow", wet=.4)
def lost():
    clarinet = phrase("clarinet", (0, "a4"), (.45, "f#5"), (.9, "e5"), length=.47, strength=62)
    last = phrase("clarinet", (0, "e5"), length=.9, strength=52)
    harp = phrase("harp", (0, "b3"), (.12, "d4"), (.9, "g3"), (1., "b3"), (1.1, "e4"), length=1.5, strength=60)
    return mix(.6 * clarinet, (1.35, .35 * last), .7 * harp, (1.4, .3 * chord(("a5", "b5"), 1.2, .3, TINE)))


@effect("YX003", "reward", "level-up", wet=.35)
def level_up():
    return mix(.8 * chord(("d5", "e5", "f#5", "a5", "d6"), .9, .065), .4 * strike("d4", 1.), (.3, sparks((98, 102, 105), .5, 8, strength=.2)))


@effect("YX004", "reward", "awakening: one more line of his page can be read", wet=.45)
def awakening():
    rise = .25 * breeze(1.2, ((0, 300), (1.1, 5000), (1.2, 4500)), .7, 103) * swell(1.2, 1.05)
    bells = mix(*((.12 * i, (.3 + .07 * i) * strike(note, 1.2)) for i, note in enumerate(("b4", "d5", "f#5", "a5", "b5", "d6", "f#6"))))
    strings = phrase("strings", *((0, note) for note in ("d3", "a3", "f#4", "a4", "d5")), length=1.4, strength=70)
    return mix(rise, bells, (.95, chord(("d4", "a4", "d5", "f#5", "a5", "d6"), 1.8, .025)), (.85, .6 * strings),
               (1.1, sparks((98, 102, 105, 110), 1.1, 18, strength=.16)))


@effect("YX005", "reward", "the star gate opens", wet=.5)
def gate():
    return mix(.5 * paper(.5, 104, 3600, 60), .8 * breeze(1.6, ((0, 150), (.8, 900), (1.6, 2600)), .8, 105) * swell(1.6, .7),
               (.1, .7 * chord(("d3", "a3", "e4"), 1.8, .16, BOWL)), (.55, .55 * chord(("a5", "d6", "e6", "a6"), 1.2, .13, TINE)))


def draw(notes, end, seed, lift):
    """Up to the moment the knight steps out, 1.6 s after the start."""
    step = 1.45 / len(notes)
    climb = mix(*((i * step, (.35 + .5 * i / len(notes)) * strike(note, 1.)) for i, note in enumerate(notes)))
    return mix(climb, lift * breeze(1.75, ((0, 250), (1.55, 5500), (1.75, 4000)), .7, seed) * swell(1.75, 1.5, 2.2), (1.55, end))


@effect("YX006", "reward", "the gate gives an N knight", wet=.45)
def draw_n():
    return draw(("d4", "a4", "d5", "e5", "a5"), mix(chord(("d5", "f#5", "a5", "d6"), 1.5, .03), .5 * strike("d4", 1.4)), 106, .3)


@effect("YX007", "reward", "the gate gives an R knight", wet=.45)
def draw_r():
    end = mix(chord(("d4", "a4", "d5", "f#5", "a5", "d6", "f#6"), 1.8, .03), .6 * thump("d3", .5), (.1, sparks((98, 102, 105), .9, 12, strength=.2)))
    return draw(("b3", "d4", "f#4", "a4", "b4", "d5", "f#5", "a5"), end, 107, .35)


@effect("YX008", "reward", "the gate gives an SR knight", wet=.5)
def draw_sr():
    strings = phrase("strings", *((0, note) for note in ("d3", "a3", "d4", "f#4", "a4", "d5", "f#5")), length=1.7, strength=85)
    tune = mix((0, strike("a5", .7)), (.3, strike("f#6", .8)), (.6, strike("e6", .7)), (.9, strike("d6", 1.6)))
    end = mix(chord(("d4", "a4", "d5", "f#5", "a5"), 2., .03), .8 * thump("d2", .7, 9), .7 * strings, (.15, .8 * tune),
              (.1, sparks((98, 102, 105, 110), 1.7, 26, strength=.17)))
    return draw(("d3", "f#3", "a3", "b3", "d4", "f#4", "a4", "b4", "d5", "f#5", "a5", "b5"), end, 108, .4)


@effect("YX095", "reward", "met again: he gives his keepsakes", wet=.4)
def met_again():
    return mix(chord(("f#5", "a5"), .7, .12), (.3, chord(("e5", "a5", "d6"), 1.1, .05)), .4 * strike("d4", 1.))


@effect("YX096", "reward", "the gate gives things", wet=.4)
def things():
    return mix(.35 * breeze(1.5, ((0, 300), (1.4, 3500)), .7, 109) * swell(1.5, 1.35), .5 * chord(("d4", "a4", "d5", "a5"), .8, .32),
               (1.4, .9 * chord(("a5", "d6", "f#6"), .9, .07, TINE)))


@effect("YX009", "reward", "the battle begins", wet=.35)
def battle():
    return mix(thump("b2", .4, 7), (.22, .7 * thump("b2", .3, 7)), (.42, 1.1 * thump("f#2", .6, 9)), .4 * paper(.4, 110),
               (.42, .8 * chord(("b3", "f#4", "b4", "d5", "f#5"), 1.2, .03)))


@effect("YX010", "reward", "a chapter is unlocked", wet=.5)
def chapter():
    harp = phrase("harp", *((i * .085, note) for i, note in enumerate(
        ("g3", "b3", "d4", "f#4", "a4", "b4", "d5", "f#5", "a5", "d6"))), length=2)
    tune = mix((.95, strike("a5", .8)), (1.25, strike("f#6", 1.)), (1.7, strike("e6", 1.6)))
    strings = phrase("slow strings", *((0, note) for note in ("a2", "e3", "a3", "c#4", "e4")), length=1.8, strength=70)
    return mix(.5 * paper(.7, 111, 4200, 100), .8 * harp, .7 * tune, (1.2, .6 * strings), (1.8, sparks((93, 100, 105), 1., 10, strength=.15)))


@effect("YX011", "reward", "a new part of the map lights up", wet=.45)
def part():
    return mix(.5 * paper(.45, 112), (.15, chord(("d5", "f#5", "a5", "b5", "d6"), 1.1, .11)), (.15, .4 * strike("d4", 1.2)))


@effect("YX098", "small", "the next level lights up", longest=1, wet=.4)
def level_on():
    return mix(.25 * breeze(.4, ((0, 900), (.4, 4000)), .5, 113) * swell(.4, .2), (.1, chord(("a5", "d6"), .8, .1)))


@effect("YX012", "whisper", "a new line of a story: ink on paper", wet=.15)
def line():
    return paper(.16, 114, 4200, 90)


@effect("YX099", "touch", "a tap in a story", wet=.2)
def tap():
    return mix(.6 * paper(.12, 115, 4800), .4 * strike("d5", .12, TINE))


@effect("YX100", "link", "a star on the winner's page; three follow each other", longest=.9, wet=.4)
def star():
    return mix(strike("d6", .8), (.05, .6 * strike("a6", .7, TINE)), .4 * strike("d5", .5, KALIMBA), (.05, sparks((102, 105, 110), .3, 4, strength=.2)))


@effect("YX101", "small", "a star on the map", wet=.35)
def map_star():
    return mix(strike("a5", .5, TINE), (.06, .7 * strike("d6", .6, TINE)))


@effect("YX103", "touch", "he hops to the next box", wet=.2)
def hop():
    return mix(drip("d5", .09, 5), (.07, .5 * strike("a4", .12, WOOD)))


@effect("YX104", "small", "the card that says how far he walks", longest=1.6, wet=.25)
def card():
    turns = mix(*((at, 2.2 * paper(.09, 116 + i, 5200, 160)) for i, at in enumerate((0, .1, .21, .34, .5, .7))))
    return mix(turns, (.9, .8 * chord(("d5", "a5"), .6, .06)), (.9, .4 * strike("d4", .2, WOOD)))


@effect("YX105", "link", "his heart warms", longest=1.3, wet=.4)
def heart():
    beat = mix(thump("d3", .18, 3), (.17, .7 * thump("a2", .2, 3)))
    return mix(.6 * beat, (.2, chord(("f#5", "a5", "d6"), 1., .09)), (.2, .35 * strike("d4", .9)))


@effect("YX106", "small", "he has arrived", longest=.9, wet=.3)
def arrived():
    return mix(.5 * strike("d4", .15, WOOD), (.03, chord(("a5", "f#5", "d6"), .6, .08, TINE)))
