"""
The knights' strikes, three grades each. The picture of a strike lasts from half a second to three seconds before the damage lands,
so the heavy ones gather first and have their weight near the end.
"""
from ..tone import *
from . import effect


@effect("YX068", "strike", "light, small", wet=.35)
def light1():
    return mix(chord(("a5", "d6"), .6, .05), .4 * strike("d5", .5), .15 * breeze(.4, ((0, 3000), (.4, 6000)), .5, 51) * swell(.4, .05))


@effect("YX069", "strike", "light, great", wet=.4)
def light2():
    rise = chord(("d5", "f#5", "a5", "b5"), .7, .09, TINE, .6)
    return mix(rise, .2 * breeze(.9, ((0, 1000), (.5, 6000), (.9, 4000)), .6, 52) * swell(.9, .5),
               (.45, chord(("d5", "a5", "d6", "f#6"), 1.1, .02)), (.45, .5 * thump("d3", .35)))


@effect("YX070", "strike", "light, greatest", wet=.45)
def light3():
    notes = ("d4", "f#4", "a4", "b4", "d5", "f#5", "a5", "b5", "d6", "f#6", "a6")
    rise = mix(*((i * .125, (.3 + .05 * i) * strike(note, 1., GLASS)) for i, note in enumerate(notes)))
    return mix(rise, .25 * breeze(1.7, ((0, 500), (1.5, 6500), (1.7, 5000)), .7, 53) * swell(1.7, 1.4, 2),
               (1.42, 1.1 * chord(("d4", "a4", "d5", "f#5", "a5", "d6"), 1.6, .012)), (1.42, .9 * thump("d2", .6, 9)),
               (1.5, sparks((93, 98, 102, 105, 110), 1., 22, strength=.25, gather=1.6)))


def flame(length, peak, seed, high=1700):
    return breeze(length, ((0, 250), (peak, high), (length, 300)), 1.1, seed) * swell(length, peak, 1.7)


@effect("YX071", "strike", "fire, small")
def fire1():
    return mix(flame(.5, .07, 54), .7 * thump("d3", .25), .5 * embers(.45, 30, 55, 1.6), (.01, .3 * strike("d4", .4, KALIMBA)))


@effect("YX072", "strike", "fire, great")
def fire2():
    return mix(.5 * flame(.6, .4, 56), (.4, flame(.9, .1, 57)), (.42, thump("b2", .45, 9)), .5 * embers(1.2, 80, 58),
               (.42, .4 * chord(("b3", "f#4", "b4"), .7, .02, KALIMBA)))


@effect("YX073", "strike", "fire, greatest", wet=.35)
def fire3():
    drums = mix(*((at, force * thump(note, .4, 8)) for at, note, force in (
        (.2, "b2", .5), (.7, "b2", .55), (1.2, "d3", .6), (1.6, "d3", .65), (1.95, "e3", .7), (2.2, "f#3", .75))))
    return mix(drums, .7 * flame(2.6, 2.3, 59, 2300), .5 * embers(3., 210, 60), (2.42, 1.1 * flame(1.2, .1, 61)),
               (2.44, 1.3 * thump("b1", .7, 12)), (2.44, .5 * chord(("b3", "d4", "f#4", "b4", "d5"), 1.1, .015, KALIMBA)))


def stones(length, count, seed, strength=.4):
    return grains(length, count, lambda dice: strike(
        (50, 54, 57, 59, 62, 66)[dice.integers(6)], .15, WOOD, strength=strength * dice.uniform(.3, 1)), seed, 1.3)


@effect("YX074", "strike", "earth, small")
def earth1():
    return mix(thump("d3", .3, 5), .7 * strike("a3", .2, WOOD), (.04, stones(.25, 5, 62)))


@effect("YX075", "strike", "earth, great")
def earth2():
    return mix(.5 * thump("d3", .2, 4), (.16, .6 * thump("d3", .2, 4)), (.34, 1.2 * thump("a2", .55, 7)),
               (.34, .7 * chord(("d3", "a3", "d4"), .4, .015, WOOD)), (.36, stones(.6, 14, 63)), (.34, .3 * noise(.6, 90, 700, 64, 1) * swell(.6, .05)))


