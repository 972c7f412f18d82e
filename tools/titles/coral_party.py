"""Wins fall away; keys open the boxes of a room."""

RULES = {"Rules/wild": "wild", "Rules/falling": "turtle", "Rules/pearls": "scatter", "Rules/keys": "key"}
