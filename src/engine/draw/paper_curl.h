#pragma once

#include "engine/draw/material.h"

namespace tidewheel {

// "paper_curl": a sheet that lies on its face and is peeled open. It is drawn on a quad wide enough for all
// that it may cover, whose uv are places in the world, as are all of these:
//
//   _Sheet                        its middle, and half of its width and height
//   _Right                        where its own x points
//   _MouseOldPos, _MouseCurPos    the corner that is lifted, and how far the roll has come; equal when flat
//   _R                            the radius of the roll
//   _Offset                       moves all of it
//   _FrontTex, _BackTex           its face, and what shows while it lies
Material MakePaperCurl();

}  // namespace tidewheel
