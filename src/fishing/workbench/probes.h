#pragma once

#include "engine/object/object.h"
#include "fishing/base/persistent_data.h"

namespace tidewheel::fishing {

// Counts a kept number up; the next start shows how far that had got.
class Test_WriteDataToDisk : public Component {
 private:
  void Started() override { _readAtStart = _counter.Val(); }
  void Panel() override;
  Task<> WriteAsync();

  PersistentData<int> _counter{"DataWriteToDisk"};
  float _interval = 0.1f;
  int _readAtStart = 0, _startFrom = 0;

  BOOST_DESCRIBE_CLASS(Test_WriteDataToDisk, (Component), (), (), ())
};

// Logs how many objects there are, and how many components of each type.
class Test_MemoryLeak : public Component {
 public:
  void OutputAllObjectInfo();

 private:
  void Panel() override;

  bool OutputNum_Material = false;  // and who has a material

  BOOST_DESCRIBE_CLASS(Test_MemoryLeak, (Component), (OutputAllObjectInfo), (), (OutputNum_Material))
};

// Each click begins a chain of tasks, of which each starts the next and ends.
class Test_CoroutineCallStackDepth : public Component {
 private:
  void Panel() override;
  void Call();
  Task<> CallAsync();

  BOOST_DESCRIBE_CLASS(Test_CoroutineCallStackDepth, (Component), (), (), ())
};

class Test_CreateDestroyObject : public Component {
 private:
  void Panel() override;

  Ref<Object> Prefab_testObj;
  std::vector<Ref<Object>> _copies;

  BOOST_DESCRIBE_CLASS(Test_CreateDestroyObject, (Component), (), (), (Prefab_testObj))
};

// A grid of copies that all tremble.
class Test_CullPerformence : public Component {
 private:
  void Started() override;
  void Update() override;

  Ref<Object> prefab, TsTopLeft, TsRightBottom;
  float ascept = 1.6f;  // its width to its height
  int NumToInstance = 1000;
  std::vector<std::pair<Ref<Object>, Vector3>> _copies;

  BOOST_DESCRIBE_CLASS(Test_CullPerformence, (Component), (), (),
                       (prefab, TsTopLeft, TsRightBottom, ascept, NumToInstance))
};

// Of two handlers, the answer of the last counts.
class Test_DelegateInvokeTimes : public Component {
 private:
  void Panel() override;

  BOOST_DESCRIBE_CLASS(Test_DelegateInvokeTimes, (Component), (), (), ())
};

class Test_InstancePerform : public Component {
 private:
  void Started() override;

  Ref<Object> ObjToInst;

  BOOST_DESCRIBE_CLASS(Test_InstancePerform, (Component), (), (), (ObjToInst))
};

class Test_OutputEula : public Component {
 private:
  void Panel() override;

  BOOST_DESCRIBE_CLASS(Test_OutputEula, (Component), (), (), ())
};

// Beside a camera.
class Test_Resolution_CameraAspect : public Component {
 private:
  void Started() override;

  BOOST_DESCRIBE_CLASS(Test_Resolution_CameraAspect, (Component), (), (), ())
};

class Test_setActive : public Component {
 private:
  void Started() override { GetObject().SetActive(false); }

  BOOST_DESCRIBE_CLASS(Test_setActive, (Component), (), (), ())
};

// Beside a cabinet::IMachineRestart.
class Test_reboot : public Component {
 private:
  void Panel() override;

  BOOST_DESCRIBE_CLASS(Test_reboot, (Component), (), (), ())
};

// Calls a phone's payment wrapper. No phone is here, so the calls are logged.
class test_invokeNative : public Component {
 private:
  void Started() override;
  void Panel() override;

  BOOST_DESCRIBE_CLASS(test_invokeNative, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
