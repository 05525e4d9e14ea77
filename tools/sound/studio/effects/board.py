"""The board: links, bursts, blasts, pieces that move."""
from ..tone import *
from . import effect

# A link climbs these, one a ball.
LADDER = ("d4", "e4", "f#4", "a4", "b4", "d5", "e5", "f#5", "a5", "b5", "d6", "e6", "f#6", "a6", "b6", "d7")


def ball(step):
    """One step of a link: a glass note that grows brighter the higher it climbs."""
    note = key(LADDER[step - 1])
    return mix(strike(note, .55, GLASS), strike(note, .4, TINE, strength=.35),
               strike(note + 12, .3, TINE, strength=.05 + .012 * step), (0, .08 * noise(.012, 1500, 6000, step)))


def link(name, step):
    @effect(name, "link", f"link of {step}", wet=.3)
    def _():
        return ball(step)


for number in range(1, 15):
    if number != 8:
        link(f"YX{number + 21:03}", number)


@effect("YX039", "link", "link of 8: the strike becomes a great one", longest=.9, wet=.35)
def eight():
    return mix(ball(8), (.05, .5 * chord(("a5", "d6", "f#6"), .8, .055, TINE)), (0, .4 * strike("d4", .8)))


@effect("YX040", "link", "link of 15: the knight will speak", longest=1.4, wet=.4)
def fifteen():
    return mix(ball(15), (.03, .5 * chord(("d5", "f#5", "a5", "d6", "f#6", "a6"), 1.1, .045, TINE)),
               (0, .5 * strike("d4", 1.1)), (.2, sparks((98, 102, 105, 110), .6, 9, strength=.16)))


@effect("YX036", "link", "link of 16 and more", wet=.35)
def more():
    return mix(.8 * ball(16), .5 * strike("d5", .6), (.04, sparks((93, 98, 102), .25, 4, strength=.2)))


@effect("YX037", "touch", "a ball that can't go anywhere wobbles")
def wobble():
    return mix(strike("a3", .2, KALIMBA, bend=-1.5), (.13, .7 * strike("e3", .22, KALIMBA, bend=1.2)))


@effect("YX038", "small", "a ball bursts; up to a whole board at once", longest=.25, wet=.15)
def burst():
    return mix(drip("d5", .09, 7, .9), .3 * strike("a5", .16, TINE), .3 * noise(.05, 1800, 5000, 8) * swell(.05, .008))


@effect("YX044", "blast", "light blast along the diagonals", wet=.4)
def diagonal():
    rays = mix(*((i * .1, (1 - .12 * i) * chord(pair, .7, .0)) for i, pair in enumerate(
        (("d5", "a5"), ("f#5", "b5"), ("a5", "d6"), ("d6", "f#6")))))
    return mix(rays, .25 * breeze(.9, ((0, 900), (.5, 5000), (.9, 7000))) * swell(.9, .15))


@effect("YX045", "blast", "fire blast along a row")
def row():
    flame = breeze(.85, ((0, 300), (.18, 1500), (.85, 350)), 1.1, 21) * swell(.85, .12, 1.6)
    return mix(flame, .8 * thump("d3", .35), .5 * embers(.8, 60, 22, 1.4), (.02, .35 * chord(("d4", "a4"), .6, .06, KALIMBA)))


@effect("YX046", "blast", "earth blast around a ball")
def area():
    stones = grains(.45, 9, lambda dice: strike(
        57 + dice.integers(0, 4) * 2.5, .14, WOOD, strength=dice.uniform(.15, .5)), 23, 1.5)
    return mix(thump("a2", .5, 6), (.01, .5 * chord(("d3", "a3"), .5, .03, WOOD)), (.05, stones),
               .25 * noise(.5, 120, 900, 24, 1) * swell(.5, .04))


@effect("YX047", "blast", "water blast along a column", wet=.35)
def column():
    fall = breeze(.9, ((0, 3200), (.25, 1300), (.9, 600)), .8, 25) * swell(.9, .15, 1.5)
    drops = mix(*((i * .07, drip(note, .15, 6, .6)) for i, note in enumerate(("d6", "b5", "a5", "f#5", "e5", "d5"))))
    return mix(.6 * fall, drops, (.05, .4 * strike("d4", .8)))


@effect("YX048", "blast", "wind beams that fly to single balls", wet=.35)
def beams():
    reed = hum("a5", .5, .25) * swell(.5, .12) + .6 * hum("e5", .5, .2) * swell(.5, .2)
    return mix(.8 * breeze(1., ((0, 700), (.35, 3800), (1., 1500)), .5, 27) * swell(1., .22, 1.5), (.05, .16 * reed),
               (.3, sparks((86, 88, 93), .4, 5, strength=.25)))


@effect("YX049", "small", "wood is hit", longest=.3)
def wood():
    return mix(strike("d4", .14, WOOD), (.018, .6 * strike("b3", .16, WOOD)), .2 * noise(.04, 600, 3500, 28) * swell(.04, .004))


