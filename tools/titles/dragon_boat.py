"""Drums bring free spins, and wheels a ladder of prizes."""

RULES = {"Rules/wild": "dragon", "Rules/boat_drums": "drum", "Rules/boat_wheels": "slots/kit/wheel_face"}
