"""The guild war's island, "ServerMap", with the tables of its buildings, dragons and colours.

One quarter is laid out here and mirrored, so all four guilds meet the same buildings in the same
order. A place is (column, row), where columns count half cells from the middle.
"""
import json
import math
import random
from collections import deque
from pathlib import Path

from curves import write

ASSETS = Path(__file__).resolve().parents[2] / "assets"
ART = json.loads((ASSETS / "art/scenes/hexmap/hexmap.json").read_text())
BASE, TOWER, CENTRE, NEST, KEEP, PATH = range(6)
LAST_COLUMN, LAST_ROW = 15, 17  # the overview shows this much on the narrowest screen

# The north-eastern quarter: each building's type and the first cell of its footprint.
QUARTER = {"base": (BASE, 9, 15), "gate": (TOWER, 3, 15), "watch": (TOWER, 12, 12),
           "coast": (TOWER, 14, 8), "inner": (TOWER, 4, 4), "upper": (NEST, 5, 9),
           "lower": (NEST, 10, 4), "pass": (KEEP, -1, 11), "ford": (KEEP, 10, 0),
           "centre": (CENTRE, 0, 0)}
ROADS = [("ford", "centre"), ("base", "gate"), ("base", "watch"), ("gate", "pass"),
         ("inner", "centre"), ("watch", "upper"), ("pass", "upper"), ("watch", "coast"),
         ("coast", "lower"), ("lower", "ford"), ("upper", "inner"), ("lower", "inner")]
MIRRORS = [(-1, -1), (1, -1), (1, 1), (-1, 1)]  # in the order of the bases


def around(place):
    column, row = place
    return [(column + right, row + up)
            for right, up in ((2, 0), (-2, 0), (1, 1), (-1, 1), (1, -1), (-1, -1))]


def footprint(kind, column, row):
    return [(column + 2 * x + (y & 1), row + y) for x, y in ART["footprints"][str(kind)]]


def mirrored(name, east, north):
    kind, column, row = QUARTER[name]
    if north < 0 and kind in (BASE, NEST):
        column, row = column - 1, row + 1  # a triangle still points up, so it moves by half a cell
    if east < 0:
        column = -column - (0 if kind in (TOWER, CENTRE) else 2)
    return kind, tuple(footprint(kind, column, row * north))


def lay_road(start, goal, taken, east, north, dice):
    """Returns the shortest road that touches no other road or building, or None."""
    def is_free(place):
        return (0 < place[0] * east < LAST_COLUMN and 0 <= place[1] * north < LAST_ROW
                and place not in taken
                and all(near not in taken or near in start or near in goal for near in around(place)))

    exits = [near for place in start for near in around(place) if is_free(near)]
    ways = deque([near] for near in dice.sample(exits, len(exits)))
    seen = {way[0] for way in ways}
    while ways:
        way = ways.popleft()
        if any(near in goal for near in around(way[-1])):
            return way
        for near in filter(is_free, dice.sample(around(way[-1]), 6)):
            if near not in seen:
                seen.add(near)
                ways.append(way + [near])
    return None


def lay_quarter(taken, laid, east, north, dice):
    """Lays a quarter's roads in a random order. Returns None if one finds no room."""
    roads, taken = {}, set(taken)
    for names in dice.sample(ROADS, len(ROADS)):
        ends = tuple(mirrored(name, east, north)[1] for name in names)
        if ends not in laid:
            roads[ends] = lay_road(*ends, taken, east, north, dice)
            if not roads[ends]:
                return None
            taken.update(roads[ends])
    return roads


def lay_roads(buildings):
    built = {place for _, places in buildings for place in places}
    roads, dice = {}, random.Random(1)
    for mirror in MIRRORS:
        taken = built.union(*roads.values())
        tries = (lay_quarter(taken, roads, *mirror, dice) for _ in range(400))
        roads |= min(filter(None, tries), key=lambda quarter: sum(map(len, quarter.values())))
    return set().union(*roads.values())


def land_at(column, row):
    x, y = column, row * 1.75
    if math.hypot(x, y) < 5.5:
        return "void"
    if math.hypot(abs(x) - 11.5, abs(y) - 28) < 6:
        return "plain"
    angle = math.degrees(math.atan2(y, x * 1.6)) + 7 * math.sin(math.hypot(x, y) / 2.2)
    return "fire" if -14 < angle <= 108 else "desert" if -128 < angle <= -14 else "forest"


