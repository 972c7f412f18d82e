#pragma once

#include "account/items/asset_provider.h"
#include "engine/animate/animator.h"
#include "shell/resources/game_object_factory.h"
#include "slots/framework/game_data_source.h"
#include "slots/framework/offers/offer_window.h"

// One more spin after a bet, for a prize on top of its win.
namespace tidewheel::slots {

// A small set of reels in a window.
class IBonusReels {
 public:
  virtual ~IBonusReels() = default;
  // A symbol is a copy of the template, with its own label and icon.
  struct Symbol {
    std::string name, label;
    Sprite icon;
  };
  virtual void SetSymbols(const std::vector<Symbol>& symbols) = 0;
  virtual void Spin() = 0;
  // End when the reels stand: on these symbols, or on any.
  virtual Task<> StopAsync(Layout layout, std::vector<bool> offset) = 0;
  virtual Task<> AbortSpinAsync() = 0;
};

// The symbols that the server sends for it: for each kind of prize, names and what is written on them.
struct DoubleWinSymbolData {
  std::vector<std::pair<std::string, std::vector<std::pair<std::string, std::string>>>> symbol;
  friend bool operator==(const DoubleWinSymbolData&, const DoubleWinSymbolData&) = default;
};
BOOST_DESCRIBE_STRUCT(DoubleWinSymbolData, (), (symbol))

class DoubleWinWindow : public OfferWindow {
 public:
  static constexpr const char* prefab = "slots/offers/double_win";

  void SetSymbol(const ReadOnlyProperty<DoubleWinSymbolData>& data);
  void SetData(int64_t originWin, Task<PriceList> prices);
  void Spin();
  Task<> AbortSpin() { return Reels().AbortSpinAsync(); }
  // Ends when the player has taken the prize, and the window goes. From here on he can't close it.
  Task<> ShowSpinResult(net::DoubleWinResultData data);

 private:
  IBonusReels& Reels() const { return *slots->Get<IBonusReels>(); }

  Ref<Text> win, result, receiveText;
  Ref<Object> slots;  // has the IBonusReels
  Ref<Animator> spinAni;
  Ref<Object> resultPanel, closeButton;
  Ref<Button> receive;
  Ref<account::AssetsView> prize;
  Injected<account::AssetProvider> _assetProvider;

  BOOST_DESCRIBE_CLASS(DoubleWinWindow, (OfferWindow), (), (),
                       (win, result, receiveText, slots, spinAni, resultPanel, closeButton, receive, prize,
                        _assetProvider))
};

class DoubleWinManager : public IInitializable, public Scoped {
 public:
  DoubleWinManager(net::EventHandleMethodMap& events, account::CurrentUser& user, GameDataSource& game,
                   shell::GameObjectFactory& objects)
      : _events(events), _user(user), _game(game), _objects(objects) {}
  void Initialize() override;

  // What it has brought; none when the player didn't want it. He has all of it but what is in the currency of
  // the bet.
  Task<std::optional<net::DoubleWinResultData>> AskDoubleWin(net::CurrencyType betType);

 private:
  net::EventHandleMethodMap& _events;
  account::CurrentUser& _user;
  GameDataSource& _game;
  shell::GameObjectFactory& _objects;
  Property<DoubleWinSymbolData> _symbolData;
};

}  // namespace tidewheel::slots
