"""What a title's own file in tools/titles is written with: see docs/deals.md."""
from .board import FIVE_LINES, TEN_LINES, Board, Spin
from .board import as_lines, as_win_lines, as_winning_lines, in_spin, numbered
from .deals import BET, Deals, Spins, event, free_games, offer, result, run

__all__ = [name for name in dir() if not name.startswith("_")]
