#pragma once

#include "engine/ui/graphics/text.h"
#include "shell/resources/game_object_factory.h"

// Short messages that all titles have. Each closes itself; who shows one awaits that.
namespace tidewheel::slots {

// Shows the messages of one kind, on the template that the title has for them.
template <class T>
class AddressableFactory : public Scoped {
 public:
  AddressableFactory(shell::GameObjectFactory& objects, const std::string& name)
      : _objects(objects), _name(name) {}

 protected:
  Task<> ShowTaskAsync(std::function<void(T&)> prepare) {
    return _objects.ShowTaskAsync<T>(_name, std::move(prepare));
  }

 private:
  shell::GameObjectFactory& _objects;
  std::string _name;
};

template <class Factory>
void BindFactory(Container& container, std::string name) {
  container.Bind<Factory>();
  container.BindValue(std::move(name)).template For<Factory>();
}

// So many free spins have been won.
class FreeSpinBeginCommonUI : public Component {
 public:
  static constexpr const char* nameInLog = "free spin begin common ui";

  class Factory : public AddressableFactory<FreeSpinBeginCommonUI> {
   public:
    using AddressableFactory::AddressableFactory;
    Task<> Create(std::string times);
  };

 private:
  Ref<Text> _freeSpinTimes;
  float _interval = 4;  // seconds that it stays

  BOOST_DESCRIBE_CLASS(FreeSpinBeginCommonUI, (Component), (), (), (_freeSpinTimes, _interval))
};

// A bonus game begins.
class BonusGameCommonUI : public Component {
 public:
  static constexpr const char* nameInLog = "bonus game common ui";

  class Factory : public AddressableFactory<BonusGameCommonUI> {
   public:
    using AddressableFactory::AddressableFactory;
    Task<> Create();
  };

 private:
  float _interval = 4;  // seconds that it stays, after the first half

  BOOST_DESCRIBE_CLASS(BonusGameCommonUI, (Component), (), (), (_interval))
};

// What free spins or a bonus game have brought, counted up.
class FreeSpinOrBonusGameEndCommonUI : public Component {
 public:
  static constexpr const char* nameInLog = "free spin bonus game end common ui";

  class Factory : public AddressableFactory<FreeSpinOrBonusGameEndCommonUI> {
   public:
    using AddressableFactory::AddressableFactory;
    // It stays so many seconds from when the counting begins.
    Task<> Create(int64_t amount, double runningDuration = 2, double interval = 3);
  };

 private:
  Ref<Text> _totalWinTxt;
  std::vector<Ref<Object>> _joy;  // not shown when they have brought nothing

  BOOST_DESCRIBE_CLASS(FreeSpinOrBonusGameEndCommonUI, (Component), (), (), (_totalWinTxt, _joy))
};

}  // namespace tidewheel::slots
