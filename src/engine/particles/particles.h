#pragma once

#include <random>

#include "engine/particles/particle_mesh.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/sorted.h"

namespace tidewheel {

// One number, or a pair between which each particle draws its own: 3 or [3, 5].
struct ParticleRange {
  float least = 0, most = least;

  bool IsConstant() const { return least == most; }
  friend bool operator==(const ParticleRange&, const ParticleRange&) = default;
};

template <>
struct Field<ParticleRange> {
  static void Read(ParticleRange& field, const Json& value, FieldReader& reader);
  static void Copy(ParticleRange& to, const ParticleRange& from, const CopyMap&) { to = from; }
};

// Where particles begin: anywhere in the emitter's box or ellipse, or on the edge of that ellipse.
enum class ParticleShape { Box, Disc, Ring };
BOOST_DESCRIBE_ENUM(ParticleShape, Box, Disc, Ring)

// Throws out many small pictures. Its object's box is where they begin; without one, a point. Lengths are in
// the object's own units, and angles are degrees against the clock, with 0 to the right. On a canvas they are
// drawn at their place in the tree, unless they have a layer or an order. Hidden, it loses them all.
//
// A particle's whole flight follows from how it began, so frames that aren't drawn cost next to nothing. It
// has its own luck, and takes none of the game's.
class Particles : public Graphic, public Sorted {
 public:
  Particles() { takesPointer = false; }

  // These also reach the emitters below it. Play begins a round unless one is running; after Stop, those that
  // fly live out their time; Clear takes them away.
  void Play();
  void Stop();
  void Clear();

  bool IsEmitting() const { return _isEmitting; }
  size_t Count() const { return _flying.size(); }
  // Of one round of emitting, in seconds.
  float GetDuration() const { return duration; }

  // For those that begin from now on. The graphic's own colour tints all at once.
  void SetStartColor(Color value) { startColors = {value}; }
  void SetStartSpeed(ParticleRange value) { startSpeed = value; }
  ParticleRange GetStartSize() const { return startSize; }
  void SetStartSize(ParticleRange value);
  void SetStartSizeByAxis(Vector3 value);

  void SetSprite(const Sprite& value) { sprite = value; }
  void SetMesh(ParticleMesh value) { mesh = value; }

  const Sorted* GetSorted() const override { return order != 0 || layer != "Default" ? this : nullptr; }
  void Draw(Brush& brush) override;

 private:
  struct Particle {
    double born;
    float life;
    Vector3 source;  // the emitter's place in the world then
    Vector2 from, speed;
    Vector3 size;
    float turn, spin, tumble, phase;
    Color color;
  };

  void Enabled() override;
  void Disabled() override;
  void Update() override;
  void Begin();
  void EmitUntil(double time);
  void Emit(double time);
  float Pick(ParticleRange range);
  Vector2 PlaceOf(const Particle& particle, float age) const;

  Sprite sprite;
  ParticleMesh mesh = ParticleMesh::Flat;

  bool playsWhenShown = true;
  float duration = 1;
  bool loops = false;
  bool warm = false;  // it begins as if it had been running for long
  int burst = 0;      // at the beginning of each round
  float rate = 0;     // a second
  int most = 300;     // at a time

  ParticleShape shape = ParticleShape::Box;
  ParticleRange direction{0, 360};
  bool outward = false;  // away from the middle, in place of a direction
  ParticleRange life{1}, startSpeed, startSize{20}, startTurn;
  Vector3 axes{1, 1, 1};           // times the size
  std::vector<Color> startColors;  // each takes one of them

  Vector2 gravity;
  float drag = 0;                    // at 1, a second leaves about a third of its speed
  float sway = 0;                    // to the left and right
  ParticleRange spin, tumble;        // degrees a second: in the plane, and head over heels
  float endSize = 1;                 // times that at the start
  float fadeIn = 0, fadeOut = 0.3f;  // parts of its life
  bool staysBehind = false;          // when the emitter moves on

  std::vector<Particle> _flying;
  std::minstd_rand _luck;
  double _time = 0, _roundBegan = 0;
  int64_t _emitted = -1;  // by the rate in this round; below 0 before its burst
  bool _isEmitting = false;

  BOOST_DESCRIBE_CLASS(Particles, (Graphic, Sorted), (Play, Stop, Clear, SetStartColor, SetSprite), (),
                       (sprite, mesh, playsWhenShown, duration, loops, warm, burst, rate, most, shape,
                        direction, outward, life, startSpeed, startSize, startTurn, axes, startColors,
                        gravity, drag, sway, spin, tumble, endSize, fadeIn, fadeOut, staysBehind))
};

class Types;
void AddParticleTypes(Types& types);

}  // namespace tidewheel
