#include "store/bank/install_bank.h"

#include "engine/object/type_of.h"
#include "store/bank/bank_entrance.h"
#include "store/bank/bet_type_renderer_changer.h"
#include "store/bank/blast_machine.h"
#include "store/bank/box_chip.h"

namespace tidewheel::store {

void InstallBank(Container& game) {
  game.Bind<BankServiceV1>();
  game.Bind<BlastMachineRenderer>();
  game.Bind<BoxChipManager>();
  shell::BindFactory<BankWindowV1::Factory>(game, "store/bank/window");
  shell::BindFactory<BlastMachineV1::Factory>(game, "store/bank/blast_machine");
  shell::BindFactory<BoxChipWindow::Factory>(game, "store/bank/exchange");
}

void AddBankTypes(Types& types) {
  types.Add<BankBoxs, BankEntrance1, BankWindowV1, BetTypeRendererChanger, BlastMachineV1, Box, BoxChipWindow,
            BoxInfoWindowEntrance, SkipButton>();
}

}  // namespace tidewheel::store
