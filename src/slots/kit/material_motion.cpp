/*
 * Works out values over the game's time and writes them to materials. MaterialMotion copies its
 * layers into groups that share a target, so a change to mLayers reaches Update only through
 * UpdateMapping. In each frame a group is evaluated as one and written once. ShiftUV moves texture
 * coordinates a single time, while UVRunner adds to its offset frame by frame.
 */
#include "slots/kit/material_motion.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/props/material_values.h"
#include "engine/task/loop.h"
#include "engine/ui/graphics/mesh_graphic.h"
#include "engine/ui/graphics/raw_image.h"

namespace tidewheel::legacy {
namespace {

auto TargetOf(const MotionLayer& layer) {
  return std::tie(layer.mMaterialID, layer.mMotionProperty, layer.mShaderProperty, layer.mTextureMotionType);
}

void ApplyLayers(const std::vector<MotionLayer>& group, Material& material, double time) {
  const MotionLayer& first = group.front();
  if (first.mMotionProperty == MotionPropertyType::Color) {
    Color mixed;
    float count = 0;
    // A running mean: the first weight is 1, which drops the blank start, then come 1/2, 1/3 and
    // so on. Reds of 0, 0.5 and 1 give 0, 0.25 and at last 0.5.
    for (const MotionLayer& each : group) mixed = Lerp(mixed, each.EvaluateColor(time), 1 / ++count);
    return material.Set(first.mShaderProperty, mixed);
  }
  if (first.mMotionProperty == MotionPropertyType::Vector) return;
  Vector2 sum;
  for (const MotionLayer& each : group) sum = sum + each.EvaluateVector2(time);
  if (first.mMotionProperty != MotionPropertyType::TexEnv) {
    material.Set(first.mShaderProperty, sum.x);
  } else if (first.mTextureMotionType == TextureMotionType::scale) {
    SetTextureScale(material, first.mShaderProperty, sum);
  } else {
    // Whole tiles are dropped: 2.25 becomes 0.25. A scale must not go this way, since 1 would turn
    // into 0.
    SetTextureOffset(material, first.mShaderProperty, {std::fmod(sum.x, 1.f), std::fmod(sum.y, 1.f)});
  }
}

// A value that the material lacks is told of once, not in every frame.
void WriteOrSwitchOff(Component& writer, const std::function<void()>& write) {
  try {
    write();
  } catch (const std::invalid_argument&) {
    // Off before the rethrow, or the next frame would fail again.
    writer.SetOn(false);
    throw;
  }
}

}  // namespace

float MotionLayer::EvaluateFloat(double time) const {
  return mAnimCurveX.At(static_cast<float>(mSpeed * time));
}

Vector2 MotionLayer::EvaluateVector2(double time) const {
  return {EvaluateFloat(time), mAnimCurveY.At(static_cast<float>(mSpeed * time))};
}

Color MotionLayer::EvaluateColor(double time) const {
  // Without this, size() - 1 would wrap round.
  if (mGradient.empty()) return {};
  size_t last = mGradient.size() - 1;
  // Three colours at 0.75 give 1.5, halfway from the second to the third. A negative speed stays
  // at the first.
  double at = std::max(std::fmod(mSpeed * time, 1), 0.0) * static_cast<double>(last);
  auto from = static_cast<size_t>(at);
  return Lerp(mGradient[from], mGradient[std::min(from + 1, last)], static_cast<float>(at - std::floor(at)));
}

void MaterialMotion::Started() {
  if (GetObject().Get<MaterialMotion>() == this) return UpdateMapping();
  LogWarning("MaterialMotion", "MaterialMotion script already added to gameobject: {}", GetObject().Name());
  GetObject().Remove(*this);
}

void MaterialMotion::AddLayer(MotionLayer layer) {
  mLayers.push_back(std::move(layer));
  UpdateMapping();
}

void MaterialMotion::RemoveLayer(size_t index) {
  if (index < mLayers.size()) mLayers.erase(mLayers.begin() + static_cast<ptrdiff_t>(index));
  UpdateMapping();
}

void MaterialMotion::UpdateMapping() {
  _groups.clear();
  for (const MotionLayer& layer : mLayers) {
    // A group is made together with its first layer, so front() exists in each and names the
    // target of them all.
    auto group =
        std::ranges::find_if(_groups, [&](auto& each) { return TargetOf(each.front()) == TargetOf(layer); });
    (group == _groups.end() ? _groups.emplace_back() : *group).push_back(layer);
  }
}

void MaterialMotion::Update() {
  std::vector<Graphic*> graphics = GetObject().GetAll<Graphic>();
  if (graphics.empty()) return;
  WriteOrSwitchOff(*this, [&] {
    for (const auto& group : _groups) {
      // An ID past the ends takes the nearest graphic: with three of them, 7 becomes 2. The check
      // for none keeps the upper bound from falling below 0.
      int index = std::clamp(group.front().mMaterialID, 0, static_cast<int>(graphics.size()) - 1);
      if (Material* material = Writable(graphics[index]->GetMaterial()))
        ApplyLayers(group, *material, Time::Now());
    }
  });
}

void ShiftUV::Created() {
  // Drawn once, so that a mesh and a picture on one object shift alike.
  Vector2 shift{random_U ? Random::Float(0, 1) : U_Offset, random_V ? Random::Float(0, 1) : V_Offset};
  if (auto* mesh = GetObject().Get<MeshGraphic>()) {
    for (Vertex& each : mesh->Corners()) each.uv = each.uv + shift;
  }
  if (auto* picture = GetObject().Get<RawImage>()) {
    Rect area = picture->GetArea();
    picture->SetArea({area.x + shift.x, area.y + shift.y, area.width, area.height});
  }
}

void UVRunner::Update() {
  // Scaled by the frame's time, so the pace doesn't hang on the frame rate.
  offset = offset + Direction * (speed * static_cast<float>(Time::Delta()));
  if (Material)
    WriteOrSwitchOff(*this, [this] { SetTextureOffset(*Writable(Material), TextureName, offset); });
}

}  // namespace tidewheel::legacy
