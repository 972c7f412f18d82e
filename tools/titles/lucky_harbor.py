"""Free spins, and wheels with a ladder of prizes."""

RULES = {"Rules/wild": "wild", "LuckyHarbor/scatter": "scatter", "LuckyHarbor/wheels": "slots/kit/wheel_face"}
