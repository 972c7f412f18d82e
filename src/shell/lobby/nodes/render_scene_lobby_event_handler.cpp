/*
 * Takes one server event apart into the games and the nodes, and puts each into its own data
 * source.
 */
#include "shell/lobby/nodes/render_scene_lobby_event_handler.h"

namespace tidewheel::shell {
namespace {

struct LobbyData {
  LobbyNodeDataSource::NodeList nodes;
  GameInfoDataSource::Games games;
};
BOOST_DESCRIBE_STRUCT(LobbyData, (), (nodes, games))

}  // namespace

RenderSceneLobbyEventHandler::RenderSceneLobbyEventHandler(net::EventHandleMethodMap& events,
                                                           GameInfoDataSource& games,
                                                           LobbyNodeDataSource& nodes) {
  events.Register("render_scene_lobby", {*this, [this, &games, &nodes](const LobbyData& data) {
                                           // Where Take gives false, the event is dropped whole:
                                           // neither source is touched, so the nodes don't get
                                           // ahead of the games that they refer to.
                                           if (!_told.Take()) return;
                                           games.Set(data.games);  // first: a lobby that shows looks them up
                                           nodes.SetNodes(data.nodes);
                                         }});
}

}  // namespace tidewheel::shell
