#pragma once

#include "cabinet/service/log_panel.h"

namespace tidewheel::cabinet {

// A row of tabs, one for each child of its object, of which one is shown. Their names are terms.
class ServicePages : public Component {
 private:
  void Panel() override;

  BOOST_DESCRIBE_CLASS(ServicePages, (Component), (), (), ())
};

// The switches of a load test. They keep their state and are wired to no board.
class Tester_DatasOverload : public Component {
 private:
  void Panel() override;

  DataBack _dataBack;
  bool _flashes = false;

  BOOST_DESCRIBE_CLASS(Tester_DatasOverload, (Component), (), (), ())
};

}  // namespace tidewheel::cabinet
