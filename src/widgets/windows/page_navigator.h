#pragma once

#include "engine/json/json.h"
#include "engine/stream/property.h"

namespace tidewheel::widgets {

// One of the pages that a window shows in turn.
class IPage {
 public:
  virtual ~IPage() = default;
  virtual std::string Name() const = 0;
  // The arguments are a list, or none.
  virtual void Open(const Json& arguments) = 0;
  virtual void Close() = 0;
};

// The way that the player takes through the pages of a window, and back. Of these one is open at a time.
//
//   for (auto* page : window.GetAllInChildren<ClubPage>(true)) container.BindInstance(*page).As<IPage>();
//   container.Bind<PageNavigator>();
class PageNavigator : public Scoped {
 public:
  // Of several with one name the first counts.
  explicit PageNavigator(std::vector<IPage*> pages) : _pages(pages.begin(), pages.end()) {}

  // How long the way is.
  const ReadOnlyProperty<int>& StackedPagesCount() const { return _count; }

  // Goes on to a page, or back to it if it is on the way. A name that no page has changes nothing.
  void Open(std::string_view name, const Json& arguments = {});
  // To the page before, which gets no arguments. From the first there is no way back.
  void Back();
  // Forgets the way. The page that is open stays so until the next one opens.
  void Reset();

 private:
  // The way ends there now.
  void Show(const Json& arguments);

  std::vector<Ref<IPage>> _pages, _stackedPages;
  Ref<IPage> _currentPage;
  Property<int> _count;
};

}  // namespace tidewheel::widgets
