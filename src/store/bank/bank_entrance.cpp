/*
 * Opens the bank window or a box info window on a click. For the latter it also decides whether
 * the bank button inside is visible.
 */
#include "store/bank/bank_entrance.h"

namespace tidewheel::store {

void BankEntrance1::Started() {
  button->Clicked().Subscribe([this] { _banks->CreateTaskAsync().Forget(); }).EndWith(*this);
}

void BoxInfoWindowEntrance::Started() {
  button->Clicked().Subscribe([this] { return OpenAsync(); }).EndWith(*this);
}

Task<> BoxInfoWindowEntrance::OpenAsync() {
  Ref<Object> opened = co_await _objects->CreateTaskAsync(window, status);
  // Null when no window was created or it holds no such button; then nothing is switched.
  auto* entrance = opened ? opened->GetInChildren<BankEntrance1>(true) : nullptr;
  if (entrance) entrance->GetObject().SetActive(showEnterBankBtn);
}

}  // namespace tidewheel::store
