"""Wins fall away, and multiply."""

RULES = {"Rules/wild": "wild", "Rules/falling": "glowcap", "Rules/blossoms": "scatter"}
