#pragma once

#include "cabinet/control/control_io.h"
#include "engine/draw/input.h"
#include "fishing/base/defines.h"

// What the keys of a cabinet mean. Those that aren't named mean nothing.
namespace tidewheel::fishing::keys {

using enum YorInputKey;
using BoardKey = cabinet::PelkCtrlIO_Key;

struct OfBoard {
  BoardKey key;
  YorInputKey means;
};

constexpr OfBoard ofController[] = {
    {BoardKey::Up, Up},       {BoardKey::Down, Down}, {BoardKey::Left, Left},
    {BoardKey::Right, Right}, {BoardKey::A, Advance}, {BoardKey::B, Fire},
    {BoardKey::C, ScoreDown}, {BoardKey::D, ScoreUp}, {BoardKey::F, OutBounty}};

constexpr OfBoard ofOperatorPanel[] = {{BoardKey::Up, BS_Up},     {BoardKey::Down, BS_Down},
                                       {BoardKey::Left, BS_Left}, {BoardKey::Right, BS_Right},
                                       {BoardKey::A, BS_Confirm}, {BoardKey::B, BS_Cancel},
                                       {BoardKey::C, BS_GameLite}};

// The first two follow the key down and up; the others act when it goes down.
enum class Does { HoldAtOwnSeat, HoldAtAllSeats, PressAtOwnSeat, GoToNextSeat, FillAllSeats };

struct OfKeyboard {
  KeyCode key;
  YorInputKey means = {};
  Does does = Does::HoldAtOwnSeat;
  bool withShift = false, withControl = false;
};

// Of each table, only the first press of a frame counts.
constexpr OfKeyboard ofKeyboardSeat[] = {
    {KeyCode::J, Fire},
    {KeyCode::K, Advance, Does::HoldAtAllSeats, true},
    {KeyCode::K, Advance},
    {KeyCode::L, OutBounty, Does::PressAtOwnSeat},
    {KeyCode::W, Up},
    {KeyCode::S, Down},
    {KeyCode::A, Left},
    {KeyCode::D, Right},
    {.key = KeyCode::O, .does = Does::GoToNextSeat},
    {KeyCode::LeftBracket, ScoreDown, Does::HoldAtAllSeats, true},
    {.key = KeyCode::Equals, .does = Does::FillAllSeats, .withShift = true, .withControl = true},
    {KeyCode::RightBracket, ScoreUp, Does::HoldAtAllSeats, true},
    {KeyCode::LeftBracket, ScoreDown},
    {KeyCode::RightBracket, ScoreUp},
    {KeyCode::E, OutBounty}};

constexpr OfKeyboard ofKeyboardOperator[] = {{KeyCode::N, BS_Confirm}, {KeyCode::M, BS_Cancel},
                                             {KeyCode::F, BS_Up},      {KeyCode::V, BS_Down},
                                             {KeyCode::C, BS_Left},    {KeyCode::B, BS_Right}};

constexpr KeyCode autoFire = KeyCode::P;  // all seats begin to fire, or stop

}  // namespace tidewheel::fishing::keys
