"""The levels of the campaign, its chapter rewards, and their names in both languages."""
import json

from curves import LEVEL_BONUS, QUALITY_BONUS, RANK_CAPS, SLOTS, TABLES, cell, mean_quality, write
from foes import TRAITS, rates_of

GOLD, GEMS, STAMINA, HOURGLASS, FEATHER, LURE = 10001, 10002, 10003, 10005, 10009, 10010
HONEY, HAMMER, EMBER, BREAKTHROUGH_STONE = 10011, 10081, 10101, 10008
LEVELS_IN_CHAPTER = 20
LEVELS_OF_A_MONTH = 300  # for a steady player; a second month follows
FIRST_WINS = 10  # a hero who has just unlocked the campaign wins these
WALL_EVERY = 5
# From these levels on, players have a use for the items.
MATERIALS = {HONEY: 21, HAMMER: 61, EMBER: 161}

# Landscape, name, and the bosses of the tenth and the last level.
CHAPTERS = [
    ("meadow", "Morning Meadow", "晨光草原", "Treant", "Giant"),
    ("forest", "Whispering Woods", "低语森林", "Serpent", "Treant"),
    ("cave", "Glimmer Caves", "微光洞窟", "Giant", "DemonKing"),
    ("swamp", "Misty Marsh", "迷雾沼泽", "Treant", "Serpent"),
    ("snow", "Frostpine Pass", "霜松山口", "Serpent", "Giant"),
    ("volcano", "Cinder Slopes", "余烬山坡", "FlameDragon", "DragonKing"),
    ("meadow", "Clover Downs", "苜蓿丘陵", "Giant", "Treant"),
    ("forest", "Elder Grove", "古木林地", "Treant", "DemonKing"),
    ("cave", "Crystal Deep", "水晶深渊", "Serpent", "Giant"),
    ("swamp", "Firefly Fen", "萤火湿地", "DemonKing", "Serpent"),
    ("snow", "Aurora Peaks", "极光雪峰", "Treant", "Giant"),
    ("volcano", "Ember Crater", "烈焰火山口", "FlameDragon", "DragonKing"),
    ("forest", "Moonlit Thicket", "月影密林", "Serpent", "Treant"),
    ("cave", "Echoing Halls", "回声殿堂", "Giant", "DemonKing"),
    ("volcano", "Dragon's Throne", "巨龙王座", "DemonKing", "DragonKing"),
    ("meadow", "Starflower Heath", "星花荒原", "Treant", "Serpent"),
    ("forest", "Lantern Grove", "灯笼林地", "Giant", "Treant"),
    ("cave", "Amber Hollow", "琥珀空洞", "Serpent", "DemonKing"),
    ("swamp", "Heron Shallows", "苍鹭浅滩", "Treant", "Serpent"),
    ("snow", "Silverfrost Ridge", "银霜山脊", "Giant", "DemonKing"),
    ("volcano", "Obsidian Coast", "黑曜海岸", "FlameDragon", "DragonKing"),
    ("meadow", "Windsong Fields", "风歌原野", "Serpent", "Giant"),
    ("forest", "Twilight Boughs", "暮光枝冠", "DemonKing", "Treant"),
    ("cave", "Sapphire Vaults", "蓝晶地库", "Giant", "Serpent"),
    ("swamp", "Willowlight Fen", "柳光湿地", "Serpent", "DemonKing"),
    ("snow", "Glacier Gate", "冰川之门", "Treant", "Giant"),
    ("volcano", "Molten Terraces", "熔岩梯台", "FlameDragon", "DragonKing"),
    ("forest", "Rootbound Halls", "盘根殿堂", "Giant", "Treant"),
    ("cave", "Starless Deep", "无星深渊", "Serpent", "DemonKing"),
    ("volcano", "Dragon's Cradle", "巨龙摇篮", "DemonKing", "DragonKing"),
]
NATIVES = {"meadow": ["Thistle", "Lion"], "forest": ["Acorn", "Golem"], "cave": ["Bat", "Snail"],
           "swamp": ["Frog", "Heron"], "snow": ["Penguin", "Yeti"], "volcano": ["Crab", "Ram"]}
