/*
 * Keeps one text in the desktop's keyring through libsecret, and turns its asynchronous calls into
 * blocking ones with a time limit. Each call gets a Question, which supplies the cancel handle and
 * callback, runs a main context of its own in Await until the answer is there, and then holds the
 * error for HasFailed. Hurry sets a flag that the clock of a running Question sees at its next
 * tick.
 */
#include "engine/platform/keyring.h"

#include <libsecret/secret.h>

#include <atomic>

#include "engine/base/log.h"

namespace tidewheel {
namespace {

constexpr int longestQuestion = 20;  // seconds

// One call of the library, given up when it takes too long.
class Question {
 public:
  // The context becomes the thread's default before the library is called, so that the callback
  // arrives there and not in the main loop of the program. Push and pop belong to one thread, so a
  // Question must stay on it.
  explicit Question(const std::atomic<bool>& isHurried) : _isHurried(isHurried) {
    g_main_context_push_thread_default(_context);
    GSource* clock = g_timeout_source_new(1000);
    g_source_set_callback(clock, &CountSecond, this, nullptr);
    g_source_attach(clock, _context);
    g_source_unref(clock);
  }
  Question(const Question&) = delete;
  ~Question() {
    g_clear_object(&_answer);
    g_clear_error(&error);
    g_object_unref(cancel);
    g_main_context_pop_thread_default(_context);
    g_main_context_unref(_context);
  }

  // What the call takes as its callback, with this as the data.
  static void Take(GObject*, GAsyncResult* answer, gpointer question) {
    // The answer is only lent for the time of the callback, so it takes a reference.
    static_cast<Question*>(question)->_answer = G_ASYNC_RESULT(g_object_ref(answer));
  }
  GAsyncResult* Await() {
    while (!_answer) g_main_context_iteration(_context, TRUE);
    return _answer;
  }
  // Has a meaning only after the finish call, which fills in the error.
  bool HasFailed() const {
    if (error) LogInfo("Keyring", "{}", error->message);
    return error;
  }

  GCancellable* const cancel = g_cancellable_new();
  GError* error = nullptr;

 private:
  static gboolean CountSecond(gpointer question) {
    auto& self = *static_cast<Question*>(question);
    // Ticks 1 to 19 go on, and the 20th cancels; when hurried, the next tick does. A cancelled
    // call still answers, with an error, and this is what ends Await.
    if (++self._seconds < longestQuestion && !self._isHurried) return G_SOURCE_CONTINUE;
    g_cancellable_cancel(self.cancel);
    return G_SOURCE_REMOVE;
  }

  const std::atomic<bool>& _isHurried;
  int _seconds = 0;
  GMainContext* const _context = g_main_context_new();
  GAsyncResult* _answer = nullptr;
};

class DesktopKeyring : public IKeyring {
 public:
  DesktopKeyring() {
    g_hash_table_insert(_name, const_cast<char*>("application"), const_cast<char*>("tidewheel"));
  }
  ~DesktopKeyring() override { g_hash_table_unref(_name); }

  std::optional<std::string> Read() override {
    Question question(_isHurried);
    secret_password_lookupv(nullptr, _name, question.cancel, &Question::Take, &question);
    char* found = secret_password_lookup_finish(question.Await(), &question.error);
    if (question.HasFailed()) return std::nullopt;
    // No text and no error can mean an empty keyring or a locked one. The inner Question of
    // IsThere ends before this one, so the contexts are popped in the right order.
    if (!found) return IsThere() ? std::nullopt : std::optional<std::string>("");
    std::string text = found;
    secret_password_free(found);
    return text;
  }

  bool Write(const std::string& text) override {
    Question question(_isHurried);
    secret_password_storev(nullptr, _name, SECRET_COLLECTION_DEFAULT, "Tidewheel", text.c_str(),
                           question.cancel, &Question::Take, &question);
    const bool isKept = secret_password_store_finish(question.Await(), &question.error);
    return !question.HasFailed() && isKept;
  }

  void Hurry() override { _isHurried = true; }

 private:
  // A locked keyring lists what it doesn't tell.
  bool IsThere() {
    Question question(_isHurried);
    secret_password_searchv(nullptr, _name, SECRET_SEARCH_NONE, question.cancel, &Question::Take, &question);
    GList* found = secret_password_search_finish(question.Await(), &question.error);
    const bool isThere = found;
    g_list_free_full(found, &g_object_unref);
    // A failed search counts as there, so that Read doesn't report an empty keyring when it can't
    // know.
    return question.HasFailed() || isThere;
  }

  std::atomic<bool> _isHurried = false;
  GHashTable* const _name = g_hash_table_new(&g_str_hash, &g_str_equal);
};

}  // namespace

std::unique_ptr<IKeyring> OpenDesktopKeyring() { return std::make_unique<DesktopKeyring>(); }

}  // namespace tidewheel
