#!/usr/bin/python3
"""Stands in for the services outside, on this machine and for as long as a command runs.

    local-services.py SETTINGS COMMAND...

SETTINGS is the file to write for the game, which tells it the way here. It offers a dozen made-up apps. Where the
settings lead to /broken-off/database/ in place of /database/, answers are as on such a day: see BAD_DAYS.
"""
import json
import os
import re
import secrets
import signal
import subprocess
import sys
import tempfile
import threading
import time
from http.server import BaseHTTPRequestHandler, ThreadingHTTPServer
from pathlib import Path
from urllib.parse import parse_qs, unquote, urlsplit

PROJECT = Path(__file__).resolve().parents[2]
TOKEN = secrets.token_hex(20)

# By series: the first app's number, and the toys that the apps are about. Number 2001 is the game itself. Those that
# are promoted, the highest numbers, come first by name too: so they are the same where only saved news is left.
APPS = {
    "tarnel": (101, ["rocket"]),
    "dorvane": (1001, ["elephant"]),
    "oribel": (2001, ["ball", "submarine"]),
    "quillmere": (3001, ["whale", "ukulele", "teddy", "sunflower", "squirrel", "pizza", "dino", "cupcake"]),
    "tarnel_3D": (4001, ["boat"]),
}
DRAWINGS = {toy: (PROJECT / f"assets/art/toys/{toy}.svg").read_text() for _, toys in APPS.values() for toy in toys}


def make_catalogue():
    games, looks = {}, {}
    for series, (first, toys) in APPS.items():
        games[series], looks[series] = {}, {}
        for number, toy in enumerate(toys, first):
            games[series][toy] = {
                "amazon_app_id": "", "bundle": f"com.playworlds.{toy}", "id": number, "ios_app_id": 0, "url_scheme": ""}
            looks[series][toy] = {
                "texture_names": {kind: f"{toy} {kind}.png" for kind in PICTURES}, "id": number,
                "show": {"iOS": True, "android": True, "amazon": True}}
    return {"games": games, "cross_promo": looks}


# Pictures: a toy on a coloured card, larger and with smaller ones around it where there is more room.

PICTURES = {"icon": (320, 320), "banner": (640, 200), "top_image": (1200, 480)}
COLORS = ["#8FD3F4", "#FFD3B0", "#C9E9A6", "#E3C8F5", "#FFE28A"]


def place(toy, x, y, size, turn=0):
    drawing = DRAWINGS[toy]
    width, height = (float(re.search(rf'<svg[^>]* {side}="([\d.]+)', drawing)[1]) for side in ("width", "height"))
    scale = size / max(width, height)
    content = drawing[drawing.index(">", drawing.index("<svg")) + 1:drawing.rindex("</svg>")]
    return (f'<g transform="translate({x} {y}) rotate({turn}) scale({scale}) translate({-width / 2} {-height / 2})">'
            f'{content}</g>')


def draw(name):
    toy, kind = re.fullmatch(r"([\w-]+) (\w+)\.png", name).groups()
    width, height = PICTURES[kind]
    color = COLORS[sum(map(ord, toy)) % len(COLORS)]
    parts = [f'<rect x="6" y="6" width="{width - 12}" height="{height - 12}" rx="48" fill="{color}" stroke="#6E4334" '
             'stroke-width="10"/>',
             f'<ellipse cx="{width / 2}" cy="{height * 0.84}" rx="{width * 0.42}" ry="{height * 0.09}" fill="#6E4334" '
             'fill-opacity="0.15"/>']
    for step in range(1, int((width / 2 - height * 0.25) / (height * 0.62)) + 1):
        for side in (-1, 1):
            parts.append(place(toy, width / 2 + side * step * height * 0.62, height * (0.62 - step % 2 * 0.14),
                               height * 0.36, side * step * 14))
    parts.append(place(toy, width / 2, height * 0.5, height * 0.74))
    with tempfile.TemporaryDirectory() as folder:
        svg, png = Path(folder, "card.svg"), Path(folder, "card.png")
        # The game's own pictures are drawn twice as large as they say, too.
        svg.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width / 2}" height="{height / 2}" '
                       f'viewBox="0 0 {width} {height}">{"".join(parts)}</svg>')
        subprocess.run([PROJECT / "build/release/draw-png", svg, png], check=True)
        return png.read_bytes()


# The database: a tree, with a path for each node.

class Database:
    def __init__(self):
        self.tree, self.lock = make_catalogue(), threading.Lock()

    def read(self, path):
        with self.lock:
            node = self.tree
            for name in path:
                node = node.get(name) if isinstance(node, dict) else None
            return json.dumps(node)

    def write(self, path, value, replaces):
        with self.lock:
            node = self.tree
            for name in path[:-1]:
                node = node.setdefault(name, {})
            if replaces:
                node[path[-1]] = value
            else:
                node.setdefault(path[-1], {}).update(value)


DATABASE = Database()


