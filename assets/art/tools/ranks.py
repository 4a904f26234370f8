"""Draws the dais of a promotion, and derives the two figures of the ceremony."""
import json
import pathlib
import shutil

ART = pathlib.Path(__file__).parents[1]


def svg(width, height, body):
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
            f'viewBox="0 0 {width} {height}">\n{body}\n</svg>\n')


def dais(light, face, lip, beam):
    steps = "".join(
        f'<path d="M{320 - rx} {y}v30a{rx} {ry} 0 0 0 {2 * rx} 0v-30z" fill="{lip}"/>\n'
        f'<ellipse cx="320" cy="{y}" rx="{rx}" ry="{ry}" fill="url(#top)"/>\n'
        for y, rx, ry in [(650, 250, 54), (612, 190, 40)])
    return svg(640, 740, f'''<defs>
<linearGradient id="top" x2="0" y2="1"><stop stop-color="{face}"/><stop offset="1" stop-color="{light}"/></linearGradient>
<linearGradient id="beam" x2="0" y2="1"><stop stop-color="{light}" stop-opacity="0"/><stop offset="1" stop-color="{light}" stop-opacity="{beam}"/></linearGradient>
</defs>
{steps}<ellipse cx="320" cy="612" rx="150" ry="28" fill="none" stroke="#FFFFFF" stroke-opacity="0.7" stroke-width="5"/>
<path d="M40 0h560l-110 612a170 34 0 0 1 -340 0z" fill="url(#beam)"/>''')


def derive(source, name, animate):
    folder = ART / "figures" / name
    shutil.copytree(ART / "figures" / source, folder, dirs_exist_ok=True)
    rig = json.loads((folder / "rig.json").read_text())
    rig.update(name=name, animations=animate(rig["animations"]))
    (folder / "rig.json").write_text(json.dumps(rig) + "\n")


def repeated(animation, turns):
    """Plays the tracks of a looping animation several times in one go."""
    length = animation["duration"]

    def repeat(keys):
        within = [key for key in keys if 0 <= key[0] < length] or keys[:1]
        return [[round(key[0] + turn * length, 3), *key[1:]] for turn in range(turns) for key in within]

    tracks = {bone: {name: repeat(keys) for name, keys in track.items()}
              for bone, track in animation["tracks"].items()}
    tracks["rays_1"]["rotate"] = [[0, 0], [length * turns, 60 * turns, "linear"]]
    return {**animation, "duration": length * turns, "loop": False, "tracks": tracks}


def blessing(pill):
    events = [[0.5, "cifu"], [2, "10%"], [4, "20%"], [6, "30%"], [8.5, "40%"]]
    return {"cifu": {**repeated(pill["idle2"], 3), "events": events}, "idle": pill["idle"]}


def success(level_up):
    rise = level_up["shengjifx"]
    events = [[0.6 + 0.4 * index, f"text{index + 1}"] for index in range(5)]
    tracks = {bone: {name: [[0, keys[-1][1]]] for name, keys in track.items()}
              for bone, track in rise["tracks"].items()}
    show = {part: [[0, keys[-1][1]]] for part, keys in rise["show"].items()}
    return {"come": {**rise, "duration": max(rise["duration"], 3), "events": events},
            "idle": {"duration": 1, "loop": True, "tracks": tracks, "show": show}}


icons = ART / "icons/ranks"
(icons / "JinSheng_1.svg").write_text(dais("#CDD6FB", "#8E9BE6", "#2F3A8C", 0.25))
(icons / "JinSheng_2.svg").write_text(dais("#FFF7B8", "#FFC536", "#A95A08", 0.7))
derive("fx_pill", "fx_blessing", blessing)
derive("fx_level_up", "fx_rank_success", success)