MONSTERS = {  # body: name, highest rate, scale of the figure
    "Thistle": ("Prickly Thistle", "刺蓟精", "Counter", 1.2), "Lion": ("Sun Lion", "太阳狮", "Crit", 1.2),
    "Acorn": ("Acorn Knight", "橡果骑士", "Combo", 1.1), "Golem": ("Moss Golem", "苔石魔像", "Stun", 1.15),
    "Bat": ("Cave Bat", "洞穴蝙蝠", "SuckBlood", 1.1), "Snail": ("Crystal Snail", "水晶蜗牛", "Counter", 1.2),
    "Frog": ("Bog Frog", "沼泽蛙", "SuckBlood", 1.15), "Heron": ("Mist Heron", "雾鹭", "Miss", 1.05),
    "Penguin": ("Frost Penguin", "冰霜企鹅", "Miss", 1.15), "Yeti": ("Snow Yeti", "雪怪", "Stun", 1.1),
    "Crab": ("Lava Crab", "熔岩蟹", "Combo", 1.1), "Ram": ("Ember Ram", "火焰羊", "Crit", 1.2),
    "Treant": ("Elder Treant", "远古树人", "SuckBlood", 0.72), "Giant": ("Storm Giant", "风暴巨人", "Stun", 0.72),
    "Serpent": ("Tide Serpent", "潮汐巨蛇", "Combo", 0.7), "DemonKing": ("Demon King", "魔王", "Counter", 0.72),
    "FlameDragon": ("Flame Dragon", "烈焰龙", "Miss", 1), "DragonKing": ("Dragon King", "龙王", "Crit", 0.68),
}
TALENTS, DRAGONS = range(10001, 10015), [10001, 10002, 10003, 10004]
# Each of these makes a monster an eighth stronger, as simulated fights show. The others hardly matter.
STRONG_TALENTS, STRONG_DRAGONS, WORTH = {10009, 10010, 10012, 10013, 10014}, {10001, 10003, 10004}, 1.12
LAST = len(CHAPTERS) * LEVELS_IN_CHAPTER

# The levels whose chapter reward has a piece of equipment, with its slot.
PIECES = {10: "Weapon", 40: "Clothes", 60: "Shield", 120: "Helmet", 200: "Necklace", 300: "Weapon",
          400: "Glove", 500: "Bracers", 600: "Weapon"}
FIRST_PIECE = 19001
LOOKS = 8  # higher qualities look like the last
TEXTS, LOCALES = TABLES.parent / "texts", ("en", "zh")


def hero_level(number):
    """The level of a hero who is this monster's match. Most of the growth comes at the walls."""
    if number <= FIRST_WINS:
        return 1.5 + 0.4 * number
    past_wall = number % WALL_EVERY
    steps = number - FIRST_WINS - 0.8 * past_wall
    return 10.5 + 150 * (steps / (LEVELS_OF_A_MONTH - FIRST_WINS)) ** 0.9


def usual_quality(level):
    """A hero wears the best of many draws."""
    return mean_quality(1 + (level - 1) / 5) + 1


def piece_values(slot, level, quality):
    """Attack, life, defence and speed."""
    bonuses = [LEVEL_BONUS] * 3 + [LEVEL_BONUS / 3]
    return [base * (1 + bonus * (level - 1)) * (1 + QUALITY_BONUS * (quality - 1))
            for base, bonus in zip(SLOTS[slot][2:], bonuses)]


def hero_values(level):
    """With the gear of the time. From level 20 on, dragons, fairies and the like add to it, and from
    level 45 on the mine, the runes and the goddesses."""
    stage = 1 + sum(cap < level for cap in RANK_CAPS)
    own = [10 + 2 * (level - 1 + stage), 100 + 20 * (level - 1 + stage), 4 + level + stage, 5 + level / 2 + stage]
    gear = [piece_values(slot, level, usual_quality(level)) for slot in SLOTS]
    growth = 1 + max(0, level - 20) / 120 + max(0, level - 45) / 70
    return [sum(values) * growth for values in zip(own, *gear)]


