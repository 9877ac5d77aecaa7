"""Reads packets as the game server does, with nothing of the client's code: python3 requests.py KEYS_FILE PACKETS_FILE

One line for each: command, sequence number, body in hex. A wrong sum ends it with an error."""
import json, struct, sys, zlib

keys = json.load(open(sys.argv[1]))
data = open(sys.argv[2], "rb").read()
while data:
    command, length, sequence, body_sum, head_sum = struct.unpack(">iiiII", data[:20])
    body = data[20:20 + length]
    assert len(body) == length, "cut"
    assert body_sum == zlib.adler32(body, keys["body_check"]), "the body's sum"
    assert head_sum == zlib.adler32(data[:16], keys["head_check"]), "the head's sum"
    print(command, sequence, body.hex())
    data = data[20 + length:]