def is_island(column, row):
    bay = 3.2 * math.exp(-(column / 3.0) ** 2) if row else 0
    cove = 2.6 * math.exp(-((abs(row) - 3.5) / 2) ** 2)
    return (abs(column) / (16.4 - cove)) ** 5 + (abs(row) / (18.4 - bay)) ** 5 < 1


def tiles():
    buildings = {mirrored(name, *mirror): index if name == "base" else 0
                 for index, mirror in enumerate(MIRRORS) for name in QUARTER}
    roads = lay_roads(buildings)
    built = {place: building for building in buildings for place in building[1]}
    shore = {near for place in (*built, *roads) for near in around(place)}
    dice = random.Random(7)
    for row in range(-LAST_ROW, LAST_ROW + 1):
        for column in range(-LAST_COLUMN, LAST_COLUMN + 1):
            place = column, row
            if (column + row) % 2 or not (place in shore or is_island(*place)):
                continue
            kind, name, index, land = PATH, "", 0, land_at(*place)
            if place in built:
                kind, places = built[place]
                land, index = land_at(*places[0]), buildings[built[place]]
                name = "base" if kind == BASE else f"objective_{kind}_{land}"
                layers = [f"{land}_1", name, ""]
            elif place in roads:
                layers = [f"{land}_road", "", ""]
            else:
                # Nothing grows in front of a building, where its label stands.
                is_bare = dice.random() < 0.45 or any(
                    near in built and near[1] > row for near in around(place))
                obstacle = "wilds" if is_bare else f"block_{land}_{dice.choice((1, 2))}"
                layers = [f"{land}_{dice.choice((1, 2))}", "", obstacle]
            yield {"position": {"x": (column - (row & 1)) // 2, "y": row, "z": 0}, "type": kind,
                   "name": name, "tileNames": layers, "unionIndex": index}


def objective_rows():
    # Guards, their energy, the building's, which is their sum, its score, scales a minute, icons shown.
    numbers = {"base": (8, 5000, 40000, 1000, 0, 3), "tower": (2, 2000, 4000, 20, 1, 1),
               "centre": (6, 4000, 24000, 300, 10, 5), "nest": (3, 2500, 7500, 50, 2, 3),
               "keep": (4, 3000, 12000, 100, 4, 3)}
    columns = "NpcCount NpcEnergy MaxEnergy Score DragonScalePerMin DefenderDisplayCount".split()
    for kind, (name, values) in enumerate(numbers.items()):
        yield {"Id": kind, "Name": f"hexmap/mini_{kind}", **dict(zip(columns, values)),
               "NameLocalized": f"dk_objective_{name}"}


def dragon_rows():
    # Tower, keep and nest of the fire land, the desert and the forest; then the keep at the eastern
    # ford, the centre and a base.
    guards = {"Kettle": 10003, "Pyre": 10010, "Pip": 10001, "Nimbus": 10005, "Aurora": 10012,
              "Marina": 10006, "Mossback": 10004, "Blossom": 10009, "Velvet": 10007,
              "Puddle": 10002}
    texts = {name: f"{dragon}_dragon_genie_name" for name, dragon in guards.items()}
    texts |= {"Vesper": "dk_dragon_centre", "Rime": "dk_dragon_base"}
    for index, (name, text) in enumerate(texts.items()):
        yield {"Id": index, "Name": name, "LocalizedName": text}


def colour_rows():
    # The tiles are white pictures, named with their tint.
    for index, colour in enumerate(ART["guilds"]):
        yield {"Id": index, "BigMapGuildHighlightPath": f"hexmap/territory{colour}",
               "MiniMapGuildColor": f"hexmap/mini_tile{colour}",
               "MiniMapGuildHighlightPath": f"hexmap/mini_tile{colour}"}


lines = ",\n".join(json.dumps(tile, separators=(",", ":")) for tile in tiles())
(ASSETS / "data/ServerMap.json").write_text(f'{{"tiles":[\n{lines}\n]}}\n')
write("kingdom", "DezariDozerorObjectiveConfig", objective_rows())
write("kingdom", "DezariDozerorDragonNameConfig", dragon_rows())
write("kingdom", "DezariDozerorMapConfig", colour_rows())
write("kingdom", "DezariDozerorBuffConfig",
      ({"Id": index, "Name": name} for index, name in enumerate(("Energy", "Soldier", "Recover", "Move"))))
