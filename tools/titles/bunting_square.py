"""Wins fall away; votes fill the notice boards of a town square."""

RULES = {"Rules/wild": "wild", "Rules/falling": "clock", "Rules/pearls": "scatter", "Rules/votes": "vote"}
