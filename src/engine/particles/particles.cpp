/*
 * Emits particles in timed rounds and draws them from their age alone. Begin sets the start of a
 * round; Update advances the clock, drops those whose life is over and lets EmitUntil make those
 * that are due. Emit settles every random choice at birth, so Draw can work out place, size,
 * rotation and fading without changing a particle. The clock stands still while nothing is emitted
 * or flying.
 */
#include "engine/particles/particles.h"

#include <numbers>

#include "engine/object/type_of.h"
#include "engine/task/loop.h"
#include "engine/ui/graphics/brush.h"

namespace tidewheel {
namespace {

constexpr float fullTurn = 2 * std::numbers::pi_v<float>;
// Keeps the loop in Update moving forward: a looping emitter with a duration of 0 would never get
// past the present moment.
constexpr float shortestRound = 0.01f;  // in seconds
constexpr float swayRate = 2.5f;        // radians a second

Vector2 Towards(float radians) { return {std::cos(radians), std::sin(radians)}; }

// From 0 to 1 within this part of a life.
float Risen(float passed, float part) { return passed < part ? passed / part : 1; }

}  // namespace

void Field<ParticleRange>::Read(ParticleRange& field, const Json& value, FieldReader& reader) {
  Vector2 pair;
  if (value.IsArray()) {
    ReadField(pair, value, reader);
  } else {
    ReadField(pair.x, value, reader);
    pair.y = pair.x;
  }
  field = {pair.x, pair.y};
}

void Particles::Play() {
  for (Particles* each : GetObject().GetAllInChildren<Particles>()) each->Begin();
}

void Particles::Stop() {
  for (Particles* each : GetObject().GetAllInChildren<Particles>()) each->_isEmitting = false;
}

void Particles::Clear() {
  // Emitting goes on if it was running; only Stop ends that.
  for (Particles* each : GetObject().GetAllInChildren<Particles>()) each->_flying.clear();
}

void Particles::SetStartSize(ParticleRange value) {
  startSize = value;
  // Emit multiplies the size by the axes, so those of an earlier SetStartSizeByAxis must not
  // remain.
  axes = {1, 1, 1};
}

void Particles::SetStartSizeByAxis(Vector3 value) {
  startSize = {1};
  axes = value;
}

void Particles::Enabled() {
  if (playsWhenShown) Begin();
}

void Particles::Disabled() {
  _isEmitting = false;
  _flying.clear();
}

void Particles::Begin() {
  if (_isEmitting || !IsRunning()) return;
  _isEmitting = true;
  // The generator starts from the same seed in each emitter, so the object's id is mixed in to
  // keep their patterns apart.
  _luck.seed(_luck() + static_cast<unsigned>(GetObject().Id()));
  // A warm round begins one longest life ago, as nothing older could still be flying. The next
  // Update then emits all of that stretch at once.
  _roundBegan = warm && loops ? _time - life.most : _time;
  _emitted = -1;
}

void Particles::Update() {
  if (!_isEmitting && _flying.empty()) return;
  _time += Time::Delta();
  // Done before emitting, so that the places of the dead count as free under `most`.
  std::erase_if(_flying, [this](const Particle& each) { return each.born + each.life <= _time; });
  // One frame can span several rounds: with a duration of 0.1 and a frame of 0.25 seconds, two end
  // and a third begins.
  while (_isEmitting) {
    double end = _roundBegan + std::max(duration, shortestRound);
    EmitUntil(std::min(end, _time));
    if (end > _time) break;
    _isEmitting = loops;
    _roundBegan = end;
    _emitted = -1;
  }
}

// Each is born at its own moment, so a slow frame leaves no gap and makes no clump.
void Particles::EmitUntil(double time) {
  if (_emitted < 0) {
    for (int i = 0; i < burst; ++i) Emit(_roundBegan);
    _emitted = 0;
  }
  // Each moment is computed from the count, so rounding doesn't add up. The end is left out: in a
  // round of 1 second from 0, a rate of 10 gives births from 0 to 0.9, and the one at 1 belongs to
  // the next round.
  for (; rate > 0 && _roundBegan + double(_emitted) / rate < time; ++_emitted)
    Emit(_roundBegan + double(_emitted) / rate);
}

float Particles::Pick(ParticleRange range) {
  return Lerp(range.least, range.most, static_cast<float>(_luck()) / static_cast<float>(_luck.max()));
}

void Particles::Emit(double time) {
  float span = Pick(life);
  // When catching up, some would already be over by now and are passed over.
  if (time + span <= _time || std::ssize(_flying) >= most) return;
  Rect box = GetObject().HasBox() ? GetObject().LocalRect() : Rect();
  Vector2 off =
      shape == ParticleShape::Box ? Vector2{Pick({-1, 1}), Pick({-1, 1})} : Towards(Pick({0, fullTurn}));
  // The root spreads them evenly over the area: a quarter of them fall within half the radius,
  // which holds a quarter of the disc.
  if (shape == ParticleShape::Disc) off = off * std::sqrt(Pick({0, 1}));
  float heading = outward ? std::atan2(off.y, off.x) : Pick(direction) * fullTurn / 360;
  _flying.push_back({.born = time,
                     .life = span,
                     .source = staysBehind ? GetObject().Position() : Vector3(),
                     .from = box.Center() + off * Vector2{box.width / 2, box.height / 2},
                     .speed = Towards(heading) * Pick(startSpeed),
                     .size = axes * Pick(startSize),
                     .turn = Pick(startTurn),
                     .spin = Pick(spin),
                     .tumble = Pick(tumble),
                     .phase = Pick({0, fullTurn}),
                     .color = startColors.empty() ? Color() : startColors[_luck() % startColors.size()]});
}

Vector2 Particles::PlaceOf(const Particle& particle, float age) const {
  // The drag slows the speed exponentially, and this is the time that counts for the distance: at
  // a drag and an age of 1, about 0.63 for the speed and 0.37 for gravity, against 1 and 0.5
  // without drag. No drag has its own case because it would divide by zero.
  float coasted = drag > 0 ? (1 - std::exp(-drag * age)) / drag : age;
  float fallen = drag > 0 ? (age - coasted) / drag : age * age / 2;
  Vector2 place = particle.from + particle.speed * coasted + gravity * fallen;
  // Subtracting the sine at birth makes the sway start from the place of birth, whatever the
  // phase.
  if (sway != 0) place.x += sway * (std::sin(particle.phase + age * swayRate) - std::sin(particle.phase));
  return place;
}

void Particles::Draw(Brush& brush) {
  if (_flying.empty()) return;
  SimpleShape(brush.Quads(), sprite, {-0.5f, -0.5f, 1, 1});
  const Quad picture = brush.Quads()[0];
  Matrix toLocal = staysBehind ? GetObject().ToWorld().Inverse() : Matrix();
  // Shared by all emitters and emptied for each, which keeps its memory; their draws must
  // therefore come one after another.
  static std::vector<Vertex> corners;
  corners.clear();
  for (const Particle& each : _flying) {
    float age = static_cast<float>(_time - each.born), passed = age / each.life;
    Vector2 place = PlaceOf(each, age);
    // The birthplace is seen from where the emitter is now: if it has moved 100 to the right, the
    // particle appears 100 further left.
    if (staysBehind) place = place + toLocal.Point(each.source).XY();
    // Without tumbling the particle faces the player; otherwise its phase keeps it out of step
    // with the others.
    float tumbled = each.tumble == 0 ? 0 : each.phase + each.tumble * age * fullTurn / 360;
    // Both fades multiply the alpha. With a fadeOut of 0.3, a particle at 0.85 of its life has
    // 0.15 / 0.3, or half, left.
    AddParticle(
        corners, mesh, picture,
        {.place = place,
         .size = each.size * Lerp(1, endSize, passed),
         .turn = Towards((each.turn + each.spin * age) * fullTurn / 360),
         .tumble = Towards(tumbled),
         .color = each.color.WithAlpha(each.color.a * Risen(passed, fadeIn) * Risen(1 - passed, fadeOut))});
  }
  // What tumbles is no measure of how sharp the picture has to be.
  if (sprite && sprite.texture->IsScalable()) sprite.texture->WillShow(1);
  brush.Draw(corners, color, sprite.texture.get());
}

void AddParticleTypes(Types& types) { types.Add<Particles>(); }

}  // namespace tidewheel
