#pragma once

#include <boost/describe.hpp>
#include <cstdint>

#include "engine/base/math.h"

// The fixed numbers of the fishing game. A unit of its world is a pixel of a screen of 1366 × 768.
namespace tidewheel::fishing {

namespace Defines {

constexpr int MaxNumPlayer = 20;
constexpr float TimeBackGroundJumpSelect = 0.5f;  // a held operator key repeats so often
constexpr float ClearFishRadius = 1.1f;           // so many of its radii outside, a fish has left
constexpr int OriginWidthUnit = 1366, OriginHeightUnit = 768;
constexpr Rect WorldDimensionUnit{-683, -384, OriginWidthUnit, OriginHeightUnit};  // one screen
constexpr int ScreenWidthUnit = 854, ScreenHeightUnit = 480;                       // its pixels in a cabinet
constexpr int SoundVolumeLevelNum = 16;
constexpr int PswLength = 6;
constexpr float FreezeBombTime = 10;
constexpr float OffsetAdv_FishGlobleDepth = 0.05f;  // each fish lies so much nearer than the one before

// Depths, from the front to the back.
constexpr float GlobleDepth_PrepareInBG = 90;
constexpr float GlobleDepth_GameDataViewer = 100;
constexpr float GlobleDepth_DieFishPopDigit = 210;
constexpr float GlobleDepth_Prize = 240;  // before the bullets and coins of all seats
constexpr float GlobleDepth_BombParticle = 300;
constexpr float GlobleDepth_LiziKa = 400;
constexpr float GlobleDepth_DieFish = 420;
constexpr float GlobleDepth_PlayerTargeter = 540;
constexpr float GlobleDepth_Web = 560;
constexpr float GlobleDepth_WaterWave = 580;
constexpr float GlobleDepth_SceneSweeper = 590;
constexpr float GlobleDepth_FishBase = 801;
constexpr float GMDepth_Fish = 850;
constexpr float GlobleDepth_SceneBubblePar = 910;
constexpr float GlobleDepth_TempSceneShake = 940;
constexpr float GlobleDepth_SceneBackground = 950;

}  // namespace Defines

// The keys of a seat, then those of the operator.
BOOST_DEFINE_ENUM_CLASS(YorInputKey, Up, Down, Left, Right, Fire, Advance, ScoreUp, ScoreDown, OutBounty,
                        BS_Up, BS_Down, BS_Left, BS_Right, BS_Confirm, BS_Cancel, BS_GameLite)

// Settings are stored as these numbers.
BOOST_DEFINE_ENUM_CLASS(GameDifficult, VeryEasy, Easy, Hard, VeryHard, DieHard)
BOOST_DEFINE_ENUM_CLASS(ArenaType, Small, Medium, Larger)
BOOST_DEFINE_ENUM_CLASS(Language, Cn, En)
// Coins or tickets, paid at the press of a button or as soon as they are won.
BOOST_DEFINE_ENUM_CLASS(OutBountyType, OutCoinButtom, OutTicketButtom, OutCoinImmediate, OutTicketImmediate)
// Two screens side by side (S_) or joined (L_); seats along one edge (L) or both (W); how many; and whether
// each screen has a control board (S) or both share one (D).
BOOST_DEFINE_ENUM_CLASS(GunLayoutType, L1, L2, L3, L4, W4, W6, W8, W10, S_L6S, S_L6D, S_L8S, S_L8D, S_W8S,
                        S_W8D, S_W12S, S_W16S, S_W20S, L_L2S, L_L2D, L_L4S, L_L4D, L_L6S, L_L6D, L_L8S, L_L8D,
                        L_W8S, L_W8D, L_W10S, L_W10D, L_W12S, L_W14S, L_W16S)

struct GunLayout {
  int seats = 1, screens = 1;
  bool isTwoSided = false;   // with seats along both edges
  bool isScreenNet = false;  // its screens are joined
  bool isSingleControlBoard = true;

  // Throws std::out_of_range for a number that is no layout.
  static GunLayout Of(GunLayoutType type);
};

}  // namespace tidewheel::fishing
