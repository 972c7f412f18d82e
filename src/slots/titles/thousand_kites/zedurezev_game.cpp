/*
 * Leads through free spins in which collected envelopes add groups of reels. The handlers show
 * their banners and effects first and then let the reels regroup. The reels publish the new board,
 * and the subscription to it sets the titles and the envelope panel. The session's record holds
 * the true count, while the panel counts up a copy for its animation and takes the record's number
 * again with the next board.
 */
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/common_view.h"
#include "slots/legacy/record.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/thousand_kites/zedurezev_slots.h"

namespace tidewheel::thousand_kites {

namespace {

// Counts the envelopes of the free spins.
class RedPacketCount : public Component {
 public:
  void Show(int count) {
    Write(count);
    GetObject().SetActive(true);
  }
  void Hide() { GetObject().SetActive(false); }

  // The number changes at the peak, after 0.25 s of growing to 1.2, and the picture then shrinks
  // for another 0.25 s. The count is read only when that moment comes.
  TweenSequence AddOneRedPacket() {
    auto grow = [this](float scale) { return TweenScale(ImgRedPacket, Vector3(scale, scale, 1), 0.25); };
    return MakeSequence()
        .Append([] { legacy::FireAudioEventSafely("collect_envelop"); })
        .Append(grow(1.2f))
        .Append({*this, [this] { Write(_count + 1); }})
        .Append(grow(1));
  }

 private:
  void Write(int count) {
    _count = count;
    txtBounsCount->SetText(std::to_string(count));
  }

  Ref<Object> ImgRedPacket;
  Ref<Text> txtBounsCount;
  int _count = 0;

  BOOST_DESCRIBE_CLASS(RedPacketCount, (Component), (), (), (ImgRedPacket, txtBounsCount))
};

// In its free spins, envelopes bring more boards.
class ZedurezevGame : public Component {
  using Board = ZedurezevSlots::Board;

  void Started() override {
    // The handlers are member functions that take the event by value, so each coroutine keeps its
    // own copy across its waits.
    auto on = [this](const char* type, Task<> (ZedurezevGame::*render)(Json)) {
      _events->Register(type, {*this, [this, render](const Json& event) { return (this->*render)(event); }});
    };
    on("freespin_begin", &ZedurezevGame::RenderFreeSpinBegin);
    on("free_respin", &ZedurezevGame::RenderFreeSpinBegin);
    on("freespin_end", &ZedurezevGame::RenderFreeSpinEnd);
    on("red_packet", &ZedurezevGame::RenderRedPacket);
    slots->Shown().Values().Subscribe([this](const Board& board) { ShowCollected(board); }).EndWith(*this);
  }

  void ShowCollected(const Board& board) {
    // One group is the normal game, and 0 is the board before the first layout. Free spins have
    // two or more.
    const bool isFree = board.groups > 1;
    // At most one title is lit: with two wild columns it is titles[2].
    for (int i = 0; i < std::ssize(titles); ++i) titles[i]->SetActive(isFree && i == board.wildColumns);
    isFree ? redPacketCount->Show(_record->GetInteger("red_envelopes")) : redPacketCount->Hide();
  }

  Task<> RegroupAsync() {
    // False means that the board is as it was, and then there is no banner.
    if (!slots->GroupLayout()) co_return;
    // The two groups of the opening and the return to one get no banner; three or four do.
    if (slots->Shown().Current().groups > 2) co_await _bonusShow.Show();
  }

  Task<> RenderRedPacket(Json event) {
    for (core::IntVector2 each : core::ToIntVector2List(event["positions"])) {
      // A position without a symbol shows no effect, but its envelope is still counted.
      if (legacy::Symbol* symbol = slots->GetSymbol(each.x, each.y)) symbol->RenderEffect("collect");
      co_await redPacketCount->AddOneRedPacket();
    }
    // The board of the last free game stays until its win has been shown.
    if (_record->GetInteger("freespins") > 0) co_await RegroupAsync();
  }

  Task<> RenderFreeSpinBegin(Json event) {
    // Free spins with fewer scatters than are needed must have come in another way, and have a
    // banner of their own.
    const bool isLucky = event["scatters"].Size() < legacy::neededScatters;
    co_await Seconds(0.5);
    co_await (isLucky ? _luckyShow : _bonusShow).Show();
    co_await _commonView->RenderFreeSpinBegin(event);
    // Comes last, so that the reels regroup only after the announcements.
    co_await RegroupAsync();
  }

  Task<> RenderFreeSpinEnd(Json event) {
    co_await _commonView->RenderFreeSpinEnd(event);
    co_await Seconds(2);
    // With no free spins left in the record, this brings back the single group, which
    // RenderRedPacket has put off.
    co_await RegroupAsync();
  }

  Ref<ZedurezevSlots> slots;
  Ref<RedPacketCount> redPacketCount;
  legacy::Objects titles;  // what comes next, by the wild columns that there are
  legacy::CountingPanel _bonusShow, _luckyShow;
  Injected<legacy::GameSessionRecord> _record;
  Injected<slots::ICommonView> _commonView;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(ZedurezevGame, (Component), (), (),
                       (slots, redPacketCount, titles, _bonusShow, _luckyShow, _record, _commonView, _events))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<ZedurezevSlots>();
  types.Add<RedPacketCount>();
  types.Add<ZedurezevGame>();
}

}  // namespace tidewheel::thousand_kites
