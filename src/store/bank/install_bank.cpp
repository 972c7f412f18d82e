/*
 * Binds the bank's services to the game's container and registers its component types, so that
 * scenes and injected fields can use them.
 */
#include "store/bank/install_bank.h"

#include "engine/object/type_of.h"
#include "store/bank/bank_window.h"
#include "store/bank/bet_type_renderer_changer.h"
#include "store/bank/blast_machine.h"
#include "store/bank/box_chip.h"
#include "store/bank/box_info_window_entrance.h"

namespace tidewheel::store {

void InstallBank(Container& game) {
  game.Bind<BankServiceV1>();
  // Its Initialize is what connects the balance to the blast window; nothing in the bank's own
  // windows calls it.
  game.Bind<BlastMachineRenderer>();
  game.Bind<BoxChipManager>();
}

void AddBankTypes(Types& types) {
  types.Add<BankBoxs, BankWindowV1, BetTypeRendererChanger, BlastMachineV1, Box, BoxChipWindow,
            BoxInfoWindowEntrance, SkipButton>();
}

}  // namespace tidewheel::store
