"""A room of players around a fire; five free spins."""

RULES = {"Rules/wild": "wild", "Rules/five_free": "scatter"}
