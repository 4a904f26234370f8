"""The colours and stars of the quality tiers."""
from curves import QUALITIES, write


def quality_rows():
    ramps = {"stone": "D8DAE8", "leaf": "B4EC7C", "sky": "8FD3FF", "iris": "D2B5FF",
             "orange": "FFC78A", "coral": "FFA697", "rose": "FFB0DF", "lagoon": "9FF5E4",
             "sun": "FFF7B8"}
    metals = [("silver", metal) for metal in ("leaf", "sky", "iris", "orange")]
    metals += [("gold", metal) for metal in ("coral", "rose", "lagoon", "sun")]
    metals += [("night", metal) for metal in ("leaf", "iris", "coral", "sun")]
    for quality in range(1, QUALITIES + 1):
        if quality < 10:
            ramp, stars = list(ramps)[quality - 1], 0
            cell_name = ramp
        else:
            metal, ramp = metals[(quality - 10) // 5]
            cell_name, stars = f"{metal}_{ramp}", (quality - 10) % 5 + 1
        yield {"Id": 10000 + quality, "Quality": quality, "IconName": f"cell_{cell_name}",
               "StarCount": stars, "IconNameBg": "plate", "ProbablityBarBgName": f"cell_{ramp}",
               "PaomadengAnimName": "" if quality < 5 else "paomadeng_4" if quality < 10 else "paomadeng_10",
               "ColorStr": ramps[ramp]}


write("common", "DragonQualityConfig", quality_rows())
