#pragma once

#include <deque>

#include "engine/object/curve.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::fishing {

// Coins on top of each other, and an amount on a plate above them.
class CoinPile : public Component {
 protected:
  static constexpr float OneCoinHeight = 5.9733334f;

  void SetCoins(int64_t coins);
  // The height is counted in coins. The plate is as high as in the template, and as wide as the amount needs.
  void ShowAmount(const std::string& amount, float height);
  void HideAmount() { Text_CoinNum->GetObject().SetActive(false); }

  Ref<Image> Rd_PileCoin;  // a picture of 30, filled from below
  Ref<Text> Text_CoinNum;
  Ref<Image> SliSpr_CoinNumBG;  // below the text

  BOOST_DESCRIBE_CLASS(CoinPile, (Component), (), (Rd_PileCoin, Text_CoinNum, SliSpr_CoinNumBG), ())
};

// That of one win. It comes out of a pool.
class CoinStack : public CoinPile {
 public:
  // Ends when the amount has been shown long enough.
  Task<> PileUp(std::string amount, int64_t stackHeight, bool isRed);
  Task<> FadeOut();

 private:
  Ref<Object> Ani_PileTopCoin;
  Sprite CoinStackDigitBG_Red, CoinStackDigitBG_Green;
  float PileUpOneCoinElapse = 0.02f, PileUpViewTime = 0.5f, TimeDisappear = 1;

  BOOST_DESCRIBE_CLASS(CoinStack, (CoinPile), (), (),
                       (Ani_PileTopCoin, CoinStackDigitBG_Red, CoinStackDigitBG_Green, PileUpOneCoinElapse,
                        PileUpViewTime, TimeDisappear))
};

// That of all which the machine has still to pay out.
class CoinStackImm : public CoinPile {
 public:
  void SetNum(int64_t numScore);

 private:
  Curve CoinNumToPileNumCurve;  // coins by thousands of score

  BOOST_DESCRIBE_CLASS(CoinStackImm, (CoinPile), (), (), (CoinNumToPileNumCurve))
};

// Both tables rise, and each row holds from its value on.
struct ScoreRelateCoin {
  int64_t GunScore = 0, CoinStackHeight = 0;
};
BOOST_DESCRIBE_STRUCT(ScoreRelateCoin, (), (GunScore, CoinStackHeight))
struct CoinStackHeightData {
  int64_t FishOdd = 0;
  std::vector<ScoreRelateCoin> Relate;
};
BOOST_DESCRIBE_STRUCT(CoinStackHeightData, (), (FishOdd, Relate))

// The piles beside a seat. They queue to the left; the oldest fades, and the others move up.
class CoinStackManager : public Component {
 public:
  // It waits as long as there is no room, and says what money the win stands for.
  void RequestViewOneStack(int64_t coinNum, int64_t fishOdd, int64_t gunScore, int64_t betUnit = 1);
  // The pile of what is still to be paid out; 0 takes it away.
  void OneStack_SetNum(int64_t num);
  int64_t GetCoinStackHeight(int64_t fishOdd, int64_t gunScore) const;

  std::vector<CoinStackHeightData> CoinStackHeightDatas;
  bool IsHeightStyle = false;  // else piles are half as high

 private:
  struct Request {
    std::string amount;
    int64_t height;
  };
  struct Shown {
    Ref<CoinStack> stack;
    Task<> piling;
  };

  void Update() override;
  Task<> RetireAsync();

  Ref<CoinStack> Prefab_coinStack;
  Ref<CoinStackImm> Prefab_coinStackImm;
  int NumCoinStackLimit = 3;
  float TimeMoveUse = 0.5f;
  float OneStackWidth = 31.8336f;
  std::deque<Request> _waiting;
  std::deque<Shown> _shown;
  Task<> _retiring;
  bool _isNextRed = true;
  Ref<CoinStackImm> _immediate;

  BOOST_DESCRIBE_CLASS(CoinStackManager, (Component), (CoinStackHeightDatas, IsHeightStyle), (),
                       (Prefab_coinStack, Prefab_coinStackImm, NumCoinStackLimit, TimeMoveUse, OneStackWidth))
};

// Tells each seat's CoinStackManager of its wins.
class Ef_CoinStack : public Component {
 private:
  void Created() override;

  BOOST_DESCRIBE_CLASS(Ef_CoinStack, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
