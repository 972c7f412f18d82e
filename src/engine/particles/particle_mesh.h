#pragma once

#include <boost/describe/enum.hpp>
#include <vector>

#include "engine/draw/shapes.h"
#include "engine/draw/vertex.h"

namespace tidewheel {

// What a particle is: a flat picture; a disc with a rim, which bears the picture on both sides; or a cut
// stone in the picture's colours. At a size of 1, a stone is half as wide as the others, which are 1 wide.
enum class ParticleMesh { Flat, Coin, Gem };
BOOST_DESCRIBE_ENUM(ParticleMesh, Flat, Coin, Gem)

struct ParticlePose {
  Vector2 place;
  Vector3 size;
  Vector2 turn, tumble;  // cosine and sine: about z, and before that about its own y
  Color color;
};

// Adds the faces that can be seen, by four corners each. The picture is a quad of size 1 around the origin.
void AddParticle(std::vector<Vertex>& corners, ParticleMesh mesh, const Quad& picture,
                 const ParticlePose& pose);

}  // namespace tidewheel