class Services(BaseHTTPRequestHandler):
    wbufsize = -1  # an answer in one piece travels faster

    def log_message(self, *_):
        pass

    def answer(self, body, status=200, headers=()):
        body = body.encode() if isinstance(body, str) else body
        self.send_response(status)
        for name, value in (("Content-Length", str(len(body))), *headers):
            self.send_header(name, value)
        self.end_headers()
        self.wfile.write(body)

    def do_GET(self):
        self.answer_as_on_this_day(None)

    def do_POST(self):
        self.answer_as_on_this_day(self.rfile.read(int(self.headers["Content-Length"])))

    def answer_as_on_this_day(self, sent):
        day, _, rest = self.path[1:].partition("/")
        if day in BAD_DAYS:
            BAD_DAYS[day](self, "/" + rest, sent)
        else:
            self.answer(*self.serve(self.path, sent))

    def serve(self, address, sent):
        parts = urlsplit(address)
        service, *path = [unquote(part) for part in parts.path.strip("/").split("/")]
        if service == "database":
            if parse_qs(parts.query).get("auth") != [TOKEN]:
                return '{"error": "Permission denied"}', 401
            path.remove(".json")
            if sent is not None:
                DATABASE.write(path, json.loads(sent), self.headers["X-HTTP-Method-Override"] == "PUT")
                return sent, 200
            return DATABASE.read(path), 200
        if service == "crossmarketing":
            return draw(path[0]), 200
        if service == "store":
            return f"<!DOCTYPE html><title>Shop</title><h1>Here one would get {path[0]}</h1>", 200
        return "", 404


# What can go wrong outside.

def slow(services, address, sent):
    body, status = services.serve(address, sent)
    time.sleep(0.2)
    services.answer(body, status)


def broken_off(services, address, sent):
    body, status = services.serve(address, sent)
    services.send_response(status)
    services.send_header("Content-Length", str(len(body)))
    services.end_headers()
    services.wfile.write((body.encode() if isinstance(body, str) else body)[:len(body) // 2])


def dripping(services, address, sent):  # for ever
    services.send_response(200)
    services.end_headers()
    while True:
        services.wfile.write(b" ")
        services.wfile.flush()
        time.sleep(0.05)


def wrong(services, address, sent):
    services.answer("<html>Welcome to our hotel! Please log in.</html>")


def refusing(services, address, sent):
    services.answer(json.dumps({"error": f"You must not ask for {address}"}), 500)


def fickle(services, address, sent):  # it takes every second letter
    services.server.letters += sent is not None
    is_taken = sent is None or services.server.letters % 2 == 0
    services.answer(*services.serve(address, sent) if is_taken else ("", 500))


def moved(services, address, sent):
    services.answer("", 307, [("Location", address)])


def misleading(services, address, sent):
    services.answer("", 307, [("Location", f"http://localhost:{services.server.server_port}{address}")])


def malicious(services, address, sent):
    if "/crossmarketing/" in address:  # a picture that would fill all memory
        size = (60000).to_bytes(4, "big")
        return services.answer(b"\x89PNG\r\n\x1a\n\0\0\0\rIHDR" + size + size + b"\x08\x06\0\0\0" + bytes(100))
    if "/users/" in address:
        return services.answer("[" * 100000)
    catalogue = make_catalogue()
    for series in APPS:
        for game in catalogue["games"][series].values():
            game["bundle"] = "../../" + game["bundle"]
        for look in catalogue["cross_promo"][series].values():
            look["texture_names"] = dict.fromkeys(PICTURES, "/../../victim")
    _, family, series, *_ = address.strip("/").split("/")
    services.answer(json.dumps(catalogue[family][series]))


BAD_DAYS = {"slow": slow, "broken-off": broken_off, "dripping": dripping, "wrong": wrong, "refusing": refusing,
            "fickle": fickle, "moved": moved, "misleading": misleading, "malicious": malicious}


class Server(ThreadingHTTPServer):
    def handle_error(self, request, client_address):
        if not isinstance(sys.exc_info()[1], ConnectionError):  # the game may hang up at any time
            super().handle_error(request, client_address)


def main():
    settings, *command = sys.argv[1:]
    server = Server(("127.0.0.1", 0), Services)
    server.letters = 0
    threading.Thread(target=server.serve_forever, daemon=True).start()
    here = f"http://127.0.0.1:{server.server_port}/"
    Path(settings + ".new").write_text(json.dumps({
        "databaseAddress": here + "database/", "databaseToken": TOKEN, "imageStore": here + "crossmarketing/",
        "clickLinkAddress": here + "store/", "clickLinkHost": "127.0.0.1", "signUpLabel": "local"}))
    os.replace(settings + ".new", settings)
    game = subprocess.Popen(command)
    for end in (signal.SIGINT, signal.SIGTERM):
        signal.signal(end, lambda number, _: game.send_signal(number))
    sys.exit(game.wait())


main()