@effect("YX076", "strike", "earth, greatest", wet=.35)
def earth3():
    roll = mix(*((at, (.35 + at * .5) * thump("d3", .2, 4)) for at in (0, .13, .26, .36, .46, .54)))
    return mix(roll, .3 * noise(.7, 60, 400, 65, 1) * swell(.7, .6), (.62, 1.4 * thump("d2", .9, 10)),
               (.62, .8 * chord(("d3", "a3", "d4", "f#4"), .6, .015, WOOD)), (.64, .6 * chord(("d3", "a3"), 1.2, .02, BOWL)),
               (.66, stones(1.1, 30, 66)), (.62, .4 * noise(1., 90, 800, 67, 1) * swell(1., .05)))


@effect("YX077", "strike", "water, small", wet=.35)
def water1():
    return mix(drip("a4", .18, 8), (.06, .8 * drip("d5", .16, 8)), .5 * breeze(.4, ((0, 2600), (.4, 900)), .7, 68) * swell(.4, .05),
               .35 * strike("d4", .5, GLASS))


@effect("YX078", "strike", "water, great", wet=.4)
def water2():
    drops = mix(*((i * .075, .6 * drip(note, .16, 7)) for i, note in enumerate(("d5", "e5", "f#5", "a5", "b5", "d6"))))
    return mix(drops, .5 * breeze(.55, ((0, 500), (.5, 1800)), .7, 69) * swell(.55, .45), (.45, breeze(.9, ((0, 3400), (.3, 1400), (.9, 700)), .8, 70) * swell(.9, .06, 1.6)),
               (.46, .7 * thump("a2", .45, 6)), (.46, .6 * chord(("d4", "a4", "d5"), .9, .03)))


@effect("YX079", "strike", "water, greatest", wet=.45)
def water3():
    wave = mix(*((i * .085, (.25 + .03 * i) * strike(note, .6, KALIMBA)) for i, note in enumerate(
        ("d4", "f#4", "a4", "b4", "d5", "b4", "d5", "f#5", "a5", "b5", "d6", "b5", "d6", "f#6", "a6", "b6"))))
    return mix(wave, .8 * breeze(1.7, ((0, 250), (1.4, 1900), (1.7, 1500)), .8, 71) * swell(1.7, 1.4, 1.8),
               (1.4, 1.2 * breeze(1.4, ((0, 4000), (.4, 1500), (1.4, 600)), .9, 72) * swell(1.4, .07, 1.8)), (1.42, 1.1 * thump("d2", .8, 9)),
               (1.42, .7 * chord(("d4", "a4", "d5", "f#5", "a5"), 1.4, .02)), (1.6, grains(1., 12, lambda dice: drip(
                   (81, 83, 86, 88, 90)[dice.integers(5)], .12, 7, dice.uniform(.08, .3)), 73)))


def gust(length, peak, seed, high=3200):
    return breeze(length, ((0, 500), (peak, high), (length, 900)), .45, seed) * swell(length, peak, 1.6)


@effect("YX080", "strike", "wind, small", wet=.35)
def wind1():
    return mix(gust(.5, .1, 74), .22 * hum("a5", .35, .3) * swell(.35, .06), (.05, .3 * strike("e6", .4, TINE)))


@effect("YX081", "strike", "wind, great", wet=.4)
def wind2():
    pipe = mix(*((i * .09, .2 * hum(note, .4, .3, seed=75 + i) * swell(.4, .07)) for i, note in enumerate(("e5", "a5", "b5", "e6"))))
    return mix(gust(.45, .2, 79), (.18, .9 * gust(.9, .14, 80, 4200)), pipe, (.27, .5 * thump("e3", .3, 5)), (.3, sparks((88, 93, 95, 100), .5, 7, strength=.25)))


@effect("YX082", "strike", "wind, greatest: three gusts, each from higher up", wet=.45)
def wind3():
    tune = mix(*((at, force * hum(note, .55, .3, seed=81 + i) * swell(.55, .08)) for i, (at, note, force) in enumerate((
        (.05, "e5", .13), (.3, "a5", .14), (.8, "f#5", .15), (1.05, "b5", .16), (1.3, "d6", .16), (2.0, "b5", .17), (2.15, "d6", .18), (2.3, "e6", .2)))))
    return mix(.7 * gust(.9, .25, 90), (.75, .8 * gust(1.3, .35, 91, 3800)), (1.9, gust(1.5, .45, 92, 5200)), tune,
               (2.35, thump("e2", .6, 9)), (2.35, .5 * chord(("e4", "b4", "e5", "a5"), 1.2, .02)), (2.4, sparks((88, 93, 95, 100, 105), .9, 16, strength=.22, gather=1.5)))