@effect("YX053", "small", "a poisonous flower grows")
def flower():
    return mix(.5 * paper(.35, 29, 3800, 70), (.04, strike("b3", .4, KALIMBA, bend=-5)), (.16, .6 * strike("f4", .35, KALIMBA, bend=-3)))


@effect("YX058", "small", "a special ball is planted")
def plant():
    return mix(thump("d4", .12, 5, .6), (.05, strike("a5", .4, TINE)), (.11, .8 * strike("d6", .5, TINE)))


@effect("YX060", "small", "a piece of the goal flies off", longest=.7, wet=.35)
def collected():
    return mix(.7 * chord(("a5", "b5", "d6", "f#6"), .5, .05, TINE), .2 * breeze(.45, ((0, 1500), (.4, 6000)), .5, 30) * swell(.45, .2))


@effect("YX062", "touch", "Mumu takes a step")
def step():
    return mix(drip("b4", .08, 5), (.02, .35 * paper(.07, 31, 4200)))


@effect("YX063", "small", "Mumu eats a cake")
def eat():
    bite = .5 * noise(.05, 500, 2600, 32) * swell(.05, .01)
    return mix(bite, drip("d5", .08, 4, .6), (.13, .8 * bite), (.14, drip("e5", .08, 4, .6)), (.26, .6 * bite),
               (.3, .7 * chord(("a5", "d6"), .4, .07, TINE)))


@effect("YX084", "blast", "a spirit is finished and becomes a firefly", wet=.45)
def finished():
    sigh = hum("d4", .7, .5, .3) * swell(.7, .15) * .2
    return mix(.8 * paper(.4, 33, 4200, 110), sigh, (.25, .8 * chord(("d5", "f#5", "a5", "d6"), .9, .075, GLASS)),
               (.45, sparks((98, 102, 105), .5, 6, strength=.2)))


@effect("YX085", "small", "a spirit drops something on the board")
def dropped():
    return mix(.4 * breeze(.22, ((0, 1800), (.22, 500)), .5, 34) * swell(.22, .14), (.17, thump("b2", .22, 5)),
               (.17, .4 * strike("b3", .25, KALIMBA, bend=1)))


@effect("YX086", "blast", "a spirit rises", wet=.4)
def rises():
    return mix(.5 * paper(.5, 35, 3600, 90), .9 * breeze(.9, ((0, 180), (.5, 700), (.9, 300)), .8, 36) * swell(.9, .45),
               (.08, .6 * chord(("b2", "f#3", "d4"), 1., .13, BOWL)))


@effect("YX090", "blast", "hammer")
def hammer():
    return mix(.35 * breeze(.2, ((0, 500), (.2, 1600)), .5, 37) * swell(.2, .16), (.18, thump("d3", .3, 8)),
               (.18, .7 * strike("a4", .2, WOOD)), (.2, .4 * chord(("d5", "a5"), .5, .03, TINE)), (.2, .25 * embers(.25, 14, 38, 2)))


@effect("YX091", "blast", "the balls are laid out anew", wet=.3)
def reset():
    run = [("d5", "e5", "f#5", "a5", "b5", "d6", "b5", "a5", "f#5", "a5", "d6")[i] for i in range(11)]
    return mix(.6 * paper(.75, 39, 4800, 120), (.05, .5 * mix(*((i * .055, strike(note, .35, TINE)) for i, note in enumerate(run)))))


@effect("YX092", "blast", "wand: a ball changes colour", wet=.4)
def wand():
    return mix(chord(("f#5", "a5", "b5", "d6", "f#6"), .8, .05, GLASS, .6), (.1, sparks((93, 98, 102, 105), .6, 10, strength=.25)))


@effect("YX093", "link", "five moves left, or fewer")
def few():
    tick = mix(strike("a5", .1, WOOD), .5 * strike("a4", .3, GLASS))
    return mix(tick, (.2, .8 * mix(strike("f#5", .1, WOOD), .5 * strike("f#4", .4, GLASS))))


@effect("YX097", "blast", "a skill ball is made", wet=.4)
def skill():
    return mix(.3 * breeze(.4, ((0, 600), (.35, 4000)), .6, 40) * swell(.4, .3), (.16, chord(("d5", "a5", "d6"), .9, .06)),
               (.16, .5 * strike("d4", .9)), (.3, sparks((98, 102, 105), .4, 6, strength=.2)))


@effect("YX102", "small", "a move that was left becomes a skill ball", wet=.35)
def spare():
    return mix(chord(("a4", "d5", "a5"), .5, .06, TINE), .25 * breeze(.4, ((0, 1200), (.4, 4500)), .5, 41) * swell(.4, .2))


@effect("YX107", "link", "a skill acts once more", longest=1, wet=.35)
def again():
    return mix(strike("a5", .4, GLASS), (.1, strike("a5", .4, GLASS)), (.2, chord(("d6", "f#6"), .6, .04, GLASS, .8)))
