"""Where titles are found."""
import importlib
import pathlib
import sys

TOOLS = pathlib.Path(__file__).resolve().parent.parent
CONTENT = TOOLS.parent / "content"


def all_titles():
    return titles(sorted(path.stem for path in (TOOLS / "titles").glob("*.py")))


def named_titles():
    """Those that the command line names, or all."""
    return titles(sys.argv[1:]) if sys.argv[1:] else all_titles()


def titles(names):
    """Their names, each with what stands in its file."""
    return [(name, importlib.import_module(f"titles.{name}")) for name in names]


def folder_of(title):
    """In the content; a title that is downloaded has it among what the server offers."""
    return next(CONTENT.glob(f"**/games/{title}/main.scene.json")).parent
