#pragma once

#include <algorithm>
#include <tuple>
#include <vector>

#include "engine/stream/stream.h"

namespace tidewheel {

// The values of all, as they come. Completes when all have.
template <class T>
Stream<T> Merge(std::vector<Stream<T>> sources) {
  return Stream<T>([sources = std::move(sources)](const Sink<T>& out) {
    auto left = std::make_shared<size_t>(sources.size());
    for (auto& source : sources) {
      out.Follow(
          source, [out](const T& value) { out.Send(value); },
          [out, left] {
            if (--*left == 0) out.Complete();
          });
    }
    if (sources.empty()) out.Complete();
  });
}
template <class T, class... More>
Stream<T> Merge(const Stream<T>& first, const More&... more) {
  return Merge(std::vector<Stream<T>>{first, more...});
}

// The latest values of all sources together, each time when one of them sends, be it the same as before.
// Silent until all have sent; one that has completed keeps its last value. Completes when all have.
template <class... T>
Stream<std::tuple<T...>> CombineLatest(const Stream<T>&... sources) {
  using All = std::tuple<T...>;
  return Stream<All>([sources = std::tuple(Stream<T>(sources)...)](const Sink<All>& out) {
    struct State {
      std::tuple<std::optional<T>...> latest;
      size_t left = sizeof...(T);
    };
    auto state = std::make_shared<State>();
    auto follow = [&]<class U>(const Stream<U>& source, std::optional<U>& latest) {
      out.Follow(
          source,
          [out, state, &latest](const U& value) {
            latest = value;
            std::apply(
                [&](auto&... each) {
                  if ((each && ...)) out.Send(All(*each...));
                },
                state->latest);
          },
          [out, state, &latest] {
            if (--state->left == 0 || !latest) out.Complete();
          });
    };
    [&]<size_t... I>(std::index_sequence<I...>) {
      (follow(std::get<I>(sources), std::get<I>(state->latest)), ...);
    }(std::index_sequence_for<T...>());
  });
}

// The same of a list of sources. Of none, it completes at once.
template <class T>
Stream<std::vector<T>> CombineLatest(std::vector<Stream<T>> sources) {
  return Stream<std::vector<T>>([sources = std::move(sources)](const Sink<std::vector<T>>& out) {
    struct State {
      std::vector<std::optional<T>> latest;
      size_t left;
    };
    auto state =
        std::make_shared<State>(State{std::vector<std::optional<T>>(sources.size()), sources.size()});
    for (size_t i = 0; i < sources.size(); ++i) {
      out.Follow(
          sources[i],
          [out, state, i](const T& value) {
            state->latest[i] = value;
            std::vector<T> all;
            for (auto& each : state->latest) {
              if (!each) return;
              all.push_back(*each);
            }
            out.Send(all);
          },
          [out, state, i] {
            if (--state->left == 0 || !state->latest[i]) out.Complete();
          });
    }
    if (sources.empty()) out.Complete();
  });
}

}  // namespace tidewheel