def monster_of(number):
    """Two of three are at home in the landscape; the others come from elsewhere."""
    chapter, place = divmod(number - 1, LEVELS_IN_CHAPTER)
    landscape, _, _, *bosses = CHAPTERS[chapter]
    if number % 10 == 0:
        return bosses[place // 10]
    if place % 3 < 2:
        return NATIVES[landscape][place % 3]
    visitors = [body for home, bodies in NATIVES.items() if home != landscape for body in bodies]
    return visitors[(chapter * 3 + place // 3) % len(visitors)]


def companions_of(number):
    """Also returns how much stronger they make the monster. Bosses have a talent from the second
    chapter on and a dragon from the third; the others follow."""
    grown = number + (20 if number % 10 == 0 else 0)
    known = TALENTS[:4 + max(0, number - 100) // 18]  # rarer ones join after the fifth chapter
    talents = [known[(number + slot) % len(known)] for slot, start in enumerate((41, 81, 141)) if grown >= start]
    has_dragon = grown >= 61 and number % WALL_EVERY == 0 or grown >= 161
    dragons = [DRAGONS[number // 5 % len(DRAGONS)]] if has_dragon else []
    companions = {}
    if talents:
        companions |= {"BattleTalents": cell(talents), "TalentLevels": cell([1 + number // 70] * len(talents))}
    if dragons:
        companions |= {"BattleDragon": cell(dragons), "DragonLevels": cell([min(100, 1 + number // 4)])}
    strong = len(STRONG_TALENTS.intersection(talents)) + len(STRONG_DRAGONS.intersection(dragons))
    return companions, WORTH ** strong


def level_rewards(number):
    rewards = {GOLD: 200 + 50 * number, STAMINA: 5 + number // 10}
    if number % WALL_EVERY == 0:
        rewards[HOURGLASS] = 1 + number // 100
    if number % 10 == 0:
        rewards[GEMS] = 30 + number // 10
    elif materials := [item for item, first in MATERIALS.items() if number >= first]:
        material = materials[number % len(materials)]
        rewards[material] = (2 + number // 40) // (3 if material == EMBER else 1)
    return rewards


def level_rows():
    """A hero who is the monster's match needs more blows the further he gets, and can take as many."""
    for number in range(1, LAST + 1):
        chapter, place = divmod(number - 1, LEVELS_IN_CHAPTER)
        landscape, title = CHAPTERS[chapter][:2]
        body = monster_of(number)
        name, _, highest, scale = MONSTERS[body]
        attack, life, defence, speed = hero_values(hero_level(number))
        long = 2.3 + number / 300
        companions, worth = companions_of(number)
        # Half of the fights are won with this share of the power. A newcomer has no companions yet;
        # later they and the runes make up for more and more of it.
        needed = 1.46 if number < 15 else 1.38 if number < 20 else max(0.62, 1.3 - number / 230)
        rewards = level_rewards(number)
        yield {"Id": 10000 + number, "Chapter": chapter + 1, "LevelNum": place + 1,
               "MainBackground": f"{landscape}/sky,{landscape}/ground",
               "Background": cell(f"{landscape}/{layer}" for layer in ("sky", "far", "middle", "ground")),
               "Name": title + " {0}", "RewardItem": cell(rewards), "ItemCount": cell(rewards.values()),
               "MonsterName": name, "MonsterPrefab": f"BattleEntity_{body}",
               "MonsterSkeleton": body.lower().replace("flame", ""), "UIScale": scale,
               "Attack": round(defence + life / 5 / long), "Hp": round(2.5 * long * attack), "Defense": round(0.45 * attack),
               "Speed": round(speed), **rates_of(number, LEVELS_OF_A_MONTH, highest), **companions,
               "Power": round(needed * worth * (attack * 10 + life + defence * 8 + speed * 10)),
               "AttributeType": TRAITS[highest][0], "MonsterLevel": round(hero_level(number))}


def reward_rows():
    piece_ids = {number: FIRST_PIECE + index for index, number in enumerate(PIECES)}
    for index, number in enumerate(range(10, LAST + 1, 10), 1):
        extra = {FEATHER: 5 + index // 2} if index % 2 == 0 else {LURE: 10 * (1 + index // 10)}
        items = {GEMS: 100 + 10 * index, BREAKTHROUGH_STONE: 1 + index // 8, **extra}
        yield {"Id": 10000 + index, "LevelId": 10000 + number, "RewardItem": cell(items),
               "ItemCount": cell(items.values()), "RewardEquip": piece_ids.get(number, 0)}


def piece_rows():
    """Each is better than what the hero wears by then."""
    tiers = json.loads((TABLES / "common/DragonQualityConfig.json").read_text())
    for index, (number, slot) in enumerate(PIECES.items()):
        level = round(hero_level(number + WALL_EVERY if number < LAST else number))
        quality = round(usual_quality(level)) + 2
        values = {"ConfigId": 10001 + list(SLOTS).index(slot), "Quality": quality, "Level": level}
        values |= zip(("Attack", "Hp", "Defense", "Speed"), map(round, piece_values(slot, level, quality)))
        yield {"Id": FIRST_PIECE + index, "Type": "Equipment", "Icon": f"{SLOTS[slot][1]}_{min(quality, LOOKS)}",
               "RareType": quality, "Border": tiers[quality - 1]["IconName"],
               "TxtColor": tiers[quality - 1]["ColorStr"], "UsageType": 8,
               "Value": cell(f"{key}:{value}" for key, value in values.items())}


def write_texts(table, texts):
    """Each text is a pair of English and Chinese."""
    for index, locale in enumerate(LOCALES):
        folder = TEXTS / "campaign" / locale
        folder.mkdir(parents=True, exist_ok=True)
        entries = {key: both[index] for key, both in texts.items()}
        (folder / f"{table}.json").write_text(json.dumps(entries, ensure_ascii=False, indent=2) + "\n")


def cell_texts():
    pairs = [(f"{english} {{0}}", f"{chinese}{{0}}") for _, english, chinese, *_ in CHAPTERS]
    pairs += [monster[:2] for monster in MONSTERS.values()] + list(TRAITS.values())
    return {pair[0]: pair for pair in pairs}


def piece_texts():
    """A piece has the name under which the forge then offers it."""
    names = [json.loads((TEXTS / f"equipment/{locale}/EquipmentConfig.json").read_text()) for locale in LOCALES]
    texts = {}
    for row, slot in zip(piece_rows(), PIECES.values()):
        key = f"{10001 + list(SLOTS).index(slot)}_{min(row['RareType'], LOOKS)}_name"
        texts[f"{row['Id']}_items_attribute_name"] = [table[key] for table in names]
        texts[f"{row['Id']}_items_attribute_desc"] = ("A piece of equipment won on the adventure.", "在冒险中赢得的装备。")
    return texts


write("campaign", "AdventureLevelConfig", level_rows())
write("campaign", "ChapterRewardConfig", reward_rows())
write("campaign", "PropsConfig", piece_rows())
write_texts("TableTexts", cell_texts())
write_texts("ItemAttributes", piece_texts())
