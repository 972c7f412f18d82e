"""A room of players on a hill; five free spins."""

RULES = {"Rules/wild": "wild", "Rules/five_free": "scatter"}
